/*
 * Turns readings of the gyroscope into shifts of picture layers and into a value for shaders.
 * ParallexManager sums up gravity as a tilt and places its layers by it, while GyRotate sums up
 * turning rates in a global vector. Both switch the gyroscope on in their first frame and skip a
 * frame that has no reading.
 */
#include "effects/behaviours/TiltEffects.h"

#include "engine/draw/assets/PropertyValues.h"
#include "engine/input/Gyroscope.h"
#include "engine/objects/Clock.h"

namespace game {

CLASS_TABLE(ParallexObject, FIELD(boundSize))
CLASS_TABLE(ParallexManager, FIELD(fix_x), FIELD(fix_y))
CLASS_TABLE(GyRotate, FIELD(gyroSensitive))

namespace {

constexpr const char* GyRotationName = "_GlobalGyRotation";
constexpr float TiltPerSecond = 1.25f;

/// Gravity alone doesn't tell whether an upright phone leans forward or back; its attitude does.
float VerticalTilt(const engine::Gyroscope::Reading& reading) {
    // At a yaw of 300 a gravity of -0.8 gives 0.2, at a yaw of 200 it gives -0.2.
    const float yaw = reading.attitude.EulerAngles().y;
    const float down = reading.gravity.y;
    if (yaw >= 270.0f) return down + 1.0f;
    if (yaw >= 180.0f) return -(down + 1.0f);
    return yaw >= 90.0f ? down - 1.0f : 1.0f - down;
}

} // namespace

void ParallexManager::SearchObj() {
    objs_.clear();
    for (const auto& layer : Owner().GetComponentsInChildren<ParallexObject>(engine::Search::WithInactive))
        objs_.push_back({layer, layer->Owner().LocalPosition().XY()});
}

void ParallexManager::OnFirstFrame() {
    SearchObj();
    engine::Gyroscope::SetEnabled(true);
}

void ParallexManager::OnDestroy() {
    engine::Gyroscope::SetEnabled(false);
}

void ParallexManager::OnFrame() {
    const auto reading = engine::Gyroscope::Read();
    if (!reading) return;
    const float step = engine::Clock::Delta() * TiltPerSecond;
    // Gravity sets the speed of the shift, not its size: 0.5 held for 1.6 seconds reaches the full
    // 1, as 0.5 * 1.25 * 1.6 = 1. At 0 the shift stays where it is.
    deltaX_ = engine::Clamp(deltaX_ + reading->gravity.x * step, -1.0f, 1.0f);
    deltaY_ = engine::Clamp(deltaY_ + VerticalTilt(*reading) * step, -1.0f, 1.0f);
    for (const auto& [obj, initPos] : objs_)
        if (obj)
            obj->Owner().SetLocalPosition({fix_x ? 0.0f : initPos.x + obj->boundSize.x * deltaX_,
                                           fix_y ? 0.0f : initPos.y + obj->boundSize.y * deltaY_, 0.0f});
}

void GyRotate::OnFirstFrame() {
    engine::Gyroscope::SetEnabled(true);
    // Goes on from the sum that is already there, so a new component doesn't make the value jump.
    const engine::Vector4* found = engine::GlobalProperties::Values().FindVector(GyRotationName);
    currentVector = found ? *found : engine::Vector4{};
}

void GyRotate::OnFrame() {
    const auto reading = engine::Gyroscope::Read();
    if (!reading) return;
    // The axes cross: a rate of 1.5 about y changes x by 1.5 * -0.02 = -0.03.
    currentVector.x += reading->rotationRateUnbiased.y * gyroSensitive.x;
    currentVector.y += reading->rotationRateUnbiased.x * gyroSensitive.y;
    engine::GlobalProperties::Values().SetVector(GyRotationName, currentVector);
}

} // namespace game
