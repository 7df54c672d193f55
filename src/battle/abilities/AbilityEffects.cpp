// What an ability does to the owner of a MBAbilityState.
#include "battle/abilities/MAAbilityState.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/hits/HitResults.h"
#include "core/CommonConst.h"
#include "core/prefs/GameOption.h"
#include "engine/math/Scalar.h"

namespace game {

namespace {

TableEnum::ActionCondition ConditionOfAbility(TableEnum::AbilityID id) {
    using Condition = TableEnum::ActionCondition;
    using enum TableEnum::AbilityID;
    // clang-format off
    switch (id) {
    case Heal_TargetHP:
    case Heal_CastATK: return Condition::Heal;
    case Target_Off:   return Condition::Invisible;
    case Provoke:      return Condition::Provoke;
    case Slow:         return Condition::Slow;
    case Stun:         return Condition::Stun;
    case Freeze:       return Condition::Freeze;
    case Poison:       return Condition::Poision;
    case Shock:        return Condition::Shock;
    case Burn:         return Condition::Burn;
    default:           return Condition::None;
    }
    // clang-format on
}

/// The key that stands for all abilities of a type.
std::optional<TableEnum::RemoveAbilityID> GroupKeyOf(TableEnum::BuffType type) {
    if (type == TableEnum::BuffType::Buff) return TableEnum::RemoveAbilityID::BuffAll;
    if (type == TableEnum::BuffType::Debuff) return TableEnum::RemoveAbilityID::DebuffAll;
    return std::nullopt;
}

} // namespace

void MBAbilityState::AddValue(const AbilityPtr& ability) {
    for (const Sum sum : Sums())
        (this->*sum).IsAddAblityValue(*ability);

    if (ability->IsAblityValueType(AbilityValueType::Hp)) ApplyHpValue(*ability);
    if (ability->burnDamageRatio() > 0.0f) ApplyBurn(*ability);
    if (ability->extraDamageRatio() > 0.0f) ApplyExtraDamage(*ability);

    int removeCount = static_cast<int>(ability->removeAmount());
    for (const RemoveAbilityID key : ability->removeAbilityID())
        RemoveAbility(key, ability->grade(), removeCount);
    for (const RemoveAbilityID key : ability->immuneAbilityID())
        AddImmuneAbility(key, ability->immuneRatio(), ability->grade());

    AddValueUpdateRoutine(*ability);
    if (!ability->iconName().empty()) SetRefreshIcons(true);
}

void MBAbilityState::RemoveValue(const AbilityPtr& ability) {
    for (const Sum sum : Sums())
        (this->*sum).IsRemoveAblityValue(*ability);
    RemoveImmunities(*ability);
}

void MBAbilityState::OnCheckedCondition(AbilityID id) {
    if (IMBHitableObject* owner = hitableBase()) owner->IsConditionSkill(ConditionOfAbility(id));
}

// Hit points

void MBAbilityState::ApplyHpValue(const QZAbility& ability) {
    if (!m_stateBase) return;
    const auto shareOf = [&](float whole) {
        return std::abs(whole * ability.hpRatio() + static_cast<float>(ability.hpAbs()));
    };
    const float ownerMaxHp = m_stateBase->status.maxHp;
    const float casterAttack = ability.hitData.stateValue.attack;

    if (ability.poison() == TableEnum::Apply::Apply) {
        const float most = std::abs(casterAttack * GameOption::Instance().POISON_MAX_VALUE);
        ProcessHp(ability, {.damage = std::min(most, shareOf(ownerMaxHp)), .isPoison = true});
        return;
    }
    float heal = 0.0f;
    if (ability.formulaByHealing() == FormulaByHealing::TargetHP) heal = shareOf(ownerMaxHp);
    if (ability.formulaByHealing() == FormulaByHealing::CastATK) heal = shareOf(casterAttack);
    ProcessHp(ability, {.damage = -heal});
}

void MBAbilityState::ApplyBurn(const QZAbility& ability) {
    const HitData& hit = ability.hitData;
    ProcessHp(ability,
              {.damage = std::abs(hit.stateValue.attack * ability.burnDamageRatio() * hit.valueRatio), .isBurn = true});
}

void MBAbilityState::ApplyExtraDamage(const QZAbility& ability) {
    const HitData& hit = ability.hitData;
    if (!hit.attacker) return;
    const MAAbilityState& attackerAbilities = *hit.attacker->stateBase()->abilityStateBase;

    HpEffect effect{.isCritical = MAState::IsCritical(hit.stateValue, attackerAbilities)};
    float strength = hit.stateValue.attack;
    if (effect.isCritical) {
        effect.criticalDamage = MAState::CalculateCriticalDamage(
            hit.stateValue.rawCriticalDamage, hit.stateValue.criticalDamage, attackerAbilities.criticalDamage);
        strength *= effect.criticalDamage;
    }
    effect.damage = std::abs(strength * ability.extraDamageRatio() * hit.valueRatio);
    ProcessHp(ability, effect);
}

void MBAbilityState::ProcessHp(const QZAbility& ability, const HpEffect& effect) {
    if (!IsInPlay(m_stateBase)) return;
    const PooledRecord<HitResult> result;
    result->hitActionType = HitActionType::Ability;
    result->damageProb = ability.hitData.valueRatio;
    if (ability.hitData.attacker) result->attacker = ability.hitData.attacker->hitBase();
    result->damage = effect.damage;
    result->isFixedDamage = true;
    result->skillType = ability.skillType;
    result->isPoison = effect.isPoison;
    result->isBurn = effect.isBurn;
    result->isCritical = effect.isCritical;
    if (effect.isCritical) result->criticalDamage = effect.criticalDamage;
    m_stateBase->HpProcess(result.get(), 0.0f);
}

// Immunity

void MBAbilityState::RemoveImmunities(const QZAbility& ability) {
    for (const RemoveAbilityID key : ability.immuneAbilityID())
        RemoveImmuneAbility(key, ability.immuneRatio(), ability.grade());
}

bool MBAbilityState::IsImmuneAbility(QZAbility& ability) {
    const auto ownKey = static_cast<RemoveAbilityID>(ability.abilityID());
    const std::optional<RemoveAbilityID> groupKey = GroupKeyOf(ability.buffType());
    const bool byGroup = groupKey && HasImmuneKey(*groupKey);
    if (!byGroup && !HasImmuneKey(ownKey)) return false;

    if (IMBHitableObject* owner = hitableBase()) owner->IsConditionSkill(TableEnum::ActionCondition::Immune_Succes);
    const float own = GetImmuneRatio(ownKey, ability.grade());
    const float remaining = byGroup ? 1.0f - engine::Clamp01(own + GetImmuneRatio(*groupKey, ability.grade()))
                                    : engine::Clamp01(1.0f - own);
    if (remaining > 0.0f) {
        ability.AdjustAllTypeValue(remaining);
        return false;
    }

    if (m_actionBase) {
        const ActionStart shrug{.actionName = CommonConst::ACTION_IMMUNE_SUCCESS, .blendFrame = 3.0f};
        if (m_actionBase->ExistMixedAction(shrug.actionName)) m_actionBase->StopMixedAction(shrug.actionName);
        m_actionBase->SetMixedActionQueue(shrug);
    }
    return true;
}

// Dispel and steal

std::vector<MBAbilityState::Kind> MBAbilityState::TakeKinds(RemoveAbilityID key, int& count) const {
    std::vector<Kind> kinds;
    if (key == RemoveAbilityID::BuffAll || key == RemoveAbilityID::DebuffAll) {
        for (auto kind = m_updateAbilityList.rbegin(); kind != m_updateAbilityList.rend(); ++kind)
            if (std::ssize(kinds) < count && GroupKeyOf((*kind)->IsBuffType()) == key) kinds.push_back(*kind);
    } else if (Kind kind = FindKind(static_cast<AbilityID>(key))) {
        kinds.push_back(std::move(kind)); // one that is named is reached whatever the count
    }
    count -= static_cast<int>(kinds.size());
    return kinds;
}

void MBAbilityState::RemoveAbility(RemoveAbilityID key, std::int32_t grade, int& count) {
    for (const Kind& kind : TakeKinds(key, count))
        kind->Remove(grade);
}

void MBAbilityState::LoseAbility(const engine::Ref<QZActor>& robber, RemoveAbilityID key, std::int32_t grade,
                                 int removeAmount) {
    AbilityList loot;
    for (const Kind& kind : TakeKinds(key, removeAmount)) {
        for (const AbilityPtr& ability : m_timeAbilityList)
            if (ability->abilityID() == kind->GetAbilityID() && ability->grade() <= grade) loot.push_back(ability);
        kind->Remove(grade);
    }

    for (const AbilityPtr& ability : loot) {
        if (!IsInPlay(robber)) return;
        const AbilityPtr clone = ability->Clone();
        clone->TimeReset();
        if (ability->isAura()) clone->hitData.auraData = ability->hitData.auraData->Clone(robber);
        AbilityHitResult result;
        result.attacker = robber->hitBase();
        result.valueProb = clone->hitData.valueRatio;
        robber->OnAbility(clone, &result);
    }
}

} // namespace game
