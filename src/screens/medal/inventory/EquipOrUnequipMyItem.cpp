#include "screens/medal/inventory/EquipOrUnequipMyItem.h"

#include "core/util/GameConfig.h"
#include "net/http/SessionManager.h"
#include "net/packets/MedalPackets.h"
#include "state/inventory/InvenTF.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/lists/OwnedItemPanel.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

CLASS_TABLE(EquipOrUnequipMyItem, METHOD(Equip), METHOD(Change), METHOD(Unequip))
CLASS_TABLE(OnEquipOrUnequipMyItem, FIELD(m_OnEquipOrUnequipMyItem), FIELD(m_OnFailedEquipOrUnequipMyItem),
            METHOD(OnRecvEquipItem), PROTOCOL_METHOD("EquipItem", Last))

void EquipOrUnequipMyItem::EquipOrChange(const MedalRef& medal, const ItemRef& item, EquipType type) {
    if (!BaseItemData::Has(item)) return;
    const Action send = [medal, item] { EquipOrUnequipItem(medal, item, true); };
    if (const std::int32_t price = GetUnequipPrice({GetLastItemData(medal), item}))
        ShowPriceAndDo(item, price, type, send);
    else if (item->ItemType() == TableEnum::ItemType::Equip_Unique)
        ShowEquipAndDo(item, send);
    else
        send();
}

void EquipOrUnequipMyItem::Unequip(MedalRef medal, ItemRef item) {
    if (!BaseItemData::Has(item)) return;
    const Action send = [medal, item] { EquipOrUnequipItem(medal, item, false); };
    if (const std::int32_t price = GetUnequipPrice({item}))
        ShowPriceAndDo(item, price, EquipType::Unequip, send);
    else
        send();
}

EquipOrUnequipMyItem::ItemRef EquipOrUnequipMyItem::GetLastItemData(const MedalRef& medal) {
    auto worn = std::make_shared<MyItemData>();
    if (BaseItemData::Has(medal)) worn->SetUniqueID(medal->MyMedal()->equipIsn);
    return worn;
}

std::int32_t EquipOrUnequipMyItem::GetUnequipPrice(std::initializer_list<ItemRef> items) {
    std::int32_t price = 0;
    for (const ItemRef& item : items) {
        if (!BaseItemData::Has(item) || !item->QZItem()->isEquipped) continue;
        if (item->ItemType() != TableEnum::ItemType::Equip_Unique) continue;
        const std::int32_t grade = std::max(1, item->ItemListData()->grade);
        price += SundriesFunc::GetGameConfigInt("EQUIP_UNIQUE_PRICE_" + std::to_string(grade));
    }
    return price;
}

// The questions

void EquipOrUnequipMyItem::ShowPriceAndDo(const ItemRef& item, std::int32_t price, EquipType type, Action action) {
    BuyPopup::Show({.priceType = WealthType::Gold,
                    .price = price,
                    .title = OwnedItemPanel::NameOf(item),
                    .message = StringMng::Get(GetMessageStringKeyInPricePopup(type)),
                    .confirmText = StringMng::Get(GetButtonStringKeyInPricePopup(type)),
                    .cancelText = StringMng::Get("BTN_CLOSE"),
                    .confirmCallback = std::move(action)});
}

void EquipOrUnequipMyItem::ShowEquipAndDo(const ItemRef& item, Action action) {
    MessageBoxWithIcon::ShowWithItem({.type = MessageBox::PopupType::Selection,
                                      .title = OwnedItemPanel::NameOf(item),
                                      .message = StringMng::Get("INVEN_EQUIP_UNIQUE_POP"),
                                      .okButton = StringMng::Get("BTN_EQUIP"),
                                      .onClickOK = std::move(action),
                                      .noButton = StringMng::Get("BTN_CLOSE")},
                                     item->ItemType(), item->ItemID(), 1);
}

std::string_view EquipOrUnequipMyItem::GetMessageStringKeyInPricePopup(EquipType type) {
    switch (type) {
    case EquipType::Equip:
    case EquipType::Unequip:
        return "INVEN_EQUIP_UNIQUE_UNEQUIP_POP";
    case EquipType::Change:
        return "INVEN_EQUIP_UNIQUE_CHANGE_POP";
    }
    return {};
}

std::string_view EquipOrUnequipMyItem::GetButtonStringKeyInPricePopup(EquipType type) {
    switch (type) {
    case EquipType::Equip:
        return "BTN_EQUIP";
    case EquipType::Change:
        return "BTN_EQUIPCHANGE";
    case EquipType::Unequip:
        return "BTN_UNEQUIP";
    }
    return {};
}

// The request

bool EquipOrUnequipMyItem::EquipOrUnequipItem(const MedalRef& medal, const ItemRef& item, bool equip) {
    if (!BaseItemData::Has(medal)) return false;
    EquipItemRequest request;
    request.tMedalNo = medal->UniqueID().osn;
    request.itemNo = item->UniqueID().osn;
    request.equipYn = equip ? 1 : 0;
    SessionManager::Instance().RequestHttpPost(request, GetOnEquipOrUnequipItem(item, equip));
    return true;
}

std::function<void(bool)> EquipOrUnequipMyItem::GetOnEquipOrUnequipItem(const ItemRef& item, bool equip) {
    return [name = OwnedItemPanel::NameOf(item), equip](bool result) {
        if (!result) return;
        const char* key = equip ? "INVEN_MSG_ITME_EQUIP" : "INVEN_MSG_ITME_UNEQUIP";
        MessageAlarmUI::ShowAlarmByText(StringMng::Instance().GetFormattedString(key, name));
    };
}

void OnEquipOrUnequipMyItem::OnRecvEquipItem(const EquipItemResponse& response) {
    (response.IsSuccess() ? m_OnEquipOrUnequipMyItem : m_OnFailedEquipOrUnequipMyItem).Call();
}

} // namespace game
