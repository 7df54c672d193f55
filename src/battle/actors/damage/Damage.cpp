// An actor as the target of a damage hit. Both sides of a match count in 32-bit floats and in this order.

#include "battle/abilities/MAAbilityState.h"
#include "battle/abilities/kinds/BarrierAbility.h"
#include "battle/abilities/kinds/ShieldAbility.h"
#include "battle/abilities/kinds/ShockDamageAbility.h"
#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actions/signals/SignalHashContainer.h"
#include "battle/actions/signals/Signals.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAMovementBase.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/flow/GameTimerTF.h"
#include "battle/flow/MABattleLog.h"
#include "battle/hits/MAHitMaterial.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "battle/stage/HeightDivision.h"
#include "battle/stage/QZStage.h"
#include "core/CommonConst.h"
#include "core/prefs/GameOption.h"
#include "core/scene/SceneObjects.h"
#include "core/sound/SoundMng.h"
#include "core/util/MathEx.h"
#include "engine/base/Saturate.h"
#include "engine/base/TextCase.h"
#include "engine/objects/Layers.h"
#include "screens/battle/DamageTextHUD.h"
#include "state/quests/QuestTF.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"

namespace game {

using engine::Vector3;
using TableEnum::AbilityID;
using TableEnum::ActionCondition;

namespace {

MAAbilityState& AbilitiesOf(const QZActor& actor) {
    return *actor.stateBase()->abilityStateBase;
}

// A shield that breaks exactly leaves 0 in `shieldPoint`, as when 30 damage meets 30 points. The
// break flag tells that case from a hit that met no shield.
bool MetShield(const HitResult& hit) {
    return hit.shieldPoint != 0.0f || hit.shieldBreakActionApply;
}

bool ThrowsDown(HitActionType type) {
    return type == HitActionType::Down || type == HitActionType::DownWithIgnoreHitAction || type == HitActionType::Air;
}

// The peer's HP replaces whatever was worked out here. A shield rest below 0, such as -20 after a
// break, is stored as an empty shield.
void EndOnPeersNumbers(MBStateBase& status, const HitResult& hit, float resultHp) {
    status.hp = resultHp;
    // A heal, or a blow that came to nothing, has met no shield and says nothing of it.
    if (hit.damage > 0.0f) status.shieldPoint = std::max(hit.shieldPoint, 0.0f);
}

// The listed types share one death action. Any other type gives an empty name, which DieOf passes
// on as it is.
std::string DieActionName(HitActionType type) {
    using enum HitActionType;
    const bool isSingle =
        ThrowsDown(type) || type == None || type == Normal || type == Burn || type == NoAction || type == Ability;
    return isSingle ? "Die" : "";
}

// The sign of `number` picks the family: above 0 is damage, below 0 a heal, and 0 shows nothing.
void ShowDamageNumber(QZActor& actor, const HitResult& hit, std::int32_t number) {
    if (number == 0) return;
    DamageTextType kind = DamageTextType::Heal;
    if (number < 0 && hit.isCritical) kind |= DamageTextType::HealCritical;
    if (number > 0) {
        kind = actor.IsLocalActor() ? DamageTextType::Alliance : DamageTextType::Enemy;
        if (hit.isCritical) kind |= DamageTextType::Critical;
        if (hit.isBurn) kind |= DamageTextType::Burn;
        if (hit.isPoison) kind |= DamageTextType::Poison;
    }
    // The absolute value is taken as a double, because the lowest 32-bit integer has no positive
    // counterpart in its own type.
    DamageTextHUD::CreateDamageText(engine::ToInt32(std::abs(static_cast<double>(number))), QZActor::Actor(&actor),
                                    kind, hit.addDamage);
}

// The parent name "parent", in any case, hangs the effect on the actor itself, and another name on
// that bone. With no name, or no such bone, it stands free in the world.
void SpawnHitEffect(QZActor& actor, const HitResult& hit) {
    if (!hit.hitEffectPrefab) return;
    engine::Ref<engine::GameObject> parent;
    if (engine::EqualsIgnoreCase(hit.hitEffectParentBone, "parent"))
        parent = &actor.Owner();
    else if (!hit.hitEffectParentBone.empty() && actor.aniBase())
        parent = actor.aniBase()->GetBoneTransform(hit.hitEffectParentBone);

    // A free effect is set back from `attackPos` against the blow. With `unitSize` 0.5 and
    // direction (0, 0, 1) it stands 0.5 lower in z, before the offset is added.
    const Vector3 position = parent ? parent->Position()
                                    : hit.attackPos - hit.attackDir * actor.stateBase()->unitSize() +
                                          MathEx::AddOffsetToDirection(hit.attackDir, hit.hitEffectOffset);
    const engine::Ref<engine::GameObject> effect = SundriesFunc::Instantiate(hit.hitEffectPrefab, position, {});
    if (!effect) return;
    if (parent) {
        // The local scale is read before the effect gets its parent and written back after, so
        // that the change of parent can't alter it.
        const Vector3 scale = effect->LocalScale();
        effect->SetParent(parent);
        effect->SetLocalScale(scale);
        // Effects that are gone, or no longer hang under this actor, are dropped before the new
        // one is added. Otherwise the list would grow with the hits.
        std::erase_if(actor.listAttachedHitEffect,
                      [&actor](const auto& earlier) { return !earlier || !earlier->IsDescendantOf(actor.Owner()); });
        actor.listAttachedHitEffect.push_back(effect);
    }
    SundriesFunc::ChangeLayer(effect, actor.EffectLayerName());
}

void KnockBack(QZActor& actor, const HitResult& hit) {
    constexpr std::int32_t HeaviestMovable = 99;
    constexpr std::int32_t WithoutMass = -1;
    const std::int32_t massLevel = actor.stateBase()->massLevel;
    // A push needs both a velocity and a resistance, and a unit that can take the hit's motion.
    if (hit.velocity == Vector3{} || hit.resistance == Vector3{} || !actor.CanHitMotion(hit.hitActionType)) return;
    // Mass level 99 can still be pushed, 100 can't, and -1 marks a unit that isn't pushed at all.
    if (massLevel > HeaviestMovable || massLevel == WithoutMass) return;
    // The hit carries hundredths, so a velocity of 250 arrives as 2.5. A current stage gets the
    // push first; without one it goes straight to the movement.
    if (const engine::Ref<QZStage> stage = QZStage::currentStage())
        stage->ApplyActorVelocity(&actor, hit.velocity / 100.0f, hit.resistance / 100.0f, hit.attackDir);
    else
        actor.movementBase()->SetVelocity(hit.velocity / 100.0f, hit.resistance / 100.0f, hit.attackDir);
}

} // namespace

// Reflection, shock, HP absorption and the `hitDamage` condition all ask this first, so that
// ability effects and burns set off none of them.
bool QZActor::IsNormalHitActionType(HitActionType type) {
    return type != HitActionType::Ability && type != HitActionType::Burn;
}

std::string_view QZActor::EffectLayerName() const {
    return engine::Layers::Name(Owner().Layer()) == "Actor_Exclusive" ? "Effect_Exclusive" : "Effect";
}

// What lands

std::int32_t QZActor::ReductionDamage(float damage, float skillAttackRatio, float criticalDamage, float p) const {
    // A critical factor below 1 counts as 1, so a hit that brings 0 here isn't wiped out.
    const float criticalFactor = std::max(1.0f, criticalDamage);
    const float defence = m_stateBase->status.defence;
    const float percent = defence / (defence + static_cast<float>(GameOption::Instance().DMG_DEF_BASE_FACTOR)) * 100.0f;
    // Defence counts in whole percent. If the base factor were 750, defence 250 would give 25 %,
    // and a damage of 200 at ratio 1.5 with full share would come to 300 * 0.75 = 225.
    const float defenceRate = static_cast<float>(engine::ToInt32(percent)) / 100.0f;
    const float share = engine::Clamp01(p);
    // A hit with any share does at least 1, however strong the defence. A share of 0 may end at 0.
    const float least = share > 0.0f ? 1.0f : 0.0f;
    return MathEx::RoundToInt(
        std::max(least, (1.0f - defenceRate) * (criticalFactor * (share * skillAttackRatio * damage))));
}

/// The peer's hits are acted out here too, but what they cost shield and barrier comes with its packet.
bool QZActor::CalculateDamage(HitResult& hitResult) {
    hitResult.InitCalculateDamage();
    // Fixed damage is only rounded and passes by defence, ratio, critical and share. It alone can
    // stay below 0, which makes it a heal, since ReductionDamage gives 0 at the least.
    hitResult.damage =
        static_cast<float>(hitResult.isFixedDamage ? MathEx::RoundToInt(hitResult.damage)
                                                   : ReductionDamage(hitResult.damage, hitResult.skillAttackRatio,
                                                                     hitResult.criticalDamage, hitResult.damageProb));
    // Heals and empty hits leave before immunity, barrier, reflection and shield are asked. A
    // warded hit leaves with its damage set to 0.
    if (hitResult.damage <= 0.0f || WardOff(hitResult)) return true;

    const Actor self = this;
    // Reflection goes by what immunity has left of the damage, before the attacker's `allDamage`
    // and before the shield takes its part.
    Reflect(hitResult);
    if (!self) return true; // the attacker's death can end the battle
    const Actor attacker = hitResult.attackerActor();
    // The attacker is looked up again because the reflected damage may have ended it. Without one
    // the damage stays as it is.
    const float allDamage = attacker ? AbilitiesOf(*attacker).allDamage.ratio() : 1.0f;
    hitResult.damage *= allDamage;

    float& shieldPoint = m_stateBase->status.shieldPoint;
    if (shieldPoint <= 0.0f) {
        hitResult.addDamage = MathEx::RoundToInt(static_cast<float>(CalculateShock(hitResult)) * allDamage);
        CalculateDamageAbsorb(hitResult, hitResult.damage);
        return true;
    }
    // The record's damage stays whole: its `shieldPoint` tells how much the shield took.
    const float rest = shieldPoint - hitResult.damage;
    // The rest is signed. A shield of 80 against 50 keeps 30; a shield of 30 against 50 gives -20,
    // and those 20 go on to HP. ChangeHP and GoBackBeforeHit both read it this way.
    hitResult.shieldPoint = rest;
    if (NeedCalculateDamage(attacker)) shieldPoint = std::max(0.0f, rest);
    // While the shield holds, there is neither shock nor absorption. A rest of exactly 0 counts as
    // broken and goes on below.
    if (rest > 0.0f) return true;
    hitResult.shieldBreakActionApply = true;
    hitResult.addDamage = CalculateShock(hitResult);
    // The attacker absorbs only from the part that came through the shield, 20 in the case of 30
    // points against 50.
    CalculateDamageAbsorb(hitResult, -rest);
    return true;
}

// Returns true when nothing is left of the hit. Full immunity and a barrier leave their flag for
// PlayOutcomes; invincibility sets the damage to 0 without one.
bool QZActor::WardOff(HitResult& hitResult) const {
    const MAAbilityState& abilities = AbilitiesOf(*this);
    const float immunity = abilities.damageImmune.ratio();
    if (immunity >= 1.0f) {
        hitResult.immuneActionApply = true;
    } else if (!m_stateBase->enableInvincibility) {
        // Partial immunity takes its share off, so 0.25 turns 80 into 60. The clamp keeps a
        // negative ratio from adding damage.
        hitResult.damage -= hitResult.damage * engine::Clamp01(immunity);
        const auto barrier =
            abilities.isBarrier() ? abilities.GetUpdateAbility<BarrierAbility>(AbilityID::Barrier) : nullptr;
        // Block gets 1 only on the side that calculates the hit. The other side passes 0 here and
        // 1 later, when the packet tells of the block.
        if (!barrier || !barrier->Block(NeedCalculateDamage(hitResult.attackerActor()) ? 1 : 0)) return false;
        hitResult.barrierBlockActionApply = true;
    }
    hitResult.damage = 0.0f;
    return true;
}

// The hit itself keeps its damage; what is reflected comes off the attacker's HP in addition. A
// dead attacker, or a reflect value still at its initial state, ends it early.
void QZActor::Reflect(HitResult& hitResult) const {
    const Actor attacker = hitResult.attackerActor();
    const AbilityValue& reflect = AbilitiesOf(*this).reflectDamage;
    if (!attacker || !IsNormalHitActionType(hitResult.hitActionType) || attacker->IsDie() || reflect.IsInitValue())
        return;
    const float most = m_stateBase->status.defence * GameOption::Instance().REFLECT_DAMAGE_MAX_VALUE;
    // The cap holds for the ratio part only, and the flat part is added after it. Damage 200 at
    // ratio 0.5 with a cap of 60 and a flat 10 gives 70.
    const float amount =
        std::min(std::abs(hitResult.damage * reflect.ratio()), most) + static_cast<float>(reflect.abs());
    attacker->stateBase()->HpProcess(nullptr, -amount);
    hitResult.reflectActionApply = true;
}

std::int32_t QZActor::CalculateShock(HitResult& hitResult) const {
    if (!hitResult.attackerActor() || !IsNormalHitActionType(hitResult.hitActionType)) return 0;
    const auto ability = AbilitiesOf(*this).GetUpdateAbility<ShockDamageAbility>(AbilityID::Shock_Damage);
    if (!ability) return 0;
    // Shock passes through this actor's own defence, with neutral ratio and critical. Its full
    // share makes it at least 1.
    const std::int32_t shock = ReductionDamage(static_cast<float>(ability->shockDamage()), 1.0f, 1.0f, 1.0f);
    if (shock > 0) hitResult.shockDamageActionApply = true;
    return shock;
}

// `applyDamage` is what got past the shield. At a ratio of 0.1, 20 points give the attacker 2 HP.
// Values close to 0 are left out, so no empty heal is processed.
void QZActor::CalculateDamageAbsorb(const HitResult& hitResult, float applyDamage) {
    const Actor attacker = hitResult.attackerActor();
    if (!attacker || !IsNormalHitActionType(hitResult.hitActionType) || attacker->IsDie()) return;
    const float ratio = AbilitiesOf(*attacker).absorbHP.ratio();
    const float absorbed = std::abs(ratio * applyDamage);
    if (engine::Approximately(ratio, 0.0f) || engine::Approximately(absorbed, 0.0f)) return;
    attacker->stateBase()->HpProcess(nullptr, absorbed);
}

// Taking the hit

void QZActor::OnDamage(HitResult& hitResult) {
    // A hit raised here is dropped while a replay plays. The overload that takes its numbers from
    // a packet has no such check.
    if (!IsReplayPlaying()) OnDamage(hitResult, RecvPacket::No, 0.0f);
}

void QZActor::OnDamage(HitResult& hitResult, RecvPacket recvPacket, float resultHp) {
    // Position and direction are taken before the impact can turn or push the actor, because the
    // packet below must tell where it stood when it was struck.
    const Vector3 position = Owner().Position();
    const Vector3 forward = Owner().Forward();
    const bool isCalculated = NeedCalculateDamage(hitResult.attackerActor());
    // A hit that this side neither calculates nor has received changes nothing here.
    if (!isCalculated && recvPacket == RecvPacket::No) return;
    const std::int32_t number = engine::ToInt32(std::nearbyint(hitResult.damage));

    // The seed travels with the hit, so that both sides draw the same time on the ground.
    if (isCalculated) {
        ResetRandomSeed(PseudoRandomType::Hit);
        hitResult.hitRandomSeed = GetRandomSeed(PseudoRandomType::Hit);
    } else {
        SetRandomSeed(PseudoRandomType::Hit, hitResult.hitRandomSeed);
    }

    const Actor self = this;
    // The id outlasts this body. Death may change a transformed actor back, and PresentBody then
    // finds the one to go on with.
    const unique::id id = uniqueID();
    MBStateBase& status = m_stateBase->status;
    const float hpBefore = status.hp;
    ChangeHP(hitResult);
    // Only the calculating side applies the hold. The other side gets the held HP with the packet,
    // as `resultHp`.
    if (hitResult.damage > 0.0f && isCalculated) HoldHP(hpBefore);
    if (!IsInPlay(self)) return; // a script that heard of the hold has taken it away
    if (recvPacket == RecvPacket::Yes) EndOnPeersNumbers(status, hitResult, resultHp);

    PlayOutcomes(hitResult);
    ShowDamageNumber(*this, hitResult, number);
    CountHit(hitResult, number);
    if (!IsInPlay(self)) return; // a quest's script that heard of the hit may have taken the unit away
    ShowImpact(hitResult);
    // The packet leaves after the hold, so its HP is final, and before death or reaction begins
    // here.
    if (isCalculated)
        SendPacket("OnDamage", IsDie() || ThrowsDown(hitResult.hitActionType) ? Refresh::Yes : Refresh::No,
                   {position, forward, status.hp, hitResult});

    if (IsDie())
        DieOf(hitResult);
    else if (CanHitMotion(hitResult.hitActionType))
        ReactTo(hitResult);

    // A transformed actor dies in its own body.
    if (const Actor body = PresentBody(id)) body->AnnounceHit(hitResult, number);
}

void QZActor::ChangeHP(const HitResult& hitResult) {
    MBStateBase& status = m_stateBase->status;
    // A heal is negative damage, so subtracting it adds HP: -40 at 100 of 120 ends at 120.
    if (hitResult.damage < 0.0f) status.hp = engine::Clamp(status.hp - hitResult.damage, 0.0f, status.maxHp);
    if (hitResult.damage <= 0.0f || hitResult.shieldPoint > 0.0f) return;
    // After a broken shield only the overflow costs HP. A rest of -20 takes 20, a rest of 0 takes
    // nothing but `addDamage`, which comes on top in either case.
    const float through = MetShield(hitResult) ? std::abs(hitResult.shieldPoint) : hitResult.damage;
    status.hp = engine::Clamp(status.hp - (through + static_cast<float>(hitResult.addDamage)), 0.0f, status.maxHp);
    // Reached only when the blow got past the shield, so a heal or a hit that the shield took
    // doesn't set off the condition.
    if (IsNormalHitActionType(hitResult.hitActionType)) IsConditionSkill(ActionCondition::hitDamage);
}

// Works once and then clears itself. It may lift HP from 0 again, so it has to run before anything
// asks IsDie.
void QZActor::HoldHP(float hpBefore) {
    if (holdingType == HoldingHPRecoveryType::None) return;
    MBStateBase& status = m_stateBase->status;
    // Written as a negation so that a ratio that isn't a number, as from 0 / 0, leaves the hold
    // untouched.
    if (!(status.hp / status.maxHp <= holdingHPRatio)) return;
    // With ratio 0.3 and 1000 max HP, a blow that leaves 120 ends at 300.
    if (holdingType == HoldingHPRecoveryType::Holding) status.hp = status.maxHp * holdingHPRatio;
    if (holdingType == HoldingHPRecoveryType::SkipLastDamage) status.hp = hpBefore;
    // Cleared before the event goes out, so that a script answering it can set a new hold without
    // losing it here.
    holdingType = HoldingHPRecoveryType::None;
    holdingHPRatio = 0.0f;
    if (holdingEventID != -1) OnAIEvent(TriggerEventType::OnRecvEvent, {holdingEventID});
}

// Goes by the flags in the record alone, so a received hit shows the same outcomes as a calculated
// one.
void QZActor::PlayOutcomes(const HitResult& hitResult) {
    const MAAbilityState& abilities = AbilitiesOf(*this);
    if (hitResult.immuneActionApply) SetMixedActionQueue(CommonConst::ACTION_IMMUNE_SUCCESS, SameAction::Restart);
    if (hitResult.barrierBlockActionApply)
        if (const auto barrier = abilities.GetUpdateAbility<BarrierAbility>(AbilityID::Barrier))
            barrier->OnDamageRoutine();
    // The reflection is shown on the attacker, who suffers it, and not on this actor.
    if (const Actor attacker = hitResult.attackerActor(); attacker && hitResult.reflectActionApply)
        attacker->SetMixedActionQueue(CommonConst::ACTION_BUFF_REFLECT_SUCCESS, SameAction::Restart);
    if (hitResult.shieldBreakActionApply) {
        SetMixedActionQueue(CommonConst::ACTION_SHIELD_BREAK, SameAction::Ignore);
        if (const auto shield = abilities.GetUpdateAbility<ShieldAbility>(AbilityID::Shield)) shield->Uninitialize();
    }
    if (hitResult.shockDamageActionApply)
        SetMixedActionQueue(CommonConst::ACTION_BUFF_SHOCK_SUCCESS, SameAction::Restart);
}

void QZActor::CountHit(const HitResult& hitResult, std::int32_t number) {
    const Actor attacker = hitResult.attackerActor();
    const bool isByEnemy = attacker && attacker->stateBase()->team != m_stateBase->team;
    // Heals don't count, but a warded blow does, with 0. Hits on local actors are left out of both
    // the battle's sum and the quests.
    if (number >= 0 && !IsLocalActor()) {
        if (battleRuleTF()) battleRuleTF()->damages.Add(number);
        if (questTF()) questTF()->CheckAndAddQuests_CountDamage({.damage = number}, 1);
    }
    // Only a hit from another team renews the time. One without an attacker, or from the actor's
    // own team, leaves it alone.
    if (const engine::Ref<GameTimerTF> timer = GameTimerTF::Instance(); timer && isByEnemy)
        lastHitTime = timer->GetTime(TimerType::Stage);
}

void QZActor::ShowImpact(const HitResult& hitResult) {
    if (m_hitMatBase) m_hitMatBase->OnHit(IsLocalActor(), hitResult.isCritical, hitResult.damageProb);
    // Turned against the direction of the blow, the actor faces where it came from.
    if (hitResult.lookHitDirection && CanHitMotion(hitResult.hitActionType))
        m_movementBase->LookDir(OnGround(-hitResult.attackDir), Immediate::Yes);
    SpawnHitEffect(*this, hitResult);
    // The replacement sound is played only if the hit brings a sound of its own; a silent hit
    // stays silent.
    if (hitResult.hitSoundClip && currentReplaceHitSound)
        m_actionBase->PlaySoundInternal(*currentReplaceHitSound, SpawnOptions::NotHeld, {});
    else if (hitResult.hitSoundClip)
        SoundMng::Instance().PlaySound(hitResult.hitSoundClip, hitResult.hitSoundVolume, hitResult.hitSoundPitch);
    KnockBack(*this, hitResult);
    if (const Actor attacker = hitResult.attackerActor(); attacker && hitResult.stiffDelta > 0.0f)
        attacker->AddHitStiff(1.0f, hitResult.stiffDelta);
}

// The side that decides on this unit's death orders it. The other waits for that order, unless the
// unit's owner is disconnected and none would come; then it lets the unit die at once.
void QZActor::DieOf(const HitResult& hitResult) {
    const std::string actionName = DieActionName(hitResult.hitActionType);
    if (NeedCalculateDie()) return CmdDie(actionName);
    if (!IsOwnerDisconnected()) return;
    SetActionQueue(actionName, SameAction::Restart);
    OnDie({.unconditional = true});
}

void QZActor::ReactTo(const HitResult& hitResult) {
    const HitActionType type = hitResult.hitActionType;
    // Burns, ability effects and the other types without a motion leave the current action
    // running.
    if (type != HitActionType::Normal && !ThrowsDown(type)) return;
    const char* actionName = "Hit_Down";
    if (type == HitActionType::Normal) {
        actionName = "Hit01";
        IsConditionSkill(ActionCondition::Hit);
    } else if (type == HitActionType::Air) {
        actionName = "Hit_Air";
        // In the air `damageProb` serves as the time, and 0 is replaced by 0.01.
        hitDownDelta.Reset(hitResult.damageProb == 0.0f ? 0.01f : hitResult.damageProb, false);
    } else {
        // The draw gives 0.6 to 1.8, inside the clamp. It uses the seed set in OnDamage, so an
        // extra draw from the Hit sequence on one side alone would make the two sides differ.
        hitDownDelta.Reset(engine::Clamp(RandomRange(PseudoRandomType::Hit, 0.5f, 1.5f) * 1.2f, 0.01f, 2.0f), false);
        IsConditionSkill(ActionCondition::Down);
    }
    // The state is asked before the new action is queued, while the skill or the movement that the
    // hit cuts short can still be seen.
    if (ThrowsDown(type) && IsState(ActionState::Skill)) IsConditionSkill(ActionCondition::cancleActiveSkill);
    if (IsState(ActionState::Move)) m_movementBase->ResetMove();
    SetActionQueue(actionName, SameAction::Restart);
}

void QZActor::AnnounceHit(const HitResult& hitResult, std::int32_t number) {
    if (number > 0 && hitResult.isCritical) SetMixedActionQueue("Buff_Strike_Cri", SameAction::Restart);

    // Any script may take the actor away.
    const Actor self = this;
    // Group and team are copied before the first event, so that the later ones need not read them
    // from an actor that a script has changed.
    const std::int32_t group = triggerUnitGroupID;
    const std::int32_t team = m_stateBase->team;
    TellStageAndQuests(TriggerEventType::OnHitUnit, {group});
    if (IsInPlay(self)) OnAIEvent(TriggerEventType::AIOnHitUnit, {hitResult.hitActionType});
    if (IsInPlay(self))
        OnAIEvent(TriggerEventType::AIOnHitUnitBySkillType, {hitResult.skillType, hitResult.skillIndex});
    if (IsInPlay(self) && battleDeckTF()) battleDeckTF()->OnEvent(TriggerEventType::UserOnDamage, {self, team});
    if (IsInPlay(self) && asyncTF()) asyncTF()->OnEvent(TriggerEventType::UserOnDamage, {self, team});
    if (m_battleLogBase) m_battleLogBase->OnRecvDamage(number, hitResult.addDamage);
}

// The peer's hit

bool QZActor::MayPeerHitFor(const Actor& attacker) const {
    // In a live PvP match, a packet that names a local unit as the attacker is refused. Outside
    // PvP, in a replay or without an attacker it passes.
    return !IsRule(BattleRuleType::PvP) || IsReplayLoaded() || !attacker || !attacker->IsLocalActor();
}

namespace {

bool IsDrivenHereInLiveMatch(const QZActor& unit) {
    return unit.IsRule(BattleRuleType::PvP) && !unit.IsReplayLoaded() && unit.IsLocalActor();
}

/// A live peer sees this side's unit a few steps behind at most, and on open ground: it can't put it anywhere else.
Vector3 PlaceThatThePeerMayGive(const QZActor& unit, const Vector3& wanted) {
    constexpr float FarthestCorrection = 6.0f;
    const Vector3 present = unit.Owner().Position();
    const MAMovementBase& movement = *unit.movementBase();
    const auto isOpen = [&](const Vector3& place) {
        return !movement.currentHeight || movement.currentHeight->GetAttribute(place) == 0;
    };
    // The height stays as it is here, but counts in the distance. From (0, 1, 0), a wanted (4, 3,
    // 3) is 5.4 away and becomes (4, 1, 3). Without a height grid every place counts as open.
    if (Distance(wanted, present) <= FarthestCorrection && isOpen(wanted)) return {wanted.x, present.y, wanted.z};
    // Push after push would carry it off the stage.
    return isOpen(present) ? present : movement.lastValidateValidAttributeBlock;
}

/// Sets HP and shield to what they were before the hit, so that taking it ends where the peer has them.
void GoBackBeforeHit(MBStateBase& status, const HitResult& hit, float resultHp) {
    // Undoes what ChangeHP is about to do. Shield 30, damage 50, `addDamage` 5 and a result of 75
    // HP go back to 20 + 75 + 5 = 100 HP and -20 + 50 = 30 shield.
    const auto addDamage = static_cast<float>(hit.addDamage);
    if (hit.damage <= 0.0f) {
        status.hp = hit.damage + resultHp;
    } else if (MetShield(hit)) {
        status.hp = hit.shieldPoint <= 0.0f ? std::abs(hit.shieldPoint) + resultHp + addDamage : resultHp;
        status.shieldPoint = hit.shieldPoint + hit.damage;
    } else {
        status.hp = hit.damage + resultHp + addDamage;
    }
    // The clamp can cut off part of the sum, and then the hit would end below the peer's HP.
    // EndOnPeersNumbers sets that right after ChangeHP.
    status.hp = engine::Clamp(status.hp, 0.0f, status.maxHp);
    status.shieldPoint = engine::Clamp(status.shieldPoint, 0.0f, status.maxShieldPoint);
}

/// Abilities take effect on a unit in any state, and so do some blows. What a record tells has happened as it says.
bool CanComeTooLate(const QZActor& unit, const HitResult& hit) {
    if (hit.hitActionType == HitActionType::Ability || unit.IsReplayLoaded()) return false;
    const auto signal = SignalHashContainer<DamageCommonSignal>::Search(hit.signalHashCode);
    // A hit whose signal can't be found counts as one that may come too late.
    return !signal || !signal->ignoreTargetHitableState;
}

} // namespace

// Takes a hit that the peer has calculated. Place and direction are set first, even for a fallen
// unit; then HP and shield go back to before the blow, and the common path takes it again.
void QZActor::OnDamage(Vector3 curPos, Vector3 dir, float resultHp, const HitResult& hitResult) {
    // These travel as whole floats. Whatever walks the grid towards a unit that stood at 1e30 would never arrive.
    constexpr float BeyondAnyStage = 1000.0f;
    // Written as a negation so that a length that isn't a number is refused too.
    if (!(Length(curPos) < BeyondAnyStage && Length(dir) < BeyondAnyStage)) return;
    // The vector only serves to check three separate floats in one call.
    if (!IsFinite(Vector3{resultHp, hitResult.damage, hitResult.damageProb})) return;
    if (!MayPeerHitFor(hitResult.attackerActor())) return;
    const bool isOwn = IsDrivenHereInLiveMatch(*this);
    SetInterpolationPos(isOwn ? PlaceThatThePeerMayGive(*this, curPos) : curPos, Interpolation::No);
    // Tilted, a unit's own motions would carry it through the ground.
    if (const Vector3 level = Normalize(Vector3{dir.x, 0.0f, dir.z}); level != Vector3{}) Owner().SetForward(level);
    // What was on its way when the unit fell would kill it again, or heal the dead.
    if (currentUsingType != UsingType::Battle || IsDie()) return;

    HitResult taken = hitResult;
    // An ability's effect names no signal that would bring its type along.
    if (taken.isFixedDamage) taken.hitActionType = HitActionType::Ability;
    if (isOwn)
        taken.attackDir = Normalize(Vector3{taken.attackDir.x, 0.0f, taken.attackDir.z}); // or a push could lift it
    // CalculateDamage passed 0 to the barrier on this side, so the blocked hit is counted here.
    if (taken.barrierBlockActionApply)
        if (const auto barrier = AbilitiesOf(*this).GetUpdateAbility<BarrierAbility>(AbilityID::Barrier))
            barrier->Block(1);

    MBStateBase& status = m_stateBase->status;
    resultHp = engine::Clamp(resultHp, 0.0f, status.maxHp);
    // A deadly result skips this branch, so a unit that is dead for the peer dies here even while
    // untouchable.
    if (resultHp > 0.0f && !hitable && CanComeTooLate(*this, taken)) {
        // The unit has become untouchable meanwhile. It goes on with what it does, but the peer has counted the blow.
        EndOnPeersNumbers(status, taken, resultHp);
        return PlayOutcomes(taken);
    }
    GoBackBeforeHit(status, taken, resultHp);
    OnDamage(taken, RecvPacket::Yes, resultHp);
}

// The numbers above the actor

std::int32_t QZActor::IncreaseDamageTextActiveCount(DamageTextType type) {
    const bool isHeal = HasAny(type, DamageTextType::Heal | DamageTextType::HealCritical);
    // Returns the count before the increase, so the first text gets 0. Heals and damage are
    // counted apart.
    return isHeal ? activeHealDamageTextCount++ : activeDamageTextCount++;
}

std::int32_t QZActor::CurrentDamageTextActiveCount(DamageTextType type) const {
    const bool isHeal = HasAny(type, DamageTextType::Heal | DamageTextType::HealCritical);
    return isHeal ? activeHealDamageTextCount : activeDamageTextCount;
}

} // namespace game
