/// What equipment and souls add to a medal's stats.
#pragma once

#include "engine/objects/Ref.h"
#include "records/medals/MBStateBase.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {
class QZActor;
class QZConditionAbility;
} // namespace game

namespace game::QZItemFormula {

/// The ratios of the item's main ability and of its options together; none for an item that the table doesn't have.
std::optional<MBStateBase> CreateItemState(std::int32_t itemID, const std::vector<std::int32_t>& optionData = {});
/// The condition skill that the item gives its wearer; null for none.
std::shared_ptr<QZConditionAbility> CreateItemConditionAbility(std::int32_t itemID, const engine::Ref<QZActor>& target);

/// Makes the block that of one ability.
void SetState(std::int32_t skillAbilityID, MBStateBase& state);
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
