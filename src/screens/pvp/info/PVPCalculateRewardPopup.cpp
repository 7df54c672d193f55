#include "screens/pvp/info/PVPCalculateRewardPopup.h"

#include "records/items/ItemData.h"
#include "screens/mail/PostUI.h"
#include "screens/pvp/info/PVPTierItems.h"
#include "state/Holder.h"
#include "state/pvp/PvPStageTF.h"
#include "tables/rows/PvpRows.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/making/OpenToolTipController.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(PVPCalculateRewardPopup, NEEDED_FIELD(tierIcon), NEEDED_FIELD(tierName), NEEDED_FIELD(tierPoint),
            FIELD(rewardObjects), NEEDED_FIELD(toolTipCtrl), FIELD(openByTrigger), METHOD(OnPointerDown),
            METHOD(OnClickGotoPostUI), METHOD(OnClickClose), READ_ONLY_PROPERTY(CheckOpen), TRIGGER_ACCESS,
            WRITE_ONLY_PROPERTY(OpenByTrigger, SetOpenByTrigger), TRIGGER_ACCESS,
            PROPERTY(WaitForClose, SetWaitForClose), TRIGGER_ACCESS)

engine::Routine PVPCalculateRewardPopup::Show(std::shared_ptr<PVPWeeklyReward> info) {
    const engine::Ref<PVPCalculateRewardPopup> popup =
        co_await CreateUIViewAsyncOperation<PVPCalculateRewardPopup>::Start();
    if (!popup) co_return;
    popup->SetData(info);
    popup->Open();
}

void PVPCalculateRewardPopup::Show(Tween tween, Action mainViewCallback, Action callback) {
    Base::Show(tween, std::move(mainViewCallback), std::move(callback));
    if (!std::exchange(openByTrigger, false)) return;
    SetData(std::exchange(Holder<PvPStageTF>().storeWeeklyReward, nullptr));
    m_waitForClose = false;
}

bool PVPCalculateRewardPopup::CheckOpen() {
    const engine::Ref<PvPStageTF> pvp = FindHolder<PvPStageTF>();
    return pvp && pvp->storeWeeklyReward;
}

void PVPCalculateRewardPopup::SetData(const std::shared_ptr<PVPWeeklyReward>& info) {
    if (!info) return;
    const PVPUserRank rankInfo = info->rankInfo ? *info->rankInfo : PVPUserRank();
    tierData = Parts::RowOf<THTier>(rankInfo.tier);
    SetTierInfo(rankInfo);
    SetReward(info->rewards);
    Parts::Show(toolTipCtrl->Owner().Parent(), tierData && !tierData->skillAbilityDesc.empty());
}

void PVPCalculateRewardPopup::SetTierInfo(const PVPUserRank& rankInfo) {
    tierIcon->Set(rankInfo.tier);
    tierName->Set(rankInfo.tier);
    tierPoint->SetText(std::to_string(rankInfo.point));
}

void PVPCalculateRewardPopup::SetReward(const RecordList<RewardInfo>& rewards) {
    for (std::size_t index = 0; index < rewardObjects.size(); ++index) {
        if (!Parts::Show(rewardObjects[index], false) || index >= rewards.size()) continue;
        const auto reward = std::make_shared<RewardItemData>();
        reward->Set(rewards[index]->itemID, 0, rewards[index]->qty);
        ShowRewardInSlot(*rewardObjects[index], reward);
    }
}

void PVPCalculateRewardPopup::OnPointerDown(engine::Ref<engine::CanvasRect> rect) {
    if (tierData) DescribeTierAbilities(*tierData, *toolTipCtrl);
}

void PVPCalculateRewardPopup::OnClickGotoPostUI() {
    const Action finish = {this, [this] { m_waitForClose = true; }};
    CloseIfPossible(Tween::No);
    engine::AsyncStepExecutor::Start(PostUI::OpenMine(finish));
}

void PVPCalculateRewardPopup::OnBackPressed(bool pressed) {
    if (IsPossibleToClose()) OnClickClose(); // or a trigger would wait for ever
    Base::OnBackPressed(pressed);
}

} // namespace game
