/*
 * Draws small scenes on the 64 by 64 screen of Stage and compares single pixels with colours
 * worked out by hand. Light, fog, texture tiling, values set per renderer or globally, missing
 * shaders, transparency and mesh parts each get a scene. The usual path is to add a camera and
 * quads, change a material or renderer, call Draw for one frame and read the returned picture,
 * whose y counts from the bottom.
 */
#include "engine/base/ErrorWatch.h"
#include "tests/engine/draw/Stage.h"

#include "engine/base/Log.h"
#include "engine/draw/scene/Light.h"

namespace engine {
namespace {

using MaterialTest = Stage;

TEST_F(MaterialTest, TheLitSideIsBrighterThanTheOther) {
    AddCamera();
    const Ref<MeshRenderer> ball = AddQuad(White, {}, 8.0f);
    // AddQuad leaves the depth at 1, which would flatten the ball, so the scale is set again on
    // the three axes.
    ball->Owner().SetLocalScale({8.0f, 8.0f, 8.0f});
    ball->SetMesh(Mesh::Sphere());
    ball->SetSharedMaterials({Material::Make("Lit")});
    Environment::SetAmbientLight({0.1f, 0.1f, 0.1f});
    const Ref<Light> sun = GameObject::Make("Sun")->AddComponent<Light>();
    // The light travels towards +x and +z. Pixel 14 on the left faces it, while pixel 54 is turned
    // away and keeps only the ambient 0.1 * 255, about 26.
    sun->Owner().SetForward({1.0f, 0.0f, 0.5f}); // from the left, and a little from the viewer

    const Picture picture = Draw();
    EXPECT_GT(picture.At(14, 32).r, 200);
    EXPECT_NEAR(picture.At(54, 32).r, 26, 2); // 0.1 of white
    sun->SetEnabled(false);
    EXPECT_NEAR(Draw().At(14, 32).r, 26, 2);
}

TEST_F(MaterialTest, FogThickensWithTheDistance) {
    const float distance = -AddCamera()->Owner().Position().z;
    AddQuad(White, {});
    const float density = 0.5f / distance;
    // The fog is black, so the white quad keeps just the share that the fog lets through. With the
    // distance d = 10, linear fog leaves (2d - d) / (2d - d/2) = 0.667, the exponential one
    // exp(-0.5) = 0.607 and the squared one exp(-0.25) = 0.779.
    for (const auto& [fog, share] :
         {std::pair(Fog{FogMode::Linear, Color::Black(), distance / 2, distance * 2}, 0.667f),
          {Fog{FogMode::Exponential, Color::Black(), 0, 0, density}, 0.607f},
          {Fog{FogMode::ExponentialSquared, Color::Black(), 0, 0, density}, 0.779f},
          {Fog{}, 1.0f}}) {
        Environment::SetFog(fog);
        EXPECT_NEAR(Draw().At(32, 32).r, 255 * share, 2) << static_cast<int>(fog.mode);
    }
}

TEST_F(MaterialTest, TexturesStartAtTheLowerLeftAndRepeatByTheirTiling) {
    AddCamera();
    Picture picture(2, 2, Black);
    picture.Set(0, 0, Red);
    picture.Set(1, 1, Green);
    const Ref<Texture> texture = Texture::Make(picture);
    // Without blending between texels, the four quarters of the screen show exact colours.
    texture->SetFilter(TextureFilter::Point);
    texture->SetWrap(TextureWrap::Repeat);
    const Ref<MeshRenderer> quad = AddQuad(White, {}, 10.0f);
    quad->SharedMaterial()->SetMainTexture(texture);

    Picture drawn = Draw();
    EXPECT_EQ(drawn.At(10, 10), Red);
    EXPECT_EQ(drawn.At(50, 50), Green);
    EXPECT_EQ(drawn.At(50, 10), Black);

    // Tiling comes first, then the offset: u = 2x + 0.5. Pixel 8 gives 0.77, the black right
    // column; pixels 24 and 56 give 1.27 and 2.27, which repeat to 0.27, the red left column.
    quad->SharedMaterial()->SetTiling("_MainTex", {{2.0f, 1.0f}, {0.5f, 0.0f}});
    drawn = Draw();
    EXPECT_EQ(drawn.At(8, 10), Black); // half a texture further
    EXPECT_EQ(drawn.At(24, 10), Red);
    EXPECT_EQ(drawn.At(56, 10), Red);
}

TEST_F(MaterialTest, ARendererCanHaveItsOwnMaterialsAndValues) {
    AddCamera();
    const Ref<Material> shared = Plain(Red);
    const Ref<MeshRenderer> left = AddQuad(Red, {-3.0f, 0.0f, 0.0f});
    const Ref<MeshRenderer> right = AddQuad(Red, {3.0f, 0.0f, 0.0f});
    left->SetSharedMaterials({shared});
    right->SetSharedMaterials({shared});

    // OwnMaterial puts a copy in the place of the shared material, so the right quad stays red.
    // Asking for Materials afterwards must return that same copy.
    left->OwnMaterial()->SetMainColor(Color(Green));
    EXPECT_EQ(left->Materials().front(), left->SharedMaterial()) << "copied once";
    Picture picture = Draw();
    EXPECT_EQ(picture.At(13, 32), Green);
    EXPECT_EQ(picture.At(51, 32), Red);

    // Property values lie over the material without changing it, so setting an empty set brings
    // its red back.
    PropertyValues own;
    own.SetColor("_Color", Color(Blue));
    right->SetProperties(own);
    EXPECT_EQ(Draw().At(51, 32), Blue);
    right->SetProperties({});
    EXPECT_EQ(Draw().At(51, 32), Red);

    // The copy belongs to its renderer and dies with the object, although a Ref still points to
    // it; that Ref then tests false. The shared material was handed in from outside and lives on.
    const Ref<Material> copy = left->SharedMaterial();
    DestroyNow(Ref<GameObject>(&left->Owner()));
    EXPECT_FALSE(copy) << "nobody else could destroy it";
    EXPECT_TRUE(shared);
}

TEST_F(MaterialTest, GlobalValuesReachShadersWhoseMaterialsHaveNone) {
    const Ref<Shader> shader = Shader::FromText(R"(
shader "Tinted"
property _GlobalTint color 1 1 1 1
vertex
    void main() { gl_Position = ToClip(a_position); }
fragment
    void main() { o_color = _GlobalTint; }
)",
                                                "Tinted.shader");
    ASSERT_TRUE(shader);
    EXPECT_EQ(Shader::Find("Tinted"), shader);
    AddCamera();
    AddQuad(White, {})->SetSharedMaterials({Material::Make(shader)});
    // Neither the material nor the global values set _GlobalTint yet, so the default 1 1 1 1 from
    // the shader text counts.
    EXPECT_EQ(Draw().At(32, 32), White);
    GlobalProperties::Values().SetColor("_GlobalTint", Color(Green));
    EXPECT_EQ(Draw().At(32, 32), Green);
    GlobalProperties::Values().Clear();
}

TEST_F(MaterialTest, WhatIsMissingShowsMagentaAndIsLoggedOnce) {
    AddCamera();
    const Ref<MeshRenderer> quad = AddQuad(White, {});
    {
        const ErrorWatch errors;
        quad->SetSharedMaterials({Material::Make("Nobody/Has/This")});
        EXPECT_EQ(Draw().At(32, 32), Magenta);
        quad->SetSharedMaterials({nullptr});
        EXPECT_EQ(Draw().At(32, 32), Magenta);
        // One error covers both pictures: the missing shader is logged, the null material adds
        // nothing.
        EXPECT_EQ(errors.Count(), 1u);
    }
    // A new watch keeps this count apart from the one above. It is made before the shader, so
    // errors from reading it and from drawing with it both count, and two frames must still give
    // just one.
    const ErrorWatch errors;
    quad->SetSharedMaterials({Material::Make(Shader::FromText("shader \"Faulty\"\nvertex\n void main() { oops }\n"
                                                              "fragment\n void main() {}\n",
                                                              "Faulty.shader"))});
    Draw();
    EXPECT_EQ(Draw().At(32, 32), Magenta);
    EXPECT_EQ(errors.Count(), 1u);
}

TEST_F(MaterialTest, TransparentThingsAreLaidOverEachOtherFromTheBack) {
    AddCamera();
    const auto glass = [](Color color, float z) {
        const Ref<MeshRenderer> quad = AddQuad(White, {0.0f, 0.0f, z});
        quad->SetSharedMaterials({Material::Make("Transparent")});
        quad->SharedMaterial()->SetMainColor(color);
        return quad;
    };
    // The camera looks towards +z, so z = 1 is in front of z = 2. From the back, opaque red covers
    // the blue quad and half of green over it gives (128, 128, 0). In the order of creation red
    // would cover green as well.
    glass({0.0f, 1.0f, 0.0f, 0.5f}, 1.0f); // nearer, but made first
    const Ref<MeshRenderer> far = glass({1.0f, 0.0f, 0.0f, 1.0f}, 2.0f);
    AddQuad(Blue, {0.0f, 0.0f, 5.0f});
    Color32 color = Draw().At(32, 32);
    EXPECT_NEAR(color.r, 128, 1);
    EXPECT_NEAR(color.g, 128, 1);
    // The sorting order outranks the distance: the red quad is now drawn last and hides the green
    // one.
    far->SetSortingOrder(1);
    EXPECT_EQ(Draw().At(32, 32), Red);
}

TEST_F(MaterialTest, PartsTakeTheirMaterialsInOrderAndFurtherOnesLieOverAll) {
    AddCamera();
    // The parts are set on a copy, not on the mesh from Mesh::Quad(), which AddQuad uses for its
    // quads too.
    const Ref<Mesh> mesh = Mesh::Quad()->Copy();
    mesh->SetIndices({0, 1, 2}, 0); // the upper left half
    mesh->SetIndices({0, 2, 3}, 1);
    const Ref<MeshRenderer> quad = AddQuad(Red, {}, 10.0f);
    quad->SetMesh(mesh);
    quad->SetSharedMaterials({Plain(Red), Plain(Green)});
    Picture picture = Draw();
    EXPECT_EQ(picture.At(20, 50), Red);
    EXPECT_EQ(picture.At(50, 20), Green);

    const Ref<Material> over = Material::Make("Fill");
    over->SetMainColor(Color(Blue));
    // The mesh has two parts, so the third material has none of its own and is drawn over both.
    quad->SetSharedMaterials({Plain(Red), Plain(Green), over});
    picture = Draw();
    EXPECT_EQ(picture.At(20, 50), Blue);
    EXPECT_EQ(picture.At(50, 20), Blue);
}

} // namespace
} // namespace engine
