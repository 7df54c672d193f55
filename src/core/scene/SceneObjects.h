/// Finding, making and destroying scene objects the game's way: absent arguments are fine, and what came from an object
/// pool goes back there.
///
/// Plain look-ups (GetComponent, GetComponentInChildren, GetComponentInParents...) are GameObject's own.
#pragma once

#include "core/ComponentEx.h"

#include <optional>
#include <string_view>
#include <vector>

namespace game {

class ObjectPoolComponent;

/// Whether an object is taken from and given back to its pool.
enum class UsePool { No, Yes };

namespace SundriesFunc {

using GameObjectRef = engine::Ref<engine::GameObject>;

/// A copy of the template, from its pool or plain. Absent for no template, and for an effect that the player's quality
/// hides.
GameObjectRef Instantiate(const GameObjectRef& objLoaded, UsePool usePool = UsePool::Yes, int defaultPoolSize = 1);
/// A copy of the template at a place in the world.
GameObjectRef Instantiate(const GameObjectRef& objLoaded, const engine::Vector3& position,
                          const engine::Quaternion& rotation, UsePool usePool = UsePool::Yes, int defaultPoolSize = 1);

/// Destroys after that many seconds, at the frame's end for 0 and at once below 0; what is pooled goes back to its pool
/// instead.
void Destroy(const GameObjectRef& object, float seconds = 0.0f, UsePool usePool = UsePool::Yes);
void DestroyImmediate(const GameObjectRef& object, UsePool usePool = UsePool::Yes);
/// The object that the component belongs to.
void Destroy(const engine::Ref<engine::Component>& component, float seconds = 0.0f);
void DestroyImmediate(const engine::Ref<engine::Component>& component);

/// Tells whether the object's own flag changed; false for an absent object.
bool SetActive(const GameObjectRef& object, bool active);

/// The first one of that name, itself included, at any depth; "Panel/Title" goes from child to child.
GameObjectRef FindChildObject(const GameObjectRef& object, std::string_view nameOrPath);

/// Sets the layer of the whole tree; a name that no layer has is logged and changes nothing.
void ChangeLayer(const GameObjectRef& object, std::string_view layerName);

/// Whether the object or one above it, up to `root`, is marked hidden; the mark "don't save" alone doesn't hide.
bool HasParentHideFlag(const engine::GameObject& object, const engine::GameObject& root);

/// Whether it is a living object of a loaded scene, and no template.
inline bool IsInstantiateObject(const GameObjectRef& object) {
    return object && object->GetScene();
}

/// The components of the tree; with a name, those on objects of that name.
template <class T>
std::vector<engine::Ref<T>> GetComponentsAll(const engine::GameObject& object,
                                             std::optional<std::string_view> name = std::nullopt,
                                             engine::Search search = engine::Search::WithInactive) {
    std::vector<engine::Ref<T>> found = object.GetComponentsInChildren<T>(search);
    if (name) std::erase_if(found, [&](const engine::Ref<T>& component) { return component->Name() != *name; });
    return found;
}

/// Like `GetComponentsAll`, without those below hidden objects.
template <class T>
std::vector<engine::Ref<T>> GetComponentsInChildren(const engine::GameObject& object,
                                                    std::optional<std::string_view> name = std::nullopt,
                                                    engine::Search search = engine::Search::WithInactive) {
    std::vector<engine::Ref<T>> found = GetComponentsAll<T>(object, name, search);
    std::erase_if(found,
                  [&](const engine::Ref<T>& component) { return HasParentHideFlag(component->Owner(), object); });
    return found;
}

/// The first one in the tree whose object has that name. Without a name, ask the object itself.
template <class T>
engine::Ref<T> GetComponentInChildren(const engine::GameObject& object, std::string_view name,
                                      engine::Search search = engine::Search::WithInactive) {
    const std::vector<engine::Ref<T>> found = GetComponentsAll<T>(object, name, search);
    return found.empty() ? nullptr : found.front();
}

/// The one on the object, else on the nearest object above it, active or not; absent for an absent object.
template <class T>
engine::Ref<T> FindInParents(const GameObjectRef& object) {
    return object ? object->GetComponentInParents<T>(engine::Search::WithInactive) : nullptr;
}

enum class IncludeMine { No, Yes };
/// Like `FindInParents`, if need be from the object's parent on.
template <class T>
engine::Ref<T> GetComponentInParent(const GameObjectRef& object, IncludeMine includeMine = IncludeMine::Yes) {
    return FindInParents<T>(includeMine == IncludeMine::Yes ? object : object->Parent());
}

/// The one that the object has, enabled, or a new one.
template <class T>
engine::Ref<T> AddComponent(engine::GameObject& object) {
    const engine::Ref<T> existing = object.GetComponent<T>();
    if (!existing) return object.AddComponent<T>();
    existing->SetEnabled(true);
    return existing;
}
/// By the class's name: an existing one stays as it is. Absent for a name that no component class has.
engine::Ref<engine::Component> AddComponent(engine::GameObject& object, std::string_view className);

} // namespace SundriesFunc

} // namespace game
