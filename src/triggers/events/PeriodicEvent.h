/// The base of events that match every so many seconds of their system's time.
#pragma once

#include "triggers/engine/core/TriggerFamily.h"

namespace game {

struct PeriodicEvent : TriggerEvent {
    /// A system raises these events once a second, so a period is rounded up to the next of them.
    bool IsDue(std::int32_t seconds) {
        const float elapsed = triggerSystem().elapsedGameTime;
        if (elapsed - prevTime < static_cast<float>(seconds)) return false;
        prevTime = elapsed;
        return true;
    }

    float prevTime = 0.0f;
};

} // namespace game
