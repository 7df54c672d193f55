/*
 * Measures units by side, stat and distance, and picks one from a list by such a measure.
 * Comparisons take their value from StatOf or SquaredDistance and leave the operator to
 * OperatorCompareTo. The ordered searches give Choose a key function and the worst possible
 * starting key.
 */
#include "triggers/ai/UnitMeasures.h"

#include "engine/base/Random.h"

namespace game::UnitMeasures {

// None differs from false: callers must handle it apart. Enemy covers every other team, so for own
// team 1 both 2 and 3 are enemies.
std::optional<bool> IsOnSide(TeamEnum side, std::int32_t team, std::int32_t ownTeam) {
    switch (side) {
    case TeamEnum::Enemy:
        return team != ownTeam;
    case TeamEnum::Alience:
        return team == ownTeam;
    default:
        return std::nullopt;
    }
}

std::optional<float> StatOf(const QZActor& unit, StateTypeEnum stateType) {
    const MBStateBase& status = unit.stateBase()->status;
    switch (stateType) {
    case StateTypeEnum::RemainHPRatio:
        return status.hp / status.maxHp;
    case StateTypeEnum::RemainHP:
        return status.hp;
    case StateTypeEnum::MaxHP:
        return status.maxHp;
    case StateTypeEnum::Attack:
        return status.attack;
    case StateTypeEnum::Defence:
        return status.defence;
    default:
        return std::nullopt;
    }
}

bool CompareStat(const QZActor& unit, StateTypeEnum stateType, TriggerOperatorType operatorType, float value) {
    const std::optional<float> stat = StatOf(unit, stateType);
    // Scripts give percent while StatOf gives a fraction: 50 becomes 0.5, which 300 of 600 HP
    // meets.
    if (stateType == StateTypeEnum::RemainHPRatio) value *= 0.01f;
    return stat && OperatorCompareTo(operatorType, *stat, value);
}

float SquaredDistance(const QZActor& one, const QZActor& other) {
    return LengthSquared(one.Owner().Position() - other.Owner().Position());
}

bool CompareDistance(const QZActor& one, const QZActor& other, TriggerOperatorType operatorType, float distance) {
    // Distance 3 with unit sizes 1 and 0.5 gives a reach of 4.5, and 20.25 is compared with the
    // squared distance. Without the lower limit, a negative reach of -2 would turn into 4 when
    // squared.
    const float reach = std::max(distance + one.stateBase()->unitSize() + other.stateBase()->unitSize(), 0.0f);
    return OperatorCompareTo(operatorType, SquaredDistance(one, other), reach * reach);
}

// Measures between positions and leaves out the unit sizes, unlike CompareDistance.
Actor ChooseByDistance(const Actors& candidates, const QZActor& from, Extreme extreme) {
    return Choose(candidates, extreme, WorstFor<float>(extreme),
                  [&](const QZActor& candidate) { return SquaredDistance(candidate, from); });
}

Actor ChooseByStat(const Actors& candidates, StateTypeEnum stateType, Extreme extreme) {
    const float worst = WorstFor<float>(extreme);
    return Choose(candidates, extreme, std::pair(worst, worst), [&](const QZActor& candidate) {
        const float stat = StatOf(candidate, stateType).value_or(0.0f);
        const bool isRatio = stateType == StateTypeEnum::RemainHPRatio;
        // Pairs compare by their second part on a tie: at equal ratios, Lowest prefers 500 HP to
        // 800. For other stats the second part repeats the first, so the earlier candidate wins.
        return std::pair(stat, isRatio ? candidate.stateBase()->status.hp : stat);
    });
}

Actor ChooseAtRandom(const Actors& candidates) {
    if (candidates.empty()) return nullptr;
    const std::int32_t place = engine::Random::Shared().Range(0, static_cast<std::int32_t>(candidates.size()));
    return candidates[static_cast<std::size_t>(place)];
}

} // namespace game::UnitMeasures
