/*
 * Fires projectiles from pools, runs their action signals and ends them when their conditions
 * hold. CreateProjectile places the object, copies the owner's stats and readies the mover; the
 * first frame then hooks the projectile to its action player and lists it among those that fly.
 * From there the signals drive it: they set its state, deal hits, fire children through
 * CreateProjectile again and shake or blur the picture. A hit may lead to another action through
 * the mover, and OnLateFrame may ask for one through the parent conditions. Objects are reused, so
 * much of the code clears or restores what an earlier shot left.
 */
#include "battle/projectiles/QZProjectile.h"

#include "battle/abilities/MBAbilityState.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actions/signals/Signals.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/hits/HitShape.h"
#include "camera/cutscenes/QZCutscene.h"
#include "core/scene/SceneObjects.h"
#include "core/util/MathEx.h"
#include "engine/objects/Clock.h"

namespace game {

CLASS_TABLE(IQZProjectile)
CLASS_TABLE(QZProjectile, FIELD(scriptBase))

namespace {

/// What a signal can set in a mover.
bool IsParameter(const engine::ValueType* type) {
    // Fields of other types, such as references to objects, are skipped, so the pooled object
    // keeps its own.
    return type == engine::TypeOf<std::int32_t>() || type == engine::TypeOf<float>() || type == engine::TypeOf<bool>();
}

/// Signals that share a pool may set different parameters, so each firing starts from those of the pool's template.
void RestoreParameters(IQZProjectile& mover, const engine::GameObject& pooledTemplate) {
    const engine::Ref<IQZProjectile> authored = pooledTemplate.GetComponent<QZProjectile>()->scriptBase;
    // With no mover named in the template, or one of another class, the fields don't correspond
    // and nothing is copied.
    if (!authored || &authored->GetClass() != &mover.GetClass()) return;
    for (const engine::Member* field : mover.GetClass().Fields()) {
        // Only fields declared by IQZProjectile or a class below it are restored; those of the
        // component bases stay as they are.
        if (IsParameter(field->type) && mover.GetClass().DeclaringClass(*field)->Is(IQZProjectile::Class()))
            field->type->Copy(field->In(&mover), field->In(authored.Get()));
    }
}

// `IsDie` also holds for a unit that is tagged out. Its HP tells the two apart.

bool HasFallen(const engine::Ref<QZActor>& actor) {
    return IsInPlay(actor) && actor->IsDie() && actor->stateBase()->status.hp <= 0.0f &&
           actor->usingType() == UsingType::Battle;
}

// With 0 HP and UsingType::Battle a dead unit has fallen; with 120 HP and UsingType::None it is
// tagged out. Other mixtures, such as 0 HP and None, count as neither, so a unit halfway through a
// change sets off no condition.
bool IsTaggedOut(const engine::Ref<QZActor>& actor) {
    return IsInPlay(actor) && actor->IsDie() && actor->stateBase()->status.hp > 0.0f &&
           actor->usingType() == UsingType::None;
}

} // namespace

// Firing

engine::Ref<QZProjectile> QZProjectile::CreateProjectile(const ProjectileFiring& firing) {
    const ProjectileSignal& signal = firing.signal;
    const engine::Ref<QZActor> owner = firing.ownerActor;
    // A shot outlives an owner that has gone to its pool, and still bursts into its children. They hit nobody.
    if (!signal.preCreateObject || !owner) return nullptr;
    const engine::Ref<engine::GameObject> object = SundriesFunc::Instantiate(signal.preCreateObject);
    const engine::Ref<QZProjectile> projectile = object ? object->GetComponent<QZProjectile>() : nullptr;
    if (!projectile) return nullptr;

    const float scaleFactor = owner->stateBase()->scaleFactor;
    projectile->Place(firing, scaleFactor);
    // Null unless the signal overrides the damage; the projectile's hit signals then go by their
    // own records.
    projectile->Initialize(owner, firing.ownerState, firing.ownerAbilityState,
                           signal.overrideDamageInfo ? firing.damageSignal : nullptr);
    projectile->SetAbility(firing.skillType, firing.skillIndex);
    projectile->parentCondition = signal.parentCondition;
    projectile->parentConditionDoAction = signal.parentConditionDoAction;
    projectile->parentIsProjectilePrevTarget = firing.parentIsProjectilePrevTarget;
    projectile->conditionSkillTarget = firing.setConditionSkillTarget;
    projectile->takenActionName = firing.takenActionName;
    projectile->targetType = signal.TargetType;
    // Comes after the fields above, and before the first frame, in which a mover reads its
    // parameters and chooses its target.
    projectile->PrepareMover(firing, scaleFactor);

    SundriesFunc::ChangeLayer(object, owner->EffectLayerName());
    // The same action isn't ignored here: a reused object may still stand in the action that it is
    // to start with, and has to play it from the beginning.
    if (projectile->m_actionBase && !signal.defaultAction.empty())
        projectile->SetActionQueue(signal.defaultAction, 0, QZActor::DefaultBlendFrames, 0.0f, false);
    // The mark that OwnerChangeAction compares with later.
    projectile->ownerLastAction = owner->GetCurrentAction();
    projectile->parentProjectile = firing.parentProjectile;
    return projectile;
}

void QZProjectile::Place(const ProjectileFiring& firing, float scaleFactor) {
    const engine::Vector3 direction = firing.baseTrans.Rotation() * firing.signal.direction;
    // A zero direction gives no facing, so the world's forward stands in for it.
    Owner().SetForward(direction == engine::Vector3{} ? engine::Vector3::Forward() : direction);
    // The offset grows with the owner: 2 ahead at a scale of 1.5 starts 3 ahead. Setting
    // prevPosition too keeps the jump from where the object last lay from counting as movement in
    // OnLateFrame.
    prevPosition = MathEx::AddOffsetToTransform(firing.baseTrans, firing.signal.offset * scaleFactor);
    Owner().SetPosition(prevPosition);
    // A rope spans the gap between two objects, so scaling its object would distort it. It gets
    // the factor through projectileScale instead.
    const bool isRope = Owner().FindInterface<ILineRopeComponenet>() != nullptr;
    Owner().SetLocalScale(isRope ? engine::Vector3::One() : origScale * scaleFactor);
}

void QZProjectile::PrepareMover(const ProjectileFiring& firing, float scaleFactor) {
    const engine::ClassTable* kind =
        engine::Classes::Find(SundriesFunc::GetSignalTextAssetString(firing.signal.scriptName));
    // A name that is no mover's leaves the projectile with the mover that it already has, if any,
    // and with that one's parameters untouched.
    if (!kind || !kind->Is(IQZProjectile::Class())) return;
    // The mover must already sit on the object; none is added here.
    if (!scriptBase) scriptBase = static_cast<IQZProjectile*>(Owner().FindComponent(*kind));
    if (auto* rope = Owner().FindInterface<ILineRopeComponenet>()) {
        rope->sourceTrans = &firing.baseTrans;
        rope->projectileScale = scaleFactor;
    }
    if (!scriptBase) return;
    // First the template's values, then the signal's. The other way round would wipe out what the
    // signal sets, and without the first step a value from an earlier firing would stay wherever
    // this signal sets none.
    RestoreParameters(*scriptBase, *firing.signal.preCreateObject);
    firing.signal.ApplyScriptValues(*scriptBase);
}

void QZProjectile::Initialize(const engine::Ref<QZActor>& owner, const MBStateBase& ownerState,
                              const MBAbilityState& ownerAbilityState,
                              std::shared_ptr<DamageCommonSignal> damageSignal) {
    // Two references to one actor: ownerActor stays when the owner goes to its pool, so children
    // can still be fired, while m_ownerInPlay then reads as absent, so hits have no hitter.
    ownerActor = m_ownerInPlay = owner;
    // Copies, so that what happens to the owner's stats during the flight doesn't change this
    // shot.
    ownerState.Clone(m_ownerState);
    ownerAbilityState.CloneSums(owner.Get(), *m_ownerAbilityState);
    representationDamageInfo = std::move(damageSignal);
}

void QZProjectile::SetAbility(TableEnum::SkillType skillType, std::int32_t skillIndex) {
    m_skillType = skillType;
    m_skillIndex = skillIndex;
}

// All that fly

void QZProjectile::ApplyChangeActorToTarget(const engine::Ref<QZActor>& origActor,
                                            const engine::Ref<QZActor>& changeActor) {
    for (const engine::Ref<QZProjectile>& projectile : s_created) {
        if (!IsInPlay(projectile)) continue;
        // Both owner references move together, as hits go by one and children are fired with the
        // other.
        if (projectile->OwnerInPlay() == origActor) projectile->ownerActor = projectile->m_ownerInPlay = changeActor;
        if (projectile->targetActor == origActor) projectile->targetActor = changeActor;
    }
}

void QZProjectile::Flush(bool destroyObject) {
    // The list is emptied before anything is destroyed, so OnDestroy erases from the new list and
    // can't disturb the loop over this one.
    const std::vector<engine::Ref<QZProjectile>> projectiles = std::exchange(s_created, {});
    if (!destroyObject) return;
    for (const engine::Ref<QZProjectile>& projectile : projectiles)
        if (IsInPlay(projectile)) SundriesFunc::Destroy(&projectile->Owner());
}

// Life

void QZProjectile::OnCreate() {
    ComponentEx::OnCreate();
    state = ProjectileState::None;
    ownerActor = m_ownerInPlay = nullptr;
    targetActor = parentIsProjectilePrevTarget = nullptr;
    m_actionBase = GetComponent<MBActionBase>();
    if (!m_ownerAbilityState)
        m_ownerAbilityState = Owner().GetComponentInChildren<MBAbilityState>(engine::Search::WithInactive);
    // Taken once per object. A reused one still bears the scale of its last shot: 2 at a factor of
    // 1.5 has become 3, and reading that again would make the next shot 4.5.
    if (origScale == engine::Vector3{}) origScale = Owner().LocalScale();
    ForgetHits(); // its last use may have ended in the middle of an action
}

void QZProjectile::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    // The receivers stay on the action player when the object is reused. The flag keeps a second
    // first frame from adding them again, which would handle each signal twice.
    if (m_actionBase && !std::exchange(insertActionEventReceiver, true)) {
        m_actionBase->InsertSignalReceiver(MBActionBase::OnSignalFunc::To<&QZProjectile::OnSignal>(this),
                                           MBActionBase::Insert::Append);
        m_actionBase->InsertOutRangeSignalReceiver(
            MBActionBase::OnOutRangeSignalFunc::To<&QZProjectile::OnOutRangeSignal>(this));
        m_actionBase->InsertOnChangeActionReceiver(
            MBActionBase::OnChangeActionFunc::To<&QZProjectile::OnChangeAction>(this));
    }
    // Until it has moved, GetAttackDir falls back on the facing instead of the last shot's
    // direction.
    lastForward = {};
    // It joins here and not when created, so Flush and ApplyChangeActorToTarget don't reach a
    // projectile before its first frame.
    s_created.push_back(this);
}

void QZProjectile::OnDestroy() {
    std::erase(s_created, engine::Ref<QZProjectile>(this));
    ComponentEx::OnDestroy();
}

void QZProjectile::OnLateFrame() {
    const engine::Vector3 position = Owner().Position();
    // A frame without movement keeps the last direction, so a shot that has stopped still pushes
    // the way it came. A move of (3, 4, 0) gives (1, 0, 0).
    if (const engine::Vector3 moved = position - prevPosition; LengthSquared(moved) > 0.0f) {
        lastForward = Normalize(MathEx::IgnoreYAxis(moved));
        prevPosition = position;
    }
    // Conditions count only while the action has set this state, so an action can shield its
    // opening or its end from them.
    if (!IsState(ProjectileState::UpdateParentConditionLogic) || parentConditionDoAction.empty()) return;
    // One entry that holds is enough. The request repeats each frame while it holds, and
    // RequestAction drops it once the action is playing.
    if (std::ranges::any_of(parentCondition, [this](ParentCondition conditions) { return Holds(conditions); }))
        RequestAction(parentConditionDoAction);
}

bool QZProjectile::Holds(ParentCondition conditions) const {
    // An entry may combine several flags, and any one of them that is asked for and true makes it
    // hold.
    const auto asks = [conditions](ParentCondition one) { return HasAny(conditions, one); };
    const engine::Ref<QZActor> owner = OwnerInPlay();
    // A dead owner's change of action or loss of skills doesn't count; that case is left to
    // OwnerDie and OwnerTag. TargetDie, by contrast, takes IsDie alone, so a target that is tagged
    // out meets it as well.
    const bool ownerLives = owner && !owner->IsDie();
    using enum ParentCondition;
    return (asks(OwnerDie) && HasFallen(owner)) || (asks(OwnerTag) && IsTaggedOut(owner)) ||
           (asks(OwnerChangeAction) && ownerLives && owner->GetCurrentAction() != ownerLastAction) ||
           (asks(OwnerNotSkillAvailable) && ownerLives && owner->stateBase()->canNotSkill()) ||
           (asks(TargetDie) && targetActor && targetActor->IsDie()) || (asks(TargetInvalid) && !targetActor) ||
           (asks(PrevProjectileTargetDie) && HasFallen(parentIsProjectilePrevTarget)) ||
           (asks(PrevProjectileTargetTag) && IsTaggedOut(parentIsProjectilePrevTarget)) ||
           (asks(PrevProjectileTargetInvalid) && !parentIsProjectilePrevTarget) ||
           (asks(ParentProjectileInvalid) && !parentProjectile);
}

// Actions

bool QZProjectile::IsState(ProjectileState flags) const {
    return HasAny(state, flags);
}

void QZProjectile::SetActionQueue(const std::string& actionName, int loopCount, float blendFrame, float startFrame,
                                  bool ignoreSameAction) {
    if (ignoreSameAction && GetCurrentAction() == actionName) return;
    m_actionBase->SetActionQueue(actionName, loopCount, blendFrame, startFrame);
}

void QZProjectile::RequestAction(const std::string& actionName) {
    SetActionQueue(actionName, 0, QZActor::DefaultBlendFrames, 0.0f, true);
}

const std::string& QZProjectile::GetCurrentAction() const {
    return m_actionBase->GetCurrentAction();
}

void QZProjectile::OnChangeAction(bool isMixedAction, int changeActionIndex, int prevActionIndex) {
    // A new main action may hit the same objects again. A mixed action leaves the lists alone, and
    // so does the first action, which has none before it.
    if (!isMixedAction && prevActionIndex != -1) ForgetHits();
}

void QZProjectile::ForgetHits() {
    // Only the inner lists are emptied; the entry of each signal stays for the next use.
    for (auto& [signalIndex, touched] : dicHitSignalHitedActor)
        touched.clear();
    for (auto& [signalIndex, touched] : dicAbilitySignalHitedActor)
        touched.clear();
}

// Signals

void QZProjectile::OnSignal(ActionSignal& signal, double signalStartTime, double signalEndTime, int signalArrayIndex,
                            bool firstEnterSignal) {
    // The new state replaces the old one, so a flag that the signal doesn't name is switched off.
    if (const auto* record = signal.As<ProjectileStateSignal>())
        state = AllOf(Counted(record->state, record->stateCount));
    // One signal may carry several records, so these are separate tests. Hits come before the
    // child, which therefore inherits what this very signal has struck.
    if (HitShape::IsDamageKind(signal)) HitWithDamage(signal);
    if (HitShape::IsAbilityKind(signal)) HitWithAbility(signal);
    if (const auto* record = signal.As<ProjectileSignal>()) FireChild(signal, *record);

    const auto* quake = signal.As<CameraEffect_QuakeSignal>();
    const auto* blur = signal.As<CameraEffect_MotionBlurSignal>();
    // The picture changes start once per signal, and not at all while a cutscene hides the
    // projectile.
    if (!firstEnterSignal || (!quake && !blur) || QZCutscene::Hides(Owner())) return;
    // Counted from now, so an effect that is entered late still ends with its signal: with an end
    // at 10.0 and the clock at 9.4 it gets 0.6 seconds.
    const auto secondsLeft = static_cast<float>(signalEndTime - engine::Clock::Now());
    if (quake) m_pictureChanges.Quake(*quake, secondsLeft, m_actionBase);
    if (blur) m_pictureChanges.MotionBlur(*blur, secondsLeft, m_actionBase);
}

engine::Vector3 QZProjectile::GetAttackDir() const {
    return LengthSquared(lastForward) > 0.0f ? lastForward : Normalize(MathEx::IgnoreYAxis(Owner().Forward()));
}

void QZProjectile::ClearLastHitResult() {
    listLastHitResult.clear();
    listLastAbilityResult.clear();
}

HitSource QZProjectile::Source() const {
    // Without a mover, or with one that doesn't ask for it, the hit carries no direction of its
    // own.
    const bool pushesAhead = scriptBase && scriptBase->useAttackDirectionByForward();
    return {.hitter = OwnerInPlay(),
            .skillType = m_skillType,
            .skillIndex = m_skillIndex,
            .hitterState = m_ownerState,
            .transOffset = Owner(),
            .targetActor = targetActor,
            .attackDir = pushesAhead ? std::optional(GetAttackDir()) : std::nullopt};
}

void QZProjectile::HitWithDamage(const ActionSignal& signal) {
    const Held<QZProjectile> self = this;
    const bool hasHit = MBHitableObject::CalculateDamage(Source(), *m_ownerAbilityState, signal, listLastHitResult,
                                                         dicHitSignalHitedActor, representationDamageInfo.get());
    // What the hit set off may have ended all projectiles.
    if (!hasHit || !self || !scriptBase) return;
    // The mover gets the list itself, not a copy. What it adds there is passed on to children that
    // are fired later.
    if (const std::string next = scriptBase->CheckNextAction(listLastHitResult); !next.empty()) RequestAction(next);
}

void QZProjectile::HitWithAbility(ActionSignal& signal) {
    // An ability counts under the owner's action in which the shot was fired, and not under the
    // projectile's own. Children receive the same name.
    if (!takenActionName.empty()) signal.takenActionName = takenActionName;
    MBHitableObject::CalculateAbility(Source(), signal, listLastAbilityResult, dicAbilitySignalHitedActor);
}

void QZProjectile::FireChild(const ActionSignal& signal, const ProjectileSignal& record) {
    // The child is fired with ownerActor, because CreateProjectile refuses an absent owner and
    // this one remains even in its pool.
    const engine::Ref<QZProjectile> child =
        CreateProjectile({.ownerActor = ownerActor,
                          .ownerState = m_ownerState,
                          .ownerAbilityState = *m_ownerAbilityState,
                          .baseTrans = Owner(),
                          .signal = record,
                          .damageSignal = signal.FindSharedSignalStruct<DamageCommonSignal>(),
                          .skillType = m_skillType,
                          .skillIndex = m_skillIndex,
                          .parentIsProjectilePrevTarget = targetActor,
                          .setConditionSkillTarget = conditionSkillTarget,
                          .parentProjectile = this,
                          .takenActionName = takenActionName});
    if (!child) return;
    child->m_ownerInPlay = m_ownerInPlay; // the owner's object may be another actor by now
    // The child's mover can now skip those just hit, and a chain finds the place where its next
    // link begins. It is set in time, since movers read it in their first frame.
    child->listLastHitResult = listLastHitResult;
}

void QZProjectile::OnOutRangeSignal(ActionSignal& signal, int signalArrayIndex) {
    if (signal.As<CameraEffect_QuakeSignal>()) m_pictureChanges.EndQuake();
    if (signal.As<CameraEffect_MotionBlurSignal>()) m_pictureChanges.EndMotionBlur();
}

} // namespace game
