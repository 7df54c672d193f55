#include "battle/projectiles/HomingMovers.h"

#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/stats/MAState.h"
#include "battle/stage/QZStage.h"
#include "core/util/MathEx.h"

namespace game {

CLASS_TABLE(HomingMover, FIELD(beginPower), FIELD(tracePositionOnlyCreateTime), FIELD(resetPivotWhenDestroy))
CLASS_TABLE(QZProjectileRandomTargetHomingToRangeBySpeed, FIELD(speed), FIELD(radius), FIELD(angle),
            FIELD(ifEmptyTargetNotCreate), FIELD(exceptByLastHitObject))
CLASS_TABLE(TargetHomingMover, FIELD(ignoreYAxis))
CLASS_TABLE(QZProjectileTargetHomingToRangeBySpeed, FIELD(speed))
CLASS_TABLE(QZProjectileTargetHomingToTime, FIELD(hitTime), FIELD(forceChangeTargetByOwner))

std::string HomingMover::CheckNextAction(HitableObjects&) {
    if (resetPivotWhenDestroy) ResetPivot();
    return HitAction;
}

void HomingMover::Launch(const engine::Vector3& destination) {
    beginPos = Owner().Position();
    beginDir = Owner().Forward();
    lastTargetPos = destination;
    lastTargetSize = 0.0f;
    lifeTimeImp.Reset(FlightTime(), VariationType::Increase, false);
    AdjustDestination();
}

float HomingMover::TimeAtSpeed(float speed) const {
    return speed > 0.0f ? Length(lastTargetPos - beginPos) / speed : 0.0f;
}

void HomingMover::FollowTarget() {
    const engine::Ref<QZActor> target = TargetActor();
    if (!target) lastTargetSize = 0.0f;
    if (!target || tracePositionOnlyCreateTime) return;
    const MAState& state = *target->stateBase();
    lastTargetPos = target->Owner().Position() + engine::Vector3::Up() * (state.height * 0.5f);
    lastTargetSize = state.unitSize();
    AdjustDestination();
}

void HomingMover::OnFrame() {
    if (!IsMoving()) return;
    if (!UpdateLifeTime()) {
        if (resetPivotWhenDestroy) ResetPivot();
        return EndFlight();
    }
    FollowTarget();

    constexpr float NoWaySquared = 1e-10f;
    const engine::Vector3 position =
        MathEx::CalcHoming(lifeTimeImp.maxValue(), lifeTimeImp.value(), beginPos, lastTargetPos, beginDir * beginPower);
    if (const engine::Vector3 way = position - Owner().Position(); LengthSquared(way) >= NoWaySquared)
        Owner().SetForward(way);
    Owner().SetPosition(position);
    if (LengthSquared(lastTargetPos - position) < lastTargetSize * lastTargetSize)
        lifeTimeImp.SetValue(lifeTimeImp.maxValue());
}

void QZProjectileRandomTargetHomingToRangeBySpeed::OnFirstFrame() {
    HomingMover::OnFirstFrame();
    ChooseRandomTarget({radius, angle, exceptByLastHitObject});
    if (const engine::Ref<QZActor> target = TargetActor()) return Launch(target->Owner().Position());

    const engine::Ref<QZActor> owner = OwnerActor();
    if (ifEmptyTargetNotCreate || !owner) return ReleaseAtOnce();
    const float turn = owner->RandomRange(PseudoRandomType::Skill, -angle, angle);
    Launch(Owner().Position() + engine::Quaternion::Euler(0.0f, turn, 0.0f) * owner->Owner().Forward() * radius);
}

void TargetHomingMover::OnFirstFrame() {
    HomingMover::OnFirstFrame();
    ChooseTarget();
    if (const engine::Ref<QZActor> target = TargetActor()) return Launch(target->Owner().Position());

    const engine::Ref<QZActor> owner = OwnerActor();
    if (!owner || !owner->aiBase()) return ReleaseAtOnce();
    Launch(owner->aiBase()->targetLastPosition);
}

void TargetHomingMover::AdjustDestination() {
    if (ignoreYAxis && QZStage::currentStage()) lastTargetPos.y = QZStage::GetTerrainHeight(lastTargetPos);
}

void QZProjectileTargetHomingToTime::ChooseTarget() {
    if (forceChangeTargetByOwner)
        projectile->targetActor = OwnerActor();
    else
        ChooseOwnersTarget();
}

} // namespace game
