/// One stage for each area of a chapter: the one that a quest has there, or else its first.
#pragma once

#include "screens/stage/map/SubItemsInMapSelect.h"
#include "ui/components/lists/FreeList.h"
#include "ui/parts/stages/StageParts.h"

namespace game {

class StageItem : public SetToAllStageComponents {
    ENGINE_CLASS(StageItem, SetToAllStageComponents)

public:
    void OnClickMoveToStage();
    std::int32_t areaID() const { return Data() ? Data()->areaID : StageData::NO_ID; }

    TableEnum::ChapterType chapterType = TableEnum::ChapterType::Normal;
};

/// The stages of open areas, without event stages, which have a screen of their own.
class StageItems : public FreeListWithType<StageData> {
    ENGINE_CLASS(StageItems, FreeListWithType<StageData>)

public:
    using FreeListWithType::SetItems;
    void SetItems();
    void SetInitialChapterID(std::int32_t chapterID) { initialChapterID = chapterID; }

private:
    void AddItems(ItemList& items) const;

    std::int32_t initialChapterID = 0; // 0 for the current chapter
};

/// Fills cells that the template has placed by hand, those of locked areas too.
class StageItems_Fixed : public engine::Component {
    ENGINE_CLASS(StageItems_Fixed, engine::Component)

public:
    struct FixedItemInfo {
        ENGINE_RECORD(FixedItemInfo)
        engine::Ref<StageItem> item;
        std::int32_t areaID = 0;
    };

    void SetItems();
    /// Templates may bind it, but the cells lead to their stages by themselves.
    void OnSelected() {}

private:
    std::vector<FixedItemInfo> listFixedItems;

    ItemListOf<StageData> items;
};

NAMED_CLASS(StageItem_Select, SubItemInMapSelect)
using StageSelection = SubItemsInMapSelect<StageItem_Select, StageData>;
NAMED_CLASS(StageItems_Select, StageSelection)

} // namespace game
