/*
 * Plays clips through the unscaled routines while the time scale is 0, so whatever moves does so
 * by those routines and not by the game's clock. Two clips move position.y in opposite ways, and
 * the engine is stepped in frames of 0.1 seconds, which makes heights and clip times predictable.
 * The cross-fade starts from where the first routine was stopped.
 */
#include "core/scene/AnimationExtensions.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/content/Resources.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Instantiate.h"
#include "tests/core/ClientFixture.h"

namespace {

using AnimationExtensionsTest = ClientFixture;

TEST_F(AnimationExtensionsTest, ClipsPlayWhileTheGameStandsStill) {
    engine::Classes::RegisterListed();
    engine::RegisterAnimationAssets();
    engine::ClipPlayer::Join(*m_engine);
    m_folder.Write("content/Rise.anim",
                   R"(AnimationClip { m_curves = [{ field = "position.y" keys = [(0, 0), (1, 10)] }] })");
    m_folder.Write("content/Sink.anim",
                   R"(AnimationClip { m_curves = [{ field = "position.y" keys = [(0, 0), (1, -10)] }] })");
    m_folder.Write("content/Balloon.prefab",
                   R"(object Balloon { ClipPlayer { m_clips = ["Rise", "Sink"] m_playAutomatically = false } })");
    engine::Resources::SetFolders({m_folder.Path() + "/content"});
    const auto player = engine::Instantiate(engine::Resources::Load<engine::ClipPlayer>("Balloon"));
    const auto height = [&] { return player->Owner().LocalPosition().y; };
    engine::Clock::SetTimeScale(0.0f);

    // Five frames of 0.1 seconds bring the clip to 0.5, where a curve from 0 to 10 stands at 5.
    engine::RoutineHandle playing = player->StartRoutine(game::PlayUnscaled(player, "Rise"));
    m_engine->RunFrames(5, 0.1);
    EXPECT_NEAR(height(), 5.0f, 0.01f);
    playing.Stop();
    m_engine->RunFrames(3, 0.1);
    EXPECT_NEAR(height(), 5.0f, 0.01f) << "without the routine the clip stands still with the game";

    playing = player->StartRoutine(game::CrossFadeUnscaled(player, "Sink", 0.1f, "Rise", 15.0f));
    m_engine->RunFrames(2, 0.1);
    EXPECT_NEAR(player->FindState("Rise")->Time(), 0.5f, 0.001f) << "the clip before is held";
    EXPECT_NEAR(player->FindState("Rise")->Weight(), 0.4f, 0.001f);
    m_engine->RunFrames(4, 0.1);
    EXPECT_FALSE(player->IsPlaying("Rise"));
    // 0.1 + 6 * 0.1 = 0.7: the 0.1 given to the cross-fade is where Sink begins.
    EXPECT_NEAR(player->FindState("Sink")->Time(), 0.7f, 0.001f);
    // After 13 frames Sink is past its last key at 1, so the routine has ended and the last height
    // stays.
    m_engine->RunFrames(7, 0.1);
    EXPECT_FALSE(playing.IsRunning());
    EXPECT_NEAR(height(), -10.0f, 0.01f);
    // An unknown clip gives a routine that is over at once.
    EXPECT_FALSE(player->StartRoutine(game::PlayUnscaled(player, "Vanish")).IsRunning());
}

} // namespace
