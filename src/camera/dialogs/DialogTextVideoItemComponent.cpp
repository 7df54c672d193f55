#include "camera/dialogs/DialogTextVideoItemComponent.h"

#include "engine/canvas/Image.h"
#include "engine/video/VideoPlayer.h"

namespace game {

CLASS_TABLE(DialogTextVideoItemComponent, NEEDED_FIELD(videoPlayer), NEEDED_FIELD(rawImage), FIELD(controls),
            METHOD(OnClickPlay))

void DialogTextVideoItemComponent::OnCreate() {
    if (videoPlayer->IsLooping()) return;
    videoPlayer->Ended().Remove<&DialogTextVideoItemComponent::OnEnded>(this); // a pool repeats this step
    videoPlayer->Ended().Add<&DialogTextVideoItemComponent::OnEnded>(this);
}

engine::Routine DialogTextVideoItemComponent::PauseAfterOpening() {
    videoPlayer->Play();
    while (videoPlayer->Frame() < 2)
        co_await engine::NextFrame();
    PauseVideo();
}

void DialogTextVideoItemComponent::OnClickPlay() {
    if (videoPlayer->IsPlaying()) return PauseVideo();
    videoPlayer->Play();
    ShowControls(false);
}

void DialogTextVideoItemComponent::ShowControls(bool show) {
    for (const engine::Ref<engine::Image>& control : controls)
        control->CrossFadeAlpha(show ? 1.0f : 0.0f, 0.1f);
}

void DialogTextVideoItemComponent::PauseVideo() {
    videoPlayer->SetFrame(1);
    videoPlayer->Pause();
    ShowControls(true);
}

} // namespace game
