#include "screens/gacha/GachaCoinPickPopup.h"

#include "records/RecordLists.h"
#include "state/Holder.h"
#include "state/inventory/InvenTF.h"
#include "state/shop/ShopTF.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/lists/MyQZItems.h"
#include "ui/parts/lists/OwnedSelections.h"

namespace game {

CLASS_TABLE(GachaCoinPickPopup, NEEDED_FIELD(root), NEEDED_FIELD(rootOfItems), NEEDED_FIELD(items), FIELD(blocker),
            NEEDED_FIELD(useButton), FIELD(emptyObject), METHOD(OnClickView), METHOD(OnSetView), METHOD(OnRefreshed),
            METHOD(OnClickUseCoin))

engine::Routine GachaCoinPickPopup::OpenView(std::int64_t osn, Request call) {
    const engine::Ref<GachaCoinPickPopup> popup = co_await CreateUIViewAsyncOperation<GachaCoinPickPopup>::Start();
    if (!popup) co_return;
    popup->osn = osn;
    popup->callback = std::move(call);
    popup->Open();
}

ItemListOf<MyItemData> GachaCoinPickPopup::OwnedCoins() {
    ItemListOf<MyItemData> coins;
    for (const auto& item : InvenTF::Items()->GetItemsByType(TableEnum::ItemType::RandomPick_Ticket))
        if (const auto coin = std::make_shared<MyItemData>(); coin->Set(item)) coins.push_back(coin);
    SortRecords(coins, &MyItemData::ItemID);
    return coins;
}

void GachaCoinPickPopup::OnViewCreate() {
    Base::OnViewCreate();
    maxHeightOfItems = rootOfItems->Height();
    firstHeightOfRoot = root->Height() - maxHeightOfItems;
}

void GachaCoinPickPopup::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    if (!first) return;
    const ItemListOf<MyItemData> coins = OwnedCoins();
    const int asked = FindRecordIndex(coins, [this](const auto& coin) { return coin->UniqueID().osn == osn; });
    const int index = std::max(asked, 0);
    selectData = SundriesFunc::SafeGet(coins, index);
    items->SetItems(coins, ShowItems::Now, Tween::Yes);
    useButton->SetInteractable(selectData != nullptr);
    Parts::Show(emptyObject, !selectData);
    if (selectData) items->MoveToSelectedPosition(index);
}

void GachaCoinPickPopup::OnSetView(engine::Ref<ListItemView> view, std::shared_ptr<MyItemData> data) {
    if (const auto mark = view->GetComponent<MyQZItemSelect>())
        mark->SetSelected(data && selectData && data->UniqueID().osn == selectData->UniqueID().osn);
}

void GachaCoinPickPopup::OnRefreshed() {
    const bool hasRoom = static_cast<float>(items->totalHeight()) < maxHeightOfItems;
    Parts::Show(blocker, hasRoom);
    if (hasRoom) return;
    rootOfItems->SetSize(engine::Axis::Vertical, maxHeightOfItems);
    root->SetSize(engine::Axis::Vertical, maxHeightOfItems + firstHeightOfRoot);
}

void GachaCoinPickPopup::OnClickUseCoin() {
    if (IsClosing()) return; // a second touch must not spend a second coin
    if (selectData) {
        const auto draws = Holder<ShopTF>().GetShopGoodsListForDisplay(TableEnum::GoodsCategory::RandomPick);
        const auto found = std::ranges::find(draws, selectData->ItemID(), &ShopGoodsInfo::coinItemID);
        goodsInfo = found == draws.end() ? nullptr : *found;
        callback(goodsInfo);
    }
    Close();
}

} // namespace game
