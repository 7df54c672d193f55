/*
 * Pairs players and carries each match through a Room, from joining over loading and playing to
 * its end. Take sorts packets: logins first, then by whether the sender is in the lobby, where two
 * players are brought together, or in a room, where commands are passed on. Work on accounts and
 * results goes to the game server through AskGame. Withdraw takes a player out of queue,
 * invitation and room, and runs before a new place is given. SendFrame sends at once, or leaves
 * the frame to a second thread, the postman, while there is a delay.
 */
#include "sample/servers/relay/RelayServer.h"

#include "engine/base/Log.h"
#include "records/server/PvpRecords.h"
#include "sample/servers/PlayerLines.h"
#include "sample/servers/game/rules/LiveMatches.h"

#include <condition_variable>
#include <deque>
#include <thread>

namespace standin {

using namespace game;
using Clock = std::chrono::steady_clock;

namespace {

/// A client waits for the other's loading without end, so the relay has to call a match off.
constexpr std::chrono::minutes LongestLoading{3};

struct Room;

// One connection and who is on it. Rooms hold plain pointers to it, so Withdraw has to run before
// it goes away.
struct Player {
    std::shared_ptr<engine::TcpConnection> connection;
    FrameParser parser;
    UserNo userNo = Everybody; ///< until the login

    // At most one of these.
    std::optional<Clock::time_point> seeksSince = {};
    UserNo invited = Everybody;
    std::shared_ptr<Room> room = {};

    bool hasLoaded = false;
};

// Owned jointly by its players through Player::room and freed when the last one lets go. Its own
// pointers to them own nothing, so there is no cycle.
struct Room {
    // The order matters: the code compares with Playing, so that in Over commands are still passed
    // on and results still given.
    enum class Phase { Joined, Loading, Playing, Over };

    std::vector<Player*> players; ///< the owner first
    std::vector<stRoomUserInfo> users;
    stRoomInfo info;
    LiveMatchKind kind{};
    Phase phase = Phase::Joined;
    std::int64_t gameKey = 0;
    bool isDrawn = false;
    Clock::time_point openedAt = Clock::now();
};

// A frame held back by the delay. It doesn't keep its connection alive: if that has gone when the
// frame falls due, the frame is dropped.
struct LateFrame {
    Clock::time_point due;
    std::weak_ptr<engine::TcpConnection> connection;
    std::string bytes;
};

/// Nothing else gets from one player to the other: a client takes every other message for the relay's own word.
bool IsUnitCommand(std::string_view command) {
    return command.starts_with("Cmd") || command == "OnDamage" || command == "OnAbility" || command == "ChangeTarget";
}

} // namespace

class RelayServer::Implementation final : public PlayerLines<Player> {
public:
    explicit Implementation(RelayServerOptions given) : m_options(std::move(given)) {
        Listen(m_options.port, m_options.xorKey);
        m_postman = std::thread([this] { DeliverLateFrames(); }); // not before: a port that is taken ends it here
    }

    ~Implementation() {
        // On an empty queue the postman sleeps without a time limit, so it has to be woken to see
        // that the server stops. The join lets it end before the queue that it uses goes.
        HangUp();
        m_frameQueued.notify_one();
        m_postman.join();
    }

    std::chrono::milliseconds delay{};

private:
    void SendFrame(Player& player, std::string_view command, std::string_view bytes);
    template <class Message>
    void Send(Player& player, const Message& message) {
        SendFrame(player, Message::Class().name, ProtoBuf::Encode(message));
    }
    template <class Message>
    void Send(const Room& room, const Message& message) {
        for (Player* player : room.players)
            Send(*player, message);
    }
    /// The reason is the id of a text in the client.
    void Fail(Player& player, const std::string& command, ResultEnum result) {
        Send(player,
             Failed{.ret = result, .command = command, .reason = "E" + std::to_string(static_cast<int>(result))});
    }
    void DeliverLateFrames();
    /// False when the game server hasn't done it.
    bool AskGame(const std::function<void(Call&)>& work) const;

    bool Take(Player& player, const ProtoBufPacket& packet) override;
    void Leave(Player& player) override { Withdraw(player); }
    void TakeInLobby(Player& player, const ProtoBufPacket& packet);
    void TakeInRoom(Player& player, const ProtoBufPacket& packet);

    void LogIn(Player& player, const ReqLogin& request);
    void OpenRoom(Player& owner, Player& guest, LiveMatchKind kind);
    void StartGame(Room& room);
    void EndGame(Player& player, std::int32_t claimed);
    void CallOffOverdueMatch(Player& player);
    void Withdraw(Player& player);

    const RelayServerOptions m_options;
    std::int32_t m_lastRoomNumber = 0;
    std::deque<LateFrame> m_lateFrames;
    std::condition_variable m_frameQueued;
    std::thread m_postman;
};

// Sending

void RelayServer::Implementation::SendFrame(Player& player, std::string_view command, std::string_view bytes) {
    if (!player.connection) return;
    std::string frame = MakeFrame(command, bytes, m_options.xorKey);
    // Sends at once only when no older frame waits, or a cut in the delay would let new frames
    // overtake. If one is due at 500 ms and the delay drops to 0 at 400 ms, a new frame is due at
    // 400 but stays behind it until 500.
    if (delay == delay.zero() && m_lateFrames.empty()) {
        player.connection->Send(std::move(frame));
        return;
    }
    m_lateFrames.push_back({Clock::now() + delay, player.connection, std::move(frame)});
    m_frameQueued.notify_one();
}

// Runs on the postman's thread. It holds the mutex except while it waits, and looks at everything
// afresh after that, so waking without cause does no harm.
void RelayServer::Implementation::DeliverLateFrames() {
    std::unique_lock lock(mutex);
    while (!IsStopping()) {
        if (m_lateFrames.empty()) {
            m_frameQueued.wait(lock);
        } else if (const Clock::time_point due = m_lateFrames.front().due; Clock::now() < due) {
            m_frameQueued.wait_until(lock, due);
        } else {
            if (const auto connection = m_lateFrames.front().connection.lock())
                connection->Send(std::move(m_lateFrames.front().bytes));
            m_lateFrames.pop_front();
        }
    }
}

// The work itself sets isDone, as askGame may return without having run it. A Refusal is an
// ordinary no and isn't logged; other exceptions are.
bool RelayServer::Implementation::AskGame(const std::function<void(Call&)>& work) const {
    bool isDone = false;
    try {
        m_options.askGame([&](Call& call) {
            work(call);
            isDone = true;
        });
    } catch (const Refusal&) {
        return false;
    } catch (const std::exception& error) {
        engine::Log::Exception(error, "the relay");
        return false;
    }
    return isDone;
}

// Receiving

bool RelayServer::Implementation::Take(Player& player, const ProtoBufPacket& packet) {
    const std::string& command = packet.header.command;
    if (!player.connection) return false;
    if (command == "ReqLogin") {
        const auto request = ProtoBuf::Decode<ReqLogin>(packet.body.datas);
        if (!request) return false;
        LogIn(player, *request);
    } else if (player.userNo == Everybody) {
        Fail(player, command, ResultEnum::NOT_AUTHENTICATION_USER);
    } else if (command == "ReqPing") {
        // Pings are answered in the lobby and in a room alike, and serve as the clock: nothing
        // else looks whether a loading has taken too long.
        Send(player, ResPong());
        CallOffOverdueMatch(player);
    } else if (player.room) {
        TakeInRoom(player, packet);
    } else {
        TakeInLobby(player, packet);
    }
    return true;
}

void RelayServer::Implementation::LogIn(Player& player, const ReqLogin& request) {
    // Comes before the number is cleared, as Withdraw finds the player's entry in the room by it.
    Withdraw(player);
    // Stays so if the key is refused. It also keeps the loop below from taking this very
    // connection for an older one when the same user logs in again.
    player.userNo = Everybody;
    const bool isKnown = AskGame([&](Call& call) { Require(call.world.IsLoginKey(request.userNo, request.key)); });
    if (!isKnown) return Send(player, ResLogin{.ret = ResultEnum::REQ_LOGIN_FAILED});
    for (Player& older : players)
        if (older.userNo == request.userNo) {
            // Again before the number is cleared. After that, the older connection's commands fail
            // until it logs in anew.
            Withdraw(older);
            Fail(older, "ReqLogin", ResultEnum::DUPLICATION_LOGIN);
            older.userNo = Everybody;
        }
    player.userNo = request.userNo;
    Send(player, ResLogin());
}

void RelayServer::Implementation::TakeInLobby(Player& player, const ProtoBufPacket& packet) {
    const std::string& command = packet.header.command;
    if (command == "ReqQuickMatch") {
        // First, so that a player who asks twice isn't found as the seeker and paired with
        // themself.
        Withdraw(player);
        Send(player, ResQuickMatch());
        // There is at most one seeker, as a second is paired here rather than queued. The one who
        // waited becomes the owner.
        const auto seeker = std::ranges::find_if(players, [](const Player& one) { return one.seeksSince.has_value(); });
        if (seeker != players.end()) return OpenRoom(*seeker, player, LiveMatchKind::Quick);
        player.seeksSince = Clock::now();
    } else if (command == "ReqFriendlyMatch") {
        const auto request = ProtoBuf::Decode<ReqFriendlyMatch>(packet.body.datas);
        if (!request || request->targetUserNo == Everybody || request->targetUserNo == player.userNo)
            return Fail(player, command, ResultEnum::FAILED_INVALID_USER_NUMBER);
        Withdraw(player);
        // Just a note with the inviter, replaced by the next invitation. Nothing is sent to the
        // other player here; an acceptance looks for this note.
        player.invited = request->targetUserNo;
        Send(player, ResFriendlyMatch());
    } else if (command == "ReqAcceptFriendlyMatch") {
        const auto request = ProtoBuf::Decode<ReqAcceptFriendlyMatch>(packet.body.datas);
        const auto inviter = std::ranges::find_if(players, [&](const Player& one) {
            return request && one.userNo == request->targetUserNo && one.invited == player.userNo;
        });
        if (inviter == players.end()) return Fail(player, command, ResultEnum::FAILED_NOT_EXISTS_FRIENDLY_MATCH);
        OpenRoom(*inviter, player, LiveMatchKind::Friendly);
    }
}

// A room

void RelayServer::Implementation::OpenRoom(Player& owner, Player& guest, LiveMatchKind kind) {
    const auto room = std::make_shared<Room>();
    room->players = {&owner, &guest};
    room->info.roomNumber = ++m_lastRoomNumber;
    room->info.roomOwnerUserNo = owner.userNo;
    room->kind = kind;
    const bool isDescribed = AskGame([&](Call& call) {
        room->users = {DescribeRoomUser(call, owner.userNo, 0), DescribeRoomUser(call, guest.userNo, 1)};
    });
    for (Player* player : room->players) {
        // Ends the waiting and the invitations of both. If the description failed, they stay in
        // the lobby and have to ask again.
        Withdraw(*player);
        if (!isDescribed) Fail(*player, "ResJoinRoom", ResultEnum::REQ_MATCH_FAILED);
        if (isDescribed) player->room = room;
    }
    if (isDescribed) Send(*room, ResJoinRoom{.roomInfo = room->info, .roomUsers = room->users});
}

void RelayServer::Implementation::TakeInRoom(Player& player, const ProtoBufPacket& packet) {
    using enum Room::Phase;
    Room& room = *player.room;
    const std::string& command = packet.header.command;
    // A unit command goes to the other player alone, a trigger event to the sender as well. The
    // body is passed on undecoded. Before Playing both kinds are dropped.
    if (IsUnitCommand(command) || command == "OnTriggerEvent") {
        for (Player* receiver : room.players)
            if (room.phase >= Playing && (receiver != &player || !IsUnitCommand(command)))
                SendFrame(*receiver, command, packet.body.datas);
    } else if (command == "ReqStartGame" && room.phase == Joined) {
        if (&player != room.players.front()) return Fail(player, command, ResultEnum::FAILED_NOT_ROOM_MASTER);
        StartGame(room);
    } else if (command == "ReqLoadingObjectList" && room.phase == Loading) {
        // Reporting twice does no harm. The last of the players to report starts the battle for
        // all.
        player.hasLoaded = true;
        if (!std::ranges::all_of(room.players, &Player::hasLoaded)) return;
        room.phase = Playing;
        Send(room, ResAllLoadingComplete());
    } else if (command == "ReqGameOver" && room.phase >= Playing) {
        // A claim that can't be decoded counts as a defeat. The second player asks when the phase
        // is Over already, hence the check for at least Playing.
        const auto request = ProtoBuf::Decode<ReqGameOver>(packet.body.datas);
        EndGame(player, request ? request->finished : PVPUserInfo::RESULT_LOSE);
    }
}

void RelayServer::Implementation::StartGame(Room& room) {
    ResStartGame start;
    // On failure the phase stays Joined, so the owner, who alone is told, can ask again. Both
    // users are there, since a room that one leaves in this phase is dissolved.
    if (!AskGame(
            [&](Call& call) { start = BeginLiveMatch(call, room.users[0].userNo, room.users[1].userNo, room.kind); }))
        return Fail(*room.players.front(), "ReqStartGame", ResultEnum::REQ_MATCH_FAILED);
    room.phase = Room::Phase::Loading;
    room.gameKey = start.gameKey;
    // Only the stage is taken from the game server's room info; the room's own number and owner go
    // out with it.
    room.info.stageID = start.roomInfo.stageID;
    start.roomInfo = room.info;
    Send(room, start);
}

/// Only the one who asks is answered: the answer makes a client leave, and unasked it would never fetch its result.
void RelayServer::Implementation::EndGame(Player& player, std::int32_t claimed) {
    Room& room = *player.room;
    UserNo winner = Everybody;
    AskGame([&](Call& call) { winner = SettleLiveMatch(call, player.userNo, room.gameKey, claimed); });
    room.phase = Room::Phase::Over;
    room.isDrawn = winner == Everybody;
    Send(player, ResGameOver{.winUserNo = winner});
}

void RelayServer::Implementation::CallOffOverdueMatch(Player& player) {
    const Room* room = player.room.get();
    // Counts from the opening, not from the start of loading: a room opened at 12:00 is left alone
    // until 12:03, then the next ping of either player ends it.
    if (!room || room->phase >= Room::Phase::Playing || Clock::now() < room->openedAt + LongestLoading) return;
    // Withdraw tells the other player but not this one, who is told here. It may also free the
    // room, so that isn't used afterwards.
    Withdraw(player);
    Fail(player, "ReqLoadingObjectList", ResultEnum::FAILED_LEAVE_ROOM_BEFORE_LOADING_DONE);
}

/// Takes the player out of the queue, an invitation or a room. There is no way back into a room.
void RelayServer::Implementation::Withdraw(Player& player) {
    player.seeksSince.reset();
    player.invited = Everybody;
    player.hasLoaded = false;
    // This share keeps the room alive to the end of the function, though the players let go of it.
    const std::shared_ptr<Room> room = std::exchange(player.room, nullptr);
    if (!room) return;
    std::erase(room->players, &player);
    std::erase_if(room->users, [&](const stRoomUserInfo& user) { return user.userNo == player.userNo; });

    if (room->phase < Room::Phase::Playing) {
        // The others go back to the lobby. Their hasLoaded may stay set until OpenRoom clears it
        // through Withdraw.
        for (Player* other : std::exchange(room->players, {})) {
            other->room = nullptr;
            Fail(*other, "ReqLoadingObjectList", ResultEnum::FAILED_LEAVE_ROOM_BEFORE_LOADING_DONE);
        }
    } else if (!room->isDrawn) {
        // The leaver's units fall on the other side, which after a draw would look like a win.
        Send(*room, ResUserLeaveRoom{.roomInfo = room->info, .roomUsers = room->users});
    }
}

RelayServer::RelayServer(RelayServerOptions options)
    : m_implementation(std::make_unique<Implementation>(std::move(options))) {}

RelayServer::~RelayServer() = default;

ConnectInfo RelayServer::Address() const {
    return {.serverNo = 1,
            .host = "127.0.0.1",
            .tcpPort = m_implementation->Port(),
            .serverType = ConnectInfo::ServerType::Relay};
}

void RelayServer::SetDelay(std::chrono::milliseconds delay) {
    const std::lock_guard lock(m_implementation->mutex);
    m_implementation->delay = delay;
}

bool RelayServer::IsDelayed() const {
    const std::lock_guard lock(m_implementation->mutex);
    return m_implementation->delay.count() > 0;
}

RelayServer::Outlook RelayServer::OutlookOf(UserNo user) const {
    const std::lock_guard lock(m_implementation->mutex);
    Outlook outlook;
    // The user's own search isn't reported as a wait. As at most one player seeks, no waits need
    // comparing; 59.9 seconds give 59.
    for (const Player& player : m_implementation->players) {
        if (player.userNo == user)
            outlook.isInRoom = player.room != nullptr;
        else if (player.invited == user)
            outlook.isInvited = true;
        else if (player.seeksSince)
            outlook.longestWait = std::chrono::duration_cast<std::chrono::seconds>(Clock::now() - *player.seeksSince);
    }
    return outlook;
}

} // namespace standin
