/*
 * The tests check how a CanvasRect turns anchors, pivot, anchored position and size delta into a
 * rectangle, and how that survives changes of parent, size and position. The fixture's parent is
 * 200 by 100 with its pivot in the middle, so its own space runs from (-100, -50) to (100, 50).
 * Most expected numbers follow from those corners. The last test builds a canvas of its own and
 * fits it to several screen sizes.
 */
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasScaler.h"
#include "engine/draw/device/Screen.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"

#include <gtest/gtest.h>

namespace engine {

namespace {

class CanvasRectTest : public testing::Test {
protected:
    CanvasRectTest() : parent(Make(nullptr)) { parent.SetSize({200.0f, 100.0f}); }

    // The temporary Refs are gone on return, so the reference holds only as long as something else
    // keeps the object, as the tests expect throughout.
    static CanvasRect& Make(const Ref<GameObject>& parent) {
        return *GameObject::Make("Part", parent)->AddComponent<CanvasRect>();
    }

    // Must stay declared before parent: members are built in this order, and the engine has to
    // exist when the first object is made.
    Engine engine;
    CanvasRect& parent; // 200 by 100 around its pivot
};

} // namespace

TEST_F(CanvasRectTest, FollowsItsAnchors) {
    struct Case {
        const char* what;
        Vector2 anchorMin, anchorMax, pivot, position, delta;
        Rect expected; // in the parent's space
    };
    // The size is the anchors' span of the parent plus the delta, and the pivot lies at the anchor
    // point plus the position. In the second case the corner (100, 50) less (10, 5) gives (90, 45)
    // for the upper right, so the rectangle starts at (50, 25). In the third, 200 - 20 leaves a
    // width of 180.
    const Case cases[] = {
        {"a fixed size in the middle", {0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {10, 5}, {40, 20}, {-10, -5, 40, 20}},
        {"held by the upper right corner", {1, 1}, {1, 1}, {1, 1}, {-10, -5}, {40, 20}, {50, 25, 40, 20}},
        {"stretched with margins of 10", {0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}, {-20, -20}, {-90, -40, 180, 80}},
        {"stretched sideways along the bottom", {0, 0}, {1, 0}, {0.5f, 0}, {0, 0}, {0, 30}, {-100, -50, 200, 30}},
        {"the right half", {0.5f, 0}, {1, 1}, {0, 0}, {0, 0}, {0, 0}, {0, -50, 100, 100}},
    };
    for (const Case& one : cases) {
        CanvasRect& rect = Make(&parent.Owner());
        rect.SetAnchors(one.anchorMin, one.anchorMax);
        rect.SetPivot(one.pivot);
        rect.SetSizeDelta(one.delta);
        rect.SetAnchoredPosition(one.position);
        EXPECT_EQ(rect.RectangleIn(parent.Owner()), one.expected) << one.what;
    }
}

TEST_F(CanvasRectTest, ChangesOfTheParentReachAllBelowAtOnce) {
    CanvasRect& middle = Make(&parent.Owner());
    middle.SetAnchors({0, 0}, {1, 1});
    middle.SetSizeDelta({0, 0});
    CanvasRect& corner = Make(&middle.Owner());
    corner.SetAnchors({1, 1}, {1, 1});
    corner.SetAnchoredPosition({0, 0});
    Vector2 heard;
    // The listener runs inside SetSize, with no frame in between, and must already see the new
    // size. The corner's anchored position stays (0, 0), so the sum is the size alone.
    middle.SizeChanged().Add(
        BoundEvent<>::Listener(&middle, [&] { heard = corner.AnchoredPosition() + middle.Size(); }));

    parent.SetSize({400.0f, 300.0f});

    EXPECT_EQ(middle.Size(), (Vector2{400, 300}));
    EXPECT_EQ(heard, (Vector2{400, 300}));
    // The parent's pivot is at the world's origin, so its upper right corner lies at half of 400
    // by 300.
    EXPECT_EQ(corner.Owner().Position(), (Vector3{200, 150, 0}));
}

TEST_F(CanvasRectTest, MovingTheObjectMovesItsAnchoredPosition) {
    CanvasRect& rect = Make(&parent.Owner());
    rect.SetAnchors({1, 1}, {1, 1});
    rect.SetAnchoredPosition({-30, -30});
    // The anchor is the parent's corner (100, 50). An object moved to (0, 0) is thus at (-100,
    // -50) from it, and -30 from it is (70, 20) in local terms.
    rect.Owner().SetLocalPosition({0, 0, 7});
    EXPECT_EQ(rect.AnchoredPosition(), (Vector2{-100, -50}));

    rect.SetAnchoredPosition({-30, -30});
    EXPECT_EQ(rect.Owner().LocalPosition(), (Vector3{70, 20, 7})) << "depth is the object's own";

    // A copy goes on from where the original is, also when it was moved while switched off.
    const Ref<GameObject> copy = Instantiate(Ref<GameObject>(&rect.Owner()), &parent.Owner());
    EXPECT_EQ(copy->LocalPosition(), (Vector3{70, 20, 7}));
    copy->SetActive(false);
    // The second copy takes over an anchored position and is then moved while inactive. Switching
    // it on must not pull it back to the inherited place.
    const Ref<GameObject> second = Instantiate(copy, &parent.Owner());
    second->SetLocalPosition({1, 2, 0});
    second->SetActive(true);
    EXPECT_EQ(second->LocalPosition(), (Vector3{1, 2, 0}));
}

TEST_F(CanvasRectTest, ANewParentKeepsThePlaceInTheWorldOrTheNumbers) {
    CanvasRect& other = Make(nullptr);
    other.SetSize({50.0f, 50.0f});
    other.Owner().SetLocalPosition({1000, 0, 0});
    CanvasRect& rect = Make(&parent.Owner());
    rect.SetAnchors({0, 0}, {0, 0});
    rect.SetAnchoredPosition({10, 10});

    // The rect lies at (-100, -50) + (10, 10) = (-90, -40) in the world. The new parent's lower
    // left corner is at (975, -25), so keeping that place makes the anchored position (-1065,
    // -15).
    rect.Owner().SetParent(&other.Owner(), KeepPlace::World);
    EXPECT_EQ(rect.Owner().Position(), (Vector3{-90, -40, 0}));
    EXPECT_EQ(rect.AnchoredPosition(), (Vector2{-1065, -15}));

    // This time the numbers stay and the place gives way: (-100, -50) plus (-1065, -15) is (-1165,
    // -65).
    rect.Owner().SetParent(&parent.Owner(), KeepPlace::Local);
    EXPECT_EQ(rect.AnchoredPosition(), (Vector2{-1065, -15}));
    EXPECT_EQ(rect.Owner().LocalPosition(), (Vector3{-1165, -65, 0}));
}

TEST_F(CanvasRectTest, TheScalerFitsTheCanvasToTheScreen) {
    struct Case {
        int width, height;
        CanvasFit fit;
        float match;
        float scale;
        Vector2 size;
    };
    // The rows fit a reference of 720 by 1280. A screen of 1440 by 1280 has the ratios 2 and 1:
    // match 0 takes the width's, match 1 the height's, Expand the smaller and Shrink the larger.
    // Halfway, 4 and 1 give their geometric mean 2, not 2.5. The canvas size is the screen divided
    // by the scale.
    const Case cases[] = {
        {1440, 2560, CanvasFit::MatchSides, 0.0f, 2.0f, {720, 1280}},
        {1440, 1280, CanvasFit::MatchSides, 0.0f, 2.0f, {720, 640}},
        {1440, 1280, CanvasFit::MatchSides, 1.0f, 1.0f, {1440, 1280}},
        {2880, 1280, CanvasFit::MatchSides, 0.5f, 2.0f, {1440, 640}}, // between 4 and 1
        {1440, 1280, CanvasFit::Expand, 0.0f, 1.0f, {1440, 1280}},
        {1440, 1280, CanvasFit::Shrink, 0.0f, 2.0f, {720, 640}},
    };
    const Ref<GameObject> object = GameObject::Make("Canvas");
    const Ref<Canvas> canvas = object->AddComponent<Canvas>();
    const Ref<CanvasScaler> scaler = object->AddComponent<CanvasScaler>();
    Canvas::Join(engine);
    for (const Case& one : cases) {
        Screen::SetSize(one.width, one.height);
        scaler->SetFit(one.fit);
        scaler->SetMatch(one.match);
        // The new screen size and settings are applied by running a frame, so the results may be
        // read only after it.
        engine.RunFrame();
        EXPECT_FLOAT_EQ(canvas->ScaleFactor(), one.scale);
        EXPECT_EQ(CanvasRect::Of(*object).Size(), one.size);
        // The upper right corner in the world equals the screen's size in pixels, as the scale
        // makes up for the canvas's smaller size.
        EXPECT_EQ(CanvasRect::Of(*object).WorldCorners()[2],
                  (Vector3{static_cast<float>(one.width), static_cast<float>(one.height), 0}));
    }
}

} // namespace engine
