/// The ears: sounds that have a place in the world are heard from its object.
#pragma once

#include "engine/objects/GameObject.h"

namespace engine {

class Mixer;

/// Where the scene is heard from. Of several that are switched on the latest counts. Without any, the last place stays.
class AudioListener : public Component {
    ENGINE_CLASS(AudioListener, Component)

public:
    /// Tells the mixer where the frame's sound is heard from.
    static void Place(Mixer& mixer);

protected:
    void OnEnable() override;
    void OnDisable() override;
    /// In the background nothing is heard, and the sound's clock stands.
    void OnPause(bool paused) override;
};

} // namespace engine
