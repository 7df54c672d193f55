/// What the scripts of units and of decks both ask about a unit.
#pragma once

#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "tables/GTableMng.h"
#include "tables/rows/LobbyRows.h"
#include "triggers/engine/core/TriggerRecord.h"

#include <algorithm>
#include <limits>

namespace game::UnitMeasures {

using Actor = QZActor::Actor;
using Actors = QZActor::Actors;

// Files give these as numbers, and may give others.

enum class StateTypeEnum : std::int32_t { RemainHPRatio, RemainHP, MaxHP, Attack, Defence };
enum class TeamEnum : std::int32_t { Enemy, Alience, Neutral };
/// Which end of an order is looked for.
enum class Extreme : std::int32_t { Lowest, Highest };

inline bool IsAlive(const Actor& unit) {
    return IsInPlay(unit) && !unit->IsDie();
}
inline bool IsInBattle(const Actor& unit) {
    return IsInPlay(unit) && unit->usingType() == UsingType::Battle;
}
inline std::int32_t TeamOf(const QZActor& unit) {
    return unit.stateBase()->team;
}

/// Whether `team` is that side as `ownTeam` sees it; none for a side that is neither of the two.
std::optional<bool> IsOnSide(TeamEnum side, std::int32_t team, std::int32_t ownTeam);

/// The ratio is 1 at full HP. None for an unknown stat.
std::optional<float> StatOf(const QZActor& unit, StateTypeEnum stateType);
/// The ratio is compared with a percentage. An unknown stat fails.
bool CompareStat(const QZActor& unit, StateTypeEnum stateType, TriggerOperatorType operatorType, float value);

float SquaredDistance(const QZActor& one, const QZActor& other);
/// Compares the gap between the two bodies with the distance.
bool CompareDistance(const QZActor& one, const QZActor& other, TriggerOperatorType operatorType, float distance);

/// The candidate with the lowest or highest key, and of equal ones the first. A key that is no number never wins.
template <class Key, class KeyOf>
Actor Choose(const Actors& candidates, Extreme extreme, Key best, KeyOf keyOf) {
    Actor chosen;
    for (const Actor& candidate : candidates) {
        if (!IsInPlay(candidate)) continue;
        const Key key = keyOf(*candidate);
        const bool isBetter = extreme == Extreme::Lowest ? key < best : extreme == Extreme::Highest && key > best;
        if (!isBetter) continue;
        best = key;
        chosen = candidate;
    }
    return chosen;
}

/// The key that a search for that end starts from.
template <class Number>
Number WorstFor(Extreme extreme) {
    return extreme == Extreme::Lowest ? std::numeric_limits<Number>::max() : std::numeric_limits<Number>::lowest();
}

Actor ChooseByDistance(const Actors& candidates, const QZActor& from, Extreme extreme);
/// Equal ratios are told apart by HP. An unknown stat is 0 for all.
Actor ChooseByStat(const Actors& candidates, StateTypeEnum stateType, Extreme extreme);
/// From the shared generator, not the battle's. None of an empty list.
Actor ChooseAtRandom(const Actors& candidates);

// Columns and variables are read as std::int32_t, float or engine::NullableText.

/// 0 or no text without the row, or without a column of exactly that type.
template <class Row, class Value>
Value ColumnOf(std::int32_t key, std::string_view fieldName) {
    if constexpr (std::is_same_v<Value, engine::NullableText>) {
        const auto text = ColumnOf<Row, std::string_view>(key, fieldName);
        return text.data() ? Value(text) : std::nullopt;
    } else {
        return GTableMng::Instance().Key2ItemValue<Row, Value>(key, fieldName);
    }
}

/// From the row of the unit's character in THUserTagFilter.
template <class Value>
Value GetTableValue(const QZActor& unit, const VariableParameter& fieldName) {
    return ColumnOf<THUserTagFilter, Value>(unit.charListTableID(), fieldName.TextOrNone().value_or(""));
}

} // namespace game::UnitMeasures
