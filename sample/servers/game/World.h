/// All that the game server knows. Who touches it holds the server's lock.
#pragma once

#include "engine/base/Random.h"
#include "net/packets/ChatPackets.h"
#include "records/server/ConnectInfo.h"
#include "sample/servers/game/Account.h"
#include "sample/servers/game/Tables.h"

namespace standin {

struct Session {
    std::string id;
    std::string key;
    std::string loginKey; ///< what the chat and the relay ask for; empty until the client has fetched it
    std::int64_t loginTimestamp = 0;
    std::vector<game::ChatHushel> toldGuide = {}; ///< what its guide has to speak of
};

struct World {
    Tables tables;
    Store store;
    Kit starterKit;
    Kit newPlayerKit;      ///< for the accounts that a login makes
    engine::Random random; ///< for the game's draws, never for keys
    std::string sampleFolder = {};
    std::string gameTokenKey = {};
    bool admitsWithoutSdk = false; ///< asks for no game token

    // These aren't saved: after a restart, players log in again.

    std::map<UserNo, Session> sessions = {};            ///< a new login ends the player's older session
    std::map<std::string, std::string> deleteKeys = {}; ///< by player id
    std::vector<game::ConnectInfo> chatServers = {};
    game::ConnectInfo relayServer = {};

    bool IsLoginKey(UserNo user, const std::string& loginKey) const;
};

/// Letters that nobody can guess.
std::string MakeSecret(std::size_t length);

} // namespace standin
