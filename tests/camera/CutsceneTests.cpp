/*
 * Plays cutscenes written as text in a running test client and checks what they do to fighters,
 * camera, stage, light and touch, and what is left once they have ended. Small builders turn
 * signals and actions into XML, ServeCutscene offers them with a prefab and a path as assets,
 * Start loads, caches and plays the result, Steps moves time on by frames, and End destroys it.
 * Tests that go through the trigger system set up their script with Host first and then fire its
 * events with Send. The main camera, the stage, the clock and the UI are shared by everything in a
 * test, so many checks compare them with their state before the cutscene. The first group needs no
 * cutscene and tests the path that actors follow.
 */
#include "assets/loader/AssetLoads.h"
#include "battle/abilities/MAAbilityState.h"
#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/looks/MAFaceControl.h"
#include "battle/flow/GameTimerTF.h"
#include "battle/skills/MASkillBase.h"
#include "camera/cutscenes/InvisibleCutsceneProp.h"
#include "camera/cutscenes/QZCutscene.h"
#include "camera/cutscenes/TraceLine.h"
#include "camera/dialogs/DialogUI.h"
#include "camera/input/TouchReceiver.h"
#include "camera/rig/AnimationCameras.h"
#include "camera/rig/GUseSkillFrontAngleCamera.h"
#include "camera/rig/SimpleCameras.h"
#include "effects/environment/CharacterLighting.h"
#include "effects/environment/IntegratedEnvironment.h"
#include "effects/layers/LayerEffects.h"
#include "effects/materials/MaterialChanger.h"
#include "engine/base/ByteWriter.h"
#include "engine/draw/assets/Shader.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/ImageEffects.h"
#include "engine/objects/Clock.h"
#include "screens/battle/SkillCutsceneEffect.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tests/battle/BattleFixture.h"
#include "tests/battle/abilities/AbilityRows.h"
#include "tests/effects/TemplateText.h"
#include "tests/triggers/TriggerFixture.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/motion/Fade.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

namespace {

using engine::Ref;
using engine::Vector3;

// The coordinates are variadic because the commas of a braced vector would split a macro argument.
// The point is evaluated again for each part of the failure text, so pass an expression that can
// be repeated without side effects.
#define EXPECT_AT(point, ...)                                                                                          \
    EXPECT_LT(Distance(point, Vector3{__VA_ARGS__}), 0.02f) << (point).x << " " << (point).y << " " << (point).z

// Builds the binary form of a path in the order the loader reads it: name, closed flag, number of
// waypoints, then six floats for each waypoint. The damaged files below are cut at offsets of this
// layout, so a change of order or width has to be carried over to them.
std::string PathFile(const std::vector<TraceLine::Waypoint>& waypoints, bool isClosed = false) {
    engine::ByteWriter file;
    file.WriteText("TracelineAsset");
    file.WriteBool(isClosed);
    file.WriteInt32(static_cast<std::int32_t>(waypoints.size()));
    // The position comes before the handle, each as x, y, z. Two waypoints therefore add 48 bytes
    // after the count.
    for (const auto& [pos, handle] : waypoints)
        for (const float number : {pos.x, pos.y, pos.z, handle.x, handle.y, handle.z})
            file.WriteFloat(number);
    // Copies by iterators, since the bytes contain zeros that would end a C string early.
    return {file.bytes().begin(), file.bytes().end()};
}

class TraceLineTest : public ClientFixture {
protected:
    // Passes on whether the file was accepted, so that a test can tell a refused path from one
    // that is merely short.
    bool Load(const std::string& bytes) { return m_line->Load(engine::TextAsset::Make("Path", bytes)); }

    Ref<TraceLine> m_line = engine::GameObject::Make("Line")->AddComponent<TraceLine>();
};

// The closed path is a triangle with sides 3, 4 and 5, so its length is 12. A fraction counts
// distance along the whole way and not waypoints: 5/12 is 5 units, 3 on the first side and 2 on
// the second, which gives (3, 0, 2).
TEST_F(TraceLineTest, PiecesShareTheWayByTheirLengths) {
    ASSERT_TRUE(Load(PathFile({{{0, 0, 0}, {}}, {{3, 0, 0}, {}}, {{3, 0, 4}, {}}}, true)));
    EXPECT_NEAR(m_line->length(), 12, 0.001f);
    EXPECT_AT(m_line->GetPointAt(5 / 12.0f), 3, 0, 2);
    // Just below 1 the point has come round the closing side to the start, while exactly 1 gives
    // the last waypoint, (3, 0, 4). The largest float below 1 is used to stay on the near side of
    // that jump.
    EXPECT_AT(m_line->GetPointAt(std::nextafter(1.0f, 0.0f)), 0, 0, 0);
    EXPECT_AT(m_line->GetPointAt(1), 3, 0, 4);
}

// A handle is relative to its waypoint, and its sign depends on the end: it is subtracted where
// the piece leaves and added where it arrives. Leaving with (0, -2, 0) thus puts the control point
// at (0, 2, 0).
TEST_F(TraceLineTest, HandlesBendAPiece) {
    const auto middle = [](Vector3 leaving, Vector3 arriving) {
        return TraceLine::GetPoint({{0, 0, 0}, leaving}, {{4, 0, 0}, arriving}, 0.5f);
    };
    // With one handle the piece is a quadratic curve: half the control point (0, 2, 0) plus a
    // quarter of the end (4, 0, 0) is (1, 1, 0). With both it is cubic: three eighths of (0, 2, 0)
    // and of (4, 2, 0) plus an eighth of the end give (2, 1.5, 0).
    EXPECT_AT(middle({0, -2, 0}, {}), 1, 1, 0);
    EXPECT_AT(middle({}, {0, 2, 0}), 3, 1, 0);
    EXPECT_AT(middle({0, -2, 0}, {0, 2, 0}), 2, 1.5f, 0);
}

// A refused file must not leave the earlier path in place, nor a part of the new one. The whole
// file is loaded before each damaged one, so an empty line afterwards is the work of the failed
// load.
TEST_F(TraceLineTest, ADamagedFileLeavesAnEmptyLine) {
    const std::string whole = PathFile({{{1, 0, 0}, {}}, {{3, 0, 0}, {}}});
    // The cases are a missing last byte, a huge waypoint count with no data behind it, a wrong
    // name and no bytes at all. The count starts at offset 16, after one length byte, 14 letters
    // and the flag. The literal with the length byte 3 is split because B, a and d are hex digits
    // and would be drawn into the escape.
    for (const std::string& damaged : {whole.substr(0, whole.size() - 1), whole.substr(0, 16) + "\xff\xff\xff\x7f",
                                       "\x03"
                                       "Bad" +
                                           whole,
                                       std::string()}) {
        ASSERT_TRUE(Load(whole));
        EXPECT_FALSE(Load(damaged));
        EXPECT_EQ(m_line->length(), 0);
        // A line without waypoints still has to answer with a point, here the origin, instead of
        // reading from an empty list.
        EXPECT_AT(m_line->GetPointAt(0), 0, 0, 0);
    }
}

class CutsceneTest : public BattleFixture, public TriggerScripts {
protected:
    CutsceneTest() {
        Holder<UserInfoTF>().SetUserCustomizeInfo(UserPartsData::FromText("1.71021.72011.73011.74011.75011.0.0"));
    }

    // The name by which trigger scripts ask for the prefab that ServeCutscene offers as
    // Own/Scene.prefab. If one path changes, the other must follow.
    static constexpr const char* OwnCutscene = "SystemValue.GameObject:Assets/Resources/Own/Scene.prefab";

    /// `values` are the record's fields, as elements.
    static std::string Signal(const std::string& kind, int start, int end, const std::string& values,
                              bool checksOutRange = true) {
        // A signal that ends one frame after its start is marked with FixedFrameCheck, so 0 to 1
        // gives True and 0 to 20 gives False. The placeholders are numbered out of order: the
        // values are {4} and stand after {5} in the text.
        return engine::Format("<Signal Name='{0}' StartFrame='{1}' EndFrame='{2}' Order='0' FixedFrameCheck='{3}' "
                              "CheckOutRange='{5}'>{4}</Signal>",
                              kind, start, end, end == start + 1 ? "True" : "False", values,
                              checksOutRange ? "True" : "False");
    }
    // The next action "None" lets the cutscene end after this one. An action that names itself as
    // the next repeats without end, which the tests of the skip question use to keep the cutscene
    // running while they wait.
    static std::string Action(const std::string& name, int length, const std::string& signals = "",
                              const std::string& next = "None") {
        return engine::Format("<Action UsingGroup='Common' Name='{0}' LinkAni='None' NextAction='{1}' Length='{2}' "
                              "BlendFrame='0' NextActionFrame='0'>{3}</Action>",
                              name, next, length, signals);
    }

    /// A cutscene with those children and actions, and a path from the origin to (4, 0, 0).
    void ServeCutscene(const std::string& children, const std::string& actions) {
        // The children are pasted into the root object's text, so they must be complete objects in
        // prefab syntax. The path is served even to cutscenes that don't use it, for any TraceLine
        // that names Own/Path.bytes.
        Serve(
            {{"Own/Scene.prefab",
              R"(object Scene { QZCutscene {} MBActionBase { actionXml = "Own/SceneActions.xml" } )" + children + "}"},
             {"Own/SceneActions.xml", "<?xml version='1.0'?><Actions>" + actions + "</Actions>"},
             {"Own/Path.bytes", PathFile({{{0, 0, 0}, {}}, {{4, 0, 0}, {}}})}});
    }
    // Instantiates without the pool, so a round of a test doesn't get the cutscene object of the
    // round before, with whatever state it had. Nothing has been cached or played yet, which lets
    // a test choose the way of caching.
    static Ref<QZCutscene> Make(const std::string& path = "Own/Scene") {
        const auto loaded = SundriesFunc::LoadAsset<engine::GameObject>(SundriesFunc::GetAssetPath(path, ".prefab"));
        return SundriesFunc::Instantiate(loaded, UsePool::No)->GetComponent<QZCutscene>();
    }
    // Caches before it plays, in the order a caller of the cutscene has to keep. By default it
    // cannot be skipped, so a touch in a test doesn't end it unless the test asks for that.
    static Ref<QZCutscene> Start(CutsceneSkipType skip = CutsceneSkipType::Never, const std::string& action = "Main",
                                 const std::string& path = "Own/Scene") {
        const Ref<QZCutscene> cutscene = Make(path);
        cutscene->Caching();
        cutscene->Play(action, QZCutscene::Start::Immediate, skip);
        return cutscene;
    }
    // Takes any component and destroys the object that owns it at once, so what follows can check
    // the result without a step in between. It serves for the stage as well as for cutscenes.
    static void End(const Ref<engine::Component>& part) { engine::DestroyNow(Ref<engine::GameObject>(&part->Owner())); }

    /// The first stage's quest has no dialog for the moment 107, and one for the moment 1.
    static std::string LoopDialog(int start, int moment) {
        // The loop is ten frames long: LoopDialog(15, 1) covers frames 15 to 25, and an unread
        // dialog turns the action back from the end of that range to its start.
        return Signal(
            "Cutscene_Dialog", start, start + 10,
            engine::Format("<Value dialogValue='{0}' Type='Int'/><Value loopRange='True' Type='Bool'/>", moment));
    }
    // The dialog of a quest is found only once the player has that quest, so this comes before the
    // start of a cutscene that is to show one.
    void TakeTheStagesQuest() { m_server.Deliver("GetQuestList", R"({"quest": {"qInfo": [{"qID": 1501}]}})"); }

    static constexpr const char* Here =
        "<EventArea Name='Here' Type='Sphere' Position='1,0,0' Direction='0,0,1' Size='1'/>";
    // Signals address their actor by this number, which must stand for the same type as the slot
    // in CubSlot. The tests show the link: a signal with this value changes what FindActor returns
    // for FixedUnit1.
    static constexpr const char* Cub = "<Value actorType='20' Type='Int'/>";
    // The slot stands at z = 5, and its path is relative to it: the served way from (0, 0, 0) to
    // (4, 0, 0) leads the actor from (0, 0, 5) to (4, 0, 5). The key "Way" is what a move signal
    // names.
    static constexpr const char* CubSlot = R"(object Cub {
        position (0, 0, 5)
        QZCutsceneActor { actorType = FixedUnit1, fixedUnitCharTableID = 1001 }
        TraceLine { keyName = "Way", traceAsset = "Own/Path.bytes" }
    })";
};

// A slot for a unit that is already fighting borrows it and has to give it back with its place,
// parent, size and action. A slot for a unit that isn't there makes one, which ends with the
// cutscene. The slot's scale of 0.1 is there to show that the borrowed unit gets its own size
// back.
TEST_F(CutsceneTest, SlotsMakeOrBorrowTheirActorsAndEndOrReturnThem) {
    ServeCutscene(R"(
        object A { position (9, 0, 0), scale (0.1, 0.1, 0.1), QZCutsceneActor { actorType = ActiveLocalUnit2 } }
        object B { QZCutsceneActor { actorType = LastBoss } }
        object C { QZCutsceneActor { actorType = FixedUnit3, fixedUnitCharTableID = 1001 } }
        object D { QZCutsceneAvatar { avatarType = FixedUnit3, fixedUnitCharTableID = 9001 } }
        object E { QZCutsceneActor { actorType = FixedUnit9 } })",
                  Action("Main", 30));
    std::vector<Actor> fighters;
    // The slot wants the second unit by last hit time. Fighter 0 has the middle value, 5 between 2
    // and 9, so it is second from either end of that order, while counting by deck place would
    // give fighter 1.
    for (const float lastHitTime : {5.0f, 2.0f, 9.0f}) {
        fighters.push_back(DeckUnit(static_cast<std::int32_t>(fighters.size()), DeckStatus::Active, {1, 0, 2}));
        fighters.back()->lastHitTime = lastHitTime;
    }
    // Taken before the start, because the check after the end is that the unit hangs under the
    // same parent again.
    const Ref<engine::GameObject> home = fighters[0]->Owner().Parent();
    fighters[0]->SetAction("Sad", QZActor::SameAction::Restart);

    const Ref<QZCutscene> cutscene = Start();
    EXPECT_EQ(cutscene->FindActor("ActiveLocalUnit2"), fighters[0]);
    EXPECT_EQ(fighters[0]->usingType(), UsingType::Cutscene);
    EXPECT_AT(fighters[0]->Owner().Position(), 9, 0, 0);
    // Two slots claim FixedUnit3, an actor with 1001 and an avatar with 9001, and the search
    // yields the avatar. FixedUnit9 has no table ID and stays without an actor, which must not
    // stop the other slots from being filled.
    EXPECT_EQ(cutscene->FindActor("FixedUnit3")->charListTableID(), 9001);
    EXPECT_FALSE(cutscene->FindActor("FixedUnit9"));
    const Actor boss = cutscene->FindActor("LastBoss");
    EXPECT_EQ(boss->charListTableID(), Capling);

    // Changes the action while the unit is borrowed. If it were returned with what it does now, it
    // would end on "Happy" and not on the "Sad" from before.
    fighters[0]->SetAction("Happy", QZActor::SameAction::Restart);
    Steps(3);
    End(cutscene);
    EXPECT_FALSE(IsInPlay(boss));
    ASSERT_TRUE(IsInPlay(fighters[0]));
    EXPECT_EQ(fighters[0]->usingType(), UsingType::Battle);
    EXPECT_EQ(fighters[0]->Owner().Parent(), home);
    EXPECT_AT(fighters[0]->Owner().Position(), 1, 0, 2);
    EXPECT_AT(fighters[0]->Owner().LocalScale(), 1, 1, 1);
    EXPECT_EQ(fighters[0]->GetCurrentAction(), "Sad");
}

// Runs one action of 60 frames past five signals and looks in between them: at frame 10 the actor
// is on its way, at 30 it has arrived and carries an object, at 45 it is hidden, and at 65 the
// cutscene is over.
TEST_F(CutsceneTest, SignalsMoveTheCastAndTellTheStage) {
    const std::string cub = Cub;
    ServeCutscene(
        CubSlot,
        Action("Main", 60,
               Signal("CutsceneActor_PlayAction", 0, 1, cub + "<Value actionName='Walk' Type='String'/>") +
                   Signal("CutsceneActor_MoveTraceLine", 0, 20,
                          cub + "<Value traceKeyName='Way' Type='String'/>"
                                "<Value weightCurve='0,0,1,1,1,1,1,1' Type='AnimationCurve'/>") +
                   Signal("Cutscene_SendTriggerEvent", 12, 13, "<Value eventID='7' Type='Int'/>") +
                   Signal("CutsceneActor_GameObject", 25, 26,
                          cub + "<Value prefabObject='Stage/Common/Glow.prefab' Type='Object' Custom='GameObject'/>"
                                "<Value parentBone='PARENT' Type='String'/><Value offset='0,0,1' Type='Vector3'/>"
                                "<Value scale='2,2,2' Type='Vector3'/>") +
                   Signal("CutsceneActor_Active", 40, 41, cub)));
    // The cutscene's signal sends event 7 at frame 12, and this script answers with a note. The
    // script must be in place before the start, or the event would find no listener.
    Host(On(7, "<Action Type='Note' Text='=heard'/>"));
    const Ref<QZCutscene> cutscene = Start();
    const Actor actor = cutscene->FindActor(CutsceneActorType::FixedUnit1)->actorBase();
    EXPECT_EQ(actor->GetCurrentAction(), "Walk");
    Steps(10);
    // The curve is a straight line from 0 to 1, so frame 10 of 20 is half of the 4 units: x = 2.
    // The z of 5 comes from the slot, and the actor faces along the path.
    EXPECT_AT(actor->Owner().Position(), 2, 0, 5);
    EXPECT_AT(actor->Owner().Forward(), 1, 0, 0);

    Steps(20);
    EXPECT_EQ(Notes(), "heard");
    const Ref<engine::GameObject> glow = cutscene->Owner().FindByPath("Glow");
    ASSERT_TRUE(glow);
    // The offset (0, 0, 1) is in the actor's own directions. The actor faces along x after its
    // walk, so one unit forward becomes (1, 0, 0) in the world. The object hangs under the
    // cutscene and not under the actor, where the search has just found it.
    EXPECT_AT(glow->Position() - actor->Owner().Position(), 1, 0, 0);
    EXPECT_AT(glow->LocalScale(), 2, 2, 2);

    Steps(15);
    // Hiding an actor doesn't stop the action: the cutscene plays on until its 60 frames have
    // passed.
    EXPECT_FALSE(actor->Owner().IsActive());
    EXPECT_TRUE(cutscene->IsPlaying());
    Steps(20);
    EXPECT_FALSE(cutscene->IsPlaying());
}

// Two kinds of lifetime are compared. The outline belongs to its signal's range, frames 2 to 10,
// and the overlay to the action it names, although its own signal is a single frame.
TEST_F(CutsceneTest, AnOutlineAndAnOverlayLastOnlyForTheirRangeOrAction) {
    ServeCutscene(CubSlot,
                  Action("Main", 20,
                         Signal("CutsceneActor_ChangeOutlineWidth", 2, 10,
                                std::string(Cub) + "<Value width='0.5' Type='Float'/>") +
                             Signal("GameObjectToUI", 2, 3,
                                    "<Value prefabObject='Effect/UI/Glitter.prefab' Type='Object' Custom='GameObject'/>"
                                    "<Value maintenanceAction='Main' Type='String'/>"),
                         "Second") +
                      Action("Second", 20));
    const Ref<QZCutscene> cutscene = Start();
    const Actor cub = cutscene->FindActor(CutsceneActorType::FixedUnit1)->actorBase();
    const auto width = [&] {
        return cub->materialChangerBase()->GetFloatFromCurrentEffect(MaterialLayer::Outline, "_OutlineWidth");
    };
    const float usual = width();
    Steps(6);
    EXPECT_EQ(width(), 0.5f);
    Steps(7);
    // At frame 13 the outline's range has ended, but "Main" still runs, so the overlay is there.
    // Ten steps later the second action has taken over and the overlay must be gone.
    EXPECT_EQ(width(), usual);
    EXPECT_TRUE(UI::Manager::transformOfCanvas()->FindByPath("Glitter"));
    Steps(10);
    EXPECT_FALSE(UI::Manager::transformOfCanvas()->FindByPath("Glitter"));
}

// Each change is ended in two ways: by its range running out, and by the cutscene being destroyed
// inside the range. The second way gets no signal for the end of the range, so the cutscene itself
// has to undo what is still open.
TEST_F(CutsceneTest, WhatASignalChangesEndsWithItsRangeOrWithASkip) {
    // The stage is replaced by one with an environment before anything is measured. The same is
    // done in the other tests that look at light or camera layers.
    End(&Stage());
    InstantiateText("object Stage { QZStage {} DefaultEnvironment {} LightmapToPrefab {} IntegratedEnvironment {} }");
    const auto bloom = SundriesFunc::AddComponent<engine::Bloom>(GCamera::main()->Owner());
    bloom->SetEnabled(false);

    struct Case {
        std::string kind;
        std::string values;
        std::function<bool()> holds;
    };
    // Each check must be false outside the range and also when no cutscene exists, since it is
    // called after the end. The light's yaw of 90 degrees turns forward (0, 0, 1) into (1, 0, 0).
    const Case cases[] = {
        {"CameraEffect_Bloom", "<Value Intensity='3' Type='Float'/>", [&] { return bloom->IsEnabled(); }},
        {"Cutscene_ChangeCharacterLight", "<Value direction='0,90,0' Type='Vector3'/>",
         [] { return Distance(CharacterViewLight::currentDirection(), {1, 0, 0}) < 0.01f; }},
        {"CutsceneAvatar_FaceControl",
         "<Value faceName='Happy' Type='String'/><Value setIdleOnEnd='True' Type='Bool'/>",
         [] {
             // There may be no cutscene any more when this runs, so the instance is asked for
             // first. A missing avatar counts as a face that isn't held.
             const Actor avatar = QZCutscene::Instance() ? QZCutscene::Instance()->FindActor("LocalAvatar") : nullptr;
             return avatar && avatar->faceControlBase()->GetFaceName() == "Happy";
         }},
    };
    std::string actions;
    // Every case gets an action named after its signal, so one served cutscene is enough and the
    // case chooses what is played.
    for (const Case& one : cases)
        actions += Action(one.kind, 30, Signal(one.kind, 3, 10, one.values));
    ServeCutscene("object Me { QZCutsceneAvatar { avatarType = LocalAvatar } }", actions);

    for (const auto& [kind, values, holds] : cases) {
        for (const bool isSkipped : {false, true}) {
            SCOPED_TRACE(kind + (isSkipped ? ", skipped" : ""));
            const Ref<QZCutscene> cutscene = Start(CutsceneSkipType::Never, kind);
            // Step 1 lies before the range of 3 to 10 and step 6 inside it. Seven more reach 13,
            // after its end. A skipped round stops at 6, and a single step must then be enough to
            // undo the change.
            Steps();
            EXPECT_FALSE(holds());
            Steps(5);
            EXPECT_TRUE(holds());
            if (isSkipped) End(cutscene);
            Steps(isSkipped ? 1 : 7);
            EXPECT_FALSE(holds());
            // The reference is empty after a skip, because the object has been destroyed already.
            if (cutscene) End(cutscene);
        }
    }
}

// The ranges 5 to 15 and 10 to 25 overlap, and the second starts while the first still holds. If
// each gave back what it found at its start, the end of the second would bring back the first's
// yaw of 90 and width of 0.5 for good.
TEST_F(CutsceneTest, LightAndOutlinesAreAsBeforeWhenTwoChangesHaveEnded) {
    End(&Stage());
    InstantiateText("object Stage { QZStage {} DefaultEnvironment {} LightmapToPrefab {} IntegratedEnvironment {} }");
    const auto change = [](int start, int end, int yaw, const char* width) {
        return Signal("Cutscene_ChangeCharacterLight", start, end,
                      engine::Format("<Value direction='0,{0},0' Type='Vector3'/>", yaw)) +
               Signal("CutsceneActor_ChangeOutlineWidth", start, end,
                      engine::Format("{0}<Value width='{1}' Type='Float'/>", Cub, width));
    };
    ServeCutscene(CubSlot, Action("Main", 60, change(5, 15, 90, "0.5") + change(10, 25, 180, "0.9")));
    // Read before the start, since this is the state both changes together have to return to.
    const Vector3 usualLight = CharacterViewLight::currentDirection();
    const Ref<QZCutscene> cutscene = Start();
    const Actor cub = cutscene->FindActor(CutsceneActorType::FixedUnit1)->actorBase();
    const auto width = [&] {
        return cub->materialChangerBase()->GetFloatFromCurrentEffect(MaterialLayer::Outline, "_OutlineWidth");
    };
    const float usualWidth = width();
    Steps(20);
    // At frame 20 the first change has ended and must not have taken the second along: yaw 180
    // gives (0, 0, -1) and the width stays 0.9. At frame 30 both are over.
    EXPECT_AT(CharacterViewLight::currentDirection(), 0, 0, -1);
    EXPECT_EQ(width(), 0.9f);
    Steps(10);
    EXPECT_LT(Distance(CharacterViewLight::currentDirection(), usualLight), 0.01f);
    EXPECT_EQ(width(), usualWidth);
}

/// One is killed in the middle of it, and one fades.
TEST_F(CutsceneTest, WhatItChangesOnABodyIsGoneWithTheRangeOrTheBody) {
    // Asks for root motion in the first frame and for a wide outline from 5 to 20, so that both
    // are on the body when it is killed at frame 10.
    ServeCutscene(CubSlot, Action("Main", 60,
                                  Signal("CutsceneActor_PlayAnimation", 0, 1,
                                         std::string(Cub) + "<Value clipName='Stand' Type='String'/>"
                                                            "<Value applyRootMotion='True' Type='Bool'/>") +
                                      Signal("CutsceneActor_ChangeOutlineWidth", 5, 20,
                                             std::string(Cub) + "<Value width='0.9' Type='Float'/>")));
    const auto width = [](const Actor& actor) {
        return actor->materialChangerBase()->GetFloatFromCurrentEffect(MaterialLayer::Outline, "_OutlineWidth");
    };
    for (const bool isKilled : {true, false}) {
        SCOPED_TRACE(isKilled);
        const Ref<QZCutscene> cutscene = Start();
        Actor cub = cutscene->FindActor(CutsceneActorType::FixedUnit1)->actorBase();
        const float usual = width(cub);
        Steps(10);
        EXPECT_EQ(width(cub), 0.9f);
        if (isKilled) {
            SundriesFunc::DestroyImmediate(&cub->Owner());
            // Killing sends the body to the pool, and asking for the same unit takes it out again.
            // The test only means something if it is the same body, hence the assertion: a
            // leftover width or root motion would now sit on a new unit.
            ASSERT_EQ(QZActor::CreateActor(Embercub, 1, {}), cub) << "the pool gives another body";
            EXPECT_EQ(width(cub), usual);
            EXPECT_FALSE(cub->aniBase()->applyRootmotionOffset);
        } else {
            // An effect is laid over the outline while the cutscene's width is on it. The end of
            // the range must still reach the width and not be misled by which effect is current.
            const auto shader = engine::Shader::Find("Extern/Toon/Toony-OutlineAlphaOnly");
            cub->materialChangerBase()->AddMaterialEffect("Fade", MaterialLayer::Outline, shader);
            cub->materialChangerBase()->ApplyMaterialEffect("Fade", 0.5f, std::nullopt, false);
        }
        // Runs past frame 20, where the range ends. In the killed round the body belongs to
        // another unit by then, so the end of the range and later that of the cutscene must leave
        // it alone.
        Steps(40);
        EXPECT_EQ(width(cub), usual);
        End(cutscene);
        EXPECT_EQ(width(cub), usual);
        SundriesFunc::DestroyImmediate(&cub->Owner());
    }
}

// A skill slows the clock for the whole game. When its user is taken into a cutscene, the skill
// can't be counted on to end the slowdown in time, so the start has to put the time scale back to
// 1.
TEST_F(CutsceneTest, AUnitThatIsBorrowedInTheMiddleOfItsSkillBringsNoSlowMotionAlong) {
    ServeCutscene("object A { QZCutsceneActor { actorType = LocalSlot1 } }", Action("Main", 200));
    const Actor unit = DeckUnit(0, DeckStatus::Active);
    Enemy();
    Steps(2);
    unit->skillBase()->ResetCooltime(TableEnum::SkillType::Active, 0, 1);
    ASSERT_TRUE(unit->CmdUseSkill(TableEnum::SkillType::Active, 0, QZActor::LookTarget::Yes));
    // The condition returns an empty text when it is met and otherwise the reason for waiting. The
    // assertion after it makes sure that the cutscene really starts in slow motion.
    m_player.Await(2.0, [&] { return engine::Clock::TimeScale() < 1 ? "" : "no slow motion"; });
    ASSERT_LT(engine::Clock::TimeScale(), 1);
    Start();
    Steps(2);
    EXPECT_EQ(engine::Clock::TimeScale(), 1);
}

// A unit may be exchanged for another body, be wanted by a second cutscene or die while it is
// borrowed. Each time the right unit has to return to the fight, in the state it has by then.
TEST_F(CutsceneTest, ABorrowedUnitComesBackAsWhatItHasBecome) {
    ServeCutscene("object A { position (9, 0, 0), QZCutsceneActor { actorType = LocalSlot1 } }", Action("Main", 900));
    const unique::id id = DeckUnit(0, DeckStatus::Active, {1, 0, 2}, Mind::On)->uniqueID();
    // Looked up by its ID at every use, since changing form replaces the actor behind it and a
    // kept reference would point to the old one.
    const auto unit = [&] { return QZActor::Search(id); };
    const auto isBack = [&] {
        // Asks for place, use and running AI together. The place has some tolerance because the AI
        // is on and may move the unit as soon as it is free.
        return Distance(unit()->Owner().Position(), {1, 0, 2}) < 0.1f && unit()->usingType() == UsingType::Battle &&
               unit()->aiBase()->IsEnabled();
    };
    unit()->stateBase()->transActorCharListTableID = {Mosshorn, 0};
    Steps(2);
    // The change of form lasts one second. The cutscene starts while it holds, and 60 steps at 30
    // frames a second outlast it, so the unit changes back inside the cutscene.
    const AbilityPtr change = AbilityRows{.id = TableEnum::AbilityID::TransActor1, .time = 1.0f}.Make();
    change->CalculateHitAbility(unit(), 1.0f, &StatusOf(unit()));
    unit()->stateBase()->abilityStateBase->AddAbilityData(change);
    unit()->Owner().SetPosition({1, 0, 2});
    Ref<QZCutscene> cutscene = Start();
    EXPECT_EQ(unit()->charListTableID(), Mosshorn);
    Steps(60);
    EXPECT_EQ(unit()->charListTableID(), Embercub);
    // The slot must follow the exchange: the new body is found under the same name and stands at
    // the slot's (9, 0, 0), not where the fight left the old one.
    EXPECT_EQ(cutscene->FindActor("LocalSlot1"), unit());
    EXPECT_AT(unit()->Owner().Position(), 9, 0, 0);

    // A script that hears of its end starts another, before the first has given the unit back.
    const Ref<QZCutscene> next = Start();
    // The first cutscene ends while the second already holds the unit, so it must not put it back
    // into the fight. That falls to the second one.
    End(cutscene);
    EXPECT_EQ(next->FindActor("LocalSlot1"), unit());
    End(next);
    EXPECT_TRUE(isBack());

    cutscene = Start();
    // The damage kills the unit while it is borrowed. On return it must not take up the action it
    // had before the cutscene but show its death.
    unit()->stateBase()->HpProcess(nullptr, -1e7f);
    unit()->SetAction("Stand", QZActor::SameAction::Restart); // as the cutscene has it
    Steps(2);
    End(cutscene);
    EXPECT_TRUE(isBack());
    EXPECT_EQ(unit()->GetCurrentAction(), "Die");
}

// The player changes units while the first is on the screen as part of the cast. Hiding it then
// would leave a gap in the picture, so it stays until the end and is hidden only when it returns.
TEST_F(CutsceneTest, ABorrowedUnitThatIsTaggedMeanwhileIsOutOfSightAfterwards) {
    ServeCutscene(
        "object A { QZCutsceneActor { actorType = LocalSlot1 } }",
        Action("Main", 900, Signal("CutsceneActor_PlayAnimation", 10, 11, "<Value clipName='Stand' Type='String'/>")));
    const Actor unit = DeckUnit(0, DeckStatus::Active);
    DeckUnit(1, DeckStatus::Bench);
    Steps(2);
    const Ref<QZCutscene> cutscene = Start();
    Steps(3);
    // Makes the second deck unit the active one. The 60 steps after it leave more than enough time
    // for the change to be carried through.
    unit->CmdTag(1);
    Steps(60);
    EXPECT_TRUE(unit->Owner().IsActive()) << "its part isn't over";
    End(cutscene);
    EXPECT_FALSE(unit->Owner().IsActive());
}

// Caching ahead of time makes the avatar while the cutscene is still hidden, and playing takes
// that very avatar and makes no second one. The blocked parts hold for as long as the cutscene
// lives.
TEST_F(CutsceneTest, ThePlayersAvatarIsMadeOnceAheadAndItsPartsAreBlockedMeanwhile) {
    ServeCutscene(
        R"(object Me {
            position (3, 0, 0)
            QZCutsceneAvatar { avatarType = LocalAvatar }
            QZCutscene_BlockAvatarParts { blockPartsList = [Cap, Glasses] }
        })",
        Action("Main", 30, Signal("CutsceneAvatar_PlayAction", 0, 1, "<Value actionName='Walk' Type='String'/>")));
    const Ref<QZCutscene> cutscene = Make();
    // Hidden before the caching, so that nothing made ahead shows up early. The search for the
    // avatar has to include inactive objects for the same reason.
    cutscene->Owner().SetActive(false);
    Run(cutscene->CachingAsync());
    const Actor ahead =
        cutscene->Owner().GetComponentInChildren<QZCutsceneAvatar>(engine::Search::WithInactive)->actorBase();
    ASSERT_TRUE(ahead);
    EXPECT_FALSE(ahead->Owner().IsActive());

    cutscene->Play("Main", QZCutscene::Start::Immediate, CutsceneSkipType::Never);
    Steps(2);
    EXPECT_EQ(cutscene->FindActor("LocalAvatar"), ahead);
    EXPECT_EQ(ahead->GetCurrentAction(), "Walk");
    EXPECT_AT(ahead->Owner().Position(), 3, 0, 0);
    // The list comes from the slot's prefab and is kept in the user's shared state. If the end
    // didn't clear it, the player's avatar would go on without these parts elsewhere.
    EXPECT_EQ(Holder<UserInfoTF>().blockPartsData(), (std::set{TableEnum::Parts::Cap, TableEnum::Parts::Glasses}));
    End(cutscene);
    EXPECT_FALSE(IsInPlay(ahead));
    EXPECT_TRUE(Holder<UserInfoTF>().blockPartsData().empty());
}

// The first camera is inactive and must be passed over for the second. The main camera takes over
// its place and far plane, and its field of view depends also on the scale of the parent object.
TEST_F(CutsceneTest, ItsFirstRunningCameraLeadsAndZoomsByItsParent) {
    ServeCutscene(R"(
        object Off { active false, Camera {} }
        object Zoom { scale (0.6, 1, 1), object Eye { position (0, 2, -3), Camera { m_farPlane = 77 } } })",
                  Action("Main", 30));
    // The far plane isn't part of the camera's placement, so it is kept separately here to see
    // that the end restores it.
    const float farPlane = GCamera::main()->cameraBase()->FarPlane();
    const Ref<QZCutscene> cutscene = Start();
    Steps();
    EXPECT_AT(GCamera::main()->Owner().Position(), 0, 2, -3);
    EXPECT_NEAR(GCamera::main()->activeCamera()->targetFov, 75.178f, 0.01f);
    EXPECT_EQ(GCamera::main()->cameraBase()->FarPlane(), 77);
    End(cutscene);
    EXPECT_EQ(GCamera::main()->cameraBase()->FarPlane(), farPlane);
}

// The script plays "Main" at one area and "Second" at the other. Stopping it lets the rest of the
// script go on, but only a cutscene that runs to its end reports itself complete.
TEST_F(CutsceneTest, ATriggerPlaysItFromAreaToAreaAndHearsOfItsEnd) {
    ServeCutscene("", Action("Main", 10, "", "Second") + Action("Second", 10));
    const std::string scene = engine::Format("ObjectName='{0}'", OwnCutscene);
    Host(std::string(Here) + "<EventArea Name='There' Type='Sphere' Position='7,0,0' Direction='1,0,0' Size='1'/>" +
         On(1, "<Action Type='PlayCutsceneByEventArea' " + scene +
                   " AreaName='@Here' ActionName='#Main' InsideActionName2='#Second' AreaName2='@There'/>"
                   "<Action Type='Note' Text='=done'/>") +
         On(2, "<Action Type='StopCutscene' " + scene + "/>") +
         Trigger("<Event Type='OnCompleteCutscene' " + scene + "/><Action Type='Note' Text='=complete'/>"));

    Send(1);
    Steps(5);
    Send(2);
    Steps(3);
    // The stop at frame 5 gives "done" without "complete". Reading the notes also empties them,
    // which is why the text is blank again during the second run.
    EXPECT_EQ(Notes(), "done");

    Send(1);
    Steps(5);
    // After 5 of the first 10 frames it stands at the first area, and after 15 at the second, at
    // (7, 0, 0). At 25 both actions are over, and the cutscene made by the script is gone as well.
    EXPECT_AT(QZCutscene::Instance()->Owner().Position(), 1, 0, 0);
    Steps(10);
    EXPECT_AT(QZCutscene::Instance()->Owner().Position(), 7, 0, 0);
    EXPECT_EQ(Notes(), "");
    Steps(10);
    EXPECT_EQ(Notes(), "done complete");
    EXPECT_FALSE(QZCutscene::FindCreatedCutscene("Scene"));
}

// Preloading leaves a hidden cutscene behind, and the script has to play that one. Both ways of
// preloading are tried, at once and spread over frames.
TEST_F(CutsceneTest, AStagePreloadsItAndPlaysThatOne) {
    ServeCutscene("", Action("Main", 5));
    QZStageTriggerSystem& stage =
        Host(Here + On(1, engine::Format("<Action Type='PlayCutsceneByEventArea' ObjectName='{0}' AreaName='@Here' "
                                         "ActionName='#Main' NeedCaching='=True'/>",
                                         OwnCutscene)));
    // Holds the object found before the event and checks that same object after it. Had the script
    // made a new one, this one would still be hidden.
    const auto playsAhead = [] {
        const Ref<QZCutscene> ahead = QZCutscene::FindCreatedCutscene("Scene");
        if (!ahead || ahead->Owner().IsActive()) return false;
        Send(1);
        return ahead->Owner().IsActive() && ahead->IsPlayingAction() == "Main";
    };
    stage.CachingTrigger();
    EXPECT_TRUE(playsAhead());
    // Ten steps are more than the action's 5 frames, so the first cutscene is used up before the
    // second preload. Otherwise the second check might find the old one.
    Steps(10);
    EXPECT_FALSE(QZCutscene::FindCreatedCutscene("Scene"));
    Run(stage.CachingTriggerAsync());
    EXPECT_TRUE(playsAhead());
}

// Event 2 stops the first cutscene and starts the next in one script. The end of the first must
// not give camera and touch back while the second is running.
TEST_F(CutsceneTest, OneThatReplacesAnotherKeepsCameraAndStageUntilItsOwnEnd) {
    ServeCutscene("", Action("Main", 10));
    const std::string scene = engine::Format("ObjectName='{0}'", OwnCutscene);
    const std::string play =
        "<Action Type='PlayCutsceneByEventArea' " + scene + " AreaName='@Here' ActionName='#Main'/>";
    Host(Here + On(1, play) + On(2, "<Action Type='StopCutscene' " + scene + "/>" + play));
    const Ref<engine::GameObject> prop = engine::GameObject::Make("Prop", &Stage().Owner());
    const auto receiver = prop->AddComponent<TouchReceiver>();
    prop->AddComponent<InvisibleCutsceneProp>();
    Stage().Initialize(FirstStage);
    GCamera::main()->SetActive<GStaticCamera>();

    Send(1);
    Steps(3);
    Send(2);
    Steps(3);
    // The second has played 3 of its 10 frames here, so the empty camera, the disabled receiver
    // and the hidden prop are its own hold. Twelve steps later it has ended and everything is
    // back.
    EXPECT_TRUE(GCamera::main()->IsActive<GEmptyCamera>());
    EXPECT_FALSE(receiver->IsEnabled());
    EXPECT_FALSE(prop->IsActive());
    Steps(12);
    EXPECT_TRUE(GCamera::main()->IsActive<GStaticCamera>());
    EXPECT_TRUE(receiver->IsEnabled());
    EXPECT_TRUE(prop->IsActive());
}

/// A unit uses its skill before the cutscene, and again behind it; a script chooses a camera meanwhile.
TEST_F(CutsceneTest, TheFightBehindItLeavesThePictureAloneAndHasItsCameraBack) {
    engine::Screen::SetSize(1920, 1080);
    const Vector3 place{0, 2, -3};
    ServeCutscene("object Eye { position (0, 2, -3), Camera {} }", Action("Main", 200));
    const Actor unit = DeckUnit(0, DeckStatus::Active);
    Enemy();
    // The cooldown is reset first, since the skill is used several times in a short while and
    // would otherwise be refused.
    const auto useSkill = [&] {
        unit->skillBase()->ResetCooltime(TableEnum::SkillType::Active, 0, 1);
        EXPECT_TRUE(unit->CmdUseSkill(TableEnum::SkillType::Active, 0, QZActor::LookTarget::Yes));
    };
    GCamera& rig = *GCamera::main();
    // Without a choice the camera from before the skill comes back, not the close-up that was
    // active at the start. If a script picks one during the cutscene, that choice is what the end
    // has to bring.
    for (const bool choosesMeanwhile : {false, true}) {
        rig.SetActive<GStaticCamera>();
        Steps(2);
        useSkill();
        // Waits for the skill's own close-up, so that the cutscene starts while the skill has hold
        // of the camera, the clock and the screen.
        m_player.Await(2.0, [&] { return rig.IsActive<GUseSkillFrontAngleCamera>() ? "" : "no close-up"; });
        const Ref<QZCutscene> cutscene = Start();
        Steps(2);
        EXPECT_TRUE(engine::Clock::TimeScale() == 1 && !SkillCutsceneEffect::activedEffect()) << "from before";
        // Goes on to frame 90 of 200 before the skill is used again. The 60 checked frames end at
        // 150, so the cutscene covers the whole of them.
        Steps(88);
        useSkill();
        if (choosesMeanwhile) rig.SetActive<GCentoridCamera>();
        float farthest = 0.0f;
        for (int frame = 0; frame < 60; ++frame) {
            Steps();
            // Keeps the largest distance over all frames: a close-up that took the camera for a
            // single frame would be missed by a look at the end.
            farthest = std::max(farthest, Distance(rig.Owner().Position(), place));
            ASSERT_EQ(engine::Clock::TimeScale(), 1);
            ASSERT_TRUE(LayerEffectMng::Instance().listEffect().empty() && !SkillCutsceneEffect::activedEffect());
        }
        EXPECT_LT(farthest, 0.01f);
        End(cutscene);
        EXPECT_EQ(rig.activeCamera()->GetClass().name,
                  choosesMeanwhile ? GCentoridCamera::Class().name : GStaticCamera::Class().name);
        Steps(90);
    }
}

// The alarm is asked to stay for 60 seconds, so its own time can't be what removes it. Waiting for
// it to show first proves that there was something to clear away.
TEST_F(CutsceneTest, ALineOfTheFightDoesNotLieOverItsBeginning) {
    ServeCutscene("", Action("Main", 90));
    MessageAlarmUI::ShowAlarm("CAMP_UNSEEN", {.delta = 60.0f});
    Play("wait for MessageAlarmUI");
    Start();
    Steps(2);
    Play("expect no MessageAlarmUI");
}

/// A crate of the stage and a unit cover the picture before it, in the frame of its start, and behind it.
TEST_F(CutsceneTest, NoOverlayOfTheFightLiesOverItsOwn) {
    // Covers the picture twice: with a fade layer, and with an object that lasts as long as the
    // action "Cover". The cutscene and the fight use the same signals and differ by the object's
    // name, so the picture shows whose cover it is.
    const auto overlays = [](const std::string& object) {
        return Signal("LayerEffect_Fade", 0, 60, "<Value layerType='3' Type='Int'/>") +
               Signal("GameObjectToLayerEffect", 0, 1,
                      "<Value prefabObject='Own/" + object + ".prefab' Type='Object' Custom='GameObject'/>" +
                          "<Value maintenanceAction='Cover' Type='String'/>");
    };
    const auto file = [](const std::string& actions) {
        return "<?xml version='1.0'?><Actions>" + actions + "</Actions>";
    };
    Serve({{"Own/Scene.prefab", R"(object Scene {
                QZCutscene {} MBActionBase { actionXml = "Own/Scene.xml" }
                object A { QZCutsceneActor { actorType = LocalSlot1 } }
            })"},
           {"Own/Scene.xml", file(Action("Cover", 90, overlays("Frame")))},
           {"Own/Frame.prefab", "object Frame {}"},
           {"Own/Crate.prefab", R"(object Crate { QZStageProp {} MBActionBase { actionXml = "Own/Fight.xml" } })"},
           {"Own/Fight.xml",
            file(Action("Cover", 90,
                        overlays("Dust") + Signal("DeactiveCamera", 0, 60,
                                                  "<Value indexCount='1' Type='Int'/>"
                                                  "<Value cameraIndex='1' Type='Int' Array='indexCount'/>")))},
           {"Own/Dust.prefab", "object Dust { MBActionBase {} }"}});
    End(&Stage());
    InstantiateText(R"(object Stage {
        QZStage {} DefaultEnvironment {} LightmapToPrefab {} IntegratedEnvironment { listEnvironment = [{}] }
    })");
    Stage().enviBase()->ApplyPreset("");
    // Sums up the picture as the number of visible fade layers and the objects found under the
    // camera. "1 Frame" is the cutscene's cover alone, and "2 Frame Dust" has the fight's on top.
    const auto shown = [] {
        const auto isShown = [](const Ref<LEBase>& effect) { return effect->Owner().IsActive(); };
        std::string text = std::to_string(std::ranges::count_if(LayerEffectMng::Instance().listEffect(), isShown));
        for (const char* object : {"Frame", "Dust"})
            if (GCamera::main()->Owner().FindByName(object)) text += engine::Format(" {0}", object);
        return text;
    };

    const auto crate = SundriesFunc::LoadAsset<engine::GameObject>("Assets/Resources/Own/Crate.prefab");
    const Actor unit = Ally();
    // The unit gets the crate's action file in addition to its own, so both fighters cover the
    // picture in the same way.
    ASSERT_TRUE(unit->actionBase()->AddLoadAction("Assets/Resources/Own/Fight.xml", "Cover"));
    for (const Ref<MBActionBase>& fighter :
         {unit->actionBase(), SundriesFunc::Instantiate(crate)->GetComponent<MBActionBase>()}) {
        Steps(2);
        for (const std::string moment : {"before", "at its start", "behind"}) {
            SCOPED_TRACE(fighter->Owner().Name() + " " + moment);
            // Does its work only at the moment under test. The forced update lets the signals of
            // the first frame act at once, without a step that would also move the cutscene on.
            const auto cover = [&](std::string_view when) {
                if (moment != when) return;
                fighter->SetAction("Cover");
                fighter->ForceUpdate();
            };
            cover("before");
            EXPECT_EQ(shown(), moment == "before" ? "1 Dust" : "0");
            const Ref<QZCutscene> cutscene = Start(CutsceneSkipType::Never, "Cover");
            cover("at its start");
            Steps(5);
            cover("behind");
            Steps(5);
            EXPECT_EQ(shown(), "1 Frame");
            End(cutscene);
            // A cover from before was hidden and not ended, so its fade of 60 frames shows again
            // afterwards, without the object. One that was begun at the start or behind the
            // cutscene doesn't appear later.
            EXPECT_EQ(shown(), moment == "before" ? "1" : "0") << "what still lasts comes back";
            // Clears the fighter's action and its objects at once, so the next moment starts from
            // an empty picture.
            fighter->StopAction(MBActionBase::Objects::DestroyImmediate);
        }
    }

    const Ref<MBActionBase> borrowed = DeckUnit(0, DeckStatus::Active)->actionBase();
    Steps(2);
    // The cutscene is started in the first round only and still runs in the second. What the unit
    // did before being borrowed is cleared away, while the same action inside the cutscene belongs
    // to the picture, and switching off the terrain camera then takes effect too.
    for (const bool doesItThere : {false, true}) {
        borrowed->SetAction("Cover");
        borrowed->ForceUpdate();
        if (!doesItThere) Start(CutsceneSkipType::Never, "Cover");
        Steps(5);
        EXPECT_EQ(shown(), doesItThere ? "2 Frame Dust" : "1 Frame") << "its cast covers it only by what it does there";
        EXPECT_EQ(Stage().IsActiveCamera(CameraIndex::Terrain), !doesItThere);
    }
}

// Touch is switched off for the stage and the cast while it plays. The receiver that was off
// beforehand shows that the end restores each one's former state and doesn't simply switch all of
// them on.
TEST_F(CutsceneTest, ItsCastTakesNoOrdersAndWhatWasUntouchableStaysSo) {
    ServeCutscene("object A { QZCutsceneActor { actorType = LocalSlot1 } }", Action("Main", 90));
    const auto quiet = engine::GameObject::Make("Prop", &Stage().Owner())->AddComponent<TouchReceiver>();
    quiet->SetEnabled(false);
    const Actor unit = DeckUnit(0, DeckStatus::Active);
    Steps(5);
    // Sends a full tap to the unit and returns how many active skills the battle has counted. With
    // the cooldown reset, a count of 0 means that the tap was not taken.
    const auto touch = [&] {
        unit->skillBase()->ResetCooltime(TableEnum::SkillType::Active, 0, 1);
        unit->Owner().SendMessage("OnTouchDown", engine::RayHit{});
        unit->Owner().SendMessage("OnTouchUp", engine::RayHit{});
        return Rules().activeSkillCount;
    };
    const Ref<QZCutscene> cutscene = Start();
    Steps(2);
    EXPECT_EQ(touch(), 0);
    End(cutscene);
    EXPECT_EQ(touch(), 1);
    EXPECT_FALSE(quiet->IsEnabled());
}

// The random choice is made among the actions in the file. If there are none, nothing can play,
// and the camera must not be taken for a cutscene that would never give it back.
TEST_F(CutsceneTest, ARandomOnePlaysAnyOfItsActionsAndAnEmptyOneTakesNothing) {
    Serve({{"Own/Scene.prefab", R"(object Scene { QZCutscene {} MBActionBase { actionXml = "Own/Two.xml" } })"},
           {"Own/Two.xml", "<?xml version='1.0'?><Actions>" + Action("First", 3) + Action("Last", 3) + "</Actions>"},
           {"Own/Empty.prefab", "object Empty { QZCutscene {} MBActionBase {} }"}});
    const auto play = [](const std::string& name) {
        return "<Action Type='PlayCutsceneRandomByEventArea' AreaName='@Here' "
               "ObjectName='SystemValue.GameObject:Assets/Resources/Own/" +
               name + ".prefab'/>";
    };
    Host(Here + On(1, play("Scene")) + On(2, play("Empty")));
    GCamera::main()->SetActive<GStaticCamera>();

    std::set<std::string> played;
    // With two equally likely actions, 30 rounds miss one of them about twice in a billion runs.
    // Six steps outlast an action of 3 frames, so each round begins with a new cutscene.
    for (int round = 0; round < 30; ++round) {
        Send(1);
        played.insert(QZCutscene::FindCreatedCutscene("Scene")->IsPlayingAction());
        Steps(6);
    }
    EXPECT_EQ(played, (std::set<std::string>{"First", "Last"}));

    Send(2);
    Steps(3);
    EXPECT_TRUE(GCamera::main()->IsActive<GStaticCamera>());
}

// Touches the opening at moments from its first frame to its last ones, since what has to be given
// back differs with what has been shown so far.
TEST_F(CutsceneTest, ATouchAtAnyMomentOfTheOpeningGivesEverythingBack) {
    const auto receiver = engine::GameObject::Make("Prop", &Stage().Owner())->AddComponent<TouchReceiver>();
    GCamera::main()->SetActive<GStaticCamera>();
    Steps();
    // From the last of these on, the cutscene ends by itself while the screen fades.
    for (const int frame : {0, 1, 12, 100, 170, 200, 255, 275, 340, 346}) {
        SCOPED_TRACE(frame);
        const Ref<QZCutscene> cutscene = Start(CutsceneSkipType::ScreenTouch, "Opening", "Cutscene/Opening/Opening");
        Steps(frame);
        m_player.Feed("touch 100 100");
        EXPECT_FALSE(receiver->IsEnabled());
        // The touch may start a fade first, so the end has 0.7 seconds to come. Destroying the
        // cutscene after that must be harmless, although it has already stopped playing.
        EXPECT_EQ(m_player.Await(0.7, [&] { return cutscene->IsPlaying() ? "it plays on" : ""; }), "");
        End(cutscene);
        // Leaves the screen time to finish fading. The checks after it want fade, layers, touch
        // and camera all as they were before the round.
        Pass(1.1);

        EXPECT_FALSE(UI::Manager::loadingManager()->fade()->Owner().IsActive());
        EXPECT_TRUE(LayerEffectMng::Instance().listEffect().empty());
        EXPECT_TRUE(receiver->IsEnabled());
        EXPECT_TRUE(GCamera::main()->IsActive<GStaticCamera>());
        EXPECT_AT(GCamera::main()->Owner().Position(), 0, 13, -17.5f);
    }
}

// The first loop asks for a dialog that doesn't exist and must let the action pass, or frame 15
// would never be reached. The second holds it between 15 and 25 for as long as the dialog is open.
TEST_F(CutsceneTest, ALoopDialogHoldsTheActionUntilItIsRead) {
    ServeCutscene(CubSlot, Action("Main", 60,
                                  Signal("CutsceneActor_PlayAnimation", 0, 1,
                                         std::string(Cub) + "<Value clipName='Stand' Type='String'/>"
                                                            "<Value applyRootMotion='True' Type='Bool'/>") +
                                      LoopDialog(2, 107) + LoopDialog(15, 1)));
    TakeTheStagesQuest();

    Ref<QZCutscene> cutscene = Start();
    const Ref<MBAniBase> clips = cutscene->FindActor(CutsceneActorType::FixedUnit1)->actorBase()->aniBase();
    Play("wait for DialogUI");
    // At a turn the running clip is followed by a copy of itself, and at the next turn by the
    // original again. Seeing both names in this order shows that the loop has turned more than
    // once.
    WaitUntil([&] { return clips->GetAnimationName() == "Stand_Clone"; });
    WaitUntil([&] { return clips->GetAnimationName() == "Stand"; });
    Pass(4.0);
    // The middle of the loop with half its length as tolerance: after 4 more seconds the frame
    // must still lie between 15 and 25.
    EXPECT_NEAR(cutscene->actionBase()->GetCurrentFrame(), 20, 5.01f);
    // Reads on by touching until the cutscene has ended. The limit of 40 keeps a dialog that
    // doesn't close from hanging the test.
    for (int touch = 0; touch < 40 && cutscene->IsPlaying(); ++touch)
        m_player.Feed("touch 300 700\nwait 0.4s");
    EXPECT_FALSE(cutscene->IsPlaying());
    EXPECT_TRUE(clips->applyRootmotionOffset) << "the loop's turns have switched it off";
    // The copy exists for the loop alone. Left behind, it would stay on the body after the
    // cutscene.
    EXPECT_FALSE(clips->ExistAnimation("Stand_Clone"));
    End(cutscene);

    // Ended before, while and after its dialog is made.
    for (const int frame : {14, 15, 16, 17, 18, 20, 26, 45}) {
        SCOPED_TRACE(frame);
        cutscene = Start();
        Steps(frame);
        End(cutscene);
        // Waits before looking, because a dialog that was still being made at the end could appear
        // later and block touch for good.
        Play("wait 1.5s \n expect no DialogUI");
        EXPECT_TRUE(UI::Manager::IsEnableTouch());
        EXPECT_FALSE(DialogUI::activeDialogUI);
    }
}

// The dialog's row names an actor and an action, FixedUnit9.Walk. The line has to find that actor
// in the running cutscene and make it walk when it is shown.
TEST_F(CutsceneTest, TheLinesOfItsDialogMoveTheCast) {
    AddRows("DialogGroup", "9901,3,1501,100,1,");
    AddRows("Dialog", "990101,9901,1,0,CHAR_LUMIPIP,0,FixedUnit9.Walk,0,STORY_128_1,0,,,1", "dialogGroup");
    // The loop asks for moment 100, which is the one in the group's row. The actor is no longer a
    // fixture slot, since the row speaks of FixedUnit9.
    ServeCutscene("object Cub { QZCutsceneActor { actorType = FixedUnit9, fixedUnitCharTableID = 1001 } }",
                  Action("Main", 60, LoopDialog(2, 100)));
    TakeTheStagesQuest();
    const Ref<QZCutscene> cutscene = Start();
    Play("expect DialogUI/Message STORY_128_1");
    EXPECT_EQ(cutscene->FindActor("FixedUnit9")->GetCurrentAction(), "Walk");
}

// A loop jumps backwards in the action, and the effects have to fit that: one must not be started
// a second time at each turn, nor run out although its range is still going on.
TEST_F(CutsceneTest, EffectsOutlastTheTurnsOfALoopDialog) {
    // Effects that cover the loop are endless. Those that end inside it are wound back at a turn.
    const auto effects = [](int end, bool checksOutRange) {
        // Both effects start at frame 2, before the loop of 15 to 25. An end at 30 lies behind the
        // loop, and one at 24 lies inside it.
        return Signal("LayerEffect_Fade", 2, end, "", checksOutRange) +
               Signal("CameraEffect_Bloom", 2, end, "", checksOutRange) + LoopDialog(15, 1);
    };
    ServeCutscene("", Action("Covering", 60, effects(30, true)) + Action("Inside", 60, effects(24, false)));
    TakeTheStagesQuest();
    const auto bloom = SundriesFunc::AddComponent<engine::Bloom>(GCamera::main()->Owner());
    bloom->SetEnabled(false);
    const auto& fades = LayerEffectMng::Instance().listEffect();

    Ref<QZCutscene> cutscene = Start(CutsceneSkipType::Never, "Covering");
    // At 120 steps the action of 60 frames would have ended twice over, so the effects are kept by
    // the loop. A single fade shows that the turns have added none.
    Steps(120);
    EXPECT_TRUE(bloom->IsEnabled());
    EXPECT_EQ(fades.size(), 1u);
    End(cutscene);
    Pass(1.0);
    EXPECT_FALSE(bloom->IsEnabled());
    EXPECT_TRUE(fades.empty());

    cutscene = Start(CutsceneSkipType::Never, "Inside");
    Steps(22);
    // Reports the end of the dialog's range by hand, so the turn happens at a known frame, 22, and
    // not when the loop gets there.
    cutscene->OnOutRangeSignal(*cutscene->actionBase()->GetCurrentActionElement()->GetSignal("Cutscene_Dialog", 0), 0);
    ASSERT_EQ(fades.size(), 1u);
    // The turn leads back to frame 15, which is 13 frames after the effect's start at 2. At 30
    // frames a second the fade must therefore stand at 13/30 of a second.
    EXPECT_FLOAT_EQ(fades[0]->delta().value(), 13 / 30.0f);
    // Seven steps from frame 15 lead to 22, still inside the range. Counted without the turn they
    // would lead to 29, past its end at 24, and the bloom would be off.
    Steps(7);
    EXPECT_TRUE(bloom->IsEnabled());
}

// The open question has stopped the clock, and the reset destroys the cutscene without an answer.
// Time and touch must be released all the same, or the title would stand still.
TEST_F(CutsceneTest, AResetUnderTheSkipQuestionLeavesARunningTitle) {
    ServeCutscene(std::string(CubSlot) + "object Own { QZCutsceneActor { actorType = LocalSlot1 } }",
                  Action("Main", 30, "", "Main"));
    DeckUnit(0, DeckStatus::Active);
    const Ref<QZCutscene> cutscene = Start(CutsceneSkipType::SkipButton);
    Play("touch CutsceneUI/Skip \n wait for MessageBox");
    UI::Manager::ResetAndShowFirstSplash();
    Steps(3);
    EXPECT_FALSE(cutscene);
    EXPECT_EQ(engine::Clock::TimeScale(), 1);
    WaitUntil(UI::Manager::IsEnableTouch);
}

// Goes through the ways in which the question can close: refused, cleared without an answer,
// accepted, or left over when the cutscene is gone. After each of them the clock and the triggers
// must run.
TEST_F(CutsceneTest, TheSkipQuestionStopsTheStageOnlyWhileItIsOpen) {
    ServeCutscene("", Action("Main", 30, "", "Main"));
    // Two things make up the pause, the time scale and the flag of the trigger system. Both are
    // asked together, since a pause that ended by half would leave one of them behind.
    const auto isStopped = [] { return engine::Clock::TimeScale() == 0 && QZTriggerSystem::Instance()->pauseProcess; };
    const auto isRunning = [] { return engine::Clock::TimeScale() == 1 && !QZTriggerSystem::Instance()->pauseProcess; };

    Ref<QZCutscene> cutscene = Start(CutsceneSkipType::SkipButton);
    Play("touch CutsceneUI/Skip \n wait for MessageBox \n wait 1s");
    EXPECT_TRUE(isStopped());
    Holder<GameTimerTF>().ChangeRootTimeScale(TimerType::Stage, 1.0f, 0.0f); // a quest's script ends a pause of its own
    EXPECT_TRUE(isStopped());
    Play("back \n wait gone MessageBox");
    EXPECT_TRUE(isRunning());
    EXPECT_TRUE(cutscene->IsPlaying());
    Play("touch CutsceneUI/Skip \n wait for MessageBox");
    MessageBox::Clear(); // as a change of scenes does: nobody answers
    Play("wait gone MessageBox \n wait 0.1s");
    EXPECT_TRUE(isRunning());
    // Here the back key opens the question, whereas above it closed the open one. The answer then
    // ends the cutscene.
    Play("back \n touch MessageBox/Positive \n wait gone CutsceneUI");
    EXPECT_TRUE(isRunning());
    EXPECT_FALSE(cutscene->IsPlaying());
    End(cutscene);

    // Its owner ends it under the open question, whose answer then skips no other.
    cutscene = Start(CutsceneSkipType::SkipButton);
    // The box outlives its cutscene and is still there for the next. Its answer belongs to the old
    // one, so the new cutscene has to play on.
    Play("touch CutsceneUI/Skip \n wait for MessageBox");
    End(cutscene);
    Steps(2);
    EXPECT_TRUE(isRunning());
    cutscene = Start();
    Play("touch MessageBox/Positive");
    EXPECT_TRUE(cutscene->IsPlaying());
    End(cutscene);

    // A cutscene may also end while its button is still on its way.
    for (int frame = 0; frame < 6; ++frame) {
        cutscene = Start(CutsceneSkipType::SkipButton);
        Steps(frame);
        End(cutscene);
        Play("wait 1s \n expect no CutsceneUI");
        EXPECT_TRUE(UI::Manager::IsEnableTouch());
    }
}

// The dialog lies over the cutscene and holds it in its loop, but the skip button must still be
// reachable. The question is then SkipPopup and not the MessageBox of the other tests.
TEST_F(CutsceneTest, TheSkipButtonWorksWhileADialogShows) {
    AddRows("DialogGroup", "9901,3,1501,100,1,STORY_211");
    AddRows("Dialog", "990101,9901,1,0,CHAR_LUMIPIP,0,,0,STORY_128_1,0,,,1", "dialogGroup");
    m_server.Deliver("GetQuestList", R"({"quest": {"qInfo": [{"qID": 1501}]}})");
    ServeCutscene("", Action("Main", 90, LoopDialog(10, 100)));
    const Ref<QZCutscene> cutscene = Start(CutsceneSkipType::SkipButton);
    Play("wait for CutsceneUI/Skip \n expect DialogUI/Message STORY_128_1");
    Play("touch CutsceneUI/Skip \n touch SkipPopup/Positive \n wait gone CutsceneUI");
    EXPECT_FALSE(cutscene->IsPlaying());
    End(cutscene);
}

// An animation camera replaces the view, and a mixed one adds its movement to whatever is active.
// The clip lifts its camera by 5 within 0.2 seconds, so the height tells how many rigs are at
// work.
TEST_F(CutsceneTest, RigsCarryTheCameraOrAddToIt) {
    Serve(
        {{"Own/Rig.prefab", R"(object Rig {
                ClipPlayer { m_clips = ["Own/Rise"], m_playAutomatically = false }
                object MyCamera {}
                object "MyCamera.Target" { position (0, 0, 5) }
            })"},
         {"Own/Rise.anim",
          R"(AnimationClip { m_curves = [{ path = "MyCamera", field = "position.y", keys = [(0, 0), (0.2, 5)] }] })"}});
    const std::string rig = "ObjectName='SystemValue.GameObject:Assets/Resources/Own/Rig.prefab'";
    // The pivot lies at (2, 0, 0) and faces along x. The rig is placed there and turned with it,
    // so its target at (0, 0, 5) lands at (7, 0, 0) in the world.
    Host("<EventArea Name='Pivot' Type='Sphere' Position='2,0,0' Direction='1,0,0' Size='1'/>" +
         On(1, "<Action Type='ActiveAnimationCamera' " + rig +
                   " AreaName='@Pivot' ClipName='=Rise' EffectType='=1' Duration='#0.1'/>") +
         On(2, "<Action Type='PlayMixAnimationCamera' " + rig + " ClipName='=Rise'/>") +
         On(3, "<Action Type='PlayMixAnimationCamera' ClipName='=None'/>"));
    const engine::GameObject& eye = GCamera::main()->Owner();
    // Twelve steps are 0.4 seconds, enough for both the takeover of 0.1 and the clip of 0.2, so
    // the position is read at rest.
    const auto after = [&](std::int32_t event) {
        Send(event);
        Steps(12);
        return eye.Position();
    };

    after(1);
    after(1); // a takeover from itself keeps the new rig
    EXPECT_AT(eye.Position(), 2, 5, 0);
    // From (2, 5, 0) to the target at (7, 0, 0) the way is (5, -5, 0), which has the direction
    // (0.707, -0.707, 0).
    EXPECT_AT(eye.Forward(), 0.707f, -0.707f, 0);
    after(2);
    // The second rig adds its 5 to the height of the first. With the empty camera its 5 remain
    // over the origin, so the addition doesn't depend on the camera below it.
    EXPECT_AT(eye.Position(), 2, 10, 0);
    GCamera::main()->SetEmptyCamera();
    Steps();
    EXPECT_AT(eye.Position(), 0, 5, 0);
    GCamera::main()->SetActive<GAniCamera>();
    // The clip name "None" ends the addition, and the animation camera is back at its own height
    // of 5.
    after(3);
    EXPECT_AT(eye.Position(), 2, 5, 0);
}

} // namespace

} // namespace game
