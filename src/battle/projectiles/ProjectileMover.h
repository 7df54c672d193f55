/// What the nine movers share: their projectile, their life time, and the ways to choose a target.
///
/// A mover's saved fields are its parameters, which a firing signal may set by name. Random choices draw from the
/// owner's seeded generator for skills, so that both sides of a match make the same.
#pragma once

#include "battle/projectiles/QZProjectile.h"
#include "core/util/DeltaImp.h"

namespace game {

class ProjectileMover : public IQZProjectile {
    ENGINE_CLASS(ProjectileMover, IQZProjectile)

protected:
    static constexpr const char* HitAction = "Hit";

    struct RandomSearch {
        /// A link of a chain skips the owner and the dying; the others skip who can't be targeted.
        enum class For { Shot, ChainLink };

        float radius; ///< around the projectile
        float angle;  ///< the most between the owner's facing and the way to a candidate
        bool exceptByLastHitObject;
        For purpose = For::Shot;
    };

    void OnCreate() override;

    /// Absent once it has gone, also to its pool; so is the next.
    engine::Ref<QZActor> OwnerActor() const;
    engine::Ref<QZActor> TargetActor() const;

    // Each writes the projectile's target. One that was fired at the target of a condition skill gets that.

    void ChooseOwnersTarget() const;
    void ChooseRandomTarget(const RandomSearch& search) const;

    bool IsMoving() const { return projectile->IsState(ProjectileState::UpdateMovementLogic); }
    /// False from the frame after the life time has run out.
    bool UpdateLifeTime() { return lifeTimeImp.Update(1.0f); }
    void EndFlight() const { projectile->RequestAction("Destroy"); }
    void ReleaseAtOnce() const;
    /// Stands the object upright, for the effect that it ends with.
    void ResetPivot() const;

    engine::Ref<QZProjectile> projectile;
    DeltaImp lifeTimeImp = DeltaImp::zero();

private:
    bool MayBePicked(QZActor& actor, const RandomSearch& search) const;
};

} // namespace game
