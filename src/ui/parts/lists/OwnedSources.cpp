/*
 * Turns the inventories of the player and of friends into the records that the lists show. The
 * RefreshItems methods ask BeginBuild, with the change count of their inventory, whether to build
 * at all; the GetItems methods here build anew at each call. Records of the player's medals and
 * items are kept by unique ID and refilled, so a medal keeps its record object from one build to
 * the next. A build from kept records ends with ClearAllBut, which needs the finished list.
 */
#include "ui/parts/lists/OwnedSources.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/widgets/Button.h"
#include "screens/deck/EditDeckMine.h"
#include "state/FriendsInfoTF.h"
#include "state/Holder.h"
#include "state/VisitFriendTF.h"
#include "state/inventory/DeckHelper.h"
#include "state/inventory/InvenTF.h"
#include "state/stages/StageTF.h"

namespace game {

using engine::Ref;

CLASS_TABLE(MyItemsFromFilter)
CLASS_TABLE(MyMedalItemsFrom, FIELD(checkLastUpdatedTime))
CLASS_TABLE(MyItemsFromMedal, FIELD(showAllSlot), FIELD(itemFilter), FIELD(showSameCharlistTableIDOnly))
CLASS_TABLE(MyItemsFromMedalForStage)
CLASS_TABLE_NAMED("MyQZItems.From", MyQZItemsFrom, FIELD(checkLastUpdatedTime))
CLASS_TABLE(MyItemsFromQZItem, FIELD(showAllSlot), FIELD(itemFilter), FIELD(setEquipButton), FIELD(unSetEquipButton),
            OVERLOAD(SetUniqueCharacterID, void, std::shared_ptr<MedalData>),
            OVERLOAD(SetUniqueCharacterID, void, std::shared_ptr<MyMedalData>))
CLASS_TABLE(MyItemsFrom)
CLASS_TABLE_NAMED("MyItems.From", MyMixedItemsFrom)
CLASS_TABLE(MyItemsFromMedalAndItem, FIELD(showAllSlot), FIELD(showSameCharlistTableIDOnly))
CLASS_TABLE(FriendMedalsFrom, FIELD(checkLastUpdatedTime))
CLASS_TABLE(MyItemsFromFriendMedal)
CLASS_TABLE(FriendMedalItemsFrom)
CLASS_TABLE(FriendInvenItemsFromMedal)

namespace {

/// A record whose table row is missing becomes an empty one; it must not go on showing what it was.
template <class Record, class Live>
const std::shared_ptr<Record>& FillKeptRecord(KeptRecords<Record>& kept, const Ref<Live>& live) {
    const std::shared_ptr<Record>& record = kept.Of(live->uniqueID());
    if (!record->Set(live)) record->Clear(); // the record has logged it
    return record;
}

// A capacity of 50 with 47 owned gives 3 empty slots; 52 owned gives 0 and not -2. The cast keeps
// the subtraction signed, which the max relies on.
int EmptySlotCount(bool showAllSlot, std::size_t ownedCount, std::int32_t capacity) {
    return showAllSlot ? std::max(0, capacity - static_cast<int>(ownedCount)) : 0;
}

// The editor is looked for from the source's object upwards; without one, or without its deck
// helper, no medal counts as used.
bool IsInEditedDeck(const engine::Component& source, const Ref<QZMedal>& medal) {
    const Ref<EditDeckMine> editor = SundriesFunc::FindInParents<EditDeckMine>(&source.Owner());
    return medal && editor && editor->DeckHelper() && editor->DeckHelper()->HasUniqueID(medal->uniqueID());
}

} // namespace

// Medals

bool MedalChoice::Lists(const QZMedal& medal) const {
    // A value of 0 or below lifts the restriction; with 12, a medal whose table ID is 30 is left
    // out.
    if (showSameCharlistTableIDOnly > 0 && showSameCharlistTableIDOnly != medal.charListTableID()) return false;
    return std::ranges::find(listIgnoreMedalUnique, medal.uniqueID()) == listIgnoreMedalUnique.end();
}

bool MyItemsFromMedal::RefreshItems() {
    const Ref<MedalInven> inventory = InvenTF::Medals();
    if (!inventory || !BeginBuild(inventory->changeCount(), itemFilter)) return false;
    // Empty slots go through the same filter as owned medals, so a filter that refuses empty
    // records also hides the free slots.
    const auto offer = [this](const std::shared_ptr<MyMedalData>& record) {
        if (!itemFilter || itemFilter->CheckItemIsValid(*record)) items.push_back(record);
    };
    for (const Ref<QZMedal>& medal : inventory->listMedal()) {
        if (!medal || !Lists(*medal)) continue;
        const std::shared_ptr<MyMedalData>& record = FillKeptRecord(m_itemDictionary, medal);
        // Set before the record is offered, so that the filter already sees the current ratio.
        record->remainHpRatio = medal->remainHpRatio;
        offer(record);
    }
    // Counts the whole inventory, not what passed the filter: with 47 of 50 slots taken and 10
    // medals listed, 3 empty cells are offered, not 40.
    for (int left = EmptySlotCount(showAllSlot, inventory->listMedal().size(), inventory->maxMedalCount()); left > 0;
         --left)
        offer(std::make_shared<MyMedalData>());
    // Has to follow the last push, since it goes by the finished list to tell which records stay
    // filled.
    m_itemDictionary.ClearAllBut(items);
    return true;
}

bool MyItemsFromMedal::IsUsed(const Ref<QZMedal>& medal) const {
    return IsInEditedDeck(*this, medal);
}

bool MyItemsFromMedalForStage::RefreshItems() {
    const bool isNew = MyItemsFromMedal::RefreshItems();
    const TableEnum::StageType stageType = StageTF::CurrentStageType();
    // Runs even when nothing was rebuilt, because the stage can change while the inventory does
    // not. The result still tells only whether the base class built.
    for (const std::shared_ptr<MyMedalData>& record : items)
        record->UsingStageType = stageType;
    return isNew;
}

// Items

bool MyItemsFromQZItem::RefreshItems() {
    using enum TableEnum::Inven;
    const Ref<ItemInven> inventory = InvenTF::Items();
    if (!inventory || !BeginBuild(inventory->changeCount(), itemFilter)) return false;
    for (const Ref<QZItem>& item : inventory->listItems()) {
        if (!item) continue;
        const std::shared_ptr<MyItemData>& record = FillKeptRecord(m_itemDictionary, item);
        // The character is set before the filter runs, so the filter can take it into account.
        record->characterUniqueID = m_uniqueCharacterID;
        const TableEnum::Inven kind = record->inven();
        if (kind == Parts || kind == LobbyDeco || (itemFilter && !itemFilter->CheckItemIsValid(*record))) continue;
        // Equip and Soul stay listed at a quantity of 0; other kinds need at least 1.
        if (kind == Equip || kind == Soul || item->qty() > 0) items.push_back(record);
    }
    // Kinds left out above still take up slots: 40 entries, 5 of them Parts, at a capacity of 50
    // give 10 empty cells. Unlike in the medal list, these are added without asking the filter.
    for (int left = EmptySlotCount(showAllSlot, inventory->listItems().size(), inventory->maxItemCount()); left > 0;
         --left)
        items.push_back(std::make_shared<MyItemData>());
    m_itemDictionary.ClearAllBut(items);
    return true;
}

// Medals and items in one list

const ItemListOf<BaseItemData>& MyItemsFromMedalAndItem::GetItems() {
    // The returned reference is to this same list, so the next call changes what an earlier caller
    // still holds.
    m_items.clear();
    const Ref<MedalInven> medals = InvenTF::Medals();
    // Without a medal inventory the items are left out as well.
    if (!medals) return m_items;
    AddMedals(*medals);
    AddItems();
    // Both dictionaries are compared with the mixed list, so this has to wait until medals and
    // items are both in it.
    m_medalItemDictionary.ClearAllBut(m_items);
    m_qzItemDictionary.ClearAllBut(m_items);
    return m_items;
}

void MyItemsFromMedalAndItem::AddMedals(const MedalInven& inventory) {
    for (const Ref<QZMedal>& medal : inventory.listMedal()) {
        if (!medal || !Lists(*medal)) continue;
        m_items.push_back(FillKeptRecord(m_medalItemDictionary, medal));
        m_items.back()->viewType = MedalViewType;
    }
    // The free medal slots are added before AddItems runs, so they stand between the medals and
    // the items.
    for (int left = EmptySlotCount(showAllSlot, inventory.listMedal().size(), inventory.maxMedalCount()); left > 0;
         --left)
        m_items.push_back(std::make_shared<MyMedalData>());
}

void MyItemsFromMedalAndItem::AddItems() {
    const Ref<ItemInven> inventory = InvenTF::Items();
    if (!inventory) return;
    for (const Ref<QZItem>& item : inventory->listItems()) {
        if (!item) continue;
        const std::shared_ptr<MyItemData>& record = FillKeptRecord(m_qzItemDictionary, item);
        record->viewType = ItemViewType;
        // Wearable types stay listed at a quantity of 0, while a used-up stack of another type
        // drops out.
        if (QZItem::IsWearableType(record->ItemType()) || item->qty() > 0) m_items.push_back(record);
    }
    for (int left = EmptySlotCount(showAllSlot, inventory->listItems().size(), inventory->maxItemCount()); left > 0;
         --left)
        m_items.push_back(std::make_shared<MyItemData>());
}

// Friends' medals

bool MyItemsFromFriendMedal::RefreshItems() {
    const Ref<FriendsInfoTF> friends = FindHolder<FriendsInfoTF>();
    if (!friends || !BeginBuild(friends->changeCount())) return false;
    // A medal is listed only if the user in its unique ID is still found among the player's
    // friends.
    for (const Ref<QZMedal>& medal : friends->listFriendMedal())
        if (const auto lender =
                medal ? friends->SearchFriendInfo(medal->uniqueID().usn, FriendType::MyFriend) : nullptr)
            items.push_back(CreateFriendMedalData(*medal, lender, false));
    // System friends are gone through by friend instead, and their medal is looked up from user
    // and medal number; a friend without a medal, or whose medal isn't found, is passed over.
    for (const FriendsInfoTF::Friend& lender : friends->GetTypedFriendsList(FriendType::SystemFriend))
        if (const auto medal = lender->medal ? QZMedal::Search({lender->userNo, lender->medal->medalNo}) : nullptr)
            items.push_back(CreateFriendMedalData(*medal, lender, true));
    m_itemDictionary.ClearAllBut(items);
    return true;
}

std::shared_ptr<FriendMedalData>
MyItemsFromFriendMedal::CreateFriendMedalData(const QZMedal& medal, std::shared_ptr<FriendInfo> info, bool isSystem) {
    // The medal only supplies the key; the contents come from the friend's info.
    const std::shared_ptr<FriendMedalData>& record = m_itemDictionary.Of(medal.uniqueID());
    record->Set(std::move(info), isSystem);
    return record;
}

int MyItemsFromFriendMedal::FindIndex(const unique::id& uniqueID) const {
    // Empty records are ruled out before their ID is read.
    return FindRecordIndex(items,
                           [&](const auto& item) { return BaseItemData::Has(item) && item->UniqueID() == uniqueID; });
}

bool MyItemsFromFriendMedal::IsUsed(const Ref<QZMedal>& medal) const {
    return IsInEditedDeck(*this, medal);
}

// Makes new records at each call, so a record from an earlier call has to be matched by ID, not by
// pointer. Without a visit the list is empty.
const ItemListOf<FriendInvenMedalData>& FriendInvenItemsFromMedal::GetItems() {
    items.clear();
    if (const Ref<VisitFriendTF> visit = FindHolder<VisitFriendTF>())
        for (const Ref<QZMedal>& medal : visit->listMedal())
            items.push_back(std::make_shared<FriendInvenMedalData>(medal));
    return items;
}

} // namespace game
