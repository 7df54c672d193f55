// What an actor does by itself in each frame.

#include "battle/abilities/MAAbilityState.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAMovementBase.h"
#include "battle/actors/stats/MAState.h"
#include "engine/objects/Clock.h"

namespace game {

using engine::Vector3;

namespace {

/// The mass level of an actor that nobody pushes.
constexpr std::int32_t NoMass = -1;

// An actor is stuck when it has been pushed back for so long, and its last places lie that close together.
constexpr float StuckSeconds = 0.5f;
constexpr std::size_t StuckPlaces = 9;
constexpr float StuckDistance = 0.1f;
// An actor that is stuck sets off at an angle, for a moment.
constexpr float DetourAngle = 45.0f;
constexpr float DetourSeconds = 0.3f;

} // namespace

void QZActor::OnFrame() {
    ListeningComponent::OnFrame();
    RefreshMovementHeight();
    UpdateMass();
    UpdateMagnetism();
    UpdateHitStiff();
    UpdateHitDown();
    UpdateHitAir();
    UpdateSummonLifetime();
    UpdatePosInterpolation();
}

void QZActor::OnLateFrame() {
    // It is seen in what it was ordered to do first, not in what it did where it was before.
    if (std::exchange(m_hasJustCome, false)) m_actionBase->CutToAction();
    UpdateImpossibleMass();
}

// Actors push one another aside

void QZActor::UpdateMass() {
    if (currentUsingType != UsingType::Battle || !initializeComplete || IsDie()) return;
    static Actors listSearchQuery;
    if (!Search(Owner().Position(), 2.0f * m_stateBase->unitSize(), listSearchQuery)) return;

    const std::int32_t ownMass = m_stateBase->massLevel;
    for (const Actor& other : listSearchQuery) {
        if (other.Get() == this || other->IsDie() || !other->m_stateBase->enableMass) continue;
        const std::int32_t otherMass = other->m_stateBase->massLevel;
        if (otherMass == NoMass || otherMass > ownMass) continue;
        UpdateMass(*other, otherMass != ownMass ? Immediate::Yes : Immediate::No);
    }
}

void QZActor::UpdateMass(QZActor& actor, Immediate pressDirect) const {
    const Vector3 between =
        Level(Owner().Position() - (actor.Owner().Position() + actor.m_movementBase->GetCurrentMovement()));
    const float distance = Length(between);
    const float reach = m_stateBase->unitSize() + actor.m_stateBase->unitSize();
    if (distance > reach) return;

    const Vector3 push = Normalize(between) * (distance - reach);
    actor.m_movementBase->MoveToWorld(pressDirect == Immediate::Yes ? push : push * engine::Clock::Delta());
    if (pressDirect == Immediate::Yes && actor.IsState(ActionState::Move)) actor.SetImpossibleMass();
}

void QZActor::UpdateImpossibleMass() {
    std::vector<Vector3>& places = listImpossibleMassPos;
    if (std::exchange(m_impossibleMass, false)) {
        impossibleMassDelta += engine::Clock::Delta();
        places.push_back(Owner().Position());
        if (places.size() > StuckPlaces) places.erase(places.begin());
        if (impossibleMassDelta < StuckSeconds) return;

        Vector3 sum;
        for (const Vector3& place : places)
            sum += place - places.front();
        if (places.size() > 1 && Length(sum) / static_cast<float>(places.size() - 1) < StuckDistance)
            m_movementBase->SetZigZagMoveTarget(m_charListTableID % 2 != 0 ? DetourAngle : -DetourAngle, DetourSeconds);
    }
    places.clear();
    impossibleMassDelta = 0.0f;
}

// Being pulled

void QZActor::SetMagnetism(const Actor& target, const Vector3& lastTargetPosition, float duration) {
    magnetismDelta.Reset(duration, false);
    magnetismTarget = target;
    magnetismLastTargetPos = lastTargetPosition;
    magnetismBeginPos = Owner().Position();
    // A pull that takes no time has no end at which the mass would come back.
    if (magnetismDelta.isActive()) m_stateBase->enableMass = false;
}

void QZActor::UpdateMagnetism() {
    if (!magnetismDelta.Update(1.0f)) return;
    if (magnetismTarget) {
        const Vector3 targetPos = magnetismTarget->Owner().Position();
        const float reach = magnetismTarget->m_stateBase->unitSize() + m_stateBase->unitSize();
        magnetismLastTargetPos = targetPos + Normalize(magnetismBeginPos - targetPos) * reach;
    }
    Owner().SetPosition(Lerp(magnetismLastTargetPos, magnetismBeginPos, magnetismDelta.ratio()));
    if (!magnetismDelta.isActive()) m_stateBase->enableMass = true;
}

// The pace of its actions

void QZActor::SetFPS(float fps) {
    if (!m_stateBase->abilityStateBase->IsFrozen()) m_actionBase->SetFPS(fps, MBActionBase::Spawned::Follow);
}

// The ends of what hits have begun

void QZActor::AddHitStiff(float fps, float delta) {
    hitStiffDelta.Reset(delta, false);
    SetFPS(fps);
}

void QZActor::UpdateHitStiff() {
    if (hitStiffDelta.Update(1.0f) && !hitStiffDelta.isActive()) SetFPS(ActionFramesPerSecond);
}

void QZActor::UpdateHitDown() {
    if (!IsState(ActionState::Down) || IsDie() || hitDownDelta.Update(1.0f)) return;
    SetActionQueue("Down_WakeUp", SameAction::Ignore);
}

void QZActor::UpdateHitAir() {
    if (!IsState(ActionState::Air) || IsDie()) return;
    const bool hasLanded = m_movementBase->GetVelocity().y == 0.0f && m_movementBase->GetGravityOffset() == 0.0f;
    if (hasLanded && GetCurrentAction() == "Air_Loop") SetActionQueue("Air_Fall", SameAction::Ignore);
}

void QZActor::UpdateSummonLifetime() {
    if (!isSummonActor) {
        if (summonLifetime.isActive() && !m_stateBase->abilityStateBase->pauseUpdate()) summonLifetime.Update(1.0f);
        return;
    }
    if (IsDie()) {
        // Nobody can revive it, so it doesn't stay lying.
        if (GetCurrentAction() == "Die_Loop_Common") SundriesFunc::Destroy(&Owner());
        return;
    }
    if (!summonLifetime.Update(1.0f)) return;
    if (summonMaintainParent && !summonMaintainParent->IsDie() && summonLifetime.isActive()) return;

    if (NeedCalculateDie()) {
        CmdDie({});
    } else if (IsOwnerDisconnected()) {
        SetActionQueue({}, SameAction::Restart);
        OnDie({.unconditional = true});
    }
}

// Catching up with the peer

void QZActor::SetInterpolationPos(const Vector3& targetPos, Interpolation interpolation) {
    if (interpolation == Interpolation::Yes && IsRule(BattleRuleType::PvP)) {
        interpolationTargetPos = targetPos;
        return;
    }
    m_movementBase->MoveImmediate(targetPos);
    interpolationTargetPos.reset();
}

void QZActor::UpdatePosInterpolation() {
    if (!interpolationTargetPos || !IsRule(BattleRuleType::PvP)) return;
    const Vector3 target = *interpolationTargetPos;
    const float delta = engine::Clock::Delta();
    const Vector3 gap = Level(target - Owner().Position());
    Owner().SetPosition(Owner().Position() + gap * 2.0f * delta);

    const float stride = 2.0f * m_stateBase->status.moveSpeed * m_movementBase->moveAccelRatio * delta;
    if (stride < Length(gap) && Dot(Level(target - Owner().Position()), gap) >= 0.0f) return;
    Owner().SetPosition(target);
    interpolationTargetPos.reset();
}

} // namespace game
