/*
 * Plays sounds and music through one source, which is added on first use to the object that holds
 * the listener. Sounds are laid over whatever is playing, while music becomes the source's own
 * clip.
 */
#include "devtools/studio/AudioManager.h"

#include "devtools/studio/Global.h"

namespace game::Vantor {

CLASS_TABLE(AudioManager, FIELD(soundVolume), FIELD(bgmVolume), FIELD(audioSource), FIELD(audioListener))

engine::AudioListener& AudioManager::Listener() {
    if (!audioListener) audioListener = Owner().AddComponent<engine::AudioListener>();
    return *audioListener;
}

engine::AudioSource& AudioManager::Source() {
    if (!audioSource) audioSource = Listener().Owner().AddComponent<engine::AudioSource>();
    return *audioSource;
}

void AudioManager::PlaySound(std::string_view path) {
    PlaySound(Global::Resource().Load<engine::AudioClip>(path));
}

// A path that loads nothing ends here too, as a null clip.
void AudioManager::PlaySound(const engine::Ref<engine::AudioClip>& clip) {
    if (clip && IsAudible()) Source().PlayOnce(clip, soundVolume);
}

void AudioManager::PlayBGM(const engine::Ref<engine::AudioClip>& clip, Loop loop) {
    if (!clip || Source().Clip() == clip) return;
    Source().SetClip(clip);
    if (IsAudible()) Source().Play();
    Source().SetLooping(loop == Loop::Yes);
}

void AudioManager::StopSound() {
    Source().Stop();
    // PlayBGM ignores the clip that the source holds, so without this the same music couldn't
    // start again after a stop.
    Source().SetClip(nullptr);
}

engine::Routine AudioManager::OnFinish(float clipLength) {
    co_await engine::WaitSeconds(clipLength);
}

} // namespace game::Vantor
