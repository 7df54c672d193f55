/// All servers that stand in for the live ones, on free ports of the loopback address.
///
/// They use the client's tables and settings, which exist once in a process: a client that plays against them runs in
/// another. An engine must exist.
#pragma once

#include "sample/servers/ChatServer.h"
#include "sample/servers/ContentServer.h"
#include "sample/servers/HeldPort.h"
#include "sample/servers/game/GameServer.h"
#include "sample/servers/relay/RelayServer.h"

#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace standin {

struct ServerPlaces {
    std::string sampleFolder; ///< with "content" and "cdn"
    std::string packedFolder; ///< keeps the packed content from run to run; runs take turns in it
    std::string runFolder;    ///< this run's own, on the same disk: what is served, and what the servers save
    std::optional<std::uint64_t> seed = {}; ///< of the game's draws
    std::string newPlayers = "starter";     ///< the file of "accounts" that they begin with
};

class Servers {
public:
    /// Packs what has changed and starts them all. Raises an Error for damaged content.
    explicit Servers(ServerPlaces places);

    /// What a client needs to play against them.
    std::vector<std::string> ClientArguments() const;
    const std::string& GameAddress() const { return m_gameAddress; }
    /// More content, for development builds alone: the keys of their tools.
    std::string ToolFolder() const { return m_places.runFolder + "/tools"; }

    /// One by its name, or all with "". A server comes back on its port with what it has saved, and without faults.
    /// These raise an Error for a name that there isn't.
    void Stop(std::string_view name = "");
    void Start(std::string_view name = "");

    /// Sets the fault of a path or a bundle (see `ContentServer`), or of a command (see `GameServer` and `ChatServer`).
    /// "relay" and "game" know a "delay" by milliseconds. False when no server knows that fault.
    bool SetFault(std::string_view of, std::string_view fault, std::size_t amount, int times);
    void ClearFaults();

    /// Through the chat server, which must run.
    void Announce(const Notice& notice);
    /// Whether the login goes without a game token. At first it does only if the client's build has no SDK.
    void AdmitWithoutSdk(bool admits);
    void MoveClock(std::int64_t seconds);
    /// Skips the last six hours of the game's day, so that the day doesn't turn in the middle of a script that lets a
    /// few hours pass.
    void StayClearOfMidnight();
    /// Makes the account of "sample/accounts/NAME.json", and offers the client its player id, which is NAME.
    void PrepareAccount(std::string_view name, const std::string& clientDataFolder);
    /// The file of "accounts" that new players begin with from now on. The game server starts anew for it.
    void SetNewPlayers(std::string account);
    /// Lets `change` work on the settings and the SDK's state of the client with that data folder, which doesn't run.
    static void ChangeDevice(const std::string& clientDataFolder, const std::function<void()>& change);
    /// Gives the id to the client with that data folder, which doesn't run yet: to its SDK, and to its login form.
    /// An empty one leaves it the player that it has. That player has agreed to the terms, and has read the webtoon up
    /// to the question about the download.
    static void OfferPlayerID(std::string_view playerID, const std::string& clientDataFolder);

    // For live matches. A player id stands for the account of its first slot.

    /// `Everybody` without that account.
    UserNo UserOf(const std::string& playerID);
    /// The players who have signed in.
    std::vector<UserNo> Players();
    void Befriend(const std::string& playerID, UserNo other);
    RelayServer::Outlook OutlookOf(UserNo user) const;
    bool IsRelayDelayed() const { return m_relay && m_relay->IsDelayed(); }
    /// See game/LiveMatches.h.
    std::string FindDisagreement(const std::string& playerID);

private:
    // The content and the game server keep their ports from run to run, since developers store their addresses.
    void RecallPorts();
    void RememberPorts() const;
    void StartChat();
    void StartRelay();
    /// Does nothing while the game server is stopped.
    void AskGame(const std::function<void(Call&)>& work);

    ServerPlaces m_places;
    HeldPort m_contentPort;
    HeldPort m_gamePort;
    HeldPort m_chatPort;
    HeldPort m_chatWebPort;
    HeldPort m_relayPort;
    std::unique_ptr<ContentServer> m_content;
    std::string m_contentAddress;
    std::unique_ptr<GameServer> m_game;
    GameServerOptions m_gameOptions;
    std::string m_gameAddress;
    std::mutex m_gameMutex; // chat and relay ask from their own threads, while the game server may come and go
    std::unique_ptr<ChatServer> m_chat;
    game::ConnectInfo m_chatAddress;
    std::unique_ptr<RelayServer> m_relay;
    game::ConnectInfo m_relayAddress;
};

} // namespace standin
