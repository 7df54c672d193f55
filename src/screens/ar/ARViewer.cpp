#include "screens/ar/ARViewer.h"

#include "assets/loader/AssetLoads.h"
#include "battle/flow/GameTimerTF.h"
#include "battle/stage/QZStage.h"
#include "camera/rig/GCamera.h"
#include "core/scene/SceneObjects.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/Camera.h"
#include "engine/input/Input.h"
#include "engine/objects/Layers.h"
#include "engine/physics/Colliders.h"
#include "screens/ar/ARHUDs.h"
#include "screens/battle/stage/BattleMenu.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "state/Holder.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

CLASS_TABLE(ARViewer, FIELD(startAlignment), FIELD(planeDetection), FIELD(getPointCloud), FIELD(enableLightEstimation),
            NEEDED_FIELD(objectRoot), NEEDED_FIELD(mapTransform), FIELD(isTestSkip))

namespace {

constexpr const char* FocusSquarePath = "Assets/Resources/Etc/AR/FocusSquareFinding.prefab";
constexpr float SmallestRootScale = 30.0f;
constexpr float LargestRootScale = 200.0f;

std::uint32_t ARLayerOnly() {
    return 1u << engine::Layers::Find("AR");
}

/// The line stays until the alarms are cleared.
void ShowGuidance(std::string_view textID) {
    MessageAlarmUI::ShowAlarm(textID, {.delta = 999.0f});
}

void ShowStage(bool show) {
    if (const engine::Ref<QZStage> stage = QZStage::currentStage()) stage->SetActiveCamera(CameraIndex::All, show);
}

/// A stage that clears the screen would wipe the phone's picture away.
void LetStageClear(bool clears) {
    if (const engine::Ref<QZStage> stage = QZStage::currentStage()) stage->SetCameraClearFlag(clears);
}

void AllowMultiTouch(bool allow) {
    engine::Input::SetMultiTouch(allow ? engine::Input::MultiTouch::On : engine::Input::MultiTouch::Off);
    if (InputHandler::IsCreated()) InputHandler::Instance()->SetMultiTouch(allow);
}

} // namespace

ARViewer::LocalPlace ARViewer::LocalPlace::Of(const engine::GameObject& object) {
    return {object.LocalPosition(), object.LocalRotation(), object.LocalScale()};
}

void ARViewer::LocalPlace::GiveTo(engine::GameObject& object) const {
    object.SetLocalPosition(position);
    object.SetLocalRotation(rotation);
    object.SetLocalScale(scale);
}

void ARViewer::OnCreate() {
    ComponentEx::OnCreate();
    s_instance = this;
    arManager = Owner().FindInterface<IARManager>();
    oriCameraParent = GCamera::main()->Owner().Parent();
    oriCamera = LocalPlace::Of(GCamera::main()->Owner());
    oriMapTransform = LocalPlace::Of(*mapTransform);
    oriObjectRoot = LocalPlace::Of(*objectRoot);
    InputHandler::AddDraggingStartEvent(engine::Callback<DragInfo>::To<&Self::OnDraggingStart>(this));
    InputHandler::AddDraggingEvent(engine::Callback<DragInfo>::To<&Self::OnDragging>(this));
    InputHandler::AddDraggingEndEvent(engine::Callback<DragInfo>::To<&Self::OnDraggingEnd>(this));
}

void ARViewer::OnDestroy() {
    Stop();
    InputHandler::RemoveDraggingStartEvent(engine::Callback<DragInfo>::To<&Self::OnDraggingStart>(this));
    InputHandler::RemoveDraggingEvent(engine::Callback<DragInfo>::To<&Self::OnDragging>(this));
    InputHandler::RemoveDraggingEndEvent(engine::Callback<DragInfo>::To<&Self::OnDraggingEnd>(this));
    ComponentEx::OnDestroy();
}

void ARViewer::Caching() {
    if (arManager) arManager->Caching();
    findingPrefab = SundriesFunc::LoadAsset<engine::GameObject>(FocusSquarePath, {.usePool = UsePool::No});
}

engine::Routine ARViewer::CachingAsync() {
    if (arManager) co_await arManager->CachingAsync();
    findingPrefab =
        co_await LoadAssetAsyncOperation<engine::GameObject>::Start(FocusSquarePath, {.usePool = UsePool::No});
}

// Beginning and end

void ARViewer::Init(const engine::Ref<engine::Camera>& target) {
    Owner().SetActive(true);
    // A second start must not take the camera's AR settings for those that it is to get back.
    if (GCamera::main()->Owner().Parent() == mapTransform) ReturnRig();
    AllowMultiTouch(true);
    GCamera::main()->Owner().SetParent(mapTransform);
    LocalPlace().GiveTo(GCamera::main()->Owner());
    ShowGuidance("AR_REPLAY_INFO_01");
    mapCamera = target;
    GCamera::main()->ChangeClipPlanes(this, {0.01f, mapCamera->FarPlane()});
    oriCameraCullingMask = mapCamera->LayerMask();
    mapCamera->SetLayerMask(ARLayerOnly());
    LetStageClear(false);
    StartSession();
    if (arManager)
        arManager->Init(target, &Owner(), {this, [this] { DetectPlaneListener(); }},
                        {this, [this] { isInterruptionEnd = true; }});
    if (!findingObject) findingObject = SundriesFunc::Instantiate(findingPrefab, UsePool::No);
    ShowFocusSquare(false);
    isReady = false;
}

void ARViewer::StartSession() {
    if (arManager) arManager->StartSession(startAlignment, planeDetection, getPointCloud, enableLightEstimation);
}

void ARViewer::Stop() {
    pinchList.clear();
    AllowMultiTouch(false);
    if (arManager) arManager->StopSession(IARManager::Finish::Yes);
}

void ARViewer::Pause() {
    Stop();
    ReturnRig();
    Owner().SetActive(false);
    LetStageClear(true);
    ShowStage(true);
    MessageAlarmUI::Clear();
    if (arManager) arManager->Pause();
    // Leaving in the middle of an interruption must not leave the game standing still.
    if (std::exchange(isInterrupted, false)) GamePause(false);
    isReady = false;
    isTestSkip = false;
    ShowFocusSquare(false);
    ARConfirmHUD::HideCurrent();
}

void ARViewer::ReturnRig() {
    GCamera::main()->Owner().SetParent(oriCameraParent);
    oriCamera.GiveTo(GCamera::main()->Owner());
    oriMapTransform.GiveTo(*mapTransform);
    oriObjectRoot.GiveTo(*objectRoot);
    GCamera::main()->RestoreClipPlanes(this);
    if (mapCamera) mapCamera->SetLayerMask(oriCameraCullingMask);
}

// Finding the surface

void ARViewer::OnFrame() {
    if (!isReady) ShowStage(false);
}

void ARViewer::OnLateFrame() {
    if (isInterruptionEnd) {
        if (!ProcessInterruptionEnd()) return;
        isInterruptionEnd = false;
    }
    if (arManager) arManager->Process();
}

void ARViewer::ShowFocusSquare(bool show) {
    SundriesFunc::SetActive(findingObject, show);
}

void ARViewer::DetectPlaneListener() {
    m_offering.Stop();
    m_offering = StartRoutine(OfferPlane());
}

engine::Routine ARViewer::OfferPlane() {
    co_await engine::WaitRealSeconds{1.0f};
    const engine::Ref<engine::GameObject> plane = arManager->GetPlaneTransform(0);
    if (!plane) co_return; // the search has begun anew meanwhile
    Plugins::utility().CallVibrate();
    findingObject->SetPosition(plane->Position());
    findingObject->SetRotation(plane->Rotation());
    ShowFocusSquare(true);
    ShowGuidance("AR_REPLAY_INFO_02");
    engine::AsyncStepExecutor::Start(ARConfirmHUD::Open({this, [this] { PlayGameMode(); }}));
}

void ARViewer::PlayGameMode() {
    if (std::exchange(isInterrupted, false)) {
        GamePause(false);
        QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnInterruptEndARSession);
    }
    isReady = true;
    ShowFocusSquare(false);
    MessageAlarmUI::Clear();
    mapCamera->SetLayerMask(0);
    ShowStage(true);
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnReadyARSession);
}

void ARViewer::ReRecognizing() {
    isReady = false;
    mapCamera->SetLayerMask(ARLayerOnly());
    ShowFocusSquare(false);
    MessageAlarmUI::Clear();
    ARConfirmHUD::HideCurrent();
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnRetryARRecognize);
    if (arManager) arManager->ReRecognizing(IARManager::Finish::No);
    StartSession();
}

// Interruptions

bool ARViewer::ProcessInterruptionEnd() {
    if (!mapCamera) return false;
    if (!isReady) {
        ReRecognizing();
        return true;
    }
    isReady = false;
    isInterrupted = true;
    mapCamera->SetLayerMask(ARLayerOnly());
    arManager->ReRecognizing(IARManager::Finish::Yes);
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnInterruptARSession);
    return true;
}

void ARViewer::ProcessingInterrupt() {
    StartSession();
    m_delayedPause.Stop();
    m_delayedPause = StartRoutine(PauseAfter(1.0f));
}

engine::Routine ARViewer::PauseAfter(float seconds) {
    co_await engine::WaitRealSeconds{seconds};
    GamePause(isInterrupted);
}

void ARViewer::GamePause(bool pause) {
    GameTimerTF& timers = Holder<GameTimerTF>();
    // An open menu has stopped the fight before, and leaves it to the viewer to go on.
    const float pace = timers.GetRootTimeScale(TimerType::Stage);
    if (pause && pace > 0.0f) reserveRootTimescale = pace;
    timers.ChangeRootTimeScale(TimerType::Stage, pause ? 0.0f : std::exchange(reserveRootTimescale, 1.0f), 0.0f);
    if (QZStageTriggerSystem* triggers = QZTriggerSystem::Instance()) triggers->pauseProcess = pause;
}

// Touches

void ARViewer::OnDraggingStart(DragInfo drag) {
    if (!IsDetectPlane()) return;
    drag.delta = {}; // the way since the press would count again with every move of the other finger
    if (std::ranges::count(pinchList, drag.touchId, &DragInfo::touchId) == 0) pinchList.push_back(drag);
    const auto square = findingObject ? findingObject->GetComponent<engine::Collider>() : nullptr;
    pickCollider = isReady || (square && mapCamera->RayThroughScreen(drag.pos).Hit(square->GetBounds()));
}

void ARViewer::OnDraggingEnd(DragInfo drag) {
    // Also while the surface is lost: the finger would else count as down for good.
    std::erase_if(pinchList, [&drag](const DragInfo& touch) { return touch.touchId == drag.touchId; });
}

void ARViewer::OnDragging(DragInfo drag) {
    const auto moved = std::ranges::find(pinchList, drag.touchId, &DragInfo::touchId);
    if (!IsDetectPlane() || moved == pinchList.end()) return;
    *moved = drag;
    pinchList.size() >= 2 ? Pinch(pinchList[0], pinchList[1]) : Drag(drag);
    moved->delta = {}; // each finger is told on its own, and its way counts once
}

void ARViewer::Pinch(const DragInfo& first, const DragInfo& second) {
    const engine::Vector2 now = second.pos - first.pos;
    const engine::Vector2 before = now - (second.delta - first.delta);
    const float change = (Length(before) - Length(now)) / (Length(engine::Screen::Size()) * 0.2f);
    const float scale = engine::Clamp(objectRoot->LocalScale().y + change * 30.0f, SmallestRootScale, LargestRootScale);
    objectRoot->SetLocalScale(engine::Vector3::One() * scale);
    objectRoot->SetLocalRotation(objectRoot->LocalRotation() *
                                 engine::Quaternion::FromTo({now.x, 0.0f, now.y}, {before.x, 0.0f, before.y}));
}

void ARViewer::Drag(const DragInfo& drag) {
    const auto onGround = [this, toMap = Inverse(mapTransform->LocalToWorld())](const engine::Vector2& point) {
        return toMap.Point(Util::CalPositionOnXZPlane(mapCamera->RayThroughScreen(point), {}));
    };
    const engine::Vector3 now = onGround(drag.pos);
    const engine::Vector3 before = onGround(drag.pos - drag.delta);
    if (pickCollider)
        mapTransform->SetLocalPosition(mapTransform->LocalPosition() + before - now);
    else
        objectRoot->SetLocalRotation(objectRoot->LocalRotation() * engine::Quaternion::FromTo(now, before));
}

} // namespace game
