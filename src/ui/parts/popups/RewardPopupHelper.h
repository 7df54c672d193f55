/// Shows the rewards of quests and achievements, and all that follows when the player confirms them:
///
///     const Action after = RewardPopupHelper::GetAfterRewardsAction(quest, response.rewards, RewardOf::Quest);
///     RewardPopupHelper::OpenQuestReward(*quest, after);
#pragma once

#include "records/stages/QuestData.h"
#include "ui/parts/popups/RewardPopup.h"

namespace game::RewardPopupHelper {

using GivenRewards = RecordList<RewardInfo>;
/// Tutorials follow only those of quests.
enum class RewardOf { Achievement, Quest };
/// Whether the quest is among them after which a guest is asked to connect the account.
enum class HasTargetQuest { No, Yes };

inline constexpr TableEnum::TutorialScene targetTutorialScene = TableEnum::TutorialScene::QuestClear;

// `closeViewCallback` runs when the player confirms. Several quests share one popup.

void OpenQuestReward(const QuestData& questData, Action closeViewCallback);
void OpenQuestRewards(const Quests& quests, Action closeViewCallback);
void OpenAchievementRewards(const Quests& achievements, Action closeViewCallback);

RewardOf KindOf(TableEnum::QuestType questType);
std::string GetMessage(TableEnum::QuestType questType);
/// What the tables promise, the experience first. False when there is at most that.
bool SetByQuest(std::int32_t questID, RewardPopup::Records& items);

// The chain: the new level, new medals, the offer to connect the account, tutorials. Each link starts the next when
// it ends, and at once if it has nothing to show.

Action GetAfterRewardsAction(const QuestRef& quest, const GivenRewards& rewards, RewardOf kind);
Action GetAfterRewardsAction(const Quests& quests, const GivenRewards& rewards, RewardOf kind);
Action GetAfterRewardsAction(HasTargetQuest hasTargetQuest, const GivenRewards& rewards, RewardOf kind);

Action GetLevelUpAndNewMedalListAction(const GivenRewards& rewards, Action onCloseView);
Action GetShowNewMedalListAction(const GivenRewards& rewards, Action onCloseView);
Action GetShowChannelConnectRewardPopup(HasTargetQuest hasTargetQuest, Action onCloseView);
Action GetShowTutorialPopup(Action onCloseView);
/// The end of every chain.
inline void Done() {}

bool ShowChannelConnectRewardPopupCondition(const QuestRef& quest);
bool ShowChannelConnectRewardPopupCondition(std::int32_t questID);

/// The tutorials of the quests that are being played, one after the other.
void ShowTutorialPopup(Action onCloseView);
void ShowTutorialPopup(const Quests& quests, std::size_t index, Action onCloseView);

} // namespace game::RewardPopupHelper
