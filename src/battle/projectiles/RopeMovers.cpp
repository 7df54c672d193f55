/*
 * Stretches rope effects between a source and a target, and keeps the projectile just beside the
 * target, so that it hits there. On the first frame a mover picks a target, gives the object up if
 * there is none, and otherwise goes on to anchor the ropes and start the life time. OnFrame then
 * follows the target until the time runs out or one end is lost. The chain also hands its hits
 * from link to link, which decides where the next rope begins.
 */
#include "battle/projectiles/RopeMovers.h"

#include "battle/actors/QZActor.h"
#include "effects/lines/LineRopeEffect.h"

namespace game {

CLASS_TABLE(RopeMover, FIELD(lifeTime))
CLASS_TABLE(QZProjectileLineRope)
CLASS_TABLE(QZProjectileLineRopeRandomTarget, FIELD(radius), FIELD(angle), FIELD(exceptByLastHitObject))
CLASS_TABLE(QZProjectileLineRopeChain, FIELD(radius), FIELD(angle), FIELD(forceChangeTargetByOwner),
            FIELD(exceptByLastHitObject))

void RopeMover::OnCreate() {
    ProjectileMover::OnCreate();
    sourceTrans = targetTrans = nullptr;
    lineRopeEffects = Owner().GetComponentsInChildren<LineRopeEffect>();
    for (const engine::Ref<LineRopeEffect>& rope : lineRopeEffects)
        rope->ResetAnchor();
}

// The projectile must have a target by now, as it is used unchecked. With several ropes the first
// one that yields a bone decides the end points, and a source that was set at firing is kept.
void RopeMover::Anchor(const engine::Ref<engine::GameObject>& source) {
    for (const engine::Ref<LineRopeEffect>& rope : lineRopeEffects) {
        rope->InitAnchor(source, &projectile->targetActor->Owner());
        rope->projectileScale = projectileScale;
        if (!sourceTrans) sourceTrans = rope->sourceBone;
        if (!targetTrans) targetTrans = rope->targetBone;
    }
}

void RopeMover::UpdatePosition() {
    if (!sourceTrans || !targetTrans) return;
    const engine::Vector3 end = targetTrans->Position();
    // Stops 0.1 short of the target on the side of the source: from 0 to 10 along one axis it sits
    // at 9.9.
    Owner().SetPosition(end + Normalize(sourceTrans->Position() - end) * 0.1f);
}

void RopeMover::StartInRealTime() {
    UpdatePosition();
    lifeTimeImp.Reset(lifeTime, VariationType::Decrease, true);
}

void RopeMover::UpdateRope() {
    // Outside the moving state the life time stands still too.
    if (!IsMoving()) return;
    if (UpdateLifeTime())
        UpdatePosition();
    else
        EndFlight();
}

bool RopeMover::IsBroken(const engine::Ref<QZActor>& source) const {
    const auto holds = [](const engine::Ref<QZActor>& actor) {
        return IsInPlay(actor) && !actor->IsState(ActionState::Die);
    };
    // An absent actor counts as lost, the same as one that is dying or has left play.
    return !holds(source) || !holds(projectile->targetActor);
}

void RopeMover::EndUnlessHitting() const {
    // A hit that is under way may play out, even though an end of the rope is gone.
    if (projectile->GetCurrentAction() != HitAction) EndFlight();
}

void QZProjectileLineRope::OnFirstFrame() {
    RopeMover::OnFirstFrame();
    ChooseOwnersTarget();
    // ChooseOwnersTarget clears the target when the owner is absent, so past this check the owner
    // exists as well.
    if (!TargetActor()) return ReleaseAtOnce();
    if (lineRopeEffects.empty()) return;
    Anchor(&OwnerActor()->Owner());
    UpdatePosition();
    lifeTimeImp.Reset(lifeTime, VariationType::Decrease, false);
}

void QZProjectileLineRope::OnFrame() {
    if (!projectile) return;
    UpdateRope();
    if (IsBroken(OwnerActor())) EndUnlessHitting();
}

void QZProjectileLineRopeRandomTarget::OnFirstFrame() {
    RopeMover::OnFirstFrame();
    ChooseRandomTarget({radius, angle, exceptByLastHitObject});
    if (!TargetActor()) return ReleaseAtOnce();
    // Handed over as a copy, because Anchor takes a reference and may itself write sourceTrans.
    Anchor(engine::Ref<engine::GameObject>(sourceTrans));
    StartInRealTime();
}

void QZProjectileLineRopeRandomTarget::OnFrame() {
    UpdateRope();
    // Unlike the other two, this rope ends even in the middle of its hit.
    if (IsBroken(OwnerActor())) EndFlight();
}

void QZProjectileLineRopeChain::OnCreate() {
    RopeMover::OnCreate();
    sourceActor = nullptr;
    beforeHitResults.clear();
}

void QZProjectileLineRopeChain::OnFirstFrame() {
    RopeMover::OnFirstFrame();
    const HitableObjects& hitBefore = projectile->listLastHitResult;
    // Kept apart, because the projectile's own list is due to take the hits of this link.
    beforeHitResults.insert(beforeHitResults.end(), hitBefore.begin(), hitBefore.end());
    if (forceChangeTargetByOwner)
        projectile->targetActor = OwnerActor();
    else
        ChooseRandomTarget({radius, angle, exceptByLastHitObject, RandomSearch::For::ChainLink});
    if (!TargetActor()) return ReleaseAtOnce();

    if (!hitBefore.empty()) {
        // The last one hit is where this link begins. If that is no actor, the rope starts from
        // the object that fired it. With no earlier hit nothing is anchored, and sourceActor stays
        // null, which IsBroken takes for a lost end.
        sourceActor = MBHitableObject::ActorOf(hitBefore.back());
        Anchor(sourceActor ? &sourceActor->Owner() : sourceTrans.Get());
    }
    StartInRealTime();
}

void QZProjectileLineRopeChain::OnFrame() {
    UpdateRope();
    if (IsBroken(sourceActor)) EndUnlessHitting();
}

std::string QZProjectileLineRopeChain::CheckNextAction(HitableObjects& listHitResult) {
    // Earlier hits go in front, so the newest stays last: A and B before, C now, gives A, B, C.
    // The next link then starts at C and can skip all three.
    listHitResult.insert(listHitResult.begin(), beforeHitResults.begin(), beforeHitResults.end());
    return HitAction;
}

} // namespace game
