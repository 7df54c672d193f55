#include "tests/battle/WholeBattleFixture.h"

#include "battle/skills/MASkillBase.h"
#include "engine/base/Log.h"
#include "engine/objects/Clock.h"
#include "engine/objects/LiveObjects.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"

namespace game {
namespace {

std::string Joined(const std::vector<float>& numbers) {
    std::string text;
    for (const float number : numbers)
        text += engine::Format("{0} ", number);
    return text;
}

class WholeBattleTest : public WholeBattleFixture {
protected:
    std::size_t LiveObjects() {
        Steps(30);
        UI::Manager::UnloadUnusedAssets();
        std::size_t count = 0;
        engine::VisitLiveObjects([&count](engine::Object&) { ++count; });
        return count;
    }
    static QZActor::Actors Foes() {
        QZActor::Actors foes;
        for (const Actor& unit : Association<QZActor>::listObject)
            if (IsInPlay(unit) && !unit->IsLocalActor() && !unit->IsDie()) foes.push_back(unit);
        return foes;
    }
    /// Takes a copy, since the fallen may leave the list.
    static void Fell(QZActor::Actors units) {
        for (const Actor& unit : units)
            unit->CmdDie("Die", {.immediate = true, .unconditional = true});
    }
    static void GiveUp() { QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnPauseGiveup); }
    /// The hit points of all who fight, second by second.
    std::vector<float> CourseOf(std::uint64_t seed) {
        Begin(BossStage, seed);
        Steps(60);
        SwitchToAutoPlay();
        std::vector<float> course;
        for (int second = 0; second < 25; ++second) {
            Steps(30);
            for (const QZActor::Actors& side : {Deck().listActiveActor(), Foes()})
                for (const Actor& unit : side)
                    course.push_back(StatusOf(unit).hp);
        }
        Leave();
        return course;
    }
};

TEST_F(WholeBattleTest, TheSameSeedAndStepsGiveTheSameHitPoints) {
    CourseOf(1); // only the first battle waits for its views to be read
    const std::vector<float> course = CourseOf(2);
    EXPECT_EQ(CourseOf(2), course);
    EXPECT_NE(CourseOf(3), course);
    RecordProperty("hitPoints", Joined(course)); // with --gtest_output=xml, to compare one build with another
}

TEST_F(WholeBattleTest, TheBossGoesThroughItsPhasesAndFalls) {
    RaiseMedalsTo(10);
    Begin(BossStage);
    SwitchToAutoPlay();
    Play(R"(expect BossNameUI $CHAR_GNARLOAK within 90s
            expect MessageAlarmUI $BOSS_CALLS_HELP within 60s
            expect MessageAlarmUI $BOSS_GUARDS within 60s
            expect MessageAlarmUI $BOSS_RAGES within 60s)");
    FightToTheEnd();
    EXPECT_TRUE(IsWon()) << m_server.LastBody();
}

TEST_F(WholeBattleTest, NothingComesOnceItIsGivenUp) {
    Begin(FirstStage);
    Play("wait for DamageText within 20s");
    Fell(Deck().listActiveActor());
    Steps();
    GiveUp();
    Play("wait 3s\nexpect no BuyPopup"); // to fight on
    Leave();

    Begin(FirstStage);
    for (; Rules().currentPhase() < 3; Steps())
        Fell(Foes());
    GiveUp();
    Play("wait 5s\nexpect no BossNameUI\nexpect no BossGaugeHUD");
    EXPECT_TRUE(Foes().empty());
}

// The pause may open in the very moment in which the boss falls.
TEST_F(WholeBattleTest, AVictoryCantBeGivenUp) {
    Begin(FirstStage);
    for (; !Rules().battleEndInTrigger; Steps())
        Fell(Foes());
    GiveUp();
    FightToTheEnd();
    EXPECT_TRUE(IsWon()) << m_server.LastBody();
}

// The last shot of a medal may reach it later, or a poison.
TEST_F(WholeBattleTest, TheBossOutlivesThePartyThatItHasBeaten) {
    Begin(FirstStage);
    for (; Rules().currentPhase() < 3; Steps())
        Fell(Foes());
    Play("wait for BossGaugeHUD\nwait for DamageText");
    Fell(Deck().listActiveActor());
    for (const Actor& foe : Foes())
        foe->stateBase()->HpProcess(nullptr, -1e6f);
    EXPECT_FALSE(Foes().empty());
}

// A heavier friend may stand in its way.
TEST_F(WholeBattleTest, WhoDoesNotReachItsPlaceStandsWhenTheBossComes) {
    Begin(FirstStage);
    for (; Rules().currentPhase() < 3; Steps())
        Fell(Foes());
    const Actor unit = Deck().GetDeckActor(0);
    StatusOf(unit).moveSpeed = 0.1f;
    unit->CmdMove("Run", {0, 0, -4}, {});
    Play("wait for BossNameUI");
    EXPECT_EQ(unit->GetCurrentAction(), "Stand");
}

TEST_F(WholeBattleTest, AContinueComesWithTimeToUseIt) {
    Begin(FirstStage);
    Play("wait for DamageText within 20s");
    const auto secondsLeft = QZTriggerSystem::Instance()->GetCustomVariable("secondsLeft");
    secondsLeft->Write(2);
    Fell(Deck().listActiveActor());
    Play("touch BuyPopup/Positive");
    WaitUntil([this] { return !m_server.Posted().empty(); });
    m_server.Reply(); // to the revival
    Play("wait 10s");
    EXPECT_GT(std::get<std::int32_t>(secondsLeft->value()), 30);
}

// The battles end at all sorts of moments: before the HUD is there, paused, in a close-up, with a card in the hand.
TEST_F(WholeBattleTest, FiftyBattlesLeaveNoMoreBehindThanTwo) {
    std::vector<std::size_t> counts;
    for (int battle = 1; battle <= 50; ++battle) {
        const int kind = battle % 24 == 2 ? 2 : battle; // those that are compared have read the same assets
        Begin(FirstStage, kind);
        const int moment = kind <= 2 ? 300 : kind * 7 % 150;
        Steps(moment);
        if (moment > 100) {
            const Actor unit = Deck().GetDeckActor(kind % 3);
            unit->skillBase()->ChargeSkillGauge(1.0f, MASkillBase::Gauge::Set);
            unit->CmdUseSkill(TableEnum::SkillType::Active, 0, QZActor::LookTarget::Yes);
            if (kind % 2 == 0) Deck().ChangeDeckStatus(3, DeckStatus::Drag);
            Steps(kind % 30);
        }
        if (moment > 30 && kind % 4 == 1) Play("back");
        Leave();
        ASSERT_EQ(engine::Clock::TimeScale(), 1.0f) << "after battle " << battle;
        if (kind == 2) counts.push_back(LiveObjects());
    }
    EXPECT_EQ(counts, std::vector(3, counts[0]));
}

TEST_F(WholeBattleTest, WhatIsMissingTakesOutOnlyItsOwnUnitOrEffect) {
    Serve({{"Broken.xml", R"(<?xml version="1.0" encoding="utf-8"?><Actions>
        <Action UsingGroup="Common" Name="Stand" LinkAni="Stand" NextAction="Stand" Length="30" BlendFrame="0"
                NextActionFrame="0">
          <Signal Name="State" StartFrame="0" EndFrame="30" Order="0" FixedFrameCheck="False">
            <Value hitable="True" Type="Bool"/>
          </Signal>
          <Signal Name="GameObject" StartFrame="0" EndFrame="1" Order="0" FixedFrameCheck="True">
            <Value prefabObject="Effect/NoSuchEffect.prefab" Type="Object" Custom="GameObject"/>
          </Signal>
        </Action></Actions>)"},
           {"Damaged.xml", R"(<?xml version="1.0" encoding="utf-8"?><Actions><Action Name=)"}});
    // Stage 1: the fighters have no character, the shooter no body, and the helpers can only stand.
    // Stage 2: the fighters have no action file, and that of the shooter and the helpers is damaged.
    const std::pair<std::string, std::string> actors[] = {
        {"3", "Actor/NoSuchBody,Assets/Resources/Broken.xml"},
        {"4", "Actor/Fernling/Fernling,Assets/Resources/Broken.xml"},
        {"5", "Actor/Acornet/Acornet,Assets/Resources/NoSuchActions.xml"},
        {"6", "Actor/Noctuft/Noctuft,Assets/Resources/Damaged.xml"}};
    for (const auto& [id, files] : actors) {
        AddRows("ActorTable",
                id + "," + files + ",0.45,10,720,1.4,Assets/Resources/Trigger/AI/MeleeAI.xml,,,,,,0.9,,10000,0");
        AddRows("CharList", id + ",CHAR_FERNLING," + id + ",106,1,1,5,1,9500,9500,8500,3.5,0,0.5,0,1006,,0,0,1,0");
    }
    for (const std::string id : {"1", "2"})
        AddRows("StageList", id + ",1,0,0,0,0,1,0,STAGE_1010101,1,,,0,0,0,180,,0,0,,0,0,0,0", "area");
    for (const std::string mob :
         {"1,1,9,1,1", "2,1,1005,2,3", "3,1,3,3,1", "4,1,4,4,1", "5,2,5,1,1", "6,2,1005,2,3", "7,2,6,3,1", "8,2,6,4,1"})
        AddRows("StageBalance", mob + ",1,2000,2000,2000,10000,0,1,0,1,1,false", "stageID");

    const ExpectedErrors damaged("Damaged");
    const auto warnings = std::make_shared<std::vector<std::string>>();
    const auto listener = engine::Log::AddListener(engine::Log::Delivery::MainThread, [=](const engine::LogLine& line) {
        if (line.type == engine::LogType::Warning) warnings->push_back(line.message);
    });
    for (const std::int32_t stageID : {1, 2}) {
        Begin(stageID);
        SwitchToAutoPlay();
        FightToTheEnd();
        EXPECT_TRUE(IsWon()) << m_server.LastBody();
        Leave();
    }

    bool isAnswered = false;
    Run(QZActor::CreateActorAsync(5, 1, {.usingType = UsingType::Battle}, [&](const Actor& made) {
        isAnswered = true;
        EXPECT_FALSE(made);
    }));
    EXPECT_TRUE(isAnswered);
    engine::Log::RemoveListener(listener);

    for (const char* missing : {"the mob 1 ", "NoSuchBody", "NoSuchEffect", "NoSuchActions", "Damaged.xml"}) {
        const auto namesIt = [&](const std::string& warning) { return warning.find(missing) != warning.npos; };
        EXPECT_EQ(std::ranges::count_if(*warnings, namesIt), 1) << missing << testing::PrintToString(*warnings);
    }
}

} // namespace
} // namespace game
