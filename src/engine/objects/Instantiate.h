/// Copies of templates and of live objects.
#pragma once

#include "engine/objects/GameObject.h"

#include <span>

namespace engine {

/// Copies an object with all below it: saved fields only, inner references pointing to the copy's own parts. When it
/// returns, the creation and enabled steps of what is active have run; first-frame steps follow in a later frame.
/// The copy has its source's name. Without a parent it stands in the active scene, with the source's local place.
Ref<GameObject> Instantiate(const Ref<GameObject>& source, const Ref<GameObject>& parent = nullptr);

/// The same by one of the source's components; gives the copy's.
template <class T>
    requires std::is_base_of_v<Component, T>
Ref<T> Instantiate(const Ref<T>& source, const Ref<GameObject>& parent = nullptr) {
    const auto& components = source->Owner().Components();
    const auto index = std::ranges::find(components, source.Get()) - components.begin();
    const Ref<GameObject> copy = Instantiate(Ref<GameObject>(&source->Owner()), parent);
    return copy ? static_cast<T*>(copy->Components()[static_cast<size_t>(index)]) : nullptr;
}

} // namespace engine
