/*
 * Runs one TCP session across two threads. The socket's events write into an Inbox, which parses
 * bytes into packets and holds the connection's state; once a frame Update sends the queued
 * frames, passes waiting packets to the SessionManager and ends the session when the peer has
 * closed and been heard out. Each attempt gets a new Inbox, so events of an earlier connection
 * can't touch the present one. Lost or failed connections are retried by a routine that polls the
 * same state.
 */
#include "net/tcp/ClientSessionInfo.h"

#include "battle/pvp/PacketRecordTF.h"
#include "core/config/Config.h"
#include "engine/platform/PeerTraffic.h"
#include "net/http/SessionManager.h"
#include "net/tcp/TcpFrames.h"
#include "state/Holder.h"

#include <mutex>

namespace game {

namespace {

/// A peer that sends faster than the frames take it is cut off here.
constexpr size_t MostWaitingBytes = 16 * 1024 * 1024;
/// Far more than a match sends. The rest wait, so that a flood can't freeze the picture.
constexpr size_t MostPacketsInOneFrame = 512;
/// A packet that nobody hears puts those behind it off to the next frame, unless there are more than this: a flood of
/// unknown commands would otherwise leave the client deaf for as many frames.
constexpr size_t MostPacketsPutOff = 32;

} // namespace

/// What the sockets' thread has to tell of one connection. One that the session has dropped tells nobody.
class ClientSessionInfo::Inbox {
public:
    explicit Inbox(std::string key) : m_parser(std::move(key)) {}

    bool OnDataReceived(std::string_view bytes) {
        std::vector<ProtoBufPacket> packets;
        // Parsing happens before the lock is taken, so the frame's thread waits only while packets
        // are queued. Packets that were complete before an unsound part are still delivered.
        const bool isSound = m_parser.Parse(bytes, packets);
        const std::lock_guard lock(m_mutex);
        for (ProtoBufPacket& packet : packets) {
            // Must come before the move in the next line, which may empty the strings that are
            // measured.
            m_waitingBytes += SizeOf(packet);
            m_receiveQueue.push_back(std::make_shared<const ProtoBufPacket>(std::move(packet)));
        }
        // Exactly 16777216 waiting bytes still pass; one more returns false, as does a frame that
        // can't be parsed.
        return isSound && m_waitingBytes <= MostWaitingBytes;
    }

    /// Null when none waits.
    std::shared_ptr<const ProtoBufPacket> Take() {
        const std::lock_guard lock(m_mutex);
        if (m_receiveQueue.empty()) return nullptr;
        std::shared_ptr<const ProtoBufPacket> packet = std::move(m_receiveQueue.front());
        m_receiveQueue.pop_front();
        // The packet is const since it was queued, so this takes off just what OnDataReceived
        // added and the sum returns to 0 with an empty queue.
        m_waitingBytes -= SizeOf(*packet);
        return packet;
    }

    size_t Count() {
        const std::lock_guard lock(m_mutex);
        return m_receiveQueue.size();
    }

    // These three are atomic because the events set them and the frame reads them without the
    // mutex.
    std::atomic<eSessionState> state = eSessionState::Connecting;
    std::atomic<int> lastErrorCode = 0;
    // Separate from state, which stays Connected after the peer closes. Otherwise Update would
    // return at once and the last packets would go unheard.
    std::atomic<bool> hasPeerClosed = false;

private:
    static size_t SizeOf(const ProtoBufPacket& packet) {
        // The size of the struct counts too, so even packets with no text or data use up the
        // limit.
        return sizeof(packet) + packet.header.command.size() + packet.body.datas.size();
    }

    FrameParser m_parser;
    std::mutex m_mutex;
    std::deque<std::shared_ptr<const ProtoBufPacket>> m_receiveQueue;
    size_t m_waitingBytes = 0;
};

bool IClientSessionInfo::SendPacket(std::string_view cmd, RecursiveRecv recursiveRecv,
                                    std::initializer_list<PacketValue> parameters, SocketCallback response) {
    // Captures by reference, which holds because Send calls the body before it returns. Don't
    // store it for later.
    const auto body = [&cmd, &parameters] {
        const auto* attributes = SessionManager::Instance().GetMethodAttributes(cmd);
        return PacketHelper::ToBytes(attributes ? *attributes : ParameterAttributes(), parameters);
    };
    return Send(cmd, body, recursiveRecv, std::move(response));
}

ClientSessionInfo::ClientSessionInfo(Voice isSaidByServer) : m_isSaidByServer(isSaidByServer) {}

ClientSessionInfo::~ClientSessionInfo() {
    // The routine works on this object's members and must not resume after they are gone.
    m_reconnectRoutine.Stop();
}

bool ClientSessionInfo::Connect(const std::string& serverip, int port) {
    // A failed attempt leaves m_clientSession set, so Disconnect has to come before the next
    // Connect. The port check makes the narrowing below lossless. True only means that an attempt
    // has begun.
    if (m_clientSession || serverip.empty() || port < 1 || port > std::numeric_limits<std::uint16_t>::max())
        return false;
    m_remotePoint = {serverip, static_cast<std::uint16_t>(port)};
    BeginAttempt();
    return true;
}

void ClientSessionInfo::BeginAttempt() {
    // Read anew for each attempt and given to the parser as well as kept for Send, so both
    // directions use one key.
    m_xorKey = Config::Instance().xorKeyString();
    // The events capture this shared pointer and not the session. An event that comes after
    // Disconnect writes to an Inbox that nobody reads, and never to a destroyed object.
    const auto inbox = m_inbox = std::make_shared<Inbox>(m_xorKey);
    engine::PeerTraffic::Sent();
    m_clientSession = std::make_unique<engine::TcpConnection>(
        m_remotePoint, engine::TcpEvents{.connected =
                                             [inbox] {
                                                 inbox->state = eSessionState::Connected;
                                                 engine::PeerTraffic::Received();
                                             },
                                         .failed =
                                             [inbox](int code) {
                                                 // The code is stored before the state, so whoever
                                                 // sees Closed also finds the reason.
                                                 inbox->lastErrorCode = code;
                                                 inbox->state = eSessionState::Closed;
                                                 engine::PeerTraffic::Received();
                                             },
                                         .received =
                                             [inbox](std::string_view bytes) {
                                                 const bool isSound = inbox->OnDataReceived(bytes);
                                                 engine::PeerTraffic::Received();
                                                 return isSound;
                                             },
                                         .closed =
                                             [inbox] {
                                                 inbox->hasPeerClosed = true;
                                                 engine::PeerTraffic::Received();
                                             }});
}

bool ClientSessionInfo::Disconnect() {
    m_clientSession.reset();
    m_inbox.reset();
    m_sendQueue.clear();
    return true;
}

eSessionState ClientSessionInfo::GetSessionState() const {
    // Without an Inbox the session counts as Closed, never as None, which only the base class
    // reports.
    return m_inbox ? m_inbox->state.load() : eSessionState::Closed;
}

int ClientSessionInfo::GetLastErrorCode() const {
    return m_inbox ? m_inbox->lastErrorCode.load() : 0;
}

bool ClientSessionInfo::EnableReconnect(bool enable, int tryCount, float interval) {
    m_enableSocketReconnect = enable;
    m_reconnectTryCount = tryCount;
    m_reconnectInterval = interval;
    // Ends the pending tries but leaves a connection or an attempt under way as it is. New counts
    // and intervals apply from the next start of the routine, which takes them as arguments.
    if (!enable) m_reconnectRoutine.Stop();
    if (m_clientSession && !IsConnected()) KeepConnected(); // the first attempt may fail, as any later one
    return true;
}

bool ClientSessionInfo::Send(std::string_view cmd, const Body& body, RecursiveRecv recursiveRecv,
                             SocketCallback response) {
    SessionManager& manager = SessionManager::Instance();
    // Only Closed is turned away. While Connecting, frames are queued and go out once the
    // connection stands.
    if (GetSessionState() == eSessionState::Closed) {
        // Local listeners and the recorder are served even without a peer. If neither wants the
        // command, the body is never made.
        if (recursiveRecv == RecursiveRecv::Yes) manager.RecursiveRecvPacket(cmd, body());
        if (const auto recorder = FindHolder<PacketRecordTF>(); recorder && recorder->doUpdate)
            recorder->AddPacket({{std::string(cmd)}, {body()}});
        return false;
    }
    std::string datas = body();
    manager.MakeCmdStringHash(cmd);
    // The frame is built before the data is moved to the local listeners below; the other order
    // would send an emptied body.
    m_sendQueue.push_back(MakeFrame(cmd, datas, m_xorKey));
    if (recursiveRecv == RecursiveRecv::Yes) manager.RecursiveRecvPacket(cmd, std::move(datas));
    manager.AddSocketCallback(response.responseCommand, std::move(response.callback));
    return true;
}

void ClientSessionInfo::Update() {
    if (!IsConnected()) return;
    FlushSocketSendQueue();
    FlushSocketReceiveQueue();
    // A server's last words say why it closes, so the session ends only when they have been heard.
    if (!m_inbox || !m_inbox->hasPeerClosed || m_inbox->Count() > 0) return;
    // The flag was read before the count, and nothing arrives after the close, so an empty queue
    // is final here. Disconnecting first makes the state Closed; while it is Connected the
    // reconnect routine would end at once.
    Disconnect();
    KeepConnected();
}

void ClientSessionInfo::KeepConnected() {
    // One routine at a time, or two would replace each other's attempts.
    if (m_enableSocketReconnect && !m_reconnectRoutine.IsRunning())
        m_reconnectRoutine =
            engine::AsyncStepExecutor::Start(ReconnectRoutine(m_reconnectTryCount, m_reconnectInterval));
}

void ClientSessionInfo::FlushSocketSendQueue() {
    while (!m_sendQueue.empty() && m_clientSession->IsConnected()) {
        engine::PeerTraffic::Sent();
        m_clientSession->Send(std::move(m_sendQueue.front()));
        m_sendQueue.pop_front();
    }
}

void ClientSessionInfo::FlushSocketReceiveQueue() {
    // What comes meanwhile waits, or a peer could hold the frame for ever. A handler may disconnect, or connect anew.
    const std::shared_ptr<Inbox> inbox = m_inbox;
    // A handler that disconnects or reconnects changes m_inbox, which ends the loop; the local
    // pointer keeps the old Inbox alive until then.
    for (size_t left = std::min(inbox->Count(), MostPacketsInOneFrame); left > 0 && inbox == m_inbox; --left) {
        const std::shared_ptr<const ProtoBufPacket> packet = inbox->Take();
        const bool isHeard =
            m_isSaidByServer(packet->header.command) && SessionManager::Instance().OnSocketPacket(packet);
        // The unheard packet is already taken and is lost; only those behind it wait. With 40
        // unheard packets, left runs from 40 to 33 without a pause, then the ninth stops at 32 and
        // 31 wait.
        if (!isHeard && left <= MostPacketsPutOff) return;
    }
}

engine::Routine ClientSessionInfo::ReconnectRoutine(int tryCount, float interval) {
    for (int attempt = 0; attempt < tryCount; ++attempt) {
        // An attempt may be under way, or a new login may have connected meanwhile.
        while (GetSessionState() == eSessionState::Connecting)
            co_await engine::NextFrame();
        if (IsConnected()) co_return;
        // Other code may connect during this wait, hence the second look at the state afterwards.
        // A try is used up either way, and the last one isn't awaited.
        co_await engine::WaitRealSeconds(interval);
        if (GetSessionState() == eSessionState::Closed) BeginAttempt();
    }
}

} // namespace game
