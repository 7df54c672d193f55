/// The records of what cells show as items.
#pragma once

#include "records/ComponentItemData.h"
#include "records/UniqueId.h"
#include "state/QZItem.h"
#include "tables/rows/ItemRows.h"

namespace game {

/// Anything that a player can own.
class BaseItemData : public ComponentItemData {
public:
    // The first part of the text form that `GetStringID` users may see differ between record
    // types; a derived record overrides it, as CharacterData does.
    std::string_view prefix() const override { return "BaseItemData"; }
    /// Whether it describes anything.
    virtual bool HasItem() const { return m_hasItem; }

    TableEnum::ItemType ItemType() const { return m_itemType; }
    std::int32_t ItemID() const { return m_itemID; }
    const unique::id& UniqueID() const { return m_uniqueID; }
    void Set(TableEnum::ItemType itemType, std::int32_t itemID, const unique::id& uniqueID) {
        m_hasItem = true;
        m_itemType = itemType;
        // The inherited `key` is written together with the item ID, so whatever finds the record
        // by its key finds the same number.
        m_itemID = key = itemID;
        m_uniqueID = uniqueID;
    }

private:
    bool m_hasItem = false;
    TableEnum::ItemType m_itemType = TableEnum::ItemType::None;
    std::int32_t m_itemID = 0;
    unique::id m_uniqueID;
};

/// Of the table of items.
class ItemData : public BaseItemData {
public:
    // The inherited three-argument `Set` fills type and ID but no row, so a record filled only
    // that way still counts as empty here.
    bool HasItem() const override { return BaseItemData::HasItem() && m_itemListData; }

    const THItemList* ItemListData() const { return m_itemListData; }
    // Asking `HasItem` first is what keeps the row pointer from being read while it is null.
    TableEnum::Inven inven() const { return HasItem() ? m_itemListData->inven : TableEnum::Inven::None; }
    using BaseItemData::Set;
    /// False without a row.
    bool Set(const THItemList* row, const unique::id& uniqueID = {}) {
        // Returns before anything is written, so after a null row the record still holds what it
        // had.
        if (!row) return false;
        m_itemListData = row;
        // Type and ID both come from the row, so they can't disagree with it.
        Set(row->itemType, row->key, uniqueID);
        return true;
    }

private:
    // Not owned: the row has to outlive the record.
    const THItemList* m_itemListData = nullptr;
};

/// With an amount: rewards, costs, goods.
class RewardItemData : public ItemData {
public:
    const std::shared_ptr<QZItem::Data>& Reward() const { return m_reward; }
    void SetReward(std::shared_ptr<QZItem::Data> reward) { m_reward = std::move(reward); }

private:
    std::shared_ptr<QZItem::Data> m_reward;
};

} // namespace game
