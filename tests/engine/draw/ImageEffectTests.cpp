/*
 * Checks what is done to a camera's picture after its objects are drawn, and how samples and
 * lightmaps change the result. Each test draws a small scene through Stage and compares pixels,
 * often before and after an effect is switched. Effects are components on the camera's owner.
 * Samples and lightmaps belong to Screen and Environment, so they hold for whatever is drawn next.
 */
#include "engine/draw/scene/ImageEffects.h"
#include "engine/draw/scene/Light.h"
#include "tests/engine/draw/Stage.h"

namespace engine {
namespace {

using ImageEffectTest = Stage;

TEST_F(ImageEffectTest, BloomSpreadsOnlyWhatIsBrightAndIsFreeWhileOff) {
    const Ref<Camera> camera = AddCamera();
    AddQuad(Red, {-2.5f, 2.5f, 0});
    // With 60 of 255 this quad is too dim to glow.
    AddQuad({0, 0, 60}, {2.5f, -2.5f, 0});
    const Picture plain = Draw();
    const int plainCalls = LastDrawCounts().drawCalls;

    const Ref<Bloom> bloom = camera->Owner().AddComponent<Bloom>();
    for (const int samples : {1, 4}) {
        Screen::SetSamples(samples);
        const Picture picture = Draw();
        // Nine pixels to the right of the red quad's middle, where nothing is drawn without the
        // effect. The pixel in the next check lies just as far from the dim quad and must stay
        // black.
        EXPECT_GT(picture.At(25, 48).r, 10);
        EXPECT_EQ(picture.At(39, 16), Black);
        EXPECT_EQ(picture.At(48, 16), plain.At(48, 16));
    }
    bloom->SetForcedOff(true);
    EXPECT_EQ(Draw().At(25, 48), Black);
    // A bloom that is off must not cost a single further call.
    EXPECT_EQ(LastDrawCounts().drawCalls, plainCalls);
}

TEST_F(ImageEffectTest, MotionBlurLeavesTrailsAndForgetsThemWhenSwitchedOff) {
    const Ref<MotionBlur> blur = AddCamera()->Owner().AddComponent<MotionBlur>();
    blur->SetBlurAmount(0.75f);
    const Ref<MeshRenderer> quad = AddQuad(Red, {-2.5f, 2.5f, 0});
    EXPECT_EQ(Draw().At(16, 48), Red);
    quad->Owner().SetPosition({2.5f, 2.5f, 0});
    const Picture picture = Draw();
    // Three quarters of the old picture remain, 255 * 0.75 = 191, and the new one adds a quarter,
    // about 64.
    EXPECT_NEAR(picture.At(16, 48).r, 191, 2);
    EXPECT_NEAR(picture.At(48, 48).r, 64, 2);

    // Nothing is drawn between the two calls. If the old picture were kept, about 143 of the red
    // would still be seen here.
    blur->SetEnabled(false);
    blur->SetEnabled(true);
    EXPECT_EQ(Draw().At(16, 48), Black);
}

TEST_F(ImageEffectTest, ColourCurvesKeepToTheirCamerasPartAndLeaveTheDepth) {
    AddCamera(-1.0f)->SetClearColor(Color(Blue));
    const Ref<Camera> camera = AddCamera();
    camera->SetViewport({0.5f, 0.0f, 0.5f, 1.0f});
    // Red runs from 1 down to 0 and green is 1 throughout. So red (255, 0, 0) becomes green, and
    // the black background becomes (255, 255, 0).
    camera->Owner().AddComponent<ColorCurves>()->SetCurves(Curve::Linear(0, 1, 1, 0), Curve::Linear(0, 1, 1, 1), {});
    AddQuad(Red, {});
    const Ref<Camera> later = AddCamera(1.0f);
    later->SetViewport(camera->Viewport());
    // This camera keeps the depth it finds. The white quad lies behind the red one and stays
    // hidden only if the effect has left the depth as it was.
    later->SetClear(ClearMode::Nothing);
    camera->SetLayerMask(1);
    later->SetLayerMask(2);
    AddQuad(White, {0, 0, 1}, 1.0f)->Owner().SetLayer(1); // hidden by the red one

    const Picture picture = Draw();
    EXPECT_EQ(picture.At(48, 32), Green);
    EXPECT_EQ(picture.At(48, 60), Color32(255, 255, 0));
    EXPECT_EQ(picture.At(4, 60), Blue);
}

TEST_F(ImageEffectTest, MoreSamplesSmoothEdges) {
    AddCamera();
    // The tilt makes the edges run across pixels; upright edges could fall between them and show
    // no grey at all.
    AddQuad(White, {}, 5.0f)->Owner().SetLocalEulerAngles({0, 0, 20});
    const auto greys = [&] {
        return std::ranges::count_if(Draw().Pixels(), [](Color32 pixel) { return pixel != White && pixel != Black; });
    };
    EXPECT_EQ(greys(), 0);
    Screen::SetSamples(2);
    EXPECT_GT(greys(), 20);
    Screen::SetSamples(1);
    EXPECT_EQ(greys(), 0);
}

using LightmapTest = Stage;

TEST_F(LightmapTest, EachRendererIsLitByItsOwnPartOfItsLightmap) {
    AddCamera();
    const Ref<Mesh> mesh = Mesh::Quad()->Copy();
    mesh->SetSecondUv(mesh->Uv());
    const Ref<Material> material = Material::Make("Lightmapped");
    const auto add = [&](float x, int index, float offset) {
        const Ref<MeshRenderer> quad = AddQuad(White, {x, 0, 0});
        quad->SetMesh(mesh);
        quad->SetSharedMaterial(material);
        quad->SetLightmapIndex(index);
        // The first two numbers scale the uv and the last two move it. Offset 0 reads from 0 to
        // 0.2 and offset 0.8 from 0.8 to 1, each within one pixel of the light picture below, so
        // the colours don't mix.
        quad->SetLightmapPlace({0.2f, 1.0f, offset, 0.0f});
    };
    add(-3, 1, 0.0f);
    add(0, 1, 0.8f);
    // With -1 the renderer has no lightmap and keeps its plain white.
    add(3, -1, 0.0f);
    Picture light(2, 1, Red);
    light.Set(1, 0, Green);
    Environment::SetLightmaps({{}, {Texture::Make(light), nullptr}});

    const Picture picture = Draw();
    EXPECT_EQ(picture.At(13, 32), Red);
    EXPECT_EQ(picture.At(32, 32), Green);
    EXPECT_EQ(picture.At(51, 32), White);
    // The quads still carry index 1, but the list is empty now, so they must be drawn as if they
    // had none.
    Environment::SetLightmaps({});
    EXPECT_EQ(Draw().At(13, 32), White);
}

} // namespace
} // namespace engine
