#include "screens/gacha/directing/QZGachaStage.h"

#include "assets/loader/AssetLoads.h"
#include "assets/pools/ObjectPoolMng.h"
#include "battle/actions/ActionCoreMng.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/GlobalResourceTF.h"
#include "battle/actors/QZActor.h"
#include "camera/rig/GCamera.h"
#include "client/MainFrame.h"
#include "core/sound/SoundMng.h"
#include "effects/environment/LightmapToPrefab.h"
#include "engine/draw/scene/Camera.h"
#include "net/packets/ShopPackets.h"
#include "screens/gacha/directing/GachaDirectingCutScene.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/making/LastViewControllerData.h"
#include "ui/framework/manager/Manager.h"

namespace game {

using engine::Ref;

CLASS_TABLE(QZGachaStage, NEEDED_FIELD(gachaSlotRoot), FIELD(gachaSlotChangeSmokeEffect), FIELD(hideObjects))
CLASS_TABLE(GachaFrame)

Ref<QZGachaStage> QZGachaStage::Current() {
    return currentStage() ? currentStage()->As<QZGachaStage>() : nullptr;
}

void QZGachaStage::OnCreate() {
    QZStage::OnCreate();
    const Ref<GCamera> rig = GCamera::main();
    if (!rig) return;
    originalCameraPos = rig->Owner().LocalPosition();
    originalCameraRotation = rig->Owner().LocalEulerAngles();
    originalFov = rig->activeCamera() ? rig->activeCamera()->targetFov : rig->cameraBase()->FieldOfView();
}

void QZGachaStage::SetGachaSlot(std::int32_t actorID, Ref<QZActor>& model) {
    SundriesFunc::SetActive(gachaSlotChangeSmokeEffect, false);
    if (model) {
        model->Owner().SetActive(true);
    } else {
        model = QZActor::CreateActor(actorID, 1, {.usingType = UsingType::UI, .usePool = false});
        if (!model) return;
        model->Owner().SetParent(gachaSlotRoot);
        model->Owner().SetLocalPosition({});
        model->Owner().SetLocalRotation({});
        model->Owner().SetLocalScale(engine::Vector3::One());
    }
    model->actionBase()->StopAction();
    model->SetActionQueue(START_ACTION_NAME, QZActor::SameAction::Ignore);
    SundriesFunc::SetActive(gachaSlotChangeSmokeEffect, true);
}

void QZGachaStage::CreateGachaDirecting(std::int32_t goodsID, const BuyGoodsResponse& response) {
    if (m_creating.IsRunning()) return;
    m_drawnGoodsID = goodsID;
    m_lacksDirecting = false;
    if (gachaDirecting)
        gachaDirecting->Owner().SetActive(true);
    else
        m_creating = StartRoutine(CreateGachaDirectingAsync(goodsID, response));
}

engine::Routine QZGachaStage::CreateGachaDirectingAsync(std::int32_t goodsID, BuyGoodsResponse response) {
    LoadingIndicatorHold indicator(INDICATOR_KEY);
    indicator.Begin();
    co_await GachaDirectingCutScene::CreateGachaDirectingAsync(
        goodsID, [this](const Ref<GachaDirectingCutScene>& made) { gachaDirecting = made; });
    if (gachaDirecting) co_await gachaDirecting->InitializeAsync(goodsID, std::move(response));
    m_lacksDirecting = !gachaDirecting || gachaDirecting->step() == GachaDirectingStep::None;
    if (!m_lacksDirecting) ShowHideObjects(false);
}

void QZGachaStage::DestroyGachaDirecting() {
    using enum GachaDirectingStep;
    const GachaDirectingStep step = gachaDirecting ? gachaDirecting->step() : None;
    m_lacksDirecting = m_creating.IsRunning() || (step != None && step != CloseUI);
    m_creating.Stop();
    ShowHideObjects(true);
    // One whose making was stopped here is not the stage's yet.
    const Ref<GachaDirectingCutScene> made = std::exchange(gachaDirecting, nullptr);
    SundriesFunc::DestroyImmediate(Ref<engine::Component>(made ? made : GachaDirectingCutScene::currentScene));
    if (const Ref<GCamera> rig = GCamera::main()) {
        // The cutscene has left a takeover running, which would drag the camera back to its last shot.
        if (rig->activeCamera()) rig->SetActive(rig->activeCamera()->GetClass());
        rig->Owner().SetLocalPosition(originalCameraPos);
        rig->Owner().SetLocalEulerAngles(originalCameraRotation);
        if (rig->activeCamera()) rig->activeCamera()->targetFov = originalFov;
    }
    if (!lightmapBase()) return;
    lightmapBase()->ReleaseLightmap(LightmapToPrefab::ResetEmptyTexture::No);
    lightmapBase()->ApplyLightmap();
}

void QZGachaStage::ShowHideObjects(bool show) const {
    for (const Ref<engine::GameObject>& object : hideObjects)
        SundriesFunc::SetActive(object, show);
}

// The frame

void GachaFrame::OnCreate() {
    ComponentEx::OnCreate();
    ObjectPoolMng::Instance().InitializeActiveScenePool();
    SoundMng::Instance().Initialization();
}

void GachaFrame::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    StartRoutine(LoadStage());
}

engine::Routine GachaFrame::LoadStage() {
    const auto loaded = co_await LoadAssetAsyncOperation<engine::GameObject>::Start(
        SundriesFunc::GetAssetPath("Cutscene/Gacha/Base_Gacha_C01", ".prefab"));
    const bool hasStage = static_cast<bool>(SundriesFunc::Instantiate(loaded, UsePool::No));
    completeLoadScene = true; // also without a stage: the way back waits in line behind this load
    if (!hasStage)
        UI::Manager::LoadSceneAsync("LobbyScene", {.viewControllerData = UI::Manager::lastViewControllerData().Get(
                                                       "LobbyScene", DeepLink::Main)});
    else if (MainFrame::startupSceneName() == "GachaScene")
        DeepLinkManager::MoveWithDeepLinkAsync(UI::Manager::viewTable().GetDeepLinkInScene("GachaScene"));
}

void GachaFrame::OnDestroy() {
    ComponentEx::OnDestroy();
    if (!completeLoadScene) StopAllRoutines();
    if (const Ref<ViewController> screen = SundriesFunc::FindUIView("GachaUI")) screen->Close(Tween::No);
    SundriesFunc::DestroyImmediate(Ref<engine::Component>(GachaDirectingCutScene::currentScene));
    SundriesFunc::DestroyImmediate(Ref<engine::Component>(QZGachaStage::Current()));
    if (const auto resources = GlobalResourceTF::Instance()) resources->Finalization();
    ActionCoreMng::Instance().Flush();
    ObjectPoolMng::Instance().ResetPools();
    ResMng::Instance().Flush(PatchInfo::Assets::Destroy, PatchInfo::Manually::No);
}

} // namespace game
