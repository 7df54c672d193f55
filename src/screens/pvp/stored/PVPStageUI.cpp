#include "screens/pvp/stored/PVPStageUI.h"

#include "battle/actors/QZActor.h"
#include "battle/flow/BattleStart.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "camera/dialogs/DialogUI.h"
#include "net/packets/PvpPackets.h"
#include "screens/pvp/PVPMatchingUI.h"
#include "screens/pvp/PVPUser.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/DeckTF.h"
#include "state/pvp/PvPStageTF.h"
#include "state/stages/StageTF.h"
#include "state/wealth/WealthTF.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/common/UserAvatarModel.h"
#include "ui/parts/families/DeckUser.h"
#include "ui/parts/stages/StageParts.h"

namespace game {

CLASS_TABLE(PVPStageUI, NEEDED_FIELD(myUserPrefabParts), NEEDED_FIELD(enemyPrefabParts), NEEDED_FIELD(myUserInfo),
            NEEDED_FIELD(enemyUserInfo), NEEDED_FIELD(enemyDeckParts), METHOD(OnClickStart),
            METHOD(OnRecvStartAsyncPvP), PROTOCOL_METHOD("NonSyncPVPStart", First))

namespace {

void LoadAvatar(UserAvatarModelPrefabParts& holder, UserPartsData parts) {
    if (const engine::Ref<UserAvatarModel> model = holder.PartsComponent())
        engine::AsyncStepExecutor::Start(model->SetAsync(std::move(parts), UsingType::UI));
}

} // namespace

engine::Routine PVPStageUI::Open(std::int64_t matchingUserID, std::int32_t stageID, TableEnum::StageDeck stageDeck) {
    const engine::Ref<PVPStageUI> screen = co_await CreateUIViewAsyncOperation<PVPStageUI>::Start();
    if (!screen) co_return;
    screen->SetData(std::make_shared<ViewData>(matchingUserID, stageDeck, stageID));
    screen->Open();
}

bool PVPStageUI::SetData(std::shared_ptr<const IViewControllerData> data) {
    if (!Base::SetData(std::move(data))) return false;
    ChooseArenaChapter();
    Holder<StageTF>().SetStageIDWithOwnerUserNo(GetDefinedData().stageID, 0);
    return true;
}

// Appearing

void PVPStageUI::OnViewWillAppear(bool first) {
    if (first)
        SetShownMyMedals(shownMyMedals);
    else
        ShowMatch();
    if (!stageMyDeckPrefabParts->DeckHelper())
        SetDeckHelper(Holder<DeckTF>().GetDeckHelper(static_cast<std::int32_t>(GetDefinedData().stageDeck)));
    Base::OnViewWillAppear(first);
}

void PVPStageUI::OnViewDidAppear(bool first) {
    if (first) {
        ShowMatch();
        StartRoutine(DialogUI::OpenAndWaitByStage(Holder<StageTF>().StageID(), TableEnum::dialog_value2::BATTLE_PREV,
                                                  false, {}));
    }
    Base::OnViewDidAppear(first);
}

void PVPStageUI::ShowMatch() {
    TakeOpponentOnOffer();
    ShowStage(Parts::RowOf<THStageList>(GetDefinedData().stageID));
    SetMyUserInfo();
    SetEnemyUserInfo();
}

void PVPStageUI::TakeOpponentOnOffer() {
    ViewData match = GetDefinedData();
    // The player may have paid for another one in the arena that the top bar leads to.
    if (const std::shared_ptr<PVPMatchingUserInfo>& opponent = Holder<PvPStageTF>().asyncMatchList()) {
        match.matchingUserID = opponent->userNo;
        match.stageID = opponent->stageID;
    }
    SetData(std::make_shared<ViewData>(match));
}

void PVPStageUI::SetMyUserInfo() {
    const UserInfoTF& user = Holder<UserInfoTF>();
    const PvPStageTF& pvp = Holder<PvPStageTF>();
    myUserInfo->SetUserName(user.userName());
    myUserInfo->SetUserLevel(user.level());
    myUserInfo->SetTierIcon(pvp.myTier());
    myUserInfo->SetTierPoint(pvp.myRankInfo() ? pvp.myRankInfo()->point : 0);
    LoadAvatar(*myUserPrefabParts, user.userPartsData());
}

void PVPStageUI::SetEnemyUserInfo() {
    const PvPStageTF& pvp = Holder<PvPStageTF>();
    if (!pvp.asyncMatchList()) return;
    enemyUserInfo->SetInfo(pvp.asyncMatchList());
    LoadAvatar(*enemyPrefabParts, UserPartsData::FromText(pvp.asyncMatchList()->avatarInfo));
    if (!pvp.asyncTargetDetail()) return;
    enemyDeckParts->Clear(true);
    enemyDeckParts->SetDeck(*pvp.asyncTargetDetail());
}

void PVPStageUI::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    if (last) enemyDeckParts->Clear(false);
}

// The start

bool PVPStageUI::StartGame() {
    if (BattleStart::IsUnderWay() || !HasWholeDeck() || !HasStage() || !HasRoomForRewards() || !HasTicket())
        return false;

    stageMyDeckPrefabParts->DeckHelper()->Apply();
    using enum TableEnum::StageType;
    if (stageListTableItem->stageType != AsyncPvp && stageListTableItem->stageType != NpcPvp) return true;
    const std::shared_ptr<PVPTargetUserDetail>& opponent = Holder<PvPStageTF>().asyncTargetDetail();
    if (!opponent) return false;
    Holder<AsyncPvPTF>().RequestStartAsyncPvP(opponent->userNo, [self = engine::Ref(this)](bool succeeded) {
        if (self && succeeded) self->EnableAllInteractable(false);
    });
    return true;
}

bool PVPStageUI::HasTicket() const {
    return stageListTableItem->requireTicketType == 0 ||
           WealthTF::CheckWealthToUse(static_cast<WealthType>(stageListTableItem->requireTicketType),
                                      stageListTableItem->requireTicketCount, true);
}

void PVPStageUI::OnRecvStartAsyncPvP(const NonSyncPVPStartResponse& response) {
    if (response.IsSuccess()) enemyDeckParts->Clear(false);
}

// The list of medals

void PVPStageUI::ToggleShowAllMyMedals() {
    SetShownMyMedals(!shownMyMedals);
    PlayClip(shownMyMedals ? "PVP_StageUI_Medal_Show" : "PVP_StageUI_Medal_Hide");
}

} // namespace game
