#include "sample/servers/StandInServer.h"

#include <algorithm>
#include <arpa/inet.h>
#include <cerrno>
#include <charconv>
#include <chrono>
#include <condition_variable>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <mutex>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <optional>
#include <set>
#include <stdexcept>
#include <strings.h>
#include <sys/socket.h>
#include <system_error>
#include <thread>
#include <unistd.h>

namespace standin {

namespace {

constexpr std::size_t LongestHead = 64 * 1024;
constexpr std::size_t LongestBody = 256 * 1024 * 1024;

bool SameName(std::string_view left, std::string_view right) {
    return left.size() == right.size() && strncasecmp(left.data(), right.data(), left.size()) == 0;
}

std::string FindHeader(const Headers& headers, std::string_view name) {
    for (const auto& [key, value] : headers) {
        if (SameName(key, name)) {
            return value;
        }
    }
    return "";
}

std::string Trimmed(std::string_view text) {
    const auto first = text.find_first_not_of(" \t");
    if (first == std::string_view::npos) {
        return "";
    }
    return std::string(text.substr(first, text.find_last_not_of(" \t") - first + 1));
}

template <typename Number>
std::optional<Number> ParseNumber(std::string_view text, int base = 10) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base);
    if (text.empty() || error != std::errc{} || end != text.data() + text.size()) {
        return std::nullopt;
    }
    return number;
}

std::string PercentDecoded(std::string_view text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const auto code = text[i] == '%' ? ParseNumber<unsigned char>(text.substr(i + 1, 2), 16) : std::nullopt;
        decoded += code ? static_cast<char>(*code) : text[i];
        i += code ? 2 : 0;
    }
    return decoded;
}

std::string_view StatusWords(int status) {
    switch (status) {
    case 200:
        return "OK";
    case 206:
        return "Partial Content";
    case 304:
        return "Not Modified";
    case 404:
        return "Not Found";
    case 416:
        return "Range Not Satisfiable";
    default:
        return "Status";
    }
}

/// First byte and one past the last, or nothing when the range lies outside the body.
std::optional<std::pair<std::size_t, std::size_t>> ParseRange(std::string_view range, std::size_t size) {
    const auto dash = range.find('-');
    const auto first = ParseNumber<std::size_t>(range.substr(0, dash));
    const auto last = ParseNumber<std::size_t>(range.substr(dash + 1));
    if (!first && last && *last > 0) {
        return std::pair{size - std::min(*last, size), size};
    }
    if (!first || *first >= size || (last && *last < *first)) {
        return std::nullopt;
    }
    return std::pair{*first, last ? std::min(*last + 1, size) : size};
}

/// Turns a whole answer into what was asked for: a part of it, or the word that nothing has changed.
void ApplyConditions(const Request& request, Response& response) {
    if (response.status != 200 || request.method != "GET") {
        return;
    }
    if (FindHeader(response.headers, "ETag").empty()) {
        response.headers.emplace_back("ETag", '"' + std::to_string(std::hash<std::string>()(response.body)) + '"');
    }
    if (request.Header("If-None-Match") == FindHeader(response.headers, "ETag")) {
        response.status = 304;
        response.body.clear();
        return;
    }
    const std::string range = request.Header("Range");
    if (!range.starts_with("bytes=") || range.find('-') == std::string::npos) {
        return;
    }
    const std::string size = std::to_string(response.body.size());
    const auto part = ParseRange(std::string_view(range).substr(6), response.body.size());
    if (!part) {
        response.status = 416;
        response.body.clear();
        response.headers.emplace_back("Content-Range", "bytes */" + size);
        return;
    }
    response.status = 206;
    response.body = response.body.substr(part->first, part->second - part->first);
    response.headers.emplace_back("Content-Range", "bytes " + std::to_string(part->first) + '-' +
                                                       std::to_string(part->second - 1) + '/' + size);
}

std::optional<std::string> ReadFileBelow(const std::string& folder, std::string_view name) {
    std::error_code error;
    const auto root = std::filesystem::canonical(folder, error);
    const auto file = std::filesystem::canonical(root / std::filesystem::path(name).relative_path(), error);
    const auto below = file.lexically_relative(root);
    if (error || below.empty() || *below.begin() == ".." || !std::filesystem::is_regular_file(file, error)) {
        return std::nullopt;
    }
    std::ifstream stream(file, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(stream), {});
}

} // namespace

std::string Request::Header(std::string_view name) const {
    return FindHeader(headers, name);
}

struct Server::Implementation {
    int listener = -1;
    int port = 0;
    std::thread accepting;

    mutable std::mutex mutex;
    std::condition_variable changed;
    bool stopping = false;
    std::set<int> connections;
    std::vector<std::pair<std::string, std::string>> folders;
    std::map<std::string, Handler, std::less<>> handlers;
    std::map<std::string, Fault, std::less<>> faults;
    std::map<std::string, int, std::less<>> counts;

    std::mutex handling;

    void Listen(int wantedPort);
    void Accept();
    void Serve(int connection);
    bool ServeOne(int connection, std::string& received);
    std::optional<Fault> TakeFault(const std::string& path);
    Response Answer(const Request& request);
    bool Send(int connection, std::string_view bytes);
    bool SendSlowly(int connection, std::string_view bytes, std::size_t bytesPerSecond);
    void WaitForHangUp(int connection);
};

void Server::Implementation::Listen(int wantedPort) {
    listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int on = 1;
    setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(wantedPort));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    if (bind(listener, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener, 1024) != 0 ||
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size) != 0) {
        const int error = errno;
        close(listener);
        throw std::system_error(error, std::generic_category(), "can't listen on port " + std::to_string(wantedPort));
    }
    port = ntohs(address.sin_port);
}

void Server::Implementation::Accept() {
    while (true) {
        const int connection = accept4(listener, nullptr, nullptr, SOCK_CLOEXEC);
        const std::lock_guard lock(mutex);
        if (stopping) {
            if (connection >= 0) {
                close(connection);
            }
            return;
        }
        if (connection < 0) {
            continue;
        }
        connections.insert(connection);
        std::thread([this, connection] { Serve(connection); }).detach();
    }
}

void Server::Implementation::Serve(int connection) {
    const int on = 1;
    setsockopt(connection, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    std::string received;
    while (ServeOne(connection, received)) {
    }
    // Closed under the lock, so that the end of the server never shuts down a number that was given out anew.
    const std::lock_guard lock(mutex);
    close(connection);
    connections.erase(connection);
    changed.notify_all();
}

/// Reads one request into the fields and takes its bytes off `received`; false when the peer hangs up or talks
/// nonsense.
static bool ReadRequest(int connection, std::string& received, Request& request) {
    const auto readMore = [&] {
        char buffer[16 * 1024];
        const ssize_t count = recv(connection, buffer, sizeof buffer, 0);
        received.append(buffer, count > 0 ? static_cast<std::size_t>(count) : 0);
        return count > 0;
    };
    std::size_t headEnd;
    while ((headEnd = received.find("\r\n\r\n")) == std::string::npos) {
        if (received.size() > LongestHead || !readMore()) {
            return false;
        }
    }
    const std::string head = received.substr(0, headEnd + 2);
    received.erase(0, headEnd + 4);

    std::size_t lineStart = head.find("\r\n") + 2;
    const std::string_view firstLine = std::string_view(head).substr(0, lineStart - 2);
    const auto methodEnd = firstLine.find(' ');
    const auto targetEnd = firstLine.rfind(' ');
    if (methodEnd == std::string_view::npos || targetEnd == methodEnd) {
        return false;
    }
    request.method = firstLine.substr(0, methodEnd);
    const std::string_view target = firstLine.substr(methodEnd + 1, targetEnd - methodEnd - 1);
    const auto question = target.find('?');
    request.path = PercentDecoded(target.substr(0, question));
    request.query = question == std::string_view::npos ? "" : target.substr(question + 1);

    while (lineStart < head.size()) {
        const auto lineEnd = head.find("\r\n", lineStart);
        const std::string_view line = std::string_view(head).substr(lineStart, lineEnd - lineStart);
        const auto colon = line.find(':');
        if (colon == std::string_view::npos) {
            return false;
        }
        request.headers.emplace_back(line.substr(0, colon), Trimmed(line.substr(colon + 1)));
        lineStart = lineEnd + 2;
    }

    const std::string lengthText = request.Header("Content-Length");
    const auto length = lengthText.empty() ? std::size_t{0} : ParseNumber<std::size_t>(lengthText);
    if (!length || *length > LongestBody || !request.Header("Transfer-Encoding").empty()) {
        return false;
    }
    if (SameName(request.Header("Expect"), "100-continue")) {
        constexpr std::string_view GoOn = "HTTP/1.1 100 Continue\r\n\r\n";
        send(connection, GoOn.data(), GoOn.size(), MSG_NOSIGNAL);
    }
    while (received.size() < *length) {
        if (!readMore()) {
            return false;
        }
    }
    request.body = received.substr(0, *length);
    received.erase(0, *length);
    return true;
}

std::optional<Fault> Server::Implementation::TakeFault(const std::string& path) {
    const std::lock_guard lock(mutex);
    ++counts[path];
    const auto found = faults.find(path);
    if (found == faults.end() || found->second.times == 0) {
        return std::nullopt;
    }
    if (found->second.times > 0) {
        --found->second.times;
    }
    return found->second;
}

Response Server::Implementation::Answer(const Request& request) {
    Handler handler;
    std::vector<std::pair<std::string, std::string>> searched;
    {
        const std::lock_guard lock(mutex);
        const auto found = handlers.find(request.path);
        handler = found != handlers.end() ? found->second : nullptr;
        searched = folders;
    }
    if (handler) {
        const std::lock_guard lock(handling);
        try {
            return handler(request);
        } catch (const std::exception& error) {
            return {500, error.what(), {}};
        }
    }
    for (const auto& [prefix, folder] : searched) {
        if (request.path.starts_with(prefix)) {
            if (auto file = ReadFileBelow(folder, std::string_view(request.path).substr(prefix.size()))) {
                return {200, std::move(*file), {}};
            }
        }
    }
    return {404, "", {}};
}

bool Server::Implementation::ServeOne(int connection, std::string& received) {
    Request request;
    if (!ReadRequest(connection, received, request)) {
        return false;
    }
    const auto fault = TakeFault(request.path);
    if (fault && fault->kind == Fault::Kind::Refuse) {
        const linger reset{1, 0};
        setsockopt(connection, SOL_SOCKET, SO_LINGER, &reset, sizeof reset);
        return false;
    }
    Response response = fault && fault->kind == Fault::Kind::Answer ? fault->answer : Answer(request);
    ApplyConditions(request, response);

    std::string head = "HTTP/1.1 " + std::to_string(response.status) + ' ' + std::string(StatusWords(response.status));
    for (const auto& [name, value] : response.headers) {
        head += "\r\n" + name + ": " + value;
    }
    if (response.status != 304) {
        head += "\r\nContent-Length: " + std::to_string(response.body.size());
    }
    head += "\r\n\r\n";
    if (!Send(connection, head)) {
        return false;
    }
    if (request.method == "HEAD") {
        return true;
    }
    const std::string_view body = response.body;
    if (fault && fault->kind == Fault::Kind::Slow) {
        return SendSlowly(connection, body, fault->bytes);
    }
    if (fault && fault->kind != Fault::Kind::Answer) {
        Send(connection, body.substr(0, fault->bytes));
        if (fault->kind == Fault::Kind::Stall) {
            WaitForHangUp(connection);
        }
        return false;
    }
    return Send(connection, body) && !SameName(request.Header("Connection"), "close");
}

bool Server::Implementation::Send(int connection, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t count = send(connection, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (count <= 0) {
            return false;
        }
        bytes.remove_prefix(static_cast<std::size_t>(count));
    }
    return true;
}

bool Server::Implementation::SendSlowly(int connection, std::string_view bytes, std::size_t bytesPerSecond) {
    constexpr auto Pause = std::chrono::milliseconds(10);
    const std::size_t portion = std::max<std::size_t>(bytesPerSecond / 100, 1);
    while (!bytes.empty()) {
        if (!Send(connection, bytes.substr(0, portion))) {
            return false;
        }
        bytes.remove_prefix(std::min(portion, bytes.size()));
        std::unique_lock lock(mutex);
        if (changed.wait_for(lock, Pause, [this] { return stopping; })) {
            return false;
        }
    }
    return true;
}

void Server::Implementation::WaitForHangUp(int connection) {
    char ignored[1024];
    while (recv(connection, ignored, sizeof ignored, 0) > 0) {
    }
}

Server::Server(int port) : m_implementation(std::make_unique<Implementation>()) {
    m_implementation->Listen(port);
    m_implementation->accepting = std::thread([this] { m_implementation->Accept(); });
}

Server::~Server() {
    Implementation& server = *m_implementation;
    {
        const std::lock_guard lock(server.mutex);
        server.stopping = true;
        for (const int connection : server.connections) {
            shutdown(connection, SHUT_RDWR);
        }
    }
    server.changed.notify_all();
    shutdown(server.listener, SHUT_RDWR);
    server.accepting.join();
    close(server.listener);
    std::unique_lock lock(server.mutex);
    server.changed.wait(lock, [&] { return server.connections.empty(); });
}

int Server::Port() const {
    return m_implementation->port;
}

std::string Server::Url(std::string_view path) const {
    return "http://127.0.0.1:" + std::to_string(Port()) + std::string(path);
}

void Server::ServeFolder(std::string prefix, std::string folder) {
    const std::lock_guard lock(m_implementation->mutex);
    m_implementation->folders.emplace_back(std::move(prefix), std::move(folder));
}

void Server::Handle(std::string path, Handler handler) {
    const std::lock_guard lock(m_implementation->mutex);
    m_implementation->handlers[std::move(path)] = std::move(handler);
}

void Server::SetFault(std::string path, Fault fault) {
    const std::lock_guard lock(m_implementation->mutex);
    m_implementation->faults[std::move(path)] = std::move(fault);
}

void Server::ClearFaults() {
    const std::lock_guard lock(m_implementation->mutex);
    m_implementation->faults.clear();
}

int Server::RequestCount(std::string_view path) const {
    const std::lock_guard lock(m_implementation->mutex);
    const auto found = m_implementation->counts.find(path);
    return found != m_implementation->counts.end() ? found->second : 0;
}

} // namespace standin
