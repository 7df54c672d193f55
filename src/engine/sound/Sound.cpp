/*
 * Owns the one mixer and its device and ties them to the engine's frame. The two functions that
 * `Join` hands to the engine share ownership of the pair, while `g_output` only points to it and
 * is cleared when it goes.
 */
#include "engine/sound/Sound.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"
#include "engine/sound/AudioListener.h"
#include "engine/sound/AudioSource.h"

namespace engine {

namespace {

/// Kept by the engine's frame, so that it outlives all sources.
struct Output {
    explicit Output(SoundOutput output) : device(mixer, output) {}
    ~Output();

    // Declared before the device, which is built on it, and so destroyed after it.
    Mixer mixer;
    SoundDevice device;
};

Output* g_output = nullptr;

Output::~Output() {
    // After a second `Join` the pointer belongs to the newer pair and must stay.
    if (g_output == this) g_output = nullptr;
}

} // namespace

void Sound::Join(Engine& engine, SoundOutput output) {
    const auto joined = std::make_shared<Output>(output);
    g_output = joined.get();
    engine.Join(FramePoint::Input, [joined] { joined->device.Step(Clock::UnscaledDelta()); });
    engine.Join(FramePoint::Drawing, [joined] {
        AudioListener::Place(joined->mixer);
        AudioSource::UpdateAll(joined->mixer);
    });
}

Mixer* Sound::GetMixer() {
    return g_output ? &g_output->mixer : nullptr;
}

SoundDevice* Sound::GetDevice() {
    return g_output ? &g_output->device : nullptr;
}

double Sound::Clock() {
    return g_output ? g_output->mixer.Clock() : 0.0;
}

} // namespace engine
