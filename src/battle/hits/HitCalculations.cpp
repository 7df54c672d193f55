// A hit can kill, run a condition skill that hits in its turn, and change the body of either side before it returns. So
// each calculation has its own candidates, and asks again who is there after every call into a target.

#include "battle/abilities/AbilityValue.h"
#include "battle/abilities/MBAbilityState.h"
#include "battle/abilities/QZAbility.h"
#include "battle/actions/ActionSignal.h"
#include "battle/actions/signals/Signals.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/MABattleLog.h"
#include "battle/hits/HitShape.h"
#include "battle/skills/MAConditionSkillBase.h"
#include "battle/skills/MASkillBase.h"
#include "core/util/MathEx.h"

namespace game {

namespace {

using TableEnum::ActionCondition;
using TableEnum::SkillType;

// Serves damage and ability signals alike, as each record type brings its own hitPivotEnum. Any
// value but HitRange strikes from the origin.
template <class Common>
HitShape::Pivot PivotOf(const Common& common) {
    return common.hitPivot == Common::hitPivotEnum::HitRange ? HitShape::Pivot::Centre : HitShape::Pivot::Origin;
}

/// Null for one that has gone since the search.
IMBHitableObject* TargetOf(const engine::Ref<MBHitableObject>& candidate) {
    return IsInPlay(candidate) ? candidate->target() : nullptr;
}

/// `id` is that of an actor before the hit: a transformed one dies in another body.
bool HasFallen(const engine::Ref<MBHitableObject>& candidate, const unique::id& id) {
    // The candidate itself is asked while it is in play. Once it has left, the id leads to the
    // body that the actor has now, and an id that finds no one counts as not fallen.
    if (const IMBHitableObject* target = TargetOf(candidate)) return target->IsDie();
    const engine::Ref<QZActor> body = QZActor::Search(id);
    return body && body->IsDie();
}

// A raised condition can run a skill that removes the hitter, so its presence is tested on every
// call, also between the two calls of a critical hit.
void RaiseOn(const engine::Ref<QZActor>& hitter, ActionCondition condition) {
    if (IsInPlay(hitter)) hitter->IsConditionSkill(condition);
}

// The critical condition follows the plain one. A Tag hit raises no critical condition, and skill
// types outside these three raise nothing.
void RaiseHitConditions(const HitSource& source, bool isCritical) {
    switch (source.skillType) {
    case SkillType::Normal:
        RaiseOn(source.hitter, ActionCondition::Atk);
        if (isCritical) RaiseOn(source.hitter, ActionCondition::attackCritical);
        break;
    case SkillType::Active:
        RaiseOn(source.hitter, ActionCondition::Skill_Hit);
        if (isCritical) RaiseOn(source.hitter, ActionCondition::skillCritical);
        break;
    case SkillType::Tag:
        RaiseOn(source.hitter, ActionCondition::Tag_Skill_Hit);
        break;
    default:
        break;
    }
}

/// Hands the abilities of one firing to its targets.
class AbilityCast {
public:
    // The hitter must be in play, because the body uses it at once. Source, signal, common record,
    // shape and ignore lists are held by reference and must outlive the cast.
    AbilityCast(const HitSource& source, const ActionSignal& signal, const AbilityCommonSignal& common,
                const HitShape& shape, AbilityIgnoreLists& ignoreLists)
        : m_source(source),
          m_signal(signal),
          m_common(common),
          m_shape(shape),
          m_ignoreLists(ignoreLists),
          m_aura(signal.As<AuraAbilityRangeCircleSignal>()),
          m_castAura(signal.As<CastAuraAbilitySignal>()),
          m_takenActionName(signal.takenActionName),
          m_skillType(common.skillType) {
        // The pooled record arrives cleared, so a second clearing would be wasted.
        m_record->SetSignal(&common, ClearFirst::No);
        m_record->attacker = source.hitter->hitBase();
        // A signal without a skill type of its own takes that of the firing: None fired by an
        // Active skill looks up the Active skill at skillIndex. The two aura kinds keep None and
        // look the skill up under that.
        if (m_skillType == SkillType::None && !m_aura && !m_castAura) m_skillType = source.skillType;
        m_skill = source.hitter->skillBase()->GetSkillInfo(m_skillType, source.skillIndex);
    }

    // Must be true before CastOn is called, since CastFromSkill uses the skill without a null
    // test.
    bool HasSkill() const { return m_skill != nullptr; }

    /// Tells whether the candidate passed the tests, be there an ability for it or not.
    bool CastOn(const engine::Ref<MBHitableObject>& candidate) {
        // A candidate that passes counts as hit even if every ability below is refused, which is
        // why the result doesn't depend on the loop.
        if (!Passes(candidate)) return false;
        // A cast aura doesn't aim, so its record keeps the cleared position and direction.
        if (!m_castAura) m_shape.Aim(*candidate, PivotOf(m_common), m_record->attackPos, m_record->attackDir);
        for (const SkillAbilityIndex entry : m_common.skillAbilityIndex) {
            // The enumerator's own value is the index into the skill's ability list; CastFromSkill
            // checks it against the list's length. Entries outside both ranges are passed over, as
            // are condition entries of a cast aura.
            if (entry >= SkillAbilityIndex::SkillAbilityID1 && entry <= SkillAbilityIndex::SkillAbilityID3)
                CastFromSkill(candidate, static_cast<size_t>(entry));
            else if (entry >= SkillAbilityIndex::ConditionReferenceAbilityID1 &&
                     entry <= SkillAbilityIndex::ConditionReferenceAbilityID3 && !m_castAura)
                CastFromConditionSkills(candidate, entry);
        }
        return true;
    }

private:
    // The ignore list is asked last because the question can also enter the candidate. Asked
    // earlier, it would shut out a target that this firing then refuses for its distance or its
    // side.
    bool Passes(const engine::Ref<MBHitableObject>& candidate) const {
        const IMBHitableObject* target = TargetOf(candidate);
        if (!target || !m_shape.Reaches(*candidate)) return false;
        if (!target->CanAbilityHitable(m_record->attacker, m_common.applyTargetFilter, true)) return false;
        // An aura remembers a target only once it has given it an ability.
        using AddTarget = MBHitableObject::AddTarget;
        return !MBHitableObject::IsExistIgnoreSignalTarget(m_signal, {candidate, m_aura != nullptr}, m_ignoreLists,
                                                           m_aura ? AddTarget::No : AddTarget::Yes);
    }

    // Asked again before each ability, because the one before may have removed either side.
    bool CanGoOn(const engine::Ref<MBHitableObject>& candidate) const {
        return IsInPlay(m_source.hitter) && TargetOf(candidate);
    }

    void CastFromSkill(const engine::Ref<MBHitableObject>& candidate, size_t index) {
        if (index >= m_skill->skillAbilityList.size() || !CanGoOn(candidate)) return;
        // A copy, so the id and lifetime stay the same through the calls below.
        const MASkillBase::SkillAbilityInfo info = m_skill->skillAbilityList[index];
        // An abilityID of 0 marks an empty slot. The target then judges this one ability, where
        // Passes judged the attacker's side.
        if (info.abilityID == 0 || !candidate->target()->CanAbilityHitable(info.abilityID, *m_record)) return;
        const AbilityPtr ability = QZAbility::CreateAbility(info.abilityID, info.lifeTime, m_skillType);
        if (!ability) return;
        // Both names get the aura's mixed action.
        if (m_castAura) ability->mixedActionName = ability->reserveRemoveMixedActionName = m_castAura->auraMixedAction;
        // Entered before the hand-over, so the target is on the list by the time OnAbility sets
        // anything off. The flag is true to match the pair that Passes asks with. A missing list
        // isn't created here, and the target then goes unrecorded.
        if (const auto list = m_ignoreLists.find(m_signal.signalListArrayIndex); m_aura && list != m_ignoreLists.end())
            list->second.push_back({candidate, true});
        HandOver(candidate, ability);
    }

    // Each condition skill decides by the entry and the action's name whether it has an ability to
    // give; a null answer gives nothing.
    void CastFromConditionSkills(const engine::Ref<MBHitableObject>& candidate, SkillAbilityIndex entry) {
        if (!CanGoOn(candidate)) return;
        const auto conditionSkills = m_source.hitter->skillBase()->conditionSkillBase()->myConditionAbilityList();
        for (const std::shared_ptr<QZConditionAbility>& conditionSkill : conditionSkills) {
            // Null entries are skipped. Once the hitter or the target has gone, the remaining
            // rounds do nothing.
            if (!conditionSkill || !CanGoOn(candidate)) continue;
            if (const AbilityPtr ability = conditionSkill->OnAbility(entry, m_takenActionName))
                HandOver(candidate, ability);
        }
    }

    // The candidate must be in play with a target, as it is used here untested; both callers ask
    // CanGoOn first.
    void HandOver(const engine::Ref<MBHitableObject>& candidate, const AbilityPtr& ability) {
        std::optional<AuraData> auraData;
        // The radius is already at the hitter's scale, while the offset is handed over as the
        // signal has it.
        if (m_aura)
            auraData.emplace(MBHitableObject::ActorOf(candidate), m_shape.radius(), m_aura->offset, m_takenActionName,
                             m_signal.signalListArrayIndex);
        // The values have to be worked out before the target receives the ability, for it may
        // apply or release it at once.
        ability->CalculateHitAbility(m_source.hitter, m_common.valueProb, &m_source.hitterState, auraData);
        candidate->target()->OnAbility(ability, m_record.get());
    }

    const HitSource& m_source;
    const ActionSignal& m_signal;
    const AbilityCommonSignal& m_common;
    const HitShape& m_shape;
    AbilityIgnoreLists& m_ignoreLists;
    const AuraAbilityRangeCircleSignal* m_aura;
    const CastAuraAbilitySignal* m_castAura;
    std::string m_takenActionName;
    // Settled in the constructor; it picks the skill and is also given to the abilities made from
    // it.
    SkillType m_skillType;
    MASkillBase::SkillPtr m_skill;
    // One record serves all candidates: attacker and signal values stay, and Aim overwrites
    // position and direction for each.
    PooledRecord<AbilityHitResult> m_record;
};

} // namespace

// Rolls the attack once, then takes the candidates in order through the filters, the target's own
// calculation and its reaction. True means that at least one was hit. A signal of another kind
// returns before listResult is cleared, so the old list survives in that case alone.
bool MBHitableObject::CalculateDamage(const HitSource& source, const MBAbilityState& hitterAbilityState,
                                      const ActionSignal& signal, HitableObjects& listResult,
                                      DamageIgnoreLists& dicIgnoreBySignalArray,
                                      const DamageCommonSignal* representationDamageInfo) {
    if (!HitShape::IsDamageKind(signal)) return false;
    listResult.clear();
    const auto shared = signal.FindSharedSignalStruct<DamageCommonSignal>();
    // A record given by the caller takes precedence over the signal's own. The shared pointer
    // stays in scope because common may point into it.
    const DamageCommonSignal* common = representationDamageInfo ? representationDamageInfo : shared.get();
    if (!common || !IsInPlay(source.hitter)) return false;
    const HitShape shape(signal, source);
    const HitableObjects candidates = shape.Candidates();
    if (candidates.empty()) return false;

    // One roll serves all targets.
    const PooledRecord<HitResult> hit;
    hit->SetSignal(common, ClearFirst::No);
    hit->attacker = source.hitter->hitBase();
    // The call also fills the record's critical factor and flag, so it must come before isCritical
    // is read below.
    const float rawDamage = MathEx::Round(
        MAState::CalculateAttack(source.hitterState, hitterAbilityState, hit->criticalDamage, hit->isCritical));
    hit->skillAttackRatio = hitterAbilityState.skillAttack.ratio();
    hit->skillType = source.skillType;
    hit->skillIndex = source.skillIndex;
    // Kept apart from the record, which the targets may write to before the conditions are raised.
    const bool isCritical = hit->isCritical;
    // Fetched before the loop, since a hit may remove the hitter and still has to be logged.
    const engine::Ref<MABattleLog> log = source.hitter->battleLogBase();

    bool hasHit = false;
    for (const engine::Ref<MBHitableObject>& candidate : candidates) {
        // If the hitter goes midway, the remaining candidates are spared, but the hits already
        // made stay in listResult and in the answer.
        if (!IsInPlay(source.hitter)) break;
        IMBHitableObject* target = TargetOf(candidate);
        if (!target || !shape.Reaches(*candidate)) continue;
        if (!target->CanHitable(hit->attacker, common->applyTargetFilter, common->ignoreTargetHitableState)) continue;
        // Comes after the other tests, so a candidate refused by them is not touched by the ignore
        // list.
        if (IsExistIgnoreSignalTarget(signal, candidate, dicIgnoreBySignalArray)) continue;

        shape.Aim(*candidate, PivotOf(*common), hit->attackPos, hit->attackDir);
        // The target overwrites damage with what landed. If a raw 100 became 60 on the first
        // target, the second would otherwise start from 60.
        hit->damage = rawDamage;
        const engine::Ref<QZActor> actor = ActorOf(candidate);
        // Taken before the hit, while the body is sure to be the one that was found. A prop has no
        // actor and gets the zero id.
        const unique::id id = actor ? actor->uniqueID() : unique::id::zero;
        // The calculation itself may remove the target, hence the second look. A false answer
        // skips the reaction only: the candidate is still listed, logged and counted as hit.
        if (target->CalculateDamage(*hit) && TargetOf(candidate)) target->OnDamage(*hit);
        listResult.push_back(candidate);
        // Raised once per fallen target, inside the loop, whereas the hit conditions below come
        // once per firing: three targets hit and two killed give Die twice and Atk once.
        if (HasFallen(candidate, id)) RaiseOn(source.hitter, ActionCondition::Die);
        if (log) log->OnGiveDamage(hit.get());
        hasHit = true;
    }
    if (hasHit) RaiseHitConditions(source, isCritical);
    return hasHit;
}

// Follows the same path as the damage calculation, but an empty ability list ends it early, and
// neither hit conditions nor the log take part. listResult names those who passed the tests,
// whether or not they received an ability.
bool MBHitableObject::CalculateAbility(const HitSource& source, const ActionSignal& signal, HitableObjects& listResult,
                                       AbilityIgnoreLists& dicAbilitySignalHitedActor,
                                       const AbilityCommonSignal* representationAbilityInfo) {
    if (!HitShape::IsAbilityKind(signal)) return false;
    listResult.clear();
    const auto shared = signal.FindSharedSignalStruct<AbilityCommonSignal>();
    const AbilityCommonSignal* common = representationAbilityInfo ? representationAbilityInfo : shared.get();
    if (!common || common->skillAbilityIndex.empty() || !IsInPlay(source.hitter)) return false;
    const HitShape shape(signal, source);
    const HitableObjects candidates = shape.Candidates();
    if (candidates.empty()) return false;

    // Built after the hitter and the candidates are known to be there, because the constructor
    // uses the hitter and takes a record from the pool.
    AbilityCast cast(source, signal, *common, shape, dicAbilitySignalHitedActor);
    if (!cast.HasSkill()) return false;
    bool hasHit = false;
    for (const engine::Ref<MBHitableObject>& candidate : candidates) {
        if (!IsInPlay(source.hitter)) break;
        if (!cast.CastOn(candidate)) continue;
        listResult.push_back(candidate);
        hasHit = true;
    }
    return hasHit;
}

} // namespace game
