#include "screens/gacha/GachaDirectingUI.h"

#include "ui/framework/making/CreateUIView.h"

namespace game {

CLASS_TABLE(GachaDirectingUI)

engine::Routine GachaDirectingUI::Open(std::function<void(engine::Ref<GachaDirectingUI>)> openCallback) {
    const auto creating = CreateUIViewAsyncOperation<GachaDirectingUI>::Start();
    co_await creating;
    const engine::Ref<GachaDirectingUI> view = creating->View();
    if (view) view->Open(Tween::Yes, ShowNow::Yes);
    if (openCallback) openCallback(view);
}

} // namespace game
