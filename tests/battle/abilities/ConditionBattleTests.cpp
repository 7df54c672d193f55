// Condition skills the whole way: made from their rows, set off by real hits, delivered by their own action file.
#include "battle/projectiles/QZProjectile.h"
#include "battle/skills/MAConditionSkillBase.h"
#include "battle/skills/MASkillBase.h"
#include "tests/battle/hits/HitsFixture.h"
#include "tests/triggers/components/ComponentCases.h"
#include "triggers/ai/QZAITriggerSystem.h"

namespace game {
namespace {

using Code = TableEnum::ActionCondition;
using Id = TableEnum::AbilityID;
using Skill = TableEnum::SkillType;

// The abilities aren't named here: skillAbilityIndex refers to the condition's own first ability,
// so one action can serve several rows of ConditionSkill. OnSelf, for example, hands out whatever
// skillAbilityID1 of the row that fired it holds. The filter settles who receives it.
std::string DeliversXml(const std::string& kind, const std::string& filter, int endFrame) {
    return SignalXml(kind, 2, endFrame, "SharedSignal='AbilityCommon'", R"(
        <Value radius="0.5" Type="Float"/>
        <SharedValue applyTargetFilter=")" + filter + R"(" Type="StringToInt" Custom="MBHitableObject.HitTargetFilter"/>
        <SharedValue valueProb="1" Type="Float"/>
        <SharedValue abilityCount="1" Type="Int"/>
        <SharedValue skillAbilityIndex="ConditionReferenceAbilityID1" Type="StringToInt"
                     Custom="MASkillBase.SkillAbilityIndex" Array="abilityCount"/>)");
}

// The dart goes for conditionTarget, the actor that met the condition, and not for the one the
// skill was aimed at. Its own action file starts with Fly, which both moves it and delivers the
// ability.
const std::string ThrowsDartXml = SignalXml("Projectile", 2, 3, "FixedFrameCheck='True'", R"(
    <Value prefabObject="Dart.prefab" Type="Object" Custom="GameObject"/>
    <Value actionName="DartFlight.xml" Type="Object" Custom="TextAsset"/>
    <Value scriptName="Assets/Script/QZProjectileTargetHomingToTime.cs" Type="Object" Custom="TextAsset"/>
    <Value scriptNameParamCount="1" Type="Int"/>
    <Value scriptNameParam="hitTime:0.5" Type="String" Array="scriptNameParamCount"/>
    <Value TargetType="conditionTarget" Type="StringToInt" Custom="TableEnum.ProjectileTargetType"/>
    <Value defaultAction="Fly" Type="String"/>)");

const std::string MovesXml = SignalXml("ProjectileState", 0, 90, "", R"(
    <Value stateCount="1" Type="Int"/>
    <Value state="UpdateMovementLogic" Type="StringToInt" Custom="QZProjectile.ProjectileState" Array="stateCount"/>)");

// Builds whole rows in place of hand-made conditions, so a test passes through table, action file
// and hit alike. The values of Gift run on from 880001 in the order of the rows below, so a new
// one has to keep name and row in step.
class ConditionBattle : public HitsFixture {
protected:
    // Each is the key of a condition skill, and of the item or the Active skill that brings it.
    enum Gift { Grudge = 880001, SecondWind, Darts, Relay, HeadStart };

    // The served files come first, then the tables that name them. Items and Active skills are
    // written last and carry the key of their condition skill.
    ConditionBattle() {
        Serve({{"Dart.prefab", "object Dart {}"},
               {"DartFlight.xml", ActionsXml({{"Fly", 90, MovesXml + DeliversXml("AbilityTarget", "Enemy", 90)},
                                              {"Destroy", 5, SignalXml("Destroy", 1, 5)}})},
               {"Gifts.xml", ActionsXml({{"OnSelf", 6, DeliversXml("AbilityRangeCircle", "Myself", 4)},
                                         {"Rise", 6, DeliversXml("AbilityRangeCircle", "Myself", 4)},
                                         {"Throw", 6, ThrowsDartXml}})}});
        UseTable("AbilityList",
                 "Key,abilityGroupId,iconName,buffType,mixedAction,abnormalStackMax,ParamValue,ImmuneType\n"
                 "int,int,string,Enum_BuffType,string,int,string,Enum_ImmuneType",
                 "104,0,,1,,5,,0\n113,0,,1,,1,,0\n207,0,,2,,5,,0");
        // The fraction in each row is what the tests count in: 0.5 turns an attack of 100 into
        // 150, the 0.25 of the second row revives with 250 of 1000 hp, and the 0.25 of the third
        // takes an attack of 100 down to 75.
        AddRows("SkillAbility", "880001,104,1,60,0,0.5,0,0,0\n"
                                "880002,113,1,1,0,0.25,0,0,0\n"
                                "880003,207,1,60,0,0.25,0,0,0");
        // Here actorName holds the path of the action file and actionName the action to play from
        // it. A rate of 10000 lets each roll pass, so no test depends on luck. The column
        // applycount is the number of uses: 2 for Grudge and 1 for SecondWind and Relay, which
        // tests run out of or could, against 999 for the others.
        UseTable(
            "ConditionSkill",
            "Key,applyCheckType,checkRange,checkSection,conditionId1,formula,conditionId2,subCondition,rate,coolTIme,"
            "actorName,skillDamge,skillAbilityID1,skillAbilityID2,skillAbilityID3,actionName,applycount,desc,"
            "conditionSkillType\n"
            "int,Enum_applyCheckType,Enum_checkRange,Enum_checkSection,Enum_ActionCondition,Enum_Formula,"
            "Enum_ActionCondition,Enum_subCondition,int,float,string,int,int,int,int,string,int,string,"
            "Enum_conditionSkillType",
            "880001,4,0,0,1021,1,0,0,10000,0,Assets/Resources/Gifts.xml,0,880001,0,0,OnSelf,2,,3\n"
            "880002,4,0,0,1004,1,0,0,10000,0,Assets/Resources/Gifts.xml,0,880002,0,0,Rise,1,,3\n"
            "880003,0,1,0,1006,1,0,0,10000,0,Assets/Resources/Gifts.xml,0,880003,0,0,Throw,999,,1\n"
            "880004,4,0,0,1023,1,0,0,10000,0,Assets/Resources/Gifts.xml,0,880001,0,0,OnSelf,1,,1\n"
            "880005,4,0,0,1022,1,0,0,10000,0,Assets/Resources/Gifts.xml,0,880001,0,0,OnSelf,999,,3");
        // The number is written twice in a row, as the key of the item and as the condition skill
        // it brings, which is why the two can share one enum.
        for (const Gift item : {Grudge, SecondWind, HeadStart})
            AddRows("ItemList", engine::Format("{0},400,1,0,0,0,,,,0,0,0,0,0,0,0,{0},0,0", int{item}));
        for (const Gift skill : {Darts, Relay})
            AddRows("CharSkill", engine::Format("{0},0,0,1,1,12,1,7,Skill,0,0,0,0,,{0},0,0,0,,,", int{skill}),
                    "skillGroupID");
    }

    /// In the place of the sample's.
    void UseTable(const std::string& table, const std::string& head, const std::string& rows) {
        // The head has to be written first, as this replaces the file, and the rows are then added
        // to it.
        m_folder.Write("Content/Table/" + table + ".csv", head);
        AddRows(table, rows);
    }

    // An item of 0 means none, so a hero can carry a condition skill by item, by Active skill, or
    // not at all.
    Actor Hero(std::int32_t item, std::int32_t activeSkill = 100111) {
        const Actor hero =
            QZActor::CreateActor({.charListTableID = Embercub, .skillList = {100101, activeSkill}, .itemID = item},
                                 {.usingType = UsingType::Battle, .defaultTeam = OwnTeam});
        // With its AI on, the hero could use skills of its own accord and spend uses that the test
        // means to count.
        hero->aiBase()->SetEnabled(false);
        return Even(hero);
    }

    /// To the end of the skill and of all that it sets off.
    void Strike(const Actor& striker, Skill type, const Actor& target = {}) {
        // The target is set before the command, since the skill is to be turned on it. The counter
        // is filled to a share of 1, so that the same skill can be struck again at once.
        striker->aiBase()->SetTargetActor(target);
        striker->skillBase()->ResetCooltime(type, 0, 1.0f);
        striker->CmdUseSkill(type, 0, QZActor::LookTarget::Yes);
        Steps(90);
    }
};

// Grudge has two uses worth 0.5 each, so the attack goes from 100 to 150 and 200, and a third hit
// adds nothing. Going through it twice shows that a reused body starts with both uses again.
TEST_F(ConditionBattle, AnItemAnswersHitsUntilItIsUsedUpAndAfreshInEachBody) {
    const Actor foe = Fighter(OtherTeam, {0, 0, 1});
    for (int use = 1; use <= 2; ++use) { // the second body comes from the pool
        const Actor hero = Hero(Grudge);
        // The row names Gifts.xml as its action file. DartFlight.xml is loaded by the same tables
        // but belongs to no condition of this hero.
        EXPECT_TRUE(hero->CheckApplySignalConditionByCheckType("Gifts.xml"));
        EXPECT_FALSE(hero->CheckApplySignalConditionByCheckType("DartFlight.xml"));
        for (const float attack : {150.0f, 200.0f, 200.0f}) {
            Strike(foe, Skill::Normal, hero);
            EXPECT_EQ(StatusOf(hero).attack, attack);
        }
        // All three blows took their 35, which leaves 895. So the third one did land, and the
        // attack stayed at 200 for want of uses.
        EXPECT_EQ(HP(hero), 1000 - 3 * 35);
        EXPECT_FALSE(hero->skillBase()->conditionSkillBase()->ExistCondition(Code::hitDamage));
        // The body has to be given up before the next round, or that round would get a new one and
        // prove nothing about reuse.
        hero->CmdDie("Die", {.immediate = true, .unconditional = true});
        Steps(2);
    }
}

TEST_F(ConditionBattle, AnItemGoesOnWithTheUsesThatItHasLeftInAnotherBody) {
    const Actor foe = Fighter(OtherTeam, {0, 0, 1});
    const Actor hero = Hero(Grudge);
    Strike(foe, Skill::Normal, hero);
    const Actor body = hero->ChangeBody(Tideling, {.curUsingType = UsingType::Battle});
    // One use and its 0.5 come along from the first body. The next hit spends the last use, 1 +
    // 0.5 + 0.5 = 2, and the one after finds none left. A ratio is compared because it doesn't
    // depend on the base attack of the new body.
    for (const float attack : {2.0f, 2.0f}) {
        Strike(foe, Skill::Normal, body);
        EXPECT_EQ(AbilitiesOf(body).attack.ratio(), attack);
    }
}

TEST_F(ConditionBattle, ScriptsSetOffTheSkillsOfTheStartWhileThoseAreOn) {
    const ComponentCases stage;
    const Actor hero = Hero(HeadStart);
    // The code for the start of the game is refused by an actor without this flag.
    hero->isStartActor = true;
    // Gives the actions 30 frames to take effect before it reads the attack. The gains add up over
    // the calls, so each expected value builds on the one before.
    const auto attackAfter = [&](const std::vector<std::string>& actions) {
        stage.Start(actions);
        Steps(30);
        return StatusOf(hero).attack;
    };
    // Condition skills are on already, which a script may not know.
    EXPECT_EQ(attackAfter({"OnOffConditionSkill OnOff='=True'", "OnOffConditionSkill OnOff='=False'",
                           "ConditionSkillGameStart"}),
              100.0f);
    EXPECT_EQ(attackAfter({"OnOffConditionSkill OnOff='=True'", "ConditionSkillGameStart"}), 150.0f);

    // The same start can come from an AI trigger: the event with number 1 sets it off, and the
    // empty list of actions below merely lets the frames pass.
    hero->aiBase()->LoadAI(stage.TriggerFile(stage.On(1, "<Action Type='AIConditionSkillGameStart'/>"), "AI"));
    hero->aiBase()->triggerSystem()->OnEvent(TriggerEventType::OnRecvEvent, {1});
    EXPECT_EQ(attackAfter({}), 200.0f);
}

TEST_F(ConditionBattle, AnItemRaisesItsFallenBearerOnce) {
    const Actor foe = Fighter(OtherTeam, {0, 0, 1});
    const Actor hero = Hero(SecondWind);
    // Both flags are needed for a body that is still there to be raised after the fatal blow.
    hero->stateBase()->enableRevive = hero->dontDestroyImmediate = true;
    // A blow takes 35, so with 1 hp left a single one is fatal.
    StatusOf(hero).hp = 1;
    Strike(foe, Skill::Normal, hero);
    EXPECT_FALSE(hero->IsDie());
    EXPECT_EQ(HP(hero), 250) << "the signal that goes on for another frame doesn't revive the living";

    Steps(300); // whatever shelters the risen is over
    // The same fall again, but the only use is spent, so this time he stays down.
    StatusOf(hero).hp = 1;
    Strike(foe, Skill::Normal, hero);
    EXPECT_TRUE(hero->IsDie());
}

// The Active skill is aimed at an actor 9 away and strikes the two that stand 2 away. Each of
// those gets a dart worth 0.25, so their attack goes from 100 to 75 and then to 50.
TEST_F(ConditionBattle, ASkillThrowsADartAtEachThatItKnocksDown) {
    const Actor struck[] = {Fighter(OtherTeam, {0, 0, 2}), Fighter(OtherTeam, {-2, 0, 0})};
    const Actor away = Fighter(OtherTeam, {9, 0, 0});
    const Actor hero = Hero(0, Darts);
    for (const float attack : {75.0f, 50.0f}) {
        struck[0]->Owner().SetPosition({0, 0, 2}); // the blow throws them back
        struck[1]->Owner().SetPosition({-2, 0, 0});
        Strike(hero, Skill::Active, away);
        for (const Actor& foe : struck)
            EXPECT_EQ(StatusOf(foe).attack, attack);
        // Leaves time for darts and actions to end before the foes are put back or the list of
        // projectiles is looked at.
        Steps(90);
    }
    // Being the target of the skill isn't enough; without having been knocked down it draws no
    // dart.
    EXPECT_EQ(StatusOf(away).attack, 100);
    EXPECT_TRUE(QZProjectile::listCreatedProjectile().empty());
}

// Three strikes part the cases: the Active skill out of reach, a Normal one that hits, and the
// Active skill again that hits. Only the last may fire, 100 + 50 = 150. Relay has a single use, so
// an early firing would show at the first check.
TEST_F(ConditionBattle, ASkillListensToItsOwnHitsOnly) {
    const Actor foe = Fighter(OtherTeam, {0, 0, 9});
    const Actor hero = Hero(0, Relay);
    Strike(hero, Skill::Active, foe);
    Put(foe, {0, 0, 1});
    Strike(hero, Skill::Normal, foe);
    EXPECT_EQ(StatusOf(hero).attack, 100) << "the skill has missed, and the hit was a normal one";
    Strike(hero, Skill::Active, foe);
    EXPECT_EQ(StatusOf(hero).attack, 150);
}

} // namespace
} // namespace game
