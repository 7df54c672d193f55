/// Gestures that a template binds reactions to: a drawn circle, a turned dial, a shaken phone.
#pragma once

#include "engine/canvas/widgets/Pointer.h"
#include "engine/classes/EnumTable.h"
#include "engine/objects/BoundEvent.h"

#include <deque>

namespace game {

/// Samples a drag over its object's image.
class DragGesture : public engine::Component, public engine::IBeginDrag, public engine::IDrag, public engine::IEndDrag {
    ENGINE_CLASS(DragGesture, engine::Component)

protected:
    struct Sample {
        engine::Vector2 dir;
        engine::Vector2 pos;
        double time = 0.0;
    };

    explicit DragGesture(int minimumCount) : listMinimumCount(minimumCount) {}

    void OnBeginDrag(const engine::PointerEvent&) override { listDragInfo.clear(); }
    void OnEndDrag(const engine::PointerEvent&) override { listDragInfo.clear(); }
    bool IsLongEnough(const engine::Vector2& delta) const;

    float posDeltaThreshold = 5.0f; // the square of the shortest step that counts, in pixels at 320 to the inch
    int listMinimumCount;
    std::deque<Sample> listDragInfo;
};

/// Tells of a closed circle, and whether it was drawn clockwise.
class CircleGesture : public DragGesture {
    ENGINE_CLASS(CircleGesture, DragGesture)

public:
    CircleGesture() : DragGesture(10) {}

    engine::BoundEvent<bool> onApplyGesture;

protected:
    void OnCreate() override;
    void OnDrag(const engine::PointerEvent& event) override;

private:
    bool IsCircle() const;
    bool IsClockwise() const;

    float circleChecksumValue = 2.0f; // the steps' directions of a closed path add up to no more
    float ellipseMinRatio = 0.7f;
    float historyClearTime = 1.5f;
};

/// What the finger's place is measured from, before it is compared with the pivot's.
enum class PivotType : int32_t { Center = 0, BottomLeft = 1 };
ENGINE_ENUM(PivotType)

/// Tells at each step of a drag whether it went clockwise around the pivot, and by how many degrees.
class CircleGestureImmediate : public DragGesture {
    ENGINE_CLASS(CircleGestureImmediate, DragGesture)

public:
    CircleGestureImmediate() : DragGesture(5) {}

    engine::BoundEvent<bool, float> onApplyGesture;

protected:
    void OnDrag(const engine::PointerEvent& event) override;

private:
    engine::Ref<engine::GameObject> pivotOffset;
    PivotType pivotType = PivotType::Center;
};

/// A shake is two jolts in opposite directions, quickly one after the other.
class ShakeDetector : public engine::Component {
    ENGINE_CLASS(ShakeDetector, engine::Component)

public:
    /// The least jolt, in gravities.
    void SetSensor(float threshold) { shakeDetectionThreshold = threshold * threshold; }

    engine::BoundEvent<> shakeListener;

protected:
    void OnFrame() override;

private:
    float shakeDetectionThreshold = 1.8f * 1.8f;
    float checkIntervalTime = 0.2f;
    bool allowXAxis = true;
    bool allowYAxis = true;
    bool allowZAxis = true;

    engine::Vector3 lowPassValue;
    engine::Vector3 dirVector; // of the last jolt
    float intervalTime = 0.0f;
    bool isDetectStart = false;
};

} // namespace game
