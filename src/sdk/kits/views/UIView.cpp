/*
 * Opens an SDK screen and carries its state messages back to the game. On Android, Show registers
 * a reply handler around the callback and hands its number to the native call. Each reply is
 * turned into a UIViewState, which first frees or restores the screen's orientation and then goes
 * to the callback. Handlers registered without a location pass on the states alone.
 */
#include "sdk/kits/views/UIView.h"

#include "sdk/core/Kit.h"
#include "sdk/kits/views/UIViewRotation.h"

namespace game::ZanthorS {

namespace {

struct IUIView : KitImplementation {
    virtual void Show(std::int32_t location, UIView::UIViewDelegate callback) {}
};

struct UIViewPlatform final : IUIView {};

struct UIViewAndroid final : AndroidKit<IUIView> {
    UIViewAndroid() : AndroidKit("UIView") {}

    void Show(std::int32_t location, UIView::UIViewDelegate callback) override {
        Call("ztg_uiview_show", location, UIViewCallback::SetUIViewCallback(location, std::move(callback)));
    }
};

constinit Kit<IUIView, UIViewAndroid, UIViewPlatform> uiviewKit("UIView");

/// A view that fails after it has opened gives the orientation back, as one that closes does.
void FollowWithRotation(UIViewState state, std::int32_t location, std::int32_t handlerNum) {
    using enum UIViewState;
    if (state == OPENED) UIViewRotation::Instance().SetAutoRotation(location, handlerNum);
    // A failure before OPENED finds nothing saved under the number, so the orientation is left
    // alone. REWARDED matches neither test.
    if (state == CLOSED || (state == FAILED && UIViewRotation::Instance().HasFreed(handlerNum)))
        UIViewRotation::Instance().SetGameRotation(location, handlerNum);
}

std::int32_t AddViewHandler(std::optional<std::int32_t> location, UIView::UIViewDelegate callback) {
    if (!callback) return 0;
    // The handler keeps its own copies of the location and the callback, since replies can arrive
    // after this function has returned.
    return AddReplyHandler("[UIViewCallback] UIViewCallback", [=](const CallbackMessage& reply) {
        const auto state = static_cast<UIViewState>(reply.GetInt("uiviewState"));
        // Rotation comes first, so the callback already finds the orientation freed or restored.
        if (location) FollowWithRotation(state, *location, reply.GetHandlerNum());
        callback(state);
    });
}

} // namespace

void UIView::Show(std::int32_t location, UIViewDelegate callback) {
    uiviewKit.Logged("Show: {0}", location).Show(location, std::move(callback));
}

std::int32_t UIViewCallback::SetUIViewCallback(UIView::UIViewDelegate callback) {
    return AddViewHandler(std::nullopt, std::move(callback));
}

std::int32_t UIViewCallback::SetUIViewCallback(std::int32_t location, UIView::UIViewDelegate callback) {
    return AddViewHandler(location, std::move(callback));
}

} // namespace game::ZanthorS
