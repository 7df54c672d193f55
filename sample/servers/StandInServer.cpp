#include "sample/servers/StandInServer.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <future>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <thread>

#include <httplib.h>

namespace standin {

namespace {

constexpr const char* Loopback = "127.0.0.1";

std::string FindHeader(const Headers& headers, std::string_view name) {
    for (const auto& [key, value] : headers)
        if (key.size() == name.size() && strncasecmp(key.data(), name.data(), name.size()) == 0) return value;
    return "";
}

std::optional<std::string> ReadFileBelow(const std::string& folder, std::string_view name) {
    std::error_code error;
    const auto root = std::filesystem::canonical(folder, error);
    const auto file = std::filesystem::canonical(root / std::filesystem::path(name).relative_path(), error);
    const auto below = file.lexically_relative(root);
    if (error || below.empty() || *below.begin() == ".." || !std::filesystem::is_regular_file(file, error)) {
        return std::nullopt;
    }
    std::string bytes(std::filesystem::file_size(file), '\0');
    std::ifstream(file, std::ios::binary).read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    return bytes;
}

/// Says whether a whole answer goes out as it is, in part, or as the word that nothing has changed. The library cuts
/// out the range that stays in `ranges`.
void ApplyConditions(const Request& request, Response& response, httplib::Ranges& ranges) {
    const httplib::Ranges wanted = std::exchange(ranges, {});
    if (response.status != 200 || request.method != "GET") return;
    if (FindHeader(response.headers, "ETag").empty())
        response.headers.emplace_back("ETag", '"' + std::to_string(std::hash<std::string>()(response.body)) + '"');
    if (request.Header("If-None-Match") == FindHeader(response.headers, "ETag")) {
        response = {304, "", response.headers};
        return;
    }
    if (wanted.size() != 1 || FindHeader(response.headers, "Accept-Ranges") == "none") return;
    const auto size = static_cast<ssize_t>(response.body.size());
    if (wanted[0].first >= size) {
        response = {416, "", {{"Content-Range", "bytes */" + std::to_string(size)}}};
        return;
    }
    response.status = 206;
    ranges = {{wanted[0].first, std::min(wanted[0].second, wanted[0].first < 0 ? size : size - 1)}};
}

/// A stalled connection keeps its thread, so a pool of a fixed size could run dry.
class ThreadForEach : public httplib::TaskQueue {
public:
    void enqueue(std::function<void()> work) override {
        std::erase_if(m_running, [](const std::future<void>& running) {
            return running.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
        });
        m_running.push_back(std::async(std::launch::async, std::move(work)));
    }
    void shutdown() override { m_running.clear(); }

private:
    std::vector<std::future<void>> m_running;
};

/// What the library doesn't hand to a handler.
struct Connection {
    int socket = -1;
    Headers headers; ///< of the current request, as they were sent
};
thread_local Connection t_connection;

/// The peer sees a reset, not an orderly end.
void ResetConnection() {
    const sockaddr nowhere{.sa_family = AF_UNSPEC, .sa_data = {}};
    connect(t_connection.socket, &nowhere, sizeof nowhere);
}

void WaitForHangUp() {
    char ignored[1024];
    while (recv(t_connection.socket, ignored, sizeof ignored, 0) > 0) {
    }
}

/// False ends the connection.
bool SendBody(std::string_view body, const std::optional<Fault>& fault, httplib::DataSink& sink) {
    if (!fault || fault->kind == Fault::Kind::Answer) return sink.write(body.data(), body.size());
    if (fault->kind == Fault::Kind::Slow) {
        // The library asks for the rest.
        constexpr std::size_t PortionsASecond = 100;
        const bool isSent =
            sink.write(body.data(), std::clamp<std::size_t>(fault->bytes / PortionsASecond, 1, body.size()));
        std::this_thread::sleep_for(std::chrono::milliseconds(1000 / PortionsASecond));
        return isSent;
    }
    sink.write(body.data(), std::min(fault->bytes, body.size()));
    if (fault->kind == Fault::Kind::Stall) WaitForHangUp();
    return false;
}

} // namespace

std::string Request::Header(std::string_view name) const {
    return FindHeader(headers, name);
}

struct Server::Implementation : httplib::Server {
    explicit Implementation(int wantedPort);
    ~Implementation() override;

    bool process_and_close_socket(socket_t socket) override;
    void Serve(const httplib::Request& received, httplib::Response& sent);
    std::optional<Fault> TakeFault(const std::string& path);
    std::optional<Fault> PickFault(const Request& request);
    Response Answer(const Request& request);

    int port = 0;
    std::thread accepting;

    mutable std::mutex mutex;
    bool stopping = false;
    std::set<int> connections;
    std::vector<std::pair<std::string, std::string>> folders;
    std::map<std::string, standin::Handler, std::less<>> handlers;
    std::map<std::string, Fault, std::less<>> faults;
    FaultPicker faultPicker;
    std::map<std::string, int, std::less<>> counts;

    std::mutex handling;
};

Server::Implementation::Implementation(int wantedPort) {
    new_task_queue = [] { return new ThreadForEach; };
    set_tcp_nodelay(true);
    // The library's own options would let two servers share a port.
    set_socket_options([](socket_t socket) {
        const int on = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    });
    const auto serve = [this](const httplib::Request& received, httplib::Response& sent) { Serve(received, sent); };
    Get(".*", serve).Post(".*", serve).Put(".*", serve).Patch(".*", serve).Delete(".*", serve);

    port = wantedPort == AnyFreePort ? bind_to_any_port(Loopback) : wantedPort;
    if (port < 0 || (wantedPort != AnyFreePort && !bind_to_port(Loopback, wantedPort)))
        throw std::runtime_error("can't listen on port " + std::to_string(wantedPort));
    ::listen(svr_sock_, SOMAXCONN); // the library lets only five wait
    accepting = std::thread([this] { listen_after_bind(); });
    while (!is_running())
        std::this_thread::yield();
}

Server::Implementation::~Implementation() {
    {
        const std::lock_guard lock(mutex);
        stopping = true;
        for (const int connection : connections)
            shutdown(connection, SHUT_RDWR);
    }
    stop();
    accepting.join();
}

/// In place of the library's own, which keeps the socket to itself: faults and the server's end need it.
bool Server::Implementation::process_and_close_socket(socket_t socket) {
    constexpr time_t Patience = 24 * 60 * 60;
    fcntl(socket, F_SETFD, FD_CLOEXEC);
    const timeval never{};
    setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &never, sizeof never);
    t_connection.socket = socket;
    const auto prepare = [](httplib::Request& request) {
        t_connection.headers.assign(request.headers.begin(), request.headers.end());
        // The client calls plain bodies "multipart/form-data", which the library would refuse.
        request.headers.erase("Content-Type");
    };

    std::unique_lock lock(mutex);
    if (!stopping) {
        connections.insert(socket);
        lock.unlock();
        httplib::detail::process_client_socket(socket, Patience, 0, Patience, 0, [&](httplib::Stream& stream) {
            for (bool isClosed = false; !isClosed && process_request(stream, false, isClosed, prepare);) {
            }
            return true;
        });
        // Closed under the lock, so that the server's end never shuts down a number that was given out anew.
        lock.lock();
        connections.erase(socket);
    }
    return close(socket) == 0;
}

void Server::Implementation::Serve(const httplib::Request& received, httplib::Response& sent) {
    const std::size_t question = received.target.find('?');
    const Request request{received.method, received.path,
                          question == std::string::npos ? "" : received.target.substr(question + 1),
                          t_connection.headers, received.body};
    const std::optional<Fault> fault = PickFault(request);
    if (fault && fault->kind == Fault::Kind::Refuse) return ResetConnection();

    Response response = fault && fault->kind == Fault::Kind::Answer ? fault->answer : Answer(request);
    ApplyConditions(request, response, const_cast<httplib::Request&>(received).ranges);
    sent.status = response.status;
    if (const std::size_t size = response.body.size())
        sent.set_content_provider(
            size, "application/octet-stream",
            [body = std::move(response.body), fault](size_t start, size_t length, httplib::DataSink& sink) {
                return SendBody(std::string_view(body).substr(start, length), fault, sink);
            });
    if (!FindHeader(response.headers, "Content-Type").empty()) sent.headers.erase("Content-Type");
    sent.headers.insert(response.headers.begin(), response.headers.end());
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

std::optional<Fault> Server::Implementation::PickFault(const Request& request) {
    if (std::optional<Fault> fault = TakeFault(request.path)) return fault;
    std::unique_lock lock(mutex);
    const FaultPicker picker = faultPicker;
    lock.unlock();
    return picker ? picker(request) : std::nullopt;
}

Response Server::Implementation::Answer(const Request& request) {
    standin::Handler handler;
    std::vector<std::pair<std::string, std::string>> searched;
    {
        const std::lock_guard lock(mutex);
        auto found = handlers.find(request.path);
        if (found == handlers.end())
            found = std::ranges::find_if(handlers, [&](const auto& entry) {
                return entry.first.size() > 1 && entry.first.ends_with('/') && request.path.starts_with(entry.first);
            });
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

Server::Server(int port) : m_implementation(std::make_unique<Implementation>(port)) {}

Server::~Server() = default;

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

void Server::PickFaults(FaultPicker picker) {
    const std::lock_guard lock(m_implementation->mutex);
    m_implementation->faultPicker = std::move(picker);
}

int Server::RequestCount(std::string_view path) const {
    const std::lock_guard lock(m_implementation->mutex);
    const auto found = m_implementation->counts.find(path);
    return found != m_implementation->counts.end() ? found->second : 0;
}

} // namespace standin
