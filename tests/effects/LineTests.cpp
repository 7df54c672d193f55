/*
 * Checks the geometry and timing of ropes, their sequences, the easing functions and trails by
 * reading vertices, indices and material values after a known number of frames. MakeRope ties a
 * rope along the x axis and runs a first frame of 0.25 seconds, so the rope tests start with that
 * time already spent. Ropes and trails both store their points as pairs of vertices across the
 * width, which is what the vertex counts rest on.
 */
#include "effects/lines/LineRopeAnimation.h"
#include "effects/lines/LineRopeEffect.h"
#include "effects/lines/TimeBaseTrailRenderer.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Scenes.h"
#include "tests/core/ClientFixture.h"
#include "tests/effects/TemplateText.h"

namespace game {
namespace {

using engine::Vector2;
using engine::Vector3;

class LineTest : public ClientFixture {
protected:
    LineTest() { InstantiateText("object Camera { position (0, 0, -10), Camera { m_role = Main } }"); }

    /// From the origin to a hand at (4, 0, 0).
    void MakeRope(const std::string& fields, const std::string& companions = "") {
        // The fields are placed inside LineRopeEffect and the companions after it, as further
        // components of the same object. The hand is a child at +1 under an object at y = -1, so
        // an end at y = 0 also shows that endBoneName was followed.
        const auto material = engine::Material::Make("Transparent");
        material->SetMainTexture(engine::Texture::Make(2, 2));
        const auto root = InstantiateText(R"(object Scene {
            object From {}
            object To { position (4, -1, 0), object Hand { position (0, 1, 0) } }
            object Rope {
                MeshRenderer { m_materials = ["Rope"] }
                LineRopeEffect { sourceObj = @From, targetObj = @To, endBoneName = "Hand", duration = 1 )" +
                                              fields + "}" + companions + "}}",
                                          {{"Rope", material}});
        m_rope = root->GetComponentInChildren<LineRopeEffect>();
        m_renderer = m_rope->GetComponent<engine::MeshRenderer>();
        RunFrame(0.25);
    }
    Vector3 PointOfRope(std::size_t index) const {
        const auto& vertices = m_renderer->GetMesh()->Vertices();
        // The two vertices of a pair lie on either side of the rope, so their mean is on its
        // centre line. Indices past the first copy run on into the next one.
        return (vertices.at(2 * index) + vertices.at(2 * index + 1)) / 2.0f;
    }
    // Call it right after the trail is made, while the object that draws the trail is still the
    // last root.
    static engine::Ref<engine::Mesh> Strip() {
        return engine::Scenes::Active().Roots().back()->GetComponent<engine::MeshRenderer>()->GetMesh();
    }

    engine::Ref<LineRopeEffect> m_rope;
    engine::Ref<engine::MeshRenderer> m_renderer;
};

TEST_F(LineTest, ARopeLeavesItsSourceForwardAndItsCopiesMirrorTheTexture) {
    MakeRope("meshDivde = { type = Count, value = 10 }, duplicateCount = 4");
    const engine::Mesh& mesh = *m_renderer->GetMesh();
    // Ten sections need 11 pairs, so 22 vertices and 10 * 6 = 60 indices for each of the four
    // copies.
    ASSERT_EQ(mesh.Vertices().size(), 4u * 22);
    EXPECT_EQ(mesh.Indices().size(), 4u * 60);
    // The middle lies ahead of the straight line. It fits a quadratic curve with its control point
    // at (0, 0, 2): (0 + 2 * (0, 0, 2) + (4, 0, 0)) / 4 = (1, 0, 1).
    EXPECT_EQ(PointOfRope(5), (Vector3{1, 0, 1}));
    EXPECT_EQ(PointOfRope(10), (Vector3{4, 0, 0}));
    EXPECT_FLOAT_EQ(Distance(mesh.Vertices()[0], mesh.Vertices()[1]), 0.4f);
    // The first vertex of each copy: unchanged, mirrored in V, in U and in both.
    EXPECT_EQ((std::array{mesh.Uv()[0], mesh.Uv()[22], mesh.Uv()[44], mesh.Uv()[66]}),
              (std::array<Vector2, 4>{{{0, 0}, {0, 1}, {1, 0}, {1, 1}}}));

    m_rope->meshPattern = LineRopeEffect::MeshType::Chain;
    m_rope->meshDivde.value = 3;
    RunFrame();
    EXPECT_EQ(m_renderer->SharedMaterial()->GetTiling("_MainTex").tiling, (Vector2{1, 3}));
    // A tiling of 3 goes past the texture's edge, so without repeating, the chain would smear
    // after its first link.
    EXPECT_EQ(m_renderer->SharedMaterial()->MainTexture()->Wrap(), engine::TextureWrap::Repeat);

    DestroyNow(m_rope->sourceObj);
    RunFrame(); // fails by its logged error if the rope asks for what is gone
}

TEST_F(LineTest, ASequenceStretchesTheRopeAllTheWayAndEndsIt) {
    MakeRope("bendingType = Straight, meshDivde = { type = Count, value = 1 }",
             R"(LineRopeSequence { listInfo = [{ type = Stretch, curve = [(0, 0), (0.5, 1)] }
                                               { type = UVAni_Fps, multiplier = 10.9 }] }
                LineRopeUVAni { fps = 1 })");
    RunFrame(0.3);
    // Half the length belongs to 0.25 on the curve, the time gathered before this frame, although
    // 0.55 seconds have now run.
    EXPECT_EQ(PointOfRope(1), (Vector3{2, 0, 0}));
    // The multiplier of 10.9 replaces the component's own fps of 1, at which the tile would still
    // be 0.
    EXPECT_EQ(m_renderer->SharedMaterial()->GetFloat("_UOffset"), 0.25f) << "tile 5 of 16";
    // With four columns, tile 5 is the second in the second row. Rows count from the top, so its
    // lower edge is at 1 - 2/4.
    EXPECT_EQ(m_renderer->SharedMaterial()->GetFloat("_VOffset"), 0.5f);
    RunFrame(0.25);
    EXPECT_EQ(PointOfRope(1), (Vector3{4, 0, 0}));
    EXPECT_TRUE(m_renderer->IsEnabled());
    // Brings the total to 1.05 seconds, past the duration of 1, and the rope is switched off.
    RunFrame(0.25);
    EXPECT_FALSE(m_renderer->IsEnabled());
}

TEST_F(LineTest, ASequenceFadesTheRopeAndMovesItsTextures) {
    MakeRope("bendingType = Straight", R"(LineRopeSequence { listInfo = [
        { type = NoiseMagnitude, multiplier = 3 } { type = Alpha, multiplier = 0.5 }
        { type = MainTex_Offset_U, multiplier = 0.25 } { type = NoiseTex_Tiling_V, multiplier = 4 }] })");
    const engine::Material& material = *m_renderer->SharedMaterial();
    // Entries without a curve give their multiplier as it stands. The U offset and the V tiling
    // must leave the other axis alone.
    EXPECT_EQ(material.GetFloat("_NoiseMag"), 3.0f);
    EXPECT_EQ(material.GetColor("_TintColor").a, 0.5f);
    EXPECT_EQ(material.GetTiling("_MainTex").offset, Vector2(0.25f, 0));
    EXPECT_EQ(material.GetTiling("_NoiseTex").tiling, Vector2(1, 4));
}

TEST(Easing, EveryTypeRunsFromZeroToOneByItsOwnWay) {
    // Runs over the numeric values of EaseType, so the limit has to grow with the enum.
    for (int type = 0; type < 22; ++type) {
        EXPECT_NEAR(Ease(static_cast<EaseType>(type), 0.0f), 0.0f, 1e-6f) << type;
        EXPECT_NEAR(Ease(static_cast<EaseType>(type), 1.0f), 1.0f, 1e-6f) << type;
    }
    // 1 - 0.5^3 = 0.875, then 1 - 2 * 0.25^2 = 0.875, then 1 - sqrt(1 - 0.36) = 0.2.
    EXPECT_FLOAT_EQ(Ease(EaseType::OutCubic, 0.5f), 0.875f);
    EXPECT_FLOAT_EQ(Ease(EaseType::InOutQuad, 0.75f), 0.875f);
    EXPECT_FLOAT_EQ(Ease(EaseType::InCirc, 0.6f), 0.2f);
}

TEST_F(LineTest, ATrailAddsPointsAtBendsBreaksWhenItStopsAndGoesWithItsLastPoint) {
    const auto object = InstantiateText("object Spark { TimeBaseTrailRenderer { sizes = [2], autoDestruct = true } }");
    const auto trail = object->GetComponent<TimeBaseTrailRenderer>();
    const auto moveAlong = [&](std::initializer_list<Vector2> points) {
        for (const Vector2& point : points) {
            object->SetPosition({point.x, point.y, 0.0f});
            RunFrame();
        }
    };
    // The clock stands still for the whole test, yet the trail ages and ends below, so it runs on
    // unscaled time.
    engine::Clock::SetTimeScale(0.0f);
    moveAlong({{0, 0}, {1, 0}, {2, 0}, {3, 0}, {4, 0}, {5, 0}});
    const auto strip = Strip();
    // Six positions on a straight line leave three pairs, since points along the way add nothing
    // to the shape. The bend that follows adds a fourth pair.
    ASSERT_EQ(strip->Vertices().size(), 6u);
    EXPECT_FLOAT_EQ(strip->Vertices()[4].x, 5.0f);
    EXPECT_FLOAT_EQ(Distance(strip->Vertices()[4], strip->Vertices()[5]), 2.0f);
    EXPECT_LT(strip->Colors()[0].a, strip->Colors()[4].a);
    moveAlong({{5, 1}, {5, 2}});
    EXPECT_EQ(strip->Vertices().size(), 8u);

    trail->emit = false;
    // One frame without emitting is enough to break the trail, so the jump to x = 0 is not drawn.
    RunFrame();
    trail->emit = true;
    moveAlong({{0, 3}, {0, 4}});
    EXPECT_EQ(strip->Vertices().size(), 12u);
    // Four pairs make three quads and two pairs make one. A joined strip would have five.
    EXPECT_EQ(strip->Indices().size(), 4u * 6) << "nothing joins the two strips";

    trail->emitTime = 0.1f;
    // Emission stops after 0.1 seconds, and 1.4 seconds outlast the remaining points. With
    // autoDestruct the object goes then, and its mesh with it.
    m_engine->RunFrames(14, 0.1);
    EXPECT_FALSE(object);
    EXPECT_FALSE(strip);
}

} // namespace
} // namespace game
