/// The steps of a view as bound events, for its template to listen to:
///
///     OnViewDidDisappear { onViewDidDisappear = [@Medals:MyMedalItems.Clear] }
///     WaitViewAppear { onWaitView = [@/:RankingUI.WaitRequestRanking] }
#pragma once

#include "core/util/Action.h"
#include "engine/objects/BoundEvent.h"
#include "ui/components/lifecycle/ViewHooks.h"

namespace game {

// Passes `first` on, so a listener can tell a first showing from a return after being covered.
class OnViewWillAppear : public AbstractOnViewWillAppear {
    ENGINE_CLASS(OnViewWillAppear, AbstractOnViewWillAppear)

public:
    void Call(bool first) override { onViewWillAppear.Call(first); }

    engine::BoundEvent<bool> onViewWillAppear;
};

// The hook hands over nothing, so the event has no argument either.
class OnViewWillAppearFirst : public AbstractOnViewWillAppearFirst {
    ENGINE_CLASS(OnViewWillAppearFirst, AbstractOnViewWillAppearFirst)

public:
    void Call() override { onViewWillAppearFirst.Call(); }

    engine::BoundEvent<> onViewWillAppearFirst;
};

class OnViewDidAppear : public AbstractOnViewDidAppear {
    ENGINE_CLASS(OnViewDidAppear, AbstractOnViewDidAppear)

public:
    void Call(bool first) override { onViewDidAppear.Call(first); }

    engine::BoundEvent<bool> onViewDidAppear;
};

class OnViewDidAppearFirst : public AbstractOnViewDidAppearFirst {
    ENGINE_CLASS(OnViewDidAppearFirst, AbstractOnViewDidAppearFirst)

public:
    void Call() override { onViewDidAppearFirst.Call(); }

    engine::BoundEvent<> onViewDidAppearFirst;
};

// Besides the template's bindings, code can add and remove listeners of its own while the program
// runs.
class OnViewWillDisappear : public AbstractOnViewWillDisappear {
    ENGINE_CLASS(OnViewWillDisappear, AbstractOnViewWillDisappear)

public:
    void Call(bool last) override { onViewWillDisappear.Call(last); }
    void AddEvent(const engine::Callback<bool>& callback) { onViewWillDisappear.Add(callback); }
    void RemoveEvent(const engine::Callback<bool>& callback) { onViewWillDisappear.Remove(callback); }

    engine::BoundEvent<bool> onViewWillDisappear;
};

class OnViewDidDisappear : public AbstractOnViewDidDisappear {
    ENGINE_CLASS(OnViewDidDisappear, AbstractOnViewDidDisappear)

public:
    void Call(bool last) override { onViewDidDisappear.Call(last); }
    void AddEvent(const engine::Callback<bool>& callback) { onViewDidDisappear.Add(callback); }
    void RemoveEvent(const engine::Callback<bool>& callback) { onViewDidDisappear.Remove(callback); }

    engine::BoundEvent<bool> onViewDidDisappear;
};

/// Holds the view back until each listener of the template has reported. A listener is a method
/// `(bool first, Action done)`, and calls `done` once. There is no time-out.
template <class Hook>
class WaitForListeners : public Hook {
public:
    // Calls the listeners, then looks once a frame whether enough reports have come. With two
    // bindings it ends when m_done reaches 2; with none it ends without waiting a frame.
    engine::Routine Wait(bool first) override {
        // Must come before the call: a listener may report at once, and a later reset would lose
        // that report and hold the view for good.
        m_done = 0;
        // This is the overload below, not a recursion. The action it hands to the listeners leads
        // to OnWait.
        Wait(first, {this, [this] { OnWait(); }});
        while (m_done < onWaitView.Bindings().size())
            co_await engine::EndOfFrame();
    }
    /// For a caller who counts the reports.
    void Wait(bool first, const Action& action) { onWaitView.Call(first, action); }
    // Counts reports without knowing whose they are, so a listener that reports twice would stand
    // in for one that is still busy.
    void OnWait() { ++m_done; }

    engine::BoundEvent<bool, Action> onWaitView;

private:
    // One count for the whole component, so only one Wait may run at a time.
    std::size_t m_done = 0;
};

// A listener that never reports keeps the view's animation from starting.
class WaitViewTweenPlay : public WaitForListeners<AbstractWaitViewTweenPlay> {
    ENGINE_CLASS(WaitViewTweenPlay, WaitForListeners<AbstractWaitViewTweenPlay>)
};

// The animation is already under way here, so a slow listener delays only the moment when the view
// counts as shown.
class WaitViewAppear : public WaitForListeners<AbstractWaitViewAppear> {
    ENGINE_CLASS(WaitViewAppear, WaitForListeners<AbstractWaitViewAppear>)
};

} // namespace game
