#include "core/sound/LoopBgm.h"

#include "engine/sound/AudioSource.h"

namespace game {

CLASS_TABLE(LoopBgm)

void LoopBgm::OnCreate() {
    ComponentEx::OnCreate();
    m_source = Owner().AddComponent<engine::AudioSource>();
}

void LoopBgm::Play(const SoundMng::ClipRef& clip, float fadeDelta, SoundMng::Repeat repeat, float loopStartSec) {
    m_source->SetClip(clip);
    m_source->SetLoopStart(loopStartSec);
    m_source->SetLooping(repeat == SoundMng::Repeat::Forever);
    BeginFade(VariationType::Increase, fadeDelta);
    RefreshVolume();
    m_source->Play();
}

void LoopBgm::Stop(float fadeDelta) {
    if (isPlaying() && !IsFadingOut()) BeginFade(VariationType::Decrease, fadeDelta);
}

bool LoopBgm::Return(float fadeDelta) {
    if (!isPlaying() || !m_fade.isActive()) return false;
    const float loudness = m_fade.ratio();
    BeginFade(VariationType::Increase, fadeDelta);
    m_fade.SetValue(loudness * m_fade.maxValue());
    return true;
}

void LoopBgm::BeginFade(VariationType type, float seconds) {
    constexpr float shortest = 0.001f;
    m_fade = DeltaImp(seconds > 0.0f ? seconds : shortest, type, true);
}

SoundMng::ClipRef LoopBgm::clip() const {
    return m_source->Clip();
}

bool LoopBgm::isPlaying() const {
    return m_source->IsPlaying();
}

void LoopBgm::RefreshVolume() {
    m_source->SetVolume(SoundMng::Instance().bgmVolume() * m_fade.ratio());
}

void LoopBgm::OnFrame() {
    if (!m_fade.Update(1.0f)) return;
    RefreshVolume();
    if (IsFadingOut() && !m_fade.isActive()) engine::Destroy(&Owner());
}

} // namespace game
