#include "core/config/Config.h"
#include "net/chat/ChatTF.h"
#include "net/http/PacketCodec.h"
#include "net/login/NetworkFrame.h"
#include "net/tcp/TcpFrames.h"
#include "sample/servers/ChatServer.h"
#include "state/FriendsInfoTF.h"
#include "state/UserInfoTF.h"
#include "tests/core/ClientFixture.h"
#include "tests/net/CannedServer.h"

namespace game {
namespace {

/// The holder against the stand-in's TCP side. What goes over HTTP is answered by hand.
class ChatTest : public ClientFixture {
protected:
    using State = ChatTF::SessionState;

    ChatTest() {
        StartServer();
        UserInfoTF::usn = 7;
        MakeHolder<FriendsInfoTF>();
        m_chat = MakeHolder<ChatTF>();
        m_game.Deliver("GetLoginHash", R"({"loginKey": "key", "chatServerList": [{"host": "127.0.0.1", "tcpPort": )" +
                                           std::to_string(m_port) + "}]}");
    }

    void StartServer() {
        m_server.emplace(standin::ChatServerOptions{.promisedKey = "",
                                                    .xorKey = Config::Instance().xorKeyString(),
                                                    .tcpPort = m_port,
                                                    .isLoginKey = [](auto, const auto& key) { return key == "key"; },
                                                    .userOfSession = nullptr});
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
        auto connection = std::make_unique<engine::TcpConnection>(*engine::TcpAddress::Resolve("127.0.0.1", m_port),
                                                                  engine::TcpEvents());
        RunUntil([&] { return connection->IsConnected(); });
        connection->Send(MakeFrame("ChatReqLogin",
                                   ProtoBuf::Encode(ChatReqLogin{.userNo = user, .nick = "", .key = "key", .pid = ""}),
                                   Config::Instance().xorKeyString()));
        return connection;
    }

    int m_port = standin::Server::AnyFreePort;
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

TEST_F(ChatTest, ComesBackByItselfWhenTheServerDoes) {
    ASSERT_TRUE(Reaches(State::Doing));
    m_server.reset();
    ASSERT_TRUE(Reaches(State::Connecting));

    StartServer();
    RunFrame(6.0);
    ASSERT_TRUE(Reaches(State::Doing));

    bool isHeard = false;
    m_chat->RequestChat({}, "Hello", [&] { isHeard = true; });
    EXPECT_TRUE(PumpUntil([&] { return isHeard; }));
}

} // namespace
} // namespace game
