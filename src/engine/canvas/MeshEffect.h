/// Changes the vertices of the graphics on its object whenever they are made.
#pragma once

#include "engine/canvas/Graphic.h"

namespace engine {

/// Effects of one object work in their order, each on what the one before made.
class MeshEffect : public Component {
    ENGINE_CLASS(MeshEffect, Component)

public:
    /// Six vertices for each quad, two triangles: corners 0 1 2 and 2 3 0, from the lower left on, clockwise.
    virtual void ModifyMesh(std::vector<BatchVertex>& vertices) = 0;

    /// Has the graphics of the object made anew.
    void MarkChanged();

    /// Lets all effects of the object change the vertices of quads.
    static void Apply(const GameObject& object, std::vector<BatchVertex>& vertices);

protected:
    MeshEffect() = default;
    // Overriding classes call these.
    void OnEnable() override;
    void OnDisable() override;
};

/// A copy of the graphic behind it.
class ShadowEffect : public MeshEffect {
    ENGINE_CLASS(ShadowEffect, MeshEffect)

public:
    const Color& effectColor() const { return m_effectColor; }
    void SetEffectColor(const Color& color);
    const Vector2& effectDistance() const { return m_effectDistance; }
    void SetEffectDistance(const Vector2& distance);

    void ModifyMesh(std::vector<BatchVertex>& vertices) override;

protected:
    /// Copies the last `count` vertices to the end; those in front of the copy become the moved, coloured ones.
    void AddCopyBehind(std::vector<BatchVertex>& vertices, size_t count, const Vector2& distance) const;

private:
    Color m_effectColor{0.0f, 0.0f, 0.0f, 0.5f};
    Vector2 m_effectDistance{1.0f, -1.0f};
    bool m_useGraphicAlpha = true;
};

} // namespace engine
