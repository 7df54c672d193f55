#include "screens/lobby/LobbyFrame.h"

#include "assets/loader/ResMng.h"
#include "assets/pools/ObjectPoolMng.h"
#include "assets/thumbnails/ThumbnailTF.h"
#include "battle/actions/ActionCoreMng.h"
#include "battle/actions/motion/RootMotionMng.h"
#include "battle/actors/GlobalResourceTF.h"
#include "battle/actors/QZActor.h"
#include "battle/flow/GameTimerTF.h"
#include "battle/projectiles/QZProjectile.h"
#include "camera/cutscenes/QZCutscene.h"
#include "camera/input/InputHandler.h"
#include "camera/input/TouchReceiver.h"
#include "camera/rig/GCamera.h"
#include "core/ClassPool.h"
#include "core/sound/SoundMng.h"
#include "effects/objects/EffectLifetimes.h"
#include "engine/draw/scene/Camera.h"
#include "net/http/SessionManager.h"
#include "net/packets/FriendPackets.h"
#include "screens/lobby/QZLobbyStage.h"
#include "screens/lobby/balloons/TooltipProp.h"
#include "state/Holder.h"
#include "state/VisitFriendTF.h"
#include "state/inventory/DeckTF.h"
#include "state/stages/StageTF.h"
#include "triggers/ai/QZAITriggerContainer.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(LobbyFrame, METHOD(OnRecvChangeLobbyDeck), PROTOCOL_METHOD("ChangeLobbyDeck", Last), METHOD(OnSwitchLobby),
            CUSTOM_EVENT(SwitchLobbyFrame, First), METHOD(OnChangeFriendLobby), CUSTOM_EVENT(ChangeFriendLobby, First))

namespace {

constexpr float TapReach = 100.0f;

void ResetLobbyHolders() {
    if (const auto thumbnails = FindHolder<ThumbnailTF>()) thumbnails->ClearCache();
    Holder<LobbyTF>().doUpdate = false;
    Holder<GameTimerTF>().ResetTimer(TimerType::Stage, GameTimerTF::Enable::No);
    Holder<VisitFriendTF>().Reset();
    if (const auto resources = GlobalResourceTF::Instance()) resources->Finalization();
}

void ReleaseLobbyResources() {
    QZAITriggerContainer::Instance().Finalization();
    SoundMng::Instance().Finalization(SoundMng::Music::GoesOn);
    ActionCoreMng::Instance().Flush();
    RootMotionMng::Instance().Flush();
    AutoDestroyObject::ClearCache();
    ObjectPoolMng::Instance().FlushPools();
    QZProjectile::Flush(false);
    ClassPoolCleaner::ClearLeaks();
    ResMng::Instance().Flush(PatchInfo::Assets::Destroy, PatchInfo::Manually::No);
}

} // namespace

void LobbyFrame::OnCreate() {
    Base::OnCreate();
    s_instance = this;
    if (!ResMng::Instance().completeResourceAccess()) return;

    ObjectPoolMng::Instance().InitializeActiveScenePool();
    QZAITriggerContainer::Instance().Initialization();
    Holder<LobbyTF>().doUpdate = true;
    Holder<DeckTF>().RevertAll(); // an editor that went with the last scene has reverted nothing
    InputHandler::AddShortTapEvent(InputHandler::ShortTapHandler::To<&Self::OnShortTab>(this));
    CustomEventManager::Instance()->AddListener(*this);
    Association<QZActor>::ResetUniqueCount();
    createScheduler.SetLoadedCallback(std::bind_front(&LobbyFrame::OnActorCreateComplete, this));
}

void LobbyFrame::OnDestroy() {
    Base::OnDestroy();
    createScheduler.Cleanup();
    if (!completeLoadScene) StopAllRoutines();
    if (CustomEventManager::IsCreated()) CustomEventManager::Instance()->RemoveListener(*this);
    touchReceiverList.clear();
    tooltipPropList.clear();
    SundriesFunc::DestroyImmediate(currentStage);
    QZAITriggerContainer::Instance().Finalization();
    // At the client's end the holders may go before the scene does.
    if (FindHolder<LobbyTF>()) ResetLobbyHolders();
    ReleaseLobbyResources();
    InputHandler::RemoveShortTapEvent(InputHandler::ShortTapHandler::To<&Self::OnShortTab>(this));
    s_instance = nullptr;
}

// Loading

void LobbyFrame::OnFirstFrame() {
    Base::OnFirstFrame();
    mainCamera = engine::Camera::Main(); // not switched on yet while the scene is created
    StartRoutine(LoadLobby());
}

engine::Routine LobbyFrame::LoadLobby() {
    co_await GlobalResourceTF::Instance()->InitializationAsync(GlobalResourceTF::ResourceType::Lobby);
    CreateLobby();
    completeLoadScene = true;
}

void LobbyFrame::CreateLobby() {
    touchReceiverList.clear();
    TakeStage(QZStage::CreateStage(Holder<LobbyTF>().stageTableID()));
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnGameInitialize);
    if (QZStageTriggerSystem* triggers = QZTriggerSystem::Instance()) triggers->CachingTrigger();
    FinishLobby();
}

engine::Routine LobbyFrame::CreateLobbyAsync() {
    touchReceiverList.clear();
    co_await QZStage::CreateStageAsync(Holder<LobbyTF>().stageTableID(), std::bind_front(&LobbyFrame::TakeStage, this));
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnGameInitialize);
    if (QZStageTriggerSystem* triggers = QZTriggerSystem::Instance()) co_await triggers->CachingTriggerAsync();
    FinishLobby();
}

void LobbyFrame::TakeStage(const engine::Ref<QZStage>& stage) {
    currentStage = stage ? stage->As<QZLobbyStage>() : nullptr;
    if (currentStage) currentStage->SetEnvDayNight(StageTF::GetWorldType());
}

void LobbyFrame::FinishLobby() {
    UI::Manager::UnloadUnusedAssets();
    if (currentStage) {
        tooltipPropList = currentStage->Owner().GetComponentsInChildren<TooltipProp>(engine::Search::WithInactive);
        // The season's poster may still come.
        std::erase_if(tooltipPropList,
                      [](const auto& prop) { return !prop->Owner().IsActive() && !prop->IsOutOfSeason(); });
        ForEachTooltipProp(&TooltipProp::MakeProps);
    }
    FindTouchReceivers(Clear::No);
}

void LobbyFrame::ForEachTooltipProp(void (TooltipProp::*step)()) const {
    for (const engine::Ref<TooltipProp>& prop : tooltipPropList)
        if (prop) std::invoke(step, *prop);
}

// Each frame

void LobbyFrame::OnFrame() {
    if (!completeLoadScene) return;
    if (!IsWaitingCreateActorProcess) createScheduler.ProcessCreateActor();
    if (!firstUpdate && !UI::Manager::doSceneLoading()) StartGame();
}

void LobbyFrame::StartGame() {
    GameTimerTF& timers = Holder<GameTimerTF>();
    timers.ResetTimer(TimerType::Stage, GameTimerTF::Enable::Yes);
    firstUpdate = true;
    QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::QuestOnStartScene,
                                   {QZQuestTriggerSystem::SceneType::Lobby});
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnGameStart);
    timers.ResetTimer(TimerType::Stage, GameTimerTF::Enable::Yes);

    if (reservedVisitFriendUSN < 1) return;
    FriendLobbyRequest request;
    request.targetUserNo = reservedVisitFriendUSN;
    SessionManager::Instance().RequestHttpPost(request);
    reservedVisitFriendUSN = 0;
}

// Actors

void LobbyFrame::AddActorJob(const CreateActorJob& job) {
    if (!createScheduler.Contains(job.charListTableID)) createScheduler.Add(job);
}

void LobbyFrame::ClearWaitingCreateActor() {
    IsWaitingCreateActorProcess = false;
    createScheduler.Cleanup();
}

engine::Routine LobbyFrame::WaitCreateQueueAll() {
    co_await StartRoutine(createScheduler.WaitQueueAll());
}

engine::Routine LobbyFrame::WaitCreateQueueAndCleanup() {
    co_await StartRoutine(createScheduler.WaitQueueAndCleanup());
}

void LobbyFrame::OnActorCreateComplete(const engine::Ref<QZActor>& actor) {
    const engine::Ref<TouchReceiver> receiver = actor ? actor->GetComponent<TouchReceiver>() : nullptr;
    if (!receiver) return;
    receiver->RefreshCollider();
    touchReceiverList.push_back(receiver);
}

void LobbyFrame::OnRecvChangeLobbyDeck(const HttpResponsePacket& response) {
    if (!response.IsSuccess()) return;
    FindTouchReceivers(Clear::Yes);
    StartRoutine(RefreshLobbyDeck());
}

engine::Routine LobbyFrame::RefreshLobbyDeck() {
    co_await WaitCreateQueueAndCleanup();
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::LobbyOnRefreshLobbyDeck);
}

// Taps

void LobbyFrame::FindTouchReceivers(Clear clear) {
    if (clear == Clear::Yes) touchReceiverList.clear();
    for (const engine::Ref<TooltipProp>& prop : tooltipPropList) {
        const engine::Ref<TouchReceiver> receiver = prop ? prop->GetComponent<TouchReceiver>() : nullptr;
        if (!receiver) continue;
        receiver->RefreshCollider();
        // On its own it would also answer a tap on something that stands before it.
        receiver->SetEnabled(false);
        touchReceiverList.push_back(receiver);
    }
}

void LobbyFrame::OnShortTab(engine::Vector2 screenPoint) {
    if (touchReceiverList.empty() || !mainCamera || TouchReceiver::disableAllReceiver) return;
    if (!IsLobbyBare() || QZCutscene::HasStage() || TouchReceiver::IsTapStray()) return;

    const engine::Ray ray = mainCamera->RayThroughScreen(screenPoint);
    std::optional<engine::RayHit> nearest;
    engine::Ref<TouchReceiver> touched;
    for (const engine::Ref<TouchReceiver>& receiver : touchReceiverList) {
        if (!IsInPlay(receiver)) continue;
        for (const engine::Ref<engine::Collider>& collider : receiver->listCollider) {
            const std::optional<engine::RayHit> hit = collider ? collider->Cast(ray, TapReach) : std::nullopt;
            if (!hit || (nearest && hit->distance >= nearest->distance)) continue;
            nearest = hit;
            touched = receiver;
        }
    }
    if (touched) touched->SendTouchMessage("OnTouch", *nearest);
}

// A friend's lobby

void LobbyFrame::OnSwitchLobby(const CustomEvent& event) {
    m_isVisitFriendLobby = event.GetArgumentValue<bool>("isVisit").value_or(false);
    if (const auto rig = GCamera::main(); rig && rig->activeCamera()) rig->activeCamera()->Init();

    if (m_isVisitFriendLobby) {
        touchReceiverList.clear();
        ForEachTooltipProp(&TooltipProp::ApplyFriendLobbyState);
    } else {
        Holder<VisitFriendTF>().DeallocationDeckList(); // names its creatures by the medals of the visit
        Holder<VisitFriendTF>().Reset();
        FindTouchReceivers(Clear::Yes);
        ForEachTooltipProp(&TooltipProp::ApplyMyLobbyState);
    }
    CustomEventManager::Instance()->Dispatch(CustomEvent::Type::RefreshNewMark);
}

void LobbyFrame::OnChangeFriendLobby(const CustomEvent& event) {
    touchReceiverList.clear();
    ForEachTooltipProp(event.GetArgumentValue<bool>("isCapture").value_or(false) ? &TooltipProp::ApplyCaptureLobbyState
                                                                                 : &TooltipProp::ApplyFriendLobbyState);
}

} // namespace game
