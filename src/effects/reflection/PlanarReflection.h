/// Lets a flat surface mirror chosen renderers. For each camera that draws the surface they are drawn once more, upside
/// down and before grey, into the texture "_ReflectionTexture" of the surface's material.
#pragma once

#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/Renderer.h"

namespace game {

/// Where the mirrored camera's near plane lies; only the oblique one cuts off what is below the surface.
enum class NearClipType { CurrentCameraValue, CalculateObliqueMatrix, PlanePosition, CustomValue };
ENGINE_ENUM(NearClipType)

class PlanarReflection : public engine::Component {
    ENGINE_CLASS(PlanarReflection, engine::Component)

public:
    struct RendererMaterials {
        ENGINE_RECORD(RendererMaterials)

        engine::Ref<engine::Renderer> renderer;
        int layer = 0;
        /// Both are empty for a renderer that is mirrored with all of its materials.
        std::vector<engine::AssetRef<engine::Material>> oriMaterials;
        std::vector<engine::AssetRef<engine::Material>> reflectionMaterials;
    };

    /// The renderers are mirrored without their outlines.
    void AddReflectionRenderers(const std::vector<engine::Ref<engine::Renderer>>& renderers);
    void RemoveReflectionRenderers(const std::vector<engine::Ref<engine::Renderer>>& renderers);
    void Clear() { ReflectionRenderers.clear(); }

    int RenderTexSizeX() const { return _RenderTexSizeX; }
    int RenderTexSizeY() const { return _RenderTexSizeY; }
    void SetRenderTexSizeX(int size);
    void SetRenderTexSizeY(int size);
    /// Made when it is asked for.
    engine::Ref<engine::RenderTexture> ReflectionTexture();
    void SetReflectionTexture(const engine::Ref<engine::RenderTexture>& texture) { _ReflectionTexture = texture; }
    /// Made when it is asked for; none while the component is off.
    engine::Ref<engine::Camera> ReflectionCam();

    /// How far the mirror lies above the surface.
    float ClipPlaneOffset = 0.07f;
    NearClipType NearClipOffsetType = NearClipType::CurrentCameraValue;
    float CustomNearClipOffset = 0.3f;
    /// The mirrored renderers are on this layer while they are drawn; nothing else may be.
    int TempReflectLayer = 26;
    engine::AssetRef<engine::Material> ReflectionMaterial;
    std::vector<RendererMaterials> ReflectionRenderers;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    void OnBecameVisible() { SetEnabled(true); }
    void OnBecameInvisible() { SetEnabled(false); }
    void OnWillRenderObject(engine::Ref<engine::Camera> currentRenderCam);

    void InitRenderTexture();
    void InitReflectionCam();
    void SetNearClip(engine::Camera& mirrored, const engine::Camera& currentRenderCam) const;
    engine::Vector4 CameraSpacePlane(const engine::Camera& cam) const;
    void UpdateReflectionTexture(engine::Camera& mirrored);
    void SetReflectionRenders(bool enable);

    int _RenderTexSizeX = 512;
    int _RenderTexSizeY = 512;
    std::uint32_t TempReflectLayerMask = 0xFFFFFFFF;
    engine::Ref<engine::Camera> _ReflectionCam;
    engine::AssetRef<engine::RenderTexture> _ReflectionTexture;
    engine::Vector3 reflectNormal = engine::Vector3::Up();
    engine::Ref<engine::Renderer> _renderer;
};

/// Offers scenery that never moves to the mirrors of the current stage.
class StaticReflectionObjectProp : public engine::Component {
    ENGINE_CLASS(StaticReflectionObjectProp, engine::Component)

protected:
    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    std::vector<engine::Ref<engine::Renderer>> rendererList;
};

} // namespace game
