#include "ui/parts/popups/RewardDetailPopup.h"

#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE_NAMED("RewardDetailPopup.AddOnViewTypeSeasonPass", RewardDetailPopup::AddOnViewTypeSeasonPass,
                  FIELD(receivedButton), FIELD(gotoShopButton))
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

    if (Parts::Show(seasonPassParts.receivedButton, true))
        seasonPassParts.receivedButton->SetInteractable(static_cast<bool>(receivedCallback));
    Parts::Show(seasonPassParts.gotoShopButton, static_cast<bool>(gotoShopCallback));
    seasonPassParts.OnClickCallback = std::move(receivedCallback);
    seasonPassParts.gotoShopCallback = std::move(gotoShopCallback);
}

void RewardDetailPopup::CloseBy(Action callback) {
    if (!callback) return;
    const engine::Ref<RewardDetailPopup> self = this;
    callback();
    if (self) Close();
}

} // namespace game
