/// The state holders of the signed-in player, one component for each feature, found by their class.
#pragma once

#include "core/Singleton.h"

#include <unordered_map>

namespace game {

class TFMng : public Singleton<TFMng> {
public:
    void Finalization() override {
        m_holders.clear();
        Singleton::Finalization();
    }
    /// Once a frame.
    void Update() {}

    /// Absent before the holders are made, and after the end.
    template <class T>
    engine::Ref<T> GetTF() const {
        const auto found = m_holders.find(&T::Class());
        return found == m_holders.end() ? nullptr : static_cast<T*>(found->second.Get());
    }

    /// The first holder of a class stays.
    void AddTF(const engine::Ref<engine::Component>& holder) { m_holders.try_emplace(&holder->GetClass(), holder); }

private:
    friend Singleton;
    TFMng() = default;

    std::unordered_map<const engine::ClassTable*, engine::Ref<engine::Component>> m_holders;
};

} // namespace game
