/// TCP connections, for clients and for the servers that stand in for real ones. One thread serves all sockets.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

struct TcpAddress {
    std::string host; ///< a name, of which the system's first address counts, or an address as digits
    std::uint16_t port = 0;
};

/// These run on the sockets' thread, one at a time and in order. Any may be left out.
struct TcpEvents {
    std::function<void()> connected = nullptr;
    /// No connection came about; with the system's error code, which is EHOSTUNREACH for an unknown name.
    std::function<void(int code)> failed = nullptr;
    /// False ends the connection, as if the peer had done it.
    std::function<bool(std::string_view bytes)> received = nullptr;
    /// The peer has ended the connection, or it broke.
    std::function<void()> closed = nullptr;
};

/// Any thread may use it. Dropping it closes the socket once all that was sent is written; an event that has begun may
/// still be running then, but none follows.
class TcpConnection {
public:
    static constexpr size_t ReceiveBufferSize = 40960;

    TcpConnection(const TcpAddress& address, TcpEvents events);
    ~TcpConnection();
    TcpConnection(const TcpConnection&) = delete;
    TcpConnection& operator=(const TcpConnection&) = delete;

    bool IsConnected() const;
    /// False without a connection. One whose peer leaves megabytes unread is ended.
    bool Send(std::string bytes);

private:
    friend class TcpListener;
    class Socket;
    explicit TcpConnection(std::shared_ptr<Socket> socket) : m_socket(std::move(socket)) {}

    std::shared_ptr<Socket> m_socket;
};

/// Takes connections on the loopback address.
class TcpListener {
public:
    /// On the sockets' thread: keeps the connection, and says who hears of it.
    using Accept = std::function<TcpEvents(std::unique_ptr<TcpConnection> connection)>;

    /// Port 0 is any free one. Raises an Error when the port can't be had.
    TcpListener(std::uint16_t port, Accept accept);
    /// Waits until the sockets' thread is done with all that was asked of it so far, so it isn't for that thread.
    ~TcpListener();
    TcpListener(const TcpListener&) = delete;
    TcpListener& operator=(const TcpListener&) = delete;

    std::uint16_t Port() const { return m_port; }

private:
    class Acceptor;
    std::shared_ptr<Acceptor> m_acceptor;
    std::uint16_t m_port = 0;
};

} // namespace engine
