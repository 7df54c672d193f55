/*
 * Pins down the conventions of vectors, rotations, matrices and shapes by small worked cases:
 * which way a positive angle turns, in what order rotations and transforms apply, which edges
 * belong to a shape, and what impossible input gives. The tests share no state. Most computed
 * vectors are compared through ExpectNear, while results that have to be exact use EXPECT_EQ.
 */
#include "engine/math/Frustum.h"
#include "engine/math/Ray.h"
#include "engine/math/Rect.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// Measures the length of the whole difference, not each axis. A NaN fails too, since it is not
// less than the tolerance.
void ExpectNear(const Vector3& actual, const Vector3& expected, float tolerance = 0.0001f) {
    EXPECT_LT(Distance(actual, expected), tolerance)
        << "(" << actual.x << ", " << actual.y << ", " << actual.z << "), not (" << expected.x << ", " << expected.y
        << ", " << expected.z << ")";
}

TEST(Space, IsLeftHanded) {
    ExpectNear(Cross(Vector3::Right(), Vector3::Up()), Vector3::Forward());
    ExpectNear(Quaternion::Euler(0, 90, 0) * Vector3::Forward(), Vector3::Right());
    ExpectNear(Quaternion::Euler(90, 0, 0) * Vector3::Forward(), -Vector3::Up());
    ExpectNear(Quaternion::Euler(0, 0, 90) * Vector3::Right(), Vector3::Up());
}

TEST(Space, EulerAnglesTurnAboutZThenXThenY) {
    // Forward is left alone by z, goes down by x, and then turns with y.
    ExpectNear(Quaternion::Euler(90, 90, 0) * Vector3::Up(), Vector3::Right());
    // Turning about z first takes right to up, and x then takes up to forward. With x first, right
    // would stay where it is and end as up.
    ExpectNear(Quaternion::Euler(90, 0, 90) * Vector3::Right(), Vector3::Forward());
}

TEST(Space, EulerAnglesComeBack) {
    // The angles are expected back between 0 and 360. Two cases lie close to straight down and
    // straight up, where y and z are hard to tell apart, hence the wider tolerance.
    const Vector3 cases[] = {{0, 0, 0}, {30, 200, 350}, {350, 10, 180}, {89.9f, 40, 20}, {271, 359, 1}};
    for (const Vector3& angles : cases)
        ExpectNear(Quaternion::Euler(angles).EulerAngles(), angles, 0.02f);

    // Straight down, only the whole rotation is certain.
    const Quaternion down = Quaternion::Euler(90, 70, 25);
    EXPECT_LT(Angle(down, Quaternion::Euler(down.EulerAngles())), 0.01f);
}

TEST(Space, LooksAlongADirection) {
    // The directions need not have length 1. Straight up and down are included because there the
    // usual up vector gives no sideways axis.
    for (const Vector3 direction : {Vector3{1, 2, 3}, Vector3{0, 0, -5}, Vector3{0, 1, 0}, Vector3{0, -1, 0}}) {
        const auto rotation = Quaternion::LookAlong(direction);
        ASSERT_TRUE(rotation);
        ExpectNear(*rotation * Vector3::Forward(), Normalize(direction));
    }
    ExpectNear(*Quaternion::LookAlong({1, 0, 1}) * Vector3::Up(), Vector3::Up());

    const float infinity = std::numeric_limits<float>::infinity();
    // Zero, infinite and NaN input has no direction, so the result is empty and callers have to
    // check it.
    EXPECT_FALSE(Quaternion::LookAlong({}));
    EXPECT_FALSE(Quaternion::LookAlong({infinity, 0, 0}));
    EXPECT_FALSE(Quaternion::LookAlong({std::nanf(""), 0, 1}));
}

TEST(Space, SmallestRotationFromOneDirectionToAnother) {
    // The opposite direction is the special case: the cross product of the two is zero and names
    // no axis.
    for (const Vector3 to : {Vector3{0, 0, 1}, Vector3{0, 0, -1}, Vector3{3, -2, 0.5f}}) {
        ExpectNear(Quaternion::FromTo(Vector3::Forward(), to) * Vector3::Forward(), Normalize(to));
    }
}

TEST(Space, InterpolatesTheShortWay) {
    // From 350 to 10 is +20, so the middle is 360 and is not wrapped to 0. In the next line the
    // way is -20 and the fraction 2 is clamped to 1, giving -10.
    EXPECT_FLOAT_EQ(LerpAngle(350, 10, 0.5f), 360.0f);
    EXPECT_FLOAT_EQ(LerpAngle(10, 350, 2.0f), -10.0f);
    EXPECT_FLOAT_EQ(Lerp(1.0f, 3.0f, -1.0f), 1.0f);

    // The way from 350 to 90 is 100 degrees, so half of it ends at 40.
    const Quaternion half = Slerp(Quaternion::Euler(0, 350, 0), Quaternion::Euler(0, 90, 0), 0.5f);
    EXPECT_LT(Angle(half, Quaternion::Euler(0, 40, 0)), 0.01f);
}

TEST(Space, ZeroVectorsAndZeroScalesStayNumbers) {
    EXPECT_EQ(Normalize(Vector3{}), Vector3{});
    EXPECT_EQ(Angle(Vector3{}, Vector3::Up()), 0.0f);

    // A scale of 0 on y leaves no inverse; the result has to send points to zero instead of to
    // infinities or NaN.
    const Matrix4 flat = Matrix4::Transform({1, 2, 3}, {}, {1, 0, 1});
    EXPECT_EQ(Inverse(flat).Point({5, 5, 5}), Vector3{});
}

TEST(Matrix, TransformScalesThenTurnsThenMovesAndInverts) {
    const Matrix4 matrix = Matrix4::Transform({10, 0, 0}, Quaternion::Euler(0, 90, 0), {1, 1, 2});
    // The scale makes z = 1 into 2, the turn points it along x, and the move adds 10.
    ExpectNear(matrix.Point({0, 0, 1}), {12, 0, 0});
    ExpectNear(Inverse(matrix).Point({12, 0, 0}), {0, 0, 1});

    // The projection makes the bottom row differ from 0 0 0 1, so a shortcut for plain transforms
    // would fail here.
    const Matrix4 product = matrix * Matrix4::Perspective(60, 1.5f, 0.3f, 1000);
    const Matrix4 unit = product * Inverse(product);
    for (int row = 0; row < 4; ++row) {
        for (int column = 0; column < 4; ++column)
            EXPECT_NEAR(unit.At(row, column), row == column, 0.001f);
    }
}

TEST(Matrix, ProjectsIntoClipSpace) {
    const Matrix4 perspective = Matrix4::Perspective(90, 2, 1, 100);
    // With 90 degrees, the upper edge at distance 1 is y = 1. With an aspect of 2, the right edge
    // at 100 is x = 200. Depth goes from -1 at the near plane to 1 at the far one.
    ExpectNear(perspective.Project({0, 1, 1}), {0, 1, -1});
    ExpectNear(perspective.Project({200, 0, 100}), {1, 0, 1});

    const Matrix4 orthographic = Matrix4::Orthographic(0, 720, 0, 1280, -10, 10);
    ExpectNear(orthographic.Project({0, 1280, -10}), {-1, 1, -1});
    ExpectNear(orthographic.Project({720, 0, 10}), {1, -1, 1});
}

TEST(Shapes, RectangleOwnsItsLeftAndLowerEdge) {
    // The rectangle spans 1 to 3 on both axes. Its right and upper edges are outside, so two
    // rectangles side by side share no point.
    const Rect rect{1, 1, 2, 2};
    EXPECT_TRUE(rect.Contains({1, 1}));
    EXPECT_FALSE(rect.Contains({3, 2}));
    EXPECT_FALSE(rect.Contains({2, 3}));
    EXPECT_FALSE(rect.Overlaps({3, 1, 1, 1}));
}

TEST(Shapes, BoundsGrowFromNothing) {
    // Nothing adds nothing when merged, and the first point enclosed becomes both corners.
    Bounds bounds = Bounds::Nothing();
    bounds.Merge(Bounds::Nothing());
    EXPECT_TRUE(bounds.IsNothing());
    bounds.Enclose({5, 5, 5});
    bounds.Enclose({7, 5, 5});
    EXPECT_EQ(bounds, (Bounds{{5, 5, 5}, {7, 5, 5}}));

    // The turn takes x = 5 to 7 into z = -5 to -7, so the smaller and larger corner have to be
    // found again.
    const Bounds turned = bounds.Transformed(Matrix4::Transform({}, Quaternion::Euler(0, 90, 0), Vector3::One()));
    ExpectNear(turned.min, {5, 5, -7});
    ExpectNear(turned.max, {5, 5, -5});
}

TEST(Shapes, RayMeetsWhatLiesAhead) {
    const Ray ray{{0, 0, -5}, Vector3::Forward()};
    // The plane's normal has length 3, yet the distance is the true 6 from z = -5 to 1. A plane
    // behind the start or without a normal is not hit.
    EXPECT_EQ(ray.Hit(Plane::Through({0, 0, 1}, {0, 0, -3})), 6.0f);
    EXPECT_EQ(ray.Hit(Plane::Through({0, 0, -6}, Vector3::Forward())), std::nullopt);
    EXPECT_EQ(ray.Hit(Plane{}), std::nullopt);

    const Bounds box = Bounds::FromCenter({}, {2, 2, 2});
    // The near side is at z = -1, 4 away. A ray that begins inside answers 0 at once.
    EXPECT_EQ(ray.Hit(box), 4.0f);
    EXPECT_EQ((Ray{{}, Vector3::Up()}.Hit(box)), 0.0f);
    EXPECT_EQ((Ray{{0, 0, 5}, Vector3::Forward()}.Hit(box)), std::nullopt);
    EXPECT_EQ((Ray{{0, 2, -5}, Vector3::Forward()}.Hit(box)), std::nullopt);
}

TEST(Shapes, FrustumSeesWhatIsInFrontUpToItsFarPlane) {
    // A view matrix is the inverse of the camera's own transform. From z = -10 the far plane at 20
    // lies at z = 10, so the unit box at 10.4, which begins at 9.9, is still touched.
    const Matrix4 view = Inverse(Matrix4::Transform({0, 0, -10}, {}, Vector3::One()));
    const Frustum frustum(Matrix4::Perspective(60, 1, 0.3f, 20) * view);
    const struct {
        Vector3 center;
        bool isSeen;
    } cases[] = {{{0, 0, 0}, true},    {{0, 0, 10.4f}, true}, {{0, 0, 12}, false},
                 {{0, 0, -12}, false}, {{9, 0, 0}, false},    {{0, -9, 0}, false}};
    for (const auto& [center, isSeen] : cases) {
        EXPECT_EQ(frustum.Touches(Bounds::FromCenter(center, Vector3::One())), isSeen)
            << center.x << " " << center.y << " " << center.z;
    }
}

} // namespace
} // namespace engine
