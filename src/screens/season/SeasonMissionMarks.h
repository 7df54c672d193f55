/// The badges of the season's missions, and the button that takes all their rewards. Premium missions count only for
/// a player with the pass.
#pragma once

#include "screens/quest/QuestMarks.h"
#include "state/quests/QuestExtension.h"

namespace game {

class GetQuestsFromChildPrefabParts;
class InteractableOrNotButton;

template <auto List>
class SeasonMissionListMark : public QuestListMark<List> {
protected:
    bool IsNew(const QuestRef& mission) override {
        return QuestExtension::IsPremiumMissionCleared(*mission) && QuestListMark<List>::IsNew(mission);
    }
};

NAMED_CLASS(SeasonLimitedMissionNewMarkPrefabParts, SeasonMissionListMark<&QuestTF::seasonLimitedQuests>)
NAMED_CLASS(SeasonWeeklyMissionNewMarkPrefabParts, SeasonMissionListMark<&QuestTF::seasonWeeklyQuests>)
NAMED_CLASS(SeasonDailyMissionNewMarkPrefabParts, SeasonMissionListMark<&QuestTF::seasonDailyQuests>)

/// Counts the new missions of all three lists.
class SeasonMissionNewMarkPrefabParts : public AgelessCountMark {
    ENGINE_CLASS(SeasonMissionNewMarkPrefabParts, AgelessCountMark)

public:
    std::int32_t GetNewCount() override;
};

class ReceiveAllSeasonMissionRewardsCountMarkPrefabParts : public WaitingRewardsMark {
    ENGINE_CLASS(ReceiveAllSeasonMissionRewardsCountMarkPrefabParts, WaitingRewardsMark)

public:
    // For the tabs' buttons.
    void SetQusetTypeLimited() { Count(TableEnum::QuestType::Limited_Quest); }
    void SetQusetTypeWeekly() { Count(TableEnum::QuestType::Weekly_Reset_Quest); }
    void SetQusetTypeDaily() { Count(TableEnum::QuestType::Daily_Reset_Quest); }

protected:
    Quests FindWaiting(const QuestTF& quests) const override;

private:
    void Count(TableEnum::QuestType type);

    engine::Ref<GetQuestsFromChildPrefabParts> getQuestsFromChildPrefabParts; // templates have it; the type decides
    TableEnum::QuestType qeustType = TableEnum::QuestType::Daily_Reset_Quest;
};

class ReceiveAllSeasonMissionRewardsButton : public engine::Component {
    ENGINE_CLASS(ReceiveAllSeasonMissionRewardsButton, engine::Component)

public:
    /// For the badge's `onRefresh`.
    void Set(Quests missions);
    /// Asks first if the points are past the season's last grade.
    void OnClickReceiveAll();

private:
    /// Up to the first mission whose points alone complete the season: the rest are worth exchange points after that.
    void ReceiveAll();

    engine::Ref<InteractableOrNotButton> button;
    Quests newQuests;
};

} // namespace game
