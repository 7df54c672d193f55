/// One voice of the mixer: where it is in its sound, how loud it is, and what it does next.
#pragma once

#include "engine/sound/Mixer.h"
#include "engine/sound/Resampler.h"
#include "engine/sound/SoundSamples.h"

namespace engine {

class PlayingVoice {
public:
    /// `clock` is the frame that is mixed next.
    PlayingVoice(std::shared_ptr<const SoundSamples> samples, const VoiceSettings& settings, int64_t clock);

    bool IsPlaying() const { return m_course == Course::Play; }
    bool IsPaused() const { return m_course == Course::Pause; }
    /// Stopped, though the last few milliseconds may still be fading.
    bool IsStopped() const { return m_course == Course::Stop; }
    /// Nothing more will be heard, so the samples may go.
    bool IsSilent() const { return m_isSilent; }

    void Stop();
    void Pause();
    void Resume();

    double Position() const;
    void SetPosition(double seconds);
    void FadeVolume(float volume, double seconds);
    void SetVolume(float volume);
    void SetPitch(float pitch);
    void SetLoop(const std::optional<LoopSection>& loop);
    void SetPlace(const std::optional<SoundPlace>& place) { m_place = place; }

    /// Adds the voice to `output`, whose first frame is `clock`.
    void Mix(std::span<float> output, int64_t clock, const SoundListener& listener, LateDecoding late, Heard heard);

private:
    enum class Course { Play, Pause, Stop };

    int64_t FramesUntilStart(int64_t clock) const;
    bool IsDecoded(int64_t frames, LateDecoding late) const;
    void AimAtListener(const SoundListener& listener, int64_t frames);
    /// Does what had to wait until the voice was quiet. False when it stays quiet.
    bool TurnWhileQuiet();
    bool WrapOrEnd();
    StereoSample ReadSample() const;
    int64_t FrameOfTap(int64_t frame) const;

    std::shared_ptr<const SoundSamples> m_samples;
    Course m_course = Course::Play;
    bool m_hasBegun = false;
    bool m_isSilent = false;
    double m_startFrame;          ///< On the mixer's clock, with its fraction.
    double m_position;            ///< In frames of the sound.
    std::optional<double> m_jump; ///< The position to take once the voice is quiet.
    double m_step = 1.0;          ///< Frames of the sound for one of the mixer.
    bool m_isLooping = false;
    bool m_hasWrapped = false;
    int64_t m_loopStart = 0;
    int64_t m_loopEnd = 0;
    std::optional<SoundPlace> m_place;
    Ramp m_volume;
    Ramp m_gate{1.0f}; ///< Closed and opened around stops, pauses and jumps.
    Ramp m_left{1.0f};
    Ramp m_right{1.0f};
};

} // namespace engine
