/// What both the parts of an item and its tooltips ask of the tables.
#pragma once

#include "records/items/ItemData.h"
#include "ui/framework/notices/ToolTipWithUnlock.h"

namespace game {
struct THConditionSkill;
}

namespace game::Parts {

/// False without a row.
bool IsStackable(const THItemList* row);
std::string StackLimitText(const THItemList& row);

/// The skill that a unique item gives; null for other items.
const THConditionSkill* SpecialSkillOf(const THItemList& row);
/// Empty without one.
std::string SpecialSkillText(const THItemList& row);

/// How a part of the avatar or a profile frame is unlocked; none for other things, and without the row.
std::optional<ToolTipWithUnlock::Unlock> UnlockRuleOf(const BaseItemData& data);

} // namespace game::Parts
