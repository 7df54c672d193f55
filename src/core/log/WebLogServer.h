/// Shows the client's latest log lines to a browser on the same machine: "http://localhost:55055". For developers.
#pragma once

#include "engine/base/Log.h"

#include <cstdint>
#include <deque>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

namespace game {

class WebLogServer {
public:
    static constexpr std::uint16_t DefaultPort = 55055;

    /// Null, and a line in the log, when the port can't be had. Port 0 takes any free one.
    static std::unique_ptr<WebLogServer> Start(std::uint16_t port);
    ~WebLogServer();
    WebLogServer(const WebLogServer&) = delete;
    WebLogServer& operator=(const WebLogServer&) = delete;

    std::uint16_t port() const { return m_port; }

private:
    WebLogServer(int socket, std::uint16_t port);

    void Add(const engine::LogLine& line);
    void Serve();
    void Answer(int connection);

    const int m_socket;
    const std::uint16_t m_port;
    std::mutex m_mutex;
    std::deque<std::string> m_lines;
    engine::Log::ListenerToken m_listener;
    std::thread m_thread;
};

} // namespace game
