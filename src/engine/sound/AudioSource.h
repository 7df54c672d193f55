/// Plays a clip for its object. Switching it off or destroying it silences it.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/objects/GameObject.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/Mixer.h"

namespace engine {

enum class SoundSpace {
    Everywhere, ///< It sounds the same wherever its object is.
    World,      ///< It is heard from where its object is.
};
ENGINE_ENUM(SoundSpace)

class AudioSource : public Component {
    ENGINE_CLASS(AudioSource, Component)

public:
    /// Brings all sources up to date for the frame's sound.
    static void UpdateAll(Mixer& mixer);

    Ref<AudioClip> Clip() const { return m_clip; }
    /// Another clip ends what is playing.
    void SetClip(const Ref<AudioClip>& clip);
    void SetVolume(float volume);
    /// 1 is the clip's own.
    float Pitch() const { return m_pitch; }
    void SetPitch(float pitch);
    bool IsLooping() const { return m_loop; }
    void SetLooping(bool loops);
    /// Seconds into the clip where it goes on after its end. What comes before that is heard once.
    void SetLoopStart(double seconds);
    SoundSpace Space() const { return m_space; }
    void SetSpace(SoundSpace space);

    /// Seconds into the clip. Set while it isn't playing, it says where the next playing begins.
    double Position() const;
    void SetPosition(double seconds);

    /// Goes on after a pause, begins anew otherwise.
    void Play();
    /// Begins when `Sound::Clock` has come that far, exact to the sample.
    void PlayAt(double clock);
    /// Another clip over what is playing, once.
    void PlayOnce(const Ref<AudioClip>& clip, float volume = 1.0f);
    void Pause();
    /// Goes on after a pause, and does nothing otherwise.
    void Resume();
    void Stop();
    /// Also while it waits for its time. False when it has ended by itself, and during a pause.
    bool IsPlaying() const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Start(std::optional<double> clock);
    std::optional<LoopSection> Loop() const;
    std::optional<SoundPlace> Place() const;
    void Update(Mixer& mixer);

    AssetRef<AudioClip> m_clip;
    float m_volume = 1.0f;
    float m_pitch = 1.0f;
    bool m_loop = false;
    double m_loopStart = 0.0;
    bool m_playAutomatically = false;
    SoundSpace m_space = SoundSpace::Everywhere;
    float m_fullVolumeDistance = 1.0f;

    struct Once {
        Voice voice;
        float volume = 1.0f;
    };

    Voice m_voice;
    std::vector<Once> m_once;
    double m_startPosition = 0.0;
    // As the mixer has them, since animations write past the setters.
    float m_heardVolume = 1.0f;
    float m_heardPitch = 1.0f;
};

} // namespace engine
