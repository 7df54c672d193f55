#include "screens/lobby/photo/LobbyUnitInteractionUI.h"

#include "assets/pools/ObjectPoolMng.h"
#include "battle/actors/QZActor.h"
#include "camera/rig/GCamera.h"
#include "core/scene/SceneObjects.h"
#include "core/util/MathEx.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Random.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Image.h"
#include "engine/draw/scene/Camera.h"
#include "engine/input/Gyroscope.h"
#include "engine/physics/CapsuleMover.h"
#include "logs/ZTLogManager.h"
#include "screens/deck/EditDeckUI.h"
#include "screens/lobby/FirstUnitOf.h"
#include "screens/lobby/LobbyDecoManager.h"
#include "screens/lobby/LobbyPhoto.h"
#include "screens/lobby/QZLobbyStage.h"
#include "screens/lobby/photo/GyroCamera.h"
#include "screens/lobby/photo/PhoneCamera.h"
#include "sdk/plugins/PermissionHelper.h"
#include "state/Holder.h"
#include "state/LobbyTF.h"
#include "state/inventory/QZMedal.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/LobbyRows.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/views/SerialContentsViews.h"
#include "ui/framework/widgets/TopTitle.h"
#include "ui/framework/widgets/UITextTypeWriter.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(LobbyUnitInteractionUI, NEEDED_FIELD(topTitleBarPrefabParts), NEEDED_FIELD(txtMessage),
            NEEDED_FIELD(contentsList), NEEDED_FIELD(gyroCamera), NEEDED_FIELD(phoneCamera), NEEDED_FIELD(gyroObjRoot),
            NEEDED_FIELD(screenshotContents), NEEDED_FIELD(compassImg), NEEDED_FIELD(fadeGroup),
            FIELD(compassFadeCurve), NEEDED_FIELD(animationCamera),
            WRITE_ONLY_PROPERTY(selectTriggerGroupID, SetSelectTriggerGroupID), TRIGGER_ACCESS,
            WRITE_ONLY_PROPERTY(cullingOnOff, SetCullingOnOff), TRIGGER_ACCESS, METHOD(OnClickInteraction),
            METHOD(OnShakeListener), METHOD(OnClickDeckPosition), METHOD(OnClickAR), METHOD(StartARMode),
            METHOD(OnClickTakeScreenShot), METHOD(OnClickShareScreenShot))

namespace {

void LogDialogOf(std::int32_t charID) {
    for (int slot = 0; slot < LobbyTF::deckCount; ++slot)
        if (const engine::Ref<QZMedal> medal = Holder<LobbyTF>().GetDeckMedal(slot);
            medal && medal->charListTableID() == charID)
            return ZTLogManager::Instance().LobbyDialog(medal);
}

void SetStageCamerasActive(bool active) {
    if (const engine::Ref<QZStage> stage = QZStage::currentStage()) stage->SetActiveCamera(CameraIndex::All, active);
}

void DestroyMedalCopy(const engine::Ref<QZActor>& actor) {
    if (!actor) return;
    const std::string poolName = actor->Name();
    SundriesFunc::DestroyImmediate(engine::Ref(&actor->Owner()));
    ObjectPoolMng::Instance().Deallocation(poolName);
}

} // namespace

engine::Routine LobbyUnitInteractionUI::OpenView() {
    return CreateAndOpenView<LobbyUnitInteractionUI>();
}

void LobbyUnitInteractionUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!first && !selectedActor) return Close(Tween::No); // another deck has come into the garden meanwhile
    engine::Gyroscope::SetEnabled(true);
    shakeCounter = 0;
    contentsList->OpenContent(0);
    Parts::Show(txtMessage, false);
}

void LobbyUnitInteractionUI::OnViewDidDisappear(bool last) {
    Base::OnViewDidDisappear(last);
    // A screen that covers this one ends camera mode too: the stage's cameras would stay off.
    if (!contentsList->IsFirstStep()) LeaveCameraMode();
    StopInteraction();
    if (!last) return;
    if (selectedActor) selectedActor->CmdLook(oriTargetForward, Immediate::No);
    interactionList.clear();
    selectedActor = nullptr;
}

void LobbyUnitInteractionUI::OnBackPressed(bool pressed) {
    if (contentsList->IsFirstStep())
        Base::OnBackPressed(pressed);
    else if (!screenshotContents->IsFirstStep())
        screenshotContents->OpenBeforeStep();
    else
        LeaveCameraMode();
}

void LobbyUnitInteractionUI::OnViewOverlayed() {
    Base::OnViewOverlayed();
    if (!contentsList->IsFirstStep()) LeaveCameraMode();
    Close();
}

// The medal in the lobby

void LobbyUnitInteractionUI::SetSelectTriggerGroupID(std::int32_t groupID) {
    if (const engine::Ref<QZActor> touched = FirstUnitOf(groupID)) selectedActor = touched;
    if (!selectedActor) return;
    const std::int32_t charID = selectedActor->charListTableID();
    if (Parts::RowOf<THCharList>(charID)) {
        topTitleBarPrefabParts->SetTitleByTableID("LOBBY_QZ_TITLE");
        interactionList = GTableMng::Instance().Value2Items<THLobbyInteract>("charID", charID);
    }
    oriTargetForward = selectedActor->Owner().Forward();
    selectedActor->CmdLook(Normalize(MathEx::IgnoreYAxis(-GCamera::main()->Owner().Forward())), Immediate::No);
    LogDialogOf(charID);
}

void LobbyUnitInteractionUI::SetCullingOnOff(bool) {
    if (const engine::Ref<QZLobbyStage> stage = QZLobbyStage::Current())
        stage->DecoManager()->RestoreCulledObject(0.5f);
}

void LobbyUnitInteractionUI::OnClickInteraction() {
    if (!selectedActor || isDoingInteraction || interactionList.empty()) return;
    const int index = engine::Random::Shared().Range(0, static_cast<int>(interactionList.size()));
    m_interaction.Stop();
    m_interaction = StartRoutine(Interact(*interactionList[static_cast<size_t>(index)]));
}

engine::Routine LobbyUnitInteractionUI::Interact(const THLobbyInteract& row) {
    isDoingInteraction = true;
    selectedActor->CmdAction(std::string(row.emotion));
    Parts::Show(txtMessage, true);
    txtMessage->TypeText(StringMng::Get(row.dialog));
    co_await engine::WaitSeconds{1.0f};
    isDoingInteraction = false;
}

void LobbyUnitInteractionUI::StopInteraction() {
    m_interaction.Stop();
    isDoingInteraction = false;
    Parts::Show(txtMessage, false);
}

void LobbyUnitInteractionUI::OnShakeListener() {
    if (++shakeCounter < CHECK_STUN_ACTION_CNT) return;
    shakeCounter = 0;
    StopInteraction();
    m_stun.Stop();
    if (selectedActor) m_stun = selectedActor->StartRoutine(Stun(*selectedActor));
}

engine::Routine LobbyUnitInteractionUI::Stun(QZActor& actor) {
    actor.CmdAction("Lobby_Stun");
    co_await engine::WaitRealSeconds{3.0f};
    actor.CmdAction("Lobby_Stand");
}

void LobbyUnitInteractionUI::OnClickDeckPosition() {
    CloseIfPossible(Tween::No);
    engine::AsyncStepExecutor::Start(EditDeckUI::OpenLobbyDeck());
}

// Camera mode

void LobbyUnitInteractionUI::OnClickAR() {
    if (!engine::Gyroscope::IsSupported()) return MessageAlarmUI::Refuse("LOBBY_QZ_CAM_ERROR");
    StopInteraction();
    shakeCounter = 0;
    if (PermissionHelper::HasAccessCameraAndExternalPermission()) return contentsList->OpenNextStep();
    StartRoutine(PermissionHelper::RequestAccessCameraAndExternalPermission([this](bool isGranted) {
        isGranted ? contentsList->OpenNextStep() : MessageAlarmUI::Refuse("LOBBY_QZ_CAM_ALT");
    }));
}

void LobbyUnitInteractionUI::StartARMode() {
    Parts::Show(phoneCamera, true);
    phoneCamera->Play(engine::CameraFacing::Rear, {this, [this] { OnCameraStarted(); }},
                      {this, [this] { FailCameraMode(); }});
}

void LobbyUnitInteractionUI::OnCameraStarted() {
    if (!gyroCamera->Init(GCamera::main()->cameraBase()->FieldOfView(), phoneCamera->RenderTexture()))
        return FailCameraMode();
    screenshotContents->OpenContent(0);
    ++m_cameraTurn;
    if (selectedActor) engine::AsyncStepExecutor::Start(AttachGyroActor(this, selectedActor->charListTableID()));
    SetStageCamerasActive(false);
}

void LobbyUnitInteractionUI::FailCameraMode() {
    MessageAlarmUI::Refuse("LOBBY_QZ_CAM_ERROR");
    StartRoutine(LeaveOnceOpened());
}

engine::Routine LobbyUnitInteractionUI::LeaveOnceOpened() {
    co_await engine::NextFrame();
    LeaveCameraMode();
}

void LobbyUnitInteractionUI::LeaveCameraMode() {
    ++m_cameraTurn;
    SetStageCamerasActive(true);
    phoneCamera->Stop();
    Parts::Show(phoneCamera, false);
    gyroCamera->Release();
    contentsList->OpenContent(0);
    engine::Gyroscope::SetEnabled(true);
    DestroyMedalCopy(std::exchange(gyroActor, nullptr));
}

engine::Routine LobbyUnitInteractionUI::AttachGyroActor(engine::Ref<Self> self, std::int32_t charID) {
    const auto place = [self, turn = self->m_cameraTurn](const engine::Ref<QZActor>& actor) {
        if (self && self->m_cameraTurn == turn && actor)
            self->PlaceGyroActor(actor);
        else
            DestroyMedalCopy(actor);
    };
    return QZActor::CreateActorAsync(charID, 1, {.usingType = UsingType::UI}, place);
}

void LobbyUnitInteractionUI::PlaceGyroActor(const engine::Ref<QZActor>& actor) {
    gyroActor = actor;
    Parts::Enable(actor->ccBase(), false);
    engine::GameObject& copy = actor->Owner();
    const engine::Vector3 eye = gyroCamera->Owner().Position();
    copy.SetParent(gyroObjRoot);
    copy.SetLocalPosition({});
    copy.SetForward(eye - gyroObjRoot->Position());
    const auto bearing =
        engine::Quaternion::AngleAxis(engine::Random::Shared().Range(0.0f, 360.0f), engine::Vector3::Up());
    copy.SetPosition(eye + bearing * (copy.Position() - eye));
    copy.SetRotation(bearing * copy.Rotation());
    if (const auto* character = Parts::RowOf<THCharList>(actor->charListTableID()))
        MessageAlarmUI::ShowAlarmByText(
            StringMng::Instance().GetFormattedString("LOBBY_QZ_CAM_MSG", StringMng::Get(character->name)));
}

void LobbyUnitInteractionUI::OnFrame() {
    Base::OnFrame();
    if (!phoneCamera->IsPlaying() || !gyroActor) return;
    const engine::GameObject& eye = gyroCamera->Owner();
    const engine::Vector3 toMedal = Normalize(MathEx::IgnoreYAxis(gyroActor->Owner().Position() - eye.Position()));
    const engine::Vector3 ahead = Normalize(MathEx::IgnoreYAxis(eye.Forward()));
    // Positive while the medal is to the right.
    const float angle = engine::Degrees(std::atan2(Cross(ahead, toMedal).y, Dot(ahead, toMedal)));
    compassImg->Owner().SetLocalEulerAngles({0.0f, 0.0f, -angle});
    fadeGroup->SetAlpha(compassFadeCurve.Evaluate(std::abs(angle) / FADE_START_ANGLE));
}

void LobbyUnitInteractionUI::OnClickTakeScreenShot() {
    animationCamera->Play();
    capturedPath.clear();
    LobbyPhoto::Take(*this, [this](const std::string& path) {
        ZTLogManager::Instance().LobbyScreenshot();
        screenshotContents->OpenNextStep();
        capturedPath = path;
    });
}

void LobbyUnitInteractionUI::OnClickShareScreenShot() {
    LobbyPhoto::Share(capturedPath);
    screenshotContents->OpenBeforeStep();
}

} // namespace game
