#include "screens/pvp/result/PvPStageResultUI.h"

#include "battle/flow/BattleRuleTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "core/time/TimeUtility.h"
#include "engine/animation/ClipPlayer.h"
#include "records/stages/BattleResults.h"
#include "screens/social/FriendUserProfilePopup.h"
#include "state/Holder.h"
#include "state/pvp/PvPStageTF.h"
#include "state/stages/StageTF.h"
#include "state/wealth/PeriodAccountEffectTF.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/common/BuffIcons.h"

namespace game {

CLASS_TABLE(PVPUserResult, NEEDED_FIELD(modifyPointText), FIELD(winVisibleObject), FIELD(loseVisibleObject),
            FIELD(drawVisibleObject), FIELD(arrSyncPVPHideTarget), METHOD(OnClickProfile))
CLASS_TABLE(PvPStageResultUI, NEEDED_FIELD(localUserInfo), NEEDED_FIELD(enemyUserInfo), NEEDED_FIELD(clearTimeText),
            NEEDED_FIELD(SyncPVPRewardNotice), NEEDED_FIELD(SyncPVPCooltimeNotice), NEEDED_FIELD(fever),
            FIELD(rewardItemRoots))

namespace {

const std::string StoredMatchingLink = "/LobbyUI/WorldMapUI/SelectPVPPopup/PVPMatchingUI_Async";
const std::string LiveMatchingLink = "/LobbyUI/WorldMapUI/SelectPVPPopup/SyncPVPMatchingUI";

/// The way back from a visit to a player's lobby; {0} stands for that player.
std::string VisitReturnLinkFormat() {
    switch (StageTF::CurrentStageType()) {
    case TableEnum::StageType::Pvp:
        return LiveMatchingLink + "?visitFriendUSN={0}";
    case TableEnum::StageType::AsyncPvp:
    case TableEnum::StageType::NpcPvp:
        return StoredMatchingLink + "?visitFriendUSN={0}";
    default:
        return {};
    }
}

BattleResultType OpponentsResult(BattleResultType own) {
    using enum BattleResultType;
    return own == Success ? Fail : own == Fail || own == Giveup ? Success : own;
}

void ShowAll(const std::vector<engine::Ref<engine::GameObject>>& objects, bool areShown) {
    for (const engine::Ref<engine::GameObject>& object : objects)
        Parts::Show(object, areShown);
}

void CommentOnStreak(std::int32_t gainedBonuses) {
    using enum MessageAlarmUI::CharType;
    if (gainedBonuses < 0) MessageAlarmUI::ShowAlarm("PVP_FEEDBACK_LOSE", {.charType = OfficialMr});
    if (gainedBonuses <= 0) return;
    const std::int32_t streak = Holder<PeriodAccountEffectTF>().GetCountByAsyncStreakBonus();
    MessageAlarmUI::ShowAlarmByText(StringMng::Instance().GetFormattedString("PVP_FEEDBACK_WIN", streak),
                                    {.charType = OfficialLady});
}

} // namespace

// One side

void PVPUserResult::SetInfo(const std::shared_ptr<PVPUserInfo>& userInfo, std::int32_t modifyPoint,
                            BattleResultType resultType, ProfileButton profileButton) {
    SetInfo(userInfo);
    pvpUserInfo = userInfo;
    profileButtonActive = profileButton == ProfileButton::On;
    SetActive(resultType);
    modifyPointText->SetText(std::to_string(modifyPoint));
}

void PVPUserResult::SetActive(BattleResultType resultType) {
    using enum BattleResultType;
    const bool isDraw = resultType == Draw || resultType == FailDraw;
    const bool isLost = resultType == Fail || resultType == Giveup;
    if (resultType != Success && !isLost && !isDraw) return;
    ShowAll(winVisibleObject, resultType == Success);
    ShowAll(loseVisibleObject, isLost);
    ShowAll(drawVisibleObject, isDraw);
}

void PVPUserResult::HideBattlePoint() {
    ShowAll(arrSyncPVPHideTarget, false);
}

void PVPUserResult::OnClickProfile() {
    if (profileButtonActive && pvpUserInfo)
        engine::AsyncStepExecutor::Start(FriendUserProfilePopup::OpenMine(*pvpUserInfo, VisitReturnLinkFormat()));
}

// The screen

void PvPStageResultUI::OnViewCreate() {
    Base::OnViewCreate();
    aniBase = GetComponent<engine::ClipPlayer>();
}

void PvPStageResultUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    const BattleRuleTF& rules = Holder<BattleRuleTF>();
    const bool isStored = rules.ruleType() == BattleRuleType::PvPAsync;
    const std::shared_ptr<StageClearResultInfo> result = rules.pvpResultInfo();
    // The record of a finish that was refused has no players, and the template alone would tell of a victory.
    if (!result || !result->myUserInfo || !result->enemyUserInfo) {
        TellOfMissingResult(isStored ? "NonSyncPVPFinish" : "SyncPVPFinish", [] { ReturnToMatching(); });
        return Close(Tween::No);
    }

    fever->SetSimpleFeverEvents(result->feverEvents);
    ShowPlayers(*result, rules.resultType());
    SyncPVPRewardNotice->SetActive(false);
    SyncPVPCooltimeNotice->SetActive(false);
    const bool showsRewards = ShowRewardCells(*result, rewardItemRoots);
    if (rules.ruleType() == BattleRuleType::PvP) ShowLiveNotice(showsRewards);
    if (isStored) CommentOnStreak(result->conditionStreakBonusCnt);
    HideButtons();
    clearTimeText->SetText(TimeUtility::GetTimeString(result->clearTime));
    PlayClip(*result, rules.resultType());
}

void PvPStageResultUI::ShowPlayers(const StageClearResultInfo& result, BattleResultType resultType) {
    using enum PVPUserResult::ProfileButton;
    localUserInfo->SetInfo(result.myUserInfo, result.myModifyPoint, resultType, On);
    enemyUserInfo->SetInfo(result.enemyUserInfo, result.enemyModifyPoint, OpponentsResult(resultType),
                           StageTF::CurrentStageType() == TableEnum::StageType::NpcPvp ? Off : On);
}

void PvPStageResultUI::ShowLiveNotice(bool showsRewards) {
    localUserInfo->HideBattlePoint();
    enemyUserInfo->HideBattlePoint();
    const bool isCoolingDown = !showsRewards && !Holder<PvPStageTF>().syncRewards().CooltimeCheck();
    SyncPVPCooltimeNotice->SetActive(isCoolingDown);
    SyncPVPRewardNotice->SetActive(!isCoolingDown);
}

void PvPStageResultUI::HideButtons() {
    const auto bar = Owner().GetComponentInChildren<StageClearBottomButtons>(engine::Search::WithInactive);
    if (!bar) return;
    const BattleRuleType rule = Holder<BattleRuleTF>().ruleType();
    if (ReplayControlTF::IsReplay()) bar->SetUpgradeButton(false);
    if (ReplayControlTF::IsReplay() || rule == BattleRuleType::PvP || rule == BattleRuleType::PvPAsync)
        bar->SetReplayButton(false);
}

void PvPStageResultUI::PlayClip(const StageClearResultInfo& result, BattleResultType resultType) {
    using enum BattleResultType;
    Clip clip = Clip::NoWin;
    if (resultType == Success) clip = result.listRewardItem.empty() ? Clip::Win : Clip::WinWithRewards;
    if (const auto state = aniBase ? aniBase->StateAt(static_cast<std::size_t>(clip)) : nullptr)
        aniBase->Play(state->Name());
}

void PvPStageResultUI::OnBackPressed(bool pressed) {
    if (!aniBase || !aniBase->IsPlaying()) OnClickRetryButton();
}

void PvPStageResultUI::ReturnToMatching() {
    const BattleRuleType rule = Holder<BattleRuleTF>().ruleType();
    const TableEnum::StageType stageType = StageTF::CurrentStageType();
    std::string link;
    if (rule == BattleRuleType::PvP)
        link = LiveMatchingLink;
    else if (rule == BattleRuleType::PvPAsync && stageType == TableEnum::StageType::NpcPvp)
        link = StoredMatchingLink + "?tabIndex=1";
    else if (rule == BattleRuleType::PvPAsync && stageType == TableEnum::StageType::AsyncPvp)
        link = StoredMatchingLink + "?tabIndex=0";
    if (!link.empty()) UI::Manager::LoadSceneAsync("LobbyScene", {.deepLink = std::move(link)});
}

} // namespace game
