#include "battle/flow/QZItemFormula.h"

#include "battle/abilities/AbilityTable.h"
#include "engine/base/NumberFormat.h"

namespace game::QZItemFormula {

void AddState(std::int32_t skillAbilityID, MBStateBase& state) {
    // TODO: ask an instance of the ability, also for hp and skillCoolTime.
    const auto ability = AbilityTable::Instance().GetData(skillAbilityID);
    if (!ability) return;
    state.attack += ability->attackRatio;
    state.defence += ability->defenceRatio;
    state.critical += ability->criticalRatio;
    state.maxHp += ability->maxHpRatio;
    state.criticalDamage += ability->criticalDamageRatio;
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
