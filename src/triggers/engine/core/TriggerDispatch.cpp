// How a trigger system takes events and runs its triggers. The order of all this is what scripts rely on.

#include "battle/actors/QZActor.h"
#include "core/util/RaisedFlag.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "triggers/engine/core/TriggerObject.h"
#include "triggers/engine/core/TriggerRelay.h"
#include "triggers/engine/core/TriggerSystem.h"

namespace game {

namespace {

// Beyond these, a script is taken to fire itself without end.
constexpr int MostQueuedEventsInOneChain = 10'000;
constexpr int DeepestCall = 64;

/// Raises the plain event for each pair, and the one by team for each unit of the pair's group in the area's list.
/// Actions may change that list meanwhile, so it is read by position.
void Announce(TriggerSystem& system, const std::vector<TriggerSystem::AreaAndGroup>& pairs,
              const TriggerSystem::UnitsByArea& unitsByArea, TriggerEventType plain, TriggerEventType byTeam) {
    for (const auto& [areaName, group] : pairs) {
        system.OnEvent(plain, {areaName, group});
        for (size_t place = 0;; ++place) {
            const auto units = unitsByArea.find(areaName);
            if (units == unitsByArea.end() || place >= units->second.size()) break;
            const unique::id id = units->second[place];
            const engine::Ref<QZActor> unit = QZActor::Search(id);
            if (unit && unit->triggerUnitGroupID == group) system.OnEvent(byTeam, {areaName, group, id});
        }
    }
}

} // namespace

void TriggerSystem::OnEvent(EventType eventType, const TriggerArguments& arguments) {
    const bool isFromQueue = std::exchange(m_isFromQueue, false);
    if (s_chain.isOverrun) return;
    const CallScope call(*this);
    TriggerArguments changeable = arguments;
    if (doEventProcess) {
        OnPreEvent(eventType, changeable);
        ReserveEvent(eventType, std::move(changeable));
        return;
    }
    if (isFromQueue) ++s_chain.queuedCount;
    if (s_chain.queuedCount > MostQueuedEventsInOneChain || m_callDepth > DeepestCall)
        return StopEndlessEvents(eventType);

    {
        const RaisedFlag dispatching(doEventProcess);
        onEventArgs = changeable;
        if (!doPreEventProcess) OnPreEvent(eventType, changeable);
        Dispatch(eventType);
    }
    if (!doPreEventProcess && !isFromQueue) UpdateReserveEvent();
}

// Triggers leave the list during the walk, also through events that are dispatched inside it.
void TriggerSystem::Dispatch(EventType eventType) {
    std::vector<TriggerObject*>& listeners = dicEvents.at(static_cast<std::size_t>(eventType));
    for (std::size_t index = 0; index < listeners.size();) {
        TriggerObject& trigger = *listeners[index];
        const bool isWaiting = !trigger.doUpdateTriggerAction && (trigger.repeat || !trigger.doComplete);
        if (isWaiting && !trigger.DoCondition(eventType)) {
            ++index;
            continue;
        }
        if (isWaiting && m_relay) {
            m_relay->Send(trigger.id);
        } else if (isWaiting) {
            Start(trigger);
            if (std::exchange(breakEvent, false)) return;
        }

        if (trigger.repeat)
            ++index;
        else
            std::erase(listeners, &trigger);
    }
}

void TriggerSystem::Start(TriggerObject& trigger) {
    m_lastStarted = &trigger;
    trigger.doUpdateTriggerAction = true;
    listProcessTriggers.push_back(&trigger);
    DoEnterAction(trigger);
    UpdateProcessTrigger();
}

// A companion event can start a pass inside an action; that pass leaves out the trigger whose action it came from.
void TriggerSystem::UpdateProcessTrigger() {
    const CallScope call(*this);
    const RaisedFlag processing(doEventProcess);
    for (std::size_t index = 0; index < listProcessTriggers.size();) {
        TriggerObject& trigger = *listProcessTriggers[index];
        if (trigger.m_isPolled || trigger.DoAction() != TriggerObject::DoActionResult::FinishAction) {
            ++index;
            continue;
        }
        trigger.doComplete = true;
        trigger.doUpdateTriggerAction = false;
        if (const auto place = std::ranges::find(listProcessTriggers, &trigger); place != listProcessTriggers.end())
            listProcessTriggers.erase(place);
    }
}

void TriggerSystem::ReserveEvent(EventType eventType, TriggerArguments arguments) {
    listReserveEvents.push_back({eventType, std::move(arguments)});
}

// One loop handles all that the queued events raise in turn, so a long chain needs no deep stack.
void TriggerSystem::UpdateReserveEvent() {
    while (!listReserveEvents.empty() && !doEventProcess) {
        const ReserveEventParam next = std::move(listReserveEvents.front());
        listReserveEvents.pop_front();
        const RaisedFlag fromQueue(m_isFromQueue);
        OnEvent(next.eventType, next.arguments);
    }
}

void TriggerSystem::StopEndlessEvents(EventType eventType) {
    s_chain.isOverrun = true;
    listReserveEvents.clear();
    const std::string place = m_lastStarted ? m_lastStarted->Describe() : fileName;
    engine::Log::Error(engine::Format("{0}: {1} is raised without end; the waiting events are dropped", place,
                                      engine::EnumText(eventType)));
}

void TriggerSystem::EndOutermostCall() {
    if (--s_chain.systemCount == 0) s_chain = {};
    m_lastStarted = nullptr;
    // This may be the last hold on the system itself.
    if (!m_keptForCall.empty()) std::exchange(m_keptForCall, {});
}

bool TriggerSystem::Update() {
    if (pauseProcess) return false;
    const CallScope call(*this);
    ForgetClosedViews();
    UpdateProcessTrigger();
    UpdateReserveEvent();
    UpdateCustomValue();
    UpdateCommonGlobalVariable();

    const float now = timer();
    if (now - lastUpdateEventAreaTime >= eventAreaUpdateInterval) {
        UpdateEventAreaVariable();
        lastUpdateEventAreaTime = now;
    }
    if (now - lastUpdateTime < updateInterval) return false;
    lastUpdateTime = now;
    UpdateGarbageCreateEffect();
    return true;
}

void TriggerSystem::UpdateCustomValue() {
    for (std::size_t index = 0; index < listUpdateCustomValue.size(); ++index) {
        TriggerCustomVariable* variable = listUpdateCustomValue[index].get();
        if (variable->Update()) OnEvent(EventType::OnCustomTimerUpdate, {variable});
    }
}

void TriggerSystem::UpdateEventAreaVariable() {
    using enum TriggerEventType;
    const Passages passages = LookAtEventAreas();
    Announce(*this, passages.listOutsideOnEvent, dicOutsideEventArea, OnOutsideEventArea, OnOutsideEventAreaByTeam);
    Announce(*this, passages.listInsideOnEvent, dicInsideEventArea, OnInsideEventArea, OnInsideEventAreaByTeam);
}

void TriggerSystem::SetSyncRelay(bool syncRelay) {
    if (syncRelay != this->syncRelay()) m_relay = syncRelay ? std::make_unique<TriggerRelay>(*this) : nullptr;
}

void TriggerSystem::OnRecvTriggerEvent(std::int32_t id) {
    if (id < 0 || id >= std::ssize(listTriggers)) return;
    listProcessTriggers.push_back(listTriggers[static_cast<std::size_t>(id)].get());
    UpdateProcessTrigger();
}

TriggerSystem::CompanionScope::CompanionScope(TriggerSystem& system)
    : m_system(system), storeOnEventArgs(system.onEventArgs), m_wasInCompanion(system.doPreEventProcess) {
    system.doEventProcess = false;
    system.doPreEventProcess = true;
}

TriggerSystem::CompanionScope::~CompanionScope() {
    m_system.doPreEventProcess = m_wasInCompanion;
    m_system.onEventArgs = std::move(storeOnEventArgs);
    m_system.doEventProcess = true;
}

} // namespace game
