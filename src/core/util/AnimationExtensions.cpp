#include "core/util/AnimationExtensions.h"

#include "engine/animation/ClipPlayer.h"

namespace game {

engine::Routine PlayUnscaled(engine::Ref<engine::ClipPlayer> player, std::string clipName) {
    return CrossFadeUnscaled(player, std::move(clipName), 0.0f, 0.0f);
}

engine::Routine CrossFadeUnscaled(engine::Ref<engine::ClipPlayer> player, std::string clipName, float startSeconds,
                                  float blendFrames) {
    constexpr float framesPerSecond = 30.0f;
    const std::shared_ptr<engine::ClipState> state = player ? player->FindState(clipName) : nullptr;
    if (!state) co_return;
    player->SetClock(engine::ClipClock::Real);
    state->SetTime(startSeconds);
    player->CrossFade(clipName, blendFrames / framesPerSecond);
    const auto hasEnded = [&] { return state->Wrap() != engine::WrapMode::Loop && state->Time() >= state->Length(); };
    while (state->IsEnabled() && !hasEnded())
        co_await engine::NextFrame();
}

} // namespace game
