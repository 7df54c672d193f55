/// Components of a stage that keep something in front of the game camera for as long as they live.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "effects/layers/LayerEffects.h"

namespace game {

/// A pulsing picture over everything.
class LEImageComponent : public ComponentEx {
    ENGINE_CLASS(LEImageComponent, ComponentEx)

public:
    engine::Ref<LEImage> layerEffectImage() const;

protected:
    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    LEImage::BlendType blendType = LEImage::BlendType::Additive;
    engine::AssetRef<engine::Texture> mainTexture;
    engine::Color baseColor = engine::Color::White();
    engine::Curve emissiveCurve{{0.0f, 1.0f}, {1.0f, 0.0f}};
    float cycle = 1.0f;

    int m_effectID = 0; // the object itself may have gone on to serve another
};

/// A copy of a template on an effect layer. The component's own local x and y tell where: 1 is the picture's edge.
class PrefabToLEComponent : public ComponentEx {
    ENGINE_CLASS(PrefabToLEComponent, ComponentEx)

public:
    /// Absent once the copy has ended by itself.
    engine::Ref<engine::GameObject> objInst() const { return m_objInst.Get(); }

protected:
    void OnEnable() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    void CreateObject();
    void UpdateOffset(const engine::Camera& camera);

    LayerEffectMng::LayerType layerType = LayerEffectMng::LayerType::Root;
    engine::AssetRef<engine::GameObject> objLoaded;
    bool autoCorrectFovScale = true; // the copy keeps its size on the screen

    HeldCopy m_objInst;
    float lastUpdateFov = 0.0f;
    StageLayerUse m_layerUse;
};

} // namespace game
