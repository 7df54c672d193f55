#include "screens/stage/map/StageItems.h"

#include "screens/stage/map/AreaItems.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "triggers/engine/TriggerAccess.h"

namespace game {

CLASS_TABLE(StageItem, FIELD(chapterType), METHOD(OnClickMoveToStage), READ_ONLY_PROPERTY(areaID), TRIGGER_ACCESS)
CLASS_TABLE(StageItems, LIST_EVENTS, FIELD(initialChapterID), OVERLOAD(SetItems, void), METHOD(SetInitialChapterID))
CLASS_TABLE(StageItems_Fixed::FixedItemInfo, FIELD(item), FIELD(areaID))
CLASS_TABLE(StageItems_Fixed, FIELD(listFixedItems), METHOD(SetItems), METHOD(OnSelected))
CLASS_TABLE(StageItem_Select)
CLASS_TABLE(StageItems_Select, SUB_ITEMS_SELECT_MEMBERS)

void StageItem::OnClickMoveToStage() {
    if (const std::shared_ptr<StageData> stage = Data()) Holder<StageTF>().MoveToStage(stage->stageID, 0);
}

void StageItems::SetItems() {
    ItemList items;
    AddItems(items);
    SetItems(std::move(items));
}

void StageItems::AddItems(ItemList& items) const {
    for (const THAreaTable* area : AreasOfChapter(initialChapterID)) {
        const auto offer = Holder<QuestTF>().GetStagesByQuestOrDefault(area->key, true);
        const THStageList* row = offer ? offer->stageListItem : nullptr;
        if (!row || row->stageType == TableEnum::StageType::Event) continue;
        if (const auto data = std::make_shared<StageData>(); data->Set(row)) items.push_back(data);
    }
}

void StageItems_Fixed::SetItems() {
    items.clear();
    for (const THAreaTable* area : AreasOfChapter()) {
        const auto offer = Holder<QuestTF>().GetStagesByQuestOrDefault(area->key, false);
        const auto data = std::make_shared<StageData>();
        if (offer && (data->SetStageID(offer->directStageID) || data->Set(offer->stageListItem))) items.push_back(data);
    }
    for (const std::shared_ptr<StageData>& data : items) {
        const auto place = std::ranges::find(listFixedItems, data->areaID, &FixedItemInfo::areaID);
        if (place != listFixedItems.end() && place->item) place->item->Set(data);
    }
}

} // namespace game
