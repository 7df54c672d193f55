#include "triggers/tutorial/OutGameTutorialButton.h"

#include "triggers/tutorial/TutorialManager.h"

namespace game {

CLASS_TABLE(OutGameTutorialButton, FIELD(tutorialScene), FIELD(contentsID), METHOD(ShowTutorialPopup),
            METHOD(SetContentsID))
CLASS_TABLE(OutGameTutorialButtonPrefabParts, FIELD(tutorialScene), FIELD(contentsID), METHOD(SetContentsID))

void OutGameTutorialButton::ShowTutorialPopup() {
    TutorialManager::ShowTutorialPopup(tutorialScene, contentsID, TutorialManager::ShowSeen::Yes);
}

bool OutGameTutorialButtonPrefabParts::OnCreateParts() {
    const engine::Ref<OutGameTutorialButton> button = PartsComponent();
    button->tutorialScene = tutorialScene;
    button->contentsID = contentsID;
    return true;
}

void OutGameTutorialButtonPrefabParts::SetContentsID(std::int32_t id) {
    if (const engine::Ref<OutGameTutorialButton> button = PartsComponent()) button->SetContentsID(id);
}

} // namespace game
