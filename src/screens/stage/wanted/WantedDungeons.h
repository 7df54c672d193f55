/// The list of all wanted dungeons, its badge, and a part that tells a template of changes among them.
#pragma once

#include "records/stages/WantedDungeonData.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/newmark/NewMark.h"

namespace game {

/// Its cells are QuestItem_Wanted. They are filled anew now and then, for their times and counts.
class WantedDungeonsByFriend : public GridList<WantedDungeonData> {
    ENGINE_CLASS(WantedDungeonsByFriend, GridList<WantedDungeonData>)

public:
    using GridList::SetItems;
    /// Shows the dungeons that the holder knows. Of two calls in a row the later one holds.
    void SetItems();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    engine::Routine KeepCellsFresh();
    engine::Routine Fill(ItemList dungeons);
    /// Gives each record the height that its texts need, at one frame for each.
    engine::Routine MeasureHeights(ItemList dungeons);

    bool checkHeight = false;
    float refreshActiveViewsTerm = 1.0f; // real seconds

    engine::RoutineHandle m_refreshing;
    engine::RoutineHandle lastCoroutineOfSetItems;
};

class WantedDungeonsNewMarkPrefabParts
    : public AbstractNewMarkAndCountPrefabPartsWithType<std::shared_ptr<WantedDungeonData>> {
    ENGINE_CLASS(WantedDungeonsNewMarkPrefabParts,
                 AbstractNewMarkAndCountPrefabPartsWithType<std::shared_ptr<WantedDungeonData>>)

public:
    /// The device remembers them as seen.
    void SetOldButShowNew() override;

protected:
    std::vector<std::shared_ptr<WantedDungeonData>> items() override;
};

/// While it is enabled, raises its event after every update of the dungeons.
class CheckRefreshWantedDungeon : public engine::Component {
    ENGINE_CLASS(CheckRefreshWantedDungeon, engine::Component)

public:
    void OnRefreshWantedDungeons() { onRefresh.Call(); }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    engine::Callback<> RefreshCallback();

    engine::BoundEvent<> onRefresh;
};

} // namespace game
