/// The player's standing in PvP, and what its two lobbies show: "async" fights a recorded defence, "sync" a player in
/// real time. A record is null until a reply has brought it.
#pragma once

#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"
#include "state/pvp/PVPWinRewardsContainer.h"

#include <functional>

namespace game {

struct LoginResponse;
struct NonSyncPVPEnterLobbyResponse;
struct NonSyncPVPFinishResponse;
struct NonSyncPVPGetHistoryListResponse;
struct NonSyncPVPGetTopRankListResponse;
struct NonSyncPVPRefreshMatchListResponse;
struct NonSyncPVPRewardResetResponse;
struct SyncPVPEnterLobbyResponse;
struct SyncPVPFinishResponse;
struct SyncPVPRewardResetResponse;

class PvPStageTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(PvPStageTF, ListeningComponent)

public:
    using Callback = std::function<void(bool succeeded)>;

    static constexpr std::int64_t npcUserNoRangeMax = 1000;
    static bool CheckIsNPCUser(std::int64_t userNo) { return userNo < npcUserNoRangeMax; }
    /// The names of the game's own opponents are ids of texts. A player's name stays, whatever it reads like.
    static void LocalizeNpcNick(const std::shared_ptr<PVPUserInfo>& user);
    /// Whether the player has come as far as the chapter that opens it.
    static bool IsOpenPVP();

    const std::shared_ptr<PVPOperation>& operationInfo() const { return m_operationInfo; }
    const std::shared_ptr<PVPUserPlay>& myPvPInfo() const { return m_myPvPInfo; }
    const std::shared_ptr<PVPUserRank>& myRankInfo() const { return m_myRankInfo; }
    std::int32_t myTier() const { return m_myRankInfo ? m_myRankInfo->tier : 0; }

    /// The one opponent on offer, and that one's deck.
    const std::shared_ptr<PVPMatchingUserInfo>& asyncMatchList() const { return m_asyncMatchList; }
    const std::shared_ptr<PVPTargetUserDetail>& asyncTargetDetail() const { return m_asyncTargetDetail; }
    const RecordList<PVPHistoryInfo>& asyncHistoryList() const { return m_asyncHistoryList; }
    std::shared_ptr<PVPHistoryInfo> FindHistoryUserInfo(std::int64_t userNo) const;
    const PVPWinRewardsContainer& asyncWinRewards() const { return m_asyncWinRewards; }

    const RecordList<PVPMatchingFriendInfo>& syncMatchList() const { return m_syncMatchList; }
    const PVPWinRewardsContainer& syncRewards() const { return m_syncRewards; }
    std::int64_t nextRewardTime() const { return m_nextRewardTime; }

    void RequestMatchEnterAsyncLobby(Callback callback = nullptr);
    void RequestMatchHistories(Callback callback = nullptr);
    void RequestMatchTopRanking(Callback callback = nullptr) { RequestMatchTopRanking(myTier(), std::move(callback)); }
    void RequestMatchTopRanking(std::int32_t tier, Callback callback = nullptr);
    void RequestRefreshMatchList(Callback callback = nullptr);
    void RequestMatchEnterSyncLobby(Callback callback = nullptr);
    /// Buys the end of the wait for the real-time rewards. A player who can't pay is told so, and nobody is called
    /// back.
    void RequestMatchRewardReset(Callback callback = nullptr);

    std::shared_ptr<PVPMatchingFriendInfo> matchWaitTarget; ///< The friend whom a real-time match waits for.
    std::shared_ptr<PVPWeeklyReward> storeWeeklyReward;     ///< Until it has been shown.
    bool IsNonSyncPvpNewHistory = false;                    ///< There are defences that the player hasn't seen.

private:
    void SetOpponent(std::shared_ptr<PVPMatchingUserInfo> opponent);
    void ShowLobbyNews();

    void OnRecvLogin(const LoginResponse& response);
    void OnReceiveNonSyncPVPEnterLobby(const NonSyncPVPEnterLobbyResponse& response);
    void OnReceiveNonSyncPVPEnterLobbyPopup(const NonSyncPVPEnterLobbyResponse& response);
    void OnReceiveNonSyncPVPRefreshMatchList(const NonSyncPVPRefreshMatchListResponse& response);
    void OnReceiveNonSyncPVPGetHistoryList(const NonSyncPVPGetHistoryListResponse& response);
    void OnRecvPVPGetTopRankList(const NonSyncPVPGetTopRankListResponse& response);
    void OnRecvFinishAsyncPvP(const NonSyncPVPFinishResponse& response);
    void OnReceiveNonSyncPVPRewardReset(const NonSyncPVPRewardResetResponse& response);
    void OnReceiveSyncPVPEnterLobby(const SyncPVPEnterLobbyResponse& response);
    void OnReceiveSyncPVPRewardReset(const SyncPVPRewardResetResponse& response);
    void OnRecvFinishPvP(const SyncPVPFinishResponse& response);

    std::shared_ptr<PVPOperation> m_operationInfo;
    std::shared_ptr<PVPUserPlay> m_myPvPInfo;
    std::shared_ptr<PVPUserRank> m_myRankInfo;
    std::shared_ptr<PVPMatchingUserInfo> m_asyncMatchList;
    std::shared_ptr<PVPTargetUserDetail> m_asyncTargetDetail;
    RecordList<PVPHistoryInfo> m_asyncHistoryList;
    PVPWinRewardsContainer m_asyncWinRewards;
    RecordList<PVPMatchingFriendInfo> m_syncMatchList;
    PVPWinRewardsContainer m_syncRewards;
    std::int64_t m_nextRewardTime = 0;
};

} // namespace game
