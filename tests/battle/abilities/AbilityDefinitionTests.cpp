/*
 * Tests abilities from their table rows to their effect in play. AbilityRows turns an identifier
 * and its parameters into a definition with Define, or into a running instance with Make. The
 * first tests compare whole definitions as text. The later ones check how AbilityValue adds up and
 * rounds ratios, how an instance ticks, ends, scales and is pooled, and how skill texts and levels
 * are looked up. Those that need tables or frames use the AbilityInstance fixture.
 */
#include "battle/abilities/AbilityTable.h"
#include "battle/abilities/AbilityValue.h"
#include "battle/skills/MASkillBase.h"
#include "core/CommonConst.h"
#include "core/prefs/GameOption.h"
#include "tests/SampleTables.h"
#include "tests/battle/abilities/AbilityRows.h"
#include "tests/core/ClientFixture.h"

namespace game {
namespace {

using Id = TableEnum::AbilityID;
using ValueType = AbilityValueType;

/// Every field that an identifier's rule may set, unless it is 0.
std::string RuleOf(const AbilityData& data) {
    // Holds the fields in the order of the NOTE list, then the removed and the immune identifiers.
    // Expected strings must keep that order, whatever order the rule sets them in.
    std::string text;
    const auto note = [&](const char* name, auto value) {
        // The cast lets numbers, flags and enums share one format. As zeros are left out, a field
        // that a rule sets by mistake shows up as extra text and fails the comparison.
        if (static_cast<float>(value) != 0.0f) text += engine::Format(" {0}={1}", name, static_cast<float>(value));
    };
// The member's own name becomes its label, so renaming a field changes the expected strings. A
// field missing from this list goes unnoticed by the tests.
#define NOTE(field) note(#field, data.field);
    // clang-format off
    NOTE(attackRatio) NOTE(skillAttackRatio) NOTE(defenceRatio) NOTE(hpRatio) NOTE(hpAbs) NOTE(attackSpeedRatio)
    NOTE(moveSpeedRatio) NOTE(attackCoolTimeRatio) NOTE(criticalRatio) NOTE(criticalDamageRatio) NOTE(maxHpRatio)
    NOTE(maxHpAbs) NOTE(shieldRatio) NOTE(damageImmuneRatio) NOTE(skillCoolTimeRatio) NOTE(skillCoolFixedTime)
    NOTE(absorbHPRatio) NOTE(immuneRatio) NOTE(reflectDamageAbs) NOTE(reflectDamageRatio) NOTE(shockDamageRatio)
    NOTE(shockDamageAbs) NOTE(burnDamageRatio) NOTE(allDamageRatio) NOTE(extraDamageRatio) NOTE(backAngle)
    NOTE(barrier) NOTE(barrierCount) NOTE(summonID) NOTE(summonMaintainParentType) NOTE(revive) NOTE(reviveApplyCount)
    NOTE(manaburnInsertValue) NOTE(motionCancel) NOTE(hitMotionImmune) NOTE(skillPossibility) NOTE(attackPossibility)
    NOTE(moveable) NOTE(targetOff) NOTE(isDieStateApply) NOTE(poison) NOTE(removeAmount) NOTE(stealAmount)
    NOTE(targetReset) NOTE(formulaByHealing) NOTE(transActorPreserveActiveCooltime) NOTE(transActorMaintainOrigStatus)
    NOTE(returnStandAction) NOTE(abilityType) NOTE(abilityValue)
    // clang-format on
#undef NOTE
                                                    for (const auto key : data.removeAbilityID) note("remove", key);
    for (const auto key : data.immuneAbilityID)
        note("immune", key);
    // Each entry starts with a space, and the first one is cut off. Empty text must be returned as
    // it is, because substr(1) throws on an empty string.
    return text.empty() ? text : text.substr(1);
}

TEST(AbilityDefinition, EveryIdentifierReadsItsParameters) {
    using enum TableEnum::AbilityID;
    // These four fields stand next to each other in RuleOf's order, so the piece fits between
    // motionCancel and returnStandAction. Silence sets only the first of them and is written out.
    const std::string blocked = "skillPossibility=1 attackPossibility=1 moveable=1 targetReset=1";
    // abilityValue is a set of bits, one for each kind of value that the ability changes. Revive
    // has 544, which is 32 for hpRatio plus 512 for skillCoolTimeRatio. Speed_Up has 26, and
    // Shock, which leaves attackCoolTimeRatio alone, has 10, so the missing 16 belongs to that
    // field.
    const std::pair<std::vector<Id>, std::string> cases[] = {
        {{Speed_Up, Aura_Speed_Up}, "attackSpeedRatio=1.5 moveSpeedRatio=1.5 attackCoolTimeRatio=-1.5 abilityValue=26"},
        {{Slow, Aura_Slow}, "attackSpeedRatio=-1.5 moveSpeedRatio=-1.5 attackCoolTimeRatio=1.5 abilityValue=26"},
        {{Heal_TargetHP}, "hpRatio=1.5 formulaByHealing=1 abilityValue=32"},
        {{Heal_CastATK, Aura_Heal_CastATK}, "hpRatio=1.5 formulaByHealing=2 abilityValue=32"},
        {{Target_Off}, "targetOff=1"},
        {{Attack_Up, Boss_Attack_Up, Aura_Attack_Up, STAGE_BUFF_ATTACK_UP}, "attackRatio=1.5 abilityValue=1"},
        {{Atk_Down, Aura_Atk_Down}, "attackRatio=-1.5 abilityValue=1"},
        {{MaxHP_Up}, "maxHpRatio=1.5 maxHpAbs=2 abilityValue=64"},
        {{Critical_Up, STAGE_BUFF_CRITICAL_UP}, "criticalRatio=1.5 abilityValue=4"},
        {{Critical_Down}, "criticalRatio=-1.5 abilityValue=4"},
        {{Super_Armor}, "hitMotionImmune=1"},
        {{Damage_Immune}, "damageImmuneRatio=1.5 abilityValue=2048"},
        {{Armor_Up, Boss_Armor_Up, Aura_Armor_Up, STAGE_BUFF_ARMOR_UP}, "defenceRatio=1.5 abilityValue=128"},
        {{Armor_Down, Aura_Armor_Down}, "defenceRatio=-1.5 abilityValue=128"},
        {{CleanUp, Buff_Remove}, "removeAmount=1 abilityType=2 remove=2 remove=3"},
        {{Debuff_Immune, Buff_Immune}, "immuneRatio=1.5 immune=2 immune=3"},
        {{Revive, Revive_2},
         "hpRatio=1.5 skillCoolTimeRatio=2.75 revive=1 reviveApplyCount=3 isDieStateApply=1 abilityValue=544"},
        {{SkillGaugeUp, CurrentSkillCool}, "skillCoolTimeRatio=1.5 skillCoolFixedTime=2.75 abilityValue=512"},
        {{SkillGaugeDown}, "skillCoolTimeRatio=-1.5 skillCoolFixedTime=-2.75 abilityValue=512"},
        {{Invincibility}, "damageImmuneRatio=1 immuneRatio=1 hitMotionImmune=1 abilityValue=2048 immune=2"},
        {{Steal_All}, "stealAmount=1"},
        {{Shield}, "shieldRatio=1.5 abilityValue=16384"},
        {{Barrier}, "barrier=1 barrierCount=1"},
        {{HP_Absorb, Vampire}, "absorbHPRatio=1.5 abilityValue=4096"},
        {{Reflect_Damage}, "reflectDamageAbs=1 reflectDamageRatio=2.75 abilityValue=8192"},
        {{Critical_Dam_Up}, "criticalDamageRatio=1.5 abilityValue=1024"},
        {{Critical_Dam_Down}, "criticalDamageRatio=-1.5 abilityValue=1024"},
        {{Provoke}, "targetReset=2"},
        {{Provoke_Target}, "targetReset=3"},
        {{Stun, Freeze}, "motionCancel=1 " + blocked + " returnStandAction=1"},
        {{Boss_Stun}, "motionCancel=1 " + blocked},
        {{Silence}, "motionCancel=2 skillPossibility=1"},
        {{Shock}, "attackSpeedRatio=-1.5 moveSpeedRatio=-1.5 motionCancel=2 " + blocked + " abilityValue=10"},
        {{Poison}, "hpRatio=-1.5 hpAbs=-2 poison=1 abilityValue=32"},
        {{Burn}, "burnDamageRatio=1.5"},
        {{Manaburn}, "skillCoolTimeRatio=-1.5 manaburnInsertValue=2 abilityValue=512"},
        {{Shock_Damage}, "shockDamageRatio=1.5 shockDamageAbs=2"},
        {{Summon}, "summonID=1 summonMaintainParentType=2"},
        {{TransActor1}, "transActorPreserveActiveCooltime=1 transActorMaintainOrigStatus=1"},
        {{TransActor2}, "motionCancel=2 transActorPreserveActiveCooltime=1 transActorMaintainOrigStatus=1"},
        {{Extra_Damage}, "extraDamageRatio=1.5"},
        {{BackAttack}, "extraDamageRatio=1.5 backAngle=2.75"},
        {{Skill_Damage_Up}, "skillAttackRatio=1.5 isDieStateApply=1 abilityValue=256"},
        {{PVP_AllDamage_UP}, "allDamageRatio=1.5 abilityValue=32768"},
        {{None, Confusion, STAGE_BUFF_EXP, STAGE_BUFF_GOLD, STAGE_BUFF_BATTERY_X, GOODS_BUFF_CRYSTAL,
          GOODS_BUFF_BATTERY, GOODS_BUFF_CRYSTAL_LOGIN, GOODS_BUFF_BATTERY_LOGIN, Aura_Main_Common},
         ""},
    };
    // The three parameters differ both as fractions and as whole numbers, so the text shows which
    // one a field was read from. Whole fields cut the fraction off: 2.75 gives maxHpAbs=2 and 3.5
    // gives reviveApplyCount=3. The message names the identifier, as several share one rule.
    for (const auto& [ids, rule] : cases)
        for (const Id id : ids)
            EXPECT_EQ(RuleOf(*AbilityRows{id, {1.5f, 2.75f, 3.5f}}.Define()), rule) << engine::EnumText(id);
}

TEST(AbilityDefinition, ParametersAtTheirEdges) {
    // A parameter of 0.9 leaves its flag off, since it does not reach 1. The pair -2 and 2 keeps
    // both fields of MaxHP_Up but loses the abilityValue of 64, and a ratio of 0 leaves Attack_Up
    // without its abilityValue too.
    const std::pair<AbilityRows, std::string> cases[] = {
        {{.id = Id::CleanUp, .params = {9, 0, 203}, .tick = 2}, "removeAmount=9 abilityType=1 remove=203"},
        {{Id::TransActor1, {0.9f, 1}}, "transActorMaintainOrigStatus=1"},
        {{Id::MaxHP_Up, {-2, 2}}, "maxHpRatio=-2 maxHpAbs=2"},
        {{Id::Attack_Up, {0}}, ""},
    };
    for (const auto& [rows, rule] : cases)
        EXPECT_EQ(RuleOf(*rows.Define()), rule);

    // Parameters are written as percentages with the decimals they need, so 0.125 becomes 12.5%.
    AbilityRows slow{.id = Id::Slow, .params = {0.15f, 0.125f}, .text = "{Param1} to {Param2}"};
    EXPECT_EQ(slow.Define()->abilityValueDesc, "15% to 12.5%");
    // A text without a placeholder gives an empty description, not the text itself.
    slow.text = "always";
    EXPECT_EQ(slow.Define()->abilityValueDesc, "");
}

TEST(AbilityValueSum, RoundsUpAboveFourTenthsInSingleSteps) {
    // The product goes up only if its fraction is above 0.4: 12.5 becomes 13 and 12.3 becomes 12,
    // while 59.4, on the edge itself, stays 59. Below zero up still means towards zero, so -2.5
    // becomes -2.
    const std::tuple<float, int, float> cases[] = {{1.0f, 100, 100}, {1.25f, 10, 13}, {0.5f, 5, 3},
                                                   {1.23f, 10, 12},  {-0.5f, 5, -2},  {1.08f, 55, 59}};
    for (const auto& [ratio, base, result] : cases)
        EXPECT_EQ(AbilityValue(0, ratio, ValueType::Attack).CalculateValue(base), result) << ratio;
    // The absolute part is added before the ratio applies: (10 + 5) * 2 is 30, where 10 * 2 + 5
    // would be 25.
    EXPECT_EQ(AbilityValue(5, 2.0f, ValueType::MaxHp).CalculateValue(10), 30.0f);
}

// Puts the sample tables in place before each test, because abilities made by identifier, such as
// Might, take their definition from them.
class AbilityInstance : public ClientFixture {
protected:
    AbilityInstance() { UseSampleTables(m_folder.Path()); }

    /// The frames, of a quarter second each, in which it ticks, and last the one in which it ends.
    std::vector<int> Periods(QZAbility& ability) {
        std::vector<int> frames;
        // The limit of 40 frames, or ten seconds, lets an ability that never ends return as well.
        for (int frame = 1; frame <= 40 && !ability.isRemove; ++frame) {
            RunFrame(0.25);
            ability.Update();
            if (ability.isTickApply || ability.isRemove) frames.push_back(frame);
            // The flag is cleared after each look, so that one tick is not counted again in the
            // next frame.
            ability.ResetTickApply();
        }
        return frames;
    }

    static constexpr int Might = 2011; // 15 % more attack for 8 seconds
};

TEST_F(AbilityInstance, LimitsHoldTheReadingButNotTheSum) {
    // The lower limit is set before SetLimitValue, which puts the limits into use for this value.
    GameOption::Instance().STATE_ATK_MIN = 0.25f;
    AbilityValue attack(0, 1.0f, ValueType::Attack);
    attack.SetLimitValue();
    const AbilityPtr weakness = AbilityRows{Id::Atk_Down, {2.0f}}.Make();
    // Despite its name this call also adds the ability, and it returns whether the kind matched.
    // Armour is refused by an attack value and must leave the sum alone, or the last check of this
    // test would fail.
    EXPECT_FALSE(attack.IsAddAblityValue(*AbilityRows{Id::Armor_Up, {1.0f}}.Make()));
    EXPECT_TRUE(attack.IsAddAblityValue(*weakness));
    // The sum is 1 - 2 = -1, but it reads as the limit of 0.25, so 100 becomes 25.
    EXPECT_EQ(attack.CalculateValue(100), 25.0f);

    AbilityValue copy(0, 1.0f, ValueType::Attack);
    // Copies from attack into copy, not the other way round. The copy takes the limited 0.25 and
    // reaches 0.5; with the raw sum of -1 it would be at -0.75.
    attack.Clone(copy);
    copy.Add(0, 0.25f);
    EXPECT_EQ(copy.ratio(), 0.5f) << "a copy starts from the reading";
    attack.IsRemoveAblityValue(*weakness);
    // Taking the weakness back gives -1 + 2 = 1, the starting ratio. Had the limit been stored in
    // the sum, the result would be 2.25.
    EXPECT_TRUE(attack.IsInitValue());
}

TEST_F(AbilityInstance, SkillDamageDoesNotStack) {
    AbilityValue damage(0, 1.0f, ValueType::SkillDamage);
    const AbilityPtr first = AbilityRows{Id::Skill_Damage_Up, {2.0f}}.Make();
    damage.IsAddAblityValue(*first);
    damage.IsAddAblityValue(*AbilityRows{Id::Skill_Damage_Up, {3.0f}}.Make());
    // Added up, 1 + 2 + 3 would read 6.
    EXPECT_EQ(damage.ratio(), 3.0f);
    damage.IsRemoveAblityValue(*first);
    // Removing either ability resets the ratio to 1, even though the second was never removed.
    EXPECT_EQ(damage.ratio(), 1.0f);
}

TEST_F(AbilityInstance, EachPeriodEndsAFrameAfterItsTime) {
    using enum TableEnum::AbilityType;
    const AbilityPtr ticking = AbilityRows{.id = Id::Poison, .type = Tick, .time = 1.0f, .tick = 3}.Make();
    ticking->holdingTime.SetValue(0.5f);
    // A frame lasts 0.25 seconds, so the shortened first period fills two frames and ends in the
    // third. The full periods of one second fill four and end in the fifth, at 3 + 5 = 8 and 8 + 5
    // = 13.
    EXPECT_EQ(Periods(*ticking), (std::vector{3, 8, 13})) << "a life time shortens the first period only";

    for (const auto type : {Update, Once}) {
        const AbilityPtr lasting = AbilityRows{.id = Id::Attack_Up, .type = type, .time = 999.0f}.Make();
        lasting->holdingTime.SetValue(0.25f);
        // The short holding time ends the Once ability within the ten seconds that Periods
        // watches, in spite of its time of 999. The Update ability neither ticks nor ends in them.
        EXPECT_EQ(Periods(*lasting).empty(), type == Update);
    }
}

TEST_F(AbilityInstance, DefinitionsMadeAheadNeedNoTables) {
    AbilityTable& definitions = AbilityTable::Instance();
    definitions.Initialization();
    // With the tables gone, the next lookup can only be served by what Initialization prepared.
    // Once the definitions are dropped too, the same lookup finds nothing.
    GTableMng::Instance().Finalization();
    EXPECT_TRUE(definitions.GetData(Might));
    definitions.Finalization();
    EXPECT_FALSE(definitions.GetData(Might));
}

TEST_F(AbilityInstance, HitAndImmunityScaleTheInstanceAlone) {
    const AbilityRows rows{.id = Id::MaxHP_Up, .params = {0.5f, 7}, .group = 1, .immune = TableEnum::ImmuneType::Param};
    const AbilityPtr ability = rows.Make();
    ability->CalculateHitAbility({}, 3.0f, nullptr);
    // A hit ratio of 3 would give 1.5, but the definition's 0.5 is the ceiling.
    EXPECT_EQ(ability->maxHpRatio(), 0.5f) << "never above its definition";
    ability->CalculateHitAbility({}, 0.5f, nullptr);
    ability->AdjustAllTypeValue(0.5f);
    // The hit halves 0.5 to 0.25 and the immunity halves that to 0.125.
    EXPECT_EQ(ability->IsEquipAbilityRatioValue(ValueType::MaxHp), 0.125f);
    // Asking for two kinds at once matches neither, although one of the bits is the ability's own.
    EXPECT_EQ(ability->IsEquipAbilityRatioValue(ValueType{64 | 1}), 0.0f);
    // A quarter of 7 is 1.75, and the fraction is cut off, not rounded.
    EXPECT_EQ(ability->maxHpAbs(), 1);

    ability->holdingTime.SetValue(4.0f);
    const AbilityPtr clone = ability->Clone();
    EXPECT_EQ(clone->maxHpRatio(), 0.25f) << "the hit's ratio, but not the immunity";
    EXPECT_EQ(clone->holdingTime.value(), 4.0f);
}

TEST_F(AbilityInstance, ThePoolReusesOnlyWhatNobodyHolds) {
    const auto create = [] { return QZAbility::CreateAbility(Might, 2.0f, TableEnum::SkillType::Tag); };
    AbilityPtr held = QZAbility::CreateAbilityOutGame(Might, CommonConst::ABILITY_DEFAULT_TIME);
    held->Remove();
    // Remove alone does not free an instance for reuse: held still points to it, so a new one must
    // be handed out.
    EXPECT_NE(create(), held);
    EXPECT_EQ(held->holdingTime.value(), 8.0f);

    held = create();
    // A weak pointer watches the instance without counting as a holder, which would keep the pool
    // from reusing it.
    const std::weak_ptr<QZAbility> released = held;
    held->Remove();
    // A second Remove must do no harm.
    held->Remove();
    held.reset();
    const AbilityPtr bound = QZAbility::CreateAbility("Skill", Might, 3.0f);
    // The lock succeeds only if the pool kept the instance alive after held let go, and equality
    // shows that this very one came back.
    EXPECT_EQ(bound, released.lock());
    EXPECT_EQ(bound->time, 3.0f);
    // The instance was last used with the skill type Tag, so this shows that reuse resets what the
    // new call does not name.
    EXPECT_EQ(bound->skillType, TableEnum::SkillType::Normal);

    // Instances point to the table's definition and do not copy it. An identifier without a row
    // gives a null pointer, not an empty ability.
    EXPECT_EQ(bound->Data(), AbilityTable::Instance().GetData(Might));
    EXPECT_FALSE(QZAbility::CreateAbility(7, 1.0f, TableEnum::SkillType::Normal));
}

TEST_F(AbilityInstance, SkillTextsAndLevelsComeFromTheTables) {
    using Numbers = MASkillBase::Numbers;
    // The digit in a placeholder picks the ability by its place in the list, counted from 1. The
    // second identifier is unknown, so {time2} stays as written, while the third fills in its 8
    // seconds and its tick of 0.
    EXPECT_EQ(
        MASkillBase::SkillInfo::GetSkillDescription("{ability_value1} {time2} {time3} {tick3}", {Might, 7, Might}),
        "15% {time2} 8 0");
    // An identifier is made of the character, a digit for the skill and a digit for the level, so
    // 100112 is skill 1 of character 1001 at level 2. A single level serves skills 1 and 2 and
    // leaves out skill 0.
    EXPECT_EQ(MASkillBase::GetSkillTableIDList(1001, 2), (Numbers{100112, 100122}));
    // Three levels go to skills 0, 1 and 2 in turn and are held within what the tables offer: 0
    // becomes 1 and 9 becomes 3.
    EXPECT_EQ(MASkillBase::GetSkillTableIDList(1001, 0, 2, 9), (Numbers{100101, 100112, 100123}));
    EXPECT_FALSE(MASkillBase::GetSkillTableIDList(7, 1));
    // Reads the level back from each identifier, with 0 in the place of an unknown one, so the
    // result stays in step with the input.
    EXPECT_EQ(MASkillBase::GetSkillLevelArray({100113, 7}), (Numbers{3, 0}));
}

} // namespace
} // namespace game
