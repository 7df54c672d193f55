#include "screens/pvp/PVPMatchingUI.h"

#include "core/util/GameConfig.h"
#include "records/items/ItemData.h"
#include "state/Holder.h"
#include "state/pvp/PvPStageTF.h"
#include "state/stages/StageTF.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/views/SubTabViewsByPrefabParts.h"
#include "ui/framework/widgets/RemainingTimeText.h"
#include "ui/parts/families/UserInfoParts.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE(SelectPVPPopup)
CLASS_TABLE(PVPMatchingUI, FIELD(subTabViews))
CLASS_TABLE(PVPMatchingRival, PVP_STANDING_FIELDS)
CLASS_TABLE(AbstractPVPMatchingRivalItem, PVP_USER_FIELDS, FIELD(battleButton), FIELD(remainBattleTimeObject),
            FIELD(remainBattleTime), FIELD(rewardItem), FIELD(stateDescObject), METHOD(OnUpdateRemainingTime),
            METHOD(OnClickBattle), METHOD(OnClickFriendProfile))

void ChooseArenaChapter() {
    Holder<StageTF>().SetChapterID(SundriesFunc::GetGameConfigInt("PVP_CHAPTER_ID"));
}

void SelectPVPPopup::OnViewWillAppear(bool first) {
    ChooseArenaChapter();
    Base::OnViewWillAppear(first);
}

// The player's standing

void PVPStandingParts::ShowStanding() const {
    const PvPStageTF& pvp = Holder<PvPStageTF>();
    if (tierIcon) tierIcon->Set(pvp.myTier());
    if (tierName) tierName->Set(pvp.myTier());
    Parts::SetText(tierPoint, std::to_string(pvp.myRankInfo() ? pvp.myRankInfo()->point : 0));
}

void PVPStandingParts::ShowSeasonEnd() const {
    const std::shared_ptr<PVPOperation>& season = Holder<PvPStageTF>().operationInfo();
    if (remainingTime) remainingTime->SetTargetTime(season ? season->rankEndTime : 0);
}

void PVPMatchingRival::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    ShowStanding();
    SetRemainTime();
}

// A rival's cell

void ShowFirstReward(const engine::Ref<MyItemSimplePrefabParts>& holder, const RecordList<RewardInfo>& rewards) {
    if (!holder) return;
    if (!rewards.empty()) holder->Set(BaseItemData::GetRewardData(rewards.front()));
    Parts::Show(holder, !rewards.empty());
}

void AbstractPVPMatchingRivalItem::SetBattleResult(PvpBattleResultType result) {
    const bool isBeaten = result == PvpBattleResultType::Win;
    if (battleButton) {
        battleButton->SetInteractable(!isBeaten);
        Parts::Show(battleButton->Owner().GetComponentInChildren<LocalizeText>(engine::Search::WithInactive),
                    !isBeaten);
    }
    Parts::Show(stateDescObject, isBeaten);
}

void AbstractPVPMatchingRivalItem::OnUpdateRemainingTime(std::int64_t deltaSeconds) {
    if (HasData()) ActivateBattleButton(deltaSeconds < 1);
}

void AbstractPVPMatchingRivalItem::ActivateBattleButton(bool active) {
    if (Parts::Show(battleButton, active)) battleButton->SetInteractable(active);
    Parts::Show(remainBattleTimeObject, !active);
    Parts::Show(rewardItem, active);
}

} // namespace game
