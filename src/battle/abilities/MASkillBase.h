/// What a medal can do in battle.
#pragma once

#include "tables/localize/StringMng.h"

#include <initializer_list>

namespace game {

class MASkillBase {
public:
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
