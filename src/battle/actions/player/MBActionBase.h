/// The action player: plays the actions of an object's file frame by frame, and hands each signal that is reached to
/// its listeners.
///
/// One action plays on the main track, and any number of others on mixed tracks beside it. A track's frame is worked
/// out from the clock, never counted. Listeners may start, queue and stop actions at any time.
///
/// Its sources: MBActionBase.cpp (tracks), SignalFiring.cpp, GenericSignals.cpp, Maintenance.cpp (the objects and
/// sounds that signals make) and SignalChecks.cpp (what is prepared when a file is loaded).
#pragma once

#include "battle/actions/ActionBase.h"
#include "battle/actions/player/ActionTracks.h"
#include "engine/base/OrderedMap.h"

namespace engine {
class AudioSource;
class Material;
class Renderer;
} // namespace engine

namespace game {

class MBAniBase;
struct ActiveChildObjectSignal;
struct GameObjectStruct;
struct GameObjectToLayerEffectSignal;
struct MaintenanceEntry;
struct ProjectileSignal;
struct SoundSignal;
struct SoundStruct;

/// How a signal's object is made.
struct SpawnOptions {
    static constexpr int NotHeld = -1;

    bool canDuplicate = false;      ///< whether it is made while the signal's earlier one lives
    int maintenanceIndex = NotHeld; ///< the signal's place in the file
    std::string_view maintenanceAction = {};
    engine::Ref<engine::GameObject> offsetTrans = {}; ///< what it is placed by; the player's object without one
    engine::Vector3 offset = {};
    engine::Vector3 rot = {};
    engine::Vector3 scale = engine::Vector3::One();
    std::string_view parentBone = {};
    float scaleFactor = 1.0f; ///< for offset and scale, unless it hangs on a bone
    bool maintenanceDestroyImmediate = false;
    bool affectedParentPlaybackSpeed = true;
};

class MBActionBase : public ActionBase {
    ENGINE_CLASS(MBActionBase, ActionBase)

public:
    using ActionUpdateInfo = game::ActionUpdateInfo;
    using ActionQueueInfo = game::ActionQueueInfo;
    using GameObjectRef = engine::Ref<engine::GameObject>;

    /// The signal, when its range began and ends on the player's clock, its place in the file, and whether the range
    /// has just been entered.
    using OnSignalFunc = engine::Callback<ActionSignal&, double, double, int, bool>;
    /// Whether it is a mixed track, and the indexes of the new and the previous action; -1 for none.
    using OnChangeActionFunc = engine::Callback<bool, int, int>;
    using OnOutRangeSignalFunc = engine::Callback<ActionSignal&, int>;
    /// Appends the clips that are to be loaded with the file.
    using OnAdditionalAnimationFunc = engine::Callback<ActionNames&>;
    /// Whether it is the mixed tracks' rate, and the rate.
    using OnChangeFrameRateFunc = engine::Callback<bool, float>;

    static constexpr int LoopForever = -1;
    static constexpr float BlendOfPrevious = -1.0f;

    /// How the objects end that only the stopped action kept.
    enum class Objects { FadeOut, DestroyImmediate };
    enum class Listeners { Silent, Told };
    /// What stopping all mixed actions does to those that were started for a condition.
    enum class ConditionActions {
        KeepQueued,     ///< those that wait still start
        RestartPlaying, ///< those that play start anew
    };
    enum class Signals { Skip, Fire };
    /// Whether the objects that signals made follow the main track's rate.
    enum class Spawned { KeepTheirPace, Follow };
    enum class Insert { Append, Replace };
    /// Which of the held objects or sounds end when they are let go.
    enum class Ending { KeptByActions, All };

    MBActionBase();

    // Playing. A name that the file lacks starts nothing. `loopCount` is the number of repeats.

    void SetAction(const std::string& actionName, float frame = 0.0f, float blendFrame = 0.0f, int loopCount = 0);
    /// Starts at the next update, in place of any other that waits.
    void SetActionQueue(const std::string& actionName, int loopCount = 0, float blendFrame = BlendOfPrevious,
                        float startFrame = 0.0f);
    void SetMixedAction(const ActionStart& start);
    void SetMixedActionQueue(const ActionStart& start);
    void StopAction(Objects objects = Objects::FadeOut);
    /// The playing one of that name, or else the one that waits.
    void StopMixedAction(const std::string& actionName, Objects objects = Objects::FadeOut);
    void StopAllMixedAction(Listeners listeners, Objects objects, ConditionActions conditionActions);
    /// Leaves the main action's ranges and stops all mixed actions.
    void FlushOutRangeCurrentAction();
    /// Goes back from the end frame to the start frame, once.
    void SetForceLoopMainAction(int startFrame, int endFrame);
    /// For this frame only: the next update asks the clock again.
    void SetActionFrame(float frame, Signals signals);
    /// Queues the mixed actions that play here on the other player.
    void CloneMixedAction(MBActionBase& actionBase) const;
    /// Starts what waits and updates all tracks, inside the call.
    void ForceUpdate();
    /// For an object that comes into sight: starts what waits, and poses it in this frame, unblended.
    void CutToAction();

    /// The main action that waits, else the one that plays; empty for none.
    const std::string& GetCurrentAction() const;
    int GetCurrentActionIndex() const;
    std::shared_ptr<ActionElement> GetCurrentActionElement() const { return GetElement(GetCurrentAction()); }
    /// Queued or playing.
    bool ExistMixedAction(std::string_view actionName) const;
    float GetCurrentFrame() const { return m_updateMainActionInfo.curFrame; }
    bool IsInsideSignalRange(std::string_view signalName) const;
    bool IsInsideMixedSignalRange(std::string_view signalName) const;

    // What is being updated, for listeners.

    bool isMixedProcessSignal() const { return m_isMixedProcessSignal; }
    const std::string& currentUpdateActionName() const { return m_currentUpdateActionName; }
    int currentUpdateActionIndex() const { return m_currentUpdateActionIndex; }
    /// The frame of that action, as the clock has it.
    float currentUpdateActionTime() const { return m_currentUpdateActionTime; }

    // Time. At a rate of 0 a track stands still; when it goes on, it makes up for that time at once.

    double GetTime() const;
    bool useUnscaledTime() const { return m_useUnscaledTime; }
    void SetUseUnscaledTime(bool useUnscaledTime);
    float fps() const { return m_fps; }
    float mixedFps() const { return m_mixedFps; }
    void SetFPS(float changeFps, Spawned spawned);
    void SetMixedFPS(float changeFps);
    void InitFPS();

    // Listeners are called in the order of their adding, after the player's own. A shared listener hears of a signal
    // first, and may mute that one firing by ActionSignal::IsIgnore.

    void InsertSignalReceiver(OnSignalFunc func, Insert how) { Add(m_onSignalDelegate, func, how); }
    void InsertSharedSignalReceiver(OnSignalFunc func, Insert how) { Add(m_onSharedSignalDelegate, func, how); }
    void InsertInitSignalReceiver(FuncInit func, Insert how) { Add(CheckInitSignalFunc, func, how); }
    void InsertPreSignalReceiver(Func func, Insert how) { Add(CheckPreSignalFunc, func, how); }
    void InsertPostSignalReceiver(Func func, Insert how) { Add(CheckPostSignalFunc, func, how); }
    void InsertOnChangeActionReceiver(OnChangeActionFunc func) { m_onChangeActionDelegate.Add(func); }
    void InsertOutRangeSignalReceiver(OnOutRangeSignalFunc func) { m_onOutRangeSignalDelegate.Add(func); }
    void InsertAdditionalAnimationReceiver(OnAdditionalAnimationFunc func) { m_onAdditionalDelegate.Add(func); }
    void InsertOnChangeFrameRateReceiver(OnChangeFrameRateFunc func) { m_onChangeFrameRateDelegate.Add(func); }
    void RemoveSignalReceiver(const OnSignalFunc& func) { m_onSignalDelegate.Remove(func); }
    void RemoveSharedSignalReceiver(const OnSignalFunc& func) { m_onSharedSignalDelegate.Remove(func); }
    void RemoveInitSignalReceiver(const FuncInit& func) { CheckInitSignalFunc.Remove(func); }
    void RemovePreSignalReceiver(const Func& func) { CheckPreSignalFunc.Remove(func); }
    void RemovePostSignalReceiver(const Func& func) { CheckPostSignalFunc.Remove(func); }
    void RemoveOnChangeActionReceiver(const OnChangeActionFunc& func) { m_onChangeActionDelegate.Remove(func); }
    void RemoveOutRangeSignalReceiver(const OnOutRangeSignalFunc& func) { m_onOutRangeSignalDelegate.Remove(func); }
    void RemoveAdditionalAnimationReceiver(const OnAdditionalAnimationFunc& func) {
        m_onAdditionalDelegate.Remove(func);
    }
    void RemoveOnChangeFrameRateReceiver(const OnChangeFrameRateFunc& func) {
        m_onChangeFrameRateDelegate.Remove(func);
    }

    /// The player's own listener, for the kinds that any object can use. Whoever replaces it hands these on.
    void OnSignal(ActionSignal& signal, double signalStartTime, double signalEndTime, int signalArrayIndex,
                  bool firstEnterSignal);

    // An object or a sound of the main track is held while one of the actions plays that `maintenanceAction` names, and
    // one of a mixed track while all of them do. Without a name it is held until it ends by itself.

    /// Absent if none was made.
    GameObjectRef CreateGameObjectInternal(const GameObjectRef& objLoaded, const SpawnOptions& options);
    void PlaySoundInternal(SoundSignal& soundSignal, int maintenanceIndex, std::string_view maintenanceAction);
    /// For an object that somebody else made; of the options, those about holding count.
    void AddGameObjectMaintenance(const GameObjectRef& go, const SpawnOptions& options);
    void AddSoundMaintenance(int signalIndex, const engine::Ref<engine::AudioSource>& source,
                             std::string_view maintenanceAction);
    /// Whether one is held for that signal of the action that is being updated.
    bool IsMaintenanceObject(int signalIndex) const;
    bool IsMaintenanceSound(int signalIndex) const;
    /// 1 is their own pace. Effects of the camera follow it too.
    float GetMaintenanceObjectPlaybackSpeed() const;
    void ClearMaintenanceGameObject(Ending ending);
    void ClearMaintenanceSound(Ending ending);
    /// Ends the held objects that hang before the game's camera.
    void ClearOverlays();

    engine::Ref<MBAniBase> aniBase();
    /// The renderers on the object itself.
    const std::vector<engine::Ref<engine::Renderer>>& listRenderer();

    bool applyFrameByMaintenanceObject = false;
    bool destroyGameObjectImmediate = false; ///< for what a change of action ends

protected:
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

    void OnLoadAction() override;
    engine::Routine OnLoadActionAsync(UsingType usingType) override;

private:
    template <class Event>
    static void Add(Event& event, const typename Event::Listener& listener, Insert how) {
        if (how == Insert::Replace) event.RemoveAll();
        event.Add(listener);
    }

    // Tracks
    bool StartTrack(ActionUpdateInfo& info, const ActionStart& start, float offsetFps);
    void UpdateQueue();
    void UpdateMixedActions();
    void UpdateAction(ActionUpdateInfo& info, float offsetFps);
    bool PassEnd(ActionUpdateInfo& info, const ActionElement& element, float offsetFps);
    void EndTrack(ActionUpdateInfo& info);
    void StopMixedTrack(ActionUpdateInfo& info);
    void NoteUpdating(const ActionUpdateInfo& info);
    void KeepFrame(ActionUpdateInfo& info, float changeFps) const;
    bool IsMain(const ActionUpdateInfo& info) const { return &info == &m_updateMainActionInfo; }
    bool IsInsideSignalRange(const ActionUpdateInfo& info, std::string_view signalName) const;
    void ClearActionInfo();
    ActionNames ListMissingAnimations();
    void OnAdditionalAnimation(ActionNames& listAnimationName);

    // Firing
    void ProcessSignal(const ActionElement& element, float frame, float updateFps, ActionUpdateInfo& info);
    bool FireSignal(ActionSignal& signal, float frame, float updateFps, bool firstEnterSignal);
    void FlushOutRangeSignal(ActionUpdateInfo& info);

    // The generic kinds
    void OnOutRangeSignal(ActionSignal& signal, int signalArrayIndex);
    void SetAlpha(float alpha);
    void SetPartsActive(const ActiveChildObjectSignal& record, bool active);
    /// For the pool's next user: as they were before the signals.
    void RestoreOwnLooks();
    void StartLayerEffect(const ActionSignal& signal, double signalEndTime);
    void SpawnOnEffectLayer(const GameObjectToLayerEffectSignal& record, int signalArrayIndex);

    // Maintenance
    void Hold(MaintenanceEntry& entry, int signalIndex, std::string_view maintenanceAction);
    bool IsKept(const MaintenanceEntry& entry, bool isMixedAction, int changeActionIndex) const;
    void OnChangeAction(bool isMixedAction, int changeActionIndex, int prevActionIndex);
    void UpdateGameObjectMaintenance();
    void UpdateSoundMaintenance();

    // When a file is loaded and released
    void CheckPreSignal(ActionElement& element, int elementIndex, ActionSignal& signal, int signalArrayIndex,
                        ActionBase* actionBase);
    static void CheckPostSignal(ActionElement& element, int elementIndex, ActionSignal& signal, int signalArrayIndex,
                                ActionBase* actionBase);
    void PrepareProjectilePool(ProjectileSignal& record, const ActionBase& actionBase) const;

    ActionQueueInfo m_mainActionQueue;
    engine::OrderedMap<std::string, ActionQueueInfo*> m_dicMixedActionQueue;
    ActionUpdateInfo m_updateMainActionInfo;
    engine::OrderedMap<std::string, ActionUpdateInfo*> m_dicUpdateMixedActionInfo;
    ActionNames m_listReserveMixedQueueName; // kept for its memory, like the next
    std::vector<std::pair<ActionUpdateInfo*, uint32_t>> m_listUpdateMixedQueue;

    engine::BoundEvent<ActionSignal&, double, double, int, bool> m_onSignalDelegate;
    engine::BoundEvent<ActionSignal&, double, double, int, bool> m_onSharedSignalDelegate;
    engine::BoundEvent<bool, int, int> m_onChangeActionDelegate;
    engine::BoundEvent<ActionSignal&, int> m_onOutRangeSignalDelegate;
    engine::BoundEvent<ActionNames&> m_onAdditionalDelegate;
    engine::BoundEvent<bool, float> m_onChangeFrameRateDelegate;

    float m_fps = ActionFramesPerSecond;
    float m_mixedFps = ActionFramesPerSecond;
    int64_t m_changeFpsFrame = -1; // the engine's frame in which the main rate last changed
    bool m_useUnscaledTime = false;
    bool m_isStartingQueue = false;
    bool m_isMixedProcessSignal = false;
    std::string m_currentUpdateActionName;
    int m_currentUpdateActionIndex = -1;
    float m_currentUpdateActionTime = 0.0f;

    std::vector<GameObjectStruct*> m_listGameObjectMaintenance;
    std::vector<SoundStruct*> m_listSoundMaintenance;
    std::vector<std::pair<engine::Ref<engine::Material>, float>> m_ownAlphas;
    std::vector<std::pair<GameObjectRef, bool>> m_ownParts; // and whether they are active
    engine::Ref<MBAniBase> m_aniBaseCache;
    std::optional<std::vector<engine::Ref<engine::Renderer>>> m_listRendererCache;
};

} // namespace game
