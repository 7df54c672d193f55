#include "ui/parts/popups/RewardDetailPopup.h"

#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE(RewardDetailPopup, NEEDED_FIELD(setToAllItem), NEEDED_FIELD(item), FIELD(titleText), FIELD(seasonPassParts),
            METHOD(OnClickSeasonPassReceiveReward), METHOD(OnClickSeasonPassGotoShop))

std::shared_ptr<OpenAndWaitViewControllerAsyncOperation<RewardDetailPopup>>
RewardDetailPopup::OpenAndWaitAsyncOperation(std::shared_ptr<RewardItemData> itemData, ButtonViewType type,
                                             Action receivedCallback, Action gotoShopCallback) {
    return OpenAndWaitViewControllerAsyncOperation<RewardDetailPopup>::Start(
        [=](RewardDetailPopup& popup) { popup.SetData(itemData, type, receivedCallback, gotoShopCallback); });
}

void RewardDetailPopup::SetData(const std::shared_ptr<RewardItemData>& itemData, ButtonViewType type,
                                Action receivedCallback, Action gotoShopCallback) {
    setToAllItem->Set(itemData);
    item->Set(itemData);
    const THItemList* row = itemData ? itemData->ItemListData() : nullptr;
    Parts::SetTextKey(titleText, row ? row->name : "");
    seasonPassParts.SetActions(std::move(receivedCallback), std::move(gotoShopCallback));
}

} // namespace game
