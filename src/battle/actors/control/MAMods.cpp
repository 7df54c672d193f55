/*
 * Runs an extra script on an actor and, for a guard, keeps an alert state with its HUD. A load,
 * direct or asynchronous, frees the old script first, takes one from QZAITriggerContainer and ends
 * in OnLoadAI, which ties it to the actor's MAAIController. OnFrame then starts the script once
 * and goes on updating it. The infiltration mod passes its changes of state to that script as
 * events.
 */
#include "battle/actors/control/MAMods.h"

#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAAIController.h"
#include "screens/battle/InfiltrationHUD.h"
#include "triggers/ai/QZAITriggerContainer.h"
#include "triggers/ai/QZAITriggerSystem.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/ViewControllerStack.h"

namespace game {

CLASS_TABLE(MAModBase)
CLASS_TABLE(MAModDefence)
CLASS_TABLE(MAModLobby)
CLASS_TABLE(MAModInfiltration)
ENUM_TABLE(MAModInfiltration::AlertState, MEMBER(None), MEMBER(Patrol), MEMBER(Warning), MEMBER(Exposure))

void MAModBase::OnCreate() {
    ComponentEx::OnCreate();
    m_actorBase = GetComponent<QZActor>();
    m_aiBase = GetComponent<MAAIController>();
    m_firstUpdate = true;
}

void MAModBase::OnFrame() {
    ComponentEx::OnFrame();
    // The local copy keeps the script object alive for the rest of this call, even if the update
    // itself frees or replaces m_triggerSystem.
    const std::shared_ptr<QZAITriggerSystem> script = m_triggerSystem;
    if (!script || m_actorBase->IsDie() || !m_actorBase->initializeComplete) return;
    if (std::exchange(m_firstUpdate, false)) {
        script->lastUpdateTime = 0.0f;
        StartUnitScript(*script);
    }
    script->Update();
}

void MAModBase::OnDestroy() {
    FreeAI();
    ComponentEx::OnDestroy();
}

void MAModBase::LoadAI(const std::string& assetPath, PoolType poolType, ResMng::Keep keep) {
    FreeAI();
    OnLoadAI(QZAITriggerContainer::Instance().LoadAI(assetPath, poolType, keep));
}

engine::Routine MAModBase::LoadAIAsync(std::string assetPath, PoolType poolType, ResMng::Keep keep) {
    FreeAI();
    // A script is kept only if no FreeAI came since its load began. Say a first load notes 1 and a
    // second raises the count to 2: the first result finds 1 against 2 and goes back to the
    // container.
    const auto take = [self = Held<MAModBase>(this),
                       freed = m_scriptsFreed](const std::shared_ptr<QZAITriggerSystem>& result) {
        if (self && self->m_scriptsFreed == freed)
            self->OnLoadAI(result);
        else
            QZAITriggerContainer::Instance().FreeAI(result);
    };
    co_await QZAITriggerContainer::Instance().LoadAIAsync(assetPath, poolType, keep, take);
}

void MAModBase::OnLoadAI(const std::shared_ptr<QZAITriggerSystem>& result) {
    m_triggerSystem = result;
    if (result) result->aiBase = m_aiBase;
    m_firstUpdate = true;
}

void MAModBase::FreeAI() {
    // Counts even when no script is held, since this is what turns away a load still under way.
    ++m_scriptsFreed;
    if (m_triggerSystem) QZAITriggerContainer::Instance().FreeAI(std::exchange(m_triggerSystem, nullptr));
}

// MAModInfiltration

void MAModInfiltration::OnCreate() {
    MAModBase::OnCreate();
    m_hudUI = nullptr;
}

void MAModInfiltration::OnFirstFrame() {
    MAModBase::OnFirstFrame();
    ChangeAlertState(AlertState::Patrol);
}

void MAModInfiltration::OnDestroy() {
    m_hudUI = nullptr;
    // Has to come before the base frees the script, or the script wouldn't hear of the change to
    // None.
    if (actorBase()) ChangeAlertState(AlertState::None);
    MAModBase::OnDestroy();
}

void MAModInfiltration::ChangeAlertState(AlertState state) {
    if (actorBase()->isPlayableActor || state == m_currentAlertState) return;
    // Set before the script hears of it, so that asking for the same state from within the event
    // ends at the check above.
    m_currentAlertState = state;
    if (state != AlertState::None) CreateAlertHUD(state == AlertState::Patrol ? ShowNow::No : ShowNow::Yes);
    if (state == AlertState::Exposure && actorBase()->IsState(ActionState::Move)) actorBase()->CmdStop("Stand");
    if (const auto script = triggerSystem()) script->OnEvent(TriggerEventType::AIOnChangeAlertMode, {state});
}

void MAModInfiltration::CreateAlertHUD(ShowNow show) {
    if (actorBase()->isPlayableActor || !actorBase()->needBattleUnitHUD || !UI::Manager::inGame()) return;
    // A HUD that has closed is back in its pool, and may follow another guard by now.
    if (!m_hudUI || m_hudUI->attachActor() != actorBase()) {
        const engine::Ref<View> view = ViewPool::AddOrGetOperation("InfiltrationHUD").uiView();
        m_hudUI = view ? view->GetComponent<InfiltrationHUD>() : nullptr;
    }
    if (m_hudUI) m_hudUI->Open(actorBase(), show);
}

} // namespace game
