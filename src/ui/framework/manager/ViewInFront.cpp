/*
 * Takes an open view of the class from the manager and asks its stack for an uncovered one. Null
 * if none is open.
 */
#include "ui/framework/manager/ViewInFront.h"

#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/ViewControllerStack.h"

namespace game {

engine::Ref<ViewController> UI::FindViewInFront(const engine::ClassTable& viewClass) {
    const engine::Ref<ViewController> open = Manager::GetPlaying(viewClass);
    return open ? open->CurrentStack()->FindUncovered(viewClass) : nullptr;
}

} // namespace game
