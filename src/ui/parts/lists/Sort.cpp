/*
 * Stores the order that the player picks and compares two records by it. A click on a button of
 * the panel saves its option, closes the panel and tells the listeners; a list sorted after that
 * reads the option back in BeginSort and asks the Compare overload for its kind of record. The
 * overloads put fixed rules around the option where a kind needs them, such as waiting times for
 * friends. A result of 0 hands the decision to the next step of SortWithType::Sort.
 */
#include "ui/parts/lists/Sort.h"

#include "core/prefs/UserPlayerPrefs.h"
#include "core/scene/SceneObjects.h"
#include "core/time/TimeManager.h"
#include "core/util/SafeGet.h"
#include "engine/base/TextCase.h"
#include "records/server/UserRecords.h"
#include "state/Holder.h"
#include "state/inventory/DeckTF.h"
#include "ui/components/tabs/TabViewOptions.h"
#include "ui/framework/widgets/SortManager.h"

namespace game {

using engine::GameObject;
using engine::Ref;

/// Lets a template bind a list of such records to `Sort`.
#define SORTS(Record) OVERLOAD(Sort, void, ItemListOf<Record>&)

ENUM_TABLE(Sort::SortOption, MEMBER(None), MEMBER(Level), MEMBER(Rank), MEMBER(Position), MEMBER(GetTime), MEMBER(Deck),
           MEMBER(ItemType), MEMBER(Grade), MEMBER(ShopGoodsSort), MEMBER(NotBuy), MEMBER(NotGet), MEMBER(RemainHp),
           MEMBER(ItemID))
CLASS_TABLE(Sort, FIELD(sortSubButtons), FIELD(backdrop), FIELD(sortType), FIELD(sortOptions), FIELD(m_onSelected),
            FORMER_NAME("onSelected"), METHOD(ShowSortSubButtons), METHOD(ToggleShowSortSubButtons),
            METHOD(OnClickSortSubBotton), METHOD(SelectSortSubButton))
CLASS_TABLE(SortMedals, SORTS(MyMedalData), SORTS(FriendMedalData), SORTS(FriendInvenMedalData))
CLASS_TABLE(SortItems, SORTS(MyItemData), SORTS(RewardItemData))
CLASS_TABLE(SortBaseItems, SORTS(BaseItemData))
CLASS_TABLE(SortFriendMedals, SORTS(FriendMedalData))
CLASS_TABLE(SortShopItems, SORTS(ShopGoodsInfo))
CLASS_TABLE(SortMedalsPrefabParts, FIELD(onSelected), FIELD(onCustomSortExecute), FIELD(sortIfActiveOnly),
            OVERLOAD(Sort, void), SORTS(MyMedalData), SORTS(FriendMedalData), SORTS(FriendInvenMedalData),
            OVERLOAD(Sort, void, ItemListOf<MyMedalData>&, const CustomSort&))
CLASS_TABLE(SortItemsPrefabParts, FIELD(onSelected), SORTS(MyItemData), SORTS(RewardItemData))
CLASS_TABLE(SortFriendMedalsPrefabParts, FIELD(onSelected), SORTS(FriendMedalData))
CLASS_TABLE(SortShopItemsPrefabParts, FIELD(onSelected), SORTS(ShopGoodsInfo))

namespace {

// Empty when the name is no option. Such a child of the panel does nothing when clicked and is
// never marked as chosen.
std::optional<Sort::SortOption> SortOptionOf(const GameObject& button) {
    return engine::EnumFromText<Sort::SortOption>(button.Name());
}

} // namespace

void Sort::OnCreate() {
    TakeCurrentDeck();
    ShowSortSubButtons(false);
}

void Sort::TakeCurrentDeck() {
    // Without a holder m_helper stays as it is. While it is null, the Deck option tells no medals
    // apart.
    if (const Ref<DeckTF> decks = FindHolder<DeckTF>()) m_helper = decks->GetCurrentDeckHelper();
}

void Sort::BeginSort() {
    if (!m_helper) TakeCurrentDeck(); // a group that was never shown sorts too
    // Option and time are read once for the whole sort. If the clock ran on between two
    // comparisons, the same pair could be ordered both ways, and a sort needs one consistent
    // answer.
    m_sortOption = GetLastSortOption();
    m_sortTime = TimeManager::Instance()->now();
}

// The choice

std::string Sort::GetKey() const {
    // Upper case makes sort types that differ only in case share one setting: "medal" and "Medal"
    // both give LAST_SORT_TYPE_MEDAL.
    return "LAST_SORT_TYPE_" + engine::ToUpper(sortType);
}

Sort::SortOption Sort::GetLastSortOption(SortOption defaultOption) const {
    // The stored number is cast unchecked. One that no option has ends in the default branch of
    // the comparisons below.
    return static_cast<SortOption>(UserPlayerPrefs::GetInt(GetKey(), static_cast<std::int32_t>(defaultOption)));
}

Sort::SortOption Sort::SetLastSortOption(SortOption option) {
    UserPlayerPrefs::SetInt(GetKey(), static_cast<std::int32_t>(option));
    return option;
}

Sort::SortOption Sort::GetSortOptionByIndex(int index) const {
    // With the options Rank and Level, index 1 gives Level, while 5 and -1 give Rank.
    return SundriesFunc::SafeGet(sortOptions, SundriesFunc::IsValid(sortOptions, index) ? index : 0);
}

void Sort::ShowSortSubButtons(bool show) {
    if (!sortSubButtons) return;
    SundriesFunc::SetActive(sortSubButtons, show);
    SundriesFunc::SetActive(backdrop, show);
    // Marks are set only on opening, from the stored setting, so they also follow a choice made in
    // another group of the same sort type.
    const auto marks = show ? sortSubButtons->GetComponent<TabViewWithOption_ShowObject>() : nullptr;
    if (!marks) return;
    const SortOption chosen = GetLastSortOption();
    // The index counts every child, also one that isn't named after an option, so it stays equal
    // to the child's position.
    for (int index = 0; const Ref<GameObject>& button : sortSubButtons->Children())
        marks->SetContent(button, index++, SortOptionOf(*button) == chosen);
}

void Sort::ToggleShowSortSubButtons() {
    if (sortSubButtons) ShowSortSubButtons(!sortSubButtons->IsActiveSelf());
}

void Sort::OnClickSortSubBotton(Ref<GameObject> button) {
    const std::optional<SortOption> option = button ? SortOptionOf(*button) : std::nullopt;
    if (!option) return;
    // Must be stored before the event is called: listeners that sort read the option from the
    // settings. Picking the same option again calls them too.
    SetLastSortOption(*option);
    ShowSortSubButtons(false);
    m_onSelected.Call();
}

// Takes the path of a click, so the option is stored and the listeners are called. An option
// without a button leaves the stored choice alone.
void Sort::SelectSortSubButton(SortOption option) {
    if (!sortSubButtons) return;
    for (const Ref<GameObject>& button : sortSubButtons->Children())
        if (SortOptionOf(*button) == option) return OnClickSortSubBotton(button);
}

// What the options mean

int Sort::GetSortDelegateByHasItem(const BaseItemData& item1, const BaseItemData& item2) {
    // A filled first record and an empty second give 0 - 1 = -1, so the filled one comes first.
    return static_cast<int>(item2.HasItem()) - static_cast<int>(item1.HasItem());
}

// None, and options that medals have no order for, such as Grade, compare by character ID. Once
// such an option has been tried, later ones matter only between medals that tie on it.
int Sort::GetMedalSortDelegate(SortOption option, const MedalData& item1, const MedalData& item2) const {
    switch (option) {
    case SortOption::Level:
        return SortManager::GetSortDelegateByLevel(item1, item2);
    case SortOption::Rank:
        return SortManager::GetSortDelegateByRank(item1, item2);
    case SortOption::Position:
        return SortManager::GetSortDelegateByPosition(item1, item2);
    case SortOption::GetTime:
        return SortManager::GetSortDelegateByGet(item1, item2);
    case SortOption::Deck:
        // Without a deck the medals tie here, and the group's other options decide.
        return m_helper ? SortManager::GetSortDelegateByDeck(*m_helper, item1, item2) : 0;
    case SortOption::RemainHp:
        return SortManager::GetSortDelegateByHp(item1, item2);
    default:
        return SortManager::GetSortDelegateByCharacterID(item1, item2);
    }
}

// ItemID has no case of its own: it shares the default with None and with options that only other
// records know.
int Sort::GetRewardItemSortDelegate(SortOption option, const RewardItemData& item1, const RewardItemData& item2) {
    switch (option) {
    case SortOption::Level:
        return SortManager::GetSortDelegateByItemLevel(item1, item2);
    case SortOption::GetTime:
        return SortManager::GetSortDelegateByGetTime(item1, item2);
    case SortOption::ItemType:
        return SortManager::GetSortDelegateByItemType(item1, item2);
    case SortOption::Grade:
        return SortManager::GetSortDelegateByItemGrade(item1, item2);
    default:
        return SortManager::GetSortDelegateByItemID(item1, item2);
    }
}

int Sort::GetShopItemSortDelegate(SortOption option, const ShopGoodsInfo& item1, const ShopGoodsInfo& item2) {
    switch (option) {
    case SortOption::Rank:
        return SortManager::GetSortDelegateByRank(item1, item2);
    case SortOption::ShopGoodsSort:
        return SortManager::GetSortDelegateByShopGoodsSort(item1, item2);
    case SortOption::NotBuy:
        return SortManager::GetSortDelegateByNotBuy(item1, item2);
    case SortOption::NotGet:
        return SortManager::GetSortDelegateByNotGet(item1, item2);
    default:
        // No order of its own here; Compare for shop goods adds the fallback.
        return 0;
    }
}

// The groups

int Sort::Compare(SortOption option, const MedalData& item1, const MedalData& item2) const {
    return GetMedalSortDelegate(option, item1, item2);
}

int Sort::Compare(SortOption option, const RewardItemData& item1, const RewardItemData& item2) const {
    return GetRewardItemSortDelegate(option, item1, item2);
}

int Sort::Compare(SortOption option, const BaseItemData& item1, const BaseItemData& item2) const {
    // Decides between records of different classes, so the option is used only within one class.
    if (const int order = SortManager::GetSortDelegateByClass(&item1, &item2)) return order;
    const auto* medal1 = dynamic_cast<const MedalData*>(&item1);
    const auto* medal2 = dynamic_cast<const MedalData*>(&item2);
    if (medal1 && medal2) return GetMedalSortDelegate(option, *medal1, *medal2);
    const auto* reward1 = dynamic_cast<const RewardItemData*>(&item1);
    const auto* reward2 = dynamic_cast<const RewardItemData*>(&item2);
    // A pair that is neither two medals nor two rewards ties.
    return reward1 && reward2 ? GetRewardItemSortDelegate(option, *reward1, *reward2) : 0;
}

int Sort::Compare(SortOption option, const FriendMedalData& item1, const FriendMedalData& item2) const {
    const auto readyTime = [this](const FriendMedalData& item) {
        // A time that has passed is raised to the time of the sort, so friends who are ready tie
        // and the option orders them. At sort time 1000, 400 and 900 both count as 1000, and 1200
        // comes after them. A record without a friend's medal counts as ready.
        return item.FriendMedal() ? std::max(item.FriendMedal()->ntTime, m_sortTime) : m_sortTime;
    };
    if (item1.IsSystem != item2.IsSystem) return item1.IsSystem ? -1 : 1;
    // Compared rather than subtracted, as the difference of two 64-bit times may not fit the int
    // that is returned.
    if (readyTime(item1) != readyTime(item2)) return readyTime(item1) < readyTime(item2) ? -1 : 1;
    return GetMedalSortDelegate(option, item1, item2);
}

int Sort::Compare(SortOption option, const ShopGoodsInfo& item1, const ShopGoodsInfo& item2) const {
    const int order = GetShopItemSortDelegate(option, item1, item2);
    // The shop's own order settles a tie at once, whatever the option, so the group's other
    // options count only for goods that tie in that order too.
    return order != 0 ? order : SortManager::GetSortDelegateByShopGoodsSort(item1, item2);
}

void SortMedalsPrefabParts::Sort(ItemListOf<MyMedalData>& list, const CustomSort& customSort) {
    // Installed even when CheckAndSort then leaves the list as it is because the holder is
    // inactive; later sorts of the group use it.
    SetCustomSort(customSort);
    CheckAndSort(list);
}

} // namespace game
