/*
 * Starts the routines of the derived player on this component, for callers that can't wait for
 * them, such as events that call by name.
 */
#include "ui/framework/motion/AbstractTweenPlayer.h"

namespace game {

CLASS_TABLE(AbstractTweenPlayer, FIELD(waitForPlay), FIELD(waitForTime), METHOD(PlayForward), METHOD(PlayReverse),
            METHOD(SetPlayedForwardForEvent), METHOD(SetPlayedReverseForEvent))

void AbstractTweenPlayer::PlayForward() {
    StartRoutine(PlayForwardByCoroutine());
}

void AbstractTweenPlayer::PlayReverse() {
    StartRoutine(PlayReverseByCoroutine());
}

} // namespace game
