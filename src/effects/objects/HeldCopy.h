/// A copy of an effect that somebody holds on to, though it may end by itself and go back to its pool.
#pragma once

#include "assets/pools/ObjectPoolComponent.h"

namespace game {

class HeldCopy {
public:
    HeldCopy() = default;
    explicit HeldCopy(const engine::Ref<engine::GameObject>& copy)
        : m_copy(copy),
          m_pooled(copy ? copy->GetComponent<ObjectPoolComponent>() : nullptr),
          m_handOut(m_pooled ? m_pooled->handOuts() : 0) {}

    /// Absent once the copy has ended: it lies in its pool then, or serves another holder.
    engine::Ref<engine::GameObject> Get() const {
        return m_pooled && (m_pooled->destroyed() || m_pooled->handOuts() != m_handOut) ? nullptr : m_copy;
    }

private:
    engine::Ref<engine::GameObject> m_copy;
    engine::Ref<ObjectPoolComponent> m_pooled;
    std::uint32_t m_handOut = 0; // which of the copy's uses is this one
};

} // namespace game
