/*
 * Holds the decoded samples of a sound in one array that is filled from front to back. The
 * constructor decodes a short sound whole, or the first part of a long one, and leaves the rest to
 * a thread. The count of ready frames is the only signal between that thread and readers: what
 * lies below it is no longer written.
 */
#include "engine/sound/SoundSamples.h"

#include "engine/base/Log.h"

#include <algorithm>

namespace engine {

namespace {

/// A quarter of a second is enough to start a long sound on time.
constexpr int64_t FirstPartsPerSecond = 4;
constexpr int64_t FramesPerStep = 16384;

} // namespace

SoundSamples::SoundSamples(std::string name, std::unique_ptr<SoundFile> file)
    : m_name(std::move(name)),
      m_format(*file->Format()),
      m_file(std::move(file)),
      // Not cleared: pages of a long sound are taken from the system only as they are decoded.
      m_samples(std::make_unique_for_overwrite<int16_t[]>(static_cast<size_t>(m_format.frames * m_format.channels))) {
    // At 44100 Hz, up to 441000 frames are decoded here; a longer sound starts with 11025 frames.
    const bool isShort = m_format.frames <= ShortSeconds * m_format.sampleRate;
    if (!DecodeUpTo(isShort ? m_format.frames : m_format.sampleRate / FirstPartsPerSecond) || isShort) {
        m_file.reset();
        return;
    }
    m_decoder = std::thread([this] { DecodeRest(); });
}

SoundSamples::~SoundSamples() {
    // The thread looks at this between steps, so the join waits for one step at most.
    m_isGivenUp = true;
    if (m_decoder.joinable()) m_decoder.join();
}

// The count must not exceed Frames(), where the ready count stops growing.
void SoundSamples::WaitUntilReady(int64_t frames) const {
    for (int64_t ready = Ready(); ready < frames; ready = Ready())
        m_ready.wait(ready, std::memory_order_acquire);
}

void SoundSamples::LogDamage(const std::string& name) {
    Log::Warning("The sound " + name + " is damaged: silence takes the place of its end");
}

bool SoundSamples::DecodeUpTo(int64_t end) {
    const int64_t ready = m_ready.load(std::memory_order_relaxed);
    const std::span<int16_t> target(m_samples.get() + ready * m_format.channels,
                                    static_cast<size_t>((end - ready) * m_format.channels));
    const int64_t count = m_file->Read(target);
    const bool isWhole = count == end - ready;
    if (!isWhole) {
        m_isDamaged = true;
        if (!m_name.empty()) LogDamage(m_name);
        std::fill(m_samples.get() + (ready + count) * m_format.channels,
                  m_samples.get() + m_format.frames * m_format.channels, int16_t{0});
    }
    // The release makes the samples and the damage flag visible to whoever acquires the new count.
    // After damage it jumps to the full length, as the remainder is already silence and nobody may
    // be left waiting.
    m_ready.store(isWhole ? end : m_format.frames, std::memory_order_release);
    m_ready.notify_all();
    return isWhole;
}

void SoundSamples::DecodeRest() {
    while (!m_isGivenUp && Ready() < m_format.frames) {
        if (!DecodeUpTo(std::min(Ready() + FramesPerStep, m_format.frames))) break;
    }
    m_file.reset();
}

} // namespace engine
