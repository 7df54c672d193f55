#include "devtools/aids/FpsDisplay.h"

#include "core/log/Debug.h"
#include "engine/base/NumberFormat.h"
#include "engine/canvas/Label.h"
#include "engine/draw/device/Screen.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"

namespace game {

CLASS_TABLE(FpsDisplay, FIELD(updateInterval))

void FpsDisplay::OnCreate() {
    if (!Debug::isDebugBuild()) engine::DestroyNow(this);
}

void FpsDisplay::OnFrame() {
    const std::optional<float> rate = m_meter.CountFrame(updateInterval);
    if (!rate) return;
    m_resultText = engine::Format("{0} x {1} : {2:0.0} : {3}", engine::Screen::Width(), engine::Screen::Height(), *rate,
                                  Plugins::utility().ReportMemory());
    if (const auto label = Owner().GetComponent<engine::Label>()) label->SetText(m_resultText);
}

} // namespace game
