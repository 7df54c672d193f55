/// The client's event bus: who wants to hear of an event marks a method for it and registers.
///
///     class ShopUI : public ViewController, public IEventListener { ...
///     CLASS_TABLE(ShopUI, METHOD(OnRefreshShop), CUSTOM_EVENT(RefreshShop, First))
///
///     CustomEventManager::Instance()->AddListener(*this);      // in the creation step
///     CustomEventManager::Instance()->Dispatch(CustomEvent::Type::RefreshShop);
///
/// A handler takes a `const CustomEvent&` or nothing. It may carry several marks.
#pragma once

#include "core/ComponentEx.h"
#include "core/ComponentSingleton.h"
#include "core/CustomEvent.h"
#include "core/MethodSequence.h"

#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

/// After METHOD(...) in a class table: the method handles that event, in that place of the order.
#define CUSTOM_EVENT(eventType, methodSequence)                                                                        \
    MARK("CustomEventMethod", nullptr, static_cast<int32_t>(::game::CustomEvent::Type::eventType),                     \
         static_cast<int32_t>(::game::eMethodSequence::methodSequence))

namespace game {

/// Stands beside the base of a listener. ENGINE_CLASS answers GetClass(); a plain manager with ENGINE_RECORD does it
/// by itself, and lives as long as it is registered.
class IEventListener {
public:
    virtual const engine::ClassTable& GetClass() const = 0;

protected:
    ~IEventListener() = default;
};

class CustomEventManager : public ComponentEx, public ComponentSingleton<CustomEventManager> {
    ENGINE_CLASS(CustomEventManager, ComponentEx)

public:
    /// Registers every marked method of the listener's class and its bases. Once registered, again changes nothing.
    void AddListener(IEventListener& listener);
    void RemoveListener(IEventListener& listener);

    /// Calls the handlers by sequence, then by registration, and then tells the triggers; with no handler, neither.
    /// An error of a handler ends the call and reaches the caller. A listener that is removed meanwhile isn't called
    /// any more, and one that is added hears the next event.
    void Dispatch(CustomEvent::Type eventType, CustomEvent::Arguments arguments = {});

private:
    struct Handler {
        const engine::Member* method;
        CustomEvent::Type eventType;
        eMethodSequence sequence;
    };
    struct Registration {
        void* listener;              // the whole object, as its class table's methods expect it
        engine::AnyRef engineObject; // unset for a plain manager
        const engine::Member* method;
        bool isRemoved = false;

        bool IsAlive() const { return !isRemoved && (!engineObject.WasSet() || engineObject); }
    };
    using Registrations = std::map<eMethodSequence, std::vector<std::shared_ptr<Registration>>>;

    const std::vector<Handler>& HandlersOf(const engine::ClassTable& listenerClass);

    std::unordered_map<const engine::ClassTable*, std::vector<Handler>> m_handlers;
    std::unordered_map<CustomEvent::Type, Registrations> m_registrations;
};

/// Lets a template's button raise an event.
class CustomEventDispatcher : public ComponentEx {
    ENGINE_CLASS(CustomEventDispatcher, ComponentEx)

public:
    void DispatchEvent();
    void DispatchEvent(CustomEvent::Type customEventType);

private:
    CustomEvent::Type dispatchEvent = CustomEvent::Type::RefreshNewMark;
};

} // namespace game
