/// The interpreter of one trigger file: a stage's, a quest's, a unit's mind, a deck's auto-play.
///
/// Owners keep a system by std::shared_ptr and call Free before they drop it. They may do so from within one of its own
/// actions: the system then stays until that call has returned. Routines keep the system that they work on.
#pragma once

#include "assets/loader/ResMng.h"
#include "engine/base/OrderedMap.h"
#include "triggers/engine/core/TriggerComponent.h"
#include "triggers/engine/core/TriggerEventAreas.h"
#include "triggers/engine/core/TriggerUnitGroups.h"
#include "triggers/engine/core/TriggerVariable.h"

#include <deque>
#include <functional>
#include <map>

namespace engine {
class TextAsset;
}

namespace game {

class TriggerDataAsset;
class TriggerRegistry;
class TriggerRelay;
class ViewController;

class TriggerSystem : public std::enable_shared_from_this<TriggerSystem>,
                      public TriggerUnitGroups,
                      public TriggerEventAreas {
public:
    using EventType = TriggerEvent::EventType;
    using PoolType = DontDestroyManager::PoolType;
    template <class T>
    using ByName = std::map<std::string, T, std::less<>>;

    struct ReserveEventParam {
        EventType eventType;
        TriggerArguments arguments;
    };

    /// Seconds of `timer` between two slow steps.
    static constexpr float updateInterval = 1.0f;

    // The components by name. A look-up builds the registry when it isn't there.

    static TriggerRegistry& GenerateClassCaching();
    static void ClearGeneratedClassCaching();
    static const TriggerComponentClass* GetComponentClass(TriggerComponent::ComponentType componentType,
                                                          std::string_view componentName);

    /// From time, value, in-tangent and out-tangent of each key; any other count of numbers gives the constant 1.
    static engine::Curve CreateAnimationCurve(std::string_view text);
    static engine::Curve CreateAnimationCurve(std::span<const float> data);
    static std::string GetAnimationCurveKey(const engine::Curve* curve);
    static std::vector<float> GetAnimationFloatArray(std::string_view raw);

    TriggerSystem();
    TriggerSystem(const TriggerSystem&) = delete;
    TriggerSystem& operator=(const TriggerSystem&) = delete;
    virtual ~TriggerSystem();

    // Loading. A fault of the file is logged with its place and gives false; no trigger of such a file fires.

    bool Load(const std::string& assetPath, PoolType poolType = PoolType::None, ResMng::Keep keep = ResMng::Keep::No);
    bool Load(const engine::Ref<engine::TextAsset>& textAsset);
    bool Load(const engine::Ref<TriggerDataAsset>& triggerDataAsset);
    /// Over frames, with the file's preload list. Ask `isLoaded` afterwards; a Free meanwhile ends it.
    engine::Routine LoadAsync(std::string assetPath, PoolType poolType = PoolType::None,
                              ResMng::Keep keep = ResMng::Keep::No);
    engine::Routine LoadAsync(engine::AssetRef<engine::TextAsset> textAsset);
    engine::Routine LoadAsync(engine::AssetRef<TriggerDataAsset> triggerDataAsset);
    /// Whether it holds a whole file.
    bool isLoaded() const { return m_isLoaded; }
    /// While a file is loaded over frames.
    engine::Ref<engine::Object> GetPreloadData(std::string_view assetName) const;

    /// Lets the components of the enabled triggers prepare their objects.
    void CachingTrigger();
    engine::Routine CachingTriggerAsync();
    /// Finds the scene's objects again after a load, for a system that outlives scenes.
    void ReloadSceneObject();
    engine::Routine ReloadSceneObjectAsync();

    /// A system with variables, areas and waiting triggers of its own.
    template <class T>
    std::shared_ptr<T> Clone() const {
        auto clone = std::make_shared<T>();
        CopyTo(*clone);
        return clone;
    }
    virtual void Free();
    /// Drops the units and who stands where, for a script that outlives its stage.
    void ForgetStage();

    // Running.

    /// The system's clock in seconds; the base's stands still.
    virtual float timer() const;
    /// Offers the event to its triggers in the order of the file; each that passes runs its first actions at once.
    /// An event that is raised meanwhile waits its turn.
    virtual void OnEvent(EventType eventType, const TriggerArguments& arguments = {});
    /// Once a frame. True when the slow step ran.
    virtual bool Update();
    /// Polls every running trigger once.
    void UpdateProcessTrigger();
    bool hasProcessingAction() const { return !listProcessTriggers.empty(); }

    template <class T>
    T GetArgument(int slot) const {
        return onEventArgs.Get<T>(slot);
    }
    int GetArgumentCount() const { return onEventArgs.Count(); }

    /// While it is on, a trigger that passes is sent to the relay, and runs when its id comes back.
    bool syncRelay() const { return m_relay != nullptr; }
    void SetSyncRelay(bool syncRelay);
    void OnRecvTriggerEvent(std::int32_t id);

    // The variables that the file declares; null for an unknown name.

    std::shared_ptr<TriggerCustomVariable> GetCustomVariable(std::string_view keyName) const;
    std::shared_ptr<TriggerCustomVariable> GetCustomVariable(const TriggerVariable& keyVariable) const;

    // What actions opened or added, under a name by which later actions find it. Null for an unknown name.

    /// Whether a view stays when its script ends. One that only the script would have closed must not.
    enum class Outlives { No, Yes };
    /// One of those views is still open, so the player is to do something.
    bool HasOpenView() const;

    void AddCreateUIInfo(std::string_view uiName, const engine::Ref<ViewController>& view,
                         Outlives outlives = Outlives::No);
    const std::vector<engine::Ref<ViewController>>* GetCreateUIInfo(std::string_view uiName) const;
    void CloseCreateUIInfo(std::string_view uiName);
    void AddCreateComponentInfo(std::string_view compName, const engine::Ref<engine::Component>& comp);
    const std::vector<engine::Ref<engine::Component>>* GetCreateComponentInfo(std::string_view compName) const;
    void DestroyCreateComponentInfo(std::string_view compName);

    /// The name of the loaded asset, for the log.
    std::string fileName;
    std::string groupName;
    /// In the order of the file, the built-in ones last.
    std::vector<std::shared_ptr<TriggerObject>> listTriggers;
    std::vector<std::shared_ptr<TriggerCustomVariable>> listCustomValues;

    /// `timer` as of the last update.
    float elapsedGameTime = 0.0f;
    float lastUpdateTime = 0.0f;
    /// Holds the update; events still start their triggers.
    bool pauseProcess = false;
    /// Set by an action: no later trigger is offered the event.
    bool breakEvent = false;
    /// The arguments of the event that was dispatched last.
    TriggerArguments onEventArgs;

    /// What actions made, by the name of its template; the slow step drops what is gone or inactive.
    ByName<std::vector<engine::Ref<engine::GameObject>>> dicCreateObjectInfo;

protected:
    /// For OnPreEvent: while it lives, an event is dispatched at once, ahead of the one that is being raised.
    ///
    ///     const CompanionScope companion(*this);
    ///     OnEvent(EventType::AIOnEmptyTarget);
    class CompanionScope {
    public:
        explicit CompanionScope(TriggerSystem& system);
        CompanionScope(const CompanionScope&) = delete;
        CompanionScope& operator=(const CompanionScope&) = delete;
        ~CompanionScope();

    private:
        TriggerSystem& m_system;
        TriggerArguments storeOnEventArgs;
        bool m_wasInCompanion;
    };

    /// Keeps the system and its triggers through a Free. An override that goes on after the base's call begins with
    /// one.
    class CallScope {
    public:
        explicit CallScope(TriggerSystem& system) : m_system(system) {
            if (system.m_callDepth++ == 0) ++s_chain.systemCount;
        }
        CallScope(const CallScope&) = delete;
        CallScope& operator=(const CallScope&) = delete;
        ~CallScope() {
            if (--m_system.m_callDepth == 0) m_system.EndOutermostCall();
        }

    private:
        TriggerSystem& m_system;
    };

    /// After the file's own triggers were loaded: the place to add built-in ones.
    virtual void CreateDefaultEvent();
    /// Called when a trigger is filed under one of its event types.
    virtual void CalculateAdditionalFlag(TriggerObject& triggerObject);
    /// Called when a trigger that passed is about to run.
    virtual void DoEnterAction(TriggerObject& triggerObject);
    /// Called before an event is dispatched or queued. Only a queued event keeps changes to its arguments.
    virtual void OnPreEvent(EventType eventType, TriggerArguments& arguments);
    /// Called after an event of the trigger matched, before its conditions are tested.
    virtual void OnPreCondition(EventType eventType, TriggerObject& triggerObject);
    virtual void UpdateCommonGlobalVariable();

    /// Appends a trigger that has nothing but an event of that name.
    void AddBuiltInTrigger(std::string_view eventName);
    /// Triggers are being tried or run, so an event that is raised now is only queued.
    bool isQueueingEvents() const { return doEventProcess; }

private:
    friend class TriggerFileReader;
    friend class TriggerObject;

    /// All that one call into a system sets off. Scripts answer one another, so their limit is a common one: with a
    /// limit for each, a loop through several would run for the product of them.
    struct EventChain {
        /// How many systems have a call on the stack.
        int systemCount;
        int queuedCount;
        /// No system takes an event until the first call has returned.
        bool isOverrun;
    };

    struct OpenedView {
        engine::Ref<ViewController> view;
        Outlives outlives;
    };

    void CopyTo(TriggerSystem& clone) const;
    void ListCustomValue(const std::shared_ptr<TriggerCustomVariable>& variable);
    void CalculateEventDictionary();

    void Dispatch(EventType eventType);
    void Start(TriggerObject& trigger);
    void ReserveEvent(EventType eventType, TriggerArguments arguments);
    void UpdateReserveEvent();
    void UpdateCustomValue();
    /// One look at the watched areas, with the events of those who entered and left.
    void UpdateEventAreaVariable();
    void ForgetClosedViews();
    void UpdateGarbageCreateEffect();
    void StopEndlessEvents(EventType eventType);
    void EndOutermostCall();

    /// The enabled triggers of each event type, as long as they can still fire.
    std::array<std::vector<TriggerObject*>, TriggerEventTypeCount> dicEvents;
    std::vector<TriggerObject*> listProcessTriggers;
    std::deque<ReserveEventParam> listReserveEvents;
    /// Several names may lead to one variable.
    engine::OrderedMap<std::string, std::shared_ptr<TriggerCustomVariable>> dicCustomValue;
    std::vector<std::shared_ptr<TriggerCustomVariable>> listUpdateCustomValue;
    ByName<std::vector<engine::Ref<ViewController>>> dicCreateUIInfo;
    std::vector<OpenedView> m_openedViews;
    ByName<std::vector<engine::Ref<engine::Component>>> dicCreateComponentInfo;
    ByName<engine::AssetRef<engine::Object>> dicPreloadData;
    std::vector<std::string> listPreloadingFileName;

    /// While it is set, events are queued.
    bool doEventProcess = false;
    /// A companion event is being dispatched.
    bool doPreEventProcess = false;

    std::unique_ptr<TriggerRelay> m_relay;
    bool m_isLoaded = false;
    /// Tells a load over frames that the system was freed, or loaded again, meanwhile.
    std::uint32_t m_freeCount = 0;
    /// The event on its way into OnEvent comes from the queue, whose loop also handles what it raises.
    bool m_isFromQueue = false;
    int m_callDepth = 0;
    const TriggerObject* m_lastStarted = nullptr;
    /// What a Free inside a call must not let go yet.
    std::vector<std::shared_ptr<const void>> m_keptForCall;

    static inline EventChain s_chain{};
};

} // namespace game
