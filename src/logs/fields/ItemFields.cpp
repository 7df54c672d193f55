// The fields of equipment, of other items, and of rewards that are made of both and of medals.
#include "logs/ZTLogBuilder.h"
#include "records/RecordLists.h"
#include "records/server/WealthRecords.h"
#include "state/inventory/InvenTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/ItemRows.h"

namespace game {

// An ID without a row in the table gives None instead of an error, so callers can hand the result
// straight to the type checks.
TableEnum::ItemType ZTLogBuilder::GetItemType(std::int32_t itemID) {
    const THItemList* row = GTableMng::Instance().Key2Item<THItemList>(itemID);
    return row ? row->itemType : TableEnum::ItemType::None;
}

// The result is null for an item that isn't held, and each caller has to test it. It shows the
// inventory as it is now, which is why the methods that log a use or a gain need the state from
// before the change.
engine::Ref<QZItem> ZTLogBuilder::GetQZItem(const unique::id& uniqueID) const {
    return itemInvenTF()->Search(uniqueID);
}

bool ZTLogBuilder::ExistsQZItemInInven(const unique::id& uniqueID) const {
    return static_cast<bool>(GetQZItem(uniqueID));
}

// An item that isn't held counts as 0. AddArrGetConsume relies on this: the whole quantity of a
// new item is then its gain.
std::int32_t ZTLogBuilder::GetQZItemQty(const unique::id& uniqueID) const {
    const engine::Ref<QZItem> item = GetQZItem(uniqueID);
    return item ? item->qty() : 0;
}

// Equipment

ZTLogBuilder& ZTLogBuilder::AddEquip(Key key, std::int32_t id, std::int32_t grade, std::int64_t unique) {
    // The key is copied into a string so that the suffixes can be joined to it: "UseEquip" becomes
    // UseEquip_ID, UseEquip_Grade and UseEquip_Unique.
    const std::string prefix(key);
    return AddToMap(prefix + "_ID", id).AddToMap(prefix + "_Grade", grade).AddToMap(prefix + "_Unique", unique);
}

ZTLogBuilder& ZTLogBuilder::AddEquip(Key key, const engine::Ref<QZItem>& data) {
    return data ? AddEquip(key, data->itemID(), data->grade(), data->uniqueID().osn) : AddEmptyEquip(key);
}

// Tells two cases apart: no record writes the empty fields, while a record of something other than
// equipment writes no fields at all.
ZTLogBuilder& ZTLogBuilder::AddEquip(Key key, Record<ItemInfo> data) {
    if (!data) return AddEmptyEquip(key);
    return QZItem::IsEquipItemType(data->itemType()) ? AddEquip(key, data->itemID, data->encLv, data->isn) : *this;
}

// Has to be called before the inventory takes over the changed piece, or the new values would be
// logged as the old ones.
ZTLogBuilder& ZTLogBuilder::AddBeforeEquip(const unique::id& uniqueID) {
    return AddEquip("BeforeEquip", GetQZItem(uniqueID));
}

ZTLogBuilder& ZTLogBuilder::AddUseEquip(const unique::id& uniqueID) {
    // One lookup serves both the entry for the use and the fields. If the piece is gone already,
    // there is no entry and the fields are the empty ones.
    const engine::Ref<QZItem> item = GetQZItem(uniqueID);
    if (item) AddEquipGetUseInfo(GetUse::Use, item->itemID(), item->grade(), uniqueID.osn);
    return AddEquip("UseEquip", item);
}

ZTLogBuilder& ZTLogBuilder::AddGetEquip(Record<ItemInfo> data) {
    // AddEquip checks the type too, but only for its own fields; without this check another kind
    // of item would still leave an entry among the gained equipment.
    if (data && QZItem::IsEquipItemType(data->itemType()))
        AddEquipGetUseInfo(GetUse::Get, data->itemID, data->grade, data->isn);
    return AddEquip("GetEquip", data);
}

// The pieces must still be in the inventory, since only their IDs are given and the rest is read
// there.
ZTLogBuilder& ZTLogBuilder::AddArrUseEquip(Ids useItems) {
    std::string list;
    for (const unique::id& id : useItems) {
        const engine::Ref<QZItem> item = GetQZItem(id);
        // Pieces that aren't held and items of other kinds are passed over, so a caller may hand
        // in a mixed list.
        if (!item || !QZItem::IsEquipItemType(GetItemType(item->itemID()))) continue;
        AppendEquipInfo(list, *item);
        AddEquipGetUseInfo(GetUse::Use, item->itemID(), item->grade(), id.osn);
    }
    return AddToMap("ArrUseEquip", list);
}

// Only the serials are passed on. Consumables among the sold items drop out in the overload for
// IDs, and so the same list can go to AddArrUseConsume as well.
ZTLogBuilder& ZTLogBuilder::AddArrUseEquip(const RecordList<SellItemInfo>& datas) {
    std::vector<unique::id> ids;
    for (const auto& sold : datas)
        ids.push_back(unique::id::Create(sold->isn));
    return AddArrUseEquip(ids);
}

ZTLogBuilder& ZTLogBuilder::AddArrGetEquip(const RecordList<ItemInfo>& datas) {
    std::string list;
    for (const auto& item : datas) {
        // A serial that the inventory has already is an update and no gain. The check works only
        // until the inventory takes over these records; after that nothing would be listed.
        if (!QZItem::IsEquipItemType(item->itemType()) || ExistsQZItemInInven(unique::id::Create(item->isn))) continue;
        AppendEquipInfo(list, *item);
        AddEquipGetUseInfo(GetUse::Get, item->itemID, item->grade, item->isn);
    }
    return AddToMap("ArrGetEquip", list);
}

// Both overloads write three values with the ID first and the serial last, so entries from the
// inventory and from records can be read alike.
void ZTLogBuilder::AppendEquipInfo(std::string& list, const QZItem& item) {
    AppendArgs(list, {item.itemID(), item.grade(), item.uniqueID().osn});
}

void ZTLogBuilder::AppendEquipInfo(std::string& list, const ItemInfo& item) {
    AppendArgs(list, {item.itemID, item.encLv, item.isn});
}

// Other items

ZTLogBuilder& ZTLogBuilder::AddConsume(Key key, std::int32_t id, std::int32_t count, std::int64_t unique) {
    const std::string prefix(key);
    return AddToMap(prefix + "_ID", id).AddToMap(prefix + "_Count", count).AddToMap(prefix + "_Unique", unique);
}

void ZTLogBuilder::AppendConsumInfo(std::string& list, GetUse getUse, std::int32_t id, std::int64_t count,
                                    std::int64_t resultCount, std::int64_t unique) {
    // This is the one place where items without a change are dropped. Callers hand over each
    // difference, and a count of 0 or less leaves neither a list entry nor an entry for the get or
    // use.
    if (count <= 0) return;
    AppendArgs(list, {id, count, unique});
    AddConsumeGetUseInfo(getUse, id, count, resultCount, unique);
}

ZTLogBuilder& ZTLogBuilder::AddArrUseConsume(Record<ItemInfo> data) {
    // No record becomes an empty list, so ArrUseConsume is still written, as an empty text.
    return AddArrUseConsume(data ? RecordList<ItemInfo>{data} : RecordList<ItemInfo>());
}

ZTLogBuilder& ZTLogBuilder::AddArrUseConsume(const RecordList<ItemInfo>& datas) {
    std::string list;
    for (const auto& item : datas) {
        if (!QZItem::IsConsumeLogType(item->itemType())) continue;
        // The record has the quantity that is left, and the inventory still has the old one. With
        // 10 held and 7 in the record, the rise from 7 to 10 gives 3 used.
        const std::int64_t used = Rise(item->qty, GetQZItemQty(unique::id::Create(item->isn)));
        AppendConsumInfo(list, GetUse::Use, item->itemID, used, item->qty, item->isn);
    }
    return AddToMap("ArrUseConsume", list);
}

ZTLogBuilder& ZTLogBuilder::AddArrUseConsume(const RecordList<SellItemInfo>& datas) {
    RemainCounts remaining;
    for (const auto& sold : datas) {
        const engine::Ref<QZItem> item = GetQZItem(unique::id::Create(sold->isn));
        // The quantity of the record is taken as what is left of the item, not as the number sold;
        // the next method works out the difference. If a serial comes twice, the last quantity
        // counts.
        if (item && QZItem::IsConsumeLogType(GetItemType(item->itemID()))) remaining[item->uniqueID()] = sold->qty;
    }
    return AddArrUseConsumeByDiffNum(remaining);
}

// Takes the remaining count of each item and logs how far the held quantity lies above it: 12 held
// and 5 remaining give 7 used. It doesn't look at the type, so callers have to sort out medals and
// equipment first.
ZTLogBuilder& ZTLogBuilder::AddArrUseConsumeByDiffNum(const RemainCounts& datas) {
    std::string list;
    for (const auto& [id, remainCount] : datas)
        if (const engine::Ref<QZItem> item = GetQZItem(id))
            AppendConsumInfo(list, GetUse::Use, item->itemID(), Rise(remainCount, item->qty()), remainCount, id.osn);
    return AddToMap("ArrUseConsume", list);
}

ZTLogBuilder& ZTLogBuilder::AddArrGetConsume(const RecordList<ItemInfo>& datas) {
    std::string list;
    for (const auto& item : datas) {
        if (!QZItem::IsConsumeLogType(item->itemType())) continue;
        // The order is the reverse of that for a use: from 4 held to 9 in the record is a gain of
        // 5.
        const std::int64_t gained = Rise(GetQZItemQty(unique::id::Create(item->isn)), item->qty);
        AppendConsumInfo(list, GetUse::Get, item->itemID, gained, item->qty, item->isn);
    }
    return AddToMap("ArrGetConsume", list);
}

// Here the gains are given and not worked out from the inventory, so it doesn't matter for them
// whether the inventory has been updated.
ZTLogBuilder& ZTLogBuilder::AddArrGetConsume(const RecordList<ItemInfo>& arrInfo, const CountsByItemID& datas) {
    std::string list;
    for (const auto& [itemID, count] : datas) {
        const auto item = FindRecord(arrInfo, itemID, &ItemInfo::itemID);
        // The records only add the resulting quantity and the serial. Without a matching record
        // both are 0, and a serial that isn't positive is logged as 0 too.
        AppendConsumInfo(list, GetUse::Get, itemID, count, item ? item->qty : 0, item && item->isn > 0 ? item->isn : 0);
    }
    return AddToMap("ArrGetConsume", list);
}

// Mixed lists

ZTLogBuilder& ZTLogBuilder::AddUseMaterialInfo(const std::vector<MaterialItem>& useMaterials) {
    std::vector<unique::id> medals;
    std::vector<unique::id> equipment;
    RemainCounts remaining;
    // Medals and equipment are used up as whole pieces, so their ID is enough. Whatever is neither
    // of the two is taken for a consumable, for which the remaining count is needed.
    for (const MaterialItem& material : useMaterials) {
        if (QZMedal::IsQZMedalType(material.type))
            medals.push_back(material.uniqueID);
        else if (QZItem::IsEquipItemType(material.type))
            equipment.push_back(material.uniqueID);
        else
            remaining[material.uniqueID] = material.remainCount;
    }
    // All three lists are written, also the empty ones.
    return AddArrUseMedal(medals).AddArrUseEquip(equipment).AddArrUseConsumeByDiffNum(remaining);
}

ZTLogBuilder& ZTLogBuilder::AddUnpackgedRewards(std::int64_t refNo, const std::vector<UnpackedReward>& unpackedRewards,
                                                const RecordList<MedalInfo>& medals, const RecordList<ItemInfo>& items,
                                                const RecordList<RewardInfo>& rewards) {
    // A medal or a piece of equipment is the next reward of that number and kind: one mail may bring several.
    RecordList<RewardInfo> unclaimed = rewards;
    // Gives the serial of the next reward of this kind and takes it off the list. With two
    // equipment rewards of serials 11 and 12, the first call gives 11 and the second 12; a third
    // finds nothing.
    const auto claimSerial = [&](bool (*isOfKind)(TableEnum::ItemType)) -> std::optional<std::int64_t> {
        const auto found = std::ranges::find_if(
            unclaimed, [&](const auto& reward) { return reward->refNo == refNo && isOfKind(reward->itemType); });
        if (found == unclaimed.end()) return std::nullopt;
        // The pointer is copied out before the erase, which makes the iterator invalid and
        // destroys the list's own pointer.
        const std::shared_ptr<RewardInfo> reward = *found;
        unclaimed.erase(found);
        // A reward with mailSend set is used up as well but gives no serial. Were it left in the
        // list, the next piece of its kind would be matched with it.
        return reward->mailSend ? std::nullopt : std::optional(reward->isn);
    };
    RecordList<MedalInfo> gainedMedals;
    RecordList<ItemInfo> gainedEquipment;
    CountsByItemID gainedCounts;
    for (const UnpackedReward& unpacked : unpackedRewards) {
        // Wealth has no place in the three lists of this method.
        if (QZItem::IsWealthItemType(unpacked.itemType)) continue;
        if (QZMedal::IsQZMedalType(unpacked.itemType)) {
            const auto serial = claimSerial(QZMedal::IsQZMedalType);
            // Without a serial, or without a record of that serial, the medal is left out and no
            // error is logged.
            if (const auto medal = serial ? FindRecord(medals, *serial, &MedalInfo::medalNo) : nullptr)
                gainedMedals.push_back(medal);
        } else if (QZItem::IsEquipItemType(unpacked.itemType)) {
            const auto serial = claimSerial(QZItem::IsEquipItemType);
            if (const auto item = serial ? FindRecord(items, *serial, &ItemInfo::isn) : nullptr)
                gainedEquipment.push_back(item);
        } else if (const auto reward = FindRecord(rewards, unpacked.itemID, &RewardInfo::itemID);
                   reward && !reward->mailSend) {
            // Amounts of the same item are added up: 3 and 5 of one item give a single entry of 8.
            gainedCounts[unpacked.itemID] += unpacked.getAmount;
        }
    }
    // AddArrGetEquip still drops the pieces that are held already, so this too has to run before
    // the inventory takes over the items.
    return AddArrGetMedal(gainedMedals).AddArrGetEquip(gainedEquipment).AddArrGetConsume(items, gainedCounts);
}

} // namespace game
