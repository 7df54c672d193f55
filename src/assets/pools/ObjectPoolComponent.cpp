#include "assets/pools/ObjectPoolComponent.h"

#include "assets/pools/PoolInfo.h"

namespace game {

// Its destruction step counts a loss, which a copy that is only put aside is not.
CLASS_TABLE(ObjectPoolComponent, MARK("DestroyedOnce", nullptr, 0, 0))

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
    m_objects.clear();
    m_components.clear();
    m_plainFirstFrames.clear();
    AddParts(Owner());
}

void ObjectPoolComponent::AddParts(engine::GameObject& object) {
    const size_t before = m_components.size();
    for (engine::Component* component : object.Components())
        if (auto* part = component->As<ComponentEx>()) m_components.emplace_back(part);
    if (m_components.size() == before && !object.Components().empty()) {
        m_objects.emplace_back(&object);
        for (engine::Component* component : object.Components())
            if (component->GetClass().steps & static_cast<std::uint32_t>(engine::FrameStep::FirstFrame))
                m_plainFirstFrames.emplace_back(component);
    }
    for (const engine::Ref<engine::GameObject>& child : object.Children())
        if (!child->GetComponent<ObjectPoolComponent>()) AddParts(*child);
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
    ++m_handOuts;
    copy.SetParent(parent, engine::KeepPlace::Local);
    RepeatFirstFrames();
    copy.SetActive(true);
    copy.SetLocalPosition(m_pool->position);
    copy.SetLocalRotation(m_pool->rotation);
    copy.SetLocalScale(m_pool->scale);
    const bool isUsedAgain = m_isReleased;
    SetReleased(false, &engine::GameObject::RepeatCreate);
    for (size_t index = 0; index < m_objects.size() && isUsedAgain && !m_isReleased; ++index)
        if (engine::GameObject* object = m_objects[index].Get()) object->RepeatCreate();
}

void ObjectPoolComponent::RepeatFirstFrames() const {
    const engine::GameObject* done = nullptr;
    for (const engine::Ref<ComponentEx>& reference : m_components) {
        const ComponentEx* component = reference.Get();
        if (!component || !component->IsEnabled() || &component->Owner() == done) continue;
        done = &component->Owner();
        for (engine::Component* sibling : done->Components())
            sibling->RepeatFirstFrame();
    }
    for (const engine::Ref<engine::Component>& component : m_plainFirstFrames)
        if (component) component->RepeatFirstFrame();
}

void ObjectPoolComponent::SetReleased(bool isReleased, void (engine::GameObject::*step)()) {
    m_isReleased = isReleased;
    const auto goesOn = [&] { return m_isReleased == isReleased; }; // until a step gives the copy back
    engine::GameObject* changed = nullptr;
    // By index: a step may add parts and have them looked up.
    for (size_t index = 0; index < m_components.size() && goesOn(); ++index) {
        const engine::Ref<ComponentEx> component = m_components[index];
        if (changed && component && changed != &component->Owner()) (std::exchange(changed, nullptr)->*step)();
        if (!component || !goesOn()) continue;
        // A component that was never active has its own creation step still to come.
        if (component->m_callAwake && std::exchange(component->m_inPool, isReleased) != isReleased)
            changed = &component->Owner();
    }
    if (changed) (changed->*step)();
}

void ObjectPoolComponent::PutAside() {
    // What was never active has its creation steps still to come.
    if (Owner().IsActive()) SetReleased(true, &engine::GameObject::RepeatDestroy);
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
    m_isReleased = true;
    for (size_t index = 0; index < m_components.size(); ++index)
        if (const engine::Ref<ComponentEx> component = m_components[index]) component->GiveToPool();
}

} // namespace game
