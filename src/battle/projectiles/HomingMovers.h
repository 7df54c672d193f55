/// The movers that curve onto a target. The curve leaves along the projectile's facing, and arrives at a time that is
/// fixed at the start, wherever the target goes meanwhile.
#pragma once

#include "battle/projectiles/ProjectileMover.h"

namespace game {

class HomingMover : public ProjectileMover {
    ENGINE_CLASS(HomingMover, ProjectileMover)

public:
    std::string CheckNextAction(HitableObjects& listHitResult) override;
    bool useAttackDirectionByForward() const override { return true; }

    float beginPower = 5.0f;                  ///< the speed at which it leaves
    bool tracePositionOnlyCreateTime = false; ///< it flies to where the target was at the start
    bool resetPivotWhenDestroy = false;       ///< after a hit too

protected:
    void OnFrame() override;

    void Launch(const engine::Vector3& destination);
    /// A speed that isn't above 0 gives no flight at all.
    float TimeAtSpeed(float speed) const;
    virtual float FlightTime() const = 0;
    virtual void AdjustDestination() {}

    engine::Vector3 lastTargetPos;

private:
    void FollowTarget();

    engine::Vector3 beginPos;
    engine::Vector3 beginDir;
    float lastTargetSize = 0.0f; // within this of its destination, it has arrived
};

/// Picks somebody at random, or else a place ahead of its owner.
class QZProjectileRandomTargetHomingToRangeBySpeed : public HomingMover {
    ENGINE_CLASS(QZProjectileRandomTargetHomingToRangeBySpeed, HomingMover)

public:
    float speed = 3.0f;   ///< on average, along the straight line
    float radius = 20.0f; ///< of the search, and the distance of that place
    float angle = 90.0f;  ///< to either side of the owner's facing
    bool ifEmptyTargetNotCreate = false;
    bool exceptByLastHitObject = false;

protected:
    void OnFirstFrame() override;
    float FlightTime() const override { return TimeAtSpeed(speed); }
};

/// Flies at its owner's target, or else to where that was last seen.
class TargetHomingMover : public HomingMover {
    ENGINE_CLASS(TargetHomingMover, HomingMover)

public:
    bool ignoreYAxis = false; ///< it lands on the ground below its target

protected:
    void OnFirstFrame() override;
    void AdjustDestination() override;

    virtual void ChooseTarget() { ChooseOwnersTarget(); }
};

class QZProjectileTargetHomingToRangeBySpeed : public TargetHomingMover {
    ENGINE_CLASS(QZProjectileTargetHomingToRangeBySpeed, TargetHomingMover)

public:
    float speed = 3.0f; ///< on average, along the straight line

protected:
    float FlightTime() const override { return TimeAtSpeed(speed); }
};

class QZProjectileTargetHomingToTime : public TargetHomingMover {
    ENGINE_CLASS(QZProjectileTargetHomingToTime, TargetHomingMover)

public:
    float hitTime = 3.0f;
    bool forceChangeTargetByOwner = false; ///< it flies back to its owner

protected:
    void ChooseTarget() override;
    float FlightTime() const override { return hitTime; }
};

} // namespace game
