/*
 * Runs an Animator over a plan of three states and reads the object's x after each frame to see
 * which state is shown. The constructor writes clips and plans to a temporary folder and loads the
 * main plan from there, so a test starts with the animator in the first state. Flags, speed, clock
 * and activity are then changed between frames. The first frame after a state begins shows its
 * beginning, so time counts from the second one.
 */
#include "engine/animation/Animator.h"
#include "engine/content/Resources.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"
#include "tests/ExpectedErrors.h"
#include "tests/engine/platform/TemporaryFolder.h"

namespace engine {
namespace {

/// Shakes for a second, from x = 0 to 4; then stands at 10 or at -10 for half a second, by a flag.
class AnimatorTest : public testing::Test {
protected:
    AnimatorTest() {
        Classes::RegisterListed();
        RegisterAnimationAssets();
        ClipPlayer::Join(engine);
        const auto clip = [&](const std::string& name, const std::string& keys) {
            m_folder.Write(name + ".anim",
                           "AnimationClip { m_curves = [{ field = \"position.x\" keys = " + keys + " }] }");
        };
        // The slopes of 4 at both keys make a straight line, which moves x by 1 in each quarter of
        // a second.
        clip("Shake", "[(0, 0, 4, 4), (1, 4, 4, 4)]");
        // A single key holds its value throughout and also sets the clip's length, here half a
        // second.
        clip("Shine", "[(0.5, 10)]");
        clip("Crack", "[(0.5, -10)]");
        m_folder.Write("Plan.asset", R"(AnimatorController { m_states = [
            { name = "Shake" clip = "Shake" transitions = [
                { to = "Shine" flag = "success" atEnd = true seconds = 0.5 }
                { to = "Crack" flag = "success" value = false atEnd = true } ] }
            { name = "Shine" clip = "Shine" speed = 0.5 }
            { name = "Crack" clip = "Crack" transitions = [{ to = "Shake" flag = "again" }] } ] })");
        m_folder.Write("Hurt.asset",
                       R"(AnimatorController { m_states = [{ name = "A" transitions = [{ to = "B" }] }] })");
        // The files must be written and the folder set before the first Load.
        Resources::SetFolders({m_folder.Path()});
        animator = GameObject::Make("Item")->AddComponent<Animator>();
        animator->SetController(Resources::Load<AnimatorController>("Plan"));
    }

    /// The object's x after each of the next quarters of a second.
    std::vector<float> Places(int frames) {
        std::vector<float> places;
        for (int frame = 0; frame < frames; ++frame) {
            engine.RunFrame(0.25);
            places.push_back(animator->Owner().LocalPosition().x);
        }
        return places;
    }

    TemporaryFolder m_folder;
    Engine engine;
    Ref<Animator> animator;
};

using Numbers = std::vector<float>;

TEST_F(AnimatorTest, FollowsItsFlagsAtAClipsEnd) {
    EXPECT_EQ(animator->StateLength(), 1.0f);
    EXPECT_EQ(Places(5), (Numbers{0, 1, 2, 3, 4}));
    // The frame that showed the end at 4 has already moved on to the next state.
    EXPECT_LT(animator->NormalizedTime(), 1.0f) << "it is never found at rest between two states";
    EXPECT_EQ(Places(4), (Numbers{-10, -10, -10, -10}));
    // Time keeps counting past the clip's end: one second in a clip of half a second.
    EXPECT_GT(animator->NormalizedTime(), 1.0f);

    animator->SetFlag("again", true);
    animator->SetFlag("success", true);
    // The flag is noticed in the first frame, which still shows -10, and Shake begins in the next.
    // Halfway through the transition of 0.5 seconds, 4 and 10 blend to 7.
    EXPECT_EQ(Places(7), (Numbers{-10, 0, 1, 2, 3, 4, 7}));
    EXPECT_TRUE(animator->IsInTransition());
    EXPECT_EQ(Places(1), Numbers{10});
    EXPECT_EQ(animator->StateName(), "Shine");
    // Half a second at half speed lasts one second.
    EXPECT_EQ(animator->StateLength(), 1.0f);
}

TEST_F(AnimatorTest, KeepsItsSpeedClockAndPlaceUntilItsObjectGoesInactive) {
    animator->SetSpeed(2.0f);
    EXPECT_EQ(Places(2), (Numbers{0, 2}));
    animator->SetSpeed(1.0f);
    animator->SetEnabled(false);
    // Disabling the component only pauses it; the place is kept and continued later.
    EXPECT_EQ(Places(1), Numbers{2});
    animator->SetEnabled(true);
    Clock::SetTimeScale(0.0f);
    EXPECT_EQ(Places(1), Numbers{2});
    // Real time ignores the time scale of 0, so x moves on from 2 to 3.
    animator->SetClock(ClipClock::Real);
    EXPECT_EQ(Places(1), Numbers{3});

    EXPECT_FALSE(animator->Play("Nothing"));
    EXPECT_TRUE(animator->Play("Crack"));
    EXPECT_EQ(Places(1), Numbers{-10});
    // Unlike disabling the component, this forgets the state, and Shake starts over.
    animator->Owner().SetActive(false);
    animator->Owner().SetActive(true);
    EXPECT_EQ(Places(2), (Numbers{0, 1}));
}

TEST_F(AnimatorTest, ATransitionToNowhereIsNamedOnce) {
    const ExpectedErrors errors("\"Hurt\" has no state \"B\"");
    animator->SetController(Resources::Load<AnimatorController>("Hurt"));
    // The transition has no condition, so it is tried again in each of these frames, yet the error
    // may come only once.
    Places(3);
    EXPECT_EQ(animator->StateName(), "A");
    EXPECT_EQ(errors.Count(), 1u);
}

} // namespace
} // namespace engine
