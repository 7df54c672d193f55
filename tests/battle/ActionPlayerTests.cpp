/*
 * Drives an action player through time and checks what comes of it, mostly by comparing a text log
 * of signals and action changes with the expected order, otherwise by reading back frames, bone
 * positions, spawned objects, sounds and screen effects. A typical test builds action XML from
 * short helpers, loads it, starts a main or a mixed action and lets time pass in action frames, 30
 * to the second. The step sizes are part of what is tested, since they decide which frames are
 * jumped over and where a change of action falls. Reading the log empties it, so the reads in a
 * test depend on their order.
 */
#include "assets/pools/ObjectPoolMng.h"
#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/motion/RootMotionBase.h"
#include "battle/projectiles/QZProjectile.h"
#include "camera/rig/SimpleCameras.h"
#include "core/sound/SoundMng.h"
#include "engine/base/ByteWriter.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/content/Resources.h"
#include "engine/draw/device/Display.h"
#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "engine/objects/Clock.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/Sound.h"
#include "tests/battle/ActionsFixture.h"

using namespace game;
using engine::GameObject;
using engine::Ref;
using engine::Vector3;

namespace {

/// Notes what the player tells: "+a" for a signal nicknamed a that is entered, "a" inside, "-a" left, ">B" for an
/// action.
class ActionPlayerTest : public ActionsFixture {
protected:
    // Loads the actions and then hooks up the listeners that write m_told, so the log starts with
    // the first action a test sets. A failed ASSERT in here returns from this method only; the
    // test that called it goes on.
    void Load(const std::vector<ActionText>& actions) {
        Step(60);
        ASSERT_TRUE(m_player->LoadAction(File(ActionsXml(actions))));
        m_player->InsertSignalReceiver(
            MBActionBase::OnSignalFunc([this](ActionSignal& signal, double, double, int, bool isFirst) {
                m_told += (isFirst ? "+" : "") + signal.nickName + " ";
                // The lookup comes first because operator[] would add an empty function for an
                // unknown nickname, and calling that throws. What a test stores here runs in the
                // middle of the firing, which is how changes of action from inside a listener are
                // tried.
                if (m_onSignal.contains(signal.nickName)) m_onSignal[signal.nickName]();
            }),
            MBActionBase::Insert::Append);
        m_player->InsertOutRangeSignalReceiver(MBActionBase::OnOutRangeSignalFunc(
            [this](ActionSignal& signal, int) { m_told += "-" + signal.nickName + " "; }));
        m_player->InsertOnChangeActionReceiver(MBActionBase::OnChangeActionFunc(
            [this](bool, int index, int) { m_told += ">" + m_player->GetElementName(index) + " "; }));
    }
    // A signal whose start and end are the same frame. It has no CheckOutRange, so its leaving is
    // not told and no "-" appears for it.
    static std::string Once(const std::string& nick, int frame) {
        return SignalXml("Empty", frame, frame, "Nick='" + nick + "'");
    }
    // CheckOutRange is what makes the player report that a range was left; without it the "-"
    // entry would be missing from the log.
    static std::string Lasting(const std::string& nick, int start, int end) {
        return SignalXml("Empty", start, end, "CheckOutRange='True' Nick='" + nick + "'");
    }
    // A signal that spawns Glow.prefab on frames 0 to 5. keptBy names the actions the object lives
    // with: one name, several split by semicolons as in "A;B", or "AllActions". Extra values are
    // put after the fixed ones.
    static std::string Spawn(const std::string& keptBy, const std::string& values = "") {
        return SignalXml("GameObject", 0, 5, "",
                         "<Value prefabObject='Glow.prefab' Type='Object' Custom='GameObject'/>"
                         "<Value scale='1,1,1' Type='Vector3'/><Value maintenanceAction='" +
                             keptBy + "' Type='String'/>" + values);
    }
    /// Gives the player a body with the bones Arm and Leg, and clips that move both one unit a second.
    void AddModel() {
        // Both tangents of both keys equal the slope, so the curve is a straight line and
        // position.x is x times the seconds played. At frame 6 of "Right" a bone stands at 6 / 30
        // = 0.2.
        const auto clipTo = [](const std::string& x) {
            const std::string curve =
                "field = \"position.x\" keys = [(0, 0, " + x + ", " + x + "), (1, " + x + ", " + x + ", " + x + ")] }";
            return "AnimationClip { m_curves = [{ path = \"Arm\" " + curve + ", { path = \"Leg\" " + curve + "] }";
        };
        Serve({{"Right.anim", clipTo("1")}, {"Left.anim", clipTo("-1")}});
        const Ref<GameObject> model = GameObject::Make("Model", &m_player->Owner());
        GameObject::Make("Arm", model);
        GameObject::Make("Leg", model);
        model->AddComponent<engine::ClipPlayer>();
        m_player->Owner().AddComponent<MBAniBase>();
    }
    float XOf(const char* bone) const { return m_player->Owner().FindByName(bone)->LocalPosition().x; }
    static Ref<GameObject> MakeCamera() {
        engine::RegisterDrawAssets();
        engine::Resources::SetFolders({"sample/content/Resources"});
        engine::Layers::SetName(13, "EffectLayer3");
        const Ref<GameObject> eye = GameObject::Make("Eye");
        // At 90 degrees half the height of the view equals the distance from the eye, as the
        // tangent of 45 degrees is 1. That keeps the positions expected of camera effects to plain
        // sums.
        eye->AddComponent<engine::Camera>()->SetFieldOfView(90);
        eye->AddComponent<GCamera>()->SetActive<GEmptyCamera>()->targetFov = 90 - GCamera::increaseFov();
        return eye;
    }
    /// What was told since the last question, and in these steps.
    std::string Told(std::initializer_list<double> steps) {
        for (const double frames : steps)
            Step(frames);
        return std::exchange(m_told, "");
    }

    Ref<MBActionBase> m_player = MakePlayer();
    std::string m_told;
    // Keyed by the signal's nickname; filled by a test after Load and looked up at the moment of
    // firing.
    std::map<std::string, std::function<void()>> m_onSignal;
};

// The smallest script a projectile signal can name. The class table below publishes speed and
// homing under their names, so that a signal's text can set them.
class TestFlight : public IQZProjectile {
    ENGINE_CLASS(TestFlight, IQZProjectile)
public:
    std::string CheckNextAction(HitableObjects&) override { return {}; }
    bool useAttackDirectionByForward() const override { return true; }

    float speed = 0.0f;
    bool homing = false;
};
CLASS_TABLE(TestFlight, FIELD(speed), FIELD(homing))

/// A copy goes back to its pool and out to another owner within a frame. A shooter that was switched off sees it late.
TEST_F(ActionPlayerTest, WhatAnotherHasFromThePoolIsNotEndedByItsFormerOwner) {
    Serve({{"Arrow.prefab", "object Arrow {}"}});
    const auto source = SundriesFunc::LoadAsset<GameObject>("Assets/Resources/Arrow.prefab");
    // Shoot follows itself, so the player is still in it when the arrow changes hands, however
    // many frames have run.
    ASSERT_TRUE(m_player->LoadAction(File(ActionsXml({{.name = "Shoot", .next = "Shoot"}, {"Rest"}}))));
    for (const bool isAway : {false, true}) {
        m_player->SetAction("Shoot");
        RunFrame();
        const Ref<GameObject> arrow = SundriesFunc::Instantiate(source);
        RunFrame();
        // Ties the arrow to Shoot: once the player leaves that action, the arrow would be ended
        // with it, unless the player notices that it no longer holds this use of the object.
        m_player->AddGameObjectMaintenance(arrow, {.maintenanceIndex = 0, .maintenanceAction = "Shoot"});
        RunFrame();
        // In the second pass the player is switched off while the arrow is given back and taken
        // again, so it runs no update in between and must find out later.
        m_player->Owner().SetActive(!isAway);
        SundriesFunc::DestroyImmediate(arrow);
        // The test means something only if the pool hands out the very same object, hence an
        // ASSERT.
        ASSERT_EQ(SundriesFunc::Instantiate(source), arrow);
        RunFrame();
        m_player->Owner().SetActive(true);
        m_player->SetAction("Rest");
        RunFrame();
        EXPECT_TRUE(arrow->IsActive()) << isAway;
        // Gives the arrow back so that the second pass can draw on the pool again.
        SundriesFunc::DestroyImmediate(arrow);
    }
}

/// Otherwise the next use would lack the actions of its own groups. It may have begun before the file has come.
TEST_F(ActionPlayerTest, AFileThatLoadsIsForTheUseThatAskedForIt) {
    Serve({{"Glow.prefab", "object Glow {}"}, {"Bird.prefab", "object Bird { MBActionBase {} }"}});
    const auto source = SundriesFunc::LoadAsset<GameObject>("Assets/Resources/Bird.prefab");
    // Stand is in the default group Common, Atk in Battle and Sleep in Lobby. The preload belongs
    // to Lobby, so loading for that group has a prefab to wait for.
    const Ref<engine::TextAsset> file =
        File(ActionsXml({{"Stand"}, {.name = "Atk", .group = "Battle"}, {.name = "Sleep", .group = "Lobby"}},
                        "<PreloadData Type='Object' Custom='GameObject' Name='Glow.prefab' UsingGroup='Lobby'/>"),
             "Bird");
    for (const bool isTakenAgain : {false, true}) {
        // Drops what the first pass has preloaded; otherwise the second load might finish at once
        // and never be caught half way.
        Cache().FlushPreloadData();
        const Ref<MBActionBase> player = SundriesFunc::Instantiate(source)->GetComponent<MBActionBase>();
        RunFrame();
        player->AddUsingElement(ActionBase::Groups::Replace, {"Common", "Lobby"});
        const engine::RoutineHandle load =
            engine::AsyncStepExecutor::Start(player->LoadActionAsync(UsingType::Lobby, file, {}, {}));
        // The load must still be under way when the player goes back to its pool, or nothing would
        // be tested.
        ASSERT_TRUE(load.IsRunning());
        SundriesFunc::DestroyImmediate(&player->Owner());
        if (isTakenAgain) ASSERT_EQ(SundriesFunc::Instantiate(source).Get(), &player->Owner());
        EXPECT_TRUE(RunUntil([&] { return !load.IsRunning(); }));
        // The load has run to its end, yet the player does not count as loaded, whether its object
        // still lies in the pool or is already in its second use.
        EXPECT_FALSE(player->isLoaded()) << isTakenAgain;

        // In the first pass the object is taken out only now. The reference made before is still
        // used for it, as the pool hands the same object out again.
        if (!isTakenAgain) SundriesFunc::Instantiate(source);
        player->AddUsingElement(ActionBase::Groups::Replace, {"Common", "Battle"});
        EXPECT_TRUE(player->LoadAction(file));
        // Atk is in Battle alone, so it is there only if this load used the new groups and not the
        // Lobby set of the use before.
        EXPECT_TRUE(player->IsExistAction("Atk"));
        SundriesFunc::DestroyImmediate(&player->Owner());
    }
}

} // namespace

// The range runs from 10 up to but not including 20. A jump across it from 8 to 25 still fires
// once as an entry, and going back from 19 to 10.5 counts as entering anew. Equal frames, 11 and
// 11, count as an entry too. With the fixed check a signal fires once per whole frame: 10.2 to
// 10.7 stays in frame 10 and is silent, 10.7 to 11.1 reaches frame 11 and fires.
TEST(ActionSignalTest, FiresByItsRange) {
    struct Case {
        bool isFixed;
        float previous, current;
        bool fires, isFirst;
    };
    for (const Case& test : std::initializer_list<Case>{{false, 9.5f, 10.2f, true, true},
                                                        {false, 10.2f, 11, true, false},
                                                        {false, 11, 11, true, true},
                                                        {false, 19.8f, 20, false, false},
                                                        {false, 8, 25, true, true},
                                                        {false, 15, 3, false, false},
                                                        {false, 19, 10.5f, true, true},
                                                        {true, 10.2f, 10.7f, false, false},
                                                        {true, 10.7f, 11.1f, true, false},
                                                        {true, 9.6f, 10.4f, true, true}}) {
        ActionSignal signal;
        signal.startFrame = 10;
        signal.endFrame = 20;
        signal.fixedFrameCheck = test.isFixed;
        bool isFirst = false, isInside = false;
        EXPECT_EQ(signal.CheckSignal(test.previous, test.current, isFirst, isInside), test.fires) << test.previous;
        EXPECT_EQ(isFirst, test.isFirst) << test.previous;
    }
}

TEST_F(ActionPlayerTest, SignalsAreEnteredAndLeftInOrder) {
    // The signals stand in the file out of order on purpose: the log shows them by start frame,
    // "all" at 0 before "part" at 4 and "late" at 12.
    Load({{"A", 20, Once("late", 12) + Lasting("part", 4, 8) + Lasting("all", 0, 20), "B", 5},
          {"B", 20, Once("skipped", 2) + Once("entry", 5)}});
    m_player->SetAction("A");
    // The steps end at frames 4.5, 6.5 and 8.5. The first enters both ranges, the second finds
    // both open, and the third is past 8, where "part" ends.
    EXPECT_EQ(Told({4.5, 2, 2}), ">A +all +part all part all -part ");
    // 12.7 frames are run as 10 and 2.7. The first part reaches 18.5 and passes "late" at 12; the
    // second reaches 21.2, beyond the length of 20, so the open range is left before the next
    // action is told.
    EXPECT_EQ(Told({12.7}), "all +late -all >B ");
    // B is entered just below its entry frame 5, and the 1.2 frames left over from A are dropped.
    // Starting a little under 5 lets the signal at 5 still be crossed, while the one at 2 is
    // behind.
    EXPECT_FLOAT_EQ(m_player->GetCurrentFrame(), 4.999f);
    EXPECT_EQ(Told({1, 20}), "+entry ");
    EXPECT_EQ(m_player->GetCurrentAction(), "");
}

TEST_F(ActionPlayerTest, ActionsRepeat) {
    Load({{"Plain", 10, SignalXml("Empty", 0, 2, "Nick='a'"), "Missing"}, {"Self", 20, "", "Self", 10}});
    // The last argument asks for one repeat. Frame 1 plus 9.5 is 10.5, half a frame past the
    // length of 10, and the repeat begins at that half frame instead of 0.
    m_player->SetAction("Plain", 0, 0, 1);
    EXPECT_EQ(Told({1, 9.5}), ">Plain +a >Plain +a ");
    EXPECT_NEAR(m_player->GetCurrentFrame(), 0.5f, 0.001f);
    EXPECT_EQ(Told({10, 1, 1}), "") << "a next action that isn't there ends it";
    EXPECT_EQ(m_player->GetCurrentActionIndex(), -1);

    m_player->SetAction("Self");
    m_player->SetForceLoopMainAction(3, 15);
    // 15.4 is past the loop's end at 15, so the frame goes to the loop's start, exactly 3; the 0.4
    // is not carried over.
    Step(15.4);
    EXPECT_EQ(m_player->GetCurrentFrame(), 3.0f);
    // From 3 the two engine frames lead to 13 and 20.5. That is past the length of 20, so the
    // action follows itself at its entry frame 10, and here the extra half frame is kept.
    Step(17.5);
    EXPECT_NEAR(m_player->GetCurrentFrame(), 10.5f, 0.001f);
}

TEST_F(ActionPlayerTest, ListenersChangeTheAction) {
    Load({{"A", 20, Once("queue", 3) + Once("lost", 3)},
          {"B", 20, Lasting("b", 0, 9) + Once("start", 2) + Lasting("never undone", 2, 9)},
          {"C", 20, Lasting("c", 0, 2) + Lasting("far", 15, 18)}});
    m_onSignal["queue"] = [&] { m_player->SetActionQueue("B"); };
    m_onSignal["start"] = [&] { m_player->SetAction("C"); };
    m_player->SetAction("A");
    // Both signals sit on frame 3, but "lost" is not told: once a listener has queued another
    // action, the rest of the old action's signals are passed over.
    EXPECT_EQ(Told({4}), ">A +queue ");
    EXPECT_EQ(m_player->GetCurrentAction(), "B");
    // The listener of "start" changes the action at once, in the middle of the firing. The open
    // range b is left first. "never undone" begins on the same frame but was not entered yet, so
    // no leaving is told for it.
    EXPECT_EQ(Told({1, 2.5}), ">B +b b +start -b >C ");
    // For the same reason "far" is missing: C has not come to frame 15, and a range that was not
    // entered is not left.
    EXPECT_EQ(Told({1, 2}), "+c -c ");
}

TEST_F(ActionPlayerTest, ASharedListenerMutesOneFiring) {
    std::string many;
    // A large number of signals on one frame, to check that a single step fires them without
    // losing one.
    for (int count = 0; count < 150; ++count)
        many += Once("", 19);
    Load({{"A", 20, Lasting("a", 0, 9) + many}});
    // Mutes the signal for this player from inside its own firing. The shared listener is heard
    // before the player's own ones, so the log stays without the signal.
    const MBActionBase::OnSignalFunc mute(
        [&](ActionSignal& signal, double, double, int, bool) { signal.IsIgnore(signal.currentActionBase, true); });
    m_player->InsertSharedSignalReceiver(mute, MBActionBase::Insert::Append);
    m_player->SetAction("A");
    EXPECT_EQ(Told({1}), ">A ");
    m_player->RemoveSharedSignalReceiver(mute);
    // The entry is "a" and not "+a": the muted firing still counted as the entering, and the mute
    // itself lasted for that one firing.
    EXPECT_EQ(Told({1}), "a ");
    // The frame goes from 2 to 19.5 and crosses 19. Counting the plus signs leaves out the "-a"
    // that is told on the way.
    EXPECT_EQ(std::ranges::count(Told({17.5}), '+'), 150);
}

TEST_F(ActionPlayerTest, ARateKeepsTheFrameThatWasReached) {
    Load({{"A", 100, Once("a", 20)}});
    m_player->SetAction("A");
    Step(12);
    m_player->SetFPS(15, MBActionBase::Spawned::Follow);
    Step(4);
    // Half the usual rate turns 4 frames of time into 2 of the action, counted on from the 12
    // already reached: 14.
    EXPECT_NEAR(m_player->GetCurrentFrame(), 14, 0.001f);
    m_player->SetFPS(0, MBActionBase::Spawned::Follow);
    EXPECT_EQ(Told({10}), ">A ");
    m_player->InitFPS();
    EXPECT_EQ(Told({1}), "+a ");
    // A rate of 0 holds the frame at 14, but the time spent so is made up for when the usual rate
    // returns: 14 + 10 + 1 = 25. The signal at 20 is crossed in that jump.
    EXPECT_NEAR(m_player->GetCurrentFrame(), 25, 0.001f);
}

TEST_F(ActionPlayerTest, MixedActionsPlayBesideTheMainOne) {
    Load({{"In", 5, "", "Loop"},
          {"Loop", 10, Lasting("glow", 0, 10), "Loop"},
          {"Killer", 10, Once("kill", 1)},
          {"Victim", 10, Once("v", 1)}});
    m_player->SetMixedActionQueue({.actionName = "In", .isConditionAction = true});
    // The first step starts the queued action at frame 0. The second brings it to 6, past the
    // length of 5, so Loop takes its place at frame 1 and enters its range.
    EXPECT_EQ(Told({1, 6}), ">In >Loop +glow ");
    EXPECT_FALSE(m_player->ExistMixedAction("In"));
    EXPECT_TRUE(m_player->IsInsideMixedSignalRange("Empty"));

    m_player->StopAllMixedAction(MBActionBase::Listeners::Told, {}, MBActionBase::ConditionActions::RestartPlaying);
    // The bare ">" is the end of the track, told with an index that has no name. What is started
    // again is Loop, the action that was playing, not In, with which the track began.
    EXPECT_EQ(Told({1}), "-glow > >Loop +glow ");
    m_player->Owner().SetActive(false);
    m_player->Owner().SetActive(true);
    // Switching the player off leaves the open range, and switching it on again does not bring the
    // mixed action back.
    EXPECT_EQ(Told({1}), "-glow ");

    // The stopped track's record is another player's before its turn comes.
    const Ref<MBActionBase> other = MakePlayer();
    other->LoadAction(File(""));
    m_onSignal["kill"] = [&] {
        m_player->StopMixedAction("Victim");
        other->SetMixedAction({.actionName = "Loop"});
    };
    m_player->SetMixedAction({.actionName = "Killer"});
    m_player->SetMixedAction({.actionName = "Victim"});
    // Victim is stopped from inside Killer's firing, before its own turn in the same step, so its
    // signal at frame 1 is not told.
    EXPECT_EQ(Told({2}), ">Killer >Victim +kill > ");
}

TEST_F(ActionPlayerTest, AMixedActionThatBeginsAgainLeavesItsOpenRanges) {
    Load({{"Aura", 20, Lasting("glow", 5, 15)}});
    m_player->SetMixedAction({.actionName = "Aura"});
    EXPECT_EQ(Told({8}), ">Aura +glow ");
    m_player->SetMixedAction({.actionName = "Aura"});
    m_player->StopMixedAction("Aura");
    // The second start is at frame 0, before the range at 5, so the "-glow" belongs to the first
    // run. Without it the range entered at frame 8 would stay open for good.
    EXPECT_EQ(Told({1}), ">Aura -glow > ");
}

TEST_F(ActionPlayerTest, MixedActionsHaveTheirOwnRateAndCanBeHandedOn) {
    Load({{"Main", 100}, {"Aura", 100, Once("aura", 12)}});
    m_player->SetAction("Main");
    m_player->SetMixedAction({.actionName = "Aura"});
    Step(8);
    m_player->SetMixedFPS(15);
    // Main and mixed actions are both at 8 when the mixed rate is halved. 7 more frames bring Aura
    // to 11.5, just short of 12, and the next 2 to 12.5; the main action counts all of them: 8 + 7
    // + 2 = 17.
    EXPECT_EQ(Told({7}), ">Main >Aura ");
    EXPECT_EQ(Told({2}), "+aura ");
    EXPECT_NEAR(m_player->GetCurrentFrame(), 17, 0.001f);

    const Ref<MBActionBase> other = MakePlayer();
    // Takes the actions that are already loaded under the name "Cub", the default name of the test
    // files, so the second player knows Aura without a file of its own.
    other->BypassLoad("Cub");
    m_player->CloneMixedAction(*other);
    Step(1);
    EXPECT_TRUE(other->ExistMixedAction("Aura"));
    // The mixed track alone is handed on; the main action of the first player is not.
    EXPECT_EQ(other->GetCurrentAction(), "");
}

TEST_F(ActionPlayerTest, AClipKeepsUpWithItsActionThroughChangesOfRate) {
    AddModel();
    Load({{.name = "A", .length = 30, .clip = "Right"}});
    m_player->SetActionQueue("A");
    Step(1);
    for (const float fps : {15.0f, 60.0f, 30.0f}) {
        m_player->SetFPS(fps, MBActionBase::Spawned::Follow);
        Step(2);
        // The clip moves one unit a second, so x times 30 is its frame. The steps add 1, 4 and 2
        // frames at the three rates, and a clip that kept its old speed would drift from the
        // action.
        EXPECT_NEAR(XOf("Arm") * 30, m_player->GetCurrentFrame(), 0.01f) << fps;
    }
}

TEST_F(ActionPlayerTest, AFrameSetByHandShowsAndFiresAtOnce) {
    AddModel();
    Load({{.name = "A", .length = 30, .signals = Once("a", 10) + Once("b", 20), .clip = "Right"}});
    m_player->SetActionQueue("A");
    Told({1, 3});
    m_player->SetActionFrame(15, MBActionBase::Signals::Fire);
    // The pose is read without a step in between: frame 15 of 30 is half a second, or half a unit.
    EXPECT_NEAR(XOf("Arm"), 0.5f, 0.001f);
    m_player->SetActionFrame(24, MBActionBase::Signals::Skip);
    // Going from 3 to 15 fires the signal at 10. The move to 24 passes 20 as well, but is asked to
    // skip signals.
    EXPECT_EQ(Told({}), "+a ");
    Step(1);
    // A frame set by hand does not shift the clock: it stood at 3, and one more frame makes 4, not
    // 25.
    EXPECT_NEAR(m_player->GetCurrentFrame(), 4, 0.001f) << "the clock decides again";
}

TEST_F(ActionPlayerTest, BonesHaveNamesAndPlacesAndAllClipsGoTogether) {
    AddModel();
    Load({{.name = "A", .length = 30, .signals = Once("a", 10), .clip = "Right"}, {.name = "B", .clip = "Left"}});
    const Ref<MBAniBase> animation = m_player->GetComponent<MBAniBase>();
    for (const auto& [name, index] : {std::pair("Model", 1), {"Arm", 2}, {"Leg", 3}}) {
        EXPECT_EQ(animation->GetBoneIndex(name), index);
        EXPECT_EQ(animation->GetBoneName(index), name);
    }
    // An unknown name gives -1 and an index past the last bone an empty name, so callers have to
    // check for both.
    EXPECT_EQ(animation->GetBoneIndex("Tail"), -1);
    EXPECT_EQ(animation->GetBoneName(4), "");

    // IsIgnore with one argument asks, with two it sets. The copy is made before the original is
    // muted and still sees it.
    const ActionSignal copy = m_player->GetSignal(0, 0)->Clone();
    m_player->GetSignal(0, 0)->IsIgnore(m_player.Get(), true);
    EXPECT_TRUE(copy.IsIgnore(m_player.Get())) << "a copy shares what is muted";

    m_player->SetAction("A");
    Step(1);
    Step(6);
    EXPECT_NEAR(animation->GetCurrentFrame(), 0.2f, 0.001f) << "in seconds";
    animation->RemoveAllAnimation();
    EXPECT_FALSE(animation->ExistAnimation("Right") || animation->ExistAnimation("Left"));
    EXPECT_EQ(animation->GetCurrentFrame(), 0.0f);
}

TEST_F(ActionPlayerTest, AMixedClipMovesOnlyItsBone) {
    AddModel();
    Load({{.name = "Wave", .length = 30, .clip = "Left"}});
    m_player->SetMixedActionQueue({.actionName = "Wave", .boneName = "Arm"});
    Told({1, 6});
    EXPECT_NEAR(XOf("Arm"), -0.2f, 0.001f);
    EXPECT_EQ(XOf("Leg"), 0.0f);
}

TEST_F(ActionPlayerTest, OnlyAnUnscaledPlayerGoesOnWhileTimeStands) {
    AddModel();
    Load({{.name = "A", .length = 30, .signals = Once("a", 5), .clip = "Right"}});
    engine::Clock::SetTimeScale(0);
    m_player->SetUseUnscaledTime(true);
    m_player->SetAction("A");
    // Time stands still at scale 0, yet an unscaled player reaches frame 6 and passes the signal
    // at 5.
    EXPECT_EQ(Told({3, 3}), ">A +a ");
    EXPECT_NEAR(XOf("Arm"), 0.2f, 0.001f);

    m_player->SetUseUnscaledTime(false);
    m_player->SetAction("A");
    EXPECT_EQ(Told({3, 3}), ">A ");
    // Setting the action again puts the bone back at the clip's start, and without time it stays
    // there.
    EXPECT_EQ(XOf("Arm"), 0.0f);
}

/// One action's ranges are left when it is given back; nothing else would undo what the other has done.
TEST_F(ActionPlayerTest, APooledPlayerComesBackWithItsOwnLooks) {
    // The value named in Array holds the number of elements, so one child name follows.
    const std::string hide =
        "<Value objectCount='1' Type='Int'/><Value objectName='Tip' Type='String' Array='objectCount'/>";
    // The curve falls evenly from 1 to 0 over the length of the signal.
    const std::string fade =
        SignalXml("AlphaBlend", 0, 8, "", "<Value alphaCurve='0,1,-1,-1,1,0,-1,-1' Type='AnimationCurve'/>");
    Serve({{"Arrow.xml", ActionsXml({{"Fly", 20, SignalXml("ActiveChildObject", 0, 9, "CheckOutRange='True'", hide)},
                                     {"Hit", 20, SignalXml("ActiveChildObject", 0, 9, "", hide) + fade}})},
           {"Arrow.prefab",
            R"(object Arrow { MBActionBase { actionXml = "Arrow.xml" } MeshRenderer {} object Tip {} })"}});
    const auto arrowFile = SundriesFunc::LoadAsset<GameObject>("Assets/Resources/Arrow.prefab");
    const Ref<GameObject> arrow = SundriesFunc::Instantiate(arrowFile);
    const auto renderer = arrow->GetComponent<engine::MeshRenderer>();
    renderer->SetSharedMaterial(engine::Material::Make("Transparent"));
    for (const char* action : {"Fly", "Hit"}) {
        arrow->GetComponent<MBActionBase>()->SetAction(action);
        // Four frames stay inside the ranges, so the arrow goes back to its pool with the child
        // hidden and, in "Hit", partly faded.
        Told({1, 1, 1, 1});
        EXPECT_FALSE(arrow->Child(0)->IsActiveSelf());
        SundriesFunc::DestroyImmediate(arrow);
        ASSERT_EQ(SundriesFunc::Instantiate(arrowFile), arrow);
        // For "Fly" the open range is left, which shows the child again. "Hit" does not check for
        // leaving, so here the return to the pool itself has to restore it.
        EXPECT_TRUE(arrow->Child(0)->IsActiveSelf()) << action;
        EXPECT_TRUE(arrow->GetComponent<MBActionBase>()->IsExistAction("Fly"));
    }
    EXPECT_EQ(renderer->SharedMaterial()->MainColor().a, 1.0f);
}

TEST_F(ActionPlayerTest, WhatIsMissingCostsNoLogLinesInPlay) {
    AddModel();
    Load({{.name = "A",
           .length = 6,
           .signals = Spawn("A", "<Value parentBone='Tail' Type='String'/>") + SignalXml("Sound", 0, 5),
           .next = "A",
           .clip = "Missing"},
          {.name = "M", .length = 6, .next = "M", .clip = "Left"}});
    // The listener is added after the load, so lines written while loading are not counted.
    int lines = 0;
    const auto token = engine::Log::AddListener(engine::Log::Delivery::AnyThread, [&](const auto&) { ++lines; });
    engine::Log::SetEnabled(true);
    m_player->SetAction("A");
    m_player->SetMixedAction({.actionName = "M", .boneName = "Tail"});
    // 14 frames repeat actions of length 6 twice, so the missing bone, sound and clip are met
    // again on each start and not just once.
    Told({2, 2, 2, 2, 2, 2, 2});
    engine::Log::RemoveListener(token);
    EXPECT_EQ(lines, 0);
}

TEST_F(ActionPlayerTest, SpawnedObjectsLiveWithTheActionsThatKeepThem) {
    Serve({{"Glow.prefab", "object Glow { ParticleSystem { m_loop = true m_rate = 5 } }"}});
    const std::string onParent = "<Value parentBone='parent' Type='String'/><Value offset='0,1,0' Type='Vector3'/>";
    Load({{"A", 10, Spawn("A;B", onParent) + Spawn("AllActions", onParent), "A"},
          {"B"},
          {"C", 500},
          {"M", 500, Spawn("M", onParent)}});
    const GameObject& body = m_player->Owner();
    m_player->SetAction("A");
    Told({1, 1, 9, 1});
    // The frames add up to 12, so A has begun a second time. Objects that the repeated action
    // still keeps are not spawned again; otherwise there would be four.
    ASSERT_EQ(body.ChildCount(), 2u);
    EXPECT_EQ(body.Child(0)->Position(), Vector3(0, 1, 0));
    EXPECT_EQ(body.Child(0)->Layer(), engine::Layers::Find("Effect"));

    m_player->SetFPS(15, MBActionBase::Spawned::Follow);
    Told({1, 1});
    // Follow passes the rate on to what was spawned: 15 of 30 is half speed.
    EXPECT_EQ(body.Child(0)->GetComponent<engine::ParticleSystem>()->Speed(), 0.5f);

    m_player->SetAction("B");
    // B is in the list "A;B" and keeps the first object, C is not and lets it go. The one kept by
    // "AllActions" outlives both changes.
    m_player->SetAction("C");
    // 81 frames are 2.7 seconds, still within the fade; 18 more make 3.3 seconds, and the object
    // is gone.
    Step(81);
    EXPECT_EQ(body.ChildCount(), 2u) << "its particles fade for three seconds";
    Step(18);
    EXPECT_EQ(body.ChildCount(), 1u);

    m_player->SetMixedAction({.actionName = "M"});
    Step(1);
    m_player->SetAction("B");
    // The object of M is bound to the mixed track, so a change of the main action leaves it alone.
    // Stopping the track with DestroyImmediate removes it without a fade.
    EXPECT_EQ(body.ChildCount(), 2u);
    m_player->StopMixedAction("M", MBActionBase::Objects::DestroyImmediate);
    EXPECT_EQ(body.ChildCount(), 1u);
}

TEST_F(ActionPlayerTest, SignalsSwitchChildrenAndDestroyTheirObject) {
    const Ref<GameObject> sword = GameObject::Make("Sword", &m_player->Owner());
    // Array points to n, which is 1, so a single name is read although objectCount says 9.
    const std::string hide = "<Value objectCount='9' Type='Int'/><Value n='1' Type='Int'/><Value objectName='Sword' "
                             "Type='String' Array='n'/>";
    Load({{"A", 20, SignalXml("ActiveChildObject", 1, 4, "CheckOutRange='True'", hide) + SignalXml("Destroy", 9, 9)}});
    m_player->SetAction("A");
    Step(2);
    EXPECT_FALSE(sword->IsActiveSelf());
    Step(3);
    EXPECT_TRUE(sword->IsActiveSelf());
    Step(5);
    // The reference tests false once its object is destroyed; the signal at 9 was crossed on the
    // way from 5 to 10.
    EXPECT_FALSE(m_player);
}

TEST_F(ActionPlayerTest, SoundsTakeTurnsAndEndWithTheirAction) {
    engine::RegisterSoundAssets();
    engine::Sound::Join(*m_engine, engine::SoundOutput::Stepped);
    const std::string sound = *engine::Files::Read("sample/content/Resources/Sound/Reward.ogg");
    Serve({{"One.ogg", sound}, {"Two.ogg", sound}});
    Load({{"A", 20, SignalXml("Sound", 0, 3, "FixedFrameCheck='True'", R"(<Value clipCount="2" Type="Int"/>
        <Value clipName="One.ogg|Two.ogg" Type="Object" Custom="AudioClip" Array="clipCount"/>
        <Value maintenanceAction="A" Type="String"/>)")},
          {"B"}});
    const auto playing = [] {
        // Joins the clip names in the order of the sources; a source whose id is AnyPlay is left
        // out.
        std::string names;
        for (const auto& source : SoundMng::rootHierarchy()->GetComponentsInChildren<engine::AudioSource>())
            if (SoundMng::Instance().GetUniqueID(source) != SoundMng::AnyPlay) names += source->Clip()->Name();
        return names;
    };
    m_player->SetAction("A");
    for (int step = 0; step < 9; ++step) {
        Step(0.4);
        SoundMng::Instance().Update();
    }
    // Nine steps of 0.4 pass the whole frames 0, 1 and 2 inside the range, and the fixed check
    // fires once for each: three sounds that take the two clips in turn.
    EXPECT_EQ(playing(), "OneTwoOne");
    m_player->SetAction("B");
    EXPECT_EQ(playing(), "");
}

TEST_F(ActionPlayerTest, SignalsPutEffectsBeforeTheCamera) {
    const Ref<GameObject> eye = MakeCamera();
    Serve({{"Glow.prefab", "object Glow {}"}});
    Load({{"A", 10,
           SignalXml("LayerEffect_Fade", 0, 10, "CheckOutRange='True'", "<Value layerType='3' Type='Int'/>") +
               SignalXml("GameObjectToLayerEffect", 1, 5, "", R"(<Value offset="0,1,2" Type="Vector3"/>
                   <Value prefabObject="Glow.prefab" Type="Object" Custom="GameObject"/>)"),
           "A"},
          {"B"}});
    m_player->SetAction("A");
    Told({2, 9, 9, 2});
    // 22 frames repeat the action twice. The range is open across each repeat, and still there is
    // one fade in the list, not three.
    EXPECT_EQ(LayerEffectMng::Instance().listEffect().size(), 1u) << "it lasts as long as its action repeats";
    const Ref<GameObject> glow = eye->FindByName("Glow");
    EXPECT_EQ(glow->Layer(), 13);
    // The height is 5 plus the near plane for an offset of 1, as the view opens 90 degrees; the
    // depth is 5 plus the offset of 2.
    EXPECT_NEAR(glow->LocalPosition().y, 5 + eye->GetComponent<engine::Camera>()->NearPlane(), 0.001f);
    EXPECT_EQ(glow->LocalPosition().z, 7.0f);
    m_player->SetAction("B");
    EXPECT_TRUE(LayerEffectMng::Instance().listEffect().empty());
}

TEST_F(ActionPlayerTest, SignalsFadeTheObjectAndCoverThePicture) {
    MakeCamera();
    const Ref<engine::Material> shared = engine::Material::Make("Transparent");
    shared->SetMainColor({1, 0, 0, 1});
    const Ref<engine::MeshRenderer> renderer = m_player->Owner().AddComponent<engine::MeshRenderer>();
    renderer->SetSharedMaterial(shared);
    const std::string onTop = "<Value layerType='3' Type='Int'/>";
    Load({{"A", 20,
           SignalXml("AlphaBlend", 2, 10, "", "<Value alphaCurve='0,1,-1,-1,1,0,-1,-1' Type='AnimationCurve'/>") +
               SignalXml("LayerEffect_Burn", 2, 6, "CheckOutRange='True'", onTop) +
               SignalXml("LayerEffect_Image", 2, 12, "", onTop)}});
    const auto& effects = LayerEffectMng::Instance().listEffect();
    m_player->SetAction("A");
    Step(4);
    // Frame 4 is a quarter of the way from 2 to 10, so the alpha is 1 - 0.25. The red stays, and
    // the material handed in is not changed, as others may use it too.
    EXPECT_NEAR(renderer->SharedMaterial()->MainColor().a, 0.75f, 0.001f);
    EXPECT_EQ(renderer->SharedMaterial()->MainColor().r, 1.0f);
    EXPECT_EQ(shared->MainColor().a, 1.0f);
    ASSERT_EQ(effects.size(), 2u);
    EXPECT_TRUE(effects[0]->As<LEBurnDissolve>());
    // Frame 6.5 is past the burn's end at 6, which closes it; the image runs to 12.
    Step(2.5);
    ASSERT_EQ(effects.size(), 1u);
    EXPECT_TRUE(effects[0]->As<LEImage>());
    Told({3, 3, 1, 1});
    EXPECT_TRUE(effects.empty()) << "the picture ends by its own time";
    m_player->SetAction("A");
    Step(4);
    EXPECT_EQ(effects.size(), 2u) << "and is shown again";
}

TEST_F(ActionPlayerTest, ProjectilesArePooledWithTheirFile) {
    const engine::ClassTable* const flights[] = {&TestFlight::Class()};
    engine::Classes::Register(flights);
    Serve({{"Glow.prefab", "object Glow {}"}, {"Arrow.xml", ActionsXml({{"Fly"}})}});
    const auto shot = [](const std::string& script) {
        return SignalXml("Projectile", 1, 1, "",
                         R"(<Value prefabObject="Glow.prefab" Type="Object" Custom="GameObject"/>
            <Value actionName="Arrow.xml" Type="Object" Custom="TextAsset"/> <Value scriptNameParamCount="3" Type="Int"/>
            <Value scriptNameParam="speed:2.5|homing:True|x:1" Type="String" Array="scriptNameParamCount"/>
            <Value scriptName="Assets/Script/)" +
                             script + R"(.cs" Type="Object" Custom="TextAsset"/>)");
    };
    const ExpectedErrors expected("names MBAniBase, which moves no projectile");
    Load({{"A", 20, shot("TestFlight") + shot("TestFlight") + shot("MBAniBase")}});
    const std::string_view pool = "Cub_Glow_Arrow_TestFlight";
    // Two signals describe the same projectile and share one pool with room for both. The third
    // names a class that is no projectile, so it reports an error and adds nothing.
    EXPECT_EQ(ObjectPoolMng::Instance().GetPoolCapacity(pool), 2);

    const Ref<GameObject> arrow = ObjectPoolMng::Instance().Instantiate(pool);
    EXPECT_TRUE(arrow->GetComponent<MBActionBase>()->IsExistAction("Fly"));
    // Sets the fields from the signal's text. The text also holds "x", which is no field of
    // TestFlight and does not disturb the others.
    m_player->GetSignal(0, 0)->As<ProjectileSignal>()->ApplyScriptValues(
        *arrow->GetComponent<QZProjectile>()->scriptBase);
    EXPECT_EQ(arrow->GetComponent<TestFlight>()->speed, 2.5f);
    EXPECT_TRUE(arrow->GetComponent<TestFlight>()->homing);

    Cache().Flush();
    EXPECT_FALSE(ObjectPoolMng::Instance().IsPoolObject(pool));
}

TEST_F(ActionPlayerTest, ClipsAreLoadedWithTheFileAndCarryTheirObject) {
    engine::ByteWriter track; // half as long as its clip
    for (const int32_t number : {30, 1})
        track.WriteInt32(number);
    track.WriteText("Dash");
    track.WriteInt32(15);
    // Three floats for a frame: the first stays 0, the second 9, and the third grows by 0.1 a
    // frame up to 1.5.
    for (int frame = 1; frame <= 15; ++frame)
        for (const float part : {0.0f, 9.0f, 0.1f * static_cast<float>(frame)})
            track.WriteFloat(part);
    const std::string bytes(track.bytes().begin(), track.bytes().end());
    Serve({{"Motion.bytes", bytes},
           {"Ani/Dash.anim",
            R"(AnimationClip { m_curves = [{ path = "C_C1" field = "position.z" keys = [(0, 0), (1, 3)] }] })"}});

    GameObject& body = m_player->Owner();
    const Ref<GameObject> model = GameObject::Make("Model", &body);
    const Ref<GameObject> root = GameObject::Make("C_C1", model);
    model->AddComponent<engine::ClipPlayer>();
    const Ref<RootMotionBase> motion = body.AddComponent<RootMotionBase>();
    const Ref<MBAniBase> animation = body.AddComponent<MBAniBase>();
    animation->rootPath = "Ani/";
    animation->applyRootmotionOffset = true;
    {
        const ExpectedErrors expected("root-motion file Cut is damaged");
        // The first 30 bytes end before the 15 frames are complete, which must give an error and
        // not a read past the end.
        motion->Load(File(bytes.substr(0, 30), "Cut"));
    }
    EXPECT_FALSE(motion->BypassLoad("Motion.bytes"));
    motion->Load("Motion");
    Run(m_player->LoadActionAsync(
        UsingType::Battle,
        File(ActionsXml({{.name = "A", .length = -1, .signals = Lasting("a", -1, -1), .clip = "Dash"},
                         {.name = "B", .clip = "Missing"}})),
        {}, {}));
    // A length of -1 is taken from the clip: one second is 30 frames. The signal's end of -1
    // becomes 30 likewise.
    EXPECT_EQ(m_player->GetElement("A")->length, 30);
    EXPECT_EQ(m_player->GetSignal(0, 0)->endFrame, 30);

    body.SetLocalEulerAngles({0, 90, 0});
    motion->SetCalcAxis(RootMotionBase::IgnoreAniDistanceAxis::xz);
    m_player->SetActionQueue("A");
    Told({1, 7, 7});
    // The first step starts the queued action, the others bring it to frame 14, where the track
    // holds 1.4 along z. The body is turned by 90 degrees, so this becomes x. The track's 9 along
    // y is not applied with the axes xz.
    EXPECT_NEAR(body.Position().x, 1.4f, 0.001f);
    EXPECT_NEAR(body.Position().y, 0.0f, 0.001f);
    // The clip moves this bone too, but the distance is carried by the body; left on the bone it
    // would count twice.
    EXPECT_EQ(root->LocalPosition().z, 0.0f);
    Step(4);
    EXPECT_NEAR(body.Position().x, 1.4f, 0.001f) << "past the track's end it stays";

    // Switching off waits for the cross-fade that begins with it.
    motion->SetCalcAxis(RootMotionBase::IgnoreAniDistanceAxis::none);
    animation->ChangeAnimation("Dash", 0, 6);
    // The cross-fade lasts 6 frames: after 5 the old axes still hold, after 7 the new ones do.
    Step(5);
    EXPECT_EQ(motion->calcAxis(), RootMotionBase::IgnoreAniDistanceAxis::xz);
    Step(2);
    EXPECT_EQ(motion->calcAxis(), RootMotionBase::IgnoreAniDistanceAxis::none);

    motion->Free();
    // Freeing the component leaves the track in the shared store, from which a flush removes it.
    EXPECT_TRUE(RootMotionMng::Instance().ExistRootMotion("Motion"));
    RootMotionMng::Instance().Flush();
    EXPECT_FALSE(RootMotionMng::Instance().ExistRootMotion("Motion"));
}
