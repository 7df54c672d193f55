/// A TCP session to the chat server or the relay: connects, sends once a frame what has been queued, hands what has
/// come to the listeners, and connects again when the server has closed, if that is wanted.
#pragma once

#include "engine/objects/Routine.h"
#include "engine/platform/Tcp.h"
#include "net/tcp/PacketHelper.h"
#include "net/tcp/ProtoBuf.h"

#include <atomic>
#include <deque>
#include <functional>

namespace game {

enum class eSessionState : std::int64_t { None = 0, Closed = 1, Connecting = 2, Connected = 3 };

/// Whether the client's own listeners hear what it sends, too.
enum class RecursiveRecv { No, Yes };

/// Runs once, after the handlers of the next packet of that command.
struct SocketCallback {
    std::string responseCommand;
    std::function<void()> callback;
};

/// A connection to a server. This base stands for a missing one and refuses everything.
class IClientSessionInfo {
public:
    virtual ~IClientSessionInfo() = default;

    /// False while there is a connection or what is left of an attempt, and without a host or a port. An unknown name
    /// ends the attempt as a server does that is away.
    virtual bool Connect(const std::string& serverip, int port) { return false; }
    /// Drops what is queued either way, and asks for no reconnect.
    virtual bool Disconnect() { return false; }
    virtual eSessionState GetSessionState() const { return eSessionState::None; }
    /// The system's code for why the last attempt failed; 0 if it didn't.
    virtual int GetLastErrorCode() const { return 0; }
    virtual bool IsConnected() const { return false; }
    virtual bool IsEnableReconnect() const { return false; }
    /// `interval` is in real seconds, before each try. The first waits for the end of an attempt that is under way.
    virtual bool EnableReconnect(bool enable, int tryCount, float interval) { return false; }

    /// A relay command. False on a closed session, which queues nothing and takes no callback.
    bool SendPacket(std::string_view cmd, RecursiveRecv recursiveRecv, std::initializer_list<PacketValue> parameters,
                    SocketCallback response = {});
    /// A message, under the name of its class.
    template <std::derived_from<ProtoBufMessage> Message>
    bool SendPacket(const Message& message, SocketCallback response = {},
                    RecursiveRecv recursiveRecv = RecursiveRecv::No) {
        return Send(
            Message::Class().name, [&message] { return ProtoBuf::Encode(message); }, recursiveRecv,
            std::move(response));
    }

protected:
    /// The body is only made for somebody: a battle without a peer sends all its commands too.
    using Body = std::function<std::string()>;
    virtual bool Send(std::string_view cmd, const Body& body, RecursiveRecv recursiveRecv, SocketCallback response) {
        return false;
    }
};

class ClientSessionInfo : public IClientSessionInfo {
public:
    /// Says whether a command is one of the server's (ServerVoices.h). Any other packet is dropped unheard.
    using Voice = bool (*)(std::string_view command);

    explicit ClientSessionInfo(Voice isSaidByServer);
    ~ClientSessionInfo() override;

    bool Connect(const std::string& serverip, int port) override;
    bool Disconnect() override;
    eSessionState GetSessionState() const override;
    int GetLastErrorCode() const override;
    bool IsConnected() const override { return GetSessionState() == eSessionState::Connected; }
    bool IsEnableReconnect() const override { return m_enableSocketReconnect; }
    bool EnableReconnect(bool enable, int tryCount, float interval) override;

    /// Once a frame, by the SessionManager.
    void Update();

protected:
    bool Send(std::string_view cmd, const Body& body, RecursiveRecv recursiveRecv, SocketCallback response) override;

private:
    class Inbox;

    void BeginAttempt();
    void FlushSocketSendQueue();
    void FlushSocketReceiveQueue();
    /// Begins to try again, if that is wanted and not under way.
    void KeepConnected();
    engine::Routine ReconnectRoutine(int tryCount, float interval);

    Voice m_isSaidByServer;
    engine::TcpAddress m_remotePoint;
    std::unique_ptr<engine::TcpConnection> m_clientSession;
    std::shared_ptr<Inbox> m_inbox; // of that connection
    std::string m_xorKey;
    std::deque<std::string> m_sendQueue;

    bool m_enableSocketReconnect = false;
    int m_reconnectTryCount = 5;
    float m_reconnectInterval = 1.0f;
    engine::RoutineHandle m_reconnectRoutine;
};

} // namespace game
