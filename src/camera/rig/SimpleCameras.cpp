#include "camera/rig/SimpleCameras.h"

#include "battle/actors/QZActor.h"
#include "battle/flow/BattleDeckTF.h"
#include "camera/rig/Framing.h"
#include "core/util/MathEx.h"
#include "state/Holder.h"

namespace game {

CLASS_TABLE(GEmptyCamera)
CLASS_TABLE(GStaticCamera)
CLASS_TABLE(GFollowPlayerCamera, FIELD(zoomInDistance), FIELD(minUnitDisntace), FIELD(maxUnitDisntace),
            FIELD(zoomInterpolationDelay))
CLASS_TABLE(GCentoridCamera, FIELD(zoomInDistance), FIELD(zoomOutDistance), FIELD(minCenterDisntace),
            FIELD(maxCenterDisntace), FIELD(zoomInterpolationDelay), FIELD(offsetPoint))

// GEmptyCamera

void GEmptyCamera::OnLateFrame() {
    // Effects go out from where the camera is: unless somebody has placed it since, it would drift away.
    if (Owner().Position() == m_shaken) Owner().SetPosition(m_placed);
    m_placed = Owner().Position();
    GCameraBase::OnLateFrame();
    m_shaken = Owner().Position();
}

// GStaticCamera

void GStaticCamera::Clone(const GCameraBase& sourceBase) {
    GCameraBase::Clone(sourceBase);
    origCameraPos = sourceBase.Owner().Position();
    origForward = sourceBase.Owner().Forward();
}

void GStaticCamera::OnFirstFrame() {
    GCameraBase::OnFirstFrame();
    if (origForward != engine::Vector3{}) return;
    origCameraPos = Owner().Position();
    origForward = Owner().Forward();
}

void GStaticCamera::Place() {
    Owner().SetPosition(origCameraPos);
    Owner().SetForward(origForward);
}

// GFollowPlayerCamera

void GFollowPlayerCamera::Clone(const GCameraBase& sourceBase) {
    GCameraBase::Clone(sourceBase);
    origCameraPos = sourceBase.Owner().Position();
    m_sight = sourceBase.Owner().Forward();
}

void GFollowPlayerCamera::OnFirstFrame() {
    GCameraBase::OnFirstFrame();
    if (origCameraPos) return;
    origCameraPos = Owner().Position();
    m_sight = Owner().Forward();
}

void GFollowPlayerCamera::Place() {
    Framing::UnitBox units;
    if (const engine::Ref<BattleDeckTF> deck = FindHolder<BattleDeckTF>())
        for (const engine::Ref<QZActor>& actor : deck->listActiveActor())
            if (IsInPlay(actor)) units.Add(actor->Owner().Position());

    const float zoom = 1.0f - Framing::Ramp(units.Spread(), minUnitDisntace, maxUnitDisntace);
    lastZoomRatio = Framing::Smooth(lastZoomRatio, zoom, zoomInterpolationDelay);
    // From the designed place, since the present one may be a close-up's.
    if (!units.IsEmpty()) m_sight = Normalize(units.Center() - *origCameraPos);
    Owner().SetPosition(*origCameraPos + m_sight * (zoomInDistance * lastZoomRatio));
    Owner().SetForward(m_sight);
}

// GCentoridCamera

void GCentoridCamera::Clone(const GCameraBase& sourceBase) {
    GCameraBase::Clone(sourceBase);
    RefreshOffset();
}

void GCentoridCamera::OnFirstFrame() {
    GCameraBase::OnFirstFrame();
    if (origCameraDir == engine::Vector3{}) RefreshOffset();
}

void GCentoridCamera::RefreshOffset() {
    origCameraPos = Owner().Position();
    origCameraDir = Owner().Forward();
    cameraRayPosition = Framing::TerrainPoint(origCameraPos, origCameraDir).value_or(cameraRayPosition);
}

void GCentoridCamera::Place() {
    const engine::Vector3 center = cameraRayPosition + offsetPoint;
    float farthest = 0.0f;
    for (const engine::Ref<QZActor>& actor : Association<QZActor>::listObject)
        if (IsInPlay(actor) && actor->usingType() == UsingType::Battle)
            farthest = std::max(farthest, Length(MathEx::IgnoreYAxis(actor->Owner().Position() - center)));

    const float zoom = Framing::Ramp(farthest, minCenterDisntace, maxCenterDisntace);
    lastZoomRatio = Framing::Smooth(lastZoomRatio, zoom, zoomInterpolationDelay);
    Owner().SetForward(origCameraDir);
    Owner().SetPosition(origCameraPos - origCameraDir * engine::Lerp(zoomInDistance, zoomOutDistance, lastZoomRatio));
}

} // namespace game
