/*
 * Moves one voice through its samples and adds it to the mix, scaled by its volume, its gate and a
 * gain for each ear. Stops, pauses and jumps of a voice that has begun only note what is wanted
 * and close the gate; once it is shut, `Mix` has `TurnWhileQuiet` carry out the change and open
 * the gate again if the voice plays on. Before the first frame is mixed nothing can click, so
 * positions and volumes are then set directly. There is no lock in here: the mixer makes its calls
 * with its own mutex held.
 */
#include "engine/sound/PlayingVoice.h"

#include "engine/base/Saturate.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

/// Long enough to be no click, short enough to be no fade: 5 ms.
constexpr int64_t SmoothFrames = Mixer::SampleRate / 200;
/// A start time this close to a sample means that sample.
constexpr double SameFrame = 0.001;
constexpr float HighestPitch = 16.0f;
/// How much of a sound at the listener's side the other ear misses.
constexpr float FarEarLoss = 0.8f;

float Finite(float value) {
    return std::isfinite(value) ? value : 0.0f;
}

} // namespace

PlayingVoice::PlayingVoice(std::shared_ptr<const SoundSamples> samples, const VoiceSettings& settings, int64_t clock)
    : m_samples(std::move(samples)),
      m_startFrame(static_cast<double>(clock)),
      m_position(0.0),
      m_place(settings.place),
      m_volume(Finite(settings.volume)) {
    // A start time that has already passed counts as now, and the sound still begins at its set
    // position.
    if (settings.startTime) m_startFrame = std::max(m_startFrame, *settings.startTime * Mixer::SampleRate);
    SetPitch(settings.pitch);
    SetLoop(settings.loop);
    SetPosition(settings.position);
}

void PlayingVoice::Stop() {
    m_course = Course::Stop;
    // A voice that hasn't begun has nothing to fade. `Mix` returns early for it and would never
    // mark it silent, so its slot would stay taken.
    m_isSilent = m_isSilent || !m_hasBegun;
    m_gate.MoveTo(0.0f, SmoothFrames);
}

void PlayingVoice::Pause() {
    if (m_course != Course::Play) return;
    m_course = Course::Pause;
    if (!m_hasBegun) return;
    // Remembers where the pause was asked for, so that `Position` stands still at once and the
    // part lost in the fade is heard again after `Resume`. A jump that is already waiting is kept.
    if (!m_jump) m_jump = m_position;
    m_gate.MoveTo(0.0f, SmoothFrames);
}

// The gate isn't touched here: the next `Mix` that finds it shut opens it through
// `TurnWhileQuiet`.
void PlayingVoice::Resume() {
    if (m_course == Course::Pause) m_course = Course::Play;
}

double PlayingVoice::Position() const {
    return m_jump.value_or(m_position) / m_samples->SampleRate();
}

void PlayingVoice::SetPosition(double seconds) {
    const double last = static_cast<double>(m_samples->Frames());
    const double position = std::isfinite(seconds) ? std::clamp(seconds * m_samples->SampleRate(), 0.0, last) : 0.0;
    if (!m_hasBegun) {
        m_position = position;
        return;
    }
    m_jump = position;
    m_gate.MoveTo(0.0f, SmoothFrames);
}

// The ramp moves only with frames that the voice plays, so a fade set before the start time begins
// with the sound. Half a second is 24000 steps; less than one frame sets the volume at once.
void PlayingVoice::FadeVolume(float volume, double seconds) {
    m_volume.MoveTo(Finite(volume), ToInt64(seconds * Mixer::SampleRate));
}

void PlayingVoice::SetVolume(float volume) {
    m_volume.MoveTo(Finite(volume), m_hasBegun ? SmoothFrames : 0);
}

// A sound of 44100 Hz at pitch 2 gets a step of 1.8375. The step is never negative, so `WrapOrEnd`
// has to check only the upper end. Pitch 0, or one that isn't finite, holds the voice in place.
void PlayingVoice::SetPitch(float pitch) {
    m_step = static_cast<double>(std::clamp(Finite(pitch), 0.0f, HighestPitch)) * m_samples->SampleRate() /
             Mixer::SampleRate;
}

void PlayingVoice::SetLoop(const std::optional<LoopSection>& loop) {
    m_isLooping = false;
    m_hasWrapped = false;
    if (!loop) return;
    const auto frameAt = [&](double seconds) {
        return std::clamp<int64_t>(ToInt64(std::round(seconds * m_samples->SampleRate())), 0, m_samples->Frames());
    };
    m_loopStart = frameAt(loop->start);
    m_loopEnd = frameAt(loop->end);
    // A section that is empty or reversed after rounding and clamping means no loop, which also
    // keeps zero out of the divisions by its length.
    m_isLooping = m_loopStart < m_loopEnd;
}

void PlayingVoice::Mix(std::span<float> output, int64_t clock, const SoundListener& listener, LateDecoding late,
                       Heard heard) {
    const auto frames = static_cast<int64_t>(output.size()) / Mixer::Channels;
    int64_t frame = 0;
    if (!m_hasBegun) {
        frame = FramesUntilStart(clock);
        if (m_course != Course::Play || frame >= frames) return;
    }
    // When decoding is behind, the whole chunk is left out without moving the position, so the
    // voice later goes on where it was. Must come before `m_hasBegun` is set, so that a held start
    // is still a start.
    if (!IsDecoded(frames - frame, late)) return;
    // Called before `m_hasBegun` is set, so that the first gains apply at once instead of sliding
    // from the ramps' initial 1.
    AimAtListener(listener, frames);
    if (!m_hasBegun) {
        // A start between two samples keeps its fraction, so that one sound can follow another without a seam.
        const double lead = static_cast<double>(clock + frame) - m_startFrame;
        // A start at frame 100.25 is first mixed at frame 101, so the sound is already 0.75 steps
        // in. After a longer delay, such as a pause before the start, nothing is skipped.
        if (lead > SameFrame && lead < 1.0) m_position += lead * m_step;
        m_hasBegun = true;
    }
    for (; frame < frames; ++frame) {
        if (m_gate.Target() == 0.0f && !m_gate.IsMoving() && !TurnWhileQuiet()) return;
        if (!WrapOrEnd()) return;
        const StereoSample sample = heard == Heard::Yes ? ReadSample() : StereoSample();
        const float volume = m_volume.Next() * m_gate.Next();
        output[static_cast<size_t>(2 * frame)] += sample.left * volume * m_left.Next();
        output[static_cast<size_t>(2 * frame + 1)] += sample.right * volume * m_right.Next();
        m_position += m_step;
    }
}

int64_t PlayingVoice::FramesUntilStart(int64_t clock) const {
    return std::max<int64_t>(ToInt64(std::ceil(m_startFrame - SameFrame) - static_cast<double>(clock)), 0);
}

bool PlayingVoice::IsDecoded(int64_t frames, LateDecoding late) const {
    // A loop's beginning is decoded before its end is reached.
    const double reach =
        std::max(m_position, m_jump.value_or(0.0)) + static_cast<double>(frames) * m_step + Resampler::Taps;
    // From position 1000 at step 1, a chunk of 256 frames needs 1000 + 256 + 16 = 1272 frames. A
    // waiting jump counts too, as it may be taken within this chunk.
    const int64_t needed = std::min(static_cast<int64_t>(reach), m_samples->Frames());
    if (late == LateDecoding::Wait) m_samples->WaitUntilReady(needed);
    return m_samples->Ready() >= needed;
}

void PlayingVoice::AimAtListener(const SoundListener& listener, int64_t frames) {
    float left = 1.0f;
    float right = 1.0f;
    if (m_place) {
        const Vector3 way = m_place->position - listener.position;
        const float near = std::max(m_place->fullVolumeDistance, 0.001f);
        // With full volume up to 2, a distance of 4 gives 0.5. Directly to the right, the right
        // ear keeps that and the left gets a fifth of it, 0.1.
        const float gain = near / std::max(Length(way), near);
        const float side = std::clamp(Dot(Normalize(way), listener.right), -1.0f, 1.0f);
        left = gain * (1.0f - FarEarLoss * std::max(side, 0.0f));
        right = gain * (1.0f - FarEarLoss * std::max(-side, 0.0f));
    }
    m_left.MoveTo(left, m_hasBegun ? frames : 0);
    m_right.MoveTo(right, m_hasBegun ? frames : 0);
}

bool PlayingVoice::TurnWhileQuiet() {
    if (m_jump) {
        m_position = *m_jump;
        m_jump.reset();
        m_hasWrapped = false;
    }
    m_isSilent = m_course == Course::Stop;
    if (m_course != Course::Play) return false;
    m_gate.MoveTo(1.0f, SmoothFrames);
    return true;
}

bool PlayingVoice::WrapOrEnd() {
    if (m_isLooping && m_position >= static_cast<double>(m_loopEnd)) {
        const auto start = static_cast<double>(m_loopStart);
        // The remainder keeps the overshoot, even one longer than the loop: with a loop from 100
        // to 400, position 450 becomes 100 + 350 % 300 = 150.
        m_position = start + std::fmod(m_position - start, static_cast<double>(m_loopEnd - m_loopStart));
        m_hasWrapped = true;
    }
    if (m_position < static_cast<double>(m_samples->Frames())) return true;
    // The sound ran out while fading for a jump or a pause. Nothing is left to fade, so the jump
    // is taken now and the voice doesn't end.
    if (m_jump) {
        m_gate.Set(0.0f);
        return TurnWhileQuiet();
    }
    m_course = Course::Stop;
    m_isSilent = true;
    return false;
}

StereoSample PlayingVoice::ReadSample() const {
    const int channels = m_samples->Channels();
    const auto frame = static_cast<int64_t>(m_position);
    const auto fraction = static_cast<float>(m_position - static_cast<double>(frame));
    const int64_t first = frame - Resampler::Before;
    // Before the first wrap, the frames ahead of the loop are the true neighbours; afterwards
    // those at the loop's end are.
    const int64_t lowest = m_hasWrapped ? m_loopStart : 0;
    const int64_t end = m_isLooping ? m_loopEnd : m_samples->Frames();
    if (first >= lowest && first + Resampler::Taps <= end) {
        return Resampler::Shared().Read(m_samples->Data() + first * channels, channels, fraction);
    }
    std::array<int16_t, Resampler::Taps * Mixer::Channels> around;
    for (int tap = 0; tap < Resampler::Taps; ++tap) {
        const int16_t* source = m_samples->Data() + FrameOfTap(first + tap) * channels;
        std::copy_n(source, channels, around.data() + tap * channels);
    }
    return Resampler::Shared().Read(around.data(), channels, fraction);
}

/// Around a loop's seam the neighbours are those on its other side; at the sound's own ends the last sample goes on.
int64_t PlayingVoice::FrameOfTap(int64_t frame) const {
    // With a loop from 100 to 400, frame 403 reads 103 and, after a wrap, frame 98 reads 398. The
    // remainders serve loops shorter than the 16 taps. `m_hasWrapped` is set only while looping,
    // so the length isn't 0 where it divides.
    const int64_t length = m_loopEnd - m_loopStart;
    if (m_isLooping && frame >= m_loopEnd) frame = m_loopStart + (frame - m_loopEnd) % length;
    if (m_hasWrapped && frame < m_loopStart) frame = m_loopEnd - 1 - (m_loopStart - 1 - frame) % length;
    return std::clamp<int64_t>(frame, 0, m_samples->Frames() - 1);
}

} // namespace engine
