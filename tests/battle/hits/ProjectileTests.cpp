/*
 * Fires projectiles from small XML action files and checks where each flight ends, how long it
 * takes and what damage it does. The fixture serves the prefabs and action files. Load builds a
 * one-signal gun and keeps its signal, Fire creates a shot straight from that signal without
 * playing the gun's action, and Follow steps the battle until the shot is out of play. Load must
 * therefore come before Fire, and a later Load changes what Fire shoots. The later tests cover
 * pooling, camera effects, chains, lost owners, seeded choices and parent conditions.
 */
#include "battle/projectiles/HomingMovers.h"
#include "battle/projectiles/RopeMovers.h"
#include "battle/projectiles/StraightMovers.h"
#include "camera/rig/GCamera.h"
#include "camera/rig/SimpleCameras.h"
#include "engine/draw/scene/ImageEffects.h"
#include "tests/battle/hits/HitsFixture.h"
#include "tests/effects/TemplateText.h"

using namespace game;
using engine::Ref;
using engine::Vector3;

namespace {

// Stands in both the shot's signal and the hit signals. With the fixture's attack of 100 and no
// defence, a hit costs 100 HP.
const std::string Damage = "<SharedValue damageProb='1' Type='Float'/>";

/// Parameters are "name:value", joined by "|".
std::string ShotXml(const std::string& file, const std::string& mover, const std::string& parameters) {
    // Rope movers get the prefab that holds a LineRopeEffect, so "LineRopeChain" takes Rope.prefab
    // and "Linear" takes Ball.prefab.
    const std::string prefab = mover.find("Rope") == std::string::npos ? "Ball" : "Rope";
    // The parameter count is the number of colons: "speed:3|lifeTime:1" gives 2 and an empty
    // string gives 0. A value must not contain a colon itself, or the count would be too high.
    return SignalXml(
        "Projectile", 0, 1, "FixedFrameCheck='True' SharedSignal='DamageCommon'",
        "<Value prefabObject='" + prefab + ".prefab' Type='Object' Custom='GameObject'/>" + "<Value actionName='" +
            file + ".xml' Type='Object' Custom='TextAsset'/>" + "<Value scriptName='Assets/Script/QZProjectile" +
            mover + ".cs' Type='Object' Custom='TextAsset'/>" + "<Value scriptNameParamCount='" +
            std::to_string(std::ranges::count(parameters, ':')) + "' Type='Int'/><Value scriptNameParam='" +
            parameters + "' Type='String' Array='scriptNameParamCount'/>" +
            "<Value defaultAction='Fly' Type='String'/><Value overrideDamageInfo='True' Type='Bool'/>" + Damage);
}

// Builds the three actions of a shot: Fly, which lasts far longer than the tests run, and the
// short endings Hit and Destroy. The extra signals go into Fly and Hit.
std::string FlightXml(const std::string& whileFlying, const std::string& onHit = "") {
    const std::string moves = SignalXml("ProjectileState", 0, 900, "", R"(<Value stateCount="2" Type="Int"/>
        <Value state="UpdateMovementLogic|UpdateParentConditionLogic" Type="StringToInt"
               Custom="QZProjectile.ProjectileState" Array="stateCount"/>)");
    // Both endings release the shot only from frame 3, which leaves a test time to read the
    // action's name and the position.
    const std::string ends = SignalXml("Destroy", 3, 5);
    return ActionsXml({{"Fly", 900, moves + whileFlying}, {"Hit", 5, onHit + ends}, {"Destroy", 5, ends}});
}

class ProjectileTest : public HitsFixture {
protected:
    ProjectileTest() {
        const auto hits = [](const std::string& kind) {
            return SignalXml(kind, 0, 900, "SharedSignal='DamageCommon'",
                             "<Value radius='0.1' Type='Float'/>" + Damage);
        };
        // Blank only flies, Sharp also hits, and Rumble shakes and blurs the camera. Shell fires a
        // Sharp shot from its Hit action, and Link fires another Link from its own, which makes a
        // chain. The ball's scale of 3 lets a test tell the prefab's scale from the owner's.
        Serve({{"Ball.prefab", "object Ball { scale (3, 3, 3) }"},
               {"Rope.prefab", "object Rope { object Line { LineRopeEffect {} } }"},
               {"Blank.xml", FlightXml("")},
               {"Sharp.xml", FlightXml(hits("HitRangeCircle"))},
               {"Rumble.xml", FlightXml(SignalXml("CameraEffect_Quake", 0, 900, "CheckOutRange='True'",
                                                  "<Value magnitude='1' Type='Float'/>"
                                                  "<Value peakEndRatio='1' Type='Float'/>") +
                                        SignalXml("CameraEffect_MotionBlur", 0, 900, "CheckOutRange='True'",
                                                  "<Value amount='0.5' Type='Float'/>"))},
               {"Shell.xml", FlightXml("", ShotXml("Sharp", "Linear", "speed:12"))},
               {"Link.xml",
                FlightXml(hits("HitTarget"), ShotXml("Link", "LineRopeChain", "exceptByLastHitObject:True"))}});
        m_owner = Fighter(OwnTeam);
        m_foe = Fighter(OtherTeam, {0, 0, 6});
        m_owner->aiBase()->SetTargetActor(m_foe);
    }

    /// Loads a file with that one signal, which makes its pool.
    ProjectileSignal& Load(const std::string& file, const std::string& mover, const std::string& parameters = "") {
        // Each load makes a new gun and a new asset name, so signals loaded earlier stay usable
        // beside the new one.
        const auto gun = engine::GameObject::Make("Gun")->AddComponent<MBActionBase>();
        gun->LoadAction(engine::TextAsset::Make("Gun" + std::to_string(++m_gunCount),
                                                ActionsXml({{"Atk", 20, ShotXml(file, mover, parameters)}})));
        m_signal = gun->GetSignal(0, 0);
        return *m_signal->As<ProjectileSignal>();
    }
    // Passes the owner's state and abilities as they are at this moment. No parent or previous
    // projectile is given, which the test of the parent conditions relies on.
    Ref<QZProjectile> Fire() const {
        return QZProjectile::CreateProjectile({.ownerActor = m_owner,
                                               .ownerState = StatusOf(m_owner),
                                               .ownerAbilityState = AbilitiesOf(m_owner),
                                               .baseTrans = m_owner->Owner(),
                                               .signal = *m_signal->As<ProjectileSignal>(),
                                               .damageSignal = m_signal->FindSharedSignalStruct<DamageCommonSignal>()});
    }

    struct Flight {
        std::string endsWith; ///< empty for one that was released without an action
        int frames = 0;
        Vector3 end;
    };
    /// Runs until the shot has left its first action, and then until it is back in its pool.
    Flight Follow(const Ref<QZProjectile>& shot) {
        // Keeps an empty action name and the default position if the shot is never seen in an
        // ending action.
        Flight flight;
        // The limit of 300 frames is ten seconds at 30 frames a second, so a shot that never ends
        // fails the test instead of hanging it.
        for (; flight.frames < 300 && IsInPlay(shot) && shot->GetCurrentAction() == "Fly"; ++flight.frames)
            Steps();
        // The position has to be read now, before the ending action releases the shot.
        if (IsInPlay(shot)) flight = {shot->GetCurrentAction(), flight.frames, shot->Owner().Position()};
        // Eight steps outlast the five frames of either ending, so the shot must be gone by then.
        Steps(8);
        EXPECT_FALSE(IsInPlay(shot));
        return flight;
    }

    Actor m_owner;
    Actor m_foe;
    // The signal that Fire shoots, replaced by each Load. It is null until the first one.
    ActionSignal* m_signal = nullptr;
    int m_gunCount = 0;
};

} // namespace

TEST_F(ProjectileTest, EveryMoverFliesItsWay) {
    // Homing shots that keep tracing end at half the target's height, while those that take the
    // position only at creation end at its feet, with y at 0.
    const float middle = m_foe->stateBase()->height / 2;
    const float body = m_foe->stateBase()->unitSize();
    struct Case {
        const char* mover;
        const char* parameters;
        const char* file;
        const char* endsWith;
        float damage = 0.0f;
        Vector3 end = {};
        float within = 0.05f;
        float seconds = 0.0f; // unless a hit ends it
    };
    // Distances allow for the extra step or two before a flight ends. Speed 3 moves 0.1 a frame,
    // so one second gives 3 plus one or two steps, 3.1 to 3.2, written as 3.15 within 0.06. The
    // foe stands 6 ahead, so a radius of 3 finds nobody: the shot then flies to a point 3 ahead,
    // or is not kept in play at all, which an empty ending stands for.
    const Case cases[] = {
        {"Linear", "speed:3|lifeTime:1", "Blank", "Destroy", 0, {0, 0, 3.15f}, 0.06f, 1},
        {"Linear", "speed:3|lifeTime:0", "Blank", "Destroy", 0, {0, 0, 0.1f}},
        {"Linear", "speed:6", "Sharp", "Hit", 100, {0, 0, 6 - body}, 0.2f},
        {"PiercingLinear", "speed:6", "Sharp", "Destroy", 100, {0, 0, 12.3f}, 0.11f, 2},
        {"PiercingRandom", "speed:2|changeAngle:0", "Sharp", "Destroy", 100, {0, 0, 8.1f}, 0.05f, 4},
        {"TargetHomingToRangeBySpeed", "tracePositionOnlyCreateTime:True", "Blank", "Destroy", 0, {0, 0, 6}, 0.001f, 2},
        {"TargetHomingToRangeBySpeed", "beginPower:0", "Blank", "Destroy", 0, {0, middle, 6}, body},
        {"TargetHomingToRangeBySpeed", "speed:0", "Blank", "Destroy"},
        {"TargetHomingToRangeBySpeed", "speed:6", "Sharp", "Hit", 100, {0, middle, 6}, body + 0.2f},
        {"TargetHomingToTime",
         "hitTime:1|tracePositionOnlyCreateTime:True",
         "Blank",
         "Destroy",
         0,
         {0, 0, 6},
         0.001f,
         1},
        {"TargetHomingToTime",
         "hitTime:1|beginPower:30|forceChangeTargetByOwner:True",
         "Blank",
         "Destroy",
         0,
         {0, middle, 0},
         body},
        {"RandomTargetHomingToRangeBySpeed", "speed:6", "Sharp", "Hit", 100, {0, middle, 6}, body + 0.2f},
        {"RandomTargetHomingToRangeBySpeed", "radius:3|angle:0", "Blank", "Destroy", 0, {0, 0, 3}, 0.001f, 1},
        {"RandomTargetHomingToRangeBySpeed", "radius:3|ifEmptyTargetNotCreate:True", "Blank", ""},
        {"LineRope", "lifeTime:1", "Blank", "Destroy", 0, {0, 0, 5.9f}, 0.05f, 1},
        {"LineRope", "lifeTime:1", "Sharp", "Hit", 100, {0, 0, 5.9f}},
        {"LineRopeRandomTarget", "lifeTime:1", "Sharp", "Destroy", 100, {0, 0, 5.9f}, 0.05f, 1},
        {"LineRopeRandomTarget", "radius:3", "Sharp", ""},
        {"LineRopeChain", "radius:3", "Sharp", ""}};
    for (const Case& test : cases) {
        SCOPED_TRACE(std::string(test.mover) + " " + test.parameters);
        // Damage adds up over the two uses of a case, so each case starts from full HP.
        StatusOf(m_foe).hp = 1000;
        Load(test.file, test.mover, test.parameters);
        for (int use = 1; use <= 2; ++use) { // the second comes from the pool
            const Flight flight = Follow(Fire());
            EXPECT_EQ(flight.endsWith, test.endsWith);
            // A damage of 100 must leave 900 and then 800. This also shows that a piercing shot
            // hurts the foe once per flight, not once per frame.
            EXPECT_EQ(HP(m_foe), 1000 - static_cast<float>(use) * test.damage);
            EXPECT_LE(Distance(flight.end, test.end), test.within) << flight.end.y << " " << flight.end.z;
            // A case of 2 seconds expects 62.5 frames within 1, so 62 or 63 pass.
            if (test.seconds > 0.0f) EXPECT_NEAR(flight.frames, test.seconds * 30 + 2.5f, 1);
        }
    }
    EXPECT_TRUE(QZProjectile::listCreatedProjectile().empty());
}

TEST_F(ProjectileTest, IsPlacedByItsOwnerAndHitsWithTheStatsOfItsFiring) {
    ProjectileSignal& signal = Load("Sharp", "Linear", "speed:6");
    // The owner's scale of 2 turns the offset into 2 to the right and 6 ahead. Facing along x,
    // ahead is +x and right is -z, which gives {6, 0, -2}. The ball's scale of 3 doubles to 6 in
    // the same way.
    signal.offset = {1, 0, 3};
    m_owner->stateBase()->scaleFactor = 2;
    m_owner->Owner().SetForward(Vector3::Right());
    const Ref<QZProjectile> shot = Fire();
    EXPECT_LT(Distance(shot->Owner().Position(), m_owner->Owner().Position() + Vector3{6, 0, -2}), 0.001f);
    EXPECT_EQ(shot->Owner().LocalScale(), Vector3::One() * 6);
    EXPECT_EQ(shot->Owner().Forward(), Vector3::Forward()) << "without a direction it flies along the world's";

    // The shot keeps the attack of 100 it was fired with, so the foe drops to 900 and not to 500.
    StatusOf(m_owner).attack = 500;
    // The shot starts at z -2 on x 6 and flies along +z, so this puts the foe in its path.
    Put(m_foe, {6, 0, 1});
    EXPECT_EQ(Follow(shot).endsWith, "Hit");
    EXPECT_EQ(HP(m_foe), 900);
}

TEST_F(ProjectileTest, AShotFromThePoolKeepsNothingOfItsLastUse) {
    ProjectileSignal& signal = Load("Sharp", "PiercingLinear", "speed:12");
    const Ref<QZProjectile> first = Fire();
    // At 0.4 a frame the shot covers about 10 units, so it has already passed and hit the foe at 6
    // when it is flushed.
    Steps(25);
    QZProjectile::Flush(true);
    Steps();
    ASSERT_FALSE(IsInPlay(first));

    signal.scriptNameParam = {"lifeTime:7"};
    // The changed parameters take effect only once the script values are prepared again.
    signal.PrepareScriptValues(QZProjectilePiercingLinear::Class());
    ASSERT_EQ(Fire(), first);
    // The new parameters name no speed, so the default of 1 must replace the 12 of the last
    // flight.
    EXPECT_EQ(first->GetComponent<QZProjectilePiercingLinear>()->speed, 1);
    // Seven seconds at speed 1 just reach past the foe at 6. The second 100 HP are lost only if
    // the shot has forgotten whom it hit before.
    Follow(first);
    EXPECT_EQ(HP(m_foe), 800);
}

TEST_F(ProjectileTest, TheQuakeAndTheBlurOfAFlightEndWithIt) {
    engine::GameObject& rig = GCamera::main()->SetActive<GStaticCamera>()->Owner();
    const Ref<engine::MotionBlur> blur = rig.AddComponent<engine::MotionBlur>();
    blur->SetEnabled(false);
    Steps(2);
    const Vector3 rest = rig.Position();
    Load("Rumble", "Linear");
    const Ref<QZProjectile> shot = Fire();
    Steps(4);
    EXPECT_NE(rig.Position(), rest);
    EXPECT_TRUE(blur->IsEnabled());
    // Leaving Fly cuts off the quake and the blur, which would otherwise run for the whole 900
    // frames.
    shot->RequestAction("Destroy");
    Steps(8);
    EXPECT_EQ(rig.Position(), rest);
    EXPECT_FALSE(blur->IsEnabled());

    InstantiateText("object Scene { QZCutscene { skipType = Never } MBActionBase {} }");
    Steps(2);
    Fire();
    Steps(4);
    EXPECT_EQ(rig.Position(), rest) << "a fight behind a cutscene leaves the picture alone";
    EXPECT_FALSE(blur->IsEnabled());
}

TEST_F(ProjectileTest, AChainVisitsEachEnemyOnce) {
    const Actor others[] = {Fighter(OtherTeam, {4, 0, 6}), Fighter(OtherTeam, {-4, 0, 9})};
    // The first shot is a plain rope to the owner's target. Its Hit action then fires the chain
    // mover, which looks for the next enemy without the one just hit.
    Load("Link", "LineRope");
    Fire();
    Steps(40);
    for (const Actor& foe : {m_foe, others[0], others[1]})
        EXPECT_EQ(HP(foe), 900);
    EXPECT_EQ(HP(m_owner), 1000);
    // An empty list shows that the chain stops by itself once no enemy is left to visit.
    EXPECT_TRUE(QZProjectile::listCreatedProjectile().empty());
}

TEST_F(ProjectileTest, AShellStillBurstsWhenItsOwnerHasGone) {
    Load("Shell", "Linear");
    const Ref<QZProjectile> shell = Fire();
    m_owner->CmdDie("Die", {.immediate = true, .unconditional = true});
    Steps(2);
    ASSERT_FALSE(IsInPlay(m_owner));
    shell->RequestAction("Hit");
    Steps(30);
    EXPECT_FALSE(IsInPlay(shell));
    // The one projectile left is the Sharp shot that the shell fired on bursting. At 0.4 a frame
    // it has had time to pass the foe, yet with its owner gone it does no damage.
    EXPECT_EQ(QZProjectile::listCreatedProjectile().size(), 1u);
    EXPECT_EQ(HP(m_foe), 1000);
}

TEST_F(ProjectileTest, AShotIsNotThatOfTheNextActorInItsOwnersBody) {
    Load("Sharp", "Linear", "speed:12|lifeTime:1");
    const Ref<QZProjectile> shot = Fire();
    m_owner->CmdDie("Die", {.immediate = true, .unconditional = true});
    Steps(2);
    // The new fighter must reuse the dead owner's object, or the test would prove nothing. The
    // shot may not take it for its owner, so it flies past the foe and ends by its lifetime.
    ASSERT_EQ(Fighter(OwnTeam, {9, 0, 0}), m_owner);
    EXPECT_EQ(Follow(shot).endsWith, "Destroy");
    EXPECT_EQ(HP(m_foe), 1000);
}

TEST_F(ProjectileTest, RandomChoicesFollowTheOwnersSeed) {
    const Actor behind = Fighter(OtherTeam, {0, 0, -4});
    const Actor ahead = Fighter(OtherTeam, {3, 0, 4});
    Load("Blank", "RandomTargetHomingToRangeBySpeed", "speed:30");
    const auto targets = [&] {
        std::vector<Actor> chosen;
        // Setting the seed anew on each call makes both runs of eight shots draw the same numbers.
        m_owner->SetRandomSeed(PseudoRandomType::Skill, 11);
        for (int count = 0; count < 8; ++count) {
            const Ref<QZProjectile> shot = Fire();
            Steps(2);
            chosen.push_back(shot->targetActor);
        }
        return chosen;
    };
    const std::vector<Actor> chosen = targets();
    EXPECT_EQ(targets(), chosen);
    EXPECT_GT(std::ranges::count(chosen, ahead), 0);
    EXPECT_GT(std::ranges::count(chosen, m_foe), 0);
    EXPECT_EQ(std::ranges::count(chosen, behind), 0);

    Load("Blank", "PiercingRandom", "directionChangeCycle:0.3|lifeTime:2");
    // Blank has no hit signals, so the end point depends only on the random turns: the same seed
    // must repeat it and another must move it.
    const auto wander = [&](std::int32_t seed) {
        m_owner->SetRandomSeed(PseudoRandomType::Skill, seed);
        return Follow(Fire()).end;
    };
    const Vector3 end = wander(1);
    EXPECT_LT(Distance(wander(1), end), 0.001f);
    EXPECT_GT(Distance(wander(2), end), 0.1f);
}

TEST_F(ProjectileTest, ParentConditionsAndBrokenRopesEndAFlight) {
    ProjectileSignal& signal = Load("Blank", "TargetHomingToTime");
    signal.parentConditionDoAction = "Destroy";
    using enum ParentCondition;
    // Fires a shot with one parent condition, makes the change after its first step, and tells
    // whether the shot has gone into Destroy. Two more steps are few enough that the ending has
    // not yet released it.
    const auto holds = [&](
                           ParentCondition condition, const std::function<void()>& change = [] {}) {
        signal.parentCondition = {None, condition};
        const Ref<QZProjectile> shot = Fire();
        Steps();
        change();
        Steps(2);
        return shot->GetCurrentAction() == "Destroy";
    };
    for (const ParentCondition quiet : {OwnerDie, OwnerTag, OwnerChangeAction, OwnerNotSkillAvailable, TargetDie,
                                        TargetInvalid, PrevProjectileTargetDie, PrevProjectileTargetTag})
        EXPECT_FALSE(holds(quiet)) << static_cast<int>(quiet);
    // These two hold without any change, because Fire gives the shot neither a previous nor a
    // parent projectile.
    EXPECT_TRUE(holds(PrevProjectileTargetInvalid));
    EXPECT_TRUE(holds(ParentProjectileInvalid));
    EXPECT_TRUE(holds(OwnerChangeAction, [&] { m_owner->CmdAction("Hit01"); }));

    // Load replaces the signal that Fire uses, so the homing one is kept and put back. Otherwise
    // holds would set its condition on one signal and fire another.
    const auto homing = m_signal;
    Load("Blank", "LineRope", "lifeTime:9");
    const Ref<QZProjectile> rope = Fire();
    m_signal = homing;
    // The rope has no parent condition and a lifetime of nine seconds, so only the death of the
    // foe at its far end can have ended it here.
    EXPECT_TRUE(holds(TargetDie, [&] { m_foe->stateBase()->HpProcess(nullptr, -5000); }));
    EXPECT_EQ(rope->GetCurrentAction(), "Destroy");
    EXPECT_TRUE(holds(OwnerTag, [&] { m_owner->ChangeUsingType(UsingType::None); }));
}
