/*
 * Checks the records that screens of items, medals and worlds are built from, against the
 * inventory of the shared fixture. A record is set from a reward, an id or a player's medal, looks
 * up what belongs to it, and is then asked for its item, quantity or state. Some tests set the
 * user's character first, because the answers depend on it.
 */
#include "records/medals/MBStateBase.h"
#include "records/medals/MedalData.h"
#include "records/stages/MapData.h"
#include "state/wealth/WealthTF.h"
#include "tables/rows/RewardRows.h"
#include "tests/state/InventoryFixture.h"

namespace game {
namespace {

using DataRecords = InventoryFixture;

TEST_F(DataRecords, ARewardBecomesTheRecordOfItsKind) {
    using enum TableEnum::ItemType;
    m_user->SetUserCustomizeInfo({.charID = 2});
    WealthTF::changeFullRankPointIcon = true;
    const std::tuple<TableEnum::ItemType, int, int> cases[] = {
        {Char, 1002, 1002},    {Goods, 1, 1},   {Goods, 8, 9},  {Parts_Hair, 71030, 71032},
        {Equip, 21012, 20012}, {Equip, 555, 0}, {Char, 555, 0}, {Shop_Bonus, 1, 0},
        {None, 1, 0}};
    // An itemID of 0 marks a case without an item. Its record keeps a quantity of 1 instead of
    // taking the 5 that were asked for.
    for (const auto& [type, code, itemID] : cases) {
        const auto data = BaseItemData::GetRewardData(type, code, 5);
        EXPECT_EQ(std::tuple(data->HasItem(), data->ItemID(), data->Quantity()),
                  std::tuple(itemID != 0, itemID, itemID != 0 ? 5 : 1))
            << code;
    }

    const auto page = BaseItemData::GetRewardData(TableEnum::rewardType::REWARD_CODEXA, 1, 500);
    ASSERT_EQ(page.size(), 2u);
    EXPECT_TRUE(page[0]->isExp());
    // The 500 passed in becomes the quantity of the experience entry, while the entry behind it
    // brings its own 300.
    EXPECT_EQ(std::static_pointer_cast<RewardItemData>(page[0])->Reward()->quantity, 500);
    EXPECT_EQ(page[1]->Quantity(), 300);

    THRewardList row;
    row.itemValue = 30001;
    row.itemQtyMin = 3;
    row.itemQtyMax = 5;
    RewardItemData range;
    range.Set(row);
    EXPECT_EQ(range.Reward()->quantityString, "3~5");
    EXPECT_TRUE(range.Equals(*range.Clone()));
    // The same item with a plain quantity of 3 is not equal to the range 3~5, even though the
    // range begins at 3.
    EXPECT_FALSE(range.Equals(*BaseItemData::GetRewardData(Char_Exp, 30001, 3)));
}

TEST_F(DataRecords, ARecordWithoutATableIsThereOnceItIsRefreshed) {
    BaseItemData data;
    EXPECT_FALSE(data.HasItem());
    // Refresh alone turns the empty record into one that counts as an item; no id was set before.
    data.Refresh();
    EXPECT_TRUE(data.HasItem());

    WorldData world;
    ASSERT_TRUE(world.SetWorldID(1));
    world.Clear();
    EXPECT_EQ(std::tuple(world.hasItem(), world.worldID, world.key), std::tuple(false, 0, 0));
}

TEST_F(DataRecords, WhatWasAddedToAStateCanBeTakenOffAgain) {
    MBStateBase sum, part;
    sum.attack = 100.0f;
    // 8 and 100 and their sums are exact as floats, so the tests may compare for equality after
    // adding and taking off.
    part.attack = part.rawHp = part.shieldPoint = 8.0f;
    sum.Add(part);
    EXPECT_EQ(std::tuple(sum.attack, sum.rawHp, sum.shieldPoint), std::tuple(108.0f, 8.0f, 8.0f));
    sum.Remove(part);
    EXPECT_EQ(std::tuple(sum.attack, sum.rawHp, sum.shieldPoint), std::tuple(100.0f, 0.0f, 0.0f));
}

TEST_F(DataRecords, ARewardedMedalIsThePlayersOwnOrANewOne) {
    RewardInfo reward;
    reward.itemID = 1003;
    MedalData data;
    ASSERT_TRUE(data.Set(reward));
    // Without an isn the medal is new, with the rank and skills of a fresh 1003; the place without
    // a skill holds 0.
    EXPECT_EQ(std::tuple(data.Medal()->curRank, data.Medal()->skills),
              std::tuple(3, std::vector{100301, 100311, 100321, 0}));
    // The isn names a medal the player has, and it decides: the record becomes medal 2 although
    // itemID still says 1003.
    reward.isn = 2;
    data.Set(reward);
    EXPECT_EQ(data.Medal(), Medal(2)->data());
    EXPECT_EQ(data.UniqueID(), Own(2));
}

TEST_F(DataRecords, AnItemKnowsWhoWearsIt) {
    using enum MyItemData::EquipState;
    m_user->SetUserCustomizeInfo({.charID = 1, .hair = 71031});
    const std::tuple<int, int, MyItemData::EquipState> cases[] = {{11, 1, My}, {11, 2, Used}, {11, 0, Used},
                                                                  {12, 1, My}, {13, 1, None}, {14, 1, None},
                                                                  {15, 0, My}, {99, 1, None}};
    // The answer belongs to the pair of item and medal: item 11 is My for medal 1, but Used for
    // medal 2 and for 0. An item that the inventory lacks, such as 99, gives None.
    for (const auto& [item, medal, state] : cases) {
        MyItemData data;
        data.SetUniqueID(Own(item));
        data.characterUniqueID = Own(medal);
        EXPECT_EQ(data.Equip(), state) << item << " for " << medal;
    }
}

TEST_F(DataRecords, AResultMedalShowsItsGain) {
    MyMedalDataWithExtra data;
    data.Set(Medal(1));
    EXPECT_FALSE(data.updateExp());
    data.Set(Medal(1), LastMedalInfo{.level = 2, .exp = 300}, 100);
    // 300 before the stage and 100 gained make 400; expWithExtra adds 55 more. A medal set without
    // its last state has no such gain to show.
    EXPECT_EQ(std::tuple(data.updateExp()->exp, data.updateExp()->expWithExtra), std::tuple(400, 455));
    data.Refresh();
    // Refresh drops the gain and goes back to 300, but the record stays with the same medal.
    EXPECT_EQ(std::tuple(data.updateExp()->exp, data.UniqueID()), std::tuple(300, Own(1)));
}

} // namespace
} // namespace game
