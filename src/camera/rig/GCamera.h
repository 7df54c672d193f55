/// The game's main camera: it has several kinds of behaviour on its object, of which one moves it at a time.
#pragma once

#include "core/ComponentEx.h"
#include "engine/objects/BoundEvent.h"

#include <memory>

namespace engine {
class Camera;
} // namespace engine

namespace game {

class CEBase;

/// A kind of behaviour.
class GCameraBase : public ComponentEx {
    ENGINE_CLASS(GCameraBase, ComponentEx)

public:
    /// Answers its id, by which it can be ended early.
    int AddEffect(std::unique_ptr<CEBase> effect);
    /// Nothing happens for one that has ended.
    void RemoveEffect(int uniqueID);

protected:
    // TODO: the kinds of behaviour, and moving the camera by the active one.
    GCameraBase();
    ~GCameraBase() override;

    /// The last thing in a kind's late step, after it has placed the camera.
    void ProcessCameraEffect();

private:
    std::vector<std::unique_ptr<CEBase>> listCameraEffect;
};

class GCamera : public ComponentEx {
    ENGINE_CLASS(GCamera, ComponentEx)

public:
    /// Gets the class of the kind that the camera was switched to.
    using OnChangeCameraDelegate = engine::BoundEvent<const engine::ClassTable*>;

    /// Absent while no stage is loaded.
    static engine::Ref<GCamera> main() { return s_main; }

    /// The camera on its object.
    engine::Ref<engine::Camera> cameraBase() const;
    /// Whether that camera is switched on.
    bool IsActive() const;
    std::uint32_t GetCullingMask() const;
    void ChangeCullingMask(std::uint32_t mask);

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
