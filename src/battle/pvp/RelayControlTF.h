/// The connection by which the players of a live match see each other: finds the match, makes the medals of both decks
/// for it, holds the battle until both have loaded it, and reports its end. Its `doUpdate` is on while that battle
/// runs.
#pragma once

#include "battle/flow/BattleTypes.h"
#include "battle/pvp/OneTimeObjects.h"
#include "core/CustomEventManager.h"
#include "core/ITFBase.h"
#include "engine/base/OrderedMap.h"
#include "engine/objects/BoundEvent.h"
#include "net/http/ListeningComponent.h"
#include "net/packets/RelayPackets.h"
#include "records/UniqueId.h"
#include "records/server/ConnectInfo.h"

namespace game {

class QZActor;
struct AcceptFriendlyMatchResponse;
struct ChatResCancelFriendlyMatch;
struct ChatResNotifyFriendlyMatch;
struct DenyFriendlyMatchResponse;
struct GetLoginHashResponse;
struct SyncPVPEnterLobbyResponse;

enum class RelaySessionState : std::int32_t {
    None,
    Connecting,
    Login,               ///< the login is sent
    PostLogin,           ///< a match is asked for
    WaitMatching,        ///< for an opponent
    BeginMatching,       ///< the battle is loading
    WaitLoadingComplete, ///< for the opponent's battle
    Doing,
    WaitFinish, ///< the result is sent
    Finish      ///< is left at once, for None
};
ENGINE_ENUM(RelaySessionState)

class RelayControlTF : public ListeningComponent, public ITFBase, public IEventListener {
    ENGINE_CLASS(RelayControlTF, ListeningComponent)

public:
    using SessionState = RelaySessionState;
    enum class MatchType : std::int32_t {
        None,
        QuickMatch,
        FriendlyMatch,        ///< this player invites PvPStageTF's `matchWaitTarget`
        InvitationFriendMatch ///< this player has accepted an invitation
    };

    // The session.

    /// Gives up a wait that is under way, but never a match that has begun, nor another battle that is on its way.
    void Connect(MatchType type);
    void Disconnect();
    /// Also tells the friend who waits for the match to begin.
    void DisconnectIfNotNone();
    SessionState sessionState() const { return currentSessionState; }
    /// Does what entering that state takes, which may lead on to None.
    void ChangeSessionState(SessionState state);

    /// Tells the new state and the one before, only when they differ.
    engine::BoundEvent<SessionState, SessionState> OnChangeSessionState;
    MatchType matchType = MatchType::None;
    std::int32_t playerCount = 0; ///< at the game's start
    ConnectInfo connectInfo;      ///< of the relay that the game server has named

    /// Whether that friend's invitation is still open.
    bool HasFriendlyConnectInfo(std::int64_t targetUserNo) const {
        return dicFriendlyConnectInfo.contains(targetUserNo);
    }

    /// Whether the player has read why the last session has ended, so that nobody need tell of it again.
    bool hasToldEnd() const { return m_hasToldEnd; }

    /// Whether this player has invited that friend, and the match hasn't begun.
    bool IsWaitingForFriend(std::int64_t userNo) const;

    // The battle.

    /// Whether all players have loaded the battle; in a replay they always have. The first question tells the relay
    /// that this one has.
    bool CompleteLoadScene();
    /// The callback runs when the relay has answered; never if the connection is lost before.
    void RequestGameOver(BattleResultType resultType, std::function<void()> callback);

    // The room's users. Null is for none; a pointer holds until the relay tells of the room again.

    const stRoomUserInfo* GetRoomUserInfo(std::int64_t userNo) const;
    const stRoomUserInfo* GetRoomUserInfoByTeam(std::int32_t team) const;
    const stRoomUserInfo* GetOtherRoomUserInfo() const;
    bool IsConnectedUser(std::int64_t userNo) const { return GetRoomUserInfo(userNo) != nullptr; }

    // The players' decks.

    /// The zero id for an empty slot, and for a team or a slot that there isn't.
    unique::id GetPlayerDeck(std::int32_t team, std::int32_t deckIndex) const;
    /// Both make the units of the other team: one in each frame, or each over frames.
    engine::Routine InitializePlayerDeck();
    engine::Routine InitializePlayerDeckAsync();
    /// Keeps the object across scenes, until `ClearDeck`.
    void AddOnetimeObject(engine::GameObject& object) { m_oneTimeObjects.Add(object, Owner()); }
    /// Ends the medals and items of the match, and gives the player's own their ids and their decks back.
    void ClearDeck();
    void OnBattleEnded() override;

    /// Sends the deck for live matches as it is being edited.
    void RequestChangeSyncPVPDeck(std::function<void(bool succeeded)> callback);

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnDestroy() override;

private:
    using Deck = std::vector<unique::id>;
    struct FriendlyConnectInfo {
        std::string ip;
        std::int32_t port = 0;
    };
    /// What the player reads when a session ends.
    struct SessionEnd {
        std::string command = "Session Disconnected";
        std::string code = {};
        std::string reason = "E19999"; ///< the id of a text
    };
    struct EnemySlot {
        std::int32_t team;
        std::int32_t index;
        unique::id medal;
    };
    static constexpr std::int64_t AllUsers = -1;

    void EnterNone();
    /// False for an invitation that leads nowhere.
    bool BeginConnecting();
    void RequestMatch() const;
    void RefuseInviter() const;
    engine::Routine Heartbeat();
    void CheckConnection();
    void TellOfLostSession();
    void ShowEnd(const SessionEnd& end);
    void ShowMessageBoxAndReturnLobby();

    void AddFriendlyConnectInfo(std::int64_t targetUserNo, std::string host, std::int32_t port);
    void RemoveFriendlyConnectInfo(std::int64_t targetUserNo);
    bool IsTrustedHost(std::string_view host) const;

    bool IsRoomPlayable() const;
    void CreateMedalAndItem(const stRoomUserInfo& user, bool isLocalTeam);
    std::vector<EnemySlot> EnemySlots() const;
    static void AdoptEnemy(const engine::Ref<QZActor>& actor, const EnemySlot& slot);

    void OnRecvLoginHash(const GetLoginHashResponse& response);
    void OnReceiveSyncPVPEnterLobby(const SyncPVPEnterLobbyResponse& response);
    void OnRecvAcceptFriendlyMatch(const AcceptFriendlyMatchResponse& response);
    void OnRecvDenyFriendlyMatch(const DenyFriendlyMatchResponse& response);
    void OnRecvNotifyFriendlyMatch(const ChatResNotifyFriendlyMatch& message);
    void OnRecvChatResCancelFriendlyMatch(const ChatResCancelFriendlyMatch& message);
    void OnRecvRefreshFriendMatchInfo(const CustomEvent& event);
    void OnRecvLogin(const ResLogin& message);
    void OnRecvQuickMatch() { ChangeSessionState(SessionState::WaitMatching); }
    void OnRecvFriendlyMatch() { ChangeSessionState(SessionState::WaitMatching); }
    void OnRecvJoinRoom(const ResJoinRoom& message);
    void OnRecvStartGame(const ResStartGame& message);
    void OnRecvLoadingObjectList() {}
    void OnRecvAllLoadingComplete();
    void OnRecvUserLeaveRoom(const ResUserLeaveRoom& message);
    void OnRecvGameOver() { ChangeSessionState(SessionState::Finish); }
    void OnRecvFailed(const Failed& message);

    SessionState currentSessionState = SessionState::None;
    std::int32_t m_sessionNumber = 0;
    std::optional<SessionEnd> m_refusal; // why the relay has ended the session
    bool m_hasToldEnd = false;
    engine::RoutineHandle heartbeatRoutine;
    std::string loginKey; // never logged
    std::vector<std::string> m_chatHosts;
    std::map<std::int64_t, FriendlyConnectInfo> dicFriendlyConnectInfo;
    std::int64_t acceptFriendlyMatchUsn = 0;

    std::vector<stRoomUserInfo> listRoomUserInfo;
    bool isRoomOwner = false;
    bool startGameFirst = false; // the battle's first frame hasn't looked for the relay yet

    engine::OrderedMap<std::int32_t, Deck> dicEnemyDeck;
    OneTimeObjects m_oneTimeObjects;
    bool needRestoreAndDestroy = false;
};

} // namespace game
