/// Kinds of camera that stand still, or only move along their line of sight.
#pragma once

#include "camera/rig/GCamera.h"

#include <optional>

namespace game {

/// Leaves the camera to a cutscene or an animation.
class GEmptyCamera : public GCameraBase {
    ENGINE_CLASS(GEmptyCamera, GCameraBase)

protected:
    void OnLateFrame() override;
    void OnDisable() override { m_shaken.reset(); }

private:
    engine::Vector3 m_placed;                // where others have put the camera
    std::optional<engine::Vector3> m_shaken; // where the effects then moved it
};

/// Holds the pose of its template; without one, the pose that it finds.
class GStaticCamera : public GCameraBase {
    ENGINE_CLASS(GStaticCamera, GCameraBase)

public:
    void Clone(const GCameraBase& sourceBase) override;

protected:
    void OnFirstFrame() override;
    void Place() override;

private:
    engine::Vector3 origCameraPos;
    engine::Vector3 origForward;
};

/// Turns to the player's fighting units, and comes closer the closer they stand together.
class GFollowPlayerCamera : public GCameraBase {
    ENGINE_CLASS(GFollowPlayerCamera, GCameraBase)

public:
    float zoomInDistance = 10.0f;
    float minUnitDisntace = 3.0f;
    float maxUnitDisntace = 10.0f;
    float zoomInterpolationDelay = 50.0f;

    void Clone(const GCameraBase& sourceBase) override;

protected:
    void OnFirstFrame() override;
    void Place() override;

private:
    std::optional<engine::Vector3> origCameraPos; // the template's, else the one that its first frame finds
    engine::Vector3 m_sight;
    float lastZoomRatio = 0.0f;
};

/// Backs away as the farthest unit leaves the spot that it looks at.
class GCentoridCamera : public GCameraBase {
    ENGINE_CLASS(GCentoridCamera, GCameraBase)

public:
    float zoomInDistance = -3.0f; ///< Behind its designed place while all are near.
    float zoomOutDistance = 3.0f;
    float minCenterDisntace = 3.0f;
    float maxCenterDisntace = 10.0f;
    float zoomInterpolationDelay = 50.0f;
    engine::Vector3 offsetPoint;

    void Clone(const GCameraBase& sourceBase) override;

protected:
    void OnFirstFrame() override;
    void Place() override;

private:
    /// Takes the present pose for the designed one.
    void RefreshOffset();

    engine::Vector3 cameraRayPosition;
    engine::Vector3 origCameraPos;
    engine::Vector3 origCameraDir;
    float lastZoomRatio = 0.0f;
};

} // namespace game
