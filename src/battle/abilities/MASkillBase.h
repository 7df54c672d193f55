/// What a medal can do in battle.
#pragma once

#include "tables/localize/StringMng.h"

#include <initializer_list>

namespace game {

class MASkillBase {
public:
    /// The level of each key of THCharSkill; 0 without a row.
    static std::vector<std::int32_t> GetSkillLevelArray(const std::vector<std::int32_t>& skills);

    struct SkillInfo {
        /// The text of an id with what the abilities do.
        static std::string GetSkillDescription(std::string_view key,
                                               std::initializer_list<std::int32_t> skillAbilityIDList) {
            // TODO: fill in the values of the abilities.
            return StringMng::Get(key);
        }
    };
};

} // namespace game
