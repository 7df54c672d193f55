/// Stands in for the game server: one world under one lock, in one save file. Its rules are in "handlers".
#pragma once

#include "sample/servers/StandInServer.h"

#include <chrono>
#include <cstdint>
#include <optional>

namespace standin {

class Call;

struct GameServerOptions {
    std::string sampleFolder; ///< with "content" and "accounts"
    std::string saveFile;
    std::string promisedKey; ///< the client's
    int port = Server::AnyFreePort;
    std::int64_t clockOffset = 0;           ///< seconds that its clock is ahead of the machine's
    std::optional<std::uint64_t> seed = {}; ///< with one, the same requests get the same draws
    std::string newPlayers = "starter";     ///< the file of "accounts" that they begin with
    /// A client without the platform SDK has no game token, and may then log in under any player id.
    bool admitsWithoutSdk = true;
};

class GameServer {
public:
    /// Raises an Error for a damaged table or save file. An engine must exist.
    explicit GameServer(GameServerOptions options);
    ~GameServer();

    std::string Url() const;

    void MoveClock(std::int64_t seconds);

    /// Strikes the requests of a command, or with "*" of all. False for a fault that isn't one of these:
    ///
    ///     refuse, 500             the request isn't carried out
    ///     stall, cut              it is, but the reply stops after `bytes`
    ///     garble                  it is, but the reply is unreadable
    ///     maintenance, blocked    it is refused for that reason
    ///     lost-session            the server has forgotten all sessions
    ///     E0040001                it is refused with that code
    bool SetFault(std::string_view command, std::string_view fault, std::size_t bytes = 0, int times = Fault::Always);
    void ClearFaults();
    /// How much later each answer comes, as over a long line. Ends with the faults.
    void SetDelay(std::chrono::milliseconds delay);

    /// Puts the account of "accounts/NAME.json" into the first slot of the player id NAME, in place of what was there.
    void PrepareAccount(const std::string& name);

    /// For the chat, the relay and tests: works on the world as a handler does, and saves unless it raises.
    void Transact(const std::function<void(Call&)>& work);

private:
    class Implementation;
    std::unique_ptr<Implementation> m_implementation;
};

} // namespace standin
