/// Shows a tooltip with texts that the template names.
#pragma once

#include "engine/canvas/CanvasRect.h"

namespace game {

class OpenToolTipController : public engine::Component {
    ENGINE_CLASS(OpenToolTipController, engine::Component)

public:
    /// Beside the target; without one it closes the open tooltip.
    void ShowToolTip(const engine::Ref<engine::CanvasRect>& target);
    void CloseTooltip();
    // Ids of texts, or texts.

    void SetTitleText(std::string text) { titleStringKey = std::move(text); }
    void SetDescText(std::string text) { descStringKey = std::move(text); }

private:
    bool autoPivot = true;
    engine::Vector2 tooltipPivot{0.5f, 0.0f};
    std::string titleStringKey;
    std::string descStringKey;
};

} // namespace game
