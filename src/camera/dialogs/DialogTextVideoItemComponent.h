/// A small movie within a text. It shows its opening as a still picture until it is touched.
#pragma once

#include "engine/objects/GameObject.h"

namespace engine {
class Image;
class RawImage;
class VideoPlayer;
} // namespace engine

namespace game {

class DialogTextVideoItemComponent : public engine::Component {
    ENGINE_CLASS(DialogTextVideoItemComponent, engine::Component)

public:
    void OnClickPlay();
    void ShowControls(bool show);
    /// Back to the still picture.
    void PauseVideo();

    engine::Ref<engine::VideoPlayer> videoPlayer;
    engine::Ref<engine::RawImage> rawImage;

protected:
    void OnCreate() override;
    void OnFirstFrame() override { StartRoutine(PauseAfterOpening()); }

private:
    void OnEnded(engine::Ref<engine::VideoPlayer>) { PauseVideo(); }
    engine::Routine PauseAfterOpening();

    std::vector<engine::Ref<engine::Image>> controls;
};

} // namespace game
