/*
 * Plays the AR mode in the lobby with a tracking session that has no device behind it. The fixture
 * sets the session, enters the lobby and creates the viewer; a test then goes as far as it needs
 * with Start, FindTable or PlaceStage, in that order, as each later one builds on the earlier.
 * Planes and interruptions are reported through the session's listener, fingers through the input
 * state. The results are read from the camera's rig, the scale of the stage, the timers and the
 * session's running flag.
 */
#include "assets/loader/AssetLoads.h"
#include "battle/flow/GameTimerTF.h"
#include "camera/rig/GCamera.h"
#include "core/scene/SceneObjects.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/Camera.h"
#include "engine/input/InputState.h"
#include "screens/ar/ARHUDs.h"
#include "screens/ar/ARManageriOS.h"
#include "screens/ar/ARViewer.h"
#include "screens/battle/stage/BattleMenu.h"
#include "state/Holder.h"
#include "tests/screens/lobby/LobbyFixture.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {
namespace {

/// A session whose planes the test reports itself.
struct ScriptedTracking : engine::WorldTracking {
    void Run(const engine::TrackingConfiguration&, RunOptions) override { isRunning = true; }
    void Pause() override { isRunning = false; }
    // One unit up and tilted 45 degrees down, so the middle of the view moves forward as far as it
    // drops. A plane at height -1 is 2 below and is met at (0, -1, 2).
    engine::TrackedPose CameraPose() const override { return {{0, 1, 0}, engine::Quaternion::Euler(45, 0, 0)}; }
    engine::Matrix4 CameraProjection() const override { return engine::Matrix4::Perspective(60, 0.5f, 0.01f, 30); }
    engine::Ref<engine::RenderTexture> CameraPicture() override { return nullptr; }
    // Needs a listener to be set already, since the pointer is followed without a check.
    engine::ITrackingListener& Listener() { return *m_listener; }

    bool isRunning = false;
};

class ARTest : public LobbyFixture {
protected:
    ARTest() {
        // Comes before the viewer is created, so that the viewer meets this session and no other.
        engine::WorldTracking::SetSession(m_session);
        Enter();
        m_viewer =
            SundriesFunc::Instantiate(SundriesFunc::LoadAsset<engine::GameObject>(ARViewer::AssetPath), UsePool::No)
                ->GetComponent<ARViewer>();
        Run(m_viewer->CachingAsync());
    }

    static engine::GameObject& Rig() { return GCamera::main()->Owner(); }
    void Start() {
        m_viewer->Init(GCamera::main()->cameraBase());
        GCamera::main()->SetEmptyCamera();
    }

    void FindTable() {
        // The plane lies in the camera's view, one below the origin and one ahead. It goes through
        // the listener, so call this after Start.
        m_session->Listener().OnAnchorAdded({"Table", {{0, -1, 1}, {}}});
        Steps();
    }
    /// With the lobby's screen out of the fingers' way.
    void PlaceStage() {
        Start();
        FindTable();
        UI::Manager::main()->Owner().SetActive(false);
        // Waits until the question is gone, so that the fingers of a test meet the stage and not
        // the HUD.
        Play("touch ARConfirmHUD/Confirm\nwait gone ARConfirmHUD");
    }
    /// So many pixels to the right of the screen's middle.
    void Finger(int id, engine::InputEvent::Kind kind, float right) {
        engine::InputEvent event{.kind = kind, .position = engine::Screen::Size() * 0.5f + engine::Vector2{right, 0}};
        event.number = id;
        engine::InputState::Get().Push(event);
        // Frames run after each event, so that two moves in a row are seen as two and not just as
        // the last place.
        Steps();
    }
    engine::GameObject& Root() const { return *m_viewer->Owner().FindByName("ObjectRoot"); }

    std::shared_ptr<ScriptedTracking> m_session = std::make_shared<ScriptedTracking>();
    engine::Ref<ARViewer> m_viewer;
};

TEST_F(ARTest, ThePointOfTheFirstPlaneInTheMiddleOfTheScreenBecomesTheOrigin) {
    Start();
    // The origin is where the view meets this plane, (0, -1, 2), and not the anchor's own place.
    // Seen from there, the camera at (0, 1, 0) is at (0, 2, -2), as expected below.
    m_session->Listener().OnAnchorAdded({"Table", {{5, -1, 5}, {}}});
    // The same name again adds no plane. Had its height of -9 been taken, the camera would end up
    // at (0, 10, -10).
    m_session->Listener().OnAnchorAdded({"Table", {{0, -9, 0}, {}}});
    m_session->Listener().OnAnchorAdded({"Floor", {{0, -3, 0}, {}}});
    Steps();

    EXPECT_TRUE(m_viewer->IsDetectPlane());
    EXPECT_FALSE(m_viewer->IsReady());
    EXPECT_EQ(m_viewer->GetPlaneCount(), 2);
    // Two planes have the indices 0 and 1, so 2 is the first without a transform.
    EXPECT_FALSE(ARManageriOS::instance()->GetPlaneTransform(2));
    EXPECT_LT(Distance(Rig().LocalPosition(), {0, 2, -2}), 0.01f);

    m_session->Listener().OnAnchorRemoved({"Floor", {}});
    // Removing an anchor that was not reported changes nothing: the count goes from 2 to 1 for the
    // floor alone.
    m_session->Listener().OnAnchorRemoved({"Unknown", {}});
    EXPECT_EQ(m_viewer->GetPlaneCount(), 1);
}

TEST_F(ARTest, PausingGivesTheCameraAndTheStageBack) {
    // Place, near plane and layers are noted before Start, because AR changes the camera.
    const engine::Vector3 home = Rig().Position();
    const float nearPlane = GCamera::main()->cameraBase()->NearPlane();
    const std::uint32_t layers = GCamera::main()->cameraBase()->LayerMask();
    Start();
    // A second start in a row must not replace what was remembered at the first, or Pause would
    // give back the AR camera instead of the lobby's.
    Start();
    Steps();
    EXPECT_FALSE(Garden().IsActiveCamera(CameraIndex::All));

    m_viewer->Pause();

    EXPECT_FALSE(ARViewer::IsPlaying());
    EXPECT_FALSE(m_session->isRunning);
    EXPECT_TRUE(Garden().IsActiveCamera(CameraIndex::All));
    EXPECT_LT(Distance(Rig().Position(), home), 0.001f);
    EXPECT_EQ(Rig().WorldScale(), engine::Vector3::One());
    EXPECT_EQ(GCamera::main()->cameraBase()->NearPlane(), nearPlane);
    EXPECT_EQ(GCamera::main()->cameraBase()->LayerMask(), layers);
}

TEST_F(ARTest, OneFingerMovesTheStageAndTwoScaleItByTheirOwnWayOnly) {
    using enum engine::InputEvent::Kind;
    PlaceStage();
    Finger(0, FingerDown, 200);
    Finger(0, FingerMove, 150);
    // Taken after a first move, so the comparison covers just the way from 150 to 100.
    const float cameraX = Rig().Position().x;
    Finger(0, FingerMove, 100);
    EXPECT_GT(Rig().Position().x, cameraX) << "the stage goes left with the finger, so the camera goes right";

    Finger(1, FingerDown, -200);
    Finger(1, FingerMove, -150);
    Finger(0, FingerMove, 80);
    Finger(0, FingerMove, 60);
    // Counted from the second finger's move, when the two are 150 + 100 = 250 pixels apart. They
    // end at 210, which is the 40 in the formula. On a screen with a diagonal of 1000 that gives
    // 30 + 40 / 200 * 30 = 36. Closing the fingers makes the root larger.
    EXPECT_NEAR(Root().LocalScale().y, 30.0f + 40.0f / (Length(engine::Screen::Size()) * 0.2f) * 30.0f, 0.01f);
    // Now the fingers are 450 apart, which would take the scale far below its start. It stops at
    // 30, the lower limit.
    Finger(0, FingerMove, 300);
    EXPECT_EQ(Root().LocalScale().y, 30.0f);

    Finger(1, FingerUp, -150);
    const float left = Rig().Position().x;
    Finger(0, FingerMove, 200);
    EXPECT_GT(Rig().Position().x, left) << "the finger that stays moves it again";
    EXPECT_EQ(Root().LocalScale().y, 30.0f);
}

TEST_F(ARTest, LeavingDuringAnInterruptionLetsTheGameGoOnAtItsSpeed) {
    GameTimerTF& timers = Holder<GameTimerTF>();
    // A speed other than 1 shows whether the game gets back its own speed or merely the normal
    // one.
    timers.ChangeRootTimeScale(TimerType::Stage, 2.0f, 0.0f);
    PlaceStage();
    m_session->Listener().OnInterruptionEnded();
    Pass(1.5);
    // The interruption holds the stage's time. Leaving in this state must not keep the 0 as the
    // speed to return to.
    EXPECT_EQ(timers.GetRootTimeScale(TimerType::Stage), 0.0f);

    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnPauseARSession);
    Steps();
    EXPECT_FALSE(ARViewer::IsPlaying());
    EXPECT_EQ(timers.GetRootTimeScale(TimerType::Stage), 2.0f);
}

TEST_F(ARTest, APauseAroundTheStartOfAnInterruptionEndsWithIt) {
    PlaceStage();
    // Both orders run on the same viewer, so the second round also shows that the first has left
    // nothing behind.
    for (const bool isPausedFirst : {false, true}) {
        SCOPED_TRACE(isPausedFirst);
        if (!isPausedFirst) m_session->Listener().OnInterruptionEnded();
        Steps(2);
        const engine::Ref<BattlePauseUI> pause = CreateUIView<BattlePauseUI>();
        pause->Open(Tween::No);
        if (isPausedFirst) m_session->Listener().OnInterruptionEnded();
        Pass(1.5);
        pause->OnClickResume();
        Pass(1.5);
        EXPECT_TRUE(m_session->isRunning);
        // After the interruption the stage has to be placed anew. Its time runs again once the
        // place is confirmed.
        FindTable();
        Play("wait for ARConfirmHUD\ntouch ARConfirmHUD/Confirm\nwait gone ARConfirmHUD");
        EXPECT_EQ(Holder<GameTimerTF>().GetRootTimeScale(TimerType::Stage), 1.0f);
        EXPECT_FALSE(QZTriggerSystem::Instance()->pauseProcess);
    }
}

TEST_F(ARTest, AQuestionThatIsStillBeingMadeIsNotAskedAfterLeaving) {
    Start();
    const engine::RoutineHandle opening = engine::AsyncStepExecutor::Start(ARConfirmHUD::Open({}));
    // Makes sure that the opening is really under way; otherwise the pause below would not fall
    // into it.
    ASSERT_TRUE(opening.IsRunning());
    m_viewer->Pause();
    WaitUntil([&] { return !opening.IsRunning(); });
    Play("wait 1s\nexpect no ARConfirmHUD");
}

TEST_F(ARTest, AnotherSceneEndsTheSession) {
    Start();
    FindTable();
    // The question is on the screen before the scene changes, so it has to be taken away along
    // with the session.
    Play("wait for ARConfirmHUD\nload CustomizeScene\nwait for Greeting");
    EXPECT_FALSE(ARViewer::IsPlaying());
    EXPECT_FALSE(m_session->isRunning);
    Play("expect no ARConfirmHUD");
}

} // namespace
} // namespace game
