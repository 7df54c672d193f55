#include "screens/medal/enchant/Enhance.h"

#include "ui/framework/making/CreateUIView.h"

namespace game {

CLASS_TABLE(Enhance, METHOD(OnClickPop), METHOD(OnClickPushLobby), METHOD(OnClickPushShop), METHOD(OnClickPushEnhance))

engine::Routine Enhance::CreateAndOpenAsync() {
    const auto making = CreateUIViewAsyncOperation<Enhance>::Start();
    co_await making;
    if (const engine::Ref<Enhance> view = making->View()) view->Open();
}

} // namespace game
