/// One trigger: the events that fire it, the conditions that let it pass, and the actions that it then runs in order.
#pragma once

#include "triggers/engine/core/TriggerComponent.h"

#include <initializer_list>

namespace game {

class TriggerObject : public std::enable_shared_from_this<TriggerObject> {
public:
    enum class DoActionResult {
        FinishAction,
        WaitAction,              ///< on the same action as at the last poll
        WaitActionAndSendPacket, ///< on a later one
    };
    struct ConditionGroup {
        std::string name;
        std::vector<std::size_t> members; ///< places in listConditions
    };

    explicit TriggerObject(TriggerSystem& triggerSystem);
    ~TriggerObject();

    /// Appends it to the events, the conditions or the actions.
    void AddComponent(std::unique_ptr<TriggerComponent> component);
    /// Called after the last condition was added.
    void CalculateConditionGroup();

    /// Whether a firing passes: the first event of that type that matches, then the conditions, as far as they decide.
    bool DoCondition(TriggerEvent::EventType eventType);
    /// Polls the actions from the one that was waiting, until one waits or all are done.
    DoActionResult DoAction();

    // Each goes to the events, then the conditions, then the actions.

    void Finish();
    void Destroy();
    void Caching();
    engine::Routine CachingAsync();
    void ReloadSceneObject();
    engine::Routine ReloadSceneObjectAsync();

    /// Waiting, and never cached. Its condition groups are still to be calculated.
    std::shared_ptr<TriggerObject> Clone(TriggerSystem& system) const;

    bool HasEvent(std::initializer_list<TriggerEvent::EventType> eventTypes) const;
    bool HasCondition(std::initializer_list<TriggerCondition::ConditionType> conditionTypes) const;
    bool HasAction(std::initializer_list<TriggerAction::ActionType> actionTypes) const;

    /// As "Meadow, trigger 3 "First wave"", for the log.
    std::string Describe() const;

    bool repeat = false;
    std::string triggerName;
    bool enable = true;
    /// Its place in the file, by which peers name it.
    std::int32_t id = -1;
    std::vector<std::unique_ptr<TriggerEvent>> listEvents;
    std::vector<std::unique_ptr<TriggerCondition>> listConditions;
    std::vector<std::unique_ptr<TriggerAction>> listActions;
    /// "None" first, then in the order of their first members.
    std::vector<ConditionGroup> dicConditionGroup;
    std::int32_t doActionIndex = 0;
    std::int32_t lastDoActionIndex = -1;
    TriggerSystem& triggerSystem;
    /// Its actions are running.
    bool doUpdateTriggerAction = false;
    /// A run has reached its end.
    bool doComplete = false;
    bool needCaching = false;
    /// Bits that a kind of system sets in CalculateAdditionalFlag and reads in OnPreCondition.
    std::int32_t additionalFlag = 0;

private:
    friend class TriggerComponent;
    friend class TriggerSystem;

    template <class Visitor>
    void ForEachComponent(Visitor&& visit) const;
    bool DoConditionGroups();
    bool IsDestroyed() const { return !m_life; }

    /// Gone once it was destroyed; callbacks of its components watch it.
    std::shared_ptr<const void> m_life;
    bool m_isPolled = false;
};

} // namespace game
