/*
 * Keeps what the server tells of both kinds of PvP: the player's rank, the opponents, the history
 * and the progress of the win rewards. The requests only send, and hand the caller's callback on;
 * the state changes in the listeners, which get the same replies. Entering a lobby brings the full
 * list of rewards, while login, finishes and resets bring only the count and the next time. The
 * reply to entering the async lobby is handled twice, first for the state and last for the popups,
 * which read that state.
 */
#include "state/pvp/PvPStageTF.h"

#include "core/util/GameConfig.h"
#include "net/chat/ChatTF.h"
#include "net/http/HttpRequest.h"
#include "net/http/SessionManager.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/PvpPackets.h"
#include "records/RecordLists.h"
#include "screens/pvp/info/PVPCalculateRewardPopup.h"
#include "screens/pvp/info/PVPInfoPopup.h"
#include "screens/shop/ShopBannerPopup.h"
#include "state/Holder.h"
#include "state/inventory/QZMedal.h"
#include "state/shop/ShopTF.h"
#include "state/stages/StageTF.h"
#include "state/wealth/WealthTF.h"
#include "tables/localize/StringMng.h"

namespace game {

// clang-format off
CLASS_TABLE(PvPStageTF,
    METHOD(OnRecvLogin), PROTOCOL_METHOD("Login", First),
    METHOD(OnReceiveNonSyncPVPEnterLobby), PROTOCOL_METHOD("NonSyncPVPEnterLobby", First),
    METHOD(OnReceiveNonSyncPVPEnterLobbyPopup), PROTOCOL_METHOD("NonSyncPVPEnterLobby", Last),
    METHOD(OnReceiveNonSyncPVPRefreshMatchList), PROTOCOL_METHOD("NonSyncPVPRefreshMatchList", First),
    METHOD(OnReceiveNonSyncPVPGetHistoryList), PROTOCOL_METHOD("NonSyncPVPGetHistoryList", First),
    METHOD(OnRecvPVPGetTopRankList), PROTOCOL_METHOD("NonSyncPVPGetTopRankList", Last),
    METHOD(OnRecvFinishAsyncPvP), PROTOCOL_METHOD("NonSyncPVPFinish", Tenth),
    METHOD(OnReceiveNonSyncPVPRewardReset), PROTOCOL_METHOD("NonSyncPVPRewardReset", First),
    METHOD(OnReceiveSyncPVPEnterLobby), PROTOCOL_METHOD("SyncPVPEnterLobby", First),
    METHOD(OnReceiveSyncPVPRewardReset), PROTOCOL_METHOD("SyncPVPRewardReset", First),
    METHOD(OnRecvFinishPvP), PROTOCOL_METHOD("SyncPVPFinish", First))
// clang-format on

namespace {

// Other offers are left with the shop when the lobby is entered.
constexpr std::int32_t OfferForPvpLobby = 1; // a ShopPopupInfo's ctype
constexpr std::int32_t HistoryTab = 1;

// A template, as several kinds of reply carry these two fields under the same names. The rewards
// themselves stay as the last lobby reply set them.
void TakeAsyncProgress(PVPWinRewardsContainer& rewards, const auto& response) {
    rewards.SetRewardCount(response.nonSyncPVPRewardCount);
    rewards.SetNextRewardTime(response.nextNonSyncPVPRewardTime);
}

void TakeSyncProgress(PVPWinRewardsContainer& rewards, const auto& response) {
    rewards.SetRewardCount(response.syncPVPRewardCount);
    rewards.SetNextRewardTime(response.nextSyncPVPRewardTime);
}

} // namespace

// The nick of an NPC may be the key of a text, and is then replaced by that text in the record
// itself. A nick that is no key stays, and null is allowed.
void PvPStageTF::LocalizeNpcNick(const std::shared_ptr<PVPUserInfo>& user) {
    if (user && CheckIsNPCUser(user->userNo) && StringMng::Has(user->nick.Get()))
        user->nick = Base64String::FromText(StringMng::Get(user->nick.Get()));
}

// Counts as closed while there is no StageTF to ask.
bool PvPStageTF::IsOpenPVP() {
    const engine::Ref<StageTF> stages = FindHolder<StageTF>();
    return stages && stages->IsChapterUnlocked(SundriesFunc::GetGameConfigInt("PVP_CHAPTER_ID"));
}

std::shared_ptr<PVPHistoryInfo> PvPStageTF::FindHistoryUserInfo(std::int64_t userNo) const {
    return FindRecord(m_asyncHistoryList, userNo, &PVPHistoryInfo::userNo);
}

// Requests

void PvPStageTF::RequestMatchEnterAsyncLobby(Callback callback) {
    SessionManager::Instance().RequestHttpPost(NonSyncPVPEnterLobbyRequest(), std::move(callback));
}

void PvPStageTF::RequestMatchHistories(Callback callback) {
    SessionManager::Instance().RequestHttpPost(NonSyncPVPGetHistoryListRequest(), std::move(callback));
}

void PvPStageTF::RequestMatchTopRanking(std::int32_t tier, Callback callback) {
    NonSyncPVPGetTopRankListRequest request;
    request.tier = tier;
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void PvPStageTF::RequestRefreshMatchList(Callback callback) {
    SessionManager::Instance().RequestHttpPost(NonSyncPVPRefreshMatchListRequest(), std::move(callback));
}

void PvPStageTF::RequestMatchEnterSyncLobby(Callback callback) {
    SessionManager::Instance().RequestHttpPost(SyncPVPEnterLobbyRequest(), std::move(callback));
}

// The cost grows with the wait that is left, so it is worked out at the moment of the request. If
// the check of the player's wealth fails, nothing is sent and the callback isn't called.
void PvPStageTF::RequestMatchRewardReset(Callback callback) {
    using SundriesFunc::GetGameConfigInt;
    const std::int32_t cost =
        m_syncRewards.Price(GetGameConfigInt("R_PVP_REWARD_RESET_QTY"), GetGameConfigInt("R_PVP_REWARD_RESET_TIME"));
    if (!WealthTF::CheckWealthToUse(static_cast<WealthType>(GetGameConfigInt("R_PVP_REWARD_RESET_ID")), cost, true))
        return;
    SessionManager::Instance().RequestHttpPost(SyncPVPRewardResetRequest(), std::move(callback));
}

// Replies

void PvPStageTF::OnRecvLogin(const LoginResponse& response) {
    if (response.IsFail()) return;
    // Login may come without a rank, and the known one is then kept. The lobby replies below
    // replace it in any case.
    if (response.nsMyRankInfo) m_myRankInfo = response.nsMyRankInfo;
    TakeSyncProgress(m_syncRewards, response);
    TakeAsyncProgress(m_asyncWinRewards, response);
    storeWeeklyReward = response.pvpWeeklyReward;
    IsNonSyncPvpNewHistory = response.IsPvpNewHistory();
}

// Sets the opponent and the detail together, so that the detail never belongs to an earlier
// opponent. Without an opponent both become null.
void PvPStageTF::SetOpponent(std::shared_ptr<PVPMatchingUserInfo> opponent) {
    m_asyncMatchList = std::move(opponent);
    m_asyncTargetDetail = m_asyncMatchList ? m_asyncMatchList->nsTargetDetail : nullptr;
    LocalizeNpcNick(m_asyncMatchList);
    if (!m_asyncTargetDetail || !CheckIsNPCUser(m_asyncTargetDetail->userNo)) return;
    // For an NPC's medals, the experience within the level is marked as unknown, whatever the
    // reply said.
    for (const auto& medal : m_asyncTargetDetail->medals)
        medal->exp = QZMedal::UnknownExp;
}

// Must run before the popup listener for the same reply, which reads the history flag set here.
// The table has it as First and the other as Last.
void PvPStageTF::OnReceiveNonSyncPVPEnterLobby(const NonSyncPVPEnterLobbyResponse& response) {
    if (response.IsFail()) return;
    m_operationInfo = response.nsOperate;
    m_myPvPInfo = response.nsMyPVPInfo;
    m_myRankInfo = response.nsMyRankInfo;
    SetOpponent(response.nsMatchList);
    IsNonSyncPvpNewHistory = response.IsNewHistory();
    m_asyncWinRewards.Set(response.nonSyncPVPRewardCount, response.nextNonSyncPVPRewardTime,
                          response.nonSyncPVPRewardList);
}

void PvPStageTF::OnReceiveNonSyncPVPEnterLobbyPopup(const NonSyncPVPEnterLobbyResponse& response) {
    // The popups follow a refusal too.
    storeWeeklyReward = response.pvpWeeklyReward;
    // The reward is stored by now, but no popup opens once the scene that the reply belongs to is
    // over.
    if (HttpRequest::SceneOfReply().IsOver()) return;
    const engine::Ref<ShopTF> shop = FindHolder<ShopTF>();
    if (!shop || !shop->openPopupInfo || shop->openPopupInfo->ctype != OfferForPvpLobby) return ShowLobbyNews();
    // The offer is taken out of the shop as it is shown, so it won't come up again on the next
    // entry. The news is passed to the banner as its callback instead of being opened beside it.
    engine::AsyncStepExecutor::Start(
        ShopBannerPopup::Show(std::exchange(shop->openPopupInfo, nullptr), {this, [this] { ShowLobbyNews(); }}));
}

// The reward is cleared as it is handed to its popup, so it is shown once. The history flag stays
// set until a later reply changes it, such as the one with the history list.
void PvPStageTF::ShowLobbyNews() {
    if (IsNonSyncPvpNewHistory) PVPInfoPopup::Open(HistoryTab);
    if (storeWeeklyReward)
        engine::AsyncStepExecutor::Start(PVPCalculateRewardPopup::Show(std::exchange(storeWeeklyReward, nullptr)));
}

// Brings a new opponent and the player's own standing; the progress of the rewards isn't touched.
void PvPStageTF::OnReceiveNonSyncPVPRefreshMatchList(const NonSyncPVPRefreshMatchListResponse& response) {
    if (response.IsFail()) return;
    m_myPvPInfo = response.nsMyPVPInfo;
    m_myRankInfo = response.nsMyRankInfo;
    SetOpponent(response.nsMatchList);
}

void PvPStageTF::OnReceiveNonSyncPVPGetHistoryList(const NonSyncPVPGetHistoryListResponse& response) {
    if (response.IsFail()) return;
    m_asyncHistoryList = response.nsHistory;
    // The entries are changed in place, so FindHistoryUserInfo gives them with the readable nick.
    for (const auto& entry : m_asyncHistoryList)
        LocalizeNpcNick(entry);
    IsNonSyncPvpNewHistory = response.IsNewHistory();
}

// Only the player's own rank is kept here, not the list of the top players.
void PvPStageTF::OnRecvPVPGetTopRankList(const NonSyncPVPGetTopRankListResponse& response) {
    if (response.IsSuccess()) m_myRankInfo = response.nsMyRankInfo;
}

// The opponent stays set after the fight; a new one comes with the lobby or a refresh.
void PvPStageTF::OnRecvFinishAsyncPvP(const NonSyncPVPFinishResponse& response) {
    if (response.IsFail()) return;
    m_myPvPInfo = response.nsMyPVPInfo;
    m_myRankInfo = response.nsMyRankInfo;
    TakeAsyncProgress(m_asyncWinRewards, response);
}

void PvPStageTF::OnReceiveNonSyncPVPRewardReset(const NonSyncPVPRewardResetResponse& response) {
    if (response.IsSuccess()) TakeAsyncProgress(m_asyncWinRewards, response);
}

// The opponents here are the player's friends. The rank and the operation info are the same
// members that the async lobby fills, so the lobby entered last decides what they hold.
void PvPStageTF::OnReceiveSyncPVPEnterLobby(const SyncPVPEnterLobbyResponse& response) {
    if (response.IsFail()) return;
    m_operationInfo = response.nsOperate;
    m_myRankInfo = response.nsMyRankInfo;
    m_syncMatchList = response.friends;
    m_nextRewardTime = response.nextRewardTime;
    m_syncRewards.Set(response.syncPVPRewardCount, response.nextSyncPVPRewardTime, response.syncPVPRewardList);

    std::vector<std::int64_t> friends;
    for (const auto& each : m_syncMatchList)
        friends.push_back(each->userNo);
    // Asks which of these friends are online; without a ChatTF the list is kept all the same.
    if (const engine::Ref<ChatTF> chat = FindHolder<ChatTF>()) chat->RequestOnlineState(friends);
}

void PvPStageTF::OnReceiveSyncPVPRewardReset(const SyncPVPRewardResetResponse& response) {
    if (response.IsSuccess()) TakeSyncProgress(m_syncRewards, response);
}

// Unlike the async finish, this takes only the progress of the rewards and leaves the rank as it
// was.
void PvPStageTF::OnRecvFinishPvP(const SyncPVPFinishResponse& response) {
    if (response.IsSuccess()) TakeSyncProgress(m_syncRewards, response);
}

} // namespace game
