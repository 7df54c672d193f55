/// A sound as an asset, from a ".wav" or ".ogg" file. It can be played as soon as it is there.
#pragma once

#include "engine/objects/Asset.h"

#include <memory>

namespace engine {

class SoundData;
struct AssetSource;

class AudioClip : public Asset {
    ENGINE_CLASS(AudioClip, Asset)

public:
    static Ref<AudioClip> Make(std::string name, std::shared_ptr<const SoundData> sound);
    static Ref<Object> Read(const AssetSource& source);

    /// In seconds. Always the identical number, so that callers may compare it for equality.
    float Length() const;
    const std::shared_ptr<const SoundData>& Sound() const { return m_sound; }

private:
    std::shared_ptr<const SoundData> m_sound;
};
void RegisterSoundAssets();

} // namespace engine
