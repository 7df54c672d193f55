#include "battle/actors/QZActorFormula.h"

#include "core/util/GameConfig.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"

namespace game::QZActorFormula {

namespace {

constexpr float TenThousandth = 0.0001f;

float WeightedShare(const THStatus& status, std::int32_t factor, std::string_view weightKey) {
    return static_cast<float>(status.statusSum) * (static_cast<float>(factor) * TenThousandth) *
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
    return std::pow(share, SundriesFunc::GetGameConfigFloat("DMG_DEF_STAT_A_FACTOR")) *
           static_cast<float>(SundriesFunc::GetGameConfigInt("DMG_DEF_STAT_B_FACTOR"));
}

float GetRawCritical(const THCharList& charTableItem) {
    return static_cast<float>(charTableItem.critical) * TenThousandth;
}

std::int32_t GetConvertStatusID(std::int32_t statusID, std::int32_t baseRank, std::int32_t curRank,
                                std::int32_t level) {
    return static_cast<std::int32_t>(statusID * std::int64_t{10'000'000} + baseRank * std::int64_t{100'000} +
                                     curRank * std::int64_t{1'000} + level);
}

std::int32_t GetAccumulatedEXP(std::int32_t characterID, std::int32_t curRank, std::int32_t targetLevel) {
    const GTableMng& tables = GTableMng::Instance();
    const THCharList* character = tables.Key2Item<THCharList>(characterID);
    if (!character) return 0;
    const THStatus* status = tables.Key2Item<THStatus>(
        GetConvertStatusID(character->statusID, static_cast<std::int32_t>(character->rank), curRank, targetLevel));
    return status ? status->exp : 0;
}

} // namespace game::QZActorFormula
