/*
 * Runs effect components in a small engine and checks where things end up or which pixels they
 * draw. The BehaviourTest cases build objects from text, step frames and compare positions with
 * values worked out by hand. The MirrorTest case draws a scene, reads back the reflection texture,
 * and then checks what the mirror gives up while out of view and that a capture leaves the camera
 * without a target.
 */
#include "effects/behaviours/BillboardPlane.h"
#include "effects/behaviours/CaptureImage.h"
#include "effects/reflection/PlanarReflection.h"
#include "engine/input/Gyroscope.h"
#include "tests/core/ClientFixture.h"
#include "tests/effects/TemplateText.h"
#include "tests/engine/draw/Stage.h"

namespace game {
namespace {

using engine::Vector3;

using BehaviourTest = ClientFixture;

TEST_F(BehaviourTest, ABillboardTurnsItsAxisToTheCamera) {
    InstantiateText("object Camera { position (0, 3, -4), Camera { m_role = Main } }");
    // The camera is 5 units from the plane at the origin, and (0, 3, -4) / 5 gives this direction.
    const Vector3 toCamera{0.0f, 0.6f, -0.8f};
    const std::pair<std::string, Vector3> cases[] = {
        {"Auto", Vector3::Forward()}, {"X", Vector3::Right()}, {"Y_Reverse", -Vector3::Up()}};
    for (const auto& [axis, own] : cases) {
        // The angle of 40 may spin the plane about the chosen axis but must not tilt that axis
        // away from the camera.
        const auto plane = InstantiateText("object Plane { BillboardPlane { rotateAngle = 40, axis = " + axis + " } }");
        RunFrame();
        EXPECT_LT(Distance(plane->Rotation() * own, toCamera), 0.001f) << axis;
    }
}

TEST_F(BehaviourTest, AChainOfBonesLagsBehindAndComesToRestInItsPose) {
    const auto head = InstantiateText(R"(object Head { position (0, 5, 0)
        object Hair { SwingBone { drag = 5, m_InitPos = (0, -1, 0) } object Tip { position (0, -1, 0) } } })");
    const auto tip = head->FindByName("Tip");
    // Lets the chain settle before it is moved.
    m_engine->RunFrames(3, 0.02);
    head->SetPosition({0.5f, 5.0f, 0.0f});
    RunFrame();
    EXPECT_EQ(tip->Position(), (Vector3{0.5f, 3.0f, 0.0f})) << "only shifted";

    head->SetLocalEulerAngles({0.0f, 0.0f, 30.0f});
    // Two units below the head, turned by 30 degrees: x is 0.5 + 2 * sin 30 = 1.5. One frame later
    // the tip must still be short of 1.2, and after 20 more it must have arrived.
    const Vector3 atRest = head->LocalToWorld().Point({0.0f, -2.0f, 0.0f});
    m_engine->RunFrames(1, 0.02);
    EXPECT_LT(tip->Position().x, atRest.x - 0.3f);
    m_engine->RunFrames(20, 0.02);
    EXPECT_LT(Distance(tip->Position(), atRest), 0.001f);
}

TEST_F(BehaviourTest, LayersFollowTheTiltWithinTheirBoundsAndRestWithoutASensor) {
    const auto layer = InstantiateText(R"(object Picture { ParallexManager {} GyRotate {}
        object Layer { position (1, 2, 0), ParallexObject { boundSize = (10, 20) } } })")
                           ->Child(0);
    m_engine->RunFrames(5, 0.1);
    EXPECT_EQ(layer->LocalPosition(), (Vector3{1, 2, 0}));

    engine::Gyroscope::SetReading({{.gravity = {-0.2f, 0.0f, -1.0f}, .rotationRateUnbiased = {0.0f, 5.0f, 0.0f}}});
    m_engine->RunFrames(10, 0.1);
    // From (1, 2) the layer goes up by 20, its whole bound in y, and left by 2.5, within its bound
    // of 10 in x.
    EXPECT_LT(Distance(layer->LocalPosition(), {-1.5f, 22.0f, 0.0f}), 0.001f);
    EXPECT_NEAR(engine::GlobalProperties::Values().FindVector("_GlobalGyRotation")->x, -1.0f, 0.001f);
}

using MirrorTest = engine::Stage;

TEST_F(MirrorTest, ShowsItsOwnRenderersUpsideDownWithoutOutlinesAndLeavesThemAsTheyWere) {
    const auto camera = AddCamera();
    camera->SetProjection(engine::Projection::Perspective);
    const auto mirror = InstantiateText(R"(object Pond { scale (9, 0.01, 9), MeshRenderer { m_mesh = "Cube" }
        PlanarReflection { _RenderTexSizeX = 64, _RenderTexSizeY = 64, NearClipOffsetType = CalculateObliqueMatrix
                           ReflectionMaterial = "Water" } })",
                                        {{"Cube", engine::Mesh::Cube()}, {"Water", Plain(engine::Blue)}})
                            ->GetComponent<PlanarReflection>();
    camera->Owner().SetPosition({0.0f, 1.0f, -10.0f});
    const auto outline = engine::Material::Make(
        engine::Shader::FromText("shader \"Test/Outline\"\nvertex\nvoid main() { gl_Position = ToClip(a_position); }\n"
                                 "fragment\nvoid main() { o_color = vec4(1.0); }\n",
                                 "Outline.shader"));
    const auto mirrored = AddQuad(engine::Red, {-2.0f, 2.0f, 0.0f});
    // Registered like the red quad above, but under the pond's surface, so the reflection has to
    // cut it off.
    const auto sunken = AddQuad(engine::Red, {0.0f, -3.0f, 0.0f});
    AddQuad(engine::Green, {2.0f, 2.0f, 0.0f});
    // The outline would paint white over the red, so a red pixel below also shows that it was left
    // out.
    mirrored->SetSharedMaterials({Plain(engine::Red), outline});
    // One renderer is given twice and must be kept once, hence the size of 2 below.
    mirror->AddReflectionRenderers({sunken, mirrored, mirrored});
    const auto own = mirrored->Materials();
    Draw();

    const auto texture = mirror->ReflectionMaterial->GetTexture("_ReflectionTexture");
    ASSERT_TRUE(texture);
    const engine::Picture image = texture->ReadPixels();
    // Rows count from the bottom. The reflection moves the quad from height 2 to -2, which is 3
    // below the camera. At about 5.5 pixels a unit that is row 32 - 17 = 15, and 2 units to the
    // left is column 21.
    EXPECT_EQ(image.At(21, 15), engine::Red);
    EXPECT_NEAR(image.At(43, 15).g, 128, 6) << "not registered";
    EXPECT_NEAR(image.At(32, 43).g, 128, 6) << "below the surface";
    EXPECT_EQ(mirror->ReflectionRenderers.size(), 2u);
    EXPECT_EQ(mirrored->Owner().Layer(), 0);
    EXPECT_EQ(mirrored->Materials(), own);

    camera->Owner().SetLocalEulerAngles({0.0f, 180.0f, 0.0f});
    Draw();
    // The local Ref reads as false once its texture is destroyed, so this checks the component and
    // the texture together.
    EXPECT_FALSE(mirror->IsEnabled() || texture) << "an unseen mirror keeps nothing";
    // Facing the pond again must switch the component back on, although it was disabled.
    camera->Owner().SetRotation({});
    Draw();
    EXPECT_TRUE(mirror->IsEnabled());

    const auto captured = CaptureImage::CaptureTarget(*camera, engine::RenderTexture::Make(Side, Side));
    EXPECT_EQ(captured->ReadPixels().At(43, 37), engine::Green);
    EXPECT_FALSE(camera->Target());
}

} // namespace
} // namespace game
