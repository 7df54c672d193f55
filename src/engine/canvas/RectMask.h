/// Shows what lies below its object only inside its rectangle, and lets touches reach it only there.
#pragma once

#include "engine/canvas/CanvasRect.h"

namespace engine {

/// The rectangle must not be turned against its canvas.
class RectMask : public Component {
    ENGINE_CLASS(RectMask, Component)

public:
    RectMask() = default;

    /// Left, bottom, right, top: moves the edges inwards.
    const Vector4& Padding() const { return m_padding; }
    void SetPadding(const Vector4& padding) { m_padding = padding; }

    /// In the object's own space.
    Rect Shown() const;

protected:
    ~RectMask() override;

    void OnEnable() override;
    void OnDisable() override;

private:
    Vector4 m_padding;
};

} // namespace engine
