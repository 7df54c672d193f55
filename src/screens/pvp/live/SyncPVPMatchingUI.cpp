#include "screens/pvp/live/SyncPVPMatchingUI.h"

#include "core/util/GameConfig.h"
#include "engine/animation/ClipPlayer.h"
#include "net/chat/ChatTF.h"
#include "screens/deck/EditDeckUI.h"
#include "screens/pvp/live/FriendshipPopups.h"
#include "screens/pvp/live/SyncPVPMatchingUser.h"
#include "state/Holder.h"
#include "state/pvp/PvPStageTF.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/notices/ToastManager.h"
#include "ui/framework/notices/ToastUI.h"
#include "ui/framework/views/SubTabViewsByPrefabParts.h"
#include "ui/framework/widgets/Switches.h"

namespace game {

CLASS_TABLE(SyncPVPMatchingUI, NEEDED_FIELD(waitQuickMatching), NEEDED_FIELD(sessionStatusText),
            NEEDED_FIELD(foldingAnimation), METHOD(OnClickQuickMatching), METHOD(OnClickCancelWaitQuickMatching),
            METHOD(OnClickEditTeam), METHOD(OnSelectTab), METHOD(OnSelectedTab), METHOD(RefreshMatchingUserItems),
            METHOD(OnRecvAcceptFriendlyMatch), PROTOCOL_METHOD("ChatResAcceptFriendlyMatch", Last))

namespace {

engine::Ref<RelayControlTF> Relay() {
    return FindHolder<RelayControlTF>();
}

bool IsWaitingForOpponent() {
    return Relay() && Relay()->sessionState() == RelayControlTF::SessionState::WaitMatching;
}

void CloseWaitingPopup() {
    if (const auto popup = SundriesFunc::FindUIView(PVPFriendshipMatchingPopup::Class().name)) popup->Close();
}

void InviteChosenFriend() {
    const auto invited = Holder<PvPStageTF>().matchWaitTarget;
    if (!invited) return;
    const auto invite = [userNo = invited->userNo] {
        if (!IsWaitingForOpponent()) return CloseWaitingPopup(); // the relay has gone while the popup was made
        Holder<ChatTF>().RequestFriendlyMatch(userNo);
        // Cards that came before the popup would lie below it, where they can't be touched.
        if (const auto cards = UI::Manager::GetPlaying<ToastUI>()) cards->Open(Tween::No);
    };
    engine::AsyncStepExecutor::Start(
        PVPFriendshipMatchingPopup::OpenMine(invited->nick.Get(), invited->avatarInfo, invited->frameID, invite));
}

/// The friend's client may end before it has reached the relay, and nobody would tell.
engine::Routine LimitWaitForMatch() {
    co_await engine::WaitRealSeconds(static_cast<float>(SundriesFunc::GetGameConfigInt("FR_PVP_MATCH_WATING_TIME")));
    if (Relay()) Relay()->Disconnect();
}

} // namespace

void SyncPVPMatchingUI::OnCreate() {
    Base::OnCreate();
    for (size_t index = 0; index < foldingAnimationName.size(); ++index)
        if (const auto clip = foldingAnimation->StateAt(index)) foldingAnimationName[index] = clip->Name();
    if (Relay()) Relay()->OnChangeSessionState.Add<&SyncPVPMatchingUI::OnChangeSessionState>(this);
    if (const auto chat = FindHolder<ChatTF>())
        chat->OnFriendRefused.Add<&SyncPVPMatchingUI::LeaveOutDisconnectNotice>(this);
}

void SyncPVPMatchingUI::OnDestroy() {
    m_limitOfWait.Stop();
    if (const auto chat = FindHolder<ChatTF>())
        chat->OnFriendRefused.Remove<&SyncPVPMatchingUI::LeaveOutDisconnectNotice>(this);
    if (Relay()) {
        Relay()->OnChangeSessionState.Remove<&SyncPVPMatchingUI::OnChangeSessionState>(this);
        GiveUpWait();
    }
    Base::OnDestroy();
}

/// A wait that this screen has begun is seen nowhere else. It would keep the player from inviting anybody, or begin a
/// match in the middle of something else.
void SyncPVPMatchingUI::GiveUpWait() {
    const bool isOwnWait = Relay()->matchType != RelayControlTF::MatchType::InvitationFriendMatch;
    if (!isOwnWait || Relay()->sessionState() >= SessionState::BeginMatching) return;
    CloseWaitingPopup();
    Relay()->DisconnectIfNotNone();
}

void SyncPVPMatchingUI::OnViewWillAppear(bool first) {
    ChooseArenaChapter(); // a link passes the popup that does so by
    Base::OnViewWillAppear(first);
    if (first) subTabViews->Deselect();
}

void SyncPVPMatchingUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    if (first) RequestMatchEnterLobby();
}

void SyncPVPMatchingUI::RequestMatchEnterLobby() {
    Holder<PvPStageTF>().RequestMatchEnterSyncLobby([self = engine::Ref(this)](bool succeeded) {
        if (self) succeeded ? self->ShowFirstTab() : self->Close();
    });
}

void SyncPVPMatchingUI::ShowFirstTab() {
    subTabViews->Select(0);
}

// Controls

void SyncPVPMatchingUI::OnBackPressed(bool pressed) {
    if (waitQuickMatching->IsActiveSelf()) return OnClickCancelWaitQuickMatching();
    Base::OnBackPressed(pressed);
}

void SyncPVPMatchingUI::OnClickQuickMatching() {
    if (!HasRoomForMatchRewards()) return;
    if (const auto toasts = ToastManager::Instance())
        toasts->ClearToastByType(ToastType::FriendlyMatchRequest, true, true);
    Relay()->Connect(RelayControlTF::MatchType::QuickMatch);
}

void SyncPVPMatchingUI::OnClickCancelWaitQuickMatching() {
    waitQuickMatching->SetActive(false);
    Relay()->Disconnect();
}

void SyncPVPMatchingUI::OnClickEditTeam() {
    engine::AsyncStepExecutor::Start(EditDeckUI::OpenSyncPVPDeck());
}

void SyncPVPMatchingUI::OnSelectTab(engine::Ref<engine::GameObject> tab, bool selected) {
    if (const auto icon = tab ? tab->GetComponent<PairTransformIcon>() : nullptr) icon->SetSwitch(selected);
}

void SyncPVPMatchingUI::OnSelectedTab(engine::Ref<engine::GameObject>, engine::Ref<View> view) {
    const bool isFriendTab = view && &view->GetClass() == &SyncPVPMatchingUser::Class();
    if (std::exchange(foldingOut, isFriendTab) != isFriendTab)
        foldingAnimation->Play(foldingAnimationName[isFriendTab ? 1 : 0]);
}

void SyncPVPMatchingUI::RefreshMatchingUserItems() {
    if (const auto items = Owner().GetComponentInChildren<SyncPVPMatchingUserItems>(engine::Search::WithInactive))
        items->RefreshAllViews();
}

// The session

void SyncPVPMatchingUI::OnChangeSessionState(SessionState state, SessionState) {
    m_limitOfWait.Stop();
    // The box stays until the battle takes it away, and may then come back from the pool as another.
    if (state == SessionState::BeginMatching) invitationWaitView = nullptr;
    // An invitation may be accepted while a quick match is sought, and no later state would hide the panel.
    if (Relay()->matchType != RelayControlTF::MatchType::QuickMatch) waitQuickMatching->SetActive(false);
    // The popup of a wait that has been overtaken would end the match when its time runs out.
    if (Relay()->matchType != RelayControlTF::MatchType::FriendlyMatch || state == SessionState::BeginMatching)
        CloseWaitingPopup();

    switch (Relay()->matchType) {
    case RelayControlTF::MatchType::QuickMatch:
        return FollowQuickMatch(state);
    case RelayControlTF::MatchType::FriendlyMatch:
        return FollowFriendlyMatch(state);
    case RelayControlTF::MatchType::InvitationFriendMatch:
        return FollowInvitationMatch(state);
    case RelayControlTF::MatchType::None:
        return;
    }
}

bool SyncPVPMatchingUI::HasOtherBelow() const {
    const auto lowest = UI::Manager::GetPlaying<SyncPVPMatchingUI>();
    return lowest && lowest.Get() != this;
}

void SyncPVPMatchingUI::FollowQuickMatch(SessionState state) {
    if (state == SessionState::None) waitQuickMatching->SetActive(false);
    if (state == SessionState::Connecting) {
        waitQuickMatching->SetActive(true);
        sessionStatusText->SetTextByTableID("R_PVP_CONNECTING");
    }
    if (state == SessionState::WaitMatching) sessionStatusText->SetTextByTableID("R_PVP_SEARCHING");
    if (state == SessionState::BeginMatching) sessionStatusText->SetTextByTableID("R_PVP_SUCCESS_MATCHING");
}

void SyncPVPMatchingUI::FollowFriendlyMatch(SessionState state) {
    if (state == SessionState::WaitMatching && !HasOtherBelow()) InviteChosenFriend();
    if (state != SessionState::None) return;
    CloseWaitingPopup();
    if (CloseInvitationWaitView() && !doNotDisconnectNotice && !Relay()->hasToldEnd())
        MessageBox::Show(StringMng::Get("PVP_FB_REQUEST_POPUP_TITLE"),
                         StringMng::Get("PVP_FB_MATCHING_MSG_REQ_CANCEL"));
    doNotDisconnectNotice = false;
}

void SyncPVPMatchingUI::FollowInvitationMatch(SessionState state) {
    if (state == SessionState::WaitMatching && !HasOtherBelow()) engine::AsyncStepExecutor::Start(ShowAccepted(this));
    if (state == SessionState::None) CloseInvitationWaitView();
}

void SyncPVPMatchingUI::OnRecvAcceptFriendlyMatch(const ChatResAcceptFriendlyMatch& message) {
    if (!Relay() || !Relay()->IsWaitingForFriend(message.targetUserNo) || HasOtherBelow()) return;
    engine::AsyncStepExecutor::Start(ShowAccepted(this));
    // Not this screen's routine, which would end when another covers it.
    if (!m_limitOfWait.IsRunning()) m_limitOfWait = engine::AsyncStepExecutor::Start(LimitWaitForMatch());
}

engine::Routine SyncPVPMatchingUI::ShowAccepted(engine::Ref<SyncPVPMatchingUI> screen) {
    const auto cancel = [] {
        if (Relay()) Relay()->Disconnect();
    };
    const auto keep = [screen](MessageBox& box) {
        if (screen) screen->invitationWaitView = &box;
    };
    co_await MessageBox::Show(StringMng::Get("PVP_FB_REQUEST_POPUP_TITLE"),
                              StringMng::Get("PVP_FB_MATCHING_MSG_REQ_ACCEPT"),
                              StringMng::Get("PVP_FB_MATCHING_BTN_CALCEL"), cancel, {.createView = keep});
    // The match may have begun, or failed, while the box was made.
    if (screen && !IsWaitingForOpponent()) screen->CloseInvitationWaitView();
}

bool SyncPVPMatchingUI::CloseInvitationWaitView() {
    const engine::Ref<MessageBox> box = std::exchange(invitationWaitView, nullptr);
    if (!box) return false;
    box->Close();
    return true;
}

} // namespace game
