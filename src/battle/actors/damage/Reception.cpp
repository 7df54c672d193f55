// Who may hit an actor, what it is able to do, the abilities that land on it, and what its mind hears.

#include "battle/abilities/AbilityTable.h"
#include "battle/abilities/MAAbilityState.h"
#include "battle/abilities/QZAbility.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/control/MAMods.h"
#include "battle/actors/control/MAMovementBase.h"
#include "battle/actors/stats/MAState.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "battle/skills/MAConditionSkillBase.h"
#include "battle/skills/MASkillBase.h"
#include "battle/stage/HeightDivision.h"
#include "core/util/MathEx.h"
#include "triggers/ai/QZAITriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"

namespace game {

namespace {

/// An attacker that is no actor passes every filter.
bool PassesFilter(const QZActor& target, const engine::Ref<MBHitableObject>& attacker, HitTargetFilter filter) {
    const QZActor::Actor actor = MBHitableObject::ActorOf(attacker);
    if (!actor) return true;
    // The target belongs to its own team, so it counts as its own ally: Enemy refuses it,
    // AllianceWithMyself accepts it, and Alliance needs the extra isItself test to leave it out.
    const bool isAlly = actor->stateBase()->team == target.stateBase()->team;
    const bool isItself = actor.Get() == &target;
    switch (filter) {
    case HitTargetFilter::Enemy:
        return !isAlly;
    case HitTargetFilter::Alliance:
        return isAlly && !isItself;
    case HitTargetFilter::AllianceWithMyself:
        return isAlly;
    case HitTargetFilter::Myself:
        return isItself;
    default:
        return true;
    }
}

/// Where an ability that makes something puts it: on free ground, if the stage has a grid.
engine::Vector3 PlaceOfAbility(const QZActor& target, const AbilityHitResult& hit) {
    const engine::GameObject& body = target.Owner();
    const engine::Vector3 position = body.Position();
    const engine::Vector3& offset = hit.additionalOffset;
    // The offset is measured along the body's own axes, z ahead, x to the right and y up. An
    // offset of (1, 0, 2) therefore lands two units in front and one to the right, whichever way
    // the body faces.
    const engine::Vector3 wanted =
        position + body.Forward() * offset.z + body.Right() * offset.x + body.Up() * offset.y;
    const engine::Ref<HeightDivision> grid = target.movementBase() ? target.movementBase()->currentHeight : nullptr;
    if (!grid) return wanted;
    const engine::Vector3 place = grid->GetPossibleDropAttribute(position, wanted);
    // The search starts from the body. If it comes back to the body's own position and the grid
    // has a non-zero attribute there, it found no way out, so it is repeated from the attacker's
    // position when there is an attacker.
    const bool isStuck = engine::Approximately(Distance(place, position), 0.0f) && grid->GetAttribute(position) != 0;
    return hit.attacker && isStuck ? grid->GetPossibleDropAttribute(hit.attacker->Owner().Position(), wanted) : place;
}

/// A script that is switched off still hears of deaths.
template <class T>
void Tell(const engine::Ref<T>& holder, TriggerEventType eventType, const TriggerArguments& arguments) {
    // The shared pointer is held during the call, so the script outlives a handler that makes its
    // holder let go of it.
    const std::shared_ptr<QZAITriggerSystem> script = holder ? holder->triggerSystem() : nullptr;
    if (script && script->isActive && (eventType == TriggerEventType::AIOnUnitDead || holder->IsEnabled()))
        script->OnEvent(eventType, arguments);
}

} // namespace

// Who may hit an actor

bool QZActor::CanHitable(const engine::Ref<MBHitableObject>& attacker, HitTargetFilter applyTargetFilter,
                         bool ignoreHitableState) const {
    // ignoreHitableState lifts only the hitable flag; the team filter and the check for death
    // still hold.
    return PassesFilter(*this, attacker, applyTargetFilter) && !IsDie() && (ignoreHitableState || hitable);
}

// Unlike CanHitable, this doesn't ask whether the target is dead. The overload that takes an
// ability's ID decides that, because some abilities may land on the dead.
bool QZActor::CanAbilityHitable(const engine::Ref<MBHitableObject>& attacker, HitTargetFilter applyTargetFilter,
                                bool compulsionHitable) const {
    return PassesFilter(*this, attacker, applyTargetFilter) && (compulsionHitable || hitable);
}

// Asks the ability's row whether it may land: first the angle for BackAttack, then death, then the
// kinds of ability that the actor admits at present. Without a row the angle is not tested, a dead
// target refuses, and a living one accepts unless abilityHitable is None.
bool QZActor::CanAbilityHitable(std::int32_t skillAbilityID, const AbilityHitResult& hitResult) const {
    const std::shared_ptr<const AbilityData> data = AbilityTable::Instance().GetData(skillAbilityID);
    if (data && data->abilityID == TableEnum::AbilityID::BackAttack) {
        // Both vectors are negated, so this is the cosine between the way the body faces and the
        // way the hit travels. A hit from straight behind gives 1 and 0 degrees, one from the
        // front gives -1 and 180 degrees, which fails for a backAngle below 180. Rounding can push
        // the product just past 1, where acos would give NaN, hence the clamp.
        const float cosine = engine::Clamp(Dot(-Owner().Forward(), -hitResult.attackDir), -1.0f, 1.0f);
        if (MathEx::Rad2Deg(std::acos(cosine)) > data->backAngle) return false;
    }
    const bool isDead = IsDie();
    // Only a row whose revive is set lets an ability reach a dead target, and it must still pass
    // the tests below.
    if (isDead && (!data || data->revive == TableEnum::Apply::None)) return false;
    if (abilityHitable == AbilityHitableState::None) return false;
    if (abilityHitable == AbilityHitableState::Both || !data) return true;

    using TableEnum::BuffType;
    const BuffType admitted = abilityHitable == AbilityHitableState::Buff ? BuffType::Buff : BuffType::Debuff;
    // An ability that is neither buff nor debuff passes on the living whichever of the two is
    // admitted. On the dead the type has to match exactly.
    return data->buffType == admitted || (!isDead && data->buffType == BuffType::None);
}

// What an actor is able to do

bool QZActor::CanMovable() const {
    return movable && !m_stateBase->canNotMove();
}

bool QZActor::CanAttack() const {
    return !m_stateBase->canNotAttack();
}

bool QZActor::CanSkill() const {
    return !IsDie() && m_stateBase->enableSkill && !m_stateBase->canNotSkill() && skillUsable;
}

bool QZActor::CanTagable() const {
    return !IsDie() && m_stateBase->enableTag && !isSummonActor && tagable;
}

bool QZActor::CanTarget() const {
    return !m_stateBase->canNotTarget();
}

// Death is asked first, so a dead actor gets its motion whatever it ignores and even while it is
// invincible.
bool QZActor::CanHitMotion(HitActionType hitActionType) const {
    if (IsDie()) return true;
    if (hitActionType == HitActionType::None || HasAny(ignoreHitActionType, hitActionType)) return false;
    return !m_stateBase->enableInvincibility && !m_stateBase->canNotHitMotion();
}

// Abilities

bool QZActor::NeedCalculateAbility(const AbilityHitResult* hitResult) const {
    // Without a hit result, or with one whose attacker is no actor, the question is put with an
    // empty attacker.
    return NeedCalculateDamage(hitResult ? hitResult->attackerActor() : nullptr);
}

// The way in for abilities that arise on this machine. During a replay they are dropped here,
// while those that come in a packet enter the next overload directly with RecvPacket::Yes.
void QZActor::OnAbility(const AbilityPtr& abilityData, const AbilityHitResult* abilityHitResult) {
    if (IsReplayPlaying()) return abilityData->Remove();
    OnAbility(abilityData, abilityHitResult, RecvPacket::No);
}

void QZActor::OnAbility(const AbilityPtr& abilityData, const AbilityHitResult* abilityHitResult,
                        RecvPacket recvPacket) {
    // Either this machine calculates the ability or it was told of it by a packet. In any other
    // case the ability is given back with Remove, as it is without a hit result.
    const bool isCalculated = NeedCalculateAbility(abilityHitResult);
    if (!isCalculated && recvPacket == RecvPacket::No) return abilityData->Remove();
    // The new seed goes into the packet below, and the receiver sets it before it enters this same
    // method. Both sides then draw their State numbers from the same start while the ability is
    // added, so the reset has to come before the packet and before AddAbilityData.
    if (isCalculated) ResetRandomSeed(PseudoRandomType::State);
    if (!abilityHitResult) return abilityData->Remove();
    if (isCalculated)
        SendPacket("OnAbility", Refresh::Yes,
                   {abilityData->skillAbilityID(), abilityData->holdingTime.value(),
                    GetRandomSeed(PseudoRandomType::State), *abilityHitResult, abilityData->timeTick});

    abilityData->additionalOffset = PlaceOfAbility(*this, *abilityHitResult);
    // An ability that is refused is cleared, and one that is taken may replace this body.
    const TableEnum::AbilityID abilityID = abilityData->abilityID();
    const TableEnum::BuffType buffType = abilityData->buffType();
    // self tells whether this very body is still in play after the ability was added; id finds
    // whichever body bears the ID by then.
    const Actor self = this;
    const unique::id id = uniqueID();
    const std::int32_t group = triggerUnitGroupID;
    const std::int32_t team = m_stateBase->team;
    const bool isAdded = m_stateBase->abilityStateBase->AddAbilityData(abilityData);
    // The action is queued only if the ability was taken and this body wasn't replaced by it. A
    // running move is reset first, and returnStandAction is set only along with a queued action.
    if (isAdded && !abilityHitResult->maintenanceAction.empty() && IsInPlay(self)) {
        if (IsState(ActionState::Move)) m_movementBase->ResetMove();
        SetActionQueue(abilityHitResult->maintenanceAction, SameAction::Restart);
        abilityData->returnStandAction = true;
    }

    // From here on only the copies taken above are used, since these events go out for a refused
    // ability too.
    QZTriggerSystem::OnEvent(TriggerEventType::OnAddAbility, {group, abilityID});
    QZTriggerSystem::OnEvent(TriggerEventType::OnAddAbilityByBuffType, {group, buffType});
    for (const engine::Ref<BattleDeckTF>& deck : {battleDeckTF(), engine::Ref<BattleDeckTF>(asyncTF())}) {
        // The body is looked up anew before each event, because a handler of the one before may
        // have replaced or removed it.
        if (const Actor body = PresentBody(id); deck && body)
            deck->OnEvent(TriggerEventType::UserOnAbility, {body, team, abilityID});
        if (const Actor body = PresentBody(id); deck && body)
            deck->OnEvent(TriggerEventType::UserOnAbilityByBuffType, {body, team, buffType});
    }
}

// Rebuilds an ability from the values of a packet. A time that isn't finite, an attacker the peer
// may not hit for, or an ability that can't be created ends it before anything on the actor
// changes.
void QZActor::OnAbility(std::int32_t skillAbilityID, float time, std::int32_t seed,
                        const AbilityHitResult& abilityHitResult, std::int32_t tick) {
    const Actor attacker = abilityHitResult.attackerActor();
    if (!std::isfinite(time) || !MayPeerHitFor(attacker)) return;
    const AbilityPtr ability = QZAbility::CreateAbility(skillAbilityID, time, TableEnum::SkillType::Normal);
    if (!ability) return;
    // The values are worked out again from the attacker's status on this machine; without an
    // attacker there is no status to use.
    ability->CalculateHitAbility(attacker, abilityHitResult.valueProb,
                                 attacker ? &attacker->stateBase()->status : nullptr);
    // A tick of 0 or -5 becomes 1.
    ability->timeTick = std::max(tick, 1); // counted down before it is looked at
    // Must precede OnAbility, which doesn't reset the seed itself unless this machine calculates
    // the ability.
    SetRandomSeed(PseudoRandomType::State, seed);
    OnAbility(ability, &abilityHitResult, RecvPacket::Yes);
}

bool QZActor::IsConditionSkill(TableEnum::ActionCondition key) {
    return m_skillBase && m_skillBase->conditionSkillBase()->IsConditionSkill(key);
}

// Needs an actor with a skill base, as m_skillBase isn't tested here.
void QZActor::AddConditionAbility(const std::shared_ptr<QZConditionAbility>& conditionAbility, bool addList) {
    using Add = MAConditionSkillBase::Add;
    m_skillBase->conditionSkillBase()->AddConditionAbility(conditionAbility, addList ? Add::List : Add::Handlers);
}

// The actor's mind

void QZActor::OnAIEvent(TriggerEventType eventType, const TriggerArguments& arguments) {
    Tell(m_aiBase, eventType, arguments);
    Tell(m_modBase, eventType, arguments);
}

void QZActor::OnChangeAITarget(const Actor& changeTarget, const Actor& prevTarget) {
    if (changeTarget == prevTarget) return;
    // 0 is sent when the new target is none or is out of play.
    const std::uint16_t shortID = IsInPlay(changeTarget) ? changeTarget->shortUniqueID() : 0;
    SendCommand("ChangeTarget", {shortID});
}

void QZActor::OnChangeTarget(std::uint16_t targetUniqueID) {
    if (m_aiBase) m_aiBase->SetTargetActor(SearchByShort(targetUniqueID));
}

// Moves every mind that deals with origActor over to changeActor: those that aim at it, and those
// that remember it as the one aiming at them. Actors out of play, not in battle use or without an
// AI are passed over.
void QZActor::ApplyChangeActorToAITarget(const Actor& origActor, const Actor& changeActor) {
    for (const Actor& actor : Association<QZActor>::listObject) {
        if (!IsInPlay(actor) || actor->usingType() != UsingType::Battle || !actor->aiBase()) continue;
        MAAIController& mind = *actor->aiBase();
        if (mind.targetActor() == origActor) mind.SetTargetActor(changeActor);
        if (mind.targetedMeActor == origActor) mind.targetedMeActor = changeActor;
    }
}

} // namespace game
