/*
 * Answers chat clients over TCP and the game's sealed requests over HTTP, with both sides working
 * on the same list of players. A TCP message arrives in Take, which lets a staged fault strike
 * first, then demands a login, then acts on the command. An HTTP request is opened in Answer and
 * carried out in CarryOut, which mostly passes it on as a TCP message to the player it names.
 * Being online means that some connection in the list bears the user's number, so that number has
 * to change before anyone is told of it.
 */
#include "sample/servers/ChatServer.h"

#include "engine/content/json/RecordJson.h"
#include "net/http/PacketCodec.h"
#include "net/packets/ChatPackets.h"
#include "net/packets/FriendPackets.h"
#include "net/packets/PvpPackets.h"
#include "records/server/ListForms.h"
#include "sample/servers/PlayerLines.h"
#include "sample/servers/game/Call.h"
#include "sample/servers/game/Envelope.h"

namespace standin {

using namespace game;
using engine::JsonValue;

namespace {

constexpr std::int32_t RecommendedRoom = 1;
constexpr std::int32_t LastRoom = 99;
constexpr std::int32_t DeniedAsBusy = 1;

// What is known of one connection. It exists before the login, so code that goes through the
// players has to expect userNo to be Everybody.
struct Player {
    std::unique_ptr<engine::TcpConnection> connection;
    FrameParser parser;
    UserNo userNo = Everybody; ///< until the login
    std::string nick = {};
    // 0 is outside the rooms that can be joined, 1 to LastRoom, and so means that none has been
    // joined yet.
    std::int32_t roomNo = 0;
};

// The count of times goes down with each strike in PickFault, unless it is Fault::Always.
struct StagedFault {
    std::string name;
    int times;
};

} // namespace

class ChatServer::Implementation final : public PlayerLines<Player> {
public:
    explicit Implementation(ChatServerOptions given) : options(std::move(given)), http(options.httpPort) {
        http.Handle("/ZT/RQ/chat", [this](const Request& request) {
            const std::lock_guard lock(mutex);
            return Answer(request);
        });
        // Comes last because connections can lead to Take from here on, and that needs the options
        // and the faults.
        Listen(options.tcpPort, options.xorKey);
    }
    // HangUp can't be left to the base's destructor: by then the members that Take and Leave use
    // would be gone, and virtual calls would no longer reach these overrides.
    ~Implementation() { HangUp(); }

    template <class Message, class Test>
    void SendToEach(const Message& message, Test isMeant) {
        // Connections without a login are passed over whatever the test says, so a test needn't
        // check for them.
        for (Player& player : players)
            if (player.userNo != Everybody && isMeant(player)) Send(player, message);
    }
    template <class Message>
    void SendTo(UserNo user, const Message& message) {
        SendToEach(message, [user](const Player& player) { return player.userNo == user; });
    }

    const ChatServerOptions options;
    std::map<std::string, StagedFault, std::less<>> faults;

private:
    template <class Message>
    std::string FrameOf(const Message& message) const {
        return MakeFrame(Message::Class().name, ProtoBuf::Encode(message), options.xorKey);
    }
    template <class Message>
    void Send(Player& player, const Message& message) {
        // A player whose connection is gone may still be in the list; the message is then dropped
        // without an error.
        if (player.connection) player.connection->Send(FrameOf(message));
    }
    void Fail(Player& player, const std::string& command, ChatResultEnum result, const char* code) {
        Send(player, ChatFailed{.ret = result, .command = command, .reason = code});
    }
    bool IsOnline(UserNo user) const {
        // Everybody must be ruled out first, as each connection without a login bears that number
        // and would be found.
        return user != Everybody && std::ranges::find(players, user, &Player::userNo) != players.end();
    }

    bool Take(Player& player, const ProtoBufPacket& packet) override;
    void Leave(Player& player) override;
    std::string PickFault(const std::string& command);
    void LogIn(Player& player, const ChatReqLogin& request);
    void TellPresence(UserNo user);

    Response Answer(const Request& request);
    bool CarryOut(const std::string& command, UserNo caller, const JsonValue& body, JsonValue& reply);

public:
    Server http; // last, so that its threads are done before anything else goes
};

// TCP

/// Empty for none.
std::string ChatServer::Implementation::PickFault(const std::string& command) {
    const auto found = faults.find(command);
    if (found == faults.end()) return {};
    // A copy, because the entry may be erased before its name is returned. With times at 2, the
    // first call leaves 1, the second leaves 0 and erases the entry, and the third finds nothing.
    const StagedFault fault = found->second;
    if (fault.times != Fault::Always && --found->second.times <= 0) faults.erase(found);
    return fault.name;
}

// Returns false to give up the connection, true to keep it. A command that no branch knows is
// ignored, and the connection stays.
bool ChatServer::Implementation::Take(Player& player, const ProtoBufPacket& packet) {
    using enum ChatResultEnum;
    const std::string& command = packet.header.command;
    const std::string& bytes = packet.body.datas;
    if (!player.connection) return false;

    // Faults come before the check of the login, so they can strike ChatReqLogin too. "stall"
    // matches none of the lines below: the message is swallowed, and the connection stays open.
    if (const std::string fault = PickFault(command); !fault.empty()) {
        if (fault == "refuse") Fail(player, command, NO_ROOM_AVAILABLE, Code::BadRequest);
        if (fault == "maintenance") Fail(player, command, MAINTENANCE, Code::Maintenance);
        // Sent directly, not through FrameOf, since the bytes must not form a proper frame.
        if (fault == "garble") player.connection->Send(std::string(8, '\xFF'));
        if (fault == "cut") {
            // The first four bytes of a real frame, after which false ends the connection, so the
            // client is left waiting for the rest.
            player.connection->Send(FrameOf(ChatResPong()).substr(0, 4));
            return false;
        }
    } else if (command == "ChatReqLogin") {
        const auto request = ProtoBuf::Decode<ChatReqLogin>(bytes);
        if (!request) return false;
        LogIn(player, *request);
    } else if (player.userNo == Everybody) {
        Fail(player, command, NOT_AUTHENTICATION_USER, Code::LostSession);
    } else if (command == "ChatReqPing") {
        Send(player, ChatResPong());
        const std::vector<ChatHushel> news = options.newsForGuide(player.userNo);
        if (!news.empty()) Send(player, ChatResNotifyHushelMessage{.hushel = news});
    } else if (command == "ChatReqJoinRecommendedRoom") {
        // The inner assignment stores the room in the player while the answer is filled, so the
        // two can't differ.
        Send(player, ChatResJoinRecommendedRoom{.roomNo = player.roomNo = RecommendedRoom});
    } else if (command == "ChatReqJoinRoom") {
        const auto request = ProtoBuf::Decode<ChatReqJoinRoom>(bytes);
        // Rooms 1 to 99 are accepted. For 0, 100 or a body that can't be decoded, the player gets
        // an error and stays in the room they had.
        if (request && request->roomNo >= 1 && request->roomNo <= LastRoom)
            Send(player, ChatResJoinRoom{.roomNo = player.roomNo = request->roomNo});
        else
            Fail(player, command, INVALID_ROOM_NO, Code::BadRequest);
    } else if (command == "ChatReqChat") {
        const auto request = ProtoBuf::Decode<ChatReqChat>(bytes);
        if (!request) return false;
        // The sender is in the room too and gets their own message back. Number and nick come from
        // the login, not from the request.
        SendToEach(
            Chat{.type = request->type, .message = request->message, .userNo = player.userNo, .nick = player.nick},
            [&](const Player& other) { return other.roomNo == player.roomNo; });
    }
    return true;
}

/// A client may log in again on its connection.
void ChatServer::Implementation::LogIn(Player& player, const ChatReqLogin& request) {
    // Everybody is refused before the key is looked at: taken as a user's number, it would leave
    // the connection looking as if it had no login.
    if (request.userNo == Everybody || !options.isLoginKey(request.userNo, request.key))
        return Fail(player, "ChatReqLogin", ChatResultEnum::NEED_TO_RESTART, Code::LostSession);
    // Keeps each user on one connection at most. The older one is told, then loses its number but
    // stays open, and may log in again. The comparison of addresses spares a connection that
    // repeats its own login.
    for (Player& older : players)
        if (&older != &player && older.userNo == request.userNo) {
            Fail(older, "ChatReqLogin", ChatResultEnum::DUPLICATION_LOGIN, Code::LostSession);
            older.userNo = Everybody;
        }
    // Must be set before TellPresence, which looks the user up among the players and would
    // otherwise report them as offline.
    player.userNo = request.userNo;
    player.nick = request.nick;
    Send(player, ChatResLogin());
    TellPresence(player.userNo);
}

void ChatServer::Implementation::Leave(Player& player) {
    // The number is cleared first, so that TellPresence finds the user offline. A connection that
    // lost its user to a newer login holds Everybody here and says nothing; otherwise friends
    // would hear that somebody still online had left.
    const UserNo user = std::exchange(player.userNo, Everybody);
    if (user != Everybody) TellPresence(user);
}

void ChatServer::Implementation::TellPresence(UserNo user) {
    SendToEach(ChatResNotifyOnOffline{.isOnline = IsOnline(user), .targetUserNo = user},
               [user](const Player& other) { return other.userNo != user; });
}

// HTTP

Response ChatServer::Implementation::Answer(const Request& request) {
    // A missing envelope or a body that can't be decrypted becomes empty text, which is no JSON.
    // The one check of the body thus covers all three cases, and the envelope can be used freely
    // after it.
    const std::optional<Envelope> envelope = Envelope::Open(request.body, options.promisedKey);
    const auto text =
        envelope ? HTTPPacketDecoder::AESDecrypt(envelope->encryptedBody, options.promisedKey) : std::nullopt;
    const std::optional<JsonValue> body = JsonValue::Parse(text.value_or(""));
    if (!body) return {400, "This is no request of the game.\n", {}};

    JsonValue reply;
    const UserNo caller = options.userOfSession(envelope->sessionId);
    const bool isDone = caller != Everybody && CarryOut(envelope->command, caller, *body, reply);
    // A request that was understood but refused still gets status 200; the failure is in the
    // sealed reply, as err 1 with a code. Only what can't be read gets a 400.
    reply["err"] = isDone ? 0 : 1;
    if (!isDone) reply["desc"] = caller == Everybody ? Code::LostSession : Code::BadRequest;
    return {200, envelope->Seal(reply.ToText(), options.promisedKey), {}};
}

bool ChatServer::Implementation::CarryOut(const std::string& command, UserNo caller, const JsonValue& body,
                                          JsonValue& reply) {
    // True if the command is this packet's and the body fits it. A known command with an unfit
    // body matches no branch, so it ends in the same false as an unknown one.
    const auto reads = [&]<class Packet>(Packet& request) {
        return command == Packet::NAME &&
               FromJson(body, Packet::Class(), &request, {.kinds = engine::JsonKinds::TextFormsToo});
    };
    if (OnlineUserListRequest request; reads(request)) {
        reply["onlineUserList"] = JsonValue::List();
        for (const UserNo user : ListForms::ReadIdList(request.targetUserNo))
            if (IsOnline(user)) reply["onlineUserList"].Add(user);
    } else if (FriendlyMatchRequest request; reads(request)) {
        // The receiver's message names the caller as targetUserNo: on either side the field means
        // the other player. The same turn is made for accepting, denying and cancelling.
        SendTo(request.targetUserNo, ChatResNotifyFriendlyMatch{.targetUserNo = caller,
                                                                .host = request.host,
                                                                .port = request.port,
                                                                .frameID = request.frameID,
                                                                .nick = request.nick,
                                                                .avatarInfo = request.avatarInfo});
        // Nobody got the invitation in this case, so the caller is sent a denial in the absent
        // player's name. The HTTP request itself still counts as done.
        if (!IsOnline(request.targetUserNo))
            SendTo(caller, ChatResDenyFriendlyMatch{.targetUserNo = request.targetUserNo, .reason = DeniedAsBusy});
    } else if (AcceptFriendlyMatchRequest request; reads(request)) {
        SendTo(request.targetUserNo, ChatResAcceptFriendlyMatch{.targetUserNo = caller});
        reply["targetUserNo"] = request.targetUserNo;
    } else if (DenyFriendlyMatchRequest request; reads(request)) {
        SendTo(request.targetUserNo, ChatResDenyFriendlyMatch{.targetUserNo = caller, .reason = request.reason});
        reply["targetUserNo"] = request.targetUserNo;
    } else if (CancelFriendlyMatchRequest request; reads(request)) {
        SendTo(request.targetUserNo, ChatResCancelFriendlyMatch{.targetUserNo = caller});
    } else {
        return false;
    }
    return true;
}

ChatServer::ChatServer(ChatServerOptions options)
    : m_implementation(std::make_unique<Implementation>(std::move(options))) {}

// Defined here because the unique_ptr needs the complete Implementation to delete it, and the
// header only declares that class.
ChatServer::~ChatServer() = default;

// The ports are asked of the running servers, as the options may only have said AnyFreePort.
ConnectInfo ChatServer::Address() const {
    return {.serverNo = 1,
            .host = "127.0.0.1",
            .tcpPort = m_implementation->Port(),
            .httpPort = m_implementation->http.Port(),
            .serverType = ConnectInfo::ServerType::Chat};
}

void ChatServer::Announce(const Notice& notice) {
    ChatResSystemNotice message;
    for (const auto& [locale, text] : notice)
        message.localeMessage.push_back({locale, Base64String::Convert(text)});
    const std::lock_guard lock(m_implementation->mutex);
    m_implementation->SendToEach(message, [](const Player&) { return true; });
}

// Only the prefix of the command is checked: a misspelt "ChatReq..." is accepted and never
// strikes. A new fault replaces the one staged for that command, along with what was left of its
// count.
bool ChatServer::SetFault(std::string_view command, std::string_view fault, int times) {
    constexpr std::string_view Names[] = {"refuse", "maintenance", "stall", "cut", "garble"};
    if (!command.starts_with("ChatReq") || std::ranges::count(Names, fault) == 0) return false;
    const std::lock_guard lock(m_implementation->mutex);
    m_implementation->faults.insert_or_assign(std::string(command), StagedFault{std::string(fault), times});
    return true;
}

void ChatServer::ClearFaults() {
    const std::lock_guard lock(m_implementation->mutex);
    m_implementation->faults.clear();
}

} // namespace standin
