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
    default:
        return CharacterCategory::Other;
    }
}

} // namespace engine
