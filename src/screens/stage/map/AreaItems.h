/// The open areas of a chapter, as pins on its map.
#pragma once

#include "screens/stage/map/SubItemsInMapSelect.h"
#include "ui/parts/popups/MoveButton.h"
#include "ui/parts/stages/MapParts.h"

namespace game {

/// The areas of a chapter in the order of the table; with 0 those of the current chapter.
std::vector<const THAreaTable*> AreasOfChapter(std::int32_t chapterID = 0);

class AreaItems : public FreeListWithType<AreaData> {
    ENGINE_CLASS(AreaItems, FreeListWithType<AreaData>)

public:
    using FreeListWithType::SetItems;
    void SetItems();
    void SetInitialChapterID(std::int32_t chapterID) { initialChapterID = chapterID; }

private:
    void AddItems(ItemList& items) const;

    std::int32_t initialChapterID = 0; // 0 for the current chapter
};

class AreaItem : public SetToAllAreaComponents {
    ENGINE_CLASS(AreaItem, SetToAllAreaComponents)

public:
    /// The way to the stage that its key names.
    class StageMoveData : public MoveButton::ViewData {
    public:
        StageMoveData(std::int32_t stageID, std::int32_t level);
        std::string_view prefix() const override { return "StageMoveData"; }
        void Invoke() override;
    };

    using Base::Set;
    bool Set() override;

    /// Goes to the area's stage, or lets the player choose among several.
    void OnClickMoveToStage();

    // For triggers.

    std::int32_t areaID() const { return Data() ? Data()->areaID : AreaData::NO_ID; }
    bool HasMainQuest() const;

private:
    engine::Routine OpenMovePopup() const;

    MoveButtons::ItemList moveData;
};

NAMED_CLASS(AreaItem_Select, SubItemInMapSelect)
using AreaSelection = SubItemsInMapSelect<AreaItem_Select, AreaData>;
NAMED_CLASS(AreaItems_Select, AreaSelection)

} // namespace game
