/// Components that change the music when their object starts or their view appears. A view without a clip has silence.
#pragma once

#include "core/sound/SoundMng.h"
#include "engine/sound/AudioClip.h"
#include "ui/components/lifecycle/ViewHooks.h"

namespace game {

class PlayBGM : public engine::Component {
    ENGINE_CLASS(PlayBGM, engine::Component)

protected:
    void OnFirstFrame() override;

private:
    engine::AssetRef<engine::AudioClip> audioClip;
};

class PlayBGMInView : public AbstractOnViewWillAppear {
    ENGINE_CLASS(PlayBGMInView, AbstractOnViewWillAppear)

public:
    void Call(bool first) override;

protected:
    SoundMng::ClipRef Clip() const { return audioClip; }

private:
    engine::AssetRef<engine::AudioClip> audioClip;
};

/// Waits until other views have gone.
class PlayBGMInViewAfterCloseOtherView : public PlayBGMInView {
    ENGINE_CLASS(PlayBGMInViewAfterCloseOtherView, PlayBGMInView)

public:
    void Call(bool first) override;

private:
    engine::Routine WaitAndPlay();

    std::vector<engine::Ref<engine::GameObject>> otherViewSceneObjects;
};

/// Plays the music of the world's time of day.
class PlayBGMInViewDayAndNight : public PlayBGMInView {
    ENGINE_CLASS(PlayBGMInViewDayAndNight, PlayBGMInView)

public:
    void Call(bool first) override;

private:
    engine::AssetRef<engine::AudioClip> audioClipWhenNight;
};

/// Stops it at once when the view disappears.
class StopBGMInView : public AbstractOnViewWillDisappear {
    ENGINE_CLASS(StopBGMInView, AbstractOnViewWillDisappear)

public:
    void Call(bool last) override;
};

} // namespace game
