/// Plays a mixer on the system's sound output, or keeps its clock going where there is none.
#pragma once

#include "engine/sound/Mixer.h"

namespace engine {

enum class SoundOutput {
    Speakers, ///< The system's output, at its own pace.
    Stepped   ///< None: the sound goes as far as `Step` says, so that a run without a window is repeatable.
};

class SoundDevice {
public:
    /// A system without an output gets a warning in the log and `Stepped` sound.
    SoundDevice(Mixer& mixer, SoundOutput output);
    ~SoundDevice();

    SoundDevice(const SoundDevice&) = delete;
    SoundDevice& operator=(const SoundDevice&) = delete;

    SoundOutput Output() const { return m_device != 0 ? SoundOutput::Speakers : SoundOutput::Stepped; }

    /// Once a frame, with the unscaled seconds since the last one. Stepped sound is mixed here, and dropped.
    void Step(double seconds);

    /// Silence and a standing clock while the program is in the background.
    void Suspend();
    void Resume();

private:
    Mixer& m_mixer;
    uint32_t m_device = 0;
    bool m_isSuspended = false;
    double m_framesOwed = 0.0;
};

} // namespace engine
