/*
 * Turns table rows into the answers that item displays need: whether a stack can form, what a
 * skill says, how a thing is unlocked. No state is kept between calls. SpecialSkillText builds on
 * SpecialSkillOf, and UnlockRuleOf chooses the table by item type before UnlockRuleIn reads the
 * row.
 */
#include "ui/parts/families/ItemRules.h"

#include "battle/skills/MASkillBase.h"
#include "state/inventory/QZItem.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/LobbyRows.h"
#include "tables/rows/PartsAndConfigRows.h"
#include "tables/rows/SkillRows.h"
#include "ui/parts/Pieces.h"

namespace game::Parts {

namespace {

// Fits any row type with unlockType, unlockValue1 and unlockValue2, so the tables need no common
// base.
template <class Row>
std::optional<ToolTipWithUnlock::Unlock> UnlockRuleIn(std::int32_t itemID) {
    const Row* row = RowOf<Row>(itemID);
    if (!row) return std::nullopt;
    return ToolTipWithUnlock::Unlock{row->unlockType, row->unlockValue1, row->unlockValue2};
}

} // namespace

bool IsStackable(const THItemList* row) {
    return row && QZItem::GetStackType(row->stackQty) == QZItem::StackItemType::Stack;
}

std::string StackLimitText(const THItemList& row) {
    return StringMng::Instance().GetFormattedString("TOOLTIP_ITEM_STACK_MAX", row.stackQty);
}

const THConditionSkill* SpecialSkillOf(const THItemList& row) {
    // An id below 1 means no skill and is not looked up; callers must expect null.
    return row.conditionSkillId >= 1 ? RowOf<THConditionSkill>(row.conditionSkillId) : nullptr;
}

std::string SpecialSkillText(const THItemList& row) {
    const THConditionSkill* skill = SpecialSkillOf(row);
    if (!skill) return {};
    return MASkillBase::SkillInfo::GetSkillDescription(
        skill->desc, {skill->skillAbilityID1, skill->skillAbilityID2, skill->skillAbilityID3});
}

std::optional<ToolTipWithUnlock::Unlock> UnlockRuleOf(const BaseItemData& data) {
    if (QZItem::IsPartsItem(data.ItemType())) return UnlockRuleIn<THPartsTable>(data.ItemID());
    if (data.ItemType() == TableEnum::ItemType::User_Frame) return UnlockRuleIn<THUserFrame>(data.ItemID());
    return std::nullopt;
}

} // namespace game::Parts
