/// The opponent's deck in a battle against a stored deck, and who plays whom. A user AI plays that deck; in a replay
/// the record plays both.
#pragma once

#include "battle/flow/BattleDeckTF.h"
#include "battle/pvp/OneTimeObjects.h"
#include "records/server/PvpRecords.h"

namespace game {

struct NonSyncPVPEnterLobbyResponse;
struct NonSyncPVPGetReplayDataResponse;
struct NonSyncPVPGetTopRankListResponse;
struct NonSyncPVPRefreshMatchListResponse;
struct NonSyncPVPStartResponse;

class AsyncPvPTF : public BattleDeckTF {
    ENGINE_CLASS(AsyncPvPTF, BattleDeckTF)

public:
    using Deck = std::array<unique::id, deckCount>;
    using Callback = std::function<void(bool succeeded)>;
    enum class Side { Opponent, Local };

    /// True until the quest that opens the way here is done.
    static bool IsLocked();

    /// Sends the defence deck as it is being edited.
    void RequestNonSyncPVPChangeDefenceDeck(Callback callback);
    /// Starts a match with the player's current deck. The reply leads to the battle's scene.
    void RequestStartAsyncPvP(std::int64_t targetUserNo, Callback callback = nullptr);
    /// Starts one against the opponent of `targetDetail`.
    void RequestStartAsyncPvP(Callback callback = nullptr);

    // Both make the opponent's units, bench them and start the user AI.

    engine::Routine InitializeEnemyDeck();
    engine::Routine InitializeEnemyDeckAsync();

    /// Makes one side's medals and items for one battle, and fills that side's deck with them. Live ones of the same
    /// ids stand aside meanwhile.
    void CreateMedalAndItem(const PVPTargetUserDetail& detail, Side side);
    void AddOnetimeObject(engine::GameObject& object) { m_oneTimeObjects.Add(object, Owner()); }
    /// Also ends what was made for the battle, and brings back what it replaced.
    void ClearDeck() override;
    void OnBattleEnded() override;

    Deck enemyDeck; ///< the opponent's medals, by slot
    // Null before an opponent is chosen.
    std::shared_ptr<PVPTargetUserDetail> targetDetail;
    std::shared_ptr<PVPTargetUserDetail> localDetail;
    std::shared_ptr<PVPUserInfo> targetUserInfo;
    std::shared_ptr<PVPUserInfo> localUserInfo;
    /// The replay is watched in the augmented-reality viewer.
    bool isARMode = false;
    RecordList<PVPUserInfo> topRankList;
    RecordList<PVPUserInfo> friendRankList;

private:
    static std::int32_t EnemyTeam();
    void FinishEnemyDeck();
    void SetOpponent(const std::shared_ptr<PVPMatchingUserInfo>& opponent);
    template <class Live, class Info>
    bool MakeOneTime(const unique::id& id, const Info& info);

    void OnRecvEnterLobby(const NonSyncPVPEnterLobbyResponse& response);
    void OnRecvRefreshMatchList(const NonSyncPVPRefreshMatchListResponse& response);
    void OnRecvGetTopRankList(const NonSyncPVPGetTopRankListResponse& response);
    void OnRecvStartAsyncPvP(const NonSyncPVPStartResponse& response);
    void OnRecvAsyncPvPReplay(const NonSyncPVPGetReplayDataResponse& response);

    OneTimeObjects m_oneTimeObjects;
};

} // namespace game
