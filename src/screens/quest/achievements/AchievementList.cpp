#include "screens/quest/achievements/AchievementList.h"

#include "net/packets/QuestPackets.h"
#include "screens/quest/achievements/AchievementCategoryList.h"
#include "state/Holder.h"
#include "state/quests/QuestExtension.h"
#include "state/quests/QuestTF.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/components/newmark/NewMarkEventManager.h"
#include "ui/components/tabs/TabView.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/popups/RewardPopupHelper.h"

namespace game {

CLASS_TABLE(AchievementList, NEEDED_FIELD(m_SubTitleText), NEEDED_FIELD(m_Progress), NEEDED_FIELD(m_FilterTabView),
            METHOD(OnClickToggleFilter), METHOD(OnClickSetFilterType), METHOD(OnClickReceiveAll))
CLASS_TABLE(AchievementListItem)
CLASS_TABLE(ReceiveAllAchievementRewardsCountMarkPrefabParts, FIELD(m_AchievementItems))
CLASS_TABLE(ReceiveAllAchievementRewardsButton, NEEDED_FIELD(button), METHOD(Set), METHOD(SetByList))

QuestListForData& AchievementList::questListForData() const {
    return Holder<QuestTF>().playingOrWaitingAchievements;
}

void AchievementList::OnCreate() {
    Base::OnCreate();
    m_FilterTabView->SetSelected(m_FilterTabView->selectedIndex);
    HideFilter();
}

bool AchievementList::SetItems(Category shown, const QuestRef& start, AchievementsFilterType filter) {
    const bool hasChanged = RefreshQuests();
    const bool isRenewed = shown == category && start == startAchievementData && filter == filterType;
    if (!hasChanged && isRenewed) return false;
    category = shown;
    startAchievementData = start;
    filterType = filter;
    SetTitleAndItems(isRenewed ? Tween::No : Tween::Yes);
    NewMarkEventManager::Dispatch();
    return true;
}

void AchievementList::SetTitleAndItems(Tween tween) {
    ItemList items;
    std::int32_t doneCount = 0;
    std::int32_t totalCount = 0;
    for (const QuestRef& achievement : *questList()) {
        if (achievement->achievementCategory() != category) continue;
        ++totalCount;
        if (QuestExtension::IsDone(achievement->clearState())) ++doneCount;
        if (PassesFilter(*achievement)) items.push_back(achievement);
    }

    if (const int index = IndexOfRecord(items, startAchievementData); index >= 0)
        SetItemsAndMoveToSelectedPosition(std::move(items), index, tween);
    else
        SetItemsAndMoveToFirstPosition(std::move(items), tween);
    m_SubTitleText->SetTextByTableID(TextKeyOfAchievements(category));
    m_Progress->Set(doneCount, totalCount);
}

bool AchievementList::PassesFilter(const QuestData& achievement) const {
    return filterType == AchievementsFilterType::All ||
           QuestExtension::IsPlaying(achievement.clearState()) == (filterType == AchievementsFilterType::Playing);
}

void AchievementList::HideFilter() {
    Parts::Show(m_FilterTabView, false);
}

void AchievementList::OnClickToggleFilter() {
    Parts::Show(m_FilterTabView, !m_FilterTabView->Owner().IsActiveSelf());
}

void AchievementList::OnClickSetFilterType(engine::Ref<engine::GameObject> button) {
    HideFilter();
    SetItems(static_cast<AchievementsFilterType>(button->SiblingIndex()));
}

void AchievementList::OnClickReceiveAll() {
    const auto onReply = [self = engine::Ref<AchievementList>(this)](bool succeeded,
                                                                     const GetQuestRewardResponse& response) {
        if (!succeeded || !self) return;
        using namespace RewardPopupHelper;
        const Quests& rewarded = self->rewardedQuests;
        OpenAchievementRewards(rewarded, GetAfterRewardsAction(rewarded, response.rewards, RewardOf::Achievement));
    };
    Holder<QuestTF>().GetAchievementRewards(category, rewardedQuests, onReply);
}

Quests ReceiveAllAchievementRewardsCountMarkPrefabParts::FindWaiting(const QuestTF&) const {
    Quests waiting;
    if (m_AchievementItems)
        std::ranges::copy_if(m_AchievementItems->Items(), std::back_inserter(waiting), &QuestData::isNewAchievement);
    return waiting;
}

void ReceiveAllAchievementRewardsButton::Set(std::int32_t newCount) {
    button->SetInteractable(newCount != 0);
}

} // namespace game
