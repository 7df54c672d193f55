/// What a hit asks of its target, be that an actor or a stage prop.
#pragma once

#include "battle/actions/signals/SignalEnums.h"
#include "engine/objects/Ref.h"
#include "tables/TableEnum.h"

#include <memory>

namespace game {

class MBHitableObject;
class QZAbility;
class QZConditionAbility;
struct AbilityHitResult;
struct HitResult;

class IMBHitableObject {
public:
    /// Whether a damage hit may land. The attacker may be absent.
    virtual bool CanHitable(const engine::Ref<MBHitableObject>& attacker, HitTargetFilter applyTargetFilter,
                            bool ignoreHitableState) const = 0;
    /// Whether an ability hit may land, by the attacker's side.
    virtual bool CanAbilityHitable(const engine::Ref<MBHitableObject>& attacker, HitTargetFilter applyTargetFilter,
                                   bool compulsionHitable) const = 0;
    /// Whether that ability may land, by its kind and the hit's direction.
    virtual bool CanAbilityHitable(std::int32_t skillAbilityID, const AbilityHitResult& hitResult) const = 0;

    /// Turns the record's raw hit into the damage that lands. OnDamage follows when it answers true.
    virtual bool CalculateDamage(HitResult& hitResult) = 0;
    virtual void OnDamage(HitResult& hitResult) = 0;
    /// The target keeps the ability or releases it; without a record it releases it.
    virtual void OnAbility(const std::shared_ptr<QZAbility>& abilityData, const AbilityHitResult* abilityHitResult) = 0;

    virtual bool IsDie() const = 0;
    virtual bool IsPossibleRevive() const = 0;

    virtual void AddConditionAbility(const std::shared_ptr<QZConditionAbility>& conditionAbility, bool addList) = 0;
    /// Raises the condition: runs the condition skill that waits for it.
    virtual bool IsConditionSkill(TableEnum::ActionCondition key) = 0;

protected:
    ~IMBHitableObject() = default;
};

} // namespace game
