#include "ui/framework/motion/FadeAlpha.h"

#include "engine/math/Scalar.h"
#include "engine/objects/Clock.h"

namespace game {

engine::Routine FadeAlpha(engine::Ref<engine::CanvasGroup> group, float from, float to, float duration,
                          Action callback) {
    for (float seconds = 0.0f; seconds < duration; seconds += engine::Clock::Delta()) {
        if (group) group->SetAlpha(engine::Lerp(from, to, seconds / duration));
        co_await engine::EndOfFrame();
    }
    if (group) group->SetAlpha(to);
    callback();
}

} // namespace game
