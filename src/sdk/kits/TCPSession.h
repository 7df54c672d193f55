/// A lasting connection that the SDK holds. Its answers come to the callbacks of two single objects:
///
///     TCPSession::TCPSessionExecuteDelegate::GetInstance().Received = [](int response, const auto& dic) { ... };
///     TCPSession::Execute(TCPSession::Action::CONNECT, TCPSession::Dictionary{{TCPSession::WORLD_ID, "1"}});
#pragma once

#include "sdk/core/Result.h"
#include "sdk/kits/TCPSessionProperty.h"

#include <functional>
#include <map>

namespace game::ZanthorS {

class TCPSession {
public:
    static constexpr const char* WORLD_ID = "worldID";
    static constexpr const char* CHARACTER_ID = "characterID";
    static constexpr const char* PROPERTY_LIST = "propertyList";

    struct Action {
        enum : std::int32_t {
            Connect = 1,
            CONNECT = 1,
            DISCONNECT = 4,
            GET_CONNECT_STATE = 5,
            SET_PROPERTIES = 6,
            REMOVE_PROPERTIES = 7,
            GET_PROPERTIES = 8,
        };
    };
    struct Response {
        enum : std::int32_t {
            CONNECTED = 1,
            DISCONNECTED = 2,
            RECONNECT = 3,
            SET_PROPERTIES = 6,
            REMOVED_PROPERTIES = 7,
            GET_PROPERTIES = 8,
            START_MAINTENANCE = 9,
            END_MAINTENANCE = 10,
        };
    };

    using Properties = std::vector<TCPSessionProperty>;
    using Dictionary = std::map<std::string, std::variant<std::string, std::int32_t, Result, Properties>>;

    using ConnectedDelegate = std::function<void(const engine::NullableText& sessionID)>;
    using DisconnectedDelegate = std::function<void()>;
    using ReconnectDelegate = std::function<void(std::int32_t cause)>;
    using ReceivedDelegate = std::function<void(std::int32_t response, const Dictionary& dic)>;

    /// Hears what becomes of the connection.
    class TCPSessionDelegate {
    public:
        static TCPSessionDelegate& GetInstance();

        void ResponseConnected(const engine::NullableText& sessionID) const;
        void ResponseDisconnected() const;
        void ResponseReconnected(std::int32_t cause) const;

        ConnectedDelegate Connected;
        DisconnectedDelegate Disconnected;
        ReconnectDelegate Reconnected;
    };

    /// Hears the answers to `Execute`, and of maintenance.
    class TCPSessionExecuteDelegate {
    public:
        static TCPSessionExecuteDelegate& GetInstance();

        void ReceivedExecute(std::int32_t response, const Dictionary& dictionary) const;

        ReceivedDelegate Received;
    };

    /// Registers each of the two listeners with the native side, once in a process.
    class TCPSessionDelegateManager {
    public:
        static TCPSessionDelegateManager& GetInstance();

        void setTCPSessionDelegate();
        void setTCPSessionExecuteDelegate();

    private:
        bool isSetTCPSessionDelegate = false;
        bool isSetTCPSessionExecuteDelegate = false;
    };

    /// `userData` is an object, or null for none. What the answered numbers mean is the native side's affair.
    static std::int32_t ConnectWithUserData(const engine::JsonValue& userData);
    static bool Disconnect();
    static bool IsConnected();
    /// Of the dictionary only the texts under WORLD_ID and CHARACTER_ID and the list under PROPERTY_LIST are passed on.
    static std::int32_t Execute(std::int32_t action, const std::optional<Dictionary>& dictionary);
};

} // namespace game::ZanthorS
