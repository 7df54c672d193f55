/// A second script that some rules run on the other team's actors, beside their own and with the same target.
///
/// An actor finds its mod by the name "MAMod" and that of the rule.
#pragma once

#include "assets/loader/ResMng.h"
#include "core/ComponentEx.h"

namespace game {

class InfiltrationHUD;
class MAAIController;
class QZActor;
class QZAITriggerSystem;
enum class ShowNow;

class MAModBase : public ComponentEx {
    ENGINE_CLASS(MAModBase, ComponentEx)

public:
    using PoolType = DontDestroyManager::PoolType;

    /// Null until a script is loaded.
    const std::shared_ptr<QZAITriggerSystem>& triggerSystem() const { return m_triggerSystem; }

    void LoadAI(const std::string& assetPath, PoolType poolType, ResMng::Keep keep);
    engine::Routine LoadAIAsync(std::string assetPath, PoolType poolType, ResMng::Keep keep);
    void FreeAI();

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

    const engine::Ref<QZActor>& actorBase() const { return m_actorBase; }

private:
    void OnLoadAI(const std::shared_ptr<QZAITriggerSystem>& result);

    std::shared_ptr<QZAITriggerSystem> m_triggerSystem;
    engine::Ref<QZActor> m_actorBase;
    engine::Ref<MAAIController> m_aiBase;
    bool m_firstUpdate = true; // the script hasn't heard of the game's start yet
    int m_scriptsFreed = 0;    // a script that was asked for before the last one was freed comes too late
};

class MAModDefence : public MAModBase {
    ENGINE_CLASS(MAModDefence, MAModBase)
};

class MAModLobby : public MAModBase {
    ENGINE_CLASS(MAModLobby, MAModBase)
};

/// The mod of a guard. It keeps how alert the guard is, and shows that above it.
class MAModInfiltration : public MAModBase {
    ENGINE_CLASS(MAModInfiltration, MAModBase)

public:
    enum class AlertState : std::int32_t { None = -1, Patrol, Warning, Exposure };

    AlertState alertState() const { return m_currentAlertState; }
    /// The script hears of a change. A playable actor has none.
    void ChangeAlertState(AlertState state);
    void CreateAlertHUD(ShowNow show);

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    AlertState m_currentAlertState = AlertState::None;
    engine::Ref<InfiltrationHUD> m_hudUI;
};
ENGINE_ENUM(MAModInfiltration::AlertState)

} // namespace game
