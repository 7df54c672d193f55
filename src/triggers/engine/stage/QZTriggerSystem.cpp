#include "triggers/engine/stage/QZTriggerSystem.h"

#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"

namespace game {

CLASS_TABLE(QZTriggerSystem, FIELD(triggerAsset))

namespace {

QZStageTriggerSystem* g_currentStageScript = nullptr;

} // namespace

QZStageTriggerSystem* QZTriggerSystem::Instance() {
    return g_currentStageScript;
}

void QZTriggerSystem::OnEvent(TriggerEvent::EventType eventType, const TriggerArguments& arguments) {
    if (g_currentStageScript) g_currentStageScript->OnEvent(eventType, arguments);
}

QZTriggerSystem::QZTriggerSystem() : triggerSystem(std::make_shared<QZStageTriggerSystem>()) {}

bool QZTriggerSystem::Load(const std::string& assetPath) {
    return triggerSystem->Load(assetPath);
}

bool QZTriggerSystem::Load(const engine::Ref<engine::TextAsset>& textAsset) {
    if (!textAsset) return false;
    const bool isLoaded = triggerSystem->Load(textAsset);
    triggerAsset = nullptr;
    return isLoaded;
}

engine::Routine QZTriggerSystem::LoadAsync(engine::AssetRef<engine::TextAsset> textAsset) {
    if (!textAsset) co_return;
    // The routine is the caller's, and goes on when the stage is destroyed.
    const engine::Ref<QZTriggerSystem> host(this);
    co_await triggerSystem->LoadAsync(textAsset);
    if (host) triggerAsset = nullptr;
}

engine::Routine QZTriggerSystem::LoadAsync(std::string assetPath, DontDestroyManager::PoolType poolType,
                                           ResMng::Keep keep) {
    co_await triggerSystem->LoadAsync(std::move(assetPath), poolType, keep);
}

void QZTriggerSystem::OnCreate() {
    QZQuestTriggerManager::ForgetStage();
    g_currentStageScript = triggerSystem.get();
    if (loadOnCreate) Load(triggerAsset);
    ComponentEx::OnCreate();
}

void QZTriggerSystem::OnFrame() {
    triggerSystem->Update();
}

// The next stage's host may be there already; its script is left alone.
void QZTriggerSystem::OnDestroy() {
    triggerSystem->OnEvent(TriggerEvent::EventType::OnDestroyTrigger);
    ComponentEx::OnDestroy();
    if (g_currentStageScript == triggerSystem.get()) g_currentStageScript = nullptr;
    triggerSystem->Free();
}

} // namespace game
