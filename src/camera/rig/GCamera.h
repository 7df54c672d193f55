/// The game's main camera: it has several kinds of behaviour on its object, of which one moves it at a time.
#pragma once

#include "core/ComponentEx.h"
#include "engine/objects/BoundEvent.h"

namespace game {

/// A kind of behaviour.
class GCameraBase : public ComponentEx {
    ENGINE_CLASS(GCameraBase, ComponentEx)

protected:
    // TODO: the kinds of behaviour, and moving the camera by the active one.
    GCameraBase() = default;
};

class GCamera : public ComponentEx {
    ENGINE_CLASS(GCamera, ComponentEx)

public:
    /// Gets the class of the kind that the camera was switched to.
    using OnChangeCameraDelegate = engine::BoundEvent<const engine::ClassTable*>;

    /// Absent while no stage is loaded.
    static engine::Ref<GCamera> main() { return s_main; }

    engine::Ref<GCameraBase> activeCamera() const { return m_activeCamera; }
    /// Switches to the kind of exactly that class, if the object has it.
    engine::Ref<GCameraBase> SetActive(const engine::ClassTable& type);
    OnChangeCameraDelegate& onChangeCameraDelegate() { return m_onChangeCameraDelegate; }

protected:
    void OnCreate() override;

private:
    static inline engine::Ref<GCamera> s_main;

    engine::Ref<GCameraBase> m_activeCamera;
    OnChangeCameraDelegate m_onChangeCameraDelegate;
};

} // namespace game
