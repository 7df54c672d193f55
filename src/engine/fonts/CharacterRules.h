/// What writing systems ask of line breaks, and which units of a text belong together.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>

namespace engine {

enum class LineBreakClass : std::uint8_t {
    Blank,
    Letter,          ///< Latin, Korean and all else that is written in words.
    Hyphen,          ///< Lets a word go on in the next line.
    Ideograph,       ///< Chinese and Japanese: a line may end on either side.
    Opening,         ///< Never ends a line.
    Closing,         ///< Never starts a line.
    Dot,             ///< Starts a line only after a blank, as "...well" does.
    IdeographClosing ///< Never starts a line either, and what follows may.
};

LineBreakClass LineBreakClassOf(char32_t character);

bool MayBreakBetween(LineBreakClass before, LineBreakClass after);

/// How much a line that ends between two characters disturbs its reader: from 0 after a sentence's mark to 1 where
/// Chinese or Japanese may be in the middle of a word, and 2 where it surely is: in one of katakana.
float BreakRoughness(char32_t before, char32_t after, bool isAtBlank);

/// The end of the character that starts at a unit, with its marks and whatever is joined to it: a family emoji is one.
std::size_t CharacterEnd(std::u16string_view text, std::size_t unit);

/// The end of the piece that is shaped as a whole: a word, a blank, or one Korean, Chinese or Japanese character.
std::size_t ShapedPieceEnd(std::u16string_view text, std::size_t unit);

} // namespace engine
