/*
 * Hands each part of a dialog page to the component that shows it: the name to a label, the
 * message to the text prefab, the side of the speaker to the balloon's clip player. It keeps no
 * progress of its own, so SetText lasts as long as the prefab's printing does.
 */
#include "camera/dialogs/DialogMessageTypeUI.h"

#include "camera/dialogs/DialogTextPrefabParts.h"
#include "core/scene/AnimationExtensions.h"
#include "engine/animation/ClipPlayer.h"
#include "tables/localize/LocalizeText.h"

namespace game {

CLASS_TABLE(DialogMessageTypeUI, NEEDED_FIELD(characterName), NEEDED_FIELD(dialogTextPrefab),
            NEEDED_FIELD(baloonAnimation), NEEDED_FIELD(nextButton))

namespace {

std::string BalloonClipOf(DialogUI::ModelPosition position) {
    switch (position) {
    case DialogUI::ModelPosition::Left:
        return "DialogUI_BallonLeft";
    case DialogUI::ModelPosition::Center:
        return "DialogUI_BallonMiddle";
    case DialogUI::ModelPosition::Right:
        return "DialogUI_BallonRight";
    }
    // Reached by a number that matches no enumerator, since the cast in PlayBalloonAnimation lets
    // any integer through.
    return {};
}

} // namespace

engine::Routine DialogMessageTypeUI::SetText(DialogUI::Dialog dialogData) {
    characterName->SetText(dialogData.localizedName);
    co_await dialogTextPrefab->SetMessageTextSequential(dialogData.localizedMessage);
}

void DialogMessageTypeUI::ClearText() {
    dialogTextPrefab->ClearMessageText();
}

void DialogMessageTypeUI::SetBlock(bool block) {
    // Without a DialogText in the prefab the call does nothing.
    if (const engine::Ref<DialogText> text = dialogTextPrefab->PartsComponent()) text->SetBlock(block);
}

void DialogMessageTypeUI::PlayBalloonAnimation(std::int32_t position) {
    const std::string clip = BalloonClipOf(static_cast<DialogUI::ModelPosition>(position));
    // The state is looked up first, so a balloon that lacks the clip starts no routine.
    if (baloonAnimation->FindState(clip)) StartRoutine(PlayUnscaled(baloonAnimation, clip));
}

float DialogMessageTypeUI::GetMessageSeconds() const {
    return dialogTextPrefab->PartsComponent()->waitEndMessageSeconds;
}

} // namespace game
