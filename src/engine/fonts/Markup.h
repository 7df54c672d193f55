/// Takes the tags out of a text and says what they ask for.
#pragma once

#include "engine/math/Color.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct MarkupLook {
    std::optional<Color32> color;
    float sizeFactor = 1.0f;
    float fixedSize = 0.0f; ///< Replaces the text's size when above 0.
    bool isBold = false;
    bool isItalic = false;
    bool isUnderlined = false;
    bool isStruckThrough = false;

    bool operator==(const MarkupLook&) const = default;
};

/// Plain text of one look, up to the next span.
struct MarkupSpan {
    std::uint32_t plainStart = 0;
    std::uint32_t sourceStart = 0;
    MarkupLook look;
};

struct MarkupLink {
    std::string id;
    std::uint32_t plainStart = 0;
    std::uint32_t plainEnd = 0;
};

struct MarkupText {
    std::u16string plain;
    std::vector<MarkupSpan> spans; ///< At least one.
    std::vector<MarkupLink> links;
};

MarkupText ParseMarkup(std::u16string_view source);

} // namespace engine
