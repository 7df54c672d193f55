/*
 * Compares two records by one rule and returns -1 when the first belongs ahead, 1 when the second
 * does, and 0 when the rule sees no difference. The comparers rest on Ascending and Descending,
 * and Get fills in a zero value where a record is missing. Some settle a tie by a second value.
 * Others ask the chat, the shop or the medal inventory, and make no difference by it when that is
 * absent.
 */
#include "ui/framework/widgets/SortManager.h"

#include "net/chat/ChatTF.h"
#include "records/medals/MedalData.h"
#include "records/server/ShopRecords.h"
#include "records/server/UserRecords.h"
#include "state/Holder.h"
#include "state/inventory/DeckHelper.h"
#include "state/inventory/InvenTF.h"
#include "state/shop/ShopTF.h"
#include "tables/GTableMng.h"

#include <limits>

namespace game {

namespace {

// Needs nothing but operator<, and can't overflow as a subtraction could: 3 and 5 give -1, 5 and 3
// give 1.
template <class Value>
int Ascending(const Value& first, const Value& second) {
    return first < second ? -1 : second < first ? 1 : 0;
}

// Swapping the arguments turns the order round: 5 and 3 give -1, so the greater value goes ahead.
template <class Value>
int Descending(const Value& first, const Value& second) {
    return Ascending(second, first);
}

/// By a member of a record that may be missing, which then counts as all 0.
template <class Pointer, class Record, class Value>
Value Get(const Pointer& record, Value Record::* member) {
    // Smart pointers such as std::shared_ptr have no ->* operator, so the record is dereferenced
    // first; this serves raw pointers too.
    return record ? (*record).*member : Value{};
}

} // namespace

// Medals and characters

int SortManager::GetSortDelegateByLevel(const MedalData& first, const MedalData& second) {
    // A missing medal counts as level 0 and so goes behind one of level 1.
    return Descending(Get(first.Medal(), &QZMedal::Data::level), Get(second.Medal(), &QZMedal::Data::level));
}

int SortManager::GetSortDelegateByHp(const MedalData& first, const MedalData& second) {
    // The ratio is a member of MyMedalData only. If either side is of another kind, the pair
    // counts as equal.
    const auto* left = dynamic_cast<const MyMedalData*>(&first);
    const auto* right = dynamic_cast<const MyMedalData*>(&second);
    return left && right ? Descending(left->remainHpRatio, right->remainHpRatio) : 0;
}

int SortManager::GetSortDelegateByRank(const MedalData& first, const MedalData& second) {
    const int byRank =
        Descending(Get(first.Medal(), &QZMedal::Data::curRank), Get(second.Medal(), &QZMedal::Data::curRank));
    // The base rank decides only between equal current ranks: with 5 and 5, then 3 and 4, the
    // result is 1 and the second goes ahead.
    if (byRank != 0) return byRank;
    return Descending(Get(first.Medal(), &QZMedal::Data::baseRank), Get(second.Medal(), &QZMedal::Data::baseRank));
}

int SortManager::GetSortDelegateByPosition(const CharacterData& first, const CharacterData& second) {
    return Ascending(Get(first.CharListItem(), &THCharList::type), Get(second.CharListItem(), &THCharList::type));
}

int SortManager::GetSortDelegateByGet(const MedalData& first, const MedalData& second) {
    return Descending(first.UniqueID().osn, second.UniqueID().osn);
}

int SortManager::GetSortDelegateByDeck(const DeckHelper& deck, const MedalData& first, const MedalData& second) {
    // Stands in for the index of a medal that isn't in the deck. One at index 2 goes ahead of it,
    // and two medals outside are equal.
    constexpr int Outside = std::numeric_limits<int>::max();
    return Ascending(deck.IndexOf(first.UniqueID()).value_or(Outside),
                     deck.IndexOf(second.UniqueID()).value_or(Outside));
}

int SortManager::GetSortDelegateByCharacterID(const CharacterData& first, const CharacterData& second) {
    return Ascending(first.ItemID(), second.ItemID());
}

// Items

int SortManager::GetSortDelegateByClass(const BaseItemData* first, const BaseItemData* second) {
    return Ascending(GetClassOrder(first), GetClassOrder(second));
}

std::int32_t SortManager::GetClassOrder(const BaseItemData* data) {
    using enum TableEnum::Inven;
    // The position in this array is the sort order, so moving an entry changes how items are
    // sorted. Equip becomes 1 and Trophy 6, since medals take 0.
    constexpr TableEnum::Inven order[] = {Equip, Soul, Etc, LobbyDeco, Parts, Trophy};
    constexpr std::int32_t last = std::numeric_limits<std::int32_t>::max();
    // A null pointer passes through both casts as null and ends up with the last place.
    if (dynamic_cast<const MedalData*>(data)) return 0;
    const auto* item = dynamic_cast<const RewardItemData*>(data);
    // What isn't a RewardItemData skips the search and is treated like a kind that the array
    // doesn't list.
    const auto found = item ? std::ranges::find(order, item->inven()) : std::end(order);
    return found == std::end(order) ? last : static_cast<std::int32_t>(found - order) + 1;
}

int SortManager::GetSortDelegateByItemType(const RewardItemData& first, const RewardItemData& second) {
    return Ascending(Get(first.ItemListData(), &THItemList::itemType),
                     Get(second.ItemListData(), &THItemList::itemType));
}

int SortManager::GetSortDelegateByItemLevel(const RewardItemData& first, const RewardItemData& second) {
    const int byGrade =
        Descending(Get(first.Reward(), &QZItem::Data::grade), Get(second.Reward(), &QZItem::Data::grade));
    // Equal grades fall back to the item ID, lowest first: IDs 120 and 100 give 1.
    return byGrade != 0 ? byGrade : GetSortDelegateByItemID(first, second);
}

int SortManager::GetSortDelegateByItemID(const RewardItemData& first, const RewardItemData& second) {
    return Ascending(first.ItemID(), second.ItemID());
}

int SortManager::GetSortDelegateByItemGrade(const RewardItemData& first, const RewardItemData& second) {
    // This grade comes from ItemListData, whereas GetSortDelegateByItemLevel reads the one in
    // Reward.
    return Descending(Get(first.ItemListData(), &THItemList::grade), Get(second.ItemListData(), &THItemList::grade));
}

int SortManager::GetSortDelegateByGetTime(const RewardItemData& first, const RewardItemData& second) {
    // The greater osn goes ahead, as GetSortDelegateByGet does for medals.
    return Descending(first.UniqueID().osn, second.UniqueID().osn);
}

// Friends and goods

int SortManager::GetSortDelegateByFriendInfo(const FriendInfo& first, const FriendInfo& second) {
    const engine::Ref<ChatTF> chat = FindHolder<ChatTF>();
    // Since false is less than true, descending order puts friends who are online ahead. Without
    // the chat this step ties, and the later login decides.
    const int byOnline = chat ? Descending(chat->IsOnlineState(first.userNo), chat->IsOnlineState(second.userNo)) : 0;
    return byOnline != 0 ? byOnline : Descending(first.lastLoginTime, second.lastLoginTime);
}

int SortManager::GetSortDelegateByRank(const ShopGoodsInfo& first, const ShopGoodsInfo& second) {
    // The goods' value serves as a key into the character table. If either lookup finds nothing,
    // the pair counts as equal.
    const THCharList* left = GTableMng::Instance().Key2Item<THCharList>(first.goodsValue);
    const THCharList* right = GTableMng::Instance().Key2Item<THCharList>(second.goodsValue);
    return left && right ? Descending(left->rank, right->rank) : 0;
}

int SortManager::GetSortDelegateByShopGoodsSort(const ShopGoodsInfo& first, const ShopGoodsInfo& second) {
    return Ascending(first.sort, second.sort);
}

int SortManager::GetSortDelegateByNotGet(const ShopGoodsInfo& first, const ShopGoodsInfo& second) {
    const engine::Ref<MedalInven> medals = InvenTF::Medals();
    // Ascending order puts false ahead of true, so medals that aren't owned yet come first.
    return medals ? Ascending(medals->Exists(first.goodsValue), medals->Exists(second.goodsValue)) : 0;
}

int SortManager::GetSortDelegateByNotBuy(const ShopGoodsInfo& first, const ShopGoodsInfo& second) {
    const engine::Ref<ShopTF> shop = FindHolder<ShopTF>();
    // Goods without a purchase come first. The history is asked by goodsId, not by the goodsValue
    // that the medal check uses.
    return shop ? Ascending(shop->ExistPurchaseHistory(first.goodsId), shop->ExistPurchaseHistory(second.goodsId)) : 0;
}

} // namespace game
