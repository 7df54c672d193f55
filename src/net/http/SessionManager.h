/// Sends the game's commands to the server and hands the answers to those who listen.
#pragma once

#include "core/Singleton.h"
#include "net/http/HttpPackets.h"

#include <functional>

namespace game {

class SessionManager : public Singleton<SessionManager> {
public:
    /// Queues the request and calls back when it has ended. Before there is a queue, neither happens.
    void RequestHttpPost(const HttpRequestPacket& packet, std::function<void(bool)> callback = nullptr) {}

private:
    friend Singleton;
    SessionManager() = default;
};

} // namespace game
