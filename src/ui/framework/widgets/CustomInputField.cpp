/*
 * Filters text at two moments: characters are checked one by one against the rule for the field's
 * content type, and the whole text is checked against the string tables once editing ends.
 * BlockEmoji works apart from that and rewrites a field's whole text when called.
 */
#include "ui/framework/widgets/CustomInputField.h"

#include "engine/base/Utf16.h"
#include "tables/localize/LocalizeUtility.h"
#include "tables/localize/StringMng.h"

namespace game {

CLASS_TABLE(CustomInputField)
CLASS_TABLE(BlockEmoji, METHOD(RemoveEmojiInput))

void CustomInputField::OnCreate() {
    InputField::OnCreate();
    AddValidator(this, [this](const std::string&, int, char32_t character) { return CustomValidate(character); });
    EditEnded().Add<&CustomInputField::OnEndEdit>(this);
}

void CustomInputField::OnDestroy() {
    // Both hooks point at this object, so what OnCreate added is taken off before the base class
    // goes.
    RemoveValidators(this);
    EditEnded().Remove<&CustomInputField::OnEndEdit>(this);
    InputField::OnDestroy();
}

char32_t CustomInputField::CustomValidate(char32_t addedChar) const {
    const bool isValid = (Content() == engine::TextContent::Standard && LocalizeUtility::IsValidChat(addedChar)) ||
                         (Content() == engine::TextContent::Name && LocalizeUtility::IsValidNickname(addedChar));
    // Content types other than Standard and Name match neither rule, so for them each character
    // yields U'\0'.
    return isValid ? addedChar : U'\0';
}

void CustomInputField::OnEndEdit(std::string text) {
    std::string filtered;
    if (!StringMng::Instance().HasAllContainedCharacters(text, filtered)) SetText(filtered);
}

std::string BlockEmoji::RemoveEmojiString(std::string_view text) {
    std::string filtered;
    // Characters above U+FFFF need two UTF-16 units and are dropped: U+1F600 goes, but U+2764
    // needs one and stays.
    for (const char32_t character : engine::CodePoints(text))
        if (engine::Utf16Units(character) == 1) engine::AppendUtf8(filtered, character);
    return filtered;
}

void BlockEmoji::RemoveEmojiInput(engine::Ref<engine::InputField> field) {
    if (field) field->SetText(RemoveEmojiString(field->Text()));
}

} // namespace game
