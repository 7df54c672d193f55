/// Text on a canvas.
///
///     Label { m_text = "Gold: <color=#ff9412>1,200</color>" m_fontSize = 28 m_horizontal = Center }
#pragma once

#include "engine/canvas/Graphic.h"
#include "engine/canvas/TextHolder.h"

namespace engine {

class Label : public Graphic, public TextHolder {
    ENGINE_CLASS(Label, Graphic)

public:
    /// The link that shows at a point in the label's own space, or none. Valid until the text changes.
    const TextLink* LinkAt(const Vector2& point) const { return Placed().LinkAt(point); }
    const TextLink* LinkAtScreen(const Vector2& screenPoint) const;

    LayoutSize GetLayoutSize(Axis axis) const override;

protected:
    void BuildMesh(GraphicMesh& mesh) override;
    bool HasOldShape() const override { return HasOldText(); }
    void OnTextChanged() override { MarkSizeChanged(); }
    Rect TextBox() const override { return Place().Rectangle(); }
    const Color& TextColor() const override { return m_color; }
};

} // namespace engine
