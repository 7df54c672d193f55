#include "core/log/WebLogServer.h"

#include "engine/base/NumberParse.h"
#include "engine/base/TextCase.h"
#include "engine/platform/MainThreadQueue.h"

#include <arpa/inet.h>
#include <array>
#include <cstring>
#include <future>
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
constexpr std::chrono::seconds PatienceWithCommand{10};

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

struct ConsoleRequest {
    std::string head; ///< in small letters, with the end of its last line
    std::string body;

    std::optional<std::string> Header(const std::string& name) const {
        const size_t line = head.find("\r\n" + name + ":");
        if (line == std::string::npos) return std::nullopt;
        const size_t start = head.find_first_not_of(" \t", head.find(':', line) + 1);
        return head.substr(start, head.find("\r\n", start) - start);
    }
};

/// None for one that is too long, or breaks off.
std::optional<ConsoleRequest> ReadRequest(int connection) {
    std::string bytes;
    const auto receive = [&] {
        std::array<char, 1024> part;
        const ssize_t received = recv(connection, part.data(), part.size(), 0);
        if (received > 0) bytes.append(part.data(), static_cast<size_t>(received));
        return received > 0 && bytes.size() <= LongestRequest;
    };
    while (bytes.find("\r\n\r\n") == std::string::npos)
        if (!receive()) return std::nullopt;
    const size_t bodyStart = bytes.find("\r\n\r\n") + 4;
    ConsoleRequest request{engine::ToLower(bytes.substr(0, bodyStart - 2)), {}};
    const std::int32_t length = engine::ParseInt32(request.Header("content-length").value_or("0")).value_or(-1);
    if (length < 0) return std::nullopt;
    while (bytes.size() - bodyStart < static_cast<size_t>(length))
        if (!receive()) return std::nullopt;
    request.body = bytes.substr(bodyStart, static_cast<size_t>(length));
    return request;
}

/// A browser names the site whose page is asking, and the host by the name that the page has used.
bool IsFromThisMachine(const ConsoleRequest& request, std::uint16_t port) {
    const std::string host = request.Header("host").value_or("");
    const std::string atPort = ":" + std::to_string(port);
    const std::string own = "http://" + host;
    return (host == "localhost" + atPort || host == "127.0.0.1" + atPort) &&
           request.Header("origin").value_or(own) == own;
}

std::string ConsoleAnswer(std::string_view status, std::string_view text) {
    return "HTTP/1.0 " + std::string(status) +
           "\r\nContent-Type: text/plain; charset=utf-8\r\nX-Content-Type-Options: nosniff\r\n\r\n" + std::string(text);
}

} // namespace

std::unique_ptr<WebLogServer> WebLogServer::Start(std::uint16_t port, Commands commands) {
    const int listener = Listen(port);
    return listener < 0 ? nullptr
                        : std::unique_ptr<WebLogServer>(new WebLogServer(listener, port, std::move(commands)));
}

WebLogServer::WebLogServer(int socket, std::uint16_t port, Commands commands)
    : m_socket(socket),
      m_port(port),
      m_commands(std::move(commands)),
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
    const std::optional<ConsoleRequest> request = ReadRequest(connection);
    if (!request) return;
    const std::string answer = !IsFromThisMachine(*request, m_port) ? ConsoleAnswer("403 Forbidden", "Refused.\n")
                               : request->head.starts_with("post ") ? AnswerCommand(request->body)
                                                                    : AnswerWithLog();
    for (std::string_view left = answer; !left.empty();) {
        const ssize_t sent = send(connection, left.data(), left.size(), MSG_NOSIGNAL);
        if (sent <= 0) return;
        left.remove_prefix(static_cast<size_t>(sent));
    }
}

std::string WebLogServer::AnswerWithLog() {
    std::string answer = ConsoleAnswer("200 OK", "");
    const std::lock_guard lock(m_mutex);
    for (const std::string& line : m_lines)
        answer += line;
    return answer;
}

std::string WebLogServer::AnswerCommand(const std::string& line) const {
    // The message may outlive the wait for it, and the console.
    const auto task = std::make_shared<std::packaged_task<std::string()>>([commands = m_commands, line] {
        try {
            return ConsoleAnswer("200 OK", commands(line));
        } catch (const std::exception& error) {
            return ConsoleAnswer("400 Bad Request", std::string(error.what()) + '\n');
        }
    });
    std::future<std::string> answer = task->get_future();
    engine::MainThreadQueue::Post([task] { (*task)(); });
    if (answer.wait_for(PatienceWithCommand) == std::future_status::ready) return answer.get();
    return ConsoleAnswer("202 Accepted", "The client is busy: the command runs in its next frame.\n");
}

} // namespace game
