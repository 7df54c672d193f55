#include "core/log/WebLogServer.h"

#include <arpa/inet.h>
#include <array>
#include <cstring>
#include <netinet/in.h>
#include <string_view>
#include <sys/socket.h>
#include <sys/time.h>
#include <unistd.h>

namespace game {

namespace {

constexpr size_t MostLines = 2000;
constexpr size_t LongestRequest = 16384;
constexpr timeval Patience{.tv_sec = 2, .tv_usec = 0};

/// Listens where only programs of this machine can reach it. -1 when it can't.
int Listen(std::uint16_t& port) {
    const int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int yes = 1;
    setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(port);
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof address;
    auto* const plainAddress = reinterpret_cast<sockaddr*>(&address);
    if (bind(listener, plainAddress, length) != 0 || listen(listener, SOMAXCONN) != 0 ||
        getsockname(listener, plainAddress, &length) != 0) {
        engine::Log::Warning(std::string("The web log can't start: ") + std::strerror(errno));
        if (listener >= 0) close(listener);
        return -1;
    }
    port = ntohs(address.sin_port);
    return listener;
}

} // namespace

std::unique_ptr<WebLogServer> WebLogServer::Start(std::uint16_t port) {
    const int listener = Listen(port);
    return listener < 0 ? nullptr : std::unique_ptr<WebLogServer>(new WebLogServer(listener, port));
}

WebLogServer::WebLogServer(int socket, std::uint16_t port)
    : m_socket(socket),
      m_port(port),
      m_listener(engine::Log::AddListener(engine::Log::Delivery::AnyThread,
                                          [this](const engine::LogLine& line) { Add(line); })),
      m_thread([this] { Serve(); }) {}

WebLogServer::~WebLogServer() {
    engine::Log::RemoveListener(m_listener);
    shutdown(m_socket, SHUT_RDWR); // wakes the thread
    m_thread.join();
    close(m_socket);
}

void WebLogServer::Add(const engine::LogLine& line) {
    const std::lock_guard lock(m_mutex);
    m_lines.push_back(line.message + '\n' + line.stack);
    if (m_lines.size() > MostLines) m_lines.pop_front();
}

void WebLogServer::Serve() {
    for (;;) {
        const int connection = accept4(m_socket, nullptr, nullptr, SOCK_CLOEXEC);
        if (connection >= 0) {
            Answer(connection);
            close(connection);
        } else if (errno != EINTR && errno != ECONNABORTED) {
            return;
        }
    }
}

void WebLogServer::Answer(int connection) {
    setsockopt(connection, SOL_SOCKET, SO_RCVTIMEO, &Patience, sizeof Patience);
    setsockopt(connection, SOL_SOCKET, SO_SNDTIMEO, &Patience, sizeof Patience);
    std::string request;
    std::array<char, 1024> part;
    while (request.find("\r\n\r\n") == std::string::npos) {
        const ssize_t received = recv(connection, part.data(), part.size(), 0);
        if (received <= 0 || request.size() > LongestRequest) return;
        request.append(part.data(), static_cast<size_t>(received));
    }
    std::string answer = "HTTP/1.0 200 OK\r\nContent-Type: text/plain; charset=utf-8\r\n\r\n";
    {
        const std::lock_guard lock(m_mutex);
        for (const std::string& line : m_lines)
            answer += line;
    }
    for (std::string_view left = answer; !left.empty();) {
        const ssize_t sent = send(connection, left.data(), left.size(), MSG_NOSIGNAL);
        if (sent <= 0) return;
        left.remove_prefix(static_cast<size_t>(sent));
    }
}

} // namespace game
