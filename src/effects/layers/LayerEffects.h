/// Overlays that fill the game camera's picture: a fade, a burning picture, a pulsing one. LayerEffectMng makes them.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "core/ComponentEx.h"
#include "core/util/DeltaImp.h"
#include "effects/layers/LayerEffectMng.h"
#include "effects/layers/StageLayerUse.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "engine/math/Curve.h"

namespace game {

class MBActionBase;

/// A quad in front of the camera that ends itself when its time is over. Its shaders get the picture turned by half a
/// circle, and turn it back.
class LEBase : public ComponentEx {
    ENGINE_CLASS(LEBase, ComponentEx)

public:
    /// For kinds without a shared material.
    static void InitializeMaterial() {}
    /// Whether the player wants image effects.
    static bool CheckSupport();

    /// Gives it its id and starts its time, which runs at the pace of that action player.
    virtual void Initialize(float duration, const engine::Ref<MBActionBase>& dependencyActionBase);

    int uniqueID() const { return m_uniqueID; }
    LayerEffectMng::LayerType layerType() const { return m_layerType; }
    /// Counts up to the duration.
    const DeltaImp& delta() const { return m_delta; }
    void SetDelta(const DeltaImp& delta) { m_delta = delta; }
    float GetTimeScale() const;

    /// None is the game camera's.
    void UpdateFullscreenPlane(engine::Ref<engine::Camera> camera = nullptr);
    void UpdatePlaneTransform(const engine::Camera& camera);

protected:
    LEBase() = default;

    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override;

    /// Writes into `mpb` what changes with its time.
    virtual void Animate() = 0;
    /// Whether it has a quad, and may show it.
    virtual bool IsShown() const { return meshRenderer && CheckSupport(); }

    void CreateFullscreenPlane();
    /// The quad with that material while the player wants image effects, else none.
    void CreatePlaneIfSupported(const engine::Ref<engine::Material>& material);

    engine::Ref<engine::MeshRenderer> meshRenderer;
    engine::PropertyValues mpb;

private:
    friend LayerEffectMng;

    static inline int sUniqueCount = 1;
    static inline engine::Ref<engine::Mesh> mesh;

    int m_uniqueID = 0;
    DeltaImp m_delta = DeltaImp::zero();
    Held<MBActionBase> m_dependencyActionBase;
    float lastUpdateFov = 0.0f;
    LayerEffectMng::LayerType m_layerType = LayerEffectMng::LayerType::Root;
    StageLayerUse m_layerUse;
};

/// One colour, times a curve. It shows whatever the player has chosen.
class LEFadeInOut : public LEBase {
    ENGINE_CLASS(LEFadeInOut, LEBase)

public:
    static void InitializeMaterial();

    using LEBase::Initialize;
    int Initialize(float duration, const engine::Color& color, const engine::Curve& curve,
                   const engine::Ref<MBActionBase>& dependencyActionBase);

protected:
    void OnCreate() override;
    void Animate() override;
    bool IsShown() const override { return true; }

private:
    static inline engine::Ref<engine::Material> fadeMaterial;

    engine::Color m_color;
    engine::Curve m_curve;
};

/// A picture that burns away along a noise; the curve says how much of it is gone.
class LEBurnDissolve : public LEBase {
    ENGINE_CLASS(LEBurnDissolve, LEBase)

public:
    static void InitializeMaterial();

    using LEBase::Initialize;
    int Initialize(float duration, const engine::Color& burnColor, float lineWidth, const engine::Curve& curve,
                   const engine::Ref<engine::Texture>& mainTex, const engine::Ref<engine::Texture>& noiseTex,
                   const engine::Ref<MBActionBase>& dependencyActionBase);

protected:
    void OnCreate() override;
    void Animate() override;

private:
    static inline engine::Ref<engine::Material> dissolveMaterial;

    engine::Curve m_curve;
};

/// A picture whose strength follows a curve, once in each cycle.
class LEImage : public LEBase {
    ENGINE_CLASS(LEImage, LEBase)

public:
    enum class BlendType : std::int32_t { Additive = 0, Alphablend = 1 };
    /// Which way a picture made for a screen of 10 by 16 fills another; None stretches it.
    enum class AspectRatioType : std::int32_t { None = 0, FitVertical = 1, FitHorizontal = 2 };

    static void InitializeMaterial();

    using LEBase::Initialize;
    int Initialize(BlendType blendType, float duration, const engine::Ref<engine::Texture>& texture,
                   const engine::Color& color, const engine::Curve& curve, float cycle, AspectRatioType aspectType,
                   const engine::Ref<MBActionBase>& dependencyActionBase);

protected:
    void OnCreate() override;
    void Animate() override;

private:
    static inline std::map<BlendType, engine::Ref<engine::Material>> dicMaterial;

    engine::Curve m_curve{{0.0f, 1.0f}, {1.0f, 0.0f}};
    float m_cycle = 1.0f;
};
ENGINE_ENUM(LEImage::BlendType)
ENGINE_ENUM(LEImage::AspectRatioType)

} // namespace game
