/*
 * Checks cameras by building small scenes, drawing them and looking at single pixels or at points
 * turned from world to screen and back. Stage gives the helpers that add cameras and quads and
 * draw a frame. Pixels count from the lower left, and the expected places fit a view ten units
 * high on 64 pixels, so one unit is 6.4 pixels and the world's origin lies at (32, 32). Changes to
 * a scene show only in the next Draw, so each step draws again before it looks.
 */
#include "tests/engine/draw/Stage.h"

#include "engine/draw/scene/Light.h"
#include "engine/math/Plane.h"

namespace engine {
namespace {

using CameraTest = Stage;

// The tolerance holds for the whole distance, not for each coordinate: an error of 0.0008 on two
// axes makes 0.00113 and fails at 0.001. A coordinate that is not a number fails as well, since no
// comparison with it is true.
void ExpectNear(const Vector3& expected, const Vector3& actual, float tolerance) {
    EXPECT_LT(Distance(expected, actual), tolerance)
        << actual.x << ", " << actual.y << ", " << actual.z << " in place of " << expected.x << ", " << expected.y
        << ", " << expected.z;
}

TEST_F(CameraTest, UpIsUpAndNearHidesFar) {
    AddCamera();
    AddQuad(Red, {0.0f, 3.0f, 0.0f});   // above
    AddQuad(Green, {3.0f, 0.0f, 0.0f}); // to the right
    AddQuad(Blue, {0.0f, 0.0f, 5.0f});
    AddQuad(White, {0.0f, 0.0f, 1.0f}); // in front of the blue one, whatever the order of making

    const Picture picture = Draw();
    // Three units up are 19.2 pixels, and 32 + 19.2 gives row 51. The same sum to the right gives
    // column 51 for the green quad.
    EXPECT_EQ(picture.At(32, 51), Red);
    EXPECT_EQ(picture.At(51, 32), Green);
    EXPECT_EQ(picture.At(32, 32), White);
    EXPECT_EQ(picture.At(5, 5), Black);
}

TEST_F(CameraTest, WithoutOneTheLastPictureStays) {
    const Ref<Camera> camera = AddCamera();
    const Ref<MeshRenderer> quad = AddQuad(Red, {});
    EXPECT_EQ(Draw().At(32, 32), Red);

    // The quad goes too, so the red seen next can only be left from the earlier picture; once the
    // camera is back, the black shows that it really drew anew.
    camera->SetEnabled(false);
    quad->SetEnabled(false);
    EXPECT_EQ(Draw().At(32, 32), Red);
    camera->SetEnabled(true);
    EXPECT_EQ(Draw().At(32, 32), Black);
}

TEST_F(CameraTest, OnlyClockwiseFacesShow) {
    AddCamera();
    const Ref<Mesh> triangle = Mesh::Make();
    // Lower left, top, lower right: clockwise as the camera sees it. Swapping the last two indices
    // below turns the same triangle round without moving a pixel of it.
    triangle->SetVertices({{-2.0f, -2.0f, 0.0f}, {0.0f, 2.0f, 0.0f}, {2.0f, -2.0f, 0.0f}});
    triangle->SetIndices({0, 1, 2});
    const Ref<MeshRenderer> renderer = AddQuad(Red, {}, 1.0f);
    renderer->SetMesh(triangle);
    EXPECT_EQ(Draw().At(32, 32), Red);

    triangle->SetIndices({0, 2, 1});
    EXPECT_EQ(Draw().At(32, 32), Black);
    Environment::SetCulling(Environment::Culling::Inverted);
    EXPECT_EQ(Draw().At(32, 32), Red);
    // Culling belongs to the Environment, not to the camera or the renderer, so it must be set
    // back before the mirrored case is judged.
    Environment::SetCulling(Environment::Culling::Normal);

    // An object mirrored by its scale shows its outside, not its inside.
    triangle->SetIndices({0, 1, 2});
    // A negative scale on one axis turns the order on screen round. The triangle is the same on
    // both sides of x = 0, so its outline stays and only the choice of the face is put to the
    // test.
    renderer->Owner().SetLocalScale({-1.0f, 1.0f, 1.0f});
    EXPECT_EQ(Draw().At(32, 32), Red);
}

TEST_F(CameraTest, CamerasDrawByDepthIntoTheirOwnPart) {
    AddQuad(Red, {}, 20.0f)->Owner().SetLayer(1);
    AddQuad(Green, {0.0f, 0.0f, 1.0f}, 20.0f)->Owner().SetLayer(2);

    // The number given to AddCamera sets the order: 1 draws before 5, whichever was made first.
    const Ref<Camera> upper = AddCamera(5.0f); // made first, drawn last
    upper->SetLayerMask(1u << 2);
    // Parts are given as fractions from the lower left, so this is the upper left quarter: columns
    // 0 to 31 and rows 32 to 63. Of the three pixels looked at, only (10, 50) lies in it.
    upper->SetViewport({0.0f, 0.5f, 0.5f, 0.5f});
    const Ref<Camera> whole = AddCamera(1.0f);
    whole->SetLayerMask(1u << 1);

    Picture picture = Draw();
    EXPECT_EQ(picture.At(10, 50), Green);
    EXPECT_EQ(picture.At(50, 50), Red);
    EXPECT_EQ(picture.At(10, 10), Red);

    // What the first camera drew lies nearer; without clearing, its depth still counts.
    upper->SetClear(ClearMode::Nothing);
    EXPECT_EQ(Draw().At(10, 50), Red);
    // Clearing the depth alone lets the farther green quad win again.
    upper->SetClear(ClearMode::Depth);
    EXPECT_EQ(Draw().At(10, 50), Green);
    upper->SetEnabled(false);
    EXPECT_EQ(Draw().At(10, 50), Red);
}

TEST_F(CameraTest, ScreenPointsAndWorldPointsMatchWhatIsDrawn) {
    const Ref<Camera> camera = AddCamera();
    // Perspective, a turn about all three axes and a part that isn't centred: a step left out of
    // the conversion would move the point visibly.
    camera->SetProjection(Projection::Perspective);
    camera->Owner().SetPosition({3.0f, 4.0f, -8.0f});
    camera->Owner().SetLocalEulerAngles({20.0f, -15.0f, 5.0f});
    camera->SetViewport({0.25f, 0.0f, 0.75f, 1.0f});
    const Vector3 point{1.0f, 1.5f, 2.0f};
    AddQuad(Red, point, 0.8f);

    const Vector3 onScreen = camera->WorldToScreen(point);
    EXPECT_EQ(Draw().At(static_cast<int>(onScreen.x), static_cast<int>(onScreen.y)), Red);
    // The z of a screen point is the depth along the camera's forward direction, not the straight
    // distance to the point. ScreenToWorld needs it to find the way back.
    EXPECT_NEAR(onScreen.z, Dot(point - camera->Owner().Position(), camera->Owner().Forward()), 0.001f);
    ExpectNear(point, camera->ScreenToWorld(onScreen), 0.001f);
    ExpectNear(point, camera->ViewportToWorld(camera->WorldToViewport(point)), 0.001f);

    const Ray ray = camera->RayThroughScreen(onScreen.XY());
    // The dot product is the way along the ray to the place nearest to the point. That holds only
    // for a direction of length 1, so this checks the length as well.
    ExpectNear(point, ray.At(Dot(point - ray.origin, ray.direction)), 0.001f);
}

TEST_F(CameraTest, AnObliqueNearPlaneCutsAlongThePlane) {
    const Ref<Camera> camera = AddCamera();
    AddQuad(Red, {}, 8.0f);
    // The plane is given in view space: its normal is the world's up as the camera sees it, and
    // the 0 puts it through the camera itself. What lies above is kept, so row 40 stays red and
    // row 24 is cut away.
    const Vector3 above = camera->WorldToView().Direction(Vector3::Up());
    camera->SetViewToClip(camera->ObliqueViewToClip({above.x, above.y, above.z, 0.0f}));
    const Picture picture = Draw();
    EXPECT_EQ(picture.At(32, 40), Red);
    EXPECT_EQ(picture.At(32, 24), Black);
}

TEST_F(CameraTest, DrawsIntoATextureThatOthersShow) {
    AddQuad(Red, {0.0f, 2.5f, 0.0f}, 5.0f)->Owner().SetLayer(1);
    for (const int samples : {1, 4}) {
        const Ref<RenderTexture> texture = RenderTexture::Make(16, 16, {.samples = samples});
        // With -1 this camera draws before the outer one, so the texture is filled by the time the
        // screen quad shows it in the same frame.
        const Ref<Camera> inner = AddCamera(-1.0f);
        inner->SetLayerMask(1u << 1);
        inner->SetClearColor(Color(Blue));
        inner->SetTarget(texture);
        const Ref<Camera> outer = AddCamera();
        outer->SetLayerMask(1u);
        const Ref<MeshRenderer> screen = AddQuad(White, {}, 10.0f);
        screen->SharedMaterial()->SetMainTexture(texture);

        const Picture picture = Draw();
        EXPECT_EQ(picture.At(32, 50), Red);
        EXPECT_EQ(picture.At(32, 10), Blue);
        EXPECT_EQ(texture->ReadPixels().At(8, 12), Red);
        EXPECT_EQ(texture->ReadPixels().At(8, 2), Blue);

        // The new size needs a new picture. Row 24 of 32 is the same relative height as row 12 of
        // 16 before, so the colours must match.
        texture->Resize(8, 32);
        Draw();
        EXPECT_EQ(texture->ReadPixels().Width(), 8);
        EXPECT_EQ(texture->ReadPixels().At(4, 24), Red);
        EXPECT_EQ(texture->ReadPixels().At(4, 4), Blue);
        // All three must go before the next round, or the old outer camera and its screen would
        // still be in the picture.
        DestroyNow(Ref<GameObject>(&inner->Owner()));
        DestroyNow(Ref<GameObject>(&outer->Owner()));
        DestroyNow(Ref<GameObject>(&screen->Owner()));
    }
}

TEST_F(CameraTest, TakesPicturesOfAnySizeAndGivesItsTargetBack) {
    const Ref<Camera> camera = AddCamera();
    // TakePicture must work for a camera that is switched off, and leave it without a target
    // afterwards.
    camera->SetEnabled(false);
    AddQuad(Green, {0.0f, 2.5f, 0.0f}, 5.0f);
    const Picture picture = camera->TakePicture(128, 128);
    ASSERT_EQ(picture.Width(), 128);
    EXPECT_EQ(picture.At(64, 100), Green);
    EXPECT_EQ(picture.At(64, 20), Black);
    EXPECT_FALSE(camera->Target());
    EXPECT_EQ(Draw().At(32, 50), Black) << "a camera that is switched off draws only when asked";

    camera->SetEnabled(true);
    Draw();
    const Picture large = Screen::TakePicture(2);
    ASSERT_EQ(large.Width(), 2 * Side);
    EXPECT_EQ(large.At(64, 100), Green);
}

TEST_F(CameraTest, TellsWhoListens) {
    const Ref<Camera> camera = AddCamera();
    const Ref<MeshRenderer> quad = AddQuad(Red, {});
    std::string calls;
    // The inner lambda takes any arguments, so one helper serves events that pass a camera and
    // events that pass nothing.
    const auto write = [&](const char* text) { return [&calls, text](auto...) { calls += text; }; };
    camera->BeforeDrawing().Add(Callback<Ref<Camera>>(write("<")));
    camera->AfterDrawing().Add(Callback<Ref<Camera>>(write(">")));
    quad->BeforeDrawing().Add(Callback<Ref<Camera>>(write("quad")));
    quad->BecameVisible().Add(Callback<>(write("+")));
    quad->BecameInvisible().Add(Callback<>(write("-")));

    engine.RunFrames(2);
    // The plus comes once, after the camera has finished its first frame, and not again while the
    // quad stays visible.
    EXPECT_EQ(calls, "<quad>+<quad>");
    EXPECT_TRUE(quad->IsVisible());
    calls.clear();
    // A hundred units to the side is far outside the view. The quad's own event stays silent from
    // then on, and the minus comes once.
    quad->Owner().SetPosition({100.0f, 0.0f, 0.0f});
    engine.RunFrames(2);
    EXPECT_EQ(calls, "<>-<>");
}

// As a mirror does it: another camera draws, and the scene changes, just before the surface is drawn.
TEST_F(CameraTest, AListenerMayDrawAnotherCameraAndDestroyWhatIsDrawn) {
    AddCamera();
    const Ref<RenderTexture> texture = RenderTexture::Make(16, 16);
    const Ref<Camera> mirror = AddCamera();
    mirror->SetEnabled(false);
    mirror->SetTarget(texture);
    mirror->SetLayerMask(1u << 5);
    const Ref<MeshRenderer> reflected = AddQuad(Green, {3.0f, 0.0f, 0.0f});
    const Ref<MeshRenderer> doomed = AddQuad(Blue, {-3.0f, 0.0f, 0.0f});
    const Ref<MeshRenderer> surface = AddQuad(Red, {});
    surface->BeforeDrawing().Add(Callback<Ref<Camera>>([&](Ref<Camera>) {
        // The mirror sees layer 5 alone. The quad is lent to it for one drawing and put back, so
        // the outer camera must still show it at column 51.
        reflected->Owner().SetLayer(5);
        mirror->Draw();
        reflected->Owner().SetLayer(0);
        // The reference turns empty once its object is destroyed, so a further call of the
        // listener skips this.
        if (doomed) DestroyNow(Ref<GameObject>(&doomed->Owner()));
    }));
    const Picture picture = Draw();
    EXPECT_EQ(picture.At(32, 32), Red);
    EXPECT_EQ(picture.At(51, 32), Green);
    EXPECT_EQ(picture.At(13, 32), Black);
    // The texture has 16 pixels for the same ten units, so 8 + 3 * 1.6 gives column 12.
    EXPECT_EQ(texture->ReadPixels().At(12, 8), Green);
}

TEST_F(CameraTest, MainIsTheSwitchedOnCameraWithThatRole) {
    AddCamera();
    const Ref<Camera> main = AddCamera(3.0f);
    EXPECT_FALSE(Camera::Main());
    main->SetRole(CameraRole::Main);
    EXPECT_EQ(Camera::Main(), main);
    // Switching off the owner is enough to lose the rank of main camera, though the role itself
    // was not taken away.
    main->Owner().SetActive(false);
    EXPECT_FALSE(Camera::Main());
}

} // namespace
} // namespace engine
