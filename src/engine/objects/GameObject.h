/// A thing in a scene: a name, a place in the tree and in the world, and components that make it what it is.
#pragma once

#include "engine/math/Matrix4.h"
#include "engine/objects/Component.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Scene;

/// What re-parenting keeps: the place in the world, or the numbers relative to the parent.
enum class KeepPlace { World, Local };

/// Whether a search looks at objects that aren't active in the tree.
enum class Search { ActiveOnly, WithInactive };

class GameObject final : public Object {
    ENGINE_CLASS(GameObject, Object)

public:
    /// Makes an empty, active object in the active scene, or below a parent.
    static Ref<GameObject> Make(std::string name, const Ref<GameObject>& parent = nullptr);
    GameObject() = default;

    const std::string& Name() const override { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }

    // The tree. Sibling order is data: it stays as it is made.

    Ref<GameObject> Parent() const { return m_parent; }
    void SetParent(const Ref<GameObject>& parent, KeepPlace keep = KeepPlace::World);
    size_t ChildCount() const { return m_children.size(); }
    Ref<GameObject> Child(size_t index) const;
    /// A copy, so that children may come and go while it is walked.
    std::vector<Ref<GameObject>> Children() const;
    /// -1 for an object that has neither parent nor scene.
    int SiblingIndex() const;
    /// Removes, then inserts; an index past the end means last.
    void SetSiblingIndex(int index);
    /// Changes with every call of SetSiblingIndex, on any object: for those that keep what they found in tree order.
    static uint32_t SiblingOrderVersion();
    bool IsDescendantOf(const GameObject& ancestor) const;
    /// A child's child by its path ("Panel/Title"), inactive ones included.
    Ref<GameObject> FindByPath(std::string_view path) const;
    /// Itself or the first below it of that name, depth first.
    Ref<GameObject> FindByName(std::string_view name, Search search = Search::WithInactive) const;

    /// The scene it is in; none for a template.
    Scene* GetScene() const { return m_scene; }
    /// Moves the whole tree that it belongs to out of reach of scene changes.
    void KeepAcrossScenes();

    // Active: its own flag, and whether all of its ancestors have theirs set too.

    void SetActive(bool active);
    bool IsActiveSelf() const { return m_activeSelf; }
    bool IsActive() const { return m_active; }

    /// 0 to 31; Layers.h has their names.
    int Layer() const { return m_layer; }
    void SetLayer(int layer) { m_layer = layer; }
    void SetLayerOfTree(int layer);
    /// Marks that searches skip objects by; 0 for ordinary ones.
    int HideFlags() const { return m_hideFlags; }
    void SetHideFlags(int flags) { m_hideFlags = flags; }

    // Components, in the order in which they were added.

    template <class T>
    Ref<T> AddComponent() {
        return static_cast<T*>(AddComponent(T::Class()).Get());
    }
    /// Raises an Error for a class that can't be made. Absent when the creation step destroyed it.
    Ref<Component> AddComponent(const ClassTable& componentClass);
    /// For use at once: adding or removing one ends it.
    std::span<Component* const> Components() const { return m_components; }

    /// The first component of the class or of one that derives from it.
    template <class T>
    Ref<T> GetComponent() const {
        return static_cast<T*>(FindComponent(T::Class()));
    }
    Component* FindComponent(const ClassTable& componentClass) const;
    /// Itself first, then depth first.
    template <class T>
    Ref<T> GetComponentInChildren(Search search = Search::ActiveOnly) const {
        return static_cast<T*>(FindComponentInChildren(T::Class(), search));
    }
    Component* FindComponentInChildren(const ClassTable& componentClass, Search search) const;
    /// The nearest one, itself included.
    template <class T>
    Ref<T> GetComponentInParents(Search search = Search::ActiveOnly) const {
        return static_cast<T*>(FindComponentInParents(T::Class(), search));
    }
    Component* FindComponentInParents(const ClassTable& componentClass, Search search) const;
    template <class T>
    std::vector<Ref<T>> GetComponents() const {
        return Collect<T>([&](auto&& visit) { VisitComponents(visit); });
    }
    template <class T>
    std::vector<Ref<T>> GetComponentsInChildren(Search search = Search::ActiveOnly) const {
        return Collect<T>([&](auto&& visit) { VisitTree(search, visit); });
    }
    /// The first component with the interface, a plain abstract class beside the component base. For use in the call.
    template <class Interface>
    Interface* FindInterface() const {
        for (Component* component : m_components)
            if (auto* found = dynamic_cast<Interface*>(component)) return found;
        return nullptr;
    }

    /// Calls the method on every component that has one of that name for these arguments, or one without parameters;
    /// none is needed. One whose creation step is still to come hears nothing.
    template <class... Arguments>
    void SendMessage(std::string_view method, const Arguments&... arguments) {
        static_assert((!std::is_array_v<Arguments> && ...), "pass a text as std::string, as methods take it");
        const ValueType* const types[] = {TypeOf<Arguments>()..., nullptr};
        const void* const values[] = {&arguments..., nullptr};
        SendMessage(method, std::span(types, sizeof...(Arguments)), values);
    }
    void SendMessage(std::string_view method, std::span<const ValueType* const> types, const void* const* values);

    /// Runs the creation or destruction step of every component again, as pools do. The marks of what has run stay.
    void RepeatCreate();
    void RepeatDestroy();

    // Place. Local values are relative to the parent.

    const Vector3& LocalPosition() const { return m_localPosition; }
    const Quaternion& LocalRotation() const { return m_localRotation; }
    const Vector3& LocalScale() const { return m_localScale; }
    Vector3 LocalEulerAngles() const { return m_localRotation.EulerAngles(); }
    void SetLocalPosition(const Vector3& position);
    void SetLocalRotation(const Quaternion& rotation);
    void SetLocalEulerAngles(const Vector3& degrees) { SetLocalRotation(Quaternion::Euler(degrees)); }
    void SetLocalScale(const Vector3& scale);

    Vector3 Position() const { return LocalToWorld().Position(); }
    Quaternion Rotation() const;
    /// What the ancestors' scales and its own make together; exact as long as nothing between them is turned.
    Vector3 WorldScale() const;
    void SetPosition(const Vector3& position);
    void SetRotation(const Quaternion& rotation);

    Vector3 Right() const { return Rotation() * Vector3::Right(); }
    Vector3 Up() const { return Rotation() * Vector3::Up(); }
    Vector3 Forward() const { return Rotation() * Vector3::Forward(); }
    /// Turns it to look along the direction; one without a direction leaves it as it is.
    void SetForward(const Vector3& direction);

    const Matrix4& LocalToWorld() const;
    /// Counts up with every change of the object's place in the world; for caches.
    uint32_t PlaceVersion() const;

protected:
    ~GameObject() override = default;

private:
    friend class Component;
    friend class ObjectStore;
    friend class ObjectCopier;
    friend class Scene;

    template <class T, class Walk>
    static std::vector<Ref<T>> Collect(Walk&& walk) {
        std::vector<Ref<T>> found;
        walk([&](Component& component) {
            if (component.GetClass().Is(T::Class())) found.push_back(static_cast<T*>(&component));
        });
        return found;
    }
    template <class Visitor>
    void VisitComponents(Visitor&& visit) const {
        for (Component* component : m_components)
            visit(*component);
    }
    template <class Visitor>
    void VisitTree(Search search, Visitor& visit) const {
        if (search == Search::ActiveOnly && !m_active) return;
        VisitComponents(visit);
        for (const GameObject* child : m_children)
            child->VisitTree(search, visit);
    }

    std::vector<GameObject*>& Siblings() const;
    void Attach(GameObject* parent, Scene* scene);
    void Detach();
    void SetSceneOfTree(Scene* scene);
    /// Brings the active flags of the tree in line with its place, and runs the steps that follow from that.
    void RefreshActive();
    bool SpreadActive(bool parentActive);
    void RunCreateSteps();
    void RunEnableSteps();
    void RunDisableSteps();
    void TellParentChanged();
    void CollectParentListeners(std::vector<Ref<Component>>& listeners) const;
    /// For a destroyed object whose memory outlives that of its relatives.
    void LeaveTree();
    void MarkMoved();

    std::string m_name;
    GameObject* m_parent = nullptr;
    Scene* m_scene = nullptr;
    std::vector<GameObject*> m_children;
    std::vector<Component*> m_components;
    Vector3 m_localPosition;
    Quaternion m_localRotation;
    Vector3 m_localScale = Vector3::One();
    mutable Matrix4 m_localToWorld;
    mutable uint32_t m_placeVersion = 0;
    mutable bool m_moved = true; // m_localToWorld has to be worked out again
    bool m_activeSelf = true;
    bool m_active = false;
    bool m_destroyed = false; // the destruction steps have begun
    int m_layer = 0;
    int m_hideFlags = 0;
};

template <class T>
Ref<T> Component::GetComponent() const {
    return Owner().template GetComponent<T>();
}

} // namespace engine
