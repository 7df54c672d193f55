#include "camera/input/Gestures.h"

#include "core/util/MathEx.h"
#include "engine/canvas/Image.h"
#include "engine/draw/device/Screen.h"
#include "engine/input/Accelerometer.h"
#include "engine/math/Bounds.h"
#include "engine/objects/Clock.h"

namespace game {

ENUM_TABLE(PivotType, MEMBER(Center), MEMBER(BottomLeft))
CLASS_TABLE(DragGesture, FIELD(posDeltaThreshold), FIELD(listMinimumCount))
CLASS_TABLE(CircleGesture, FIELD(circleChecksumValue), FIELD(ellipseMinRatio), FIELD(historyClearTime),
            FIELD(onApplyGesture))
CLASS_TABLE(CircleGestureImmediate, NEEDED_FIELD(pivotOffset), FIELD(pivotType), FIELD(onApplyGesture))
CLASS_TABLE(ShakeDetector, FIELD(shakeListener), FIELD(checkIntervalTime), FIELD(allowXAxis), FIELD(allowYAxis),
            FIELD(allowZAxis), METHOD(SetSensor))

namespace {

bool TurnsClockwise(const engine::Vector2& from, const engine::Vector2& to) {
    return from.x * to.y - from.y * to.x < 0.0f;
}

} // namespace

bool DragGesture::IsLongEnough(const engine::Vector2& delta) const {
    return LengthSquared(delta * (320.0f / engine::Screen::Density())) > posDeltaThreshold;
}

// CircleGesture

void CircleGesture::OnCreate() {
    if (const engine::Ref<engine::Image> image = GetComponent<engine::Image>()) image->SetTakesTouches(true);
}

void CircleGesture::OnDrag(const engine::PointerEvent& event) {
    const double now = engine::Clock::UnscaledNow();
    if (IsLongEnough(event.delta)) listDragInfo.push_back({Normalize(event.delta), event.position, now});
    std::erase_if(listDragInfo, [&](const Sample& sample) { return now - sample.time >= historyClearTime; });
    if (std::ssize(listDragInfo) < listMinimumCount || !IsCircle()) return;
    const bool isClockwise = IsClockwise();
    listDragInfo.clear();
    onApplyGesture.Call(isClockwise);
}

bool CircleGesture::IsCircle() const {
    engine::Bounds box = engine::Bounds::Nothing();
    engine::Vector2 sum;
    for (const Sample& sample : listDragInfo) {
        box.Enclose({sample.pos.x, sample.pos.y, 0.0f});
        sum += sample.dir;
    }
    const engine::Vector3 size = box.Size();
    const float roundness = std::min(size.x, size.y) / std::max(size.x, size.y);
    return roundness >= ellipseMinRatio && Length(sum) <= circleChecksumValue;
}

bool CircleGesture::IsClockwise() const {
    int clockwise = 0;
    for (size_t index = 1; std::cmp_less(index, listMinimumCount); ++index)
        clockwise += TurnsClockwise(listDragInfo[index - 1].dir, listDragInfo[index].dir);
    return clockwise > listMinimumCount - clockwise;
}

// CircleGestureImmediate

void CircleGestureImmediate::OnDrag(const engine::PointerEvent& event) {
    if (!IsLongEnough(event.delta)) return;
    const engine::Vector2 pos =
        pivotType == PivotType::Center ? event.position - engine::Screen::Size() / 2.0f : event.position;
    listDragInfo.push_back({Normalize(pos - pivotOffset->Position().XY()), pos});
    if (std::ssize(listDragInfo) <= std::max(listMinimumCount, 1)) return;

    const engine::Vector2 from = listDragInfo.rbegin()[1].dir;
    const engine::Vector2 to = listDragInfo.back().dir;
    const float degrees = MathEx::Rad2Deg(std::acos(engine::Clamp(Dot(from, to), -1.0f, 1.0f)));
    listDragInfo.pop_front();
    onApplyGesture.Call(TurnsClockwise(from, to), std::isfinite(degrees) ? degrees : 0.0f);
}

// ShakeDetector

void ShakeDetector::OnFrame() {
    constexpr float LowPassFilterFactor = 1.0f / 60.0f;
    const engine::Vector3 reading = engine::Accelerometer::Read();
    const engine::Vector3 acceleration{allowXAxis ? reading.x : 0.0f, allowYAxis ? reading.y : 0.0f,
                                       allowZAxis ? reading.z : 0.0f};
    if (isDetectStart) intervalTime += engine::Clock::UnscaledDelta();
    if (intervalTime > checkIntervalTime) {
        dirVector = {};
        intervalTime = 0.0f;
        isDetectStart = false;
    }
    lowPassValue = Lerp(lowPassValue, acceleration, LowPassFilterFactor);
    if (LengthSquared(acceleration - lowPassValue) < shakeDetectionThreshold) return;

    const engine::Vector3 before = std::exchange(dirVector, Normalize(acceleration));
    isDetectStart = Angle(before, dirVector) < 120.0f;
    if (isDetectStart) return;
    intervalTime = 0.0f;
    shakeListener.Call();
}

} // namespace game
