/*
 * Fits parts of the stage screen to the type of the stage they are given. Both Set methods look
 * that type up in a list of their own and take the first entry that matches. Without a stage or an
 * entry they leave the screen alone, so what an earlier stage has set stays in force.
 */
#include "screens/stage/StageUIParts.h"

#include "screens/stage/map/NavigationButtons.h"
#include "triggers/engine/TriggerAccess.h"

namespace game {

CLASS_TABLE(RefreshNavigationButtonsByStage::Data, FIELD(type), FIELD(showQuestButton), FIELD(showSeasonButton),
            FIELD(showSeasonComicButton))
CLASS_TABLE(RefreshNavigationButtonsByStage, FIELD(refresh))
CLASS_TABLE(MovePositionByStageType::Data, FIELD(stageType), FIELD(targetTransform))
CLASS_TABLE(MovePositionByStageType, FIELD(searchList))
CLASS_TABLE(StageOpponentItem, READ_ONLY_PROPERTY(charID), TRIGGER_ACCESS)

void RefreshNavigationButtonsByStage::Set(RecordRef data) {
    const auto buttons = GetComponent<NavigationButtonPrefabParts>();
    if (!data->hasItem() || !buttons) return;
    const auto entry = std::ranges::find(refresh, data->stageListTableItem->stageType, &Data::type);
    if (entry == refresh.end()) return;
    buttons->ShowQuestButton(entry->showQuestButton);
    buttons->ShowSeasonButton(entry->showSeasonButton);
    buttons->ShowComicButton(entry->showSeasonComicButton);
}

void MovePositionByStageType::Set(RecordRef data) {
    if (!data->hasItem()) return;
    const auto entry = std::ranges::find(searchList, data->stageListTableItem->stageType, &Data::stageType);
    // An entry may lack a target, and then the object stays put. The position is copied once, so a
    // later move of the target isn't followed.
    if (entry != searchList.end() && entry->targetTransform)
        engine::CanvasRect::Of(Owner()).SetAnchoredPosition(entry->targetTransform->AnchoredPosition());
}

} // namespace game
