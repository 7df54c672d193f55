/*
 * Follows a team of units through a battle: the gauge that pays for tags, units changing between
 * field and bench, the areas they may be dropped in, and the logs and item values behind them.
 * Most of it goes through the deck, whose status changes drive what the units do, with some frames
 * in between to let actions and loading take place. Battle rules, timers and holders are shared by
 * these parts, so several tests look at what remains of them after a change or at the end of a
 * battle.
 */
#include "battle/abilities/MAAbilityState.h"
#include "battle/flow/MABattleLog.h"
#include "battle/flow/QZItemFormula.h"
#include "battle/hits/HitResults.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "battle/skills/MASkillBase.h"
#include "engine/objects/Clock.h"
#include "state/Holder.h"
#include "tests/battle/BattleFixture.h"
#include "tests/battle/abilities/AbilityRows.h"

namespace game {
namespace {

class DeckTest : public BattleFixture {
protected:
    // Runs whole frames of an eighth of a second; a remainder below that is cut off.
    void Seconds(double seconds) { m_engine.RunFrames(static_cast<int>(seconds * 8), 0.125); }
    static float HpShare(const Actor& actor) { return StatusOf(actor).hp / StatusOf(actor).maxHp; }
    static DeltaImp& Charge(const Actor& actor) {
        return actor->skillBase()->GetSkillInfo(TableEnum::SkillType::Active, 0)->coolTime;
    }
};

TEST_F(DeckTest, TheGaugeFillsByStepsAtItsSpeed) {
    // The gauge holds three steps, each of which pays for one tag.
    const float step = Deck().maxTagCooltime() / 3;
    Deck().ResetTagCooltime(0);
    // A quarter second short of the first step, and then a quarter past it.
    Seconds(step - 0.25);
    EXPECT_FALSE(Deck().canTag());
    Seconds(0.5);
    EXPECT_TRUE(Deck().canTag());

    // Neither speed 0 nor a disabled tag lets the gauge grow, so it stays at 1. Enabled at double
    // speed, half the time makes up a whole step.
    Deck().ResetTagCooltimeSpeed(0);
    Seconds(step);
    Deck().ResetTagCooltimeSpeed(2);
    Deck().enableTag = false;
    Seconds(step);
    EXPECT_EQ(Deck().GetTagGaugeValue(), 1);
    Deck().enableTag = true;
    Seconds(step / 2);
    EXPECT_EQ(Deck().GetTagGaugeValue(), 2);
    // One spending more than there are steps: the gauge stops at 0.
    for (int tag = 0; tag < 3; ++tag)
        Deck().SpendTagGauge();
    EXPECT_EQ(Deck().tagCooltime().ratio(), 0.0f);
}

/// What a script has set in one battle is no concern of the next, nor what an opponent has saved up.
TEST_F(DeckTest, GaugesAndTimeEndWithTheirBattle) {
    const engine::Ref<AsyncPvPTF> opponent = FindHolder<AsyncPvPTF>();
    // Set for the opponent's deck to run, so that it has something to lose as well.
    opponent->doUpdate = true;
    for (BattleDeckTF* deck : {&Deck(), static_cast<BattleDeckTF*>(opponent.Get())}) {
        deck->ResetTagCooltime(1);
        deck->ResetTagCooltimeSpeed(2);
    }
    GameTimerTF& timers = *GameTimerTF::Instance();
    const std::int32_t slowed = timers.ChangeTimeScale(TimerType::Stage, 0.5f, 60, 1);
    timers.ChangeRootTimeScale(TimerType::Stage, 0, 0);

    // Has to undo the gauge, its speed and both time scales, including the root scale of 0 that
    // would freeze the next battle.
    TFMng::Instance().OnBattleEnded();
    EXPECT_EQ(engine::Clock::TimeScale(), 1.0f);
    for (const BattleDeckTF* deck : {&Deck(), static_cast<BattleDeckTF*>(opponent.Get())})
        EXPECT_EQ(std::pair(deck->tagCooltime().ratio(), deck->tagCooltime().maxValue()),
                  std::pair(0.0f, deck->maxTagCooltime()));
    timers.ChangeTimeScale(TimerType::Stage, 0.5f, 60, 1);
    // The handle comes from the battle before. It must not match the change just made, so handles
    // can't simply start over with each battle.
    timers.RestorTimeScale(TimerType::Stage, slowed);
    EXPECT_EQ(engine::Clock::TimeScale(), 0.5f) << "a unit of the last battle has ended another's change";
}

TEST_F(DeckTest, AUnitThatComesAfterItsHolderHasGoneTakesNoSlot) {
    bool isAnswered = false;
    const engine::RoutineHandle adding = engine::AsyncStepExecutor::Start(Holder<AsyncPvPTF>().AddDeckAsync(
        QZMedal::Search({UserNo, 2}), 1, OtherTeam, [&](const Actor&) { isAnswered = true; }));
    // The unit must still be on its way when the holder goes, otherwise the case isn't tested.
    ASSERT_TRUE(adding.IsRunning());
    TFMng::Instance().RemoveTF<AsyncPvPTF>();
    WaitUntil([&] { return !adding.IsRunning(); });
    EXPECT_FALSE(isAnswered);
    EXPECT_TRUE(Association<QZActor>::listObject.empty()) << "it goes with its holder";
}

TEST_F(DeckTest, ATagTakesOneUnitOffTheFieldAndPutsAnotherOnIt) {
    const Actor leaving = DeckUnit(0, DeckStatus::Active);
    const Actor coming = DeckUnit(3, DeckStatus::Bench);
    // Half of three steps is 1.5, enough for one tag. The 0.5 left after it explains why canTag()
    // is false below.
    Deck().ResetTagCooltime(0.5f);
    EXPECT_FALSE(coming->Owner().IsActive());
    // Dragging shows the unit without letting it fight, and going back to the bench hides it
    // again.
    Deck().ChangeDeckStatus(3, DeckStatus::Drag);
    EXPECT_EQ(coming->usingType(), UsingType::Exhibit);
    Deck().ChangeDeckStatus(3, DeckStatus::Bench);
    EXPECT_FALSE(coming->Owner().IsActive());
    Steps(2);

    // The change happens at 10. Measured at 25, the one that leaves has 10 on the field and the
    // one that comes has 15.
    Rules().battleTime = 10;
    Deck().ChangeDeckStatus(0, DeckStatus::Bench);
    Deck().ChangeDeckStatus(3, DeckStatus::Drag);
    Deck().ChangeDeckStatus(3, DeckStatus::Active);
    Steps(2);
    EXPECT_EQ(Deck().listActiveActor(), std::vector{coming});
    EXPECT_EQ(leaving->GetCurrentAction(), "Tag_Return");
    EXPECT_EQ(coming->GetCurrentAction(), "Tag");
    EXPECT_FALSE(Deck().canTag());
    EXPECT_EQ(leaving->battleLogBase()->restCount + coming->battleLogBase()->battleEntryCount, 2);
    Rules().CalculateActorActiveTime(25);
    EXPECT_EQ(Rules().GetActorActiveTime(leaving->uniqueID()), 10);
    EXPECT_EQ(Rules().GetActorActiveTime(coming->uniqueID()), 15);

    Deck().ClearDeck();
    EXPECT_FALSE(IsInPlay(leaving) || IsInPlay(coming));
    EXPECT_EQ(Deck().GetMedalNo(), (std::array<std::int64_t, 6>{}));
    EXPECT_EQ(Deck().GetDeckIndex(Ally()), -1);
}

TEST_F(DeckTest, ATransformedUnitLeavesTheFieldInItsOwnBody) {
    const unique::id id = DeckUnit(0, DeckStatus::Active)->uniqueID();
    // Looked up anew each time, because a transformation puts another actor in the place of the
    // first while the id stays.
    const auto unit = [&] { return QZActor::Search(id); };
    DeckUnit(3, DeckStatus::Bench);
    unit()->stateBase()->transActorCharListTableID = {Mosshorn, 0};
    Steps(2);
    // The 60 seconds outlast the test, so it is the tag and not the clock that brings the first
    // body back.
    const AbilityPtr change = AbilityRows{.id = TableEnum::AbilityID::TransActor1, .time = 60.0f}.Make();
    change->CalculateHitAbility(unit(), 1.0f, &StatusOf(unit()));
    unit()->stateBase()->abilityStateBase->AddAbilityData(change);
    Steps(10);
    ASSERT_EQ(unit()->charListTableID(), Mosshorn);

    unit()->CmdTag(3);
    Steps(60);
    EXPECT_EQ(unit()->charListTableID(), Embercub);
    EXPECT_EQ(unit()->usingType(), UsingType::None);
    EXPECT_EQ(unit()->battleLogBase()->restCount, 1);
    EXPECT_EQ(Deck().listActiveActor(), std::vector{Deck().GetDeckActor(3)});
}

TEST_F(DeckTest, TheBenchHealsAndChargesUpToItsLimits) {
    const Actor resting = DeckUnit(0, DeckStatus::Active);
    const Actor fresh = DeckUnit(1, DeckStatus::None);
    Steps(2);
    for (const Actor& actor : {resting, fresh}) {
        // Both start at 0.4 hp with an empty charge of 30. They differ in that just one of them
        // has been on the field.
        StatusOf(actor).hp = StatusOf(actor).maxHp * 0.4f;
        Charge(actor) = DeltaImp(30, VariationType::Increase, false);
        Deck().ChangeDeckStatus(Deck().GetDeckIndex(actor), DeckStatus::Bench);
    }
    Seconds(5);
    EXPECT_NEAR(HpShare(resting), 0.5f, 0.001f);
    EXPECT_NEAR(Charge(resting).value(), 5.0f, 0.001f);
    // Healing runs at 0.02 a second and would reach 0.8 after 20 seconds, but stops at 0.7. The
    // charge likewise stops at 10 of 30.
    Seconds(15);
    EXPECT_NEAR(HpShare(resting), 0.7f, 0.001f);
    EXPECT_NEAR(HpShare(fresh), 0.4f, 0.001f) << "it has never been on the field";
    EXPECT_NEAR(Charge(fresh).value(), 10.0f, 0.001f);

    Rules().InitBattleRule(BattleRuleType::PvP, 1);
    // From 0.9, six seconds at that rate pass the full share, so it also shows the cap at 1. Here
    // even the unit that was never on the field heals.
    Deck().RefreshBenchUnitStatus(0.9f, 0.0f);
    GameTimerTF::Instance()->ChangeRootTimeScale(TimerType::Stage, 0, 0);
    Seconds(6);
    EXPECT_EQ(HpShare(fresh), 1.0f) << "in a match the bench doesn't pause";
}

TEST_F(DeckTest, ADropMustLieInOneOfTheSlotsAreas) {
    using enum RestrictiveTagAreaSpace;
    const Actor unit = DeckUnit(0, DeckStatus::Active, {1, 0, 1});
    // Turned away from the default, so that the same angle of 90 points to +x in World and to -x
    // in Local.
    unit->Owner().SetForward({0, 0, -1});
    const auto isInside = [](const engine::Vector3& drop) {
        Deck().dropPickPosition = drop;
        return Deck().IsInsideRestrictiveTagArea(0);
    };
    const auto marker = engine::GameObject::Make("Marker");
    // Without an area there is no restriction.
    EXPECT_TRUE(isInside({9, 0, 9}));
    // The centres lie 4 and 2 from the unit at x = 1, that is at 5 and -1, each with a radius of
    // 1. So 5.9 and -1.9 are just inside, and the unit's own place is in neither.
    EXPECT_TRUE(Deck().AddRestrictiveTagArea(0, 1, World, 90, 1.0f, 1, marker));
    EXPECT_TRUE(Deck().AddRestrictiveTagArea(0, 2, Local, 90, 0.5f, 1, nullptr));
    // The id 2 is taken in this slot. The refusal leaves the first area with that id as it was.
    EXPECT_FALSE(Deck().AddRestrictiveTagArea(0, 2, Local, 0, 0, 99, nullptr));
    EXPECT_TRUE(isInside({5.9f, 0, 1}) && isInside({-1.9f, 0, 1}));
    EXPECT_FALSE(isInside({1, 0, 1}));
    Steps();
    EXPECT_LT(Distance(marker->Position(), {5, 0, 1}), 0.1f);

    Deck().RemoveRestrictiveTagArea(0, 2);
    EXPECT_FALSE(isInside({-1.9f, 0, 1}));
    // Leaving the field clears the areas of the slot and destroys the marker that was handed over.
    Deck().ChangeDeckStatus(0, DeckStatus::Bench);
    EXPECT_FALSE(marker || Deck().HasRestrictiveTagArea(0));
}

TEST_F(DeckTest, AUnitsLogCountsUntilTheBattleEnds) {
    MABattleLog& log = *DeckUnit(0, DeckStatus::Active)->battleLogBase();
    HitResult hit;
    hit.skillType = TableEnum::SkillType::Active;
    // The second round repeats everything after the end of the battle and must not add to any sum.
    for (const bool hasEnded : {false, true}) {
        Rules().battleEndInTrigger = hasEnded;
        // Fractions are cut off, so 1001.7 counts as 1001. Negative damage counts as 25 healed and
        // isn't taken off the damage.
        for (const float damage : {1001.7f, -25.5f}) {
            hit.damage = damage;
            log.OnGiveDamage(&hit);
        }
        // The two amounts add up to 15. With a negative first one just the 3 are booked, as
        // healing, and the 5 beside it are ignored.
        log.OnRecvDamage(10, 5);
        log.OnRecvDamage(-3, 5);
        log.OnUseSkill(TableEnum::SkillType::Passive);
    }
    EXPECT_EQ((std::array{log.totalGiveDamage, log.activeSkillTotalDamage, log.totalGiveHeal, log.totalRecvDamage,
                          log.totalRecvHeal, log.totalSkillUseCount, log.activeSkillUseCount}),
              (std::array{1001, 1001, 25, 15, 3, 1, 0}));
    Rules().CalculateActorActiveTime(10);
    // 1001 over 10 seconds is 100.1, which is rounded up.
    EXPECT_EQ(Rules().GetDPS({UserNo, 1}), 101);
}

TEST_F(DeckTest, AnItemAddsItsOptionsToItsMainAbility) {
    constexpr std::int32_t Sword = 20011;
    constexpr std::int32_t MoreAttack = 4011;
    MBStateBase option;
    QZItemFormula::SetState(MoreAttack, option);
    // With an option worth nothing the sum below would hold even if options were ignored.
    ASSERT_GT(option.attack, 0.0f);
    // The unknown option 404040 is passed over, and the one given twice counts twice. An unknown
    // item, in contrast, gives no state at all.
    EXPECT_FLOAT_EQ(QZItemFormula::CreateItemState(Sword, {MoreAttack, 404040, MoreAttack})->attack,
                    QZItemFormula::CreateItemState(Sword)->attack + 2 * option.attack);
    EXPECT_FALSE(QZItemFormula::CreateItemState(404040));
}

} // namespace
} // namespace game
