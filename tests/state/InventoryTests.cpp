/*
 * Checks the player's medals, items, decks and collection book against server replies. A test
 * starts from the fixture's login, delivers or requests something, then looks at the inventories,
 * the decks or the body last sent. Medals and items are pooled and can also be found globally by
 * id, so several tests make sure that a removed, copied or reused object is not mistaken for a
 * living one of the player's.
 */
#include "assets/pools/ObjectPoolMng.h"
#include "battle/pvp/OneTimeObjects.h"
#include "engine/base/ErrorWatch.h"
#include "state/FriendsInfoTF.h"
#include "tests/state/InventoryFixture.h"

namespace game {
namespace {

using Inventory = InventoryFixture;

TEST_F(Inventory, TheLoginFillsMedalsAndWhatTheyWear) {
    EXPECT_EQ(SerialsOf(m_medals->listMedal()), (Serials{1, 2, 3}));
    EXPECT_EQ(SerialsOf(m_items->listItems()), (Serials{11, 12, 13, 14, 15}));

    const engine::Ref<QZMedal> medal = Medal(1);
    EXPECT_EQ(std::tuple(medal->exp(), medal->maxLevel(), medal->customizedName(), medal->newState()),
              std::tuple(450 + 5, 15, "Ash", NewState::Old));
    EXPECT_EQ(Medal(2)->curRank(), 3) << "never below the character's own";
    EXPECT_TRUE(medal->IsMaxSkillLevel());
    EXPECT_FALSE(Medal(2)->IsMaxSkillLevel());
    // Medals 1 and 3 are the same character, and the later one is found. The top medal is 2, whose
    // rank 3 beats medal 3 with its level 15 at rank 2.
    EXPECT_EQ(m_medals->SearchLatest(1001).Get(), Medal(3).Get());
    EXPECT_EQ(m_medals->GetTopMedal().Get(), Medal(2).Get());

    const engine::Ref<QZItem> sword = Item(11);
    EXPECT_EQ(std::tuple(sword->assignedMedalNo, sword->curUpgradeMoney(), sword->basicOptionPercentString),
              std::tuple(Own(1), 400, "12%"));
    EXPECT_FLOAT_EQ(sword->allStateBase.attack, 0.14f);
    EXPECT_FLOAT_EQ(sword->allStateBase.defence, 0.02f);
    EXPECT_EQ(std::tuple(Item(12)->assignedMedalNo, Item(12)->qty()), std::tuple(Own(1), 1));
}

TEST_F(Inventory, RepliesAddAndDrop) {
    // Each step starts from what the one before left. An unknown serial such as 77 is passed over,
    // and medal 1, sent again, isn't doubled. In the fusions the base goes too; materialNo 14 with
    // type 600 means a medal, so item 14 stays, while type 300 means an item, so 20 goes. An entry
    // with qty 0 drops its item, while qty 2 leaves item 14 in place.
    const std::tuple<const char*, const char*, Serials, Serials> steps[] = {
        {"BuyGoods",
         R"({"medals":[{"medalNo":5,"fennikID":1002},{"medalNo":1,"fennikID":1001}],"items":[{"isn":20,"itemID":30001,"qty":1}]})",
         {1, 2, 3, 5},
         {11, 12, 13, 14, 15, 20}},
        {"FennikLevelup",
         R"({"medal":{"medalNo":1,"fennikID":1001},"delMedals":[3,77],"delEquipItems":[13]})",
         {1, 2, 5},
         {11, 12, 14, 15, 20}},
        {"FusionFennik",
         R"({"baseMedalNo":2,"materialType":600,"materialNo":14,"medal":{"medalNo":6,"fennikID":1012}})",
         {1, 5, 6},
         {11, 12, 14, 15, 20}},
        {"FusionFennik",
         R"({"baseMedalNo":5,"materialType":300,"materialNo":20,"delItems":[12]})",
         {1, 6},
         {11, 14, 15}},
        {"SellItem", R"({"sellItems":[{"isn":11,"qty":0},{"isn":14,"qty":2}]})", {1, 6}, {14, 15}},
        {"NonSyncPVPFinish",
         R"({"medals":[{"medalNo":7,"fennikID":1002}],"items":[{"isn":14,"itemID":30001,"qty":0}]})",
         {1, 6, 7},
         {15}},
        {"SkillUpFennik", R"({"delMedal":6})", {1, 7}, {15}},
        {"Login", Login, {1, 2, 3}, {11, 12, 13, 14, 15}},
    };
    for (const auto& [command, json, medals, items] : steps) {
        m_server.Deliver(command, json);
        EXPECT_EQ(SerialsOf(m_medals->listMedal()), medals) << command;
        EXPECT_EQ(SerialsOf(m_items->listItems()), items) << command;
        // The global lists must shrink with the inventories, or a dropped object could still be
        // found by its id.
        EXPECT_EQ(Association<QZMedal>::listObject.size(), medals.size()) << command;
        EXPECT_EQ(Association<QZItem>::listObject.size(), items.size()) << command;
    }
    // Item 14 goes as a whole, although the login gave 6 of it and the amount here is 1; serial
    // 99, which isn't owned, is passed over.
    m_items->Remove(ItemInven::Amounts{{Own(14), 1}, {Own(99), 1}, {Own(11), 1}});
    EXPECT_EQ(SerialsOf(m_items->listItems()), (Serials{12, 13, 15}));
}

/// In a match copies of the medals fight, with copies of what they wear.
TEST_F(Inventory, AReplyChangesThePlayersOwnAndNotTheCopiesThatFight) {
    const engine::Ref<QZMedal> medal = Medal(1);
    const engine::Ref<QZItem> sword = Item(11);
    // The copy has the original's id but no encLv, so its grade is 0 and would become 4 if the
    // reply reached it.
    const engine::Ref<QZItem> copiedSword =
        OneTimeObjects::MakeCopy<QZItem>(Own(11), ItemInfo{.isn = 11, .itemID = 20013, .equipYN = 1});
    OneTimeObjects match;
    match.Add(copiedSword->Owner(), *engine::GameObject::Make("Match"));
    match.Add(
        OneTimeObjects::MakeCopy<QZMedal>(Own(1), MedalInfo{.medalNo = 1, .fennikID = 1001, .eSlot = 11})->Owner(),
        *engine::GameObject::Make("Match"));
    m_server.Deliver("SyncPVPFinish", R"({"medals": [{"medalNo": 1, "fennikID": 1001, "lv": 9, "eSlot": 11}],
                                          "items": [{"isn": 11, "itemID": 20013, "encLv": 4, "equipYN": 1}]})");
    EXPECT_EQ(copiedSword->grade(), 0);

    // Search goes by id, which copies and originals share, so the copies are ended before it is
    // expected to find the originals.
    match.Clear();
    EXPECT_EQ(std::tuple(QZMedal::Search(Own(1)), medal->level(), medal->equipIsn), std::tuple(medal, 9, Own(11)));
    EXPECT_EQ(std::tuple(QZItem::Search(Own(11)), sword->grade(), sword->assignedMedalNo),
              std::tuple(sword, 4, Own(1)));
    EXPECT_EQ(m_items->listItems().size(), 5u);
}

TEST_F(Inventory, AFailedReplyChangesNothing) {
    const engine::ErrorWatch boxesThatThisTestLacks;
    // One reply carries err beside fields these commands act on, so a handler that read on would
    // show: medal 1 or item 11 would go, a limit would become 9, or deck 4, sent without slots,
    // would lose medal 1.
    for (const char* command : {"Login", "BuyGoods", "SellMedal", "SellItem", "FusionFennik", "RankUpFennik",
                                "ExpandInventory", "ChangeLobbyDeck"})
        m_server.Deliver(
            command, R"({"err":1,"accountInfo":{},"medal":{"medalNo":9,"fennikID":1002},"delMedals":[1],"baseMedalNo":1,
            "delEquipItems":[11],"delItems":[11],"sellItems":[{"isn":14}],"maxMedalCnt":9,"maxInvenCnt":9,"deckInfo":{"deckID":4}})");
    EXPECT_EQ(SerialsOf(m_medals->listMedal()), (Serials{1, 2, 3}));
    EXPECT_EQ(SerialsOf(m_items->listItems()), (Serials{11, 12, 13, 14, 15}));
    EXPECT_EQ(std::pair(m_medals->maxMedalCount(), m_items->maxItemCount()), std::pair(4, 4));
    EXPECT_EQ(m_decks->GetLobbyDeck()[1], Own(1));
}

TEST_F(Inventory, OnlyWhatIsGainedIsNew) {
    m_server.Deliver(
        "BuyGoods",
        R"({"medals":[{"medalNo":5,"fennikID":1002},{"medalNo":1,"fennikID":1001}],"item":{"isn":14,"itemID":30001,"qty":7}})");
    // Item 14 was owned already, yet it is New because its qty rose from 6 to 7; medal 1 came
    // again without a gain.
    EXPECT_EQ(std::tuple(Medal(5)->newState(), Medal(1)->newState(), Item(14)->newState()),
              std::tuple(NewState::New, NewState::Old, NewState::New));
    m_server.Deliver("ExpUpFennikByItem", R"({"items":[{"isn":14,"itemID":30001,"qty":3}]})");
    m_server.Deliver("EnchantItem", R"({"item":{"isn":13,"itemID":20021,"encLv":1}})");
    EXPECT_EQ(std::tuple(Item(14)->newState(), Item(13)->newState(), Item(13)->grade()),
              std::tuple(NewState::Old, NewState::Old, 1));
}

TEST_F(Inventory, SlotsAreCountedByKind) {
    // Five items live, but the worn 11 and 12 take no slot, and one of the other three doesn't
    // either. Once the reply below takes both off, four items fill the four slots.
    EXPECT_EQ(m_items->itemCount(), 2);
    m_server.Deliver(
        "EquipItem",
        R"({"medals":[{"medalNo":1,"fennikID":1001}],"items":[{"isn":11,"itemID":20013},{"isn":12,"itemID":10001}]})");
    EXPECT_EQ(Item(11)->assignedMedalNo, unique::id::zero);
    EXPECT_EQ(m_items->GetEmptySpace(), 0);
    EXPECT_FALSE(InvenTF::CheckAllInventoryToGetItem(false));

    using enum TableEnum::ItemType;
    // A character goes to the medals, where 3 of 4 places are taken; goods and hair parts need no
    // item slot, so just equipment is refused.
    const std::tuple<TableEnum::ItemType, int, bool> rewards[] = {
        {Char, 1002, true}, {Goods, 1, true}, {Parts_Hair, 71041, true}, {Equip, 20011, false}, {Equip, 555, false}};
    for (const auto& [type, id, hasRoom] : rewards)
        EXPECT_EQ(InvenTF::CheckInventoryToGetItem(type, id, 1, false), hasRoom) << id;
    // A stack holds 999: the 6 owned plus 993 just fit, while 994 would make 1000 and need a
    // second slot. Nothing of 30002 is owned, so a single one needs a slot too, and none is free.
    EXPECT_TRUE(ItemInven::CheckInvenWithStackItem(30001, 993, false));
    EXPECT_FALSE(ItemInven::CheckInvenWithStackItem(30001, 994, false));
    EXPECT_FALSE(ItemInven::CheckInvenWithStackItem(30002, 1, false));

    // A reply with one limit leaves the other alone. 14 less the 4 counted items gives 10; further
    // down, 3 medals in 2 places give 0 and not -1.
    m_server.Deliver("ExpandInventory", R"({"maxInvenCnt":14})");
    EXPECT_EQ(std::pair(m_medals->maxMedalCount(), m_items->GetEmptySpace()), std::pair(4, 10));
    EXPECT_TRUE(InvenTF::CheckAllInventoryToGetItem(false));
    m_server.Deliver("ExpandInventory", R"({"maxMedalCnt":2})");
    EXPECT_EQ(std::pair(m_medals->GetEmptySpace(), m_items->maxItemCount()), std::pair(0, 14));
}

TEST_F(Inventory, AThingIsWornByOneMedalAtATime) {
    const engine::Ref<QZItem> sword = Item(13);
    EXPECT_FALSE(sword->SetUnequip());
    // The second pass equips medal 2 without taking the sword off medal 1 first, so the new wearer
    // must replace the old one.
    for (const std::int64_t medal : {1, 2}) {
        EXPECT_TRUE(sword->SetEquip(Own(medal)));
        EXPECT_EQ(std::pair(sword->isEquipped, sword->assignedMedalNo), std::pair(true, Own(medal)));
    }
    EXPECT_TRUE(sword->SetUnequip());
    EXPECT_EQ(std::pair(sword->isEquipped, sword->assignedMedalNo), std::pair(false, unique::id::zero));
}

TEST_F(Inventory, APooledItemKeepsNothingOfItsLastUse) {
    RunFrame();
    const engine::Ref<QZItem> sword = Item(11);
    // Holding the old data shows whether the reused object gets data of its own or overwrites this
    // one.
    const std::shared_ptr<QZItem::Data> shown = sword->data();
    m_items->Remove(Own(11));
    m_server.Deliver("BuyGoods", R"({"item":{"isn":20,"itemID":30002,"qty":3}})");
    // The checks below mean something only if the pool hands out the very same object, so the test
    // stops here otherwise.
    ASSERT_EQ(Item(20).Get(), sword.Get());
    EXPECT_EQ(std::tuple(sword->isEquipped, sword->assignedMedalNo, sword->curUpgradeMoney(), sword->basicOptionString),
              std::tuple(false, unique::id::zero, 0, ""));
    EXPECT_EQ(shown->itemID, 20013);
}

TEST_F(Inventory, SurvivesTheEndOfThePoolsAndOfItself) {
    RunFrame();
    ObjectPoolMng::Instance().ResetPools();
    m_server.Deliver("Login", Login);
    RunFrame();
    EXPECT_EQ(SerialsOf(m_medals->listMedal()), (Serials{1, 2, 3}));
    TFMng::Instance().Finalization();
    RunFrame();
    EXPECT_TRUE(Association<QZMedal>::listObject.empty());
    EXPECT_TRUE(Association<QZItem>::listObject.empty());
    // The inventories are finalized by now, yet a medal can still be made.
    EXPECT_TRUE(QZMedal::Create(
        7,
        [] {
            MedalInfo info;
            info.fennikID = 1001;
            return info;
        }(),
        false));
}

TEST_F(Inventory, TheTrainCarriesHitPoints) {
    // hpInfo is read as pairs of serial and percentage: 1-40 and 3-0 take effect, while 2, x-5 and
    // -1-0 are skipped, so medal 2 keeps 100. The next reply sends medal 1 again without hit
    // points, which must not undo the 40.
    m_server.Deliver("MurrowTrainFinish",
                     R"({"medals":[{"medalNo":1,"fennikID":1001}],"hpInfo":"1-40,2,x-5,-1-0,3-0"})");
    m_server.Deliver("ChangeMedalName", R"({"medal":{"medalNo":1,"fennikID":1001}})");
    EXPECT_EQ(std::tuple(Medal(1)->remainHpRatio, Medal(2)->remainHpRatio, Medal(3)->remainHpRatio),
              std::tuple(40, 100, 0));
}

TEST_F(Inventory, LocksHaveTheirReasons) {
    // 14 is 8 + 4 + 2, three reasons at once for medal 1, while medal 2 has one. Medal 3 counts as
    // unlocked before the reply brings its lockYN.
    EXPECT_EQ(std::tuple(Medal(1)->GetLockStatesFlag(), Medal(2)->GetLockStatesFlag()), std::tuple(14, 1));
    EXPECT_FALSE(m_medals->CheckMedalIsLocked(Medal(3), false));
    m_medals->RequestLock(Own(3));
    m_server.Reply(R"({"medal":{"medalNo":3,"lockYN":1}})");
    EXPECT_TRUE(m_medals->CheckMedalIsLocked(Medal(3), false));
}

TEST_F(Inventory, RequestsNameThingsByTheirSerials) {
    // The bodies carry the serial alone, without the owner's number. Amounts follow a dash, so
    // 14-2 is two of item 14. Sending changes nothing by itself: without a reply, the three medals
    // are still there at the end.
    m_medals->RequestSell({Own(2), Own(3)});
    EXPECT_EQ(m_server.LastBody(), R"({"medalNo":"2,3"})");
    m_medals->RequestSkillLevelUpByQZItem(Own(2), Own(14));
    EXPECT_EQ(m_server.LastBody(), R"({"medalNo":2,"items":"14-1"})");
    m_medals->RequestSkillLevelUpByMedal(Own(2), Own(3));
    EXPECT_EQ(m_server.LastBody(), R"({"medalNo":2,"delMedal":3})");
    m_items->RequestSellSouls({Own(12), Own(13)});
    EXPECT_EQ(m_server.LastBody(), R"({"soulItemIsn":"12,13"})");
    m_items->RequestSell(TableEnum::Inven::Etc, {{Own(14), 2}, {Own(13), 1}});
    EXPECT_EQ(m_server.LastBody(), R"({"type":3,"items":"14-2,13-1"})");
    m_items->RequestExtend();
    EXPECT_EQ(m_server.LastBody(), R"({"invenType":2})");
    EXPECT_EQ(m_medals->medalCount(), 3);
}

TEST_F(Inventory, ADeckIsEditedAsACopy) {
    const DeckTF::HelperRef deck = m_decks->GetCurrentDeckHelper();
    EXPECT_EQ(deck->GetUsedSlotCount(), 1) << "medal 99 doesn't live";
    EXPECT_EQ(deck->GetEmptySlot(), 1);
    EXPECT_EQ(deck->Swap(0, 4), 0);
    EXPECT_EQ(deck->Swap(2, 4), std::nullopt);
    EXPECT_FALSE(deck->Set(6, Own(2)));
    EXPECT_TRUE(deck->IsModify());
    // The helper has medal 1 at index 2 in its copy, while the deck itself still has it at index
    // 0.
    EXPECT_EQ(std::pair(deck->Item(2), m_decks->GetCurrentDeck()[0]), std::pair(Own(1), Own(1)));
    deck->Revert();
    EXPECT_FALSE(deck->IsModify());

    // The reply counts slots from 1 and the helper from 0, so slot_6 is index 5. The helper
    // obtained earlier follows the reply.
    m_server.Deliver("FinishStage", R"({"deckInfo":{"deckID":1,"slot_6_medal_no":2}})");
    EXPECT_EQ(deck->IndexOf(Own(2)), 5);
    EXPECT_EQ(m_decks->GetDeck(77), DeckHelper::Deck(6));
}

TEST_F(Inventory, ADeckTakesOneOfACharacterAndOneOfAFriend) {
    const engine::ErrorWatch alarmsThatThisTestLacks;
    const auto friends = MakeHolder<FriendsInfoTF>();
    // A lender has to stand in the friends' list and its medal has to live, hence both are set up
    // by hand. The lenders' medals share serial 1; their ids differ by userNo.
    const auto lend = [&](std::int64_t userNo, std::int32_t character) {
        const auto lender = std::make_shared<FriendInfo>();
        lender->userNo = userNo;
        lender->medal = std::make_shared<MedalInfo>();
        lender->medal->medalNo = 1;
        lender->medal->fennikID = character;
        friends->GetTypedFriendsList(FriendType::SystemFriend).push_back(lender);
        QZMedal::Create(userNo, *lender->medal, false);
        const auto data = std::make_shared<FriendMedalData>();
        data->Set(lender, true);
        return data;
    };
    const auto own = [](std::int64_t serial) {
        const auto data = std::make_shared<MyMedalData>();
        data->SetUniqueID(Own(serial));
        return data;
    };
    const DeckTF::HelperRef deck = m_decks->GetCurrentDeckHelper();
    EXPECT_FALSE(deck->AddToDeck(0, own(3)));
    EXPECT_TRUE(deck->AddToDeck(1, lend(20, 1004)));
    // Character 1005 is new to the deck, so the refusal is for the second friend; the next line
    // shows that slot 2 itself is open.
    EXPECT_FALSE(deck->AddToDeck(2, lend(21, 1005)));
    EXPECT_TRUE(deck->AddToDeck(2, own(2)));
    EXPECT_EQ(deck->GetFriendDeckIndex(), 1);
}

TEST_F(Inventory, ANewMedalCanCompleteAPageOfTheBook) {
    using enum CollectionType;
    EXPECT_FALSE(m_book->HasRewardableCollection(Legendary));
    EXPECT_FALSE(m_book->HasNewCollection(General));
    // Just 1008 enters the book: 1009 comes without newYN, and 1010 has type 200 instead of 600,
    // so both stay missing below.
    m_server.Deliver(
        "BuyGoods",
        R"({"rewards":[{"itemType":600,"itemID":1008,"newYN":1},{"itemType":600,"itemID":1009},{"itemType":200,"itemID":1010,"newYN":1}]})");
    const DictionaryTF::PageRef page = m_book->HasNewRewardableCollection(Legendary);
    ASSERT_TRUE(page);
    EXPECT_EQ(m_book->CreateCollectionAlarm(1008)->group, page);
    std::vector<std::int32_t> missing;
    for (const auto& entry : m_book->CreateCollectionDataList(General, 1))
        if (entry->collectionState() == CollectionState::NotGet) missing.push_back(entry->CharacterID());
    EXPECT_EQ(missing, (std::vector{1004, 1009, 1010, 1011, 1012}));

    m_server.Deliver("CompleteLegendPage", R"({"pgID":1012,"rewards":[{"itemType":600,"itemID":1012,"newYN":1}]})");
    // The book changes the page object itself, so the new state shows through the Ref taken before
    // the reply.
    EXPECT_EQ(page->rewardState, CollectionGroupRewardState::Rewarded);
    EXPECT_TRUE(m_book->GetCollectionByTargetID(General, 1012)->isNew);
}

TEST_F(Inventory, ARecordOfASoldMedalNeverShowsTheNextOneFromThePool) {
    RunFrame();
    MyMedalData record;
    record.Set(Medal(2));
    m_server.Deliver("SellMedal", R"({"delMedals": [2]})");
    RunFrame();
    // 200 new medals give the pool ample chance to hand out the sold object again. None has serial
    // 2, so the record must find nothing rather than show one of them.
    for (int serial = 100; serial < 300; ++serial)
        QZMedal::Create(7, serial, 1005, 1, 0, 1, {}, 0, 0, 0, false, "", true);

    record.Refresh();
    EXPECT_FALSE(record.HasItem());
}

} // namespace
} // namespace game
