/// Plays every sound and all music of the game, from clips that the caller has loaded.
///
///     SoundMng::Instance().PlaySound(m_openSound);
///     SoundMng::Instance().PlayBGM(m_lobbyMusic); // while the music before fades out
///
/// An effect that goes on is stopped by its source and the id of its playing, as other sounds use the source later:
///
///     m_typing = sounds.PlaySound(m_typingSound, 1.0f, 1.0f, SoundMng::Repeat::Forever);
///     m_typingID = sounds.GetUniqueID(m_typing);
///     ...
///     sounds.StopSound(m_typing, m_typingID);
#pragma once

#include "core/Singleton.h"
#include "core/util/Overrides.h"
#include "engine/math/Vector3.h"

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {
class AudioClip;
class AudioSource;
} // namespace engine

namespace game {

class LoopBgm;

class SoundMng : public Singleton<SoundMng> {
    friend Singleton;

public:
    using ClipRef = engine::Ref<engine::AudioClip>;
    using SourceRef = engine::Ref<engine::AudioSource>;

    enum class Repeat { Once, Forever };
    enum class Music { GoesOn, Stops };

    static constexpr int AnyPlay = -1;
    /// Seconds that music takes to go and come, unless somebody wishes otherwise.
    static constexpr float BgmFade = 0.5f;

    /// Makes the sources that effects play on. The frames of scenes call it again for a fresh start; the music goes on.
    void Initialization() override;
    void Finalization() override;
    /// Ends all effects. Sources are then made as they are needed.
    void Finalization(Music music);
    /// Once a frame.
    void Update();

    // Effects. The same clip begins only once a frame, and plays at most three times at once; a refused one gives an
    // absent source.

    SourceRef PlaySound(const ClipRef& clip, float volume = 1.0f, float pitch = 1.0f, Repeat repeat = Repeat::Once);
    /// Puts the source at a place in the world; it is heard as loud from there as from anywhere.
    SourceRef PlaySound(const ClipRef& clip, const engine::Vector3& position, float volume = 1.0f, float pitch = 1.0f);
    /// The id of what the source plays; `AnyPlay` when it plays nothing of ours.
    int GetUniqueID(const SourceRef& source) const;
    void StopSound(const SourceRef& source, int uniqueID = AnyPlay);
    void StopSound(std::string_view clipName, int uniqueID);

    /// Keeps a clip in memory until it is freed or the scene ends, so that it plays without delay. Played ones are kept
    /// by themselves.
    void LoadSound(const ClipRef& clip);
    void FreeSound(const ClipRef& clip);
    void ResetLoad() { m_loaded.clear(); }

    // Music. `fadeDelta` is in seconds. While a scene is being loaded, the new music waits for the loading screen to
    // go.

    /// Nothing happens for the clip that was played last, also if it was to play once and has ended; but it comes back
    /// if it is fading out. No clip at all means silence. After its end the music goes on at `loopStartSec`.
    void PlayBGM(const ClipRef& clip, float fadeDelta = BgmFade, Repeat repeat = Repeat::Forever,
                 float loopStartSec = 0.0f);
    void StopBGM(float fadeDelta = BgmFade);
    bool IsPlayingBGM() const;

    // The player's volumes, 0 to 1.

    float effectVolume() const { return m_effectVolume; }
    void SetEffectVolume(float volume);
    float bgmVolume() const { return m_bgmVolume.value(); }
    void SetBgmVolume(float volume);

    /// The music is silent until each who has muted it lets it sound again.
    void MuteBgm(const void* owner);
    void UnmuteBgm(const void* owner);
    /// The player's volume, also while the music is muted.
    float ownBgmVolume() const { return m_bgmVolume.own(); }

private:
    /// A source for effects, and what it plays.
    struct Channel {
        engine::Ref<engine::AudioSource> source;
        int uniqueID = AnyPlay; ///< While it is free.
        std::string clipName;
        float volume = 1.0f;  ///< As asked for, without the player's.
        bool isFresh = false; ///< Begun since the last update.

        bool IsPlaying(std::string_view name) const { return uniqueID != AnyPlay && clipName == name; }
    };
    struct BgmRequest {
        engine::AssetRef<engine::AudioClip> clip;
        float fadeDelta;
        Repeat repeat;
        float loopStartSec;
    };

    SoundMng();
    ~SoundMng() override;

    bool MayPlay(std::string_view clipName) const;
    Channel& FreeChannel();
    Channel& AddChannel();
    static void Stop(Channel& channel);
    void PlayReservedBGM();

    std::vector<Channel> m_channels;
    std::unordered_map<std::string, engine::AssetRef<engine::AudioClip>> m_loaded;
    int m_uniqueCount = 0;
    float m_effectVolume = 1.0f;
    Overrides<float> m_bgmVolume{1.0f};
    engine::Ref<LoopBgm> m_bgmSource;
    std::optional<BgmRequest> m_reservedBgm;
};

} // namespace game
