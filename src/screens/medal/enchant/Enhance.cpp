#include "screens/medal/enchant/Enhance.h"

#include "ui/framework/making/CreateUIView.h"

namespace game {

CLASS_TABLE(Enhance, METHOD(OnClickPop), METHOD(OnClickPushLobby), METHOD(OnClickPushShop), METHOD(OnClickPushEnhance))

engine::Routine Enhance::CreateAndOpenAsync() {
    return CreateAndOpenView<Enhance>();
}

} // namespace game
