/*
 * Keeps a fixed table of voices and adds those that sound into one stereo stream. A `Voice` names
 * a slot and a generation, and `Find` turns it back into a live `PlayingVoice`, so that an old
 * handle misses the slot's next tenant. The steering calls and `MixChunk` take the same mutex, so
 * a change is heard from the next chunk on. A voice that has gone silent keeps its slot until
 * `ReleaseEnded` empties it, which `Play` also calls to find room. The count of mixed frames is
 * the clock that start times refer to.
 */
#include "engine/sound/Mixer.h"

#include "engine/sound/PlayingVoice.h"
#include "engine/sound/SoundData.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

/// Mixed under one lock: 256 frames are 5 ms of sound and a small part of a millisecond of work.
constexpr size_t ChunkSamples = 256 * Mixer::Channels;
/// The part of the lost volume that comes back with every sample after a peak: most of it within a quarter of a second.
constexpr float Recovery = 8.0f / Mixer::SampleRate;
/// A device passes through all samples and rises above them in between: this keeps it 1 dB below full.
constexpr float HighestPeak = 0.8f;

} // namespace

// The generation goes up with each `Play` into the slot and stays when the voice is released. The
// first voice of a slot gets 1, so a default `Voice` with generation 0 doesn't match it.
struct Mixer::Slot {
    std::optional<PlayingVoice> voice;
    uint32_t generation = 0;
};

// Builds the resampler's table now, so that the first mixed chunk needn't do it under the lock.
// The number of slots stays fixed from here on, so an index stays good as a handle.
Mixer::Mixer() : m_slots(MostVoices) {
    Resampler::Shared();
}

Mixer::~Mixer() = default;

double Mixer::Clock() const {
    const std::lock_guard lock(m_mutex);
    return static_cast<double>(m_framesMixed) / SampleRate;
}

// The mutex is recursive, so the thread that holds this lock can go on calling `Play` and the
// setters.
std::unique_lock<std::recursive_mutex> Mixer::HoldClock() const {
    return std::unique_lock(m_mutex);
}

Voice Mixer::Play(const std::shared_ptr<const SoundData>& sound, const VoiceSettings& settings) {
    if (!sound) return {};
    // Taken before `ReleaseEnded`: if an ended voice holds the last reference to this sound's
    // decoded samples, they are found again instead of being decoded anew.
    std::shared_ptr<const SoundSamples> samples = sound->Samples();
    ReleaseEnded();
    const std::lock_guard lock(m_mutex);
    const auto slot = std::find_if(m_slots.begin(), m_slots.end(), [](const Slot& each) { return !each.voice; });
    if (slot == m_slots.end()) return {};
    slot->voice.emplace(std::move(samples), settings, m_framesMixed);
    return {static_cast<uint32_t>(slot - m_slots.begin()), ++slot->generation};
}

void Mixer::Stop(Voice voice) {
    const std::lock_guard lock(m_mutex);
    if (PlayingVoice* playing = Find(voice)) playing->Stop();
}

void Mixer::Pause(Voice voice) {
    const std::lock_guard lock(m_mutex);
    if (PlayingVoice* playing = Find(voice)) playing->Pause();
}

void Mixer::Resume(Voice voice) {
    const std::lock_guard lock(m_mutex);
    if (PlayingVoice* playing = Find(voice)) playing->Resume();
}

bool Mixer::IsPlaying(Voice voice) const {
    const std::lock_guard lock(m_mutex);
    const PlayingVoice* playing = Find(voice);
    return playing && playing->IsPlaying();
}

bool Mixer::IsPaused(Voice voice) const {
    const std::lock_guard lock(m_mutex);
    const PlayingVoice* playing = Find(voice);
    return playing && playing->IsPaused();
}

double Mixer::Position(Voice voice) const {
    const std::lock_guard lock(m_mutex);
    const PlayingVoice* playing = Find(voice);
    return playing ? playing->Position() : 0.0;
}

void Mixer::SetPosition(Voice voice, double seconds) {
    const std::lock_guard lock(m_mutex);
    if (PlayingVoice* playing = Find(voice)) playing->SetPosition(seconds);
}

void Mixer::SetVolume(Voice voice, float volume) {
    const std::lock_guard lock(m_mutex);
    if (PlayingVoice* playing = Find(voice)) playing->SetVolume(volume);
}

void Mixer::FadeVolume(Voice voice, float volume, double seconds) {
    const std::lock_guard lock(m_mutex);
    if (PlayingVoice* playing = Find(voice)) playing->FadeVolume(volume, seconds);
}

void Mixer::SetPitch(Voice voice, float pitch) {
    const std::lock_guard lock(m_mutex);
    if (PlayingVoice* playing = Find(voice)) playing->SetPitch(pitch);
}

void Mixer::SetLoop(Voice voice, std::optional<LoopSection> loop) {
    const std::lock_guard lock(m_mutex);
    if (PlayingVoice* playing = Find(voice)) playing->SetLoop(loop);
}

void Mixer::SetPlace(Voice voice, std::optional<SoundPlace> place) {
    const std::lock_guard lock(m_mutex);
    if (PlayingVoice* playing = Find(voice)) playing->SetPlace(place);
}

void Mixer::SetListener(const SoundListener& listener) {
    const std::lock_guard lock(m_mutex);
    m_listener = listener;
}

void Mixer::SetMasterVolume(float volume) {
    const std::lock_guard lock(m_mutex);
    // `Next` is called once for each frame, so these 512 steps last about 10.7 ms.
    m_masterVolume.MoveTo(volume, ChunkSamples);
}

// The lock is taken anew for each chunk of up to 256 frames, so that other threads can get in
// between. The size of `output` must be even, as `MixChunk` handles samples in pairs.
void Mixer::Render(std::span<float> output, LateDecoding late, Heard heard) {
    while (!output.empty()) {
        const std::span<float> chunk = output.first(std::min(output.size(), ChunkSamples));
        MixChunk(chunk, late, heard);
        output = output.subspan(chunk.size());
    }
}

std::vector<float> Mixer::Render(int frames) {
    std::vector<float> output(static_cast<size_t>(frames) * Channels);
    Render(output);
    return output;
}

void Mixer::MixChunk(std::span<float> output, LateDecoding late, Heard heard) {
    std::fill(output.begin(), output.end(), 0.0f);
    const std::lock_guard lock(m_mutex);
    for (Slot& slot : m_slots) {
        if (slot.voice && !slot.voice->IsSilent()) slot.voice->Mix(output, m_framesMixed, m_listener, late, heard);
    }
    // The louder side sets the gain for both, which keeps the stereo balance. A peak of 1.6 pulls
    // the headroom down to 0.8 / 1.6 = 0.5 at once, and that frame comes out at 0.8. Without new
    // peaks, each frame then wins back 1/6000 of what is missing to 1.
    for (size_t i = 0; i < output.size(); i += Channels) {
        const float volume = m_masterVolume.Next();
        const float peak = volume * std::max(std::abs(output[i]), std::abs(output[i + 1]));
        m_headroom =
            std::min(m_headroom + (1.0f - m_headroom) * Recovery, peak > HighestPeak ? HighestPeak / peak : 1.0f);
        output[i] *= volume * m_headroom;
        output[i + 1] *= volume * m_headroom;
    }
    m_framesMixed += static_cast<int64_t>(output.size()) / Channels;
}

void Mixer::ReleaseEnded() {
    std::vector<PlayingVoice> ended; // destroyed after the lock is gone
    const std::lock_guard lock(m_mutex);
    for (Slot& slot : m_slots) {
        if (!slot.voice || !slot.voice->IsSilent()) continue;
        ended.push_back(std::move(*slot.voice));
        slot.voice.reset();
    }
}

// The pointer is good only while `m_mutex` is held, as `ReleaseEnded` may empty the slot
// afterwards.
const PlayingVoice* Mixer::Find(Voice voice) const {
    if (voice.slot >= m_slots.size()) return nullptr;
    const Slot& slot = m_slots[voice.slot];
    if (!slot.voice || slot.generation != voice.generation || slot.voice->IsStopped()) return nullptr;
    return &*slot.voice;
}

PlayingVoice* Mixer::Find(Voice voice) {
    return const_cast<PlayingVoice*>(std::as_const(*this).Find(voice));
}

} // namespace engine
