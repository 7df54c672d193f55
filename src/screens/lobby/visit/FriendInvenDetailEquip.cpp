#include "screens/lobby/visit/FriendInvenDetailEquip.h"

#include "ui/framework/making/CreateUIView.h"

namespace game {

CLASS_TABLE(FriendInvenDetailEquip, NEEDED_FIELD(current))
CLASS_TABLE(FriendMedalUI, OVERLOAD(Open, void, std::shared_ptr<MyItemData>))

engine::Routine FriendInvenDetailEquip::Open(std::shared_ptr<MyItemData> myItemData) {
    const engine::Ref<FriendInvenDetailEquip> view =
        co_await CreateUIViewAsyncOperation<FriendInvenDetailEquip>::Start();
    if (!view) co_return;
    view->Open();
    view->Set(myItemData);
}

void FriendInvenDetailEquip::Set(const std::shared_ptr<MyItemData>& myItemData) {
    current->Set(myItemData);
}

void FriendMedalUI::Open(std::shared_ptr<MyItemData> myItemData) {
    engine::AsyncStepExecutor::Start(FriendInvenDetailEquip::Open(std::move(myItemData)));
}

} // namespace game
