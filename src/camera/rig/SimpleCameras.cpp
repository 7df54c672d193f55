#include "camera/rig/SimpleCameras.h"

#include "battle/actors/QZActor.h"
#include "battle/flow/BattleDeckTF.h"
#include "camera/rig/Framing.h"
#include "core/util/MathEx.h"
#include "state/TFMng.h"

namespace game {

CLASS_TABLE(GEmptyCamera)
CLASS_TABLE(GStaticCamera)
CLASS_TABLE(GFollowPlayerCamera, FIELD(zoomInDistance), FIELD(minUnitDisntace), FIELD(maxUnitDisntace),
            FIELD(zoomInterpolationDelay))
CLASS_TABLE(GCentoridCamera, FIELD(zoomInDistance), FIELD(zoomOutDistance), FIELD(minCenterDisntace),
            FIELD(maxCenterDisntace), FIELD(zoomInterpolationDelay), FIELD(offsetPoint))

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
}

void GFollowPlayerCamera::OnFirstFrame() {
    GCameraBase::OnFirstFrame();
    if (!origCameraPos) origCameraPos = Owner().Position();
}

void GFollowPlayerCamera::Place() {
    Framing::UnitBox units;
    if (const engine::Ref<BattleDeckTF> deck = TFMng::Instance().GetTF<BattleDeckTF>())
        for (const engine::Ref<QZActor>& actor : deck->listActiveActor())
            if (IsInPlay(actor)) units.Add(actor->Owner().Position());

    const float zoom = 1.0f - Framing::Ramp(units.Spread(), minUnitDisntace, maxUnitDisntace);
    lastZoomRatio = Framing::Smooth(lastZoomRatio, zoom, zoomInterpolationDelay);
    const engine::Vector3 toCenter = units.Center() - Owner().Position();
    Owner().SetPosition(*origCameraPos + Owner().Forward() * (zoomInDistance * lastZoomRatio));
    if (!units.IsEmpty()) Owner().SetForward(toCenter);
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
    Owner().SetPosition(origCameraPos -
                        Owner().Forward() * engine::Lerp(zoomInDistance, zoomOutDistance, lastZoomRatio));
    Owner().SetForward(origCameraDir);
}

} // namespace game
