#include "ui/framework/making/CloseViewController.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/widgets/Button.h"

namespace game {

using engine::Button;

CLASS_TABLE(CloseViewController, FIELD(view), FIELD(detectButtonEvent), METHOD(OnClick))

void CloseViewController::OnEnable() {
    const auto button = detectButtonEvent ? GetComponent<Button>() : nullptr;
    if (button) button->Clicked().Add<&CloseViewController::OnClick>(this);
}

void CloseViewController::OnDisable() {
    if (const auto button = GetComponent<Button>()) button->Clicked().Remove<&CloseViewController::OnClick>(this);
}

bool CloseViewController::Close() {
    if (!view) view = SundriesFunc::FindInParents<ViewController>(&Owner());
    if (!view) return false;
    if (view->IsPossibleToClose()) view->OnBackPressed(false);
    return true;
}

} // namespace game
