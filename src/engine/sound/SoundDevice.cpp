/*
 * Connects a mixer to SDL's audio output, or runs it without one. With an open device, SDL asks
 * for samples through a callback; without one, the per-frame step renders the elapsed time into a
 * buffer that is thrown away, so the mixer still advances. A device number of zero tells the two
 * cases apart.
 */
#include "engine/sound/SoundDevice.h"

#include "engine/base/Log.h"

#include <SDL.h>
#include <array>

namespace engine {

namespace {

constexpr uint16_t FramesPerRequest = 1024;
/// A frame that took longer, say in a debugger, doesn't make up for all of it.
constexpr double LongestStepSeconds = 1.0;

// SDL calls this on its own audio thread and gives the size in bytes: 8192 bytes are 2048 floats.
void FillBuffer(void* mixer, uint8_t* buffer, int bytes) {
    const std::span output(reinterpret_cast<float*>(buffer), static_cast<size_t>(bytes) / sizeof(float));
    static_cast<Mixer*>(mixer)->Render(output, LateDecoding::HoldVoice);
}

SDL_AudioDeviceID OpenDevice(Mixer& mixer) {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return 0;
    SDL_AudioSpec wanted = {};
    wanted.freq = Mixer::SampleRate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = Mixer::Channels;
    wanted.samples = FramesPerRequest;
    wanted.callback = FillBuffer;
    wanted.userdata = &mixer;
    const SDL_AudioDeviceID device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    // Balances the initialization above, since the destructor quits the subsystem only for a
    // device that was opened.
    if (device == 0) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return device;
}

} // namespace

SoundDevice::SoundDevice(Mixer& mixer, SoundOutput output) : m_mixer(mixer) {
    if (output == SoundOutput::Stepped) return;
    m_device = OpenDevice(mixer);
    if (m_device == 0) {
        Log::Warning(std::string("There is no sound output: ") + SDL_GetError());
        return;
    }
    SDL_PauseAudioDevice(m_device, 0);
}

SoundDevice::~SoundDevice() {
    if (m_device == 0) return;
    SDL_CloseAudioDevice(m_device);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void SoundDevice::Step(double seconds) {
    m_mixer.ReleaseEnded();
    if (m_device != 0 || m_isSuspended) return;
    // The fraction stays owed. At 44100 Hz, 0.0125 s owes 551.25 frames: 551 are rendered and 0.25
    // waits for the next call, so rounding doesn't add up to a drift.
    m_framesOwed += std::clamp(seconds, 0.0, LongestStepSeconds) * Mixer::SampleRate;
    std::array<float, FramesPerRequest * Mixer::Channels> dropped;
    while (m_framesOwed >= 1.0) {
        const size_t frames = std::min<size_t>(FramesPerRequest, static_cast<size_t>(m_framesOwed));
        m_mixer.Render(std::span(dropped).first(frames * Mixer::Channels), LateDecoding::Wait, Heard::No);
        m_framesOwed -= static_cast<double>(frames);
    }
}

void SoundDevice::Suspend() {
    m_isSuspended = true;
    if (m_device != 0) SDL_PauseAudioDevice(m_device, 1);
}

void SoundDevice::Resume() {
    m_isSuspended = false;
    if (m_device != 0) SDL_PauseAudioDevice(m_device, 0);
}

} // namespace engine
