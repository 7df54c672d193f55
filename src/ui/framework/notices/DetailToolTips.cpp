#include "ui/framework/notices/DetailToolTips.h"

#include "battle/skills/MASkillBase.h"
#include "core/scene/SceneObjects.h"
#include "tables/GTableMng.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {

using engine::Ref;

CLASS_TABLE(ToolTipWithAddDescription, FIELD(addDescriptionRoot), FIELD(addDescriptionText))
CLASS_TABLE(ToolTipItem)
CLASS_TABLE(ToolTipSkill, FIELD(cooltimeRoot), FIELD(cooltimeText))

namespace {

/// For rows of skills of all kinds.
template <class Row>
std::string Describe(const Row& row, std::string_view textId) {
    return MASkillBase::SkillInfo::GetSkillDescription(textId,
                                                       {row.skillAbilityID1, row.skillAbilityID2, row.skillAbilityID3});
}

} // namespace

void ToolTipWithAddDescription::SetAddDescription(std::string_view text) {
    SundriesFunc::SetActive(addDescriptionRoot, !text.empty());
    if (addDescriptionText && !text.empty()) addDescriptionText->SetText(std::string(text));
}

Ref<ToolTipItem> ToolTipItem::OpenMine(const TargetRef& targetObject, std::string_view title, std::string_view desc,
                                       std::string_view addDesc, Pivot pivot) {
    const Ref<ToolTipItem> tooltip = CreateUIView<ToolTipItem>();
    if (!tooltip) return nullptr;
    tooltip->SetAddDescription(addDesc);
    tooltip->Open(targetObject, title, desc, pivot.value_or(GetAutoPivot(targetObject)));
    return tooltip;
}

Ref<ToolTipItem> ToolTipItem::OpenMine(const TargetRef& targetObject, const THItemList& itemData, Pivot pivot) {
    const THConditionSkill* skill = itemData.conditionSkillId > 0
                                        ? GTableMng::Instance().Key2Item<THConditionSkill>(itemData.conditionSkillId)
                                        : nullptr;
    return OpenMine(targetObject, StringMng::Get(itemData.name), StringMng::Get(itemData.desc),
                    skill ? Describe(*skill, skill->desc) : std::string(), pivot);
}

Ref<ToolTipSkill> ToolTipSkill::OpenMine(const TargetRef& targetObject, std::string_view title, std::string_view desc,
                                         std::string_view addDesc, float cooltime, Pivot pivot) {
    const Ref<ToolTipSkill> tooltip = CreateUIView<ToolTipSkill>();
    if (!tooltip) return nullptr;
    tooltip->SetAddDescription(addDesc);
    tooltip->SetCooltime(cooltime);
    tooltip->Open(targetObject, title, desc, pivot.value_or(GetAutoPivot(targetObject)));
    return tooltip;
}

Ref<ToolTipSkill> ToolTipSkill::OpenMine(const TargetRef& targetObject, const THCharSkill& charSkill,
                                         AddDescription addDescription, Pivot pivot) {
    const bool isActive = charSkill.skillType == TableEnum::SkillType::Active;
    return OpenMine(targetObject, StringMng::Get(charSkill.name), Describe(charSkill, charSkill.desc),
                    addDescription == AddDescription::Yes ? Describe(charSkill, charSkill.descSkillLevel)
                                                          : std::string(),
                    isActive ? charSkill.coolTIme : 0.0f, pivot);
}

void ToolTipSkill::SetCooltime(float cooltime) {
    if (!cooltimeText) return;
    SundriesFunc::SetActive(cooltimeRoot, cooltime != 0.0f);
    if (cooltime != 0.0f) cooltimeText->SetText(engine::ToText(cooltime) + "s");
}

} // namespace game
