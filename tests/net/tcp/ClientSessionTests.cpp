/*
 * Runs the client's session against a real socket server inside the test's own process. A test
 * connects the session, sends join requests and pumps the manager until the numbers that came back
 * stand in the list of one listening component, so a single comparison shows both what was heard
 * and in which order. The server answers on another thread than the one the tests pump on. One
 * test leaves the sockets aside and walks the class tables, to check that replies of the game
 * server are not accepted from a chat or relay line.
 */
#include "core/config/Config.h"
#include "net/http/ListeningComponent.h"
#include "net/http/SessionManager.h"
#include "net/packets/ChatPackets.h"
#include "net/tcp/TcpFrames.h"
#include "tests/core/ClientFixture.h"

#include <mutex>

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

namespace game {
namespace {

class RoomListener : public ListeningComponent {
    ENGINE_CLASS(RoomListener, ListeningComponent)

public:
    void OnJoin(const ChatResJoinRoom& message) { heard.push_back(message.roomNo); }
    void OnCount(std::int32_t count) { heard.push_back(count); }

    // Rooms, counts and a test's own marks share this list, so it also shows their order. It has
    // no lock, so handlers and tests must run on the same thread.
    std::vector<int> heard;
};
CLASS_TABLE(RoomListener, METHOD(OnJoin), PROTOCOL_METHOD("ChatResJoinRoom", First), METHOD(OnCount),
            PROTOCOL_METHOD("Count", First))

/// Answers each wish for a room with that room, behind a packet that isn't the chat's to send. A wish for 0 makes it
/// hang up behind the answer.
class RoomServer {
public:
    explicit RoomServer(std::uint16_t port = 0)
        : m_listener(port, [this](std::unique_ptr<engine::TcpConnection> connection) {
              m_peer = std::move(connection);
              ++connections;
              return engine::TcpEvents{.received = [this](std::string_view bytes) { return OnReceived(bytes); }};
          }) {}

    std::uint16_t Port() const { return m_listener.Port(); }

    // Counts the connections accepted, not those still open: after a hang-up and a return it reads
    // 2. Atomic because a test polls it while the listener's callback raises it.
    std::atomic<int> connections = 0;

private:
    bool OnReceived(std::string_view bytes) {
        std::vector<ProtoBufPacket> packets;
        m_parser.Parse(bytes, packets);
        for (const ProtoBufPacket& packet : packets) {
            const int roomNo = ProtoBuf::Decode<ChatReqJoinRoom>(packet.body.datas).value().roomNo;
            // The Count goes first, so once the room is heard the Count has had its chance. One
            // that was let through would stand before the room in the listener's list.
            m_peer->Send(MakeFrame("Count", std::string(4, '\7'), m_key) +
                         MakeFrame("ChatResJoinRoom", packet.body.datas, m_key));
            if (roomNo == 0) m_peer.reset();
        }
        return true;
    }

    std::string m_key = Config::Instance().xorKeyString();
    // Built from m_key, which must therefore be declared before it.
    FrameParser m_parser{m_key};
    std::unique_ptr<engine::TcpConnection> m_peer;
    engine::TcpListener m_listener; // last, so that the sockets' thread is done with the others before they go
};

/// How long the system waits for signs of life on this process's connection to that port; 0 for a quarter of an hour.
int MostMillisecondsOfSilence(std::uint16_t port) {
    constexpr int Descriptors = 1024;
    for (int descriptor = 0; descriptor < Descriptors; ++descriptor) {
        sockaddr_in peer{};
        socklen_t size = sizeof peer;
        if (getpeername(descriptor, reinterpret_cast<sockaddr*>(&peer), &size) != 0) continue;
        // The server's end of the line belongs to this process too, but its peer port is the
        // client's, so it does not match here.
        if (peer.sin_family != AF_INET || ntohs(peer.sin_port) != port) continue;
        int milliseconds = 0;
        // getpeername has left the length of an address here, while getsockopt reads it as the
        // room it may fill.
        size = sizeof milliseconds;
        getsockopt(descriptor, IPPROTO_TCP, TCP_USER_TIMEOUT, &milliseconds, &size);
        return milliseconds;
    }
    // Also the answer when no connection to that port is found, so a caller must ask for more than
    // 0.
    return 0;
}

class ClientSessionTest : public ClientFixture {
protected:
    ~ClientSessionTest() override { SessionManager::Instance().Finalization(); }

    // Updates the manager once before each look at the condition. Callers assert the result before
    // they rely on what was heard.
    template <class Condition>
    bool PumpUntil(Condition condition) {
        return RunUntil([&] {
            SessionManager::Instance().Update();
            return condition();
        });
    }

    IClientSessionInfo& m_session = SessionManager::GetClientSessionInfo(0);
    engine::Ref<RoomListener> m_rooms = engine::GameObject::Make("Rooms")->AddComponent<RoomListener>();
};

TEST_F(ClientSessionTest, WhatIsSentWhileConnectingArrivesAndItsCallbackRunsOnceAfterTheHandlers) {
    RoomServer server;
    // Refused because no attempt to connect is under way, so room 1 must be missing from the list
    // below.
    EXPECT_FALSE(m_session.SendPacket(ChatReqJoinRoom{.roomNo = 1}));
    EXPECT_FALSE(m_session.Connect("127.0.0.1", 0));
    ASSERT_TRUE(m_session.Connect("127.0.0.1", server.Port()));
    EXPECT_FALSE(m_session.Connect("127.0.0.1", server.Port()));
    EXPECT_FALSE(SessionManager::GetClientSessionInfo(2).Connect("127.0.0.1", server.Port()));

    // Nothing has been pumped yet, so both requests are handed over while the session is still
    // connecting. The reply for room 2 gives 2 and then the callback's -1; the reply for room 3
    // gives no second -1, as the callback is used up.
    EXPECT_TRUE(
        m_session.SendPacket(ChatReqJoinRoom{.roomNo = 2}, {"ChatResJoinRoom", [&] { m_rooms->heard.push_back(-1); }}));
    EXPECT_TRUE(m_session.SendPacket(ChatReqJoinRoom{.roomNo = 3}));
    ASSERT_TRUE(PumpUntil([&] { return m_rooms->heard.size() >= 3; }));
    EXPECT_EQ(m_rooms->heard, (std::vector{2, -1, 3}));
}

/// Whoever writes to a line could otherwise fill the player's purse, or lead the client to another server.
TEST_F(ClientSessionTest, NoServerOfALineHasTheGameServersReplies) {
    engine::Classes::RegisterListed();
    int replies = 0;
    for (const engine::ClassTable* table : engine::Classes::All())
        for (const engine::Member& method : table->members) {
            if (method.kind != engine::Member::Kind::Method) continue;
            const auto types = method.Parameters();
            // The order of these conditions matters: there must be a first parameter, and it must
            // be a record, before its table is asked for.
            const bool takesReply = !types.empty() && types[0]->kind == engine::ValueKind::Record &&
                                    types[0]->table().Is(HttpResponsePacket::Class());
            table->ForEachMark(&method, "ProtocolMethod", [&](const engine::Member& mark) {
                if (!takesReply) return;
                ++replies;
                EXPECT_FALSE(IsSaidByChat(mark.text) || IsSaidByRelay(mark.text)) << mark.text;
            });
        }
    // Without marks the walk would pass with nothing compared, so a good number of replies is
    // required.
    EXPECT_GT(replies, 100);
}

TEST_F(ClientSessionTest, AClosedSessionStillTellsItsOwnListeners) {
    SessionManager::Instance().Update();
    // The packet cannot go out, hence false, yet with RecursiveRecv::Yes the listeners hear 41.
    // With No, 42 reaches nobody.
    EXPECT_FALSE(m_session.SendPacket("Count", RecursiveRecv::Yes, {41}));
    EXPECT_FALSE(m_session.SendPacket("Count", RecursiveRecv::No, {42}));
    EXPECT_EQ(m_rooms->heard, std::vector{41});
}

TEST_F(ClientSessionTest, HearsAServersLastWordsAndComesBackUntilThatIsSwitchedOff) {
    RoomServer server;
    m_session.EnableReconnect(true, 5, 0.01f);
    ASSERT_TRUE(m_session.Connect("127.0.0.1", server.Port()));
    m_session.SendPacket(ChatReqJoinRoom{.roomNo = 0});
    // Room 0 makes the server hang up behind its answer. The session's state is asked for as well,
    // because the server may count a connection before the session has noticed it.
    ASSERT_TRUE(PumpUntil([&] { return server.connections == 2 && m_session.IsConnected(); }));
    EXPECT_EQ(m_rooms->heard, std::vector{0});

    m_engine->RunFrames(90);
    m_session.SendPacket(ChatReqJoinRoom{.roomNo = 0});
    ASSERT_TRUE(PumpUntil([&] { return m_session.GetSessionState() == eSessionState::Closed; }));
    // Switched off after the hang-up, so the return that would otherwise follow must not come in
    // the next 90 frames.
    m_session.EnableReconnect(false, 5, 0.01f);
    m_engine->RunFrames(90);
    EXPECT_EQ(m_session.GetSessionState(), eSessionState::Closed);
}

TEST_F(ClientSessionTest, ALineThatGoesWithoutAWordIsGivenUpWithinAMinute) {
    RoomServer server;
    m_session.Connect("127.0.0.1", server.Port());
    ASSERT_TRUE(PumpUntil([&] { return m_session.IsConnected(); }));
    const int most = MostMillisecondsOfSilence(server.Port());
    EXPECT_TRUE(most > 0 && most < 60'000) << most;
}

TEST_F(ClientSessionTest, AFailedAttemptStaysUntilItIsDisconnected) {
    // The temporary server is gone at the end of this statement, which leaves a port where it no
    // longer listens.
    const std::uint16_t port = RoomServer().Port();
    ASSERT_TRUE(m_session.Connect("127.0.0.1", port));
    ASSERT_TRUE(PumpUntil([&] { return m_session.GetSessionState() == eSessionState::Closed; }));
    EXPECT_EQ(m_session.GetLastErrorCode(), ECONNREFUSED);
    // A failed attempt is Closed but not yet cleared away: its error can still be read, and
    // Disconnect has to come before a new attempt.
    EXPECT_FALSE(m_session.Connect("127.0.0.1", port));
    m_session.Disconnect();
    EXPECT_TRUE(m_session.Connect("127.0.0.1", port));
}

} // namespace
} // namespace game
