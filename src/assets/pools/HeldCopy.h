/// One use of a pooled copy, for whoever keeps it over frames: once the copy has gone back to its pool, the hold is
/// empty, though the object lives on and may serve somebody else.
///
///     Held<QZActor> m_target;
///     if (m_target) m_target->CmdStop("Stand");
///
/// What comes from no pool is held until it is destroyed.
#pragma once

#include "assets/pools/ObjectPoolComponent.h"

namespace game {

/// T is GameObject, or the class of a component on the copy's own object.
template <class T>
class Held {
public:
    Held() = default;
    Held(std::nullptr_t) {}
    Held(const engine::Ref<T>& thing)
        : m_thing(thing),
          m_pooled(thing ? thing->template GetComponent<ObjectPoolComponent>() : nullptr),
          m_handOut(m_pooled ? m_pooled->handOuts() : 0) {}
    Held(T* thing) : Held(engine::Ref<T>(thing)) {}

    /// Absent once that use has ended.
    engine::Ref<T> Get() const {
        const bool hasEnded = m_pooled && (!m_pooled->IsInUse() || m_pooled->handOuts() != m_handOut);
        return hasEnded ? nullptr : m_thing;
    }
    operator engine::Ref<T>() const { return Get(); }
    explicit operator bool() const { return bool(Get()); }
    /// These two raise an error when it is empty.
    T* operator->() const { return Get().operator->(); }
    T& operator*() const { return *Get(); }

private:
    engine::Ref<T> m_thing;
    engine::Ref<ObjectPoolComponent> m_pooled;
    std::uint32_t m_handOut = 0; // which of the copy's uses is this one
};

using HeldCopy = Held<engine::GameObject>;

} // namespace game
