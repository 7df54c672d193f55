/*
 * Checks the lists of owned medals and items: the sources that fill them, and the sort groups,
 * badges, selections and sales that work on them. Each test builds one screen with Make from a
 * template text, on top of the inventory of InventoryFixture, and then drives its components
 * through the calls and events which that template wires together. Results are compared as serials
 * through Listed. As the tests use it, the inventory holds medals 1 to 3 with a fourth slot free,
 * and items 11 to 15; medal 1 is locked and stands in the deck.
 */
#include "core/prefs/UserPlayerPrefs.h"
#include "core/time/TimeManager.h"
#include "engine/objects/Instantiate.h"
#include "records/server/InventoryRecords.h"
#include "screens/deck/EditDeckMine.h"
#include "screens/medal/inventory/SellMyBaseItems.h"
#include "state/FriendsInfoTF.h"
#include "state/inventory/DeckHelper.h"
#include "state/shop/ShopTF.h"
#include "tests/ExpectedErrors.h"
#include "tests/state/InventoryFixture.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/lists/InventoryDetailConsumable.h"
#include "ui/parts/lists/MyItems.h"
#include "ui/parts/lists/MyMedalItems.h"
#include "ui/parts/lists/MyQZItems.h"
#include "ui/parts/lists/OwnedSelections.h"

using engine::GameObject;
using engine::Ref;

namespace game {
namespace {

class OwnedListTest : public InventoryFixture {
protected:
    OwnedListTest() {
        // Sort groups keep their last option in these preferences, so they are loaded before a
        // test makes its screen.
        UserPlayerPrefs::Load("tag");
        MessageAlarmUI::enableMessageAlarm = false;
    }

    /// The `T` of an object with these components. Its lists have no cells.
    template <class T>
    Ref<T> Make(const std::string& components) {
        // The text becomes the body of the root object, so T has to stand there and not on a
        // child. In the templates "@/" points to this root and "@Name" to an object below it. The
        // file name is the same for every call, and each test calls this once.
        m_folder.Write("tables/Screen.prefab", "object Screen { " + components + " }");
        engine::Resources::SetFolders({m_folder.Path() + "/tables"});
        return engine::Instantiate(engine::Resources::Load<GameObject>("Screen"))->GetComponent<T>();
    }
    /// 0 for an empty slot.
    static Serials Listed(const auto& records) {
        // An empty record gives a unique ID whose serial is 0, so it keeps its place in the
        // result. That lets a test check positions as well as contents.
        Serials serials;
        for (const auto& record : records)
            serials.push_back(record->UniqueID().osn);
        return serials;
    }
    // With three medals there already and room for four, one call fills the inventory.
    void AddMedal(std::int64_t serial) {
        MedalInfo info;
        info.medalNo = serial;
        info.fennikID = 1002;
        info.rank = info.lv = 1;
        m_medals->Add(QZMedal::Create(7, info, false));
    }
    // Every call makes a new record around the same medal. Two results for one serial are
    // therefore different pointers, and a test that compares records has to keep the one it passed
    // in.
    std::shared_ptr<MyMedalData> RecordOfMedal(std::int64_t serial) const {
        const auto record = std::make_shared<MyMedalData>();
        record->Set(Medal(serial));
        return record;
    }
    // As with medals, the record is new each time while the item behind it is shared. What a
    // selection writes to the item's data can be read back through Item(serial).
    std::shared_ptr<MyItemData> RecordOfItem(std::int64_t serial) const {
        const auto record = std::make_shared<MyItemData>();
        record->Set(Item(serial));
        return record;
    }
};

TEST_F(OwnedListTest, AMedalKeepsItsRecordUntilItLeaves) {
    const auto source = Make<MyItemsFromMedal>("MyItemsFromMedal { showAllSlot = true }");
    EXPECT_TRUE(source->RefreshItems());
    // Nothing has changed since the first refresh, so the second has to say that no redraw is
    // needed.
    EXPECT_FALSE(source->RefreshItems());
    const auto before = source->items;
    EXPECT_EQ(Listed(before), (Serials{1, 2, 3, 0}));

    m_medals->Remove(Own(2)); // in the same frame
    source->listIgnoreMedalUnique = {Own(1)};
    EXPECT_TRUE(source->RefreshItems());
    // Of the four slots, ignored medal 1 takes its own away, which leaves three. Removed medal 2
    // turns its slot into an empty one, so only medal 3 and two zeros remain.
    EXPECT_EQ(Listed(source->items), (Serials{3, 0, 0}));
    // Compares pointers: medal 3 moved from index 2 to 0 and kept its record.
    EXPECT_EQ(source->items[0], before[2]);
    // The records of both medals that left are emptied and not just dropped, so a cell that still
    // holds one can tell.
    EXPECT_FALSE(before[0]->HasItem() || before[1]->HasItem());
}

TEST_F(OwnedListTest, AThingWhoseRowIsGoneLeavesAnEmptyRecord) {
    const auto source = Make<MyItemsFromMedalAndItem>("MyItemsFromMedalAndItem {}");
    source->GetItems();
    // The ID 555 stands for a row that the tables lack. Medal and item stay in the inventory and
    // only lose their row.
    Medal(2)->data()->charListTableID = 555;
    Item(14)->data()->itemID = 555;
    // The empty records stay at the places of medal 2 and item 14, so the neighbours don't move
    // up.
    EXPECT_EQ(Listed(source->GetItems()), (Serials{1, 0, 3, 11, 12, 13, 0, 15}));
}

TEST_F(OwnedListTest, AHolderRelaysAScreensOrderAndReplacesTheEmptyView) {
    // The root starts inactive, so the first sort has to work before anything on the screen is
    // awake. The holder sends its calls to the list inside @List, and that list asks back through
    // the holder for the order of the sort group in @Order.
    const auto holder = Make<MyMedalItemsPrefabParts>(R"(
        active false
        MyItemsFromMedal {}
        MyMedalItemsPrefabParts {
            m_InternalParts = @List, emptyView = @Other
            onAskSortList = [@/:SortMedalsPrefabParts.Sort], onAskSortCustomList = [@/:SortMedalsPrefabParts.Sort]
        }
        SortMedalsPrefabParts {
            m_InternalParts = @Order, onCustomSortExecute = [@/:MyMedalItemsPrefabParts.CustomeSort]
        }
        object List { CanvasRect {} MyMedalItems { emptyView = @Own } object Own {} }
        object Order { SortMedals { sortOptions = [Level] } }
        object Other {})");
    holder->SortAndSet();
    EXPECT_EQ(Listed(holder->items()), (Serials{3, 1, 2}));
    holder->Owner().SetActive(true);
    // The list has its own empty view, but the holder names @Other in its place, so Own has to be
    // off once the screen is active.
    EXPECT_FALSE(holder->Owner().FindByName("Own")->IsActive());

    // The result is negative when the first medal goes before the second. Second minus first thus
    // puts the highest character ID in front, which gives 2, 3, 1 in place of the order by level.
    holder->GetComponent<SortMedalsPrefabParts>()->InvokeCustomSort(
        [](const MedalData& first, const MedalData& second) { return second.CharacterID() - first.CharacterID(); });
    EXPECT_EQ(Listed(holder->items()), (Serials{2, 3, 1}));
}

TEST_F(OwnedListTest, LentMedalsGoBySystemThenByWaitAndLeaveWithTheirFriend) {
    // The holder of the friends exists before the reply is delivered, as the reply needs a place
    // to go.
    MakeHolder<FriendsInfoTF>();
    // Measured from this time, the ntTime of user 100 lies 600 seconds ahead, while 5 and 9 are
    // long past.
    TimeManager::Instance()->SetServerNow(1'800'000'000);
    m_server.Deliver("FriendList", R"({
        "friends": [
            {"userNo": 100, "ntTime": 1800000600, "medal": {"medalNo": 1, "fennikID": 1002, "rank": 2, "lv": 9}},
            {"userNo": 101, "ntTime": 5, "medal": {"medalNo": 2, "fennikID": 1002, "rank": 2, "lv": 2}},
            {"userNo": 102, "ntTime": 9, "medal": {"medalNo": 3, "fennikID": 1002, "rank": 2, "lv": 4}},
            {"userNo": 103}],
        "systemFriends": [
            {"userNo": 10, "medal": {"medalNo": 4, "fennikID": 1004, "rank": 2, "lv": 1}}, {"userNo": 11}]})");
    const auto source =
        Make<MyItemsFromFriendMedal>("MyItemsFromFriendMedal {} SortFriendMedals { sortOptions = [Level] }");
    EXPECT_TRUE(source->RefreshItems());
    EXPECT_FALSE(source->RefreshItems());
    auto lent = source->items;
    // Users 103 and 11 lend no medal and get no record. The friends come first here, then the
    // system's, as nothing is sorted yet.
    EXPECT_EQ(Listed(lent), (Serials{1, 2, 3, 4}));
    source->GetComponent<SortFriendMedals>()->Sort(lent);
    // The system's medal 4 leads in spite of level 1. Medals 3 and 2 can be had now and go by
    // level, 4 before 2. Medal 1 has the highest level, 9, but still has to wait, so it comes
    // last.
    EXPECT_EQ(Listed(lent), (Serials{4, 3, 2, 1}));

    m_server.Deliver("DeleteFriend", R"({"deleteFriendNo": 102})");
    EXPECT_TRUE(source->RefreshItems());
    // The sorted copy shares its records with the source. When user 102 goes, the record of medal
    // 3 is emptied where it stands in the copy.
    EXPECT_EQ(Listed(lent), (Serials{4, 0, 2, 1}));
    // The source itself closes the gap: it now lists 1, 2, 4, so the medal 4 of user 10 is at
    // index 2.
    EXPECT_EQ(source->FindIndex({10, 4}), 2);
}

TEST_F(OwnedListTest, GoodsGoByTheChosenOrderThenByTheShops) {
    const auto group = Make<SortShopItems>(R"(SortShopItems { sortType = "shop", sortOptions = [Position, NotGet] })");
    ItemListOf<ShopGoodsInfo> goods;
    // The pairs are out of order on purpose, so that sorting by position has something to do. The
    // place also serves below as the name of each entry.
    for (const auto& [character, place] : {std::pair{1012, 4}, {1001, 1}, {1005, 3}, {1003, 2}}) {
        goods.push_back(std::make_shared<ShopGoodsInfo>());
        goods.back()->goodsId = goods.back()->goodsValue = character;
        goods.back()->sort = place;
    }
    using enum Sort::SortOption;
    // Under NotGet the characters 1005 and 1012 come first, at places 3 and 4, and the owned ones
    // follow by place. Under NotBuy only place 2 moves to the end, as its goods 1003 are the ones
    // bought.
    const std::pair<Sort::SortOption, Serials> cases[] = {
        {Position, {1, 2, 3, 4}}, {NotGet, {3, 4, 1, 2}}, {Rank, {4, 2, 1, 3}}, {NotBuy, {1, 3, 4, 2}}};
    MakeHolder<ShopTF>();
    m_server.Deliver("BuyGoods", R"({"purHisInfo": {"purHis": [{"goodsId": 1003}]}})");
    // The same list is sorted again and again, so each case starts from the order of the one
    // before. The result must not depend on that.
    for (const auto& [option, places] : cases) {
        group->SetLastSortOption(option);
        group->Sort(goods);
        Serials sorted;
        for (const auto& entry : goods)
            sorted.push_back(entry->sort);
        EXPECT_EQ(sorted, places);
    }
}

TEST_F(OwnedListTest, ABadgeCountsItsOwnKindAndItsAgeingRedrawsTheList) {
    const auto badge = Make<MyItemsNewMarkPrefabParts>(R"(
        MyItemsFromQZItem {}
        MyItemsNewMarkPrefabParts { m_InternalParts = @Mark, inven = Equip, m_ShowNewStates = [New] }
        MyMedalItemsNewMarkPrefabParts { m_InternalParts = @Count, hideWhenFull = true, m_ShowNewStates = [New] }
        object Mark { NewMark { newMark = @Mark/Dot } object Dot {} }
        object Count { NewMark { newMark = @Count/Number } object Number {} })");
    const Ref<MyItemsFromQZItem> source = badge->GetComponent<MyItemsFromQZItem>();
    // One new item of each kind: 13 is equipment and 14 is not, so a badge with inven = Equip has
    // to count 1.
    for (const std::int64_t serial : {13, 14})
        Item(serial)->SetNew(true);
    source->RefreshItems();
    EXPECT_EQ(badge->GetNewCount(), 1);
    badge->SetOld();
    // The badge makes only those items old that it counts itself.
    EXPECT_EQ(Item(14)->newState(), NewState::New);
    // No item came or went, but item 13 lost its new mark, and that alone has to count as a
    // change.
    EXPECT_TRUE(source->RefreshItems());

    const auto medals = badge->GetComponent<MyMedalItemsNewMarkPrefabParts>();
    const Ref<GameObject> number = badge->Owner().FindByName("Number");
    Medal(2)->SetNewState(NewState::New);
    medals->Refresh();
    // One slot is still free, so the number for new medal 2 shows. With hideWhenFull it goes away
    // as soon as medal 9 takes the last slot, although medal 2 is still new.
    EXPECT_TRUE(number->IsActive());
    AddMedal(9); // the last that fits
    medals->Refresh();
    EXPECT_FALSE(number->IsActive());
}

TEST_F(OwnedListTest, CellsOfADeckListShowWhoIsInTheDeck) {
    const auto selection = Make<MedalListSelect_Using>(R"(
        EditDeckMinePrefabParts { m_InternalParts = @Editor }
        MedalListSelect_Using {}
        object Editor { EditDeckMine {} MyItemsFromMedal {} }
        object Cell { MedalSelect { used = @Used } object Used {} })");
    // The editor lies on a child of its own, and the deck that marks are compared with comes from
    // the helper set here.
    selection->Owner().GetComponentInChildren<EditDeckMine>()->SetDeckHelper(m_decks->GetCurrentDeckHelper());
    // All calls go through the one cell of the template, so a mark that an earlier medal switched
    // on has to be switched off again by the next.
    const auto isMarked = [&](const std::shared_ptr<MyMedalData>& medal) {
        selection->SetSelected(selection->Owner().GetComponentInChildren<MedalSelect>(), medal);
        return selection->Owner().FindByName("Used")->IsActive();
    };
    EXPECT_FALSE(isMarked(RecordOfMedal(2)));
    EXPECT_TRUE(isMarked(RecordOfMedal(1)));
    // Empty records and empty deck slots have the same unique ID, so a plain comparison would mark
    // every empty cell as used.
    EXPECT_FALSE(isMarked(std::make_shared<MyMedalData>())) << "the deck has empty slots too";
    const auto source = selection->Owner().GetComponentInChildren<MyItemsFromMedal>();
    EXPECT_TRUE(source->IsUsed(Medal(1)));
    EXPECT_FALSE(source->IsUsed(Medal(2)));
}

TEST_F(OwnedListTest, AThingThatIsStillLockedIsSelectedAndCanBeUnlocked) {
    const auto selection = Make<MyItemsSelectWithUnlockable>("MyItemsSelectWithUnlockable {}");
    std::string heard;
    selection->OnSelectUnlocked.Add({selection, [&](auto) { heard += "owned;"; }});
    selection->OnSelectLocked.Add({selection, [&](auto) { heard += "locked;"; }});
    selection->OnClickUnlockItem.Add({selection, [&](auto) { heard += "unlock;"; }});
    // Nothing is selected yet, so this click has to stay silent: the text heard in the end starts
    // with "owned;".
    selection->OnClickUnlockWithSelectedItem();
    selection->OnClickView(0, RecordOfItem(13));
    // A record without an item stands for the thing that is still locked. Selecting it raises the
    // other event, and only then does the unlock click have something to pass on.
    selection->OnClickView(1, std::make_shared<MyItemData>());
    selection->OnClickUnlockWithSelectedItem();
    EXPECT_EQ(heard, "owned;locked;unlock;");
}

TEST_F(OwnedListTest, MedalsGoByTheChosenOrderThenByTheOthers) {
    const auto list = Make<MyMedalItems>(R"(
        MyItemsFromMedal { showAllSlot = true }
        MyMedalItems { onAskSortList = [@/:SortMedals.Sort] }
        SortMedals {
            sortSubButtons = @Options, sortType = "medal", sortOptions = [Level, Rank, Deck]
            onSelected = [@/:MyMedalItems.Sort]
        }
        object Options { object Level {} object Rank {} object Deck {} object Line {} })");
    const Ref<SortMedals> group = list->GetComponent<SortMedals>();
    int defaultIndex = -1;
    list->onSetDefaultIndex.Add({list, [&](int index) { defaultIndex = index; }});
    list->selectedUniqueID = Own(2);
    list->SortAndSet();
    EXPECT_EQ(Listed(list->Items()), (Serials{3, 1, 2, 0}));
    // The index is looked up after sorting: medal 2 stands at 2 in 3, 1, 2, 0.
    EXPECT_EQ(defaultIndex, 2);
    // Sorting by the default option is no choice of the player, so nothing is saved.
    EXPECT_FALSE(UserPlayerPrefs::HasKey("LAST_SORT_TYPE_MEDAL"));

    group->SelectSortSubButton(Sort::SortOption::Deck);
    // Line is a child of the buttons' parent without a sort option of that name. A click on it
    // changes neither the order nor the saved option.
    group->OnClickSortSubBotton(list->Owner().FindByName("Line"));
    // Medal 1 leads as the one in the deck. Medals 3 and 2 are equal in that and keep their order
    // by level.
    EXPECT_EQ(Listed(list->Items()), (Serials{1, 3, 2, 0}));
    EXPECT_EQ(UserPlayerPrefs::GetInt("LAST_SORT_TYPE_MEDAL"), 5);

    // Not even the screen's own order brings an empty slot forward.
    group->SetCustomSort([](const MedalData& first, const MedalData& second) {
        // Ascending by serial, an empty slot with its 0 would come before medal 1.
        return static_cast<int>(first.UniqueID().osn - second.UniqueID().osn);
    });
    list->Sort();
    EXPECT_EQ(Listed(list->Items()), (Serials{1, 2, 3, 0}));
}

TEST_F(OwnedListTest, ItemsAreListedByCategory) {
    using enum TableEnum::Inven;
    using Type = TableEnum::ItemType;
    const auto list = Make<MyQZItems>("MyItemsFromQZItem { checkLastUpdatedTime = false } MyQZItems {}");
    // Without a category or a type all but item 15 are listed. A type counts together with its
    // category: item 14 is found as Etc with Char_Exp, but None with Char_Exp finds nothing.
    const std::tuple<TableEnum::Inven, Type, Serials> cases[] = {
        {None, Type::None, {11, 12, 13, 14}}, {Equip, Type::None, {11, 13}}, {Etc, Type::Char_Exp, {14}},
        {Etc, Type::Char_Rankup, {}},         {None, Type::Char_Exp, {}},
    };
    for (const auto& [kind, type, serials] : cases) {
        list->SetItemCategory(kind, type);
        list->SortAndSet();
        EXPECT_EQ(Listed(list->Items()), serials);
    }
    Item(14)->SetNew(true);
    list->SetItemCategory(Equip, Type::None);
    list->SortAndSetClearNew();
    // Item 14 is not among the equipment on show, yet it loses its new mark too. The clearing goes
    // beyond the chosen category.
    EXPECT_EQ(Item(14)->newState(), NewState::Old);
}

TEST_F(OwnedListTest, AMixedListSortsWhatItShows) {
    const auto list = Make<MyItems>(R"(
        MyItemsFromMedalAndItem {}
        MyItems { onAskSortList = [@/:SortBaseItems.Sort], onClickView = [@/:MyItemsSelect.OnClickView] }
        SortBaseItems { sortOptions = [Level] }
        MyItemsSelect { unselectableWithLockedMedal = true, onSelectIfEmpty = [@/:ToggleSwitch.Show] }
        ToggleSwitch { toggleList = [@First, @Second] }
        object First {}
        object Second { active false })");
    list->SortAndSet();
    // Medals stand before items under both options. Only the order inside the two groups changes
    // with the option.
    EXPECT_EQ(Listed(list->Items()), (Serials{3, 1, 2, 11, 13, 12, 14, 15}));
    list->GetComponent<SortBaseItems>()->SetLastSortOption(Sort::SortOption::GetTime);
    list->Sort();
    EXPECT_EQ(Listed(list->Items()), (Serials{3, 2, 1, 13, 11, 12, 14, 15}));

    list->SetItemTypes({TableEnum::ItemType::Soul, TableEnum::ItemType::Char});
    list->SetFilteredData();
    // The types select and don't order: Soul is named first, but its item 12 stays behind the
    // medals.
    EXPECT_EQ(Listed(list->Items()), (Serials{3, 2, 1, 12}));
    const auto selection = list->GetComponent<MyItemsSelect>();
    // With nothing selected the event goes out and ToggleSwitch shows index 1, which is Second.
    // After medal 3 is selected, the call with 0 must not reach the switch.
    selection->SelectIfEmpty(1);
    list->Select(Own(3));
    selection->SelectIfEmpty(0);
    EXPECT_TRUE(list->Owner().FindByName("Second")->IsActive()) << "it asked for one only while there was none";
    const ExpectedErrors offersToUnlock("MovePopup"); // which this fixture has no template for
    list->Select(Own(1));                             // it is locked
    // The refused medal 1 leaves the earlier selection as it was.
    EXPECT_EQ(selection->lastSelectedData()->UniqueID(), Own(3));
}

TEST_F(OwnedListTest, ASaleCountsUnitsAndLeavesNoCountBehind) {
    const auto selection = Make<MyQZItemsSelect_Sell>(R"(
        SellMyItems_Consumable { maxCountKey = "ITEM_SELL_MAX_COUNT" }
        MyQZItemsSelect_Sell {
            sellMyItems = @/:SellMyItems_Consumable, onSelectedMultiData = [@/:SellMyItems_Consumable.OnSelectedMultiData]
        })");
    selection->SetToggleMode(true);
    // In toggle mode each call turns the selection over. The record is a new one every time, so
    // the selection has to know item 13 by its ID and not by the pointer.
    for (const std::int32_t count : {1, 0, 1}) {
        selection->SelectView(0, RecordOfItem(13));
        EXPECT_EQ(Item(13)->data()->selectCount, count);
    }
    EXPECT_TRUE(selection->IsPossibleToSelectMulti(RecordOfItem(11)));
    EXPECT_FALSE(selection->IsPossibleToSelectMulti(RecordOfItem(15))); // it has no price

    // One item alone reaches the limit here. As item 11 is then refused, the limit is on units and
    // not on the number of different items.
    Item(13)->data()->selectCount = selection->GetComponent<SellMyItems>()->maxCount();
    EXPECT_FALSE(selection->IsPossibleToSelectMulti(RecordOfItem(11)));
    engine::DestroyNow(&selection->Owner());
    // The count lives on the item, which outlasts the screen. Unless it is reset on destruction,
    // the next sale would start with units already chosen.
    EXPECT_EQ(Item(13)->data()->selectCount, 0);
}

TEST_F(OwnedListTest, AMedalSaleTakesNoLockedMedalAndStopsAtItsLimit) {
    const auto selection = Make<MedalListSelect_Sell>(R"(
        SellMyMedals { maxCountKey = "ITEM_SELL_MAX_COUNT" }
        MedalListSelect_Sell { sellMyMedals = @/:SellMyMedals, maxMultiSelectCount = 1 })");
    AddMedal(9);
    selection->SetToggleMode(true);
    const ExpectedErrors offersToUnlock("MovePopup"); // which this fixture has no template for
    // One serial for each reason: 555 is no medal of the player, 1 is locked, 3 is taken, and 9
    // comes when the limit of 1 is reached.
    for (const std::int64_t serial : {555, 1, 3, 9})
        selection->SelectView(0, RecordOfMedal(serial));
    EXPECT_EQ(Listed(selection->selectedMultiData()), Serials{3});
}

TEST_F(OwnedListTest, TheTrainTakesNoMedalWithoutHp) {
    const auto selection = Make<MedalListSelect_UsingStage>("MedalListSelect_UsingStage {}");
    const auto medal = RecordOfMedal(3);
    medal->UsingStageType = TableEnum::StageType::Train;
    // A new record has no HP ratio set, which counts as a medal without HP, so the click must
    // select nothing.
    selection->OnClickView(0, medal);
    EXPECT_FALSE(selection->lastSelectedData());
    medal->remainHpRatio = 1;
    selection->OnClickView(0, medal);
    EXPECT_EQ(selection->lastSelectedData(), medal);
}

TEST_F(OwnedListTest, AConsumableAsksForOneUseUnlessItIsAnotherCharacters) {
    const auto popup = Make<InventoryDetailConsumable>(R"(
        SetToAllMyItemComponents {} SetToAllMyMedalComponents {}
        InventoryDetailConsumable {
            setToAllMyItem = @/:SetToAllMyItemComponents, setToAllMyMedal = @/:SetToAllMyMedalComponents, item = @Item
        }
        object Item { MyItemSimplePrefabParts {} })");
    Serials asked;
    popup->onAskAddExpEvent.Add({popup, [&](auto medal, auto item, int count) {
                                     asked = {medal->UniqueID().osn, item->UniqueID().osn, count};
                                 }});
    const auto medal = RecordOfMedal(2);
    popup->Set(medal, RecordOfItem(14));
    popup->SetSellOrUseCount(50);
    // The wish for 50 is cut down to the 6 that can be used.
    EXPECT_EQ(popup->sellOrUseCount(), 6);

    // Medal 2 is of character 1003, so an item that belongs to 1001 must not raise the event, and
    // asked stays empty.
    Item(14)->itemBase()->privateCharID = 1001;
    popup->OnClickDoButtonWithData();
    EXPECT_EQ(asked, Serials());
    Item(14)->itemBase()->privateCharID = 1003;
    popup->OnClickDoButtonWithData();
    // The event asks for one use although the count on the popup is 6.
    EXPECT_EQ(asked, (Serials{2, 14, 1}));
}

} // namespace
} // namespace game
