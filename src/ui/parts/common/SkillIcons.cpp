/*
 * Fills the icon of a skill and the texts that describe it from the skill's table row. SkillIcon
 * keeps the skill's ID, so that a press can find the row again and open the tooltip at the pressed
 * button. SkillDescription writes its texts one by one through its setters, and the overload for a
 * row first builds the description from the skill's abilities. Its scroll view goes back to the
 * top with each new base text and whenever it is enabled.
 */
#include "ui/parts/common/SkillIcons.h"

#include "battle/skills/MASkillBase.h"
#include "core/text/StringExtension.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "ui/framework/notices/DetailToolTips.h"

namespace game::Parts {

CLASS_TABLE(SkillIcon, FIELD(skillType), FIELD(image), FIELD(lvText), FIELD(skillID), FIELD(normalSkill),
            FIELD(activeSkill), FIELD(tagSkill), METHOD(OnSelected), METHOD(OnDeselected), METHOD(CloseToolTip))
CLASS_TABLE(SkillDescription, FIELD(nameText), FIELD(descriptionText), FIELD(descriptionScroll), FIELD(levelText),
            FIELD(nextNameText), FIELD(nextLevelText), FIELD(cooltimeText))

engine::Color SkillColors::Of(TableEnum::SkillType type) const {
    if (type == TableEnum::SkillType::Normal) return normalSkill;
    if (type == TableEnum::SkillType::Active) return activeSkill;
    return type == TableEnum::SkillType::Tag ? tagSkill : engine::Color::White();
}

std::string SkillIconPath(const THCharSkill& row) {
    std::string path(row.skillIcon);
    // "Normalskill/a" becomes "NormalSkill/a"; a path that is spelt like the files already passes
    // unchanged.
    StringExtension::ReplaceAll(path, "Normalskill/", "NormalSkill/");
    StringExtension::ReplaceAll(path, "Bossskill/", "BossSkill/");
    return path;
}

Ref<engine::CanvasRect> TooltipTarget(const ObjectRef& button) {
    return button ? engine::CanvasRect::Find(*button) : nullptr;
}

void SkillIcon::Set(std::int32_t id, bool showLv) {
    // Kept even when the icon ends up hidden, so OnSelected never explains the skill that was
    // shown before.
    skillID = id;
    const THCharSkill* row = GetCharSkillNewItem(id);
    const bool isShown = row && !row->skillIcon.empty();
    Show(this, isShown);
    if (!isShown) return;
    // Has to precede the level text, which takes its colour from this type.
    skillType = row->skillType;
    SetSkillImageUI(SkillIconPath(*row));
    SetSkillLevelText(showLv, row->skillLevel);
}

void SkillIcon::SetSkillImageUI(const std::string& path) {
    SetPicture(Own(this, image), path);
}

void SkillIcon::SetSkillLevelText(bool active, std::int32_t level) {
    // The search includes inactive objects because the text may be hidden, as this method itself
    // does for a level that isn't wanted. The find is kept for later calls.
    if (!lvText) lvText = Owner().GetComponentInChildren<LocalizeText>(engine::Search::WithInactive);
    if (!Show(lvText, active) || !active) return;
    lvText->SetColor(Of(skillType));
    lvText->SetText(std::to_string(level));
}

void SkillIcon::OnSelected(ObjectRef button) {
    const auto target = TooltipTarget(button);
    const THCharSkill* row = GetCharSkillNewItem(skillID);
    // A button whose skill has no row changes nothing. Without a target the method goes on, closes
    // the open tooltip and opens none.
    if (target && !row) return;
    CloseToolTip();
    if (target) ToolTipSkill::OpenMine(target, *row, ToolTipSkill::AddDescription::No);
}

void SkillIcon::CloseToolTip() {
    ToolTip::CloseToolTip();
}

void SkillDescription::Set(std::string_view nameKey, std::int32_t level, std::string_view description, float cooltime,
                           std::string_view nextNameKey, std::int32_t nextLevel) {
    SetBase(nameKey, description);
    SetLevel(level);
    SetNextName(nextNameKey);
    SetNextLevel(nextLevel);
    SetCooltime(cooltime);
}

void SkillDescription::Set(const THCharSkill& data) {
    // The three ability IDs supply the values for the description.
    const std::string description = MASkillBase::SkillInfo::GetSkillDescription(
        data.desc, {data.skillAbilityID1, data.skillAbilityID2, data.skillAbilityID3});
    // A row is described alone, so the next skill gets a dash and level 0.
    Set(data.name, data.skillLevel, description, data.coolTIme, "-", 0);
}

void SkillDescription::SetBase(std::string_view nameKey, std::string_view description) {
    SetName(nameKey);
    SetDescription(description);
    ScrollToTop();
}

bool SkillDescription::SetNextLevel(std::int32_t level) {
    if (!nextLevelText) return false;
    // This text is a plain Label, not a LocalizeText, so it is formatted here: level 5 reads "Lv.
    // 5".
    nextLevelText->SetText(engine::Format("Lv. {0}", level));
    return true;
}

void SkillDescription::ScrollToTop() {
    if (!descriptionScroll) return;
    // Stopped first, or a scroll that is still gliding would carry the text away from the top
    // again.
    descriptionScroll->StopMovement();
    descriptionScroll->SetNormalizedPosition(engine::Axis::Vertical, 1.0f);
}

} // namespace game::Parts
