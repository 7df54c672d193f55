/*
 * Makes clips from sound files and ties ".ogg" and ".wav" to their two loading steps: DecodeShort
 * prepares, then Read builds the clip from the bytes and what was prepared.
 */
#include "engine/sound/AudioClip.h"
#include "engine/content/AssetLoaders.h"
#include "engine/sound/AudioListener.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/SoundData.h"
#include "engine/sound/SoundSamples.h"

namespace engine {

CLASS_TABLE(AudioClip)

Ref<AudioClip> AudioClip::Make(std::string name, std::shared_ptr<const SoundData> sound) {
    const Ref<AudioClip> clip = new AudioClip;
    clip->SetName(std::move(name));
    clip->m_sound = std::move(sound);
    return clip;
}

Ref<Object> AudioClip::Read(const AssetSource& source) {
    // The cast checks nothing, so whatever is registered as preparation for these extensions must
    // yield SoundSamples. A null pointer stays null.
    std::shared_ptr<const SoundData> sound = SoundData::Read(
        source.path, std::string(source.bytes), std::static_pointer_cast<const SoundSamples>(source.prepared));
    if (!sound) return nullptr;
    return Make(std::string(AssetNameOf(source.path)), std::move(sound));
}

float AudioClip::Length() const {
    // A clip made without a sound has no length.
    return m_sound ? m_sound->Length() : 0.0f;
}

void RegisterSoundAssets() {
    for (const char* extension : {".ogg", ".wav"}) {
        AssetLoaders::RegisterPreparation(extension, {.prepare = &SoundData::DecodeShort, .references = {}});
        AssetLoaders::Register(extension, AudioClip::Class(), &AudioClip::Read);
    }
}

} // namespace engine
