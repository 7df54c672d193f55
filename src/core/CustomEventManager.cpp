/*
 * Delivers client events to the methods that listener classes mark with CustomEventMethod.
 * HandlersOf() finds these through the class table and keeps them per class; AddListener() turns
 * them into registrations, filed by event type and then by sequence. Dispatch() calls a snapshot
 * of the living registrations with one shared event and then tells the trigger system.
 * CustomEventDispatcher is a way in for events without arguments.
 */
#include "core/CustomEventManager.h"

#include "triggers/engine/stage/QZTriggerSystem.h"

namespace game {

ENUM_TABLE(eMethodSequence, MEMBER(ZTLogPre), MEMBER(First), MEMBER(Second), MEMBER(Third), MEMBER(Fourth),
           MEMBER(Fifth), MEMBER(Sixth), MEMBER(Seventh), MEMBER(Eighth), MEMBER(Ninth), MEMBER(Tenth), MEMBER(Last),
           MEMBER(UIEvent), MEMBER(RefreshNewMark), MEMBER(ZTLogPost))

ENUM_TABLE(CustomEventType, MEMBER(DayChanged), MEMBER(RefreshGoods), MEMBER(SwitchLobbyFrame), MEMBER(RefreshShop),
           MEMBER(RefreshNewMark), MEMBER(ChangeFriendLobby), MEMBER(OnLobbyViewWillAppear),
           MEMBER(ConnectToChannelAndSelectOption), MEMBER(RefreshChannelDisconnected), MEMBER(RefreshHushelGuide),
           MEMBER(RefreshPeriodAccountEffect), MEMBER(BuyGoods), MEMBER(FirstLobbyEnter),
           MEMBER(RefreshFriendMatchInfo))

CLASS_TABLE(CustomEventManager)
CLASS_TABLE(CustomEventDispatcher, FIELD(dispatchEvent), OVERLOAD(DispatchEvent, void),
            OVERLOAD(DispatchEvent, void, CustomEvent::Type))

namespace {

/// The whole listener, as the methods of its class table expect it.
void* WholeOf(IEventListener& listener) {
    // A cast to void* gives the address of the most derived object. With several bases the
    // IEventListener part may lie at an offset, where a method called through the table would read
    // the wrong memory.
    return dynamic_cast<void*>(&listener);
}

} // namespace

const std::vector<CustomEventManager::Handler>&
CustomEventManager::HandlersOf(const engine::ClassTable& listenerClass) {
    const auto [entry, isNew] = m_handlers.try_emplace(&listenerClass);
    std::vector<Handler>& handlers = entry->second;
    // The marks are read for a class's first listener; later ones use the kept list.
    if (!isNew) return handlers;
    // Goes from the class up through its bases, so inherited handlers count and the class's own
    // come first.
    for (const engine::ClassTable* table = &listenerClass; table; table = table->Base()) {
        for (const engine::Member& member : table->members) {
            if (member.kind != engine::Member::Kind::Method) continue;
            // A method with two marks gives two handlers, one for each mark.
            table->ForEachMark(&member, "CustomEventMethod", [&](const engine::Member& mark) {
                const auto parameters = member.Parameters();
                if (parameters.size() > 1 || (parameters.size() == 1 && parameters[0] != engine::TypeOf<CustomEvent>()))
                    throw engine::Error(std::string(table->name) + "." + member.name +
                                        " handles events, so it takes a CustomEvent or nothing");
                handlers.push_back({&member, static_cast<CustomEvent::Type>(mark.number),
                                    static_cast<eMethodSequence>(mark.sequence)});
            });
        }
    }
    return handlers;
}

void CustomEventManager::AddListener(IEventListener& listener) {
    void* const whole = WholeOf(listener);
    // Null for a listener that is no engine object.
    const engine::AnyRef engineObject = dynamic_cast<engine::Object*>(&listener);
    for (const Handler& handler : HandlersOf(listener.GetClass())) {
        auto& registrations = m_registrations[handler.eventType][handler.sequence];
        // Also clears an older listener that went without a word and whose memory this one got.
        std::erase_if(registrations, [](const auto& registration) { return !registration->IsAlive(); });
        // Adding a listener twice changes nothing. Of two methods with the same event and sequence
        // the first one found is registered, and a derived class's comes before its base's.
        if (std::ranges::find(registrations, whole, &Registration::listener) == registrations.end())
            registrations.push_back(std::make_shared<Registration>(Registration{whole, engineObject, handler.method}));
    }
}

void CustomEventManager::RemoveListener(IEventListener& listener) {
    void* const whole = WholeOf(listener);
    for (auto& [eventType, sequences] : m_registrations)
        for (auto& [sequence, registrations] : sequences) {
            const auto found = std::ranges::find(registrations, whole, &Registration::listener);
            if (found == registrations.end()) continue;
            (*found)->isRemoved = true; // a dispatch under way still holds it
            registrations.erase(found);
        }
}

void CustomEventManager::Dispatch(CustomEvent::Type eventType, CustomEvent::Arguments arguments) {
    const auto found = m_registrations.find(eventType);
    if (found == m_registrations.end()) return;
    // A copy, since handlers may come and go meanwhile.
    std::vector<std::shared_ptr<Registration>> called;
    for (const auto& [sequence, registrations] : found->second)
        std::ranges::copy_if(registrations, std::back_inserter(called), &Registration::IsAlive);
    // An event that nobody hears ends here and doesn't reach the trigger system.
    if (called.empty()) return;

    const CustomEvent event(std::move(arguments));
    const void* const values[] = {&event};
    // Each is asked again whether it is alive, because a handler called earlier in this loop may
    // have removed or destroyed a later listener.
    for (const std::shared_ptr<Registration>& registration : called)
        if (registration->IsAlive()) registration->method->call(registration->listener, values, nullptr);
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnCustomEvent, {eventType});
}

void CustomEventDispatcher::DispatchEvent() {
    DispatchEvent(dispatchEvent);
}

// Sends no arguments, so a handler that asks this event for "targetUserNo" gets none.
void CustomEventDispatcher::DispatchEvent(CustomEvent::Type customEventType) {
    CustomEventManager::Instance()->Dispatch(customEventType);
}

} // namespace game
