// The session with the relay. The room and its decks are in RelayRoom.cpp.

#include "battle/pvp/RelayControlTF.h"

#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleFrame.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/flow/BattleStart.h"
#include "battle/pvp/ReplayControlTF.h"
#include "core/config/Config.h"
#include "engine/base/TextCase.h"
#include "net/chat/ChatTF.h"
#include "net/http/SessionManager.h"
#include "net/login/NetworkFrame.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/ChatPackets.h"
#include "net/packets/DeckSlotsOf.h"
#include "net/packets/PvpPackets.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/DeckTF.h"
#include "state/pvp/PvPStageTF.h"
#include "state/shop/ShopTF.h"
#include "tables/localize/StringMng.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/notices/ToastManager.h"

#include <cerrno>

namespace game {

ENUM_TABLE(RelaySessionState, MEMBER(None), MEMBER(Connecting), MEMBER(Login), MEMBER(PostLogin), MEMBER(WaitMatching),
           MEMBER(BeginMatching), MEMBER(WaitLoadingComplete), MEMBER(Doing), MEMBER(WaitFinish), MEMBER(Finish))

// clang-format off
CLASS_TABLE(RelayControlTF,
    METHOD(OnRecvLoginHash), PROTOCOL_METHOD("GetLoginHash", First),
    METHOD(OnReceiveSyncPVPEnterLobby), PROTOCOL_METHOD("SyncPVPEnterLobby", First),
    METHOD(OnRecvAcceptFriendlyMatch), PROTOCOL_METHOD("httpChatReqAcceptFriendlyMatch", First),
    METHOD(OnRecvDenyFriendlyMatch), PROTOCOL_METHOD("httpChatReqDenyFriendlyMatch", First),
    METHOD(OnRecvNotifyFriendlyMatch), PROTOCOL_METHOD("ChatResNotifyFriendlyMatch", First),
    METHOD(OnRecvChatResCancelFriendlyMatch), PROTOCOL_METHOD("ChatResCancelFriendlyMatch", First),
    METHOD(OnRecvRefreshFriendMatchInfo), CUSTOM_EVENT(RefreshFriendMatchInfo, First),
    METHOD(OnRecvLogin), PROTOCOL_METHOD("ResLogin", First),
    METHOD(OnRecvQuickMatch), PROTOCOL_METHOD("ResQuickMatch", First),
    METHOD(OnRecvFriendlyMatch), PROTOCOL_METHOD("ResFriendlyMatch", First),
    METHOD(OnRecvJoinRoom), PROTOCOL_METHOD("ResJoinRoom", First),
    METHOD(OnRecvStartGame), PROTOCOL_METHOD("ResStartGame", First),
    METHOD(OnRecvLoadingObjectList), PROTOCOL_METHOD("ResLoadingObjectList", First),
    METHOD(OnRecvAllLoadingComplete), PROTOCOL_METHOD("ResAllLoadingComplete", First),
    METHOD(OnRecvUserLeaveRoom), PROTOCOL_METHOD("ResUserLeaveRoom", First),
    METHOD(OnRecvGameOver), PROTOCOL_METHOD("ResGameOver", First),
    METHOD(OnRecvFailed), PROTOCOL_METHOD("Failed", First))
// clang-format on

namespace {

constexpr float SecondsBetweenPings = 10.0f;

IClientSessionInfo& RelaySession() {
    return SessionManager::GetClientSessionInfo(NetworkFrame::relaySocketLayer);
}

std::string_view NameOfSocketError(int code) {
    switch (code) {
    case EHOSTUNREACH:
        return "HostUnreachable";
    case ENETUNREACH:
        return "NetworkUnreachable";
    case ECONNREFUSED:
        return "ConnectionRefused";
    case ETIMEDOUT:
        return "TimedOut";
    default:
        return "SocketError";
    }
}

void ReturnToMatchingScreen() {
    if (UI::Manager::curSceneName() == "LobbyScene") return;
    UI::Manager::LoadSceneAsync("LobbyScene", {.deepLink = "/LobbyUI/WorldMapUI/SyncPVPMatchingUI"});
}

/// Gives "host" for "https://host:port/path".
std::string_view HostOfUrl(std::string_view url) {
    if (const size_t scheme = url.find("://"); scheme != url.npos) url.remove_prefix(scheme + 3);
    if (url.starts_with('[')) return url.substr(1, url.find(']') - 1);
    return url.substr(0, url.find_first_of(":/"));
}

} // namespace

void RelayControlTF::OnCreate() {
    ListeningComponent::OnCreate();
    if (const auto events = CustomEventManager::Instance()) events->AddListener(*this);
}

void RelayControlTF::OnBattleEnded() {
    if (!std::exchange(doUpdate, false)) return; // a wait or a match that is still to begin goes on
    ClearDeck();
    Disconnect();
}

void RelayControlTF::OnDestroy() {
    if (CustomEventManager::IsCreated()) CustomEventManager::Instance()->RemoveListener(*this);
    // After a reset to the title, the opponent would wait for a player who is gone.
    if (currentSessionState != SessionState::None) RelaySession().Disconnect();
    ListeningComponent::OnDestroy();
}

// The states

void RelayControlTF::Connect(MatchType type) {
    // The chat server's answer to an accepted invitation may come after another battle has been found.
    if (currentSessionState >= SessionState::BeginMatching || BattleStart::IsUnderWay() || BattleFrame::Instance()) {
        if (type == MatchType::InvitationFriendMatch) RefuseInviter();
        return;
    }
    DisconnectIfNotNone();
    ++m_sessionNumber;
    m_refusal.reset();
    m_hasToldEnd = startGameFirst = false;
    matchType = type;
    ChangeSessionState(SessionState::Connecting);
}

void RelayControlTF::Disconnect() {
    playerCount = 0;
    RelaySession().EnableReconnect(false, 5, 5.0f);
    ChangeSessionState(SessionState::None);
}

void RelayControlTF::DisconnectIfNotNone() {
    if (currentSessionState == SessionState::None) return;
    if (matchType == MatchType::InvitationFriendMatch) RefuseInviter();
    if (matchType == MatchType::FriendlyMatch && currentSessionState == SessionState::WaitMatching)
        Holder<ChatTF>().RequestCancelFriendlyMatch(nullptr, true);
    Disconnect();
}

/// Who has heard that the invitation was accepted would wait without end.
void RelayControlTF::RefuseInviter() const {
    Holder<ChatTF>().RequestDenyFriendlyMatch(acceptFriendlyMatchUsn, ChatTF::DeniedAsBusy, nullptr, true);
}

void RelayControlTF::ChangeSessionState(SessionState state) {
    const SessionState previous = std::exchange(currentSessionState, state);
    switch (state) {
    case SessionState::None:
        EnterNone();
        break;
    case SessionState::Connecting:
        if (!BeginConnecting()) return;
        break;
    case SessionState::Login:
        RelaySession().SendPacket(
            ReqLogin{.userNo = UserInfoTF::usn, .name = Holder<UserInfoTF>().userName(), .key = loginKey});
        break;
    case SessionState::PostLogin:
        RequestMatch();
        heartbeatRoutine.Stop();
        heartbeatRoutine = StartRoutine(Heartbeat());
        break;
    case SessionState::WaitLoadingComplete:
        RelaySession().SendPacket(ReqLoadingObjectList());
        break;
    case SessionState::Finish:
        Disconnect();
        break;
    case SessionState::WaitMatching:
    case SessionState::BeginMatching:
    case SessionState::Doing:
    case SessionState::WaitFinish:
        break;
    }
    if (const SessionState present = currentSessionState; present != previous)
        OnChangeSessionState.Call(present, previous);
}

void RelayControlTF::EnterNone() {
    RelaySession().Disconnect();
    if (const auto battle = FindHolder<BattleRuleTF>(); battle && !battle->doUpdate) ClearDeck();
}

bool RelayControlTF::BeginConnecting() {
    if (matchType != MatchType::InvitationFriendMatch) {
        RelaySession().Connect(connectInfo.host, connectInfo.tcpPort);
        return true;
    }
    const auto invitation = dicFriendlyConnectInfo.find(acceptFriendlyMatchUsn);
    if (invitation == dicFriendlyConnectInfo.end() || !IsTrustedHost(invitation->second.ip)) {
        MessageBox::Refuse(StringMng::Get("PVP_FB_MATCHING_TITLE_GUIDE_FAIL"),
                           StringMng::Get("PVP_FB_MATCHING_MSG_GUIDE_FAIL"));
        Disconnect();
        return false;
    }
    RelaySession().Connect(invitation->second.ip, invitation->second.port);
    return true;
}

void RelayControlTF::RequestMatch() const {
    const auto& invited = Holder<PvPStageTF>().matchWaitTarget;
    switch (matchType) {
    case MatchType::QuickMatch:
        RelaySession().SendPacket(ReqQuickMatch());
        break;
    case MatchType::FriendlyMatch:
        RelaySession().SendPacket(ReqFriendlyMatch{.targetUserNo = invited ? invited->userNo : 0});
        break;
    case MatchType::InvitationFriendMatch:
        RelaySession().SendPacket(ReqAcceptFriendlyMatch{.targetUserNo = acceptFriendlyMatchUsn});
        break;
    case MatchType::None:
        break;
    }
}

bool RelayControlTF::IsWaitingForFriend(std::int64_t userNo) const {
    if (matchType != MatchType::FriendlyMatch || currentSessionState != SessionState::WaitMatching) return false;
    const auto& invited = Holder<PvPStageTF>().matchWaitTarget;
    return invited && invited->userNo == userNo;
}

engine::Routine RelayControlTF::Heartbeat() {
    while (currentSessionState >= SessionState::Login) {
        co_await engine::WaitRealSeconds(SecondsBetweenPings);
        if (currentSessionState != SessionState::None) RelaySession().SendPacket(ReqPing());
    }
}

void RelayControlTF::OnFrame() {
    ListeningComponent::OnFrame();
    if (currentSessionState == SessionState::Connecting) {
        const eSessionState connection = RelaySession().GetSessionState();
        if (connection == eSessionState::Connected) ChangeSessionState(SessionState::Login);
        if (connection == eSessionState::Closed) {
            ShowEnd({.code = std::string(NameOfSocketError(RelaySession().GetLastErrorCode()))});
            ChangeSessionState(SessionState::None);
        }
    }
    CheckConnection();
}

void RelayControlTF::CheckConnection() {
    if (currentSessionState >= SessionState::Login && !RelaySession().IsConnected()) {
        if (!ReplayControlTF::IsReplay()) {
            TellOfLostSession();
            QZTriggerSystem::OnEvent(TriggerEventType::OnDisconnectRelayServer, {currentSessionState});
        }
        ChangeSessionState(SessionState::None);
    }
    if (doUpdate && std::exchange(startGameFirst, false) && !RelaySession().IsConnected())
        ShowMessageBoxAndReturnLobby();
}

void RelayControlTF::TellOfLostSession() {
    if (m_hasToldEnd) return;
    if (currentSessionState >= SessionState::BeginMatching) {
        // A box that comes while the battle is loading would go with the lobby. The battle's first frame tells.
        if (!startGameFirst) ShowMessageBoxAndReturnLobby();
    } else if (m_refusal || currentSessionState == SessionState::WaitMatching) {
        ShowEnd(m_refusal.value_or(SessionEnd{.code = "NetworkUnreachable"}));
    }
}

void RelayControlTF::ShowEnd(const SessionEnd& end) {
    m_hasToldEnd = true;
    Action onRead;
    if (end.reason == "E10101")
        onRead = [] { UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal); };
    else if (m_refusal || doUpdate || currentSessionState >= SessionState::BeginMatching)
        onRead = ReturnToMatchingScreen; // who has only waited may be in another scene, and stays there
    MessageBox::ShowError(end.command, end.code, end.reason, std::move(onRead));
}

void RelayControlTF::ShowMessageBoxAndReturnLobby() {
    ShowEnd(m_refusal.value_or(SessionEnd{.code = engine::EnumText(currentSessionState)}));
    for (const engine::Ref<QZActor>& actor : QZActor::Actors(Association<QZActor>::listObject))
        if (IsInPlay(actor) && !actor->IsDie() && actor->usingType() == UsingType::Battle &&
            actor->stateBase()->team == QZActor::localPlayerTeam)
            actor->aiBase()->EnableAI(false);
}

/// On a desktop only minimising is leaving: two windows side by side must be able to play each other.
void RelayControlTF::OnPause(bool paused) {
    if (paused && currentSessionState == SessionState::WaitMatching && !ReplayControlTF::IsReplay()) Disconnect();
}

bool RelayControlTF::CompleteLoadScene() {
    if (ReplayControlTF::IsReplay()) return true;
    if (currentSessionState == SessionState::BeginMatching) ChangeSessionState(SessionState::WaitLoadingComplete);
    return currentSessionState == SessionState::Doing;
}

void RelayControlTF::RequestGameOver(BattleResultType resultType, std::function<void()> callback) {
    // A callback whose answer was lost stays with the session manager, which gives it the next match's.
    const auto onAnswer = [self = engine::Ref(this), session = m_sessionNumber, callback = std::move(callback)] {
        if (self && self->m_sessionNumber == session && callback) callback();
    };
    RelaySession().SendPacket(ReqGameOver{.finished = static_cast<std::int32_t>(resultType)},
                              {"ResGameOver", onAnswer});
    ChangeSessionState(SessionState::WaitFinish);
}

// What the relay says of the session

void RelayControlTF::OnRecvLogin(const ResLogin& message) {
    if (message.ret == ResultEnum::SUCCESS) return ChangeSessionState(SessionState::PostLogin);
    const std::string result(engine::EnumText(message.ret));
    m_refusal = {.command = "ResLogin", .code = result, .reason = "E" + result};
    RelaySession().Disconnect();
}

void RelayControlTF::OnRecvAllLoadingComplete() {
    ChangeSessionState(SessionState::Doing);
    const auto toasts = ToastManager::Instance();
    if (!toasts) return;
    for (const ToastDataRef& toast : toasts->GetSortedNewToastList()) // who else has invited the player waits
        if (toast->toastType == ToastType::FriendlyMatchRequest)
            Holder<ChatTF>().RefuseUnseen(toast->ownerUsn, ChatTF::DeniedAsBusy);
    toasts->ClearToastByType(ToastType::FriendlyMatchRequest, false, false);
}

/// The closed connection is found in the next frame, which tells of it and ends the session.
void RelayControlTF::OnRecvFailed(const Failed& message) {
    const bool lacksMedalRoom = message.reason == "E0080003";
    if (lacksMedalRoom || message.reason == "E0080004") {
        ShopTF::ShowInventoryFullPopup(lacksMedalRoom ? TableEnum::InvenType::MEDAL : TableEnum::InvenType::COMMON);
        m_hasToldEnd = currentSessionState < SessionState::BeginMatching; // a match still needs the way back
    } else {
        m_refusal = {.command = message.command, .code = engine::EnumText(message.ret), .reason = message.reason};
    }
    RelaySession().Disconnect();
}

// Addresses and the key

void RelayControlTF::OnRecvLoginHash(const GetLoginHashResponse& response) {
    if (response.IsFail()) return;
    loginKey = response.loginKey;
    m_chatHosts.clear();
    for (const auto& server : response.chatServerList)
        if (server) m_chatHosts.push_back(server->host);
}

void RelayControlTF::OnReceiveSyncPVPEnterLobby(const SyncPVPEnterLobbyResponse& response) {
    if (response.IsSuccess()) connectInfo = response.syncPvpServer ? *response.syncPvpServer : ConnectInfo();
}

/// The relay gets the login key, and another player has named it. The texts are compared, since whoever owns a name
/// decides what it resolves to.
bool RelayControlTF::IsTrustedHost(std::string_view host) const {
    const auto isThat = [host](std::string_view trusted) { return engine::EqualsIgnoreCase(host, trusted); };
    return !host.empty() &&
           (isThat(HostOfUrl(SessionManager::defaultHttpUrl())) || isThat(connectInfo.host) ||
            std::ranges::any_of(m_chatHosts, isThat) || std::ranges::any_of(Config::Instance().relayHosts(), isThat));
}

void RelayControlTF::AddFriendlyConnectInfo(std::int64_t targetUserNo, std::string host, std::int32_t port) {
    dicFriendlyConnectInfo[targetUserNo] = {std::move(host), port};
}

void RelayControlTF::RemoveFriendlyConnectInfo(std::int64_t targetUserNo) {
    if (targetUserNo == AllUsers)
        dicFriendlyConnectInfo.clear();
    else
        dicFriendlyConnectInfo.erase(targetUserNo);
}

void RelayControlTF::OnRecvNotifyFriendlyMatch(const ChatResNotifyFriendlyMatch& message) {
    AddFriendlyConnectInfo(message.targetUserNo, message.host, message.port);
}

void RelayControlTF::OnRecvAcceptFriendlyMatch(const AcceptFriendlyMatchResponse& response) {
    if (response.IsFail()) return;
    // Before the new inviter takes the place of the one whose match this player is on the way to.
    if (currentSessionState < SessionState::BeginMatching) DisconnectIfNotNone();
    acceptFriendlyMatchUsn = response.targetUserNo;
}

void RelayControlTF::OnRecvDenyFriendlyMatch(const DenyFriendlyMatchResponse& response) {
    RemoveFriendlyConnectInfo(response.targetUserNo);
}

void RelayControlTF::OnRecvChatResCancelFriendlyMatch(const ChatResCancelFriendlyMatch& message) {
    RemoveFriendlyConnectInfo(message.targetUserNo);
}

void RelayControlTF::OnRecvRefreshFriendMatchInfo(const CustomEvent& event) {
    if (const auto inviter = event.GetArgumentValue<std::int64_t>("targetUserNo")) RemoveFriendlyConnectInfo(*inviter);
}

void RelayControlTF::RequestChangeSyncPVPDeck(std::function<void(bool succeeded)> callback) {
    ChangeSyncPVPDeckRequest request;
    request.userNo = UserInfoTF::usn;
    SetDeckSlots(request, DeckSlotsOf(Holder<DeckTF>().GetSyncPVPDeckHelper()->tempDeck()));
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

} // namespace game
