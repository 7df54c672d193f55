/*
 * Checks how the friends holder keeps its lists, the things friends lend and the call-up marks,
 * and how the lobby's deck is edited. The fixture fills the holder with one reply; tests deliver
 * further replies through m_server and compare what the holder and the global QZMedal::Search and
 * QZItem::Search find. A lent thing is known by its owner's number together with its serial, so it
 * may share a serial with one of the player's own.
 */
#include "core/time/TimeManager.h"
#include "state/FriendsInfoTF.h"
#include "state/LobbyTF.h"
#include "state/VisitFriendTF.h"
#include "state/stages/StageTF.h"
#include "tests/state/InventoryFixture.h"

namespace game {
namespace {

class FriendsTest : public InventoryFixture {
protected:
    using Numbers = std::vector<std::int64_t>;

    FriendsTest() {
        m_server.Deliver("FriendList", R"({"remainDeleteCount": 1,
            "friends": [
                {"userNo": 100, "medal": {"medalNo": 1, "fennikID": 1002, "rank": 2, "lv": 4, "eSlot": 5},
                 "items": [{"isn": 5, "itemID": 20011}]},
                {"userNo": 101}],
            "systemFriends": [{"userNo": 10, "medal": {"medalNo": 1, "fennikID": 1004, "rank": 2, "lv": 1}}]})");
    }

    Numbers Of(FriendType type) const { return m_friends->GetAllFriendsUsn(type); }

    // This initialiser runs before the constructor's body, so the holder exists when the first
    // FriendList reply arrives.
    engine::Ref<FriendsInfoTF> m_friends = MakeHolder<FriendsInfoTF>();
};

// The medal of system friend 10 lives, since the global search finds it, yet the holder's own
// searches and listFriendMedal pass it over: of two lent medals, one is listed.
TEST_F(FriendsTest, WhatFriendsLendLivesAndOnlyThatOfRealOnesIsListed) {
    EXPECT_EQ(Of(FriendType::MyFriend), (Numbers{100, 101}));
    EXPECT_EQ(m_friends->listFriendMedal().size(), 1u);
    EXPECT_EQ(m_friends->SearchMedalByUsn(100)->level(), 4);
    EXPECT_TRUE(QZItem::Search({100, 5}));
    EXPECT_TRUE(QZMedal::Search({10, 1}));
    EXPECT_EQ(m_friends->SearchMedal({100, 1}), m_friends->SearchMedalByUsn(100));
    EXPECT_FALSE(m_friends->SearchMedalByUsn(10) || m_friends->SearchMedal({10, 1}));
}

// The list replaces the former one as a whole: medal 1 of friend 100 gives way to medal 2, friend
// 101 goes, and the missing systemFriends key empties that list too.
TEST_F(FriendsTest, ANewListTakesAwayWhatItNoLongerHas) {
    m_server.Deliver(
        "FriendList",
        R"({"friends": [{"userNo": 100, "medal": {"medalNo": 2, "fennikID": 1003, "rank": 1, "lv": 1}}]})");

    EXPECT_EQ(Of(FriendType::MyFriend), Numbers{100});
    EXPECT_EQ(Of(FriendType::SystemFriend), Numbers{});
    EXPECT_EQ(SerialsOf(m_friends->listFriendMedal()), Serials{2});
    EXPECT_TRUE(m_friends->listFriendItem().empty());
    EXPECT_FALSE(QZMedal::Search({100, 1}));
    EXPECT_FALSE(QZMedal::Search({10, 1}));
}

TEST_F(FriendsTest, TheMedalThatTheChosenStageLendsOutlastsAListOfFriends) {
    const auto stages = MakeHolder<StageTF>();
    stages->SetStageID(1010302);
    // Both an empty systemFriends and a missing one are tried, since either normally clears the
    // list that now holds friend 91.
    for (const char* list : {R"({"friends": [], "systemFriends": []})", R"({"friends": []})"}) {
        m_server.Deliver("PossibleStageForNewMedal", R"({"systemFriends": [], "friends": [], "sampleSystemFriend":
            {"userNo": 91, "medal": {"medalNo": 1012, "fennikID": 1012, "rank": 2, "lv": 1}}})");
        m_server.Deliver("FriendList", list);
        EXPECT_EQ(Of(FriendType::SystemFriend), Numbers{91});
        EXPECT_TRUE(QZMedal::Search(m_decks->GetCurrentDeck().front())) << list;
    }
    // Once the stage is set to 0, even an empty reply takes friend 91 away.
    stages->SetStageID(0);
    m_server.Deliver("FriendList", "{}");
    EXPECT_EQ(Of(FriendType::SystemFriend), Numbers{});
}

TEST_F(FriendsTest, AnAcceptedRequestBecomesAFriendAndADeletedFriendLeavesEveryList) {
    m_server.Deliver("FriendRequestList", R"({"reqFriendList": [{"userNo": 102}, {"userNo": 103}]})");
    // One command carries two kinds of answer: addFriend moves 102 to the friends, while deny just
    // drops 103. Both leave the received requests.
    m_server.Deliver("AcceptFriend", R"({"addFriend": {"userNo": 102}})");
    m_server.Deliver("AcceptFriend", R"({"deny": 103})");
    EXPECT_EQ(Of(FriendType::ReceiveCall), Numbers{});

    // Friend 100 is put in the search results as well, so the deletion has to clear two lists and
    // the lent medal.
    m_server.Deliver("SearchUser", R"({"searchUserInfo": [{"userNo": 100}]})");
    m_friends->RequestDeleteFriend(100);
    m_server.Reply(R"({"deleteFriendNo": 100})");
    EXPECT_EQ(Of(FriendType::MyFriend), (Numbers{101, 102}));
    EXPECT_EQ(Of(FriendType::Search), Numbers{});
    EXPECT_TRUE(m_friends->listFriendMedal().empty());
}

TEST_F(FriendsTest, TheCallUpMarkStaysNewUntilTheFriendCanBeCalledAgain) {
    TimeManager::Instance()->SetServerNow(1'800'000'000);
    // ntTime lies 600 seconds ahead of the clock, so 100 stays New while 101, without a call-up,
    // moves on to OldButShowNew.
    m_server.Deliver("StartStage", R"({"friendCallUp": {"userNo": 100, "ntTime": 1800000600}})");
    m_friends->SetAllFriendCoolTimeNewMark(NewState::OldButShowNew);
    EXPECT_EQ(m_friends->GetDisplayCoolTimeNewMark(100), NewState::New);
    EXPECT_EQ(m_friends->GetDisplayCoolTimeNewMark(101), NewState::OldButShowNew);

    // One second past ntTime the same call moves 100 on by one step, and takes 101 from
    // OldButShowNew to Old.
    TimeManager::Instance()->SetServerNow(1'800'000'601);
    m_friends->SetAllFriendCoolTimeNewMark(NewState::OldButShowNew);
    EXPECT_EQ(m_friends->GetDisplayCoolTimeNewMark(100), NewState::OldButShowNew);
    EXPECT_EQ(m_friends->GetDisplayCoolTimeNewMark(101), NewState::Old);
}

TEST_F(FriendsTest, TheLobbysDeckIsSentAsItIsEditedAndSavedOnlyByTheCaller) {
    const engine::Ref<LobbyTF> lobby = MakeHolder<LobbyTF>();
    // The login put medal 1 in the second slot, so the body names medals 2 and 1, while
    // GetDeckMedal(0) stays empty: sending doesn't save the edit.
    lobby->deckHelper()->Set(0, Own(2));
    lobby->RequestChangeLobbyDeck(nullptr);

    EXPECT_NE(m_server.LastBody().find(R"("medalNo1":2,"medalNo2":1,)"), std::string::npos) << m_server.LastBody();
    EXPECT_FALSE(lobby->GetDeckMedal(0));
    EXPECT_EQ(lobby->GetDeckMedal(1), Medal(1));
    EXPECT_FALSE(lobby->GetDeckMedal(6));

    const auto walking = [&] {
        Serials serials;
        for (const unique::id& medal : m_decks->GetLobbyDeck())
            serials.push_back(medal.osn);
        return serials;
    };
    lobby->SetDeckInfo({.medals = {0, 3, 0, 0, 0, 2}});
    EXPECT_EQ(walking(), (Serials{0, 3, 0, 0, 0, 2}));
    lobby->PseudoRecvLobbyInfo();
    Serials chosen = walking();
    // The three medals may come in any order, so just these places are sorted; the zeros must
    // already stand behind them.
    std::ranges::sort(chosen.begin(), chosen.begin() + 3);
    EXPECT_EQ(chosen, (Serials{1, 2, 3, 0, 0, 0}));
}

/// Both players have asked each other, and the other one has accepted.
TEST_F(FriendsTest, WhoHasBecomeAFriendNoLongerAsksAndStaysOneWhenTheRequestIsRefused) {
    m_server.Deliver("FriendRequestList", R"({"reqFriendList": [{"userNo": 102}, {"userNo": 103}]})");
    m_server.Deliver("FriendList", R"({"friends": [{"userNo": 102}]})");
    EXPECT_EQ(Of(FriendType::ReceiveCall), Numbers{103});
    m_server.Deliver("AcceptFriend", R"({"deny": 102})"); // from a screen that still shows the request
    EXPECT_EQ(Of(FriendType::MyFriend), Numbers{102});
    m_server.Deliver("FriendRequestList", R"({"reqFriendList": []})");
    EXPECT_EQ(Of(FriendType::ReceiveCall), Numbers{});
}

} // namespace
} // namespace game
