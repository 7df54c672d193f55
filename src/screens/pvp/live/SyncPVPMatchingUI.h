/// The lobby of live matches: starts a quick match, lists the friends to invite, and follows the relay's session with
/// its texts and boxes. The match itself is RelayControlTF's.
#pragma once

#include "battle/pvp/RelayControlTF.h"
#include "net/http/Listening.h"
#include "screens/pvp/PVPMatchingUI.h"

namespace engine {
class ClipPlayer;
} // namespace engine

namespace game {

class LocalizeText;
class MessageBox;
struct ChatResAcceptFriendlyMatch;

class SyncPVPMatchingUI : public Listening<PVPMatchingUI> {
    ENGINE_CLASS(SyncPVPMatchingUI, Listening<PVPMatchingUI>)

public:
    void OnClickQuickMatching();
    void OnClickCancelWaitQuickMatching();
    void OnClickEditTeam();
    void OnSelectTab(engine::Ref<engine::GameObject> tab, bool selected);
    void OnSelectedTab(engine::Ref<engine::GameObject> tab, engine::Ref<View> view);
    void RefreshMatchingUserItems();

    void OnBackPressed(bool pressed) override;

    /// The player has been told already why the wait for a friend has ended.
    bool doNotDisconnectNotice = false;

protected:
    void OnCreate() override;
    void OnDestroy() override;
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;

private:
    using SessionState = RelayControlTF::SessionState;

    void RequestMatchEnterLobby();
    void ShowFirstTab();
    static void GiveUpWait();

    void OnChangeSessionState(SessionState state, SessionState previous);
    /// The trophy may lead from the deck's screen to a second one of these. Both hear the same; the lowest invites and
    /// tells.
    bool HasOtherBelow() const;
    void FollowQuickMatch(SessionState state);
    void FollowFriendlyMatch(SessionState state);
    void FollowInvitationMatch(SessionState state);
    void OnRecvAcceptFriendlyMatch(const ChatResAcceptFriendlyMatch& message);
    void LeaveOutDisconnectNotice() { doNotDisconnectNotice = true; }
    static engine::Routine ShowAccepted(engine::Ref<SyncPVPMatchingUI> screen);
    /// False when none was open.
    bool CloseInvitationWaitView();

    engine::Ref<engine::GameObject> waitQuickMatching;
    engine::Ref<LocalizeText> sessionStatusText;
    engine::Ref<engine::ClipPlayer> foldingAnimation; // its first clip leaves the friends' tab, its second enters it

    bool foldingOut = true; // the friends' tab is shown
    std::array<std::string, 2> foldingAnimationName;
    engine::Ref<MessageBox> invitationWaitView;
    engine::RoutineHandle m_limitOfWait; // for a friend who has accepted
};

} // namespace game
