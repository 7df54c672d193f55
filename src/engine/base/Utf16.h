/// Text counted in UTF-16 units: lengths, cuts and conversions. Invalid input reads as U+FFFD and never throws.
#pragma once

#include <cstddef>
#include <iterator>
#include <string>
#include <string_view>

namespace engine {

inline constexpr char32_t ReplacementCharacter = 0xFFFD;

std::size_t Utf16Length(std::string_view text);
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);

/// The part of `length` UTF-16 units from unit `start`. A pair that an end of the part would cut is left out whole.
std::string Utf16Substring(std::string_view text, std::size_t start, std::size_t length = std::string_view::npos);

void AppendUtf8(std::string& text, char32_t codePoint);

/// Reads the code point at byte `position`, which must lie inside the text, and moves `position` behind it.
char32_t ReadCodePoint(std::string_view text, std::size_t& position);

constexpr std::size_t Utf16Units(char32_t codePoint) {
    return codePoint >= 0x10000 ? 2 : 1;
}

/// The code point that starts at a unit. Half a pair stands for itself.
constexpr char32_t CodePointAt(std::u16string_view text, std::size_t unit) {
    const char32_t first = text[unit];
    const bool isPair = (first & 0xFC00) == 0xD800 && unit + 1 < text.size() && (text[unit + 1] & 0xFC00) == 0xDC00;
    return isPair ? 0x10000 + ((first & 0x3FF) << 10) + (text[unit + 1] & 0x3FF) : first;
}

/// Walks a UTF-8 text by code point: `for (char32_t codePoint : CodePoints(text))`. The text must outlive the walk.
class CodePoints {
public:
    class Iterator {
    public:
        using value_type = char32_t;
        using difference_type = std::ptrdiff_t;

        Iterator() = default;
        Iterator(std::string_view text, std::size_t position) : m_text(text), m_position(position) {}

        char32_t operator*() const {
            std::size_t position = m_position;
            return ReadCodePoint(m_text, position);
        }
        Iterator& operator++() {
            ReadCodePoint(m_text, m_position);
            return *this;
        }
        Iterator operator++(int) {
            Iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Iterator& other) const { return m_position == other.m_position; }

        std::size_t BytePosition() const { return m_position; }

    private:
        std::string_view m_text;
        std::size_t m_position = 0;
    };

    explicit CodePoints(std::string_view text) : m_text(text) {}

    Iterator begin() const { return {m_text, 0}; }
    Iterator end() const { return {m_text, m_text.size()}; }

private:
    std::string_view m_text;
};

} // namespace engine
