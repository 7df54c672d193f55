/// The two busy indicators: one over everything, one inside the interface.
#pragma once

#include "ui/framework/loading/AbstractLoadingIndicator.h"

namespace game {

class ViewControllerStack;

/// A turning row of dots, by real time.
class LoadingIndicator : public AbstractLoadingIndicator {
    ENGINE_CLASS(LoadingIndicator, AbstractLoadingIndicator)

public:
    UI::EventSystemLayer eventSystemLayer() const override { return UI::EventSystemLayer::Indicator; }

protected:
    void OnEnable() override;
    void OnFrame() override;

private:
    void ShowDot();

    std::vector<engine::Ref<engine::GameObject>> dots;
};

/// Its moving part goes to the stack of the view that is being made.
class UILoadingIndicator : public AbstractLoadingIndicator {
    ENGINE_CLASS(UILoadingIndicator, AbstractLoadingIndicator)

public:
    UI::EventSystemLayer eventSystemLayer() const override { return UI::EventSystemLayer::UIIndicator; }

    void Show(Tween tween = Tween::Yes, Action mainViewCallback = {}, Action callback = {}) override;
    void Hide(Tween tween = Tween::Yes, HideOptions options = {}) override;
    using AbstractLoadingIndicator::Hide;
    using AbstractLoadingIndicator::Show;

    /// Touches are taken again from here on.
    void SetParent(const engine::Ref<ViewControllerStack>& stack);
    void ResetParent();

protected:
    void OnViewDestroy() override;

private:
    void Play(engine::Routine routine);
    engine::Routine PlayForward(Action callback);
    engine::Routine PlayReverseAndHide(HideOptions options);

    engine::Ref<AbstractTweenPlayer> loadingAnimationPlayer;
    engine::Ref<engine::GameObject> transformOfTweenPlayer;
    engine::Ref<engine::GameObject> parentOfTweenPlayer;

    engine::RoutineHandle m_playing;
};

} // namespace game
