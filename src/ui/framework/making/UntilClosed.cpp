#include "ui/framework/making/UntilClosed.h"

#include "ui/framework/views/ViewControllerStack.h"

namespace game {

engine::Routine UntilClosed(engine::Ref<ViewController> view, CurrentScene scene) {
    const auto isOpen = [&view] {
        if (!view || view->IsClosing()) return false;
        const engine::Ref<ViewControllerStack> stack = view->CurrentStack();
        return stack && stack->HasViewInStack(view);
    };
    while (!scene.IsOver() && isOpen())
        co_await engine::EndOfFrame();
}

void CallWhenClosed(const engine::Ref<ViewController>& view, const CurrentScene& scene, Action action) {
    const auto wait = [](engine::Ref<ViewController> view, CurrentScene scene, Action action) -> engine::Routine {
        co_await UntilClosed(view, scene);
        if (!scene.IsOver()) action();
    };
    engine::AsyncStepExecutor::Start(wait(view, scene, std::move(action)));
}

} // namespace game
