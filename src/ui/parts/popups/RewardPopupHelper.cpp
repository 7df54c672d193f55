#include "ui/parts/popups/RewardPopupHelper.h"

#include "core/config/Config.h"
#include "core/scene/CurrentScene.h"
#include "records/items/RewardData.h"
#include "screens/quest/QuestRewardsPopup.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/DictionaryTF.h"
#include "state/quests/QuestTF.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/PartsAndConfigRows.h"
#include "triggers/tutorial/TutorialManager.h"
#include "ui/parts/Pieces.h"

namespace game::RewardPopupHelper {

// The popups

void OpenQuestReward(const QuestData& questData, Action closeViewCallback) {
    const THQuestList* row = Parts::RowOf<THQuestList>(questData.questID);
    RewardPopup::Records items;
    SetByQuest(questData.questID, items);
    RewardPopup::ShowRewards(row ? StringMng::Get(row->title) : "", GetMessage(questData.questType()), std::move(items),
                             std::move(closeViewCallback));
}

void OpenQuestRewards(const Quests& quests, Action closeViewCallback) {
    if (quests.size() == 1) return OpenQuestReward(*quests.front(), std::move(closeViewCallback));
    engine::AsyncStepExecutor::Start(QuestRewardsPopup::OpenAndWaitQuestRewards(quests, std::move(closeViewCallback)));
}

void OpenAchievementRewards(const Quests& achievements, Action closeViewCallback) {
    if (achievements.size() == 1) return OpenQuestReward(*achievements.front(), std::move(closeViewCallback));
    engine::AsyncStepExecutor::Start(
        QuestRewardsPopup::OpenAndWaitAchievementRewards(achievements, std::move(closeViewCallback)));
}

RewardOf KindOf(TableEnum::QuestType questType) {
    using enum TableEnum::QuestType;
    return questType == Achievement || questType == HiddenAchievement ? RewardOf::Achievement : RewardOf::Quest;
}

std::string GetMessage(TableEnum::QuestType questType) {
    return StringMng::Get(KindOf(questType) == RewardOf::Achievement ? "ACHV_POPUP_COMP" : "QUEST_POPUP_COMP");
}

bool SetByQuest(std::int32_t questID, RewardPopup::Records& items) {
    const THQuestList* row = Parts::RowOf<THQuestList>(questID);
    items = BaseItemData::GetRewardData(TableEnum::rewardType::REWARD_QUEST, questID, row ? row->rewardUserXp : 0);
    return !RewardRowsOf(TableEnum::rewardType::REWARD_QUEST, questID).empty();
}

// The chain

Action GetAfterRewardsAction(const QuestRef& quest, const GivenRewards& rewards, RewardOf kind) {
    return GetAfterRewardsAction(Quests{quest}, rewards, kind);
}

Action GetAfterRewardsAction(const Quests& quests, const GivenRewards& rewards, RewardOf kind) {
    const bool hasTarget = std::ranges::any_of(
        quests, [](const QuestRef& quest) { return ShowChannelConnectRewardPopupCondition(quest); });
    return GetAfterRewardsAction(hasTarget ? HasTargetQuest::Yes : HasTargetQuest::No, rewards, kind);
}

Action GetAfterRewardsAction(HasTargetQuest hasTargetQuest, const GivenRewards& rewards, RewardOf kind) {
    const Action done = [] { Done(); };
    const Action last = kind == RewardOf::Quest ? GetShowTutorialPopup(done) : done;
    return GetLevelUpAndNewMedalListAction(rewards, GetShowChannelConnectRewardPopup(hasTargetQuest, last));
}

Action GetLevelUpAndNewMedalListAction(const GivenRewards& rewards, Action onCloseView) {
    return [next = GetShowNewMedalListAction(rewards, std::move(onCloseView))] {
        const engine::Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
        if (!user) return next();
        user->CheckLevelUpAndShowUI([next] { next(); });
    };
}

Action GetShowNewMedalListAction(const GivenRewards& rewards, Action onCloseView) {
    return [rewards, onCloseView] { DictionaryTF::ShowNewMedalList(rewards, true, onCloseView); };
}

Action GetShowChannelConnectRewardPopup(HasTargetQuest hasTargetQuest, Action onCloseView) {
    return [hasTargetQuest, onCloseView] {
        if (hasTargetQuest == HasTargetQuest::No || !Config::Instance().useZanthorS()) return onCloseView();
        Plugins::zanthorS().ShowChannelConnectView_Guest(InThisScene([onCloseView](bool) { onCloseView(); }));
    };
}

Action GetShowTutorialPopup(Action onCloseView) {
    return [onCloseView] { ShowTutorialPopup(onCloseView); };
}

bool ShowChannelConnectRewardPopupCondition(const QuestRef& quest) {
    return quest && ShowChannelConnectRewardPopupCondition(quest->questID);
}

bool ShowChannelConnectRewardPopupCondition(std::int32_t questID) {
    const THGameConfig* row = Parts::RowOf<THGameConfig>("ACCOUNT_CONNECT_POP_QUEST_ID");
    return row && row->valueInt == questID;
}

void ShowTutorialPopup(Action onCloseView) {
    Quests taught;
    if (const engine::Ref<QuestTF> holder = FindHolder<QuestTF>())
        std::ranges::copy_if(holder->playingOrWaitingQuests.sorted(), std::back_inserter(taught),
                             [](const QuestRef& quest) {
                                 return quest->clearState() == QuestClearState::Playing &&
                                        TutorialManager::HasPages(targetTutorialScene, quest->questID);
                             });
    ShowTutorialPopup(taught, 0, std::move(onCloseView));
}

void ShowTutorialPopup(const Quests& quests, std::size_t index, Action onCloseView) {
    if (index >= quests.size()) return onCloseView();
    TutorialManager::ShowTutorialPopup(
        targetTutorialScene, quests[index]->questID, TutorialManager::ShowSeen::No,
        [quests, index, onCloseView] { ShowTutorialPopup(quests, index + 1, onCloseView); });
}

} // namespace game::RewardPopupHelper
