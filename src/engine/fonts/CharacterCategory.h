/// What kind of sign a character is, in every writing system.
#pragma once

#include <cstdint>

namespace engine {

/// The general categories of Unicode that callers tell apart.
enum class CharacterCategory : std::uint8_t {
    UppercaseLetter,
    LowercaseLetter,
    ModifierLetter, ///< Stands above or behind others, also the sign that repeats or lengthens a Japanese one.
    OtherLetter,    ///< Without case: Korean, Chinese, Japanese and most others.
    NonSpacingMark,
    DecimalDigit,
    Blank, ///< A space of any width, but no tab or line feed.
    Other,
};

CharacterCategory CategoryOf(char32_t character);
/// Whether it has a shape of its own: no blank of any width, and no sign that only changes or directs others.
bool IsVisible(char32_t character);

} // namespace engine
