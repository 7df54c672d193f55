/*
 * Runs one trigger: a firing is tested against the events and condition groups, and the actions
 * are then polled in order, over as many calls as they need. Components are added first and the
 * condition groups calculated afterwards, since a group holds indices into listConditions.
 * doActionIndex carries the place of the waiting action from one poll to the next. A component's
 * call may destroy the trigger, so m_life is tested before each further poll.
 */
#include "triggers/engine/core/TriggerObject.h"

#include "core/util/RaisedFlag.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "triggers/engine/core/TriggerSystem.h"

namespace game {

namespace {

/// An error ends one component's call, and never its trigger or its system.
void CallComponent(TriggerComponent& component, void (TriggerComponent::*step)()) {
    try {
        (component.*step)();
    } catch (...) {
        engine::Log::CurrentException(component.Describe());
    }
}

/// An action that fails is done; an event or a condition that fails doesn't hold.
bool PollComponent(TriggerComponent& component) {
    try {
        return component.Doing();
    } catch (...) {
        engine::Log::CurrentException(component.Describe());
        // Counting a failed action as done lets DoAction move past it; with false it would be
        // polled again and hold up the actions behind it.
        return component.componentType == TriggerComponent::ComponentType::Action;
    }
}

// The two unnamed pointers live in the coroutine's frame and keep the system and the trigger,
// which owns the component, alive while caching is suspended.
engine::Routine CacheComponent(std::shared_ptr<TriggerSystem>, std::shared_ptr<TriggerObject>,
                               TriggerComponent& component) {
    try {
        co_await component.CachingAsync();
    } catch (...) {
        engine::Log::CurrentException(component.Describe());
    }
}

template <class Kind>
void AppendComponent(std::vector<std::unique_ptr<Kind>>& list, std::unique_ptr<TriggerComponent> component) {
    // The cast is unchecked and relies on componentType, by which AddComponent picked the list.
    list.emplace_back(static_cast<Kind*>(component.release()));
}

template <class Component, class Kind>
bool HasAnyKind(const std::vector<std::unique_ptr<Component>>& list, Kind Component::* kind,
                std::initializer_list<Kind> kinds) {
    return std::ranges::any_of(list, [&](const std::unique_ptr<Component>& component) {
        return std::ranges::find(kinds, (*component).*kind) != kinds.end();
    });
}

} // namespace

TriggerObject::TriggerObject(TriggerSystem& triggerSystem)
    : triggerSystem(triggerSystem), m_life(std::make_shared<bool>()) {}

TriggerObject::~TriggerObject() = default;

template <class Visitor>
void TriggerObject::ForEachComponent(Visitor&& visit) const {
    for (const auto& event : listEvents)
        visit(*event);
    for (const auto& condition : listConditions)
        visit(*condition);
    for (const auto& action : listActions)
        visit(*action);
}

void TriggerObject::AddComponent(std::unique_ptr<TriggerComponent> component) {
    // Once raised by one component the flag stays up; a component without a record doesn't count.
    if (component->variableData && component->needCaching()) needCaching = true;
    switch (component->componentType) {
    case TriggerEvent::Kind:
        return AppendComponent(listEvents, std::move(component));
    case TriggerCondition::Kind:
        return AppendComponent(listConditions, std::move(component));
    case TriggerAction::Kind:
        return AppendComponent(listActions, std::move(component));
    }
}

void TriggerObject::CalculateConditionGroup() {
    // Starts over at each call. The default group goes in even if no condition names it, so it may
    // stay empty.
    dicConditionGroup = {{std::string(TriggerCondition::DefaultGroup), {}}};
    for (std::size_t index = 0; index < listConditions.size(); ++index) {
        const std::string& name = listConditions[index]->groupName;
        const auto group = std::ranges::find(dicConditionGroup, name, &ConditionGroup::name);
        if (group == dicConditionGroup.end())
            dicConditionGroup.push_back({name, {index}});
        else
            group->members.push_back(index);
    }
}

// A component may free the system from within its call; no other is asked after that.
bool TriggerObject::DoCondition(TriggerEvent::EventType eventType) {
    for (const auto& event : listEvents) {
        if (event->eventType != eventType || IsDestroyed() || !PollComponent(*event)) continue;
        triggerSystem.OnPreCondition(eventType, *this);
        // The first event that matches settles the answer: if the conditions then fail, later
        // events of the same type aren't asked.
        return DoConditionGroups() && !IsDestroyed();
    }
    return false;
}

bool TriggerObject::DoConditionGroups() {
    // Without this, the default group, alone and empty, would make the search below give false.
    if (listConditions.empty()) return true;
    const auto holds = [this](std::size_t index) { return !IsDestroyed() && PollComponent(*listConditions[index]); };
    return std::ranges::any_of(dicConditionGroup, [&](const ConditionGroup& group) {
        // One group whose members all hold is enough. With conditions 0 and 2 in one group and 1
        // in another, a failing 0 skips 2, and 1 then decides. Empty groups are ruled out because
        // all_of is true for no members.
        return !group.members.empty() && std::ranges::all_of(group.members, holds);
    });
}

TriggerObject::DoActionResult TriggerObject::DoAction() {
    const RaisedFlag polled(m_isPolled);
    for (std::int32_t index = doActionIndex; index < std::ssize(listActions) && !IsDestroyed(); ++index) {
        if (PollComponent(*listActions[static_cast<std::size_t>(index)])) continue;
        doActionIndex = index;
        // If the second of three actions waits, the first poll puts 1 in place of -1 and returns
        // WaitActionAndSendPacket; the next starts at 1, finds 1 already stored and returns
        // WaitAction.
        return std::exchange(lastDoActionIndex, index) == index ? DoActionResult::WaitAction
                                                                : DoActionResult::WaitActionAndSendPacket;
    }
    // Reached when the actions are done or the trigger was destroyed between them. The reset makes
    // the next run begin at the first action and report its first wait as a new one.
    doActionIndex = 0;
    lastDoActionIndex = -1;
    if (!repeat && !IsDestroyed()) Finish();
    return DoActionResult::FinishAction;
}

void TriggerObject::Finish() {
    ForEachComponent([](TriggerComponent& component) { CallComponent(component, &TriggerComponent::Finish); });
}

void TriggerObject::Destroy() {
    if (IsDestroyed()) return;
    // Cleared before the components are told, so that a nested call returns at once and whatever
    // watches m_life already sees the end.
    m_life.reset();
    ForEachComponent([](TriggerComponent& component) { CallComponent(component, &TriggerComponent::Destroy); });
}

void TriggerObject::Caching() {
    ForEachComponent([](TriggerComponent& component) {
        if (component.needCaching()) CallComponent(component, &TriggerComponent::Caching);
    });
}

engine::Routine TriggerObject::CachingAsync() {
    std::vector<engine::RoutineHandle> running;
    ForEachComponent([&](TriggerComponent& component) {
        if (!component.needCaching()) return;
        // Every routine is started before any is waited for, so the components cache side by side.
        running.push_back(engine::AsyncStepExecutor::Start(
            CacheComponent(triggerSystem.weak_from_this().lock(), shared_from_this(), component)));
    });
    while (std::ranges::any_of(running, &engine::RoutineHandle::IsRunning))
        co_await engine::NextFrame();
}

void TriggerObject::ReloadSceneObject() {
    ForEachComponent([](TriggerComponent& component) { component.ReloadSceneObject(); });
}

engine::Routine TriggerObject::ReloadSceneObjectAsync() {
    // Keeps the trigger, and so the raw component pointers below, valid across suspensions.
    const std::shared_ptr<TriggerObject> self = shared_from_this();
    std::vector<TriggerComponent*> components;
    ForEachComponent([&](TriggerComponent& component) { components.push_back(&component); });
    for (TriggerComponent* component : components)
        if (component->NeedReloadSceneObjectAsync()) co_await component->ReloadSceneObjectAsync();
}

std::shared_ptr<TriggerObject> TriggerObject::Clone(TriggerSystem& system) const {
    auto clone = std::make_shared<TriggerObject>(system);
    clone->repeat = repeat;
    clone->triggerName = triggerName;
    clone->enable = enable;
    clone->id = id;
    ForEachComponent([&](const TriggerComponent& component) { clone->AddComponent(component.Clone(*clone)); });
    // AddComponent may have raised it while the components were copied.
    clone->needCaching = false;
    return clone;
}

bool TriggerObject::HasEvent(std::initializer_list<TriggerEvent::EventType> eventTypes) const {
    return HasAnyKind(listEvents, &TriggerEvent::eventType, eventTypes);
}

bool TriggerObject::HasCondition(std::initializer_list<TriggerCondition::ConditionType> conditionTypes) const {
    return HasAnyKind(listConditions, &TriggerCondition::conditionType, conditionTypes);
}

bool TriggerObject::HasAction(std::initializer_list<TriggerAction::ActionType> actionTypes) const {
    return HasAnyKind(listActions, &TriggerAction::actionType, actionTypes);
}

std::string TriggerObject::Describe() const {
    return engine::Format("{0}, trigger {1} \"{2}\"", triggerSystem.fileName, id, triggerName);
}

} // namespace game
