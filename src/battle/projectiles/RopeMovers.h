/// The movers that stretch a rope to their target. The projectile itself, and so the origin of its hits, sits just
/// before the rope's far end.
#pragma once

#include "battle/projectiles/ProjectileMover.h"

namespace game {

class LineRopeEffect;

class RopeMover : public ProjectileMover, public ILineRopeComponenet {
    ENGINE_CLASS(RopeMover, ProjectileMover)

public:
    bool useAttackDirectionByForward() const override { return false; }
    /// Nothing happens while either end is missing.
    void UpdatePosition();

    float lifeTime = 2.0f;

protected:
    void OnCreate() override;

    /// Ties all rope effects from the object to the target, and takes their bones for the ends that are still unset.
    void Anchor(const engine::Ref<engine::GameObject>& source);
    void StartInRealTime();
    void UpdateRope();
    /// Whether the actor at its start, or its target, has gone or is dying.
    bool IsBroken(const engine::Ref<QZActor>& source) const;
    /// Lets a hit that has begun play to its end.
    void EndUnlessHitting() const;

    std::vector<engine::Ref<LineRopeEffect>> lineRopeEffects;
};

/// Leads from its owner to the owner's target. It lives by game time, the other two by real time.
class QZProjectileLineRope : public RopeMover {
    ENGINE_CLASS(QZProjectileLineRope, RopeMover)

public:
    std::string CheckNextAction(HitableObjects&) override { return HitAction; }

protected:
    void OnFirstFrame() override;
    void OnFrame() override;
};

/// Leads from whatever fired it to somebody at random. It goes on after a hit.
class QZProjectileLineRopeRandomTarget : public RopeMover {
    ENGINE_CLASS(QZProjectileLineRopeRandomTarget, RopeMover)

public:
    std::string CheckNextAction(HitableObjects&) override { return {}; }

    float radius = 20.0f;
    float angle = 360.0f; ///< to either side of the owner's facing
    bool exceptByLastHitObject = false;

protected:
    void OnFirstFrame() override;
    void OnFrame() override;
};

/// A link of a chain: from the actor that its parent hit last to somebody at random.
class QZProjectileLineRopeChain : public RopeMover {
    ENGINE_CLASS(QZProjectileLineRopeChain, RopeMover)

public:
    /// Puts those that the earlier links hit in front, so that the next link knows the whole chain.
    std::string CheckNextAction(HitableObjects& listHitResult) override;

    float radius = 20.0f;
    float angle = 360.0f;                  ///< to either side of the owner's facing
    bool forceChangeTargetByOwner = false; ///< it leads back to its owner
    bool exceptByLastHitObject = false;

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    HitableObjects beforeHitResults;
    Held<QZActor> sourceActor;
};

} // namespace game
