/// The orders of medals, items, goods and friends: below 0 when the first comes before the second, 0 when they are
/// equal in that, above 0 when it comes after. Not every one is a strict order, so lists are sorted by
/// engine::StableSort.
#pragma once

#include <cstdint>

namespace game {

class BaseItemData;
class CharacterData;
class DeckHelper;
class MedalData;
class RewardItemData;
struct FriendInfo;
struct ShopGoodsInfo;

namespace SortManager {

// Medals and characters

int GetSortDelegateByLevel(const MedalData& first, const MedalData& second);
/// Equal unless both are the player's own.
int GetSortDelegateByHp(const MedalData& first, const MedalData& second);
int GetSortDelegateByRank(const MedalData& first, const MedalData& second);
int GetSortDelegateByPosition(const CharacterData& first, const CharacterData& second);
/// The latest first.
int GetSortDelegateByGet(const MedalData& first, const MedalData& second);
/// The medals in the deck first, in its order.
int GetSortDelegateByDeck(const DeckHelper& deck, const MedalData& first, const MedalData& second);
int GetSortDelegateByCharacterID(const CharacterData& first, const CharacterData& second);

// Items

/// Medals, equipment, souls, other items, decorations, parts, trophies.
int GetSortDelegateByClass(const BaseItemData* first, const BaseItemData* second);
std::int32_t GetClassOrder(const BaseItemData* data);
int GetSortDelegateByItemType(const RewardItemData& first, const RewardItemData& second);
/// By the grade of the item itself; then by id.
int GetSortDelegateByItemLevel(const RewardItemData& first, const RewardItemData& second);
int GetSortDelegateByItemID(const RewardItemData& first, const RewardItemData& second);
/// By the grade in the table.
int GetSortDelegateByItemGrade(const RewardItemData& first, const RewardItemData& second);
/// The latest first.
int GetSortDelegateByGetTime(const RewardItemData& first, const RewardItemData& second);

// Friends and goods

/// Friends who are online first, then the last login.
int GetSortDelegateByFriendInfo(const FriendInfo& first, const FriendInfo& second);
/// Sorts goods that are medals; any others are equal.
int GetSortDelegateByRank(const ShopGoodsInfo& first, const ShopGoodsInfo& second);
int GetSortDelegateByShopGoodsSort(const ShopGoodsInfo& first, const ShopGoodsInfo& second);
int GetSortDelegateByNotGet(const ShopGoodsInfo& first, const ShopGoodsInfo& second);
int GetSortDelegateByNotBuy(const ShopGoodsInfo& first, const ShopGoodsInfo& second);

} // namespace SortManager

} // namespace game
