/// A medal's skills as three ladders, with a cell for each of their first five levels.
#pragma once

#include "ui/framework/widgets/PrefabParts.h"
#include "ui/parts/families/SkillParts.h"

namespace game {

/// One level of a skill. It explains itself while it is pressed.
class SkillTreeItem : public Parts::Characters::Skill {
    ENGINE_CLASS(SkillTreeItem, Parts::Characters::Skill)

public:
    /// The marks that tell where the medal stands, and the line to the next level.
    enum class Extras { Shown, Hidden };

    using Skill::Set;
    void Set(const THCharSkill* skillItem, std::int32_t maxLevel, std::int32_t currentLevel, Extras extras);
    void Set(std::int32_t maxLevel, std::int32_t currentLevel, Extras extras);

    void ShowSkillTooltipDesc(engine::Ref<engine::CanvasRect> anchor);
    void CloseSkillTooltipDesc();

private:
    Parts::ImageRef lockIcon;   // above the medal's level
    Parts::ImageRef checkIcon;  // at it
    Parts::ImageRef beforeIcon; // below it
    Parts::ImageRef lineImage;
};

NAMED_CLASS(SkillTreeItemPrefabParts, PrefabPartsWithType<SkillTreeItem>)

class SkillTreeViewControl : public ListItemView {
    ENGINE_CLASS(SkillTreeViewControl, ListItemView)

public:
    using SkillType = TableEnum::SkillType;
    /// By SkillType.
    using Levels = std::vector<std::int32_t>;
    static constexpr std::array listPossibleLevelupSkillType{SkillType::Normal, SkillType::Active, SkillType::Tag};

    /// At least 1.
    static std::int32_t GetMaxLevel(SkillType skillType, const std::vector<const THCharSkill*>& rows);

    void Set(const MedalData& medal);
    /// Absent for a type or a level that the tree has no place for.
    engine::Ref<SkillTreeItem> GetSkillTreeItem(SkillType skillType, std::int32_t skillLevel) const;

    const Levels& curSkillLevels() const { return m_curSkillLevels; }
    const Levels& maxSkillLevels() const { return m_maxSkillLevels; }
    /// None of the skills that the medal has can rise.
    bool isMaxLevel() const { return m_isMaxLevel; }

private:
    using Cells = std::vector<engine::Ref<SkillTreeItem>>;
    static Cells CellsOf(const engine::GameObject& column);

    std::int32_t skillTreeMaxSkillLevel = 5;
    // Their children are the places of the levels, from the first.
    engine::Ref<engine::GameObject> normalSkillTree;
    engine::Ref<engine::GameObject> activeSkillTree;
    engine::Ref<engine::GameObject> tagSkillTree;

    const THCharList* charListItem = nullptr;
    std::map<SkillType, Cells> dicSkillTreeItem;
    Levels m_curSkillLevels;
    Levels m_maxSkillLevels;
    bool m_isMaxLevel = false;
};

} // namespace game
