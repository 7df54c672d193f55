#include "state/inventory/ItemInven.h"

#include "net/http/SessionManager.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/ItemPackets.h"
#include "net/packets/MedalPackets.h"
#include "net/packets/ResponseBundles.h"
#include "net/packets/StagePackets.h"
#include "records/server/PacketUtility.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/InvenTF.h"
#include "state/shop/ShopTF.h"
#include "tables/GTableMng.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/PartsAndConfigRows.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

// clang-format off
CLASS_TABLE(ItemInven,
    METHOD(OnRecvItemInvenList), PROTOCOL_METHOD("Login", First),
    METHOD(OnReceiveItemsInfo_New), PROTOCOL_METHOD("AbilityActivateByItem", First),
        PROTOCOL_METHOD("AcquireMailItem", First), PROTOCOL_METHOD("BuyGoods", First),
        PROTOCOL_METHOD("ChargeEnergyByItem", First), PROTOCOL_METHOD("ChoiceItem", First),
        PROTOCOL_METHOD("CompleteGeneralPage", First), PROTOCOL_METHOD("CompleteLegendPage", First),
        PROTOCOL_METHOD("CompleteQuest", First), PROTOCOL_METHOD("CreateSoul", First),
        PROTOCOL_METHOD("ExchangeSeasonPoint", First), PROTOCOL_METHOD("ExchangeWantedItem", First),
        PROTOCOL_METHOD("ExpUpFennikByItem", First), PROTOCOL_METHOD("FennikLevelup", First),
        PROTOCOL_METHOD("GetQuestReward", First), PROTOCOL_METHOD("GetSeasonPassReward", First),
        PROTOCOL_METHOD("MurrowTrainFinish", First), PROTOCOL_METHOD("NonSyncPVPFinish", First),
        PROTOCOL_METHOD("RandomPickByItem", First), PROTOCOL_METHOD("RankUpFennik", First),
        PROTOCOL_METHOD("ReadNotice", First), PROTOCOL_METHOD("ReviveAndHealByItem", First),
        PROTOCOL_METHOD("SellMedal", First), PROTOCOL_METHOD("SkillUpFennik", First),
        PROTOCOL_METHOD("SkillUpFennikByItem", First), PROTOCOL_METHOD("StartStage", First),
        PROTOCOL_METHOD("SyncPVPFinish", First), PROTOCOL_METHOD("UnlockUserCharParts", First),
        PROTOCOL_METHOD("UnlockUserFrameParts", First), PROTOCOL_METHOD("UnlockUserLobbyPart", First),
        PROTOCOL_METHOD("FinishStage", Third),
    METHOD(OnReceiveItemsInfo_NotNew), PROTOCOL_METHOD("EnchantItem", First), PROTOCOL_METHOD("EquipItem", Second),
    METHOD(OnRecvExpandInventory), PROTOCOL_METHOD("ExpandInventory", First),
    METHOD(OnRecvSellItem), PROTOCOL_METHOD("SellItem", First),
    METHOD(OnRecvRequestFusion), PROTOCOL_METHOD("FusionFennik", First))
// clang-format on

// Questions

engine::Ref<QZItem> ItemInven::Search(const unique::id& uniqueID) const {
    const auto found = m_itemsByID.find(uniqueID);
    return found != m_itemsByID.end() && found->second->ownID() == uniqueID ? found->second : nullptr;
}

engine::Ref<QZItem> ItemInven::SearchByItemID(std::int32_t itemID) const {
    const auto found = std::ranges::find(m_items, itemID, &QZItem::itemID);
    return found == m_items.end() ? nullptr : *found;
}

ItemInven::Items ItemInven::SearchAllByItemID(std::int32_t itemID) const {
    Items found = m_items;
    std::erase_if(found, [itemID](const auto& item) { return item->itemID() != itemID; });
    return found;
}

ItemInven::Items ItemInven::SearchByItemGroupID(std::int32_t groupID) const {
    Items found = m_items;
    std::erase_if(found, [groupID](const auto& item) { return item->itemBase()->itemGroupID != groupID; });
    return found;
}

engine::Ref<QZItem> ItemInven::SearchLatest(std::int32_t itemID) const {
    const Items found = SearchAllByItemID(itemID);
    return found.empty() ? nullptr : std::ranges::max(found, {}, [](const auto& item) { return item->uniqueID().osn; });
}

std::int32_t ItemInven::itemCount() const {
    return static_cast<std::int32_t>(std::ranges::count_if(m_items, [](const engine::Ref<QZItem>& item) {
        using enum TableEnum::Inven;
        const TableEnum::Inven kind = item->itemBase()->inven;
        return kind == Etc || ((kind == Soul || kind == Equip) && !item->isEquipped);
    }));
}

std::int32_t ItemInven::GetEmptySpace() const {
    const std::int32_t used = itemCount();
    return std::max(m_maxItemCount, used) - used;
}

bool ItemInven::CheckInvenToGet(bool showPopup, std::int32_t count) {
    if (InvenTF::Items()->GetEmptySpace() >= count) return true;
    if (showPopup) ShopTF::ShowInventoryFullPopup(TableEnum::InvenType::COMMON);
    return false;
}

bool ItemInven::CheckInvenWithStackItem(std::int32_t itemID, std::int32_t qty, bool showPopup) {
    const THItemList* row = GTableMng::Instance().Key2Item<THItemList>(itemID);
    if (!row) return false;
    const engine::Ref<QZItem> held = InvenTF::Items()->SearchByItemID(itemID);
    if (!held && !CheckInvenToGet(showPopup, 1)) return false;
    if (std::int64_t{qty} + (held ? held->qty() : 0) <= row->stackQty) return true;
    if (showPopup) MessageBox::Refuse("", StringMng::Get("MAIL_REWARD_STACK_MSG"));
    return false;
}

bool ItemInven::CheckPartsItemIsValidToUser(std::int32_t itemID) {
    const THPartsTable* part = GTableMng::Instance().Key2Item<THPartsTable>(itemID);
    return part && part->playerCharID == Holder<UserInfoTF>().userPartsData().charID;
}

// Changes

bool ItemInven::Add(const engine::Ref<QZItem>& item) {
    if (!item) return false;
    item->Owner().SetParent(&Owner(), engine::KeepPlace::Local);
    m_items.push_back(item);
    m_itemsByType[item->itemBase()->itemType].push_back(item);
    if (item->uniqueID() != unique::id::zero && !Search(item->uniqueID())) m_itemsByID[item->uniqueID()] = item;
    UpdateLastUpdatedTime();
    return true;
}

bool ItemInven::Remove(engine::Ref<QZItem> item) {
    if (!item) return false;
    std::erase(m_items, item);
    std::erase(m_itemsByType[item->itemBase()->itemType], item);
    std::erase_if(m_itemsByID, [&item](const auto& entry) { return entry.second == item; });
    QZItem::Remove(item);
    UpdateLastUpdatedTime();
    return true;
}

void ItemInven::Remove(const Amounts& items) {
    for (const auto& [uniqueID, amount] : items)
        Remove(uniqueID);
}

void ItemInven::RemoveAll() {
    m_itemsByID.clear();
    for (auto& [type, items] : m_itemsByType)
        items.clear();
    for (const engine::Ref<QZItem>& item : std::exchange(m_items, {}))
        QZItem::Remove(item);
    UpdateLastUpdatedTime();
}

void ItemInven::RemoveOrUpdateItem(TableEnum::ItemType type, const unique::id& isn, std::int32_t remainCount) {
    if (QZItem::IsWearableType(type) || remainCount == 0) {
        Remove(isn);
    } else if (const engine::Ref<QZItem> item = Search(isn)) {
        item->SetAmount(remainCount);
        UpdateLastUpdatedTime();
    }
}

bool ItemInven::AddOrUpdateItems(const RecordList<ItemInfo>& allItemInfo, bool isNew) {
    for (const auto& itemInfo : allItemInfo)
        AddOrUpdateItem(itemInfo, isNew);
    return allItemInfo.IsPresent();
}

engine::Ref<QZItem> ItemInven::AddOrUpdateItem(const std::shared_ptr<ItemInfo>& itemInfo, bool isNew) {
    const THItemList* row = itemInfo ? GTableMng::Instance().Key2Item<THItemList>(itemInfo->itemID) : nullptr;
    if (!row) return nullptr;
    using enum TableEnum::Inven;
    const bool standsAlone = row->inven == Soul || row->inven == Equip || row->inven == LobbyDeco;
    return standsAlone ? AddOrUpdateEquipItem(*itemInfo, isNew) : AddOrUpdateConsumableItem(*itemInfo, isNew);
}

engine::Ref<QZItem> ItemInven::AddOrUpdateEquipItem(const ItemInfo& itemInfo, bool isNew) {
    const engine::Ref<QZItem> held = Search(unique::id::Create(itemInfo.isn));
    if (!held) return CreateAndAdd(itemInfo, isNew);
    held->Initialize(UserInfoTF::usn, itemInfo, isNew);
    UpdateLastUpdatedTime();
    return held;
}

engine::Ref<QZItem> ItemInven::AddOrUpdateConsumableItem(const ItemInfo& itemInfo, bool isNew) {
    const engine::Ref<QZItem> held = Search(unique::id::Create(itemInfo.isn));
    if (!held) return itemInfo.qty > 0 ? CreateAndAdd(itemInfo, isNew) : nullptr;
    held->SetNew(isNew && itemInfo.qty > held->qty());
    held->SetAmount(itemInfo.qty);
    UpdateLastUpdatedTime();
    if (itemInfo.qty != 0) return held;
    Remove(held);
    return nullptr;
}

engine::Ref<QZItem> ItemInven::CreateAndAdd(const ItemInfo& itemInfo, bool isNew) {
    const engine::Ref<QZItem> item = QZItem::Create(UserInfoTF::usn, itemInfo, isNew);
    Add(item);
    return item;
}

// Requests

void ItemInven::RequestExpUpFennikByItem(const unique::id& medalNo, const std::vector<ListForms::NumberPair>& items,
                                         Callback callback) {
    RequestExpUpFennikByItem(medalNo, PacketUtility::PairsToStringWithToken(',', '-', items), std::move(callback));
}

void ItemInven::RequestExpUpFennikByItem(const unique::id& medalNo, std::string items, Callback callback) {
    ExpUpFennikByItemRequest request;
    request.medalNo = medalNo.osn;
    request.items = std::move(items);
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void ItemInven::RequestChargeEnergy(const unique::id& uniqueID, std::int32_t count,
                                    ResponseCallback<ChargeEnergyByItemResponse> callback) {
    ChargeEnergyByItemRequest request;
    request.items = PacketUtility::PairToStringWithToken(uniqueID.osn, count, '-');
    SessionManager::Instance().RequestHttpPost<ChargeEnergyByItemResponse>(request, std::move(callback));
}

void ItemInven::RequestExtend(Callback callback) {
    ExpandInventoryRequest request;
    request.invenType = TableEnum::InvenType::COMMON;
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void ItemInven::RequestAbilityActivateByItem(const unique::id& uniqueID, Callback callback) {
    AbilityActivateByItemRequest request;
    request.item = PacketUtility::PairToStringWithToken(uniqueID.osn, 1, '-');
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void ItemInven::RequestSell(TableEnum::Inven type, const Amounts& items, Callback callback) {
    std::vector<ListForms::NumberPair> pairs;
    for (const auto& [uniqueID, amount] : items)
        pairs.emplace_back(uniqueID.osn, amount);
    SessionManager::Instance().RequestHttpPost(
        SellItemRequest(type, PacketUtility::PairsToStringWithToken(',', '-', pairs)), std::move(callback));
}

void ItemInven::RequestSellSouls(const std::vector<unique::id>& uniqueIDs, Callback callback) {
    SellSoulRequest request;
    request.soulItemIsn = ListForms::SerialList(uniqueIDs);
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void ItemInven::RequestExchangeWantedItem(const unique::id& wantedItemNo, std::int32_t makeCharCnt,
                                          ResponseCallback<ExchangeWantedItemResponse> callback) {
    ExchangeWantedItemRequest request;
    request.wantedItemNo = wantedItemNo.osn;
    request.makeCharCnt = makeCharCnt;
    SessionManager::Instance().RequestHttpPost<ExchangeWantedItemResponse>(request, std::move(callback));
}

// Replies

void ItemInven::OnRecvItemInvenList(const LoginResponse& response) {
    if (response.IsFail() || !response.accountInfo) return;
    RemoveAll();
    m_maxItemCount = response.accountInfo->maxInvenCnt;
    AddOrUpdateItems(response.items, false);
}

void ItemInven::TakeItems(const ItemInfoResponseBundle& response, bool isNew) {
    if (response.IsFail()) return;
    AddOrUpdateItem(response.item, isNew);
    AddOrUpdateItems(response.items, isNew);
    for (const unique::id& used : unique::id::Create(response.delEquipItems))
        Remove(used);
}

void ItemInven::OnRecvExpandInventory(const ExpandInventoryResponse& response) {
    if (response.IsSuccess() && response.maxInvenCnt > 0) m_maxItemCount = response.maxInvenCnt;
}

void ItemInven::OnRecvSellItem(const SellItemResponse& response) {
    if (response.IsFail()) return;
    for (const auto& sold : response.sellItems) {
        const unique::id uniqueID = unique::id::Create(sold->isn);
        if (sold->qty == 0)
            Remove(uniqueID);
        else if (const engine::Ref<QZItem> item = Search(uniqueID))
            item->SetAmount(sold->qty);
    }
}

void ItemInven::OnRecvRequestFusion(const FusionResponse& response) {
    if (response.IsFail()) return;
    for (const unique::id& used : unique::id::Create(response.delItems))
        Remove(used);
    const auto materialType = static_cast<TableEnum::ItemType>(response.materialType);
    if (QZItem::IsQZItemType(materialType))
        RemoveOrUpdateItem(materialType, unique::id::Create(response.materialNo), response.materialRemainCnt);
}

} // namespace game
