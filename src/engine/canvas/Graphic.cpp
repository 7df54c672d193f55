/*
 * Holds what visible canvas objects share: their place, their tint with its fades, and the marks
 * that have shapes, layouts and the drawer's tree brought up to date. Switching on or off and a
 * change of parent mark the tree. Fades only store their ends and start time; StepFade then moves
 * the tint along.
 */
#include "engine/canvas/Graphic.h"
#include "engine/canvas/CanvasDrawer.h"
#include "engine/canvas/Layout.h"

namespace engine {

CLASS_TABLE(Graphic, FIELD(m_color), FIELD(m_material), FIELD(m_takesTouches))

void GraphicMesh::AddQuad(const Rect& place, const Rect& uv, Color32 color) {
    const auto add = [&](float x, float y, float u, float v) {
        BatchVertex& vertex = vertices.emplace_back();
        vertex.position = {x, y, 0.0f};
        vertex.color = color;
        vertex.uv = {u, v};
    };
    add(place.Left(), place.Bottom(), uv.Left(), uv.Bottom());
    add(place.Left(), place.Top(), uv.Left(), uv.Top());
    add(place.Right(), place.Top(), uv.Right(), uv.Top());
    add(place.Right(), place.Bottom(), uv.Right(), uv.Bottom());
}

Graphic::Graphic() = default;

Graphic::~Graphic() {
    CanvasDrawer::MarkTreeChanged();
}

void Graphic::SetMaterial(const Ref<Material>& material) {
    m_material = material;
    MarkShapeChanged();
}

bool Graphic::Covers(const Vector2& point) const {
    return Place().Rectangle().Contains(point);
}

CanvasRect& Graphic::Place() const {
    if (!m_place) m_place = &CanvasRect::Of(Owner());
    return *m_place;
}

void Graphic::MarkSizeChanged() {
    MarkShapeChanged();
    Layout::MarkChanged(Place());
}

// The second colour

void Graphic::SetTint(const Color& tint) {
    m_fade.reset();
    m_tint = tint;
}

void Graphic::CrossFadeColor(const Color& tint, float seconds, FadeClock clock, FadePart part) {
    // Parts that the new fade leaves alone keep the running fade's target: while alpha goes to 0,
    // a fade of only the colour to red ends at red with alpha 0.
    Color to = m_fade ? m_fade->to : m_tint; // a fade of the other part gets to its end too
    if (part != FadePart::Alpha) to = tint.WithAlpha(to.a);
    if (part != FadePart::Color) to.a = tint.a;
    if (seconds <= 0.0f) return SetTint(to);
    const double now = clock == FadeClock::Real ? Clock::UnscaledNow() : Clock::Now();
    // It starts from the tint as it is now, so breaking into a running fade makes no jump.
    m_fade = std::make_unique<Fade>(Fade{m_tint, to, now, seconds, clock});
}

void Graphic::CrossFadeAlpha(float alpha, float seconds, FadeClock clock) {
    CrossFadeColor({0.0f, 0.0f, 0.0f, alpha}, seconds, clock, FadePart::Alpha);
}

void Graphic::StepFade() {
    // Needs a running fade. The time comes from the clock that the fade started with, or the
    // difference would mean nothing.
    const double now = m_fade->clock == FadeClock::Real ? Clock::UnscaledNow() : Clock::Now();
    const float factor = static_cast<float>((now - m_fade->start) / m_fade->seconds);
    // The last step takes the target itself, so a late frame can't overshoot it.
    m_tint = factor >= 1.0f ? m_fade->to : Lerp(m_fade->from, m_fade->to, factor);
    if (factor >= 1.0f) m_fade.reset();
}

// Steps

void Graphic::OnCreate() {
    Place();
}

void Graphic::OnEnable() {
    CanvasDrawer::MarkTreeChanged();
    MarkSizeChanged();
}

void Graphic::OnDisable() {
    CanvasDrawer::MarkTreeChanged();
    // Uses the place only if it was already looked up, as Place() could add a component while the
    // object is being switched off.
    if (m_place) Layout::MarkChanged(*m_place);
}

void Graphic::OnParentChanged() {
    CanvasDrawer::MarkTreeChanged();
}

} // namespace engine
