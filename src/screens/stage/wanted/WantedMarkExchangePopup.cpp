#include "screens/stage/wanted/WantedMarkExchangePopup.h"

#include "core/scene/CurrentScene.h"
#include "net/packets/StagePackets.h"
#include "records/medals/MedalData.h"
#include "screens/deck/EditDeckMine.h"
#include "state/inventory/InvenTF.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/SpecialModeRows.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/widgets/Switches.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/lists/MyItemSimple.h"
#include "ui/parts/popups/RewardPopup.h"

namespace game {

CLASS_TABLE(WantedMarkExchangePopup, NEEDED_FIELD(wantedItemPrefabParts), NEEDED_FIELD(medalPrefabParts),
            NEEDED_FIELD(exchangeMedalCountText), NEEDED_FIELD(notEnoughText), NEEDED_FIELD(exchangeButton),
            FIELD(showHasExchangeCount), FIELD(hideHasExchangeCount), FIELD(showPossibleToExchange),
            FIELD(hidePossibleToExchange), METHOD(OnClickDecreaseUsed), METHOD(OnClickIncreaseUsed),
            METHOD(OnClickSetUsedMax), METHOD(OnClickExchange))
CLASS_TABLE(OpenExchangeWantedMark, FIELD(onRefresh), METHOD(Open))

engine::Routine WantedMarkExchangePopup::Open(std::shared_ptr<MyItemData> originalMyItem, std::int32_t count,
                                              Action onRefresh) {
    const engine::Ref<WantedMarkExchangePopup> popup =
        co_await CreateUIViewAsyncOperation<WantedMarkExchangePopup>::Start();
    if (!popup) co_return;
    popup->onRefresh = std::move(onRefresh);
    popup->Open();
    if (popup) popup->SetOriginalItem(*originalMyItem, count);
}

void WantedMarkExchangePopup::SetOriginalItem(const MyItemData& item, std::int32_t count) {
    originalItem = std::make_shared<RewardItemData>();
    originalItem->Set(item.Reward(), item.UniqueID());
    targetItem = GTableMng::Instance().Value2Item<THWantedItem>("itemID", item.ItemID());
    Refresh(MarksForOne() == 0 ? 0 : count / MarksForOne());
}

void WantedMarkExchangePopup::Refresh(std::int32_t firstCount) {
    wantedItemPrefabParts->Set(originalItem);
    const auto medal = std::make_shared<CharacterData>();
    if (targetItem) medal->SetCharacterID(targetItem->charID);
    medalPrefabParts->Set(medal);
    SetMaxExchangeItemCount();
    SetExchangeItemCount(firstCount);
}

std::int32_t WantedMarkExchangePopup::OwnedMarks() const {
    // A stack that is used up leaves the inventory with its last amount in it.
    const engine::Ref<QZItem> stack = InvenTF::Items()->Search(originalItem->UniqueID());
    return stack ? stack->qty() : 0;
}

std::int32_t WantedMarkExchangePopup::MarksForOne() const {
    return targetItem ? std::max(targetItem->qty, 0) : 0;
}

void WantedMarkExchangePopup::SetMaxExchangeItemCount() {
    const std::int32_t room = InvenTF::Medals()->GetEmptySpace();
    maxItemCount = MarksForOne() == 0 ? 0 : std::min(OwnedMarks() / MarksForOne(), room);
    ShowEitherObjects(maxItemCount > 0, showPossibleToExchange, hidePossibleToExchange);
    exchangeButton->SetInteractable(maxItemCount > 0);
    if (maxItemCount > 0) return;
    if (room == 0)
        Parts::SetTextKey(notEnoughText, "WANTED_INVEN_FULL_MSG");
    else
        Parts::SetTextKey(notEnoughText, "WANTED_NOT_ENOUGH", {MarksForOne() - OwnedMarks()});
}

void WantedMarkExchangePopup::SetExchangeItemCount(std::int32_t count) {
    exchangeMedalCount = maxItemCount > 0 ? std::clamp(count, 1, maxItemCount) : 0;
    const std::int32_t owned = OwnedMarks();
    const std::int32_t need = MarksForOne();
    const engine::GameObject& mark = wantedItemPrefabParts->Owner();
    if (const auto quantity = mark.GetComponentInChildren<Parts::Quantity>(engine::Search::WithInactive))
        quantity->Set(owned < need ? engine::Format("<color=#ff0000>{0}</color>/{1}", owned, need)
                                   : engine::Format("{0}/{1}", owned, need * exchangeMedalCount));
    Parts::SetText(exchangeMedalCountText, std::to_string(exchangeMedalCount));
    ShowEitherObjects(exchangeMedalCount > 0, showHasExchangeCount, hideHasExchangeCount);
    exchangeButton->SetInteractable(exchangeMedalCount > 0);
}

void WantedMarkExchangePopup::OnClickExchange() {
    if (exchangeMedalCount == 0) return;
    const Action confirmed = {this, [this] { OnRewardConfirmed(); }};
    InvenTF::Items()->RequestExchangeWantedItem(
        originalItem->UniqueID(), exchangeMedalCount,
        InThisScene([confirmed](bool succeeded, const ExchangeWantedItemResponse& response) {
            if (!succeeded) return;
            RewardPopup::ShowRewards("", StringMng::Get("POPUP_TITLE_REWARD"), response.rewards, confirmed,
                                     {.showNewMedalPopup = true, .showDialog = true});
        }));
}

void WantedMarkExchangePopup::OnRewardConfirmed() {
    Refresh(0);
    onRefresh();
}

void OpenExchangeWantedMark::Open(std::shared_ptr<MyItemData> item, std::int32_t count) {
    if (!item) return;
    engine::AsyncStepExecutor::Start(
        WantedMarkExchangePopup::Open(std::move(item), count, {this, [this] { OnRefresh(); }}));
}

} // namespace game
