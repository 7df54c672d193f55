/*
 * Runs camera effects, layer overlays and text mesh effects through short stretches of time and
 * compares the camera, materials and objects with numbers worked out by hand. Camera effects go in
 * through m_kind, whose AddEffect returns an ID for taking them out early. Overlays are created by
 * the one shared LayerEffectMng and started by Initialize, whose ID finds or destroys them. Each
 * Pass adds to the age of what is already running, so moving one changes the numbers expected
 * after it.
 */
#include "battle/actions/player/MBActionBase.h"
#include "core/prefs/GameOption.h"
#include "core/scene/SceneObjects.h"
#include "effects/camera/CameraEffects.h"
#include "effects/layers/LayerEffectComponents.h"
#include "effects/text/TextMeshEffects.h"
#include "engine/canvas/SceneLabel.h"
#include "engine/draw/scene/ImageEffects.h"
#include "tests/effects/EffectFixture.h"

namespace {

using namespace engine;
using namespace game;
using LayerType = LayerEffectMng::LayerType;

class ScreenEffectTest : public EffectFixture {
protected:
    ScreenEffectTest() {
        // The shaders exist before a test body runs, and m_shaders keeps them referenced until it
        // has ended.
        for (const char* name : {"SolidColorAlpha", "DissolveDiffuse", "DiffuseEmissive", "DiffuseEmissive_Alphablend"})
            m_shaders.emplace_back(MakeShader(std::string("Extern/LayerEffect/") + name));
    }

    template <class Effect, class... Arguments>
    int Add(Arguments... arguments) {
        // The nullptr takes the place of the action player, the last argument of these
        // constructors, so the effect isn't tied to an actor's pace.
        return m_kind->AddEffect(std::unique_ptr<CEBase>(new Effect(arguments..., nullptr)));
    }

    std::vector<AssetRef<Shader>> m_shaders;
    LayerEffectMng& m_overlays = LayerEffectMng::Instance();
};

TEST_F(ScreenEffectTest, AShakeRisesAndDiesDownAroundTheCamerasPlace) {
    Add<CEQuake>(1.0f, 0.5f, 0.75f, 2.0f);
    // Upper bounds after each eighth of a second: the shake rises to 2 within a quarter of a
    // second, holds until 0.5, then loses 0.5 a step and is over at 1.
    for (const float strength : {1.0f, 2.0f, 2.0f, 2.0f, 1.5f, 1.0f, 0.5f, 0.0f, 0.0f}) {
        Pass(0.125);
        const Vector3 place = m_eye->Position();
        // The bound holds for each axis by itself, not for the length of the offset.
        EXPECT_LE(std::max({std::abs(place.x), std::abs(place.y), std::abs(place.z)}), strength);
        // The camera must be off its place while there is strength left, and exactly back on it
        // afterwards, without a remainder.
        EXPECT_EQ(place == Vector3(), strength == 0.0f);
    }
}

TEST_F(ScreenEffectTest, AZoomMovesAsideAndTowardsItsActorUntilThatHasLeft) {
    void (*const leavings[])(const Ref<GameObject>&) = {
        [](const Ref<GameObject>& actor) { DestroyNow(actor); },
        [](const Ref<GameObject>& actor) { actor->SetActive(false); }, // as on the way to the bench or into its pool
    };
    for (const auto leave : leavings) {
        const Ref<GameObject> actor = GameObject::Make("Actor");
        actor->SetPosition({0, 3, 4});
        m_kind->AddEffect(
            std::make_unique<CEZoom>(1, 5, Curve::Linear(0, 0, 1, 1), actor->AddComponent<MBActionBase>()));
        Pass(0.5);
        // Halfway along the linear curve the camera has covered half of the actor's height, 1.5 of
        // 3.
        EXPECT_LT(Distance(m_eye->Position(), {0, 1.5f, 4}), 0.001f);
        leave(actor);
        // Half of the zoom's second is still to come, so only the actor's leaving can bring the
        // camera back in this one frame.
        RunFrame();
        EXPECT_EQ(m_eye->Position(), Vector3());
    }
}

TEST_F(ScreenEffectTest, OverlappingEffectsGiveBackWhatTheFirstOneFound) {
    const Ref<Bloom> bloom = m_eye->AddComponent<Bloom>();
    // Bloom off, intensity 1 and layer mask 7 are the state that must return once the last
    // overlapping effect is gone.
    bloom->SetEnabled(false);
    bloom->SetIntensity(1);
    const Ref<GameObject> hero = GameObject::Make("Hero");
    m_camera->SetLayerMask(7);

    Add<CEBloom>(1.0f, 0.9f, 3.0f, 2.0f, Curve::Linear(0, 0, 1, 1));
    Add<CEBlackOut>(1.0f, 8u, 3, hero);
    Pass(0.625);
    EXPECT_EQ(bloom->Intensity(), 2);
    EXPECT_EQ(bloom->Threshold(), 0.9f);
    // Neither of these ends by itself here: one has the longest possible duration, and for the
    // blackout a duration of 0 sets no end.
    const int glow = Add<CEBloom>(std::numeric_limits<float>::max(), 0.5f, 9.0f, 1.0f, std::nullopt);
    const int dark = Add<CEBlackOut>(0.0f, 16u, 4, hero);
    // The first pair, with a duration of 1, runs out during this pass. Its end must not put back
    // the old state while the second pair still needs its own.
    Pass(2);
    EXPECT_TRUE(bloom->IsEnabled());
    EXPECT_EQ(bloom->Intensity(), 9);
    EXPECT_EQ(m_camera->LayerMask(), 16u);

    m_kind->RemoveEffect(glow);
    m_kind->RemoveEffect(dark);
    // Constructing an effect must change nothing before it is added, so the mask stays 7 and the
    // hero stays on layer 0.
    const CEBlackOut neverAdded(1, 32, 5, hero, nullptr);
    EXPECT_FALSE(bloom->IsEnabled());
    EXPECT_EQ(bloom->Intensity(), 1);
    EXPECT_EQ(m_camera->LayerMask(), 7u);
    EXPECT_EQ(hero->Layer(), 0);
}

TEST_F(ScreenEffectTest, OverlaysFillTheViewAndCountOnTheirLayerUntilTheyEnd) {
    m_kind->SetEnabled(false); // it would choose the field of view
    m_camera->SetFieldOfView(90);
    // With 90 degrees the view is as high above its middle as it is far away, and the aspect makes
    // it half as wide. At distance 5.3 that gives the half extents 5.3 and 2.65 expected below as
    // scale.
    m_camera->SetAspect(0.5f);
    const auto fade = m_overlays.Create<LEFadeInOut>(LayerType::NextActor);
    const int fadeID = fade->Initialize(1, Color::White(), Curve::Linear(0, 1, 1, 0), nullptr);
    const int burnID = m_overlays.Create<LEBurnDissolve>(LayerType::Top)->Initialize(9, {}, 1, {}, {}, {}, nullptr);
    Pass(0.75);
    // The fade falls from 1 to 0 in one second, so 0.25 of the alpha is left after 0.75.
    EXPECT_EQ(fade->GetComponent<Renderer>()->Properties().FindVector("_Color")->w, 0.25f);
    EXPECT_LT(Distance(fade->Owner().Position(), {0, 0, 5.3f}), 0.001f);
    EXPECT_LT(Distance(fade->Owner().LocalScale(), {2.65f, 5.3f, 1}), 0.001f);
    EXPECT_EQ(m_overlays.currentTopLayer(), LayerType::Top);
    // The ID is in use, but by an effect of another type, so a typed search must not return it.
    EXPECT_FALSE(m_overlays.FindEffect<LEImage>(burnID));

    m_overlays.DestroyByUniqueID(burnID);
    EXPECT_EQ(m_overlays.currentTopLayer(), LayerType::NextActor);
    // One number checks both layers: 10 means one user of EffectLayer2 and none of EffectLayer3.
    EXPECT_EQ(UsersOf("EffectLayer2") * 10 + UsersOf("EffectLayer3"), 10);
    Pass(0.375);
    EXPECT_FALSE(m_overlays.FindEffect(fadeID));
    // The ended overlay's object is only switched off, not destroyed, so it can still be asked
    // here.
    EXPECT_FALSE(fade->Owner().IsActive());
    EXPECT_EQ(UsersOf("EffectLayer2"), 0);
}

TEST_F(ScreenEffectTest, AnImageMadeWithoutImageEffectsStaysUnseen) {
    const auto earlier = Make("Earlier", "LEImageComponent {}"); // fills the pool with copies that have quads
    Pass(0.25);
    DestroyNow(earlier);
    GameOption::Instance().SetImageEffect(ImageEffectEnum::Off);
    // This overlay may get a used copy whose quad was visible. It must be hidden when it is made,
    // and turning the option on later must not reveal it.
    Make("Mist", "LEImageComponent {}");
    Pass(0.25);
    GameOption::Instance().SetImageEffect(ImageEffectEnum::On);
    Pass(0.25);
    ASSERT_EQ(m_overlays.listEffect().size(), 1u);
    EXPECT_FALSE(m_overlays.listEffect().front()->GetComponent<Renderer>()->IsEnabled());
}

TEST_F(ScreenEffectTest, AnObjectOnALayerKeepsItsPlaceInThePicture) {
    m_kind->SetEnabled(false); // it would choose the field of view
    m_camera->SetFieldOfView(90);
    m_camera->SetAspect(0.5f);
    Template("Leaves", "");
    const auto holder =
        Make("Air", R"(position (1, -1, 0) PrefabToLEComponent { layerType = Top objLoaded = "Leaves" })");
    Pass(1);
    const auto leaves = holder->GetComponent<PrefabToLEComponent>()->objInst();
    // The holder's 1 and -1 are multiplied by 2.65 and 5.3, half the width and height of this view
    // at distance 5.3.
    EXPECT_LT(Distance(leaves->Position(), {2.65f, -5.3f, 5}), 0.001f);
    EXPECT_NEAR(leaves->LocalScale().x, 2.414f, 0.001f);
    for (const bool isShown : {false, true}) {
        holder->SetActive(isShown); // as scenery of another time of day
        EXPECT_EQ(leaves->IsActive(), isShown);
    }
    DestroyNow(holder);
    EXPECT_EQ(UsersOf("EffectLayer3"), 0);
}

TEST_F(ScreenEffectTest, AnObjectThatHasLeftItsLayerIsLeftToItsNextUser) {
    const auto gust = Template("Gust", "AutoDestroyObject { referenceType = Auto m_destroyDuration = 0.5 }");
    const auto holder = Make("Air", R"(PrefabToLEComponent { objLoaded = "Gust" })");
    Pass(0.125);
    const auto copy = holder->GetComponent<PrefabToLEComponent>()->objInst();
    Pass(1);
    // The gust ended itself after half a second, so its copy is free and goes to the next caller.
    // The checks below mean something only if it is the same object, hence the assertion.
    ASSERT_EQ(SundriesFunc::Instantiate(gust, {1, 2, 3}, {}), copy);
    Pass(0.125);
    // The first holder still remembers the copy, but its end must neither move nor switch off what
    // now belongs to someone else.
    DestroyNow(holder);
    EXPECT_EQ(copy->Position(), (Vector3{1, 2, 3}));
    EXPECT_TRUE(copy->IsActive());
}

TEST_F(ScreenEffectTest, EffectsRunAtThePaceOfTheirActionPlayer) {
    const struct {
        float fps;
        // A rate of 30 would be normal pace: 15 stretches one second to 2, and 60 shortens the
        // blur to 0.5. At 0 nothing advances until the player is destroyed at 3, and then the full
        // second runs, which makes 4.
        double blurSeconds;
        double fadeSeconds;
    } cases[] = {{15, 2, 2}, {0, 4, 4}, {60, 0.5, 1}}; // an overlay takes no steps of more than a tenth of a second
    const Ref<MotionBlur> blur = m_eye->AddComponent<MotionBlur>();
    for (const auto& [fps, blurSeconds, fadeSeconds] : cases) {
        const auto player = GameObject::Make("Actor")->AddComponent<MBActionBase>();
        RunFrame();
        player->SetFPS(fps, MBActionBase::Spawned::Follow);
        m_kind->AddEffect(std::make_unique<CEMotionBlur>(1, 0.5f, false, player));
        const int fadeID = m_overlays.Create<LEFadeInOut>(LayerType::Top)->Initialize(1, {}, {}, player);

        double blurred = 0, faded = 0;
        // Eighths add up exactly in binary, so the times can be compared with ==. Five seconds
        // outlast the longest case, and nothing is left over for the next one.
        for (double time = 0; time < 5; time += 0.125) {
            if (time == 3) DestroyNow(&player->Owner()); // what stood still with it runs out
            if (blur->IsEnabled()) blurred += 0.125;
            Pass(0.125);
            if (m_overlays.FindEffect(fadeID)) faded += 0.125;
        }
        EXPECT_EQ(blurred, blurSeconds) << fps;
        EXPECT_EQ(faded, fadeSeconds) << fps;
    }
}

TEST_F(ScreenEffectTest, ALetterIsTurnedAndStandsOnItsShadowAndOutline) {
    const auto label = Make("Label", "TextRotate {} TextOutlineWithShadow { m_OutlineCount = 4 }");
    std::vector<BatchVertex> letter;
    // Two triangles form a letter 2 wide and 4 high, with its middle at (1, 2).
    for (const Vector3& corner : {Vector3{0, 0, 0}, {0, 4, 0}, {2, 4, 0}, {2, 4, 0}, {2, 0, 0}, {0, 0, 0}})
        letter.push_back({.position = corner});
    label->GetComponent<TextRotate>()->ModifyMesh(letter);
    label->GetComponent<TextOutlineWithShadow>()->ModifyMesh(letter);

    ASSERT_EQ(letter.size(), 36u);
    // The quarter turn about the middle takes corner (0, 0) to (3, 1). The shadow adds (1, -1),
    // the four outlines add one unit up, right, down and left, and the letter comes last so that
    // it is drawn over them.
    const Vector3 firstCorners[] = {{4, 0, 0}, {3, 2, 0}, {4, 1, 0}, {3, 0, 0}, {2, 1, 0}, {3, 1, 0}};
    for (size_t copy = 0; copy < 6; ++copy)
        EXPECT_LT(Distance(letter[copy * 6].position, firstCorners[copy]), 0.001f) << copy;

    // Each part of the distance is limited to 600 in either direction.
    label->GetComponent<TextOutlineWithShadow>()->SetOutlineDistance({700, -700});
    EXPECT_EQ(label->GetComponent<TextOutlineWithShadow>()->outlineDistance(), (Vector2{600, -600}));
}

TEST_F(ScreenEffectTest, AnOutlineAndAGradientDressALabelInTheScene) {
    const AssetRef<Shader> shader = MakeShader("GUI/Text Shader Gradient");
    const Rect screen = m_camera->PixelRect();
    // The reference resolution is twice the screen, so an outline size of 4 becomes 2 pixels.
    const auto sign = Make("Sign", engine::Format(R"(position (0, 0, 10), SceneLabel {{ m_text = "7" }}
        Text3DOutline {{ outlineSize = 4, outlineColor = #f00, referenceResolution = ({0}, {1}) }}
        Text3DGradient {{ endColor = #0f0 }})",
                                                  screen.width * 2, screen.height * 2));
    RunFrame();

    const auto labels = sign->GetComponentsInChildren<SceneLabel>();
    // The label itself comes first, followed by eight outline copies.
    ASSERT_EQ(labels.size(), 9u);
    EXPECT_EQ(labels[0]->GetMaterial()->GetColor("_BottomColor"), Color(0, 1, 0));
    const Vector3 middle = m_camera->WorldToScreen(sign->Position());
    const Vector2 fromMiddle[] = {{0, 2}, {2, 2}, {2, 0}, {2, -2}, {0, -2}, {-2, -2}, {-2, 0}, {-2, 2}};
    for (size_t copy = 0; copy < 8; ++copy) {
        const SceneLabel& outline = *labels[copy + 1];
        EXPECT_EQ(outline.Text(), "7");
        EXPECT_EQ(outline.GetColor(), Color(1, 0, 0));
        EXPECT_GT(outline.Owner().Position().z, sign->Position().z);
        // The copies stand 2 units deeper along the view. Taking that off first leaves just the
        // sideways shift to be measured in pixels.
        const Vector3 place = outline.Owner().Position() - m_camera->Owner().Forward() * 2.0f;
        EXPECT_LT(Distance((m_camera->WorldToScreen(place) - middle).XY(), fromMiddle[copy]), 0.01f) << copy;
    }
    DestroyNow(sign->GetComponent<Text3DGradient>());
    EXPECT_FALSE(labels[0]->GetMaterial());
}

} // namespace
