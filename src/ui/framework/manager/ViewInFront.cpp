#include "ui/framework/manager/ViewInFront.h"

#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/ViewControllerStack.h"

namespace game {

engine::Ref<ViewController> UI::FindViewInFront(const engine::ClassTable& viewClass) {
    const engine::Ref<ViewController> lowest = Manager::GetPlaying(viewClass);
    if (!lowest) return nullptr;
    const engine::Ref<ViewController> top = lowest->CurrentStack()->GetLastViewExceptPopView();
    if (top && &top->GetClass() == &viewClass) return top; // there may be one above the other
    return lowest->IsShowingOrShown() ? lowest : nullptr;
}

} // namespace game
