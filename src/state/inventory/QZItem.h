/// One live item: a piece of equipment, a soul, a stack, a part of the avatar. Anyone finds it by its id.
///
/// Its object is pooled. A reference that is kept beyond its removal may come to name another item: keep the id.
#pragma once

#include "records/Association.h"
#include "records/medals/MBStateBase.h"
#include "records/medals/OwnedData.h"
#include "state/inventory/MIBase.h"

namespace game {

struct ItemInfo;

class QZItem : public ComponentEx, public IAssociation<QZItem>, public INewState {
    ENGINE_CLASS(QZItem, ComponentEx)

public:
    using Data = QZItemData;
    using ItemType = TableEnum::ItemType;
    enum class StackItemType : std::int32_t { None = 0, NonStack = 1, Stack = 2 };

    // The kinds of items.

    static bool IsQZItemType(ItemType type) { return type != ItemType::Char && type != ItemType::Shop_Bonus; }
    static bool IsWealthItemType(ItemType type) { return type == ItemType::Goods; }
    static bool IsEquipItemType(ItemType type) { return type == ItemType::Equip || type == ItemType::Equip_Unique; }
    /// Equipment and souls: each is one piece, which a medal can wear.
    static bool IsWearableType(ItemType type) { return IsEquipItemType(type) || type == ItemType::Soul; }
    static bool IsEquipUpgradeItemType(ItemType type) { return type == ItemType::Upgrade_Item; }
    static bool IsConsumeLogType(ItemType type) { return !IsEquipItemType(type) && type != ItemType::Char; }
    /// The watch is none.
    static bool IsPartsItem(ItemType type) { return type >= ItemType::Parts_Hair && type <= ItemType::Parts_Glasses; }
    static StackItemType GetStackType(std::int32_t stackQty);
    /// None for what the player doesn't hold.
    static StackItemType GetStackType(ItemType itemType, std::int32_t itemID);

    // A reward may name a group of items. Any other id comes back as it is.

    /// The part that fits the player's avatar.
    static std::int32_t ConvertPartsGroupToItemID(std::int32_t groupID);
    /// The first equipment of the grade's group.
    static std::int32_t ConvertEquipGroupToItemID(std::int32_t groupID);

    // One piece, a stack, or whichever a server's record is. They fail for an item that the table doesn't have.

    static engine::Ref<QZItem> Create(std::int64_t usn, std::int64_t uniqueID, std::int32_t itemID, bool isEquipped,
                                      std::int32_t grade, std::vector<std::int32_t> optionData, bool isNew);
    static engine::Ref<QZItem> Create(std::int64_t usn, std::int64_t uniqueID, std::int32_t itemID,
                                      std::int32_t quantity, bool isNew);
    static engine::Ref<QZItem> Create(std::int64_t usn, const ItemInfo& itemInfo, bool isNew);
    bool Initialize(std::int64_t usn, std::int64_t uniqueID, std::int32_t itemID, bool isEquipped, std::int32_t grade,
                    std::vector<std::int32_t> optionData, bool isNew);
    bool Initialize(std::int64_t usn, std::int64_t uniqueID, std::int32_t itemID, std::int32_t qty, bool isNew);
    bool Initialize(std::int64_t usn, const ItemInfo& itemInfo, bool isNew);
    /// Its id is free at once.
    static void Remove(const engine::Ref<QZItem>& item);
    static void Remove(const unique::id& uniqueID) { Remove(Search(uniqueID)); }

    static engine::Ref<QZItem> Search(const unique::id& uniqueID) { return Association<QZItem>::Search(uniqueID); }
    static bool IsValidUniqueID(const unique::id& uniqueID) { return uniqueID != unique::id::zero; }

    const engine::Ref<MIBase>& itemBase() const { return m_itemBase; }
    /// Never null.
    const std::shared_ptr<Data>& data() const { return m_data; }
    std::int32_t itemID() const { return m_data->itemID; }
    std::int32_t grade() const { return m_data->grade; }
    std::int32_t qty() const { return m_data->quantity; }
    const std::vector<std::int32_t>& optionData() const { return m_data->optionData; }
    NewState newState() const override { return m_data->newState; }
    void SetNewState(NewState state) override { m_data->newState = state; }
    void SetNew(bool isNew) { SetNewState(isNew ? NewState::New : NewState::Old); }
    void SetAmount(std::int32_t qty) { m_data->quantity = qty; }
    /// The price of the next enchanting; 0 when there is none.
    std::int32_t curUpgradeMoney() const;

    bool SetEquip(const unique::id& medalNo);
    /// False when it wasn't worn.
    bool SetUnequip();
    /// Works out the stats and the text of the main option again.
    void SetState();

    MBStateBase basicStateBase;  ///< What the main option gives.
    MBStateBase optionStateBase; ///< What the random options give.
    MBStateBase allStateBase;
    unique::id assignedMedalNo; ///< Who wears it.
    bool isEquipped = false;
    std::vector<std::int32_t> upgradeMoney; ///< By grade.
    std::string basicOptionString;          ///< "Attack 12%", of the next two.
    std::string basicOptionNameString;
    std::string basicOptionPercentString;
    AbilityValueType basicOptionAbilityType{};
    bool locked = false;

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    /// What both forms begin with. False, and nothing changed, without the item's row.
    bool Identify(const unique::id& uniqueID, std::int32_t itemID, std::int32_t qty, bool isNew);

    engine::Ref<MIBase> m_itemBase;
    std::shared_ptr<Data> m_data = std::make_shared<Data>();
};

} // namespace game
