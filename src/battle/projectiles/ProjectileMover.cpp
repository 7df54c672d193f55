/*
 * Picks targets for the movers and holds the few steps that they share at the start and end of a
 * flight. The choice is written to the projectile, not kept here, so its hits and end conditions
 * see the same target as the mover. A random choice gathers actors around the projectile, strikes
 * out the unfit through MayBePicked and draws one of the rest. A shot that was fired at a
 * condition skill's target skips the search.
 */
#include "battle/projectiles/ProjectileMover.h"

#include "battle/actions/signals/Signals.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/hits/HitShape.h"
#include "core/scene/SceneObjects.h"
#include "core/util/MathEx.h"

namespace game {

CLASS_TABLE(ProjectileMover)

void ProjectileMover::OnCreate() {
    IQZProjectile::OnCreate();
    projectile = GetComponent<QZProjectile>();
}

engine::Ref<QZActor> ProjectileMover::OwnerActor() const {
    return projectile->OwnerInPlay();
}

engine::Ref<QZActor> ProjectileMover::TargetActor() const {
    return projectile->targetActor;
}

void ProjectileMover::ChooseOwnersTarget() const {
    const engine::Ref<QZActor> owner = OwnerActor();
    if (!owner)
        projectile->targetActor = nullptr;
    else if (projectile->targetType == TableEnum::ProjectileTargetType::conditionTarget)
        projectile->targetActor = projectile->conditionSkillTarget;
    else
        projectile->targetActor = owner->aiBase() ? owner->aiBase()->targetActor() : nullptr;
}

void ProjectileMover::ChooseRandomTarget(const RandomSearch& search) const {
    if (projectile->targetType == TableEnum::ProjectileTargetType::conditionTarget) return ChooseOwnersTarget();
    const engine::Ref<QZActor> owner = OwnerActor();
    if (!owner) return;
    // Cleared before the search, so that finding nobody leaves no target instead of an old one.
    projectile->targetActor = nullptr;

    std::vector<engine::Ref<QZActor>> actors;
    if (!QZActor::Search(Owner().Position(), search.radius, actors)) return;
    std::erase_if(actors, [&](const engine::Ref<QZActor>& actor) { return !MayBePicked(*actor, search); });
    if (actors.empty()) return;
    const std::int32_t index = owner->RandomRange(PseudoRandomType::Skill, 0, static_cast<std::int32_t>(actors.size()));
    projectile->targetActor = actors[static_cast<size_t>(index)];
}

bool ProjectileMover::MayBePicked(QZActor& actor, const RandomSearch& search) const {
    const QZActor& owner = *projectile->ownerActor;
    const bool isChainLink = search.purpose == RandomSearch::For::ChainLink;
    if (isChainLink && &actor == &owner) return false;
    if (search.exceptByLastHitObject && std::ranges::count(projectile->listLastHitResult, actor.hitBase()) > 0)
        return false;
    // Height is left out, so a candidate on a ledge counts by its bearing alone. The angle is
    // taken from the owner's facing, though the bearing starts at the projectile.
    const engine::Vector3 direction = Normalize(MathEx::IgnoreYAxis(actor.Owner().Position() - Owner().Position()));
    if (!IsWithinAngle(direction, owner.Owner().Forward(), search.angle)) return false;

    const DamageCommonSignal* damage = projectile->representationDamageInfo.get();
    // Without a damage record there is no filter to test against, and nobody is picked.
    if (!damage || !actor.CanHitable(owner.hitBase(), damage->applyTargetFilter, false)) return false;
    return isChainLink ? !actor.IsState(ActionState::Die) : actor.CanTarget();
}

void ProjectileMover::ReleaseAtOnce() const {
    SundriesFunc::DestroyImmediate(&Owner());
}

void ProjectileMover::ResetPivot() const {
    // The turn that brings its up onto the world's is applied after the present rotation, so the
    // object loses its tilt but keeps its heading as far as that allows.
    Owner().SetRotation(engine::Quaternion::FromTo(Owner().Up(), engine::Vector3::Up()) * Owner().Rotation());
}

} // namespace game
