/// An action's wait on the clock of its trigger system.
#pragma once

namespace game {

class GameTimeWait {
public:
    /// True once more than `seconds` have passed since the first poll; the next poll then begins a new wait. While the
    /// clock stands at 0, every poll is a first one.
    bool Poll(float elapsedGameTime, float seconds) {
        if (refTime == 0.0f) refTime = elapsedGameTime;
        if (seconds >= elapsedGameTime - refTime) return false;
        refTime = 0.0f;
        return true;
    }

private:
    float refTime = 0.0f;
};

} // namespace game
