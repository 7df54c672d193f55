/// The lobby's cameras: the one that the player turns, and the flight to something worth a look.
#pragma once

#include "camera/rig/GCamera.h"

#include <functional>

namespace game {

struct DragInfo;

/// Stands at its designed pose and turns with a drag. It glides on after the release, and springs back from beyond its
/// limits. Angles are degrees; a drag to the right raises them, and turns the view to the left.
class GLobbyRootCamera : public GCameraBase {
    ENGINE_CLASS(GLobbyRootCamera, GCameraBase)

public:
    struct Limits {
        float left;
        float right;
    };

    /// The drag's speed is meant for a screen so wide.
    static constexpr float ReferenceWidth = 900.0f;

    float leftRotationAngle = -45.0f;
    float rightRotationAngle = 45.0f;
    float rotationMaxOverAngle = 3.0f; ///< How far a drag gets beyond a limit.
    float dragSpeed = 3.0f;
    float rotationDecreaseResistance = 0.8f; ///< What each fixed step leaves of the glide.

    /// Looks straight ahead again.
    void Init() override;
    void Clone(const GCameraBase& sourceBase) override;

    Limits GetRotationAngle() const { return {leftRotationAngle, rightRotationAngle}; }
    /// Brings the view inside them at once.
    void SetRotationAngle(const Limits& limits);
    void SetRotate(float angle, float duration);
    /// Looks at the object, whatever the limits.
    void SetTargetRotation(const engine::GameObject& target, int addAngle);
    /// Looks as far towards the point as the limits allow.
    void SetTargetRotation(const engine::Vector3& target, int addAngle);

protected:
    void OnEnable() override;
    void OnFirstFrame() override;
    void OnFixedStep() override;
    void OnDisable() override;
    void Place() override;

private:
    void OnDraggingStart(DragInfo drag);
    void OnDragging(DragInfo drag);
    void OnDraggingEnd(DragInfo drag);
    void OnTouchDown(engine::Vector2) { m_step = 0.0f; }

    float DragSpeed() const;
    float AngleFromDesignedView(const engine::Vector3& target);
    /// Stops the glide.
    void JumpTo(float angle);
    void ApplyPose();

    engine::Vector3 origCameraPos;
    engine::Vector3 origForward;
    float m_angle = 0.0f;
    float m_step = 0.0f;     // of the drag, waiting for the next fixed step; or of the glide
    float m_lastStep = 0.0f; // what the glide begins with
    bool doDragging = false;
    bool doDraggingUpdate = false;
    DeltaImp rotateImp{0.0f, VariationType::Decrease, false};
    float beginAngle = 0.0f;
    float endAngle = 0.0f;
};

/// Switch to it without a takeover, then give it its target. It keeps the field of view that it finds, and
/// plays no effects.
class GLobbyZoomInCamera : public GCameraBase {
    ENGINE_CLASS(GLobbyZoomInCamera, GCameraBase)

public:
    struct Flight {
        float seconds = 0.0f;
        float transparentFactor = 0.0f;           ///< When this share of the time is left,
        std::function<void()> transitionEnd = {}; ///< this is called, to fade out what is in the way.
    };

    /// Flies to stand `dist` before the point, at its height.
    void SetTarget(const engine::Vector3& baseOffSetPos, float dist, Flight flight);
    /// Flies to that pose.
    void SetTarget(const engine::Vector3& targetPos, const engine::Vector3& targetForward, Flight flight);

protected:
    void OnLateFrame() override;
    void Place() override;

private:
    engine::Vector3 targetPosition;
    engine::Vector3 cameraTargetForward;
    Flight m_flight;
};

} // namespace game
