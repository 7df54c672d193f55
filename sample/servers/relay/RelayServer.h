/// Stands in for the relay of live matches: brings two players together, and passes the commands of each one's units on
/// to the other. It computes nothing of the battle, keeps nothing, and asks the game server who somebody is.
#pragma once

#include "records/server/ConnectInfo.h"
#include "sample/servers/StandInServer.h"
#include "sample/servers/game/Store.h"

#include <chrono>
#include <functional>

namespace standin {

class Call;

struct RelayServerOptions {
    std::string xorKey; ///< the client's
    int port = Server::AnyFreePort;
    /// Does the work as a transaction of the game server, or not at all while that is stopped. Called on the relay's
    /// thread.
    std::function<void(const std::function<void(Call&)>& work)> askGame;
};

class RelayServer {
public:
    explicit RelayServer(RelayServerOptions options);
    ~RelayServer();

    game::ConnectInfo Address() const;

    /// All that it sends from now on comes that much later.
    void SetDelay(std::chrono::milliseconds delay);
    bool IsDelayed() const;

    /// What a player who is ready to play wants to know.
    struct Outlook {
        bool isInRoom = false;
        bool isInvited = false;
        std::chrono::seconds longestWait{}; ///< how long a quick match waits for another player
    };
    Outlook OutlookOf(UserNo user) const;

private:
    class Implementation;
    std::unique_ptr<Implementation> m_implementation;
};

} // namespace standin
