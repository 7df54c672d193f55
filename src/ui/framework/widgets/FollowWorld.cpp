/*
 * Keeps interface elements in step with the 3D view. One class projects a world position through
 * the main camera to screen pixels each late frame, and from there to where the canvas is drawn.
 * The other sets a canvas group's alpha by the class name of the active camera behaviour, and
 * listens to the camera rig for changes.
 */
#include "ui/framework/widgets/FollowWorld.h"

#include "camera/rig/GCamera.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasScaler.h"
#include "ui/framework/manager/Manager.h"

namespace game {

using engine::Ref;
using engine::Vector2;
using engine::Vector3;

// After the cameras have moved, else it would trail behind by a frame.
CLASS_TABLE(MUFollowWorldTransform, LATE_ORDER(100), FIELD(attachTransform), FIELD(pivotOffset), FIELD(isSetWorldSpace),
            FIELD(referenceResolution), METHOD(UpdatePosition))
CLASS_TABLE(MUHideByCameraType, FIELD(listHideCameraType))

void MUFollowWorldTransform::OnCreate() {
    ComponentEx::OnCreate();
    const Ref<engine::CanvasScaler> scaler = UI::Manager::canvasScaler();
    // A size of (0, 0) counts as not set and is replaced by the scaler's.
    if (scaler && referenceResolution == Vector2{}) referenceResolution = scaler->ReferenceSize();
}

void MUFollowWorldTransform::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    m_mainCamera = engine::Camera::Main();
    UpdatePosition();
}

void MUFollowWorldTransform::OnLateFrame() {
    UpdatePosition();
}

void MUFollowWorldTransform::UpdatePosition() {
    // The camera is only found in OnFirstFrame, so an earlier call changes nothing. If the
    // followed object goes, the element stays where it was last.
    if (!attachTransform || !m_mainCamera) return;
    const Vector3 followed = attachTransform->Position();
    Vector3 point = m_mainCamera->WorldToScreen(isSetWorldSpace ? followed + pivotOffset : followed);
    if (!isSetWorldSpace && referenceResolution.x > 0.0f && referenceResolution.y > 0.0f) {
        const engine::Rect pixels = m_mainCamera->PixelRect();
        // Turns an offset made for the reference size into real pixels: 50 at a reference width of
        // 1280 becomes 75 on a view 1920 wide.
        point.x += pivotOffset.x * pixels.width / referenceResolution.x;
        point.y += pivotOffset.y * pixels.height / referenceResolution.y;
    }
    const Ref<engine::Camera> renderCamera = UI::Manager::renderCamera();
    const Ref<engine::Canvas> canvas = UI::Manager::canvas();
    // In overlay mode pixels serve as positions directly. Otherwise the point goes back through
    // the interface's camera, at the depth of the canvas plane.
    if (UI::Manager::IsRenderModeOverlay() || !renderCamera || !canvas)
        Owner().SetPosition({point.x, point.y, 0.0f});
    else
        Owner().SetPosition(renderCamera->ScreenToWorld({point.x, point.y, canvas->PlaneDistance()}));
}

void MUHideByCameraType::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    m_visible = true;
    if (const Ref<GCamera> rig = GCamera::main()) {
        // Removing first keeps this from being subscribed twice.
        rig->onChangeCameraDelegate().Remove<&MUHideByCameraType::OnChangeCamera>(this);
        rig->onChangeCameraDelegate().Add<&MUHideByCameraType::OnChangeCamera>(this);
    }
}

void MUHideByCameraType::OnDestroy() {
    if (const Ref<GCamera> rig = GCamera::main())
        rig->onChangeCameraDelegate().Remove<&MUHideByCameraType::OnChangeCamera>(this);
    ComponentEx::OnDestroy();
}

void MUHideByCameraType::UpdateVisible() {
    const Ref<GCamera> rig = GCamera::main();
    const Ref<GCameraBase> camera = rig ? rig->activeCamera() : nullptr;
    if (!camera) return;
    // Names are compared exactly, so a class derived from a listed one isn't hidden.
    const bool isVisible = std::ranges::find(listHideCameraType, camera->GetClass().name) == listHideCameraType.end();
    // Stores the new value and compares the old one, so the group is touched only on a change.
    if (std::exchange(m_visible, isVisible) == isVisible) return;
    if (const auto group = GetComponent<engine::CanvasGroup>()) group->SetAlpha(isVisible ? 1.0f : 0.0f);
}

} // namespace game
