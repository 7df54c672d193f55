#include "battle/actors/QZActor.h"
#include "camera/cutscenes/QZCutscene.h"
#include "camera/rig/GCamera.h"
#include "client/script/ObjectQuery.h"
#include "effects/layers/LayerEffectMng.h"
#include "engine/objects/Clock.h"
#include "net/packets/ShopPackets.h"
#include "screens/gacha/GachaUI.h"
#include "screens/gacha/directing/GachaDirectingUI.h"
#include "screens/gacha/directing/QZGachaStage.h"
#include "tests/client/PlayerFixture.h"
#include "tests/triggers/components/ComponentCases.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/making/ViewControllerMaker.h"

#include <set>

namespace game {

namespace {

using Step = GachaDirectingStep;
using Medals = GachaDirectingCutScene::Medals;

/// Characters with their ranks.
Medals MedalsOf(std::initializer_list<std::pair<std::int32_t, std::int32_t>> characters) {
    Medals medals;
    for (const auto& [character, rank] : characters) {
        const auto medal = medals.emplace_back(std::make_shared<MedalInfo>());
        medal->medalNo = std::ssize(medals);
        medal->fennikID = character;
        medal->rank = rank;
    }
    return medals;
}

TEST(GachaOrder, TheBestMedalComesLastAndNoneIsLost) {
    const Medals drawn = MedalsOf({{1, 2}, {9, 6}, {1, 2}, {1, 2}, {2, 1}, {3, 5}});
    std::set<std::int32_t> firsts;
    for (int round = 0; round < 200; ++round) {
        Medals ordered = drawn;
        GachaDirectingCutScene::OrderMedals(ordered);
        ASSERT_TRUE(std::ranges::is_permutation(ordered, drawn));
        ASSERT_EQ(ordered.back()->fennikID, 9);
        firsts.insert(ordered.front()->fennikID);
    }
    EXPECT_EQ(firsts.size(), 3u);
}

TEST(GachaPage, TwoColoursComeFromOneText) {
    GachaUI::GachaGroup page;
    for (const char* text : {"FF0000FF0000FFFF", "00FF00FF", ""}) {
        page.SetColor(text);
        EXPECT_EQ(std::pair(page.titleColor1, page.titleColor2),
                  std::pair(engine::Color{1, 0, 0}, engine::Color{0, 0, 1}))
            << text;
    }
}

class GachaDirectingTest : public PlayerFixture, public ComponentCases {
protected:
    static constexpr std::int32_t Goods = 1;
    static constexpr std::int32_t GoodsWithoutShow = 2;
    static constexpr std::int32_t Noctuft = 1009;
    static constexpr std::int32_t Dozewisp = 1010;
    static constexpr std::int32_t Bloomwyrm = 1012;

    GachaDirectingTest() {
        m_server.Deliver("GetGoodsList", R"({"shopGoods": [
            {"goodsId": 1, "category": 5, "fab": "Cutscene/Gacha/Directing_8001"},
            {"goodsId": 2, "category": 5, "fab": "Cutscene/Gacha/Missing"}]})");
        UI::Manager::LoadSceneAsync("GachaScene");
        WaitUntil([] { return QZGachaStage::Current() && !UI::Manager::doSceneLoading(); });
        Pass(1.0);
        m_home = GCamera::main()->Owner().Position();
    }

    static GachaDirectingCutScene& Show() { return *GachaDirectingCutScene::currentScene; }
    static GachaDirectingUI& Overlay() { return *UI::Manager::GetPlaying<GachaDirectingUI>(); }

    void Draw(const Medals& medals, std::int32_t goodsID = Goods, std::int32_t newCharacter = 0) {
        BuyGoodsResponse reply;
        reply.goodsId = goodsID;
        for (const auto& medal : medals) {
            reply.medals.push_back(medal);
            reply.rewards.push_back(std::make_shared<RewardInfo>(RewardInfo{.isn = medal->medalNo,
                                                                            .itemID = medal->fennikID,
                                                                            .itemType = TableEnum::ItemType::Char,
                                                                            .newYN = medal->fennikID == newCharacter}));
        }
        QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnGachaDirecting, {reply});
        Run(GachaDirectingUI::Open());
        if (const auto screen = SundriesFunc::FindUIView("GachaUI")) screen->Close(Tween::No);
    }
    void WaitFor(Step step) {
        WaitUntil([step] { return GachaDirectingCutScene::currentScene && Show().step() == step; });
    }
    void TurnLever() {
        WaitFor(Step::Gesture);
        Play("turn GachaTurnUI/Area by 400");
    }
    /// The creatures that come on until the result, while the player calls that in every frame.
    std::vector<std::int32_t> Watch(const std::function<void()>& press) {
        std::vector<std::int32_t> seen;
        Step before = Step::None;
        WaitUntil([&] {
            const Step step = Show().step();
            if (std::exchange(before, step) != step && step == Step::End)
                seen.push_back(QZCutscene::Instance()->FindActor("GachaUnit")->charListTableID());
            if (step != Step::Result) press();
            return step == Step::Result;
        });
        return seen;
    }
    void ExpectTheScreenBack() {
        WaitUntil([] { return !UI::Manager::GetPlaying<GachaDirectingUI>(); });
        Pass(1.0);
        EXPECT_FALSE(GachaDirectingCutScene::currentScene);
        EXPECT_FALSE(UI::Manager::GetPlaying<GachaTurnUI>());
        EXPECT_TRUE(ViewControllerMaker::Instance()
                        ->Owner()
                        .GetComponentsInChildren<GachaTurnUI>(engine::Search::WithInactive)
                        .empty());
        EXPECT_TRUE(SundriesFunc::FindUIView("GachaUI"));
        EXPECT_TRUE(UI::Manager::IsEnableTouch());
        EXPECT_LT(Distance(GCamera::main()->Owner().Position(), m_home), 0.001f);
        EXPECT_TRUE(LayerEffectMng::Instance().listEffect().empty());
    }

private:
    engine::Vector3 m_home;
};

TEST_F(GachaDirectingTest, OnlyAWholeClockwiseTurnBeginsTheDraw) {
    Draw(MedalsOf({{Embercub, 2}}));
    WaitFor(Step::Gesture);
    Play("turn GachaTurnUI/Area by -400 \n turn GachaTurnUI/Area by 330 \n back");
    EXPECT_EQ(Show().step(), Step::Gesture);
    Play("turn GachaTurnUI/Area by 60");
    EXPECT_EQ(Show().step(), Step::Start);
}

TEST_F(GachaDirectingTest, NoRankGetsAnEffectThatHasNoOddsForIt) {
    Draw(MedalsOf({{Embercub, 2}}));
    WaitFor(Step::Init);
    std::set<std::string> effects;
    for (int round = 0; round < 2000; ++round)
        effects.insert(Show().GetStepActionName(3, 5));
    EXPECT_EQ(effects, (std::set<std::string>{"", "Gacha_Join_03_02"}));
    EXPECT_EQ(Show().GetStepActionName(5, 6), "");
    EXPECT_EQ(Show().GetStepActionName(1, 0), "");
}

TEST_F(GachaDirectingTest, SkipsDuringRevealsMissNoRareMedal) {
    Draw(MedalsOf({{Bloomwyrm, 6}, {Embercub, 2}, {Noctuft, 5}, {Capling, 1}, {Dozewisp, 5}, {Fernling, 1}}));
    TurnLever();
    std::vector<std::int32_t> expected;
    for (const auto& medal : Show().newFennikList())
        if (expected.empty() || medal->rank >= 5) expected.push_back(medal->fennikID);
    EXPECT_EQ(Watch([] {
                  if (Show().step() == Step::End) Overlay().OnClickSkip(); // again doesn't hold it up
              }),
              expected);
}

TEST_F(GachaDirectingTest, ANewMedalHoldsTheShowOnceForItsPopup) {
    Draw(MedalsOf({{Noctuft, 5}, {Noctuft, 5}}), Goods, Noctuft);
    TurnLever();
    Play("wait for NewCharacterPopupUI \n wait 5s \n expect no GachaDirectingUI/Skip");
    Show().SetStep(Step::Result);
    EXPECT_EQ(Show().step(), Step::End);
    for (int press = 0; press < 30 && Show().waitNextStep(); ++press)
        Play("back \n wait 0.7s");
    EXPECT_EQ(Watch([] { EXPECT_FALSE(Show().waitNextStep()); }), std::vector{Noctuft});
}

TEST_F(GachaDirectingTest, ButtonsPressedAtAnyFrameLeadBackToTheScreen) {
    for (const int every : {7, 11, 29, 53}) {
        SCOPED_TRACE(every);
        Draw(MedalsOf({{Embercub, 2}, {Capling, 1}, {Noctuft, 5}}));
        int frame = 0;
        const auto press = [&](const char* button) {
            if (ObjectQuery::Find(button).empty()) return;
            if (std::string_view(button).ends_with("Next"))
                Overlay().OnClickNext();
            else
                Overlay().OnClickSkip();
        };
        WaitUntil([&] {
            if (++frame % every == 0) press("GachaDirectingUI/Skip");
            return GachaDirectingCutScene::currentScene && Show().step() == Step::Gesture;
        });
        TurnLever();
        Watch([&] {
            if (++frame % every == 0) press(frame % 2 ? "GachaDirectingUI/Next" : "GachaDirectingUI/Skip");
        });
        Play("touch Many/Done");
        ExpectTheScreenBack();
    }
}

TEST_F(GachaDirectingTest, AStartPassesTheLeverBy) {
    Draw(MedalsOf({{Embercub, 2}}));
    WaitFor(Step::Gesture);
    Pass(1.0);
    Overlay().OnClickStart();
    WaitFor(Step::Start);
    Play("wait gone GachaTurnUI");
    int frame = 0;
    EXPECT_EQ(Watch([&] {
                  if (++frame % 60 == 0) Overlay().OnClickNext();
              }),
              std::vector<std::int32_t>{Embercub});
    Play("touch One/Done");
    ExpectTheScreenBack();
}

TEST_F(GachaDirectingTest, TheScreenStaysUntilItsShowBegins) {
    m_server.Deliver("BuyGoods", R"({"goodsId": 1, "medals": [{"fennikID": 1001}, {"fennikID": 1002}]})");
    const engine::Ref<ViewController> screen = SundriesFunc::FindUIView("GachaUI");
    WaitUntil([&] { return !screen || !screen->IsShown(); });
    ASSERT_TRUE(GachaDirectingCutScene::currentScene);
    EXPECT_EQ(Show().step(), Step::Init);
}

TEST_F(GachaDirectingTest, ADrawWithoutAShowLeadsBackToTheScreen) {
    Draw(MedalsOf({{Embercub, 2}}), GoodsWithoutShow);
    ExpectTheScreenBack();
    Draw({});
    ExpectTheScreenBack();
}

TEST_F(GachaDirectingTest, AScriptThatEndsTheShowLeadsBackToTheScreen) {
    for (const Step step : {Step::None, Step::Init, Step::Gesture}) {
        SCOPED_TRACE(static_cast<int>(step));
        m_server.Deliver("BuyGoods", R"({"goodsId": 1, "medals": [{"fennikID": 1001}, {"fennikID": 1002}]})");
        if (step != Step::None) WaitFor(step);
        EXPECT_TRUE(Start({"CreateGachaDirecting", "DestroyGachaDirecting"}));
        ExpectTheScreenBack();
    }
}

TEST_F(GachaDirectingTest, AShowThatEndsInItsMakingLeavesNoCreature) {
    const auto show = SundriesFunc::LoadAsset<engine::GameObject>(
        SundriesFunc::GetAssetPath("Cutscene/Gacha/Directing_8001", ".prefab"));
    const auto isInUse = [](const char* name) {
        const ObjectPoolMng& pools = ObjectPoolMng::Instance();
        return pools.GetPoolCapacity(name) > pools.GetRemainCapacity(name);
    };
    QZActor::CachedActor(Embercub, UsingType::UI); // it is ready at once, while the others have to be loaded
    for (const auto& [isActive, id, last] : {std::tuple{true, Tideling, "Tideling"}, {false, Capling, "Capling"}}) {
        SCOPED_TRACE(last);
        show->SetActive(isActive);
        m_server.Deliver("BuyGoods",
                         R"({"goodsId": 1, "medals": [{"fennikID": 1001}, {"fennikID": )" + std::to_string(id) + "}]}");
        WaitUntil([&] { return isInUse(last); });
        EXPECT_TRUE(Start({"DestroyGachaDirecting"}));
        ExpectTheScreenBack();
        EXPECT_FALSE(isInUse("Embercub") || isInUse(last));
    }
}

TEST_F(GachaDirectingTest, APretendedDrawHasTheShowOfTheGoodsZero) {
    m_server.Deliver("GetGoodsList",
                     R"({"shopGoods": [{"goodsId": 0, "category": 5, "fab": "Cutscene/Gacha/Directing_8001"}]})");
    Start({"QuestStartPseudoGacha GachaType='=1' CharListTableID1='#1002'"});
    TurnLever();
    EXPECT_EQ(Watch([] {}), std::vector<std::int32_t>{Tideling});
    Play("touch One/Done");
    ExpectTheScreenBack();
}

TEST_F(GachaDirectingTest, AResetUnderANewMedalsPopupLeavesARunningTitle) {
    Draw(MedalsOf({{Noctuft, 5}}), Goods, Noctuft);
    TurnLever();
    Play("wait for NewCharacterPopupUI");
    UI::Manager::ResetAndShowFirstSplash();
    Steps(3);
    EXPECT_FALSE(GachaDirectingCutScene::currentScene);
    EXPECT_FALSE(QZCutscene::Instance());
    EXPECT_EQ(engine::Clock::TimeScale(), 1);
    EXPECT_TRUE(UI::Manager::IsEnableTouch());
}

} // namespace

} // namespace game
