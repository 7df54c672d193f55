/// What a screen needs to describe a skill that no actor has.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace game {

struct SkillViewData {
    std::string descKey;
    std::vector<std::int32_t> skillAbilityIDList; ///< Keys of THSkillAbility, whose values fill the text.
};

} // namespace game
