/*
 * Builds live items on pooled objects, derives their stats and text, and ties them to the medals
 * that wear them. Create takes an object from the pool and runs the Initialize that matches its
 * arguments. That one first looks up the table row through Identify, then works out the stats with
 * SetState and, for a single piece, searches for the wearer. OnCreate has to run before this,
 * because it clears what a stack's Initialize leaves alone.
 */
#include "state/inventory/QZItem.h"

#include "battle/abilities/AbilityTable.h"
#include "battle/flow/QZItemFormula.h"
#include "engine/base/NumberFormat.h"
#include "records/server/InventoryRecords.h"
#include "records/server/ListForms.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/PooledHost.h"
#include "tables/GTableMng.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/ItemRows.h"

namespace game {

CLASS_TABLE(QZItem)

namespace {

/// Empty unless all of the group are of that kind.
std::vector<const THItemList*> ItemGroupOf(std::string_view column, std::int32_t groupID,
                                           bool (*isOfKind)(TableEnum::ItemType)) {
    std::vector<const THItemList*> rows = GTableMng::Instance().Value2Items<THItemList>(column, groupID);
    // One row of another kind empties the whole result, so the callers fall back to the id they
    // were given. A group without rows passes the test and is returned empty as well.
    if (!std::ranges::all_of(rows, isOfKind, &THItemList::itemType)) rows.clear();
    return rows;
}

} // namespace

QZItem::StackItemType QZItem::GetStackType(std::int32_t stackQty) {
    if (stackQty == 0) return StackItemType::None;
    return stackQty == 1 ? StackItemType::NonStack : StackItemType::Stack;
}

QZItem::StackItemType QZItem::GetStackType(ItemType itemType, std::int32_t itemID) {
    const engine::Ref<ItemInven> inventory = InvenTF::Items();
    // The held item's own table row decides, not the type passed in, which just filters out what
    // can't be an item. None therefore means either not held or a stackQty of 0.
    const engine::Ref<QZItem> held = inventory && IsQZItemType(itemType) ? inventory->SearchByItemID(itemID) : nullptr;
    return held ? GetStackType(held->itemBase()->stackQty) : StackItemType::None;
}

std::int32_t QZItem::ConvertPartsGroupToItemID(std::int32_t groupID) {
    const engine::Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
    // A part fits when its useValue is the avatar's charID. Without user data or a fitting part
    // the id comes back unchanged.
    for (const THItemList* part : ItemGroupOf("itemGroup", groupID, IsPartsItem))
        if (user && part->useValue == user->userPartsData().charID) return part->key;
    return groupID;
}

std::int32_t QZItem::ConvertEquipGroupToItemID(std::int32_t groupID) {
    const std::vector<const THItemList*> equipment = ItemGroupOf("equipGradeGroup", groupID, IsEquipItemType);
    return equipment.empty() ? groupID : equipment.front()->key;
}

void QZItem::OnCreate() {
    ComponentEx::OnCreate();
    m_itemBase = GetComponent<MIBase>();
    // Nothing stays of the object's last use, whose data cells may still show.
    m_data = std::make_shared<Data>();
    // A stack's Initialize sets none of these, and SetState leaves the option text alone when it
    // finds no ability. Without this reset a reused object would show its last wearer, prices or
    // text.
    assignedMedalNo = {};
    isEquipped = false;
    locked = false;
    upgradeMoney.clear();
    basicOptionString.clear();
    basicOptionNameString.clear();
    basicOptionPercentString.clear();
    basicOptionAbilityType = {};
}

void QZItem::OnDestroy() {
    // Remove has already done this, but an object destroyed in another way must give up its id
    // too.
    ReleaseID();
    ComponentEx::OnDestroy();
}

engine::Ref<QZItem> QZItem::Create(std::int64_t usn, std::int64_t uniqueID, std::int32_t itemID, bool isEquipped,
                                   std::int32_t grade, std::vector<std::int32_t> optionData, bool isNew) {
    return CreateOnPooledHost<QZItem>(usn, uniqueID, itemID, isEquipped, grade, std::move(optionData), isNew);
}

engine::Ref<QZItem> QZItem::Create(std::int64_t usn, std::int64_t uniqueID, std::int32_t itemID, std::int32_t quantity,
                                   bool isNew) {
    return CreateOnPooledHost<QZItem>(usn, uniqueID, itemID, quantity, isNew);
}

engine::Ref<QZItem> QZItem::Create(std::int64_t usn, const ItemInfo& itemInfo, bool isNew) {
    return CreateOnPooledHost<QZItem>(usn, itemInfo, isNew);
}

bool QZItem::Identify(const unique::id& uniqueID, std::int32_t itemID, std::int32_t qty, bool isNew) {
    const THItemList* row = GTableMng::Instance().Key2Item<THItemList>(itemID);
    // Leaves before the first write, so a failed call has neither claimed the id nor touched the
    // data.
    if (!row) return false;
    SetUniqueID(uniqueID);
    m_itemBase->Initialize(*row);
    m_data->itemID = itemID;
    SetAmount(qty);
    SetNew(isNew);
    return true;
}

bool QZItem::Initialize(std::int64_t usn, std::int64_t uniqueID, std::int32_t itemID, bool isEquipped,
                        std::int32_t grade, std::vector<std::int32_t> optionData, bool isNew) {
    const unique::id id(usn, uniqueID);
    if (!Identify(id, itemID, 1, isNew)) return false;
    // The parameter hides the field of the same name, hence the explicit this.
    this->isEquipped = isEquipped;
    m_data->grade = grade;
    m_data->optionData = std::move(optionData);
    upgradeMoney.clear();
    // curUpgradeMoney uses the grade as an index into this list, so the order of the rows has to
    // be the order of the grades.
    for (const auto* step : GTableMng::Instance().Value2Items<THCharEquip>("upgradeType", m_itemBase->upgradeType))
        upgradeMoney.push_back(step->upgradeGold);
    // Needs the table row from Identify and the option data set above.
    SetState();

    const bool isSoul = m_itemBase->itemType == ItemType::Soul;
    // Covers a medal that arrived before its item. In the opposite order QZMedal::Initialize finds
    // the item and writes the same link.
    const engine::Ref<QZMedal> wearer = isSoul ? QZMedal::SearchBySoulISN(id) : QZMedal::SearchByEquipISN(id);
    assignedMedalNo = wearer ? wearer->uniqueID() : unique::id::zero;
    return true;
}

bool QZItem::Initialize(std::int64_t usn, std::int64_t uniqueID, std::int32_t itemID, std::int32_t qty, bool isNew) {
    if (!Identify({usn, uniqueID}, itemID, qty, isNew)) return false;
    SetState();
    return true;
}

bool QZItem::Initialize(std::int64_t usn, const ItemInfo& itemInfo, bool isNew) {
    // Wearable items take grade and options from the record and count as one, whatever its qty
    // says. For the others the qty counts, and encLv and opt are ignored.
    if (!IsWearableType(itemInfo.itemType()))
        return Initialize(usn, itemInfo.isn, itemInfo.itemID, itemInfo.qty, isNew);
    return Initialize(usn, itemInfo.isn, itemInfo.itemID, itemInfo.Equiped(), itemInfo.encLv,
                      ListForms::ReadDottedNumbers(itemInfo.opt), isNew);
}

void QZItem::Remove(const engine::Ref<QZItem>& item) {
    if (!item) return;
    item->ReleaseID(); // the pool takes an object back only after its first frame
    SundriesFunc::DestroyImmediate(&item->Owner());
}

std::int32_t QZItem::curUpgradeMoney() const {
    const auto step = static_cast<std::size_t>(grade());
    // With the prices 100, 200 and 300, grade 2 costs 300 and grade 3 gives 0. A negative grade
    // turns into a huge index and gives 0 too.
    return step < upgradeMoney.size() ? upgradeMoney[step] : 0;
}

bool QZItem::SetEquip(const unique::id& medalNo) {
    // Replaces any former wearer. The medal's own slot isn't touched here.
    assignedMedalNo = medalNo;
    isEquipped = true;
    return true;
}

bool QZItem::SetUnequip() {
    if (!isEquipped) return false;
    assignedMedalNo = {};
    isEquipped = false;
    return true;
}

void QZItem::SetState() {
    const std::int32_t mainAbilityID = m_itemBase->skillAbilityID1();
    QZItemFormula::CreateItemStateUI(mainAbilityID, optionData(), basicStateBase, optionStateBase);
    // Assigned afresh before the options are added, so that repeated calls don't pile up.
    allStateBase = basicStateBase;
    allStateBase.Add(optionStateBase);

    const auto ability = AbilityTable::Instance().GetData(mainAbilityID);
    if (!ability) return;
    const std::optional<float> ratio = QZItemFormula::GetShownRatio(basicStateBase, ability->abilityValue);
    if (!ratio) return;
    basicOptionNameString = StringMng::Get(engine::EnumText(ability->abilityID));
    // A ratio of 0.12 is shown as "12%".
    basicOptionPercentString = engine::Format("{0:0}%", *ratio * 100.0f);
    basicOptionString = basicOptionNameString + " " + basicOptionPercentString;
    basicOptionAbilityType = ability->abilityValue;
}

} // namespace game
