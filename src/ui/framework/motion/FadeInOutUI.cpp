#include "ui/framework/motion/FadeInOutUI.h"

#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/motion/AnimationPlayer.h"

namespace game {

CLASS_TABLE(FadeInOutUI, FIELD(animPlayer))

engine::Routine FadeInOutUI::OpenMine(std::function<void(const engine::Ref<FadeInOutUI>&)> callback) {
    const engine::Ref<FadeInOutUI> view =
        co_await CreateUIViewAsyncOperation<FadeInOutUI>::Start("CommonBlackFadeInOut", LoadingManager::Object::None);
    if (!view) co_return;
    view->Open();
    if (callback) callback(view);
}

} // namespace game
