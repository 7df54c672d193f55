#include "camera/movies/MoviePlayerMng.h"

#include "camera/movies/VideoPlayerComponent.h"
#include "core/scene/SceneObjects.h"

namespace game {

engine::Routine MoviePlayerMng::Play(std::string movieFileName, std::string captionFileName, MovieSkip skip,
                                     Action stopCallback) {
    if (!playerBase) CreateComponent();
    // The component runs it, so that a caller who goes away leaves no movie half begun.
    co_await playerBase->StartRoutine(
        playerBase->Play(std::move(movieFileName), std::move(captionFileName), skip, std::move(stopCallback)));
}

bool MoviePlayerMng::IsPlaying() const {
    return playerBase && playerBase->IsPlaying();
}

void MoviePlayerMng::Stop(When when) {
    if (!playerBase) return;
    if (when == When::AfterFade) return playerBase->Skip();
    playerBase->Stop();
    DestroyComponent();
}

void MoviePlayerMng::Pause() {
    if (playerBase) playerBase->Pause();
}

void MoviePlayerMng::Resume() {
    if (playerBase) playerBase->Resume();
}

void MoviePlayerMng::CreateComponent() {
    const engine::Ref<engine::GameObject> controller = engine::GameObject::Make("Controller");
    playerBase = SundriesFunc::AddComponent<VideoPlayerComponent>(*controller);
    controller->KeepAcrossScenes();
    controller->SetParent(rootHierarchy(), engine::KeepPlace::Local);
}

void MoviePlayerMng::DestroyComponent() {
    SundriesFunc::DestroyImmediate(std::exchange(playerBase, nullptr));
}

} // namespace game
