#include "battle/actors/control/MAAIController.h"

#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "triggers/ai/QZAITriggerContainer.h"
#include "triggers/ai/QZAITriggerSystem.h"

namespace game {

using engine::Ref;
using engine::Routine;

CLASS_TABLE(MAControllerBase)
CLASS_TABLE(MAAIController, FIELD(loadedAIAsset))

void MAControllerBase::OnCreate() {
    ComponentEx::OnCreate();
    m_actorBase = GetComponent<QZActor>();
}

void StartUnitScript(QZAITriggerSystem& script) {
    const bool wasActive = std::exchange(script.isActive, true);
    script.OnEvent(TriggerEventType::AIOnGameStart);
    script.isActive = wasActive;
}

// The engine's steps

void MAAIController::OnCreate() {
    MAControllerBase::OnCreate();
    Bind(std::make_shared<QZAITriggerSystem>());
    if (loadOnAwake && loadedAIAsset) LoadAI(Ref<engine::TextAsset>(loadedAIAsset));
    maintenanceActionByClearTarget = -1;

    // A pooled unit still has the targets of its last use.
    m_targetActor = targetedMeActor = nullptr;
    m_dicStageEventArea.clear();
    listSearchTarget.clear();
}

void MAAIController::OnEnable() {
    ResetInterval(0.0f);
    m_delayedWorkAIDelta.Reset(true);
}

void MAAIController::OnFirstFrame() {
    MAControllerBase::OnFirstFrame();
    actorBase()->actionBase()->InsertOnChangeActionReceiver(
        MBActionBase::OnChangeActionFunc::To<&MAAIController::OnChangeAction>(this));
}

void MAAIController::OnFrame() {
    MAControllerBase::OnFrame();
    if (!UpdateDelayedSwitch() || !actorBase()->initializeComplete) return;
    // The script may load another one, or end its actor.
    const std::shared_ptr<QZAITriggerSystem> script = m_aiTriggerSystem;
    if (actorBase()->IsDie()) {
        if (script->hasProcessingAction()) script->UpdateProcessTrigger();
        return;
    }

    if (std::exchange(m_firstUpdate, false)) {
        if (script->lastUpdateTime > script->timer()) script->lastUpdateTime = 0.0f;
        StartUnitScript(*script);
        if (!IsInPlay(actorBase())) return;
    }
    if (const Ref<QZActor> target = targetActor()) targetLastPosition = target->Owner().Position();
    if (IsDrivenByPeer()) return SetEnabled(false);

    if (!script->Update() || !IsInPlay(actorBase())) return;
    if (const Ref<QZActor> target = targetActor(); target && !target->IsDie() && target->CanTarget()) return;
    SetTargetActor(nullptr);
    actorBase()->OnAIEvent(TriggerEventType::AIOnEmptyTarget);
}

bool MAAIController::UpdateDelayedSwitch() {
    if (!m_delayedWorkAIDelta.Update(1.0f)) return true;
    const bool isStarting = m_delayedWorkAIDelta.varType() == VariationType::Increase;
    if (m_delayedWorkAIDelta.isActive()) return !isStarting;
    SetEnabled(isStarting);
    return false;
}

bool MAAIController::IsDrivenByPeer() const {
    const QZActor& actor = *actorBase();
    return (actor.IsRule(BattleRuleType::PvP) && !actor.IsLocalActor()) || actor.IsReplayLoaded();
}

void MAAIController::OnDisable() {
    m_delayedWorkAIDelta.Reset(true);
    // Where commands drive the actor, they go on aiming at its target.
    const Ref<QZActor>& actor = actorBase();
    if (actor && actor->battleRuleTF() && !actor->IsReplayLoaded() && !actor->IsRule(BattleRuleType::PvP))
        SetTargetActor(nullptr);
}

void MAAIController::OnDestroy() {
    if (actorBase() && actorBase()->actionBase())
        actorBase()->actionBase()->RemoveOnChangeActionReceiver(
            MBActionBase::OnChangeActionFunc::To<&MAAIController::OnChangeAction>(this));
    FreeAI();
    MAControllerBase::OnDestroy();
}

void MAAIController::EnableAI(bool enable, float delay) {
    if (IsEnabled() == enable) return;
    if (delay <= 0.0f) return SetEnabled(enable);
    SetEnabled(true);
    m_delayedWorkAIDelta.Reset(delay, enable ? VariationType::Increase : VariationType::Decrease, false);
}

void MAAIController::ResetInterval(float delta) {
    m_aiTriggerSystem->ResetInterval(delta);
}

// The target

Ref<QZActor> MAAIController::targetActor() const {
    return m_targetActor;
}

void MAAIController::SetTargetActor(const Ref<QZActor>& actor) {
    const Ref<QZActor> next = IsInPlay(actor) ? actor : nullptr;
    const Ref<QZActor> previous = targetActor();
    if (previous && previous->aiBase() && previous->aiBase()->targetedMeActor == actorBase())
        previous->aiBase()->targetedMeActor = nullptr;
    m_onChangeTargetDelegate.Call(next, previous);
    m_targetActor = next;
    if (next) next->aiBase()->targetedMeActor = actorBase();
}

Ref<QZActor> MAAIController::NearestSearchTarget(float squaredReach) const {
    Ref<QZActor> nearest;
    for (const Ref<QZActor>& actor : listSearchTarget) {
        if (!IsInPlay(actor)) continue;
        const float squaredDistance = LengthSquared(actor->Owner().Position() - Owner().Position());
        if (squaredDistance >= squaredReach) continue;
        squaredReach = squaredDistance;
        nearest = actor;
    }
    return nearest;
}

void MAAIController::OnChangeAction(bool isMixedAction, int changeActionIndex, int) {
    if (isMixedAction || maintenanceActionByClearTarget == -1 || maintenanceActionByClearTarget == changeActionIndex)
        return;
    maintenanceActionByClearTarget = -1;
    SetTargetActor(nullptr);
}

void MAAIController::SetStageEventArea(std::int32_t key, const std::shared_ptr<TriggerEventArea>& area) {
    m_dicStageEventArea[key] = area;
}

std::shared_ptr<TriggerEventArea> MAAIController::GetStageEventArea(std::int32_t key) const {
    const auto found = m_dicStageEventArea.find(key);
    return found == m_dicStageEventArea.end() ? nullptr : found->second;
}

// The script

void MAAIController::Bind(std::shared_ptr<QZAITriggerSystem> system) {
    m_aiTriggerSystem = std::move(system);
    m_aiTriggerSystem->aiBase = this;
    m_firstUpdate = true;
}

std::function<void(const std::shared_ptr<QZAITriggerSystem>&)> MAAIController::BindThen(LoadCallback callback) {
    return [self = Held<MAAIController>(this), freed = m_scriptsFreed,
            callback = std::move(callback)](const auto& system) {
        const bool isWanted = self && self->m_scriptsFreed == freed;
        if (isWanted)
            self->Bind(system);
        else
            QZAITriggerContainer::Instance().FreeAI(system);
        if (callback) callback(isWanted && system->isLoaded());
    };
}

void MAAIController::LoadAI(const Ref<engine::TextAsset>& textAsset) {
    FreeAI();
    loadedAIAsset = textAsset;
    Bind(QZAITriggerContainer::Instance().LoadAI(textAsset));
}

void MAAIController::LoadAI(const std::string& assetPath, PoolType poolType, ResMng::Keep keep) {
    FreeAI();
    loadedAIAsset = nullptr;
    Bind(assetPath.empty() ? std::make_shared<QZAITriggerSystem>()
                           : QZAITriggerContainer::Instance().LoadAI(assetPath, poolType, keep));
}

Routine MAAIController::LoadAIAsync(Ref<engine::TextAsset> textAsset, LoadCallback callback) {
    FreeAI();
    loadedAIAsset = textAsset;
    co_await QZAITriggerContainer::Instance().LoadAIAsync(textAsset, BindThen(std::move(callback)));
}

Routine MAAIController::LoadAIAsync(std::string assetPath, PoolType poolType, ResMng::Keep keep,
                                    LoadCallback callback) {
    FreeAI();
    loadedAIAsset = nullptr;
    if (assetPath.empty()) co_return BindThen(std::move(callback))(std::make_shared<QZAITriggerSystem>());
    co_await QZAITriggerContainer::Instance().LoadAIAsync(assetPath, poolType, keep, BindThen(std::move(callback)));
}

bool MAAIController::BypassLoad(const std::string& fullPathName, AllocateOnly allocateOnly) {
    QZAITriggerContainer& scripts = QZAITriggerContainer::Instance();
    if (fullPathName.empty() || !scripts.ExistAI(fullPathName)) return false;
    if (allocateOnly == AllocateOnly::Yes)
        scripts.AllocCloneAI(fullPathName);
    else
        LoadAI(fullPathName, PoolType::None, ResMng::Keep::No);
    return true;
}

void MAAIController::FreeAI() {
    ++m_scriptsFreed;
    QZAITriggerContainer::Instance().FreeAI(m_aiTriggerSystem);
}

} // namespace game
