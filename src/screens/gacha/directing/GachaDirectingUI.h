/// What lies over the show of a draw: its buttons and results, and the area in which the lever is turned.
#pragma once

#include "screens/gacha/directing/GachaDirectingCutScene.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class CircleGestureImmediate;

/// Follows the step of the current show, and asks it for others.
class GachaDirectingUI : public ViewControllerInMain {
    ENGINE_CLASS(GachaDirectingUI, ViewControllerInMain)

public:
    /// Waits for a show that is being made: until then the screen before it stays, with its machine. The callback gets
    /// the opened view, or an absent one when it can't be made.
    static engine::Routine Open(std::function<void(engine::Ref<GachaDirectingUI>)> openCallback = {});
    using ViewControllerInMain::Open;

    // Without a show each of these ends the view.

    void OnClickStart();
    void OnClickSkip();
    void OnClickNext();
    /// Offers the next step of a step-up first.
    void OnClickExit();

    void OnBackPressed(bool pressed) override;
    bool CanComeBack() const override { return false; }

protected:
    void OnViewWillAppear(bool first) override;
    void OnFrame() override;

private:
    using Step = GachaDirectingStep;

    void ShowStep(Step step);
    void ShowButtons(bool show) const;
    engine::Routine ShowButtonsLater();
    /// A step that the player has asked for.
    struct Wish {
        /// The show may have gone on meanwhile. A skip holds until the result; any other wish was for the step that is
        /// over.
        bool HoldsAt(Step now) const { return now == askedAt || (step == Step::Result && now < Step::Result); }

        Step step = Step::None;
        Step askedAt = Step::None;
    };

    void ChangeStep(Step step);
    engine::Routine ChangeStepLater(Wish wish);
    void Leave();

    engine::Ref<engine::GameObject> skipButton;
    engine::Ref<engine::GameObject> nextButton;
    engine::Ref<engine::GameObject> backGroundSkipButton;
    engine::Ref<engine::GameObject> chainGachaResultUI;
    engine::Ref<engine::GameObject> normalGachaResultUI;

    Step currentStep = Step::None;
    engine::RoutineHandle m_showingButtons;
    Wish m_wish;
    engine::RoutineHandle m_changingStep;
};

class GachaTurnUI : public ViewControllerInModal {
    ENGINE_CLASS(GachaTurnUI, ViewControllerInModal)

public:
    /// Hears of each step of a drag: whether it was clockwise, and by how many degrees.
    using Listener = engine::Callback<bool, float>;

    /// The callback sees the view before it opens.
    static engine::Routine OpenMine(std::function<void(const engine::Ref<GachaTurnUI>&)> callback);
    /// Makes it at once; it is only opened if it is to be shown.
    static engine::Ref<GachaTurnUI> OpenMine(ShowNow show);

    void AddGestureEvent(Listener listener);
    void RemoveGestureEvent(const Listener& listener);

    /// The lever can't be passed by.
    void OnBackPressed(bool pressed) override {}

private:
    engine::Ref<CircleGestureImmediate> gestureBase;
};

} // namespace game
