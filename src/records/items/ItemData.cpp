#include "records/items/ItemData.h"

#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "records/items/RewardData.h"
#include "records/server/WealthRecords.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/InvenTF.h"
#include "state/wealth/WealthTF.h"
#include "tables/GTableMng.h"

namespace game {

// BaseItemData

bool BaseItemData::Equals(const BaseItemData& other) const {
    return m_uniqueID == other.m_uniqueID && m_itemType == other.m_itemType && m_itemID == other.m_itemID &&
           m_itemGroup == other.m_itemGroup;
}

void BaseItemData::SetUseCustomQuantity(std::int32_t quantity) {
    m_quantity = quantity;
    useCustomQty = true;
}

void BaseItemData::Set(TableEnum::ItemType itemType, std::int32_t itemID, const unique::id& uniqueID,
                       std::int32_t itemGroup) {
    m_hasItem = true;
    m_itemType = itemType;
    m_itemID = key = itemID;
    m_itemGroup = itemGroup;
    m_uniqueID = uniqueID;
}

void BaseItemData::Clear() {
    Set(TableEnum::ItemType::None, NO_ID, unique::id::zero);
    m_hasItem = false;
}

void BaseItemData::Refresh() {
    m_hasItem = true;
    key = m_itemID;
}

// ItemData

bool ItemData::Set(const THItemList* row, const unique::id& uniqueID) {
    if (!row) return false;
    m_itemListData = row;
    Set(row->itemType, row->key, uniqueID, row->itemGroup);
    return true;
}

bool ItemData::SetItemID(std::int32_t itemID, const unique::id& uniqueID) {
    if (static_cast<WealthType>(itemID) == WealthType::SeasonPassPoint && WealthTF::changeFullRankPointIcon)
        itemID = static_cast<std::int32_t>(WealthType::SeasonPassChangePoint);
    const THItemList* row = GTableMng::Instance().Key2Item<THItemList>(itemID);
    if (!row && itemID > NO_ID) engine::Log::Warning("The table of items has no row " + std::to_string(itemID));
    return Set(row, uniqueID);
}

bool ItemData::SetExp() {
    m_itemListData = nullptr;
    Set(TableEnum::ItemType::Char_Exp, ITEM_ID_EXP, unique::id::zero);
    return true;
}

// RewardItemData

std::int32_t RewardItemData::GetRewardCount(TableEnum::rewardType rewardType, std::int32_t contentsID) {
    return static_cast<std::int32_t>(RewardRowsOf(rewardType, contentsID).size());
}

bool RewardItemData::Equals(const BaseItemData& other) const {
    const auto* reward = dynamic_cast<const RewardItemData*>(&other);
    return reward && reward->m_reward == m_reward && ItemData::Equals(other);
}

std::int32_t RewardItemData::Quantity() const {
    if (useCustomQty) return ItemData::Quantity();
    return HasItem() ? m_reward->quantity : 1;
}

void RewardItemData::SetNewState(NewState state) {
    if (m_reward) m_reward->newState = state;
}

bool RewardItemData::Set(std::shared_ptr<QZItemData> data, unique::id uniqueID, std::string fixedIcon) {
    if (!data) return Refuse();
    const std::int32_t part = QZItem::ConvertPartsGroupToItemID(data->itemID);
    data->itemID = part != data->itemID ? part : QZItem::ConvertEquipGroupToItemID(data->itemID);
    if (!SetItemID(data->itemID, uniqueID)) return false;
    SetFixedIcon(std::move(fixedIcon));
    m_reward = std::move(data);
    return true;
}

bool RewardItemData::Set(std::int32_t itemID, std::int32_t grade, std::int32_t quantity, std::string quantityString,
                         const unique::id& uniqueID, std::string fixedIcon) {
    const auto data = std::make_shared<QZItemData>();
    data->itemID = data->rawID = itemID;
    data->grade = grade;
    data->quantity = quantity;
    data->quantityString = std::move(quantityString);
    return Set(data, uniqueID, std::move(fixedIcon));
}

bool RewardItemData::Set(const THRewardList& row) {
    std::string quantity;
    if (row.itemQtyMin != row.itemQtyMax)
        quantity = engine::Format("{0:#,0}~{1:#,0}", row.itemQtyMin, row.itemQtyMax);
    else if (row.itemQtyMin != 0)
        quantity = engine::Format("{0:#,0}", row.itemQtyMin);
    return Set(row.itemValue, 0, row.itemQtyMin, std::move(quantity));
}

bool RewardItemData::Set(const RewardInfo& reward) {
    const engine::Ref<ItemInven> inventory = InvenTF::Items();
    const engine::Ref<QZItem> held =
        inventory && reward.isn > 0 ? inventory->Search(unique::id::Create(reward.isn)) : nullptr;
    return Set(held ? held->itemID() : reward.itemID, 0, reward.qty);
}

bool RewardItemData::Set(TableEnum::rewardType rewardType, std::int32_t contentsID, std::int32_t index) {
    const std::vector<const THRewardList*> rows = RewardRowsOf(rewardType, contentsID);
    const auto place = static_cast<std::size_t>(index);
    return place < rows.size() && rows[place] ? Set(*rows[place]) : Refuse();
}

bool RewardItemData::SetExp(std::int32_t quantity) {
    m_reward = std::make_shared<QZItemData>();
    m_reward->itemID = m_reward->rawID = ITEM_ID_EXP;
    m_reward->quantity = quantity;
    return ItemData::SetExp();
}

// MyItemData

namespace {

/// The part or frame of that type that the player wears; 0 for none.
std::int32_t WornByPlayer(TableEnum::ItemType type) {
    const engine::Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
    if (!user) return 0;
    const UserPartsData& parts = user->userPartsData();
    using enum TableEnum::ItemType;
    switch (type) {
    case Parts_Hair:
        return parts.hair;
    case Parts_Face:
        return parts.face;
    case Parts_Top:
        return parts.top;
    case Parts_Bottom:
        return parts.bottom;
    case Parts_Shoes:
        return parts.shoes;
    case Parts_Cap:
        return parts.cap;
    case Parts_Glasses:
        return parts.glasses;
    case User_Frame:
        return user->userThumbnailFrameID();
    default:
        return 0;
    }
}

} // namespace

bool MyItemData::HasItem() const {
    return m_item && m_item->data() == Reward() && RewardItemData::HasItem();
}

MyItemData::EquipState MyItemData::Equip() const {
    if (!HasItem()) return EquipState::None;
    if (!game::QZItem::IsWearableType(ItemType()))
        return WornByPlayer(ItemType()) == ItemID() ? EquipState::My : EquipState::None;
    if (!m_item->isEquipped) return EquipState::None;
    const bool isMine = characterUniqueID != unique::id::zero && m_item->assignedMedalNo.osn == characterUniqueID.osn;
    return isMine ? EquipState::My : EquipState::Used;
}

bool MyItemData::Set(engine::Ref<game::QZItem> item) {
    if (!item) return Refuse();
    if (!Set(item->data(), item->uniqueID())) return false;
    m_item = item;
    return true;
}

bool MyItemData::SetUniqueID(const unique::id& uniqueID) {
    const engine::Ref<ItemInven> inventory = InvenTF::Items();
    return Set(inventory ? inventory->Search(uniqueID) : engine::Ref<game::QZItem>());
}

} // namespace game
