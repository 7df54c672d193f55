/// What a medal can do in battle.
#pragma once

#include "records/SkillViewData.h"
#include "tables/localize/StringMng.h"

#include <vector>

namespace game {

class MASkillBase {
public:
    /// The level of each key of THCharSkill; 0 without a row.
    static std::vector<std::int32_t> GetSkillLevelArray(const std::vector<std::int32_t>& skills);

    struct SkillInfo {
        using ViewData = SkillViewData;

        /// The text of an id with what the abilities do.
        static std::string GetSkillDescription(std::string_view key,
                                               const std::vector<std::int32_t>& skillAbilityIDList) {
            // TODO: fill in the values of the abilities.
            return StringMng::Get(key);
        }
        static std::string GetSkillDescription(const ViewData& viewData) {
            return GetSkillDescription(viewData.descKey, viewData.skillAbilityIDList);
        }
    };
};

} // namespace game
