#include "engine/draw/scene/MeshRenderer.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"
#include "engine/physics/CapsuleMover.h"
#include "engine/physics/DragJoint.h"
#include "engine/physics/Rays.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

class PhysicsTest : public testing::Test {
protected:
    template <class T>
    static Ref<T> Add(const Vector3& position, const Vector3& scale = Vector3::One(), const Vector3& angles = {}) {
        const Ref<GameObject> object = GameObject::Make("Thing");
        object->SetPosition(position);
        object->SetLocalScale(scale);
        object->SetLocalEulerAngles(angles);
        return object->AddComponent<T>();
    }

    /// Twenty by twenty through the origin, of triangles with sides of 1, rising towards +z.
    static Ref<MeshCollider> AddGround(float slope = 0.0f) {
        const Ref<Mesh> mesh = Mesh::Make();
        const Mesh::Quads quads = mesh->EditQuads(400);
        std::vector<Vector2> uv;
        for (size_t corner = 0; corner < quads.vertices.size(); ++corner) {
            const auto x = static_cast<float>(corner / 4 % 20 + (corner % 4 >= 2));
            const auto z = static_cast<float>(corner / 80 + (corner % 4 == 1 || corner % 4 == 2));
            quads.vertices[corner] = {x - 10.0f, 0.0f, z - 10.0f};
            uv.push_back({x / 20.0f, z / 20.0f});
        }
        mesh->SetSecondUv(uv);
        const Ref<MeshCollider> ground = Add<MeshCollider>({}, Vector3::One(), {-slope, 0, 0});
        ground->SetMesh(mesh);
        return ground;
    }

    /// A walker's object is at its feet.
    static Ref<CapsuleMover> AddWalker(const Vector3& position) {
        const Ref<CapsuleMover> mover = Add<CapsuleMover>(position);
        mover->SetCenter({0, 1, 0});
        mover->Owner().AddComponent<CapsuleCollider>()->SetCenter({0, 1, 0});
        return mover;
    }

    /// Pressed to the ground, as actors walk.
    static Contacts Walk(const Ref<CapsuleMover>& mover, float x, float z, int steps = 50) {
        Contacts contacts;
        for (int step = 0; step < steps; ++step)
            contacts = mover->Move({x / static_cast<float>(steps), -0.3f, z / static_cast<float>(steps)});
        return contacts;
    }

    Engine engine;
};

#define EXPECT_AT(place, x, y, z, within)                                                                              \
    EXPECT_LT(Distance(place, {x, y, z}), within) << testing::PrintToString(std::bit_cast<std::array<float, 3>>(place))

constexpr float Far = std::numeric_limits<float>::infinity();

TEST_F(PhysicsTest, RaysHitEachShapeWhereItIs) {
    const Ref<MeshCollider> mirrored = Add<MeshCollider>({0, 0, 50}, {-2, 2, 2});
    mirrored->SetMesh(Mesh::Cube());
    const std::pair<Ref<Collider>, float> expected[] = {
        {Add<BoxCollider>({0, 0, 10}, {4, 1, 1}, {0, 90, 0}), 8.0f},
        {Add<SphereCollider>({0, 0, 20}, {2, 2, 2}), 19.0f},
        {Add<CapsuleCollider>({0, 0, 30}, {1, 1, 1}, {90, 0, 0}), 29.0f},
        {Add<CapsuleMover>({0, 0, 40}, {1, 1, 1}, {90, 0, 0}), 39.5f},
        {mirrored, 49.0f}};
    const std::vector<RayHit> hits = Rays::All({{}, {0, 0, 3}}, Far);
    ASSERT_EQ(hits.size(), std::size(expected));
    for (size_t index = 0; index < hits.size(); ++index) {
        EXPECT_EQ(hits[index].collider, expected[index].first);
        EXPECT_NEAR(hits[index].distance, expected[index].second, 0.01f);
        EXPECT_AT(hits[index].normal, 0, 0, -1, 0.05f);
    }
    EXPECT_EQ(Rays::All({}, 28.9f).size(), 2u);
    EXPECT_FALSE(expected[1].first->Cast({{0.8f, 0.8f, 0}}, Far)) << "through the corner of its box";
    EXPECT_FALSE(expected[1].first->Cast({{0, 0, 20.3f}}, Far)) << "from inside";
    EXPECT_FALSE(Rays::Nearest({{}, {}}, Far));
}

TEST_F(PhysicsTest, RaysSeeChangesOfTheSameFrame) {
    const Ref<BoxCollider> box = Add<BoxCollider>({0, 0, 5});
    const auto distance = [](uint32_t mask = Rays::AllLayers) {
        const std::optional<RayHit> hit = Rays::Nearest({}, 100.0f, mask);
        return hit ? std::round(hit->distance * 10.0f) / 10.0f : -1.0f;
    };
    EXPECT_EQ(distance(), 4.5f);
    const Ref<GameObject> parent = GameObject::Make("Parent");
    box->Owner().SetParent(parent);
    parent->SetPosition({0, 0, 2});
    EXPECT_EQ(distance(), 6.5f);
    box->SetSize({1, 1, 4});
    EXPECT_EQ(distance(), 5.0f);
    box->Owner().SetLayer(3);
    EXPECT_EQ(distance(1u << 2), -1.0f);
    EXPECT_EQ(distance(1u << 3), 5.0f);
    box->SetEnabled(false);
    EXPECT_EQ(distance(), -1.0f);
    EXPECT_FALSE(box->Cast({}, 100.0f));
}

TEST_F(PhysicsTest, AHitOnAMeshTellsItsPlaceInTheLightmap) {
    const Ref<MeshCollider> ground = AddGround();
    ground->Owner().AddComponent<MeshRenderer>()->SetLightmapPlace({0.5f, 0.5f, 0.5f, 0.0f});
    const std::optional<RayHit> hit = Rays::Nearest({{2.4f, 1, -5.8f}, {0, -1, 0}}, 10.0f);
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit->distance, 1.0f, 0.0001f);
    EXPECT_NEAR(hit->LightmapUv().x, 0.81f, 0.001f);
    EXPECT_NEAR(hit->LightmapUv().y, 0.105f, 0.001f);
    EXPECT_TRUE(Rays::Nearest({{2, 1, 3}, {0, -1, 0}}, 10.0f)) << "where triangles meet";
    EXPECT_FALSE(Rays::Nearest({{2.4f, -1, 3.2f}, {0, 1, 0}}, 10.0f)) << "from behind";
    DestroyNow(ground->GetMesh());
    EXPECT_FALSE(Rays::Nearest({{2, 1, 3}, {0, -1, 0}}, 10.0f));
}

TEST_F(PhysicsTest, AMoverWalksOnTheGroundFromAnyHeight) {
    AddGround();
    for (const float height : {0.0f, 0.01f, 3.0f, -0.05f}) {
        const Ref<CapsuleMover> mover = AddWalker({-4, height, -3});
        for (int step = 0; step < 100; ++step)
            ASSERT_FALSE(Walk(mover, 0.08f, 0.05f, 1).sides) << height;
        EXPECT_TRUE(Walk(mover, 0, 0).below);
        EXPECT_AT(mover->Owner().Position(), 4, 0, 2, height < 0.0f ? 0.1f : 0.02f) << height;
        DestroyNow(&mover->Owner());
    }
}

// From this place the edges of several triangles are in the way.
TEST_F(PhysicsTest, AMoverThatStandsALittleWithinTheGroundWalksOff) {
    AddGround();
    const Ref<CapsuleMover> mover = AddWalker({0.05f, -0.005f, 0.025f});
    Walk(mover, -4, -3);
    EXPECT_AT(mover->Owner().Position(), -3.95f, 0, -2.975f, 0.15f);
}

TEST_F(PhysicsTest, AMoverSlidesAlongWallsAndStopsInCorners) {
    AddGround();
    Add<BoxCollider>({0, 2, 2.5f}, {20, 4, 1});
    Add<MeshCollider>({5.5f, 2, 0}, {1, 4, 20})->SetMesh(Mesh::Cube());
    const Ref<CapsuleMover> mover = AddWalker({});
    EXPECT_TRUE(Walk(mover, 3, 3).sides);
    EXPECT_AT(mover->Owner().Position(), 3, 0, 1.5f, 0.04f);
    Walk(mover, 300, 300, 3);
    EXPECT_AT(mover->Owner().Position(), 4.5f, 0, 1.5f, 0.04f);
    EXPECT_FALSE(Walk(mover, -1, -1).sides);
    EXPECT_AT(mover->Owner().Position(), 3.5f, 0, 0.5f, 0.04f);

    Add<BoxCollider>({0, 3.5f, 0}, {20, 1, 20});
    EXPECT_TRUE(mover->Move({0, 5, 0}).above);
    EXPECT_NEAR(mover->Owner().Position().y, 1.0f, 0.02f);
    mover->SetRadius(0.0f);
    EXPECT_FALSE(mover->Move({0, 5, 0}).above);
    EXPECT_NEAR(mover->Owner().Position().y, 6.0f, 0.02f);
}

TEST_F(PhysicsTest, AMoverClimbsAndRestsOnSlopesButNotOnSteepOnes) {
    const Ref<MeshCollider> hill = AddGround(25.0f);
    const Ref<CapsuleMover> mover = AddWalker({0, 1, 0});
    EXPECT_FALSE(Walk(mover, 0, 4).sides);
    const Vector3 reached = mover->Owner().Position();
    EXPECT_GT(reached.y, 1.4f);
    Walk(mover, 0, 0, 500);
    EXPECT_LT(Distance(mover->Owner().Position(), reached), 0.005f);

    hill->Owner().SetLocalEulerAngles({-60, 0, 0});
    AddGround();
    mover->Owner().SetPosition({0, 0, -2});
    EXPECT_TRUE(Walk(mover, 0, 6).sides);
    EXPECT_LT(mover->Owner().Position().y, 0.05f);
}

TEST_F(PhysicsTest, MoversBlockEachOtherButCanPartWhenTheyOverlap) {
    AddGround();
    const Ref<CapsuleMover> mover = AddWalker({0, 0, -3});
    AddWalker({});
    EXPECT_TRUE(Walk(mover, 0, 2.2f).sides);
    EXPECT_AT(mover->Owner().Position(), 0, 0, -1, 0.05f);
    for (const float x : {0.4f, 0.0f}) {
        mover->Owner().SetPosition({x, 0, 0});
        Walk(mover, 3, 0);
        EXPECT_GT(mover->Owner().Position().x, 2.5f) << x;
    }
}

TEST_F(PhysicsTest, ADragJointSwingsAfterItsAnchorAndComesToRest) {
    const Ref<GameObject> anchor = GameObject::Make("Anchor");
    const Ref<DragJoint> joint = Add<DragJoint>({0, 1000, 0});
    joint->SetAnchor(anchor);
    engine.RunFrames(60);
    EXPECT_AT(joint->Owner().Position(), 0, 0, 0, 0.01f);

    anchor->SetPosition({1, 0, 0});
    Clock::SetTimeScale(0.0f);
    engine.RunFrames(5);
    EXPECT_AT(joint->Owner().Position(), 0, 0, 0, 0.01f);
    Clock::SetTimeScale(1.0f);
    engine.RunFrames(2);
    EXPECT_LT(joint->Owner().LocalToWorld().Point({0, -3, 0}).x, -0.5f) << "what hangs below trails";
    engine.RunFrames(10, 0.3);
    EXPECT_AT(joint->Owner().LocalToWorld().Point({0, -3, 0}), 1, -3, 0, 0.01f);
}

} // namespace
} // namespace engine
