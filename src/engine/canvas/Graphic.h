/// The base of everything visible on a canvas: a colour, a shape, and whether touches stop at it.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/LayoutSource.h"
#include "engine/draw/device/DrawBatch.h"
#include "engine/objects/Clock.h"

#include <vector>

namespace engine {

class Canvas;
class FontAsset;
struct GraphicDrawing;

enum class FadeClock { Game, Real };
/// Which part of the colour a fade changes.
enum class FadePart { ColorAndAlpha, Color, Alpha };

/// The quads of a graphic in its own space, four vertices each: lower left, upper left, upper right, lower right.
struct GraphicMesh {
    BatchLook look = BatchLook::Image;
    Ref<Texture> texture;
    Ref<FontAsset> font; ///< Whose glyphs they show, in place of a texture.
    std::vector<BatchVertex> vertices;

    void AddQuad(const Rect& place, const Rect& uv, Color32 color);
};

class Graphic : public Component, public LayoutSource {
    ENGINE_CLASS(Graphic, Component)

public:
    const Color& GetColor() const { return m_color; }
    void SetColor(const Color& color) { m_color = color; }
    float Alpha() const { return m_color.a; }
    void SetAlpha(float alpha) { m_color.a = alpha; }
    /// None is the canvas's own look.
    Ref<Material> GetMaterial() const { return m_material; }
    void SetMaterial(const Ref<Material>& material);

    /// Whether touches stop here; they pass through it to what lies behind otherwise.
    bool TakesTouches() const { return m_takesTouches; }
    void SetTakesTouches(bool takes) { m_takesTouches = takes; }
    /// Whether a point, in its own space, is on it.
    virtual bool Covers(const Vector2& point) const;

    // A second colour over the first, for states that come and go: it multiplies and leaves `GetColor` alone.

    const Color& Tint() const { return m_tint; }
    void SetTint(const Color& tint);
    void CrossFadeColor(const Color& tint, float seconds, FadeClock clock = FadeClock::Real,
                        FadePart part = FadePart::ColorAndAlpha);
    void CrossFadeAlpha(float alpha, float seconds, FadeClock clock = FadeClock::Real);

    /// The place of its object on the canvas.
    CanvasRect& Place() const;

    LayoutSize GetLayoutSize(Axis) const override { return {}; }

    /// Has the shape made anew for the next picture. Own setters do so by themselves.
    void MarkShapeChanged() { m_shapeIsOld = true; }
    /// Has the shape made anew, and layouts around it ask for its size again.
    void MarkSizeChanged();

protected:
    Graphic();
    ~Graphic() override;

    /// Adds the quads; the graphic's own colour belongs into them, the tint doesn't.
    virtual void BuildMesh(GraphicMesh& mesh) = 0;
    /// Asked once a frame: whether fields were written past the setters, as animations do.
    virtual bool HasOldShape() const { return false; }

    // Overriding classes call these.
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnParentChanged() override;

    Color m_color = Color::White();
    AssetRef<Material> m_material;
    bool m_takesTouches = true;

private:
    friend class CanvasDrawer;

    struct Fade {
        Color from;
        Color to;
        double start = 0.0;
        float seconds = 0.0f;
        FadeClock clock = FadeClock::Real;
    };

    void StepFade();

    Color m_tint = Color::White();
    std::unique_ptr<Fade> m_fade;
    mutable Ref<CanvasRect> m_place;
    bool m_shapeIsOld = true;
    std::unique_ptr<GraphicDrawing> m_drawing; // what CanvasDrawer made of it
};

} // namespace engine
