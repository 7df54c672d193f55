/// Keeps the signed-in player connected to a chat server, through which come who is online, invitations to friendly
/// matches and the operators' notices. The session runs over TCP; questions about other players go over HTTP to the
/// chat server of the player concerned.
#pragma once

#include "core/ITFBase.h"
#include "engine/objects/BoundEvent.h"
#include "net/http/ListeningComponent.h"
#include "net/packets/ChatPackets.h"
#include "records/server/ConnectInfo.h"

#include <deque>
#include <functional>
#include <unordered_set>

namespace game {

struct AcceptFriendResponse;
struct GetLoginHashResponse;
struct HttpRequestPacket;
struct OnlineUserListResponse;

class ChatTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(ChatTF, ListeningComponent)

public:
    enum class SessionState { None, Connect, Connecting, WaitLogin, WaitJoinRecommendedRoom, Doing };
    using ResultCallback = std::function<void(bool succeeded)>;

    SessionState sessionState() const { return m_currentSessionState; }
    /// -1 outside any room.
    std::int32_t roomNo() const { return m_roomNo; }

    /// Null, and an empty address, while no server is known. A request fails at once then.
    std::shared_ptr<ConnectInfo> GetTargetServer(std::int64_t usn) const;
    std::string GetTargetServerUrl(std::int64_t usn) const;
    static std::string GetTargetServerUrl(const ConnectInfo& connectInfo);

    // The callbacks run when the server has told of the room, or of a line.

    void RequestJoinRoom(std::int32_t roomNo, std::function<void()> callback = nullptr);
    void RequestChat(ChatType chatType, std::string message, std::function<void()> callback = nullptr);

    // Who is online. Only the latest question's callback runs, once all servers have answered and the last one well.

    bool IsOnlineState(std::int64_t usn) const { return m_onlineUsers.contains(usn); }
    void RequestOnlineState(std::int64_t usn, ResultCallback callback = nullptr);
    void RequestOnlineState(const std::vector<std::int64_t>& listUsn, ResultCallback callback = nullptr);

    // Friendly matches

    static constexpr std::int32_t DeniedByPlayer = 0;
    static constexpr std::int32_t DeniedAsBusy = 1;

    /// Whether the player can't be asked just now.
    bool CheckAutoDenyFriendlyMatch() const;
    /// Invites the player to the relay on which this one waits.
    void RequestFriendlyMatch(std::int64_t targetUsn, ResultCallback callback = nullptr);
    /// Withdraws the last invitation.
    void RequestCancelFriendlyMatch(ResultCallback callback = nullptr, bool hideIndicator = false);
    void RequestAcceptFriendlyMatch(std::int64_t targetUserNo, ResultCallback callback = nullptr);
    void RequestDenyFriendlyMatch(std::int64_t targetUserNo, std::int32_t reason, ResultCallback callback = nullptr,
                                  bool hideIndicator = false);
    /// For an invitation that ends without a word from the player. Nobody waits for it, and who is being refused is
    /// refused again only after that.
    void RefuseUnseen(std::int64_t inviter, std::int32_t reason);
    /// The player has been told that the friend who was waited for refuses. The relay is left right after it.
    engine::BoundEvent<> OnFriendRefused;

protected:
    void OnFrame() override;
    void OnDestroy() override;

private:
    struct Refusal {
        std::int64_t inviter;
        std::int32_t reason;
    };

    void ChangeSessionState(SessionState state);
    void SendLogin();
    engine::Routine Heartbeat();
    void PostToServerOf(std::int64_t usn, const HttpRequestPacket& request, ResultCallback callback = nullptr);
    engine::Routine RefuseInviters();

    void OnRecvLoginHash(const GetLoginHashResponse& response);
    void OnRecvLogin(const ChatResLogin& message);
    void OnRecvJoinRecommendedRoom(const ChatResJoinRecommendedRoom& message);
    void OnRecvJoinRoom(const ChatResJoinRoom& message);
    void OnRecvOnlineUser(const OnlineUserListResponse& response);
    void OnRecvNotifyOnOffline(const ChatResNotifyOnOffline& message);
    void OnRecvAcceptFriend(const AcceptFriendResponse& response);
    void OnRecvSystemNotice(const ChatResSystemNotice& message);
    void OnRecvFailed(const ChatFailed& message);
    void OnRecvNotifyFriendlyMatch(const ChatResNotifyFriendlyMatch& message);
    void OnRecvAcceptFriendlyMatch(const ChatResAcceptFriendlyMatch& message);
    void OnRecvDenyFriendlyMatch(const ChatResDenyFriendlyMatch& message);
    /// A packet without any handler would be dropped before the callbacks that wait for it.
    void OnRecvForCallbacks() {}

    RecordList<ConnectInfo> m_listConnectInfo;
    std::shared_ptr<ConnectInfo> m_currentConnectInfo;
    std::string m_loginNick;
    std::string m_loginKey; // never logged
    std::int64_t m_loginTimestamp = 0;
    SessionState m_currentSessionState = SessionState::None;
    std::int32_t m_roomNo = -1;
    engine::RoutineHandle m_heartbeat;

    std::unordered_set<std::int64_t> m_onlineUsers;
    std::vector<std::int64_t> m_usersAskedFor;
    std::unordered_set<std::int64_t> m_usersFoundOnline;
    int m_requestCount = 0; // of answers still to come
    ResultCallback m_requestCallback;

    std::int64_t m_requestFriendlyMatchUsn = 0;
    std::deque<Refusal> m_refusalsToSend; // the first is under way
    engine::RoutineHandle m_refusing;
};

} // namespace game
