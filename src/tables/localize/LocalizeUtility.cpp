/*
 * Decides character by character what may be typed, with one set of rules for the Japanese service
 * and one for the others. The Japanese chat rule builds on the nickname rule and adds blanks to
 * it.
 */
#include "tables/localize/LocalizeUtility.h"

#include "core/config/Config.h"
#include "engine/base/Utf16.h"
#include "engine/fonts/CharacterCategory.h"
#include "tables/localize/StringMng.h"

namespace game {

bool LocalizeUtility::IsValidChat(char32_t character) {
    return !Config::Instance().isService_Japan() || IsValidChat_JP(character);
}

bool LocalizeUtility::IsValidNickname(char32_t character) {
    return Config::Instance().isService_Japan() ? IsValidNickname_JP(character) : IsValidNickname_GL(character);
}

bool LocalizeUtility::IsBlank(std::string_view text) {
    // An empty text counts as blank too, since no character in it is visible.
    return std::ranges::none_of(engine::CodePoints(text), &engine::IsVisible);
}

bool LocalizeUtility::IsValidChat_JP(char32_t character) {
    return engine::CategoryOf(character) == engine::CharacterCategory::Blank || IsValidNickname_JP(character);
}

bool LocalizeUtility::IsValidNickname_JP(char32_t character) {
    switch (engine::CategoryOf(character)) {
    case engine::CharacterCategory::UppercaseLetter:
    case engine::CharacterCategory::LowercaseLetter:
    case engine::CharacterCategory::ModifierLetter:
    case engine::CharacterCategory::DecimalDigit:
        return true;
    case engine::CharacterCategory::Blank:
        return false;
    default:
        break;
    }
    // What the categories leave open comes down to these ranges and the list. U'が' lies between
    // U'ぁ' and U'ん' and passes at once, whereas a kanji such as U'漢' is in neither range and
    // depends on StringMng's list.
    const bool isHiragana = character >= U'ぁ' && character <= U'ん';
    const bool isKatakana = character >= U'ァ' && character <= U'ヶ';
    return isHiragana || isKatakana || StringMng::Instance().CheckWhitelistIsContained(character);
}

bool LocalizeUtility::IsValidNickname_GL(char32_t character) {
    switch (engine::CategoryOf(character)) {
    case engine::CharacterCategory::Blank:
    case engine::CharacterCategory::Other:
        return false;
    default:
        return true;
    }
}

} // namespace game
