// What a deck's script does: it chooses an event unit, one on the field and one on the bench, waits for them, and
// swaps the last two. A choice stays until another action replaces or clears it.

#include "core/util/GameConfig.h"
#include "engine/base/Random.h"
#include "triggers/ai/autoplay/UserComponent.h"

namespace game {
namespace {

using AutoPlay::ActiveList;
using AutoPlay::ActiveUnit;
using AutoPlay::BenchList;
using AutoPlay::BenchUnit;
using AutoPlay::EventUnit;

// Choosing

struct TriggerAction_UserDetectEventUnit : UserAction {
    bool Doing() override {
        userSystem().expectEventTarget = userSystem().reserveEventTarget;
        return true;
    }
};

/// Chooses the unit nearest to the event unit; without one the choice stays.
struct TriggerAction_UserDetectActiveUnitByNearest : UserAction {
    bool Doing() override {
        QZUserAITriggerSystem& system = userSystem();
        if (const Actor centre = chosen(EventUnit))
            system.*ActiveUnit = UnitMeasures::ChooseByDistance(system.*ActiveList, *centre, Extreme::Lowest);
        return true;
    }
};

template <ChosenUnit Which, UnitList List>
struct UserDetectByState : UserAction {
    PARAMETERS((StateTypeEnum, StateType), (Extreme, Operation))
    bool Doing() override {
        userSystem().*Which = UnitMeasures::ChooseByStat(userSystem().*List, data().StateType, data().Operation);
        return true;
    }
};
struct TriggerAction_UserDetectActiveUnitByState : UserDetectByState<ActiveUnit, ActiveList> {};
struct TriggerAction_UserDetectBenchUnitByState : UserDetectByState<BenchUnit, BenchList> {};

/// Chooses by chance. With an empty list the choice stays.
template <ChosenUnit Which, UnitList List>
struct UserDetectByRandom : UserAction {
    bool Doing() override {
        const QZActor::Actors& units = userSystem().*List;
        if (!units.empty()) userSystem().*Which = UnitMeasures::ChooseAtRandom(units);
        return true;
    }
};
struct TriggerAction_UserDetectActiveUnitByRandom : UserDetectByRandom<ActiveUnit, ActiveList> {};
struct TriggerAction_UserDetectBenchUnitByRandom : UserDetectByRandom<BenchUnit, BenchList> {};

template <ChosenUnit Which>
struct UserClearDetect : UserAction {
    bool Doing() override {
        userSystem().*Which = nullptr;
        return true;
    }
};
struct TriggerAction_UserClearDetectActiveUnit : UserClearDetect<ActiveUnit> {};
struct TriggerAction_UserClearDetectBenchUnit : UserClearDetect<BenchUnit> {};
struct TriggerAction_UserClearDetectEventUnit : UserClearDetect<EventUnit> {};

// Waiting

/// Waits until the unit is in one of the states, or with `Bool` false in none. Ends for a missing or dead one.
template <ChosenUnit Which>
struct UserDelayByActionState : UserAction {
    PARAMETERS((ActionState, State), (bool, Bool))
    bool Doing() override {
        const Actor unit = chosen(Which);
        return !UnitMeasures::IsAlive(unit) || unit->IsState(data().State) == data().Bool;
    }
};
struct TriggerAction_UserDelayActiveUnitByCurrentActionState : UserDelayByActionState<ActiveUnit> {};
struct TriggerAction_UserDelayEventUnitByCurrentActionState : UserDelayByActionState<EventUnit> {};

// Tagging

/// The bench unit lands at a random place, up to `Ratio` percent of the longest tag away from where it is aimed.
struct UserTag : UserAction {
    PARAMETERS((Variable, Ratio))

    bool Doing() override {
        const Actor leaving = chosen(ActiveUnit);
        const Actor coming = chosen(BenchUnit);
        if (!UnitMeasures::IsAlive(leaving) || !coming) return true;
        const std::int32_t tagDeckIndex = deck().GetDeckIndex(coming);
        if (tagDeckIndex < 0) return true;

        const float radius = SundriesFunc::GetGameConfigFloat("TAG_AREA");
        const std::optional<Aim> aim = AimFrom(leaving->Owner().Position(), radius);
        if (!aim) return true;

        engine::Random& random = engine::Random::Shared();
        const engine::Vector3 direction{random.Range(-1.0f, 1.0f), 0.0f, random.Range(-1.0f, 1.0f)};
        const float spread = std::min(aim->maxSpread, radius * static_cast<float>(data().Ratio.Int()) * 0.01f);
        deck().dropPickPosition = aim->position + Normalize(direction) * random.Range(0.0f, spread);
        leaving->CmdTag(tagDeckIndex);
        return true;
    }

protected:
    struct Aim {
        engine::Vector3 position;
        float maxSpread = std::numeric_limits<float>::max();
    };
    /// None when there is nothing to aim at.
    virtual std::optional<Aim> AimFrom(const engine::Vector3& origin, float radius) const = 0;
};

struct TriggerAction_UserTagByAroundRandom : UserTag {
    std::optional<Aim> AimFrom(const engine::Vector3& origin, float) const override { return Aim{origin}; }
};

/// As near to the event unit as a tag reaches; only what is left of the reach can become spread.
struct TriggerAction_UserTagByEventUnitTargetAroundRandom : UserTag {
    std::optional<Aim> AimFrom(const engine::Vector3& origin, float radius) const override {
        const Actor unit = chosen(EventUnit);
        if (!unit) return std::nullopt;
        const engine::Vector3 way = unit->Owner().Position() - origin;
        const float reach = std::min(Length(way), radius);
        return Aim{origin + Normalize(way) * reach, radius - reach};
    }
};

// Files may name these, but they do nothing.

struct TriggerAction_UserDetectActiveUnitBySlotIndex : UserAction {
    PARAMETERS((Variable, Slot))
};

struct TriggerAction_UserTagBySlotIndex : UserAction {
    PARAMETERS((Variable, Slot1), (Variable, Slot2))
};

struct UserSetSkillAbilityTableValue : UserAction {
    enum class AbilityIDEnum : std::int32_t { AbilityID1, AbilityID2, AbilityID3 };
    PARAMETERS((Variable, Value), (Variable, Slot), (Variable, Index), (Variable, FieldName),
               (TableEnum::SkillType, SkillType), (AbilityIDEnum, AbilityID))
};
struct TriggerAction_UserSetSkillAbilityTableValueToCustomValueFloat : UserSetSkillAbilityTableValue {};
struct TriggerAction_UserSetSkillAbilityTableValueToCustomValueInteger : UserSetSkillAbilityTableValue {};

} // namespace

void RegisterUserActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_UserDetectEventUnit, TriggerAction_UserDetectActiveUnitByNearest,
                 TriggerAction_UserDetectActiveUnitByState, TriggerAction_UserDetectBenchUnitByState,
                 TriggerAction_UserDetectActiveUnitByRandom, TriggerAction_UserDetectBenchUnitByRandom,
                 TriggerAction_UserClearDetectActiveUnit, TriggerAction_UserClearDetectBenchUnit,
                 TriggerAction_UserClearDetectEventUnit, TriggerAction_UserDelayActiveUnitByCurrentActionState,
                 TriggerAction_UserDelayEventUnitByCurrentActionState, TriggerAction_UserTagByAroundRandom,
                 TriggerAction_UserTagByEventUnitTargetAroundRandom, TriggerAction_UserDetectActiveUnitBySlotIndex,
                 TriggerAction_UserTagBySlotIndex, TriggerAction_UserSetSkillAbilityTableValueToCustomValueFloat,
                 TriggerAction_UserSetSkillAbilityTableValueToCustomValueInteger>();
}

} // namespace game
