/// A client on its way into the sample's live match. The test says what the relay would; the socket is real.
#pragma once

#include "battle/pvp/RelayControlTF.h"
#include "core/config/Config.h"
#include "net/http/SessionManager.h"
#include "net/login/NetworkFrame.h"
#include "net/tcp/TcpFrames.h"
#include "state/Holder.h"
#include "tests/battle/WholeBattleFixture.h"

#include <list>
#include <mutex>

namespace game {

/// Notes what its clients send, and passes each one's commands for units on to the others.
class PlainRelay {
public:
    ~PlainRelay() {
        DropClients();
        m_listener.reset();
    }

    int Port() const { return m_listener->Port(); }
    std::vector<ProtoBufPacket> TakeHeard() {
        const std::scoped_lock lock(m_mutex);
        return std::exchange(m_heard, {});
    }
    void SendBytes(const std::string& bytes) {
        const std::scoped_lock lock(m_mutex);
        for (const Seat& seat : m_seats)
            if (seat.connection) seat.connection->Send(bytes);
    }
    void DropClients() {
        const std::scoped_lock lock(m_mutex);
        for (Seat& seat : m_seats)
            seat.connection.reset();
    }

    std::atomic<std::size_t> bytesHeard = 0;

private:
    struct Seat {
        std::unique_ptr<engine::TcpConnection> connection;
        FrameParser parser;
    };

    engine::TcpEvents Accept(std::unique_ptr<engine::TcpConnection> connection) {
        const std::scoped_lock lock(m_mutex);
        Seat& seat = m_seats.emplace_back(Seat{std::move(connection), FrameParser(m_key)});
        return {.received = [this, &seat](std::string_view bytes) { return Receive(seat, bytes); }};
    }
    bool Receive(Seat& from, std::string_view bytes) {
        const std::scoped_lock lock(m_mutex);
        bytesHeard += bytes.size();
        std::vector<ProtoBufPacket> packets;
        from.parser.Parse(bytes, packets);
        for (const ProtoBufPacket& packet : packets) {
            m_heard.push_back(packet);
            for (const Seat& to : m_seats)
                if (&to != &from && to.connection && !packet.header.command.starts_with("Req"))
                    to.connection->Send(MakeFrame(packet.header.command, packet.body.datas, m_key));
        }
        return true;
    }

    const std::string m_key = MainFrameSettings::DefaultXorKeyString;
    std::mutex m_mutex;
    std::list<Seat> m_seats;
    std::vector<ProtoBufPacket> m_heard;
    std::optional<engine::TcpListener> m_listener{std::in_place, 0, std::bind_front(&PlainRelay::Accept, this)};
};

class LiveMatchFixture : public WholeBattleFixture {
protected:
    using State = RelayControlTF::SessionState;
    static constexpr std::int32_t LiveStage = 9010201;
    static constexpr std::int64_t PeerNo = 8;

    // The fixture has no NetworkFrame, which would serve the sockets once a frame.

    LiveMatchFixture() {
        m_player.afterFrame = [] { SessionManager::Instance().Update(); };
    }
    void Steps(int count = 1) {
        for (; count > 0; --count) {
            SessionManager::Instance().Update();
            WholeBattleFixture::Steps();
        }
    }

    static RelayControlTF& Control() { return Holder<RelayControlTF>(); }
    static IClientSessionInfo& Session() {
        return SessionManager::GetClientSessionInfo(NetworkFrame::relaySocketLayer);
    }
    template <class Message>
    static void Hear(const Message& message) {
        SessionManager::Instance().RecursiveRecvPacket(Message::Class().name, ProtoBuf::Encode(message));
    }

    /// With the characters of the fixture's medals, under the same numbers.
    static stRoomUserInfo RoomUser(std::int64_t userNo, std::int32_t team) {
        stRoomUserInfo user;
        user.userNo = userNo;
        user.team = team;
        for (std::int32_t slot = 1; slot <= BattleDeckTF::deckCount; ++slot)
            user.medals.push_back({.slot = slot,
                                   .medalNo = slot,
                                   .fennikID = 1000 + slot,
                                   .rank = QZMedal::Search({UserNo, slot})->curRank(),
                                   .lv = 5,
                                   .skills = engine::Format("{0}01.{0}11.{0}21", 1000 + slot)});
        return user;
    }

    void SeekMatch(int port) {
        m_server.Deliver("SyncPVPEnterLobby",
                         R"({"syncPvpServer": {"host": "127.0.0.1", "tcpPort": )" + std::to_string(port) + "}}");
        Control().Connect(RelayControlTF::MatchType::QuickMatch);
        WaitUntil([] { return Control().sessionState() == State::Login; });
        Hear(ResLogin());
        Hear(ResQuickMatch());
    }
    static void StartGame(std::vector<stRoomUserInfo> users, std::int32_t stageID = LiveStage) {
        Hear(ResJoinRoom{.roomInfo = {}, .roomUsers = std::move(users)});
        ResStartGame start;
        start.roomInfo.stageID = stageID;
        Hear(start);
    }
    /// Up to where it waits for the peer's loading.
    void LoadMatch(int port, std::int32_t ownTeam) {
        SeekMatch(port);
        StartGame({RoomUser(UserNo, ownTeam), RoomUser(PeerNo, 1 - ownTeam)});
        WaitUntil([] { return Control().sessionState() == State::WaitLoadingComplete; });
    }

    static Actor UnitOf(std::int32_t team, std::int32_t slot) {
        return QZActor::SearchByShort(BattleDeckTF::GetShortUniqueID(slot, team));
    }
};

} // namespace game
