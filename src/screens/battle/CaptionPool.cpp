#include "screens/battle/CaptionPool.h"

#include "screens/battle/AbilityEffectPoolUI.h"
#include "ui/components/pool/ViewPool.h"

namespace game {

CLASS_TABLE(AbilityEffectPoolUI)

namespace {

void OpenCached(const engine::Ref<View>& view) {
    if (const auto controller = view ? view->GetComponent<ViewController>() : nullptr)
        controller->Open(Tween::No, ShowNow::Yes);
}

} // namespace

void CacheBattleView(const std::string& viewName) {
    OpenCached(ViewPool::AddOrGetOperation(viewName, 1).uiView());
}

engine::Routine CacheBattleViewAsync(std::string viewName) {
    OpenCached(co_await ViewPool::AddOrGetAsyncOperation::Start(std::move(viewName), 1));
}

} // namespace game
