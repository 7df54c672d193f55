/// The items that the player owns. Requests change nothing here: the server's replies do.
#pragma once

#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"
#include "records/server/InventoryRecords.h"
#include "records/server/ListForms.h"
#include "state/inventory/QZItem.h"

#include <functional>

namespace game {

struct ChargeEnergyByItemResponse;
struct ExchangeWantedItemResponse;
struct ExpandInventoryResponse;
struct FusionResponse;
struct ItemInfoResponseBundle;
struct LoginResponse;
struct SellItemResponse;

class ItemInven : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(ItemInven, ListeningComponent)

public:
    using Items = std::vector<engine::Ref<QZItem>>;
    using Amounts = std::vector<std::pair<unique::id, std::int32_t>>;
    using Callback = std::function<void(bool succeeded)>;
    template <class Response>
    using ResponseCallback = std::function<void(bool succeeded, const Response& response)>;

    /// In the order of their arrival, as are the answers of all searches.
    const Items& listItems() const { return m_items; }
    /// The list stays in its place, and later changes show in it.
    const Items& GetItemsByType(TableEnum::ItemType type) { return m_itemsByType[type]; }
    /// The server's time of the last change.
    std::int64_t lastUpdatedTime() const { return m_lastUpdatedTime; }
    /// Counts the changes, also those within one tick of that clock.
    std::uint32_t changeCount() const { return m_changeCount; }
    void UpdateLastUpdatedTime() {
        m_lastUpdatedTime = ServerNow();
        ++m_changeCount;
    }

    /// Finds an item also while a copy of it is worn in a battle.
    engine::Ref<QZItem> Search(const unique::id& uniqueID) const;
    engine::Ref<QZItem> SearchByItemID(std::int32_t itemID) const;
    bool ContainsByItemID(std::int32_t itemID) const { return static_cast<bool>(SearchByItemID(itemID)); }
    Items SearchAllByItemID(std::int32_t itemID) const;
    Items SearchByItemGroupID(std::int32_t groupID) const;
    /// The one with the highest number.
    engine::Ref<QZItem> SearchLatest(std::int32_t itemID) const;

    /// The slots in use: one for each stack, and for each soul and piece of equipment that no medal wears.
    std::int32_t itemCount() const;
    std::int32_t maxItemCount() const { return m_maxItemCount; }
    std::int32_t GetEmptySpace() const;
    bool HasEmptySpace() const { return GetEmptySpace() > 0; }
    /// Whether that many slots are free.
    static bool CheckInvenToGet(bool showPopup, std::int32_t count);
    /// Whether that many more fit on the item's stack, or on a new one.
    static bool CheckInvenWithStackItem(std::int32_t itemID, std::int32_t qty, bool showPopup);
    /// Whether the part fits the body of the player's avatar.
    static bool CheckPartsItemIsValidToUser(std::int32_t itemID);

    // False for an absent item.

    bool Add(const engine::Ref<QZItem>& item);
    bool Remove(engine::Ref<QZItem> item);
    bool Remove(const unique::id& uniqueID) { return Remove(Association<QZItem>::SearchOwner(uniqueID)); }
    /// Removes these stacks whole; the amounts don't count.
    void Remove(const Amounts& items);
    void RemoveAll();
    /// After a material was used: sets what is left of its stack, or removes it.
    void RemoveOrUpdateItem(TableEnum::ItemType type, const unique::id& isn, std::int32_t remainCount);

    // What the server tells of an item. The answer is absent when the item isn't held afterwards.

    bool AddOrUpdateItems(const RecordList<ItemInfo>& allItemInfo, bool isNew);
    engine::Ref<QZItem> AddOrUpdateItem(const std::shared_ptr<ItemInfo>& itemInfo, bool isNew);
    engine::Ref<QZItem> AddOrUpdateEquipItem(const ItemInfo& itemInfo, bool isNew);
    /// A stack is new only when it has grown.
    engine::Ref<QZItem> AddOrUpdateConsumableItem(const ItemInfo& itemInfo, bool isNew);

    void RequestExpUpFennikByItem(const unique::id& medalNo, const std::vector<ListForms::NumberPair>& items,
                                  Callback callback = nullptr);
    void RequestExpUpFennikByItem(const unique::id& medalNo, std::string items, Callback callback = nullptr);
    void RequestChargeEnergy(const unique::id& uniqueID, std::int32_t count,
                             ResponseCallback<ChargeEnergyByItemResponse> callback = nullptr);
    void RequestExtend(Callback callback = nullptr);
    void RequestAbilityActivateByItem(const unique::id& uniqueID, Callback callback = nullptr);
    void RequestSell(TableEnum::Inven type, const Amounts& items, Callback callback = nullptr);
    void RequestSellSouls(const std::vector<unique::id>& uniqueIDs, Callback callback = nullptr);
    void RequestExchangeWantedItem(const unique::id& wantedItemNo, std::int32_t makeCharCnt,
                                   ResponseCallback<ExchangeWantedItemResponse> callback = nullptr);

private:
    engine::Ref<QZItem> CreateAndAdd(const ItemInfo& itemInfo, bool isNew);
    void TakeItems(const ItemInfoResponseBundle& response, bool isNew);

    void OnRecvItemInvenList(const LoginResponse& response);
    void OnReceiveItemsInfo_New(const ItemInfoResponseBundle& response) { TakeItems(response, true); }
    void OnReceiveItemsInfo_NotNew(const ItemInfoResponseBundle& response) { TakeItems(response, false); }
    void OnRecvExpandInventory(const ExpandInventoryResponse& response);
    void OnRecvSellItem(const SellItemResponse& response);
    void OnRecvRequestFusion(const FusionResponse& response);

    Items m_items;
    std::unordered_map<TableEnum::ItemType, Items> m_itemsByType;
    /// By the id that an item had when it came.
    std::unordered_map<unique::id, engine::Ref<QZItem>> m_itemsByID;
    std::int32_t m_maxItemCount = 0;
    std::int64_t m_lastUpdatedTime = 0;
    std::uint32_t m_changeCount = 0;
};

} // namespace game
