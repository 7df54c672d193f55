#include "screens/profile/UserFrameUI.h"

#include "net/http/SessionManager.h"
#include "net/packets/ProfilePackets.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/ItemInven.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/LobbyRows.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/parts/families/UserInfoParts.h"
#include "ui/parts/lists/MyQZItems.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

CLASS_TABLE(MyItemsFromItemType, FIELD(targetTypes), FIELD(showOnlyHasItem), FIELD(clearNewMarkOnDisabled))
CLASS_TABLE(UserFrameUI, NEEDED_FIELD(qzItems), NEEDED_FIELD(thumbnailPrefabParts), NEEDED_FIELD(changeButton),
            NEEDED_FIELD(buyButton), NEEDED_FIELD(changeEffect), METHOD(OnSelectItem), METHOD(OnSelectUnlockedItem),
            METHOD(ChangeUserFrame), METHOD(UnlockUserFrame), METHOD(OnRecvUnlockUserFrame),
            PROTOCOL_METHOD("UnlockUserFrameParts", Last), METHOD(OnRecvChangeUserFrame),
            PROTOCOL_METHOD("ChangeUserFrame", Last))

namespace {

std::int32_t CurrentFrameID() {
    const auto user = FindHolder<UserInfoTF>();
    return user ? user->userThumbnailFrameID() : 0;
}

/// Null for a frame that the player owns.
const THUserFrame* RuleToUnlock(const UserFrameUI::Frame& item) {
    return item && !item->HasItem() ? Parts::RowOf<THUserFrame>(item->ItemID()) : nullptr;
}

} // namespace

// The source

bool MyItemsFromItemType::RefreshItems() {
    items.clear();
    if (!InvenTF::Items()) return true;
    for (const TableEnum::ItemType type : targetTypes) {
        const auto isOfType = [type](const THItemList& row) { return row.itemType == type; };
        for (const THItemList* row : GTableMng::Instance().FindItems<THItemList>(isOfType))
            AddItem(*row);
    }
    return true;
}

void MyItemsFromItemType::AddItem(const THItemList& row) {
    if (QZItem::IsPartsItem(row.itemType) && !ItemInven::CheckPartsItemIsValidToUser(row.key)) return;
    const engine::Ref<QZItem> owned = InvenTF::Items()->SearchByItemID(row.key);
    if (!owned && showOnlyHasItem) return;
    MyItemData& item = *items.emplace_back(std::make_shared<MyItemData>());
    if (!owned) {
        item.Set(row.key, 0, 1);
        return;
    }
    item.Set(owned);
    if (clearNewMarkOnDisabled && item.newState() == NewState::New) item.SetNewState(NewState::OldButShowNew);
}

void MyItemsFromItemType::OnDisable() {
    if (!clearNewMarkOnDisabled) return;
    for (const std::shared_ptr<MyItemData>& item : items)
        item->SetNewState(NewState::Old);
}

// The screen

void UserFrameUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!first) return;
    thumbnailPrefabParts->PartsComponent()->SetMine(ThumbnailTF::Quality::Low);
    changeEffect->SetActive(false);
}

void UserFrameUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    if (!first) return;
    qzItems->SortAndSet();
    SelectCurrentFrame();
}

void UserFrameUI::SelectCurrentFrame() {
    const int index =
        FindRecordIndex(qzItems->Items(), [](const auto& item) { return item->ItemID() == CurrentFrameID(); });
    if (index >= 0) qzItems->Click(index);
}

void UserFrameUI::OnSelectItem(Frame item) {
    if (!item) return;
    thumbnailPrefabParts->PartsComponent()->SetThumbnailFrame(item->ItemID());
    const THUserFrame* rule = RuleToUnlock(item);
    buyButton->SetInteractable(rule && rule->unlockType == TableEnum::unlockType::GOODS);
}

void UserFrameUI::OnSelectUnlockedItem(Frame item) {
    changeButton->SetInteractable(item && item->ItemID() != CurrentFrameID());
}

void UserFrameUI::ChangeUserFrame(Frame item) {
    if (!BaseItemData::Has(item)) return;
    ChangeUserFrameRequest request;
    request.frameID = item->ItemID();
    SessionManager::Instance().RequestHttpPost(request);
}

void UserFrameUI::UnlockUserFrame(Frame item) {
    const THUserFrame* rule = RuleToUnlock(item);
    if (!rule) return;
    BuyPopup::TryUnlockItem(rule->unlockType, rule->key, WealthType(rule->unlockValue1), rule->unlockValue2,
                            rule->unlockValue1, false, [frameID = rule->key] {
                                UnlockUserFramePartsReqeust request;
                                request.frameID = frameID;
                                SessionManager::Instance().RequestHttpPost(request);
                            });
}

void UserFrameUI::OnRecvUnlockUserFrame(const HttpResponsePacket& response) {
    if (response.IsFail()) return;
    qzItems->SortAndSet();
    SelectCurrentFrame(); // the selection still holds the record of the locked frame
    ShowChange();
}

void UserFrameUI::OnRecvChangeUserFrame(const HttpResponsePacket& response) {
    if (response.IsFail()) return;
    qzItems->RefreshActiveViews();
    changeButton->SetInteractable(false);
    ShowChange();
}

void UserFrameUI::ShowChange() {
    thumbnailPrefabParts->PartsComponent()->SetThumbnailFrame(CurrentFrameID());
    changeEffect->SetActive(false);
    changeEffect->SetActive(true);
}

} // namespace game
