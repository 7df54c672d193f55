/// The battle's menu button, the pause that it opens, and two small controls beside it.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class OpenViewController;

/// The pause button. The back key pauses too, and so does a player who turns away from a running battle.
class BattleMenuHUD : public ViewControllerInMain {
    ENGINE_CLASS(BattleMenuHUD, ViewControllerInMain)

public:
    void OnBackPressed(bool pressed) override;

    /// Set while the server is asked for a continue.
    bool disablePauseUIWhenApplicationFocus = false;

protected:
    void OnFocus(bool gained) override;

private:
    engine::Ref<OpenViewController> viewController;
};

/// Stops the stage's clock and its triggers, except in a live match. What giving up leads to is the triggers' matter.
class BattlePauseUI : public ViewControllerInModal {
    ENGINE_CLASS(BattlePauseUI, ViewControllerInModal)

public:
    /// Whether such a view exists.
    static inline bool enableBattlePause = false;

    void OnClickResume();
    void OnClickGiveupButton();
    void OnClickGuide();
    void OnBackPressed(bool pressed) override;

    void PauseRootTimeScale();
    void ResetRootTimeScale();
    void ChangeRootTimeScale(float timeScale);

protected:
    void OnCreate() override;
    void OnDestroy() override;
    void OnViewWillAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;

private:
    float m_reserveRootTimescale = 1.0f; // after a live match's menu, and after a fight that the AR viewer had stopped
    bool m_isGiveup = false;
    bool m_isResume = false;
};

/// A switch with two looks. What it hides is bound to its button.
class BattleHideHUD : public ViewControllerInCommon {
    ENGINE_CLASS(BattleHideHUD, ViewControllerInCommon)

public:
    void OnClickHide();

private:
    std::vector<engine::Ref<engine::GameObject>> images; // off, on

    bool m_isShowHide = false;
};

/// What a choice sets is bound to its button.
class ChoiceTagModeUI : public ViewControllerInModal {
    ENGINE_CLASS(ChoiceTagModeUI, ViewControllerInModal)

public:
    static constexpr const char* NAME = "ChoiceTagModeUI";

    void OnClickEasy() { Close(Tween::No); }
    void OnClickNormal() { Close(Tween::No); }
};

} // namespace game
