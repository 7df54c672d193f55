/// Fields for texts that other players see.
#pragma once

#include "engine/canvas/widgets/InputField.h"

namespace game {

/// Takes the characters that the game allows in chats (content Standard) or in names (content Name), and of those only
/// what its fonts can draw.
class CustomInputField : public engine::InputField {
    ENGINE_CLASS(CustomInputField, engine::InputField)

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    char32_t CustomValidate(char32_t addedChar) const;
    void OnEndEdit(std::string text);
};

/// Takes emoji out of what was typed. Templates bind it to the events of a field.
class BlockEmoji : public engine::Component {
    ENGINE_CLASS(BlockEmoji, engine::Component)

public:
    /// Without the characters beyond the basic plane, as most emoji are.
    static std::string RemoveEmojiString(std::string_view text);
    void RemoveEmojiInput(engine::Ref<engine::InputField> field);
};

} // namespace game
