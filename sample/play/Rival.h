/// The opponent of a player who is alone: a second client, without window or sound, that a script plays. It is
/// everybody's friend, accepts invitations, and takes a quick match that nobody else has taken.
///
/// The relay can't play the part: each side of a match computes its own hits and deaths.
#pragma once

#include "sample/play/Journey.h"

#include <atomic>
#include <set>
#include <thread>

namespace sample {

class Rival {
public:
    /// Takes what a `Journey` does, and plays on a thread of its own until it is dropped.
    Rival(standin::Servers& servers, std::string folder, std::vector<std::string> clientCommand,
          const std::string& dataFolder);
    ~Rival();

private:
    void Live();
    void AwaitMatch();
    void BefriendNewPlayers();
    void Play(const std::string& line) { m_script.Play("rival " + line, "the rival"); }

    standin::Servers& m_servers;
    Journey m_script;
    standin::UserNo m_userNo = standin::Everybody;
    std::set<standin::UserNo> m_befriended; // once each, so that a player can be rid of it
    std::atomic<bool> m_isLeaving = false;
    std::thread m_thread;
};

} // namespace sample
