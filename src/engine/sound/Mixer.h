/// Mixes all that plays into one stereo stream, on a clock of its own.
#pragma once

#include "engine/math/Vector3.h"
#include "engine/sound/Ramp.h"

#include <cstdint>
#include <limits>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <vector>

namespace engine {

class PlayingVoice;
class SoundData;

/// One playing of a sound. Once it has ended or was stopped, it reads as not playing and calls with it do nothing.
struct Voice {
    uint32_t slot = 0;
    uint32_t generation = 0;

    bool operator==(const Voice&) const = default;
};

/// The part of a sound that repeats, in seconds; what comes before it is heard once. It ends with the sound at the
/// latest.
struct LoopSection {
    double start = 0.0;
    double end = std::numeric_limits<double>::infinity();
};

/// Where a sound is in the world. It has its full volume up to a distance, and half of it at twice that distance.
struct SoundPlace {
    Vector3 position;
    float fullVolumeDistance = 1.0f;
};

struct SoundListener {
    Vector3 position;
    Vector3 right = Vector3::Right(); ///< Towards the right-hand side.
};

struct VoiceSettings {
    float volume = 1.0f;
    float pitch = 1.0f;
    std::optional<LoopSection> loop;
    double position = 0.0;           ///< Seconds into the sound where it begins.
    std::optional<double> startTime; ///< On the mixer's clock, exact to the sample. Without one it starts at once.
    std::optional<SoundPlace> place; ///< Without one it sounds the same everywhere.
};

/// Voices that nobody hears move on as ever, but their samples aren't worked out.
enum class Heard { No, Yes };

/// What `Mixer::Render` does with a long sound whose background decoding is behind.
enum class LateDecoding { Wait, HoldVoice };

/// The main thread plays and steers voices while the device's thread takes the mix. Changes of volume, stops, pauses
/// and jumps are rounded off over a few milliseconds, so that none is heard as a click.
class Mixer {
public:
    static constexpr int SampleRate = 48000;
    static constexpr int Channels = 2;
    static constexpr uint32_t MostVoices = 128;

    Mixer();
    ~Mixer();

    /// Seconds mixed so far. What starts at once starts at this time.
    double Clock() const;

    /// While the result lives nothing is mixed, so that all that is done meanwhile takes effect at the same sample.
    /// Keep it for a few calls only: the device is waiting.
    [[nodiscard]] std::unique_lock<std::recursive_mutex> HoldClock() const;

    /// Without a sound, or with `MostVoices` playing, the result is a voice that doesn't play.
    Voice Play(const std::shared_ptr<const SoundData>& sound, const VoiceSettings& settings = {});
    void Stop(Voice voice);
    void Pause(Voice voice);
    void Resume(Voice voice);

    /// True for a voice that waits for its start time; false for one that is paused.
    bool IsPlaying(Voice voice) const;
    bool IsPaused(Voice voice) const;

    /// Seconds into the sound; 0 for a voice that has ended.
    double Position(Voice voice) const;
    void SetPosition(Voice voice, double seconds);

    void SetVolume(Voice voice, float volume);
    /// Moves the volume evenly to a new one. `SetVolume` ends the fade.
    void FadeVolume(Voice voice, float volume, double seconds);
    void SetPitch(Voice voice, float pitch);
    void SetLoop(Voice voice, std::optional<LoopSection> loop);
    void SetPlace(Voice voice, std::optional<SoundPlace> place);

    void SetListener(const SoundListener& listener);
    void SetMasterVolume(float volume);

    /// Mixes the next samples, left and right in turn, and moves the clock by them. Several voices that are too loud
    /// together are turned down, never cut off.
    void Render(std::span<float> output, LateDecoding late = LateDecoding::Wait, Heard heard = Heard::Yes);
    std::vector<float> Render(int frames);

    /// Lets go of the samples of voices that have ended; for the main thread, once a frame.
    void ReleaseEnded();

private:
    struct Slot;

    /// Null once the voice has ended or was stopped.
    PlayingVoice* Find(Voice voice);
    const PlayingVoice* Find(Voice voice) const;
    void MixChunk(std::span<float> output, LateDecoding late, Heard heard);

    /// Held by the main thread for single changes and by the mixing thread for a few milliseconds of sound at a time.
    mutable std::recursive_mutex m_mutex;
    std::vector<Slot> m_slots;
    int64_t m_framesMixed = 0;
    SoundListener m_listener;
    Ramp m_masterVolume{1.0f};
    float m_headroom = 1.0f; ///< Below 1 while all together would be too loud.
};

} // namespace engine
