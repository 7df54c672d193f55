/// What an action player knows of an action that waits, and of one that plays.
#pragma once

#include "battle/actions/SimplePoolBase.h"

#include <cstdint>
#include <string>

namespace game {

/// How an action is to be played: `{.actionName = "Shield_Loop", .loopCount = -1}`.
struct ActionStart {
    std::string actionName = {};
    std::string prevActionName = {}; ///< a mixed action that it takes the place of
    std::string boneName = {};       ///< its clip moves only this one and those below it
    float startFrame = 0.0f;
    float blendFrame = 0.0f;
    int loopCount = 0;              ///< repeats still to come; -1 for ever
    bool unUseNextAction = false;   ///< ends at its end, whatever the file names as the next
    bool isConditionAction = false; ///< started for a condition of its actor
};

struct ActionQueueInfo : ActionStart, SimplePoolBase<ActionQueueInfo> {
    void Set(const ActionStart& start, int index) {
        static_cast<ActionStart&>(*this) = start;
        actionIndex = index;
    }
    void Clear() { Set({}, -1); }

    int actionIndex = -1;
};

struct ActionUpdateInfo : SimplePoolBase<ActionUpdateInfo> {
    /// `now` is the time of the start frame.
    void Set(const ActionStart& start, int index, size_t signalCount, double now, float fps);
    void Clear() { Set({}, -1, 0, 0.0, 0.0f); }
    bool IsPlaying() const { return actionIndex != -1; }
    /// False when the holder has changed its file below a playing track.
    bool HasFlagsFor(size_t signalCount) const { return signalCount <= outRangeFlag.size(); }
    /// The same action with the same bone and flags, from frame 0 and without a blend.
    ActionStart Again() const;
    /// Lets signals at frame 0 count as newly entered, if the action hasn't moved from there.
    void StandBeforeStart();

    float curFrame = 0.0f;
    float prevFrame = 0.0f;      ///< signals are tested from here to `curFrame`
    double actionTime = 0.0;     ///< when frame 0 was
    double prevActionTime = 0.0; ///< when `curFrame` was
    int loopCount = 0;
    std::string actionName;
    std::string boneName;
    int actionIndex = -1;
    std::vector<bool> outRangeFlag; ///< for each signal: fired, and not yet left
    int forceLoopStartFrame = -1;
    int forceLoopEndFrame = -1;
    bool unUseNextAction = false;
    bool isConditionAction = false;
    /// Counts starts and ends: whoever has called a listener sees by it whether the track still plays the same.
    uint32_t run = 0;
};

} // namespace game
