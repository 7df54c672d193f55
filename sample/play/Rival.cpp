/*
 * Plays the second client on a thread of its own. The constructor prepares the account on the
 * caller's thread, then Live brings the client to the live lobby and calls AwaitMatch until a
 * script fails or m_isLeaving is set. What the rival does next depends on what the relay reports
 * about m_userNo, not on the screen.
 */
#include "sample/play/Rival.h"

#include "engine/base/Error.h"

#include <filesystem>
#include <iostream>

namespace sample {

namespace {

const std::string RivalsAccount = "rival";
/// A player in another window goes first.
constexpr std::chrono::seconds Courtesy{3};
constexpr int MostFailuresInARow = 3;

} // namespace

Rival::Rival(standin::Servers& servers, std::string folder, std::vector<std::string> clientCommand,
             const std::string& dataFolder)
    : m_servers(servers), m_script(servers, std::move(folder), std::move(clientCommand), dataFolder) {
    std::filesystem::remove_all(Journey::RivalsFolder(dataFolder)); // its script begins with a first start
    Play("account " + RivalsAccount);
    m_userNo = servers.UserOf(RivalsAccount);
    // The throw is what breaks off a script in mid-step: the error lands in Live's catch, and the
    // loop there then sees m_isLeaving.
    m_script.KeepRealTime([this] {
        if (m_isLeaving) throw engine::Error("the player has left");
    });
    // Started last, since Live uses m_script and m_userNo without a lock.
    m_thread = std::thread([this] { Live(); });
}

Rival::~Rival() {
    m_isLeaving = true;
    m_thread.join();
}

/// A script fails whenever the player doesn't keep to it, as by cancelling. The rival then starts again.
void Rival::Live() {
    std::string way = "to-lobby";
    // Counts only failures with no finished AwaitMatch between them. Three in a row end the loop,
    // but one finished round, even a mere wait of 0.5s, sets the count back to 0, so the next
    // failure counts as the first.
    for (int failures = 0; failures < MostFailuresInARow && !m_isLeaving; ++failures) {
        try {
            // The exchange gives "to-lobby" to the first attempt and "return" to each later one,
            // even if the first failed early.
            Play("include steps/" + std::exchange(way, "return"));
            Play("include steps/to-live-lobby");
            for (;; failures = 0)
                AwaitMatch();
        } catch (const engine::Error&) {
            Play("kill");
        }
    }
    if (!m_isLeaving) std::cerr << "The rival has given up: live matches need a second player now.\n";
}

void Rival::AwaitMatch() {
    BefriendNewPlayers();
    const standin::RelayServer::Outlook outlook = m_servers.OutlookOf(m_userNo);
    if (outlook.isInvited)
        Play("include steps/accept-invitation");
    else if (outlook.longestWait >= Courtesy)
        Play("touch SyncPVPMatchingUI/QuickMatch");
    else
        return Play("wait 0.5s");

    Play("include steps/fight-live");
    while (m_servers.OutlookOf(m_userNo).isInRoom)
        Play("wait 0.5s");
    Play("wait 2s");
    Play("load LobbyScene/LobbyUI");
    Play("include steps/to-live-lobby");
}

void Rival::BefriendNewPlayers() {
    for (const standin::UserNo player : m_servers.Players())
        if (m_befriended.insert(player).second) m_servers.Befriend(RivalsAccount, player);
}

} // namespace sample
