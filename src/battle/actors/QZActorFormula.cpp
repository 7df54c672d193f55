#include "battle/actors/QZActorFormula.h"

#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"

namespace game::QZActorFormula {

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
