/// Keeps a panel inside the part of the screen that no notch or rounded corner covers.
#pragma once

#include "engine/canvas/CanvasRect.h"

namespace game {

class SetCanvasBounds : public engine::Component {
    ENGINE_CLASS(SetCanvasBounds, engine::Component)

public:
    void SetPanel(const engine::Ref<engine::CanvasRect>& panel);
    /// Fits it again in the next frame.
    void SetDirty() { m_setDirty = true; }

protected:
    void OnFrame() override;

private:
    engine::Ref<engine::CanvasRect> panel;

    engine::Rect m_lastSafeArea;
    bool m_setDirty = false;
};

} // namespace game
