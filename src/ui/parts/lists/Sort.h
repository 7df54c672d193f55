/// A button that opens a panel of orders, and the sorting of lists by the one that the player chose last.
///
/// Records are compared until a step tells them apart: empty ones last; the screen's own comparison; the chosen option;
/// the group's other options; the id.
#pragma once

#include "engine/base/StableSort.h"
#include "records/medals/MedalData.h"
#include "records/server/ShopRecords.h"
#include "ui/components/lists/ItemLists.h"
#include "ui/framework/widgets/PrefabParts.h"
#include "ui/parts/Binding.h"

#include <unordered_set>

namespace game {

class DeckHelper;

class Sort : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(Sort, BindFiendsByViewTableEditor)

public:
    /// Stored by their numbers.
    enum class SortOption : std::int32_t {
        None = 0,
        Level = 1,
        Rank = 2,
        Position = 3,
        GetTime = 4,
        Deck = 5,
        ItemType = 6,
        Grade = 7,
        ShopGoodsSort = 8,
        NotBuy = 9,
        NotGet = 10,
        RemainHp = 11,
        ItemID = 99,
    };

    /// The key of the user's stored setting, which all groups of one sort type share.
    std::string GetKey() const;
    /// What the player chose last, or else the group's first option.
    SortOption GetLastSortOption() const { return GetLastSortOption(GetSortOptionByIndex(0)); }
    SortOption GetLastSortOption(SortOption defaultOption) const;
    SortOption SetLastSortOption(SortOption option);
    /// The first for an index that the group hasn't; None when it has no options.
    SortOption GetSortOptionByIndex(int index) const;

    void ShowSortSubButtons(bool show);
    void ToggleShowSortSubButtons();
    /// Chooses the option that the button is named after.
    void OnClickSortSubBotton(engine::Ref<engine::GameObject> button);
    /// As if its button were clicked; nothing without one.
    void SelectSortSubButton(SortOption option);
    engine::BoundEvent<>& onSelected() { return m_onSelected; }

    // The comparisons answer below 0 when the first comes first.

    static int GetSortDelegateByHasItem(const BaseItemData& item1, const BaseItemData& item2);
    int GetMedalSortDelegate(SortOption option, const MedalData& item1, const MedalData& item2) const;
    static int GetRewardItemSortDelegate(SortOption option, const RewardItemData& item1, const RewardItemData& item2);
    static int GetShopItemSortDelegate(SortOption option, const ShopGoodsInfo& item1, const ShopGoodsInfo& item2);

protected:
    void OnCreate() override;
    /// Reads what must stand still during a sort.
    void BeginSort();

    // The comparisons of the groups.

    int Compare(SortOption option, const MedalData& item1, const MedalData& item2) const;
    int Compare(SortOption option, const RewardItemData& item1, const RewardItemData& item2) const;
    /// Medals first, then items by their kind.
    int Compare(SortOption option, const BaseItemData& item1, const BaseItemData& item2) const;
    /// The system's friends first, then those who can be called soonest.
    int Compare(SortOption option, const FriendMedalData& item1, const FriendMedalData& item2) const;
    int Compare(SortOption option, const ShopGoodsInfo& item1, const ShopGoodsInfo& item2) const;

    engine::Ref<engine::GameObject> sortSubButtons; // each child is named after its option
    engine::Ref<engine::GameObject> backdrop;       // shown with them
    std::string sortType;
    std::vector<SortOption> sortOptions;

    SortOption m_sortOption = SortOption::None;
    std::int64_t m_sortTime = 0; // the server's

private:
    void TakeCurrentDeck();

    engine::BoundEvent<> m_onSelected;
    std::shared_ptr<DeckHelper> m_helper;
};
ENGINE_ENUM(Sort::SortOption)

/// Only the first record of each kind keeps its place. The others follow at the end, in their order.
template <class T>
void MoveRepeatsToEnd(ItemListOf<T>& records) {
    std::unordered_set<std::int32_t> seen;
    ItemListOf<T> firsts;
    ItemListOf<T> repeats;
    for (std::shared_ptr<T>& record : records)
        (record && seen.insert(record->ItemID()).second ? firsts : repeats).push_back(std::move(record));
    std::ranges::move(repeats, std::back_inserter(firsts));
    records = std::move(firsts);
}

template <class T>
class SortWithType : public Sort {
public:
    using CustomSortDelegate = std::function<int(const T&, const T&)>;
    using BeforeSettingDelegate = std::function<void(T&)>;

    // Each holds until it is replaced; an empty function removes it.

    void SetCustomSort(CustomSortDelegate function) { m_customSort = std::move(function); }
    /// Is called for every record before a sort.
    void SetBeforSetting(BeforeSettingDelegate function) { m_beforeSetting = std::move(function); }

    /// Sorts the list itself; null entries come last.
    template <std::derived_from<T> Record>
    void Sort(ItemListOf<Record>& list) {
        BeginSort();
        for (const std::shared_ptr<Record>& item : list)
            if (item && m_beforeSetting) m_beforeSetting(*item);
        engine::StableSort(list, [this](const std::shared_ptr<Record>& item1, const std::shared_ptr<Record>& item2) {
            return item1 && (!item2 || Sort(*item1, *item2) < 0);
        });
    }

    /// Compares by the option of the last sort of a list.
    int Sort(const T& item1, const T& item2) const {
        if constexpr (std::derived_from<T, BaseItemData>)
            if (const int order = GetSortDelegateByHasItem(item1, item2)) return order;
        if (const int order = m_customSort ? m_customSort(item1, item2) : 0) return order;
        if (const int order = Compare(m_sortOption, item1, item2)) return order;
        for (const SortOption option : sortOptions)
            if (const int order = option == m_sortOption ? 0 : Compare(option, item1, item2)) return order;
        return Compare(SortOption::None, item1, item2);
    }

private:
    CustomSortDelegate m_customSort;
    BeforeSettingDelegate m_beforeSetting;
};

NAMED_CLASS(SortMedals, SortWithType<MedalData>)
NAMED_CLASS(SortItems, SortWithType<RewardItemData>)
NAMED_CLASS(SortBaseItems, SortWithType<BaseItemData>)
NAMED_CLASS(SortFriendMedals, SortWithType<FriendMedalData>)
NAMED_CLASS(SortShopItems, SortWithType<ShopGoodsInfo>)

// Holders of a group. Without the group nothing happens.

template <class Group>
class SortGroupPrefabParts : public SortButtonsPrefabParts<Group> {
public:
    template <class Record>
    void Sort(ItemListOf<Record>& list) {
        if (const engine::Ref<Group> group = this->PartsComponent()) group->Sort(list);
    }
    void SetCustomSort(typename Group::CustomSortDelegate function) { CheckAndSetCustomSort(std::move(function)); }
    void SetBeforeSetting(typename Group::BeforeSettingDelegate function) {
        CheckAndSetBeforeSetting(std::move(function));
    }

    // These tell whether the group is there.

    bool CheckAndSetCustomSort(typename Group::CustomSortDelegate function) {
        const engine::Ref<Group> group = this->PartsComponent();
        if (group) group->SetCustomSort(std::move(function));
        return static_cast<bool>(group);
    }
    bool CheckAndSetBeforeSetting(typename Group::BeforeSettingDelegate function) {
        const engine::Ref<Group> group = this->PartsComponent();
        if (group) group->SetBeforSetting(std::move(function));
        return static_cast<bool>(group);
    }
};

class SortMedalsPrefabParts : public SortGroupPrefabParts<SortMedals> {
    ENGINE_CLASS(SortMedalsPrefabParts, SortGroupPrefabParts<SortMedals>)

public:
    using CustomSort = SortMedals::CustomSortDelegate;
    using OnCustomSortExecute = engine::BoundEvent<const CustomSort&>;

    /// Makes the listeners sort, as a choice of the player does.
    void Sort() { OnSelected(); }
    template <class Record>
    void Sort(ItemListOf<Record>& list) {
        CheckAndSort(list);
    }
    /// The comparison stays installed.
    void Sort(ItemListOf<MyMedalData>& list, const CustomSort& customSort);
    template <class Record>
    bool CheckAndSort(ItemListOf<Record>& list) {
        const engine::Ref<SortMedals> group = PartsComponent();
        if (!group || (sortIfActiveOnly && !Owner().IsActive())) return false;
        group->Sort(list);
        return true;
    }
    /// Passes a screen's comparison to the list that listens.
    void InvokeCustomSort(const CustomSort& function) { onCustomSortExecute.Call(function); }

    OnCustomSortExecute onCustomSortExecute;

private:
    bool sortIfActiveOnly = false;
};

class SortItemsPrefabParts : public SortGroupPrefabParts<SortItems> {
    ENGINE_CLASS(SortItemsPrefabParts, SortGroupPrefabParts<SortItems>)
};

class SortFriendMedalsPrefabParts : public SortGroupPrefabParts<SortFriendMedals> {
    ENGINE_CLASS(SortFriendMedalsPrefabParts, SortGroupPrefabParts<SortFriendMedals>)
};

class SortShopItemsPrefabParts : public SortGroupPrefabParts<SortShopItems> {
    ENGINE_CLASS(SortShopItemsPrefabParts, SortGroupPrefabParts<SortShopItems>)
};

} // namespace game
