/*
 * Drives new-item badges with server replies, tab changes and direct state, and reads back their
 * counts or texts. A delivered reply changes the player's state first, and the badges that listen
 * through the shared event manager count again afterwards. Some badges count items by their new
 * state, others ask a listener, add up mail totals, combine other badges or switch their source by
 * type. The fixture starts the event manager before a screen is made and ends it with the test.
 */
#include "screens/lobby/balloons/LobbyNewMarkUpdater.h"
#include "state/Holder.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/ItemInven.h"
#include "tests/ui/components/ComponentFixture.h"
#include "ui/components/newmark/NewMarkEventManager.h"
#include "ui/components/newmark/NewMarkKinds.h"
#include "ui/components/tabs/TabView.h"

using namespace game;
using engine::Ref;

namespace {

/// Counts the player's items.
class TestItemsMark : public AbstractNewMarkAndCountPrefabPartsWithType<Ref<QZItem>> {
    ENGINE_CLASS(TestItemsMark, AbstractNewMarkAndCountPrefabPartsWithType<Ref<QZItem>>)

public:
    // Raised by SetUpdated, which lets a test tell how often the badge was really refreshed and
    // not just what it shows.
    int updates = 0;

protected:
    std::vector<Ref<QZItem>> items() override { return InvenTF::Items()->listItems(); }
    void SetUpdated() override { ++updates; }
};
CLASS_TABLE(TestItemsMark)

class NewMarkTest : public ComponentFixture {
protected:
    NewMarkTest() {
        static const engine::ClassTable* const classes[] = {&TestItemsMark::Class()};
        // The class has to be registered before Make reads a screen text that names TestItemsMark.
        engine::Classes::Register(classes);
        NewMarkEventManager::Instance().Initialization();
    }
    // Pairs with Initialization in the constructor; the manager is a shared instance and would
    // otherwise carry its state into the next test.
    ~NewMarkTest() override { NewMarkEventManager::Instance().Finalization(); }

    /// The badge's text, or "-" while it is hidden.
    std::string Badge(std::string_view name) const {
        // The activity of the Mark child decides, not its text, since a hidden mark may still hold
        // an old number.
        const Ref<engine::GameObject> mark = Object(name)->FindByName("Mark");
        return mark->IsActive() ? mark->GetComponentInChildren<LocalizeText>()->text() : "-";
    }
    void ReceiveItem(int serial, int itemID) {
        // Doubled braces come out as single ones in the formatted JSON, while {0} and {1} take the
        // serial and the item ID.
        m_server.Deliver("UnlockUserCharParts",
                         engine::Format(R"({{"item": {{"isn": {0}, "itemID": {1}, "qty": 1}}}})", serial, itemID));
    }
};

TEST_F(NewMarkTest, ThingsAgeAsTheirTabIsVisitedAndEveryBadgeFollows) {
    // Both badges count the same items but differ in the states they accept: OnTab still counts
    // OldButShowNew, OnMenu stops at New. The option's list has one badge, so it belongs to tab 0,
    // and tab 1 has none.
    Make(R"(TabViewByContents { tabs = @Tabs }
        TabViewWithOption_SetNewState { newMarkPrefabParts = [@OnTab] }
        object Tabs { object Items {} object Other {} }
        object OnTab {
            TestItemsMark { m_Parts = "UI/Marks/Count", showNewAsCountText = true, m_ShowNewStates = [New, OldButShowNew] }
        }
        object OnMenu { TestItemsMark { m_Parts = "UI/Marks/Count", showNewAsCountText = true, m_ShowNewStates = [New] } })");
    const auto badges = [&] { return Badge("OnTab") + Badge("OnMenu"); };
    EXPECT_EQ(badges(), "--");
    ReceiveItem(1, 76011);
    ReceiveItem(2, 77011);
    EXPECT_EQ(badges(), "22") << "they count after the inventory has taken the reply";
    // Choosing tab 1 first ages nothing. Visiting tab 0 moves the items from New to OldButShowNew,
    // so OnMenu empties while OnTab keeps 2. Choosing tab 0 again changes nothing, and leaving it
    // for tab 1 ages them once more, which empties OnTab too.
    for (const auto& [tab, expected] : {std::pair{1, "22"}, {0, "2-"}, {0, "2-"}, {1, "--"}, {0, "--"}}) {
        Part<TabView>()->SetSelected(tab);
        EXPECT_EQ(badges(), expected) << tab;
    }
    // Two replies and five selections make seven events, so at least three of them passed without
    // refreshing this badge.
    EXPECT_EQ(Part<TestItemsMark>("OnTab")->updates, 4);
}

TEST_F(NewMarkTest, AFailedReplyHasNothingCounted) {
    Make(R"(object Mail { NewMarkCountPrefabParts { m_Parts = "UI/Marks/Count", showNewAsCountText = true } })");
    // The listener would give 3 whenever it is asked, so a hidden badge after the failed reply
    // means that the reply led to no count.
    Part<NewMarkCountPrefabParts>("Mail")->SetCountListener([] { return 3; });
    m_server.Deliver("ReadNotice", R"({"err": 1})");
    EXPECT_EQ(Badge("Mail"), "-");
    m_server.Deliver("ReadNotice");
    EXPECT_EQ(Badge("Mail"), "3");
}

TEST_F(NewMarkTest, ABadgeOfBadgesTakesTheFirstCountAndGivesWayToAFullInventory) {
    Make(R"(object None { NewMarkCountPrefabParts {} }
        object Three { NewMarkCountPrefabParts { count = 3 } }
        object Five { NewMarkCountPrefabParts { count = 5 } }
        object Full { FullMarkPrefabParts { m_InvenTypes = [COMMON] } }
        MultipleNewMark { hideWhenFull = true, fullMarkParts = @Full, newMarkList = [@None, @Three, @Five] })");
    // None has no count and is passed over; Three is the next in the list, and its 3 is taken as
    // it is, neither added to Five's nor replaced by the larger number.
    EXPECT_EQ(Part<MultipleNewMark>()->GetNewCount(), 3);
    ReceiveItem(1, 20011);
    // With this one item the COMMON inventory counts as full, and hideWhenFull then turns the
    // result to 0 although Three still has its count.
    EXPECT_EQ(Part<MultipleNewMark>()->GetNewCount(), 0);
}

TEST_F(NewMarkTest, AMailBadgeCountsByItsTab) {
    Make(R"(object All { PostNewMarkPrefabParts {} }
        object Notices { PostNewMarkPrefabParts { postType = MAIL_TYPE_NOTICE } }
        object Listed { PostNewMarkPrefabParts { postType = MAIL_TYPE_NORMAL } })");
    Holder<PostTF>().unreadPostCount = 3;
    Holder<PostTF>().unreadNoticePostCount = 2;
    // Without a type the two totals are added, 3 + 2 = 5. The notice type takes the notice total
    // alone, and the normal type uses neither of them.
    for (const auto& [name, count] : {std::pair{"All", 5}, {"Notices", 2}, {"Listed", 0}})
        EXPECT_EQ(Part<PostNewMarkPrefabParts>(name)->GetNewCount(), count) << name;
}

TEST_F(NewMarkTest, TheLobbysBadgeCountsByItsMenu) {
    Make(R"(NewMarkCountPrefabParts {} LobbyNewMarkUpdater { newMarkParts = @/ })");
    ReceiveItem(1, 76011);
    m_server.Deliver("BuyGoods", R"({"rewards": [{"itemType": 600, "itemID": 1008, "newYN": 1}]})");
    // Both attendance IDs appear in the displayed list and in the user's list, which gives
    // ATTENDANCE its count of 2.
    m_server.Deliver("AttendanceInfo", R"({"displayAttendList": [
        {"attendanceId": 5, "category": 2, "endDate": 1800000000}, {"attendanceId": 6, "category": 2, "endDate": 1800000000}],
        "userAttendanceList": [{"attendanceId": 5}, {"attendanceId": 6}]})");
    using enum NEWMARK_TYPE;
    // One badge serves all the types in turn, so Set must replace the former source of the count
    // completely: a leftover from USERCUMA would show as a 1 at MAILBOX.
    for (const auto& [type, count] : {std::pair{LOBBYDECO, 0},
                                      {USERCUMA, 1},
                                      {NONE, 1},
                                      {MAILBOX, 0},
                                      {POSTER, 1},
                                      {ATTENDANCE, 2},
                                      {DICTIONARY, 1}}) {
        Part<LobbyNewMarkUpdater>()->Set(type);
        EXPECT_EQ(Part<NewMarkCountPrefabParts>()->GetNewCount(), count) << engine::EnumText(type);
    }
}

} // namespace
