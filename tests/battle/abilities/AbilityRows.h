/// Abilities written in a few words, without a table.
#pragma once

#include "battle/abilities/QZAbility.h"
#include "tables/rows/SkillRows.h"

namespace game {

// Holds the columns of two table rows, one for the skill's ability and one for its kind, with
// defaults that a test overrides by name. Define joins the rows into the ability's data, and Make
// wraps a newly built set in a new ability at each call.
struct AbilityRows {
    TableEnum::AbilityID id{};
    std::array<float, 3> params = {};
    TableEnum::AbilityType type = TableEnum::AbilityType::Update;
    float time = 10.0f;
    int tick = 0;
    int grade = 1;
    int stackMax = 1;
    int group = 0;
    TableEnum::ImmuneType immune = TableEnum::ImmuneType::None;
    std::string_view mixedAction = {};
    std::string_view icon = {};
    std::string_view text = {};

    /// The identifiers from 101 on are buffs, and those from 201 on debuffs.
    std::shared_ptr<const AbilityData> Define() const {
        // Whole division finds the buff type: 203 gives 2, while 301 gives 3 and falls back to 0,
        // as do identifiers below 100.
        const int hundreds = static_cast<int>(id) / 100;
        const THSkillAbility skill{{1}, id, grade, time, tick, params[0], params[1], params[2], type};
        const THAbilityList kind{{static_cast<int>(id)},
                                 group,
                                 icon,
                                 TableEnum::BuffType{hundreds < 3 ? hundreds : 0},
                                 mixedAction,
                                 stackMax,
                                 text,
                                 immune};
        return std::make_shared<AbilityData>(skill, kind);
    }

    AbilityPtr Make() const {
        const auto ability = std::make_shared<QZAbility>();
        ability->Initialize(Define(), false);
        return ability;
    }
};

} // namespace game
