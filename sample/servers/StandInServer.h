/// A small web server on the loopback address that stands in for a live one and fails on demand.
#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace standin {

using Headers = std::vector<std::pair<std::string, std::string>>;

struct Request {
    std::string method;
    std::string path; // percent-decoded, without the query
    std::string query;
    Headers headers;
    std::string body;

    /// The header's text, or "" when it wasn't sent. Names are compared without case.
    std::string Header(std::string_view name) const;
};

struct Response {
    int status = 200;
    std::string body;
    Headers headers;
};

using Handler = std::function<Response(const Request&)>;

/// What goes wrong with the requests for one path.
struct Fault {
    enum class Kind {
        Answer, // another status and body than the real ones
        Cut,    // the connection ends after `bytes` of the body
        Stall,  // nothing more comes after `bytes` of the body
        Slow,   // the body comes at `bytes` a second
        Refuse, // the connection is reset without an answer
    };
    static constexpr int Always = -1;

    Kind kind = Kind::Refuse;
    std::size_t bytes = 0;
    Response answer = {};
    int times = Always; // how many requests it strikes
};

using FaultPicker = std::function<std::optional<Fault>(const Request&)>;

/// Listens from its making to its end, with one thread for each connection. A successful GET answers byte ranges and
/// "If-None-Match" by itself, whether the body comes from a folder or a handler.
class Server {
public:
    static constexpr int AnyFreePort = 0;

    explicit Server(int port = AnyFreePort);
    ~Server();
    Server(const Server&) = delete;
    Server& operator=(const Server&) = delete;

    int Port() const;
    std::string Url(std::string_view path) const;

    /// Files below `folder` answer to paths that start with `prefix`, as "/patch/".
    void ServeFolder(std::string prefix, std::string folder);

    /// Handlers run on the server's threads, one at a time. They go before folders. A path that ends with "/" also
    /// stands for all below it.
    void Handle(std::string path, Handler handler);

    void SetFault(std::string path, Fault fault);
    void ClearFaults();
    /// For faults that hang on more than the path. Asked on the server's threads, about requests that no other strikes.
    void PickFaults(FaultPicker picker);

    /// Requests that came for a path, those that a fault struck included.
    int RequestCount(std::string_view path) const;

private:
    struct Implementation;
    std::unique_ptr<Implementation> m_implementation;
};

} // namespace standin
