/*
 * Sets up a track's state at a start and copies what a repeat of the same action needs; clearing
 * goes through Set too, so run counts both.
 */
#include "battle/actions/player/ActionTracks.h"

#include "engine/math/Scalar.h"

namespace game {

void ActionUpdateInfo::Set(const ActionStart& start, int index, size_t signalCount, double now, float fps) {
    curFrame = prevFrame = start.startFrame;
    // Dates frame 0 back from now: at time 10, start frame 15 and 30 fps give 9.5. Without a rate
    // frame 0 is now; the result isn't below 0.
    actionTime = std::max(fps > 0.0f ? now - static_cast<double>(start.startFrame) / fps : now, 0.0);
    prevActionTime = now;
    loopCount = start.loopCount;
    actionName = start.actionName;
    boneName = start.boneName;
    actionIndex = index;
    outRangeFlag.assign(signalCount, false);
    forceLoopStartFrame = forceLoopEndFrame = -1;
    unUseNextAction = start.unUseNextAction;
    isConditionAction = start.isConditionAction;
    ++run;
}

ActionStart ActionUpdateInfo::Again() const {
    return {.actionName = actionName,
            .boneName = boneName,
            .loopCount = loopCount,
            .unUseNextAction = unUseNextAction,
            .isConditionAction = isConditionAction};
}

void ActionUpdateInfo::StandBeforeStart() {
    if (IsPlaying() && engine::Approximately(curFrame, 0.0f) && engine::Approximately(prevFrame, 0.0f))
        prevFrame = -1.0f;
}

} // namespace game
