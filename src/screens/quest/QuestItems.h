/// The lists of quests. Each shows one list of the quest holder, and builds itself anew only when that has changed.
#pragma once

#include "records/stages/QuestData.h"
#include "ui/components/lists/GridList.h"
#include "ui/framework/views/View.h"

namespace game {

class PrefabParts;
class QuestItem;
class QuestItemHeader_Weekly;
class QuestListForData;

class QuestItems : public GridList<QuestData> {
    ENGINE_CLASS(QuestItems, GridList<QuestData>)

public:
    using GridList::SetItems;
    void SetItems() { SetItems(Tween::Yes); }
    virtual void SetItems(Tween tween);

    /// Takes the holder's quests in their order. False if they haven't changed since the last time.
    bool RefreshQuests();
    /// Null until they are first taken.
    const std::shared_ptr<Quests>& questList() const { return m_questList; }
    /// The player has seen them. One whose reward waits keeps its mark.
    void ClearNew();

protected:
    virtual QuestListForData& questListForData() const = 0;

    /// A cell out of sight, as wide as those of the list. Absent if that template has no QuestItem.
    engine::Ref<QuestItem> MeasuringCell(std::int32_t viewType);
    void ClearTempBaseObjects();

    void OnDisable() override;
    void OnDestroy() override;

    bool showStory = false;

private:
    engine::Routine MeasureAndFill(Tween tween);
    void StopFilling();

    bool checkHeight = false; // each cell is as high as its texts need; that takes a frame for each quest
    std::shared_ptr<Quests> m_questList;
    std::int64_t lastUpdatedTime = 0;
    std::map<std::int32_t, engine::Ref<QuestItem>> tempBaseObjects;
    engine::RoutineHandle m_filling;
    bool m_isMeasuring = false;
};

/// On the object of a list that is the content of a tab.
class QuestItemsView : public View {
    ENGINE_CLASS(QuestItemsView, View)
};

class StoryQuests : public QuestItems {
    ENGINE_CLASS(StoryQuests, QuestItems)

public:
    void OnClickOpenDiaryUI();

protected:
    QuestListForData& questListForData() const override;
};

/// Has a header with the week's count and its reward.
class MissionQuests : public QuestItems {
    ENGINE_CLASS(MissionQuests, QuestItems)

public:
    using QuestItems::RefreshAllViews;
    void RefreshAllViews(WithItems withItems, Tween tween) override;
    void RemoveAllViews() override;

    // False without the header.
    bool ShowWeekly(Tween tween);
    bool HideWeekly(Tween tween);
    bool SetWeeklyRewards(Tween tween);

protected:
    QuestListForData& questListForData() const override;
    void OnCreate() override;

private:
    const engine::Ref<QuestItemHeader_Weekly>& weeklyObject();

    engine::Ref<PrefabParts> weeklyPrefabParts;
    engine::Ref<QuestItemHeader_Weekly> m_weeklyObject;
};

class EventQuests : public QuestItems {
    ENGINE_CLASS(EventQuests, QuestItems)

protected:
    QuestListForData& questListForData() const override;
};

/// Above the tabs of a screen: reaches the list of the one that shows.
class GetQuestsFromChildPrefabParts : public engine::Component {
    ENGINE_CLASS(GetQuestsFromChildPrefabParts, engine::Component)

public:
    /// Null while no list shows.
    std::shared_ptr<Quests> GetQuests() const;
    void StopMovement();
};

} // namespace game
