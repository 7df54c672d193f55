#include "battle/actors/QZActor.h"
#include "battle/stage/HeightDivision.h"
#include "battle/stage/QZStage.h"
#include "camera/rig/GCamera.h"
#include "effects/materials/RaycastAlphaProp.h"
#include "engine/base/ByteReader.h"
#include "engine/content/TextAsset.h"
#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/Light.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "engine/objects/Instantiate.h"
#include "engine/physics/Rays.h"
#include "tests/client/RunningClient.h"

namespace game {
namespace {

class PlacesTest : public RunningClient, public testing::WithParamInterface<std::string> {
protected:
    PlacesTest() { UseSampleResources(m_folder, {"sample/content/Assets/Resources"}); }
};

TEST_P(PlacesTest, WhereActorsMayWalkThereIsLevelGroundWithBakedLight) {
    const std::string path = "Stage/" + GetParam() + "/" + GetParam();
    ASSERT_TRUE(engine::Instantiate(engine::Resources::Load<engine::GameObject>(path)));
    QZStage::currentStage()->ApplyEnvPreset("Preset2");

    engine::ByteReader grid(engine::Resources::Load<engine::TextAsset>(path + "_Grid")->Bytes());
    const engine::Vector2 topLeft{grid.ReadFloat(), grid.ReadFloat()};
    const engine::Vector2 size{grid.ReadFloat(), grid.ReadFloat()};
    const float cell = grid.ReadFloat();
    int cells = 0;
    float freeArea = 0.0f;
    for (float down = cell / 2; down < size.y + 1; down += cell)
        for (float right = cell / 2; right < size.x + 1; right += cell, ++cells) {
            if (grid.ReadUInt8() != 0) continue;
            freeArea += cell * cell;
            const engine::Ray ray{{topLeft.x + right, 1.0f, topLeft.y - down}, -engine::Vector3::Up()};
            const auto footing = engine::Rays::Nearest(ray, 2.0f, engine::Rays::MaskOf({"Terrain"}));
            const auto lit = engine::Rays::Nearest(ray, 2.0f, engine::Rays::MaskOf({"Terrain_ApplyLightmapShade"}));
            ASSERT_TRUE(footing && lit) << right << ", " << down;
            ASSERT_NEAR(footing->point.y, 0.0f, 0.001f);
            ASSERT_EQ(lit->collider->GetComponent<engine::Renderer>()->LightmapIndex(), 0);
        }
    EXPECT_GT(freeArea, 100.0f);
    grid.ReadBytes(static_cast<std::size_t>(cells) * sizeof(float));
    EXPECT_EQ(grid.ReadInt32(), 0);
    EXPECT_THROW(grid.ReadUInt8(), engine::ByteReadError);
}

TEST_P(PlacesTest, DayAndNightTakeTurns) {
    const auto stage =
        engine::Instantiate(engine::Resources::Load<engine::GameObject>("Stage/" + GetParam() + "/" + GetParam()));
    for (const auto& [preset, shown, hidden] :
         {std::tuple("Preset1", "Day", "Night"), {"Preset2", "Night", "Day"}, {"Preset1", "Day", "Night"}}) {
        QZStage::currentStage()->ApplyEnvPreset(preset);
        Pass(0.1);
        EXPECT_TRUE(stage->FindByName(shown)->IsActive()) << preset;
        EXPECT_FALSE(stage->FindByName(hidden)->IsActive()) << preset;
    }
}

INSTANTIATE_TEST_SUITE_P(Sample, PlacesTest, testing::Values("Garden", "Meadow", "Shore", "Snowfield"),
                         [](const auto& place) { return place.param; });

class BattleGroundTest : public PlacesTest {};

TEST_P(BattleGroundTest, WhatHidesAFighterFadesAndWhatIsBehindItDoesNot) {
    constexpr float Height = 1.4f;
    const auto stage =
        engine::Instantiate(engine::Resources::Load<engine::GameObject>("Stage/" + GetParam() + "/" + GetParam()));
    const auto grid = stage->GetComponent<HeightDivision>();
    const auto eye = engine::GameObject::Make("Eye");
    eye->AddComponent<engine::Camera>();
    eye->AddComponent<GCamera>();
    // Without a state it has no height, so it is put where the top of a fighter is.
    const auto top = engine::GameObject::Make("Top");
    const auto fighter = top->AddComponent<QZActor>();

    std::vector<engine::Ref<engine::MeshCollider>> shapes;
    for (const auto& renderer : stage->FindByName("Props")->GetComponentsInChildren<engine::MeshRenderer>()) {
        shapes.push_back(engine::GameObject::Make("Shape", &renderer->Owner())->AddComponent<engine::MeshCollider>());
        shapes.back()->SetMesh(renderer->GetMesh());
    }

    int hidden = 0;
    std::vector ends = {-1.0f};
    if (QZStage::currentStage()->GetDefineCamera("Opposite")) ends.push_back(1.0f);
    for (const float end : ends)
        for (float x = -5.25f; x < 5.5f; x += 0.5f)
            for (float z = -7.25f; z < 7.5f; z += 0.5f) {
                const engine::Vector3 feet = {x, 0.0f, z};
                if (grid->GetAttribute(feet) != 0) continue;
                eye->SetPosition(feet + engine::Vector3{0.0f, 9.0f, 12.0f * end});
                top->SetPosition(feet + engine::Vector3::Up() * Height);
                for (const auto& shape : shapes) {
                    const engine::GameObject& prop = *shape->Owner().Parent();
                    const auto fading = prop.GetComponent<RaycastAlphaProp>();
                    const bool fades = fading && fading->CheckCollision(*fighter);
                    const auto hides = [&](const engine::Vector3& part) {
                        const engine::Vector3 way = feet + part - eye->Position();
                        return shape->Cast({eye->Position(), Normalize(way)}, Length(way)).has_value();
                    };
                    const bool isHidden = hides({-0.25f, 0.5f, 0.0f}) && hides({0.25f, 0.5f, 0.0f}) &&
                                          hides({-0.25f, 0.9f, 0.0f}) && hides({0.25f, 0.9f, 0.0f});
                    hidden += isHidden;
                    if (isHidden) EXPECT_TRUE(fades) << prop.Name() << " before " << x << ", " << z;
                    const engine::Bounds bounds = shape->GetBounds();
                    const bool isBehind = end < 0.0f ? bounds.min.z > z : bounds.max.z < z;
                    if (isBehind) EXPECT_FALSE(fades) << prop.Name() << " behind " << x << ", " << z;
                }
            }
    EXPECT_GT(hidden, 0);
}

INSTANTIATE_TEST_SUITE_P(Sample, BattleGroundTest, testing::Values("Meadow", "Shore", "Snowfield"),
                         [](const auto& place) { return place.param; });

} // namespace
} // namespace game
