#include "assets/pools/ObjectPoolComponent.h"

#include "assets/pools/PoolInfo.h"

namespace game {

// Its destruction step counts a loss, which a copy that is only put aside is not.
CLASS_TABLE(ObjectPoolComponent, MARK("DestroyedOnce", nullptr, 0, 0))

namespace {

/// The first-frame step comes again for all components of an object that has an enabled ComponentEx.
void RepeatFirstFrames(const engine::GameObject& object) {
    const auto restartsObject = [](engine::Component* component) {
        return component->IsEnabled() && component->As<ComponentEx>();
    };
    if (std::ranges::none_of(object.Components(), restartsObject)) return;
    for (engine::Component* component : object.Components())
        component->RepeatFirstFrame();
}

} // namespace

void ObjectPoolComponent::PoolDestroy(float seconds) {
    if (m_state != State::InUse) return;
    m_countdown.Stop();
    if (seconds > 0.0f && IsActiveAndEnabled())
        m_countdown = StartRoutine(ReturnAfter(seconds));
    else
        Return(ReturnTo::Holder);
}

engine::Routine ObjectPoolComponent::ReturnAfter(float seconds) {
    co_await engine::WaitRealSeconds(seconds);
    Return(ReturnTo::Holder);
}

void ObjectPoolComponent::UpdateComponent() {
    m_components = Owner().GetComponentsInChildren<ComponentEx>(engine::Search::WithInactive);
    m_objects.clear();
    for (const engine::Ref<ComponentEx>& component : m_components)
        if (m_objects.empty() || m_objects.back().Get() != &component->Owner())
            m_objects.emplace_back(&component->Owner());
}

void ObjectPoolComponent::OnFirstFrame() {
    m_started = true;
    if (std::exchange(m_returnInFirstFrame, false)) Return(ReturnTo::Holder);
}

void ObjectPoolComponent::OnDisable() {
    const bool isDue = m_countdown.IsRunning() || std::exchange(m_returnInFirstFrame, false);
    // Its tree may be in the middle of being switched off or destroyed: it goes back without moving.
    if (m_state == State::InUse && isDue) Return(ReturnTo::SamePlace);
}

void ObjectPoolComponent::OnDestroy() {
    if (!m_pool) return;
    --m_pool->capacity;
    std::erase(m_pool->idle, engine::Ref<ObjectPoolComponent>(this));
    m_pool.reset();
}

void ObjectPoolComponent::HandOut(const engine::Ref<engine::GameObject>& parent) {
    engine::GameObject& copy = Owner();
    m_state = State::InUse;
    copy.SetParent(parent, engine::KeepPlace::Local);
    for (const engine::Ref<engine::GameObject>& object : m_objects)
        if (object) RepeatFirstFrames(*object);
    copy.SetActive(true);
    copy.SetLocalPosition(m_pool->position);
    copy.SetLocalRotation(m_pool->rotation);
    copy.SetLocalScale(m_pool->scale);
    // By index: a creation step may add parts and have them looked up.
    for (size_t index = 0; index < m_objects.size(); ++index)
        if (const engine::Ref<engine::GameObject> object = m_objects[index]; object && SetReleased(*object, false))
            object->RepeatCreate();
}

bool ObjectPoolComponent::SetReleased(const engine::GameObject& object, bool isReleased) {
    bool isChanged = false;
    for (engine::Component* component : object.Components()) {
        ComponentEx* pooled = component->As<ComponentEx>();
        // A component that was never active has its own creation step still to come.
        if (pooled && pooled->m_callAwake && std::exchange(pooled->m_inPool, isReleased) != isReleased)
            isChanged = true;
    }
    return isChanged;
}

void ObjectPoolComponent::PutAside() {
    for (size_t index = 0; index < m_objects.size(); ++index)
        if (const engine::Ref<engine::GameObject> object = m_objects[index]; object && SetReleased(*object, true))
            object->RepeatDestroy();
    Owner().SetActive(false);
}

void ObjectPoolComponent::Return(ReturnTo place) {
    if (!m_started) {
        const engine::Ref<ComponentEx> first = GetComponent<ComponentEx>();
        if (first && first->IsActiveAndEnabled() && !first->callStart()) {
            m_returnInFirstFrame = true;
            return;
        }
    }

    const engine::Ref<ObjectPoolComponent> self = this;
    engine::GameObject& copy = Owner();
    m_state = State::Returning;
    m_countdown.Stop();
    ReleaseComponents();
    copy.SetActive(false);
    m_state = State::Idle;
    if (!self) return; // a release step destroyed it
    if (!m_pool->rootHierarchy) {
        engine::Destroy(&copy);
        return;
    }
    if (place == ReturnTo::Holder) copy.SetParent(m_pool->rootHierarchy, engine::KeepPlace::Local);
    m_pool->idle.push_back(self);
}

void ObjectPoolComponent::ReleaseComponents() {
    for (size_t index = 0; index < m_components.size(); ++index)
        if (const engine::Ref<ComponentEx> component = m_components[index]) component->GiveToPool();
}

} // namespace game
