/*
 * Checks what a player sees after a battle, and which ways lead out of it. Replies of the server
 * are delivered as JSON text, a view is opened, simulated time passes, and the tests then read
 * texts, sprites and active flags from the view's children. The result must be delivered before
 * the victory screen opens, since that screen closes itself without one. Leaving is read from
 * UI::Manager::doSceneLoading(): false while the player must stay, true once a way out is taken.
 * The last test runs on the lobby's fixture because it follows the way out to its end.
 */
#include "screens/battle/results/StageClearFailUI.h"
#include "screens/battle/results/StageClearResultMyMedalItems.h"
#include "screens/battle/results/StageClearResultUI.h"
#include "screens/shop/ShopUI.h"
#include "state/Holder.h"
#include "state/shop/ShopTF.h"
#include "state/wealth/WealthTF.h"
#include "tests/screens/battle/HudFixture.h"
#include "tests/screens/lobby/LobbyFixture.h"
#include "ui/framework/making/LastViewControllerData.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

namespace {

using engine::Ref;

// Starts each test with two medals in the deck, one fighting and one on the bench. The victory and
// the lost train both expect to show these two.
class ResultTest : public HudFixture {
protected:
    ResultTest() {
        DeckUnit(0, DeckStatus::Active);
        DeckUnit(1, DeckStatus::Bench);
    }
    // openedView() is static, so a box that one test leaves open could be found by the next.
    ~ResultTest() override { MessageBox::Clear(); }

    // Takes the rewards as JSON objects joined by commas, without brackets; an empty string makes
    // an empty list. The value 0 of finishStage stands for a victory, and the tests of defeats
    // send 1.
    void Win(const std::string& rewards) {
        m_server.Deliver("FinishStage", R"({"finishStage": 0, "sInfo": {"stageID": 1010101}, "medals": [
            {"medalNo": 1, "fennikID": 1001, "bRank": 2, "rank": 2, "lv": 2, "exp": 5},
            {"medalNo": 2, "fennikID": 1002, "bRank": 2, "rank": 2, "lv": 1, "exp": 5}], "rewards": [)" +
                                            rewards + "]}");
        ASSERT_TRUE(Rules().resultInfo());
    }
    /// The names of the lines of rewards that show.
    static std::string RewardLines(const View& screen) {
        // The names are joined without a separator in the order of the children, so an empty
        // string means that no line is active.
        std::string names;
        for (const Ref<engine::GameObject>& line : Part(screen, "Rewards").Children())
            if (line->IsActive()) names += line->Name();
        return names;
    }
};

TEST_F(ResultTest, AVictoryShowsTimeMedalsAndTheRewardsThatExist) {
    Win(R"({"itemType": 600, "itemID": 1003, "qty": 1}, {"itemType": 600, "itemID": 4, "qty": 1},
           {"itemType": 600, "itemID": 1004, "qty": 1})");
    // 3725 seconds are 1 * 3600 + 2 * 60 + 5, hence "1:02:05" below. The result exists only after
    // Win, so its fields are changed here and not earlier.
    Rules().resultInfo()->clearTime = 3725;
    Rules().resultInfo()->isFriendCallUp = true;
    const Ref<StageClearResultUI> screen = Open<StageClearResultUI>();
    Steps(10);
    // Back is pressed after ten steps, while the screen is still presenting, and must not start
    // the way out.
    screen->OnBackPressed(true);
    EXPECT_FALSE(UI::Manager::doSceneLoading());
    Pass(4.0);

    EXPECT_EQ(TextOf(*screen, "Time"), "1:02:05");
    EXPECT_EQ(RewardLines(*screen), "Of2");
    const StageClearResultMyMedalItems& medals = *Part(*screen, "Medals").GetComponent<StageClearResultMyMedalItems>();
    ASSERT_EQ(medals.Views().size(), 2U);
    // The reply puts medal 1 at level 2; the item still knows the level before it, from which the
    // gain is shown.
    EXPECT_EQ(medals.Items()[0]->updateExp()->prevLevel, 1);
    EXPECT_EQ(SpriteOf(*screen, "Medals/Place2/WonMedal/Medal/Creature"), "Tideling");
    EXPECT_EQ(Part(*screen, "Bonuses").ChildCount(), 1U);
    EXPECT_TRUE(Part(*screen, "ExtraExp").IsActive());

    // A medal among the rewards is the quests' triggers' to present.
    EXPECT_TRUE(Part(*screen, "Foot/Next").IsActive());
    EXPECT_FALSE(Part(*screen, "Foot/Buttons").IsActive());
    // The trigger's property swaps the foot of the screen: Next gives way to the buttons.
    Set(*screen, "completeNextPhaseEvent", true);
    EXPECT_FALSE(Part(*screen, "Foot/Next").IsActive());
    EXPECT_TRUE(Part(*screen, "Foot/Buttons").IsActive());
}

TEST_F(ResultTest, AVictoryShowsTheBonusesThatApplied) {
    m_server.Deliver("AbilityActivateByItem",
                     R"({"userPeriodSkillList": [{"id": 1, "stageType": 997, "expireTime": 1700009999}]})");
    Win("");
    Rules().resultInfo()->isFriendCallUp = true;
    Rules().resultInfo()->feverEvents = {std::make_shared<SimpleEventInfo>()};
    const Ref<StageClearResultUI> screen = Open<StageClearResultUI>();
    Pass(3.0);
    screen->ShowItemRewards(); // a second time leaves no icon of the first
    Steps(5);
    EXPECT_TRUE(Part(*screen, "Fever").IsActive());
    // One icon is for the friend's help and one for the effect that was delivered. Icons left over
    // from the first call would raise the count.
    ASSERT_EQ(Part(*screen, "Bonuses").ChildCount(), 2U);
    EXPECT_EQ(Part(*screen, "Bonuses").Child(0)->Name(), "OneTimeStageBuffIcon");
    EXPECT_EQ(SpriteOf(*screen, "PeriodSkillIcon/Sign"), "AttackUp");

    // Without a friend's help, only an effect that gives experience tells of more.
    AddRows("SkillAbility", "9901,901,1,0,0,0.1,0,0,0");
    // Effect 91 refers to ability 9901 of the row above, so both rows are needed.
    AddRows("FixedTermAbility", "91,9901,3600,997,EFFECT_ATTACK_DESC,0,5,2");
    Rules().resultInfo()->isFriendCallUp = false;
    // The first pair is spelled out so that the list's type can be deduced from it. The case that
    // expects false comes first: the line was on through the friend's help, so it must go off and
    // then come back through effect 91 alone.
    for (const auto& [effect, givesExperience] : {std::pair("1", false), {"91", true}}) {
        m_server.Deliver("AbilityActivateByItem", std::string(R"({"userPeriodSkillList": [{"id": )") + effect +
                                                      R"(, "stageType": 997, "expireTime": 1700009999}]})");
        screen->ShowExtraExpInfo();
        EXPECT_EQ(Part(*screen, "ExtraExp").IsActive(), givesExperience);
    }
}

TEST_F(ResultTest, AVictoryWithoutRewardsSaysSo) {
    Win("");
    const Ref<StageClearResultUI> screen = Open<StageClearResultUI>();
    Pass(3.0);
    EXPECT_EQ(RewardLines(*screen), "");
    EXPECT_TRUE(Part(*screen, "Tray/Nothing").IsActive());
}

TEST_F(ResultTest, AListMayShowTheMedalsThatTheStageCanGive) {
    // The component is tried on a bare object, without any screen around it.
    const Ref<engine::GameObject> object = engine::GameObject::Make("Source");
    RewardsFromClearStage& source = *object->AddComponent<RewardsFromClearStage>();
    for (const auto& [characters, count] : {std::pair{"[1003, 1005]", 2U}, {"[1004]", 1U}}) {
        // A second reply replaces the first and does not add to it: two items become one, and that
        // one is 1004.
        m_server.Deliver("PossibleStage", std::string(R"({"stageID": 1010101, "qzps": )") + characters + "}");
        ASSERT_EQ(source.GetItems().size(), count);
    }
    EXPECT_EQ(source.GetItems()[0]->ItemID(), 1004);
}

TEST_F(ResultTest, WithoutAResultTheScreenGivesWayToAnErrorBox) {
    const Ref<StageClearResultUI> screen = Open<StageClearResultUI>();
    Pass(1.0);
    // The reference turns false once the view is gone, which is how these tests see that a screen
    // has closed itself.
    EXPECT_FALSE(screen);
    ASSERT_TRUE(MessageBox::openedView());
    // The scene is left through the box's button.
    MessageBox::openedView()->CloseByPositiveButton();
    WaitUntil([] { return UI::Manager::doSceneLoading(); });
}

TEST_F(ResultTest, WhatWasSaidDuringTheBattleEndsWithIt) {
    MessageAlarmUI::ShowAlarm("WARRING_TAG3", {.delta = 9.0f});
    Pass(1.0);
    // Proves that the line was showing, so that its absence below is the doing of the defeat
    // screen.
    EXPECT_NE(Alarm(), "");
    Open<StageClearFailUI>();
    Pass(1.0);
    EXPECT_EQ(Alarm(), "");
}

TEST_F(ResultTest, AStoryStageIsPlayedAgainOnlyAfterADefeat) {
    Holder<StageTF>().SetStageID(FirstStage + 1);
    const auto bar = engine::GameObject::Make("Bar")->AddComponent<StageClearBottomButtons>();
    Win("");
    bar->OnClickRetryButton();
    Pass(1.0);
    EXPECT_EQ(Alarm(), StringMng::Get("STAGE_REPLAY_NOT"));
    EXPECT_FALSE(UI::Manager::doSceneLoading());

    // The defeat replaces the victory in the stored result, and the same button of the same bar
    // now leads on.
    m_server.Deliver("FinishStage", R"({"finishStage": 1})");
    bar->OnClickRetryButton();
    WaitUntil([] { return UI::Manager::doSceneLoading(); });
}

TEST_F(ResultTest, TheTipsAfterADefeatGoRound) {
    const Ref<StageClearFailUI> screen = Open<StageClearFailUI>();
    Steps(5);
    const std::string first = TextOf(*screen, "Tip");
    Pass(1.0);
    EXPECT_EQ(TextOf(*screen, "Tip"), first); // nobody begins to read another
    EXPECT_NE(TextOf(*screen, "Tip"), StringMng::Get("LOSE_TIP_DECK"));
    // From tip 0, Previous wraps round to the last one, LOSE_TIP_DECK, and NextTip wraps back to
    // tip 0, LOSE_TIP_TAG.
    screen->show(0);
    Play("touch Previous");
    EXPECT_EQ(TextOf(*screen, "Tip"), StringMng::Get("LOSE_TIP_DECK"));
    EXPECT_EQ(Part(*screen, "Picture").GetComponent<engine::RawImage>()->GetTexture()->Name(), "Mosshorn");
    Play("touch NextTip");
    EXPECT_EQ(TextOf(*screen, "Tip"), StringMng::Get("LOSE_TIP_TAG"));
}

TEST_F(ResultTest, ALostTrainShowsItsMedalsAndOffersNoReplay) {
    // Each entry joins a medal's number and a value with a hyphen. The deck has no medal 99, so
    // three entries make two views; medal 2 is shown in spite of its 0.
    m_server.Deliver("MurrowTrainFinish", R"({"finishStage": 1, "hpInfo": "1-40,2-0,99-50"})");
    const Ref<StageClearFailTrainUI> screen = Open<StageClearFailTrainUI>();
    Pass(2.0);
    EXPECT_EQ(Part(*screen, "Medals").GetComponent<StageClearResultMyMedalItems>()->Views().size(), 2U);
    EXPECT_EQ(TextOf(*screen, "Tip"), StringMng::Get("LOSE_TIP_TAG"));
    EXPECT_FALSE(Part(*screen, "Replay").IsActive());
}

TEST_F(ResultTest, WhoBuysRoomAfterARefusedVictoryMayStayInTheShop) {
    m_server.Deliver("FinishStage", R"({"err": 1, "desc": "E0080003"})");
    ShopTF::ShowInventoryFullPopup(TableEnum::InvenType::MEDAL);
    WaitUntil([] { return static_cast<bool>(MessageBox::openedView()); });
    // The result screen opens while the box about the full inventory is still up.
    CreateUIView<StageClearResultUI>()->Open(Tween::No);
    Steps(2);
    WealthTF::MoveToCashShop(); // as the lack of crystals does
    // Closes the boxes one after another until none is open. The pause lets each one go, or the
    // loop would meet it again.
    while (const Ref<MessageBox> box = MessageBox::openedView()) {
        box->CloseByNegativeButton();
        Pass(1.0);
    }
    const Ref<ShopUI> shop = UI::Manager::GetPlaying<ShopUI>();
    ASSERT_TRUE(shop);
    EXPECT_FALSE(UI::Manager::doSceneLoading());
    shop->Close(Tween::No);
    // Only the closing of the shop sets the delayed way out going.
    WaitUntil([] { return UI::Manager::doSceneLoading(); });
}

using ResultExitTest = LobbyFixture;

TEST_F(ResultExitTest, BackFromAVictoryLeadsPastTheScreenOfTheStage) {
    ViewControllerDataList stored;
    for (const char* name : {"LobbyUI", "StageUI", "FixedTermUI"})
        stored.push_back(std::make_shared<ViewControllerDataWithName>(name));
    // The list has to be stored before the scene changes, as the lobby opens its views from it.
    // StageUI is the one that must be missing at the end.
    UI::Manager::lastViewControllerData().Store("LobbyScene", DeepLink::Main, stored);
    StartFirstStage();
    m_server.Deliver("FinishStage", R"({"finishStage": 0, "sInfo": {"stageID": 1010101}, "medals": []})");
    CreateUIView<StageClearResultUI>()->OnClickRetryButton();
    WaitUntil([] { return UI::Manager::doSceneLoading(); });
    // The wait above sees the loading begin; without it this one could be met at once, before
    // anything had started.
    WaitUntil([] { return !UI::Manager::doSceneLoading(); });
    std::string opened;
    // Only direct children with a ViewController count, in the order in which they lie under the
    // root.
    for (const Ref<engine::GameObject>& view : UI::Manager::main()->Root()->Children())
        if (view->GetComponent<ViewController>()) opened += "/" + std::string(view->Name());
    EXPECT_EQ(opened, "/LobbyUI/FixedTermUI");
}

} // namespace

} // namespace game
