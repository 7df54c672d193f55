/// Text in the 3D scene, on the plane of its object and seen from its front.
#pragma once

#include "engine/canvas/Graphic.h"
#include "engine/canvas/TextHolder.h"
#include "engine/math/Bounds.h"

namespace engine {

/// Without a CanvasRect the text stands around the object's position as its alignment says.
class SceneLabel : public Component, public TextHolder {
    ENGINE_CLASS(SceneLabel, Component)

public:
    const Color& GetColor() const { return m_color; }
    void SetColor(const Color& color) { m_color = color; }
    /// Units of the world for one unit of font size.
    float UnitsPerSize() const { return m_unitsPerSize; }
    void SetUnitsPerSize(float units) { m_unitsPerSize = units; }
    /// Away from the viewer, in units of the world.
    float DepthOffset() const { return m_depthOffset; }
    void SetDepthOffset(float offset) { m_depthOffset = offset; }
    int SortingOrder() const { return m_sortingOrder; }
    void SetSortingOrder(int order) { m_sortingOrder = order; }
    Ref<Material> GetMaterial() const { return m_material; }
    void SetMaterial(const Ref<Material>& material);

    /// In the world.
    Bounds GetBounds() const;

protected:
    void OnEnable() override;
    void OnDisable() override;

    void OnTextChanged() override { m_isOld = true; }
    Rect TextBox() const override;
    const Color& TextColor() const override { return m_color; }

private:
    friend class CanvasDrawer;

    /// For the frame's drawing: shapes first, then what shows them, when all new glyphs have their texture.
    static void UpdateAll();
    static void ShowAll();

    Matrix4 LettersToWorld() const;

    Color m_color = Color::White();
    AssetRef<Material> m_material;
    float m_unitsPerSize = 0.01f;
    float m_depthOffset = 0.0f;
    int m_sortingOrder = 0;

    DrawBatch m_batch;
    GraphicMesh m_mesh;
    Rect m_shownBox;
    Ref<Texture> m_shownTexture;
    bool m_isOld = true;
};

} // namespace engine
