/*
 * Checks components that change materials at run time: swapping them by layer, scrolling and
 * flipping textures, driving shader values and fading a prop that stands in front of a fighter.
 * Most tests build an actor from parts with known shader names, apply an effect and read back the
 * names or values slot by slot. MaterialChanger has to give back the original materials after an
 * effect, so the tests check the state after the revert as closely as the effect itself.
 */
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "effects/materials/MaterialAnimations.h"
#include "effects/materials/RaycastAlphaProp.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "tests/effects/EffectFixture.h"

namespace {

using namespace engine;
using namespace game;

class MaterialEffectTest : public EffectFixture {
protected:
    static Ref<Renderer> AddRenderer(GameObject& object, std::initializer_list<const char*> shaders) {
        // Makes a new material for each name, in slot order, so a value set on one slot cannot
        // show up in another.
        std::vector<Ref<Material>> materials;
        for (const char* shader : shaders)
            materials.push_back(Material::Make(MakeShader(shader)));
        const Ref<Renderer> renderer = object.AddComponent<MeshRenderer>();
        renderer->SetSharedMaterials(materials);
        return renderer;
    }

    // The optional index names a slot that effects must leave alone. -1 protects the whole
    // renderer, and an index beyond the last slot protects nothing.
    Ref<Renderer> AddPart(std::initializer_list<const char*> shaders, std::optional<int> unaffected = std::nullopt) {
        const Ref<GameObject> part = GameObject::Make("Part", m_actor);
        if (unaffected) part->AddComponent<UnaffectedMaterialChangeRenderer>()->unaffectedMaterialIndex = *unaffected;
        return AddRenderer(*part, shaders);
    }

    // Lists the shader names in slot order, so one comparison covers which materials there are and
    // where they sit.
    static std::string ShadersOf(const Ref<Renderer>& renderer) {
        std::string names;
        for (const auto& material : renderer->SharedMaterials())
            names += (names.empty() ? "" : " ") + material->ShaderName();
        return names;
    }

    Ref<GameObject> m_actor = GameObject::Make("Actor");
};

TEST_F(MaterialEffectTest, EachMaterialIsReplacedInItsOwnSlot) {
    const auto excluded = AddPart({"Hat"}, -1), head = AddPart({"Skin", "Eye", "Outline"}, 1);
    const auto body = AddPart({"Shirt", "Belt"}, 7);
    // Marks the second slot so that the test can tell whose values its replacement takes over.
    body->SharedMaterials()[1]->SetFloat("_Mark", 5);
    const auto changer = m_actor->AddComponent<MaterialChanger>();
    changer->AddMaterialEffect("Fade", MaterialLayer::Body, MakeShader("Clear"));
    changer->AddMaterialEffect("Fade", MaterialLayer::Outline, MakeShader("Line"));
    changer->AddMaterialEffect("Glow", MaterialLayer::Post, MakeShader("Glow"));
    // A name can be used once for each layer; a second effect under the same pair is refused and
    // returns nothing.
    EXPECT_FALSE(changer->AddMaterialEffect("Glow", MaterialLayer::Post, MakeShader("Other")));

    changer->ApplyAllMaterialEffect("Fade", 1, std::nullopt, false);
    changer->ApplyMaterialEffect("Glow", 1, std::nullopt, false);
    EXPECT_EQ(ShadersOf(excluded), "Hat");
    // Slot 1 is protected, so Eye stays. The outline is replaced in place, while the post material
    // is added at the end.
    EXPECT_EQ(ShadersOf(head), "Clear Eye Line Glow");
    // Slot 7 does not exist, so both materials change. There is no outline here to replace, and
    // none is added.
    EXPECT_EQ(ShadersOf(body), "Clear Clear Glow");
    EXPECT_EQ(body->SharedMaterials()[1]->GetFloat("_Mark"), 5);

    changer->RevertMaterialEffect("Fade");
    // Effects are undone by name: Glow stays on when Fade goes.
    EXPECT_EQ(ShadersOf(head), "Skin Eye Outline Glow");
    changer->RevertAllMaterialEffect();
    EXPECT_EQ(ShadersOf(body), "Shirt Belt");
}

TEST_F(MaterialEffectTest, AnEffectShowsItsLastValueForAFrameAndEnds) {
    const auto body = AddPart({"Skin"});
    const auto changer = m_actor->AddComponent<MaterialChanger>();
    changer->AddMaterialEffect("Object_DiffuseEffect", MaterialLayer::Body, MakeShader("Tint"))->diffuseColor = {1, 0,
                                                                                                                 0};
    changer->ApplyMaterialEffect("Object_DiffuseEffect", 1, Curve::Linear(0, 1, 1, 0), false);
    Pass(0.5);
    EXPECT_EQ(changer->GetFloatFromCurrentEffect(MaterialLayer::Body, "_Fade"), 0.5f);
    // At half time the curve is at 0.5, which scales the red and the alpha of the effect's colour
    // alike.
    EXPECT_EQ(body->SharedMaterial()->GetColor("_MainColor"), Color(0.5f, 0, 0, 0.5f));
    Pass(0.5);
    // The curve ends at 0, and that last value is shown for one frame with the renderer switched
    // off. The frame after it restores the material and switches the renderer on, or the body
    // would stay hidden.
    EXPECT_FALSE(body->IsEnabled());
    RunFrame();
    EXPECT_TRUE(body->IsEnabled());
    EXPECT_EQ(ShadersOf(body), "Skin");

    // With the last argument true the effect holds: 2 seconds are far past its 0.25 and it is
    // still there.
    changer->ApplyMaterialEffect("Object_DiffuseEffect", 0.25f, std::nullopt, true);
    Pass(2);
    EXPECT_EQ(ShadersOf(body), "Tint");
}

TEST_F(MaterialEffectTest, AValueGoesToAllMaterialsOfALayerAndIsReadFromTheFirstThatHasIt) {
    const auto body = AddPart({"Skin", "Belt"});
    const auto changer = m_actor->AddComponent<MaterialChanger>();
    const Ref<Texture> picture = Texture::Make(2, 2);
    const Color red{1, 0, 0};
    constexpr auto Body = MaterialLayer::Body;
    // No effect has been applied, so these calls reach the part's original materials.
    changer->SetTextureFromCurrentEffect(Body, "_MainTex", picture);
    changer->SetColorFromCurrentEffect(Body, "_Fade", red);
    for (const auto& material : body->SharedMaterials()) {
        EXPECT_EQ(material->GetTexture("_MainTex"), picture);
        EXPECT_EQ(material->GetColor("_Fade"), red);
    }
    EXPECT_EQ(changer->GetTextureFromCurrentEffect(Body, "_MainTex"), picture);
    EXPECT_EQ(changer->GetColorFromCurrentEffect(Body, "_Fade"), red);
    // Nothing is on the post layer, so there is no texture to return. A colour that no material
    // has comes back as black.
    EXPECT_FALSE(changer->GetTextureFromCurrentEffect(MaterialLayer::Post, "_MainTex"));
    EXPECT_EQ(changer->GetColorFromCurrentEffect(Body, "_Gone"), Color::Black());
}

TEST_F(MaterialEffectTest, GatheringAgainTakesNewPartsAndNoEffectAsTheDefault) {
    const auto body = AddPart({"Skin"});
    const auto changer = m_actor->AddComponent<MaterialChanger>();
    changer->AddMaterialEffect("Tint", MaterialLayer::Body, MakeShader("Tint"));
    changer->ApplyMaterialEffect("Tint", 1, std::nullopt, true);
    // This part arrives while Tint is on the body, after the changer has gathered its materials.
    const auto cap = AddPart({"Cap"});
    changer->RecalculateMaterials();
    RunFrame();
    changer->ApplyMaterialEffect("Tint", 1, std::nullopt, true);
    EXPECT_EQ(ShadersOf(cap), "Tint");
    changer->RevertAllMaterialEffect();
    // If the new gathering had taken the Tint material for an original, the body would come back
    // as Tint instead of Skin.
    EXPECT_EQ(ShadersOf(body) + " " + ShadersOf(cap), "Skin Cap");
}

TEST_F(MaterialEffectTest, ScrollingFollowsTheMainTracksFrameRate) {
    const auto water = Make("Water", R"(MultiUVScroll { textureInfo = [{ propName = "_MainTex" speed = (-0.25, 0) }] }
                                        MeshRenderer {} QZActor {} MBActionBase {})");
    water->GetComponent<Renderer>()->SetSharedMaterial(Material::Make(MakeShader("Water")));
    water->AddComponent<MaterialChanger>();
    water->GetComponent<MBActionBase>()->SetFPS(60, MBActionBase::Spawned::KeepTheirPace);
    // Set last and very different from 60, so the result would show it if the mixed rate were
    // used.
    water->GetComponent<MBActionBase>()->SetMixedFPS(5);
    Pass(2.5);
    // At normal pace 2.5 seconds would give -0.625. The result fits twice that pace: 2.5 * 2 *
    // -0.25 = -1.25, and whole turns are dropped, which leaves -0.25.
    EXPECT_EQ(water->GetComponent<Renderer>()->OwnMaterial()->GetTiling("_MainTex").offset.x, -0.25f);
}

TEST_F(MaterialEffectTest, FlipBooksAndSequencesKeepTheirTimes) {
    const auto materialOf = [&](const char* name, const std::string& component) {
        const auto renderer = Make(name, "MeshRenderer {} " + component)->GetComponent<Renderer>();
        renderer->SetSharedMaterial(Material::Make(MakeShader(name)));
        // Returns the renderer's own material, the one the component writes to, so later frames
        // can be read through the same Ref.
        return renderer->OwnMaterial();
    };
    const auto book = materialOf("Book", "UVTileAnimation { endFrame = 16 fps = 4 }");
    const auto blank = materialOf("Blank", "UVTileAnimation { beginFrame = 2 fps = 0 tileWidthCount = 0 }");
    const auto number = materialOf("Number", R"(ShaderParamController {
        listSequenceInfo = [{ propName = "_Fade" delay = 1 duration = 2 startValue = 2 endValue = 4 }] })");
    const auto slide = materialOf("Slide", "UVScrollDetail { vInfo = { enable = true duration = 4 endValue = 1 } }");
    Pass(1);
    // One second at 4 fps leads to tile 4, the first of the second row, whose lower edge is at 1 -
    // 2/4.
    EXPECT_EQ(book->GetTiling("_MainTex").offset, Vector2(0, 0.5f));
    // Zero columns must not lead to a division by zero, and zero fps keeps the animation on its
    // first frame.
    EXPECT_EQ(blank->GetTiling("_MainTex").offset, Vector2(0, 0.5f));
    // The delay of 1 has just passed, so the start value still holds. A second later half of the
    // duration is over, which gives 3.
    EXPECT_EQ(number->GetFloat("_Fade"), 2);
    Pass(1);
    EXPECT_EQ(number->GetFloat("_Fade"), 3);
    EXPECT_EQ(slide->GetTiling("_MainTex").offset, Vector2(0, 0.5f));
    Pass(2);
    // The sequence ended at 3 seconds and keeps its end value.
    EXPECT_EQ(number->GetFloat("_Fade"), 4);
    // Frame 16 is the end, so the book is back at tile 0 in the top row.
    EXPECT_EQ(book->GetTiling("_MainTex").offset, Vector2(0, 0.75f));
}

TEST_F(MaterialEffectTest, APropFadesWhileItHidesAFighter) {
    // Carries the background shader's name with "TransparentFade" added, and is made first so that
    // it exists when the prop needs it.
    const AssetRef<Shader> fading = MakeShader("Extern/Background/VertexLitTransparentFade");
    const Ref<GameObject> tree = Make("Tree", "position (0, 0, 5) BoxCollider { m_size = (2, 4, 1) }");
    const auto renderer = AddRenderer(*tree, {"Bark", "Extern/Background/VertexLit"});
    const auto prop = tree->AddComponent<RaycastAlphaProp>();
    // Stands behind the tree as the fighter will, but is not in battle, so the prop must ignore
    // it.
    Make("Guest", "position (0, 0, 9) QZActor { currentUsingType = Lobby }")
        ->GetComponent<QZActor>()
        ->SetUniqueID({1, 1});
    Pass(0.5);
    EXPECT_EQ(prop->GetState(), RaycastAlphaProp::State::Visible);

    const auto fighter = Make("Fighter", "position (0, 0, 9) QZActor { currentUsingType = Battle }");
    fighter->GetComponent<QZActor>()->SetUniqueID({1, 2});
    Pass(0.5);
    // Slot 1 has the background shader and is the one that fades; Bark has no fading counterpart.
    EXPECT_FLOAT_EQ(renderer->SharedMaterials()[1]->GetFloat("_Fade"), 0.6f);
    EXPECT_EQ(UsersOf("Terrain_Transparent"), 1);
    fighter->SetActive(false);
    Pass(0.625);
    // Once nobody is hidden the original shader returns, and the prop gives up its use of the
    // transparent one.
    EXPECT_EQ(ShadersOf(renderer), "Bark Extern/Background/VertexLit");
    EXPECT_EQ(UsersOf("Terrain_Transparent"), 0);

    fighter->SetActive(true);
    Pass(1);
    EXPECT_EQ(prop->GetState(), RaycastAlphaProp::State::Invisible);
    // Destroyed while still faded out, so the prop has to give up its use here as well, without a
    // way back to visible.
    DestroyNow(tree);
    EXPECT_EQ(UsersOf("Terrain_Transparent"), 0);
}

} // namespace
