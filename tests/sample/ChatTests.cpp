#include "battle/pvp/RelayControlTF.h"
#include "core/config/Config.h"
#include "net/chat/ChatTF.h"
#include "net/http/PacketCodec.h"
#include "net/tcp/TcpFrames.h"
#include "sample/servers/ChatServer.h"
#include "state/FriendsInfoTF.h"
#include "state/UserInfoTF.h"
#include "tests/core/ClientFixture.h"
#include "tests/net/CannedServer.h"
#include "ui/framework/notices/MessageBox.h"

#include <mutex>

namespace game {
namespace {

/// What the server has sent to a player other than the holder's.
class Heard {
public:
    bool Receive(std::string_view bytes) {
        const std::lock_guard lock(m_mutex);
        return m_parser.Parse(bytes, m_packets);
    }

    /// The oldest message of that class, which is then forgotten.
    template <class Message>
    std::optional<Message> Take() {
        const std::lock_guard lock(m_mutex);
        const auto found = std::ranges::find(m_packets, Message::Class().name,
                                             [](const ProtoBufPacket& packet) { return packet.header.command; });
        if (found == m_packets.end()) return std::nullopt;
        std::optional<Message> message = ProtoBuf::Decode<Message>(found->body.datas);
        m_packets.erase(found);
        return message;
    }

private:
    std::mutex m_mutex;
    FrameParser m_parser{Config::Instance().xorKeyString()};
    std::vector<ProtoBufPacket> m_packets;
};

/// The holder of player 7 against the stand-in. What goes over HTTP is answered by hand, until a test lets it through.
class ChatTest : public ClientFixture {
protected:
    using State = ChatTF::SessionState;

    ChatTest() {
        StartServer();
        UserInfoTF::usn = 7;
        MakeHolder<FriendsInfoTF>();
        m_chat = MakeHolder<ChatTF>();
        m_httpPort = m_server->Address().httpPort;
        TellOfServer();
    }

    /// What the holder connects by.
    void TellOfServer() {
        m_game.Deliver("GetLoginHash", R"({"loginKey": "key", "chatServerList": [{"host": "127.0.0.1", "tcpPort": )" +
                                           std::to_string(m_port) + R"(, "httpPort": )" + std::to_string(m_httpPort) +
                                           "}]}");
    }

    void StartServer() {
        m_server.emplace(
            standin::ChatServerOptions{.promisedKey = Config::Instance().promisedKey(),
                                       .xorKey = Config::Instance().xorKeyString(),
                                       .tcpPort = m_port,
                                       .isLoginKey = [](auto, const auto& key) { return key == "key"; },
                                       .userOfSession = [](const auto&) { return 7; },
                                       .newsForGuide = [](auto) { return std::vector{ChatHushel{.value = 5}}; }});
        m_port = m_server->Address().tcpPort;
    }

    bool PumpUntil(const std::function<bool()>& isDone) {
        return RunUntil([&] {
            SessionManager::Instance().Update();
            return isDone();
        });
    }
    bool Reaches(State state) {
        return PumpUntil([&] { return m_chat->sessionState() == state; });
    }

    /// Another player, who is online for as long as the result is kept.
    std::unique_ptr<engine::TcpConnection> LogIn(std::int64_t user) {
        auto connection = std::make_unique<engine::TcpConnection>(
            engine::TcpAddress{"127.0.0.1", static_cast<std::uint16_t>(m_port)},
            engine::TcpEvents{.received = [heard = m_heard](std::string_view bytes) { return heard->Receive(bytes); }});
        RunUntil([&] { return connection->IsConnected(); });
        connection->Send(MakeFrame("ChatReqLogin",
                                   ProtoBuf::Encode(ChatReqLogin{.userNo = user, .nick = "", .key = "key", .pid = ""}),
                                   Config::Instance().xorKeyString()));
        return connection;
    }

    /// This player hasn't opened the arena, and so is never asked.
    static void BeInvitedBy(std::int64_t user) {
        SessionManager::Instance().RecursiveRecvPacket(
            "ChatResNotifyFriendlyMatch", ProtoBuf::Encode(ChatResNotifyFriendlyMatch{
                                              .targetUserNo = user, .host = "", .nick = "", .avatarInfo = ""}));
    }

    template <class Message>
    Message OtherHears() {
        std::optional<Message> message;
        EXPECT_TRUE(PumpUntil([&] { return (message = m_heard->Take<Message>()).has_value(); }))
            << Message::Class().name;
        return message.value_or(Message());
    }

    const std::shared_ptr<Heard> m_heard = std::make_shared<Heard>();
    int m_port = standin::Server::AnyFreePort;
    int m_httpPort = 0;
    std::optional<standin::ChatServer> m_server;
    CannedServer m_game;
    engine::Ref<ChatTF> m_chat;
};

TEST_F(ChatTest, LogsInJoinsARoomAndKeepsTrackOfWhoIsOnline) {
    ASSERT_TRUE(Reaches(State::Doing));
    EXPECT_EQ(m_chat->roomNo(), 1);

    m_game.Reply(R"({"friends": [{"userNo": 100}, {"userNo": 101}]})");
    ASSERT_EQ(m_game.Commands(), std::vector<std::string>{"httpChatReqOnlineUser"});
    m_game.Reply(R"({"onlineUserList": [101]})");
    EXPECT_FALSE(m_chat->IsOnlineState(100));
    EXPECT_TRUE(m_chat->IsOnlineState(101));

    auto other = LogIn(100);
    EXPECT_TRUE(PumpUntil([&] { return m_chat->IsOnlineState(100); }));
    other.reset();
    EXPECT_TRUE(PumpUntil([&] { return !m_chat->IsOnlineState(100); }));
}

TEST_F(ChatTest, EachStepOfAFriendlyMatchReachesTheOtherPlayer) {
    const engine::Ref<UserInfoTF> user = MakeHolder<UserInfoTF>();
    m_game.Deliver("Login", R"({"accountInfo": {"userNo": 7, "nick": "QW5u", "frameID": 3}})");
    ASSERT_TRUE(Reaches(State::Doing));
    const auto other = LogIn(100);
    OtherHears<ChatResLogin>();
    m_game.Posted().clear();
    HttpRequest::Instance()->SetEnabled(true);

    MakeHolder<RelayControlTF>()->connectInfo = {.host = "relay.example", .tcpPort = 7000};
    bool isSent = false;
    m_chat->RequestFriendlyMatch(100, [&](bool succeeded) { isSent = succeeded; });
    const auto invitation = OtherHears<ChatResNotifyFriendlyMatch>();
    EXPECT_EQ(std::tuple(invitation.targetUserNo, invitation.nick, invitation.frameID), std::tuple(7, "Ann", 3));
    EXPECT_EQ(std::tuple(invitation.host, invitation.port), std::tuple("relay.example", 7000));
    EXPECT_EQ(invitation.avatarInfo, user->userPartsData().ToString());
    EXPECT_TRUE(PumpUntil([&] { return isSent; }));
    m_chat->RequestCancelFriendlyMatch();
    EXPECT_EQ(OtherHears<ChatResCancelFriendlyMatch>().targetUserNo, 7);
    m_chat->RequestAcceptFriendlyMatch(100);
    EXPECT_EQ(OtherHears<ChatResAcceptFriendlyMatch>().targetUserNo, 7);

    BeInvitedBy(100);
    EXPECT_EQ(OtherHears<ChatResDenyFriendlyMatch>().reason, ChatTF::DeniedAsBusy);

    other->Send(MakeFrame("ChatReqPing", ProtoBuf::Encode(ChatReqPing()), Config::Instance().xorKeyString()));
    EXPECT_EQ(OtherHears<ChatResNotifyHushelMessage>().hushel.at(0).value, 5);
}

/// The end of a battle is told in the same queue.
TEST_F(ChatTest, RefusalsThatThePlayerDoesntSeeHoldNothingUp) {
    for (const std::int64_t inviter : {100, 100, 101, 100})
        BeInvitedBy(inviter);
    ASSERT_EQ(m_game.Posted().size(), 1u) << "a slow chat server may take its time for each";
    EXPECT_TRUE(m_game.Posted().front().hideIndicator && m_game.Posted().front().doNotRetry);
    // What came during the first refusal wants one of its own.
    for (const char* next : {R"({"targetUserNo":100,"reason":1})", R"({"targetUserNo":101,"reason":1})"}) {
        m_game.Refuse(ClientError::NotRetried);
        RunFrame();
        EXPECT_EQ(m_game.LastBody(), next);
    }

    HttpRequest::Instance()->Initialize(); // drops it unanswered
    RunFrame();
    BeInvitedBy(101);
    EXPECT_EQ(m_game.Posted().size(), 1u);
}

TEST_F(ChatTest, AsksEachPlayersOwnServerAndWaitsForAllAnswers) {
    m_game.Deliver("GetLoginHash", R"({"loginKey": "key", "chatServerList": [
        {"host": "127.0.0.1", "httpPort": 10}, {"host": "127.0.0.1", "httpPort": 11}]})");
    int calls = 0;
    m_chat->RequestOnlineState({101, 102, 103}, [&](bool) { ++calls; });
    ASSERT_EQ(m_game.Posted().size(), 2u);
    EXPECT_EQ(m_game.Posted()[0].url, "http://127.0.0.1:11/ZT/RQ/chat");
    EXPECT_EQ(m_game.Posted()[1].url, "http://127.0.0.1:10/ZT/RQ/chat");
    EXPECT_EQ(m_game.LastBody(), R"({"targetUserNo":"102"})");

    m_game.Reply(R"({"onlineUserList": [103]})");
    EXPECT_FALSE(m_chat->IsOnlineState(103));
    m_game.Reply(R"({"onlineUserList": [102]})");
    EXPECT_EQ(std::tuple(m_chat->IsOnlineState(101), m_chat->IsOnlineState(102), m_chat->IsOnlineState(103), calls),
              std::tuple(false, true, true, 1));

    m_chat->RequestOnlineState(103);
    EXPECT_TRUE(m_game.Posted().back().doNotRetry) << "nobody waits, and the game has other things to ask";
    m_game.Refuse(ClientError::NotRetried);
    m_chat->RequestOnlineState(101);
    m_game.Reply(R"({"onlineUserList": [101]})");
    EXPECT_TRUE(m_chat->IsOnlineState(103)) << "a question without an answer tells nothing";
}

TEST_F(ChatTest, ComesBackByItselfWhenTheServerDoes) {
    ASSERT_TRUE(Reaches(State::Doing));
    m_server.reset();
    ASSERT_TRUE(Reaches(State::Connecting));

    StartServer();
    RunFrame(6.0);
    ASSERT_TRUE(Reaches(State::Doing));

    // A login may find it away too.
    m_server.reset();
    game::TFMng::Instance().RemoveTF<ChatTF>();
    m_chat = MakeHolder<ChatTF>();
    TellOfServer();
    ASSERT_TRUE(Reaches(State::None));
    StartServer();
    RunFrame(6.0);
    ASSERT_TRUE(Reaches(State::Doing));

    bool isHeard = false;
    m_chat->RequestChat({}, "Hello", [&] { isHeard = true; });
    EXPECT_TRUE(PumpUntil([&] { return isHeard; }));
}

TEST_F(ChatTest, AServerThatTurnsThePlayerAwayIsLeftAlone) {
    const ChatFailed refusal{.ret = ChatResultEnum::NO_ROOM_AVAILABLE, .command = "Connect", .reason = "full"};
    const std::string frame = MakeFrame("ChatFailed", ProtoBuf::Encode(refusal), Config::Instance().xorKeyString());
    std::vector<std::unique_ptr<engine::TcpConnection>> lines;
    std::atomic<int> calls = 0;
    const engine::TcpListener server(0, [&](auto line) {
        lines.push_back(std::move(line));
        return engine::TcpEvents{.connected = [&] {
            lines.back()->Send(frame);
            ++calls;
        }};
    });
    m_port = server.Port();
    SessionManager::GetClientSessionInfo(0).Disconnect(); // from the stand-in
    TellOfServer();
    std::this_thread::sleep_for(std::chrono::milliseconds(100)); // so that the refusal is there in the first frame
    ASSERT_TRUE(PumpUntil([] { return static_cast<bool>(MessageBox::openedView()); }));
    for (int frame = 0; frame < 10; ++frame) {
        RunFrame(2.0);
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_EQ(calls, 1);
}

TEST_F(ChatTest, ANewLoginLeadsToItsOwnServer) {
    ASSERT_TRUE(Reaches(State::Doing));
    m_server.reset();
    ASSERT_TRUE(Reaches(State::None));
    RunFrame(6.0); // the old one is being tried again

    m_port = standin::Server::AnyFreePort;
    StartServer();
    TellOfServer();
    EXPECT_TRUE(Reaches(State::Doing));
}

} // namespace
} // namespace game
