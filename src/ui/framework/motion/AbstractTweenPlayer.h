/// Plays how a view appears and disappears. Stands beside the view.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class AbstractTweenPlayer : public engine::Component {
    ENGINE_CLASS(AbstractTweenPlayer, engine::Component)

public:
    /// Called before the first pose is shown.
    virtual void Initialize() {}
    // Jump to the end of appearing or disappearing, in this frame's picture already. False without such a clip.

    virtual bool SetPlayedForward() = 0;
    virtual bool SetPlayedReverse() = 0;
    // End at once when there is nothing to play.

    virtual engine::Routine PlayForwardByCoroutine() = 0;
    virtual engine::Routine PlayReverseByCoroutine() = 0;

    void PlayForward();
    void PlayReverse();
    void SetPlayedForwardForEvent() { SetPlayedForward(); }
    void SetPlayedReverseForEvent() { SetPlayedReverse(); }

    /// Whether others are to wait for its playing.
    bool Wait() const { return waitForPlay || waitForTime > 0.0f; }

protected:
    /// Off, a view counts as shown while it is still moving, and as hidden before it has moved.
    bool waitForPlay = true;
    float waitForTime = 0.0f; // seconds after that
};

} // namespace game
