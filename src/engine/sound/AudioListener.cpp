/*
 * Keeps the enabled listeners in the order of their switching on and gives the mixer the position
 * and right-hand direction of the last one's object.
 */
#include "engine/sound/AudioListener.h"
#include "engine/sound/Sound.h"

namespace engine {

CLASS_TABLE(AudioListener)

namespace {

std::vector<AudioListener*> g_listeners; // those that are switched on

} // namespace

void AudioListener::Place(Mixer& mixer) {
    if (g_listeners.empty()) return;
    const GameObject& ears = g_listeners.back()->Owner();
    mixer.SetListener({ears.Position(), ears.Right()});
}

void AudioListener::OnEnable() {
    g_listeners.push_back(this);
}

void AudioListener::OnDisable() {
    // The order of the others stays, so the one enabled before takes over.
    std::erase(g_listeners, this);
}

void AudioListener::OnPause(bool paused) {
    SoundDevice* device = Sound::GetDevice();
    if (!device) return;
    if (paused)
        device->Suspend();
    else
        device->Resume();
}

} // namespace engine
