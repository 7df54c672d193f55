#include "ui/parts/families/SkillParts.h"

#include "core/util/SafeGet.h"
#include "ui/components/tabs/TabView.h"
#include "ui/framework/notices/DetailToolTips.h"
#include "ui/parts/families/CharacterParts.h"

namespace game::Parts::Characters {

CLASS_TABLE(Skill, FIELD(skillType), FIELD(normalSkill), FIELD(activeSkill), FIELD(tagSkill), FIELD(skillImage),
            FIELD(skillText))
CLASS_TABLE(SkillWithDescription, FIELD(skillDescription))
CLASS_TABLE(Skills, FIELD(normalSkill), FIELD(activeSkill), FIELD(tagSkill), FIELD(selectFirst), METHOD(OnSelected))
CLASS_TABLE(SkillsWithDescription, FIELD(normalDescription), FIELD(activeDescription), FIELD(tagDescription))
CLASS_TABLE(SkillsWithToolTip, METHOD(CloseToolTip))

void Skill::Set(RecordRef data) {
    const THCharList* row = ShownRow(data);
    if (!row) return Clear();
    const QZMedalData* medal = ShownMedal(data);
    if (!medal || medal->skills.empty()) return Set(*row, 1);
    Set(RowOf<THCharSkill>(SafeGet(medal->skills, static_cast<std::int32_t>(skillType))));
}

void Skill::Set(const THCharList& row, std::int32_t level) {
    Set(MedalData::GetCharSkillItem(row.skillGroupID, static_cast<std::int32_t>(skillType), level));
}

void Skill::Set(const THCharSkill* row) {
    m_charSkillItem = row;
    SetSkillIconAndText();
}

void Skill::Clear() {
    m_charSkillItem = nullptr;
    SetPicture(skillImage, {});
    SetText(skillText, {});
}

void Skill::SetSkillIconAndText() {
    if (!m_charSkillItem) return;
    skillType = m_charSkillItem->skillType;
    SetSkillImageUI(SkillIconPath(*m_charSkillItem));
    SetSkillLevelText(m_charSkillItem->skillLevel);
}

void Skill::SetSkillImageUI(const std::string& path) {
    Enable(skillImage, true);
    SetPicture(skillImage, path);
}

void Skill::SetSkillLevelText(std::int32_t level) {
    if (!Show(skillText, true)) return;
    skillText->SetColor(Of(skillType));
    skillText->SetText(std::to_string(level));
}

void SkillWithDescription::Clear() {
    Base::Clear();
    if (skillDescription) skillDescription->SetNone();
}

void SkillWithDescription::SetSkillIconAndText() {
    Base::SetSkillIconAndText();
    if (skillDescription && charSkillItem()) skillDescription->Set(*charSkillItem());
}

void Skills::Set(RecordRef data) {
    m_charListItem = ShownRow(data);
    SetSkills(data);
    SetAllSkillIconAndText();
    if (!selectFirst || m_selectedFirst) return;
    m_selectedFirst = true;
    if (const auto tabs = GetComponent<TabViewByContents>()) tabs->SetSelected(0);
}

void Skills::SetSkills(RecordRef data) {
    const QZMedalData* medal = ShownMedal(data);
    m_skills = medal ? medal->skills : std::vector<std::int32_t>();
    if (!m_skills.empty()) return;
    for (std::int32_t index = 0; index <= static_cast<std::int32_t>(TableEnum::SkillType::Passive); ++index) {
        const THCharSkill* row = GetCharSkillItem(index, 1);
        m_skills.push_back(row ? row->key : 0);
    }
}

void Skills::SetAllSkillIconAndText() {
    size_t index = 0;
    for (const Ref<Skill>& part : {normalSkill, activeSkill, tagSkill}) {
        const THCharSkill* row = GetCharSkillItemByKey(SafeGet(m_skills, index++));
        if (part && row) part->Set(row);
        if (part && !m_charListItem) part->Clear();
    }
}

const THCharSkill* Skills::GetCharSkillItem(std::int32_t index, std::int32_t level) const {
    return m_charListItem ? MedalData::GetCharSkillItem(m_charListItem->skillGroupID, index, level) : nullptr;
}

void SkillsWithDescription::SetSkillImageUI(TableEnum::SkillType skillType, std::int32_t level) {
    const auto index = static_cast<std::int32_t>(skillType);
    const auto description = SafeGet(std::array{normalDescription, activeDescription, tagDescription}, index);
    if (!description) return;
    if (const THCharSkill* row = GetCharSkillItem(index, level))
        description->Set(*row);
    else
        description->SetNone();
}

void SkillsWithToolTip::OnSelected(ObjectRef button) {
    CloseToolTip();
    const auto target = TooltipTarget(button);
    if (const THCharSkill* row = target ? GetCharSkillItemByKey(SafeGet(skills(), button->SiblingIndex())) : nullptr)
        ToolTipSkill::OpenMine(target, *row, ToolTipSkill::AddDescription::No);
}

void SkillsWithToolTip::CloseToolTip() {
    ToolTip::CloseToolTip();
}

} // namespace game::Parts::Characters
