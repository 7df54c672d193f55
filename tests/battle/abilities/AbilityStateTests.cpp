/*
 * Runs abilities through a live battle and checks what they lend, change, forbid and leave behind.
 * A test describes an ability in AbilityRows, Give works it out from the caster's figures and adds
 * it to the holder, and Steps lets frames pass. What is read before the first step shows the
 * effect of adding alone; what is read after it shows updates and removals, which may be queued
 * until then. Holding times are counted in frames, with a step or more to spare where an end is
 * expected.
 */
#include "battle/abilities/kinds/BarrierAbility.h"
#include "battle/abilities/kinds/ShockDamageAbility.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/flow/MABattleLog.h"
#include "core/prefs/GameOption.h"
#include "tests/battle/abilities/AbilityFixture.h"

namespace game {
namespace {

using enum TableEnum::AbilityID;
using Type = TableEnum::AbilityType;
using AbilityState = AbilityFixture;

// The sum is read before a frame runs, so the value has to be lent on adding, and two steps then
// outlast the single frame that it holds. A share of 0.25 shows as 1.25 or 0.75 on some sums and
// as 0.25 or -0.25 on others, while Invincibility lends a full 1.
TEST_F(AbilityState, EachLastingModifierIsLentAndTakenBack) {
    using State = MBAbilityState;
    const std::tuple<TableEnum::AbilityID, AbilityValue State::*, float> cases[] = {
        {Attack_Up, &State::attack, 1.25f},
        {Atk_Down, &State::attack, 0.75f},
        {Armor_Up, &State::defence, 1.25f},
        {Armor_Down, &State::defence, 0.75f},
        {MaxHP_Up, &State::maxHp, 1.25f},
        {Critical_Up, &State::critical, 0.25f},
        {Critical_Down, &State::critical, -0.25f},
        {Critical_Dam_Up, &State::criticalDamage, 0.25f},
        {Critical_Dam_Down, &State::criticalDamage, -0.25f},
        {Speed_Up, &State::attackSpeed, 1.25f},
        {Speed_Up, &State::attackCoolTime, 0.75f},
        {Slow, &State::moveSpeed, 0.75f},
        {Damage_Immune, &State::damageImmune, 0.25f},
        {Invincibility, &State::damageImmune, 1.0f},
        {Vampire, &State::absorbHP, 0.25f},
        {Reflect_Damage, &State::reflectDamage, 0.5f},
        {Shield, &State::shield, 0.25f},
        {Skill_Damage_Up, &State::skillAttack, 0.25f},
        {PVP_AllDamage_UP, &State::allDamage, 1.25f},
    };
    // Speed_Up has two rows because it moves two sums, and each row looks at one of them. The end
    // has to restore the initial value exactly, or a long battle would drift.
    for (const auto& [id, sum, ratio] : cases) {
        SCOPED_TRACE(engine::EnumText(id));
        Give(m_hero, {.id = id, .params = {0.25f, 0.5f}, .time = Frames(1)});
        EXPECT_EQ((Abilities(m_hero).*sum).ratio(), ratio);
        Steps(2);
        EXPECT_TRUE((Abilities(m_hero).*sum).IsInitValue());
        EXPECT_FALSE(Abilities(m_hero).IsApplyAbility(id));
    }
}

// Each number is how many heals have landed by then, the first being read straight after adding.
// Tick gives at once and reaches three; Interval lets the first moment pass and ends with two;
// None ends without having given any.
TEST_F(AbilityState, TheTypeSaysWhenAValueIsGiven) {
    const std::pair<Type, std::vector<int>> cases[] = {{Type::Once, {1, 1, 1, 1}},
                                                       {Type::Tick, {1, 2, 3, 3}},
                                                       {Type::Interval, {0, 1, 2, 2}},
                                                       {Type::None, {0, 0, 0, 0}}};
    for (const auto& [type, expected] : cases) {
        StatusOf(m_hero).hp = 100.0f;
        StatusOf(m_foe).attack = 40.0f;
        // One heal is 40 * 0.25 = 10 points, which the division by 10 below turns into a count of
        // one. If a later heal read the raised attack, it would give 100 points and count as ten.
        Give(m_hero, {.id = Heal_CastATK, .params = {0.25f}, .type = type, .time = Frames(1), .tick = 3});
        StatusOf(m_foe).attack = 400.0f; // only that at the hit counts
        std::vector<int> heals;
        // The count is taken before the two steps, so the first entry belongs to the moment of
        // adding and the last to six frames later. The steps after the last entry leave time for
        // the ability to go.
        for (int period = 0; period < 4; ++period, Steps(2))
            heals.push_back(static_cast<int>(StatusOf(m_hero).hp - 100.0f) / 10);
        EXPECT_EQ(heals, expected) << engine::EnumText(type);
        EXPECT_FALSE(Abilities(m_hero).IsApplyAbility(Heal_CastATK));
    }
}

// The caster's attack is 40, so Burn takes 40 * 0.25 = 10 and Poison is held to 40 * 0.5 = 20 by
// the option set here. Manaburn takes six seconds * 2 points * 1.5 = 18. The heal divides by the
// hero's own maximum, so it comes to 8 points whatever that is.
TEST_F(AbilityState, InstantEffectsChangeHitPoints) {
    GameOption::Instance().POISON_MAX_VALUE = 0.5f;
    GameOption::Instance().MANABURN_FACTOR = 1.5f;
    const float maxHp = StatusOf(m_hero).maxHp;
    const std::tuple<AbilityRows, float> cases[] = {
        {{Heal_TargetHP, {8.0f / maxHp}}, 8.0f},
        {{Poison, {0.0f, 7.0f}}, -7.0f},
        {{Poison, {0.5f}}, -20.0f}, // no more than the caster's attack allows
        {{Burn, {0.25f}}, -10.0f},
        {{Extra_Damage, {0.75f}}, -30.0f},
        {{Manaburn, {0.75f, 2.0f}}, -18.0f}, // the six seconds that were charged, not the nine that it asks for
    };
    // The rows are copied out of the constant table because their type is changed below.
    for (auto [rows, change] : cases) {
        StatusOf(m_hero).hp = 200.0f;
        StatusOf(m_foe).attack = 40.0f;
        // A critical chance below zero keeps a critical hit from changing the expected amounts.
        StatusOf(m_foe).critical = StatusOf(m_foe).rawCritical = -1.0f;
        m_hero->skillBase()->ResetCooltime(TableEnum::SkillType::Active, 0, 0.5f);
        rows.type = Type::Once;
        Give(m_hero, rows);
        EXPECT_EQ(StatusOf(m_hero).hp - 200.0f, change) << engine::EnumText(rows.id);
    }
}

// A removal that is still queued must not hit the ability that takes its place: the sum has to be
// 1 + 0.25, with neither the old 0.5 left in it nor the new share taken out.
TEST_F(AbilityState, StacksAreReplacedOrLoseTheirOldest) {
    Give(m_hero, {Attack_Up, {0.5f}});
    Abilities(m_hero).AbilityClear(0); // queued to leave, and replaced before it does
    Give(m_hero, {Attack_Up, {0.25f}});
    Steps(1);
    EXPECT_EQ(Abilities(m_hero).attack.ratio(), 1.25f);
    EXPECT_EQ(Abilities(m_hero).GetAbilityCount(Attack_Up), 1);

    // All three shares count until the next frame: 1 + 1 + 2 + 4 = 8. Then the stack of two drops
    // its oldest, the share of 1, and 7 remains.
    for (const float ratio : {1.0f, 2.0f, 4.0f})
        Give(m_hero, {.id = Armor_Up, .params = {ratio}, .stackMax = 2, .mixedAction = "Shield_Loop", .icon = "Up"});
    EXPECT_EQ(Abilities(m_hero).defence.ratio(), 8.0f);
    Steps(1);
    EXPECT_EQ(Abilities(m_hero).defence.ratio(), 7.0f);
    // The oldest carried the same looping action and icon. Its leaving must not end the loop for
    // the two that stay, and each of those shows an icon.
    EXPECT_TRUE(m_hero->ExistMixedAction("Shield_Loop"));
    EXPECT_EQ(Abilities(m_hero).GetBuffIcons().size(), 2u);
    EXPECT_FALSE(Abilities(m_hero).refreshIcons());

    // Only when the whole stack is cleared does the loop end, and the icons ask to be drawn anew.
    Abilities(m_hero).AbilityClear(0);
    Steps(1);
    EXPECT_FALSE(m_hero->ExistMixedAction("Shield_Loop"));
    EXPECT_TRUE(Abilities(m_hero).refreshIcons());
}

// The silence lies under each of the other abilities and forbids skills as they do. When a stun
// ends, skills must stay forbidden, so a plain flag that the stun clears would not do.
TEST_F(AbilityState, APermissionComesBackWithTheLastAbilityThatTakesIt) {
    // The letters come in a fixed order, so that one string compares all five permissions at once.
    const auto forbidden = [&] {
        const MAState& state = *m_hero->stateBase();
        return std::string(state.canNotMove() ? "M" : "") + (state.canNotAttack() ? "A" : "") +
               (state.canNotSkill() ? "S" : "") + (state.canNotHitMotion() ? "H" : "") +
               (state.canNotTarget() ? "T" : "");
    };
    const std::pair<TableEnum::AbilityID, std::string> cases[] = {
        {Stun, "MAS"}, {Boss_Stun, "MAS"}, {Freeze, "MAS"}, {Shock, "MAS"}, {Super_Armor, "SH"}, {Target_Off, "ST"}};
    Give(m_hero, {.id = Silence, .time = Frames(20)});
    for (const auto& [id, expected] : cases) {
        Give(m_hero, {.id = id, .time = Frames(1)});
        EXPECT_EQ(forbidden(), expected);
        Steps(2);
        EXPECT_EQ(forbidden(), "S") << engine::EnumText(id);
    }
    // The six cases have used 12 of the silence's 20 frames. Twenty paused frames would outlast
    // the other 8 if they counted; nine running ones then finish it.
    Abilities(m_hero).SetPauseUpdate(true);
    Steps(20);
    EXPECT_EQ(forbidden(), "S");
    Abilities(m_hero).SetPauseUpdate(false);
    Steps(9);
    EXPECT_EQ(forbidden(), "");
}

// On the foe, since a skill of the player's own slows the world.
TEST_F(AbilityState, CrowdControlBreaksOffWhatItShould) {
    using Skill = TableEnum::SkillType;
    // A silence lets a normal attack go on but breaks off an active skill, a stun breaks off the
    // attack too, and a freeze holds the skill's action where it is.
    const std::tuple<TableEnum::AbilityID, Skill, std::string> cases[] = {{Silence, Skill::Normal, "Atk"},
                                                                          {Silence, Skill::Active, "Stand"},
                                                                          {Stun, Skill::Normal, "Stand"},
                                                                          {Freeze, Skill::Active, "Skill"}};
    for (const auto& [id, skill, action] : cases) {
        // These steps let the control from the round before run out, since its one frame would
        // otherwise spoil the next skill. The cooldown is ignored because the active skill is used
        // in two rounds.
        Steps(2);
        m_foe->skillBase()->UseSkill(skill, 0, MASkillBase::Cooltime::Ignore);
        Steps(1);
        Give(m_foe, {.id = id, .time = Frames(1)});
        EXPECT_EQ(m_foe->GetCurrentAction(), action) << engine::EnumText(id);
    }
    // Four steps are still within the freeze and the fifth ends it. The pace then returns to 30,
    // and the skill that was held gives way to Stand.
    Give(m_foe, {.id = Freeze, .time = Frames(4)});
    Steps(4);
    EXPECT_EQ(m_foe->actionBase()->fps(), 0.0f);
    Steps(1);
    EXPECT_EQ(m_foe->actionBase()->fps(), 30.0f);
    EXPECT_EQ(m_foe->GetCurrentAction(), "Stand");
}

// The looks fall at frame 10, halfway through the stun, and at frame 25, five after its end. The
// unit has to leave the reeling action by itself, since nothing else is ordered here.
TEST_F(AbilityState, AUnitThatReelsFromAStunStandsAgainWhenItEnds) {
    Give(m_hero, {.id = Stun, .time = Frames(20), .mixedAction = "Stunned"});
    Steps(10);
    EXPECT_EQ(m_hero->GetCurrentAction(), "Stun_Common");
    Steps(15);
    EXPECT_EQ(m_hero->GetCurrentAction(), "Stand");
}

// The slow leaves the pace of Stand at 30 and halves that of the attack to 15. Clearing the
// ability has to bring the pace back, though its ten seconds are far from over.
TEST_F(AbilityState, SpeedSetsThePaceOfAnAttackUntilItIsCleared) {
    Give(m_hero, {Slow, {0.5f}});
    Steps(4);
    EXPECT_EQ(m_hero->actionBase()->fps(), 30.0f);
    m_hero->SetActionQueue("Atk", QZActor::SameAction::Restart);
    Steps(5);
    EXPECT_EQ(m_hero->actionBase()->fps(), 15.0f);
    Abilities(m_hero).AbilityClear(MBAbilityState::Kinds::Uninitialize);
    Steps(6);
    EXPECT_EQ(m_hero->actionBase()->fps(), 30.0f);
}

/// What was under way when it froze still lands, and holds both sides for a moment.
TEST_F(AbilityState, ABlowThatLandsDoesNotThawItsFrozenAttacker) {
    Give(m_hero, {.id = Freeze, .time = Frames(8)});
    m_hero->AddHitStiff(1.0f, Frames(2));
    EXPECT_EQ(m_hero->actionBase()->fps(), 0.0f);
    // Five steps are past the 2 frames of stiffness but short of the 8 of the freeze; ten are past
    // both. Each of the two stops the action, so the end of one must respect the other.
    Steps(5);
    EXPECT_EQ(m_hero->actionBase()->fps(), 0.0f) << "the end of the stiffness thaws it";
    Steps(5);
    EXPECT_EQ(m_hero->actionBase()->fps(), 30.0f);
}

// Provoke turns its holder towards the caster, and a stun makes the holder drop that target.
// Provoke_Target works the other way: an enemy that neither gave nor received it turns to the
// holder, who gains no target. All of this happens on adding, without a step.
TEST_F(AbilityState, ProvocationTurnsTargets) {
    const Actor far = Enemy(Capling, {12.0f, 0.0f, 0.0f});
    Give(m_hero, {Provoke});
    EXPECT_EQ(m_hero->aiBase()->targetActor(), m_foe);
    Give(m_hero, {Stun});
    EXPECT_FALSE(m_hero->aiBase()->targetActor());
    Give(m_hero, {Provoke_Target});
    EXPECT_EQ(far->aiBase()->targetActor(), m_hero);
    EXPECT_FALSE(m_hero->aiBase()->targetActor());
}

// Give returns the ability after it was added, so its own figures show what the ward left. At
// grade 2 the 0.5 is halved to 0.25, at grade 3 it passes whole, and a silence of 10 seconds
// shrinks to 5. Weakening of this kind does not show Immune_Success.
TEST_F(AbilityState, ImmunityBlocksOrWeakensByGrade) {
    using enum TableEnum::ImmuneType;
    Give(m_hero, {.id = Debuff_Immune, .params = {0.5f, 2}, .grade = 2, .stackMax = 2});
    EXPECT_EQ(Give(m_hero, {.id = Atk_Down, .params = {0.5f}, .grade = 2, .immune = Param})->attackRatio(), -0.25f);
    EXPECT_EQ(Give(m_hero, {.id = Atk_Down, .params = {0.5f}, .grade = 3, .immune = Param})->attackRatio(), -0.5f);
    EXPECT_EQ(Give(m_hero, {.id = Silence, .immune = Time})->holdingTime.value(), 5.0f);
    EXPECT_FALSE(m_hero->ExistMixedAction("Immune_Success"));

    // Both wards are kept, as the stack allows two. With this second half beside the first, the
    // stun is turned away altogether, and this time the success is shown.
    Give(m_hero, {.id = Debuff_Immune, .params = {0.5f, 203}, .stackMax = 2});
    Give(m_hero, {Stun});
    EXPECT_FALSE(Abilities(m_hero).IsApplyAbility(Stun));
    EXPECT_TRUE(m_hero->ExistMixedAction("Immune_Success"));
}

// After 5 steps the ward of 2 frames is over and the one of 10 still has to count. After 15 both
// are over, and what they leave behind must not hide the new ward, which is only of grade 1.
TEST_F(AbilityState, AnImmunityCountsWhenOneOfAHigherGradeIsOver) {
    const auto isWardedOff = [&](TableEnum::AbilityID id) {
        Give(m_hero, {id});
        return !Abilities(m_hero).IsApplyAbility(id);
    };
    Give(m_hero, {.id = Debuff_Immune, .params = {0.7f, 2}, .time = Frames(2), .grade = 2, .stackMax = 2});
    Give(m_hero, {.id = Debuff_Immune, .params = {1, 2}, .time = Frames(10), .grade = 2, .stackMax = 2});
    Steps(5);
    EXPECT_TRUE(isWardedOff(Silence)) << "one of the two goes on";
    Steps(10);
    Give(m_hero, {.id = Debuff_Immune, .params = {1, 2}});
    EXPECT_TRUE(isWardedOff(Stun));
}

// The list keeps the order of adding, so the latest stand at its end. Counting two buffs from
// there meets Vampire, whose grade 2 protects it from a dispel of grade 1, and then Critical_Up,
// which goes. Armor_Up is out of reach, and the silence goes as well.
TEST_F(AbilityState, DispelAndStealTakeTheLatestKinds) {
    const auto held = [&](const Actor& actor) {
        std::vector<TableEnum::AbilityID> ids;
        for (const AbilityPtr& ability : Abilities(actor).timeAbilityList())
            ids.push_back(ability->abilityID());
        return ids;
    };
    for (const auto id : {Attack_Up, Silence, Armor_Up, Critical_Up})
        Give(m_hero, {id, {0.25f}});
    Give(m_hero, {.id = Vampire, .params = {0.25f}, .grade = 2});
    Give(m_hero, {.id = Buff_Remove, .params = {2, 1, 205}, .time = 0.0f});
    Steps(8);
    EXPECT_EQ(held(m_hero), (std::vector{Attack_Up, Armor_Up, Vampire})) << "a grade too high still uses up the count";

    // Grade 2 is enough to take Vampire. The caster holds both buffs at once, the latest first,
    // and the holding time reads a full ten seconds although eight frames had run on the hero. The
    // hero's own list is only shortened by the next step.
    Give(m_hero, {.id = Steal_All, .params = {2}, .grade = 2});
    EXPECT_EQ(held(m_foe), (std::vector{Vampire, Armor_Up}));
    EXPECT_EQ(Abilities(m_foe).timeAbilityList()[0]->holdingTime.value(), 10.0f);
    Steps(1);
    EXPECT_EQ(held(m_hero), std::vector{Attack_Up});
}

// An ability with an action name lives only while that action plays. It is added directly here,
// without a caster, and its share is not yet in the sum when it is cleared before a frame has run.
TEST_F(AbilityState, ABoundAbilityCountsOnceAndEndsWithItsAction) {
    const auto bind = [&](float time) {
        const AbilityPtr ability = AbilityRows{.id = Attack_Up, .params = {0.5f}, .time = time}.Make();
        ability->actionName = "Stand";
        EXPECT_TRUE(Abilities(m_hero).AddAbilityData(ability));
    };
    bind(Frames(2));
    Abilities(m_hero).ActionDependenceAbilityClear();
    EXPECT_EQ(Abilities(m_hero).attack.ratio(), 1.0f) << "what was never added isn't taken back";

    bind(Frames(2));
    // Frames of no length update the ability without using up its time. If every update added the
    // share, the sum would pass 1.5 and reach 2 or more.
    m_engine.RunFrame(0.0);
    m_engine.RunFrame(0.0);
    Steps(1);
    EXPECT_EQ(Abilities(m_hero).attack.ratio(), 1.5f);
    EXPECT_FALSE(Abilities(m_hero).IsApplyAbility(Attack_Up));
    Steps(1);
    EXPECT_EQ(Abilities(m_hero).attack.ratio(), 1.0f);

    // With ten seconds to go, only the change from Stand to another action can end it.
    bind(10.0f);
    Steps(1);
    m_hero->SetActionQueue("Atk", QZActor::SameAction::Restart);
    Steps(1);
    EXPECT_EQ(Abilities(m_hero).attack.ratio(), 1.0f);
}

// Each poison bites for 5 points. The hit points are set to 1 after adding, so that the bites on
// adding do no harm and the next two, which fall due together, are each deadly. The second must
// find the unit already dead, and dieSort stays at 1.
TEST_F(AbilityState, TwoPoisonsThatBiteAtOnceKillOnce) {
    for (int count = 0; count < 2; ++count)
        Give(m_foe, {.id = Poison, .params = {0, 5}, .type = Type::Tick, .time = Frames(2), .tick = 3, .stackMax = 2},
             m_hero);
    StatusOf(m_foe).hp = 1;
    Steps(4);
    EXPECT_EQ(m_foe->GetCurrentAction(), "Die");
    EXPECT_EQ(m_foe->dieSort, 1);
}

TEST_F(AbilityState, BarriersAddUpAndBreak) {
    Give(m_hero, {.id = Barrier, .params = {3}, .time = Frames(1), .stackMax = 2});
    Give(m_hero, {.id = Barrier, .params = {2}, .stackMax = 2});
    // One barrier answers for the whole stack: 3 + 2 makes 5, and a block leaves 4 of 5.
    const auto barrier = Abilities(m_hero).GetUpdateAbility<BarrierAbility>(Barrier);
    EXPECT_TRUE(barrier->Block(1));
    EXPECT_EQ(std::pair(barrier->Count(), barrier->MaxCount()), std::pair(4, 5));
    // The older barrier ends with the 2 it had left, so 2 of 2 remain. Had the block been taken
    // from the newer one, it would be 1 of 2.
    Steps(2);
    EXPECT_EQ(std::pair(barrier->Count(), barrier->MaxCount()), std::pair(2, 2));
    EXPECT_TRUE(Abilities(m_hero).isBarrier());

    // The first block leaves one and the unit keeps standing; the second uses up the last and
    // shows the break. After that a block is refused, and the empty barrier is gone a step later.
    for (const std::string action : {"Stand", "Barrier_Break"}) {
        EXPECT_TRUE(barrier->Block(1));
        barrier->OnDamageRoutine();
        EXPECT_TRUE(m_hero->GetCurrentAction() == action || m_hero->ExistMixedAction(action)) << action;
    }
    EXPECT_FALSE(barrier->Block(1));
    Steps(1);
    EXPECT_FALSE(Abilities(m_hero).isBarrier());
}

// Adding alone leaves the points at zero, and the first update fills them up to the smaller of the
// share and the unit's limit. The check for more than zero is needed because a limit of zero would
// satisfy the equality too.
TEST_F(AbilityState, AShieldFillsAtItsFirstUpdateAndEndsEmpty) {
    Give(m_hero, {.id = Shield, .params = {0.25f}, .time = Frames(2)});
    EXPECT_EQ(StatusOf(m_hero).shieldPoint, 0.0f);
    Steps(1);
    EXPECT_EQ(StatusOf(m_hero).shieldPoint, std::min(StatusOf(m_hero).maxHp * 0.25f, StatusOf(m_hero).maxShieldPoint));
    EXPECT_GT(StatusOf(m_hero).shieldPoint, 0.0f);
    Steps(2);
    EXPECT_EQ(StatusOf(m_hero).shieldPoint, 0.0f);
}

// One instance gives 101 * 0.5 + 3 = 53.5, cut to 53, so two give 106. Cutting only the sum would
// give 107. When the instance of one frame ends, 53 is left.
TEST_F(AbilityState, ShockDamageIsCutForEachInstance) {
    StatusOf(m_foe).attack = 101.0f;
    for (const float time : {Frames(1), 10.0f})
        Give(m_hero, {.id = Shock_Damage, .params = {0.5f, 3}, .time = time, .stackMax = 2});
    const auto shock = Abilities(m_hero).GetUpdateAbility<ShockDamageAbility>(Shock_Damage);
    EXPECT_EQ(shock->shockDamage(), 106);
    Steps(2);
    EXPECT_EQ(shock->shockDamage(), 53);
}

// The foe holds the ability, but the hero cast it, so team, parent and battle log are the hero's.
// The number 21001 is taken, which is why the second summon has to skip from 21000 to 21002.
TEST_F(AbilityState, ASummonJoinsTheCasterAndIsNumberedByItsTeam) {
    m_foe->SetUniqueID({UserNo, 21001}); // as a medal may have it
    for (const std::uint16_t number : {21000, 21002}) {
        Give(m_foe, {.id = Summon, .params = {1002, 1}, .time = 7.0f}, m_hero);
        const Actor summon = QZActor::SearchByShort(number);
        // The test has to stop here if no summon was found, since the lines below read through it.
        ASSERT_TRUE(summon);
        EXPECT_EQ(summon->stateBase()->team, 1);
        EXPECT_EQ(summon->triggerUnitGroupID, -100);
        EXPECT_EQ(summon->summonMaintainParent, m_hero);
        EXPECT_EQ(summon->summonLifetime.value(), 7.0f);
        EXPECT_EQ(summon->battleLogBase(), m_hero->battleLogBase());
        EXPECT_EQ(summon->GetCurrentAction(), "Tag");
    }
    Give(m_foe, {Summon, {7}});
    EXPECT_EQ(Abilities(m_foe).GetAbilityCount(Summon), 2);
}

// A change of form puts another actor in the old one's place under the same identifier. The body
// is therefore looked up anew each time, as a kept reference would point at the form that was
// left.
TEST_F(AbilityState, ATransformationCarriesAbilitiesThereAndBack) {
    AddRows("CharList", "1901,Shifter,1001,101,1,2,3,1,9500,12000,8500,3.5,900,0.5,0,1001,,1002,1003,1,0");
    const unique::id id = Ally(1901)->uniqueID();
    const auto body = [&] { return QZActor::Search(id); };
    Abilities(body()).AddBasicAbilityData(AbilityRows{Debuff_Immune, {0.5f, 2}}.Make());
    Give(body(), {Attack_Up, {0.5f}});
    Give(body(), {.id = Poison, .params = {0, 5}, .type = Type::Tick, .tick = 2});
    // The share is taken after the poison's first bite, and its next is ten seconds off, so it
    // stays the same through all the changes.
    const float hpShare = StatusOf(body()).hp / StatusOf(body()).maxHp;

    const std::pair<TableEnum::AbilityID, int> changes[] = {{TransActor1, 1002}, {TransActor2, 1003}, {None, 1901}};
    for (const auto& [change, character] : changes) {
        // Each change lasts 5 frames and is looked at after 4. The second starts with one frame of
        // the first to go, which must not turn the unit back when it runs out. The last round
        // gives nothing, so the unit returns to 1901.
        if (change != None) Give(body(), {.id = change, .time = Frames(5)});
        Steps(4);
        ASSERT_EQ(body()->charListTableID(), character);
        EXPECT_EQ(Abilities(body()).attack.ratio(), 1.5f);
        EXPECT_EQ(Abilities(body()).GetImmuneRatio(TableEnum::RemoveAbilityID::DebuffAll, 1), 0.5f);
        // The two abilities given above travel along, with the transformation as a third while it
        // lasts. The basic immunity is not in this list, yet its ratio has to survive as well.
        EXPECT_EQ(Abilities(body()).timeAbilityList().size(), change == None ? 2u : 3u);
        EXPECT_FLOAT_EQ(StatusOf(body()).hp / StatusOf(body()).maxHp, hpShare);
    }

    const auto copy = engine::GameObject::Make("Copy")->AddComponent<MBAbilityState>();
    // The copy takes over the sums but belongs to the actor that is passed in, not to the one it
    // was copied from.
    Abilities(body()).Clone(m_foe.Get(), *copy);
    EXPECT_EQ(copy->GetActorBase<QZActor>(), m_foe);
    EXPECT_EQ(copy->attack.ratio(), 1.5f);
}

TEST_F(AbilityState, ARevivalNeedsTheDeadAndALivingCaster) {
    const Actor healer = Ally(Tideling, {0.0f, 0.0f, 3.0f});
    const AbilityRows revive{Revive, {0.5f, 0.25f}};
    // Both flags are needed: one allows the revival, the other keeps the body there to be revived.
    m_hero->stateBase()->enableRevive = m_hero->dontDestroyImmediate = true;
    Give(m_hero, revive, healer);
    EXPECT_FALSE(Abilities(m_hero).IsApplyAbility(Revive));

    m_hero->CmdDie("Die");
    Steps(2);
    // The dead take no ordinary ability, so the sum stays at 1. The revival added after it was
    // made without a caster and must not work either.
    Give(m_hero, {Attack_Up, {0.5f}});
    EXPECT_EQ(Abilities(m_hero).attack.ratio(), 1.0f);
    Abilities(m_hero).AddAbilityData(revive.Make());
    Steps(2);
    EXPECT_TRUE(m_hero->IsDie());

    // With a living caster the first value restores half of the hit points, and the second sets
    // the active skill's cooldown to a quarter.
    Give(m_hero, revive, healer);
    Steps(1);
    EXPECT_NEAR(StatusOf(m_hero).hp, StatusOf(m_hero).maxHp * 0.5f, 1.0f);
    EXPECT_EQ(m_hero->skillBase()->GetSkillInfo(TableEnum::SkillType::Active, 0)->coolTime.ratio(), 0.25f);
}

// Two identifiers are used so that the second revival does not simply replace the first in its
// stack. Both are waiting when the unit rises; the later one has to lapse without being counted or
// left behind.
TEST_F(AbilityState, AUnitThatTwoReviveAtOnceRisesOnce) {
    m_hero->stateBase()->enableRevive = m_hero->dontDestroyImmediate = true;
    const Actor healers[] = {Ally(Tideling, {0.0f, 0.0f, 3.0f}), Ally(Tideling, {0.0f, 0.0f, 6.0f})};
    m_hero->CmdDie("Die");
    Steps(2);
    Give(m_hero, {Revive, {0.5f}}, healers[0]);
    Give(m_hero, {Revive_2, {0.5f}}, healers[1]);
    Steps(2);
    EXPECT_FALSE(m_hero->IsDie());
    EXPECT_EQ(m_hero->battleLogBase()->reviveCount, 1);
    EXPECT_FALSE(Abilities(m_hero).IsApplyAbility(Revive_2));
}

TEST_F(AbilityState, AnAuraHoldsInsideItsCircleWhileItIsCast) {
    // Removal is asked for straight after adding, and the 1.5 that is read after the steps shows
    // that this does not end the aura on its holder. The same call does end the caster's own
    // Aura_Main_Common further down.
    const auto enter = [&] {
        const AbilityPtr ability = AbilityRows{Aura_Attack_Up, {0.5f}}.Make();
        ability->CalculateHitAbility(m_foe, 1.0f, nullptr, AuraData(m_hero, 5.0f, {}, "Shield_Loop", 0));
        Abilities(m_hero).AddAbilityData(ability);
        Abilities(m_hero).GetUpdateAbility<IAbility>(Aura_Attack_Up)->Remove(99);
        Steps(2);
    };
    Give(m_foe, {.id = Aura_Main_Common, .mixedAction = "Shield_Loop"});
    enter();
    EXPECT_EQ(Abilities(m_hero).attack.ratio(), 1.5f);
    // The warp takes the hero out of the circle, and the share has to go although the ability had
    // time left.
    m_hero->CmdWarp({-8.0f, 0.0f, 0.0f});
    Steps(2);
    EXPECT_EQ(Abilities(m_hero).attack.ratio(), 1.0f);

    m_hero->CmdWarp({});
    Steps(1);
    enter();
    EXPECT_EQ(Abilities(m_hero).attack.ratio(), 1.5f);
    // A silenced caster stops casting, so the hero loses the share while still inside. After 5
    // steps the silence of 3 frames is over, and the caster shows its loop.
    Give(m_foe, {.id = Silence, .time = Frames(3)});
    Steps(2);
    EXPECT_EQ(Abilities(m_hero).attack.ratio(), 1.0f);
    Steps(3);
    EXPECT_TRUE(m_foe->ExistMixedAction("Shield_Loop"));

    Abilities(m_foe).GetUpdateAbility<IAbility>(Aura_Main_Common)->Remove(99);
    Steps(2);
    EXPECT_FALSE(m_foe->ExistMixedAction("Shield_Loop"));
}

// The share is taken back at the moment of switching off, before any frame runs. Switching on
// again must not revive the ability or its looping action.
TEST_F(AbilityState, AUnitThatIsSwitchedOffComesBackWithoutItsAbilities) {
    Give(m_hero, {.id = Attack_Up, .params = {0.5f}, .mixedAction = "Shield_Loop"});
    Steps(1);
    m_hero->Owner().SetActive(false);
    EXPECT_EQ(Abilities(m_hero).attack.ratio(), 1.0f);
    m_hero->Owner().SetActive(true);
    Steps(2);
    EXPECT_FALSE(Abilities(m_hero).IsApplyAbility(Attack_Up));
    EXPECT_FALSE(m_hero->ExistMixedAction("Shield_Loop"));
}

} // namespace
} // namespace game
