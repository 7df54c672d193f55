/// The game's main camera: it has several kinds of behaviour on its object, of which one moves it at a time.
///
///     GCamera::main()->SetActive<GStaticCamera>(ActiveCameraEffect::MovePosition, 1.0f);
#pragma once

#include "core/ComponentEx.h"
#include "core/util/DeltaImp.h"
#include "core/util/Overrides.h"
#include "engine/classes/EnumTable.h"
#include "engine/objects/BoundEvent.h"

#include <memory>

namespace engine {
class Camera;
} // namespace engine

namespace game {

class CEBase;
class GCamera;

/// How a kind takes over from the one before it.
enum class ActiveCameraEffect : int32_t {
    None = 0,
    MovePosition = 1, ///< It glides from the old pose to its own.
    Fade = 2,         ///< It holds the old pose while something covers the screen, and then jumps.
};
ENGINE_ENUM(ActiveCameraEffect)

/// What becomes of the shakes and zooms of a kind that is switched off. Kept ones go on when it is back.
enum class DeactiveEffects { Clear, Keep };

/// A kind of behaviour. On another object than the main camera's it is a template of settings for `Clone`.
class GCameraBase : public ComponentEx {
    ENGINE_CLASS(GCameraBase, ComponentEx)

public:
    /// Degrees from bottom to top, before narrow screens widen it.
    float targetFov = 45.0f;

    /// Answers its id, by which it can be ended early.
    int AddEffect(std::unique_ptr<CEBase> effect);
    /// Nothing happens for one that has ended.
    void RemoveEffect(int uniqueID);
    CEBase* FindCameraEffectFromUniqueID(int uniqueID) const;

    /// True from the switch to this kind until its next late step.
    bool firstActive() const { return m_firstActive; }
    /// Whether it is still taking over.
    bool DoActiveEffect() const { return beginDeltaImp.isActive(); }

    /// Forgets what the player has done to it.
    virtual void Init() {}
    /// Takes the pose, the field of view and the settings of a template of the same class.
    virtual void Clone(const GCameraBase& sourceBase);

protected:
    GCameraBase();
    ~GCameraBase() override;

    /// Called in the first late step after the switch, with the kind before it: that may be itself, or none.
    virtual void OnActive(const engine::Ref<GCameraBase>& camDeactive) {}
    /// Called during the switch away from this kind.
    virtual void OnDeactive(const engine::Ref<GCameraBase>& camActive, DeactiveEffects effects);
    /// When a takeover that took time is over: the first on the new kind, the second on the old one.
    virtual void OnActived() {}
    virtual void OnDeactived() {}
    /// Whether it has the camera only for a while. The kind that was chosen besides is back after it.
    virtual bool IsPassing() const { return false; }
    /// Puts the camera where this kind wants it.
    virtual void Place() {}

    void OnCreate() override;
    void OnDestroy() override;
    /// `PreLateUpdate`, `Place`, `UpdateInterpolation`.
    void OnLateFrame() override;

    void PreLateUpdate();
    /// The takeover, the field of view, and last the effects.
    void UpdateInterpolation();

    engine::Ref<GCamera> rootCamera;
    engine::Vector3 beginPos;
    engine::Vector3 beginForward;
    engine::Vector3 beginRight;
    engine::Vector3 beginUp;
    DeltaImp beginDeltaImp{0.0f, VariationType::Decrease, false};
    engine::Ref<GCameraBase> deactiveCamera;

private:
    friend class GCamera;

    void Activate(ActiveCameraEffect effectType, float effectDelta, const engine::Ref<GCameraBase>& deactiveCam);
    void RememberPose();
    /// Gives the field of view, without the increase.
    float TakeOver(float fieldOfView);
    void ProcessCameraEffect();

    std::vector<std::unique_ptr<CEBase>> listCameraEffect;
    ActiveCameraEffect activeCameraEffect = ActiveCameraEffect::MovePosition;
    bool m_firstActive = false;
};

class GCamera : public ComponentEx {
    ENGINE_CLASS(GCamera, ComponentEx)

public:
    using ActiveCameraEffect = game::ActiveCameraEffect;
    /// Gets the class of the kind that was asked for.
    using OnChangeCameraDelegate = engine::BoundEvent<const engine::ClassTable*>;

    static constexpr float offsetFov = 45.0f;

    /// Absent between scenes.
    static engine::Ref<GCamera> main() { return s_main; }

    /// `offsetFov`, and more on screens narrower than 3:5, where the sides would be cut off.
    static float currentFov();
    static float increaseFov() { return currentFov() - offsetFov; }

    /// The camera on its object.
    engine::Ref<engine::Camera> cameraBase() const;
    /// Whether that camera is switched on.
    bool IsActive() const;
    std::uint32_t GetCullingMask() const;
    void ChangeCullingMask(std::uint32_t mask);

    /// None before the first switch.
    engine::Ref<GCameraBase> activeCamera() const { return m_activeCamera; }
    OnChangeCameraDelegate& onChangeCameraDelegate() { return m_onChangeCameraDelegate; }

    /// Switches to the kind of exactly that class, which is made if the object has none yet. Gives the active kind.
    engine::Ref<GCameraBase> SetActive(const engine::ClassTable& type,
                                       ActiveCameraEffect effectType = ActiveCameraEffect::None, float delta = 0.0f,
                                       DeactiveEffects effects = DeactiveEffects::Clear);
    template <std::derived_from<GCameraBase> T>
    engine::Ref<T> SetActive(ActiveCameraEffect effectType = ActiveCameraEffect::None, float delta = 0.0f) {
        return Exactly<T>(SetActive(T::Class(), effectType, delta));
    }
    /// Switches after the next fixed step.
    template <std::derived_from<GCameraBase> T>
    engine::Routine SetActiveAsync(engine::Callback<engine::Ref<T>> callback, ActiveCameraEffect effectType,
                                   float delta, DeactiveEffects effects = DeactiveEffects::Clear) {
        const engine::Ref<GCamera> self = this;
        co_await engine::NextFixedStep{};
        callback(self ? Exactly<T>(SetActive(T::Class(), effectType, delta, effects)) : nullptr);
    }
    /// Leaves the camera, with the field of view that it has, to whoever wants to place it.
    void SetEmptyCamera();

    /// Leaves the camera to the borrower for a while. The latest one has it; after the last, the kind is back that was
    /// chosen before or meanwhile.
    void Lend(const void* borrower);
    /// Also ends the loan of a kind that is passing. Nothing happens for one who has borrowed nothing.
    void GiveBack(const void* borrower, ActiveCameraEffect effectType = ActiveCameraEffect::None, float delta = 0.0f);
    bool IsLent() const { return m_kind.IsChanged(); }
    /// The kind that is back once the camera is no longer lent.
    engine::Ref<GCameraBase> ownCamera() const { return m_kind.own() ? FindCamera(*m_kind.own()) : nullptr; }

    struct ClipPlanes {
        float nearPlane;
        float farPlane;
    };
    /// The planes hold until their owner restores them, or another owner changes them.
    void ChangeClipPlanes(const void* owner, ClipPlanes planes);
    void RestoreClipPlanes(const void* owner);

    template <class T>
    bool IsActive() const {
        return static_cast<bool>(Exactly<T>(m_activeCamera));
    }
    template <class T>
    engine::Ref<T> FindCamera() const {
        return Exactly<T>(FindCamera(T::Class()));
    }

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    friend class GCameraBase;

    template <class T>
    static engine::Ref<T> Exactly(const engine::Ref<GCameraBase>& camera) {
        return camera && &camera->GetClass() == &T::Class() ? static_cast<T*>(camera.Get()) : nullptr;
    }

    engine::Ref<GCameraBase> FindCamera(const engine::ClassTable& type) const;
    engine::Ref<GCameraBase> FindOrMakeCamera(const engine::ClassTable& type);
    /// Whoever has asked for it.
    engine::Ref<GCameraBase> Switch(const engine::ClassTable& type, ActiveCameraEffect effectType, float delta,
                                    DeactiveEffects effects);
    void SwitchToEmpty();
    void ApplyClipPlanes();
    void AddCamera(GCameraBase& camera);
    void RemoveCamera(GCameraBase& camera);

    static inline engine::Ref<GCamera> s_main;

    std::vector<engine::Ref<GCameraBase>> listCameras;
    engine::Ref<GCameraBase> m_activeCamera;
    Overrides<const engine::ClassTable*> m_kind;
    Overrides<ClipPlanes> m_clipPlanes;
    OnChangeCameraDelegate m_onChangeCameraDelegate;
};

} // namespace game
