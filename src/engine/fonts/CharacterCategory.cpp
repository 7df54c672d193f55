/*
 * Both functions look up a character's general category in HarfBuzz's default Unicode tables.
 * CategoryOf reduces it to the kinds that callers tell apart, IsVisible to a yes or no; neither
 * keeps any state.
 */
#include "engine/fonts/CharacterCategory.h"

#include <hb.h>

namespace engine {

CharacterCategory CategoryOf(char32_t character) {
    switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), character)) {
    case HB_UNICODE_GENERAL_CATEGORY_UPPERCASE_LETTER:
        return CharacterCategory::UppercaseLetter;
    case HB_UNICODE_GENERAL_CATEGORY_LOWERCASE_LETTER:
        return CharacterCategory::LowercaseLetter;
    case HB_UNICODE_GENERAL_CATEGORY_MODIFIER_LETTER:
        return CharacterCategory::ModifierLetter;
    case HB_UNICODE_GENERAL_CATEGORY_OTHER_LETTER:
        return CharacterCategory::OtherLetter;
    case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
        return CharacterCategory::NonSpacingMark;
    case HB_UNICODE_GENERAL_CATEGORY_DECIMAL_NUMBER:
        return CharacterCategory::DecimalDigit;
    case HB_UNICODE_GENERAL_CATEGORY_SPACE_SEPARATOR:
        return CharacterCategory::Blank;
    // Punctuation, symbols, titlecase letters, spacing marks and unassigned code points end here.
    // So does a tab, which Unicode counts as a control character and not as a space.
    default:
        return CharacterCategory::Other;
    }
}

bool IsVisible(char32_t character) {
    switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), character)) {
    case HB_UNICODE_GENERAL_CATEGORY_SPACE_SEPARATOR:
    case HB_UNICODE_GENERAL_CATEGORY_LINE_SEPARATOR:
    case HB_UNICODE_GENERAL_CATEGORY_PARAGRAPH_SEPARATOR:
    case HB_UNICODE_GENERAL_CATEGORY_CONTROL:
    case HB_UNICODE_GENERAL_CATEGORY_FORMAT:
    // Spacing marks aren't in this list, since they take up room of their own: many Indian vowel
    // signs count as visible.
    case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK:
        return false;
    default: // the empty places of Korean syllables, and of Braille, count as letters and signs
        return character != 0x115F && character != 0x1160 && character != 0x3164 && character != 0xFFA0 &&
               character != 0x2800;
    }
}

} // namespace engine
