/// The base of the game's components: knows the object pool that its object may come from.
///
/// When a copy is taken from its pool again, all of its components get the creation step at once and the first-frame
/// step in the next frame. A copy that is given back runs the destruction step of its ComponentEx components alone. So
/// what these steps do must bear repeating. Overrides call the base's step.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class ObjectPoolComponent;

class ComponentEx : public engine::Component {
    ENGINE_CLASS(ComponentEx, engine::Component)

public:
    /// The pool component of the object; absent when it isn't pooled or before the first-frame step.
    engine::Ref<ObjectPoolComponent> poolBase() const { return m_poolBase; }
    bool callAwake() const { return m_callAwake; }
    bool callStart() const { return m_callStart; }

    /// From its release to its pool until it is handed out again. A reference to it still reads as present.
    bool IsInPool() const { return m_inPool; }

    /// Equality for classes whose released objects count as absent; one destroyed outside its pool doesn't.
    static bool CheckNullOperator(const engine::Ref<ComponentEx>& lhs, const engine::Ref<ComponentEx>& rhs);

protected:
    void OnCreate() override;
    void OnFirstFrame() override;

private:
    friend class ObjectPoolComponent;

    void GiveToPool();

    engine::Ref<ObjectPoolComponent> m_poolBase;
    bool m_callAwake = false;
    bool m_callStart = false;
    bool m_inPool = false; // its destruction step has run since its last creation step
};

/// Neither destroyed nor given back to its pool. What is kept over frames is a Held<T>, which also tells its uses
/// apart.
template <class T>
bool IsInPlay(const engine::Ref<T>& component) {
    return component && !component->IsInPool();
}

/// A component whose first-frame work takes a while. The work starts when the component is enabled and again in its
/// first frame, so it must bear running twice.
class ComponentExAsync : public ComponentEx {
    ENGINE_CLASS(ComponentExAsync, ComponentEx)

public:
    /// Whether the first-frame work is done.
    bool StartedFirst() const { return m_startedFirst; }
    /// Starts the work when the object is active and it isn't under way yet; tells whether it did.
    bool StartWithAsyncStepAndSetStarted();

protected:
    void OnEnable() override;
    void OnFirstFrame() override;
    virtual engine::Routine StartWithAsyncStep();

private:
    engine::Routine RunFirstWork();

    bool m_startedAsyncStep = false;
    bool m_startedFirst = false;
};

} // namespace game
