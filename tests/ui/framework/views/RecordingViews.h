// Views that write down their steps.
#pragma once

#include "ui/components/lifecycle/ViewHooks.h"
#include "ui/framework/motion/AbstractTweenPlayer.h"
#include "ui/framework/views/ViewControllerStack.h"

namespace game {

// The static inside an inline function is one log for the whole program, so views, players and
// tests share it. Steps stay in it until TakeSteps is called.
inline std::vector<std::string>& RecordedSteps() {
    static std::vector<std::string> steps;
    return steps;
}
// Hands over the log and leaves an empty one behind, so that the next call returns just the steps
// recorded since this one.
inline std::vector<std::string> TakeSteps() {
    return std::exchange(RecordedSteps(), {});
}

class RecordingView : public View {
    ENGINE_CLASS(RecordingView, View)

public:
    Action onWillAppear;

protected:
    // Records before it runs the hook and the base class, so whatever these two set off is listed
    // after "will appear".
    void OnViewWillAppear(bool first) override {
        Record(first ? "will appear, first" : "will appear");
        onWillAppear();
        View::OnViewWillAppear(first);
    }
    void OnSubViewsWillAppear(bool first) override { Record("sub-views appear"); }
    // Here the base class goes first, so steps recorded during its work stand before this one.
    void OnViewDidAppear(bool first) override {
        View::OnViewDidAppear(first);
        Record(first ? "did appear, first" : "did appear");
    }
    void OnViewWillDisappear(bool last) override {
        View::OnViewWillDisappear(last);
        Record(last ? "will disappear, last" : "will disappear");
    }
    void OnSubViewsDidDisappear(bool last) override { Record("sub-views gone"); }
    void OnViewDidDisappear(bool last) override {
        View::OnViewDidDisappear(last);
        Record(last ? "did disappear, last" : "did disappear");
    }
    void OnViewDestroy() override { Record("destroyed"); }

private:
    static void Record(std::string step) { RecordedSteps().push_back(std::move(step)); }
};

/// Moves for two frames.
class TwoFramePlayer : public AbstractTweenPlayer {
    ENGINE_CLASS(TwoFramePlayer, AbstractTweenPlayer)

public:
    bool SetPlayedForward() override {
        RecordedSteps().push_back("at shown pose");
        return true;
    }
    bool SetPlayedReverse() override {
        RecordedSteps().push_back("at hidden pose");
        return true;
    }
    engine::Routine PlayForwardByCoroutine() override { return Play("in"); }
    engine::Routine PlayReverseByCoroutine() override { return Play("out"); }

private:
    // The direction is taken by value because the coroutine keeps it across both frames, when the
    // caller's string is gone. A test can look between "playing in" and "played in" while the move
    // is under way.
    static engine::Routine Play(std::string direction) {
        RecordedSteps().push_back("playing " + direction);
        co_await engine::NextFrame();
        co_await engine::NextFrame();
        RecordedSteps().push_back("played " + direction);
    }
};

inline engine::Routine TwoFrames() {
    co_await engine::NextFrame();
    co_await engine::NextFrame();
}

class TwoFrameWait : public AbstractWaitViewAppear {
    ENGINE_CLASS(TwoFrameWait, AbstractWaitViewAppear)

public:
    // The wait is the same two frames whether or not it is the first appearance.
    engine::Routine Wait(bool first) override { return TwoFrames(); }
};

class TwoFrameWaitToMove : public AbstractWaitViewTweenPlay {
    ENGINE_CLASS(TwoFrameWaitToMove, AbstractWaitViewTweenPlay)

public:
    engine::Routine Wait(bool first) override { return TwoFrames(); }
};

/// A screen or popup on the test's own stack.
class TestScreen : public ViewController {
    ENGINE_CLASS(TestScreen, ViewController)

public:
    // Shared by every TestScreen, so it must be set before a screen opens. A test with a stack of
    // its own has to assign it again.
    static inline engine::Ref<ViewControllerStack> stack;

    engine::Ref<ViewControllerStack> ViewStack() const override { return stack; }
    void OnViewOverlayed() override { ++overlayed; }

    int overlayed = 0;
    Action onWillAppear;

protected:
    // The hook runs after the base class, still inside the appearing, so a test can open or close
    // views in the middle of it.
    void OnViewWillAppear(bool first) override {
        ViewController::OnViewWillAppear(first);
        onWillAppear();
    }
};

} // namespace game
