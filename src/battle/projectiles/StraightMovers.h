/// The movers that fly where they face, and need no target.
#pragma once

#include "battle/projectiles/ProjectileMover.h"

namespace game {

/// Flies for its life time and one frame more.
class StraightMover : public ProjectileMover {
    ENGINE_CLASS(StraightMover, ProjectileMover)

public:
    bool useAttackDirectionByForward() const override { return true; }

    float speed = 1.0f;
    float lifeTime = 2.0f;

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

    virtual void Steer() {}
    virtual void OnLifeTimeOver() {}
};

/// Stops at the first that it hits.
class QZProjectileLinear : public StraightMover {
    ENGINE_CLASS(QZProjectileLinear, StraightMover)

public:
    std::string CheckNextAction(HitableObjects&) override { return HitAction; }
};

/// Flies through all that it hits.
class QZProjectilePiercingLinear : public StraightMover {
    ENGINE_CLASS(QZProjectilePiercingLinear, StraightMover)

public:
    std::string CheckNextAction(HitableObjects& listHitResult) override;

    bool resetPivotWhenDestroy = false; ///< after a hit too

protected:
    void OnLifeTimeOver() override;
};

/// Wanders through all that it hits.
class QZProjectilePiercingRandom : public StraightMover {
    ENGINE_CLASS(QZProjectilePiercingRandom, StraightMover)

public:
    QZProjectilePiercingRandom() { lifeTime = 4.0f; }

    std::string CheckNextAction(HitableObjects&) override { return {}; }

    float directionChangeCycle = 1.0f; ///< seconds between turns
    float changeAngle = 180.0f;        ///< a turn goes up to half of it to either side

protected:
    void OnFirstFrame() override;
    void Steer() override;

private:
    float directionChangeRemainTime = 0.0f; // seconds since the last turn
};

} // namespace game
