/*
 * Turns a screen size into a canvas scale by comparing it with the reference size on both sides.
 * Each setter and enabling end in Apply, which has a root canvas fit itself again at once.
 */
#include "engine/canvas/CanvasScaler.h"

namespace engine {

CLASS_TABLE(CanvasScaler, FIELD(m_referenceSize), FIELD(m_fit), FIELD(m_match))
ENUM_TABLE(CanvasFit, MEMBER(MatchSides), MEMBER(Expand), MEMBER(Shrink))

void CanvasScaler::SetReferenceSize(const Vector2& size) {
    m_referenceSize = size;
    Apply();
}

void CanvasScaler::SetFit(CanvasFit fit) {
    m_fit = fit;
    Apply();
}

void CanvasScaler::SetMatch(float match) {
    m_match = match;
    Apply();
}

float CanvasScaler::ScaleFactorFor(const Vector2& screenSize) const {
    if (m_referenceSize.x <= 0.0f || m_referenceSize.y <= 0.0f) return 1.0f;
    const float width = screenSize.x / m_referenceSize.x;
    const float height = screenSize.y / m_referenceSize.y;
    // On 1080 by 2400 with a reference of 720 by 1280 the ratios are 1.5 and 1.875: Expand takes
    // 1.5, Shrink 1.875, a match of 0.5 about 1.68.
    if (m_fit == CanvasFit::Expand) return std::min(width, height);
    if (m_fit == CanvasFit::Shrink) return std::max(width, height);
    if (m_match <= 0.0f) return width;
    if (m_match >= 1.0f) return height;
    // Half-way between twice and half the size is the size itself: ratios are averaged as such.
    return width * std::pow(height / width, m_match);
}

void CanvasScaler::OnEnable() {
    Apply();
}

void CanvasScaler::Apply() {
    const Ref<Canvas> canvas = GetComponent<Canvas>();
    if (canvas && canvas->IsRoot()) canvas->Fit();
}

} // namespace engine
