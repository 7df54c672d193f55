#include "battle/projectiles/StraightMovers.h"

#include "battle/actors/QZActor.h"
#include "engine/objects/Clock.h"

namespace game {

CLASS_TABLE(StraightMover, FIELD(speed), FIELD(lifeTime))
CLASS_TABLE(QZProjectileLinear)
CLASS_TABLE(QZProjectilePiercingLinear, FIELD(resetPivotWhenDestroy))
CLASS_TABLE(QZProjectilePiercingRandom, FIELD(directionChangeCycle), FIELD(changeAngle))

void StraightMover::OnFirstFrame() {
    ProjectileMover::OnFirstFrame();
    lifeTimeImp.Reset(lifeTime, VariationType::Decrease, false);
}

void StraightMover::OnFrame() {
    if (!IsMoving()) return;
    Steer();
    Owner().SetPosition(Owner().Position() + Owner().Forward() * engine::Clock::Delta() * speed);
    if (UpdateLifeTime()) return;
    OnLifeTimeOver();
    EndFlight();
}

std::string QZProjectilePiercingLinear::CheckNextAction(HitableObjects&) {
    if (resetPivotWhenDestroy) ResetPivot();
    return {};
}

void QZProjectilePiercingLinear::OnLifeTimeOver() {
    if (resetPivotWhenDestroy) ResetPivot();
}

void QZProjectilePiercingRandom::OnFirstFrame() {
    StraightMover::OnFirstFrame();
    directionChangeRemainTime = 0.0f;
}

void QZProjectilePiercingRandom::Steer() {
    if (const engine::Ref<QZActor> owner = OwnerActor(); owner && directionChangeRemainTime >= directionChangeCycle) {
        engine::Vector3 angles = Owner().Rotation().EulerAngles();
        angles.y += owner->RandomRange(PseudoRandomType::Skill, -changeAngle / 2.0f, changeAngle / 2.0f);
        Owner().SetRotation(engine::Quaternion::Euler(angles));
        directionChangeRemainTime = 0.0f;
    }
    directionChangeRemainTime += engine::Clock::Delta();
}

} // namespace game
