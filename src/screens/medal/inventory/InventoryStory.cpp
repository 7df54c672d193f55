#include "screens/medal/inventory/InventoryStory.h"

#include "engine/animation/ClipPlayer.h"
#include "screens/collection/DictionaryUI.h"
#include "ui/framework/manager/Manager.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(InventoryStory, NEEDED_FIELD(storyText), NEEDED_FIELD(modelRoot), NEEDED_FIELD(model),
            FIELD(animationForStory), METHOD(Follow))
CLASS_TABLE(OpenAndCloseStory, NEEDED_FIELD(story), METHOD(Close))
CLASS_TABLE(MoveToDictionary)

void InventoryStory::SetStory(std::int32_t characterID) {
    Parts::SetTextKey(storyText, engine::Format("CHAR_DESC_{0}", characterID));
}

void InventoryStory::Follow(std::shared_ptr<MyMedalData> medal) {
    if (IsShowingOrShown() && BaseItemData::Has(medal)) SetStory(medal->CharacterID());
}

void InventoryStory::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (animationForStory) animationForStory->Play("Inventory_Story_Show");
    if (model->Parent() == modelRoot) return; // it was shown again before it had gone
    m_lastParent = model->Parent();
    model->SetParent(modelRoot, engine::KeepPlace::Local);
}

void InventoryStory::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    if (animationForStory) animationForStory->Play("Inventory_Story_Hide");
}

void InventoryStory::OnViewDidDisappear(bool last) {
    Base::OnViewDidDisappear(last);
    if (m_lastParent) model->SetParent(m_lastParent, engine::KeepPlace::Local);
}

void OpenAndCloseStory::Do(RecordRef characterData) {
    if (story->IsShowingOrShown()) return Close();
    story->SetStory(characterData->CharacterID());
    story->Show();
}

void MoveToDictionary::Do(RecordRef medalData) {
    const std::int32_t characterID = medalData->CharacterID();
    UI::Manager::ClearPopupViewStack();
    engine::AsyncStepExecutor::Start(DictionaryUI::OpenMine(characterID));
}

} // namespace game
