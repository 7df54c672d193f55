/// Copies of templates and of live objects.
#pragma once

#include "engine/objects/GameObject.h"

#include <span>

namespace engine {

/// Copies an object with all below it: saved fields only, inner references pointing to the copy's own parts. When it
/// returns, the creation and enabled steps of what is active have run; first-frame steps follow later.
/// The copy has its source's name. Without a parent it stands in the active scene, with the source's local place.
Ref<GameObject> Instantiate(const Ref<GameObject>& source, const Ref<GameObject>& parent = nullptr);

/// Copies the object that the component is on, and gives the copy's component.
Ref<Component> InstantiateOwner(const Ref<Component>& source, const Ref<GameObject>& parent = nullptr);

template <class T>
    requires std::is_base_of_v<Component, T>
Ref<T> Instantiate(const Ref<T>& source, const Ref<GameObject>& parent = nullptr) {
    return static_cast<T*>(InstantiateOwner(source, parent).Get());
}

} // namespace engine
