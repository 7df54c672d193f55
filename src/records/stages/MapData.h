/// The worlds, chapters and areas that the maps show. A `Set` answers false without a row.
#pragma once

#include "records/ComponentItemData.h"
#include "records/NewState.h"
#include "tables/rows/StageRows.h"

namespace game {

class WorldData : public ComponentItemData {
public:
    static constexpr std::int32_t NO_ID = 0;

    std::string_view prefix() const override { return "World"; }
    bool hasItem() const { return worldTableItem != nullptr; }
    bool Equals(const WorldData& other) const { return hasItem() && other.hasItem() && worldID == other.worldID; }

    // Without a row the record stays the world that it was.

    bool SetWorldID(std::int32_t id);
    bool Set(const THWorldTable* row);
    void Clear();
    void Refresh() { Set(worldTableItem); }

    std::int32_t worldID = NO_ID;
    const THWorldTable* worldTableItem = nullptr;
};

class ChapterData : public ComponentItemData, public INewState {
public:
    static constexpr std::int32_t NO_ID = 0;

    std::string_view prefix() const override { return "Chapter"; }
    bool hasItem() const { return chapterTableItem != nullptr; }
    bool Equals(const ChapterData& other) const { return hasItem() && other.hasItem() && chapterID == other.chapterID; }
    TableEnum::ChapterType chapterType() const {
        return hasItem() ? chapterTableItem->chapterType : TableEnum::ChapterType::Normal;
    }

    // The mark is kept for each user on the device.

    NewState newState() const override;
    void SetNewState(NewState state) override;

    bool SetChapterID(std::int32_t id);
    bool Set(const THChapterTable* row);
    /// The key stays.
    void Clear();
    void Refresh() { Set(chapterTableItem); }

    std::string keyOfNewState;
    std::int32_t chapterID = NO_ID;
    const THChapterTable* chapterTableItem = nullptr;
    TableEnum::WorldMode worldType{}; ///< In which the map lists it.
};

class AreaData : public ComponentItemData {
public:
    static constexpr std::int32_t NO_ID = 0;

    std::string_view prefix() const override { return "Area"; }
    bool hasItem() const { return areaTableItem != nullptr; }

    bool SetAreaID(std::int32_t id);
    bool Set(const THAreaTable* row);
    /// The row stays.
    void Clear() { key = areaID = NO_ID; }
    void Refresh() { Set(areaTableItem); }

    std::int32_t areaID = NO_ID;
    const THAreaTable* areaTableItem = nullptr;
};

} // namespace game
