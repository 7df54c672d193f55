/*
 * Sends records through the broadcasters of cells and compares the text that Seen prints for the
 * parts below. Most tests go through Check, which builds a cell from a string of components, gives
 * it records in turn and compares after each, so that leftovers of the record before show up as
 * well. The other tests cover what such a table can't express: cached parts, routes to items,
 * tooltips, decks that create and release live medals, and holders that forward settings. Live
 * medals are found by owner and serial, and owner 7 is the player.
 */
#include "core/scene/SceneObjects.h"
#include "records/server/UserRecords.h"
#include "screens/pvp/live/SyncPVPMatchingHistory.h"
#include "screens/settings/ConnectToChannelItem.h"
#include "tables/rows/StageRows.h"
#include "tests/ExpectedErrors.h"
#include "tests/ui/parts/PartsFixture.h"
#include "ui/framework/notices/ToolTip.h"
#include "ui/parts/common/SmallWidgets.h"
#include "ui/parts/families/BaseItemParts.h"
#include "ui/parts/families/DeckUser.h"
#include "ui/parts/families/ItemParts.h"
#include "ui/parts/families/ObtainInfoButton.h"
#include "ui/parts/families/RewardItemParts.h"
#include "ui/parts/families/SkillParts.h"
#include "ui/parts/lists/InventoryDetailConsumable.h"
#include "ui/parts/lists/MyItemSimple.h"
#include "ui/parts/lists/MyMedalItems.h"

namespace game {

class LeafPartTest : public PartsFixture {
protected:
    /// One cell gets the records in turn, as a list's cell does.
    struct Case {
        std::string components;
        // The expected text describes the whole cell after its step. A leading = is the text of
        // the main object, which the prefab strings can refer to as @Part, and "hidden" means that
        // the main object is off. Its children are still printed then, often with values of an
        // earlier step.
        std::vector<std::pair<ComponentItemDataRef, std::string>> steps;
    };
    // The cell is built once per case and reused for its steps, so their order is part of the
    // test. If a cell can't be built, the ASSERT leaves Check at once: the remaining cases of that
    // table are skipped, but the calling test goes on.
    void Check(const std::string& broadcaster, const std::vector<Case>& cases) {
        for (const Case& each : cases) {
            const ObjectRef cell = Make(each.components, broadcaster);
            ASSERT_TRUE(cell) << each.components;
            for (const auto& [record, expected] : each.steps) {
                Give(cell, record);
                EXPECT_EQ(Seen(cell), expected) << each.components;
            }
        }
    }

    // Changes the record in place and returns the same pointer, so a record can be built and
    // adjusted within an initializer list. The change runs before With returns, which is why
    // callers may capture their arguments by reference.
    template <class Record, class Change>
    static std::shared_ptr<Record> With(std::shared_ptr<Record> record, Change change) {
        change(*record);
        return record;
    }
    /// A record that showed something and was then emptied, as when its medal is sold.
    template <class Record>
    static std::shared_ptr<Record> Gone(std::shared_ptr<Record> record) {
        // The record object stays valid but is empty, unlike a null record. Parts must therefore
        // clear or hide what they show instead of relying on a null check.
        record->Clear();
        return record;
    }
    static std::shared_ptr<CharacterData> Character(std::int32_t id, std::int32_t quantity = 1) {
        return With(std::make_shared<CharacterData>(), [&](auto& data) { data.SetCharacterID(id, {}, quantity); });
    }
    // The range is a ready text such as "2~4", which is shown in place of the quantity. It is
    // empty for a fixed amount.
    static std::shared_ptr<RewardItemData> Reward(std::int32_t id, std::int32_t quantity, std::string range = {}) {
        return With(std::make_shared<RewardItemData>(), [&](auto& data) { data.Set(id, 0, quantity, range); });
    }
    // The serial becomes the second half of the medal's unique id, and the owner is given later by
    // whoever creates the live medal. Tests pick serials that do or don't clash with the player's
    // own medals.
    static std::shared_ptr<MedalInfo> Tideling(std::int64_t serial) {
        const auto info = std::make_shared<MedalInfo>();
        info->medalNo = serial;
        info->fennikID = 1002;
        info->lv = 1;
        return info;
    }

    // Gives the main object a text of its own, so the strings that use it expect a value with a
    // bare = in front.
    const std::string Text = "Label {} LocalizeMeshText {} ";
    // The object is its own root and its own text: EquipValue hides or fills the very object it
    // sits on.
    const std::string Line = "{ Label {} LocalizeMeshText {} EquipValue { root = @Line, text = @Line } }";
};

TEST_F(LeafPartTest, ARecordReachesTheLevelsOfItsFamilyInTheirOrder) {
    // All three write to one text, so the last level wins.
    const ObjectRef cell = Make(Text + "Quantity {} RewardItemQuantity {} ItemName {}", "SetToAllMyItemComponents");
    // Without a record there is nothing to hand on, and the broadcaster says so by returning
    // false.
    EXPECT_FALSE(PartOf<SetToAllMyItemComponents>(cell)->Set());
    Give(cell, Item(14));
    // ItemName stands last among the components, yet the quantity is what remains. The order comes
    // from the levels of the record's family and not from the places of the parts in the cell.
    EXPECT_EQ(Seen(cell), "=999");

    // A reward isn't an owned item, so this broadcaster takes nothing from it. The text keeps the
    // old 999, but the broadcaster's own record is gone, as the check of Data shows.
    Give(cell, Reward(20011, 1));
    EXPECT_EQ(Seen(cell), "=999") << "a record of a base class reaches no level";
    EXPECT_FALSE(PartOf<SetToAllMyItemComponents>(cell)->Data());
    EXPECT_FALSE(PartOf<SetToAllItemComponents>(cell));
}

TEST_F(LeafPartTest, ABroadcasterServesThePartsThatItFoundFirst) {
    const std::string name = " { " + Text + "CharacterName {} } ";
    // The four places for a name differ in how the broadcaster reaches them: Doomed is found and
    // later destroyed, Asleep is found although it is inactive, the one in Inner is cut off by the
    // ignore marker, and the copy made later is never found.
    const ObjectRef cell =
        Load("object Cell { SetToAllCharacterComponents {} object Doomed" + name +
             "object Asleep { active false object Name" + name +
             "} object Inner { IgnoreGetComponentSetByComponentItemData {} object Name" + name + "} }");
    Give(cell, Character(1001));
    // The copy is made after the parts were collected. It carries the text of the first record
    // with it and still shows CHAR_EMBERCUB at the end, because the second record doesn't reach
    // it.
    engine::Instantiate(cell->Child(0), cell)->SetName("Late");
    // The broadcaster has already collected this part, so handing out the next record must cope
    // with one that no longer exists.
    SundriesFunc::DestroyImmediate(cell->Child(0));
    Give(cell, Character(1002));
    // With Doomed gone, the first child is now Asleep. Its name was set while it was inactive and
    // must be right when it appears.
    cell->Child(0)->SetActive(true);
    EXPECT_EQ(Seen(cell), "Asleep Name=CHAR_TIDELING Inner Name= Late=CHAR_EMBERCUB");
}

TEST_F(LeafPartTest, AMixedCellHidesTheGroupThatHasAnEarlierRecord) {
    // The inner broadcaster keeps the reward of the first step, but the group must still hide when
    // a character comes. An owned item counts as part of the reward family and shows it again,
    // while a reward without a row hides it.
    Check("SetToAllBaseItemComponents",
          {{"SetToAllRewardItemComponents {} ShowForOwnFamily {}",
            {{Reward(1, 5), ""}, {Character(1001), "hidden"}, {Item(11), ""}, {Reward(555, 1), "hidden"}}}});
}

TEST_F(LeafPartTest, TheCreationStepLeavesWhatWasSetWhileHidden) {
    // The cell starts inactive, so the record arrives before the creation step has run. That step
    // would hide the object because of hideAtCreation, but it must not undo the showing that the
    // record has already caused, nor the stats and the icon.
    Check("SetToAllMyMedalComponents",
          {{"active false MedalShowOrHide { showTypes = [MyMedal], hideAtCreation = true } Stats { hpValue = @T } "
            "MedalStats {} Tribe { m_Icon = @F, m_Data = [{ m_Tribe = Stout, m_IconSprite = \"UI/Kit/Home\" }] }",
            {{Medal(2), "F=Home T=6,153"}}}});
}

TEST_F(LeafPartTest, Characters) {
    // The rank is changed on a clone, so the medal that Medal(2) refers to keeps its own rank for
    // the other rows of the table.
    const auto revised = With(Medal(2), [](auto& data) {
        data.Set(data.Medal()->Clone());
        data.Medal()->revisedRank = 5;
    });
    // In the Rank case the sprites are indexed by rank: the revised rank 5 picks the sixth entry,
    // Star, instead of the Bell of the medal's own rank 4. The emptied medal then hides the image
    // without changing its sprite, and the next character has to show it again. Elsewhere an
    // unknown id such as 555 clears texts to empty, a custom name wins over the table's name, and
    // a quantity of 1 isn't printed.
    Check("SetToAllCharacterComponents",
          {
              {Text + "CharacterName { m_UseCustomName = true }",
               {{Medal(1), "=Ash"}, {Medal(2), "=CHAR_MOSSHORN"}, {Gone(Medal(1)), "="}}},
              {"Tribe { m_Icon = @F, m_Text = @T, m_Data = [{ m_Tribe = Kindle, m_IconSprite = \"UI/Kit/Star\" }] }",
               {{Character(1001), "F=Star T=Kindle"}, {Character(9001), "T="}}},
              {"Position { m_Text = @T, m_Data = [{ m_PositionType = Armor_Type, m_StringKey = \"Wall\" }] }",
               {{Character(1003), "T=Wall"}, {Character(555), "T="}}},
              {"PositionIcon { m_Icon = @F, m_Data = [{ m_PositionType = Armor_Type, m_IconSprite = "
               "\"UI/Kit/Bag\" }] }",
               {{Character(1003), "F=Bag"}}},
              {"BigTribe { tribeObjects = [@A, @B, @C] }",
               {{Character(1001), "C"}, {Character(1002), "A"}, {Character(1003), ""}}},
              {"LimitedType { theme = @A }", {{Character(2002), "A"}, {Character(1001), ""}, {Character(555), ""}}},
              {"Story { text = @T } Obtain { text = @U }",
               {{Character(1002), "T=CHAR_DESC_1002 U=CHAR_OBTAIN_DESC_1002"}, {Character(555), "T= U="}}},
              {Text + "Quantity { format = \"x{0}\" } CharacterQuantity {}",
               {{Character(1001, 3), "=x3"}, {Character(1001), "="}}},
              {R"(Rank { rankImage = @F, sprites = ["UI/Kit/Bag", "UI/Kit/Bag", "UI/Kit/Book", "UI/Kit/Gear",
                                                    "UI/Kit/Bell", "UI/Kit/Star"] })",
               {{Character(1003), "F=Gear"},
                {Medal(2), "F=Bell"},
                {revised, "F=Star"},
                {Gone(Medal(1)), "hidden F=Star"},
                {Character(1001), "F=Book"},
                {Medal(3), "F=Star"}}},
              {"Skill { skillType = Active, skillText = @T }",
               {{Medal(1), "T=5"}, {Character(1001), "T=1"}, {Character(555), "T="}}},
              {"Skills { tagSkill = @Part } SkillWithDescription { skillType = Tag, skillText = @T, skillDescription = "
               "@Part }"
               "SkillDescription { nameText = @U }",
               {{Medal(1), "T=3 U=SKILL_TAG"}, {Gone(Medal(1)), "T= U=-"}}},
          });
}

TEST_F(LeafPartTest, ASkillIsDescribedAtTheLevelThatIsAskedFor) {
    // SkillDescription sits on the same object as the part that feeds it, through @Part. Level 2
    // finds a row and gives a name, while level 99 has none and gives the "-" of an empty
    // description.
    const ObjectRef cell =
        Make("SkillsWithDescription { activeDescription = @Part } SkillDescription { nameText = @U }",
             "SetToAllCharacterComponents");
    Give(cell, Character(1001));
    for (const auto& [level, expected] : {std::pair(2, "U=SKILL_EMBERCUB"), {99, "U=-"}}) {
        PartOf<Parts::Characters::SkillsWithDescription>(cell)->SetSkillImageUI(TableEnum::SkillType::Active, level);
        EXPECT_EQ(Seen(cell), expected);
    }
}

TEST_F(LeafPartTest, Medals) {
    // Both fields are needed: the gauges below are limited to the type Train and stay off or
    // unchanged for a medal that isn't used there. The ratio is a percentage, not a fraction.
    const auto inTrain = [](std::int32_t percent) {
        return With(Medal(1), [&](auto& data) {
            data.UsingStageType = TableEnum::StageType::Train;
            data.remainHpRatio = percent;
        });
    };
    const std::string locks = "represent = @A, locked = @B, lobbyDeck = @C, background = @D";
    // Medal 1 is at level 3 with 45 of 450 points, hence 0.1 and 10%, and half of its 3,230 hit
    // points prints as 1,615. Medal 3 is at its top level and shows a full bar without points, and
    // 9 has no medal behind it. A revised level changes the text only for its own record, since
    // the next one shows 3 again. With no hit points left the second toggle comes on, while the
    // gauge still reads the 0.3 of the step before.
    Check(
        "SetToAllMyMedalComponents",
        {
            {"Locked { " + locks + " }", {{Medal(1), "A D"}, {Medal(2), ""}}},
            {"Locked { showAll = true, " + locks + " }", {{Medal(1), "A B D"}, {Gone(Medal(1)), ""}}},
            {R"(LockedAsSprite { imageOfBackground = @F, spriteOfLocked = "UI/Kit/Lock", spriteOfEmpty = "UI/Kit/Pill" })",
             {{Medal(1), "F=Lock"}, {Medal(2), "F=Pill"}}},
            {"BlockMark { maxLevel = @A, background = @B }",
             {{With(Medal(1), [](auto& data) { data.showDim = true; }), "B"}, {Medal(1), ""}}},
            {Text + "Level { showOnlyNumber = true } MedalLevel {}",
             {{Medal(1), "=3"},
              {With(Medal(1), [](auto& data) { data.RevisedLevel = 20; }), "=RENTAL_LEVEL_SCALING"},
              {Medal(1), "=3"},
              {Gone(Medal(1)), "="}}},
            {Text + "Level { showOnlyNumber = true } MedalMaxLevel {}", {{Medal(1), "=15"}}},
            {Text + "RankString {} MedalRankString {}", {{Medal(2), "=StringFennikRank_4"}, {Medal(9), "="}}},
            {"MedalLevelAndProgress {} LevelAndProgress { isLevelValue = true, levelProgress = @F, level = @T, "
             "levelValue = @U, levelPercent = @V }",
             {{Medal(1), "F=0.1 T=3 U=45/450 V=10%"}, {Medal(3), "F=1 T=40 U= V=100%"}, {Medal(9), "F=0 T= U= V="}}},
            {"MedalStats {} Stats { printSum = true, attackValue = @T, criticalValue = @V, extraAttack = @Part } "
             "ExtraArrow { up = @A, down = @B, valueText = @U }",
             {{Medal(1), "A T=995 U=179 V=9%"}, {Medal(9), "T=0 U= V=0%"}}},
            {Text + "EquippedItem {} SetToAllMyItemComponents {} ItemName {}",
             {{Medal(1), "=ITEM_SWORD"}, {Medal(2), "="}}},
            {Text + "EquippedSoul {} SetToAllMyItemComponents {} ItemName {}", {{Medal(1), "=ITEM_SOUL_EMBER"}}},
            {"Medals.MedalInfo { addExpButton = @A, characterName = @B, unknownName = @C }",
             {{Medal(1), "A B"}, {Medal(3), "B"}}},
            {"Favorite { favorite = @A }",
             {{With(Medal(2), [](auto& data) { data.MyMedal()->favorite = true; }), "A"}, {Gone(Medal(2)), ""}}},
            {"Medals.FriendInfo { userName = @T }", {{Medal(1), "hidden T="}}},
            {"MedalHPGauge { gauge = @F, text = @T, showTypes = [Train] }",
             {{Medal(1), "hidden F=0 T="}, {inTrain(50), "F=0.5 T=1,615/3,230"}}},
            {"MyMedalRemainHP { showTypes = [Train], toggles = [@A, @B], gaugeImages = [@F, @G], gaugeStates = [@C, "
             "@D] }",
             {{inTrain(70), "A C F=0.3"}, {inTrain(0), "B C F=0.3"}, {inTrain(100), "C F=0"}}},
        });
}

TEST_F(LeafPartTest, MedalsOfFriends) {
    // The wait is counted from the test's Now: a positive one means that the friend's medal is
    // still resting, a negative one that its time is over. The new mark is set for all of them, so
    // the table can show that it appears only once the rest has ended.
    const auto lent = [](const std::string& nick, bool isSystem, std::int64_t wait) {
        const auto owner = std::make_shared<FriendInfo>();
        owner->userNo = 8;
        owner->nick = Base64String::FromText(nick);
        owner->ntTime = Now + wait;
        owner->isCoolTimeNewMark = NewState::New;
        owner->medal = Tideling(1);
        return With(std::make_shared<FriendMedalData>(), [&](auto& data) { data.Set(owner, isSystem); });
    };
    // The nickname "<b>Kit" must come out exactly as typed, tag included. The system's own friend
    // gets a special frame, and its emptied record hides the name altogether.
    Check(
        "SetToAllFriendMedalComponents",
        {
            {Text + "FriendNickname {}", {{lent("<b>Kit", false, 0), "=<b>Kit"}, {Gone(lent("", true, 0)), "hidden"}}},
            {"SystemFriendFrame { foreground = @F, systemFrame = \"UI/Kit/Ring\" }",
             {{lent("Kit", false, 0), "F=0"}, {lent("Guide", true, 0), "F=Ring"}}},
            {"FriendMedalRemainingTime {} RemainingTimeText { root = @A }",
             {{lent("Kit", false, 90), "A"}, {lent("Kit", false, -5), ""}}},
            {"IsNewFriendMedal {} NewMarkPrefabParts { m_InternalParts = @Mark } object Mark { NewMark { newMark = "
             "@Mark } }",
             {{lent("Kit", false, -5), "Mark"}, {lent("Kit", false, 90), ""}}},
            {"MedalShowOrHide { hideTypes = [FriendMedal] }", {{lent("Kit", false, 0), "hidden"}}},
        });
}

TEST_F(LeafPartTest, Items) {
    const auto experience = With(std::make_shared<RewardItemData>(), [](auto& data) { data.SetExp(40); });
    // The quantity cases go from the weakest source to the strongest: the plain number, then the
    // range text, then a custom quantity of 9 that wins even over "2~4". A selection prints as 3
    // of 10 with the selected part coloured. Equipment such as 20011 shows no count of 1, while
    // the stackable 30001 does. Hidden star grades keep the stars of the step before, and a grade
    // tag is found by its grade value, not by its place in the list.
    Check("SetToAllRewardItemComponents",
          {
              {Text + "Quantity {} RewardItemQuantity {}",
               {{Reward(1, 1), "=1"},
                {Reward(1, 1500), "=1,500"},
                {Reward(20011, 1), "="},
                {Reward(30001, 1), "=1"},
                {Reward(30001, 2, "2~4"), "=2~4"},
                {With(Reward(30001, 2, "2~4"), [](auto& data) { data.SetUseCustomQuantity(9); }), "=9"},
                {With(Reward(30001, 10), [](auto& data) { data.selectCount = 3; }), "=<color=#ff9412>3</color>/10"},
                {Gone(Reward(30001, 5)), "="}}},
              {Text + "ItemName {}", {{Reward(30001, 1), "=ITEM_BERRY"}, {experience, "="}, {Reward(555, 1), "="}}},
              {Text + "ItemDescription {}",
               {{Reward(30001, 1), "=ITEM_BERRY_DESC\n\nTOOLTIP_ITEM_STACK_MAX"},
                {Reward(20011, 1), "=ITEM_SWORD_DESC"},
                {Gone(Reward(20011, 1)), "="}}},
              {Text + "ItemAbilityDescription {}", {{Reward(20011, 1), "=ITEM_MAIN_OPTION"}, {Reward(1, 1), "="}}},
              {"ItemUnlockActive {}", {{Item(11), "hidden"}, {Gone(Reward(20011, 1)), ""}}},
              {"ItemUniqueShowOrHide { state = Hide }", {{Reward(20011, 1), ""}, {experience, "hidden"}}},
              {"ItemStarGrade { gradeIcon = [@A, @B, @C] }",
               {{Reward(20012, 1), "A B"}, {Reward(30002, 1), "hidden A B"}, {Reward(20011, 1), "A"}}},
              {"ItemTag { gradeTags = [{ grade = 1, tagObject = @A }, { grade = 3, tagObject = @B }], uniqueEquipTag = "
               "@C }",
               {{Reward(20013, 1), "B"}, {Reward(555, 1), ""}}},
              {Text + "Grade {} RewardItemGrade {}", {{Item(11), "=+2"}, {Item(13), "hidden"}}},
              {R"(FrameAndPortrait {
                      background = @F, goodsBackgroundSprite = "UI/Kit/Coin", soulBackgroundSprite = "UI/Kit/Heart"
                      noneBackgroundSprite = "UI/Kit/Pill"
                      itemSprites = [{ m_Background = "UI/Kit/Bag" }, { m_Background = "UI/Kit/Star" }] })",
               {{Reward(1, 1), "F=Coin"},
                {Item(12), "F=Heart"},
                {Item(11), "F=Star"},
                {Reward(71011, 1), "F=Bag"},
                {Reward(555, 1), "F=Pill"}}},
          });
    // A medal at its top level has a foreground of its own. With hideFrameIfNotMedal an item turns
    // the frame off, and the medal after it must turn it on again.
    Check("SetToAllBaseItemComponents",
          {
              {R"(FrameAndPortrait { foreground = @F, hideFrameIfNotMedal = true
                      characterForegroundSprite = "UI/Kit/Ring", characterForegroundSpriteMaxLevel = "UI/Kit/Star" })",
               {{Medal(3), "F=Star"}, {Item(11), ""}, {Medal(1), "F=Ring"}}},
              {R"(Image {} SwitchableImage { characterSprite = "UI/Kit/Medal", qzItemSprite = "UI/Kit/Bag" })",
               {{Medal(1), "=Medal"}, {Item(11), "=Bag"}}},
          });
    // Item 11 is worn, so it lights used; once its record names {7, 1} as the character, myUsed
    // lights instead. With the next level shown, the line holds the present 12% and the coming 16%
    // side by side. Item 13 has no such option: it turns the line off, while the arrow and the
    // second text keep their last state.
    Check(
        "SetToAllMyItemComponents",
        {
            {"MyItemEquip { used = @A, myUsed = @B } MyItemEquipPortrait { root = @C }",
             {{Item(11), "A C"},
              {With(Item(11), [](auto& data) { data.characterUniqueID = {7, 1}; }), "B C"},
              {Item(12), "A"},
              {Item(13), ""}}},
            {"MyItemMaxStack {}", {{Item(14), ""}, {Item(13), "hidden"}}},
            {"MyItemStats { attack = @Line } object Line " + Line, {{Item(11), "Line=2%"}, {Item(13), ""}}},
            {"MyItemStats { basicOptions = [{ abilityValueType = 1, detailEquipValue = @Line }] } object Line " + Line,
             {{Item(11), "Line=12%"}, {Item(13), ""}}},
            {"MyItemStats { isShowNextLevelBasicOption = true, basicOptions = [{ abilityValueType = 1, "
             "detailEquipValue = @Line }] } object Line { " +
                 Text + "EquipValueWithStatDiff { root = @Line, text = @Line, icon = @A, afterValueText = @T } }",
             {{Item(11), "Line=12% A T=16%"}, {Item(13), "A T=16%"}}},
            {"EquipmentEnchant { text = @T }", {{Item(11), "T=400"}}},
        });
}

TEST_F(LeafPartTest, ItemsOfOneCharacterAndLockedOnes) {
    // Item 5 belongs to character 1002 alone and has a unique skill. Items 6 and 7 are frames
    // whose way of unlocking stands in the UserFrame rows with the same keys: 6 costs 300 of item
    // 1, and 7 comes with quest 1501.
    AddTable("ItemList",
             "Key,itemType,grade,stackQty,sellPrice,inven,icon,name,desc,useValue,upgradeType,optionGroup1,"
             "optionGroup2,optionGroup3,skillAbilityID1,itemGroup,conditionSkillId,privateCharID,equipGradeGroup\n"
             "int,Enum_ItemType,int,int,int,Enum_Inven,string,string,string,int,int,int,int,int,int,int,int,int,int\n"
             "1,400,1,0,0,0,,Gold,,0,0,0,0,0,0,0,0,0,0\n"
             "5,201,1,1,0,2,,Own,,0,0,0,0,0,0,0,1,1002,0\n"
             "6,1100,1,1,0,0,,Bought,,0,0,0,0,0,0,0,0,0,0\n"
             "7,1100,1,1,0,0,,Earned,,0,0,0,0,0,0,0,0,0,0\n");
    AddTable("UserFrame", "Key,unlockType,unlockValue1,unlockValue2,bgResources\nint,Enum_unlockType,int,int,string\n"
                          "6,2,1,300,\n7,1,1501,0,\n");
    // The live item is created only now, since its row 5 exists only in the table written above.
    const auto live =
        With(std::make_shared<MyItemData>(), [](auto& data) { data.Set(QZItem::Create(7, 20, 5, 1, false)); });
    // These records know just an item id and have no live item behind them, as for frames that the
    // player doesn't have yet.
    const auto unowned = [](std::int32_t id) {
        return With(std::make_shared<MyItemData>(), [&](auto& data) { data.SetItemID(id); });
    };
    // The price sits under the ignore marker, so the outer broadcaster doesn't write the frame's
    // name into it. ItemUnlockState hands it the goods instead, and it reads Gold. An item that is
    // no frame hides the unlock state as a whole, and a hidden ItemExclusively keeps its old text.
    Check("SetToAllMyItemComponents",
          {
              {"MyItemPrivateUse {} PrivateUse { root = @A } ItemTag { uniqueEquipTag = @B }",
               {{live, "A B"}, {unowned(6), ""}}},
              {Text + "ItemUniqueDescription {}", {{live, "=SKILL_NORMAL_DESC_STUN"}, {unowned(6), "="}}},
              {"ItemExclusively { text = @T }",
               {{live, "T=TOOLTIP_ITEM_PRIVATECHAR"}, {unowned(6), "hidden T=TOOLTIP_ITEM_PRIVATECHAR"}}},
              {"ItemUnlockState { iconGoods = @Price, iconQuest = @A, iconAchievement = @B } object Group { "
               "IgnoreGetComponentSetByComponentItemData {} object Price { " +
                   Text + "ItemName {} } }",
               {{unowned(6), "Group Price=Gold"}, {unowned(7), "Group A"}, {live, "hidden"}}},
          });

    const ObjectRef cell = Make("Image {} LoadSpriteInSpriteAtlasImage {} AvatarThumbnailBackPanel {} "
                                "ItemUniqueDescriptionOpenTooltip {}",
                                "SetToAllMyItemComponents");
    for (const auto& [item, explains] : {std::pair(live, true), {unowned(6), false}}) {
        Give(cell, item);
        EXPECT_EQ(PartOf<engine::Image>(cell)->IsEnabled(), !explains) << "only frames have a picture behind them";
        // Only the item with a unique skill has something to explain. Closing the tooltip also
        // clears the way for the next round, so a tooltip left open can't be taken for a new one.
        PartOf<Parts::Items::ItemUniqueDescriptionOpenTooltip>(cell)->OnSelected(cell->FindByName("Part"));
        EXPECT_EQ(ToolTip::CloseToolTip(), explains);
    }
}

TEST_F(LeafPartTest, TheRoutesToAnItemNameEachAreaOnce) {
    const std::int32_t stage = GTableMng::Instance().Index2Item<THStageList>(0)->key;
    // Rows 1 and 2 name the same stage and so the same area, which leaves only the first of them.
    // Row 3 has another item id, 99, and is found through the item group 20010 that it shares with
    // the sword.
    AddTable("Obtain", engine::Format("Key,obtainValue,itemType,itemID,obtainType,obtainString,itemGroup\n"
                                      "int,int,Enum_ItemType,int,Enum_ObtainType,string,int\n"
                                      "1,{0},200,20011,1,First,20010\n2,{0},200,20011,1,Second,20010\n"
                                      "3,44,201,99,3,Shop,20010\n4,0,300,30001,0,Berries,0\n",
                                      stage));
    // Only the way of obtaining numbered 3 has a rule here, which is why row 3 gets a button to go
    // there and row 1 doesn't.
    AddTable("ObtainTypeRuleTest",
             "Key,obtainType,showGoButton,backgroundSpriteAtlasName,backgroundSpriteName,scene,ui,deepLink\n"
             "int,Enum_ObtainType,int,string,string,string,string,string\n"
             "3,3,1,,,LobbyScene,,ShopUI?kind={itemType}&goods={obtainValue}\n",
             "obtainType");
    using Button = Parts::BaseItems::ObtainInfoButton;
    const ObjectRef cell = Make("ObtainInfoButton {}", "SetToAllBaseItemComponents");

    Give(cell, Item(11));
    const Button::Routes routes = PartOf<Button>(cell)->GetItems();
    ASSERT_EQ(Each(routes, &MoveButtonViewData::key), (Numbers{1, 3}));
    EXPECT_EQ(Each(routes, &MoveButtonViewData::showGoButton), (Numbers{0, 1}));
    // The placeholders are filled from the route's own row: its type 201 is written by its name,
    // Equip_Unique, and its value is 44.
    EXPECT_EQ(static_cast<Button::ObtainMoveData&>(*routes[1]).ConvertDeepLink().deepLink,
              "ShopUI?kind=Equip_Unique&goods=44");

    Give(cell, Item(14));
    EXPECT_EQ(Each(PartOf<Button>(cell)->GetItems(), &MoveButtonViewData::key), Numbers{4});
}

TEST_F(LeafPartTest, TheStageThatIsDueTakesThePlaceOfItsAreasFirstRoute) {
    // Both stages lie in the area 10101 and differ in their last digits, so they compete for the
    // one route that an area gets.
    constexpr std::int32_t Due = 1010101;
    constexpr std::int32_t Later = 1010102;
    // The later stage fills rows 1 and 4, and the one that is due only row 3. Taking simply the
    // first row of the area would therefore give row 1, which is the right answer only while the
    // area is locked.
    AddTable("Obtain", engine::Format("Key,obtainValue,itemType,itemID,obtainType,obtainString,itemGroup\n"
                                      "int,int,Enum_ItemType,int,Enum_ObtainType,string,int\n"
                                      "1,{1},600,1001,1,,0\n2,0,600,1001,0,,0\n"
                                      "3,{0},600,1001,1,,0\n4,{1},600,1001,1,,0\n",
                                      Due, Later));
    AddTable("ObtainTypeRuleTest",
             "Key,obtainType,showGoButton,backgroundSpriteAtlasName,backgroundSpriteName,scene,ui,deepLink\n"
             "int,Enum_ObtainType,int,string,string,string,string,string\n1,1,1,,,,,\n",
             "obtainType");
    const ObjectRef cell = Make("ObtainInfoButton {}", "SetToAllBaseItemComponents");
    Give(cell, Character(1001));
    const auto button = PartOf<Parts::BaseItems::ObtainInfoButton>(cell);
    EXPECT_EQ(Each(button->GetItems(), &MoveButtonViewData::key), (Numbers{1, 2})) << "the area is locked";

    // The login opens the area 10101 without any played stage, so its first stage is the one that
    // is due. Row 3 then replaces row 1 and can be pressed, while row 2, which leads to no stage,
    // can't.
    m_server.Deliver("Login", R"({"now": 1700006400, "accountInfo": {"userNo": 7, "level": 1}, "quest": {"qInfo": []},
        "openedWorlds": [{"worldID": 1, "chapters": [{"id": 101, "areas": [{"areaID": 10101}]}]}]})");
    const auto routes = button->GetItems();
    EXPECT_EQ(Each(routes, &MoveButtonViewData::key), (Numbers{2, 3}));
    EXPECT_EQ(Each(routes, &MoveButtonViewData::interactable), (Numbers{0, 1}));
}

TEST_F(LeafPartTest, TheTextsOfTooltips) {
    // A text is written as title, description and addition with slashes between, so a closing
    // slash means that there is no addition. "-" stands for no tooltip at all: the record was
    // emptied, or it belongs to another family, like the character given to the reward
    // broadcaster. The medal's tooltip has the character's name from the table and not the
    // player's name for it, and a rental replaces all three texts.
    const std::tuple<std::string, ComponentItemDataRef, std::string> cases[] = {
        {"RewardItem", Reward(30001, 1), "ITEM_BERRY/ITEM_BERRY_DESC/TOOLTIP_ITEM_STACK_MAX"},
        {"RewardItem", Reward(20011, 1), "ITEM_SWORD/ITEM_SWORD_DESC/"},
        {"RewardItem", With(std::make_shared<RewardItemData>(), [](auto& data) { data.SetExp(40); }),
         "USER_EXP_NAME/USER_EXP_DESC/"},
        {"RewardItem", Gone(Reward(30001, 1)), "-"},
        {"RewardItem", Character(1001), "-"},
        {"Character", Medal(1), "CHAR_EMBERCUB/CHAR_DESC_DEFAULT/"},
        {"Character", With(Medal(1), [](auto& data) { data.isRentalItem = true; }),
         "GUIDE_TOOLTIP_RENTAL_TITLE/GUIDE_TOOLTIP_RENTAL_DESC1/GUIDE_TOOLTIP_RENTAL_DESC2"},
        {"Character", Gone(Medal(1)), "-"},
    };
    for (const auto& [family, record, expected] : cases) {
        const ObjectRef cell = Make("", "SetToAll" + family + "Components");
        Give(cell, record);
        const auto texts = PartOf<BaseItemBroadcaster>(cell)->GetTooltipTitleAndDesc();
        EXPECT_EQ(texts ? texts->title + "/" + texts->desc + "/" + texts->addDesc : "-", expected);
    }
}

namespace {

// Keeps the serials of the medals that its action was run with, in order, so a test can see both
// which records came through and how often.
class NoteMedal : public DoSomethingByMyMedal {
    ENGINE_CLASS(NoteMedal, DoSomethingByMyMedal)

public:
    std::vector<std::int64_t> noted;

protected:
    // Reads the record without a check, so it relies on the base class to call it only with a
    // medal.
    void Do(RecordRef data) override { noted.push_back(data->UniqueID().osn); }
};
CLASS_TABLE(NoteMedal)

} // namespace

TEST_F(LeafPartTest, LiveMatchesThatWerePlayed) {
    const ObjectRef cell = Make("SyncPVPMatchingHistoryItem { userName = @T, tierPoint = @U, resultObjectRoot = @A,"
                                " listResultObjects = [{ objects = [@B] }, { objects = [@C] }, { objects = [@D] }] }");
    // The result picks its entry in the list by index: 0 lights B and 2 lights D. With -1 there is
    // no entry, and the root of the result and the points are hidden as well.
    for (const auto& [result, seen] : {std::pair(0, "A B T=Mia U=30"), {2, "A D T=Mia U=30"}, {-1, "T=Mia"}}) {
        const auto match = std::make_shared<PVPHistoryInfo>();
        match->nick = Base64String::FromText("Mia");
        match->pvpResult = result;
        match->addValue = 30;
        Give(cell->FindByName("Part"), match);
        EXPECT_EQ(Seen(cell), seen) << result;
    }
}

TEST_F(LeafPartTest, AButtonsActionGetsOnlyARecordOfItsFamily) {
    const ObjectRef cell = Make("", "SetToAllMyMedalComponents");
    const auto action = cell->AddComponent<NoteMedal>();
    // The character comes after the medal on purpose: the action is triggered for it too, and must
    // not run once more with the medal from before. The empty first record checks the start, when
    // there is nothing to act on.
    for (const ComponentItemDataRef& record : {ComponentItemDataRef(), {Medal(2)}, {Character(1001)}}) {
        Give(cell, record);
        cell->SendMessage("Do");
    }
    EXPECT_EQ(action->noted, Numbers{2});
}

TEST_F(LeafPartTest, ADeckOfAnotherPlayerTakesOnlyItsOwnMedalsAlong) {
    const auto deck = PartOf<Parts::Medals::DeckUser>(
        Make("active false CanvasRect {} DeckUser { items = @Part } DeckUserMedalItems {}"));
    RecordList<MedalInfo> medals = RecordList<MedalInfo>::Empty();
    for (const std::int64_t serial : {1, 50})
        medals.push_back(Tideling(serial));

    // The deck is set for the player's own number, where serial 1 already exists and 50 doesn't.
    // The deck has to create a live medal for 50 alone, and Clear may later remove only what the
    // deck itself created.
    deck->SetDeck(7, medals, {});
    EXPECT_EQ(deck->GetComponent<Parts::Medals::DeckUserMedalItems>()->Items().size(), 2u);
    EXPECT_TRUE(QZMedal::Search({7, 50}));
    deck->Clear(true);
    EXPECT_FALSE(QZMedal::Search({7, 50}));
    EXPECT_TRUE(QZMedal::Search({7, 1})) << "the player's own medal";
}

TEST_F(LeafPartTest, ADeckThatIsDestroyedReleasesItsMedals) {
    // With virtualUniqueID the deck's medals are filed under the negated owner, here -7. Serial 1
    // can then exist beside the player's own medal 1 without clashing with it.
    const ObjectRef cell =
        Make("CanvasRect {} DeckUser { items = @Part, virtualUniqueID = true } DeckUserMedalItems {}");
    RecordList<MedalInfo> medals = RecordList<MedalInfo>::Empty();
    medals.push_back(Tideling(1));
    PartOf<Parts::Medals::DeckUser>(cell)->SetDeck(7, medals, {});
    ASSERT_TRUE(QZMedal::Search({-7, 1}));
    // Lets time pass before the cell is destroyed, so the deck has been running. The second pass
    // afterwards gives its release time to take effect.
    Pass(0.1);
    SundriesFunc::DestroyImmediate(cell);
    Pass(0.1);
    EXPECT_FALSE(QZMedal::Search({-7, 1}));
    EXPECT_TRUE(QZMedal::Create(8, *medals[0], false)) << "the pool of medals is still sound";
}

TEST_F(LeafPartTest, HoldersPassTheirSettingsToTheirParts) {
    // Writes a holder whose inner part is a child named Piece. The settings stand on the holder
    // and not on the part, so a setting that has an effect must have been passed down.
    const auto held = [](const std::string& holder, const std::string& settings, const std::string& part) {
        return holder + " { m_InternalParts = @Piece, " + settings + " } object Piece { " + part + " }";
    };
    const auto inTrain = With(Medal(1), [](auto& data) {
        data.UsingStageType = TableEnum::StageType::Train;
        data.remainHpRatio = 50;
    });
    // An expected text without a value is often the point: the button to add experience stays off
    // for medal 1, although MedalInfo shows it by default. A frame for something that isn't a
    // medal is turned off, while Piece itself remains.
    Check(
        "SetToAllMyMedalComponents",
        {
            {held("StatsPrefabParts", "printSum = true", "Stats { attackValue = @T } MedalStats {}"),
             {{Medal(1), "Piece T=995"}}},
            {held("MedalHPGaugePrefabParts", "showTypes = [Train]", "MedalHPGauge { gauge = @F }"),
             {{inTrain, "Piece F=0.5"}}},
            {held("MedalInfoPrefabParts", "showAddExpButton = false", "Medals.MedalInfo { addExpButton = @A }"),
             {{Medal(1), "Piece"}}},
            {held("LockedPrefabParts", "showBackground = true", "Locked { background = @A }"),
             {{Medal(1), "Piece A"}, {Medal(2), "Piece"}}},
            {held("RankPrefabParts", "stretch = true", "CanvasRect {} Rank { background = @A }"),
             {{Medal(1), "Piece A"}}},
            {held("FrameAndPortraitPrefabParts", "hideFrameIfNotMedal = true", "FrameAndPortrait { background = @F }"),
             {{Medal(1), "Piece F=0"}, {Medal(9), "Piece"}}},
        });

    const ObjectRef goods =
        Make(held("GoodsQuantityPrefabParts", "", "GoodsQuantity {} " + Text + "Quantity {} RewardItemQuantity {}"));
    PartOf<Parts::RewardItems::GoodsQuantityPrefabParts>(goods)->Set(Reward(1, 1500));
    PartOf<Parts::RewardItems::GoodsQuantityPrefabParts>(goods)->Set(Reward(1, 2));
    Pass(0.1);
    EXPECT_EQ(Seen(goods), "Piece=1,500") << "it takes one record in its life";
    const ObjectRef framed = Make(held("FrameAndPortraitPrefabParts", "", "FrameAndPortrait { foreground = @F }"));
    // The accessor on the holder leads to the image of the inner part, so callers needn't know the
    // part itself.
    EXPECT_EQ(PartOf<Parts::BaseItems::FrameAndPortraitPrefabParts>(framed)->foreground()->Owner().Name(), "F");

    const ObjectRef cell = Make(held("TribeColorPrefabParts", "images = [@F]", "TribeColor { colors = [#ff0000] }"),
                                "SetToAllMyMedalComponents");
    // The inner part owns the colours and the holder owns the image. The red on the image shows
    // that the two were brought together when the record came.
    Give(cell, Medal(1));
    EXPECT_EQ(PartOf<engine::Image>(cell)->GetColor(), (engine::Color{1, 0, 0, 1}));
}

TEST_F(LeafPartTest, HoldersOfListsDressThem) {
    const ObjectRef mine = Make(R"(
        MyMedalItemsPrefabParts { m_InternalParts = @List, customMaskSprite = "UI/Kit/Star" }
        object List { CanvasRect {} MyMedalItems { maskImage = @F, emptyMessageText = @T } OnUpdateMyMedals {} })");
    // The holder forwards both what the prefab says, such as the mask, and what is set later by
    // code: the empty message, the selected medal and the block on update notices. The getters are
    // asked on the holder too and must return what was set.
    const auto holder = PartOf<MyMedalItemsPrefabParts>(mine);
    holder->SetEmptyMessage("BTN_OK");
    EXPECT_EQ(Seen(mine), "List F=Star T=BTN_OK");
    holder->SetSelectedUniqueID({7, 2});
    EXPECT_EQ(holder->selectedUniqueID(), unique::id(7, 2));
    holder->SetBlockInvokeOnUpdateMyMedals(true);
    EXPECT_TRUE(holder->blockInvokeOnUpdateMyMedals());

    EXPECT_EQ(Seen(Make(R"(FriendMedalListPrefabParts { m_InternalParts = @List, customMaskSprite = "UI/Kit/Star" }
                  object List { CanvasRect {} FriendMedalList { maskImage = @F } })")),
              "List F=Star");
}

TEST_F(LeafPartTest, APopupForAMedalsNextItemKnowsTheOneThatItWears) {
    // The popup has no prefab in this test, so starting it logs an error. This object announces
    // that error and has to live until the loop is over.
    const ExpectedErrors hasNoTemplate("InventoryDetailConsumable");
    for (const auto& [medal, worn] : {std::pair(1, 11), {2, 0}}) {
        const auto asking = InventoryDetailConsumable::OpenAndWaitAsyncOperation::Start(Medal(medal), Item(13), false);
        // Medal 2 wears nothing, yet the data from before must still be an object that can be
        // asked, with a serial of 0.
        EXPECT_EQ(asking->GetBeforeData()->UniqueID().osn, worn);
    }
}

TEST_F(LeafPartTest, ASimpleListOfMedalsBeginsWithTheFirstAndTellsTriggersWhoseTheyAre) {
    const std::string cell = Keep("object Cell { MyItemSimple {} }");
    const ObjectRef row =
        Make("MyMedalItems_Legacy { showSelected = true, selectFirst = true, baseObject = \"" + cell + "\" }");
    const auto list = PartOf<MyMedalItems_Legacy>(row);
    // Showing the views a second time must reuse those of the first, so three medals still give
    // three views.
    for (int touch = 0; touch < 2; ++touch)
        list->CreateOrShowViews();
    Pass(0.5);
    ASSERT_EQ(list->Views().size(), 3u);
    EXPECT_EQ(list->SelectedItem()->UniqueID().osn, 1);
    // The second view carries what its triggers need: the character's table id, the owner, no
    // item, and its position in the list counted from 0.
    const auto second = list->GetView(1)->GetComponent<MyItemSimple>();
    EXPECT_EQ(std::tuple(second->charTableID(), second->ownerUsn(), second->itemTableID(), second->slotIndex()),
              std::tuple(1003, 7, 0, 1));
}

TEST_F(LeafPartTest, AChannelHasItsOwnSign) {
    const ObjectRef cell =
        Make("ChannelIcon { m_GameCenterIcon = @A, m_TwitterIcon = @B, m_GoogleIcon = @C, m_FacebookIcon = @D }");
    // The last channel has no sign, so the 0 at the end also checks that the sign of the step
    // before is switched off.
    for (const auto& [channel, sign] : {std::pair(5, "C"), {6, "A"}, {1, "D"}, {12, "B"}, {0, ""}}) {
        PartOf<ChannelIcon>(cell)->Set(channel);
        EXPECT_EQ(Seen(cell), sign);
    }
}

TEST_F(LeafPartTest, WhatATemplateNamesIsReadFromTheTables) {
    AddTable("GameConfig", "Key,valueInt,valueFloat,valueString\nstring,int,float,string\n"
                           "GIFT_TYPE,300,0,\nGIFT_ID,30001,0,\nGIFT_COUNT,5,0,\n");
    const ObjectRef cell = Make("ShowSpecificModel { characterID = 1002, model = @Part:CharacterName } " + Text +
                                "CharacterName {} CurrentShortTime { currentTimeText = @T } ItemDataFromGameConfig { "
                                "itemTypeKey = \"GIFT_TYPE\", idKey = \"GIFT_ID\", quantityKey = \"GIFT_COUNT\" }");
    Pass(0.1);
    EXPECT_TRUE(Seen(cell).starts_with("=CHAR_TIDELING T=")) << Seen(cell);
    // The time depends on the clock of the machine, so only the length of its text can be
    // compared.
    EXPECT_EQ(cell->FindByName("T")->GetComponent<LocalizeText>()->text().size(), 5u);
    // The config has one row per key, and the component puts type, id and count together from
    // three of them, all taken from the integer column.
    const auto gift = PartOf<ItemDataFromGameConfig>(cell);
    EXPECT_EQ(std::tuple(gift->itemType(), gift->itemID(), gift->itemQty()),
              std::tuple(TableEnum::ItemType(300), 30001, 5));
}

TEST_F(LeafPartTest, ALentMedalWearsNothingOfTheMedalThatGotItsObject) {
    const auto owner = std::make_shared<FriendInfo>();
    owner->userNo = 8;
    owner->medal = Tideling(1);
    const auto live = QZMedal::Create(8, *owner->medal, false);
    // The lent record is made while the live medal exists. It may hold on to that object, which is
    // what the following steps put to the test.
    const auto lent = With(std::make_shared<FriendMedalData>(), [&](auto& data) { data.Set(owner, false); });
    Pass(0.1);
    // Removing the medal gives its object back to the pool, where a later medal can take it over
    // with another owner and other equipment.
    QZMedal::Remove(live);
    Pass(0.1);
    const auto armed = With(Tideling(60), [](auto& info) { info.eSlot = 13; });
    // Creates armed medals for the player until one of them gets the returned object, which is
    // noticed when the old pointer suddenly wears item 13. The serial limit of 400 keeps the loop
    // finite, and the ASSERT after it stops the test if the object never came back into use.
    for (; !live->equipIsn.osn && armed->medalNo < 400; ++armed->medalNo)
        QZMedal::Create(7, *armed, false);
    ASSERT_EQ(live->equipIsn.osn, 13);

    // Item 13 now belongs to the new medal in the old object, so the lent record has to print an
    // empty name.
    Check("SetToAllFriendMedalComponents",
          {{Text + "EquippedItem {} SetToAllMyItemComponents {} ItemName {}", {{lent, "="}}}});
}

} // namespace game
