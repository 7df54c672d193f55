#include "screens/pvp/live/SyncPVPMatchingReward.h"

#include "core/util/GameConfig.h"
#include "engine/base/StableSort.h"
#include "engine/canvas/CanvasRect.h"
#include "net/http/HttpPackets.h"
#include "records/items/ItemData.h"
#include "screens/pvp/PVPMatchingPopups.h"
#include "state/Holder.h"
#include "state/pvp/PvPStageTF.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/lists/MyItemSimple.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

CLASS_TABLE(SyncPVPRewardItemData, FIELD(reward), FIELD(step))
CLASS_TABLE(SyncPVPMatchingRewardItem, NEEDED_FIELD(received))
CLASS_TABLE(SyncPVPMatchingRewardItems, LIST_EVENTS)
CLASS_TABLE(SyncPVPMatchingReward, NEEDED_FIELD(toggleRewardIcon), NEEDED_FIELD(toggleCooltimeIcon),
            NEEDED_FIELD(rewardIcon), NEEDED_FIELD(notice), NEEDED_FIELD(description), NEEDED_FIELD(count),
            NEEDED_FIELD(rewardItems), NEEDED_FIELD(progress), METHOD(OnClickReward), METHOD(OnClickResetPVPReward),
            METHOD(OnReceiveSyncPVPEnterLobby), PROTOCOL_METHOD("SyncPVPEnterLobby", Last),
            PROTOCOL_METHOD("SyncPVPRewardReset", Last))

namespace {

const PVPWinRewardsContainer& Rewards() {
    return Holder<PvPStageTF>().syncRewards();
}

void OfferEndOfWait() {
    using SundriesFunc::GetGameConfigInt;
    if (Rewards().CooltimeCheck()) return;
    BuyPopup::Show({.priceType = static_cast<WealthType>(GetGameConfigInt("R_PVP_REWARD_RESET_ID")),
                    .price = Rewards().Price(GetGameConfigInt("R_PVP_REWARD_RESET_QTY"),
                                             GetGameConfigInt("R_PVP_REWARD_RESET_TIME")),
                    .title = StringMng::Get("BUY_POP_TITLE"),
                    .message = StringMng::Get("PVP_REWARD_COOLTIME_RESET_MSG"),
                    .confirmCallback = [] { Holder<PvPStageTF>().RequestMatchRewardReset(); }});
}

} // namespace

// The marks

void SyncPVPMatchingRewardItem::SetData(const ComponentItemDataRef& data) {
    Base::SetData(data);
    if (const auto mark = std::dynamic_pointer_cast<SyncPVPRewardItemData>(data))
        received->SetActive(!Rewards().CooltimeCheck() || Rewards().WinCount() >= mark->step);
}

void SyncPVPMatchingRewardItems::SetItems() {
    ItemList items;
    for (const auto& reward : Rewards().listRewardGroup()) {
        const Item& item = items.emplace_back(std::make_shared<SyncPVPRewardItemData>());
        item->step = reward->Step();
        item->reward = reward;
    }
    engine::StableSort(items, [](const Item& left, const Item& right) { return left->step < right->step; });
    totalSteps = static_cast<std::int32_t>(items.size());
    SetItems(std::move(items), ShowItems::Now, Tween::Yes);
}

void SyncPVPMatchingRewardItems::SetItems(SharedItemList list, ShowItems show, Tween tween) {
    for (std::int32_t index = 0; list && index < std::ssize(*list); ++index)
        (*list)[static_cast<size_t>(index)]->localPosition = GetItemPostion(index);
    Base::SetItems(std::move(list), show, tween);
}

engine::Vector2 SyncPVPMatchingRewardItems::GetItemPostion(std::int32_t index) const {
    const engine::Rect bar = Owner().GetComponent<engine::CanvasRect>()->Rectangle();
    return {bar.x + bar.width / static_cast<float>(std::max(totalSteps, 1)) * static_cast<float>(index + 1), 0.0f};
}

// The widget

void SyncPVPMatchingReward::OnEnable() {
    Base::OnEnable();
    if (m_isWaiting) SetReward();
}

void SyncPVPMatchingReward::OnReceiveSyncPVPEnterLobby(const HttpResponsePacket& response) {
    if (response.IsSuccess()) SetReward();
}

void SyncPVPMatchingReward::SetReward() {
    const PVPWinRewardsContainer& rewards = Rewards();
    m_timer.Stop();
    m_isWaiting = !rewards.CooltimeCheck();
    if (m_isWaiting) {
        if (Owner().IsActive()) m_timer = StartRoutine(RunTimer());
        return;
    }

    toggleRewardIcon->SetActive(true);
    toggleCooltimeIcon->SetActive(false);
    // Before the first step and after the last, the last one is what there is to show.
    const std::int32_t reached = rewards.CurrentStep();
    const bool isUnderWay = reached >= 1 && reached < rewards.Count();
    const std::int32_t target = rewards.GetWinStepByIndex(isUnderWay ? reached : rewards.Count() - 1);
    SetRewardState(target);
    rewardItems->SetItems();
    progress->Set(reached, rewards.Count());
    notice->SetTextByTableID("PVP_WIN_STREAK", {std::max(target, 0)});
    count->SetTextByTableID("R_PVP_REWARD_WIN", {rewards.WinCount()});
}

void SyncPVPMatchingReward::SetRewardState(std::int32_t winCount) {
    const auto reward = Rewards().CooltimeCheck() ? Rewards().GetWinReward(winCount) : nullptr;
    if (!reward) return;
    notice->SetTextByTableID("PVP_WIN_STREAK", {winCount});
    description->SetTextByTableID("PVP_REWARD_INFO");
    rewardIcon->Set(BaseItemData::GetRewardData(reward->Type(), reward->itemID, reward->qty));
}

engine::Routine SyncPVPMatchingReward::RunTimer() {
    while (!Rewards().CooltimeCheck()) {
        SetTimer();
        co_await engine::WaitSeconds(1.0f);
    }
    SetReward();
}

void SyncPVPMatchingReward::SetTimer() {
    const PVPWinRewardsContainer& rewards = Rewards();
    notice->SetText(rewards.RemainTimeText());
    count->SetTextByTableID("R_PVP_REWARD_WIN", {rewards.Count()});
    description->SetTextByTableID("PVP_REWARD_COOLTIME_INFO");
    toggleRewardIcon->SetActive(false);
    toggleCooltimeIcon->SetActive(true);
    rewardItems->SetItems();
    progress->Set(rewards.Count(), rewards.Count());
}

void SyncPVPMatchingReward::OnClickReward(int index, std::shared_ptr<SyncPVPRewardItemData>) {
    if (const std::int32_t step = Rewards().GetWinStepByIndex(index); Rewards().WinCount() < step) SetRewardState(step);
}

void SyncPVPMatchingReward::OnClickResetPVPReward() {
    if (Rewards().CooltimeCheck()) return;
    engine::AsyncStepExecutor::Start(
        PVPMatchingRewardRefreshPopup::OpenUntil(Rewards().NextRewardTime(), OfferEndOfWait));
}

} // namespace game
