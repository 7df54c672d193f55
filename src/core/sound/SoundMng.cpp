#include "core/sound/SoundMng.h"

#include "core/sound/LoopBgm.h"
#include "engine/base/NumberFormat.h"
#include "engine/objects/Engine.h"
#include "engine/sound/AudioSource.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/loading/LoadingScreen.h"
#include "ui/framework/manager/Manager.h"

namespace game {

namespace {

constexpr int EffectSourceCount = 20;
constexpr int MaxSimultaneousCount = 3;

/// Whether the player still sees the loading screen, or will see it.
bool IsLoadingScene() {
    if (UI::Manager::doSceneLoading()) return true;
    const engine::Ref<LoadingManager> loading = UI::Manager::loadingManager();
    const engine::Ref<LoadingScreen> screen = loading ? loading->loadingScreen() : nullptr;
    return screen && screen->IsShowingOrShown();
}

} // namespace

SoundMng::SoundMng() = default;
SoundMng::~SoundMng() = default;

void SoundMng::Initialization() {
    Finalization(Music::GoesOn);
    Singleton::Initialization();
    for (int i = 0; i < EffectSourceCount; ++i)
        AddChannel();
}

void SoundMng::Finalization() {
    Finalization(Music::Stops);
    Singleton::Finalization();
}

void SoundMng::Finalization(Music music) {
    if (music == Music::Stops) {
        m_reservedBgm.reset();
        // Music that is fading out ends by itself: the way back to the title begins with that.
        if (m_bgmSource && !m_bgmSource->IsFadingOut()) engine::DestroyNow(&m_bgmSource->Owner());
    }
    for (const Channel& channel : std::exchange(m_channels, {}))
        if (channel.source) engine::DestroyNow(&channel.source->Owner());
    ResetLoad();
}

void SoundMng::Update() {
    std::erase_if(m_channels, [](const Channel& channel) { return !channel.source; });
    for (Channel& channel : m_channels) {
        channel.isFresh = false;
        if (!channel.source->IsPlaying()) channel.uniqueID = AnyPlay;
    }
    PlayReservedBGM();
}

// Effects

SoundMng::SourceRef SoundMng::PlaySound(const ClipRef& clip, float volume, float pitch, Repeat repeat) {
    if (!clip || !engine::Engine::IsRunning() || !MayPlay(clip->Name())) return nullptr;
    LoadSound(clip);
    Channel& channel = FreeChannel();
    channel.uniqueID = m_uniqueCount++;
    channel.clipName = clip->Name();
    channel.volume = volume;
    channel.isFresh = repeat == Repeat::Once;

    engine::AudioSource& source = *channel.source;
    source.SetClip(clip);
    source.SetVolume(m_effectVolume * volume);
    source.SetPitch(pitch);
    source.SetLooping(repeat == Repeat::Forever);
    source.Play();
    return &source;
}

SoundMng::SourceRef SoundMng::PlaySound(const ClipRef& clip, const engine::Vector3& position, float volume,
                                        float pitch) {
    const SourceRef source = PlaySound(clip, volume, pitch);
    if (!source) return nullptr;
    source->Owner().SetPosition(position);
    return source;
}

bool SoundMng::MayPlay(std::string_view clipName) const {
    int count = 0;
    for (const Channel& channel : m_channels) {
        if (!channel.IsPlaying(clipName)) continue;
        if (channel.isFresh) return false;
        ++count;
    }
    return count < MaxSimultaneousCount;
}

SoundMng::Channel& SoundMng::FreeChannel() {
    for (Channel& channel : m_channels)
        if (channel.uniqueID == AnyPlay && channel.source) return channel;
    return AddChannel();
}

SoundMng::Channel& SoundMng::AddChannel() {
    const std::string name = "Effect " + engine::ToText(m_channels.size(), "00");
    const auto object = engine::GameObject::Make(name, rootHierarchy());
    Channel& channel = m_channels.emplace_back();
    channel.source = object->AddComponent<engine::AudioSource>();
    return channel;
}

int SoundMng::GetUniqueID(const SourceRef& source) const {
    const auto found = std::ranges::find(m_channels, source, &Channel::source);
    return source && found != m_channels.end() ? found->uniqueID : AnyPlay;
}

void SoundMng::StopSound(const SourceRef& source, int uniqueID) {
    for (Channel& channel : m_channels)
        if (source && channel.source == source && (uniqueID == AnyPlay || channel.uniqueID == uniqueID)) Stop(channel);
}

void SoundMng::StopSound(std::string_view clipName, int uniqueID) {
    for (Channel& channel : m_channels)
        if (channel.IsPlaying(clipName) && channel.uniqueID == uniqueID) Stop(channel);
}

void SoundMng::Stop(Channel& channel) {
    channel.uniqueID = AnyPlay;
    if (channel.source) channel.source->Stop();
}

void SoundMng::SetEffectVolume(float volume) {
    m_effectVolume = volume;
    for (const Channel& channel : m_channels)
        if (channel.source) channel.source->SetVolume(channel.volume * volume);
}

void SoundMng::LoadSound(const ClipRef& clip) {
    if (clip) m_loaded.insert_or_assign(clip->Name(), clip);
}

void SoundMng::FreeSound(const ClipRef& clip) {
    if (clip) m_loaded.erase(clip->Name());
}

// Music

void SoundMng::PlayBGM(const ClipRef& clip, float fadeDelta, Repeat repeat, float loopStartSec) {
    if (!engine::Engine::IsRunning()) return;
    m_reservedBgm.reset();
    if (clip && m_bgmSource && m_bgmSource->clip() == clip) {
        if (!m_bgmSource->IsFadingOut()) return;
        if (!UI::Manager::doSceneLoading() && m_bgmSource->Return(fadeDelta)) return;
    }
    StopBGM(fadeDelta);
    if (!clip) return;
    if (UI::Manager::doSceneLoading()) {
        m_reservedBgm = {clip, fadeDelta, repeat, loopStartSec};
        return;
    }
    if (m_bgmSource && !m_bgmSource->isPlaying()) engine::Destroy(&m_bgmSource->Owner()); // it has ended by itself
    m_bgmSource = engine::GameObject::Make("BGM", rootHierarchy())->AddComponent<LoopBgm>();
    m_bgmSource->Play(clip, fadeDelta, repeat, loopStartSec);
}

void SoundMng::PlayReservedBGM() {
    if (!m_reservedBgm || IsLoadingScene()) return;
    const BgmRequest request = *std::exchange(m_reservedBgm, std::nullopt);
    PlayBGM(request.clip, request.fadeDelta, request.repeat, request.loopStartSec);
}

void SoundMng::StopBGM(float fadeDelta) {
    if (m_bgmSource) m_bgmSource->Stop(fadeDelta);
}

bool SoundMng::IsPlayingBGM() const {
    return m_bgmSource && m_bgmSource->isPlaying();
}

void SoundMng::SetBgmVolume(float volume) {
    m_bgmVolume.SetOwn(volume);
    if (m_bgmSource) m_bgmSource->RefreshVolume();
}

void SoundMng::MuteBgm(const void* owner) {
    m_bgmVolume.Change(owner, 0.0f);
    if (m_bgmSource) m_bgmSource->RefreshVolume();
}

void SoundMng::UnmuteBgm(const void* owner) {
    m_bgmVolume.End(owner);
    if (m_bgmSource) m_bgmSource->RefreshVolume();
}

} // namespace game
