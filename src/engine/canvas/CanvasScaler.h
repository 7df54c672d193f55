/// Fits a root canvas to screens of every size: its content is made for one size and scaled from there.
#pragma once

#include "engine/canvas/Canvas.h"

namespace engine {

enum class CanvasFit {
    MatchSides, ///< Between the width's and the height's scale, as `match` says.
    Expand,     ///< The canvas is never smaller than the reference size.
    Shrink,     ///< The canvas is never larger than the reference size.
};
ENGINE_ENUM(CanvasFit)

class CanvasScaler : public Component {
    ENGINE_CLASS(CanvasScaler, Component)

public:
    const Vector2& ReferenceSize() const { return m_referenceSize; }
    void SetReferenceSize(const Vector2& size);
    CanvasFit Fit() const { return m_fit; }
    void SetFit(CanvasFit fit);
    /// 0 keeps the reference width, 1 the reference height.
    float Match() const { return m_match; }
    void SetMatch(float match);

    /// Pixels for one unit of the canvas on a screen of that size.
    float ScaleFactorFor(const Vector2& screenSize) const;

protected:
    void OnEnable() override;

private:
    /// Fits its canvas now, so that sizes are right in the same call.
    void Apply();

    Vector2 m_referenceSize{720.0f, 1280.0f};
    CanvasFit m_fit = CanvasFit::MatchSides;
    float m_match = 0.0f;
};

} // namespace engine
