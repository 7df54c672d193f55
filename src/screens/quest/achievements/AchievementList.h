/// The achievements of one category, with their filter and the button that takes all their rewards.
#pragma once

#include "screens/quest/QuestItems.h"
#include "screens/quest/QuestMarks.h"
#include "ui/parts/families/QuestParts.h"

namespace game {

class InteractableOrNotButton;
class TabView;

/// In the order of the filter's buttons.
enum class AchievementsFilterType : std::int32_t { All = 0, ClearedOrRewarded = 1, Playing = 2 };

class AchievementList : public QuestItems {
    ENGINE_CLASS(AchievementList, QuestItems)

public:
    using Category = TableEnum::AchvCategory;

    using QuestItems::SetItems;
    /// Scrolled to `start`, if that is listed. False if it shows just that already.
    bool SetItems(Category shown, const QuestRef& start, AchievementsFilterType filter);
    // These keep what they don't name.
    void SetItems(Category shown, const QuestRef& start) { SetItems(shown, start, filterType); }
    void SetItems(AchievementsFilterType filter) { SetItems(category, startAchievementData, filter); }
    void SetItems(Tween) override { SetItems(filterType); }

    void HideFilter();

    // For the template's buttons.
    void OnClickToggleFilter();
    void OnClickSetFilterType(engine::Ref<engine::GameObject> button);
    /// Receives the rewards of the whole category, whatever the filter.
    void OnClickReceiveAll();

protected:
    QuestListForData& questListForData() const override;
    void OnCreate() override;

private:
    void SetTitleAndItems(Tween tween);
    bool PassesFilter(const QuestData& achievement) const;

    engine::Ref<LocalizeText> m_SubTitleText;
    engine::Ref<Parts::Progress> m_Progress;
    engine::Ref<TabView> m_FilterTabView;
    Quests rewardedQuests;
    Category category{};
    AchievementsFilterType filterType = AchievementsFilterType::All;
    QuestRef startAchievementData;
};

NAMED_CLASS(AchievementListItem, SetToAllQuestComponents)

/// Counts among those that the filter lets through.
class ReceiveAllAchievementRewardsCountMarkPrefabParts : public WaitingRewardsMark {
    ENGINE_CLASS(ReceiveAllAchievementRewardsCountMarkPrefabParts, WaitingRewardsMark)

protected:
    Quests FindWaiting(const QuestTF& quests) const override;

private:
    engine::Ref<AchievementList> m_AchievementItems;
};

class ReceiveAllAchievementRewardsButton : public engine::Component {
    ENGINE_CLASS(ReceiveAllAchievementRewardsButton, engine::Component)

public:
    void Set(std::int32_t newCount);
    /// For the badge's `onRefresh`.
    void SetByList(Quests waiting) { Set(static_cast<std::int32_t>(waiting.size())); }

private:
    engine::Ref<InteractableOrNotButton> button;
};

} // namespace game
