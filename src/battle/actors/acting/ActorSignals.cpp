/*
 * Takes the signals of an actor's actions, checks their conditions and turns them into hits,
 * projectiles, abilities and changes of the body. OnSignal hands a signal that passes to Fire,
 * which finds its kind by name in a table and runs the member function named there on a
 * short-lived object holding the actor, the signal and its timing. The result tells OnSignal
 * whether the action player's own handling follows. When the range is left, Leave runs the undo of
 * the same table entry, if it has one. The stage condition is worked out in CheckInitSignal and
 * only read when the signal fires.
 */
#include "battle/actors/acting/ActorSignals.h"

#include "battle/abilities/MAAbilityState.h"
#include "battle/actions/motion/RootMotionBase.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/control/MAMovementBase.h"
#include "battle/actors/stats/MAState.h"
#include "battle/projectiles/QZProjectile.h"
#include "battle/skills/MAConditionSkillBase.h"
#include "battle/skills/MASkillBase.h"
#include "battle/stage/QZStage.h"
#include "battle/stage/QuadtreeObject.h"
#include "engine/physics/CapsuleMover.h"
#include "records/stages/StageData.h"
#include "state/stages/StageTF.h"
#include "triggers/engine/stage/QZTriggerSystem.h"

#include <unordered_map>

namespace game {

using engine::Ref;

namespace {

// Neither of these mass levels is knocked back.
constexpr std::int32_t HeaviestMass = 100;
constexpr std::int32_t IgnoredMass = -1;

} // namespace

// The actor's listeners

void QZActor::CheckPreSignal(ActionElement&, int, ActionSignal& signal, int, ActionBase*) {
    ActorSignals::AddMaterialEffects(*this, signal);
    ActorSignals::NumberMaterialEffect(signal);
}

void QZActor::CheckInitSignal(ActionElement&, int, ActionSignal& signal, int) {
    ActorSignals::AddMaterialEffects(*this, signal);
    // The answer is stored in the shared record, where CheckSignalCondition reads it at each
    // firing. One matching stage type is enough; with an empty list any_of gives false and the
    // signal is held back.
    if (const auto condition = signal.FindSharedSignalStruct<ConditionStageTypeSignal>())
        condition->isValidate = std::ranges::any_of(
            Counted(condition->activeStageType, condition->stageTypeCount),
            [](TableEnum::StageType type) { return StageData::IsValidStageType(type, StageTF::CurrentStageType()); });
}

void QZActor::OnSignal(ActionSignal& signal, double signalStartTime, double signalEndTime, int signalArrayIndex,
                       bool firstEnterSignal) {
    // A signal that fails here is dropped altogether: the player's own handling is skipped along
    // with the actor's.
    if (!CheckSignalCondition(signal)) return;
    const auto generic =
        ActorSignals::Fire(*this, signal, {signalStartTime, signalEndTime, signalArrayIndex, firstEnterSignal});
    // The player's handling comes after the actor's. It also runs for names the table doesn't
    // know, and for the later firings of a kind that acts on the first one only.
    if (generic == ActorSignals::Generic::Run && m_actionBase)
        m_actionBase->OnSignal(signal, signalStartTime, signalEndTime, signalArrayIndex, firstEnterSignal);
}

// Conditions are not checked on the way out, so an undo may run for a signal that was held back.
// An undo must therefore set a plain resting state and not count on its fire having run.
void QZActor::OnOutRangeSignal(ActionSignal& signal, int) {
    ActorSignals::Leave(*this, signal);
}

// Conditions

bool QZActor::CheckSignalCondition(const ActionSignal& signal) const {
    const auto unit = signal.FindSharedSignalStruct<ConditionUnitTypeSignal>();
    if (unit && !CheckApplySignalConditionByUnitType(unit->activeCondition)) return false;
    const auto skill = signal.FindSharedSignalStruct<ConditionCheckTypeSignal>();
    if (skill && !CheckApplySignalConditionByCheckType(skill->actionXmlName)) return false;
    const auto stage = signal.FindSharedSignalStruct<ConditionStageTypeSignal>();
    return !stage || stage->isValidate;
}

bool QZActor::CheckApplySignalConditionByUnitType(ApplySignalConditionByUnitType signalUnitType) const {
    // The type comes from the stage's entry for the actor's mob id. A local actor, a missing stage
    // or an id without an entry gives false, so the boss conditions then fail.
    const auto isEnemyOfType = [this](TableEnum::mobType type) {
        const Ref<QZStage> stage = QZStage::currentStage();
        const auto* mob = stage && !IsLocalActor() ? stage->monsterControl().GetMonsterInfo(triggerMobID) : nullptr;
        return mob && mob->mobType == type;
    };
    switch (signalUnitType) {
    case ApplySignalConditionByUnitType::Everything:
        return true;
    case ApplySignalConditionByUnitType::Alience:
        return IsLocalActor();
    case ApplySignalConditionByUnitType::Enemy:
        return !IsLocalActor();
    case ApplySignalConditionByUnitType::EnemyBoss:
        // A last boss counts as a boss here. It meets Enemy, EnemyBoss and EnemyLastBoss alike,
        // while an ordinary boss meets the first two.
        return isEnemyOfType(TableEnum::mobType::boss) || isEnemyOfType(TableEnum::mobType::lastBoss);
    case ApplySignalConditionByUnitType::EnemyLastBoss:
        return isEnemyOfType(TableEnum::mobType::lastBoss);
    }
    // A value outside the cases above holds the signal back.
    return false;
}

bool QZActor::CheckApplySignalConditionByCheckType(const std::string& xmlName) const {
    return m_skillBase->conditionSkillBase()->ContainsActionXml(xmlName);
}

// True means that the signal is to be left out. In the UI that is so for projectiles alone; in the
// lobby for whatever signal asks, while the stage reports no active camera or the actor plays
// "Invisible_Loop". In other uses, or in a lobby without a stage, nothing is left out.
bool QZActor::CheckIgnoreInvisibleSignal(std::string_view signalName) const {
    if (currentUsingType == UsingType::UI) return signalName == "Projectile";
    const Ref<QZStage> stage = QZStage::currentStage();
    if (currentUsingType != UsingType::Lobby || !stage) return false;
    return !stage->IsActiveCamera(CameraIndex::All) || ExistMixedAction("Invisible_Loop");
}

// The kinds

struct ActorSignals::Kind {
    // FirstFiring suits what is started once and then lasts, such as a timed ability, which would
    // otherwise be added again with each firing in the range.
    enum When { EachFiring, FirstFiring };

    When when;
    void (ActorSignals::*fire)();
    // Null where nothing has to be taken back; Leave then does nothing.
    void (ActorSignals::*undo)() = nullptr;
};

const ActorSignals::Kind* ActorSignals::FindKind(const ActionSignal& signal) {
    using Do = ActorSignals;
    using enum Kind::When;
    // The table is built at the first call and shared by all actors; its keys point to string
    // literals, which outlive it. A new hit or ability kind also needs its name in the signal
    // lists of Actions.cpp, or no hit list is prepared for it.
    static const std::unordered_map<std::string_view, Kind> kinds = {
        {"State", {EachFiring, &Do::State}},
        {"HitTarget", {EachFiring, &Do::HitTarget}},
        {"HitRangeCircle", {EachFiring, &Do::Hit}},
        {"HitRangeBox", {EachFiring, &Do::Hit}},
        {"HitRangeSector", {EachFiring, &Do::Hit}},
        {"AbilityTarget", {EachFiring, &Do::AbilityTarget}},
        {"AbilityRangeCircle", {EachFiring, &Do::Ability}},
        {"AbilityRangeBox", {EachFiring, &Do::Ability}},
        {"AbilityRangeSector", {EachFiring, &Do::Ability}},
        {"AuraAbilityRangeCircle", {EachFiring, &Do::Ability}},
        {"CastAuraAbility", {EachFiring, &Do::Ability}},
        {"AbilityState", {FirstFiring, &Do::AbilityState}},
        {"ConditionState", {FirstFiring, &Do::ConditionState}},
        {"Projectile", {EachFiring, &Do::Projectile}},
        {"Magnetism", {FirstFiring, &Do::Magnetism}},
        {"ChangeMaintenanceAction", {EachFiring, &Do::ChangeMaintenanceAction}},
        {"Actor_SendTriggerEvent", {EachFiring, &Do::SendTriggerEvent}},
        {"Destroy", {EachFiring, &Do::Destroy}},

        {"ApplyRootMotion", {EachFiring, &Do::ApplyRootMotion, &Do::EndRootMotion}},
        {"LockLook", {FirstFiring, &Do::LockLook, &Do::UnlockLook}},
        {"LookCamera", {EachFiring, &Do::LookCamera}},
        {"IgnoreCollision", {FirstFiring, &Do::IgnoreCollision, &Do::RestoreCollision}},
        {"MaxMass", {FirstFiring, &Do::MaxMass, &Do::RestoreMass}},
        {"IgnoreMass", {FirstFiring, &Do::IgnoreMass, &Do::RestoreMass}},
        {"ReplaceHitSound", {EachFiring, &Do::ReplaceHitSound, &Do::RestoreHitSound}},

        {"GameObject", {EachFiring, &Do::Object}},
        {"GameObjectToUI", {EachFiring, &Do::ObjectToUI}},
        {"Sound", {EachFiring, &Do::Sound}},
        {"AttributeEvent", {EachFiring, &Do::AttributeEvent}},
        {"AbilityAlarm", {EachFiring, &Do::AbilityAlarm}},

        {"Object_OutlineEffect", {EachFiring, &Do::OutlineEffect, &Do::RevertEffects}},
        {"Object_DistortEffect", {EachFiring, &Do::DistortEffect, &Do::RevertEffects}},
        {"Object_TransparentEffect", {EachFiring, &Do::TransparentEffect, &Do::RevertEffects}},
        {"Object_DiffuseEffect", {EachFiring, &Do::DiffuseEffect, &Do::RevertEffects}},
        {"FaceControl", {FirstFiring, &Do::Face, &Do::RestoreFace}},
        {"HideShadow", {FirstFiring, &Do::HideShadow, &Do::ShowShadow}},
        {"Exclusive", {EachFiring, &Do::Exclusive, &Do::EndExclusive}},
        {"ChangeLayer", {EachFiring, &Do::ChangeLayer, &Do::RestoreLayer}},

        {"CameraEffect_BlackOut", {FirstFiring, &Do::BlackOut}},
        {"CameraEffect_Quake", {FirstFiring, &Do::Quake, &Do::EndQuake}},
        {"CameraEffect_MotionBlur", {FirstFiring, &Do::MotionBlur, &Do::EndMotionBlur}},
        {"CameraEffect_Zoom", {FirstFiring, &Do::Zoom}},
        {"DeactiveCamera", {EachFiring, &Do::DeactiveCamera, &Do::ReactivateCamera}},
        {"TimeControl", {FirstFiring, &Do::TimeControl, &Do::EndTimeControl}},
    };
    const auto found = kinds.find(signal.signalName);
    // A signal without its structure is treated like an unknown one, because record() dereferences
    // the structure without a check.
    return found != kinds.end() && signal.signalStructure ? &found->second : nullptr;
}

// The object holds references to the actor, its player and the signal, so it must not outlive the
// call to Fire or Leave that made it.
ActorSignals::ActorSignals(QZActor& actor, ActionSignal& signal, const Firing& firing)
    : m_actor(actor),
      m_player(*actor.actionBase()),
      m_changes(actor.pictureChanges()),
      m_signal(signal),
      m_firing(firing) {}

ActorSignals::Generic ActorSignals::Fire(QZActor& actor, ActionSignal& signal, const Firing& firing) {
    const Kind* kind = FindKind(signal);
    if (!kind || (kind->when == Kind::FirstFiring && !firing.isFirst)) return Generic::Run;
    ActorSignals self(actor, signal, firing);
    (self.*kind->fire)();
    // This is Run unless the kind's function has set it otherwise, as Destroy does.
    return self.m_generic;
}

void ActorSignals::Leave(QZActor& actor, ActionSignal& signal) {
    const Kind* kind = FindKind(signal);
    if (!kind || !kind->undo) return;
    // The firing is empty here: both times are 0 and so is the index. An undo must not use Length,
    // RemainingTime or the signal's array index.
    ActorSignals self(actor, signal, {});
    (self.*kind->undo)();
}

float ActorSignals::RemainingTime() const {
    return static_cast<float>(m_firing.endTime - m_player.GetTime());
}

// The battle

void ActorSignals::State() {
    m_actor.TakeState(record<StateSignal>());
}

void ActorSignals::Hit() {
    Hit(nullptr);
}

void ActorSignals::HitTarget() {
    // The range kinds pass null instead, as they have no single target chosen beforehand.
    Hit(m_actor.aiBase()->targetActor());
}

void ActorSignals::Ability() {
    Ability(nullptr);
}

void ActorSignals::AbilityTarget() {
    Ability(m_actor.aiBase()->targetActor());
}

// Hits and abilities share this description. The skill is the one in use at the moment of firing,
// so a change of skill during the action shows in the hits that follow.
HitSource ActorSignals::SourceOfHit(const QZActor::Actor& target) const {
    return {.hitter = &m_actor,
            .skillType = m_actor.skillBase()->curSkillType(),
            .skillIndex = m_actor.skillBase()->curSkillIndex(),
            .hitterState = m_actor.stateBase()->status,
            .transOffset = m_actor.Owner(),
            .targetActor = target};
}

// The hit memory is that of the action being updated, passed by reference so that it can be
// filled. QZActor::ForgetHitTargets empties it when the actor leaves that action.
void ActorSignals::Hit(const QZActor::Actor& target) {
    MBHitableObject::CalculateDamage(SourceOfHit(target), *m_actor.stateBase()->abilityStateBase, m_signal,
                                     m_actor.listLastHitResult,
                                     m_actor.dicHitSignalHitedActor[m_player.currentUpdateActionIndex()]);
}

void ActorSignals::Ability(const QZActor::Actor& target) {
    MBHitableObject::CalculateAbility(SourceOfHit(target), m_signal, m_actor.listLastAbilitytResult,
                                      m_actor.dicAbilitySignalHitedActor[m_player.currentUpdateActionIndex()]);
}

/// The skill's damage counts for as long as the signal lasts.
void ActorSignals::AbilityState() {
    const MASkillBase& skills = *m_actor.skillBase();
    const auto skill = skills.GetSkillInfo(skills.curSkillType(), skills.curSkillIndex());
    if (!skill) return;
    AbilityPtr ability;
    // A condition ability that applies skill damage takes precedence over the skill's own damage,
    // which is used only with an id of 1 or more. Either one lasts as long as the signal's range:
    // from 2.0 to 5.0 makes 3.0. With neither, nothing is added.
    if (const auto& condition = skill->conditionAbility; condition && condition->skillDamageApply)
        ability = QZAbility::CreateAbility(condition->skillDamageID(), Length(), TableEnum::SkillType::Normal);
    else if (skill->skillDamageID >= 1)
        ability = QZAbility::CreateAbility(m_player.GetCurrentAction(), skill->skillDamageID, Length());
    if (ability) m_actor.stateBase()->abilityStateBase->AddAbilityData(ability);
}

void ActorSignals::ConditionState() {
    m_actor.skillBase()->conditionSkillBase()->InitializeSignalList(m_signal.takenActionName, Length(),
                                                                    record<ConditionStateSignal>().radius);
}

void ActorSignals::Projectile() {
    if (IsUnseen()) return;
    const TableEnum::ProjectileTargetType targetType = record<ProjectileSignal>().TargetType;
    // An aggro shot is a single projectile without a condition target. A condition shot makes one
    // projectile for each gathered target, and other target types shoot nothing here.
    if (targetType == TableEnum::ProjectileTargetType::aggroTarget) return Shoot(nullptr);
    if (targetType != TableEnum::ProjectileTargetType::conditionTarget) return;

    auto* targets = m_actor.skillBase()->conditionSkillBase()->GetTriggerTargetList(m_player.currentUpdateActionName());
    if (!targets) return;
    // The list is emptied before the first shot, so the next firing finds only targets gathered
    // since, and a change to the list during the loop doesn't disturb it.
    for (const Held<QZActor>& target : std::exchange(*targets, {}))
        Shoot(target);
}

void ActorSignals::Shoot(const QZActor::Actor& target) {
    const ProjectileSignal& shot = record<ProjectileSignal>();
    const Ref<QZProjectile> projectile =
        QZProjectile::CreateProjectile({.ownerActor = &m_actor,
                                        .ownerState = m_actor.stateBase()->status,
                                        .ownerAbilityState = *m_actor.stateBase()->abilityStateBase,
                                        .baseTrans = m_actor.Owner(),
                                        .signal = shot,
                                        .damageSignal = m_signal.FindSharedSignalStruct<DamageCommonSignal>(),
                                        .skillType = m_actor.skillBase()->curSkillType(),
                                        .skillIndex = m_actor.skillBase()->curSkillIndex(),
                                        .setConditionSkillTarget = target,
                                        .takenActionName = m_signal.takenActionName});
    if (!projectile) return;
    projectile->ClearLastHitResult();
    // The player keeps the projectile under the signal's index together with its maintenance
    // action, which ties it to the action that shot it. If creation fails, nothing is registered.
    m_player.AddGameObjectMaintenance(&projectile->Owner(), {.maintenanceIndex = m_firing.signalArrayIndex,
                                                             .maintenanceAction = shot.maintenanceAction});
}

void ActorSignals::Magnetism() {
    // The pull ends with the signal's range, even if its first firing comes late in it.
    m_actor.CmdMagnetism(m_actor.aiBase()->targetActor(), RemainingTime());
}

void ActorSignals::ChangeMaintenanceAction() {
    // This kind acts on each firing. Ignoring the same action keeps the later ones from starting
    // the maintenance action over and over.
    m_actor.SetActionQueue(record<ChangeMaintenanceActionSignal>().maintenanceAction, QZActor::SameAction::Ignore);
}

void ActorSignals::SendTriggerEvent() {
    QZTriggerSystem::OnEvent(TriggerEventType::OnRecvEvent, {record<Actor_SendTriggerEventSignal>().eventID});
}

/// An actor that may come back is only hidden.
void ActorSignals::Destroy() {
    // An actor with neither flag is not touched here, and the result stays Run, so the player's
    // own handling deals with it.
    if (!m_actor.dontDestroyImmediate && !m_actor.stateBase()->revivable) return;
    m_generic = Generic::Skip;
    // What is still open in the current action is flushed while the object is active, before
    // either branch switches it off.
    m_player.FlushOutRangeCurrentAction();
    if (m_actor.IsState(ActionState::Die))
        m_actor.SetActorActive(false);
    else
        m_actor.Owner().SetActive(false);
}

// The body

void ActorSignals::ApplyRootMotion() {
    m_actor.rmBase()->SetCalcAxis(RootMotionBase::IgnoreAniDistanceAxis::xz);
}

void ActorSignals::EndRootMotion() {
    m_actor.rmBase()->SetCalcAxis(RootMotionBase::IgnoreAniDistanceAxis::none);
}

// A record with enable off releases the look instead of locking it. With enable on but no target,
// the look stays as it was.
void ActorSignals::LockLook() {
    if (!record<LockLookSignal>().enable)
        UnlockLook();
    else if (const QZActor::Actor target = m_actor.aiBase()->targetActor())
        m_actor.movementBase()->LookTarget(target);
}

void ActorSignals::UnlockLook() {
    m_actor.movementBase()->ResetLook();
}

// Only the mover's radius is changed. The quadtree object keeps the real one, and RestoreCollision
// reads it from there, so no old value has to be remembered.
void ActorSignals::IgnoreCollision() {
    m_actor.ccBase()->SetRadius(0.0f);
}

void ActorSignals::RestoreCollision() {
    m_actor.ccBase()->SetRadius(m_actor.quadBase()->radius);
}

void ActorSignals::MaxMass() {
    m_actor.stateBase()->ChangeMassLevel(HeaviestMass);
}

void ActorSignals::IgnoreMass() {
    m_actor.stateBase()->ChangeMassLevel(IgnoredMass);
}

// Undoes both MaxMass and IgnoreMass. The level to go back to is the state's business; nothing is
// kept here.
void ActorSignals::RestoreMass() {
    m_actor.stateBase()->RestoreMassLevel();
}

void ActorSignals::ReplaceHitSound() {
    // A signal without a sound record stores null, which is the same as having no replacement.
    m_actor.currentReplaceHitSound = m_signal.FindSharedSignalStruct<SoundSignal>();
}

void ActorSignals::RestoreHitSound() {
    m_actor.currentReplaceHitSound = nullptr;
}

} // namespace game
