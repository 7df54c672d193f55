// What a unit's script hears.

#include "triggers/ai/AIComponent.h"
#include "triggers/events/PeriodicEvent.h"

namespace game {
namespace {

// Adds neither parameters nor a check to AIEvent, so this one type can serve several event names
// that have nothing to compare.
struct TriggerEvent_AIDummy : AIEvent {};

// Time

struct TriggerEvent_AIOnGameTime : PeriodicEvent {
    PARAMETERS((std::int32_t, Time))
    bool Doing() override { return IsDue(data().Time); }
};

// The time is read through the Variable at each check instead of being a fixed number as in
// AIOnGameTime.
struct TriggerEvent_AIOnGameTimeByCustomValue : PeriodicEvent {
    PARAMETERS((Variable, Time))
    bool Doing() override { return IsDue(data().Time.Int()); }
};

// Skills

struct AISkillEvent : AIEvent {
    // Whoever raises a skill event has to pass the skill type as argument 0 and the index as
    // argument 1. Both must match: a trigger set to index 2 ignores the same skill type with index
    // 1.
    PARAMETERS((TableEnum::SkillType, SkillType), (Variable, Index))
    bool Doing() override {
        return GetArgument<SkillType>(0) == data().SkillType && GetArgument<std::int32_t>(1) == data().Index.Int();
    }
};
// These four share the check above unchanged. They are separate types so that each can be
// registered as an event of its own.
struct TriggerEvent_AIOnChargeSkillCooltime : AISkillEvent {};
struct TriggerEvent_AIOnUseSkill : AISkillEvent {};
struct TriggerEvent_AIOnFinishSkill : AISkillEvent {};
struct TriggerEvent_AIOnHitUnitBySkillType : AISkillEvent {};

// What the unit does

struct TriggerEvent_AIOnChangeAction : AIEvent {
    // A parameter without text gives none, which equals no string, so such a trigger doesn't match
    // an empty action name either.
    PARAMETERS((Variable, ActionName))
    bool Doing() override { return GetArgument<std::string>(0) == data().ActionName.TextOrNone(); }
};

struct TriggerEvent_AIOnAddMixedAction : AIEvent {
    PARAMETERS((Variable, MixedActionName))
    bool Doing() override { return GetArgument<std::string>(0) == data().MixedActionName.TextOrNone(); }
};

struct TriggerEvent_AIOnChangeUsingType : AIEvent {
    PARAMETERS((QZActor::UsingType, UsingType))
    bool Doing() override { return GetArgument<UsingType>(0) == data().UsingType; }
};

// Reads no argument: the state is taken from the unit's mode at the moment of the check, so it
// must be set before the event is raised. A unit without an infiltration mode fails.
struct TriggerEvent_AIOnChangeAlertMode : AIEvent {
    PARAMETERS((MAModInfiltration::AlertState, State))
    bool Doing() override { return infiltration() && infiltration()->alertState() == data().State; }
};

// What happens to it

struct TriggerEvent_AIOnHitUnit : AIEvent {
    // All is tested first, so the argument is read only when a certain hit type is wanted.
    PARAMETERS((HitActionType, HitType))
    bool Doing() override {
        return data().HitType == HitActionType::All || GetArgument<HitActionType>(0) == data().HitType;
    }
};

struct TriggerEvent_AIOnAddAbility : AIEvent {
    PARAMETERS((TableEnum::AbilityID, AbilityID))
    bool Doing() override { return GetArgument<TableEnum::AbilityID>(0) == data().AbilityID; }
};

// Argument 0 is a unit's id, and it is compared with the id of the unit that ObjectType selects.
// Without such a unit the check fails.
struct TriggerEvent_AIOnUnitDead : AIEvent {
    PARAMETERS((ObjectTypeEnum, ObjectType))
    bool Doing() override {
        const Actor unit = subject(data().ObjectType);
        return unit && unit->uniqueID() == GetArgument<unique::id>(0);
    }
};

struct TriggerEvent_AIOnUnitTouch : AIEvent {
    bool Doing() override {
        // This store is the purpose of the check: QZAITriggerSystem::OnPreCondition adds the unit
        // to the candidates, and OnEvent clears it when the event is over.
        aiSystem().lastTouchUnit = GetArgument<Actor>(0);
        return true;
    }
};

} // namespace

// The event types sit in an unnamed namespace, so the registry can learn of them only through this
// function.
void RegisterAIEvents(TriggerRegistry& registry) {
    registry.AddAs<TriggerEvent_AIDummy>({"AIOnGameStart", "AIOnEmptyTarget", "AIOnMoveStop"});
    registry.AddAs<TriggerEvent_AIOnUnitTouch>({"AIOnUnitTouch", "AIOnUnitTouchMe"});
    registry.Add<TriggerEvent_AIOnGameTime, TriggerEvent_AIOnGameTimeByCustomValue,
                 TriggerEvent_AIOnChargeSkillCooltime, TriggerEvent_AIOnUseSkill, TriggerEvent_AIOnFinishSkill,
                 TriggerEvent_AIOnHitUnitBySkillType, TriggerEvent_AIOnChangeAction, TriggerEvent_AIOnAddMixedAction,
                 TriggerEvent_AIOnChangeUsingType, TriggerEvent_AIOnChangeAlertMode, TriggerEvent_AIOnHitUnit,
                 TriggerEvent_AIOnAddAbility, TriggerEvent_AIOnUnitDead>();
}

} // namespace game
