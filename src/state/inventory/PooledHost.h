/// Medals and items live on pooled objects, each beside its MIBase. For their own sources.
#pragma once

#include "assets/pools/ObjectPoolMng.h"
#include "core/scene/SceneObjects.h"
#include "state/inventory/MIBase.h"

namespace game {

/// A T from its pool, filled by its `Initialize`. Absent if that refuses the arguments.
template <class T, class... Arguments>
engine::Ref<T> CreateOnPooledHost(Arguments&&... arguments) {
    constexpr int PoolCapacity = 100;
    // The template goes with its pool, and is then made again.
    static engine::Ref<engine::GameObject> objLoaded;
    if (!objLoaded) {
        objLoaded = engine::GameObject::Make(T::Class().name);
        objLoaded->AddComponent<MIBase>();
        objLoaded->AddComponent<T>();
        ObjectPoolMng::Instance().Allocation(objLoaded, PoolCapacity, ObjectPoolMng::Source::TakenOver);
    }

    const engine::Ref<T> made = SundriesFunc::Instantiate(objLoaded)->GetComponent<T>();
    if (made->Initialize(std::forward<Arguments>(arguments)...)) return made;
    T::Remove(made);
    return nullptr;
}

} // namespace game
