// What the journey "growth" can't reach: replies that the stand-in server never sends, and things that change under a
// choice.

#include "client/script/ObjectQuery.h"
#include "engine/canvas/Label.h"
#include "engine/objects/Instantiate.h"
#include "screens/medal/enchant/EnchantMaterialSlot.h"
#include "screens/medal/upgrade/LevelUpInfoPanelUI.h"
#include "screens/medal/upgrade/SoulInfoPanelUI.h"
#include "screens/medal/upgrade/StatGaugeViewerUI.h"
#include "screens/medal/upgrade/UpgradePopups.h"
#include "tables/rows/QuestRows.h"
#include "tests/screens/medal/UpgradeFixture.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "ui/parts/lists/Sort.h"

namespace game {
namespace {

// Adds three item numbers and two helpers to the fixture. Its tests reach the server in two ways:
// Reply and Refuse answer a request that the screen has posted, while Deliver brings in a named
// reply that the test didn't ask for through the screen.
class Upgrading : public UpgradeFixture {
protected:
    static constexpr std::int32_t StarSeedOfRankE = 30101;
    static constexpr std::int32_t Sword = 20011;
    static constexpr std::int32_t FineSword = 20012;

    /// Three times, as fast as a finger can.
    void Hammer(const std::string& path) {
        // The second of waiting lets the object settle before its place is measured. front() needs
        // a match and value() throws when no point of the object can be reached, so a wrong path
        // ends the test here.
        Play("wait for " + path + "\nwait 1s");
        // The point is taken once and the touches name bare coordinates. The second and third so
        // land on the same spot even if the first has closed the button or opened something above
        // it.
        const engine::Vector2 point = ObjectQuery::ReachFor(*ObjectQuery::Find(path).front()).point.value();
        m_player.Feed(
            engine::Format("touch {0} {1} for 1\ntouch {0} {1} for 1\ntouch {0} {1} for 1", point.x, point.y));
    }
    // Writes the text as the prefab "Piece", loads it and makes an object of it. A further call in
    // the same test would overwrite the file, so a test puts what it needs into one piece.
    engine::Ref<engine::GameObject> MakePiece(const std::string& text) {
        m_folder.Write("Content/Piece.prefab", text);
        // Both folders are named because this sets the whole list: the piece comes from the first,
        // and the sample's own resources must still load from the second.
        engine::Resources::SetFolders({m_folder.Path() + "/Content", "sample/content/Resources"});
        return engine::Instantiate(engine::Resources::Load<engine::GameObject>("Piece"));
    }
};

TEST_F(Upgrading, ALinkWithoutAKindOpensTheRankPanel) {
    for (const char* type : {"5", "-1", "level", ""}) {
        // The kind is static and outlasts a screen. Setting it to Soul before each round makes
        // sure that the rank kind was chosen by this opening and isn't left over from the last
        // one.
        UpgradeUI::upgradeType = UpgradeType::Soul;
        const engine::Ref<UpgradeUI> screen = OpenScreen(type);
        EXPECT_TRUE(UpgradeUI::IsRankUp() && screen->GetCurrentOpenPanel()) << type;
        screen->Close(Tween::No);
    }
}

TEST_F(Upgrading, SeedsAreSentUnderTheirOwnStackOnceAndLeavingFreesThem) {
    // Medal 10 will be the one to rank up. Its materials come from two stacks of the same seed,
    // one of 1 and one of 2, so that a mix-up of the stacks shows in the counts.
    GiveMedal(10, Capling, 10);
    const engine::Ref<QZItem> first = GiveItem(20, StarSeedOfRankE, 1);
    const engine::Ref<QZItem> second = GiveItem(21, StarSeedOfRankE, 2);
    UpgradeUI::OpenMine(UpgradeType::RankUp, Own(10), {}, Own(21));
    Play("wait for Places/Material2\nexpect no Places/Material3");
    // The choice is counted on the item in the inventory itself. Naming stack 21 must take 2 from
    // there and leave stack 20 at 0, though both hold the same item.
    EXPECT_EQ(first->data()->selectCount, 0);
    EXPECT_EQ(second->data()->selectCount, 2);

    // Must be set before the medal is chosen and Go is touched: the theme mark is what brings up
    // the extra question ahead of the popup with the cost.
    QZMedal::Search(Own(6))->data()->limitedType = TableEnum::limitedType::Theme;
    Play("touch MedalsTab\ntouch UpgradeMedalCell=$CHAR_FERNLING\n"
         "touch UpgradeUI/Go\nexpect MessageBox $CHAR_UPGREAD_POP_THEME\ntouch MessageBox/Positive\n"
         "touch BuyPopupWithStatChange/Positive");
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>{"RankUpFennik"});
    // Medal 6 goes under "delMedals" and the seeds go as stack and count, so 2 seeds of stack 21
    // become one entry "21-2" and not two.
    EXPECT_EQ(m_server.LastBody(), R"({"medalNo":10,"delMedals":"6","items":"21-2"})");

    // After a refusal the seeds are still owned and still chosen. Leaving the screen has to give
    // the count back, or other screens would go on seeing 2 of them as taken.
    m_server.Refuse("E0000002");
    Play("touch MessageBox/Positive\ntouch UpgradeUI/Back\nwait gone UpgradeUI");
    EXPECT_EQ(second->data()->selectCount, 0);
}

TEST_F(Upgrading, ACoveredScreenFreesItsSeedsToo) {
    GiveMedal(10, Capling, 10);
    const engine::Ref<QZItem> seeds = GiveItem(20, StarSeedOfRankE, 3);
    const engine::Ref<UpgradeUI> covered = OpenScreen("0");
    Steps(30);
    // The medal to rank up goes in first, as the seeds are chosen for it. All 3 seeds of the stack
    // are then taken, which the next line makes sure of before the real check.
    covered->PreSelectMedal(Own(10));
    covered->PreSelectConsume(Own(20));
    ASSERT_EQ(seeds->data()->selectCount, 3);
    // The second screen is of another kind and lies on top. The first is then closed from below,
    // while the static kind is no longer its own, and must still free what it took.
    OpenScreen("3");
    Steps(30);
    covered->Close(Tween::No);
    // The reference turns false when the screen is destroyed, so the count is read after all of
    // its closing has run.
    WaitUntil([&] { return !covered; });
    EXPECT_EQ(seeds->data()->selectCount, 0);
}

TEST_F(Upgrading, HastyTouchesSendOneRequestAndARefusalKeepsTheChoice) {
    GiveMedal(10, Capling, 10);
    GiveItem(20, StarSeedOfRankE, 3);
    // One row for each kind of upgrade: the touches that fill the places, the popup that Go opens
    // and the one command that may be posted. The popups differ, since a skill asks with BuyPopup
    // and a fusion with MessageBox.
    const struct {
        UpgradeType type;
        const char* choice;
        std::string question;
        const char* command;
    } cases[] = {
        {UpgradeType::LevelUp, "touch UpgradeMedalCell=$CHAR_EMBERCUB\ntouch UpgradeMedalCell=$CHAR_FERNLING",
         "BuyPopupWithStatChange", "FennikLevelup"},
        {UpgradeType::RankUp, "touch UpgradeMedalCell#1\ntouch ItemsTab\ntouch UpgradeItemCell",
         "BuyPopupWithStatChange", "RankUpFennik"},
        {UpgradeType::SkillLevelUp, "touch UpgradeMedalCell=$CHAR_CAPLING\ntouch UpgradeMedalCell#2", "BuyPopup",
         "SkillUpFennik"},
        {UpgradeType::Fusion,
         "touch FusionRecipeCell#1\ntouch UpgradeMedalCell#1\ntouch UpgradeMedalCell=$CHAR_FERNLING", "MessageBox",
         "FusionFennik"},
    };
    // The rounds share one player. This works because each request is refused: medals and seeds
    // are still there for the next row, and leaving the screen frees the seeds that were chosen.
    for (const auto& each : cases) {
        SCOPED_TRACE(each.command);
        UpgradeUI::OpenMine(each.type);
        Play(each.choice);
        // Both buttons are hammered. Three touches on Go must not stack up questions, and three on
        // Positive must not post three requests.
        Hammer("UpgradeUI/Go");
        Hammer(each.question + "/Positive");
        // The question has to be gone before the commands are compared. A second question left
        // underneath would keep this wait from ending.
        Play("wait gone " + each.question + " within 5s");
        EXPECT_EQ(m_server.Commands(), std::vector<std::string>{each.command});

        m_server.Refuse("E0000002");
        // Places/Main is still filled after the refusal, so the player can try again without
        // choosing anew. Going back then clears the way for the next row.
        Play("touch MessageBox/Positive\nwait for Places/Main\ntouch UpgradeUI/Back\nwait gone UpgradeUI");
    }
}

TEST_F(Upgrading, AFusionTakesAnySwordThatNobodyWears) {
    GiveMedal(10, Embercub, 15);
    // Worn is set on the item directly, without a medal that wears it. It is the flag alone that
    // makes the fusion turn this sword down.
    GiveItem(20, FineSword, 1)->isEquipped = true;
    GiveItem(21, Sword, 1);
    OpenScreen("1");
    // The recipe counts 2, so both kinds of sword fit and the worn one is counted in. Choosing is
    // stricter: the second cell, the worn sword, only brings a message, and the first is taken.
    Play("expect FusionRecipeCell#2/MaterialCount/Enough 2\ntouch FusionRecipeCell#2\ntouch UpgradeMedalCell#1\n"
         "touch EquipmentTab\ntouch UpgradeItemCell#2\nexpect MessageAlarmUI $FUSION_ITEM_SLOT_MSG\n"
         "touch UpgradeItemCell#1\ntouch UpgradeUI/Go\ntouch MessageBox/Positive");
    EXPECT_EQ(m_server.LastBody(),
              R"({"fusionType":2,"baseMedalNo":10,"materialNo":21,"materialType":200,"materialVal":1})");

    // The reply takes away medal 10 and sword 21 and brings medal 11. Of the swords the worn one
    // remains, so the count falls from 2 to 1. The base count falls to 0, as the Embercub at level
    // 1 isn't enough.
    m_server.Reply(R"({"medal": {"medalNo": 11, "fennikID": 1007, "lv": 1, "skills": "100701.100711.100721"},
                       "baseMedalNo": 10, "materialType": 200, "materialNo": 21})");
    Play("touch FusionResultPopup/Positive\nexpect FusionRecipeCell#2/MaterialCount/Enough 1\n"
         "expect FusionRecipeCell#2/BaseCount/TooFew 0\nexpect no UpgradeUI/Shield");
}

TEST_F(Upgrading, APreciousTwinIsAskedAboutAndTheSkillThatRoseIsMarked) {
    const engine::Ref<QZMedal> twin = GiveMedal(10, Capling, 1);
    // The twin is precious for two reasons at once, rank 2 and a skill point, so the test can tell
    // which question comes first.
    twin->data()->curRank = 2;
    twin->data()->totalSkillPoint = 1;
    // Child(0) is Mark, which starts inactive. The skill event switches the pair of icons, and
    // that turns Mark on, so an active Mark proves that the event was raised.
    const engine::Ref<engine::GameObject> told = MakePiece(R"(object Piece {
        OnSkillLevelUp { onRefresh = [@/:PairTransformIcon.SetSwitch(true)] }
        PairTransformIcon { onObjects = [@Mark] }
        object Mark { active false }
    })")
                                                     ->Child(0);
    const engine::Ref<UpgradeUI> screen = OpenScreen("4");
    Steps(30);
    screen->PreSelectMedal(Own(5));
    screen->PreSelectMedal(Own(10));
    // With both reasons present the skill is asked about. Negative sends nothing and keeps both
    // medals in their places, which the next Go relies on.
    Play("touch UpgradeUI/Go\nexpect MessageBox $CHAR_SKILL_LVUP_WARN_SKILL\ntouch MessageBox/Negative");
    // With the skill point gone only rank 2 is left as a reason, so the same Go now asks about the
    // rank.
    twin->data()->totalSkillPoint = 0;
    Play("touch UpgradeUI/Go\nexpect MessageBox $CHAR_SKILL_LVUP_WARN_RANK\ntouch MessageBox/Positive\n"
         "touch BuyPopup/Positive");
    EXPECT_EQ(m_server.LastBody(), R"({"medalNo":5,"delMedal":10})");

    // The third skill comes back as 100522, where a medal made by GiveMedal would have 100521. The
    // first two keep the endings 01 and 11, so just one skill rose.
    m_server.Reply(R"({"medal": {"medalNo": 5, "fennikID": 1005, "lv": 1, "skills": "100501.100511.100522"},
                       "delMedal": 10})");
    EXPECT_TRUE(told->IsActive());
    // The twin has left its place because it was used up. That must not be taken for a material
    // lost to something else, which would bring a MessageAlarmUI.
    Play("wait for Raised/Tag\nexpect no Raised/Normal\nwait for TagLevels/Level1/Current\n"
         "touch SkillLevelupUI/Done\nwait for Places/Main\nexpect no Places/Material\nexpect no MessageAlarmUI");
}

TEST_F(Upgrading, TemplatesHearOfEveryChangeToAMedal) {
    // Four events are wired to one switch, and each shows the object with its own number. The last
    // two listen for the failure of their request, not for its success.
    MakePiece(R"(object Piece {
        ToggleSwitch { toggleList = [@Fed, @Taught, @NotLocked, @NotWorn] }
        OnAddExp { onRefresh = [@/:ToggleSwitch.Show(0)] }
        OnSkillLevelUp { onRefreshByItem = [@/:ToggleSwitch.Show(1)] }
        OnLockOrUnlockMyMedal { m_OnFailedLockOrUnlockMyMedal = [@/:ToggleSwitch.Show(2)] }
        OnEquipOrUnequipMyItem { m_OnFailedEquipOrUnequipMyItem = [@/:ToggleSwitch.Show(3)] }
        object Fed { active false }
        object Taught { active false }
        object NotLocked { active false }
        object NotWorn { active false }
    })");
    // The first two replies are empty and count as done; the last two carry an "err", which is
    // what raises the failed events.
    const struct {
        const char* command;
        const char* reply;
        const char* told;
    } cases[] = {{"ExpUpFennikByItem", "{}", "Piece/Fed"},
                 {"SkillUpFennikByItem", "{}", "Piece/Taught"},
                 {"LockFennik", R"({"err": 1})", "Piece/NotLocked"},
                 {"EquipItem", R"({"err": 1})", "Piece/NotWorn"}};
    for (const auto& [command, reply, told] : cases) {
        // An inactive object isn't found by the query, so empty before and not empty after means
        // that this delivery turned it on. Each object is looked up only around its own delivery,
        // so hiding the others does no harm.
        EXPECT_TRUE(ObjectQuery::Find(told).empty()) << command;
        m_server.Deliver(command, reply);
        EXPECT_FALSE(ObjectQuery::Find(told).empty()) << command;
    }
}

TEST_F(Upgrading, OnlyAQuestsScriptChangesTheOrder) {
    const engine::Ref<UpgradeUI> screen = OpenScreen("3");
    Steps(30);
    // The same call is made twice. Without a running quest it is ignored and the order stays at
    // Level; with one it changes to Rank.
    screen->SetSortType(1);
    EXPECT_EQ(screen->GetSortComponent()->GetLastSortOption(), Sort::SortOption::Level);

    THQuestList quest;
    quest.triggerName = "Trigger/Quest/Tutorial/Welcome";
    // The quest is handed over by address and must stay alive while the trigger runs. It does, as
    // the trigger is ended on the last line of the test.
    ASSERT_TRUE(QZQuestTriggerManager::Instance().AddQuestTrigger(&quest, false));
    screen->SetSortType(1);
    EXPECT_EQ(screen->GetSortComponent()->GetLastSortOption(), Sort::SortOption::Rank);
    // The manager is shared through Instance(), so the trigger is ended here and can't change the
    // order in a later test.
    QZQuestTriggerManager::Instance().Finalization();
}

TEST_F(Upgrading, AnItemIsComparedOnlyWithAnother) {
    const auto record = [](std::int32_t itemID) {
        const auto item = std::make_shared<RewardItemData>();
        item->Set(itemID, 0, 1);
        return item;
    };
    // One bill serves both popups, so the second item is all that differs between them.
    const BuyPopupData bill{.priceType = WealthType::Gold, .price = 300};
    Run(BuyPopupWithUpgrade::Create(bill, record(Sword), record(FineSword)));
    Play("expect BuyPopupWithUpgrade/Price 300\nwait for Pair/After\n"
         "touch BuyPopupWithUpgrade/Negative\nwait gone BuyPopupWithUpgrade");
    // Null as the second item means that there is nothing to compare. The price is waited for
    // first, since "expect no Pair" would also hold while the popup isn't there yet.
    Run(BuyPopupWithUpgrade::Create(bill, record(Sword), nullptr));
    Play("wait for BuyPopupWithUpgrade/Price\nexpect no Pair");
}

TEST_F(Upgrading, PlacesShowWhatTheyHoldAndKnowItAgain) {
    // Written ahead of the piece, because UpgradeMaterialSlots names SlotCell as the object to
    // make its cells from.
    m_folder.Write("Content/SlotCell.prefab", R"(object SlotCell {
        CanvasRect {}, Canvas {}, ListItemView {}, ViewPoolName { poolName = "UpgradeSlotCell" }
    })");
    const engine::Ref<engine::GameObject> piece = MakePiece(R"(object Piece {
        object Slot { EnchantMaterialSlot { effects = [@Slot/Glow] }, SoulChangeUISlot {}, object Held {}, object Glow { active false } }
        object Row {
            CanvasRect {}
            UpgradeMaterialSlots { baseObjects = ["SlotCell"], positions = @Places }
            object Places { CanvasRect {}, object One { CanvasRect {}, object Name { Label {}, LocalizeMeshText {}, ItemName {} } } }
        }
    })");
    const engine::GameObject& slot = *piece->FindByName("Slot");
    // On first, then off: Glow starts inactive, so the second round shows that the effect is
    // really turned off again.
    for (const bool shines : {true, false}) {
        slot.GetComponent<EnchantMaterialSlot>()->ShowEffect(shines);
        EXPECT_EQ(slot.FindByName("Glow")->IsActive(), shines);
    }

    // Makes a new record and a new material on each call. Two calls for medal 1 give different
    // objects, so a match can't come from comparing addresses.
    const auto materialOf = [](std::int64_t serial) {
        const auto record = std::make_shared<MyMedalData>();
        record->Set(QZMedal::Search(Own(serial)));
        return std::make_shared<UpgradeMaterial>(record);
    };
    const auto place = slot.GetComponent<SoulChangeUISlot>();
    // An empty place matches nothing. Once it holds medal 1 it knows another material of medal 1,
    // but neither medal 2 nor null.
    EXPECT_FALSE(place->IsSame(materialOf(1).get()));
    place->data = materialOf(1);
    EXPECT_TRUE(place->IsSame(materialOf(1).get()));
    EXPECT_FALSE(place->IsSame(materialOf(2).get()) || place->IsSame(nullptr));

    const auto sword = std::make_shared<RewardItemData>();
    sword->Set(Sword, 0, 1);
    const auto row = piece->GetComponentInChildren<UpgradeMaterialSlots>();
    // One item and one place: the sword goes to One, and the name inside it is filled in. What is
    // compared is the text's key, not a translation.
    row->SetItems(std::make_shared<ItemListOf<BaseItemData>>(ItemListOf<BaseItemData>{sword}));
    EXPECT_EQ(piece->FindByName("Name")->GetComponent<LocalizeText>()->text(), "ITEM_SWORD");
}

TEST_F(Upgrading, AGaugeGlidesOnFromWhereItIs) {
    const engine::Ref<engine::GameObject> piece = MakePiece(R"(object Piece {
        StatGaugeViewerUI { uppperGauge = @Now, bottomGauge = @Then, expText = @Text, nextExpColor = #10a0ff }
        object Now { CanvasRect {}, Image { m_fillAmount = 0 } }
        object Then { CanvasRect {}, Image { m_fillAmount = 0 } }
        object Text { CanvasRect {}, Label {}, LocalizeMeshText {} }
    })");
    const engine::Ref<StatGaugeViewerUI> gauge = piece->GetComponent<StatGaugeViewerUI>();
    const auto fill = [&](std::size_t bar) { return piece->Child(bar)->GetComponent<engine::Image>()->FillAmount(); };
    // 40 of 100 now and 200 after. The text keeps the full 200, while the bars aim at 0.4 and, as
    // a bar can't be more than full, 1.
    gauge->UpdateInfo(40, 200, 100, false);
    EXPECT_EQ(piece->Child(2)->GetComponent<engine::Label>()->Text(),
              "<color=#FFFFFF>40</color> <color=#10A0FF>(200)</color> / 100");
    Steps(15);
    // Halfway to 0.4 after 15 steps, so a glide takes about 30. The bar below is at about 0.5 by
    // then.
    EXPECT_NEAR(fill(0), 0.2f, 0.02f);
    // A limit of 0 must not be divided by; both bars simply aim at 0. The lower one starts from
    // its 0.5 and not from the 1 it was heading for, so it is near 0.25 after 15 more steps.
    gauge->UpdateInfo(0, 0, 0, false);
    Steps(15);
    EXPECT_NEAR(fill(1), 0.25f, 0.04f);
    // 15 and 20 make 35 steps, more than a glide takes, so the bar has to stand at exactly 0.
    Steps(20);
    EXPECT_EQ(fill(1), 0.0f);
}

TEST_F(Upgrading, AMaterialThatIsLockedMeanwhileIsDropped) {
    OpenScreen("3");
    Play("touch UpgradeMedalCell=$CHAR_EMBERCUB\ntouch UpgradeMedalCell=$CHAR_CAPLING\n"
         "touch UpgradeMedalCell=$CHAR_FERNLING");
    // Medal 5 is the Capling in Food1. Its place is emptied with a message, and the Fernling stays
    // in Food2 and doesn't move up.
    m_server.Deliver("LockFennik", R"({"medal": {"medalNo": 5, "fennikID": 1005, "lockYN": 1}})");
    Play("expect MessageAlarmUI $INVEN_MSG_CHAR_EXCEPT\nexpect no Places/Food1\nwait for Places/Food2");
}

TEST_F(Upgrading, AMedalThatIsSoldMeanwhileIsNoLongerChosen) {
    GiveItem(20, 30002, 4); // berries, whose tab opens by itself
    const engine::Ref<UpgradeUI> screen = OpenScreen("3");
    Play("touch UpgradeMedalCell=$CHAR_EMBERCUB\nwait for UpgradeItemCell\nopen InventoryUI\nwait 1s");
    // Medal 1 is the chosen Embercub, sold while the inventory covers the screen. The choice has
    // to be checked again on return, or it would name a medal that is gone.
    m_server.Deliver("SellMedal", R"({"delMedals": [1]})");
    Play("back\nwait 1s");
    EXPECT_FALSE(screen->GetCurrentOpenPanel()->mainMaterial());
}

TEST_F(Upgrading, OtherScreensDontDimWhatCanNotGrow) {
    GiveMedal(10, Capling, 10);
    // Two ways to have an upgrade screen and the inventory open together: the inventory above it
    // with another screen between, and the inventory below it, seen again after going back.
    // Neither may take over the dimming.
    for (const char* road : {"open UpgradeUI?type=3\nwait 1s\nopen HelpUI\nwait 1s\nopen InventoryUI",
                             "open /InventoryUI/UpgradeUI?type=3\nwait 1s\nback"})
        Play(road + std::string("\nwait for OwnedMedalCell\nwait 1s\nexpect no OwnedMedalCell/Dim"));
}

TEST_F(Upgrading, SeedsThatAreSoldMeanwhileAreDropped) {
    GiveMedal(10, Capling, 10);
    GiveItem(20, StarSeedOfRankE, 3);
    UpgradeUI::OpenMine(UpgradeType::RankUp, Own(10), {}, Own(20));
    Play("wait for Places/Material3");
    // The quantity is what is left. Of 3 chosen seeds 1 remains, so two places are emptied and
    // Material3 keeps its seed.
    m_server.Deliver("SellItem", R"({"sellItems": [{"isn": 20, "qty": 1}]})");
    Play("expect MessageAlarmUI $INVEN_MSG_CHAR_EXCEPT\nexpect no Places/Material1\nexpect no Places/Material2\n"
         "wait for Places/Material3");
}

TEST_F(Upgrading, ThePreviewDoesNotWaitForTheGaugeAndALimitedMedalHasItsOwnQuestion) {
    QZMedal::Search(Own(3))->data()->limitedType = TableEnum::limitedType::Theme;
    const engine::Ref<UpgradeUI> screen = OpenScreen("3");
    Steps(30);
    screen->PreSelectMedal(Own(1));
    screen->PreSelectMedal(Own(3));
    // The cast to a reference throws if another panel is open, so the calls below can't reach the
    // wrong kind.
    auto& panel = dynamic_cast<LevelUpInfoPanelUI&>(*screen->GetCurrentOpenPanel());
    const auto main = panel.mainMaterial();
    // Taking the medal out and putting it back starts the preview afresh. No step runs before the
    // popup is asked for, so the gauge has had no time to move and level 6 can't have been read
    // from it.
    panel.AssignMainMaterial(nullptr);
    EXPECT_FALSE(panel.IsExistMainMaterial());
    panel.AssignMainMaterial(main);
    // Called directly, this goes straight to the cost. The question about the limited medal
    // belongs to Go, which the script touches afterwards.
    panel.ShowBuyPopup();
    Play("expect BuyPopupWithStatChange/Level/After 6\ntouch BuyPopupWithStatChange/Negative\n"
         "touch UpgradeUI/Go\nexpect MessageBox $LEVELUP_WARNING_THEME_POP\ntouch MessageBox/Positive\n"
         "wait for BuyPopupWithStatChange");
}

TEST_F(Upgrading, ASoulThatWasMadeIsPresented) {
    OpenScreen("2");
    Steps(30);
    // The card flashes first and the popup follows, so the script looks for its absence before its
    // title. The Shield has to be gone at the end, or the screen would stay covered.
    m_server.Deliver("CreateSoul", R"({"medalNo": 6, "item": {"isn": 30, "itemID": 10002, "qty": 1}})");
    Play("wait for Card/Flash\nexpect no PopupSoulDetail\nexpect PopupSoulDetail/Title $ITEM_SOUL_TIDE\n"
         "touch PopupSoulDetail/Positive\nwait gone PopupSoulDetail\nexpect no UpgradeUI/Shield");
}

TEST_F(Upgrading, ACoveredScreenKeepsItsChoiceAndKnowsWhatHasGrownMeanwhile) {
    GiveMedal(10, Lumipip, 10);
    GiveItem(20, 30002, 4);
    // Three screens are stacked here: fusion, level-up and one more on top. The changes arrive
    // while the lower two are covered, and each is checked as it comes back.
    OpenScreen("1");
    Play("expect FusionRecipeCell=$CHAR_LUMIPIP/MaterialCount/TooFew 4");
    OpenScreen("3");
    Play("touch UpgradeMedalCell=$CHAR_EMBERCUB\ntouch MedalsTab\ntouch UpgradeMedalCell=$CHAR_CAPLING\n"
         "wait for Places/Food1");
    OpenScreen("0");
    Steps(30);
    // The quantity is the new total: 4 berries become 5, which is just what the recipe needs.
    m_server.Deliver("BuyGoods", R"({"items": [{"isn": 20, "itemID": 30002, "qty": 5}]})");
    // Medal 5 is the Capling chosen as food. It has grown to level 4 but is still there, so it
    // keeps its place.
    m_server.Deliver("ExpUpFennikByItem", R"({"medal": {"medalNo": 5, "fennikID": 1005, "rank": 1, "lv": 4}})");
    Play("back\nwait 1s\nwait for Places/Food1\nback\nwait 1s\n"
         "expect FusionRecipeCell=$CHAR_LUMIPIP/MaterialCount/Enough 5");
}

} // namespace
} // namespace game
