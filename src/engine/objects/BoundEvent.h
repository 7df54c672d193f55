/// An event that templates and code bind listeners to: a button's click, a toggle's change.
///
///     BoundEvent<bool> m_onValueChanged;              // FIELD(m_onValueChanged) lets templates bind to it
///     m_onValueChanged.Add<&OptionView::OnSound>(this);
#pragma once

#include "engine/objects/Callback.h"

#include <span>
#include <string>
#include <variant>
#include <vector>

namespace engine {

/// What a template passes instead of the event's own arguments.
using FixedArgument = std::variant<std::monostate, bool, int64_t, double, std::string, Ref<Object>>;

/// A listener that a template names: a method of an object, with a fixed argument or the event's own.
struct Binding {
    Ref<Object> target;
    std::string method;
    FixedArgument argument;
};

/// What all events share: the bindings from a template.
class AnyEvent {
public:
    /// Listeners from the template, counted apart from those added at run time.
    const std::vector<Binding>& Bindings() const { return m_bindings; }
    void SetBindings(std::vector<Binding> bindings) { m_bindings = std::move(bindings); }

protected:
    /// Passes over targets that are gone, and logs methods that aren't there.
    void CallBindings(std::span<const ValueType* const> types, const void* const* values) const;
    /// For a catch block. A destroyed owner can still be named while its listener runs.
    static void LogListenerError(const Object* owner);

private:
    std::vector<Binding> m_bindings;
};

template <class... Arguments>
class BoundEvent : public AnyEvent {
public:
    using Listener = Callback<Arguments...>;

    void Add(Listener listener) {
        auto added = std::make_shared<std::vector<Listener>>(Added());
        std::erase_if(*added, [](const Listener& old) { return !old; }); // those of destroyed objects
        added->push_back(std::move(listener));
        m_added = std::move(added);
    }
    template <auto Method, class T>
    void Add(T* object) {
        Add(Listener::template To<Method>(object));
    }
    /// Removes the latest equal listener.
    void Remove(const Listener& listener) {
        auto added = std::make_shared<std::vector<Listener>>(Added());
        const auto found = std::find(added->rbegin(), added->rend(), listener);
        if (found == added->rend()) return;
        added->erase(std::next(found).base());
        m_added = std::move(added);
    }
    template <auto Method, class T>
    void Remove(T* object) {
        Remove(Listener::template To<Method>(object));
    }
    /// Removes the listeners that were added at run time; the template's stay.
    void RemoveAll() { m_added.reset(); }
    size_t AddedCount() const { return Added().size(); }

    /// Calls the template's listeners, then the added ones, as they were when the call began. An error ends only the
    /// listener that let it out.
    void Call(Arguments... arguments) const {
        const auto added = m_added;
        if (!Bindings().empty()) {
            const ValueType* const types[] = {TypeOf<Arguments>()..., nullptr};
            const void* const values[] = {&arguments..., nullptr};
            CallBindings(std::span(types, sizeof...(Arguments)), values);
        }
        if (!added) return;
        for (const Listener& listener : *added) {
            const Object* owner = listener.Owner();
            try {
                listener(arguments...);
            } catch (...) {
                LogListenerError(owner);
            }
        }
    }

private:
    const std::vector<Listener>& Added() const {
        static const std::vector<Listener> none;
        return m_added ? *m_added : none;
    }

    std::shared_ptr<const std::vector<Listener>> m_added;
};

namespace detail {

/// What a template binds is a part of the value; listeners that were added at run time aren't.
inline void AssignBindings(void* to, const void* from) {
    static_cast<AnyEvent*>(to)->SetBindings(static_cast<const AnyEvent*>(from)->Bindings());
}

} // namespace detail

template <class... Arguments>
struct ValueTypeOf<BoundEvent<Arguments...>> {
    static constexpr ValueType value{.kind = ValueKind::Event,
                                     .size = sizeof(BoundEvent<Arguments...>),
                                     .name = "event",
                                     .assign = &detail::AssignBindings};
};

} // namespace engine
