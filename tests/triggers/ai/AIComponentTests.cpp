/*
 * Runs small AI scripts on units in a battle and checks the conditions and actions that those
 * scripts name. A fixture builds a scene of five units before the test body, Think or Script puts
 * script text on one of them, and the outcome is read from the words the script said, the
 * candidate list, the chosen target or the unit's own state. Many tests are tables of script text
 * and expected answer. The second fixture adds a battle rule under which guards get displays, and
 * lets scripts write to their properties. Target and hit points carry over from one script to the
 * next within a test, so the order of steps matters.
 */
#include "battle/abilities/MAAbilityState.h"
#include "battle/actors/control/MAMods.h"
#include "battle/skills/MASkillBase.h"
#include "effects/objects/UnscaledParticleObject.h"
#include "screens/battle/BattleUnitGaugeHUD.h"
#include "screens/battle/InfiltrationHUD.h"
#include "state/Holder.h"
#include "tables/rows/SkillRows.h"
#include "tests/triggers/ai/MindFixture.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/framework/ViewFunctions.h"

namespace game {

/// No display of the client offers a switch or a fraction to scripts.
class WarningLamp : public engine::Component {
    ENGINE_CLASS(WarningLamp, engine::Component)

public:
    bool isLit = false;
    float glow = 0.0f;
};
// Scripts address the fields as text, WarningLamp.isLit and WarningLamp.glow, so both have to be
// listed here under those names.
CLASS_TABLE(WarningLamp, VARIABLE_PROPERTY(isLit), TRIGGER_ACCESS, VARIABLE_PROPERTY(glow), TRIGGER_ACCESS)

namespace {

/// The unit "me" at the origin, its friend, a near and a far foe, and a dead one. Bodies are 0.45 to 0.5 in radius.
class AIComponentTest : public MindFixture {
protected:
    // The units are members with initialisers, so they have been created by the time this body
    // runs and can be changed here.
    AIComponentTest() {
        Steps(2);
        Give(m_far, Might);
        // The ratios sit around one half on purpose: me has 29%, friend and near exactly 50%, far
        // 49.9%. A test for less than 50 must therefore give me and far, and a test for equal to
        // 50 must give friend and near, although near has twice the hit points of friend.
        SetHp(m_me, 290, 1000);
        SetHp(m_friend, 500, 1000);
        SetHp(m_near, 1000, 2000);
        SetHp(m_far, 499, 1000);
        m_friend->isPlayableActor = true;
        // Two states are set at once, so a script can ask for the pair or for one of them.
        m_far->actionState = ActionState::Hit | ActionState::Down;
        m_dead->CmdDie("");
    }

    // Gives "none" for a null unit and for one outside the scene, which lets tests write a missing
    // target as a plain word.
    std::string NameOf(const Actor& unit) const {
        const std::pair<Actor, const char*> names[] = {
            {m_me, "me"}, {m_friend, "friend"}, {m_near, "near"}, {m_far, "far"}, {m_dead, "dead"}};
        for (const auto& [named, name] : names)
            if (named == unit) return name;
        return "none";
    }
    // Joins the names in list order with single spaces, for example "me near". The count in the
    // first test relies on that form, and the order is part of what is compared.
    std::string Candidates() const {
        std::string names;
        for (const Actor& unit : m_me->aiBase()->listSearchTarget)
            names += (names.empty() ? "" : " ") + NameOf(unit);
        return names;
    }
    // The script says "yes" only if its conditions pass. The whole of the notes is compared, so a
    // word that an earlier script said and nobody read would turn the answer to false.
    bool Holds(const std::string& conditions) {
        Think(m_me, If(conditions) + Say("yes"));
        return Notes() == "yes";
    }
    // The condition is printed with a failure, since the line number is the same for the whole
    // table.
    void ExpectAnswers(std::initializer_list<std::pair<const char*, bool>> cases) {
        for (const auto& [condition, answer] : cases)
            EXPECT_EQ(Holds(condition), answer) << condition;
    }

    // The order of these declarations is the order in which the units are created, and the tests
    // expect candidates in the same order: me, friend, near, far, dead. A new unit or a changed
    // order alters the expected lists.
    Actor m_me = Ally(Embercub, {0, 0, 0});
    Actor m_friend = Ally(Tideling, {-4, 0, 0});
    Actor m_near = Enemy(Capling, {0, 0, 3});
    Actor m_far = Enemy(Fernling, {0, 0, 9});
    Actor m_dead = Enemy(Fernling, {12, 0, 0});
};

// Each row runs twice. The plain condition narrows the candidate list to the units that pass, and
// its OperationCount form only compares how many pass with CountOf. The dead unit is missing from
// the narrowed lists and is not counted.
TEST_F(AIComponentTest, EachCriterionFiltersAndCountsTheLivingCandidates) {
    struct Case {
        std::string name, parameters, left;
    };
    // Distance is taken between the edges of the bodies: near stands 3 away, two radii take off
    // about 0.95, and the rest is below 2.1, while friend at 4 stays above it. The unit itself
    // passes even the limit of -10.0. The Float row has no candidates left, because the integer
    // column read as a float gives 0.0, which is not greater than 0.0.
    const Case cases[] = {
        {"ActionState", "State='=96'", "far"},
        {"ConditionDistance", "Distance='#2.1' Operator='?LessThan'", "me near"},
        {"ConditionDistance", "Distance='#-10.0' Operator='?LessThanOrEqual'", "me"},
        {"ConditionExceptMe", "", "friend near far"},
        {"ConditionHasBuff", "AbilityID='=104'", "far"},
        {"ConditionHP", "Ratio='#50.0' Operator='?LessThan'", "me far"},
        {"ConditionPlayable", "Playable='=True'", "friend"},
        {"ConditionTeam", "Team='=0'", "near far"},
        {"ConditionTeam", "Team='=1'", "me friend"},
        {"ConditionTeam", "Team='=7'", "me friend near far"},
        {"ConditionUserFilterTableInteger", "FieldName='#benchTagType' Value='#3' Operator='?Equal'", "friend"},
        {"ConditionUserFilterTableFloat", "FieldName='#benchTagType' Value='#0.0' Operator='?GreatThan'", ""},
        {"ConditionUserFilterTableString", "FieldName='#charIndex' Value='#Capling' Operator='?Equal'", "near"},
    };
    for (const auto& [name, parameters, left] : cases) {
        SCOPED_TRACE(name + " " + parameters);
        Think(m_me, If("AISearchTarget" + name + " " + parameters) + Do("AIDetectTargetByRandom") + Say("passed"));
        EXPECT_EQ(Candidates(), left);
        // With nobody left the condition itself fails, so the actions behind it don't run and
        // nothing is said.
        EXPECT_EQ(Notes(), left.empty() ? "" : "passed");

        // A name list has one space fewer than names: "friend near far" has two, which makes 3.
        // The empty list needs its own case, or it would count as 1.
        const auto count = left.empty() ? 0 : std::ranges::count(left, ' ') + 1;
        Think(m_me, If("AISearchTarget" + name + "OperationCount " + parameters + " Operator2='?Equal' CountOf='#" +
                       std::to_string(count) + "'") +
                        Do("AIDetectTargetByRandom") + Say("passed"));
        // The count form leaves the list unfiltered, so the action behind it sees the whole scene,
        // the dead unit included.
        EXPECT_EQ(Candidates(), "me friend near far dead");
        EXPECT_EQ(Notes(), "passed");
    }
}

// Group A first narrows the list to near and far and then fails, because me is not the local
// player character. Group B passes and filters what A left over. If it started from the full list,
// friend would be among the candidates as well.
TEST_F(AIComponentTest, AFailedGroupLeavesItsNarrowedListToTheNext) {
    Think(m_me, If("AISearchTargetConditionTeam Team='=0' OrGroupName='A'; AIIsPlayerCharacter IsLocal='=True' "
                   "OrGroupName='A'; AISearchTargetConditionExceptMe OrGroupName='B'") +
                    Do("AIDetectTargetByRandom"));
    EXPECT_EQ(Candidates(), "near far");
}

// The search and the count sit in one script under events 1 and 2, so each can be asked before and
// after the area gets its units.
TEST_F(AIComponentTest, OnlyAnAreaThatTheScriptWatchesHasCandidatesInside) {
    const std::string area = "<EventArea Name='Gate' Type='Sphere' Position='0,0,9' Direction='0,0,1' Size='2'/>";
    const std::string search =
        On(1, If("AISearchTargetConditionInsideEventArea AreaName='@Gate'") + Do("AIDetectTargetByRandom"));
    const std::string count =
        On(2, If("AISearchTargetConditionInsideEventAreaOperationCount AreaName='@Gate' CountOf='#1'") +
                  Do("AIDetectTargetByRandom") + Say("one"));
    QZAITriggerSystem& script = Script(m_me, area + search + count);
    script.OnEvent(EventType::OnRecvEvent, {1});
    // The far unit stands at the centre of the area, yet the search finds nobody as long as the
    // script keeps no units under the area's name.
    EXPECT_EQ(Candidates(), "");
    // Both a living and a dead unit are put inside. The count must be 1 and the search must give
    // far alone, which shows that the dead one is left out here too.
    script.dicKeepEventArea["Gate"] = {m_far->uniqueID(), m_dead->uniqueID()};
    script.OnEvent(EventType::OnRecvEvent, {2});
    EXPECT_EQ(Notes(), "one");
    script.OnEvent(EventType::OnRecvEvent, {1});
    EXPECT_EQ(Candidates(), "far");
}

// Rows without a search choose among the whole scene, so the farthest unit is the dead one at 12.
// Rows with a search choose among what it left, so the farthest is then far at 9.
TEST_F(AIComponentTest, DetectActionsChooseTheTarget) {
    const std::string living = "AISearchTargetConditionTeam Team='=7'";
    const std::string halfHp = "AISearchTargetConditionHP Ratio='#50.0' Operator='?Equal'";
    // Friend and near tie at 50%: Operation 0 takes the first of them and Operation 1 the last. A
    // DistType of 2 and an Operation of 2 match no rule of choice and leave the unit without a
    // target. Might counts as a buff of type 1, so far has the highest count of those.
    const std::tuple<std::string, const char*, const char*> cases[] = {
        {"", "AIDetectTargetByDistance DistType='=0'", "me"},
        {"", "AIDetectTargetByDistance DistType='=1'", "dead"},
        {living, "AIDetectTargetByDistance DistType='=1'", "far"},
        {living, "AIDetectTargetByDistance DistType='=2'", "none"},
        {halfHp, "AIDetectTargetByState StateType='=0' Operation='=0'", "friend"},
        {halfHp, "AIDetectTargetByState StateType='=0' Operation='=1'", "near"},
        {living, "AIDetectTargetByState StateType='=2' Operation='=1'", "near"},
        {living, "AIDetectTargetByState StateType='=2' Operation='=0'", "me"},
        {halfHp, "AIDetectTargetByState StateType='=9' Operation='=1'", "friend"},
        {living, "AIDetectTargetByState StateType='=1' Operation='=2'", "none"},
        {living, "AIDetectTargetByBuffCount BuffType='=1' Operation='=1'", "far"},
        {living, "AIDetectTargetByBuffCount BuffType='=2' Operation='=1'", "me"},
        {"", "AIClearDetectTarget", "none"},
    };
    for (const auto& [search, action, chosen] : cases) {
        // A target is set before each row, so that "none" proves the action cleared it and not
        // merely that nothing was chosen.
        m_me->aiBase()->SetTargetActor(m_friend);
        Think(m_me, If(search) + Do(action));
        EXPECT_EQ(NameOf(TargetOf(m_me)), chosen) << action;
    }

    // The ratios are now 0.001 for me, 1 for friend and 0.499 for far, while near has 0 divided by
    // 0. Comparisons with that result are false, so the choice of the highest has to end at friend
    // wherever near stands in the list.
    StatusOf(m_me).hp = 1;
    SetHp(m_friend, 1, 1);
    StatusOf(m_near).maxHp = StatusOf(m_near).hp = 0;
    Think(m_me, Do("AIDetectTargetByState StateType='=0' Operation='=1'"));
    EXPECT_EQ(TargetOf(m_me), m_friend) << "a ratio that is no number never wins";
}

// These conditions look at the unit that runs the script, at its battle and at the units around
// it. The three calls at the top prepare a charged skill, one stage area and a skill use that has
// only just happened.
TEST_F(AIComponentTest, ConditionsAskAboutTheUnitAndThoseAround) {
    m_me->skillBase()->ResetCooltime(SkillType::Normal, 0, 1.0f);
    // The area gets index 4 while the script expects a count of 1, so it is the stored areas that
    // are counted and not the highest index.
    m_me->aiBase()->SetStageEventArea(4, std::make_shared<TriggerEventArea>());
    // Only the Active kind is marked as used. The row for SkillType 2 must fail, as a kind that
    // was never used doesn't pass for one used within 0.01 seconds.
    Rules().UpdateUseSkill(OwnTeam, SkillType::Active);
    // A skill index that doesn't exist, 5 here, fails even when the script asks for a skill that
    // is not charged. Around the unit, within 4.0, Team 1 counts me and friend and so includes the
    // asking unit, Team 0 counts near, and Team 2 counts the three together. For the living count,
    // Team 2 gives 0 instead.
    ExpectAnswers({
        {"AIIsPlayerCharacter IsLocal='=False'", true},
        {"AICheckUnitState StateType='=0' DiffValue='#30.0' Operator='?LessThan'", true},
        {"AICheckUnitState StateType='=1' DiffValue='#290.0' Operator='?Equal'", true},
        {"AICheckUnitState StateType='=5' DiffValue='#1.0' Operator='?NotEqual'", false},
        {"AICheckCurrentAction ActionName='#Atk' IsSame='=False'", true},
        {"AICheckExistMixedAction ActionName='#Burn_Loop' IsSame='=True'", false},
        {"AICheckChargeSkill SkillType='=0' Index='#0' EnoughCootime='=True'", true},
        {"AICheckChargeSkill SkillType='=1' Index='#0' EnoughCootime='=False'", true},
        {"AICheckChargeSkill SkillType='=1' Index='#5' EnoughCootime='=False'", false},
        {"AICheckLastUseSkillTime SkillType='=1' Time='#0.01' Operator='?LessThan'", true},
        {"AICheckLastUseSkillTime SkillType='=2' Time='#0.01' Operator='?LessThan'", false},
        {"AICheckStageEventAreaCount AreaCount='=1' Operator='?Equal'", true},
        {"AICheckAlertMode State='=0' Operator='?NotEqual'", false},
        {"AICheckUnitLiveCount Team='=0' Value='#2' Operator='?Equal'", true},
        {"AICheckUnitLiveCount Team='=1' Value='#2' Operator='?Equal'", true},
        {"AICheckUnitLiveCount Team='=2' Value='#0' Operator='?Equal'", true},
        {"AICheckAroundUnitCount Distance='#4.0' Team='=0' Value='#1' Operator='?Equal'", true},
        {"AICheckAroundUnitCount Distance='#4.0' Team='=1' Value='#2' Operator='?Equal'", true},
        {"AICheckAroundUnitCount Distance='#4.0' Team='=2' Value='#3' Operator='?Equal'", true},
    });
}

// Each condition is asked of a disabled living target, a dead one and none at all, because the
// answers without a target differ: the checks for state, attack and movement hold, while those for
// team, hit points and distance fail.
TEST_F(AIComponentTest, ConditionsAskAboutTheTarget) {
    struct Case {
        const char* condition;
        bool ofFar, ofDead, ofNone;
    };
    // Far stands 9 away, and the two radii leave between 8.0 and 8.1, so it is beyond 8.0 but not
    // beyond 8.2. The dead unit stands at 12 and still fails both, so a dead target has no
    // distance that could pass.
    const Case cases[] = {
        {"AIExistTarget Exist='=True'", true, true, false},
        {"AIIsState ObjectType='=1' State='=32' Bool='=False'", false, true, true},
        {"AICanAttack ObjectType='=1' AttackType='=1'", false, true, true},
        {"AICanAttack ObjectType='=1' AttackType='=2'", false, true, true},
        {"AICanMovable ObjectType='=1'", false, true, true},
        {"AICheckTargetTeam Team='=0'", true, true, false},
        {"AICheckTargetTeam Team='=2'", false, false, false},
        {"AICheckTargetUnitState StateType='=0' DiffValue='#50.0' Operator='?LessThan'", true, true, false},
        {"AITargetDistance Distance='#8.0' Operator='?GreatThan'", true, false, false},
        {"AITargetDistance Distance='#8.2' Operator='?GreatThan'", false, false, false},
    };
    m_far->movable = m_far->skillUsable = false;
    // The first element is written out as a pair because the type of the braced list is deduced
    // from it; the others are converted to that type.
    for (const Case& one : cases)
        for (const auto& [target, answer] :
             {std::pair(m_far, one.ofFar), {m_dead, one.ofDead}, {nullptr, one.ofNone}}) {
            m_me->aiBase()->SetTargetActor(target);
            EXPECT_EQ(Holds(one.condition), answer) << one.condition << " of " << NameOf(target);
        }

    // Relies on the loop above having ended with a null target. Hardly any count would miss being
    // below 9, so the false answer comes from the missing target and not from the comparison.
    const ExpectedErrors expected("no target");
    EXPECT_FALSE(Holds("AICheckAroundUnitCount ObjectType='=1' Distance='#4.0' Value='#9' Operator='?LessThan'"));
}

// The stage script declares one variable of each type. A unit's script reads them by name, and in
// the last step sends event 7 back by two actions, each of which must be heard once.
TEST_F(AIComponentTest, TheStageIsAskedForItsVariablesAndToldOfEvents) {
    // Both limits of the random integer are 2, which makes its value certain.
    Host(On(7, Say("told")) + R"(<CustomValue Name="wave" Type="IntegerRandom" Default="2,2"/>
        <CustomValue Name="speed" Type="Float" Default="2"/> <CustomValue Name="open" Type="Boolean" Default="True"/>
        <CustomValue Name="sky" Type="String" Default="rain"/>)");
    // A variable asked for as the wrong type fails although the numbers agree, as with speed, a
    // float of 2. An unknown name fails even under NotEqual, so a script can't take a missing
    // variable for a different one.
    ExpectAnswers({
        {"AIOperatorStageCustomValueInteger KeyName='#wave' Value2='#1' Operator='?GreatThan'", true},
        {"AIOperatorStageCustomValueInteger KeyName='#speed' Value2='#2' Operator='?Equal'", false},
        {"AIOperatorStageCustomValueInteger KeyName='#unknown' Value2='#2' Operator='?NotEqual'", false},
        {"AIOperatorStageCustomValueFloat KeyName='#speed' Value2='#2.5' Operator='?LessThan'", true},
        {"AIOperatorStageCustomValueBool KeyName='#open' Value2='#True' Operator='?Equal'", true},
        {"AIOperatorStageCustomValueString KeyName='#sky' Value2='#rain' Operator='?Equal'", true},
    });
    Think(m_me, Do("AISendEventToStage EventID='#7'; UserSendEventToStage EventID='#7'"));
    EXPECT_EQ(Notes(), "told told");
}

// The variable is declared in the action itself with a start of -1. A result of -1 therefore means
// that nothing was written, as for the skill index 4, which the unit doesn't have.
TEST_F(AIComponentTest, StatsAndColumnsAreCopiedIntoVariables) {
    // Distances from the skill table grow with the size of the unit, so the script must receive
    // the column's value times 1.5.
    m_me->stateBase()->scaleFactor = 1.5f;
    const std::string skill = "AISetSkillTableValueToCustomValue", filter = "AISetUserFilterTableValueToCustomValue";
    // The type of the action has to fit the column: benchTagType gives 1 as an integer but 0.0 as
    // a float. As text, tagTargetTeam gives an empty string, whereas an unknown column gives a
    // value of no type at all, and that too replaces the -1.
    const std::pair<std::string, TriggerValue> cases[] = {
        {"AIModfyCustomValueFloatByState StateType='=2'", 1000.0f},
        {"AIModfyCustomValueFloatByState StateType='=8'", 0.0f},
        {skill + "Float SkillType='=0' Index='#0' FieldName='#chaseDistance'",
         GTableMng::Instance().Key2Item<THCharSkill>(100101)->chaseDistance * 1.5f},
        {skill + "Float SkillType='=0' Index='#4' FieldName='#chaseDistance'", -1},
        {skill + "Integer SkillType='=1' Index='#0' FieldName='#skillAbilityID1'", Might},
        {skill + "Integer SkillType='=1' Index='#0' FieldName='#skillType'", 0},
        {skill + "String SkillType='=1' Index='#0' FieldName='#actionName'", std::string("Skill")},
        {filter + "Integer FieldName='#benchTagType'", 1},
        {filter + "Float FieldName='#benchTagType'", 0.0f},
        {filter + "String FieldName='#charIndex'", std::string("Embercub")},
        {filter + "String FieldName='#tagTargetTeam'", std::string()},
        {filter + "String FieldName='#unknown'", {}},
    };
    for (const auto& [action, value] : cases)
        EXPECT_EQ(Variable("copy", Think(m_me, Do(action + " Value='$copy=-1'"))).value(), value) << action;
}

// The copy replaces "guard" by an empty value. The first trigger then keeps waiting, since the
// wait lasts while the value is below "a", and never says its word. The second trigger answers the
// same event after the copy and finds the comparison true. With "guard" still in place the two
// results would be reversed.
TEST_F(AIComponentTest, AColumnThatIsMissingComparesBelowEveryText) {
    const std::string copy = "AISetUserFilterTableValueToCustomValueString FieldName='#unknown' Value='$role=guard'";
    const std::string isBelow = " Value1='$role' Value2='#a' Operator='?LessThan'";
    QZAITriggerSystem& script = Script(m_me, On(1, Do(copy + "; WaitWhenCustomValueString" + isBelow) + Say("waited")) +
                                                 On(1, If("OperatorCustomValueString" + isBelow) + Say("below")));
    script.OnEvent(EventType::OnRecvEvent, {1});
    EXPECT_EQ(Notes(), "below");
}

TEST_F(AIComponentTest, HpAndShieldsChangeByPercentages) {
    m_me->aiBase()->SetTargetActor(m_near);
    // Relative takes the percentage from the present hit points: 50% of 1000 is 500, which makes
    // 1500, where 50% of the maximum would have made 2000. The second action would take away more
    // than me has, and stops at 10.
    Think(m_me, Do("AIUpdateHPByRatio ObjectType='=1' Relative='=True' Value='#50' Add='=True';"
                   "AIUpdateHPByRatio ObjectType='=0' Value='#200' Add='=False';"
                   "AIUpdateShieldByRatio Value='#50' Add='=True'"));
    EXPECT_FLOAT_EQ(StatusOf(m_near).hp, 1500);
    EXPECT_FLOAT_EQ(StatusOf(m_me).hp, 10);
    EXPECT_FALSE(m_me->ExistMixedAction("Shield_Break")) << "it has no shield to change";

    // A quarter of 200 is 50, so 150 remain.
    StatusOf(m_me).maxShieldPoint = StatusOf(m_me).shieldPoint = 200;
    Think(m_me, Do("AIUpdateShieldByRatio Value='#25' Add='=False'"));
    EXPECT_FLOAT_EQ(StatusOf(m_me).shieldPoint, 150);
}

// The same ability goes to two units with different durations. The negative one has no end, the
// one of 0.2 seconds is over within ten frames, and an ability number that doesn't exist is passed
// over without harm to the others.
TEST_F(AIComponentTest, AnAbilityLastsAsLongAsTheScriptSays) {
    m_me->aiBase()->SetTargetActor(m_friend);
    Think(m_me, Do("AIApplyAbility ObjectType='=0' SkillAbilityID='#2011' Duration='=-1.0';"
                   "AIApplyAbility ObjectType='=1' SkillAbilityID='#2011' Duration='=0.2' ShowEffect='=True';"
                   "AIApplyAbility ObjectType='=1' SkillAbilityID='#-5'"));
    // Has to be checked before the frames run, as it shows that the short ability was there at
    // all.
    EXPECT_TRUE(m_friend->stateBase()->abilityStateBase->IsApplyAbility(MightID));
    Steps(10);
    EXPECT_FALSE(m_friend->stateBase()->abilityStateBase->IsApplyAbility(MightID));
    EXPECT_TRUE(m_me->stateBase()->abilityStateBase->IsApplyAbility(MightID));
}

// Of the five actions only AIDelayByCurrentAction holds the script up. The request to drop the
// target returns at once and takes effect when the unit leaves Greet, so Burn_Loop already plays
// while the target is still set.
TEST_F(AIComponentTest, AScriptWaitsThroughAnActionAndThenDropsTheTarget) {
    m_me->aiBase()->SetTargetActor(m_near);
    QZAITriggerSystem& script =
        Think(m_me, Do("AIChangeAction ActionName='#Greet'; AIClearDetectTargetWhenChangeAction;"
                       "AIPlayMixedAction ActionName='#Burn_Loop'; AIDelayByCurrentAction;"
                       "AIStopMixedAction ActionName='#Burn_Loop'"));
    // The waiting part of the script goes on over later frames, which needs the unit's AI to be
    // running.
    m_me->aiBase()->EnableAI(true);
    Steps(5);
    EXPECT_EQ(m_me->GetCurrentAction(), "Greet");
    EXPECT_TRUE(m_me->ExistMixedAction("Burn_Loop"));
    EXPECT_EQ(TargetOf(m_me), m_near);

    // The end of the script is awaited instead of a fixed number of frames, so the test doesn't
    // depend on the length of Greet.
    EXPECT_TRUE(Within(5, [&] { return !script.hasProcessingAction(); }));
    EXPECT_EQ(m_me->GetCurrentAction(), "Stand");
    EXPECT_FALSE(m_me->ExistMixedAction("Burn_Loop"));
    EXPECT_FALSE(TargetOf(m_me));
}

TEST_F(AIComponentTest, AUnitGoesToTheAreaThatTheStageGaveIt) {
    const auto post = std::make_shared<TriggerEventArea>();
    post->position = {3, 7, -3};
    m_me->aiBase()->SetStageEventArea(2, post);
    // Neither action may move the unit: no area was stored under index 1, and 5 is not a known way
    // to move.
    Think(m_me, Do("AIMoveToStageEventArea AreaIndex='=1'; AIMoveToStageEventArea AreaIndex='=2' MoveType='=5'"));
    EXPECT_EQ(m_me->GetCurrentAction(), "Stand");

    m_me->aiBase()->SetEnabled(true);
    // AIReadyBattleRun comes first and makes the run a RunBattle. The second trigger hears the end
    // of the same movement.
    Script(m_me, On(1, Do("AIReadyBattleRun; AIMoveToStageEventArea AreaIndex='=2' MoveType='=0'")) +
                     Trigger(Event("AIOnMoveStop") + Say("arrived")))
        .OnEvent(EventType::OnRecvEvent, {1});
    EXPECT_EQ(m_me->GetCurrentAction(), "RunBattle");
    EXPECT_TRUE(Within(5, [&] { return m_me->GetCurrentAction() == "Stand"; }));
    // The area lies at a height of 7, but the unit is expected on the ground, so only x and z of
    // the area count.
    EXPECT_LT(Distance(m_me->Owner().Position(), {3, 0, -3}), 0.75f);
    EXPECT_EQ(Notes(), "arrived");
}

// The stage timer is stopped before the effect is created, and the effect must carry the component
// that plays without scaled time.
TEST_F(AIComponentTest, AnEffectPlaysWhileTheStageStandsStillAndOnlyListedOnesAreDestroyed) {
    const std::string shield = " ObjectName='SystemValue.GameObject:Assets/Resources/Effect/Skill/Shield.prefab'";
    Holder<GameTimerTF>().ChangeRootTimeScale(TimerType::Stage, 0.0f, 0.0f);
    QZAITriggerSystem& script = Script(m_me, On(1, Do("AICreateEffect AttachChild='=True' Scale='#2.0'" + shield)) +
                                                 On(2, Do("AIDestroyEffect" + shield)));
    script.OnEvent(EventType::OnRecvEvent, {1});
    const auto effect = m_me->Owner().FindByName("Shield");
    ASSERT_TRUE(effect);
    EXPECT_FLOAT_EQ(effect->LocalScale().x, 2.0f);
    EXPECT_TRUE(effect->GetComponent<UnscaledParticleObject>());

    const auto listed = engine::GameObject::Make("Listed");
    // The key is the name of the prefab without folder and ending. The assignment makes this
    // object the only entry, so the effect made by the first event is not listed and must survive
    // the second.
    script.dicCreateObjectInfo["Shield"] = {listed};
    script.OnEvent(EventType::OnRecvEvent, {2});
    // The destruction is only checked after a frame has passed.
    Steps();
    EXPECT_FALSE(listed);
    EXPECT_TRUE(effect && effect->IsActive());

    // The effect hangs on the unit's body as a child. Once the unit is gone, it may be destroyed
    // or detached, but it must not stay below that body.
    SundriesFunc::DestroyImmediate(engine::Ref<engine::Component>(m_me));
    EXPECT_FALSE(effect && effect->IsDescendantOf(m_me->Owner())) << "the pool's next unit wears it";
}

TEST_F(AIComponentTest, OnlyTheGaugesOfTheNamedGroupAreClosed) {
    for (const Actor& unit : {m_near, m_far})
        unit->CreateBattleUnitGaugeHUD("BattleUnitGaugeHUD");
    // Group 5 gets its unit after the script is loaded and before event 1 is sent. Group 4 is
    // never filled, so closing its gauges must do nothing, not even to far, which belongs to no
    // listed group.
    Host(On(1, Do("CloseUnitGaugeHUD GroupID='#4'; CloseUnitGaugeHUD GroupID='#5';"
                  "GetIntentDeeplink TargetValue='$link=none'")))
        .dicCreateUnitGroupInfo[5]
        .Add(m_near->uniqueID());
    Send(1);
    Steps(30);

    const auto gauges = SundriesFunc::FindUIViews("BattleUnitGaugeHUD").value();
    ASSERT_EQ(gauges.size(), 1u);
    EXPECT_EQ(gauges[0]->As<BattleUnitGaugeHUD>()->attachActor(), m_far);
    EXPECT_EQ(Variable("link").Text(), "none") << "a desktop is never opened by a link";
}

class AIViewTest : public AIComponentTest {
protected:
    // The base constructor has already built the scene when the rule is set, so the guards under
    // test are created afterwards, in the test bodies.
    AIViewTest() { Rules().InitBattleRule(BattleRuleType::Infiltration, 1); }

    // Finds the display by the unit attached to it at this moment. It gives null while there is
    // none, which lets the callers poll it until the display has loaded.
    static engine::Ref<InfiltrationHUD> DisplayOf(const Actor& guard) {
        for (const auto& view :
             SundriesFunc::FindUIViews("InfiltrationHUD").value_or(std::vector<engine::Ref<ViewController>>()))
            if (view->As<InfiltrationHUD>()->attachActor() == guard) return view->As<InfiltrationHUD>();
        return nullptr;
    }
    // Builds an action that writes value to property on the display whose identity property
    // matches the running unit. The first sign of value tells a constant from a variable: "#3" is
    // the number 3, "$gauge=4" a variable that starts at 4.
    static std::string SetGauge(const std::string& action, const std::string& identity, const std::string& value,
                                const std::string& property = "InfiltrationHUD.gaugeMaxValue") {
        return Do(action +
                  " UIViewObject='SystemValue.GameObject:Assets/Resources/UI/InGame/Views/InfiltrationHUD.prefab'"
                  " PropertyName='SystemValue.Property:" +
                  property + "' DiffPropertyName='SystemValue.Property:InfiltrationHUD." + identity + "' Value='" +
                  value + "'");
    }
};

// Two guards have displays of the same kind, and only the one that runs the script may see its own
// change. The second half exchanges the displays to show that the match is made anew on each run.
TEST_F(AIViewTest, AGuardRaisesItsAlertAndSetsItsOwnDisplay) {
    const Actor other = Enemy(Capling, {6, 0, 6}), guard = Enemy(Capling, {-6, 0, 6});
    guard->triggerUnitGroupID = 5;
    Steps();
    for (const Actor& unit : {other, guard})
        Think(unit, Do("AIChangeAlertMode State='=1'"));
    // The event is sent without arguments, so the wanted state is compared with the mode the unit
    // is in. That is 1, and only the second trigger speaks.
    Script(guard, Trigger(Event("AIOnChangeAlertMode State='=2'") + Say("exposed")) +
                      Trigger(Event("AIOnChangeAlertMode State='=1'") +
                              If("AICheckAlertMode State='=0' Operator='?GreatThan'") + Say("wary")))
        .OnEvent(EventType::AIOnChangeAlertMode);
    EXPECT_EQ(Notes(), "wary");
    ASSERT_TRUE(Within(2, [&] { return DisplayOf(guard) && DisplayOf(other); }));
    const auto first = DisplayOf(guard), second = DisplayOf(other);

    // The property is an integer. The first action sets it to 3, and the Float form after it must
    // leave it alone, or the value would be 9.
    Think(guard, SetGauge("AIModifyUIViewPropertyByUnitGruopID", "attachActorTriggerUnitGroupID", "#3") +
                     SetGauge("AIModifyUIViewPropertyFloatByUniqueID", "attachActorUniqueID", "#9"));
    EXPECT_EQ(first->gaugeMaxValue, 3);
    QZAITriggerSystem& script =
        Think(guard, SetGauge("AIModifyUIViewPropertyByUniqueID", "attachActorUniqueID", "$gauge=4"));
    EXPECT_EQ(first->gaugeMaxValue, 4);
    EXPECT_EQ(second->gaugeMaxValue, 0);

    // The pool may hand the displays out anew.
    first->AttachActor(other);
    second->AttachActor(guard);
    // The script and its variable are used again with a new value. Guard now belongs to the second
    // display, so 6 must arrive there and not at the one that took 4 before.
    Variable("gauge", script).Write(6);
    script.OnEvent(EventType::OnRecvEvent, {1});
    EXPECT_NE(first->gaugeMaxValue, 6);
    EXPECT_EQ(second->gaugeMaxValue, 6);
}

TEST_F(AIViewTest, SwitchesAndFractionsReachAnotherComponentOfTheDisplay) {
    // The table has static storage and so stays valid after the test has ended.
    static const engine::ClassTable* const classes[] = {&WarningLamp::Class()};
    engine::Classes::Register(classes);
    const Actor guard = Enemy(Capling, {-6, 0, 6});
    guard->triggerUnitGroupID = 5;
    Steps();
    Think(guard, Do("AIChangeAlertMode State='=1'"));
    ASSERT_TRUE(Within(2, [&] { return static_cast<bool>(DisplayOf(guard)); }));
    // The lamp sits on the same object as the display. The identity is compared on InfiltrationHUD
    // while the value goes to WarningLamp beside it.
    const auto lamp = DisplayOf(guard)->Owner().AddComponent<WarningLamp>();

    const std::string id = "attachActorUniqueID", group = "attachActorTriggerUnitGroupID";
    Think(guard, SetGauge("AIModifyUIViewPropertyBoolByUniqueID", id, "#True", "WarningLamp.isLit") +
                     SetGauge("AIModifyUIViewPropertyFloatByUniqueID", id, "#3", "WarningLamp.glow"));
    EXPECT_EQ(std::pair(lamp->isLit, lamp->glow), std::pair(true, 3.0f));
    // The group forms write other values than the unique ID forms did, so an action without effect
    // would leave true and 3.0 behind and be noticed.
    Think(guard, SetGauge("AIModifyUIViewPropertyBoolByUnitGruopID", group, "#False", "WarningLamp.isLit") +
                     SetGauge("AIModifyUIViewPropertyFloatByUnitGruopID", group, "#0.5", "WarningLamp.glow"));
    EXPECT_EQ(std::pair(lamp->isLit, lamp->glow), std::pair(false, 0.5f));
}

} // namespace
} // namespace game
