/// Turns one axis of its object towards the main camera.
#pragma once

#include "core/ComponentEx.h"
#include "engine/classes/EnumTable.h"

namespace engine {
class Camera;
} // namespace engine

namespace game {

class BillboardPlane : public ComponentEx {
    ENGINE_CLASS(BillboardPlane, ComponentEx)

public:
    /// The reverse ones point away from the camera. Auto is Z.
    enum class Axis { Auto, X, Y, Z, X_Reverse, Y_Reverse, Z_Reverse };

    /// Takes the main camera; while there is none, the last one stays.
    void ResetTargetCamera();
    /// Turns it now.
    void UpdateFX(float time);

    Axis axis = Axis::Auto;
    /// How far it moves along the axis in every frame.
    float increaseForward = 0.0f;
    bool startRandomRotate = false;
    /// Degrees about the axis.
    float rotateAngle = 0.0f;

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnLateFrame() override;

private:
    engine::Ref<engine::Camera> targetCamera;
};

ENGINE_ENUM(BillboardPlane::Axis)

} // namespace game
