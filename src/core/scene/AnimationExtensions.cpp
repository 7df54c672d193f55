/*
 * Plays clips from coroutines that set the clip's time from the unscaled clock and sample the
 * player once a frame. PlayUnscaled is a cross-fade with nothing to fade from.
 */
#include "core/scene/AnimationExtensions.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/math/Scalar.h"
#include "engine/objects/Clock.h"

namespace game {

engine::Routine PlayUnscaled(engine::Ref<engine::ClipPlayer> player, std::string clipName) {
    return CrossFadeUnscaled(player, std::move(clipName), 0.0f, "", 0.0f);
}

engine::Routine CrossFadeUnscaled(engine::Ref<engine::ClipPlayer> player, std::string clipName, float startSeconds,
                                  std::string prevAniName, float blendFrames) {
    constexpr float FramesPerSecond = 30.0f;
    const std::shared_ptr<engine::ClipState> state = player ? player->FindState(clipName) : nullptr;
    if (!state) co_return;
    std::shared_ptr<engine::ClipState> previous = blendFrames > 0.0f ? player->FindState(prevAniName) : nullptr;
    // There is nothing to fade when both names mean the same clip or the previous one has already
    // run out.
    if (previous == state || (previous && previous->Time() >= previous->Length())) previous.reset();
    // Read before Play, then set again in each frame of the fade to hold the old pose.
    const float previousTime = previous ? previous->Time() : 0.0f;
    player->Play(clipName);

    float progress = startSeconds;
    double before = engine::Clock::UnscaledNow();
    for (bool isPlaying = true; isPlaying && player;) {
        const double now = engine::Clock::UnscaledNow();
        progress += static_cast<float>(now - std::exchange(before, now));
        state->SetTime(progress);
        if (previous) {
            // With 15 blend frames the fade lasts 0.5 s, so at 0.125 s the weight is 0.75.
            const float weight = engine::Clamp01(1.0f - progress / (blendFrames / FramesPerSecond));
            previous->SetEnabled(true);
            previous->SetWeight(weight);
            previous->SetTime(previousTime);
            // The fade is over for good, also when the clip repeats.
            if (weight == 0.0f || progress >= state->Length()) player->Stop(std::exchange(previous, nullptr)->Name());
        }
        player->Sample();
        if (progress >= state->Length()) {
            // The end pose has been sampled by now; a loop goes on from 0, not from startSeconds.
            isPlaying = state->Wrap() == engine::WrapMode::Loop;
            progress = 0.0f;
        }
        co_await engine::EndOfFrame();
    }
    co_await engine::NextFrame();
}

} // namespace game
