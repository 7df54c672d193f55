/*
 * Plays the inventory, its popups and the enchanting screen by script and checks what they post
 * and what they show. A test gives medals and items, opens a screen, then touches it or calls it
 * directly. The request is compared as text, and a reply handed to m_server changes InvenTF, from
 * which the screen has to catch up. Several tests make such a change while another screen lies on
 * top, since a covered screen must check its choice again when it returns.
 */
#include "client/script/ObjectQuery.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/widgets/Button.h"
#include "screens/medal/inventory/InventoryAddExpPopup.h"
#include "screens/medal/inventory/RandomPickPopup.h"
#include "tests/screens/medal/inventory/InventoryScreenFixture.h"
#include "triggers/engine/ViewProperty.h"
#include "ui/parts/lists/InventoryDetailConsumable.h"
#include "ui/parts/lists/MyMedalItems.h"
#include "ui/parts/lists/MyQZItems.h"

using engine::Ref;

namespace game {
namespace {

class InventoryScreen : public InventoryScreenFixture {
protected:
    // Clicks the button itself and not a point on the screen, so a popup that has opened above it
    // can't swallow the second click. at(0) throws if nothing has that path.
    void TouchTwice(const char* path) {
        const auto button = ObjectQuery::Find(path).at(0)->GetComponent<engine::Button>();
        button->Click();
        Steps(3);
        // The first click may have closed the popup and destroyed the button; the reference is
        // then false.
        if (button) button->Click();
    }
    /// Another screen covers the inventory while that happens.
    template <class Change>
    void Meanwhile(Change change) {
        const auto above = CreateUIView<ViewController>("UserFrameUI");
        above->Open(Tween::No);
        // Gives the screen below time to be covered before the change comes.
        Steps(5);
        change();
        // Closing only begins here. The caller has to run on before the screen below has caught
        // up.
        above->Close(Tween::No);
    }
};

TEST_F(InventoryScreen, AnOrderFromOutsideShowsEveryKindFirstAndThePlayersOwnDoesNot) {
    GiveMedal(21, Fernling, 1, 9);
    GiveMedal(22, Fernling, 1, 8);
    const Ref<InventoryUI> screen = OpenInventory();
    const Ref<MyMedalItems> list = screen->Owner().GetComponentInChildren<MyMedalItems>();
    const auto placeOf = [&](std::int64_t serial) { return FindIndexByUniqueID(list->Items(), {UserNo, serial}); };

    // Eight medals of six kinds. The first of each kind fill the places 0 to 5, with medal 21 at
    // level 9 for the Fernlings. The other two Fernlings follow by level: 22 at place 6, and medal
    // 6 at place 7.
    screen->SetSortType(0);
    EXPECT_EQ(placeOf(22), 6);
    EXPECT_EQ(placeOf(6), 7);

    // The player's own order puts no kind first, so levels 9 and 8 stand side by side.
    Play("touch MedalsPage/Sort \n touch Options/Level");
    EXPECT_EQ(placeOf(22), placeOf(21) + 1);
}

TEST_F(InventoryScreen, ATutorialChoosesTheTabItsOrderAndACell) {
    GiveItem(31, Sword);
    GiveItem(32, Sword);
    GiveItem(33, FinestSword);
    const Ref<InventoryUI> screen = OpenInventory();
    // Writes by name, as a tutorial does, and runs three steps so that the next write meets the
    // list as the last one left it.
    const auto write = [&](const std::string& property, std::int32_t value) {
        ViewProperty::Find("InventoryUI." + property).Write(screen, value);
        Steps(3);
    };
    write("selectTab", 1);
    write("sortType", 0);
    const auto& items = screen->Owner().GetComponentInChildren<MyQZItems>()->Items();
    ASSERT_EQ(items.size(), 3u);
    // Two equal swords and a finer one: the first two cells must differ and the second plain sword
    // comes last. Which kind leads is left open.
    EXPECT_EQ(items.back()->ItemID(), Sword);
    EXPECT_NE(items[0]->ItemID(), items[1]->ItemID());
    write("selectItemIndex", 0);
    Play("expect InventoryDetailEquip/Title *");
}

TEST_F(InventoryScreen, ADoubleTouchTurnsTheLockOnce) {
    OpenInventory();
    Pass(1);
    // No reply has come between the clicks. A second request would turn the lock back again.
    TouchTwice("Chosen/Lock");
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>{"LockFennik"});
}

TEST_F(InventoryScreen, AHighRankAndAThemeMedalAreAskedForOneAfterTheOther) {
    AddRows("CharList",
            "1101,CHAR_CAPLING,1005,105,4,1,2,1,10000,10000,9500,3.2,600,0.5,0,1005,UI/Portrait/Capling,0,0,1,1");
    // Medal 21 has rank 5 but asks only the theme question; medal 22, a Fernling of rank 4, brings
    // the one about rank. Negative keeps medal 21 picked, so touching the second cell makes it
    // two.
    GiveMedal(21, 1101, 5, 20);
    GiveMedal(22, Fernling, 4, 19);
    OpenInventory();
    Play(R"(touch MedalsPage/AskSell
            touch OwnedMedalCell#1
            touch MedalsPage/SellBar/Sell
            expect MessageBox INVEN_POP_SELL_CHAR_THEME
            touch MessageBox/Negative
            touch OwnedMedalCell#2
            wait 0.6s
            touch MedalsPage/SellBar/Sell
            expect MessageBox INVEN_POP_SELL_CHAR_RANK
            touch MessageBox/Positive
            expect MessageBox INVEN_POP_SELL_CHAR_THEME)");
    // The first yes only leads to the second question. Nothing may be posted until both are
    // answered.
    EXPECT_TRUE(m_server.Commands().empty());
    Play("touch MessageBox/Positive");
    EXPECT_EQ(m_server.LastBody(), R"({"medalNo":"21,22"})");
}

TEST_F(InventoryScreen, EachStackOfBerriesIsFedUnderItsOwnNumberAndNoFurtherThanTheTop) {
    GiveMedal(21, Fernling);
    GiveItem(31, Berry, 2);
    GiveItem(32, Berry, 999);
    Run(InventoryAddExpPopup::OpenMine({UserNo, 21}, {UserNo, 32}, 999, {}));
    const Ref<InventoryAddExpPopup> popup = UI::Manager::GetPlaying<InventoryAddExpPopup>();
    // What is left to the top may fall a little below 0, as the last berry can carry more than is
    // needed, but not by 100 or more.
    EXPECT_GT(popup->GetAvailableExp(), -100);
    EXPECT_LE(popup->GetAvailableExp(), 0);

    // Minus on stack 32 makes room for one berry. Max on stack 31 then takes 1 of its 2, and Plus
    // adds no more, hence "31-1".
    Play("touch ExpItemRow#2/Minus \n touch ExpItemRow#1/Max \n touch ExpItemRow#1/Plus \n touch "
         "InventoryAddExpPopup/Use");
    // Only the start is compared, because the count for stack 32 depends on how much the medal
    // needs.
    EXPECT_NE(m_server.LastBody().find(R"("items":"31-1,32-)"), std::string::npos) << m_server.LastBody();
}

TEST_F(InventoryScreen, NoMoreBerriesAreCountedInThanThereAre) {
    GiveMedal(21, Fernling);
    GiveItem(31, Berry, 2);
    // Five are asked for and the stack has 2, so the count stops at 2.
    Run(InventoryAddExpPopup::OpenMine({UserNo, 21}, {UserNo, 31}, 5, {}));
    Play("expect ExpItemRow/Count 2");

    UI::Manager::GetPlaying<InventoryAddExpPopup>()->ResetAmount(nullptr);
    // Touches Use even though it is grey: with a count of 0 nothing may be posted, whatever the
    // button looks like.
    Play("expect ExpItemRow/Count 0 \n touch InventoryAddExpPopup/Use though grey");
    EXPECT_TRUE(m_server.Posted().empty());
}

TEST_F(InventoryScreen, AMarksOwnPopupLeadsToItsTrade) {
    constexpr std::int32_t MarkOfCoilkeep = 80002;
    const auto asking = InventoryDetailConsumable::OpenAndWaitAsyncOperation::Start(
        std::make_shared<MyMedalData>(), GiveItem(41, MarkOfCoilkeep, 12), false);
    // The player has 12 marks and the trade takes 5, shown as 12/5. The first popup must close and
    // not stay beneath the trade.
    Play("touch InventoryDetailConsumable/Use \n expect WantedMarkExchangePopup/Mark 12/5 \n "
         "expect no InventoryDetailConsumable");
}

TEST_F(InventoryScreen, DoubleTouchesAskOnceAndSellOnce) {
    GiveItem(31, Sword);
    OpenInventory();
    Play("touch EquipmentTab \n touch EquipmentPage/AskSell \n touch OwnedItemCell \n wait 1s");
    // The second click must not open a second question. If it did, one would still be there after
    // the sale, which the last line of the test looks for.
    TouchTwice("EquipmentPage/SellBar/Sell");
    Pass(1);
    TouchTwice("MessageBox/Positive");
    Pass(1);
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>{"SellItem"});
    EXPECT_TRUE(ObjectQuery::Find("MessageBox/Positive").empty());
}

TEST_F(InventoryScreen, ABoxWhoseClipNeverTellsOfItsOpeningStillShowsItsReward) {
    GiveItem(31, SurpriseBox);
    Run(RandomPickPopup::OpenMine({UserNo, 31}));
    const auto player = UI::Manager::GetPlaying<RandomPickPopup>()->GetComponent<engine::ClipPlayer>();
    // The clip is swapped before the reply comes, so the popup has to reach the reward without a
    // word from the clip.
    player->SetDefaultClip(engine::Resources::Load<engine::AnimationClip>("UI/Motion/PopIn"));
    m_server.Reply(R"({"rewards": [{"itemType": 300, "itemID": 30001, "qty": 1}]})");
    Play("touch RewardPopup/Positive \n wait gone RandomPickPopup");
}

TEST_F(InventoryScreen, MaterialsAreSentOnceEachAndAFailedEnchantingKeepsItsTarget) {
    const auto target = GiveItem(31, Sword);
    const auto spare = GiveItem(32, Sword);
    const Ref<EquipmentEnchantUI> screen = OpenEnchanting(target);
    // One click takes the whole stack, so the two whetstones are sent as "33-2". The entries
    // follow the order of the clicks.
    screen->OnClickItem(GiveItem(33, Whetstone, 2));
    screen->OnClickItem(spare);
    screen->RequestEnchantEquip();
    EXPECT_EQ(m_server.LastBody(), R"({"targetItemIsn":31,"items":"33-2,32-1"})");

    // The enchanting fails and both materials are used up, but the target comes back unchanged.
    m_server.Reply(R"({"enchantSuccess": 0, "item": {"isn": 31, "itemID": 20011}, "delEquipItems": [32, 33]})");
    // The list keeps its second cell while the failure is shown and drops it afterwards. Then the
    // target must still be in its slot and the way back open.
    Play("wait for Show/Failure \n wait for EnchantCell#2 \n wait gone Show \n expect no EnchantCell#2");
    EXPECT_TRUE(screen->IsExistsInMainSlot(target));
    EXPECT_FALSE(screen->blockBackPressed());
}

TEST_F(InventoryScreen, EnchantingTakesUpThePiecesThatAreLeft) {
    const Ref<EquipmentEnchantUI> screen = OpenEnchanting(GiveItem(31, Sword));
    for (const auto& item : {GiveItem(32, Sword), GiveItem(33, Sword), GiveItem(34, Whetstone, 3)})
        screen->OnClickItem(item);
    Steps(3);
    const auto sell = [this](const char* sold) {
        // The doubled braces are Format's way to write a single one. A quantity tells what is
        // left, and 0 means that the piece is gone.
        Meanwhile([&] { m_server.Deliver("SellItem", engine::Format(R"({{"sellItems": [{0}]}})", sold)); });
        Steps(3);
        // Clears the earlier request, so that LastBody can't return it when this round posts
        // nothing.
        m_server.Posted().clear();
        UI::Manager::GetPlaying<EquipmentEnchantUI>()->RequestEnchantEquip();
        return m_server.LastBody();
    };
    // Sword 33 is gone and 2 of the 3 whetstones are left, so the request names sword 32 and just
    // 2 of stack 34.
    EXPECT_EQ(sell(R"({"isn": 33, "qty": 0}, {"isn": 34, "qty": 2})"), R"({"targetItemIsn":31,"items":"32-1,34-2"})");
    // Without its target there is nothing to enchant: no request goes out, and the material slots
    // are emptied too.
    EXPECT_EQ(sell(R"({"isn": 31, "qty": 0})"), "nothing was posted");
    Play("expect no TargetSlot/Held\nexpect no EquipmentEnchantUI/Slot1/Held");
}

TEST_F(InventoryScreen, EquipmentAtItsLastGradeIsNoTargetAndSaysSoOnlyWhenItIsTouched) {
    OpenEnchanting(GiveItem(31, FinestSword));
    // The same sword is turned down twice: without a message when the screen opens with it, and
    // with one when its cell is touched.
    Play(R"(wait 1s
            expect no MessageAlarmUI
            touch EnchantCell
            expect MessageAlarmUI EQUIP_UPGREAD_WARNING_MAXLEVEL
            expect no TargetSlot/Held)");
}

TEST_F(InventoryScreen, TheEnchantingListScrollsFromItsCells) {
    // 39 swords, more than fit on the screen, so that the list has somewhere to scroll.
    for (std::int64_t serial = 31; serial < 70; ++serial)
        GiveItem(serial, Sword);
    OpenEnchanting(nullptr);
    Play("drag EnchantCell#6 by 0 500 \n expect no TargetSlot/Held");
    // The first cell now shows a later item, so the drag moved the list, and it didn't count as a
    // touch that picks a target.
    EXPECT_GT(ObjectQuery::Find("EnchantCell").at(0)->GetComponent<ListItemView>()->Index(), 0);
}

TEST_F(InventoryScreen, TheStoryAndTheMarkFollowTheChosenMedalAlsoWhenItIsSold) {
    OpenInventory();
    Play("touch OwnedMedalCell=$CHAR_LUMIPIP\ntouch Chosen/Tell\nexpect Chosen/Story $CHAR_DESC_1004\n"
         "touch OwnedMedalCell=$CHAR_MOSSHORN\nexpect Chosen/Story $CHAR_DESC_1003\n"
         "touch MedalsPage/AskSell\ntouch OwnedMedalCell=$CHAR_MOSSHORN\ntouch MedalsPage/SellBar/Sell\n"
         "touch MessageBox/Positive\nwait 0.5s");
    // Medal 3 is the Mosshorn whose story is open. After the sale another medal is chosen by
    // itself, and the story must not stay behind.
    m_server.Reply(R"({"gold": 1100, "delMedals": [3]})");
    Play("wait for OwnedMedalCell/Selected");
    EXPECT_FALSE(ObjectQuery::Shows(*ObjectQuery::Find("Chosen/Story").at(0), "*CHAR_DESC_1003*"));
}

TEST_F(InventoryScreen, APickThatCanNoLongerBeSoldIsDroppedWithAWord) {
    constexpr std::int32_t Acornet = 1007, Bumblevolt = 1008;
    GiveMedal(21, Acornet, 1, 9);
    GiveMedal(22, Bumblevolt, 1, 8);
    OpenInventory();
    // Messages from the start of selling have to be gone first, or the later check could take one
    // of them for the word about the dropped pick.
    Play("touch MedalsPage/AskSell\ntouch OwnedMedalCell=$CHAR_ACORNET\ntouch OwnedMedalCell=$CHAR_BUMBLEVOLT\n"
         "wait gone MessageAlarmUI");
    // Locks medal 21 while the inventory is covered. On return it leaves the picks with a message,
    // and the sale goes on with medal 22 alone.
    Meanwhile([] { QZMedal::Search({UserNo, 21})->locked = true; });
    Play("expect MessageAlarmUI $INVEN_MSG_CHAR_EXCEPT\ntouch MedalsPage/SellBar/Sell\n"
         "touch MessageBox/Positive\nwait 0.5s");
    EXPECT_EQ(m_server.LastBody(), R"({"medalNo":"22"})");
}

TEST_F(InventoryScreen, EquipmentTellsWhetherTheChosenMedalWearsIt) {
    GiveItem(31, Sword);
    // The item says that it is worn and the medal's slot says by whom, so the reply carries both.
    // Wearer shows for either medal, Own only when medal 3 is the chosen one.
    m_server.Deliver("EquipItem", R"({"items": [{"isn": 31, "itemID": 20011, "qty": 1, "equipYN": 1}],
        "medals": [{"medalNo": 3, "fennikID": 1003, "rank": 1, "lv": 1, "eSlot": 31}]})");
    OpenInventory();
    Play("touch OwnedMedalCell=$CHAR_MOSSHORN\ntouch EquipmentTab\nwait for OwnedItemCell/Wearer/Own\n"
         "touch MedalsTab\ntouch OwnedMedalCell=$CHAR_LUMIPIP\ntouch EquipmentTab\nwait for OwnedItemCell/Wearer\n"
         "expect no OwnedItemCell/Wearer/Own");
}

TEST_F(InventoryScreen, TheChosenMedalShowsWhatItsEquipmentHasBecomeMeanwhile) {
    GiveItem(31, Sword);
    m_server.Deliver("EquipItem", R"({"items": [{"isn": 31, "itemID": 20011, "qty": 1, "equipYN": 1}],
        "medals": [{"medalNo": 3, "fennikID": 1003, "rank": 1, "lv": 1, "eSlot": 31}]})");
    OpenInventory();
    Play("touch OwnedMedalCell=$CHAR_MOSSHORN\nexpect no Chosen/Worn/Enchanting");
    Meanwhile([&] {
        // The reply names only the item and not medal 3, which wears it. The chosen medal's view
        // still has to follow the sword to level 2.
        m_server.Deliver("EnchantItem", R"({"enchantSuccess": 1,
            "item": {"isn": 31, "itemID": 20011, "qty": 1, "encLv": 2, "equipYN": 1}})");
    });
    Play("expect Chosen/Worn/Enchanting *2");
}

/// The popup closes once its item may have been used.
TEST_F(InventoryScreen, AnItemsPopupStaysWhenAnotherItemIsSeen) {
    GiveItem(41, Berry, 3);
    OpenInventory();
    Play("touch ItemsTab\ntouch OwnedItemCell\nwait for InventoryDetailConsumable\nwait 0.5s");
    InvenTF::Items()->UpdateLastUpdatedTime(); // as a mark that goes out does
    // The berries haven't changed, so news about the inventory as a whole must not close their
    // popup.
    Play("wait 0.5s\nexpect InventoryDetailConsumable/Title *");
}

} // namespace
} // namespace game
