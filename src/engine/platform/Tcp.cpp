/*
 * Runs TCP sockets on one detached asio thread, to which the public classes post their work. An
 * outgoing connection goes through Connect to Begin, an accepted one from AcceptNext straight to
 * Begin; from there Read keeps asking for bytes and Write empties what Send has piled up. Pending
 * operations hold a shared_ptr to their Socket or Acceptor, so these outlive the TcpConnection or
 * TcpListener that made them. Only isConnected and isDropped are touched directly from other
 * threads, which is why they are atomic.
 */
#include "engine/platform/Tcp.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"

#include <asio/connect.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/post.hpp>
#include <asio/write.hpp>

#include <atomic>
#include <fcntl.h>
#include <future>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <thread>

namespace engine {

using asio::ip::tcp;

namespace {

constexpr size_t MostUnsentBytes = 16 * 1024 * 1024;
/// After so long without a sign that sent bytes have arrived, the connection counts as broken. The system would wait
/// for a quarter of an hour when the line has gone without a word, as with a change of networks.
constexpr unsigned int MostMillisecondsUnheard = 20'000;

/// Made at the first use and never destroyed: connections that statics hold are dropped at any point of the program's
/// end.
asio::io_context& Sockets() {
    static asio::io_context& sockets = *[] {
        auto* made = new asio::io_context(1);
        std::thread([made] {
            // Without this guard run would return as soon as no socket had anything pending.
            const auto work = asio::make_work_guard(*made);
            for (;;)
                try {
                    // An exception from a handler leaves run, but asio allows calling it again
                    // without a restart, so the loop goes on with the other handlers.
                    made->run();
                } catch (...) {
                    Log::CurrentException("an event of a socket");
                }
        }).detach();
        return made;
    }();
    return sockets;
}

void GiveUpWhenUnheard(int descriptor) {
    ::setsockopt(descriptor, IPPROTO_TCP, TCP_USER_TIMEOUT, &MostMillisecondsUnheard, sizeof MostMillisecondsUnheard);
}

/// A program that this one starts must not keep its sockets open.
void KeepFromChildren(int descriptor) {
    ::fcntl(descriptor, F_SETFD, FD_CLOEXEC);
}

} // namespace

/// All but the two flags belongs to the sockets' thread.
class TcpConnection::Socket : public std::enable_shared_from_this<Socket> {
public:
    explicit Socket(tcp::socket socket) : m_socket(std::move(socket)) {}

    void Connect(const TcpAddress& address, TcpEvents events) {
        std::error_code isName;
        // Parsing fails for anything but an IPv4 or IPv6 address in digits, and only then is a
        // thread for the lookup needed.
        const asio::ip::address digits = asio::ip::make_address(address.host, isName);
        if (!isName) return Connect(tcp::endpoint(digits, address.port), std::move(events));
        // A name server may be silent for long. Nobody waits for it, not even who asks for another name: the library
        // would look them up one after the other.
        std::thread([self = shared_from_this(), address, events = std::move(events)]() mutable {
            std::error_code failure;
            // The lookup blocks this thread alone. No service is asked for, since the port is put
            // in below; only the first address found is tried.
            const auto found = tcp::resolver(Sockets()).resolve(address.host, "", failure);
            std::optional<tcp::endpoint> peer;
            if (!failure && !found.empty()) peer.emplace(found.begin()->endpoint().address(), address.port);
            asio::post(Sockets(), [self = std::move(self), peer, events = std::move(events)] {
                // The connection may have been dropped during the lookup, and its socket closed
                // already. Going on would open it again with nobody left to close it.
                if (self->isDropped) return;
                if (peer) return self->Connect(*peer, events);
                if (events.failed) events.failed(EHOSTUNREACH);
            });
        }).detach();
    }

    void Connect(const tcp::endpoint& peer, TcpEvents events) {
        std::error_code error;
        // Serves both a failed open and the end of async_connect. Dropping the connection
        // meanwhile closes the socket, which ends the attempt with an error that nobody is told
        // of.
        auto onEnd = [self = shared_from_this(), events = std::move(events)](std::error_code failure) {
            if (self->isDropped) return;
            if (!failure) return self->Begin(events);
            if (events.failed) events.failed(failure.value());
        };
        // Opened by hand, because the timeout below needs a descriptor before the attempt starts.
        m_socket.open(peer.protocol(), error);
        if (error) return onEnd(error);
        GiveUpWhenUnheard(m_socket.native_handle()); // also while it connects
        m_socket.async_connect(peer, std::move(onEnd));
    }

    void Begin(TcpEvents events) {
        m_events = std::move(events);
        std::error_code ignored;
        m_socket.set_option(tcp::no_delay(true), ignored);
        KeepFromChildren(m_socket.native_handle());
        // Set before the event, so that `connected` can already send. Reading starts after it, so
        // `received` can't come first.
        isConnected = true;
        if (m_events.connected) m_events.connected();
        Read();
    }

    void Send(const std::string& bytes) {
        // Bytes gather here while a write is under way, because asio reads m_sending until that
        // write ends and it must not change. The limit counts only this pile, not what is being
        // written.
        m_unsent += bytes;
        if (m_unsent.size() > MostUnsentBytes) return End();
        if (m_sending.empty()) Write();
    }

    void CloseWhenWritten() {
        // Lets go of what the callbacks hold, though writing may still take a while. An empty
        // m_sending means that m_unsent is empty too; otherwise the last Write calls End.
        m_events = {};
        m_closesWhenWritten = true;
        if (m_sending.empty()) End();
    }

    std::atomic<bool> isConnected = false;
    std::atomic<bool> isDropped = false;

private:
    void Read() {
        m_socket.async_read_some(asio::buffer(m_received),
                                 [this, self = shared_from_this()](std::error_code error, size_t count) {
                                     if (isDropped) return;
                                     // The view points into m_received, which the next read
                                     // overwrites, so a callback must copy what it wants to keep.
                                     // The end of the stream arrives as an error as well.
                                     if (error || (m_events.received && !m_events.received({m_received.data(), count})))
                                         return End();
                                     Read();
                                 });
    }

    void Write() {
        // Takes the whole pile at once: if "a" is being written while "b" and "c" are sent, the
        // next write carries "bc". With nothing left, m_sending stays empty, which tells Send to
        // start a write itself.
        m_sending = std::exchange(m_unsent, {});
        if (m_sending.empty()) {
            if (m_closesWhenWritten) End();
            return;
        }
        asio::async_write(m_socket, asio::buffer(m_sending),
                          [this, self = shared_from_this()](std::error_code error, size_t) {
                              // Reading finds a broken connection too, after what the peer has still sent.
                              if (error) m_unsent.clear();
                              // Needed after an error too: it empties m_sending and closes a
                              // dropped connection.
                              Write();
                          });
    }

    void End() {
        std::error_code ignored;
        m_socket.close(ignored);
        m_unsent.clear();
        // End can run several times, as closing also aborts the pending read, whose handler may
        // call it again. The exchange lets `closed` through once at most, and not for a connection
        // that never began.
        if (isConnected.exchange(false) && !isDropped && m_events.closed) m_events.closed();
    }

    tcp::socket m_socket;
    TcpEvents m_events;
    std::array<char, ReceiveBufferSize> m_received;
    std::string m_sending;
    std::string m_unsent;
    bool m_closesWhenWritten = false;
};

TcpConnection::TcpConnection(const TcpAddress& address, TcpEvents events)
    : m_socket(std::make_shared<Socket>(tcp::socket(Sockets()))) {
    // The events run on another thread and may come before the caller has stored the new
    // connection.
    asio::post(Sockets(),
               [socket = m_socket, address, events = std::move(events)] { socket->Connect(address, events); });
}

TcpConnection::~TcpConnection() {
    // Set at once, so that handlers still queued stay silent. The closing is posted behind earlier
    // sends, and never runs inside a callback whose m_events it would clear.
    m_socket->isDropped = true;
    asio::post(Sockets(), [socket = std::move(m_socket)] { socket->CloseWhenWritten(); });
}

bool TcpConnection::IsConnected() const {
    return m_socket->isConnected;
}

bool TcpConnection::Send(std::string bytes) {
    // True means that the bytes were queued; the connection can still end before they are written.
    if (!IsConnected()) return false;
    asio::post(Sockets(), [socket = m_socket, bytes = std::move(bytes)] { socket->Send(bytes); });
    return true;
}

class TcpListener::Acceptor : public std::enable_shared_from_this<Acceptor> {
public:
    Acceptor(std::uint16_t port, Accept accept)
        : socket(Sockets(), {asio::ip::address_v4::loopback(), port}), m_accept(std::move(accept)) {
        KeepFromChildren(socket.native_handle());
    }

    void AcceptNext() {
        socket.async_accept([this, self = shared_from_this()](std::error_code error, tcp::socket accepted) {
            // Closing the acceptor completes the pending accept, and this ends the chain, which
            // releases the Acceptor.
            if (!socket.is_open()) return;
            // Asked for before the callback runs, so that an exception from it doesn't end the
            // listening.
            AcceptNext();
            if (error) return;
            const auto peer = std::make_shared<TcpConnection::Socket>(std::move(accepted));
            // The callback runs before Begin, so the connection isn't connected yet and Send
            // returns false inside it; `connected` is the first chance to send.
            peer->Begin(m_accept(std::unique_ptr<TcpConnection>(new TcpConnection(peer))));
        });
    }

    tcp::acceptor socket;

private:
    Accept m_accept;
};

TcpListener::TcpListener(std::uint16_t port, Accept accept) {
    try {
        m_acceptor = std::make_shared<Acceptor>(port, std::move(accept));
    } catch (const std::system_error& error) {
        throw Error("the port " + std::to_string(port) + " can't be had: " + error.what());
    }
    // Asks the socket, since a requested port 0 has become a real one by now. AcceptNext is posted
    // only afterwards, as it needs the finished shared_ptr.
    m_port = m_acceptor->socket.local_endpoint().port();
    asio::post(Sockets(), [acceptor = m_acceptor] { acceptor->AcceptNext(); });
}

TcpListener::~TcpListener() {
    std::promise<void> closed;
    std::future<void> isClosed = closed.get_future();
    asio::post(Sockets(), [acceptor = m_acceptor, closed = std::move(closed)]() mutable {
        std::error_code ignored;
        acceptor->socket.close(ignored);
        closed.set_value();
    });
    // Once this returns, the Accept callback isn't called again.
    isClosed.wait();
}

} // namespace engine
