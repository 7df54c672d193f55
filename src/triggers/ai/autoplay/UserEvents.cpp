// What a deck's script hears: its own tick, and what the units of both teams do and suffer.

#include "triggers/ai/autoplay/UserComponent.h"
#include "triggers/events/PeriodicEvent.h"

namespace game {
namespace {

struct TriggerEvent_UserOnGameTime : PeriodicEvent {
    PARAMETERS((std::int32_t, Time))
    bool Doing() override { return IsDue(data().Time); }
};

/// Its arguments begin with the unit and its team.
struct UserUnitEvent : UserEvent {
    PARAMETERS((TeamEnum, Team))
    bool Doing() override { return Arguments().Count() > 0 && IsOnSide(data().Team, GetArgument<std::int32_t>(1)); }

    template <class T>
    bool MatchesWith(T third) {
        return UserUnitEvent::Doing() && GetArgument<T>(2) == third;
    }
};

struct TriggerEvent_UserOnDamage : UserUnitEvent {};

struct TriggerEvent_UserOnUseSkill : UserUnitEvent {
    MORE_PARAMETERS(UserUnitEvent, (TableEnum::SkillType, SkillType))
    bool Doing() override { return MatchesWith(data().SkillType); }
};

struct TriggerEvent_UserOnAbility : UserUnitEvent {
    MORE_PARAMETERS(UserUnitEvent, (TableEnum::AbilityID, AbilityType))
    bool Doing() override { return MatchesWith(data().AbilityType); }
};

struct TriggerEvent_UserOnAbilityByBuffType : UserUnitEvent {
    MORE_PARAMETERS(UserUnitEvent, (TableEnum::BuffType, BuffType))
    bool Doing() override { return MatchesWith(data().BuffType); }
};

/// Files may name it, but it never matches.
struct TriggerEvent_UserOnUseSkillBySlotIndex : UserEvent {
    PARAMETERS((Variable, Slot), (TableEnum::SkillType, SkillType))
    bool Doing() override { return false; }
};

} // namespace

void RegisterUserEvents(TriggerRegistry& registry) {
    registry.Add<TriggerEvent_UserOnGameTime, TriggerEvent_UserOnDamage, TriggerEvent_UserOnUseSkill,
                 TriggerEvent_UserOnAbility, TriggerEvent_UserOnAbilityByBuffType,
                 TriggerEvent_UserOnUseSkillBySlotIndex>();
}

} // namespace game
