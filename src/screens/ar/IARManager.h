/// What the AR viewer needs of a device's AR framework: it runs the session, finds a level surface, keeps the game's
/// camera where the phone is, and draws the phone's picture behind the scene.
#pragma once

#include "core/util/Action.h"
#include "engine/input/WorldTracking.h"
#include "engine/math/Ray.h"
#include "engine/objects/GameObject.h"

namespace engine {
class Camera;
} // namespace engine

namespace game {

class IARManager {
public:
    /// Whether a stop ends the device's session too, or keeps it for the next start.
    enum class Finish { No, Yes };

    virtual void Caching() = 0;
    virtual engine::Routine CachingAsync() = 0;
    virtual void StartSession(engine::TrackingAlignment alignment, engine::PlaneDetection planeDetection,
                              bool pointCloud, bool enableLightEstimation) = 0;
    /// The phone's picture gets a camera below `root`. The second callback comes when an interruption has ended.
    virtual void Init(const engine::Ref<engine::Camera>& mapCamera, const engine::Ref<engine::GameObject>& root,
                      Action detectCallback, Action interruptionCallback) = 0;
    virtual void StopSession(Finish finish) = 0;
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    /// Once a frame, before it is drawn.
    virtual void Process() = 0;
    virtual engine::Ref<engine::Camera> TargetCamera() const = 0;
    virtual int GetPointCount() const = 0;
    virtual int GetPlaneCount() const = 0;
    /// In the order in which they were found; absent past the last.
    virtual engine::Ref<engine::GameObject> GetPlaneTransform(int index) const = 0;
    virtual bool IsDetectPlane() const = 0;
    /// Forgets the surface, and stops.
    virtual void ReRecognizing(Finish finish) = 0;

protected:
    ~IARManager() = default;
};

namespace Util {

/// Where the ray's line meets the level plane through the position; the position itself for a level ray.
inline engine::Vector3 CalPositionOnXZPlane(const engine::Ray& ray, const engine::Vector3& position) {
    if (engine::Approximately(ray.direction.y, 0.0f)) return position;
    return ray.At((position.y - ray.origin.y) / ray.direction.y);
}

} // namespace Util

} // namespace game
