/// An actor's stats from its character, rank and level.
#pragma once

#include <cstdint>

namespace game {
struct THCharList;
struct THStatus;
} // namespace game

// TODO: the raw critical damage and shield, and the level that some experience reaches.
namespace game::QZActorFormula {

// Without abilities and items, and not rounded.

float GetRawHP(const THCharList& charTableItem, const THStatus& statusTableItem);
float GetRawAttack(const THCharList& charTableItem, const THStatus& statusTableItem);
float GetRawDefense(const THCharList& charTableItem, const THStatus& statusTableItem);
float GetRawCritical(const THCharList& charTableItem);

/// The key of a row of THStatus.
std::int32_t GetConvertStatusID(std::int32_t statusID, std::int32_t baseRank, std::int32_t curRank, std::int32_t level);
/// The experience at which the level ends; 0 without a row.
std::int32_t GetAccumulatedEXP(std::int32_t characterID, std::int32_t curRank, std::int32_t targetLevel);

} // namespace game::QZActorFormula
