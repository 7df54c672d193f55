/// Sends the game's commands to the server and hands the replies to those who listen.
///
///     SessionManager::Instance().RequestHttpPost<SellItemResponse>(request, [](bool result, const auto& response) {});
///
/// Listeners hear a reply before the request's callback does. A callback may outlive its object: it keeps a Ref, never
/// `this`. While there is no HttpRequest, nothing is posted and nobody is called back. The forms without an address
/// post to the game server.
#pragma once

#include "core/Singleton.h"
#include "core/util/Answer.h"
#include "engine/base/NullableText.h"
#include "engine/base/OrderedMap.h"
#include "net/http/HttpPackets.h"
#include "net/http/ListenerRegistry.h"
#include "net/tcp/ClientSessionInfo.h"
#include "net/tcp/ServerVoices.h"

#include <functional>

namespace game {

class SessionManager : public Singleton<SessionManager>, public ListenerRegistry {
public:
    using ResultCallback = std::function<void(bool result)>;
    /// After a failure the reply holds its `err` and `desc`.
    template <class T>
    using ResponseCallback = std::function<void(bool result, const T& response)>;
    using RawCallback = std::function<void(const HttpRequestResult&)>;
    using Operation = std::shared_ptr<Answer<bool>>;

    void Initialization() override;
    void Finalization() override;
    /// Once a frame, by the NetworkFrame.
    void Update();

    static std::string defaultHttpUrl();

    /// Shows the player what a failed reply means, and leads on from there. It gets null for a reply without a readable
    /// head. Its answer tells whether the listeners hear the reply.
    using ErrorCheck = bool (*)(const HttpResponsePacket* response);
    /// The screens have it (ServerErrors), and the client registers it here before its first request.
    static void SetErrorCheck(ErrorCheck check) { s_errorCheck = check; }
    static bool CheckHttpPacketError(const HttpResponsePacket* response) { return s_errorCheck(response); }

    void RequestHttpPost(const std::string& url, const HttpRequestPacket& packet, ResultCallback callback = nullptr);
    void RequestHttpPost(const HttpRequestPacket& packet, ResultCallback callback = nullptr);
    template <class T>
    void RequestHttpPost(const std::string& url, const HttpRequestPacket& packet, ResponseCallback<T> callback) {
        Post(url, packet, WithResponse<T>(packet, std::move(callback)));
    }
    template <class T>
    void RequestHttpPost(const HttpRequestPacket& packet, ResponseCallback<T> callback) {
        RequestHttpPost<T>(defaultHttpUrl(), packet, std::move(callback));
    }

    // These post at once. `co_await` gives the result when the callback has run, and none for a request that was
    // dropped, as by a return to the title.

    Operation RequestHttpPostAsync(const std::string& url, const HttpRequestPacket& packet,
                                   ResultCallback callback = nullptr);
    Operation RequestHttpPostAsync(const HttpRequestPacket& packet, ResultCallback callback = nullptr);
    template <class T>
    Operation RequestHttpPostAsync(const std::string& url, const HttpRequestPacket& packet,
                                   ResponseCallback<T> callback) {
        return PostAsync(url, packet, WithResponse<T>(packet, std::move(callback)));
    }
    template <class T>
    Operation RequestHttpPostAsync(const HttpRequestPacket& packet, ResponseCallback<T> callback) {
        return RequestHttpPostAsync<T>(defaultHttpUrl(), packet, std::move(callback));
    }

    /// Within the packet's cool-time nothing is sent, unless `forcibly`: the callback hears at once of a failure
    /// without a reply.
    void RequestHttpPostWithCooltime(bool forcibly, const std::string& url, const HttpRequestPacket& packet,
                                     RawCallback callback = nullptr);
    void RequestHttpPostWithCooltime(bool forcibly, const HttpRequestPacket& packet, RawCallback callback = nullptr);
    bool CheckPacketCooltime(const HttpRequestPacket& packet) const;
    void SavePacketRecvTime(const std::string& command, std::int64_t now) { m_packetRecvTime[command] = now; }
    void ClearPacketRecvTime() { m_packetRecvTime.clear(); }

    /// A member that every later request carries.
    void AddRequestNecessaryKey(const std::string& key, engine::NullableText value, bool existOverride);
    void ClearRequestNecessaryKey() { m_requestNecessaryKeys.clear(); }

    /// Takes a recorded reply as if it had just come from the server.
    void RecursiveRecvHttpPacket(std::string_view json) { OnHttpDataReceived(HttpReply::Parse(json)); }

    // TCP

    /// The chat's or the relay's, by the layers of NetworkFrame. Any other number has one that refuses everything.
    static IClientSessionInfo& GetClientSessionInfo(int layer);
    /// Runs once, after the handlers of the next packet of that command.
    void AddSocketCallback(const std::string& command, std::function<void()> callback);
    /// Hands a packet to its handlers without any network, and then runs the action; neither if it has none.
    void RecursiveRecvPacket(std::string_view cmd, std::string request, const std::function<void()>& action = nullptr);

private:
    friend Singleton;
    friend ClientSessionInfo;
    SessionManager() = default;

    static RawCallback WithResult(ResultCallback callback);
    template <class T>
    RawCallback WithResponse(const HttpRequestPacket& packet, ResponseCallback<T> callback) {
        if (!callback) return nullptr;
        NoteReader(packet.command, T::Class());
        return [callback = std::move(callback)](const HttpRequestResult& result) {
            if (const auto response = std::static_pointer_cast<const T>(result.response.As(T::Class())))
                return callback(result.result, *response);
            T unreadable;
            unreadable.err = -1;
            unreadable.desc = ClientError::Unreadable;
            callback(false, unreadable);
        };
    }
    void Post(const std::string& url, const HttpRequestPacket& packet, RawCallback callback);
    Operation PostAsync(const std::string& url, const HttpRequestPacket& packet, RawCallback callback);

    void OnPreProcessRequestNecessaryKey(engine::JsonValue& request);
    bool OnPreProcessResponseValid(engine::JsonValue& reply);
    void OnHttpDataReceived(const HttpReply& reply);
    /// False when the packets behind it must wait for the next frame.
    bool OnSocketPacket(const std::shared_ptr<const ProtoBufPacket>& packet);

    static inline ErrorCheck s_errorCheck = [](const HttpResponsePacket* response) { return response != nullptr; };

    /// One for each layer of NetworkFrame.
    std::array<ClientSessionInfo, 2> m_clientSessionInfo{ClientSessionInfo(IsSaidByChat),
                                                         ClientSessionInfo(IsSaidByRelay)};
    IClientSessionInfo m_emptyClientSessionInfo;
    std::unordered_map<std::string, std::vector<std::function<void()>>> m_socketCallbacks;

    engine::OrderedMap<std::string, engine::NullableText> m_requestNecessaryKeys;
    std::unordered_map<std::string, std::int64_t> m_packetRecvTime;
    std::int64_t m_lastRequestTicks = 0;
};

} // namespace game
