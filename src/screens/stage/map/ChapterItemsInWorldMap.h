/// The chapters of the current world group, as pins on the world map.
#pragma once

#include "screens/stage/map/SubItemsInMapSelect.h"
#include "ui/components/lists/FreeList.h"
#include "ui/parts/stages/MapParts.h"

namespace game {

class WorldMapLimitScroll;

class ChapterItemsInWorldMap : public FreeListWithType<ChapterData> {
    ENGINE_CLASS(ChapterItemsInWorldMap, FreeListWithType<ChapterData>)

public:
    using FreeListWithType::SetItems;
    void SetItems() { SetItems(true); }
    void SetItems(bool scrollToSelectedChapter);
    /// For a change between day and night. The map stays where it is.
    void SetItems(TableEnum::WorldMode worldType) { SetItems(false); }

    /// The chapters of the present mode that are open, or shown although they aren't.
    ItemList GetItems() const;

    void OnClick(int index, Item data) { MoveToChapter(data); }
    static void MoveToChapter(const Item& data);

    std::int32_t selectedChapterID() const { return m_selectedChapterID; }
    /// The chapter that the next `SetItems` scrolls to.
    void SetSelectedChapterID(std::int32_t chapterID) { m_selectedChapterID = chapterID; }
    const std::vector<TableEnum::ChapterType>& invisibleChapterTypes() const { return m_InvisibleChapterTypes; }
    const engine::Ref<WorldMapLimitScroll>& worldMapLimitScroll() const { return m_WorldMapLimitScroll; }

private:
    void AddItems(std::int32_t worldID, ItemList& items) const;
    void AddItem(const THChapterTable& row, ItemList& items) const;
    void ScrollToSelectedChapter() const;

    std::vector<TableEnum::ChapterType> m_InvisibleChapterTypes;
    engine::Ref<WorldMapLimitScroll> m_WorldMapLimitScroll;

    std::int32_t m_selectedChapterID = 0;
};

class ChapterItemInWorldMap : public SetToAllChapterComponents {
    ENGINE_CLASS(ChapterItemInWorldMap, SetToAllChapterComponents)

public:
    // For triggers.

    std::int32_t chapterID() const { return Data() ? Data()->chapterID : ChapterData::NO_ID; }
    bool HasMainQuest() const;
};

NAMED_CLASS(ChapterItemInWorldMapSelect, SubItemInMapSelect)

using ChapterSelection = SubItemsInMapSelect<ChapterItemInWorldMapSelect, ChapterData>;

/// Its mark goes when day and night change.
class ChapterItemsInWorldMapSelect : public ChapterSelection {
    ENGINE_CLASS(ChapterItemsInWorldMapSelect, ChapterSelection)

public:
    bool IsSelected(const Item& data) override;

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void OnChangeDay(TableEnum::WorldMode mode) { ClearSelectedSub(); }

    std::vector<std::int32_t> listAlwaysSelectedChapterID;
};

} // namespace game
