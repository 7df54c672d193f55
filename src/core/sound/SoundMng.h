/// Plays every sound and all music of the game.
#pragma once

#include "core/Singleton.h"

namespace game {

class SoundMng : public Singleton<SoundMng> {
public:
    // 0 to 1.
    float effectVolume() const { return m_effectVolume; }
    void SetEffectVolume(float volume) { m_effectVolume = volume; }
    float bgmVolume() const { return m_bgmVolume; }
    void SetBgmVolume(float volume) { m_bgmVolume = volume; }

private:
    friend Singleton;
    SoundMng() = default;

    float m_effectVolume = 1.0f;
    float m_bgmVolume = 1.0f;
};

} // namespace game
