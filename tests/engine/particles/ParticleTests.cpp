/*
 * Builds particle systems from prefab text and checks how many particles live after each frame,
 * how far they spread and what is drawn. MakeSystem turns a list of fields into a system on a new
 * object; Counts runs the engine in quarter seconds and records the number after each. Fields left
 * out keep their defaults, and the expected numbers rest on a default duration and lifetime of one
 * second.
 */
#include "engine/content/text/TextForm.h"
#include "engine/draw/device/Quality.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Instantiate.h"
#include "engine/particles/ParticleSystem.h"
#include "tests/engine/draw/Stage.h"

namespace engine {
namespace {

Ref<ParticleSystem> MakeSystem(const std::string& fields, const std::string& more = "") {
    Classes::RegisterListed();
    const std::string text = "object Effect { ParticleSystem { " + fields + " } " + more + " }";
    return Instantiate(TextForm::ReadTemplate({.path = "Effect.prefab", .bytes = text, .find = {}, .prepared = {}}))
        ->GetComponent<ParticleSystem>();
}

/// Without a display: lifetimes don't depend on drawing.
class ParticleTest : public testing::Test {
protected:
    /// The number of particles after each of the next quarters of a second.
    std::vector<size_t> Counts(const Ref<ParticleSystem>& system, int frames) {
        std::vector<size_t> counts;
        for (int frame = 0; frame < frames; ++frame) {
            engine.RunFrame(0.25);
            counts.push_back(system->ParticleCount());
        }
        return counts;
    }

    Engine engine;
};

TEST_F(ParticleTest, AreBornAndEndOnTime) {
    struct Case {
        const char* fields;
        std::vector<size_t> counts;
        bool isPlayingAfter;
    };
    // A rate of 8 adds 2 a frame for one second, and each lives one second: up to 8, then down to
    // 0. A rate of 2 gives half a particle a frame, with the fraction carried over: 0, 1, 1, 2.
    // Speed 2 doubles both births and ageing. A burst at 0.25 shows after the second frame and,
    // looping every 0.75, after the fifth and eighth. In the last row the maximum of 7 holds
    // against a huge rate, and the negative burst takes nothing away.
    const Case cases[] = {
        {"m_rate = 8", {2, 4, 6, 8, 6, 4, 2, 0}, false},
        {"m_rate = 2 m_loop = true", {0, 1, 1, 2, 2, 2, 2, 2}, true},
        {"m_rate = 8 m_maximum = 3 m_duration = 0.5", {2, 3, 3, 3, 1, 0}, false},
        {"m_bursts = [{ count = 5 }] m_delay = (0.5, 0.5) m_lifetime = (0.5, 0.5)", {0, 0, 5, 5, 0, 0}, false},
        {"m_bursts = [{ time = 0.25 count = 3 }] m_loop = true m_duration = 0.75 m_lifetime = (0.25, 0.25)",
         {0, 3, 0, 0, 3, 0, 0, 3},
         true},
        {"m_rate = 8 m_speed = 2", {4, 8, 4, 0}, false},
        {"m_rate = 8 m_playAutomatically = false", {0, 0}, false},
        {"m_rate = 1e30 m_loop = true m_duration = 0 m_maximum = 7 m_bursts = [{ count = -4 }]", {7, 7}, true},
    };
    for (const auto& [fields, counts, isPlayingAfter] : cases) {
        const Ref<ParticleSystem> system = MakeSystem(fields);
        EXPECT_EQ(Counts(system, static_cast<int>(counts.size())), counts) << fields;
        EXPECT_EQ(system->IsPlaying(), isPlayingAfter) << fields;
    }
}

TEST_F(ParticleTest, StoppingLetsThemFadeAndReachesChildren) {
    const std::string fields = "m_rate = 8 m_loop = true m_lifetime = (0.5, 0.5)";
    const Ref<ParticleSystem> system = MakeSystem(fields, "object Child { ParticleSystem { " + fields + " } }");
    const Ref<ParticleSystem> child = system->Owner().Child(0)->GetComponent<ParticleSystem>();
    Counts(system, 2);
    system->Stop();
    // Two births a frame, each living two frames, make 4. Stop reaches the child by default, so 2
    // are left after one frame and 0 after the next.
    EXPECT_EQ(Counts(child, 2), (std::vector<size_t>{2, 0}));
    system->Play(ParticleReach::Alone);
    EXPECT_EQ(Counts(system, 1), std::vector<size_t>{2});
    EXPECT_FALSE(child->IsPlaying());

    // Going inactive drops the particles at once; coming back also starts the child, though it had
    // been stopped.
    system->Owner().SetActive(false);
    EXPECT_EQ(system->ParticleCount(), 0u);
    system->Owner().SetActive(true);
    EXPECT_TRUE(child->IsPlaying());
}

TEST_F(ParticleTest, AreSteppedByHandWhileTimeStandsStill) {
    const Ref<ParticleSystem> system = MakeSystem("m_bursts = [{ count = 4 }]");
    Clock::SetTimeScale(0.0f);
    EXPECT_EQ(Counts(system, 1), std::vector<size_t>{0});
    // After this step by hand and the later Play, the age is 0.85 in the first frame and 1.1, past
    // the lifetime, in the second.
    system->Simulate(0.6f, ParticleReach::Alone, SimulateFrom::Present);
    Clock::SetTimeScale(1.0f);
    EXPECT_EQ(Counts(system, 4), (std::vector<size_t>{4, 4, 4, 4})) << "it is left paused";
    system->Play();
    EXPECT_EQ(Counts(system, 2), (std::vector<size_t>{4, 0}));
}

TEST_F(ParticleTest, TakeNoNumbersFromTheGameAndAreFewerAtLowQuality) {
    Random::Shared().Seed(3);
    Quality::SetLevel(Quality::Level::Low);
    EXPECT_EQ(Counts(MakeSystem("m_bursts = [{ count = 10 }] m_shape = Sphere"), 1), std::vector<size_t>{5});
    // The level is global and would otherwise stay low for tests that follow.
    Quality::SetLevel(Quality::Level::High);
    // The effect placed its particles with numbers of its own: the shared generator still gives
    // the first number of seed 3.
    EXPECT_EQ(Random::Shared().Range(0, 1 << 30), Random(3).Range(0, 1 << 30));
}

TEST_F(ParticleTest, LeaveByTheirShapeFallAndStayBehindInTheWorld) {
    const auto after = [&](const std::string& fields) {
        // 500 particles come close to the shape's limits; size 0 leaves just their centres in the
        // bounds, and 9 seconds of life outlast the simulated one.
        const Ref<ParticleSystem> system =
            MakeSystem("m_bursts = [{ count = 500 }] m_lifetime = (9, 9) m_size = (0, 0) " + fields);
        system->Simulate(1.0f, ParticleReach::Alone, SimulateFrom::Start);
        system->Owner().SetPosition({100, 0, 0});
        return system->GetBounds();
    };
    const Bounds cone = after("m_shape = Cone m_angle = 30 m_startSpeed = (2, 2) m_space = World");
    // World particles stay near the origin. One second at speed 2 within 30 degrees of upright
    // gives a height of at least 2 × cos 30° = 1.73 and a sideways reach of at most 2 × sin 30° =
    // 1.
    EXPECT_NEAR(cone.min.y, 1.7f, 0.1f);
    EXPECT_NEAR(cone.max.x, 0.95f, 0.1f);
    const Bounds ring = after("m_shape = Ring m_radius = 3 m_gravity = 10");
    // Local particles moved along: 100 - 3 = 97. They fell 10 × 1² / 2 = 5.
    EXPECT_NEAR(ring.min.x, 97.0f, 0.1f);
    EXPECT_NEAR(ring.max.y, -5.0f, 0.3f);
}

using ParticleDrawing = Stage;

TEST_F(ParticleDrawing, ShowsCellSizeAndColourOfItsAgeToAnyCamera) {
    Picture sheet(2, 2, Blue);
    sheet.Set(1, 1, White); // the upper right cell
    const Ref<Material> material = Material::Make("Additive");
    material->SetMainTexture(Texture::Make(sheet));
    // Point filtering keeps the blue of the neighbouring cells out of the white one, which shows
    // the particle's own colour.
    material->MainTexture()->SetFilter(TextureFilter::Point);
    const Ref<ParticleSystem> system = MakeSystem(R"(
        m_bursts = [{ count = 1 }] m_size = (2, 2) m_columns = 2 m_rows = 2 m_firstCell = 1
        m_sizeCurve = [(0.2, 1), (0.4, 3)] m_colors = [{ time = 0.2 color = #ff0000 }, { time = 0.4 color = #00ff00 }])");
    system->SetSharedMaterial(material);
    const Ref<Camera> camera = AddCamera();
    camera->Owner().SetPosition({10, 0, 0});
    camera->Owner().SetForward({-1, 0, 0});

    Picture picture = Draw();
    EXPECT_EQ(picture.At(32, 32), Red);
    // Up to the key at 0.2 the particle is red and 2 × 1 wide, too small to reach this pixel; past
    // 0.4 it is green and 2 × 3 wide.
    EXPECT_EQ(picture.At(46, 46), Black);
    engine.RunFrames(30);
    EXPECT_EQ(Draw().At(46, 46), Green);
    engine.RunFrames(30);
    EXPECT_EQ(Draw().At(32, 32), Black);
}

} // namespace
} // namespace engine
