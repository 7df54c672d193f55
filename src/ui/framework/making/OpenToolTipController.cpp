#include "ui/framework/making/OpenToolTipController.h"

#include "tables/localize/StringMng.h"
#include "ui/framework/notices/ToolTip.h"

namespace game {

CLASS_TABLE(OpenToolTipController, FIELD(autoPivot), FIELD(tooltipPivot), FIELD(titleStringKey), FIELD(descStringKey),
            METHOD(ShowToolTip), METHOD(CloseTooltip))

void OpenToolTipController::ShowToolTip(const engine::Ref<engine::CanvasRect>& target) {
    if (!target) return CloseTooltip();
    const StringMng& texts = StringMng::Instance();
    ToolTip::Show(target, texts.GetString(titleStringKey), texts.GetString(descStringKey),
                  autoPivot ? std::nullopt : std::optional(tooltipPivot));
}

void OpenToolTipController::CloseTooltip() {
    ToolTip::CloseToolTip();
}

} // namespace game
