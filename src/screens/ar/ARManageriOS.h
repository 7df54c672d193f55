/// The AR manager over the engine's world tracking.
#pragma once

#include "engine/base/OrderedMap.h"
#include "screens/ar/IARManager.h"

namespace game {

class ARManageriOS : public engine::Component, public IARManager, private engine::ITrackingListener {
    ENGINE_CLASS(ARManageriOS, engine::Component)

public:
    static engine::Ref<ARManageriOS> instance() { return s_instance; }

    void Caching() override {}
    engine::Routine CachingAsync() override { co_return; }
    void StartSession(engine::TrackingAlignment alignment, engine::PlaneDetection planeDetection, bool pointCloud,
                      bool enableLightEstimation) override;
    void Init(const engine::Ref<engine::Camera>& mapCamera, const engine::Ref<engine::GameObject>& root,
              Action detectCallback, Action interruptionCallback) override;
    void StopSession(Finish finish) override;
    void Pause() override;
    void Resume() override {}
    void Process() override;
    engine::Ref<engine::Camera> TargetCamera() const override { return targetCamera; }
    int GetPointCount() const override { return static_cast<int>(frame.pointCloud.size()); }
    int GetPlaneCount() const override { return static_cast<int>(planeList.size()); }
    engine::Ref<engine::GameObject> GetPlaneTransform(int index) const override;
    bool IsDetectPlane() const override { return isDetectPlane; }
    void ReRecognizing(Finish finish) override;

    bool isDebugLog = false; ///< For the developers' commands.

protected:
    void OnCreate() override { s_instance = this; }
    void OnDestroy() override { StopSession(Finish::Yes); }

private:
    void OnInterruptionEnded() override;
    void OnFrameUpdated(const engine::TrackedFrame& updated) override { frame = updated; }
    void OnTrackingChanged(const engine::TrackedFrame& changed) override { frame = changed; }
    void OnAnchorAdded(const engine::PlaneAnchor& anchor) override;
    void OnAnchorUpdated(const engine::PlaneAnchor& anchor) override;
    void OnAnchorRemoved(const engine::PlaneAnchor& anchor) override;

    void CreateVideoCamera(const engine::Ref<engine::GameObject>& root);
    void TakeFirstPlane();

    static inline engine::Ref<ARManageriOS> s_instance;

    std::shared_ptr<engine::WorldTracking> session;
    engine::TrackedFrame frame;
    engine::Ref<engine::Camera> targetCamera;
    engine::Ref<engine::Camera> videoCamera;
    bool m_followsClipPlanes = false; // the session's are those of the target camera
    engine::OrderedMap<std::string, engine::Ref<engine::GameObject>> planeList; // by the anchors' identifiers
    bool isDetectPlane = false;
    engine::Vector3 planePosition; // the point of the room that is the scene's origin
    Action detectListener;
    Action interruptionEndListener;
};

} // namespace game
