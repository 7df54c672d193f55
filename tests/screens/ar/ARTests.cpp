#include "camera/rig/GCamera.h"
#include "core/util/AssetLoads.h"
#include "core/util/SceneObjects.h"
#include "engine/draw/Camera.h"
#include "screens/ar/ARManageriOS.h"
#include "screens/ar/ARViewer.h"
#include "tests/screens/lobby/LobbyFixture.h"

namespace game {
namespace {

/// A session whose planes the test reports itself.
struct ScriptedTracking : engine::WorldTracking {
    void Run(const engine::TrackingConfiguration&, RunOptions) override { isRunning = true; }
    void Pause() override { isRunning = false; }
    engine::TrackedPose CameraPose() const override { return {{0, 1, 0}, engine::Quaternion::Euler(45, 0, 0)}; }
    engine::Matrix4 CameraProjection() const override { return engine::Matrix4::Perspective(60, 0.5f, 0.01f, 30); }
    engine::Ref<engine::RenderTexture> CameraPicture() override { return nullptr; }
    engine::ITrackingListener& Listener() { return *m_listener; }

    bool isRunning = false;
};

class ARTest : public LobbyFixture {
protected:
    ARTest() {
        engine::WorldTracking::SetSession(m_session);
        Enter();
        m_viewer =
            SundriesFunc::Instantiate(SundriesFunc::LoadAsset<engine::GameObject>(ARViewer::AssetPath), UsePool::No)
                ->GetComponent<ARViewer>();
        m_viewer->Caching();
    }

    static engine::GameObject& Rig() { return GCamera::main()->Owner(); }
    void Start() {
        m_viewer->Init(GCamera::main()->cameraBase());
        GCamera::main()->SetEmptyCamera();
    }

    std::shared_ptr<ScriptedTracking> m_session = std::make_shared<ScriptedTracking>();
    engine::Ref<ARViewer> m_viewer;
};

TEST_F(ARTest, ThePointOfTheFirstPlaneInTheMiddleOfTheScreenBecomesTheOrigin) {
    Start();
    m_session->Listener().OnAnchorAdded({"Table", {{5, -1, 5}, {}}});
    m_session->Listener().OnAnchorAdded({"Table", {{0, -9, 0}, {}}});
    m_session->Listener().OnAnchorAdded({"Floor", {{0, -3, 0}, {}}});
    Steps();

    EXPECT_TRUE(m_viewer->IsDetectPlane());
    EXPECT_FALSE(m_viewer->IsReady());
    EXPECT_EQ(m_viewer->GetPlaneCount(), 2);
    EXPECT_FALSE(ARManageriOS::instance()->GetPlaneTransform(2));
    EXPECT_LT(Distance(Rig().LocalPosition(), {0, 2, -2}), 0.01f);
}

TEST_F(ARTest, PausingGivesTheCameraAndTheStageBack) {
    const engine::Vector3 home = Rig().Position();
    const float nearPlane = GCamera::main()->cameraBase()->NearPlane();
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
}

} // namespace
} // namespace game
