/// The connection by which the players of a match see each other.
#pragma once

namespace game {

class RelayControlTF {
public:
    /// Whether the player is waiting for an opponent.
    // TODO: answer by the state of the session.
    static bool IsWaitMatching() { return false; }
    // TODO: close the connection.
    static void DisconnectIfNotNone() {}
};

} // namespace game
