/// A call that knows whom it belongs to: it compares equal to another of the same object and method, and does nothing
/// once its object is gone.
#pragma once

#include "engine/objects/Object.h"

#include <functional>
#include <memory>

namespace engine {

template <class... Arguments>
class Callback {
public:
    Callback() = default;

    /// `Callback<int>::To<&LobbyView::OnClickTab>(this)`
    template <auto Method, class T>
    static Callback To(T* object) {
        Callback callback;
        callback.m_owner = object;
        callback.m_owned = true;
        callback.m_method = [](Object* owner, Arguments... arguments) {
            (static_cast<T*>(owner)->*Method)(std::forward<Arguments>(arguments)...);
        };
        return callback;
    }

    /// A function that is dropped with its owner. Equal to its own copies only.
    Callback(const AnyRef& owner, std::function<void(Arguments...)> function)
        : m_owner(owner), m_owned(true), m_function(MakeShared(std::move(function))) {}

    /// A function that belongs to nobody; what it holds must outlive it.
    explicit Callback(std::function<void(Arguments...)> function) : m_function(MakeShared(std::move(function))) {}

    void operator()(Arguments... arguments) const {
        Object* owner = m_owner.GetObject();
        if (m_owned && !owner) return;
        if (m_method)
            m_method(owner, std::forward<Arguments>(arguments)...);
        else if (m_function) {
            const auto function = m_function; // it may be dropped by its own call
            (*function)(std::forward<Arguments>(arguments)...);
        }
    }

    /// Whom it belongs to; null for nobody, or once it is destroyed.
    Object* Owner() const { return m_owner.GetObject(); }

    explicit operator bool() const { return (m_method || m_function) && (!m_owned || m_owner); }

    bool operator==(const Callback& other) const {
        return m_method == other.m_method && m_function == other.m_function && m_owner.Slot() == other.m_owner.Slot() &&
               m_owner.Generation() == other.m_owner.Generation();
    }

private:
    using Function = std::function<void(Arguments...)>;

    static std::shared_ptr<const Function> MakeShared(Function function) {
        return function ? std::make_shared<const Function>(std::move(function)) : nullptr;
    }

    AnyRef m_owner;
    bool m_owned = false;
    void (*m_method)(Object*, Arguments...) = nullptr;
    std::shared_ptr<const Function> m_function;
};

} // namespace engine
