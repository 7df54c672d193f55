#include "screens/medal/upgrade/SkillTree.h"

#include "battle/skills/MASkillBase.h"
#include "ui/framework/notices/DetailToolTips.h"

namespace game {

using engine::Ref;

CLASS_TABLE(SkillTreeItem, FIELD(lockIcon), FIELD(checkIcon), FIELD(beforeIcon), FIELD(lineImage),
            METHOD(ShowSkillTooltipDesc), METHOD(CloseSkillTooltipDesc))
CLASS_TABLE(SkillTreeItemPrefabParts)
CLASS_TABLE(SkillTreeViewControl, FIELD(skillTreeMaxSkillLevel), NEEDED_FIELD(normalSkillTree),
            NEEDED_FIELD(activeSkillTree), NEEDED_FIELD(tagSkillTree))

namespace {

constexpr std::size_t LevelsInTree = 5;
/// The types from Normal to Aura, and None, whose entry stays 0.
constexpr std::size_t SkillTypeCount = 9;

} // namespace

// A cell

void SkillTreeItem::Set(const THCharSkill* skillItem, std::int32_t maxLevel, std::int32_t currentLevel, Extras extras) {
    Set(skillItem);
    Set(maxLevel, currentLevel, extras);
}

void SkillTreeItem::Set(std::int32_t maxLevel, std::int32_t currentLevel, Extras extras) {
    if (!charSkillItem()) return;
    const std::int32_t level = charSkillItem()->skillLevel;
    const bool hasExtras = extras == Extras::Shown;
    Parts::Show(checkIcon, hasExtras && level == currentLevel);
    Parts::Show(beforeIcon, hasExtras && level < currentLevel);
    Parts::Show(lockIcon, hasExtras && level > currentLevel);
    Parts::Show(lineImage, hasExtras && level != maxLevel);
}

void SkillTreeItem::ShowSkillTooltipDesc(Ref<engine::CanvasRect> anchor) {
    if (charSkillItem()) ToolTipSkill::OpenMine(anchor, *charSkillItem(), ToolTipSkill::AddDescription::Yes);
}

void SkillTreeItem::CloseSkillTooltipDesc() {
    ToolTip::CloseToolTip();
}

// The tree

SkillTreeViewControl::Cells SkillTreeViewControl::CellsOf(const engine::GameObject& column) {
    Cells cells;
    for (std::size_t place = 0; place < std::min(column.ChildCount(), LevelsInTree); ++place)
        if (const auto holder = column.Child(place)->GetComponent<SkillTreeItemPrefabParts>())
            cells.push_back(holder->PartsComponent());
    return cells;
}

std::int32_t SkillTreeViewControl::GetMaxLevel(SkillType skillType, const std::vector<const THCharSkill*>& rows) {
    std::int32_t maxLevel = 1;
    for (const THCharSkill* row : rows)
        if (row->skillType == skillType) maxLevel = std::max(maxLevel, row->skillLevel);
    return maxLevel;
}

void SkillTreeViewControl::Set(const MedalData& medal) {
    charListItem = medal.CharListItem();
    if (dicSkillTreeItem.empty())
        dicSkillTreeItem = {{SkillType::Normal, CellsOf(*normalSkillTree)},
                            {SkillType::Active, CellsOf(*activeSkillTree)},
                            {SkillType::Tag, CellsOf(*tagSkillTree)}};
    for (const auto& [type, cells] : dicSkillTreeItem)
        for (const Ref<SkillTreeItem>& cell : cells)
            Parts::Show(cell, false);

    const auto rows = GTableMng::Instance().Value2Items<THCharSkill>("skillGroupID", charListItem->skillGroupID);
    m_curSkillLevels = MASkillBase::GetSkillLevelArray(medal.Medal()->skills);
    m_maxSkillLevels.assign(SkillTypeCount, 0);
    for (std::size_t type = 0; type <= static_cast<std::size_t>(SkillType::Aura); ++type)
        m_maxSkillLevels[type] = GetMaxLevel(static_cast<SkillType>(type), rows);

    const auto entryOf = [](const Levels& levels, SkillType type) {
        return SundriesFunc::SafeGet(levels, static_cast<std::int32_t>(type));
    };
    m_isMaxLevel = std::ranges::none_of(listPossibleLevelupSkillType, [&](SkillType type) {
        const std::int32_t level = entryOf(m_curSkillLevels, type);
        return level >= 1 && level < entryOf(m_maxSkillLevels, type);
    });
    for (const THCharSkill* row : rows)
        if (const Ref<SkillTreeItem> cell = GetSkillTreeItem(row->skillType, row->skillLevel); Parts::Show(cell, true))
            cell->Set(row, entryOf(m_maxSkillLevels, row->skillType), entryOf(m_curSkillLevels, row->skillType),
                      SkillTreeItem::Extras::Shown);
}

Ref<SkillTreeItem> SkillTreeViewControl::GetSkillTreeItem(SkillType skillType, std::int32_t skillLevel) const {
    const auto column = dicSkillTreeItem.find(skillType);
    return column == dicSkillTreeItem.end() ? nullptr : SundriesFunc::SafeGet(column->second, skillLevel - 1);
}

} // namespace game
