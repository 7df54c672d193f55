/*
 * Derives a character's raw combat stats and level progress from table rows. HP, attack and
 * defense share one weighted product of the status row's sum, a per-character factor and a config
 * weight, while the critical and shield values need the character row alone. The experience
 * functions find their status row through a composite key built from the character row plus the
 * caller's rank and level.
 */
#include "battle/actors/QZActorFormula.h"

#include "core/util/GameConfig.h"
#include "core/util/IntExtention.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"

namespace game::QZActorFormula {

namespace {

float WeightedShare(const THStatus& status, std::int32_t factor, std::string_view weightKey) {
    return static_cast<float>(status.statusSum) * IntExtention::MillionPercent(factor) *
           static_cast<float>(SundriesFunc::GetGameConfigInt(weightKey));
}

} // namespace

float GetRawHP(const THCharList& charTableItem, const THStatus& statusTableItem) {
    return WeightedShare(statusTableItem, charTableItem.hpFactor, "CHAR_HP_WEIGHT");
}

float GetRawAttack(const THCharList& charTableItem, const THStatus& statusTableItem) {
    return WeightedShare(statusTableItem, charTableItem.attackFactor, "CHAR_ATTACK_WEIGHT");
}

float GetRawDefense(const THCharList& charTableItem, const THStatus& statusTableItem) {
    const float share = WeightedShare(statusTableItem, charTableItem.defenseFactor, "CHAR_DEFENSE_WEIGHT");
    // Defense alone is non-linear: the share is raised to the A exponent before B scales it. With
    // a share of 100, A of 0.5 and B of 3, the result is 30.
    return std::pow(share, SundriesFunc::GetGameConfigFloat("DMG_DEF_STAT_A_FACTOR")) *
           static_cast<float>(SundriesFunc::GetGameConfigInt("DMG_DEF_STAT_B_FACTOR"));
}

float GetRawCritical(const THCharList& charTableItem) {
    return IntExtention::MillionPercent(charTableItem.critical);
}

float GetRawCriticalDamage(const THCharList& charTableItem) {
    return charTableItem.cri_dam;
}

float GetRawShieldPoint(const THCharList& charTableItem) {
    return IntExtention::MillionPercent(charTableItem.shieldFactor) + 1.0f;
}

std::int32_t GetConvertStatusID(std::int32_t statusID, std::int32_t baseRank, std::int32_t curRank,
                                std::int32_t level) {
    // Packs four numbers into decimal fields, so 12, 3, 4, 56 gives 120304056. Keys stay distinct
    // only while level is below 1000 and both ranks are below 100.
    return static_cast<std::int32_t>(statusID * std::int64_t{10'000'000} + baseRank * std::int64_t{100'000} +
                                     curRank * std::int64_t{1'000} + level);
}

const THCharList* GetCharacterTableItem(std::int32_t characterID) {
    return GTableMng::Instance().Key2Item<THCharList>(characterID);
}

bool GetCharacterAndStatusTableItems(std::int32_t characterID, std::int32_t curRank, std::int32_t level,
                                     const THCharList*& charTableItem, const THStatus*& statusTableItem) {
    charTableItem = GetCharacterTableItem(characterID);
    // Cleared before the early return so no stale pointer survives a missing character. If only
    // the status row is missing, charTableItem stays set although the result is false.
    statusTableItem = nullptr;
    if (!charTableItem) return false;
    statusTableItem = GTableMng::Instance().Key2Item<THStatus>(
        GetConvertStatusID(charTableItem->statusID, static_cast<std::int32_t>(charTableItem->rank), curRank, level));
    return statusTableItem != nullptr;
}

std::int32_t GetAccumulatedEXP(std::int32_t characterID, std::int32_t curRank, std::int32_t targetLevel) {
    const THCharList* character = nullptr;
    const THStatus* status = nullptr;
    // A missing row yields 0, which callers cannot tell from a stored exp of 0.
    return GetCharacterAndStatusTableItems(characterID, curRank, targetLevel, character, status) ? status->exp : 0;
}

std::int32_t GetTargetLevel(std::int32_t characterID, std::int32_t curRank, std::int32_t currentLevel,
                            std::int32_t currentExp, std::int32_t addExp) {
    const auto total = static_cast<std::int32_t>(std::int64_t{currentExp} + addExp);
    const THCharList* character = nullptr;
    const THStatus* status = nullptr;
    std::int32_t lastLevel = currentLevel;
    // Each row's exp is the total needed to leave that level. With 100 at level 1 and 250 at level
    // 2, a total of 120 starting from level 1 stops at 2. A failed lookup also ends the loop, so
    // an unknown character returns currentLevel.
    while (GetCharacterAndStatusTableItems(characterID, curRank, lastLevel, character, status) && total >= status->exp)
        ++lastLevel;
    return lastLevel;
}

} // namespace game::QZActorFormula
