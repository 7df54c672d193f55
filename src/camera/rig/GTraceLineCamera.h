/// The cameras that frame a battle. They keep the direction that the stage gave them, follow the middle of the fight
/// within limits, and come closer the closer the units stand together.
#pragma once

#include "camera/rig/GCamera.h"

#include <optional>

namespace game {

class QZActor;

/// What the two kinds share. Delays of smoothing run from 0 to 100.
class GTraceLineCameraBase : public GCameraBase {
    ENGINE_CLASS(GTraceLineCameraBase, GCameraBase)

public:
    engine::Vector3 moveOffset; ///< How far it follows.
    float zoomInDistance = 10.0f;
    float minUnitDisntace = 3.0f;  ///< The spread at which it is nearest.
    float maxUnitDisntace = 10.0f; ///< The spread at which it is farthest.
    float zoomInterpolationDelay = 50.0f;
    float moveInterpolationDelay = 50.0f;
    float maxUnitLineDistance = 3.0f;  ///< The middle's way beyond the spot looked at where it has followed fully.
    float minUnitLineDistance = -3.0f; ///< The middle's way beyond that spot where it hasn't followed at all.
    float marginMoveLength = 1.0f;     ///< Smaller changes of the middle are ignored; larger ones wait for the delay.
    float marginMoveDelay = 1.0f;
    float marginZoomLength = 0.5f; ///< Changes of the spread below the square of this are ignored.
    float marginZoomDelay = 1.0f;

    void Clone(const GCameraBase& sourceBase) override;

protected:
    struct Units {
        engine::Vector3 center;
        float spread = 0.0f;
    };

    GTraceLineCameraBase() = default;

    void OnFirstFrame() override;

    /// Takes the present pose for the designed one.
    void RefreshOffset();
    /// Takes the units as they stand, without delay.
    void SnapMargins(const Units& units);
    void UpdateMargins(const Units& units);
    float ZoomTarget() const;
    float ForwardTarget(float distance) const;

    engine::Vector3 origCameraPos;
    engine::Vector3 origForward;
    engine::Vector3 cameraRayPosition; // where the designed view meets the ground
    float lastZoomRatio = 0.0f;
    engine::Vector3 marginMoveOffset; // the middle in use
    float marginZoomOffset = 0.0f;    // the spread in use

private:
    engine::Vector3 marginMoveReserveOffset;
    float marginZoomReserveOffset = 0.0f;
    DeltaImp marginMoveDelta = DeltaImp::zero();
    DeltaImp marginZoomDelta = DeltaImp::zero();
};

/// Follows along the world's z, at an even speed.
class GTraceLineCamera : public GTraceLineCameraBase {
    ENGINE_CLASS(GTraceLineCamera, GTraceLineCameraBase)

protected:
    void OnActive(const engine::Ref<GCameraBase>& camDeactive) override;
    void Place() override;

private:
    static Units CalculateUnitCenter();
    float MoveTarget() const { return ForwardTarget(marginMoveOffset.z - cameraRayPosition.z); }

    float lastMoveRatio = 0.0f;
};

enum class UnitCenterMode : int32_t { AllActiveUnit = 0, LocalUnit = 1, PlayableUnit = 2 };
ENGINE_ENUM(UnitCenterMode)

/// Follows ahead and to the side of its own heading, eases in, and slows down when units come or go.
class GTraceLineExCamera : public GTraceLineCameraBase {
    ENGINE_CLASS(GTraceLineExCamera, GTraceLineCameraBase)

public:
    using UnitCenterMode = game::UnitCenterMode;

    float moveRightInterpolationDelay = 50.0f;
    float unitWidthDistance = 3.0f; ///< The band within which it follows to the side.
    // When the count of units changes and a target jumps by more than the ratio, the delay is multiplied for a while.
    float radicalChangeZoomDelta = 0.5f;
    float radicalChangeZoomDetectRatio = 0.2f;
    float radicalChangeZoomMultiply = 2.0f;
    float radicalChangeMoveDelta = 0.5f;
    float radicalChangeMoveDetectRatio = 0.2f;
    float radicalChangeMoveMultiply = 2.0f;
    UnitCenterMode centerMode = UnitCenterMode::AllActiveUnit;
    bool exceptDieUnit = false;
    bool includeDragUnit = false;
    bool ignoreTimeScale = false;
    float dragUnitApplyDelay = 1.0f;
    float dragUnitMaxDistance = 10.0f; ///< The largest spread that a dragged unit can cause.

protected:
    void OnActive(const engine::Ref<GCameraBase>& camDeactive) override;
    void Place() override;

private:
    struct Slowing {
        float& secondsLeft;
        float seconds;
        float detectRatio;
        float multiply;
    };
    struct MoveTargets {
        float forward;
        float right;
    };

    Units CalculateUnitCenter();
    bool IsFramed(const QZActor& actor) const;
    bool FitsCenterMode(const QZActor& actor) const;
    /// Counts the dragged unit's delay down.
    bool IsDragUnitDelayed();
    MoveTargets MoveTarget() const;
    float Smooth(float ratio, float target, float delay, float divisor, const Slowing& slowing) const;

    float lastMoveForwardRatio = 0.0f;
    float lastMoveRightRatio = 0.0f;
    std::optional<DeltaImp> dragUnitDelayDelta;
    float zoomRadicalDelta = 0.0f;
    float moveRadicalDelta = 0.0f;
    Units m_lastUnits;
    int lastUnitCount = 0;
    int curUnitCount = 0;
};

} // namespace game
