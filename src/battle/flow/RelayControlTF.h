/// The connection by which the players of a match see each other.
#pragma once

namespace game {

class RelayControlTF {
public:
    // TODO: close the connection.
    static void DisconnectIfNotNone() {}
};

} // namespace game
