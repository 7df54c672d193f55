/// The studio library's small player of sounds and music, all through one source.
#pragma once

#include "engine/sound/AudioListener.h"
#include "engine/sound/AudioSource.h"

#include <string_view>

namespace game::Vantor {

class AudioManager : public engine::Component {
    ENGINE_CLASS(AudioManager, engine::Component)

public:
    enum class Loop { No, Yes };

    float soundVolume = 1.0f; ///< at 0.01 and below, neither sounds nor music start
    float bgmVolume = 1.0f;   ///< kept for the library's user

    /// These two are added when they are missing.
    engine::AudioListener& Listener();
    engine::AudioSource& Source();
    bool IsSoundPlaying() const { return audioSource && audioSource->IsPlaying(); }

    /// Once, over whatever is playing.
    void PlaySound(std::string_view path);
    void PlaySound(const engine::Ref<engine::AudioClip>& clip);
    /// Does nothing for the clip that the source has already.
    void PlayBGM(const engine::Ref<engine::AudioClip>& clip, Loop loop);

    void Pause() { Source().Pause(); }
    /// Only what a pause has stopped goes on.
    void UnPause() { Source().Resume(); }
    void SetPitch(float pitch) { Source().SetPitch(pitch); }
    void StopSound();

    engine::Routine OnFinish(float clipLength);

private:
    bool IsAudible() const { return soundVolume > 0.01f; }

    engine::Ref<engine::AudioSource> audioSource;
    engine::Ref<engine::AudioListener> audioListener;
};

} // namespace game::Vantor
