/// Averages the frame rate over an interval of game time.
#pragma once

#include "engine/objects/Clock.h"

#include <optional>

namespace game {

class FrameRateMeter {
public:
    void Start(float interval) {
        accum = frames = 0.0f;
        timeleft = interval;
    }

    /// Gives the average when the interval is over, and begins the next. Frames in which time stands still don't count.
    std::optional<float> CountFrame(float nextInterval) {
        const float delta = engine::Clock::Delta();
        if (delta <= 0.0f) return std::nullopt;
        timeleft -= delta;
        accum += engine::Clock::TimeScale() / delta;
        ++frames;
        if (timeleft > 0.0f) return std::nullopt;
        const float rate = accum / frames;
        Start(nextInterval);
        return rate;
    }

private:
    float accum = 0.0f;
    float frames = 0.0f;
    float timeleft = 0.0f;
};

} // namespace game
