/// The decoded samples of one sound. The first are there at once, the others follow from a thread of their own.
#pragma once

#include "engine/sound/SoundFile.h"

#include <atomic>
#include <memory>
#include <thread>

namespace engine {

class SoundSamples {
public:
    /// Sounds up to this length are decoded whole before the constructor returns.
    static constexpr int64_t ShortSeconds = 10;

    /// The name is for the log line about a damaged file; without one the damage is only remembered.
    SoundSamples(std::string name, std::unique_ptr<SoundFile> file);
    ~SoundSamples();

    SoundSamples(const SoundSamples&) = delete;
    SoundSamples& operator=(const SoundSamples&) = delete;

    const SoundFormat& Format() const { return m_format; }
    int SampleRate() const { return m_format.sampleRate; }
    int Channels() const { return m_format.channels; }
    int64_t Frames() const { return m_format.frames; }

    bool IsDamaged() const { return m_isDamaged; }
    static void LogDamage(const std::string& name);

    /// Frames that may be read so far. It only grows, up to `Frames`.
    int64_t Ready() const { return m_ready.load(std::memory_order_acquire); }
    void WaitUntilReady(int64_t frames) const;

    /// Channels in turn.
    const int16_t* Data() const { return m_samples.get(); }

private:
    /// Decodes up to a frame and returns false when the file ended before it.
    bool DecodeUpTo(int64_t end);
    void DecodeRest();

    std::string m_name;
    SoundFormat m_format;
    std::unique_ptr<SoundFile> m_file;
    std::unique_ptr<int16_t[]> m_samples;
    std::atomic<int64_t> m_ready = 0;
    std::atomic<bool> m_isGivenUp = false;
    std::atomic<bool> m_isDamaged = false;
    std::thread m_decoder;
};

} // namespace engine
