/// The developers' console, for programs of the same machine: a GET of "http://localhost:55055" gives the client's
/// latest log lines, and the body of a POST is a command. What a web page of another site has asked for is refused.
#pragma once

#include "engine/base/Log.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

namespace game {

class WebLogServer {
public:
    static constexpr std::uint16_t DefaultPort = 55055;

    /// Runs a command on the main thread, and gives what it prints. What it raises is the answer too.
    using Commands = std::function<std::string(std::string_view line)>;

    /// Null, and a line in the log, when the port can't be had. Port 0 takes any free one.
    static std::unique_ptr<WebLogServer> Start(std::uint16_t port, Commands commands);
    ~WebLogServer();
    WebLogServer(const WebLogServer&) = delete;
    WebLogServer& operator=(const WebLogServer&) = delete;

    std::uint16_t port() const { return m_port; }

private:
    WebLogServer(int socket, std::uint16_t port, Commands commands);

    void Add(const engine::LogLine& line);
    void Serve();
    void Answer(int connection);
    std::string AnswerWithLog();
    std::string AnswerCommand(const std::string& line) const;

    const int m_socket;
    const std::uint16_t m_port;
    const Commands m_commands;
    std::mutex m_mutex;
    std::deque<std::string> m_lines;
    engine::Log::ListenerToken m_listener;
    std::thread m_thread;
};

} // namespace game
