#include "net/http/SessionManager.h"

#include "core/config/Config.h"
#include "core/time/TimeManager.h"
#include "core/time/TimeUtility.h"
#include "core/util/GameConfig.h"
#include "engine/content/json/RecordJson.h"
#include "net/http/HttpRequest.h"

namespace game {

namespace {

/// The "desc" of a good reply may hold its members. Any other that is no text would make the reply unreadable.
void DissolveDesc(engine::JsonValue& reply) {
    engine::JsonValue* desc = reply.Find("desc");
    if (!desc || desc->IsText()) return;
    engine::JsonValue inner = std::move(*desc);
    reply.Remove("desc");
    if (!inner.IsObject()) return;
    for (const auto& [name, value] : inner.GetMembers())
        if (name != "desc" && name != "command") reply[name] = std::move(*inner.Find(name));
}

/// All that a refusal has to say.
engine::JsonValue HeadOf(const engine::JsonValue& reply) {
    engine::JsonValue head;
    for (const char* name : {"command", "err", "desc", "now", "blockMsg"})
        if (const engine::JsonValue* value = reply.Find(name)) head[name] = *value;
    return head;
}

} // namespace

void SessionManager::Initialization() {
    Singleton::Initialization();
    HttpRequest& queue = *HttpRequest::Instance();
    queue.OnPreProcessRequestNecessaryKey = [this](engine::JsonValue& json) { OnPreProcessRequestNecessaryKey(json); };
    queue.OnPreProcessResponseValid = [this](engine::JsonValue& reply) { return OnPreProcessResponseValid(reply); };
    queue.OnHttpRequest = [this](const HttpReply& reply) { OnHttpDataReceived(reply); };
}

void SessionManager::Finalization() {
    if (HttpRequest::IsCreated()) {
        HttpRequest& queue = *HttpRequest::Instance();
        queue.OnPreProcessRequestNecessaryKey = nullptr;
        queue.OnPreProcessResponseValid = nullptr;
        queue.OnHttpRequest = nullptr;
        queue.Initialize(); // a reply that is still due would reach its caller on the title
    }
    for (ClientSessionInfo& session : m_clientSessionInfo)
        session.Disconnect();
    m_socketCallbacks.clear();
    ClearListeners();
    ClearRequestNecessaryKey();
    ClearPacketRecvTime();
    Singleton::Finalization();
}

void SessionManager::Update() {
    if (!HasListeners()) return;
    RefreshSortedInvokeMethodInfo();
    RefreshRemoveInvokeMethodInfo();
    for (ClientSessionInfo& session : m_clientSessionInfo)
        session.Update();
}

// TCP

IClientSessionInfo& SessionManager::GetClientSessionInfo(int layer) {
    SessionManager& self = Instance();
    if (layer < 0 || layer >= std::ssize(self.m_clientSessionInfo)) return self.m_emptyClientSessionInfo;
    return self.m_clientSessionInfo[static_cast<size_t>(layer)];
}

void SessionManager::AddSocketCallback(const std::string& command, std::function<void()> callback) {
    if (!command.empty() && callback) m_socketCallbacks[command].push_back(std::move(callback));
}

void SessionManager::RecursiveRecvPacket(std::string_view cmd, std::string request,
                                         const std::function<void()>& action) {
    const auto packet = std::make_shared<ProtoBufPacket>();
    packet->header.command = cmd;
    packet->body.datas = std::move(request);
    if (DispatchSocketPacket(packet) != Dispatched::ToNobody && action) action();
}

bool SessionManager::OnSocketPacket(const std::shared_ptr<const ProtoBufPacket>& packet) {
    const Dispatched dispatched = DispatchSocketPacket(packet);
    if (dispatched == Dispatched::ToNobody) return false;
    // Taken out first: a callback may wait for the next packet of the same command.
    if (const auto waiting = m_socketCallbacks.extract(packet->header.command))
        for (const std::function<void()>& callback : waiting.mapped())
            callback();
    return dispatched == Dispatched::ToAll;
}

// Posting

std::string SessionManager::defaultHttpUrl() {
    return Config::Instance().webServerURL();
}

SessionManager::RawCallback SessionManager::WithResult(ResultCallback callback) {
    if (!callback) return nullptr;
    return [callback = std::move(callback)](const HttpRequestResult& result) { callback(result.result); };
}

void SessionManager::Post(const std::string& url, const HttpRequestPacket& packet, RawCallback callback) {
    if (HttpRequest::IsCreated()) HttpRequest::Instance()->Post(url, packet, std::move(callback));
}

SessionManager::Operation SessionManager::PostAsync(const std::string& url, const HttpRequestPacket& packet,
                                                    RawCallback callback) {
    const auto answer = Answer<bool>::Make();
    Post(url, packet, [tell = answer->Receiver(), callback = std::move(callback)](const HttpRequestResult& result) {
        tell(result.result);
        if (callback) callback(result);
    });
    return answer;
}

void SessionManager::RequestHttpPost(const std::string& url, const HttpRequestPacket& packet, ResultCallback callback) {
    Post(url, packet, WithResult(std::move(callback)));
}

void SessionManager::RequestHttpPost(const HttpRequestPacket& packet, ResultCallback callback) {
    RequestHttpPost(defaultHttpUrl(), packet, std::move(callback));
}

SessionManager::Operation SessionManager::RequestHttpPostAsync(const std::string& url, const HttpRequestPacket& packet,
                                                               ResultCallback callback) {
    return PostAsync(url, packet, WithResult(std::move(callback)));
}

SessionManager::Operation SessionManager::RequestHttpPostAsync(const HttpRequestPacket& packet,
                                                               ResultCallback callback) {
    return RequestHttpPostAsync(defaultHttpUrl(), packet, std::move(callback));
}

// Cool-times

void SessionManager::RequestHttpPostWithCooltime(bool forcibly, const std::string& url, const HttpRequestPacket& packet,
                                                 RawCallback callback) {
    if (!HttpRequest::IsCreated()) return;
    if (!forcibly && !CheckPacketCooltime(packet)) {
        if (callback) callback({});
        return;
    }
    Post(url, packet,
         [this, command = packet.command, callback = std::move(callback)](const HttpRequestResult& result) {
             if (callback) callback(result);
             if (result.result) SavePacketRecvTime(command, TimeManager::Instance()->now());
         });
}

void SessionManager::RequestHttpPostWithCooltime(bool forcibly, const HttpRequestPacket& packet, RawCallback callback) {
    RequestHttpPostWithCooltime(forcibly, defaultHttpUrl(), packet, std::move(callback));
}

bool SessionManager::CheckPacketCooltime(const HttpRequestPacket& packet) const {
    const auto last = m_packetRecvTime.find(packet.command);
    if (last == m_packetRecvTime.end()) return true;
    const TimeManager& time = *TimeManager::Instance();
    switch (packet.cooltimeType) {
    case CooltimeType::OnceADay:
        return !time.IsToday(last->second);
    case CooltimeType::Time:
        return time.now() - last->second >= SundriesFunc::GetGameConfigInt("REQUEST_COOLTIME_" + packet.command);
    default:
        return true;
    }
}

// The queue's hooks

void SessionManager::AddRequestNecessaryKey(const std::string& key, engine::NullableText value, bool existOverride) {
    if (existOverride || !m_requestNecessaryKeys.contains(key)) m_requestNecessaryKeys[key] = std::move(value);
}

void SessionManager::OnPreProcessRequestNecessaryKey(engine::JsonValue& request) {
    for (const auto& [key, value] : m_requestNecessaryKeys)
        request[key] = value ? HttpRequest::ValueOfText(*value) : engine::JsonValue();
    // The server knows a retry by this number, so two requests never share one.
    const std::int64_t ticks = TimeUtility::GetLocalTicks();
    const bool isTooSoon = ticks <= m_lastRequestTicks && m_lastRequestTicks - ticks < 10'000;
    request["cKey"] = m_lastRequestTicks = isTooSoon ? m_lastRequestTicks + 1 : ticks;
}

bool SessionManager::OnPreProcessResponseValid(engine::JsonValue& reply) {
    const bool hasErr = reply.Find("err");
    if (hasErr && reply["err"].AsInt64() == 0) DissolveDesc(reply);
    // Listeners would read a missing "err" as a success.
    HttpResponsePacket header;
    const bool hasHead = hasErr && engine::FromJson(reply, header);
    if (hasHead && ReadAhead(header.command, reply)) return header.IsSuccess();
    // Whoever can't read a reply would hear nothing of it, while the others go on as if all had.
    reply = hasHead && header.IsFail() ? HeadOf(reply) : engine::JsonValue();
    return false;
}

void SessionManager::OnHttpDataReceived(const HttpReply& reply) {
    const auto header = std::static_pointer_cast<HttpResponsePacket>(reply.As(HttpResponsePacket::Class()));
    if ((!header || header->IsFail()) && !CheckHttpPacketError(header.get())) return ClearCachedHttpInvokeParam();
    // The failures that the client makes carry no time. One outside the calendar would overflow the clock's sums.
    constexpr std::int64_t endOfYear9999 = 253'402'300'799;
    if (header->now > 0 && header->now <= endOfYear9999) TimeManager::Instance()->SetServerNow(header->now);
    DispatchHttpReply(header, reply);
}

} // namespace game
