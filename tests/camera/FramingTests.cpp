#include "camera/rig/GTraceLineCamera.h"
#include "camera/rig/GUseSkillFrontAngleCamera.h"
#include "camera/rig/SimpleCameras.h"
#include "core/scene/SceneObjects.h"
#include "core/util/MathEx.h"
#include "tests/battle/BattleFixture.h"
#include "tests/effects/TemplateText.h"

namespace game {
namespace {

using engine::Vector3;

/// The designed view looks down at the origin, at 45 degrees from 10 above.
class FramingTest : public BattleFixture {
protected:
    static void Choose(const std::string& kind) {
        const auto design =
            InstantiateText(
                "object Design { position (0, 10, -10), rotation (45, 0, 0), Camera { m_enabled = false } " + kind +
                " }")
                ->GetComponent<GCameraBase>();
        GCamera::main()->SetActive(design->GetClass())->Clone(*design);
    }
    void Use(const std::string& kind) {
        Choose(kind);
        Steps();
    }

    static void ExpectEye(const Vector3& place, std::source_location where = std::source_location::current()) {
        const Vector3 eye = GCamera::main()->Owner().Position();
        EXPECT_LT(Distance(eye, place), 0.02f) << "line " << where.line() << ": " << MathEx::Vec3toStr(eye);
    }
    static Vector3 Zoomed(float distance) { return Vector3{0, 10, -10} + Normalize(Vector3{0, -1, 1}) * distance; }
};

TEST_F(FramingTest, TheViewSnapsToTheFightAndFollowsItBeyondItsMargins) {
    const Actor left = Ally(Embercub, {-1, 0, 3});
    const Actor right = Enemy(Capling, {1, 0, 3});
    Use("GTraceLineCamera { moveOffset = (0, 0, 4), zoomInDistance = 2, moveInterpolationDelay = 1 }");
    ExpectEye(Zoomed(2) + Vector3{0, 0, 4});

    const auto moveTo = [&](float z) {
        left->Owner().SetPosition({-1, 0, z});
        right->Owner().SetPosition({1, 0, z});
    };
    moveTo(2.2f);
    Steps(60);
    ExpectEye(Zoomed(2) + Vector3{0, 0, 4});
    moveTo(0);
    Steps(28);
    ExpectEye(Zoomed(2) + Vector3{0, 0, 4});
    Steps(50);
    ExpectEye(Zoomed(2) + Vector3{0, 0, 2});

    SundriesFunc::DestroyImmediate(left);
    SundriesFunc::DestroyImmediate(right);
    Steps(240);
    ExpectEye(Zoomed(0));
}

TEST_F(FramingTest, ADraggedUnitCountsAfterItsDelayAndPullsOnlySoFar) {
    Ally(Embercub, {0, 0, 0});
    Enemy(Capling, {-12, 0, 0})->CmdGhostMode(true);
    Use(R"(GTraceLineExCamera {
        moveOffset = (10, 0, 0), unitWidthDistance = 10, zoomInDistance = 0, includeDragUnit = true
        dragUnitMaxDistance = 4, marginMoveDelay = 0, moveRightInterpolationDelay = 0
    })");
    ExpectEye(Zoomed(0));

    const auto hand = engine::GameObject::Make("Hand");
    hand->SetPosition({14, 0, 0});
    QZActor::CreateActor(Tideling, 1, {.usingType = UsingType::Exhibit})->Owner().SetParent(hand);
    Steps(28);
    ExpectEye(Zoomed(0));
    Steps(300);
    ExpectEye(Zoomed(0) + Vector3{2, 0, 0});
}

TEST_F(FramingTest, TheSimpleKindsMoveAlongTheirSight) {
    Use("GCentoridCamera { zoomInterpolationDelay = 1 }");
    ExpectEye(Zoomed(3));
    DeckUnit(0, DeckStatus::Active, {10, 0, 0});
    Steps(100);
    ExpectEye(Zoomed(-3));

    Use("GFollowPlayerCamera { zoomInDistance = 20, zoomInterpolationDelay = 1 }");
    Steps(100);
    const Vector3 toUnit = Normalize(Vector3{10, -10, 10});
    ExpectEye(Vector3{0, 10, -10} + toUnit * 20);
    Steps();
    ExpectEye(Vector3{0, 10, -10} + toUnit * 20);
}

TEST_F(FramingTest, ACloseUpSwingsAroundItsUnitAndGivesTheCameraBack) {
    const Actor cub = Ally(Embercub, {0, 0, 0});
    Use("GTraceLineExCamera { zoomInDistance = 2 }");
    const auto closeUp = [&] {
        GCamera::main()->SetActive<GUseSkillFrontAngleCamera>()->Initialize(cub, nullptr, 2.0f, {-40, -10, 5, 0},
                                                                            {40, 10, 10, 1});
    };
    closeUp();
    Steps(30);
    ExpectEye({0, 0.5f, 7.5f});
    Steps(31);
    EXPECT_TRUE(GCamera::main()->IsActive<GTraceLineExCamera>());
    ExpectEye(Zoomed(2));

    closeUp();
    Steps(5);
    SundriesFunc::DestroyImmediate(cub);
    Steps();
    EXPECT_TRUE(GCamera::main()->IsActive<GTraceLineExCamera>()) << "its unit has gone to its pool";
}

TEST_F(FramingTest, AKindThatIsChosenDuringACloseUpHasItsOwnPoseAfterIt) {
    const Actor cub = DeckUnit(0, DeckStatus::Active);
    for (const std::string kind :
         {"GStaticCamera {}", "GTraceLineCamera { zoomInDistance = 0 }", "GFollowPlayerCamera { zoomInDistance = 0 }",
          "GCentoridCamera { zoomInDistance = 0, zoomOutDistance = 0 }"}) {
        SCOPED_TRACE(kind);
        GCamera::main()->SetActive<GUseSkillFrontAngleCamera>()->Initialize(cub, nullptr, 0.5f, {0, 0, 5, 0},
                                                                            {0, 0, 5, 0});
        Steps(2);
        Choose(kind);
        GCamera::main()->SetActive<GUseSkillFrontAngleCamera>();
        Steps(20);
        ExpectEye(Zoomed(0));
    }
}

} // namespace
} // namespace game
