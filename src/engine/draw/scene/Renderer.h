/// What makes an object visible to cameras: the base of all renderers.
#pragma once

#include "engine/draw/assets/Material.h"
#include "engine/math/Bounds.h"
#include "engine/objects/BoundEvent.h"
#include "engine/objects/GameObject.h"

namespace engine {

class Camera;
class Mesh;

class Renderer : public Component {
    ENGINE_CLASS(Renderer, Component)

public:
    /// The materials as they are, which other renderers may share. One for each sub-mesh; further ones, such as an
    /// outline, are drawn on the whole mesh.
    const std::vector<AssetRef<Material>>& SharedMaterials() const { return m_materials; }
    void SetSharedMaterials(const std::vector<Ref<Material>>& materials);
    /// Materials of its own, so that a change shows here alone. The first call copies the shared ones; the copies go
    /// with the renderer.
    std::vector<Ref<Material>> Materials();
    /// Takes them as its own: the next `Materials` gives these very ones.
    void SetMaterials(const std::vector<Ref<Material>>& materials);
    /// The first one, or none.
    Ref<Material> SharedMaterial() const { return m_materials.empty() ? nullptr : Ref<Material>(m_materials.front()); }
    void SetSharedMaterial(const Ref<Material>& material);
    Ref<Material> OwnMaterial();
    /// For a short while: those that were its own still are when they come back.
    void SwapInMaterials(const std::vector<AssetRef<Material>>& materials) { m_materials = materials; }

    /// Values over those of the materials, for this renderer alone.
    const PropertyValues& Properties() const { return m_properties; }
    void SetProperties(PropertyValues properties) { m_properties = std::move(properties); }

    /// In the world; nothing while it has no shape.
    virtual Bounds GetBounds() const = 0;
    /// Whether any camera drew it in the last frame.
    bool IsVisible() const { return m_visible; }

    /// Among transparent things a higher order is drawn later; equal ones go by distance.
    int SortingOrder() const { return m_sortingOrder; }
    void SetSortingOrder(int order) { m_sortingOrder = order; }

    /// Its place among the environment's lightmaps; -1 for none.
    int LightmapIndex() const { return m_lightmapIndex; }
    void SetLightmapIndex(int index) { m_lightmapIndex = index; }
    /// From the mesh's second uv to its part of the lightmap: scale (x, y) and offset (z, w).
    const Vector4& LightmapPlace() const { return m_lightmapPlace; }
    void SetLightmapPlace(const Vector4& place) { m_lightmapPlace = place; }

    // Listeners hear these also while their own component is switched off.

    BoundEvent<>& BecameVisible() { return m_becameVisible; }
    BoundEvent<>& BecameInvisible() { return m_becameInvisible; }
    /// Once for each camera that is about to draw it. The listener may move it, change its materials or draw another
    /// camera.
    BoundEvent<Ref<Camera>>& BeforeDrawing() { return m_beforeDrawing; }

protected:
    Renderer() = default;
    ~Renderer() override = default;

    // Overriding classes call these.
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    friend class DrawList;

    /// Asked only by a camera that sees the renderer; none draws nothing.
    virtual Ref<Mesh> MeshToDraw(const Camera& camera) = 0;
    virtual Matrix4 MeshToWorld() const { return Owner().LocalToWorld(); }

    std::vector<AssetRef<Material>> m_materials;
    std::vector<Ref<Material>> m_ownMaterials; // of m_materials, those that no other renderer shares
    std::vector<AssetRef<Material>> m_copies;  // made here, destroyed with the renderer
    PropertyValues m_properties;
    BoundEvent<> m_becameVisible;
    BoundEvent<> m_becameInvisible;
    BoundEvent<Ref<Camera>> m_beforeDrawing;
    int m_sortingOrder = 0;
    int m_lightmapIndex = -1;
    Vector4 m_lightmapPlace{1.0f, 1.0f, 0.0f, 0.0f};
    bool m_listed = false;
    bool m_drawn = false; // by a camera in this frame
    bool m_visible = false;
};

} // namespace engine
