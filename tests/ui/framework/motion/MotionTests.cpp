/*
 * Checks clips, tweens and fades by running frames of fixed length and reading a height or an
 * alpha between them. The fixture writes two clips, and most tests describe a panel as prefab
 * text, instantiate it, start a motion and look at it midway and after its end. Midway checks
 * leave room, while end values are compared exactly, because a motion has to land on its last
 * value whatever the frame length.
 */
#include "engine/animation/AnimationClip.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/content/Resources.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"
#include "tests/engine/platform/TemporaryFolder.h"
#include "ui/framework/motion/AnimationPlayer.h"
#include "ui/framework/motion/CanvasGroupAutoFadeInOut.h"
#include "ui/framework/motion/FadeAlpha.h"
#include "ui/framework/motion/TweenPosition.h"
#include "ui/framework/views/View.h"

#include <gtest/gtest.h>

namespace game {

using engine::GameObject;
using engine::Ref;

/// A panel that comes up in half a second and goes down in a quarter.
class MotionTest : public testing::Test {
protected:
    MotionTest() {
        // A static local runs this once per process, although the fixture is constructed anew for
        // each test.
        static const bool isRegistered = [] {
            engine::Classes::RegisterListed();
            engine::RegisterAnimationAssets();
            return true;
        }();
        EXPECT_TRUE(isRegistered);
        m_folder.Write("Show.anim",
                       "AnimationClip { m_curves = [{ field = \"position.y\" keys = [(0, 0), (0.5, 50)] }] }");
        m_folder.Write("Hide.anim",
                       "AnimationClip { m_curves = [{ field = \"position.y\" keys = [(0, 50), (0.25, 0)] }] }");
        engine::Resources::SetFolders({m_folder.Path()});
        engine::ClipPlayer::Join(m_engine);
    }

    // Each call overwrites the same Panel.prefab, then sets the folders and loads it, so a panel
    // has just the components given here.
    Ref<GameObject> Make(const std::string& components) {
        m_folder.Write("Panel.prefab", "object Panel { " + components + " }");
        engine::Resources::SetFolders({m_folder.Path()});
        return engine::Instantiate(engine::Resources::Load<GameObject>("Panel"));
    }
    // One second is 20 frames of 0.05 s, and a part of a frame is cut off: 0.25 gives 5 frames,
    // 0.12 would give 2.
    void Run(float seconds) { m_engine.RunFrames(static_cast<int>(seconds * 20), 0.05); }
    static float Height(const Ref<GameObject>& panel) { return panel->LocalPosition().y; }

    // Declared before m_engine, so it is constructed first and destroyed last, and the engine
    // never outlives the folder it reads from.
    TemporaryFolder m_folder;
    engine::Engine m_engine;
};

TEST_F(MotionTest, OfAViewPlaysItsClips) {
    const Ref<GameObject> panel =
        Make("ClipPlayer { m_clips = [\"Show\", \"Hide\"] m_playAutomatically = false } AnimationPlayer {} View {}");
    const Ref<View> view = panel->GetComponent<View>();
    view->Show();
    EXPECT_EQ(Height(panel), 0);
    Run(0.3f);
    EXPECT_TRUE(view->IsShowing());
    EXPECT_GT(Height(panel), 10);
    // Together with the 0.3 s before, 0.7 s have passed, which is more than the 0.5 s of the clip.
    Run(0.4f);
    EXPECT_TRUE(view->IsShown());
    EXPECT_EQ(Height(panel), 50);

    view->Hide();
    Run(0.1f);
    EXPECT_TRUE(view->IsHiding());
    EXPECT_LT(Height(panel), 50);
    Run(0.4f);
    EXPECT_TRUE(view->IsHidden());

    // Without a tween the panel stands at the clip's last key, 50, within the same call; no frame
    // is run before the check.
    view->Show(Tween::No);
    EXPECT_EQ(Height(panel), 50);
}

TEST_F(MotionTest, OfOneClipGoesByTheGamesTimeAndEndsWithIt) {
    const Ref<GameObject> panel = Make("ClipPlayer { m_clips = [\"Show\", \"Hide\"] m_playAutomatically = false } "
                                       "AnimationPlayer { ignoreTimeScale = true }");
    const auto player = panel->GetComponent<AnimationPlayer>();
    // The negative value makes the clip run from its end: the height falls from 50 to 0.
    const auto playing = engine::AsyncStepExecutor::Start(player->PlayQueuedByCoroutine("Show", -1.0f, 1.0f));
    const auto waiting = engine::AsyncStepExecutor::Start(player->IsPlaying());
    // With the game's time stopped, a whole second of frames must end neither routine, even though
    // the prefab sets ignoreTimeScale.
    engine::Clock::SetTimeScale(0.0f);
    Run(1);
    EXPECT_TRUE(playing.IsRunning() && waiting.IsRunning());
    engine::Clock::SetTimeScale(1.0f);
    Run(0.3f);
    EXPECT_LT(Height(panel), 45) << "backwards from its end";
    Run(0.4f);
    EXPECT_EQ(Height(panel), 0);
    EXPECT_FALSE(playing.IsRunning() || waiting.IsRunning());
}

TEST_F(MotionTest, ToAPlaceThatIsKnownLateEndsThere) {
    const Ref<GameObject> panel = Make("CanvasRect {} TweenPosition { duration = 0.5 }");
    const auto tween = panel->GetComponent<TweenPosition>();
    const auto height = [&] { return engine::CanvasRect::Of(*panel).AnchoredPosition().y; };
    Run(0.1f);
    // The target is set only after frames have already run. The second round repeats it all on a
    // tween that has ended and disabled itself, so PlayForward has to enable it again.
    for (int way = 0; way < 2; ++way) {
        tween->to = {0, 80};
        tween->ResetToBeginning();
        EXPECT_EQ(height(), 0);
        tween->PlayForward();
        Run(0.25f);
        // A quarter of a second is half the duration, so the height should be about half of 80.
        EXPECT_NEAR(height(), 40, 15);
        Run(0.5f);
        EXPECT_EQ(height(), 80);
        EXPECT_FALSE(tween->IsEnabled());
    }
}

TEST_F(MotionTest, MayBeTheSameClipBackwards) {
    const Ref<GameObject> panel = Make("ClipPlayer { m_clips = [\"Show\"] m_playAutomatically = false }"
                                       " AnimationPlayerReverseByForward {} View {}");
    const Ref<View> view = panel->GetComponent<View>();
    view->Show(Tween::No);
    // There is no Hide clip in the list, so the length reported for hiding is that of Show, 0.5 s,
    // and not the 0.25 s of Hide.
    EXPECT_EQ(panel->GetComponent<AnimationPlayer>()->HideAnimationLength(), 0.5f);
    view->Hide();
    Run(0.3f);
    EXPECT_GT(Height(panel), 5);
    EXPECT_LT(Height(panel), 45);
    Run(0.5f);
    EXPECT_TRUE(view->IsHidden());
    EXPECT_EQ(Height(panel), 0);
}

TEST_F(MotionTest, GoesNoWayTwice) {
    const Ref<GameObject> panel =
        Make("ClipPlayer { m_clips = [\"Show\", \"Hide\"] m_playAutomatically = false } AnimationPlayerWithState {}");
    const auto player = panel->GetComponent<AnimationPlayerWithState>();
    // Tells whether a request really started a motion, by looking two frames after it. The further
    // second lets the 0.5 s clip end, so that the next request starts from rest.
    const auto plays = [&](bool forward) {
        player->Play(forward);
        Run(0.1f);
        const bool isPlaying = player->isPlaying();
        Run(1);
        return isPlaying;
    };
    EXPECT_EQ(Height(panel), 50) << "it begins at the end of its way";
    // The panel already stands at the forward end, so playing forward is ignored; the same holds
    // below for a second request to go back.
    EXPECT_FALSE(plays(true));
    EXPECT_TRUE(plays(false));
    EXPECT_FALSE(plays(false));
    EXPECT_EQ(Height(panel), 0);
    EXPECT_TRUE(plays(true));

    panel->AddComponent<View>()->Show();
    EXPECT_EQ(Height(panel), 0) << "a view that appears begins from below all the same";
    Run(1);
    EXPECT_EQ(Height(panel), 50);
}

TEST_F(MotionTest, OfWhatIsNotNeededEndsAtATap) {
    const Ref<GameObject> panel = Make(R"(
        CanvasGroupAutoFadeInOut { target = @Menu, waitTime = 1, getEventFromInput = false }
        object Menu { CanvasGroup {} }
        object Hint { HideObjectAfterSeconds { m_Seconds = 1 } })");
    const auto fading = panel->GetComponent<CanvasGroupAutoFadeInOut>();
    const auto menu = panel->FindByName("Menu")->GetComponent<engine::CanvasGroup>();
    // One second of waiting and half a second of fading: the hint's single second is over, and the
    // menu is about half faded.
    Run(1.5f);
    EXPECT_FALSE(panel->FindByName("Hint")->IsActive());
    EXPECT_NEAR(menu->Alpha(), 0.5f, 0.15f);
    // A tap in the middle of the fade brings the menu back to full alpha at once, without a frame.
    fading->OnClickTouch();
    EXPECT_EQ(menu->Alpha(), 1);
    // Waiting and fading take about two seconds together, so after 2.5 the menu is not just
    // transparent but inactive.
    Run(2.5f);
    EXPECT_FALSE(menu->Owner().IsActive());
    // On a menu that has gone, a tap starts a fade in instead of jumping: about half after 0.5 s,
    // full after 1.2 s.
    fading->OnClickTouch();
    Run(0.5f);
    EXPECT_NEAR(menu->Alpha(), 0.5f, 0.15f);
    Run(0.7f);
    EXPECT_EQ(menu->Alpha(), 1);
}

TEST_F(MotionTest, OfAFadeIsEvenAndEndsExactly) {
    const Ref<engine::CanvasGroup> group = GameObject::Make("Curtain")->AddComponent<engine::CanvasGroup>();
    int calls = 0;
    engine::AsyncStepExecutor::Start(FadeAlpha(group, 0, 1, 1, [&] { ++calls; }));
    EXPECT_EQ(group->Alpha(), 0);
    Run(0.5f);
    EXPECT_NEAR(group->Alpha(), 0.5f, 0.01f);
    Run(1);
    // 1.5 s have passed for a fade of 1 s, so the alpha must stop at exactly 1 and the callback
    // must not come again.
    EXPECT_EQ(group->Alpha(), 1);
    EXPECT_EQ(calls, 1);
    // A fade of no duration sets its last value and calls back before Start returns, so no frame
    // is needed.
    engine::AsyncStepExecutor::Start(FadeAlpha(group, 1, 0, 0, [&] { ++calls; }));
    EXPECT_EQ(group->Alpha(), 0);
    EXPECT_EQ(calls, 2);
}

} // namespace game
