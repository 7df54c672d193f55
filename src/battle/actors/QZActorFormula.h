/// An actor's stats from its character, rank and level.
#pragma once

#include <cstdint>

namespace game {
struct THCharList;
struct THStatus;
} // namespace game

namespace game::QZActorFormula {

// Without abilities and items, and not rounded.

float GetRawHP(const THCharList& charTableItem, const THStatus& statusTableItem);
float GetRawAttack(const THCharList& charTableItem, const THStatus& statusTableItem);
float GetRawDefense(const THCharList& charTableItem, const THStatus& statusTableItem);
float GetRawCritical(const THCharList& charTableItem);
float GetRawCriticalDamage(const THCharList& charTableItem);
/// The shield as a share of the raw HP.
float GetRawShieldPoint(const THCharList& charTableItem);

/// The key of a row of THStatus.
std::int32_t GetConvertStatusID(std::int32_t statusID, std::int32_t baseRank, std::int32_t curRank, std::int32_t level);
/// Null without the row.
const THCharList* GetCharacterTableItem(std::int32_t characterID);
/// True only with both rows; one that is missing is null.
bool GetCharacterAndStatusTableItems(std::int32_t characterID, std::int32_t curRank, std::int32_t level,
                                     const THCharList*& charTableItem, const THStatus*& statusTableItem);
/// The experience at which the level ends; 0 without a row.
std::int32_t GetAccumulatedEXP(std::int32_t characterID, std::int32_t curRank, std::int32_t targetLevel);
/// The first level, from the current one on, that has no row or ends above the sum.
std::int32_t GetTargetLevel(std::int32_t characterID, std::int32_t curRank, std::int32_t currentLevel,
                            std::int32_t currentExp, std::int32_t addExp);

} // namespace game::QZActorFormula
