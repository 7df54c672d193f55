// Actions that hold their trigger until time has passed or something has happened.
#include "engine/input/Input.h"
#include "engine/objects/Scenes.h"
#include "triggers/actions/GameTimeWait.h"
#include "triggers/engine/core/TriggerFamily.h"
#include "triggers/tutorial/CheckPlayingAnimation.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/manager/Manager.h"

namespace game {

namespace {

struct TriggerAction_Delay : TriggerAction {
    PARAMETERS((float, Delay))
    GameTimeWait wait;
    // Doing is asked again until it returns true, so false holds the trigger. Time is taken from
    // the trigger system's game clock, and `wait` carries the state between polls.
    bool Doing() override { return wait.Poll(triggerSystem().elapsedGameTime, data().Delay); }
};

/// Reads its variable at every poll.
struct TriggerAction_DelayByCustomValue : TriggerAction {
    PARAMETERS((Variable, Delay))
    GameTimeWait wait;
    // The current value goes into each poll, so a change made to the variable during the wait is
    // passed on too.
    bool Doing() override { return wait.Poll(triggerSystem().elapsedGameTime, data().Delay.Float()); }
};

struct TriggerAction_DelayWhenDoLoading : TriggerAction {
    // Keeps no state: if no scene is loading at the first poll, the action is done at once.
    bool Doing() override { return !UI::Manager::doSceneLoading(); }
};

/// For a touch after its first poll, but no longer than `Delay` seconds if that is at least 1.
struct TriggerAction_TouchWait : TriggerAction {
    PARAMETERS((std::int32_t, Delay))
    float refTime = 0.0f;

    bool Doing() override {
        const float now = triggerSystem().elapsedGameTime;
        // 0 means that no wait is running. The first poll only notes the time, so a touch that
        // begins in that same poll doesn't count.
        if (refTime == 0.0f) {
            refTime = now;
            return false;
        }
        // Only the first touch in the list is looked at, and only while its phase is Began. A
        // finger that was already held down, or a second finger, doesn't end the wait.
        const std::span<const engine::Touch> touches = engine::Input::Touches();
        const bool isTouched = !touches.empty() && touches[0].phase == engine::TouchPhase::Began;
        // With a Delay of 3 and a start at 10.0, the wait ends at the first poll after 13.0. With
        // 0 or a negative Delay only a touch ends it.
        const bool isOver = data().Delay >= 1 && now - refTime > static_cast<float>(data().Delay);
        if (!isTouched && !isOver) return false;
        // Back to 0, so that a repeated run starts a new wait.
        refTime = 0.0f;
        return true;
    }
};

/// Looks for the scene's watchers at its first poll, and keeps them for later runs.
template <class Watcher>
struct WaitForWatchers : TriggerAction {
    // The optional tells "not searched yet" from "searched and found none". An empty result is
    // kept as well, so watchers that join the scene later aren't seen by this action.
    const std::vector<engine::Ref<Watcher>>& Watchers() {
        if (!objects) objects = engine::Scenes::Find<Watcher>();
        return *objects;
    }
    std::optional<std::vector<engine::Ref<Watcher>>> objects;
};

struct TriggerAction_WaitAnimation : WaitForWatchers<CheckPlayingAnimationComponent> {
    PARAMETERS((std::string, AnimationTag), (std::string, AnimationName))
    bool Doing() override {
        return !CheckPlayingAnimation::IsPlaying(Watchers(), data().AnimationTag, data().AnimationName);
    }
};

struct TriggerAction_WaitAnimator : WaitForWatchers<CheckPlayingAnimatorComponent> {
    PARAMETERS((std::string, AnimatorTag), (std::int32_t, Layer))
    bool Doing() override { return !CheckPlayingAnimator::IsPlaying(Watchers(), data().AnimatorTag, data().Layer); }
};

/// Waits while a view of the template's class is on top of a stack.
struct TriggerAction_WaitUIView : TriggerAction {
    PARAMETERS((std::string, UIViewObject_origFileName))
    bool Doing() override {
        // A path that the table doesn't know ends the wait at once, since there is no class whose
        // view could be waited for.
        const ViewTable::Item* item = SundriesFunc::GetViewTable(data().UIViewObject_origFileName);
        return !item || !UI::Manager::IsPlaying(item->viewClassName());
    }
};

/// Waits while the comparison holds.
template <class T>
struct WaitWhile : TriggerAction {
    PARAMETERS((Variable, Value1), (Variable, Value2), (OperatorType, Operator))
    bool Doing() override {
        // Both variables are read anew at each poll, as the type T. With a "less than" operator
        // and 5 as the second value, a first value of 2 holds the trigger, and it goes on once
        // that value reaches 5.
        const T left = data().Value1.template As<T>();
        return !OperatorCompareTo(data().Operator, left, data().Value2.template As<T>());
    }
};

struct TriggerAction_WaitWhenCustomValueInteger : WaitWhile<std::int32_t> {};
struct TriggerAction_WaitWhenCustomValueFloat : WaitWhile<float> {};
struct TriggerAction_WaitWhenCustomValueBool : WaitWhile<bool> {};
struct TriggerAction_WaitWhenCustomValueString : WaitWhile<engine::NullableText> {};

} // namespace

void RegisterWaitActions(TriggerRegistry& registry) {
    // The types above are local to this file, so this list is the only way by which the rest of
    // the program gets to them.
    registry
        .Add<TriggerAction_Delay, TriggerAction_DelayByCustomValue, TriggerAction_DelayWhenDoLoading,
             TriggerAction_TouchWait, TriggerAction_WaitAnimation, TriggerAction_WaitAnimator, TriggerAction_WaitUIView,
             TriggerAction_WaitWhenCustomValueInteger, TriggerAction_WaitWhenCustomValueFloat,
             TriggerAction_WaitWhenCustomValueBool, TriggerAction_WaitWhenCustomValueString>();
}

} // namespace game
