/*
 * Tests a visit to a friend's lobby, from the server's reply to the end of the visit. The fixture
 * registers a listener for the lobby switch, delivers a FriendLobby reply and waits until the
 * switch was heard and the loading screen is gone; the tests then read the visit's holder and look
 * up medals and items by their ids. Reset() ends a visit, and two tests check what has to survive
 * it. What the friend lends is delivered before Arrive(), so that the visit finds it there
 * already.
 */
#include "core/CustomEventManager.h"
#include "core/scene/CurrentScene.h"
#include "net/packets/FriendPackets.h"
#include "state/Holder.h"
#include "state/VisitFriendTF.h"
#include "state/inventory/InvenTF.h"
#include "tests/state/HoldersFixture.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/parts/lists/OwnedSources.h"

namespace game {
namespace {

/// Hears the switch in the place of the lobby's frame.
class LobbyListener final : public IEventListener {
    ENGINE_RECORD(LobbyListener)

public:
    const engine::ClassTable& GetClass() const override { return Class(); }
    void OnSwitch(const CustomEvent& event) {
        // Each call adds to one string, so a second switch shows in the comparison. The loading
        // screen is asked during the call, as it is gone once Arrive() returns.
        heard += event.GetArgumentValue<bool>("isVisit") == true ? "visit" : "leave";
        heard += UI::Manager::isVisibleLoadingScreen() ? ", covered;" : ", in plain sight;";
    }

    std::string heard;
};
CLASS_TABLE(LobbyListener, METHOD(OnSwitch), CUSTOM_EVENT(SwitchLobbyFrame, First))

class Visit : public HoldersFixture {
protected:
    Visit() { CustomEventManager::Instance()->AddListener(m_lobby); }
    // Runs before the members are destroyed, so the manager lets go of m_lobby while it still
    // exists.
    ~Visit() override { CustomEventManager::Instance()->RemoveListener(m_lobby); }

    /// The friend 100 has three medals, of which the first is the title medal, and two items.
    void Arrive(int likesGiven = 0) {
        m_server.Deliver("FriendLobby", R"({"likeItCount": )" + std::to_string(likesGiven) + R"(,
            "accountInfo": {"userNo": 100, "nick": "Um9iaW4=", "titleMedalNo": 1, "lobbyData": "{\"Floor\": 3}"},
            "tier": 2, "fromLikeIt": 8, "possibleLikeIt": true, "initLikeItTime": 1700013600,
            "medals": [{"medalNo": 1, "fennikID": 1002, "rank": 2, "lv": 1},
                       {"medalNo": 2, "fennikID": 1003, "rank": 2, "lv": 1},
                       {"medalNo": 3, "fennikID": 1004, "rank": 2, "lv": 1}],
            "items": [{"isn": 5, "itemID": 20011}, {"isn": 6, "itemID": 20011}, {"isn": 7, "itemID": 30001, "qty": 1}],
            "userDeckInfo": [{"slot_1_medal_no": 2, "slot_3_medal_no": 3}]})");
        // heard keeps its text between visits, so a test that arrives twice clears it first;
        // otherwise this wait could end before the second switch.
        WaitUntil([this] { return !m_lobby.heard.empty() && !UI::Manager::isVisibleLoadingScreen(); });
    }
    void LendSecondMedal() {
        m_server.Deliver("FriendList", R"({"friends": [{"userNo": 100, "items": [{"isn": 5, "itemID": 20011}],
            "medal": {"medalNo": 2, "fennikID": 1003, "rank": 2, "lv": 1}}]})");
    }

    LobbyListener m_lobby;
    const engine::Ref<VisitFriendTF> m_visit = FindHolder<VisitFriendTF>();
};

TEST_F(Visit, BringsTheFriendsLobbyAndSwitchesBehindTheLoadingScreen) {
    Arrive();
    EXPECT_EQ(m_lobby.heard, "visit, covered;");
    EXPECT_EQ(m_visit->userName(), "Robin");
    EXPECT_EQ(m_visit->lobbyDeco(), (LobbyDeco{{"floor", 3}, {"tier", 2}}));
    EXPECT_EQ(m_visit->deck(), (VisitFriendTF::Deck{{{100, 2}, {}, {100, 3}}}));
    // The deck is indexed from 0: slot 3 is place 2 and holds medal 3 with fennikID 1004. Slot 2,
    // which the reply leaves out, is an empty id.
    EXPECT_EQ(m_visit->GetDeckMedal(2)->charListTableID(), 1004);
    EXPECT_TRUE(m_visit->Search({100, 6}));
    EXPECT_FALSE(m_visit->Search({100, 7})) << "no medal wears it";
}

TEST_F(Visit, DoesntBeginInAnotherScene) {
    SessionManager::Instance().RequestHttpPost(FriendLobbyRequest());
    // The scene ends between the request and its reply, so the reply comes when there is no lobby
    // to switch.
    CurrentScene::End();
    m_server.Reply(R"({"accountInfo": {"userNo": 100}})");
    Pass(1.0);
    EXPECT_EQ(m_lobby.heard, "");
}

TEST_F(Visit, TheFriendsMedalsAreListedWhileItLasts) {
    const auto source = engine::GameObject::Make("List")->AddComponent<FriendInvenItemsFromMedal>();
    Arrive();
    EXPECT_EQ(source->GetItems().size(), 3U);
    EXPECT_EQ(source->FindIndex({100, 3}), 2);
    m_visit->Reset();
    EXPECT_TRUE(source->GetItems().empty());
}

TEST_F(Visit, ItsEndSparesTheTitleMedalAndWhatTheFriendLends) {
    LendSecondMedal();
    Arrive();
    m_visit->Reset();
    // Medal 1 stays as the title medal, medal 2 and item 5 because the friend list brought them
    // too. Medal 3 and item 6 came with the visit alone.
    EXPECT_TRUE(QZMedal::Search({100, 1}) && QZMedal::Search({100, 2}) && QZItem::Search({100, 5}));
    EXPECT_FALSE(QZMedal::Search({100, 3}) || QZItem::Search({100, 6}));
}

TEST_F(Visit, ItsEndSparesWhatThePoolHasGivenToThePlayerMeanwhile) {
    LendSecondMedal();
    Arrive();
    const engine::Ref<QZMedal> lent = QZMedal::Search({100, 2});
    m_server.Deliver("DeleteFriend", R"({"deleteFriendNo": 100})");
    m_engine.RunFrame();
    // New medals are handed out until one reuses the object that lent refers to; its usn then
    // changes from the friend's 100 to the player's 7. The bound of 200 ends the loop if that
    // never happens, and the ASSERT below stops the test.
    for (int serial = 2; serial < 200 && lent->uniqueID().usn != 7; ++serial)
        m_server.Deliver("ChoiceItem", R"({"medal": {"fennikID": 1001, "rank": 2, "lv": 1, "medalNo": )" +
                                           std::to_string(serial) + "}}");
    const unique::id own = lent->uniqueID();
    ASSERT_EQ(own.usn, 7);

    m_visit->Reset();
    EXPECT_TRUE(QZMedal::Search(own));
}

TEST_F(Visit, ALobbyIsLikedOnceAndOnlyWhileTheDaysLikesLast) {
    std::vector<bool> results;
    const auto like = [&] { m_visit->RequestLikeIt([&](bool succeeded) { results.push_back(succeeded); }); };
    Arrive(5);
    like();
    EXPECT_TRUE(Answer().ends_with("W0060021"));

    m_lobby.heard.clear();
    Arrive(4);
    like();
    EXPECT_EQ(m_server.LastBody(), R"({"targetUserNo":100})");
    m_server.Reply(R"({"likeItCount": 5, "fromLikeItCount": 9})");
    // By now the count is 5 again and this lobby is already liked; the answer is W0060022 and not
    // W0060021, so the liked lobby is told first.
    like();
    EXPECT_TRUE(Answer().ends_with("W0060022"));
    EXPECT_EQ(results, (std::vector{false, true, false}));
    EXPECT_EQ(std::tuple(m_visit->fromLikeIt(), m_server.Commands()), std::tuple(9, Commands{}));
}

} // namespace
} // namespace game
