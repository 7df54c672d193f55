/// The clocks of a battle: how fast time runs for the stage, the units and the effects.
#pragma once

namespace game {

class GameTimerTF {
public:
    enum class TimerType { Stage };

    /// Over that many real seconds. Nothing happens without a battle.
    // TODO: slide the scale of the timer.
    static void ChangeRootTimeScale(TimerType timer, float scale, float duration) {}
    /// All clocks run as they do at the start.
    // TODO: reset the timers.
    static void Reset() {}
};

} // namespace game
