#include "screens/stage/StageReadyUI.h"

#include "engine/animation/ClipPlayer.h"
#include "records/stages/StageData.h"
#include "state/inventory/DeckHelper.h"
#include "state/inventory/ItemInven.h"
#include "state/inventory/MedalInven.h"
#include "tables/rows/StageRows.h"
#include "ui/framework/manager/SceneLoader.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/stages/StageParts.h"

namespace game {

CLASS_TABLE(StageReadyUI, FIELD(medalAnimation), FIELD(toggleOffButton), FIELD(toggleOnButton), NEEDED_FIELD(stage),
            METHOD(ToggleShowAllMyMedals), METHOD(OnSelectedDeckSlot), METHOD(OnSelectedDeckItem))

void StageReadyUI::ShowStage(const THStageList* row) {
    stageListTableItem = row;
    if (!row) return;
    SetTitle(std::string(row->name));
    const auto shown = std::make_shared<StageData>();
    shown->Set(row);
    stage->Set(shown);
}

// The list of medals

void StageReadyUI::OnSelectedDeckSlot(engine::Ref<ListItemView> view) {
    if (!shownMyMedals) ToggleShowAllMyMedals();
}

void StageReadyUI::SetShownMyMedals(bool shown) {
    shownMyMedals = shown;
    if (const auto editor = stageMyDeckPrefabParts->PartsComponent()) editor->SetEditable(shown);
    Parts::Show(toggleOffButton, !shown);
    Parts::Show(toggleOnButton, shown);
}

void StageReadyUI::PlayClip(const std::string& name) {
    if (medalAnimation) medalAnimation->Play(name);
}

// The start

bool StageReadyUI::HasWholeDeck() const {
    const std::shared_ptr<game::DeckHelper> deck = stageMyDeckPrefabParts->DeckHelper();
    if (deck && deck->IsFulfilled()) return true;
    MessageAlarmUI::Refuse("READY_POPUP_1");
    return false;
}

bool StageReadyUI::HasStage() const {
    // The server would take the price of a missing one all the same.
    const bool isMissing = UI::SceneLoader::IsMissing("BattleScene");
    if (!stageListTableItem || isMissing) MessageAlarmUI::Refuse(isMissing ? "LOCKED_MSG_CHAPTER" : "ERR_STAGE_EMPTY");
    return stageListTableItem && !isMissing;
}

bool StageReadyUI::HasRoomForRewards() {
    return MedalInven::CheckInvenToGet(true, 1) && ItemInven::CheckInvenToGet(true, 1);
}

} // namespace game
