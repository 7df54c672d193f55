/// The device's sense of the room around it: where it is held, and which level surfaces it has found. Lengths are
/// metres, from where the session began. A desktop has no such session, unless one is put in.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/draw/assets/Texture.h"
#include "engine/math/Matrix4.h"
#include "engine/math/Quaternion.h"

#include <memory>

namespace engine {

enum class TrackingAlignment : int32_t { Gravity = 0, GravityAndHeading = 1, Camera = 2 };
ENGINE_ENUM(TrackingAlignment)
enum class PlaneDetection : int32_t { None = 0, Horizontal = 1, Vertical = 2, Both = 3 };
ENGINE_ENUM(PlaneDetection)

struct TrackingConfiguration {
    TrackingAlignment alignment = TrackingAlignment::Gravity;
    PlaneDetection planeDetection = PlaneDetection::None;
    bool getPointCloud = false;
    bool enableLightEstimation = false;
    bool enableAutoFocus = false;
};

struct TrackedPose {
    Vector3 position;
    Quaternion rotation;
};

struct PlaneAnchor {
    std::string identifier;
    TrackedPose pose;
};

struct TrackedFrame {
    std::vector<Vector3> pointCloud;
};

class ITrackingListener {
public:
    virtual void OnSessionInterrupted() {}
    virtual void OnInterruptionEnded() = 0;
    virtual void OnFrameUpdated(const TrackedFrame& frame) = 0;
    virtual void OnTrackingChanged(const TrackedFrame& frame) = 0;
    virtual void OnAnchorAdded(const PlaneAnchor& anchor) = 0;
    virtual void OnAnchorUpdated(const PlaneAnchor& anchor) = 0;
    virtual void OnAnchorRemoved(const PlaneAnchor& anchor) = 0;

protected:
    ~ITrackingListener() = default;
};

class WorldTracking {
public:
    struct RunOptions {
        bool resetTracking = false;
        bool removeExistingAnchors = false;
    };

    /// Null on a device that can't track.
    static std::shared_ptr<WorldTracking> Session();
    /// For the platform and for tests.
    static void SetSession(std::shared_ptr<WorldTracking> session);

    virtual ~WorldTracking() = default;

    /// It has one at a time, who takes itself away with null.
    void SetListener(ITrackingListener* listener) { m_listener = listener; }
    /// Whether it tries to find its old place again after an interruption.
    void SetRelocalization(bool attempts) { m_relocalizes = attempts; }
    /// Sets the planes between which `CameraProjection` sees.
    void SetClipPlanes(float nearPlane, float farPlane);

    virtual void Run(const TrackingConfiguration& configuration, RunOptions options) = 0;
    virtual void Pause() = 0;
    virtual TrackedPose CameraPose() const = 0;
    virtual Matrix4 CameraProjection() const = 0;
    /// What the camera sees, upright, to fill the screen with.
    virtual Ref<RenderTexture> CameraPicture() = 0;

protected:
    ITrackingListener* m_listener = nullptr;
    bool m_relocalizes = true;
    float m_nearPlane = 0.01f;
    float m_farPlane = 30.0f;
};

} // namespace engine
