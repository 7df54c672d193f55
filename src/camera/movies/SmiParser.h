/// The captions of a movie in one language, from a file in the SAMI form:
///
///     <SAMI>
///     <BODY>
///     <SYNC Start=1500><P Class=ENCC>First line<br>
///     second line
///     <SYNC Start=4000><P Class=ENCC>&nbsp;
///     </BODY>
#pragma once

#include "engine/objects/Ref.h"

#include <deque>
#include <optional>
#include <string>

namespace engine {
class TextAsset;
}

namespace game {

class SmiParser {
public:
    struct CaptionInfo {
        std::int32_t syncStart = 0; ///< Milliseconds.
        std::string caption;        ///< Empty clears the display.
    };

    /// Lines that can't be read are passed over. No asset means no captions.
    void LoadSmi(const engine::Ref<engine::TextAsset>& textAsset, std::string_view language);
    /// What stands between the tag and the next ">", behind which `lastIndex` then points; empty and 0 without both.
    static std::string_view ParseTag(std::string_view line, std::string_view tag, size_t& lastIndex);
    /// Takes the first of the remaining captions if its time has come.
    std::optional<std::string> GetCurrentString(std::int32_t curTime);

private:
    std::deque<CaptionInfo> listCaptions;
};

} // namespace game
