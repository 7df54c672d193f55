// A lasting connection to nobody: it opens at once, never breaks, and keeps its properties in memory.

#include "sdk/desktop/StandIns.h"
#include "sdk/kits/TCPSession.h"

namespace game::Desktop {

namespace {

// Plays a session that exists in memory alone. The session id is the whole state of the
// connection: it is open while the id isn't empty. Open and Close tell the connection listener,
// and Execute tells the execute listener what came of an action, so a connect through Execute
// reaches both, the connection listener first. Properties can be added only while the session is
// open and Close clears them, so a closed session has none.
class LastingConnection {
public:
    /// What the native calls answer.
    static constexpr std::int32_t Accepted = 0, Refused = -1;

    bool IsOpen() const { return !m_sessionId.empty(); }

    std::int32_t Open() {
        // A second Open keeps the session and its id, and the listener hears nothing.
        if (IsOpen()) return Refused;
        m_sessionId = RandomText(16);
        Reply(connectionHandler, Success(), Keys({{"ResponseType", "onConnected"}, {"sessionID", m_sessionId}}));
        return Accepted;
    }

    bool Close() {
        if (!IsOpen()) return false;
        m_sessionId.clear();
        m_properties.clear();
        Reply(connectionHandler, Success(), Keys({{"ResponseType", "onDisconnected"}}));
        return true;
    }

    std::int32_t Execute(std::int32_t action, const std::string& arguments) {
        // A text that can't be parsed is treated as an empty value, so actions that need no
        // arguments still work.
        engine::JsonValue data = engine::JsonValue::Parse(arguments).value_or(engine::JsonValue());
        const engine::JsonValue::Items given = data[ZanthorS::TCPSession::PROPERTY_LIST].GetItems();
        switch (action) {
        case Action::CONNECT:
            // The result is dropped on purpose: connecting while open is answered with the state
            // of the session that is there.
            Open();
            return TellState();
        case Action::DISCONNECT:
            Close();
            return TellState();
        case Action::GET_CONNECT_STATE:
            return TellState();
        case Action::SET_PROPERTIES:
            if (!IsOpen()) return Refused;
            // Entries with the same keys go first, so that a property is replaced and not doubled.
            // With a=1 and b=2 kept, setting a=3 leaves b=2, a=3 and a count of 2.
            RemoveProperties(given);
            m_properties.insert(m_properties.end(), given.begin(), given.end());
            return TellProperties(Response::SET_PROPERTIES);
        case Action::REMOVE_PROPERTIES:
            RemoveProperties(given);
            return TellProperties(Response::REMOVED_PROPERTIES);
        case Action::GET_PROPERTIES:
            return TellProperties(Response::GET_PROPERTIES);
        default:
            // An unknown action is refused by the return value alone, without a message to the
            // listener.
            return Refused;
        }
    }

    // 0 stands for no listener, here and in the calls that set and remove one.
    std::int32_t connectionHandler = 0;
    std::int32_t executeHandler = 0;

private:
    using Action = ZanthorS::TCPSession::Action;
    using Response = ZanthorS::TCPSession::Response;

    void RemoveProperties(const engine::JsonValue::Items& named) {
        const auto keyOf = [](const engine::JsonValue& property) { return ZanthorS::TCPSessionProperty(property).Key; };
        // Only the keys are compared, so a property is removed whatever value is named with it.
        std::erase_if(m_properties,
                      [&](const auto& kept) { return std::ranges::count(named, keyOf(kept), keyOf) > 0; });
    }

    // The result is the same each time, so that Execute can return it straight away.
    std::int32_t Tell(std::int32_t response, const engine::JsonValue& dictionary) const {
        Reply(executeHandler, Success(), Keys({{"responseType", response}, {"responseDictionary", dictionary}}));
        return Accepted;
    }
    std::int32_t TellState() const {
        return IsOpen() ? Tell(Response::CONNECTED, Keys({{"sessionID", m_sessionId}}))
                        : Tell(Response::DISCONNECTED, Keys({}));
    }
    std::int32_t TellProperties(std::int32_t response) const {
        return Tell(response, Keys({{"propertyCount", m_properties.size()},
                                    {ZanthorS::TCPSession::PROPERTY_LIST, engine::JsonValue::List(m_properties)}}));
    }

    std::string m_sessionId;
    engine::JsonValue::Items m_properties;
};

} // namespace

void AddTCPSession(NativeRegistry& natives) {
    // All the calls below share this one connection, and the lambdas' copies of the pointer keep
    // it alive.
    const auto connection = std::make_shared<LastingConnection>();
    // The pointer to a member lets one lambda serve both listeners. Setting 0 removes the listener
    // and answers false.
    const auto listen = [connection](std::int32_t LastingConnection::* listener) {
        return [=](std::int32_t handlerNum) { return (*connection.*listener = handlerNum) != 0; };
    };
    const auto stopListening = [connection](std::int32_t LastingConnection::* listener) {
        // The number passed in isn't compared: whichever listener is set goes, and the answer
        // tells whether there was one.
        return [=](std::int32_t handlerNum) { return std::exchange(*connection.*listener, 0) != 0; };
    };
    natives.Class(NativeNames::Kit("TCPSession"))
        .Static("ztg_tcpsession_setTCPSessionListener", listen(&LastingConnection::connectionHandler))
        .Static("ztg_tcpsession_removeTCPSessionListener", stopListening(&LastingConnection::connectionHandler))
        .Static("ztg_tcpsession_setTCPSessionExecuteListener", listen(&LastingConnection::executeHandler))
        .Static("ztg_tcpsession_removeTCPSessionExecuteListener", stopListening(&LastingConnection::executeHandler))
        .Static("ztg_tcpsession_connectWithUserData",
                [connection](const NativeText& userData) { return connection->Open(); })
        .Static("ztg_tcpsession_disconnect", [connection] { return connection->Close(); })
        .Static("ztg_tcpsession_isConnected", [connection] { return connection->IsOpen(); })
        .Static("ztg_tcpsession_execute", [connection](std::int32_t action, const std::string& arguments) {
            return connection->Execute(action, arguments);
        });
}

} // namespace game::Desktop
