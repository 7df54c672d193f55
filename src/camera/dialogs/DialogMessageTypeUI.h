/// One style of a dialog's pages: a balloon with the speaker's name, the message and the mark that more will come.
#pragma once

#include "camera/dialogs/DialogUI.h"

namespace game {

class DialogTextPrefabParts;
class LocalizeText;

class DialogMessageTypeUI : public ComponentEx {
    ENGINE_CLASS(DialogMessageTypeUI, ComponentEx)

public:
    /// Ends when the message is written.
    engine::Routine SetText(DialogUI::Dialog dialogData);
    void ClearText();
    void SetBlock(bool block);
    /// For a `DialogUI::ModelPosition`; other numbers play nothing.
    void PlayBalloonAnimation(std::int32_t position);
    /// How long a whole message stands when the dialog goes on by itself.
    float GetMessageSeconds() const;

    engine::Ref<engine::GameObject> nextButton;

private:
    engine::Ref<LocalizeText> characterName;
    engine::Ref<DialogTextPrefabParts> dialogTextPrefab;
    engine::Ref<engine::ClipPlayer> baloonAnimation;
};

} // namespace game
