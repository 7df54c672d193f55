#include "battle/flow/QZItemFormula.h"

#include "battle/abilities/QZAbility.h"
#include "battle/actors/QZActor.h"
#include "battle/skills/QZConditionAbility.h"
#include "core/CommonConst.h"
#include "engine/base/NumberFormat.h"
#include "tables/GTableMng.h"
#include "tables/rows/ItemRows.h"

namespace game::QZItemFormula {

std::optional<MBStateBase> CreateItemState(std::int32_t itemID, const std::vector<std::int32_t>& optionData) {
    const THItemList* item = GTableMng::Instance().Key2Item<THItemList>(itemID);
    if (!item) return std::nullopt;
    MBStateBase state;
    SetState(item->skillAbilityID1, state);
    for (const std::int32_t option : optionData)
        AddState(option, state);
    return state;
}

std::shared_ptr<QZConditionAbility> CreateItemConditionAbility(std::int32_t itemID,
                                                               const engine::Ref<QZActor>& target) {
    const THItemList* item = GTableMng::Instance().Key2Item<THItemList>(itemID);
    return item && target ? QZConditionAbility::Create(item->conditionSkillId, *target, "") : nullptr;
}

void SetState(std::int32_t skillAbilityID, MBStateBase& state) {
    state.Clear();
    AddState(skillAbilityID, state);
}

void AddState(std::int32_t skillAbilityID, MBStateBase& state) {
    const auto ability = QZAbility::CreateAbilityOutGame(skillAbilityID, CommonConst::ABILITY_DEFAULT_TIME);
    if (!ability) return;
    state.attack += ability->IsEquipAbilityRatioValue(AbilityValueType::Attack);
    state.defence += ability->IsEquipAbilityRatioValue(AbilityValueType::Defence);
    state.hp += ability->IsEquipAbilityRatioValue(AbilityValueType::Hp);
    state.critical += ability->IsEquipAbilityRatioValue(AbilityValueType::Critical);
    state.skillCoolTime += ability->IsEquipAbilityRatioValue(AbilityValueType::SkillCoolTime);
    state.maxHp += ability->IsEquipAbilityRatioValue(AbilityValueType::MaxHp);
    state.criticalDamage += ability->IsEquipAbilityRatioValue(AbilityValueType::CriticalDamage);
}

void CreateItemStateUI(std::int32_t skillAbilityID1, const std::vector<std::int32_t>& optionData,
                       MBStateBase& basicStateBase, MBStateBase& optionStateBase) {
    basicStateBase.Clear();
    optionStateBase.Clear();
    if (skillAbilityID1 > 0) AddState(skillAbilityID1, basicStateBase);
    for (const std::int32_t option : optionData)
        AddState(option, optionStateBase);
}

std::optional<float> GetShownRatio(const MBStateBase& state, AbilityValueType type) {
    switch (type) {
    case AbilityValueType::Attack:
        return state.attack;
    case AbilityValueType::Critical:
        return state.critical;
    case AbilityValueType::MaxHp:
        return state.maxHp;
    case AbilityValueType::Defence:
        return state.defence;
    case AbilityValueType::SkillCoolTime:
        return state.skillCoolTime;
    case AbilityValueType::CriticalDamage:
        return state.criticalDamage;
    default:
        return std::nullopt;
    }
}

std::string ItemStatePercentString(std::int32_t skillAbilityID, const std::vector<std::int32_t>& optionData,
                                   AbilityValueType type) {
    MBStateBase basic;
    MBStateBase options;
    CreateItemStateUI(skillAbilityID, optionData, basic, options);
    const std::optional<float> ratio = GetShownRatio(basic, type);
    return ratio ? engine::Format("{0:0}%", *ratio * 100.0f) : std::string();
}

} // namespace game::QZItemFormula
