/// The skills of a character: those that a medal has learnt, else the first level of each. A skill without a row leaves
/// its part as it was.
#pragma once

#include "ui/parts/common/SkillIcons.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game::Parts::Characters {

/// The icon and the level of the skill of one type.
class Skill : public SetByCharacter, private SkillColors {
    LEAF_PART(Skill, SetByCharacter)

public:
    void Set(const THCharList& row, std::int32_t level);
    void Set(const THCharSkill* row);
    /// For an empty record.
    virtual void Clear();
    virtual void SetSkillIconAndText();
    void SetSkillImageUI(const std::string& path);
    void SetSkillLevelText(std::int32_t level);

    const THCharSkill* charSkillItem() const { return m_charSkillItem; }

private:
    TableEnum::SkillType skillType{};
    Ref<LoadSpriteInSpriteAtlasImage> skillImage;
    TextRef skillText;

    const THCharSkill* m_charSkillItem = nullptr;
};

class SkillWithDescription : public Skill {
    ENGINE_CLASS(SkillWithDescription, Skill)

public:
    void Clear() override;
    void SetSkillIconAndText() override;

private:
    Ref<SkillDescription> skillDescription;
};

/// The three skills side by side.
class Skills : public SetByCharacter {
    LEAF_PART(Skills, SetByCharacter)

public:
    virtual void OnSelected(ObjectRef button) {}
    void SetSkills(RecordRef data);
    void SetAllSkillIconAndText();

    /// Keys of THCharSkill by TableEnum::SkillType; 0 for none.
    const std::vector<std::int32_t>& skills() const { return m_skills; }
    const THCharSkill* GetCharSkillItem(std::int32_t index, std::int32_t level) const;
    static const THCharSkill* GetCharSkillItemByKey(std::int32_t key) { return RowOf<THCharSkill>(key); }

private:
    Ref<Skill> normalSkill;
    Ref<Skill> activeSkill;
    Ref<Skill> tagSkill;
    bool selectFirst = false; // the first tab, at the first record

    std::vector<std::int32_t> m_skills;
    const THCharList* m_charListItem = nullptr;
    bool m_selectedFirst = false;
};

class SkillsWithDescription : public Skills {
    ENGINE_CLASS(SkillsWithDescription, Skills)

public:
    /// Fills the description of that type.
    void SetSkillImageUI(TableEnum::SkillType skillType, std::int32_t level);

private:
    Ref<SkillDescription> normalDescription;
    Ref<SkillDescription> activeDescription;
    Ref<SkillDescription> tagDescription;
};

/// The place of a pressed button among its siblings tells the skill.
class SkillsWithToolTip : public Skills {
    ENGINE_CLASS(SkillsWithToolTip, Skills)

public:
    void OnSelected(ObjectRef button) override;
    void CloseToolTip();
};

} // namespace game::Parts::Characters
