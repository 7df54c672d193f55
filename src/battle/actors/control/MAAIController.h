/// Drives an actor by its script, and holds whom it has as its target and who has it.
#pragma once

#include "assets/loader/ResMng.h"
#include "assets/pools/HeldCopy.h"
#include "core/util/DeltaImp.h"
#include "engine/content/TextAsset.h"
#include "engine/objects/BoundEvent.h"

#include <map>

namespace game {

class QZActor;
class QZAITriggerSystem;
class TriggerEventArea;

/// Tells a script that its game has begun, even one that is switched off.
void StartUnitScript(QZAITriggerSystem& script);

/// The base of what drives an actor.
class MAControllerBase : public ComponentEx {
    ENGINE_CLASS(MAControllerBase, ComponentEx)

public:
    /// The new target and the one before; they may be the same.
    using OnChangeTargetDelegate = engine::Callback<const engine::Ref<QZActor>&, const engine::Ref<QZActor>&>;

    const engine::Ref<QZActor>& actorBase() const { return m_actorBase; }

    void InsertChangeTargetReceiver(const OnChangeTargetDelegate& func) { m_onChangeTargetDelegate.Add(func); }
    void RemoveChangeTargetReceiver(const OnChangeTargetDelegate& func) { m_onChangeTargetDelegate.Remove(func); }

protected:
    void OnCreate() override;

    engine::BoundEvent<const engine::Ref<QZActor>&, const engine::Ref<QZActor>&> m_onChangeTargetDelegate;

private:
    engine::Ref<QZActor> m_actorBase;
};

class MAAIController : public MAControllerBase {
    ENGINE_CLASS(MAAIController, MAControllerBase)

public:
    using PoolType = DontDestroyManager::PoolType;
    using LoadCallback = std::function<void(bool isLoaded)>;

    /// Whether a controller loads the script of its template when it is created.
    static inline bool loadOnAwake = true;

    /// Absent also when the target has gone back to its pool.
    engine::Ref<QZActor> targetActor() const;
    void SetTargetActor(const engine::Ref<QZActor>& actor);
    /// The nearest of `listSearchTarget`; absent when none is nearer than the root of `squaredReach`.
    engine::Ref<QZActor> NearestSearchTarget(float squaredReach) const;

    // A load frees the script that ran. One that fails leaves an empty script.

    void LoadAI(const engine::Ref<engine::TextAsset>& textAsset);
    void LoadAI(const std::string& assetPath, PoolType poolType, ResMng::Keep keep);
    engine::Routine LoadAIAsync(engine::Ref<engine::TextAsset> textAsset, LoadCallback callback);
    engine::Routine LoadAIAsync(std::string assetPath, PoolType poolType, ResMng::Keep keep, LoadCallback callback);
    enum class AllocateOnly { No, Yes };
    /// Takes the script, or has one more clone of it made ahead, only if the cache holds it.
    bool BypassLoad(const std::string& fullPathName, AllocateOnly allocateOnly);
    void FreeAI();
    /// Never null.
    const std::shared_ptr<QZAITriggerSystem>& triggerSystem() const { return m_aiTriggerSystem; }

    /// Asking for the state that the component has does nothing, and a delayed switch still comes.
    void EnableAI(bool enable, float delay = 0.0f);
    /// The script's next periodic step comes in `delta` seconds of the stage.
    void ResetInterval(float delta);

    void SetStageEventArea(std::int32_t key, const std::shared_ptr<TriggerEventArea>& area);
    /// Null for an unknown key.
    std::shared_ptr<TriggerEventArea> GetStageEventArea(std::int32_t key) const;
    int GetStageEventAreaCount() const { return static_cast<int>(m_dicStageEventArea.size()); }

    engine::AssetRef<engine::TextAsset> loadedAIAsset; ///< the script of the template, or the last one from an asset
    Held<QZActor> targetedMeActor;                     ///< who took this actor as its target last
    engine::Vector3 targetLastPosition;
    std::vector<engine::Ref<QZActor>> listSearchTarget; ///< kept for the script's searches
    /// The main action whose end clears the target; -1 for none.
    int maintenanceActionByClearTarget = -1;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    void Bind(std::shared_ptr<QZAITriggerSystem> system);
    std::function<void(const std::shared_ptr<QZAITriggerSystem>&)> BindThen(LoadCallback callback);
    /// Whether the script goes on in this frame.
    bool UpdateDelayedSwitch();
    bool IsDrivenByPeer() const;
    void OnChangeAction(bool isMixedAction, int changeActionIndex, int prevActionIndex);

    std::shared_ptr<QZAITriggerSystem> m_aiTriggerSystem;
    std::map<std::int32_t, std::shared_ptr<TriggerEventArea>> m_dicStageEventArea;
    Held<QZActor> m_targetActor;
    bool m_firstUpdate = true; // the script hasn't heard of the game's start yet
    int m_scriptsFreed = 0;    // a script that was asked for before the last one was freed comes too late
    DeltaImp m_delayedWorkAIDelta{0.0f, VariationType::Decrease, false}; // counts up to a start, down to a stop
};

} // namespace game
