/// What triggers are made of: events, conditions and actions. TriggerFamily.h shows how one is written.
#pragma once

#include "engine/objects/Routine.h"
#include "triggers/engine/core/TriggerArguments.h"
#include "triggers/engine/core/TriggerKinds.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

class TriggerObject;
class TriggerSystem;
struct ITriggerVariableData;
struct TriggerComponentClass;
struct TriggerRecordClass;

/// The parameters of one component as its file writes them; valid while the component is loaded.
struct TriggerParameters {
    struct Entry {
        std::string_view name;
        std::string_view text;
    };

    std::optional<std::string_view> Find(std::string_view name) const;

    std::vector<Entry> entries;
};

class TriggerComponent {
public:
    enum class ComponentType : std::int32_t { Event, Condition, Action };

    /// The record of a component without parameters; PARAMETERS hides both.
    using VariableData = ITriggerVariableData;
    static const TriggerRecordClass& RecordClass();

    /// A component of the class that is registered under the name, with no parameter set; null for an unknown name.
    static std::unique_ptr<TriggerComponent> CreateComponent(TriggerObject& triggerObject, ComponentType componentType,
                                                             std::string_view componentName);

    TriggerComponent(const TriggerComponent&) = delete;
    TriggerComponent& operator=(const TriggerComponent&) = delete;
    virtual ~TriggerComponent();

    /// Once the record is filled; false leaves the component out of its trigger. Not called for clones.
    virtual bool OnLoad(const TriggerParameters& parameters);
    /// Prepares objects before play. Only stages do so, and late: a component must also work without it.
    virtual void Caching();
    /// Like `Caching`, over frames. The component, its trigger and its system are kept until the routine ends.
    virtual engine::Routine CachingAsync();
    /// An event: whether this firing matches. A condition: whether it holds. An action: one poll, true when it is done.
    /// An Error that it lets out is logged with file and trigger, and counts as no match, as false, and as done.
    virtual bool Doing();
    /// Called at the end of the run of a trigger that doesn't repeat.
    virtual void Finish();
    /// Called when the system is freed.
    virtual void Destroy();
    virtual bool needCaching() const;
    /// A copy for a trigger of another system: the same parameters, that system's areas and variables, a fresh state.
    virtual std::unique_ptr<TriggerComponent> Clone(TriggerObject& newTrigger) const;

    // Scene objects among the parameters are found again by the paths that were written for them.

    void ReloadSceneObject();
    bool NeedReloadSceneObjectAsync() const;
    engine::Routine ReloadSceneObjectAsync();

    TriggerSystem& triggerSystem() const;
    /// Null for a name that files can't use.
    const TriggerRecordClass* recordClass() const;
    /// As "Meadow, trigger 3 "First wave", action Delay", for the log.
    std::string Describe() const;

    const ComponentType componentType;
    std::string_view componentName;
    std::unique_ptr<ITriggerVariableData> variableData;
    TriggerObject* triggerObject = nullptr;

protected:
    explicit TriggerComponent(ComponentType componentType);

    /// The system as one of its kinds; null for another.
    template <class System>
    System* FindSystem() const {
        return dynamic_cast<System*>(&triggerSystem());
    }
    /// For components that belong in the files of one kind of system; raises an Error in any other.
    template <class System>
    System& SystemAs() const {
        System* system = FindSystem<System>();
        if (!system) RaiseWrongSystem();
        return *system;
    }

    /// An argument of the event that the system dispatched last; slot 0 is the first.
    template <class T>
    T GetArgument(int slot) const {
        return Arguments().Get<T>(slot);
    }
    const TriggerArguments& Arguments() const;

    /// Starts a routine on the shared runner, where it outlives the trigger's run. The memory of the component, its
    /// trigger and its system is kept until it ends; the system may have been freed by then.
    engine::RoutineHandle StartRoutine(engine::Routine routine);
    /// A callback that does nothing once the system was freed: `Open(WhileAlive([this](Ref<View> view) { ... }))`.
    template <class Function>
    auto WhileAlive(Function function) const {
        return [life = Life(), function = std::move(function)]<class... Values>(Values&&... values) {
            if (!life.expired()) function(std::forward<Values>(values)...);
        };
    }

private:
    static std::unique_ptr<TriggerComponent> Create(TriggerObject& triggerObject, const TriggerComponentClass& made,
                                                    std::string_view componentName);
    virtual void SetKind(std::string_view name) = 0;
    [[noreturn]] void RaiseWrongSystem() const;
    std::weak_ptr<const void> Life() const;

    const TriggerComponentClass* m_class = nullptr;
};

class TriggerEvent : public TriggerComponent {
public:
    using EventType = TriggerEventType;
    static constexpr ComponentType Kind = ComponentType::Event;

    /// The first kind for a name that is none.
    static EventType GetComponentType(std::string_view componentName);

    EventType eventType{};

protected:
    TriggerEvent();

private:
    void SetKind(std::string_view name) final;
};

class TriggerCondition : public TriggerComponent {
public:
    using ConditionType = TriggerConditionType;
    static constexpr ComponentType Kind = ComponentType::Condition;
    static constexpr std::string_view DefaultGroup = "None";

    static ConditionType GetComponentType(std::string_view componentName);

    /// Reads the group; overrides call it.
    bool OnLoad(const TriggerParameters& parameters) override;
    std::unique_ptr<TriggerComponent> Clone(TriggerObject& newTrigger) const override;

    ConditionType conditionType{};
    /// A trigger passes when all conditions of one of its groups hold.
    std::string groupName{DefaultGroup};

protected:
    TriggerCondition();

private:
    void SetKind(std::string_view name) final;
};

class TriggerAction : public TriggerComponent {
public:
    using ActionType = TriggerActionType;
    static constexpr ComponentType Kind = ComponentType::Action;

    static ActionType GetComponentType(std::string_view componentName);

    ActionType actionType{};

protected:
    TriggerAction();

private:
    void SetKind(std::string_view name) final;
};

} // namespace game
