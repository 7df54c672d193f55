#include "battle/pvp/AsyncPvPTF.h"

#include "battle/actors/QZActor.h"
#include "battle/flow/BattleStart.h"
#include "battle/pvp/PacketRecordTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "core/scene/SceneObjects.h"
#include "core/util/GameConfig.h"
#include "net/http/SessionManager.h"
#include "net/packets/DeckSlotsOf.h"
#include "net/packets/PvpPackets.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/QZItem.h"
#include "state/inventory/QZMedal.h"
#include "state/pvp/PvPStageTF.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "ui/framework/manager/Manager.h"

namespace game {

// clang-format off
CLASS_TABLE(AsyncPvPTF,
    METHOD(OnRecvEnterLobby), PROTOCOL_METHOD("NonSyncPVPEnterLobby", Last),
    METHOD(OnRecvRefreshMatchList), PROTOCOL_METHOD("NonSyncPVPRefreshMatchList", First),
    METHOD(OnRecvGetTopRankList), PROTOCOL_METHOD("NonSyncPVPGetTopRankList", Last),
    METHOD(OnRecvStartAsyncPvP), PROTOCOL_METHOD("NonSyncPVPStart", Last),
    METHOD(OnRecvAsyncPvPReplay), PROTOCOL_METHOD("NonSyncPVPGetReplayData", Last))
// clang-format on

namespace {

// A record knows the units by their teams.
constexpr std::int32_t DefendingTeam = 0;
constexpr std::int32_t AttackingTeam = 1;

} // namespace

bool AsyncPvPTF::IsLocked() {
    const std::int32_t questID = SundriesFunc::GetGameConfigInt("USERINFO_PVP_MOVE_UNLOCK");
    return !Holder<QuestTF>().IsCompleteOrRewardedQuestOrAchievement(questID);
}

// Requests

void AsyncPvPTF::RequestNonSyncPVPChangeDefenceDeck(Callback callback) {
    NonSyncPVPChangeDefenceDeckRequest request;
    request.userNo = UserInfoTF::usn;
    SetDeckSlots(request, DeckSlotsOf(Holder<DeckTF>().GetDefenceDeckHelper()->tempDeck()));
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void AsyncPvPTF::RequestStartAsyncPvP(Callback callback) {
    if (targetDetail)
        RequestStartAsyncPvP(targetDetail->userNo, std::move(callback));
    else if (callback)
        callback(false);
}

void AsyncPvPTF::RequestStartAsyncPvP(std::int64_t targetUserNo, Callback callback) {
    NonSyncPVPStartRequest request;
    request.targetUserNo = targetUserNo;
    SetDeckSlots(request, DeckSlotsOf(Holder<DeckTF>().GetCurrentDeck()));
    BattleStart::Request(request, std::move(callback));
}

// Replies

void AsyncPvPTF::SetOpponent(const std::shared_ptr<PVPMatchingUserInfo>& opponent) {
    targetUserInfo = opponent;
    targetDetail = opponent ? opponent->nsTargetDetail : nullptr;
    if (!opponent) return;
    userAITableID = opponent->userAI;
    Holder<StageTF>().SetStageIDWithOwnerUserNo(opponent->stageID, 0);
}

void AsyncPvPTF::OnRecvEnterLobby(const NonSyncPVPEnterLobbyResponse& response) {
    if (response.IsFail()) return;
    localUserInfo = Holder<UserInfoTF>().CreateLocalUserCurrentPvPInfo();
    SetOpponent(response.nsMatchList);
}

void AsyncPvPTF::OnRecvRefreshMatchList(const NonSyncPVPRefreshMatchListResponse& response) {
    if (response.IsSuccess()) SetOpponent(response.nsMatchList);
}

void AsyncPvPTF::OnRecvGetTopRankList(const NonSyncPVPGetTopRankListResponse& response) {
    if (response.IsFail()) return;
    topRankList = response.nsTopRankList;
    friendRankList = response.nsFriendList;
}

void AsyncPvPTF::OnRecvStartAsyncPvP(const NonSyncPVPStartResponse& response) {
    if (response.IsFail()) return;
    QZActor::localPlayerTeam = AttackingTeam;
    isARMode = false; // after a replay that was refused, the battle would wait for a viewer
    Holder<StageTF>().SetStageIDWithOwnerUserNo(response.stageID, 0);
    localDetail = Holder<UserInfoTF>().CreateLocalUserCurrentUserDetailInfo();
    if (targetDetail) CreateMedalAndItem(*targetDetail, Side::Opponent);
    if (!ReplayControlTF::IsReplay()) Holder<PacketRecordTF>().StartRecording();
    UI::Manager::LoadSceneAsync("BattleScene");
}

void AsyncPvPTF::OnRecvAsyncPvPReplay(const NonSyncPVPGetReplayDataResponse& response) {
    const auto& replay = response.nsReplayData;
    if (response.IsFail() || !ReplayControlTF::IsReplay()) return;
    if (!replay || !replay->attakUserDetail || !replay->defenceUserDetail) return;
    userAITableID = 0;
    const std::int32_t stageID =
        isARMode ? SundriesFunc::GetGameConfigInt("ASYNC_PVP_REPLAY_STAGE_ID") : replay->stageID;
    Holder<StageTF>().SetStageIDWithOwnerUserNo(stageID, 0);

    // The battle of two strangers is seen from the attacker's side.
    const bool defended =
        replay->defenceUserDetail->userNo == UserInfoTF::usn && replay->attakUserDetail->userNo != UserInfoTF::usn;
    localDetail = defended ? replay->defenceUserDetail : replay->attakUserDetail;
    targetDetail = defended ? replay->attakUserDetail : replay->defenceUserDetail;
    localUserInfo = defended ? replay->defenceUserInfo : replay->attackUserInfo;
    targetUserInfo = defended ? replay->attackUserInfo : replay->defenceUserInfo;
    QZActor::localPlayerTeam = defended ? DefendingTeam : AttackingTeam;
    PvPStageTF::LocalizeNpcNick(localUserInfo);
    PvPStageTF::LocalizeNpcNick(targetUserInfo);

    CreateMedalAndItem(*localDetail, Side::Local);
    CreateMedalAndItem(*targetDetail, Side::Opponent);
    UI::Manager::LoadSceneAsync("BattleScene");
}

// What is made for one battle

template <class Live, class Info>
bool AsyncPvPTF::MakeOneTime(const unique::id& id, const Info& info) {
    const engine::Ref<Live> made = OneTimeObjects::MakeCopy<Live>(id, info);
    if (made) AddOnetimeObject(made->Owner());
    return static_cast<bool>(made);
}

void AsyncPvPTF::CreateMedalAndItem(const PVPTargetUserDetail& detail, Side side) {
    for (const auto& item : detail.items)
        if (item) MakeOneTime<QZItem>({detail.userNo, item->isn}, *item);

    // A slot without a record is empty: a medal that stayed in it would fight where there was none.
    Deck medals;
    for (const auto& medal : detail.medals) {
        if (!medal || medal->slot < 1 || medal->slot > deckCount) continue;
        const unique::id id{detail.userNo, medal->medalNo};
        if (MakeOneTime<QZMedal>(id, *medal)) medals[medal->slot - 1] = id;
    }
    if (side == Side::Local)
        m_oneTimeObjects.BorrowDeck(Holder<DeckTF>().GetCurrentDeckHelper(), medals);
    else
        enemyDeck = medals;
}

void AsyncPvPTF::ClearDeck() {
    BattleDeckTF::ClearDeck();
    m_oneTimeObjects.Clear();
    targetDetail = nullptr;
    enemyDeck = {};
}

void AsyncPvPTF::OnBattleEnded() {
    if (!doUpdate) return; // what it holds is for a battle to come
    BattleDeckTF::OnBattleEnded();
    isARMode = false;
}

// The opponent's units

std::int32_t AsyncPvPTF::EnemyTeam() {
    return std::abs(QZActor::localPlayerTeam - 1);
}

engine::Routine AsyncPvPTF::InitializeEnemyDeck() {
    for (std::int32_t index = 0; index < deckCount; ++index) {
        const ActorRef actor = AddDeck(QZMedal::Search(enemyDeck[index]), index, EnemyTeam());
        if (!actor) continue;
        actor->SetShortUniqueID(GetShortUniqueID(index, EnemyTeam()));
        co_await engine::NextFrame();
    }
    FinishEnemyDeck();
}

engine::Routine AsyncPvPTF::InitializeEnemyDeckAsync() {
    for (std::int32_t index = 0; index < deckCount; ++index)
        co_await AddDeckAsync(QZMedal::Search(enemyDeck[index]), index, EnemyTeam(), [index](const ActorRef& actor) {
            if (actor) actor->SetShortUniqueID(GetShortUniqueID(index, EnemyTeam()));
        });
    FinishEnemyDeck();
}

void AsyncPvPTF::FinishEnemyDeck() {
    for (std::int32_t index = 0; index < deckCount; ++index)
        if (GetDeck(index)->status == DeckStatus::None) ChangeDeckStatus(index, DeckStatus::Bench);
    InitializeUserAI(EnemyTeam());
}

} // namespace game
