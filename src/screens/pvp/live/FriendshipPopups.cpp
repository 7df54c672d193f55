#include "screens/pvp/live/FriendshipPopups.h"

#include "battle/pvp/RelayControlTF.h"
#include "core/time/TimeManager.h"
#include "core/util/GameConfig.h"
#include "engine/canvas/Image.h"
#include "net/chat/ChatTF.h"
#include "net/http/ReserveListener.h"
#include "screens/social/OtherPlayers.h"
#include "state/Holder.h"
#include "state/inventory/ItemInven.h"
#include "state/inventory/MedalInven.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/making/UntilClosed.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/notices/ToolTipWithUnlock.h"
#include "ui/parts/families/UserInfoParts.h"

namespace game {

CLASS_TABLE(PVPFriendshipPopup, NEEDED_FIELD(waitMessage), NEEDED_FIELD(thumbnailPrefab), NEEDED_FIELD(progressImage))
CLASS_TABLE(PVPFriendshipMatchingPopup, METHOD(OnClickCancel))
CLASS_TABLE(PVPFriendshipPushPopup, METHOD(OnClickAccept), METHOD(OnClickDeny), METHOD(OnRecvCancelFriendlyMatch),
            PROTOCOL_METHOD("ChatResCancelFriendlyMatch", Last))
CLASS_TABLE(PvPStartWaitUI)

namespace {

void TellOfWithdrawal() {
    MessageBox::Show(StringMng::Get("PVP_FB_REQUEST_POPUP_TITLE"), StringMng::Get("PVP_FB_MATCHING_MSG_REQ_CANCEL"));
}

} // namespace

bool HasRoomForMatchRewards() {
    return MedalInven::CheckInvenToGet(true, 1) && ItemInven::CheckInvenToGet(true, 1);
}

void PVPFriendshipPopup::ShowPlayer(const std::string& nick, const std::string& avatarInfo,
                                    std::int32_t thumbnailFrameID) {
    waitMessage->SetTextByFormat({OtherPlayers::NameInSentence(nick)});
    if (const auto thumbnail = thumbnailPrefab->PartsComponent())
        thumbnail->Set(OtherPlayers::AvatarOf(avatarInfo), thumbnailFrameID, ThumbnailTF::Quality::Low);
    waitDelta.Reset(static_cast<float>(SundriesFunc::GetGameConfigInt("FR_PVP_MATCH_WATING_TIME")), false);
}

void PVPFriendshipPopup::OnFrame() {
    Base::OnFrame();
    // One that has its answer and is on its way out counts no more.
    if (IsClosing() || !waitDelta.Update(1.0f)) return;
    progressImage->SetFillAmount(waitDelta.ratio());
    if (waitDelta.value() > 0.0f) return;
    OnWaitRunOut();
    Close();
}

void PVPFriendshipPopup::OnPause(bool paused) {
    if (paused && IsShowingOrShown()) GiveUp();
}

// The inviter's

engine::Routine PVPFriendshipMatchingPopup::OpenMine(std::string nick, std::string avatarInfo,
                                                     std::int32_t thumbnailFrameID, Action callback) {
    const engine::Ref<PVPFriendshipMatchingPopup> popup =
        co_await CreateUIViewAsyncOperation<PVPFriendshipMatchingPopup>::Start();
    if (!popup) co_return;
    popup->SetData(nick, avatarInfo, thumbnailFrameID);
    popup->Open();
    if (callback) callback();
}

void PVPFriendshipMatchingPopup::SetData(const std::string& nick, const std::string& avatarInfo,
                                         std::int32_t thumbnailFrameID) {
    requestCancel = false;
    ShowPlayer(nick, avatarInfo, thumbnailFrameID);
}

void PVPFriendshipMatchingPopup::OnClickCancel() {
    if (IsClosing()) return; // the friend has accepted, or the wait is over
    WithdrawInvitation();
    Holder<RelayControlTF>().Disconnect();
    Close();
}

void PVPFriendshipMatchingPopup::WithdrawInvitation() {
    if (!std::exchange(requestCancel, true)) Holder<ChatTF>().RequestCancelFriendlyMatch();
}

void PVPFriendshipMatchingPopup::OnPause(bool paused) {
    // The relay's holder hears of a pause first and ends the wait, which closes this popup. The friend is still to be
    // told.
    if (paused && IsClosing() && Holder<RelayControlTF>().sessionState() == RelayControlTF::SessionState::None)
        WithdrawInvitation();
    Base::OnPause(paused);
}

void PVPFriendshipMatchingPopup::OnWaitRunOut() {
    Holder<RelayControlTF>().Disconnect();
}

// The invited player's

engine::Routine PVPFriendshipPushPopup::OpenMine(std::int64_t targetUserNo, std::string nick, std::string avatarInfo,
                                                 std::int32_t thumbnailFrameID, std::int64_t invitationReceiveTime) {
    const CurrentScene scene;
    engine::Ref<PVPFriendshipPushPopup> popup;
    {
        // The inviter may cancel while the popup is being made.
        ReserveListener missed(Class());
        popup = co_await CreateUIViewAsyncOperation<PVPFriendshipPushPopup>::Start();
        if (popup) {
            popup->SetData(targetUserNo, nick, avatarInfo, thumbnailFrameID, invitationReceiveTime);
            popup->Open();
            missed.Flush(*popup);
        }
    }
    if (popup) ToolTipWithUnlock::CloseToolTip();
    co_await UntilClosed(popup, scene);
    // Whoever has invited the player would wait for an answer.
    if (const engine::Ref<ChatTF> chat = FindHolder<ChatTF>(); chat && scene.IsOver())
        chat->RefuseUnseen(targetUserNo, ChatTF::DeniedAsBusy);
}

void PVPFriendshipPushPopup::SetData(std::int64_t inviter, const std::string& nick, const std::string& avatarInfo,
                                     std::int32_t thumbnailFrameID, std::int64_t invitationReceiveTime) {
    targetUserNo = inviter;
    requestDeny = false;
    ShowPlayer(nick, avatarInfo, thumbnailFrameID);
    const auto gone = static_cast<float>(TimeManager::Instance()->now() - invitationReceiveTime);
    // A counter that stands at 0 never runs out, so one that is over already gets a last moment.
    waitDelta.SetValue(std::max(waitDelta.maxValue() - gone, std::numeric_limits<float>::min()));
}

void PVPFriendshipPushPopup::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!m_listener) m_listener = std::make_unique<MessageListener>(*this);
}

void PVPFriendshipPushPopup::OnViewDidDisappear(bool last) {
    Base::OnViewDidDisappear(last);
    if (last) m_listener.reset();
}

void PVPFriendshipPushPopup::OnClickAccept() {
    if (IsClosing()) return;
    ChatTF& chat = Holder<ChatTF>();
    if (!HasRoomForMatchRewards()) {
        chat.RequestDenyFriendlyMatch(targetUserNo, ChatTF::DeniedAsBusy);
        return Close();
    }
    const std::int64_t inviter = targetUserNo;
    Close();
    chat.RequestAcceptFriendlyMatch(inviter, [inviter](bool succeeded) {
        const auto relay = FindHolder<RelayControlTF>();
        if (!succeeded || !relay) return;
        // The withdrawal may overtake the answer. In a match no invitation is open, and the relay's holder refuses.
        const bool isInMatch = relay->sessionState() >= RelayControlTF::SessionState::BeginMatching;
        if (!isInMatch && !relay->HasFriendlyConnectInfo(inviter)) return TellOfWithdrawal();
        relay->Connect(RelayControlTF::MatchType::InvitationFriendMatch);
    });
}

void PVPFriendshipPushPopup::OnClickDeny() {
    if (IsClosing()) return;
    if (!std::exchange(requestDeny, true))
        Holder<ChatTF>().RequestDenyFriendlyMatch(targetUserNo, ChatTF::DeniedByPlayer);
    Close();
}

void PVPFriendshipPushPopup::OnWaitRunOut() {
    CustomEventManager::Instance()->Dispatch(CustomEvent::Type::RefreshFriendMatchInfo,
                                             {{"targetUserNo", targetUserNo}});
}

void PVPFriendshipPushPopup::OnRecvCancelFriendlyMatch(const ChatResCancelFriendlyMatch& message) {
    // Another friend's invitation; or the player has answered, and the relay tells what has become of the match.
    if (message.targetUserNo != targetUserNo || IsClosing()) return;
    Close();
    TellOfWithdrawal();
}

void PvPStartWaitUI::OnViewCreate() {
    SetBlockBackPressed(true);
    Base::OnViewCreate();
}

} // namespace game
