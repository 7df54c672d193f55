/*
 * Turns the positions of the units into a camera pose in three stages. CalculateUnitCenter reduces
 * the units to a middle and a spread, UpdateMargins holds back small or fresh changes of these,
 * and the targets derived from them are smoothed into ratios that Place applies to the designed
 * pose. OnActive skips the smoothing by setting the ratios straight to their targets, except on
 * the return from a skill close-up, where the old state goes on. The margins must be up to date
 * before the targets are read.
 */
#include "camera/rig/GTraceLineCamera.h"

#include "battle/actors/QZActor.h"
#include "camera/rig/Framing.h"
#include "camera/rig/GUseSkillFrontAngleCamera.h"
#include "core/util/MathEx.h"
#include "engine/objects/Clock.h"

namespace game {

ENUM_TABLE(UnitCenterMode, MEMBER(AllActiveUnit), MEMBER(LocalUnit), MEMBER(PlayableUnit))

CLASS_TABLE(GTraceLineCameraBase, FIELD(moveOffset), FIELD(zoomInDistance), FIELD(minUnitDisntace),
            FIELD(maxUnitDisntace), FIELD(zoomInterpolationDelay), FIELD(moveInterpolationDelay),
            FIELD(maxUnitLineDistance), FIELD(minUnitLineDistance), FIELD(marginMoveLength), FIELD(marginMoveDelay),
            FIELD(marginZoomLength), FIELD(marginZoomDelay))
CLASS_TABLE(GTraceLineCamera)
CLASS_TABLE(GTraceLineExCamera, FIELD(moveRightInterpolationDelay), FIELD(unitWidthDistance),
            FIELD(radicalChangeZoomDelta), FIELD(radicalChangeZoomDetectRatio), FIELD(radicalChangeZoomMultiply),
            FIELD(radicalChangeMoveDelta), FIELD(radicalChangeMoveDetectRatio), FIELD(radicalChangeMoveMultiply),
            FIELD(centerMode), FIELD(exceptDieUnit), FIELD(includeDragUnit), FIELD(ignoreTimeScale),
            FIELD(dragUnitApplyDelay), FIELD(dragUnitMaxDistance))

namespace {

// Compares the exact class, so a class derived from the close-up wouldn't count.
bool IsSkillCamera(const engine::Ref<GCameraBase>& camera) {
    return camera && &camera->GetClass() == &GUseSkillFrontAngleCamera::Class();
}

/// A change starts the delay, unless one is under way. True in the frame in which the delay ends.
bool IsMarginDue(DeltaImp& timer, bool hasChanged, float delay) {
    if (hasChanged && !timer.isActive()) {
        if (delay <= 0.0f) return true;
        // The timer is also advanced below in this same call, so the starting frame already counts
        // towards the delay.
        timer.Reset(delay, false);
    }
    return timer.Update(1.0f) && !timer.isActive();
}

} // namespace

// GTraceLineCameraBase

void GTraceLineCameraBase::Clone(const GCameraBase& sourceBase) {
    GCameraBase::Clone(sourceBase);
    RefreshOffset();
}

void GTraceLineCameraBase::OnFirstFrame() {
    GCameraBase::OnFirstFrame();
    // A kind that was chosen during a close-up has its template's pose already, and would find the close-up's here.
    if (origForward == engine::Vector3{}) RefreshOffset();
}

void GTraceLineCameraBase::RefreshOffset() {
    origCameraPos = Owner().Position();
    origForward = Owner().Forward();
    // Where the view meets no terrain, the earlier point is kept.
    cameraRayPosition = Framing::TerrainPoint(origCameraPos, origForward).value_or(cameraRayPosition);
}

void GTraceLineCameraBase::SnapMargins(const Units& units) {
    marginMoveOffset = marginMoveReserveOffset = units.center;
    marginZoomOffset = marginZoomReserveOffset = units.spread;
}

void GTraceLineCameraBase::UpdateMargins(const Units& units) {
    // The comparison is with the reserve, so slow drift adds up until it passes the length. With a
    // length of 1 and a reserve at 0, a middle at 0.8 is ignored, but 1.1 is reserved and starts
    // the delay. If the middle reaches 2.5 meanwhile, the reserve follows without restarting the
    // delay, and 2.5 is what comes into use.
    const bool hasMoved = LengthSquared(marginMoveReserveOffset - units.center) > marginMoveLength * marginMoveLength;
    if (hasMoved) marginMoveReserveOffset = units.center;
    if (IsMarginDue(marginMoveDelta, hasMoved, marginMoveDelay)) marginMoveOffset = marginMoveReserveOffset;

    const bool hasSpread = std::abs(marginZoomReserveOffset - units.spread) > marginZoomLength * marginZoomLength;
    if (hasSpread) marginZoomReserveOffset = units.spread;
    if (IsMarginDue(marginZoomDelta, hasSpread, marginZoomDelay)) marginZoomOffset = marginZoomReserveOffset;
}

float GTraceLineCameraBase::ZoomTarget() const {
    // Turned round so that 1 means nearest: with the default limits a spread of 3 gives 1 and a
    // spread of 10 gives 0.
    return 1.0f - Framing::Ramp(marginZoomOffset, minUnitDisntace, maxUnitDisntace);
}

float GTraceLineCameraBase::ForwardTarget(float distance) const {
    return Framing::Ramp(distance, minUnitLineDistance, maxUnitLineDistance);
}

// GTraceLineCamera

void GTraceLineCamera::OnActive(const engine::Ref<GCameraBase>& camDeactive) {
    // After a close-up the view goes on from its old margins and ratios instead of jumping. A
    // spread or middle of zero counts as never set, and then the units are taken afresh.
    if (IsSkillCamera(camDeactive) && marginZoomOffset > 0.0f && marginMoveOffset != engine::Vector3{}) return;
    SnapMargins(CalculateUnitCenter());
    lastZoomRatio = ZoomTarget();
    lastMoveRatio = MoveTarget();
}

void GTraceLineCamera::Place() {
    UpdateMargins(CalculateUnitCenter());
    lastZoomRatio = Framing::Smooth(lastZoomRatio, ZoomTarget(), zoomInterpolationDelay);
    lastMoveRatio = Framing::Smooth(lastMoveRatio, MoveTarget(), moveInterpolationDelay);
    Owner().SetForward(origForward);
    // Built from the designed pose each frame, not from the present one, so nothing that a
    // takeover or an effect did to the object adds up.
    Owner().SetPosition(origCameraPos + moveOffset * lastMoveRatio + origForward * (zoomInDistance * lastZoomRatio));
}

GTraceLineCamera::Units GTraceLineCamera::CalculateUnitCenter() {
    Framing::UnitBox box;
    for (const engine::Ref<QZActor>& actor : Association<QZActor>::listObject)
        if (actor && actor->Owner().IsActive() && actor->usingType() == UsingType::Battle)
            box.Add(actor->Owner().Position());
    return {box.Center(), box.Spread()};
}

// GTraceLineExCamera

void GTraceLineExCamera::OnActive(const engine::Ref<GCameraBase>& camDeactive) {
    if (IsSkillCamera(camDeactive) && origCameraPos != engine::Vector3{} && origForward != engine::Vector3{}) return;
    // Has to come before MoveTarget, which reads the heading from the object's rotation.
    Owner().SetForward(origForward);
    SnapMargins(CalculateUnitCenter());
    const MoveTargets move = MoveTarget();
    lastZoomRatio = ZoomTarget();
    lastMoveForwardRatio = move.forward;
    lastMoveRightRatio = move.right;
    dragUnitDelayDelta.reset();
}

void GTraceLineExCamera::Place() {
    // The heading is the designed one, whatever a close-up or a takeover has left behind.
    engine::GameObject& eye = Owner();
    eye.SetForward(origForward);
    UpdateMargins(CalculateUnitCenter());

    const Slowing zoom{zoomRadicalDelta, radicalChangeZoomDelta, radicalChangeZoomDetectRatio,
                       radicalChangeZoomMultiply};
    // Both directions share this countdown, so a jump in one slows the other as well. Smooth
    // changes it through the reference, although it is const itself.
    const Slowing move{moveRadicalDelta, radicalChangeMoveDelta, radicalChangeMoveDetectRatio,
                       radicalChangeMoveMultiply};
    const MoveTargets target = MoveTarget();
    lastZoomRatio = Smooth(lastZoomRatio, ZoomTarget(), zoomInterpolationDelay, 3.0f, zoom);
    lastMoveForwardRatio = Smooth(lastMoveForwardRatio, target.forward, moveInterpolationDelay, 3.0f, move);
    lastMoveRightRatio = Smooth(lastMoveRightRatio, target.right, moveRightInterpolationDelay, 15.0f, move);

    // The level direction ahead, whatever the pitch: a right of (1, 0, 0) and an up of (0, 1, 0)
    // give (0, 0, 1).
    const engine::Vector3 ahead = Cross(eye.Right(), engine::Vector3::Up());
    // A right ratio of 0.5 is the middle of the band and moves nothing. With a moveOffset.x of 4,
    // ratios of 0 and 1 shift the camera by -2 and 2.
    eye.SetPosition(origCameraPos + ahead * (moveOffset.z * lastMoveForwardRatio) +
                    eye.Right() * (moveOffset.x * (lastMoveRightRatio - 0.5f)) +
                    eye.Forward() * (zoomInDistance * lastZoomRatio));
}

GTraceLineExCamera::MoveTargets GTraceLineExCamera::MoveTarget() const {
    const float heading = Owner().Rotation().EulerAngles().y;
    // Turns the world offset back by the heading, so that z is the way ahead and x the way to the
    // side. At a heading of 90 degrees, an offset of (2, 0, 0) becomes (0, 0, 2).
    const engine::Vector3 way =
        engine::Quaternion::Euler(0.0f, -heading, 0.0f) * (marginMoveOffset - cameraRayPosition);
    return {ForwardTarget(way.z), Framing::Ramp(way.x, -unitWidthDistance / 2.0f, unitWidthDistance / 2.0f)};
}

float GTraceLineExCamera::Smooth(float ratio, float target, float delay, float divisor, const Slowing& slowing) const {
    const float seconds = ignoreTimeScale ? engine::Clock::UnscaledDelta() : engine::Clock::Delta();
    const float gap = std::abs(target - ratio);
    // The counts differ only in the frame in which units came or went, so this starts the slowing,
    // and the seconds left carry it on.
    if (curUnitCount != lastUnitCount && gap > slowing.detectRatio) slowing.secondsLeft = slowing.seconds;
    slowing.secondsLeft = std::max(slowing.secondsLeft - seconds, 0.0f);
    if (slowing.secondsLeft > 0.0f) delay *= slowing.multiply;

    // The default delay of 50 with a divisor of 3 gives a factor of 51 / 3 = 17; doubled to 100 by
    // the slowing, it gives 1 / 3. The cap of 100 keeps the factor above zero, and the floor of
    // 0.1 keeps the last stretch from crawling.
    const float speed = MathEx::GetVelocityFactor(std::max(0.1f, gap)) * (101.0f - std::min(delay, 100.0f)) / divisor;
    return Framing::Approach(ratio, target, speed * seconds);
}

GTraceLineExCamera::Units GTraceLineExCamera::CalculateUnitCenter() {
    lastUnitCount = std::exchange(curUnitCount, 0);
    Framing::UnitBox all;
    Framing::UnitBox fighting;
    bool sawDragged = false;
    for (const engine::Ref<QZActor>& actor : Association<QZActor>::listObject) {
        if (!actor || !IsFramed(*actor)) continue;
        const bool isDragged = includeDragUnit && actor->usingType() == UsingType::Exhibit;
        sawDragged |= isDragged;
        // The delay is asked for first because asking also starts it and counts it down. Until it
        // ends, dragged units are left out of the count and of both boxes.
        if ((isDragged && IsDragUnitDelayed()) || !FitsCenterMode(*actor)) continue;

        ++curUnitCount;
        const engine::Ref<engine::GameObject> holder = isDragged ? actor->Owner().Parent() : nullptr;
        all.Add(holder ? holder->Position() : actor->Owner().Position());
        if (!isDragged) fighting.Add(actor->Owner().Position());
    }
    // With nobody to frame, the last result holds the view still.
    if (curUnitCount == 0) return m_lastUnits;

    if (!sawDragged) dragUnitDelayDelta.reset();
    m_lastUnits = {all.Center(), all.Spread()};
    // A dragged unit was seen, so IsDragUnitDelayed has run and the optional holds a timer.
    if (!sawDragged || dragUnitDelayDelta->isActive() || all.Spread() <= dragUnitMaxDistance) return m_lastUnits;
    if (fighting.IsEmpty()) return {all.Center(), dragUnitMaxDistance};
    // Too wide a spread is cut to the limit, and the middle is put half the limit away from the
    // fighters, towards the dragged unit. With a limit of 10 that is 5 from their middle.
    const engine::Vector3 pull = Normalize(all.Center() - fighting.Center()) * dragUnitMaxDistance * 0.5f;
    return {fighting.Center() + pull, dragUnitMaxDistance};
}

bool GTraceLineExCamera::IsFramed(const QZActor& actor) const {
    const bool isFighting = actor.usingType() == UsingType::Battle;
    const bool isShown = actor.usingType() == UsingType::Exhibit;
    if (!actor.Owner().IsActive() || !(isFighting || isShown) || actor.isGhostMode()) return false;
    if (includeDragUnit && isShown) return true;
    // With exceptDieUnit the test is being alive, which also admits living Exhibit units; without
    // it, Battle units count even when dead.
    return exceptDieUnit ? !actor.IsDie() : isFighting;
}

bool GTraceLineExCamera::FitsCenterMode(const QZActor& actor) const {
    if (centerMode == UnitCenterMode::PlayableUnit) return actor.isPlayableActor;
    return centerMode != UnitCenterMode::LocalUnit || actor.IsLocalActor();
}

bool GTraceLineExCamera::IsDragUnitDelayed() {
    if (!dragUnitDelayDelta) dragUnitDelayDelta.emplace(dragUnitApplyDelay, VariationType::Decrease, true);
    return dragUnitDelayDelta->Update(1.0f);
}

} // namespace game
