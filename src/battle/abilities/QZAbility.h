/// One application of an ability to one holder: a buff, a debuff, or an effect on the account.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "battle/abilities/AbilityData.h"
#include "core/util/DeltaImp.h"
#include "engine/math/Vector3.h"
#include "engine/objects/Ref.h"

#include <memory>
#include <optional>

namespace game {

class QZAbility;
class QZActor;

using AbilityPtr = std::shared_ptr<QZAbility>;
using AbilityList = std::vector<AbilityPtr>;

/// The circle round a caster in which a holder keeps an ability.
struct AuraData {
    AuraData(engine::Ref<QZActor> holder, float auraRadius, engine::Vector3 centreOffset, std::string action,
             int auraSignalIndex)
        : actor(holder),
          radius(auraRadius),
          offset(centreOffset),
          takenActionName(std::move(action)),
          signalIndex(auraSignalIndex) {}

    AuraData Clone() const { return Clone(actor); }
    AuraData Clone(engine::Ref<QZActor> holder) const { return {holder, radius, offset, takenActionName, signalIndex}; }

    /// Whether the caster lives and still casts, and the holder stands inside.
    bool Check(QZActor& caster);
    /// Makes the caster forget the holder, so that the aura reaches it again.
    void RemoveDicAbilitySignal(QZActor& caster) const;

    engine::Ref<QZActor> actor; ///< The holder.
    float radius;
    engine::Vector3 offset;      ///< Of the centre, in the caster's own axes and before its scale.
    engine::Vector3 pos;         ///< The centre at the last check.
    std::string takenActionName; ///< The caster's mixed action that carries the aura.
    int signalIndex;
};

/// Who applied an ability, and how strong that one was then.
struct HitData {
    using AuraData = game::AuraData;

    bool CheckAura();
    void RemoveAbilitySignal();

    std::optional<AuraData> auraData;
    Held<QZActor> attacker;
    MBStateBase stateValue;
    float valueRatio = 0.0f;
};

/// Whoever is done with an instance calls Remove, which gives it back to the pool. The pool hands out none that
/// somebody still points to.
class QZAbility : public std::enable_shared_from_this<QZAbility> {
public:
    using HitData = game::HitData;

    struct Modifier {
        std::int32_t abs = 0;
        float ratio = 0.0f;
    };

    // All three take the key of a THSkillAbility, and give null when it has no definition. A `lifeTime` of
    // CommonConst::ABILITY_DEFAULT_TIME stands for the definition's time.

    /// The life time is that of the first period only.
    static AbilityPtr CreateAbility(std::int32_t skillAbilityID, float lifeTime, TableEnum::SkillType skillType);
    /// An ability that lasts while its holder plays the action.
    static AbilityPtr CreateAbility(const std::string& actionName, std::int32_t skillAbilityID, float lifeTime);
    /// A new one, not from the pool.
    static AbilityPtr CreateAbilityOutGame(std::int32_t skillAbilityID, float lifeTime);

    void Initialize(std::shared_ptr<const AbilityData> data, bool triggerApply);
    void Initialize(std::shared_ptr<const AbilityData> data, float lifeTime, std::int32_t tickCount,
                    const std::string& mixedActionToStop, bool triggerApply);
    void Clear();
    /// A copy with the time and ticks that are left, and the same hit; not bound to an action, and not weakened.
    AbilityPtr Clone() const;

    /// Called by whoever applies it. Without `attackerState`, the copy of the attacker's stats stays as it is.
    void CalculateHitAbility(engine::Ref<QZActor> attacker, float valueProb, const MBStateBase* attackerState,
                             std::optional<AuraData> auraData = {});
    /// Weakens it to that share, in its values or in its time, as its ImmuneType says.
    void AdjustAllTypeValue(float value);

    /// One frame. The end of a period is seen a frame after its time has run out; each but the last is a tick.
    bool Update();
    void TimeReset() { holdingTime.Reset(time, false); }
    void SetRemove() { isRemove = true; }
    void ResetTickApply() { isTickApply = false; }
    /// Gives it back to the pool; a second call does nothing.
    void Remove();

    bool IsAblityValueType(AbilityValueType type) const;
    /// Its ratio for one type; 0 for a type that it lacks, and for a set of several.
    float IsEquipAbilityRatioValue(AbilityValueType type) const;
    Modifier ModifierOf(AbilityValueType type) const;

    const std::shared_ptr<const AbilityData>& Data() const { return m_data; }
    std::int32_t skillAbilityID() const { return m_skillAbilityID; }
    float adjustValue() const;
    bool isAura() const { return hitData.auraData.has_value(); }

    // The definition's modifiers, times the adjust value.

    float attackRatio() const { return Scaled(m_data->attackRatio); }
    float skillAttackRatio() const { return Scaled(m_data->skillAttackRatio); }
    float defenceRatio() const { return Scaled(m_data->defenceRatio); }
    float hpRatio() const { return Scaled(m_data->hpRatio); }
    float attackSpeedRatio() const { return Scaled(m_data->attackSpeedRatio); }
    float moveSpeedRatio() const { return Scaled(m_data->moveSpeedRatio); }
    float criticalRatio() const { return Scaled(m_data->criticalRatio); }
    float maxHpRatio() const { return Scaled(m_data->maxHpRatio); }
    float attackCoolTimeRatio() const { return Scaled(m_data->attackCoolTimeRatio); }
    float skillCoolTimeRatio() const { return Scaled(m_data->skillCoolTimeRatio); }
    float skillCoolFixedTime() const { return Scaled(m_data->skillCoolFixedTime); }
    float criticalDamageRatio() const { return Scaled(m_data->criticalDamageRatio); }
    float shieldRatio() const { return Scaled(m_data->shieldRatio); }
    float damageImmuneRatio() const { return Scaled(m_data->damageImmuneRatio); }
    float absorbHPRatio() const { return Scaled(m_data->absorbHPRatio); }
    float reflectDamageRatio() const { return Scaled(m_data->reflectDamageRatio); }
    float shockDamageRatio() const { return Scaled(m_data->shockDamageRatio); }
    float allDamageRatio() const { return Scaled(m_data->allDamageRatio); }
    float burnDamageRatio() const { return Scaled(m_data->burnDamageRatio); }

    std::int32_t attackAbs() const { return Scaled(m_data->attackAbs); }
    std::int32_t skillAttackAbs() const { return Scaled(m_data->skillAttackAbs); }
    std::int32_t defenceAbs() const { return Scaled(m_data->defenceAbs); }
    std::int32_t hpAbs() const { return Scaled(m_data->hpAbs); }
    std::int32_t criticalAbs() const { return Scaled(m_data->criticalAbs); }
    std::int32_t maxHpAbs() const { return Scaled(m_data->maxHpAbs); }
    std::int32_t attackCoolTimeAbs() const { return Scaled(m_data->attackCoolTimeAbs); }
    std::int32_t skillCoolTimeAbs() const { return Scaled(m_data->skillCoolTimeAbs); }
    std::int32_t criticalDamage() const { return Scaled(m_data->criticalDamage); }
    std::int32_t barrierCount() const { return Scaled(m_data->barrierCount); }
    std::int32_t reflectDamageAbs() const { return Scaled(m_data->reflectDamageAbs); }
    std::int32_t shockDamageAbs() const { return Scaled(m_data->shockDamageAbs); }

    // These come from the ability's definition.

    TableEnum::AbilityID abilityID() const { return m_data->abilityID; }
    std::int32_t abilityGroupId() const { return m_data->groupID; }
    float extraDamageRatio() const { return m_data->extraDamageRatio; }
    std::int32_t grade() const { return m_data->grade; }
    std::int32_t abnormalStackMax() const { return m_data->abnormalStackMax; }
    std::int32_t manaburnInsertValue() const { return m_data->manaburnInsertValue; }
    std::int32_t reviveApplyCount() const { return m_data->reviveApplyCount; }
    TableEnum::AbilityType abilityType() const { return m_data->abilityType; }
    TableEnum::ImmuneType immuneType() const { return m_data->immuneType; }
    TableEnum::MotionCacel motionCancel() const { return m_data->motionCancel; }
    TableEnum::Apply hitMotionImmune() const { return m_data->hitMotionImmune; }
    TableEnum::Apply skillPossibility() const { return m_data->skillPossibility; }
    TableEnum::Apply attackPossibility() const { return m_data->attackPossibility; }
    TableEnum::Apply moveable() const { return m_data->moveable; }
    TableEnum::Apply targetOff() const { return m_data->targetOff; }
    TableEnum::Apply revive() const { return m_data->revive; }
    TableEnum::Apply isDieStateApply() const { return m_data->isDieStateApply; }
    TableEnum::Apply stack() const { return m_data->stack; }
    TableEnum::Apply barrier() const { return m_data->barrier; }
    TableEnum::Apply useValueProb() const { return m_data->useValueProb; }
    TableEnum::Apply poison() const { return m_data->poison; }
    FormulaByHealing formulaByHealing() const { return m_data->formulaByHealing; }
    TableEnum::RemoveAmount removeAmount() const { return m_data->removeAmount; }
    const AbilityData::Keys& removeAbilityID() const { return m_data->removeAbilityID; }
    const AbilityData::Keys& immuneAbilityID() const { return m_data->immuneAbilityID; }
    float immuneRatio() const { return m_data->immuneRatio; }
    TableEnum::StealAmount stealAmount() const { return m_data->stealAmount; }
    TableEnum::TargetReset targetReset() const { return m_data->targetReset; }
    const std::string& iconName() const { return m_data->iconName; }
    AbilityValueType abilityValue() const { return m_data->abilityValue; }
    TableEnum::BuffType buffType() const { return m_data->buffType; }
    bool transActorPreserveActiveCooltime() const { return m_data->transActorPreserveActiveCooltime; }
    bool transActorMaintainOrigStatus() const { return m_data->transActorMaintainOrigStatus; }
    std::int32_t summonMaintainParentType() const { return m_data->summonMaintainParentType; }

    float time = 0.0f;
    std::int32_t timeTick = 1; ///< Periods still to run.
    TableEnum::SkillType skillType = TableEnum::SkillType::Normal;
    HitData hitData;
    std::string actionName; ///< The action that it is bound to, if any.
    std::string mixedActionName;
    std::string reserveRemoveMixedActionName; ///< Stopped when it ends.
    bool returnStandAction = false;
    std::int32_t summonID = 0;
    DeltaImp holdingTime{0.0f, VariationType::Decrease, false}; ///< Of the current period.
    bool isRemove = false;
    bool isTickApply = false; ///< A period has ended, and its effect is due.
    bool isTriggerApply = false;
    engine::Vector3 additionalOffset; ///< Where a summon is placed, in the world.
    bool isNew = true;                ///< Until its icon has been shown.

private:
    static AbilityPtr Create();

    void OnRemovePool();
    float Scaled(float value) const { return value * adjustValue(); }
    std::int32_t Scaled(std::int32_t value) const;

    std::shared_ptr<const AbilityData> m_data;
    float m_adjustValue = 1.0f;
    std::int32_t m_skillAbilityID = 0;
    bool m_isInUse = false; // initialised, and not given back since
};

} // namespace game
