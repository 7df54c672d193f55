/// Sends commands to the game server, one after the other, and tries again what fails. Game code posts through
/// SessionManager.
#pragma once

#include "core/ComponentEx.h"
#include "core/ComponentSingleton.h"
#include "engine/content/JsonValue.h"
#include "net/http/HttpPackets.h"
#include "net/http/HttpReply.h"

#include <deque>
#include <functional>

namespace game {

struct HttpRequestData {
    std::string url;
    std::string command;
    engine::JsonValue jsonDatas;
    std::function<void(const HttpRequestResult&)> callback;
    bool hideIndicator = false;
    bool doNotRetry = false;
    int key = 0; ///< counts the requests of the process
};

class HttpRequest : public ComponentEx, public ComponentSingleton<HttpRequest> {
    ENGINE_CLASS(HttpRequest, ComponentEx)

public:
    using Callback = std::function<void(const HttpRequestResult&)>;

    std::function<void(engine::JsonValue& request)> OnPreProcessRequestNecessaryKey;
    /// Says whether a reply tells of success, and may rewrite it.
    std::function<bool(engine::JsonValue& reply)> OnPreProcessResponseValid;
    /// Hears every reply before the request's callback does.
    std::function<void(const HttpReply&)> OnHttpRequest;

    /// Gives up the request that is under way and those that wait. Nobody is called back.
    void Initialize() { m_packetQueue.clear(); }

    void Post(const std::string& url, const HttpRequestPacket& packet, Callback callback = nullptr);

    /// The requests that haven't started; while the component is disabled, none starts.
    std::deque<HttpRequestData>& packetQueue() { return m_packetQueue; }
    /// Ends a request with the text that the server answered.
    void Receive(const HttpRequestData& request, std::string_view replyText);

    /// A number where the text is one and would be written the same way again; "0012" stays a text.
    static engine::JsonValue ValueOfText(const std::string& text);

private:
    std::deque<HttpRequestData> m_packetQueue;
    int m_keyOfRequestRoutine = 0;
};

} // namespace game
