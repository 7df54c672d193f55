#include "ui/framework/motion/FadeInOutUI.h"

#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/motion/AnimationPlayer.h"

namespace game {

CLASS_TABLE(FadeInOutUI, FIELD(animPlayer))

engine::Routine FadeInOutUI::OpenMine(std::function<void(const engine::Ref<FadeInOutUI>&)> callback) {
    const auto making =
        CreateUIViewAsyncOperation<FadeInOutUI>::Start("CommonBlackFadeInOut", LoadingManager::Object::None);
    co_await making;
    const engine::Ref<FadeInOutUI> view = making->View();
    if (!view) co_return;
    view->Open();
    if (callback) callback(view);
}

} // namespace game
