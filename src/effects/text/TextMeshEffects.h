/// Decorations of text: for labels in the 3D scene, and for the vertices of labels on a canvas.
#pragma once

#include "core/ComponentEx.h"
#include "effects/materials/MadeMaterials.h"
#include "engine/canvas/MeshEffect.h"

namespace engine {
class Camera;
class SceneLabel;
} // namespace engine

namespace game {

/// An outline of eight copies behind a scene label. They show the text that it has in its first frame, around its size
/// in that frame: a text that springs up from nothing has none.
class Text3DOutline : public ComponentEx {
    ENGINE_CLASS(Text3DOutline, ComponentEx)

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override;

private:
    /// How far the label itself steps towards the viewer.
    static constexpr float offsetZMargin = 1.0f;
    /// From the top on, clockwise.
    static constexpr engine::Vector2 offset[] = {{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}};

    engine::Ref<engine::Camera> FindCamera() const;
    void PlaceCopy(engine::GameObject& copy, engine::Vector2 direction, const engine::Camera& camera) const;
    void DressCopy(engine::SceneLabel& copy) const;

    float outlineSize = 1.0f; // in pixels of the reference resolution
    engine::Color outlineColor = engine::Color::Black();
    engine::Vector2 referenceResolution; // zero takes that of the canvases

    engine::Ref<engine::SceneLabel> textMesh;
    engine::Ref<engine::CanvasRect> rectTrans;
    std::vector<engine::Ref<engine::SceneLabel>> listOutline;
    bool isPoolObject = false; // it keeps its copies for its next use
};

/// Colours a scene label from top to bottom.
class Text3DGradient : public ComponentEx {
    ENGINE_CLASS(Text3DGradient, ComponentEx)

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    engine::Color beginColor = engine::Color::White();
    engine::Color endColor{1.0f, 0.0f, 0.0f};
    // The colours lie at these heights of the letters: a font size of 100 is `ratio` high.
    float offsetMin = -0.5f;
    float offsetMax = 0.5f;
    float ratio = 2.0f;

    MadeMaterials m_made;
    engine::Ref<engine::Material> newMaterial;
    engine::AssetRef<engine::Material> origMaterial;
    engine::Ref<engine::SceneLabel> textMesh;
};

/// A shadow, and over it a ring of copies in the shadow's colour.
class TextOutlineWithShadow : public engine::ShadowEffect {
    ENGINE_CLASS(TextOutlineWithShadow, engine::ShadowEffect)

public:
    static constexpr float kMaxOutlineDistance = 600.0f;

    const engine::Vector2& outlineDistance() const { return m_OutlineDistance; }
    void SetOutlineDistance(const engine::Vector2& distance);

    void ModifyMesh(std::vector<engine::BatchVertex>& vertices) override;

private:
    engine::Vector2 m_OutlineDistance{1.0f, 1.0f};
    std::int32_t m_OutlineCount = 8;
};

/// Turns each letter to the left by a quarter, about its own middle.
class TextRotate : public engine::MeshEffect {
    ENGINE_CLASS(TextRotate, engine::MeshEffect)

public:
    void ModifyMesh(std::vector<engine::BatchVertex>& vertices) override;
};

} // namespace game
