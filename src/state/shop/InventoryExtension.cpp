// The part of ShopTF that tells of a full inventory and sells more room.

#include "battle/flow/BattleRuleTF.h"
#include "state/Holder.h"
#include "state/inventory/InvenTF.h"
#include "state/shop/ShopTF.h"
#include "state/wealth/WealthTF.h"
#include "tables/GTableMng.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/ItemRows.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

using TableEnum::InvenType;

namespace {

/// What differs between the two inventories. Any other type has nothing.
struct InventoryKind {
    std::int32_t count = 0;
    std::int32_t capacity = 0;
    const char* fullText = nullptr;
    const char* extendText = nullptr;
    // Left null for a type without an inventory, and then ShowExtendInventoryPopup sets neither a
    // message nor a confirm callback.
    void (*requestExtend)(const THInvenExtend*, ShopTF::Callback) = nullptr;
};

// Reads count and capacity afresh at each call, so a result goes stale as soon as the inventory
// changes. An inventory that can't be found gives the same empty kind as an unknown type, and
// callers have to test the pointers.
InventoryKind KindOf(InvenType type) {
    if (const engine::Ref<MedalInven> medals = InvenTF::Medals(); medals && type == InvenType::MEDAL)
        return {medals->medalCount(), medals->maxMedalCount(), "INVEN_FULL_MSG_QZ", "INVEN_POP_ADD_CHAR",
                ShopTF::RequestExtendMedalInventory};
    if (const engine::Ref<ItemInven> items = InvenTF::Items(); items && type == InvenType::COMMON)
        return {items->itemCount(), items->maxItemCount(), "INVEN_FULL_MSG_CM", "INVEN_POP_ADD_ITEM",
                ShopTF::RequestExtendItemInventory};
    return {};
}

void MoveToInventory(InvenType type) {
    constexpr std::string_view ViewName = "InventoryUI";
    // With the inventory already at the end of the link there is nothing to open. The caller's own
    // callback still runs afterwards.
    if (const auto screens = UI::Manager::main(); screens && screens->GetDeepLink().ends_with(ViewName)) return;
    // The tab index is one below the number of the type: type 1 gives "InventoryUI?tabIndex=0".
    const std::string link = engine::Format("{0}?tabIndex={1}", ViewName, static_cast<std::int32_t>(type) - 1);
    // Nothing would lead on from a bag over the field. A battle that still goes on, with the shop over it, isn't left.
    const auto battle = UI::Manager::isBattleScene() ? FindHolder<BattleRuleTF>() : nullptr;
    // A finished battle is left by loading the lobby with the inventory's link under it. In all
    // other cases the link is followed from where the player is.
    if (battle && battle->completeBattle())
        UI::Manager::LoadSceneAsync("LobbyScene", {.deepLink = "/LobbyUI/" + link});
    else
        DeepLinkManager::MoveWithDeepLinkAsync(link, Tween::Yes);
}

// Wraps the callback so that it runs only after a successful extension, once the alarm is shown.
// The text ID is held as a bare pointer and must outlive the request, as a string literal does.
std::function<void(bool)> TellOfExtension(const char* textID, ShopTF::Callback callback) {
    return [textID, callback = std::move(callback)](bool succeeded) {
        if (!succeeded) return;
        MessageAlarmUI::ShowAlarm(textID);
        if (callback) callback();
    };
}

} // namespace

// Finds the step by the present capacity: with rows for 50 and 60 slots and a capacity of 60, the
// second is the next to buy. Null means that no row fits, or that the row names nothing to pay
// with.
const THInvenExtend* ShopTF::GetExtendTableItem(InvenType invenType) {
    const auto steps = GTableMng::Instance().Value2Items<THInvenExtend>("invenType", invenType);
    const auto step = std::ranges::find(steps, KindOf(invenType).capacity, &THInvenExtend::invenSlot);
    return step != steps.end() && (*step)->itemValue != 0 ? *step : nullptr;
}

void ShopTF::ShowInventoryFullPopup(InvenType invenType, Callback onClickMoveToInven, Callback onClickExtend,
                                    Callback onClickNo) {
    const THInvenExtend* step = GetExtendTableItem(invenType);
    const char* fullText = KindOf(invenType).fullText;
    // The move comes first, so the callback already runs with the move under way.
    const auto moveToInventory = [invenType, onClickMoveToInven = std::move(onClickMoveToInven)] {
        MoveToInventory(invenType);
        if (onClickMoveToInven) onClickMoveToInven();
    };
    // The step found above decides about the extend button. Without one the button is disabled,
    // and pressing it tells the player so instead of opening the purchase.
    MessageBox::ShowExtraSelection(
        "", fullText ? StringMng::Get(fullText) : "", StringMng::Get("BTN_GO"), moveToInventory,
        StringMng::Get("BTN_CLOSE"), std::move(onClickNo),
        {.text = StringMng::Get("BTN_INVEN_ADD"),
         .onClick = [step, onClickExtend = std::move(onClickExtend)] { ShowExtendInventoryPopup(step, onClickExtend); },
         .interactable = step != nullptr,
         .notInteractableCallback = &ShowExtendInventoryDisablePopup},
        {.isRefusal = true});
}

void ShopTF::ShowExtendInventoryPopup(const THInvenExtend* invenExtendData, Callback callback) {
    if (!invenExtendData) return;
    const InventoryKind kind = KindOf(invenExtendData->invenType);
    BuyPopupData popup;
    // The row's itemValue is the kind of wealth to pay with, its itemQty the price.
    popup.priceType = static_cast<WealthType>(invenExtendData->itemValue);
    popup.price = invenExtendData->itemQty;
    popup.title = StringMng::Get("QZ_INVEN_TITLE_ADD");
    popup.confirmText = StringMng::Get("BTN_INVEN_ADD");
    if (kind.requestExtend) {
        // The count turns red once nothing more fits: 49 of 50 stays plain, 50 of 50 is red.
        const std::string count =
            engine::Format(kind.count < kind.capacity ? "{0}" : "<color=#ff0000>{0}</color>", kind.count);
        popup.message =
            StringMng::Instance().GetFormattedString(kind.extendText, invenExtendData->plusSlot, count, kind.capacity);
        // Binds the step and the callback now, so that confirming needs no arguments. The cost is
        // checked only then.
        popup.confirmCallback = std::bind_front(kind.requestExtend, invenExtendData, std::move(callback));
    }
    BuyPopup::Show(std::move(popup));
}

void ShopTF::ShowExtendInventoryDisablePopup() {
    MessageAlarmUI::Refuse("INVEN_FULL_END");
}

// The null test must come first, as the step is read for its price.
bool ShopTF::CheckCost(const THInvenExtend* invenExtendData) {
    return invenExtendData && WealthTF::CheckWealthToUse(static_cast<WealthType>(invenExtendData->itemValue),
                                                         invenExtendData->itemQty, true);
}

// Checks the cost at the moment of sending, since the wealth can change while the popup is open. A
// refusal ends here without a call of the callback.
void ShopTF::RequestExtendMedalInventory(const THInvenExtend* invenExtendData, Callback callback) {
    if (!CheckCost(invenExtendData)) return;
    InvenTF::Medals()->RequestExtend(TellOfExtension("INVEN_ADD_COMPLETE_CHAR", std::move(callback)));
}

void ShopTF::RequestExtendItemInventory(const THInvenExtend* invenExtendData, Callback callback) {
    if (!CheckCost(invenExtendData)) return;
    InvenTF::Items()->RequestExtend(TellOfExtension("INVEN_ADD_COMPLETE_ITEM", std::move(callback)));
}

} // namespace game
