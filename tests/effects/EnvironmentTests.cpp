/*
 * Builds a small stage from text, applies its Day and Night presets and checks what reaches the
 * global environment, the character light, the lightmaps and the scenery. Presets write to global
 * state, so the fixture sets a known ambient light before a stage exists, and the tests compare
 * against that or against Night's values after a change is undone. Most tests make the stage,
 * apply Night and then disturb one thing: a timed change, a model's own camera, a cut lightmap
 * reference or a moving actor. The expected numbers come from the stage text, so the two have to
 * be changed together.
 */
#include "battle/hits/MAHitMaterial.h"
#include "battle/stage/TileAttribute.h"
#include "effects/environment/IntegratedEnvironment.h"
#include "effects/environment/LightmapToPrefab.h"
#include "effects/shadows/ActorShadowControl.h"
#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/ImageEffects.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "engine/objects/Layers.h"
#include "tests/core/ClientFixture.h"
#include "tests/effects/TemplateText.h"

namespace game {
namespace {

using engine::Color;
namespace Environment = engine::Environment;

// Differs from the ambient colours of both presets, so finding it again proves a restore and not a
// leftover.
constexpr Color FoundAmbient{0.1f, 0.2f, 0.3f};
// Equals Night's ambientColor and characterGlobalColor in the stage text.
constexpr Color Dusk{0.5f, 0.25f, 1.0f};

/// A floor of 20 by 20 whose lightmap is dark on the left at night.
std::string StageText(std::string_view clearListEnv) {
    // The floor is turned by 90 degrees to lie flat and spans -10 to 10 in x and z. The four
    // reference values form two rows of dark left and bright right, and the scaleOffset of (1, 1,
    // 0, 0) leaves the coordinates as they are. Night's list of visible objects includes an empty
    // entry, which applying the preset has to tolerate.
    return R"(object Stage {
        QZStage {}
        IntegratedEnvironment {
            clearListEnv = )" +
           std::string(clearListEnv) + R"(
            listEnvironment = [
                { presetName = "Day", listVisibleObject = [@Sun], ambientColor = (1, 1, 1, 1)
                  listEventVisibleObject = [{ eventID = 1, listVisibleObject = [@Fair] }] }
                { presetName = "Night", listVisibleObject = [@Moon, none], ambientColor = (0.5, 0.25, 1, 1)
                  characterGlobalColor = (0.5, 0.25, 1, 1), characterLightGlobalDirection = (2, 0, 0)
                  enableFog = true, fogEnd = 40, enableBloom = true, bloomIntensity = 2
                  listTextureInfo = [{ lightmapFar = "Lightmap" }]
                  listParamInfo = [{ index = 0, scaleOffset = (1, 1, 0, 0) }]
                  listShadeReferenceData = [{ referenceData = [0, 255, 0, 255] }]
                  forceReplaceAttributeName = "Dew" }
            ]
        }
        DefaultEnvironment {}
        LightmapToPrefab {}
        TileAttribute { attribute = [1, 0], listAttrInfo = [{ attr = 2, name = "Dew" }] }
        object Floor {
            layer Terrain_ApplyLightmapShade, rotation (90, 0, 0), scale (20, 20, 1)
            MeshRenderer { m_mesh = "Floor" }
            MeshCollider { m_mesh = "Floor" }
            object Ground { layer Terrain, MeshCollider { m_mesh = "Floor" } }
        }
        object Sun { object Lamp { Light {} } }
        object Moon {}
        object Fair {}
    })";
}

class EnvironmentTest : public ClientFixture {
protected:
    // The layers need their names before the stage text refers to them, and the ambient light has
    // to be in place before a stage can find it. The main camera is where Bloom() looks for its
    // component.
    EnvironmentTest() {
        engine::Layers::SetName(1, "Terrain");
        engine::Layers::SetName(2, "Terrain_ApplyLightmapShade");
        Environment::SetAmbientLight(FoundAmbient);
        CharacterTint::Initialize();
        InstantiateText("object Camera { Camera { m_role = Main } GCamera {} }");
    }

    void MakeStage(std::string_view clearListEnv = "false") {
        // Works on a copy, so the second UV set is not written into the quad that others share.
        // Taking over the first set makes the lightmap run evenly across the floor.
        const auto floor = engine::Mesh::Quad()->Copy();
        floor->SetSecondUv(floor->Uv());
        m_stage =
            InstantiateText(StageText(clearListEnv), {{"Floor", floor}, {"Lightmap", engine::Texture::Make(4, 4)}});
        m_environment = m_stage->GetComponent<IntegratedEnvironment>();
    }
    // The name has to exist in the stage, since the result of the search is used unchecked. Hidden
    // objects must be found too.
    bool IsShown(std::string_view name) const { return m_stage->FindByName(name)->IsActive(); }
    static engine::Ref<engine::Bloom> Bloom() { return engine::Camera::Main()->GetComponent<engine::Bloom>(); }

    engine::Ref<engine::GameObject> m_stage;
    engine::Ref<IntegratedEnvironment> m_environment;
};

TEST_F(EnvironmentTest, APresetBringsItsSceneryAndLightAndTheStageGivesBackWhatItFound) {
    MakeStage();
    EXPECT_FALSE(IsShown("Sun") || IsShown("Moon"));
    m_environment->ApplyPreset("Day");
    EXPECT_TRUE(IsShown("Sun"));
    // The lamp stays off even while the sun that contains it is shown, and Fair waits for its
    // event.
    EXPECT_FALSE(IsShown("Lamp") || IsShown("Fair"));
    m_environment->ApplyEventPreset(1);
    // Applying the current preset again must not undo the event, so Fair stays visible.
    m_environment->ApplyPreset("Day");
    EXPECT_TRUE(IsShown("Fair"));

    m_environment->ApplyPreset("Night");
    EXPECT_TRUE(IsShown("Moon"));
    EXPECT_FALSE(IsShown("Sun") || IsShown("Fair"));
    EXPECT_EQ(Environment::AmbientLight(), Dusk);
    EXPECT_EQ(CharacterTint::currentColor(), Dusk);
    // The preset gives (2, 0, 0); the direction arrives with length 1.
    EXPECT_EQ(CharacterViewLight::currentDirection(), engine::Vector3::Right());
    EXPECT_EQ(Environment::GetFog().mode, engine::FogMode::Linear);
    EXPECT_TRUE(Bloom()->IsEnabled());
    // Both tiles, 1 and 0 before, take the attr 2 of the entry named "Dew".
    EXPECT_EQ(m_stage->GetComponent<TileAttribute>()->attribute, (std::vector<std::uint8_t>{2, 2}));

    // The stage has to give back the global values it changed when it goes, or they would carry
    // over to whatever comes next.
    DestroyNow(m_stage);
    EXPECT_EQ(Environment::AmbientLight(), FoundAmbient);
    EXPECT_EQ(CharacterTint::currentColor(), Color::White());
    EXPECT_EQ(Environment::GetFog().mode, engine::FogMode::Off);
    EXPECT_FALSE(Bloom()->IsEnabled());
    EXPECT_TRUE(Environment::Lightmaps().empty());
}

TEST_F(EnvironmentTest, AStageThatKeepsOnePresetKnowsNoOtherAndTurnsWhite) {
    MakeStage("true");
    m_environment->ApplyPreset("Night");
    ASSERT_TRUE(m_environment->applyPresetInfo());
    // With clearListEnv set, the first preset applied is the one that stays known. Asking for Day
    // still records its name, but there is no info behind it and no scenery is shown.
    m_environment->ApplyPreset("Day");
    EXPECT_EQ(m_environment->applyPresetName(), "Day");
    EXPECT_FALSE(m_environment->applyPresetInfo() || IsShown("Sun") || IsShown("Moon"));
    EXPECT_EQ(Environment::AmbientLight(), FoundAmbient);
    ASSERT_EQ(Environment::Lightmaps().size(), 1u);
    // A white lightmap with zero scale and offset makes every point of the floor read the same
    // full brightness.
    EXPECT_EQ(Environment::Lightmaps()[0].color, engine::Texture::White());
    EXPECT_EQ(m_stage->GetComponentInChildren<engine::Renderer>()->LightmapPlace(), engine::Vector4{});
}

TEST_F(EnvironmentTest, AChangeLandsOnItsTargetAndIsRestoredToItsStart) {
    MakeStage();
    m_environment->ApplyPreset("Night");
    // The length of this frame matters. The results below add up if it counts for the change too:
    // 0.25 + 0.25 is half of the 1 second, so blue falls from 1 to 0.5.
    RunFrame(0.25);
    m_environment->ChangeAmbientColor(1.0f, Color::Black());
    RunFrame(0.25);
    EXPECT_FLOAT_EQ(Environment::AmbientLight().b, 0.5f);
    // Two frames of 0.3 carry the change past its full second, to 1.1, and it must stop at black
    // without overshooting.
    m_engine->RunFrames(2, 0.3);
    EXPECT_EQ(Environment::AmbientLight(), Color::Black());
    // Takes effect at once, without a frame in between, and goes back to Night's colour.
    m_environment->RestoreAmbientColor();
    EXPECT_EQ(Environment::AmbientLight(), Dusk);

    // A duration of zero applies the values within the call. The direction is brought to length 1
    // here as well.
    m_environment->ChangeCharGlobalLight(0.0f, {0, 3, 0}, engine::Texture::White(), 0.2f, 0.9f);
    EXPECT_EQ(CharacterViewLight::currentDirection(), engine::Vector3::Up());
    EXPECT_EQ(CharacterViewLight::currentRampTexture(), engine::Texture::White());
    m_environment->RestoreCharGlobalLight();
    // 0.5 is neither of the two numbers passed above, so it can only be the value from before the
    // change.
    EXPECT_EQ(CharacterViewLight::currentRampRimIntensity(), 0.5f);
    EXPECT_FALSE(CharacterViewLight::currentRampTexture());
}

TEST_F(EnvironmentTest, ShadeIsReadWithinTheReferenceOnly) {
    MakeStage();
    m_environment->ApplyPreset("Night");
    const auto lightmaps = m_stage->GetComponent<LightmapToPrefab>();
    // A reference value of 0 gives a shade of 0.5 and 255 gives 1. Coordinates outside 0 to 1 are
    // held at the nearest edge, so -3 reads the dark left side. An index without a lightmap gives
    // full brightness.
    EXPECT_EQ(lightmaps->GetLightmapShadeValue(0, {0.2f, 0.7f}), 0.5f);
    EXPECT_EQ(lightmaps->GetLightmapShadeValue(0, {-3.0f, 1.0f}), 0.5f);
    EXPECT_EQ(lightmaps->GetLightmapShadeValue(0, {1.0f, 9.0f}), 1.0f);
    EXPECT_EQ(lightmaps->GetLightmapShadeValue(-1, {}), 1.0f);

    // A copy, so the stage's own preset keeps its data.
    EnvironmentInfo cutShort = *m_environment->applyPresetInfo();
    cutShort.listShadeReferenceData[0].referenceData.pop_back();
    lightmaps->UpdateParameters(&cutShort);
    // Three values no longer fill two rows of two, so the reference is not used. The complete one
    // would give 0.5 at this place, which tells the fallback from a normal reading.
    EXPECT_EQ(lightmaps->GetLightmapShadeValue(0, {}), 1.0f);
}

TEST_F(EnvironmentTest, AModelsCameraDrawsInItsOwnLightAndPutsTheStagesBack) {
    MakeStage();
    m_environment->ApplyPreset("Night");
    const auto camera =
        InstantiateText("object Model { Camera {} UIModelGlobalEnvironment {} }")->GetComponent<engine::Camera>();
    // The two callbacks are called by hand so that the global state between them, which a real
    // draw would pass over, can be looked at.
    camera->BeforeDrawing().Call(camera);
    EXPECT_EQ(Environment::GetFog().mode, engine::FogMode::Off);
    EXPECT_EQ(CharacterTint::currentColor(), Color::White());
    camera->AfterDrawing().Call(camera);
    EXPECT_EQ(Environment::GetFog().mode, engine::FogMode::Linear);
    EXPECT_EQ(Environment::AmbientLight(), Dusk);
    EXPECT_EQ(CharacterViewLight::currentDirection(), engine::Vector3::Right());
}

TEST_F(EnvironmentTest, AShadowLiesOnTheSlopeFadesWithHeightAndTellsItsActorOfShade) {
    MakeStage();
    m_environment->ApplyPreset("Night");
    const auto material = engine::Material::Make("Transparent");
    material->SetMainColor({0.0f, 0.0f, 0.0f, 0.55f});
    const auto actor = InstantiateText(R"(object Actor {
        position (-5, 0.5, 1)
        QZActor { currentUsingType = Battle }
        MAHitMaterial {}
        object c_c1 { position (1, 2, 0) }
        object Drag_Dummy { position (0, 1.005, 0) }
        object Shadow { ActorShadowControl {} MeshRenderer { m_materials = ["Shadow"] } }
    })",
                                       {{"Shadow", material}});
    const auto shadow = actor->FindByName("Shadow");
    RunFrame();
    shadow->GetComponent<ActorShadowControl>()->SetRootAlpha(0.5f);
    RunFrame();
    // The shadow follows c_c1 sideways, -5 + 1 = -4, and lies 0.005 above the floor.
    EXPECT_LT(Distance(shadow->Position(), {-4.0f, 0.005f, 1.0f}), 0.001f);
    // Drag_Dummy is 1.5 above the shadow, from 0.5 + 1.005 - 0.005, and height takes 0.15 off the
    // size.
    EXPECT_NEAR(shadow->LocalScale().x, 0.85f, 0.001f);
    // Material and root alpha alone would give 0.55 * 0.5 = 0.275; height lowers that to 0.175.
    // The value is read from the renderer's properties, not from the material.
    EXPECT_NEAR(shadow->GetComponent<engine::Renderer>()->Properties().FindVector("_Color")->w, 0.175f, 0.001f);
    // Left of the middle the floor is dark, so the actor is tinted with the shade of 0.5. At x = 2
    // it stands on the bright half and gets 1.
    EXPECT_EQ(actor->GetComponent<MAHitMaterial>()->baseModifyColor().r, 0.5f);

    actor->SetPosition({2.0f, 0.5f, 1.0f});
    m_stage->SetLocalEulerAngles({0.0f, 0.0f, 10.0f});
    RunFrame();
    EXPECT_LT(Angle(shadow->Up(), m_stage->Up()), 0.1f);
    EXPECT_EQ(actor->GetComponent<MAHitMaterial>()->baseModifyColor().r, 1.0f);
}

} // namespace
} // namespace game
