#include "screens/shop/ShopPackagePopup.h"

#include "state/Holder.h"
#include "state/shop/ShopTF.h"

namespace game {

CLASS_TABLE(ShopPackageItems)
CLASS_TABLE(ShopPackagePopup, FIELD(listView))

void ShopPackageItems::SetItems(std::int32_t packageID) {
    ItemList contents;
    if (const ShopTF::Package* package = Holder<ShopTF>().GetShopPackageList(packageID))
        for (const auto& line : *package)
            contents.push_back(BaseItemData::GetRewardData(static_cast<TableEnum::ItemType>(line->itemType),
                                                           line->itemValue, line->totalQty()));
    SetItems(std::move(contents), ShowItems::Now, Tween::Yes);
}

engine::Routine ShopPackagePopup::Create(std::shared_ptr<BuyPopupData> popupData) {
    const engine::Ref<ShopPackagePopup> popup = co_await CreateUIViewAsyncOperation<ShopPackagePopup>::Start();
    if (!popup) co_return;
    popup->Set(popupData);
    popup->SetListView(popupData->rewardValue);
    popup->Open();
}

void ShopPackagePopup::SetListView(std::int32_t packageID) {
    if (listView) listView->SetItems(packageID);
}

} // namespace game
