/// The players of a server who come over TCP, each on a line of their own. Their packets are taken one after the other.
#pragma once

#include "engine/platform/Tcp.h"
#include "net/tcp/TcpFrames.h"

#include <algorithm>
#include <list>
#include <mutex>
#include <optional>

namespace standin {

/// `Player` begins with the `connection` and the `parser` of its frames.
template <class Player>
class PlayerLines {
public:
    std::uint16_t Port() const { return m_listener->Port(); }

    std::mutex mutex; ///< held by whoever uses the players, also during `Take` and `Leave`
    std::list<Player> players;

protected:
    ~PlayerLines() = default;

    /// Players may come at once, so a derived class has made its members by then. Raises an Error for a port that is
    /// taken.
    void Listen(int port, const std::string& xorKey) {
        m_listener.emplace(port, [this, xorKey](auto line) { return Accept(std::move(line), xorKey); });
    }
    /// The first that it does in its destructor. No event comes after it.
    void HangUp() {
        {
            const std::lock_guard lock(mutex);
            m_isStopping = true;
            for (Player& player : players)
                player.connection.reset();
        }
        m_listener.reset(); // waits for the events that had begun
    }
    bool IsStopping() const { return m_isStopping; }

    /// False for what ends the connection.
    virtual bool Take(Player& player, const game::ProtoBufPacket& packet) = 0;
    /// The player is among the others for the last time.
    virtual void Leave(Player& player) = 0;

private:
    engine::TcpEvents Accept(std::unique_ptr<engine::TcpConnection> line, const std::string& xorKey) {
        const std::lock_guard lock(mutex);
        if (m_isStopping) return {};
        const auto player = players.insert(players.end(), {std::move(line), game::FrameParser(xorKey)});
        return {.received =
                    [this, player](std::string_view bytes) {
                        const std::lock_guard lock(mutex);
                        return Receive(*player, bytes);
                    },
                .closed =
                    [this, player] {
                        const std::lock_guard lock(mutex);
                        Leave(*player);
                        players.erase(player);
                    }};
    }

    bool Receive(Player& player, std::string_view bytes) {
        std::vector<game::ProtoBufPacket> packets;
        return player.parser.Parse(bytes, packets) &&
               std::ranges::all_of(packets, [&](const auto& packet) { return Take(player, packet); });
    }

    bool m_isStopping = false;
    std::optional<engine::TcpListener> m_listener;
};

} // namespace standin
