/// What gives a game object its behaviour. Override the steps that you need; each is called by the engine alone.
#pragma once

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

namespace engine {

class GameObject;

/// The steps that a class overrides, of those that are called often; only those are called.
enum class FrameStep : uint32_t {
    FirstFrame = 1,
    Fixed = 2,
    Frame = 4,
    LateFrame = 8,
    ParentChanged = 16,
    Enable = 32,
    Disable = 64,
    Create = 128,
    Destroy = 256,
};

class Component : public Object {
public:
    ENGINE_CLASS(Component, Object)

public:
    using HasFrameSteps = void; // tells ENGINE_CLASS that there are steps to look for

    const std::string& Name() const override;

    /// The object that it belongs to; stays readable in the destruction step.
    GameObject& Owner() const { return *m_owner; }

    /// The component's own switch. Writing the value it has does nothing.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return m_enabled; }
    /// Enabled, on an object that is active in the tree.
    bool IsActiveAndEnabled() const;

    /// Runs the routine to its first wait inside the call. It ends with the object's deactivation or destruction;
    /// on an inactive object it doesn't start.
    RoutineHandle StartRoutine(Routine routine, std::source_location where = std::source_location::current());
    void StopAllRoutines();

    template <class T>
    Ref<T> GetComponent() const;

    /// Asks for the first-frame step again, as if the component were new: in the next frame, before its other steps.
    void RepeatFirstFrame();

protected:
    Component() = default;
    ~Component() override;

    /// Once, when the object is first active: inside the call that made or activated it, after all components of the
    /// copy exist and are filled.
    virtual void OnCreate() {}
    virtual void OnEnable() {}
    /// Once, before the component's first per-frame step, never inside the call that made it.
    virtual void OnFirstFrame() {}
    virtual void OnFixedStep() {}
    virtual void OnFrame() {}
    /// After routines and animation, before drawing, in the order of the class's LateOrder mark.
    virtual void OnLateFrame() {}
    virtual void OnDisable() {}
    /// Once, if the creation step has run.
    virtual void OnDestroy() {}
    /// The object or one of its ancestors got a parent: by a change, or as a copy made below one.
    virtual void OnParentChanged() {}
    virtual void OnFocus(bool gained) {}
    virtual void OnPause(bool paused) {}
    virtual void OnQuit() {}

private:
    friend class Engine;
    friend class GameObject;
    friend class ObjectCopier;
    friend class ObjectStore;
    friend class StepLists;
    friend class detail::MethodOwner;

    void RunCreate();
    void RunEnable();
    void RunDisable();

    bool Has(FrameStep step) const { return m_steps & static_cast<uint32_t>(step); }

    GameObject* m_owner = nullptr;
    detail::RoutineState* m_routines = nullptr;
    uint32_t m_fixedPlace = 0; // places in the lists of those that have the step; 0 for none
    uint32_t m_framePlace = 0;
    uint32_t m_lateFramePlace = 0;
    uint32_t m_steps = 0; // its class's
    bool m_enabled = true;
    bool m_created = false;    // the creation step has begun
    bool m_running = false;    // the enabled step has begun, the disabled step has not
    bool m_firstFrame = false; // the first-frame step is done
    bool m_destroyed = false;  // the steps of destruction have begun
};

namespace detail {

template <class... Steps>
constexpr uint32_t StepsOf() {
    uint32_t steps = 0;
    uint32_t bit = 1;
    ((steps |= std::is_same_v<Steps, void (Component::*)()> ? 0 : bit, bit *= 2), ...);
    return steps;
}

} // namespace detail

} // namespace engine

/// The place among the late steps, lowest first; 0 without the mark. Stands first in the class table.
#define LATE_ORDER(order) MARK("LateOrder", nullptr, order, 0)
