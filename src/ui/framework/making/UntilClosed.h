/// The way to wait for a view that one has opened. It tells a view that was closed from one that went with its scene:
///
///     const CurrentScene scene;
///     const engine::Ref<GiftPopup> popup = co_await CreateUIViewAsyncOperation<GiftPopup>::Start();
///     if (popup) popup->Open();
///     co_await UntilClosed(popup, scene);
///     if (!scene.IsOver()) ShowNextGift();
#pragma once

#include "core/scene/CurrentScene.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/views/ViewController.h"

namespace game {

/// Ends when the view begins to close, and with the scene. A view that another covers is still open.
engine::Routine UntilClosed(engine::Ref<ViewController> view, CurrentScene scene);
/// The same for who doesn't wait. The action doesn't run when the view goes with its scene.
void CallWhenClosed(const engine::Ref<ViewController>& view, const CurrentScene& scene, Action action);

} // namespace game
