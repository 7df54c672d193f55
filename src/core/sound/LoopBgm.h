/// One piece of music, from its fading in until it has faded out. Made by SoundMng.
#pragma once

#include "core/ComponentEx.h"
#include "core/sound/SoundMng.h"
#include "core/util/DeltaImp.h"

namespace game {

class LoopBgm : public ComponentEx {
    ENGINE_CLASS(LoopBgm, ComponentEx)

public:
    void Play(const SoundMng::ClipRef& clip, float fadeDelta, SoundMng::Repeat repeat, float loopStartSec);
    /// Fades out and then destroys its object. One that has ended by itself stays as it is.
    void Stop(float fadeDelta);
    /// Music that is fading out fades in again from how loud it is, and goes on from there. False once it is silent.
    bool Return(float fadeDelta);

    SoundMng::ClipRef clip() const;
    bool isPlaying() const;
    bool IsFadingOut() const { return m_fade.varType() == VariationType::Decrease; }
    /// Takes over the player's volume for music.
    void RefreshVolume();

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    void BeginFade(VariationType type, float seconds);

    SoundMng::SourceRef m_source;
    DeltaImp m_fade = DeltaImp::zero(); ///< Runs up while fading in, down while fading out.
};

} // namespace game
