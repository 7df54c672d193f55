/*
 * Checks the cards that tell of wanted dungeons and friendly matches. Server messages are handed
 * straight to ToastManager, which keeps a sorted list of new toasts, and ToastUI shows them as
 * cards. The tests compare that list with what is on screen, and look at what removes a toast:
 * time, a sweep, a cancelled invitation, a pause or a cleared stack. Server time is fixed first,
 * because the ages of the dungeons are counted from it.
 */
#include "core/time/TimeManager.h"
#include "engine/canvas/TextHolder.h"
#include "net/packets/ChatPackets.h"
#include "net/packets/StagePackets.h"
#include "state/UserInfoTF.h"
#include "tests/net/CannedServer.h"
#include "tests/ui/framework/notices/NoticeFixture.h"
#include "ui/framework/notices/ToastManager.h"
#include "ui/framework/notices/ToastUI.h"

using namespace game;
using engine::Ref;

namespace {

class ToastTest : public NoticeTest {
protected:
    ToastTest() {
        TimeManager::Instance()->SetLastServerNow(Now);
        m_folder.Write("Content/Table/GameConfig.csv", "Key,valueInt,valueFloat,valueString\nstring,int,float,string\n"
                                                       "WANTED_TIME,3600,0,\nFR_PVP_MATCH_WATING_TIME,60,0,\n");
        ServeContent();
        EXPECT_TRUE(GTableMng::Instance().LoadAndAddTable(
            {.path = "Table/GameConfig", .name = "GameConfig", .inverseSearchField = "", .isBuiltIn = true}));
        m_toasts = ToastManager::Instance();
    }

    // TTL is the moment of the end, with 3600 s of life as in WANTED_TIME of the table above.
    // Opened 120 s ago, a dungeon ends at Now + 3480, so a later TTL means a later opening.
    static WantedStageInfo Wanted(std::int64_t userNo, std::int64_t openedAgo) {
        WantedStageInfo info;
        info.userNo = userNo;
        info.nick = Base64String::FromText("player" + std::to_string(userNo));
        info.TTL = Now - openedAgo + 3600;
        return info;
    }
    void Receive(const std::vector<WantedStageInfo>& list) {
        ListWantedStageResponse response;
        for (const WantedStageInfo& info : list)
            response.wantedStageList.push_back(std::make_shared<WantedStageInfo>(info));
        m_toasts->OnReceiveWantedStageList(response);
    }
    std::vector<std::int64_t> Owners() const {
        std::vector<std::int64_t> owners;
        for (const ToastDataRef& toast : m_toasts->GetSortedNewToastList())
            owners.push_back(toast->ownerUsn);
        return owners;
    }
    Ref<ToastUI> WaitForView() {
        WaitUntil([] { return UI::Manager::GetPlaying<ToastUI>() && UI::Manager::GetPlaying<ToastUI>()->IsShown(); });
        return UI::Manager::GetPlaying<ToastUI>();
    }

    static constexpr std::int64_t Now = 1'700'000'000;
    Ref<ToastManager> m_toasts;
};

using Owned = std::vector<std::int64_t>;

TEST_F(ToastTest, ClearingItsStackDeclinesAnInvitation) {
    m_toasts->OnRecvNotifyFriendlyMatch(ChatResNotifyFriendlyMatch());
    Receive({Wanted(1, 120)});
    WaitForView();
    // Taken before the stack is cleared, because the invitation then leaves the list and could no
    // longer be reached through it. The wanted dungeon stays in the list.
    const ToastDataRef invitation = m_toasts->GetSortedNewToastList().front();
    UI::Manager::ClearPopupViewStack();
    EXPECT_TRUE(invitation->callSkip);
    EXPECT_EQ(Owners(), Owned{1});
}

TEST_F(ToastTest, EachWantedDungeonIsShownOnce) {
    // Makes the third dungeon the player's own, which must not be announced.
    UserInfoTF::usn = 3;
    Receive({Wanted(1, 120), Wanted(2, 60), Wanted(3, 30)});
    // The same dungeon arrives again while its toast is still new, and must not be listed twice.
    Receive({Wanted(1, 120)});
    EXPECT_EQ(Owners(), (Owned{2, 1})) << "the latest first, without the player's own";
    const Ref<ToastUI> view = WaitForView();
    const auto cards = view->Owner().GetComponentsInChildren<ToastItem>();
    ASSERT_EQ(cards.size(), 2U);

    // Cards go by themselves, and the view with the last one.
    WaitUntil([&] { return !view; });
    EXPECT_FALSE(m_toasts->HasNewToast());
    // Dungeons 1 and 2 are remembered as shown even after their view has gone, so only 4 is new.
    Receive({Wanted(1, 120), Wanted(2, 60), Wanted(4, 10)});
    EXPECT_EQ(Owners(), Owned{4});
    // The user number is static and would otherwise carry over into later tests.
    UserInfoTF::usn = 0;
}

/// The inviter's client writes the name that the chat passes on: no rule of names has seen it.
TEST_F(ToastTest, TheNamesOfOthersAreNoMarkup) {
    m_toasts->OnRecvNotifyFriendlyMatch(ChatResNotifyFriendlyMatch());
    // Changed before the view is shown, so that the card is filled with it. The tags must then
    // appear as plain letters.
    m_toasts->GetSortedNewToastList().front()->desc1 = "A challenge from <size=900>Ann</size>";
    WaitForView();
    Play("expect ToastItem \"A challenge from <size=900>Ann</size>\"");
}

TEST_F(ToastTest, ACardThatIsSweptToTheRightGoes) {
    Receive({Wanted(1, 120)});
    WaitForView();
    Pass(0.5);
    // A sweep to the left leaves the toast in the list; only the one to the right below removes
    // it.
    Play("drag ToastItem by -200 0");
    Pass(0.5);
    EXPECT_EQ(Owners(), Owned{1});
    Play("drag ToastItem by 200 0");
    Pass(0.5);
    EXPECT_FALSE(m_toasts->HasNewToast());
}

TEST_F(ToastTest, AnInvitationGoesWhenItIsTakenBackAndWhenThePlayerLeaves) {
    ChatResNotifyFriendlyMatch invitation;
    invitation.targetUserNo = 5;
    ChatResCancelFriendlyMatch cancel;
    cancel.targetUserNo = 5;
    for (const bool leaves : {false, true}) {
        m_toasts->OnRecvNotifyFriendlyMatch(invitation);
        const Ref<ToastUI> view = WaitForView();
        EXPECT_TRUE(m_toasts->HasNewToastByType(ToastType::FriendlyMatchRequest, 5));
        EXPECT_FALSE(m_toasts->HasNewToastByType(ToastType::FriendlyMatchRequest, 6));
        // Cancelling and pausing both take the toast from the list within the call; the view needs
        // some frames more to go.
        leaves ? engine::Engine::SetPaused(true) : m_toasts->OnRecvCancelFriendlyMatch(cancel);
        EXPECT_FALSE(m_toasts->HasNewToast());
        WaitUntil([&] { return !view; });
    }
    engine::Engine::SetPaused(false);
}

TEST_F(ToastTest, AnInvitationOutlastsALookAtTheWantedDungeons) {
    ChatResNotifyFriendlyMatch invitation;
    invitation.targetUserNo = 5;
    m_toasts->OnRecvNotifyFriendlyMatch(invitation);
    Receive({Wanted(1, 120)});
    // Clearing the list drops the wanted dungeon but keeps the invitation, which still waits for
    // an answer.
    m_toasts->ClearNewToastList(); // by the list of them
    EXPECT_EQ(Owners(), Owned{5});
}

TEST_F(ToastTest, AFriendsNewsOfAWantedDungeonHasTheListAskedFor) {
    const CannedServer server;
    ChatResNotifyHushelMessage news;
    for (const std::int32_t type : {7, 8}) {
        // The message is not emptied between the rounds: the first holds type 7, the second 7 and
        // 8. Only type 8 makes the client send a request, so the count goes from 0 to 1.
        news.hushel.push_back({.type = type});
        m_toasts->OnRecvGetHushelMessage(news);
        EXPECT_EQ(server.Commands().size(), type == 8 ? 1u : 0u);
    }
}

TEST_F(ToastTest, ADamagedMemoryIsAnEmptyOne) {
    // The saved list breaks off in the middle. It has to count as if nothing had been shown yet,
    // so the dungeon received next is still announced.
    engine::Settings::SetText("CompletedNewToast", "[{\"toastType\":");
    Receive({Wanted(1, 60)});
    EXPECT_EQ(Owners(), Owned{1});
}

} // namespace
