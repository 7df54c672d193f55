/// What cells show as items. A `Set` tells whether the record now shows something; readers ask `HasItem` first.
#pragma once

#include "engine/objects/Ref.h"
#include "records/ComponentItemData.h"
#include "records/UniqueId.h"
#include "records/medals/OwnedData.h"
#include "tables/rows/ItemRows.h"

namespace game {

class QZItem;
struct RewardInfo;
struct THRewardList;

/// Anything that a player can own or be given.
class BaseItemData : public ComponentItemData {
public:
    static constexpr std::int32_t NO_ID = 0;
    static constexpr std::int32_t ITEM_ID_EXP = -100;

    // The record of the right kind for a reward; never null, but empty for what is unknown.

    /// All of a quest, stage or page; first the player's experience, unless that is 0.
    static std::vector<std::shared_ptr<BaseItemData>> GetRewardData(TableEnum::rewardType rewardType,
                                                                    std::int32_t contentsID, std::int32_t exp);
    static std::shared_ptr<BaseItemData> GetRewardData(const THRewardList* row);
    static std::shared_ptr<BaseItemData> GetRewardData(const std::shared_ptr<RewardInfo>& reward);
    static std::shared_ptr<BaseItemData> GetRewardData(TableEnum::ItemType itemType, std::int32_t itemCode,
                                                       std::int32_t quantity);

    template <class Pointer>
    static bool Has(const Pointer& data) {
        return data && data->HasItem();
    }

    std::string_view prefix() const override { return "BaseItemData"; }
    /// "CharacterItemData:1001 3 7", with the live object's id.
    std::string Identity() const override {
        return m_uniqueID == unique::id::zero ? "" : GetStringID() + ' ' + m_uniqueID.ToString();
    }
    /// The copy shares the data of a medal or item.
    virtual std::shared_ptr<BaseItemData> Clone() const { return std::make_shared<BaseItemData>(*this); }
    virtual bool Equals(const BaseItemData& other) const;

    virtual bool HasItem() const { return m_hasItem; }
    TableEnum::ItemType ItemType() const { return m_itemType; }
    /// For a medal, the character's id.
    std::int32_t ItemID() const { return m_itemID; }
    /// The id that the reward named, before a group became one of its items.
    virtual std::int32_t rawID() const { return m_itemID; }
    std::int32_t ItemGroup() const { return m_itemGroup; }
    /// Zero without a live object.
    const unique::id& UniqueID() const { return m_uniqueID; }
    /// The player's experience, which has no row.
    bool isExp() const { return m_itemType == TableEnum::ItemType::Char_Exp && m_itemID == ITEM_ID_EXP; }

    virtual std::int32_t Quantity() const { return m_quantity; }
    void SetQuantity(std::int32_t quantity) { m_quantity = quantity; }
    /// A quantity that counts before the item's own.
    void SetUseCustomQuantity(std::int32_t quantity);

    void Set(TableEnum::ItemType itemType, std::int32_t itemID, const unique::id& uniqueID, std::int32_t itemGroup = 0);
    /// The quantity and the flags stay.
    virtual void Clear();
    /// Fills it again from what it was set from.
    virtual void Refresh();

    bool useCustomQty = false;
    bool isRentalItem = false; ///< A medal that a stage lends.

protected:
    /// The answer of a `Set` that got no source.
    bool Refuse() {
        Clear();
        return false;
    }

private:
    bool m_hasItem = false;
    TableEnum::ItemType m_itemType = TableEnum::ItemType::None;
    std::int32_t m_itemID = NO_ID;
    std::int32_t m_itemGroup = 0;
    unique::id m_uniqueID;
    std::int32_t m_quantity = 1;
};

/// A row of the table of items. Without the row a `Set` changes nothing.
class ItemData : public BaseItemData {
public:
    std::shared_ptr<BaseItemData> Clone() const override { return std::make_shared<ItemData>(*this); }
    bool HasItem() const override { return BaseItemData::HasItem() && m_itemListData; }

    const THItemList* ItemListData() const { return m_itemListData; }
    TableEnum::Inven inven() const { return HasItem() ? m_itemListData->inven : TableEnum::Inven::None; }
    /// In place of the row's icon; empty for none.
    const std::string& fixedIcon() const { return m_fixedIcon; }
    void SetFixedIcon(std::string assetPath) { m_fixedIcon = std::move(assetPath); }

    using BaseItemData::Set;
    bool Set(const THItemList* row, const unique::id& uniqueID = {});
    /// Season points become exchange points once the pass is complete.
    bool SetItemID(std::int32_t itemID, const unique::id& uniqueID = {});
    bool SetExp();
    /// Drops the unique id.
    void Refresh() override { Set(m_itemListData); }

    bool showDim = false;

private:
    const THItemList* m_itemListData = nullptr;
    std::string m_fixedIcon;
};

/// An item with an amount: rewards, costs, goods.
class RewardItemData : public ItemData, public INewState {
public:
    /// How many rewards a quest, stage or page has.
    static std::int32_t GetRewardCount(TableEnum::rewardType rewardType, std::int32_t contentsID);

    std::shared_ptr<BaseItemData> Clone() const override { return std::make_shared<RewardItemData>(*this); }
    /// Only a record of the very same data is equal.
    bool Equals(const BaseItemData& other) const override;
    bool HasItem() const override { return m_reward && ItemData::HasItem(); }

    const std::shared_ptr<QZItemData>& Reward() const { return m_reward; }
    /// 1 for experience, whose amount is that of `Reward`.
    std::int32_t Quantity() const override;
    std::int32_t rawID() const override { return m_reward ? m_reward->rawID : NO_ID; }
    NewState newState() const override { return m_reward ? m_reward->newState : NewState::Old; }
    void SetNewState(NewState state) override;

    using ItemData::Set;
    /// The id of a group is replaced in the data by that of the fitting item.
    bool Set(std::shared_ptr<QZItemData> data, unique::id uniqueID = {}, std::string fixedIcon = {});
    bool Set(std::int32_t itemID, std::int32_t grade, std::int32_t quantity, std::string quantityString = {},
             const unique::id& uniqueID = {}, std::string fixedIcon = {});
    bool Set(const THRewardList& row);
    bool Set(const RewardInfo& reward);
    /// One of the rewards that `GetRewardCount` counts.
    bool Set(TableEnum::rewardType rewardType, std::int32_t contentsID, std::int32_t index);
    bool SetExp(std::int32_t quantity);
    /// Drops the fixed icon.
    void Refresh() override { Set(m_reward, UniqueID()); }

    std::int32_t selectCount = 0; ///< How many the player has chosen.

private:
    std::shared_ptr<QZItemData> m_reward;
};

/// One of the player's live items.
class MyItemData : public RewardItemData {
public:
    enum class EquipState : std::int32_t {
        None = 0,
        Used = 1, ///< by another medal
        My = 2,   ///< by the medal that it is shown for, or by the avatar
    };

    std::shared_ptr<BaseItemData> Clone() const override { return std::make_shared<MyItemData>(*this); }
    /// False once the pooled object has become another item.
    bool HasItem() const override;

    const engine::Ref<game::QZItem>& QZItem() const { return m_item; }
    EquipState Equip() const;

    using RewardItemData::Set;
    virtual bool Set(engine::Ref<game::QZItem> item);
    bool SetUniqueID(const unique::id& uniqueID);
    void Refresh() override { Set(HasItem() ? m_item : nullptr); }

    unique::id characterUniqueID; ///< The medal that it is shown for.

private:
    engine::Ref<game::QZItem> m_item;
};

} // namespace game
