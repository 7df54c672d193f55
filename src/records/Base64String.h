/// A text that may hold any characters, and therefore travels as the Base64 of its UTF-8 bytes: names, mails, titles.
#pragma once

#include "engine/classes/ClassTable.h"

#include <optional>
#include <string>
#include <string_view>

namespace game {

class Base64String {
    ENGINE_RECORD(Base64String)

public:
    static Base64String FromText(std::string_view plainText);
    /// Reads the form that travels; none for what is no Base64, or no text once it is decoded.
    static std::optional<Base64String> Decode(std::string_view text);
    /// The form in which a plain text travels.
    static std::string Convert(std::string_view plainText);

    /// The plain text; always valid UTF-8.
    const std::string& Get() const { return m_text; }
    /// Takes the form that travels. A text that can't be decoded stands for itself, and an empty one changes nothing.
    void Set(const std::string& text);
    std::string encoded() const { return Convert(m_text); }

    bool operator==(const Base64String&) const = default;

private:
    std::string m_text;
};

} // namespace game
