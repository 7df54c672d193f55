/*
 * Checks how an actor's skills charge and rescale, and how condition skills are armed, hear
 * events, roll and fire. The first fixture works on the hero's real skill counters. The second one
 * describes a condition in a short row, registers it on the hero, and measures it by the uses it
 * has spent. Events are raised directly by code or brought about through abilities, skills, damage
 * and death. States and counters move on with the frames, so the exact number of steps between two
 * checks is part of what is tested.
 */
#include "battle/actors/control/MAAIController.h"
#include "battle/skills/MAConditionSkillBase.h"
#include "tests/battle/abilities/AbilityFixture.h"

namespace game {
namespace {

using Code = TableEnum::ActionCondition;
using Id = TableEnum::AbilityID;
using Phase = QZConditionAbility::State;
using Skill = TableEnum::SkillType;

class Skills : public AbilityFixture {
protected:
    MASkillBase& Own() { return *m_hero->skillBase(); }
    // Handed out by reference, so that a test can set the counter as well as read it.
    DeltaImp& Counter(Skill type) { return Own().GetSkillInfo(type, 0)->coolTime; }
};

TEST_F(Skills, ASkillChargesExceptWhileItPlays) {
    // A share of 0 empties the counter. The 32 steps that follow make one second, so it then
    // stands at 1.
    Own().ResetCooltime(Skill::Active, MASkillBase::AllOfType, 0.0f);
    Steps(32);
    EXPECT_EQ(Counter(Skill::Active).value(), 1.0f);
    // At 1 of 12 the charge is too low. Slot 1 is refused even though the charge is ignored there,
    // and neither refusal makes Active the current type.
    EXPECT_FALSE(Own().UseSkill(Skill::Active, 0, MASkillBase::Cooltime::Check));
    EXPECT_FALSE(Own().UseSkill(Skill::Active, 1, MASkillBase::Cooltime::Ignore));
    EXPECT_EQ(Own().curSkillType(), Skill::Normal);

    // One frame short of full. The step that fills it makes the skill usable, but
    // isFirstChangeOccurrence follows only with the step after.
    Counter(Skill::Active).SetValue(12.0f - Frames(1));
    Steps(1);
    EXPECT_TRUE(Own().IsEnoughCooltime(Skill::Active, 0));
    EXPECT_FALSE(Own().GetSkillInfo(Skill::Active, 0)->isFirstChangeOccurrence);
    Steps(1);
    EXPECT_TRUE(Own().GetSkillInfo(Skill::Active, 0)->isFirstChangeOccurrence);

    // Hides the hero from targeting first, so that the check below can show the Active skill
    // ending it.
    Give(m_hero, {Id::Target_Off});
    EXPECT_TRUE(Own().UseSkill(Skill::Active, 0, MASkillBase::Cooltime::Check));
    Steps(8);
    // Eight frames have passed since the use, and the counter is still at 0: it was spent, and it
    // doesn't charge while the skill plays.
    EXPECT_EQ(Counter(Skill::Active).value(), 0.0f);
    EXPECT_TRUE(m_hero->CanTarget()) << "an Active skill gives its user away";

    const float tagCharge = Counter(Skill::Tag).value();
    // Switching the metabolism off holds the counters where they are, seen here on that of the Tag
    // skill.
    m_hero->CmdChangeMetabolism(false);
    Steps(4);
    EXPECT_EQ(Counter(Skill::Tag).value(), tagCharge);
}

// The speed is given while the Tag skill is current, and the Normal counter keeps its length of
// 1.5. Once a Normal skill is current, 0.5 of speed takes half off, which leaves 0.75. The value
// shrinks along with it from 1 to 0.5, so the share of two thirds is kept.
TEST_F(Skills, AttackSpeedRescalesTheNormalSkillOnlyAfterANormalSkill) {
    Own().UseSkill(Skill::Tag, 0, MASkillBase::Cooltime::Ignore);
    Give(m_hero, {Id::Speed_Up, {0.5f}});
    Steps(1);
    EXPECT_EQ(Counter(Skill::Normal).maxValue(), 1.5f);

    Own().UseSkill(Skill::Normal, 0, MASkillBase::Cooltime::Ignore);
    Counter(Skill::Normal).SetValue(1.0f);
    Steps(1);
    EXPECT_EQ(Counter(Skill::Normal).maxValue(), 0.75f);
    EXPECT_EQ(Counter(Skill::Normal).value(), 0.5f);
}

TEST_F(Skills, TheGaugeHasAFloorButNoCeilingUntilTheNextFrame) {
    // A quarter of 12 puts the gauge at 3. The next call asks for a quarter less and 2 more off,
    // which is -5, but reports the -3 that could really be taken.
    Own().ChargeSkillGauge(0.25f, MASkillBase::Gauge::Set);
    float change = 99.0f;
    Own().ChargeSkillGauge(change, -0.25f, -2.0f);
    EXPECT_EQ(change, -3.0f);
    // Adds a full share of 12 and 2 on top to an empty gauge. The 14 stay above the maximum until
    // the next frame, and until then the skill doesn't count as charged.
    Give(m_hero, {.id = Id::SkillGaugeUp, .params = {1.0f, 2.0f}, .type = TableEnum::AbilityType::Once});
    EXPECT_EQ(Counter(Skill::Active).value(), 14.0f);
    EXPECT_FALSE(Own().IsEnoughCooltime(Skill::Active, 0));
    Steps(1);
    EXPECT_TRUE(Own().IsEnoughCooltime(Skill::Active, 0));
}

// Covers condition skills without tables or hits. A test raises a code on the hero or on a foe and
// then compares uses spent and state.
class ConditionSkills : public AbilityFixture {
protected:
    using Condition = std::shared_ptr<QZConditionAbility>;

    // The defaults describe a condition on the hero himself that passes each roll, never has to
    // rest and has uses to spare. A test names just the fields it is about.
    struct Row {
        Code first{};
        Code second{};
        TableEnum::Formula formula = TableEnum::Formula::Only_One;
        TableEnum::subCondition sub{};
        // Counted in ten-thousandths: 5000 passes on a draw of up to 0.5.
        int rate = 10000;
        int uses = 100;
        float coolTime = 0.0f;
        int damage = 0;
        std::string_view plays = {};
        TableEnum::applyCheckType whose = TableEnum::applyCheckType::Myself;
        TableEnum::checkRange range{};
        TableEnum::checkSection section{};
    };

    /// Gives the hero a condition skill. Without an action it is armed at once, as that of an item is.
    Condition Learn(const Row& row, const std::string& action = "") {
        const THConditionSkill& kept = m_rows.emplace_back(THConditionSkill{{1},
                                                                            row.whose,
                                                                            row.range,
                                                                            row.section,
                                                                            row.first,
                                                                            row.formula,
                                                                            row.second,
                                                                            row.sub,
                                                                            row.rate,
                                                                            row.coolTime,
                                                                            "",
                                                                            row.damage,
                                                                            0,
                                                                            2011,
                                                                            0,
                                                                            row.plays,
                                                                            row.uses,
                                                                            "",
                                                                            {}});
        const auto condition = std::make_shared<QZConditionAbility>(kept, *m_hero, action);
        Own().AddConditionAbility(condition, MAConditionSkillBase::Add::List);
        // One that belongs to an action is registered but not armed. The test arms it by using the
        // skill, by a signal, or by calling Initialize() with the action's name.
        if (!action.empty()) return condition;
        // As with an item, the condition is entered a second time, among those of items, and armed
        // for Everywhere instead of for one action.
        condition->skillType = Skill::Passive;
        Own().AddItemConditionAbility(condition);
        condition->Initialize(QZConditionAbility::Everywhere, QZConditionAbility::Count::Init);
        return condition;
    }

    MAConditionSkillBase& Own() { return *m_hero->skillBase()->conditionSkillBase(); }
    // The uses there were less the uses left: with 100 at first and 99 remaining it has fired
    // once.
    static int Firings(const Condition& condition) { return condition->applycount() - condition->checkCount(); }

    // A deque leaves its elements in place when one is added at the end, so references to earlier
    // rows stay valid however many conditions a test learns. A vector could move them.
    std::deque<THConditionSkill> m_rows;
};

// Each case learns a condition on one code, brings the code about and expects a single use to be
// spent. The stream counts as much as the firing, since a roll on the wrong one would shift the
// numbers that others draw from it.
TEST_F(ConditionSkills, EveryCodeIsHeardAndRollsOnItsStream) {
    using enum PseudoRandomType;
    // The inner function is called long after this one has returned, so it has to copy the id; a
    // reference to the parameter would dangle.
    const auto give = [&](Id id) { return [=, this] { Give(m_hero, {id}); }; };
    // The enumerators brought in above include a Skill that hides the alias of that name, hence
    // the qualified type here and the full names in the cases below.
    const auto use = [&](game::Skill type) {
        return [=, this] { m_hero->skillBase()->UseSkill(type, 0, MASkillBase::Cooltime::Ignore); };
    };
    struct Case {
        Code code;
        PseudoRandomType stream;
        std::function<void()> cause = {}; ///< Without one, the code is raised.
    };
    // Keep the order. The loop doesn't undo what a cause did to the hero, so Atk_Down, which is to
    // raise Immune_Succes, follows Invincibility, and Die, which takes his last hp, stands at the
    // end.
    const Case cases[] = {
        {Code::Atk, Hit},
        {Code::Hit, Hit},
        {Code::Down, Hit},
        {Code::attackCritical, Hit},
        {Code::skillCritical, Hit},
        {Code::hitDamage, Hit},
        {Code::Skill_Hit, Hit},
        {Code::Tag_Skill_Hit, Hit},
        {Code::Revive, State},
        {Code::Tag_Skill, Skill, use(TableEnum::SkillType::Tag)},
        {Code::Skill, Skill, use(TableEnum::SkillType::Active)},
        {Code::cancleActiveSkill, Skill, give(Id::Silence)},
        {Code::None, State, give(Id::Attack_Up)},
        {Code::Heal, State, give(Id::Heal_TargetHP)},
        {Code::Invisible, State, give(Id::Target_Off)},
        {Code::Provoke, State, give(Id::Provoke)},
        {Code::Stun, State, give(Id::Stun)},
        {Code::Slow, State, give(Id::Slow)},
        {Code::Poision, State, give(Id::Poison)},
        {Code::Burn, State, give(Id::Burn)},
        {Code::Shock, State, give(Id::Shock)},
        {Code::Freeze, State, give(Id::Freeze)},
        {Code::All_Action, Skill, give(Id::Invincibility)},
        {Code::Immune_Succes, State, give(Id::Atk_Down)},
        {Code::gameStart, State,
         [&] {
             // The refused call has to leave the uses alone, or the count after the cause would be
             // 2 instead of 1.
             EXPECT_FALSE(m_hero->IsConditionSkill(Code::gameStart));
             m_hero->isStartActor = true;
             m_hero->IsConditionSkill(Code::gameStart);
         }},
        {Code::Die, State,
         [&] {
             // Raising the code doesn't make him die: as long as he has hp it is refused.
             EXPECT_FALSE(m_hero->IsConditionSkill(Code::Die));
             StatusOf(m_hero).hp = 0.0f;
             m_hero->IsConditionSkill(Code::Die);
         }},
    };
    // Cleared here, so that the gameStart case can see the refusal before it sets the flag itself.
    m_hero->isStartActor = false;
    for (const auto& [code, stream, cause] : cases) {
        SCOPED_TRACE(engine::EnumText(code));
        Steps(1);
        Own().Initialize();
        const Condition condition = Learn({code});
        // Both branches have to be of one type. A cause returns nothing, so the result of the
        // direct call is cast to void.
        cause ? cause() : void(m_hero->IsConditionSkill(code));
        EXPECT_EQ(Firings(condition), 1);
        EXPECT_EQ(condition->randomType(), stream);
    }
}

TEST_F(ConditionSkills, ThePeersPoisonIsNoBlowEither) {
    const Condition condition = Learn({Code::hitDamage});
    HitResult hit;
    hit.damage = 1.0f;
    // Fixed damage comes first because firings add up: it must leave the count at 0, and the
    // ordinary blow then brings it to 1. The other way round the count would already be 1 when the
    // fixed damage arrives.
    for (const bool isAbility : {true, false}) {
        hit.isFixedDamage = isAbility;
        m_hero->Owner().SendMessage("OnDamage", engine::Vector3{}, engine::Vector3::Forward(), 10.0f, hit);
        EXPECT_EQ(Firings(condition), isAbility ? 0 : 1);
    }
}

TEST_F(ConditionSkills, SubConditionsLookAtTheActor) {
    using enum TableEnum::subCondition;
    // Puts the question for the values 1 to 8 to a fresh condition each, without raising any code.
    // The answers come in the order of the enum, so the expected lists must be written in that
    // order too.
    const auto holding = [&] {
        std::vector<TableEnum::subCondition> subs;
        for (int sub = 1; sub <= 8; ++sub)
            if (Learn({.sub = TableEnum::subCondition{sub}})->CheckSubCondition(*m_hero))
                subs.push_back(TableEnum::subCondition{sub});
        return subs;
    };
    // Moves hp and the charge of the Active skill together, so one share decides all four
    // conditions about halves.
    const auto setShares = [&](float share) {
        StatusOf(m_hero).hp = StatusOf(m_hero).maxHp * share;
        m_hero->skillBase()->ResetCooltime(Skill::Active, 0, share);
    };
    // A living ally keeps lastMan from holding until the end of the test.
    const Actor friendly = Ally(Tideling, {0.0f, 0.0f, 3.0f});
    // Exactly one half is neither over nor less, so nothing holds here.
    setShares(0.5f);
    EXPECT_TRUE(holding().empty());

    Give(m_hero, {Id::Attack_Up});
    setShares(0.75f);
    EXPECT_EQ(holding(), (std::vector{crrentHp50Over, crrentSkillGauge50Over, applyBuff}));

    Give(m_hero, {Id::Atk_Down});
    setShares(0.25f);
    // A summoned ally doesn't count, which makes the hero the last man though the other still
    // stands. The buff from before is still on him, so applyBuff holds next to applyDebuff.
    friendly->isSummonActor = true;
    EXPECT_EQ(holding(), (std::vector{crrentHp50Less, crrentSkillGauge50Less, applyBuff, applyDebuff, lastMan}));
}

// The five codes are raised in one call. And fires once, at the first Down, and forgets what it
// has met; Or fires for each Atk and each Down, 4 times; the resting one fires at the first Atk
// and sits out the second. All_Action counts the whole call as one.
TEST_F(ConditionSkills, FormulasRememberWhatWasMetUntilTheRoll) {
    const Condition both = Learn({Code::Atk, Code::Down, TableEnum::Formula::And});
    const Condition either = Learn({Code::Atk, Code::Down, TableEnum::Formula::Or});
    const Condition resting = Learn({.first = Code::Atk, .coolTime = Frames(2)});
    const Condition anything = Learn({Code::All_Action});
    Own().IsConditionSkills(std::array{Code::Atk, Code::Atk, Code::Down, Code::Down, Code::Heal});
    EXPECT_EQ((std::array{Firings(both), Firings(either), Firings(resting), Firings(anything)}),
              (std::array{1, 4, 1, 1}));
    // Two frames end the rest. They don't wipe what And remembers: the second Down is still met,
    // so one more Atk completes the pair.
    Steps(2);
    Own().IsConditionSkill(Code::Atk);
    EXPECT_EQ((std::array{Firings(both), Firings(resting)}), (std::array{2, 2}));
}

// The foe serves as a copy of the hero's random stream. Both start from one seed, and the foe
// draws a number for each event, so the test can predict each roll and would notice a draw too
// many or too few.
TEST_F(ConditionSkills, EveryEvaluationDrawsOneNumberAlsoWithoutUses) {
    const Condition condition = Learn({.first = Code::Atk, .rate = 5000, .uses = 3});
    m_hero->SetRandomSeed(PseudoRandomType::Hit, 77);
    m_foe->SetRandomSeed(PseudoRandomType::Hit, 77);
    int passed = 0;
    for (int event = 0; event < 20; ++event) {
        // True means that the code was heard. It says nothing about the roll, and it stays true
        // when no uses are left.
        EXPECT_TRUE(Own().IsConditionSkill(Code::Atk));
        passed += m_foe->RandomRange(PseudoRandomType::Hit, 0.0f, 1.0f) <= 0.5f;
        EXPECT_EQ(Firings(condition), std::min(passed, 3));
    }
    // Guards the test itself: more than three rolls must have passed, or the case without uses was
    // never reached.
    EXPECT_GT(passed, 3);
    // The next numbers agree only if both have drawn equally often, also in the events after the
    // last use.
    EXPECT_EQ(m_hero->RandomRange(PseudoRandomType::Hit, 0.0f, 1.0f),
              m_foe->RandomRange(PseudoRandomType::Hit, 0.0f, 1.0f));
}

TEST_F(ConditionSkills, APassiveOneEndsWithTheActionOfItsLastUse) {
    const Condition condition = Learn({.first = Code::Atk, .uses = 2, .plays = "Shield_Loop"});
    EXPECT_FALSE(Own().GetTriggerTargetList("Shield_Loop"));
    // The first of the two uses returns the condition to listening, and the second one ends it.
    for (const Phase after : {Phase::Update, Phase::End}) {
        Own().IsConditionSkill(Code::Atk);
        // A firing doesn't play the action at once; the state gets there within two frames.
        Steps(2);
        EXPECT_EQ(condition->state(), Phase::PlayAction);
        EXPECT_EQ(Own().GetTriggerTargetList("Shield_Loop")->back(), m_hero);
        // Stopping the action is what lets the condition leave PlayAction, one frame later.
        m_hero->StopMixedAction("Shield_Loop");
        Steps(1);
        EXPECT_EQ(condition->state(), after);
        // While switched off it isn't found, whatever its state. It is switched on again for the
        // next round, which could not fire otherwise.
        Own().EnableConditionSkill(false);
        EXPECT_FALSE(Own().ExistCondition(Code::Atk));
        Own().EnableConditionSkill(true);
    }
    using enum SkillAbilityIndex;
    // An ability is handed out only for a reference that the row fills and for the action that the
    // condition plays. An empty reference and a foreign action both give null.
    EXPECT_EQ(condition->OnAbility(ConditionReferenceAbilityID1, "Shield_Loop")->skillAbilityID(), 2011);
    EXPECT_FALSE(condition->OnAbility(ConditionReferenceAbilityID2, "Shield_Loop"));
    EXPECT_FALSE(condition->OnAbility(ConditionReferenceAbilityID1, "Skill"));
}

TEST_F(ConditionSkills, OneOfASkillListensOnItsTargetsWhileTheSkillPlays) {
    const Actor other = Enemy(Capling, {9.0f, 0.0f, 0.0f});
    const auto listensOn = [](const Actor& actor) {
        return actor->skillBase()->conditionSkillBase()->ExistCondition(Code::Stun);
    };
    // Stunned before anything listens, to show that arming also looks at the state a target is
    // already in.
    Give(m_foe, {Id::Stun});
    const Condition condition = Learn(
        {.first = Code::Stun, .whose = TableEnum::applyCheckType::Enemy, .range = TableEnum::checkRange::All}, "Skill");
    // Using the skill plays the action the condition belongs to, and that arms it on its targets.
    m_hero->skillBase()->UseSkill(Skill::Active, 0, MASkillBase::Cooltime::Ignore);
    Steps(1);
    EXPECT_EQ(Firings(condition), 1) << "the foe was stunned already";
    EXPECT_TRUE(listensOn(other) && !listensOn(m_hero));

    Give(other, {Id::Stun});
    EXPECT_EQ(Firings(condition), 2);
    // Cutting the action short must take the listeners off the enemies again and leave the
    // condition ready for the next use.
    m_hero->CmdStop("Stand");
    Steps(1);
    EXPECT_EQ(condition->state(), Phase::Ready);
    EXPECT_FALSE(listensOn(other));

    // Armed by hand this time, so that the owner's death is the one thing that can disarm it.
    condition->Initialize("Skill", TableEnum::checkSection::none);
    EXPECT_TRUE(listensOn(other));
    m_hero->CmdDie("Die", {.immediate = true, .unconditional = true});
    Steps(1);
    EXPECT_FALSE(listensOn(other));
}

TEST_F(ConditionSkills, ASignalArmsForItsLengthAndAFiringExchangesTheSkillsDamage) {
    // A skill damage for the exchange, with a value of 3 that can be told from the 2 of the
    // ability it replaces.
    AddRows("SkillAbility", "9901,500,1,5,0,3,0,0,0");
    m_hero->aiBase()->listSearchTarget = {m_foe};
    const Condition condition = Learn({.first = Code::Hit,
                                       .damage = 9901,
                                       .whose = TableEnum::applyCheckType::Enemy,
                                       .range = TableEnum::checkRange::Target,
                                       .section = TableEnum::checkSection::specific},
                                      "Stand");
    // The foe is 3 away, so 9 is compared with the radius argument: 8 is too small and 10 is
    // enough. The three frames run from the second call and are used up by the three single steps
    // below.
    Own().InitializeSignalList("Stand", Frames(3), 8.0f);
    EXPECT_FALSE(m_foe->IsConditionSkill(Code::Hit)) << "it is 3 away, and the square of that counts";
    Own().InitializeSignalList("Stand", Frames(3), 10.0f);
    EXPECT_TRUE(m_foe->IsConditionSkill(Code::Hit));
    EXPECT_TRUE(condition->skillDamageApply) << "there is no damage to exchange yet";

    // Now there is a skill damage to exchange. It has to be in force before the hit, hence the
    // step and the check for 2.
    Abilities(m_hero).AddAbilityData(QZAbility::CreateAbility("Stand", 1011, 5.0f));
    Steps(1);
    EXPECT_EQ(Abilities(m_hero).skillAttack.ratio(), 2.0f);
    m_foe->IsConditionSkill(Code::Hit);
    // Cleared once the exchange is made. The new ratio of 3 shows only after the next frame.
    EXPECT_FALSE(condition->skillDamageApply);
    Steps(1);
    EXPECT_EQ(Abilities(m_hero).skillAttack.ratio(), 3.0f);
    Steps(1);
    EXPECT_EQ(condition->state(), Phase::Ready);
}

// Two conditions differ in nothing but the action they belong to. The signal of Watch may arm just
// the one learned for Watch.
TEST_F(ConditionSkills, AnActionArmsThoseThatItsSignalIsFor) {
    Serve({{"Watch.xml",
            ActionsXml({{"Watch", 20, SignalXml("ConditionState", 2, 12, "", "<Value radius='10' Type='Float'/>")}})}});
    // Without the loaded action nothing below would mean anything, so the test stops here if that
    // fails.
    ASSERT_TRUE(m_hero->actionBase()->AddLoadAction("Assets/Resources/Watch.xml", "Watch"));
    m_hero->aiBase()->listSearchTarget = {m_foe};
    const Row row{.first = Code::Hit,
                  .whose = TableEnum::applyCheckType::Enemy,
                  .range = TableEnum::checkRange::Target,
                  .section = TableEnum::checkSection::specific};
    const Condition watching = Learn(row, "Watch"), other = Learn(row, "Stand");
    m_hero->CmdAction("Watch");
    // Five frames lie inside the signal, which runs from 2 to 12, so the condition is armed when
    // the hit comes.
    Steps(5);
    m_foe->IsConditionSkill(Code::Hit);
    EXPECT_EQ(Firings(watching), 1);
    EXPECT_EQ(other->state(), Phase::Ready);
}

} // namespace
} // namespace game
