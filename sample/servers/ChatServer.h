/// Stands in for the chat server: a TCP session for each player, and an HTTP side for what concerns other players. It
/// keeps nothing, and asks the game server who somebody is, and what there is to tell.
#pragma once

#include "net/packets/ChatPackets.h"
#include "records/server/ConnectInfo.h"
#include "sample/servers/StandInServer.h"
#include "sample/servers/game/Store.h"

#include <functional>

namespace standin {

/// One text in several languages, each after its code: {{"en-us", "Hello"}}.
using Notice = std::vector<std::pair<std::string, std::string>>;

struct ChatServerOptions {
    std::string promisedKey; ///< the client's, as is the next
    std::string xorKey;
    int tcpPort = Server::AnyFreePort;
    int httpPort = Server::AnyFreePort;

    // These are called on the server's threads.

    std::function<bool(UserNo user, const std::string& loginKey)> isLoginKey;
    /// `Everybody` for a session that there isn't.
    std::function<UserNo(const std::string& sessionId)> userOfSession;
    /// What the player's guide hasn't been told yet; it goes out with the next answer to a ping.
    std::function<std::vector<game::ChatHushel>(UserNo user)> newsForGuide;
};

class ChatServer {
public:
    explicit ChatServer(ChatServerOptions options);
    ~ChatServer();

    game::ConnectInfo Address() const;

    /// A notice of the operators, to all who are logged in.
    void Announce(const Notice& notice);
    /// Strikes the TCP messages of a command ("ChatReqLogin"). False for a fault that isn't one of these:
    ///
    ///     refuse        it fails, and the player can go on
    ///     maintenance   it fails with a code that leads to the title
    ///     stall         no answer comes
    ///     cut           the connection ends in the middle of a frame
    ///     garble        the answer is no frame
    bool SetFault(std::string_view command, std::string_view fault, int times = Fault::Always);
    void ClearFaults();

private:
    class Implementation;
    std::unique_ptr<Implementation> m_implementation;
};

} // namespace standin
