/*
 * Plays battles through the scene loader and checks what happens at their edges: who is on the
 * field when a game starts, where a battle leads when it fails or is left, and what remains
 * afterwards. Choose puts a stage, its triggers and a deck in place and has to come before Load,
 * which brings up BattleScene from them. The served triggers set the rule and note "start", so
 * Notes() tells whether the game has begun. Leave goes on to another scene, after which the
 * battle's objects and updates must be gone.
 */
#include "assets/loader/AssetLoads.h"
#include "battle/abilities/MAAbilityState.h"
#include "battle/flow/BattleFrame.h"
#include "battle/pvp/RelayControlTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"
#include "engine/objects/LiveObjects.h"
#include "screens/battle/stage/BattleMenu.h"
#include "screens/medal/inventory/InventoryUI.h"
#include "screens/shop/ShopUI.h"
#include "state/Holder.h"
#include "state/inventory/DeckTF.h"
#include "state/shop/ShopTF.h"
#include "state/wealth/WealthTF.h"
#include "tests/battle/BattleFixture.h"
#include "tests/effects/TemplateText.h"
#include "tests/triggers/TriggerFixture.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {
namespace {

class BattleFrameTest : public BattleFixture, public TriggerScripts {
protected:
    BattleFrameTest() : BattleFixture(Field::None) {}

    /// Chooses a stage of that type on the meadow, whose triggers set the rule, and a deck of the slots 0 and 3.
    void Choose(BattleRuleType rule, TableEnum::StageType type = TableEnum::StageType{1}) {
        // The rule travels as its number in the trigger's text. The value 3 beside it comes back
        // as maxPhase() in the first test.
        Serve(
            {{"Own.xml", TriggerFileText(Trigger("<Event Type='OnGameInitialize'/><Action Type='InitBattleRule' "
                                                 "RuleType='=" +
                                                 std::to_string(static_cast<int>(rule)) + "' Value='#3'/>") +
                                         Trigger("<Event Type='OnGameStart'/><Action Type='Note' Text='=start'/>"))}});
        // Three links have to agree: the stage 1 names the row 99, and that row names Own, the
        // script served above.
        AddRows("StageTable", "99,Stage/Meadow/Meadow,Own,Preset1");
        AddRows("StageList", engine::Format("1,{0},0,0,0,0,99,0,,1,,,0,0,0,0,,0,0,,0,0,0,0", static_cast<int>(type)),
                "area");
        Holder<StageTF>().SetStageID(1);
        // Medal 99 doesn't exist, so slot 2 counts as empty, just like the slots without an entry;
        // medals 1 and 4 are left in the slots 0 and 3.
        Holder<DeckTF>().SetDeckInfo(DeckTF::GetCurrentDeckType(), {{UserNo, 1}, {}, {UserNo, 99}, {UserNo, 4}, {}, {}},
                                     true);
    }
    void Load() {
        UI::Manager::LoadSceneAsync("BattleScene");
        // Loading may not have begun when the call returns. Without this first wait the second
        // could pass at once, with the old scene still there.
        WaitUntil([] { return UI::Manager::doSceneLoading(); });
        WaitUntil([] { return !UI::Manager::doSceneLoading(); });
        Steps(3);
    }
    void Leave() { Run(LoadScene("LoadingScene")); }
    static engine::Routine LoadScene(std::string name) {
        co_await LoadSceneAsyncOperation::Start(name, AssetLoadOptions::From::BuiltIn);
    }
};

TEST_F(BattleFrameTest, TheGameStartsOnceWithTheDeckThatTheTrainHasLeft) {
    Choose(BattleRuleType::Escort, TableEnum::StageType::Train);
    // Forty percent left of medal 4 must show as 0.4 of the full HP of its unit, which has the
    // short ID 20003 for slot 3.
    QZMedal::Search({UserNo, 4})->remainHpRatio = 40;
    // Two skills of the account for different stage types, of which only one may end up on the
    // unit.
    m_server.Deliver("AbilityActivateByItem", R"({"userPeriodSkillList": [
        {"id": 1, "stageType": 14, "expireTime": 1800000000}, {"id": 11, "stageType": 3, "expireTime": 1800000000}]})");
    Load();
    EXPECT_EQ(Notes(), "start");
    EXPECT_EQ(std::pair(Rules().ruleType(), Rules().maxPhase()), std::pair(BattleRuleType::Escort, 3));
    EXPECT_LT(GameTimerTF::Instance()->GetTime(TimerType::Stage), 0.2f);
    EXPECT_EQ(Deck().GetMedalNo(), (std::array<std::int64_t, 6>{1, 0, 0, 4, 0, 0}));
    const Actor tired = QZActor::SearchByShort(20003);
    EXPECT_NEAR(StatusOf(tired).hp / StatusOf(tired).maxHp, 0.4f, 0.001f);
    EXPECT_EQ(tired->stateBase()->abilityStateBase->basicsAbilityList().size(), 1u) << "of the account, in this stage";

    Leave();
    EXPECT_FALSE(BattleFrame::Instance() || QZStage::currentStage() || tired || Rules().doUpdate || Deck().doUpdate);
}

TEST_F(BattleFrameTest, AFullBagLeadsOutOfABattleOnlyOnceItIsOver) {
    Choose(BattleRuleType::Normal);
    Load();
    const auto isLeft = [this] {
        ShopTF::ShowInventoryFullPopup(TableEnum::InvenType::MEDAL);
        WaitUntil([] { return static_cast<bool>(MessageBox::openedView()); });
        MessageBox::openedView()->OnClickPositiveButton();
        return UI::Manager::doSceneLoading();
    };
    EXPECT_FALSE(isLeft()) << "who continues may buy something before";
    // During the battle the inventory opens over it instead, and is closed again before the second
    // try.
    WaitUntil([] { return static_cast<bool>(UI::Manager::GetPlaying<InventoryUI>()); });
    UI::Manager::GetPlaying<InventoryUI>()->Close(Tween::No);
    // Drops earlier requests, so that the refusal below meets the report of the finished battle.
    m_server.Posted().clear();
    Rules().CompleteBattle(BattleResultType::Fail, 1, {});
    m_server.Refuse("E0080003");
    EXPECT_TRUE(isLeft());
}

TEST_F(BattleFrameTest, TheShopEndsOpenQuestionsOnlyOnceTheBattleIsOver) {
    Choose(BattleRuleType::Normal);
    Load();
    // Tells whether a question asked before a visit to the shop is still open after it.
    const auto isLeftOpen = [this] {
        MessageBox::Show("", "Fight on?");
        WaitUntil([] { return static_cast<bool>(MessageBox::openedView()); });
        WealthTF::MoveToCashShop();
        WaitUntil([] { return static_cast<bool>(UI::Manager::GetPlaying<ShopUI>()); });
        UI::Manager::GetPlaying<ShopUI>()->Close(Tween::No);
        return static_cast<bool>(MessageBox::openedView());
    };
    EXPECT_TRUE(isLeftOpen());
    // The first question is still open here and would otherwise be taken for the second one.
    MessageBox::Clear();
    m_server.Posted().clear();
    Rules().CompleteBattle(BattleResultType::Fail, 1, {});
    m_server.Reply(R"({"finishStage": 1})");
    EXPECT_FALSE(isLeftOpen());
}

TEST_F(BattleFrameTest, WithoutItsStageOrScriptABattleLeadsToTheLobby) {
    const ExpectedErrors expected("the stage 999 lacks a row");
    AddRows("StageTable", "98,Stage/Meadow/Meadow,Nowhere,Preset1");
    AddRows("StageList", "2,1,0,0,0,0,98,0,,1,,,0,0,0,0,,0,0,,0,0,0,0", "area");
    // The stage 999 has no row at all, while the stage 2 has one whose script Nowhere isn't
    // served.
    for (const int stageID : {999, 2}) {
        Holder<StageTF>().SetStageID(stageID);
        Load();
        EXPECT_EQ(UI::Manager::curSceneName(), "LobbyScene") << stageID;
    }
}

TEST_F(BattleFrameTest, APlayerWhoTurnsAwayFindsOnePauseAndMayGiveUp) {
    Choose(BattleRuleType::Normal);
    Load();
    Host(Trigger("<Event Type='OnPauseGiveup'/><Action Type='Note' Text='=giveup'/>"));
    // Reading the notes also empties them, which drops the "start" of the loading.
    Notes();
    const engine::Ref<BattleMenuHUD> menu = CreateUIView<BattleMenuHUD>();
    menu->Open();
    // Loses and regains the focus twice, so that a pause opened by the first loss would get a
    // double from the second if nothing prevented it.
    const auto pausesAfterTurningAway = [&] {
        for (const bool hasFocus : {false, true, false, true})
            engine::Engine::SetFocus(hasFocus);
        Pass(1.0);
        return std::ranges::count_if(UI::Manager::modal()->Root()->Children(),
                                     [](const auto& view) { return view->Name() == "BattlePauseUI"; });
    };
    menu->disablePauseUIWhenApplicationFocus = true;
    EXPECT_EQ(pausesAfterTurningAway(), 0);
    menu->disablePauseUIWhenApplicationFocus = false;
    // A cutscene that can't be skipped holds the pause back as long as it exists.
    const engine::Ref<engine::GameObject> cutscene =
        InstantiateText("object Scene { QZCutscene { skipType = Never } MBActionBase {} }");
    Steps(2);
    EXPECT_EQ(pausesAfterTurningAway(), 0);
    engine::DestroyNow(cutscene);
    EXPECT_EQ(pausesAfterTurningAway(), 1);
    // The pause of the call before is still open and must stay the only one.
    EXPECT_EQ(pausesAfterTurningAway(), 1);
    EXPECT_TRUE(QZTriggerSystem::Instance()->pauseProcess);

    Play("touch GiveUp\n wait gone BattlePauseUI");
    EXPECT_EQ(Notes(), "giveup");
    EXPECT_FALSE(QZTriggerSystem::Instance()->pauseProcess);
    EXPECT_EQ(engine::Clock::TimeScale(), 1.0f);
}

TEST_F(BattleFrameTest, ACutsceneStartsWithoutUnits) {
    Choose(BattleRuleType::Cutscene);
    Load();
    EXPECT_EQ(Notes(), "start");
    EXPECT_FALSE(Deck().GetDeckActor(0));
}

TEST_F(BattleFrameTest, TheDeckCanBeMadeOverSeveralFrames) {
    Choose(BattleRuleType::Cutscene);
    Load();
    // Under the cutscene rule the loading has made no units, so the deck is still to be made once
    // the rule has changed.
    Rules().InitBattleRule(BattleRuleType::Normal, 1);
    Run(BattleFrame::Instance()->InitializeLocalDeckAsync());
    EXPECT_EQ(Deck().GetMedalNo(), (std::array<std::int64_t, 6>{1, 0, 0, 4, 0, 0}));
    EXPECT_TRUE(Deck().GetDeckActor(3) && Deck().GetDeckActor(3) == QZActor::SearchByShort(20003));
}

TEST_F(BattleFrameTest, AMatchWaitsForTheRelayButItsReplayDoesnt) {
    Choose(BattleRuleType::PvP);
    Load();
    EXPECT_TRUE(BattleFrame::Instance()->isLoadingComplete() && Deck().tagCooltime().ignoreFps());
    // Loading is done, yet the start trigger hasn't run: a match holds its start back until the
    // replay's update is switched on.
    EXPECT_EQ(Notes(), "");
    Holder<ReplayControlTF>().doUpdate = true;
    Steps();
    EXPECT_EQ(Notes(), "start");
    EXPECT_TRUE(Holder<ReplayControlTF>().play);
    Leave();
    EXPECT_FALSE(Holder<ReplayControlTF>().doUpdate || Holder<RelayControlTF>().doUpdate);
}

TEST_F(BattleFrameTest, BattlesLeaveNothingBehind) {
    Choose(BattleRuleType::Normal);
    std::vector<std::size_t> counts;
    for (int battle = 0; battle < 4; ++battle) {
        Load();
        Deck().ChangeDeckStatus(0, DeckStatus::Active);
        Steps(10 + battle);
        Leave();
        Pass(1.0);
        // The new element starts at zero, and the reference to it stays valid because the vector
        // doesn't grow during the visit.
        engine::VisitLiveObjects([&count = counts.emplace_back()](engine::Object&) { ++count; });
    }
    // Compared with the second battle, not the first, which may still load things that are kept
    // for later ones.
    EXPECT_EQ(counts[3], counts[1]);
}

} // namespace
} // namespace game
