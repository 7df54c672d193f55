/// The state holders of the signed-in player, one component for each feature, found by their class.
#pragma once

#include "core/ITFBase.h"
#include "core/Singleton.h"
#include "engine/base/OrderedMap.h"

#include <concepts>

namespace game {

class TFMng : public Singleton<TFMng> {
public:
    /// Makes all holders. The tables and texts must be loaded.
    void Initialization() override;
    void Finalization() override;
    /// Tells all holders, in the order in which they were made.
    void OnBattleEnded() const;

    /// Makes the holder on an object of its own, unless one of that class is there. Its creation step runs before it
    /// is registered: it finds only the holders made before it.
    template <std::derived_from<ITFBase> T>
    void CreateTF(bool doUpdate) {
        if (GetTF<T>()) return;
        const engine::Ref<T> holder = engine::GameObject::Make(T::Class().name)->template AddComponent<T>();
        if (!holder) return;
        AddTF(holder);
        holder->doUpdate = doUpdate;
    }

    /// The holder of exactly that class. Absent before the holders are made, and after the end.
    template <class T>
    engine::Ref<T> GetTF() const {
        return static_cast<T*>(Find(T::Class()));
    }

    /// Destroys the holder at once. Raises an Error if there is none.
    template <class T>
    void RemoveTF() {
        RemoveTF(T::Class());
    }

private:
    friend Singleton;
    TFMng() = default;

    void AddTF(const engine::Ref<engine::Component>& holder);
    engine::Component* Find(const engine::ClassTable& holderClass) const;
    void RemoveTF(const engine::ClassTable& holderClass);

    engine::OrderedMap<const engine::ClassTable*, engine::Ref<engine::Component>> m_holders;
};

} // namespace game
