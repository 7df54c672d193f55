#include "screens/medal/enchant/Enhance.h"

#include "ui/framework/making/CreateUIView.h"

namespace game {

CLASS_TABLE(Enhance, METHOD(OnClickPop), METHOD(OnClickPushLobby), METHOD(OnClickPushShop), METHOD(OnClickPushEnhance))

engine::Routine Enhance::CreateAndOpenAsync() {
    if (const engine::Ref<Enhance> view = co_await CreateUIViewAsyncOperation<Enhance>::Start()) view->Open();
}

} // namespace game
