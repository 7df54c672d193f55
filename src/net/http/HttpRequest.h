/// Sends commands to the game server, one after the other, and tries again what fails or is answered with rubbish: at
/// once, then a few times at an interval, then as often as the player wants. Game code posts through SessionManager.
///
/// Every request ends in one callback, with the reply or a failure, but for those that are dropped: by Initialize, and
/// behind one that the player gives up.
#pragma once

#include "core/ComponentEx.h"
#include "core/ComponentSingleton.h"
#include "core/scene/CurrentScene.h"
#include "engine/content/json/JsonValue.h"
#include "net/http/HttpPackets.h"
#include "net/http/HttpReply.h"

#include <deque>
#include <functional>
#include <optional>

namespace game {

struct HttpRequestData {
    std::string url;
    std::string command;
    engine::JsonValue jsonDatas;
    std::function<void(const HttpRequestResult&)> callback;
    bool hideIndicator = false;
    bool doNotRetry = false;
    int key = 0; ///< counts the requests of the process
    CurrentScene scene = {};
};

class HttpRequest : public ComponentEx, public ComponentSingleton<HttpRequest> {
    ENGINE_CLASS(HttpRequest, ComponentEx)

public:
    using Callback = std::function<void(const HttpRequestResult&)>;
    /// The name under which it asks for the network signal and the loading indicator.
    static constexpr const char* INDICATOR_KEY = "RequestHttp";

    std::function<void(engine::JsonValue& request)> OnPreProcessRequestNecessaryKey;
    /// Says whether a reply tells of success, and may rewrite it. One that can't be read becomes null.
    std::function<bool(engine::JsonValue& reply)> OnPreProcessResponseValid;
    /// Hears every reply before the request's callback does.
    std::function<void(const HttpReply&)> OnHttpRequest;

    /// Gives up the request that is under way and those that wait. Nobody is called back.
    void Initialize();

    void Post(const std::string& url, const HttpRequestPacket& packet, Callback callback = nullptr);
    /// For a command without a class. Texts that are numbers travel as numbers, null as an empty text.
    void Post(const std::string& url, const std::string& commandHeader, Callback callback,
              const engine::JsonValue::Members& paramKeyValues);
    void AddToRequestQueue(HttpRequestData request);

    /// The requests that haven't started; while the component is disabled, none starts.
    std::deque<HttpRequestData>& packetQueue() { return m_packetQueue; }
    int requestRoutineCount() const { return m_requestRoutine.IsRunning() ? 1 : 0; }
    /// The player gave a request up and none has got through since: failures aren't asked about.
    bool lostConnect() const { return m_lostConnect; }

    /// For those who hear a reply: the scene in which it was asked for. At any other time the present one.
    static CurrentScene SceneOfReply() { return s_sceneOfReply.value_or(CurrentScene()); }

    /// Ends a request with the text that the server answered.
    void Receive(const HttpRequestData& request, std::string_view replyText);

    /// Puts the client's end off while a request is under way; tells whether it did.
    static bool CheckForDelayedQuit();
    /// The reply that stands for a failure of the client's own.
    static engine::JsonValue CreateDummyResponse(const std::string& command, const std::string& desc);
    /// A number where the text is one and would be written the same way again; "0012" stays a text.
    static engine::JsonValue ValueOfText(const std::string& text);

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    class Attempt;

    engine::Routine RequestRoutine(HttpRequestData request);
    engine::Routine AskPlayer(std::string command, int status);
    void Fail(const HttpRequestData& request, const char* code);
    void Accept(const HttpRequestData& request, engine::JsonValue reply);
    void SendCallback(const HttpRequestData& request, const HttpRequestResult& result);

    static inline std::optional<CurrentScene> s_sceneOfReply;

    std::deque<HttpRequestData> m_packetQueue;
    engine::RoutineHandle m_requestRoutine;
    int m_keyOfRequestRoutine = 0;
    bool m_lostConnect = false;
    bool m_quitsWhenDone = false;
};

} // namespace game
