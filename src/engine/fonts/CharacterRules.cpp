/*
 * Sorts characters by ranges and lists of code points, to tell where a line may break and where a
 * unit of UTF-16 text ends. LineBreakClassOf reads a table made at compile time and tests ranges
 * beyond it; MayBreakBetween then decides from two classes alone, and BreakRoughness grades a
 * break from the characters themselves. ShapedPieceEnd moves on by whole steps of CharacterEnd, so
 * a piece doesn't part a character from its marks. Nothing here keeps state between calls.
 */
#include "engine/fonts/CharacterRules.h"

#include "engine/base/Utf16.h"

#include <array>

namespace engine {

namespace {

constexpr std::size_t LongestPiece = 64;

constexpr std::u16string_view Openings = u"([{‘“〈《「『【〔〖〘〚〝（［｛｟｢";
constexpr std::u16string_view Closings = u")]},!?:;%’”";
constexpr std::u16string_view Dots = u".…‥";
constexpr std::u16string_view IdeographClosings = u"、。〉》」』】〕〗〙〛〞〟〜・！％），．：；？］｝～｠｡｣､･"
                                                  u"々〻ーぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶゝゞヽヾ"
                                                  u"ｧｨｩｪｫｬｭｮｯｰ";

constexpr std::u16string_view SentenceMarks = u",.!?:;…、。，．！？：；";

constexpr bool IsIn(char32_t character, char32_t first, char32_t last) {
    return character >= first && character <= last;
}

constexpr bool IsHangul(char32_t character) {
    return IsIn(character, 0xAC00, 0xD7A3);
}

constexpr bool IsHiragana(char32_t character) {
    return IsIn(character, 0x3041, 0x309F);
}

// The middle dot is left out because it stands between words: a row that ends at it isn't broken
// inside of one.
constexpr bool IsKatakana(char32_t character) {
    return IsIn(character, 0x30A1, 0x30FF) && character != U'・';
}

constexpr bool IsIdeographic(char32_t character) {
    return IsIn(character, 0x2E80, 0xA4CF) || IsIn(character, 0xF900, 0xFAFF) || IsIn(character, 0xFE30, 0xFE4F) ||
           IsIn(character, 0xFF00, 0xFF9F) || IsIn(character, 0x1F200, 0x1FAFF) || IsIn(character, 0x20000, 0x3FFFF);
}

constexpr char32_t Joiner = 0x200D;

/// Marks, variation selectors, skin tones and the like, which change the character before them.
bool IsAttached(char32_t character) {
    if (character < 0x300) return false;
    return IsIn(character, 0x300, 0x36F) || character == Joiner || IsIn(character, 0x20D0, 0x20FF) ||
           IsIn(character, 0x3099, 0x309A) || IsIn(character, 0xFE00, 0xFE0F) || IsIn(character, 0x1F3FB, 0x1F3FF) ||
           IsIn(character, 0xE0020, 0xE007F) || IsIn(character, 0xE0100, 0xE01EF);
}

bool IsFlagLetter(char32_t character) {
    return IsIn(character, 0x1F1E6, 0x1F1FF);
}

// The no-break space 0xA0 and the figure space 0x2007 aren't blanks here. They class as letters,
// so a line doesn't break between them and another letter.
constexpr bool IsBlank(char32_t character) {
    return character <= ' ' || IsIn(character, 0x2000, 0x2006) || IsIn(character, 0x2008, 0x200B) ||
           character == 0x3000 || IsIn(character, 0x7F, 0x9F);
}

bool IsShapedAlone(char32_t character) {
    return IsHangul(character) || IsBlank(character) || IsIdeographic(character);
}

/// Up to the end of the kana, where nearly all punctuation lies.
constexpr auto UnitClasses = [] {
    std::array<LineBreakClass, 0x3100> classes{};
    for (char32_t character = 0; character < classes.size(); ++character) {
        classes[character] = IsBlank(character)         ? LineBreakClass::Blank
                             : IsIdeographic(character) ? LineBreakClass::Ideograph
                                                        : LineBreakClass::Letter;
    }
    // Overrides the class that the ranges gave: 「 lies among the ideographs but has to be an
    // Opening. Characters beyond the table, such as the full-width （, are skipped here, and
    // LineBreakClassOf looks them up itself.
    const auto set = [&](std::u16string_view characters, LineBreakClass kind) {
        for (char16_t character : characters) {
            if (character < classes.size()) classes[character] = kind;
        }
    };
    set(u"-", LineBreakClass::Hyphen);
    set(Openings, LineBreakClass::Opening);
    set(Closings, LineBreakClass::Closing);
    set(Dots, LineBreakClass::Dot);
    set(IdeographClosings, LineBreakClass::IdeographClosing);
    return classes;
}();

} // namespace

LineBreakClass LineBreakClassOf(char32_t character) {
    if (character < UnitClasses.size()) return UnitClasses[character];
    if (IsHangul(character)) return LineBreakClass::Letter;
    // The lists have to come before the range test below, which counts full-width forms as
    // ideographs: a ） could then start a line.
    if (IsIn(character, 0xFF00, 0xFFEF)) {
        const auto unit = static_cast<char16_t>(character);
        if (Openings.find(unit) != Openings.npos) return LineBreakClass::Opening;
        if (IdeographClosings.find(unit) != IdeographClosings.npos) return LineBreakClass::IdeographClosing;
    }
    return IsIdeographic(character) ? LineBreakClass::Ideograph : LineBreakClass::Letter;
}

bool MayBreakBetween(LineBreakClass before, LineBreakClass after) {
    using enum LineBreakClass;
    // The order of the tests matters. What can't start a line is settled first, then what can't
    // end one, so an ideograph stays with the bracket before it. "well-known" may break after its
    // hyphen, because a Letter follows a Hyphen there.
    if (after == Blank || after == Closing || after == IdeographClosing) return false;
    if (before == Opening) return false;
    if (after == Dot) return before == Blank;
    if (before == Blank || before == Ideograph || before == IdeographClosing) return true;
    return after == Ideograph || (before == Hyphen && after == Letter);
}

float BreakRoughness(char32_t before, char32_t after, bool isAtBlank) {
    // Without the limit, the cast would cut 0x1002C down to 0x2C, which is a comma.
    if (before <= 0xFFFF && SentenceMarks.find(static_cast<char16_t>(before)) != SentenceMarks.npos) return 0.0f;
    if (IsKatakana(before) && IsKatakana(after)) return 2.0f;
    // Most Japanese words end in hiragana, and the next one starts with something else. The particle wo always ends
    // one.
    const bool isAtWord = isAtBlank || before == U'を' || (IsHiragana(before) && !IsHiragana(after));
    // は before 日 gives 0.25, as a word probably ends there; 日 before 本 gives 1.
    return isAtWord ? 0.25f : 1.0f;
}

// Takes in at least the code point at `unit`, which has to lie within the text, so a loop that
// steps with it gets on. A man, a joiner and a woman are 2 + 1 + 2 units and end at 5.
std::size_t CharacterEnd(std::u16string_view text, std::size_t unit) {
    char32_t last = CodePointAt(text, unit);
    std::size_t end = unit + Utf16Units(last);
    // A flag is a pair of letters of two units each. One partner is taken at most, so four letters
    // in a row make two flags.
    if (IsFlagLetter(last) && end < text.size() && IsFlagLetter(CodePointAt(text, end))) end += 2;
    while (end < text.size()) {
        const char32_t next = CodePointAt(text, end);
        // A joiner pulls in whatever comes next, except a blank.
        if (!IsAttached(next) && (last != Joiner || IsBlank(next))) break;
        end += Utf16Units(next);
        last = next;
    }
    return end;
}

std::size_t ShapedPieceEnd(std::u16string_view text, std::size_t unit) {
    std::size_t end = CharacterEnd(text, unit);
    if (IsShapedAlone(CodePointAt(text, unit))) return end;
    // The length is tested before a character is added, so a piece of 63 units may still grow past
    // the limit, but no character is cut in two.
    while (end < text.size() && end - unit < LongestPiece && !IsShapedAlone(CodePointAt(text, end))) {
        end = CharacterEnd(text, end);
    }
    return end;
}

} // namespace engine
