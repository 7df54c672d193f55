#include "net/chat/ChatTF.h"

#include "battle/pvp/RelayControlTF.h"
#include "core/util/Answer.h"
#include "core/util/GameConfig.h"
#include "engine/base/NumberFormat.h"
#include "engine/objects/Scenes.h"
#include "net/http/SessionManager.h"
#include "net/login/NetworkFrame.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/FriendPackets.h"
#include "net/packets/PvpPackets.h"
#include "records/server/ListForms.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "state/FriendsInfoTF.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/stages/StageTF.h"
#include "tables/localize/LocalizationManager.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/notices/NoticeInspectionPopup.h"
#include "ui/framework/notices/ToastUI.h"

#include <ranges>

namespace game {

// clang-format off
CLASS_TABLE(ChatTF,
    METHOD(OnRecvLoginHash), PROTOCOL_METHOD("GetLoginHash", First),
    METHOD(OnRecvLogin), PROTOCOL_METHOD("ChatResLogin", First),
    METHOD(OnRecvJoinRecommendedRoom), PROTOCOL_METHOD("ChatResJoinRecommendedRoom", First),
    METHOD(OnRecvJoinRoom), PROTOCOL_METHOD("ChatResJoinRoom", First),
    METHOD(OnRecvOnlineUser), PROTOCOL_METHOD("httpChatReqOnlineUser", First),
    METHOD(OnRecvNotifyOnOffline), PROTOCOL_METHOD("ChatResNotifyOnOffline", First),
    METHOD(OnRecvAcceptFriend), PROTOCOL_METHOD("AcceptFriend", Last),
    METHOD(OnRecvSystemNotice), PROTOCOL_METHOD("ChatResSystemNotice", First),
    METHOD(OnRecvFailed), PROTOCOL_METHOD("ChatFailed", First),
    METHOD(OnRecvNotifyFriendlyMatch), PROTOCOL_METHOD("ChatResNotifyFriendlyMatch", First),
    METHOD(OnRecvAcceptFriendlyMatch), PROTOCOL_METHOD("ChatResAcceptFriendlyMatch", First),
    METHOD(OnRecvDenyFriendlyMatch), PROTOCOL_METHOD("ChatResDenyFriendlyMatch", First),
    METHOD(OnRecvForCallbacks), PROTOCOL_METHOD("Chat", First),
        PROTOCOL_METHOD("ChatResFriendlyMatch", First),
        PROTOCOL_METHOD("ChatResCancelFriendlyMatch", Last),
        PROTOCOL_METHOD("httpChatReqCancelFriendlyMatch", First))
// clang-format on

namespace {

constexpr float HeartbeatSeconds = 10.0f;
constexpr float SecondsBetweenReconnects = 5.0f;

IClientSessionInfo& ChatSession() {
    return SessionManager::GetClientSessionInfo(NetworkFrame::chatSocketLayer);
}

void StopReconnecting() {
    ChatSession().EnableReconnect(false, 5, SecondsBetweenReconnects);
}

/// A question that nobody waits for is asked once: a chat server that is down would hold up the game's own requests,
/// and then lead the player to the title.
OnlineUserListRequest WhoIsOnline(std::string users, bool isAwaited) {
    OnlineUserListRequest request;
    request.targetUserNo = std::move(users);
    request.doNotRetry = !isAwaited;
    return request;
}

} // namespace

// The session

void ChatTF::OnFrame() {
    using enum SessionState;
    ListeningComponent::OnFrame();
    IClientSessionInfo& session = ChatSession();
    if (m_currentSessionState == None || m_currentSessionState == Connecting) {
        if (session.GetSessionState() == eSessionState::Connected) ChangeSessionState(WaitLogin);
        if (session.GetSessionState() == eSessionState::Closed) ChangeSessionState(None);
    }
    if (m_currentSessionState >= WaitLogin && !session.IsConnected())
        ChangeSessionState(session.IsEnableReconnect() ? Connecting : None);
}

void ChatTF::OnDestroy() {
    ListeningComponent::OnDestroy();
    StopReconnecting();
    ChangeSessionState(SessionState::None);
    // In that state already, the session may be in the middle of a reconnect.
    ChatSession().Disconnect();
}

void ChatTF::ChangeSessionState(SessionState state) {
    if (std::exchange(m_currentSessionState, state) == state) return;
    switch (state) {
    case SessionState::None:
        m_heartbeat.Stop();
        doUpdate = false;
        m_roomNo = -1;
        ChatSession().Disconnect();
        break;
    case SessionState::Connect:
        doUpdate = true;
        if (!ChatSession().IsConnected()) ChatSession().Disconnect(); // it may still be trying another login's server
        ChatSession().Connect(m_currentConnectInfo->host, m_currentConnectInfo->tcpPort);
        ChangeSessionState(SessionState::Connecting);
        break;
    case SessionState::WaitLogin:
        SendLogin();
        break;
    case SessionState::WaitJoinRecommendedRoom:
        ChatSession().SendPacket(ChatReqJoinRecommendedRoom());
        m_heartbeat.Stop();
        m_heartbeat = StartRoutine(Heartbeat());
        break;
    case SessionState::Connecting:
    case SessionState::Doing:
        break;
    }
}

void ChatTF::SendLogin() {
    ChatSession().SendPacket(ChatReqLogin{.userNo = UserInfoTF::usn,
                                          .nick = Base64String::Convert(m_loginNick),
                                          .key = m_loginKey,
                                          .timestamp = m_loginTimestamp,
                                          .pid = Plugins::zanthorS().clientID()});
}

engine::Routine ChatTF::Heartbeat() {
    while (m_currentSessionState >= SessionState::WaitLogin) {
        co_await engine::WaitRealSeconds(HeartbeatSeconds);
        ChatSession().SendPacket(ChatReqPing());
    }
}

void ChatTF::OnRecvLoginHash(const GetLoginHashResponse& response) {
    if (response.IsFail()) return;
    m_loginNick = response.nick.Get();
    m_loginKey = response.loginKey;
    m_loginTimestamp = response.loginTimestamp;
    m_listConnectInfo = response.chatServerList;
    m_currentConnectInfo = GetTargetServer(UserInfoTF::usn);
    if (!m_currentConnectInfo) return;
    ChangeSessionState(SessionState::Connect);
    ChatSession().EnableReconnect(true, std::numeric_limits<std::int32_t>::max(), SecondsBetweenReconnects);
}

void ChatTF::OnRecvLogin(const ChatResLogin&) {
    ChangeSessionState(SessionState::WaitJoinRecommendedRoom);
    const engine::Ref<FriendsInfoTF> friends = FindHolder<FriendsInfoTF>();
    const auto askWhoIsOnline = [self = engine::Ref(this), friends](bool succeeded) {
        if (succeeded && self && friends) self->RequestOnlineState(friends->GetAllFriendsUsn(FriendType::MyFriend));
    };
    friends->ReqeustFriendList(askWhoIsOnline, true);
}

void ChatTF::OnRecvFailed(const ChatFailed& message) {
    using enum ChatResultEnum;
    const bool endsSession =
        message.ret == DUPLICATION_LOGIN || message.ret == MAINTENANCE || message.ret == NEED_TO_RESTART;
    Action onOK;
    if (endsSession) {
        UI::Manager::ReadyReset();
        onOK = [] { UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal); };
    }
    MessageBox::ShowError(message.command, engine::EnumText(message.ret), message.reason, std::move(onOK),
                          {.outlivesScenes = endsSession});
    StopReconnecting(); // the first attempts after a login may still be under way
    ChatSession().Disconnect();
}

void ChatTF::OnRecvSystemNotice(const ChatResSystemNotice& message) {
    const std::vector<ChatLocaleMessage>& texts = message.localeMessage;
    if (texts.empty()) return;
    auto chosen = std::ranges::find(texts, LocalizationManager::Instance().currentLocalizeInfo().locale().server(),
                                    &ChatLocaleMessage::locale);
    if (chosen == texts.end()) chosen = std::ranges::find(texts, "en-us", &ChatLocaleMessage::locale);
    if (chosen == texts.end()) chosen = texts.begin();
    if (const auto text = Base64String::Decode(chosen->message)) NoticeInspectionPopup::Open(text->Get());
}

// Rooms

void ChatTF::RequestJoinRoom(std::int32_t roomNo, std::function<void()> callback) {
    ChatSession().SendPacket(ChatReqJoinRoom{.roomNo = roomNo}, {"ChatResJoinRoom", std::move(callback)});
}

void ChatTF::RequestChat(ChatType chatType, std::string message, std::function<void()> callback) {
    ChatSession().SendPacket(ChatReqChat{.type = chatType, .message = std::move(message)},
                             {"Chat", std::move(callback)});
}

void ChatTF::OnRecvJoinRecommendedRoom(const ChatResJoinRecommendedRoom& message) {
    OnRecvJoinRoom({.roomNo = message.roomNo});
}

void ChatTF::OnRecvJoinRoom(const ChatResJoinRoom& message) {
    m_roomNo = message.roomNo;
    ChangeSessionState(SessionState::Doing);
}

// The servers of other players

std::shared_ptr<ConnectInfo> ChatTF::GetTargetServer(std::int64_t usn) const {
    if (m_listConnectInfo.empty()) return nullptr;
    return m_listConnectInfo[static_cast<std::uint64_t>(usn) % m_listConnectInfo.size()];
}

std::string ChatTF::GetTargetServerUrl(std::int64_t usn) const {
    const std::shared_ptr<ConnectInfo> server = GetTargetServer(usn);
    return server ? GetTargetServerUrl(*server) : "";
}

std::string ChatTF::GetTargetServerUrl(const ConnectInfo& connectInfo) {
    return engine::Format("http://{0}:{1}/ZT/RQ/chat", connectInfo.host, connectInfo.httpPort);
}

void ChatTF::PostToServerOf(std::int64_t usn, const HttpRequestPacket& request, ResultCallback callback) {
    if (GetTargetServer(usn))
        SessionManager::Instance().RequestHttpPost(GetTargetServerUrl(usn), request, std::move(callback));
    else if (callback)
        callback(false);
}

// Who is online

void ChatTF::RequestOnlineState(std::int64_t usn, ResultCallback callback) {
    const OnlineUserListRequest request = WhoIsOnline(std::to_string(usn), static_cast<bool>(callback));
    if (!GetTargetServer(usn)) return PostToServerOf(usn, request, std::move(callback));
    m_usersAskedFor.push_back(usn);
    PostToServerOf(usn, request);
    m_requestCallback = std::move(callback);
    ++m_requestCount;
}

void ChatTF::RequestOnlineState(const std::vector<std::int64_t>& listUsn, ResultCallback callback) {
    if (listUsn.empty()) return;
    if (m_listConnectInfo.empty()) return RequestOnlineState(listUsn.front(), std::move(callback));
    engine::OrderedMap<const ConnectInfo*, std::vector<std::int64_t>> byServer;
    for (const std::int64_t usn : listUsn)
        byServer[GetTargetServer(usn).get()].push_back(usn);
    m_usersAskedFor.insert(m_usersAskedFor.end(), listUsn.begin(), listUsn.end());
    m_requestCount = static_cast<int>(byServer.size());
    m_requestCallback = std::move(callback);
    for (const auto& [server, users] : byServer)
        PostToServerOf(users.front(), WhoIsOnline(ListForms::IdList(users), static_cast<bool>(m_requestCallback)));
}

void ChatTF::OnRecvOnlineUser(const OnlineUserListResponse& response) {
    m_requestCount = std::max(m_requestCount - 1, 0);
    m_usersFoundOnline.insert(response.onlineUserList.begin(), response.onlineUserList.end());
    if (m_requestCount > 0) return;
    const auto asked = std::exchange(m_usersAskedFor, {});
    const auto online = std::exchange(m_usersFoundOnline, {});
    if (response.IsFail()) return; // what was known of them holds
    for (const std::int64_t usn : asked)
        OnRecvNotifyOnOffline({.isOnline = online.contains(usn), .targetUserNo = usn});
    if (const ResultCallback callback = std::exchange(m_requestCallback, nullptr)) callback(true);
}

void ChatTF::OnRecvNotifyOnOffline(const ChatResNotifyOnOffline& message) {
    if (message.isOnline == 1)
        m_onlineUsers.insert(message.targetUserNo);
    else
        m_onlineUsers.erase(message.targetUserNo);
}

void ChatTF::OnRecvAcceptFriend(const AcceptFriendResponse& response) {
    if (response.IsSuccess() && response.addFriend) RequestOnlineState(response.addFriend->userNo);
}

// Friendly matches

bool ChatTF::CheckAutoDenyFriendlyMatch() const {
    const engine::Ref<StageTF> stages = FindHolder<StageTF>();
    return !ToastUI::CheckValidState() || !stages ||
           !stages->IsAreaUnlocked(SundriesFunc::GetGameConfigInt("R_PVP_AREA_ID")) ||
           engine::Scenes::Active().Name() == "GachaScene";
}

void ChatTF::RequestFriendlyMatch(std::int64_t targetUsn, ResultCallback callback) {
    const UserInfoTF& user = Holder<UserInfoTF>();
    FriendlyMatchRequest request;
    const ConnectInfo& relay = Holder<RelayControlTF>().connectInfo;
    request.host = relay.host;
    request.port = relay.tcpPort;
    request.targetUserNo = targetUsn;
    request.nick = user.userName();
    request.avatarInfo = user.userPartsData().ToString();
    request.frameID = user.userThumbnailFrameID();
    PostToServerOf(targetUsn, request, std::move(callback));
    m_requestFriendlyMatchUsn = targetUsn;
}

void ChatTF::RequestCancelFriendlyMatch(ResultCallback callback, bool hideIndicator) {
    CancelFriendlyMatchRequest request;
    request.targetUserNo = m_requestFriendlyMatchUsn;
    request.hideIndicator = request.doNotRetry = hideIndicator; // nobody waits for it then
    PostToServerOf(m_requestFriendlyMatchUsn, request, std::move(callback));
}

void ChatTF::RequestAcceptFriendlyMatch(std::int64_t targetUserNo, ResultCallback callback) {
    AcceptFriendlyMatchRequest request;
    request.targetUserNo = targetUserNo;
    PostToServerOf(targetUserNo, request, std::move(callback));
}

void ChatTF::RequestDenyFriendlyMatch(std::int64_t targetUserNo, std::int32_t reason, ResultCallback callback,
                                      bool hideIndicator) {
    if (targetUserNo == 0) return;
    DenyFriendlyMatchRequest request;
    request.targetUserNo = targetUserNo;
    request.reason = reason;
    request.hideIndicator = request.doNotRetry = hideIndicator; // what the player doesn't see, nobody waits for
    PostToServerOf(targetUserNo, request, std::move(callback));
}

void ChatTF::OnRecvNotifyFriendlyMatch(const ChatResNotifyFriendlyMatch& message) {
    if (CheckAutoDenyFriendlyMatch()) RefuseUnseen(message.targetUserNo, DeniedAsBusy);
}

void ChatTF::RefuseUnseen(std::int64_t inviter, std::int32_t reason) {
    // The first is under way, and ends only the invitation that it was for. One more will do for all later ones.
    const auto waiting = m_refusalsToSend | std::views::drop(1);
    if (std::ranges::count(waiting, inviter, &Refusal::inviter) > 0) return;
    m_refusalsToSend.push_back({inviter, reason});
    if (!m_refusing.IsRunning()) m_refusing = StartRoutine(RefuseInviters());
}

/// One at a time: the game's own requests, such as a battle's end, share the queue, and would wait behind them all
/// while the chat server is slow.
engine::Routine ChatTF::RefuseInviters() {
    for (; !m_refusalsToSend.empty(); m_refusalsToSend.pop_front()) {
        const auto reply = Answer<bool>::Make();
        const auto [inviter, reason] = m_refusalsToSend.front();
        RequestDenyFriendlyMatch(inviter, reason, reply->Is(true), true);
        co_await reply;
    }
}

// Anybody can send these two, at any time: only the answer of the friend who is waited for counts.

void ChatTF::OnRecvAcceptFriendlyMatch(const ChatResAcceptFriendlyMatch& message) {
    if (!Holder<RelayControlTF>().IsWaitingForFriend(message.targetUserNo)) return;
    if (const auto waiting = SundriesFunc::FindUIView("PVPFriendshipMatchingPopup")) waiting->Close();
}

void ChatTF::OnRecvDenyFriendlyMatch(const ChatResDenyFriendlyMatch& message) {
    RelayControlTF& relay = Holder<RelayControlTF>();
    if (!relay.IsWaitingForFriend(message.targetUserNo)) return;
    const char* why =
        message.reason == DeniedAsBusy ? "PVP_FB_MATCHING_MSG_GUIDE_FAIL" : "PVP_FB_MATCHING_MSG_REQ_CANCEL";
    MessageBox::Refuse(StringMng::Get("PVP_FB_REQUEST_POPUP_TITLE"), StringMng::Get(why));
    OnFriendRefused.Call();
    relay.Disconnect();
}

} // namespace game
