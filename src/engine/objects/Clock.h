/// The frame's clocks. All stand still within a frame.
#pragma once

#include <cstdint>

namespace engine::Clock {

/// Seconds of game time that the last frame took: real time by the time scale.
float Delta();
/// Seconds of real time that the last frame took, however long that was.
float UnscaledDelta();
/// Game time and real time since the engine started, at this frame's beginning.
double Now();
double UnscaledNow();
/// Real time since the engine started, at this very moment; runs on within a frame.
double RealSinceStart();

/// 0 stops game time: no fixed steps, no scaled waits.
float TimeScale();
void SetTimeScale(float scale);

/// Seconds of game time between two fixed steps.
float FixedStep();
void SetFixedStep(float seconds);

/// Counts from 1, the first frame.
int64_t Frame();

} // namespace engine::Clock
