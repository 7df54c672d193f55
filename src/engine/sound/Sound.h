/// What sources play on: one mixer and the system's output, in step with the engine's frames.
#pragma once

#include "engine/sound/SoundDevice.h"

namespace engine {

class Engine;

namespace Sound {

/// Sounds are heard from now on, until the engine ends.
void Join(Engine& engine, SoundOutput output = SoundOutput::Speakers);

/// Null without `Join`: sources then play nothing.
Mixer* GetMixer();
/// Null without `Join`.
SoundDevice* GetDevice();

/// Seconds of sound so far: what sources are scheduled by.
double Clock();

} // namespace Sound

} // namespace engine
