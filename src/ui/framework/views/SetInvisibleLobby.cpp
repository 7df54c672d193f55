/*
 * Waits frame by frame until a picture is active and opaque, then enters the view on the same
 * object in its stack with `AddInvisible`.
 */
#include "ui/framework/views/SetInvisibleLobby.h"

#include "engine/canvas/Image.h"
#include "engine/math/Scalar.h"
#include "ui/framework/views/ViewControllerStack.h"

namespace game {

CLASS_TABLE(SetInvisibleLobby, FIELD(invisibleCompleteShown), FIELD(invisibleOffsetImage))

void SetInvisibleLobby::StartInvisibleImageCoroutine() {
    if (invisibleOffsetImage) engine::AsyncStepExecutor::Start(WaitForImage(this));
}

// Static, with a reference instead of `this`: the component may be destroyed between two frames,
// and the routine must notice.
engine::Routine SetInvisibleLobby::WaitForImage(engine::Ref<SetInvisibleLobby> self) {
    const auto isOpaque = [](const engine::Image& image) {
        return image.IsActiveAndEnabled() && engine::Approximately(image.Alpha(), 1.0f);
    };
    while (self && self->invisibleOffsetImage && !isOpaque(*self->invisibleOffsetImage))
        co_await engine::NextFrame();
    // The loop also ends when the component or the picture has gone.
    if (!self || !self->invisibleOffsetImage) co_return;
    const engine::Ref<ViewController> view = self->GetComponent<ViewController>();
    if (!view) co_return;
    if (const engine::Ref<ViewControllerStack> stack = view->CurrentStack()) stack->AddInvisible(view);
}

} // namespace game
