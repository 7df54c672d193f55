/*
 * Turns skill keys into levels, one entry per key in the same order, so the two lists can be read
 * side by side by index.
 */
#include "battle/abilities/MASkillBase.h"

#include "tables/GTableMng.h"
#include "tables/rows/SkillRows.h"

namespace game {

std::vector<std::int32_t> MASkillBase::GetSkillLevelArray(const std::vector<std::int32_t>& skills) {
    std::vector<std::int32_t> levels;
    for (const std::int32_t key : skills) {
        const THCharSkill* row = GTableMng::Instance().Key2Item<THCharSkill>(key);
        levels.push_back(row ? row->skillLevel : 0);
    }
    return levels;
}

} // namespace game
