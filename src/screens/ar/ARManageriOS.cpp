#include "screens/ar/ARManageriOS.h"

#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/ImageEffects.h"

namespace game {

CLASS_TABLE(ARManageriOS)

// The session

void ARManageriOS::StartSession(engine::TrackingAlignment alignment, engine::PlaneDetection planeDetection,
                                bool pointCloud, bool enableLightEstimation) {
    session = engine::WorldTracking::Session();
    frame = {};
    if (!session) return;
    session->SetListener(this);
    session->SetRelocalization(false);
    session->Run({alignment, planeDetection, pointCloud, enableLightEstimation},
                 {.resetTracking = true, .removeExistingAnchors = true});
}

void ARManageriOS::StopSession(Finish finish) {
    if (!session) return;
    session->SetListener(nullptr);
    if (finish == Finish::Yes) std::exchange(session, nullptr)->Pause();
    for (const auto& [identifier, plane] : planeList)
        engine::Destroy(plane);
    planeList.clear();
}

void ARManageriOS::ReRecognizing(Finish finish) {
    isDetectPlane = false;
    StopSession(finish);
}

void ARManageriOS::Pause() {
    m_followsClipPlanes = false;
    isDetectPlane = false;
}

void ARManageriOS::OnInterruptionEnded() {
    isDetectPlane = false;
    interruptionEndListener();
}

// The cameras

void ARManageriOS::Init(const engine::Ref<engine::Camera>& mapCamera, const engine::Ref<engine::GameObject>& root,
                        Action detectCallback, Action interruptionCallback) {
    detectListener = std::move(detectCallback);
    interruptionEndListener = std::move(interruptionCallback);
    if (mapCamera) {
        targetCamera = mapCamera;
        m_followsClipPlanes = true;
    }
    if (videoCamera)
        videoCamera->Owner().SetActive(true);
    else if (targetCamera)
        CreateVideoCamera(root);
}

void ARManageriOS::CreateVideoCamera(const engine::Ref<engine::GameObject>& root) {
    const engine::Ref<engine::GameObject> object = engine::GameObject::Make("VidoeCamera", root);
    videoCamera = object->AddComponent<engine::Camera>();
    videoCamera->SetDepth(-1.0f);
    videoCamera->SetFieldOfView(targetCamera->FieldOfView());
    videoCamera->SetNearPlane(0.01f);
    videoCamera->SetClear(engine::ClearMode::Color);
    videoCamera->SetClearColor({0.0f, 0.0f, 0.0f, 1.0f});
    videoCamera->SetLayerMask(0);
    object->AddComponent<engine::Backdrop>();
}

void ARManageriOS::Process() {
    if (!targetCamera || !session) return;
    if (m_followsClipPlanes) session->SetClipPlanes(targetCamera->NearPlane(), targetCamera->FarPlane());
    const engine::TrackedPose pose = session->CameraPose();
    videoCamera->Owner().SetLocalPosition(pose.position);
    videoCamera->Owner().SetLocalRotation(pose.rotation);
    videoCamera->SetViewToClip(session->CameraProjection());
    videoCamera->GetComponent<engine::Backdrop>()->SetPicture(session->CameraPicture());
    if (!isDetectPlane && !planeList.empty()) TakeFirstPlane();
    targetCamera->Owner().SetLocalPosition(pose.position - planePosition);
    targetCamera->Owner().SetLocalRotation(pose.rotation);
}

// The planes

void ARManageriOS::TakeFirstPlane() {
    isDetectPlane = true;
    const engine::Ray ray = videoCamera->RayThroughScreen(targetCamera->PixelRect().Size() * 0.5f);
    planePosition = Util::CalPositionOnXZPlane(ray, GetPlaneTransform(0)->Position());
    detectListener();
}

engine::Ref<engine::GameObject> ARManageriOS::GetPlaneTransform(int index) const {
    return index >= 0 && index < GetPlaneCount() ? std::next(planeList.begin(), index)->second : nullptr;
}

void ARManageriOS::OnAnchorAdded(const engine::PlaneAnchor& anchor) {
    if (planeList.contains(anchor.identifier)) return;
    planeList[anchor.identifier] = engine::GameObject::Make(anchor.identifier);
    OnAnchorUpdated(anchor);
}

void ARManageriOS::OnAnchorUpdated(const engine::PlaneAnchor& anchor) {
    const auto held = planeList.find(anchor.identifier);
    if (held == planeList.end()) return;
    held->second->SetPosition(anchor.pose.position);
    held->second->SetRotation(anchor.pose.rotation);
}

void ARManageriOS::OnAnchorRemoved(const engine::PlaneAnchor& anchor) {
    const auto held = planeList.find(anchor.identifier);
    if (held == planeList.end()) return;
    engine::Destroy(held->second);
    planeList.erase(held);
}

} // namespace game
