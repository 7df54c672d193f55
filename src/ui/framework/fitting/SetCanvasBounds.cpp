/*
 * Turns the safe area from pixels into anchors between 0 and 1, when the area has changed or
 * SetPanel or SetDirty has asked for it.
 */
#include "ui/framework/fitting/SetCanvasBounds.h"

#include "engine/draw/device/Screen.h"

namespace game {

CLASS_TABLE(SetCanvasBounds, FIELD(panel))

void SetCanvasBounds::SetPanel(const engine::Ref<engine::CanvasRect>& panel) {
    this->panel = panel;
    m_setDirty = true;
}

void SetCanvasBounds::OnFrame() {
    const engine::Rect area = engine::Screen::SafeArea();
    // Without a panel the request stays pending, as the flag is cleared only further down.
    if (!panel || (!m_setDirty && area == m_lastSafeArea)) return;
    m_setDirty = false;
    m_lastSafeArea = area;
    const engine::Vector2 screen = engine::Screen::Size();
    // On a screen 2000 high, an area from 100 with a height of 1800 gives anchors of 0.05 and
    // 0.95.
    panel->SetAnchors({area.x / screen.x, area.y / screen.y},
                      {(area.x + area.width) / screen.x, (area.y + area.height) / screen.y});
}

} // namespace game
