/// The mind of one unit: a script that hears what happens to the unit, and ticks once in a second of stage time.
///
/// A unit has its base AI, and in some kinds of battle a mode AI beside it. Both are bound to the unit's one
/// controller, so they share its target and its list of candidates.
#pragma once

#include "triggers/engine/core/TriggerSystem.h"

namespace game {

class MAAIController;
class QZActor;

class QZAITriggerSystem : public TriggerSystem {
public:
    float timer() const override;
    /// A dead unit hears only of deaths.
    void OnEvent(EventType eventType, const TriggerArguments& arguments = {}) override;
    /// True when it ticked.
    bool Update() override;

    /// The next tick comes after that many seconds.
    void ResetInterval(float deltaWidth);
    /// Makes all units of the battle that can be targeted the controller's candidates, also the dead and the own one.
    void RefreshSearchTargetList();

    engine::Ref<MAAIController> aiBase;
    /// While it is off, events are lost and running actions stand still.
    bool isActive = true;
    /// The unit that the player touched, until the end of that event.
    engine::Ref<QZActor> lastTouchUnit;
    /// The unit is destroyed at the end of the next event or tick.
    bool reserveDestroy = false;

protected:
    void CalculateAdditionalFlag(TriggerObject& triggerObject) override;
    void OnPreEvent(EventType eventType, TriggerArguments& arguments) override;
    void OnPreCondition(EventType eventType, TriggerObject& triggerObject) override;

private:
    /// The bits of TriggerObject::additionalFlag.
    enum Flag : std::int32_t { DetectsTarget = 1, HearsTouch = 2 };

    void CheckTargetBeforeTick();
    void ClearTarget();
    void DestroyIfReserved();
};

} // namespace game
