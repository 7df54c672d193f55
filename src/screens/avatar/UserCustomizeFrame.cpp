#include "screens/avatar/UserCustomizeFrame.h"

#include "assets/loader/ResMng.h"
#include "assets/pools/ObjectPoolMng.h"
#include "battle/actors/GlobalResourceTF.h"
#include "battle/stage/QZStage.h"
#include "core/scene/SceneObjects.h"
#include "core/sound/SoundMng.h"
#include "screens/avatar/UserCreateUI.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/BackgroundImageUI.h"

namespace game {

CLASS_TABLE(UserCustomizeFrame)

namespace {

constexpr std::int32_t DressingRoomStageID = 301;

} // namespace

void UserCustomizeFrame::OnCreate() {
    ComponentEx::OnCreate();
    ObjectPoolMng::Instance().InitializeActiveScenePool();
    SoundMng::Instance().Initialization();
}

void UserCustomizeFrame::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    StartRoutine(Holder<UserInfoTF>().userPartsData().charID < 1 ? OpenCreation() : LoadDressingRoom());
}

engine::Routine UserCustomizeFrame::OpenCreation() {
    QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::QuestOnStartScene,
                                   {QZQuestTriggerSystem::SceneType::ChracterCreate});
    co_await CreateAndOpenView<EmptyBackgroundUI>();
    co_await CreateAndOpenView<UserCreateUI>();
    completeLoadScene = true;
}

engine::Routine UserCustomizeFrame::LoadDressingRoom() {
    co_await GlobalResourceTF::Instance()->InitializationAsync(GlobalResourceTF::ResourceType::UserCustomize);
    const engine::Ref<QZStage> dressingRoom = QZStage::CreateStage(DressingRoomStageID);
    m_lacksDressingRoom = !dressingRoom || dressingRoom->LacksScript();
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnGameInitialize);
    if (QZStageTriggerSystem* triggers = QZTriggerSystem::Instance()) triggers->CachingTrigger();
    UI::Manager::UnloadUnusedAssets();
    QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::OnGameStart);
    completeLoadScene = true;
}

void UserCustomizeFrame::OnDestroy() {
    ComponentEx::OnDestroy();
    if (!completeLoadScene) StopAllRoutines();
    SundriesFunc::DestroyImmediate(QZStage::currentStage());
    if (const auto resources = GlobalResourceTF::Instance()) resources->Finalization();
    DontDestroyManager::Instance().Free(DontDestroyManager::PoolType::SceneObject);
    SoundMng::Instance().Finalization(SoundMng::Music::GoesOn);
    ObjectPoolMng::Instance().ResetPools();
    ResMng::Instance().Flush(PatchInfo::Assets::Destroy, PatchInfo::Manually::No);
}

} // namespace game
