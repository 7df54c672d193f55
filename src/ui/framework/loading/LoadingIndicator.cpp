#include "ui/framework/loading/LoadingIndicator.h"

#include "core/scene/SceneObjects.h"
#include "engine/objects/Clock.h"
#include "ui/framework/motion/AbstractTweenPlayer.h"
#include "ui/framework/views/ViewControllerStack.h"

#include <cmath>

namespace game {

using engine::AsyncStepExecutor;
using engine::KeepPlace;
using engine::Routine;
using engine::RoutineHandle;

CLASS_TABLE(LoadingIndicator, FIELD(dots))
CLASS_TABLE(UILoadingIndicator, FIELD(loadingAnimationPlayer), FIELD(transformOfTweenPlayer),
            FIELD(parentOfTweenPlayer))

// Over everything

void LoadingIndicator::OnEnable() {
    AbstractLoadingIndicator::OnEnable();
    ShowDot();
    SetEnableTouch(false);
}

void LoadingIndicator::OnFrame() {
    ShowDot();
}

void LoadingIndicator::ShowDot() {
    constexpr double SecondsPerTurn = 2.0;
    const double turned = std::fmod(engine::Clock::UnscaledNow(), SecondsPerTurn) / SecondsPerTurn;
    const auto shown = static_cast<size_t>(turned * static_cast<double>(dots.size()));
    for (size_t i = 0; i < dots.size(); ++i)
        SundriesFunc::SetActive(dots[i], i == shown);
}

// Inside the interface

void UILoadingIndicator::Show(Tween tween, Action mainViewCallback, Action callback) {
    m_playing.Stop();
    SetEnableTouch(false);
    AbstractLoadingIndicator::Show(Tween::No, std::move(mainViewCallback));
    ResetParent();
    if (tween == Tween::Yes)
        Play(PlayForward(std::move(callback)));
    else
        callback();
}

void UILoadingIndicator::Play(Routine routine) {
    RoutineHandle playing = AsyncStepExecutor::Start(std::move(routine));
    if (!m_playing.IsRunning()) m_playing = std::move(playing); // its callback may have begun another one
}

Routine UILoadingIndicator::PlayForward(Action callback) {
    if (loadingAnimationPlayer) co_await loadingAnimationPlayer->PlayForwardByCoroutine();
    callback();
}

void UILoadingIndicator::Hide(Tween tween, HideOptions options) {
    m_playing.Stop();
    if (tween == Tween::Yes && IsVisible()) {
        Play(PlayReverseAndHide(std::move(options)));
        return;
    }
    AbstractLoadingIndicator::Hide(Tween::No, std::move(options));
    ResetParent();
}

Routine UILoadingIndicator::PlayReverseAndHide(HideOptions options) {
    if (loadingAnimationPlayer) co_await loadingAnimationPlayer->PlayReverseByCoroutine();
    AbstractLoadingIndicator::Hide(Tween::No, std::move(options));
    ResetParent();
}

void UILoadingIndicator::OnViewDestroy() {
    m_playing.Stop();
    AbstractLoadingIndicator::OnViewDestroy();
}

void UILoadingIndicator::SetParent(const engine::Ref<ViewControllerStack>& stack) {
    SetEnableTouch(true);
    if (transformOfTweenPlayer && stack) transformOfTweenPlayer->SetParent(stack->Root(), KeepPlace::Local);
}

void UILoadingIndicator::ResetParent() {
    if (transformOfTweenPlayer && parentOfTweenPlayer)
        transformOfTweenPlayer->SetParent(parentOfTweenPlayer, KeepPlace::Local);
}

} // namespace game
