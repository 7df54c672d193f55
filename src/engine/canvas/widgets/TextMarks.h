/// The caret and the selection of a text that is being edited.
#pragma once

#include "engine/canvas/Graphic.h"

namespace engine {

/// Stands below the label's object with the same rectangle, so that both count places alike.
class TextMarks : public Graphic {
    ENGINE_CLASS(TextMarks, Graphic)

public:
    static Ref<TextMarks> Make(const CanvasRect& label);

    void Show(std::vector<Rect> areas, const Color& color);

protected:
    void BuildMesh(GraphicMesh& mesh) override;

private:
    std::vector<Rect> m_areas;
};

} // namespace engine
