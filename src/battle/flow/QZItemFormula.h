/// What equipment and souls add to a medal's stats.
#pragma once

#include "records/MBStateBase.h"

#include <optional>
#include <string>
#include <vector>

// TODO: an actor's block of one item, and its condition skill.
namespace game::QZItemFormula {

/// Adds the ratios of one ability.
void AddState(std::int32_t skillAbilityID, MBStateBase& state);
/// Fills one block from the main ability and the other from all options.
void CreateItemStateUI(std::int32_t skillAbilityID1, const std::vector<std::int32_t>& optionData,
                       MBStateBase& basicStateBase, MBStateBase& optionStateBase);
/// None for a type that items don't show.
std::optional<float> GetShownRatio(const MBStateBase& state, AbilityValueType type);
/// "12%" of the main ability; empty for a type that items don't show.
std::string ItemStatePercentString(std::int32_t skillAbilityID, const std::vector<std::int32_t>& optionData,
                                   AbilityValueType type);

} // namespace game::QZItemFormula
