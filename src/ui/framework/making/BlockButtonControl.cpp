#include "ui/framework/making/BlockButtonControl.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/widgets/Button.h"
#include "ui/framework/making/OpenViewController.h"

namespace game {

CLASS_TABLE(BlockButtonControl, FIELD(listMaintenanceParent))

/// Switches them off in each frame, as others may switch them on again.
void BlockButtonControl::OnFrame() {
    const auto view = SundriesFunc::FindInParents<ViewController>(&Owner());
    const auto isAround = [&](const auto& listed) { return view && listed && listed->Name() == view->Name(); };
    if (!listMaintenanceParent.empty() && std::ranges::none_of(listMaintenanceParent, isAround)) return;
    if (const auto button = GetComponent<engine::Button>()) button->SetInteractable(false);
    if (const auto opener = GetComponent<OpenViewController>()) opener->SetEnabled(false);
    if (view) view->SetBlockBackPressed(true);
}

} // namespace game
