/// Ties a pooled copy to its pool: gives it back at once or after a while, and tells the pool when the copy is lost.
#pragma once

#include "core/ComponentEx.h"

#include <memory>
#include <vector>

namespace game {

struct PoolInfo;

class ObjectPoolComponent : public engine::Component {
    ENGINE_CLASS(ObjectPoolComponent, engine::Component)

public:
    /// Whether the copy lies in its pool. A new one does until it is handed out.
    bool destroyed() const { return m_state == State::Idle; }
    /// From its hand-out until its return begins.
    bool IsInUse() const { return m_state == State::InUse; }
    /// How often it has left its pool: tells one use of the copy from the next.
    std::uint32_t handOuts() const { return m_handOuts; }

    /// Gives the copy back, after that many real seconds. Asked again, the time starts anew; an idle copy stays as it
    /// is. One that hasn't had its first frame goes back in it.
    void PoolDestroy(float seconds = 0.0f);

    /// Looks for the copy's components again, after parts were added to it. What hangs on it from another pool is no
    /// part of it.
    void UpdateComponent();
    /// The components of the whole copy, inactive ones included.
    const std::vector<engine::Ref<ComponentEx>>& listComponentEx() const { return m_components; }

protected:
    void OnFirstFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    friend class ObjectPoolMng;

    enum class State { Idle, InUse, Returning };
    enum class ReturnTo { Holder, SamePlace };

    void HandOut(const engine::Ref<engine::GameObject>& parent);
    void Return(ReturnTo place);
    /// Releases a copy that was made in advance.
    void PutAside();
    void ReleaseComponents();
    void AddParts(engine::GameObject& object);
    void RepeatFirstFrames() const;
    /// Marks the copy as released or not, and runs the step on each object where that changed a ComponentEx.
    void SetReleased(bool isReleased, void (engine::GameObject::*step)());
    engine::Routine ReturnAfter(float seconds);

    std::shared_ptr<PoolInfo> m_pool;
    std::vector<engine::Ref<engine::GameObject>> m_objects; // those without a ComponentEx, but with other components
    std::vector<engine::Ref<ComponentEx>> m_components;     // those of one object stand together
    engine::RoutineHandle m_countdown;
    State m_state = State::Idle;
    std::uint32_t m_handOuts = 0;
    bool m_isReleased = false; // its creation steps are due again
    bool m_started = false;    // its first-frame step has run
    bool m_returnInFirstFrame = false;
    std::vector<engine::Ref<engine::Component>> m_plainFirstFrames; // the few components of m_objects with that step
};

} // namespace game
