#include "engine/objects/GameObject.h"
#include "engine/objects/ObjectStore.h"

namespace engine {

CLASS_TABLE(GameObject)

Ref<GameObject> GameObject::Make(std::string name, const Ref<GameObject>& parent) {
    auto* object = new GameObject;
    object->m_name = std::move(name);
    object->Attach(parent.Get(), parent ? parent->m_scene : &Scenes::Active());
    object->RefreshActive();
    return object;
}

// The tree

std::vector<GameObject*>& GameObject::Siblings() const {
    return m_parent ? m_parent->m_children : m_scene->m_roots;
}

void GameObject::Attach(GameObject* parent, Scene* scene) {
    m_parent = parent;
    if (m_scene != scene) SetSceneOfTree(scene);
    if (parent || scene) Siblings().push_back(this);
    MarkMoved();
}

void GameObject::Detach() {
    if (m_parent || m_scene) std::erase(Siblings(), this);
    m_parent = nullptr;
}

void GameObject::SetSceneOfTree(Scene* scene) {
    m_scene = scene;
    for (GameObject* child : m_children)
        child->SetSceneOfTree(scene);
}

void GameObject::SetParent(const Ref<GameObject>& parent, KeepPlace keep) {
    if (parent.Get() == m_parent || m_destroyed) return;
    if (parent && (parent.Get() == this || parent->IsDescendantOf(*this)))
        throw Error("\"" + m_name + "\" can't become a child of itself or of an object below it");

    const bool keepsWorld = keep == KeepPlace::World;
    const Vector3 position = keepsWorld ? Position() : Vector3();
    const Quaternion rotation = keepsWorld ? Rotation() : Quaternion();
    const Vector3 scale = keepsWorld ? WorldScale() : Vector3();
    Scene* scene = parent ? parent->m_scene : m_scene;
    Detach();
    Attach(parent.Get(), scene);
    if (keepsWorld) {
        SetPosition(position);
        SetRotation(rotation);
        const Vector3 around = m_parent ? m_parent->WorldScale() : Vector3::One();
        const auto divide = [](float value, float divisor) { return divisor == 0.0f ? 0.0f : value / divisor; };
        SetLocalScale({divide(scale.x, around.x), divide(scale.y, around.y), divide(scale.z, around.z)});
    }
    RefreshActive();
    TellParentChanged();
}

void GameObject::TellParentChanged() {
    std::vector<Ref<Component>> listeners;
    CollectParentListeners(listeners);
    for (const Ref<Component>& listener : listeners)
        if (listener) Guarded(*listener, "OnParentChanged", [&] { listener->OnParentChanged(); });
}

void GameObject::CollectParentListeners(std::vector<Ref<Component>>& listeners) const {
    for (Component* component : m_components)
        if (component->m_created && component->Has(FrameStep::ParentChanged)) listeners.push_back(component);
    for (const GameObject* child : m_children)
        child->CollectParentListeners(listeners);
}

void GameObject::LeaveTree() {
    LocalToWorld();
    m_parent = nullptr;
    m_children.clear();
    m_components.clear();
}

Ref<GameObject> GameObject::Child(size_t index) const {
    if (index >= m_children.size())
        throw Error("\"" + m_name + "\" has no child " + std::to_string(index) + " of " +
                    std::to_string(m_children.size()));
    return m_children[index];
}

std::vector<Ref<GameObject>> GameObject::Children() const {
    return {m_children.begin(), m_children.end()};
}

int GameObject::SiblingIndex() const {
    if (!m_parent && !m_scene) return -1;
    return static_cast<int>(std::ranges::find(Siblings(), this) - Siblings().begin());
}

namespace {

uint32_t g_siblingOrderVersion = 0;

} // namespace

uint32_t GameObject::SiblingOrderVersion() {
    return g_siblingOrderVersion;
}

void GameObject::SetSiblingIndex(int index) {
    if (!m_parent && !m_scene) return;
    ++g_siblingOrderVersion;
    std::vector<GameObject*>& siblings = Siblings();
    std::erase(siblings, this);
    const auto place = std::clamp(index, 0, static_cast<int>(siblings.size()));
    siblings.insert(siblings.begin() + place, this);
}

bool GameObject::IsDescendantOf(const GameObject& ancestor) const {
    for (const GameObject* parent = m_parent; parent; parent = parent->m_parent)
        if (parent == &ancestor) return true;
    return false;
}

Ref<GameObject> GameObject::FindByPath(std::string_view path) const {
    const GameObject* object = this;
    while (true) {
        const size_t slash = path.find('/');
        const std::string_view name = path.substr(0, slash);
        const auto child = std::ranges::find(object->m_children, name, &GameObject::m_name);
        if (child == object->m_children.end()) return nullptr;
        if (slash == std::string_view::npos) return *child;
        object = *child;
        path.remove_prefix(slash + 1);
    }
}

Ref<GameObject> GameObject::FindByName(std::string_view name, Search search) const {
    if (search == Search::ActiveOnly && !m_active) return nullptr;
    if (m_name == name) return const_cast<GameObject*>(this);
    for (const GameObject* child : m_children)
        if (const Ref<GameObject> found = child->FindByName(name, search)) return found;
    return nullptr;
}

void GameObject::KeepAcrossScenes() {
    GameObject* root = this;
    while (root->m_parent)
        root = root->m_parent;
    if (!root->m_scene || root->m_scene == &Scenes::Kept() || root->m_destroyed) return;
    root->Detach();
    root->Attach(nullptr, &Scenes::Kept());
}

void GameObject::SetLayerOfTree(int layer) {
    m_layer = layer;
    for (GameObject* child : m_children)
        child->SetLayerOfTree(layer);
}

// Active or not

void GameObject::SetActive(bool active) {
    if (m_activeSelf == active) return;
    m_activeSelf = active;
    RefreshActive();
}

namespace {

/// Whether the tree that is being switched on has some whose creation steps are still to come. Most have had them.
bool g_hasNewComponents = false;

} // namespace

void GameObject::RefreshActive() {
    const bool wasActive = m_active;
    // Nothing comes to life below what is being destroyed.
    const bool canBeActive =
        m_parent ? m_parent->m_active && !m_parent->m_destroyed : m_scene != nullptr && !m_scene->m_closing;
    if (!SpreadActive(canBeActive)) return;
    if (wasActive) {
        RunDisableSteps();
        return;
    }
    if (std::exchange(g_hasNewComponents, false)) RunCreateSteps();
    RunEnableSteps();
}

/// Sets the flags first, so that every step sees the whole tree as it will be.
bool GameObject::SpreadActive(bool parentActive) {
    const bool active = m_activeSelf && parentActive;
    if (m_active == active) return false;
    m_active = active;
    if (active)
        for (const Component* component : m_components)
            g_hasNewComponents |= !component->m_created;
    for (GameObject* child : m_children)
        child->SpreadActive(active);
    return true;
}

// An object that a step of its own switches back runs no more of these: what is left is as it should be.

void GameObject::RunCreateSteps() {
    if (!m_active) return;
    Walk(m_components, [this](Component& component) {
        if (!component.m_created) component.RunCreate();
        return m_active;
    });
    if (m_active)
        Walk(m_children, [this](GameObject& child) {
            child.RunCreateSteps();
            return m_active;
        });
}

void GameObject::RunEnableSteps() {
    if (!m_active) return;
    Walk(m_components, [this](Component& component) {
        component.RunEnable();
        return m_active;
    });
    if (m_active)
        Walk(m_children, [this](GameObject& child) {
            child.RunEnableSteps();
            return m_active;
        });
}

void GameObject::RunDisableSteps() {
    Walk(m_components, [this](Component& component) {
        component.RunDisable();
        if (!m_active && component.m_routines) component.StopAllRoutines();
        return !m_active;
    });
    if (!m_active)
        Walk(m_children, [this](GameObject& child) {
            child.RunDisableSteps();
            return !m_active;
        });
}

// Components

Ref<Component> GameObject::AddComponent(const ClassTable& componentClass) {
    if (!componentClass.Is(Component::Class()) || !componentClass.make)
        throw Error(std::string(componentClass.name) + " is no component that can be added to an object");
    if (!AnyRef(this)) throw AbsentObjectError("\"" + m_name + "\" is destroyed and takes no component");
    auto* component = static_cast<Component*>(componentClass.make());
    component->m_owner = this;
    component->m_steps = componentClass.steps;
    m_components.push_back(component);
    if (!m_active || m_destroyed) return component;

    const Ref<Component> added = component;
    component->RunCreate();
    if (added) component->RunEnable();
    return added;
}

Component* GameObject::FindComponent(const ClassTable& componentClass) const {
    for (Component* component : m_components)
        if (component->GetClass().Is(componentClass)) return component;
    return nullptr;
}

Component* GameObject::FindComponentInChildren(const ClassTable& componentClass, Search search) const {
    if (search == Search::ActiveOnly && !m_active) return nullptr;
    if (Component* found = FindComponent(componentClass)) return found;
    for (const GameObject* child : m_children)
        if (Component* found = child->FindComponentInChildren(componentClass, search)) return found;
    return nullptr;
}

Component* GameObject::FindComponentInParents(const ClassTable& componentClass, Search search) const {
    for (const GameObject* object = this; object; object = object->m_parent)
        if (search == Search::WithInactive || object->m_active)
            if (Component* found = object->FindComponent(componentClass)) return found;
    return nullptr;
}

void GameObject::SendMessage(std::string_view method, std::span<const ValueType* const> types,
                             const void* const* values) {
    for (const Ref<Component>& component : std::vector<Ref<Component>>(m_components.begin(), m_components.end())) {
        if (!component || !component->m_created) continue;
        const Member* found = component->GetClass().FindMethod(method, types);
        if (!found) found = component->GetClass().FindMethod(method, {});
        if (found) Guarded(*component, found->name, [&] { found->call(component.Get(), values, nullptr); });
    }
}

void GameObject::RepeatCreate() {
    if (m_components.empty()) return;
    const int32_t latest = m_components.back()->InstanceId(); // what a step adds has just had its own
    Walk(m_components, [&](Component& component) {
        if (component.m_created && component.Has(FrameStep::Create) && component.InstanceId() <= latest)
            Guarded(component, "OnCreate", [&] { component.OnCreate(); });
        return !m_destroyed;
    });
}

void GameObject::RepeatDestroy() {
    for (const Ref<Component>& component : std::vector<Ref<Component>>(m_components.begin(), m_components.end()))
        if (component && component->m_created && component->Has(FrameStep::Destroy) &&
            !component->GetClass().HasMark("DestroyedOnce"))
            Guarded(*component, "OnDestroy", [&] { component->OnDestroy(); });
}

// Place

void GameObject::MarkMoved() {
    ++m_placeVersion;
    if (m_moved) return;
    m_moved = true;
    for (GameObject* child : m_children)
        child->MarkMoved();
}

const Matrix4& GameObject::LocalToWorld() const {
    if (m_moved) {
        const Matrix4 local = Matrix4::Transform(m_localPosition, m_localRotation, m_localScale);
        m_localToWorld = m_parent ? m_parent->LocalToWorld() * local : local;
        m_moved = false;
    }
    return m_localToWorld;
}

uint32_t GameObject::PlaceVersion() const {
    // Working the matrix out makes the next move count again.
    LocalToWorld();
    return m_placeVersion;
}

void GameObject::SetLocalPosition(const Vector3& position) {
    m_localPosition = position;
    MarkMoved();
}

void GameObject::SetLocalRotation(const Quaternion& rotation) {
    m_localRotation = rotation;
    MarkMoved();
}

void GameObject::SetLocalScale(const Vector3& scale) {
    m_localScale = scale;
    MarkMoved();
}

Quaternion GameObject::Rotation() const {
    return m_parent ? m_parent->Rotation() * m_localRotation : m_localRotation;
}

Vector3 GameObject::WorldScale() const {
    return m_parent ? Scale(m_parent->WorldScale(), m_localScale) : m_localScale;
}

void GameObject::SetPosition(const Vector3& position) {
    SetLocalPosition(m_parent ? Inverse(m_parent->LocalToWorld()).Point(position) : position);
}

void GameObject::SetRotation(const Quaternion& rotation) {
    SetLocalRotation(m_parent ? Inverse(m_parent->Rotation()) * rotation : rotation);
}

void GameObject::SetForward(const Vector3& direction) {
    if (const std::optional<Quaternion> rotation = Quaternion::LookAlong(direction)) SetRotation(*rotation);
}

} // namespace engine
