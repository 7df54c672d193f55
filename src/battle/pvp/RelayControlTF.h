/// The connection by which the players of a match see each other. Its `doUpdate` is on while their battle runs.
#pragma once

#include "battle/flow/BattleTypes.h"
#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"
#include "records/UniqueId.h"

namespace game {

struct stRoomUserInfo;

// TODO: connect, match, and keep the room with its users and their decks. Until then the session stays at None.
class RelayControlTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(RelayControlTF, ListeningComponent)

public:
    enum class SessionState : std::int32_t {
        None,
        Connecting,
        Login,
        PostLogin,
        WaitMatching,
        BeginMatching,
        WaitLoadingComplete,
        Doing,
        WaitFinish,
        Finish
    };

    SessionState sessionState() const { return currentSessionState; }
    // TODO: close the connection.
    void Disconnect() { currentSessionState = SessionState::None; }
    void DisconnectIfNotNone() {
        if (currentSessionState != SessionState::None) Disconnect();
    }

    /// Whether all players have loaded the battle; in a replay they always have.
    // TODO: tell the relay at the first question.
    bool CompleteLoadScene();
    /// The callback runs when the relay has answered.
    // TODO: send the result.
    void RequestGameOver(BattleResultType resultType, std::function<void()> callback) {}

    /// Sends the deck for live matches as it is being edited.
    void RequestChangeSyncPVPDeck(std::function<void(bool succeeded)> callback);

    // TODO: the decks of the room's users.
    engine::Routine InitializePlayerDeck() { co_return; }
    engine::Routine InitializePlayerDeckAsync() { co_return; }
    unique::id GetPlayerDeck(std::int32_t team, std::int32_t deckIndex) const { return {}; }
    void ClearDeck() {}

    // TODO: the room's users. Null is for none.
    const stRoomUserInfo* GetRoomUserInfoByTeam(std::int32_t team) const { return nullptr; }
    const stRoomUserInfo* GetOtherRoomUserInfo() const { return nullptr; }
    bool IsConnectedUser(std::int64_t userNo) const { return false; }

private:
    SessionState currentSessionState = SessionState::None;
};
ENGINE_ENUM(RelayControlTF::SessionState)

} // namespace game
