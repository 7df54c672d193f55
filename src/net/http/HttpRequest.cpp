#include "net/http/HttpRequest.h"

#include "core/config/Config.h"
#include "core/log/Debug.h"
#include "core/util/Answer.h"
#include "engine/base/Saturate.h"
#include "engine/content/json/RecordJson.h"
#include "engine/platform/Http.h"
#include "net/http/NetworkSignalManager.h"
#include "net/http/PacketCodec.h"
#include "net/http/UriMapper.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

CLASS_TABLE(HttpRequest)

namespace {

/// Shows the player, for as long as it lives, that a request is under way.
class BusySigns {
public:
    explicit BusySigns(const HttpRequestData& request)
        : m_signal(UI::Manager::networkSignalManager()),
          m_indicator(request.hideIndicator ? "" : HttpRequest::INDICATOR_KEY) {
        if (m_signal) m_signal->ShowNetworkSignal(HttpRequest::INDICATOR_KEY);
        m_indicator.Begin();
    }
    ~BusySigns() {
        if (m_signal) m_signal->HideNetworkSignal(HttpRequest::INDICATOR_KEY);
    }

private:
    engine::Ref<NetworkSignalManager> m_signal;
    LoadingIndicatorHold m_indicator;
};

engine::JsonValue ParameterValue(const engine::JsonValue& value) {
    if (value.IsNull()) return "";
    if (value.IsText()) return HttpRequest::ValueOfText(*value.AsText());
    if (!value.IsList()) return value;
    engine::JsonValue list = engine::JsonValue::List();
    for (const engine::JsonValue& item : value.GetItems())
        list.Add(ParameterValue(item));
    return list;
}

std::optional<engine::JsonValue> ReadReply(std::string_view text) {
    std::optional<engine::JsonValue> json = engine::JsonValue::Parse(text, nullptr, HttpReply::MostMemory);
    return json && json->IsObject() ? std::move(json) : std::nullopt;
}

std::string GetRetryMessage(int status) {
    const std::string message = StringMng::Get("SERVER_CONNECT_FAIL");
    return Debug::isDebugBuild() && status != 0 ? engine::Format("{0}\nHTTP {1}", message, status) : message;
}

} // namespace

/// One post of a request's bytes. Dropping it closes the connection.
class HttpRequest::Attempt final : public engine::AsyncOperation {
public:
    Attempt(const HttpRequestData& request, const std::string& url, const std::string& bytes)
        : m_signs(std::in_place, request),
          m_http(engine::HttpRequest::Create(engine::HttpMethod::Post, url.empty() ? "http://127.0.0.1/" : url)) {
        const float seconds = Config::Instance().GetWebServerTimeout(request.command);
        m_http->SetHeader("Content-Type", "multipart/form-data");
        m_http->SetConnectTimeout(std::chrono::seconds(5));
        m_http->SetTimeout(std::chrono::milliseconds(engine::ToInt64(seconds * 1000.0f)));
        m_http->SetConnection(engine::HttpConnection::ClosedAfterwards);
        m_http->SetLargestBody(HTTPPacketDecoder::LargestReply);
        m_http->SetBody(bytes);
        m_http->Send();
    }
    ~Attempt() override { m_http->Dispose(); }

    bool keepWaiting() override {
        if (!m_http->IsDone()) return true;
        m_signs.reset();
        return false;
    }

    bool IsAnswered() const { return m_http->IsSuccess(); }
    /// None without an answer, and for one that can't be read.
    std::optional<engine::JsonValue> Reply(const HTTPPacketEncoder& encoder) const {
        if (!IsAnswered()) return std::nullopt;
        return ReadReply(HTTPPacketDecoder::DecodePacket(encoder, m_http->Response()->body).value_or(""));
    }
    /// 0 without an answer.
    int Status() const { return m_http->Response() ? m_http->Response()->status : 0; }

private:
    std::optional<BusySigns> m_signs;
    std::shared_ptr<engine::HttpRequest> m_http;
};

void HttpRequest::OnCreate() {
    ComponentEx::OnCreate();
    engine::Engine::SetQuitRequestHandler([] { return !CheckForDelayedQuit(); });
}

void HttpRequest::Initialize() {
    std::exchange(m_requestRoutine, {}).Stop();
    m_packetQueue.clear();
}

bool HttpRequest::CheckForDelayedQuit() {
    if (!IsCreated() || Instance()->requestRoutineCount() == 0) return false;
    Instance()->m_quitsWhenDone = true;
    return true;
}

// Queueing

engine::JsonValue HttpRequest::ValueOfText(const std::string& text) {
    std::optional<engine::JsonValue> number = engine::JsonValue::Parse(text);
    return number && number->NumberText() == text ? std::move(*number) : engine::JsonValue(text);
}

void HttpRequest::Post(const std::string& url, const HttpRequestPacket& packet, Callback callback) {
    engine::JsonValue json =
        engine::ToJson(packet.PacketClass(), &packet, {.absentText = engine::JsonAbsentText::Empty});
    if (OnPreProcessRequestNecessaryKey) OnPreProcessRequestNecessaryKey(json);
    AddToRequestQueue(
        {url, packet.command, std::move(json), std::move(callback), packet.hideIndicator, packet.doNotRetry});
}

void HttpRequest::Post(const std::string& url, const std::string& commandHeader, Callback callback,
                       const engine::JsonValue::Members& paramKeyValues) {
    engine::JsonValue json;
    json["command"] = commandHeader;
    for (const auto& [key, value] : paramKeyValues)
        json[key] = ParameterValue(value);
    if (OnPreProcessRequestNecessaryKey) OnPreProcessRequestNecessaryKey(json);
    AddToRequestQueue({url, commandHeader, std::move(json), std::move(callback)});
}

void HttpRequest::AddToRequestQueue(HttpRequestData request) {
    request.key = m_keyOfRequestRoutine++;
    m_packetQueue.push_back(std::move(request));
}

// Sending

void HttpRequest::OnFrame() {
    if (m_requestRoutine.IsRunning()) return;
    if (std::exchange(m_quitsWhenDone, false)) return engine::Engine::Quit();
    if (m_packetQueue.empty()) return;
    HttpRequestData request = std::move(m_packetQueue.front());
    m_packetQueue.pop_front();
    m_requestRoutine = StartRoutine(RequestRoutine(std::move(request)));
}

engine::Routine HttpRequest::RequestRoutine(HttpRequestData request) {
    co_await engine::EndOfFrame();
    const HTTPPacketEncoder encoder(request.command);
    const std::optional<std::string> bytes = encoder.EncodePacket(request.jsonDatas);
    if (!bytes) {
        engine::Log::Warning(request.command + " can't be sent: it is too long, or there is no key for it");
        co_return Fail(request, ClientError::GivenUp);
    }
    const std::string url = UriMapper::Instance().GetUri(request.url, request.command);
    Plugins::zanthorS().LeaveBreadcrumb("[HTTP][REQ] " + request.command);

    for (int retryCount = 0;; ++retryCount) {
        const auto attempt = std::make_shared<Attempt>(request, url, *bytes);
        co_await attempt;
        // The server may have carried out what it has answered with rubbish. It knows the same bytes for a retry.
        if (std::optional<engine::JsonValue> reply = attempt->Reply(encoder)) {
            m_lostConnect = false;
            co_return Accept(request, std::move(*reply));
        }
        if (request.doNotRetry) break;
        if (retryCount == 0) continue;
        if (m_quitsWhenDone) break; // who leaves doesn't wait for a server that gives no answer
        if (!m_lostConnect && retryCount > Config::Instance().webServerRetryCount())
            co_await AskPlayer(request.command, attempt->Status());
        if (m_lostConnect || m_quitsWhenDone) break;

        // By the real clock, since a paused game goes on retrying.
        const BusySigns signs(request);
        co_await engine::WaitRealSeconds(static_cast<float>(Config::Instance().webServerRetryLatency()));
    }
    Fail(request, ClientError::GivenUp);
}

engine::Routine HttpRequest::AskPlayer(std::string command, int status) {
    const auto retries = Answer<bool>::Make();
    MessageBox::ShowSelection(
        StringMng::Get("ERROR_TITLE"), GetRetryMessage(status), "", retries->Is(true), "", retries->Is(false),
        {.helpString = "CommandHeader : " + command, .isTopAlert = true, .isRefusal = true, .isUnasked = true});
    while (retries->keepWaiting() && !m_quitsWhenDone)
        co_await engine::NextFrame();
    if (retries->Result().value_or(true)) co_return; // so does a box that was swept away
    m_lostConnect = true;
    m_packetQueue.clear();
}

// The end of a request

engine::JsonValue HttpRequest::CreateDummyResponse(const std::string& command, const std::string& desc) {
    engine::JsonValue reply;
    reply["command"] = command;
    reply["err"] = -1;
    reply["desc"] = desc;
    return reply;
}

void HttpRequest::Fail(const HttpRequestData& request, const char* code) {
    if (request.doNotRetry) code = ClientError::NotRetried; // whatever has failed, the player isn't told
    SendCallback(request, {false, HttpReply(CreateDummyResponse(request.command, code))});
}

void HttpRequest::Receive(const HttpRequestData& request, std::string_view replyText) {
    if (std::optional<engine::JsonValue> reply = ReadReply(replyText))
        Accept(request, std::move(*reply));
    else
        Fail(request, ClientError::Unreadable);
}

void HttpRequest::Accept(const HttpRequestData& request, engine::JsonValue reply) {
    reply["command"] = request.command;
    const bool isValid = !OnPreProcessResponseValid || OnPreProcessResponseValid(reply);
    if (reply.IsNull()) return Fail(request, ClientError::Unreadable);
    SendCallback(request, {isValid, HttpReply(std::move(reply))});
}

void HttpRequest::SendCallback(const HttpRequestData& request, const HttpRequestResult& result) {
    struct Handing {
        explicit Handing(const CurrentScene& scene) { s_sceneOfReply = scene; }
        ~Handing() { s_sceneOfReply.reset(); }
    } const handing(request.scene);
    // A copy, since a listener may take the hook away.
    if (const auto hook = OnHttpRequest) hook(result.response);
    if (request.callback) request.callback(result);
    result.response.Keep({}); // a listener holds its last reply, such as the login, for long
}

} // namespace game
