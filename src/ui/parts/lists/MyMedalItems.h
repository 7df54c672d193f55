/// The grid of the player's medals, fed by a MyMedalItemsFrom on its object or above it.
#pragma once

#include "ui/components/lists/ToggleList_Legacy.h"
#include "ui/components/newmark/NewMark.h"
#include "ui/parts/lists/OwnedSources.h"
#include "ui/parts/lists/Sort.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine

namespace game {

class LocalizeText;

class MyMedalItems : public OwnedList<MyMedalData> {
    ENGINE_CLASS(MyMedalItems, OwnedList<MyMedalData>)

public:
    using CustomSort = SortWithType<MedalData>::CustomSortDelegate;
    using OnAskSortCustomEvent = engine::BoundEvent<ItemList&, const CustomSort&>;

    /// Nothing happens while the source has nothing new.
    void SortAndSet() override;
    using OwnedList::Sort;
    void Sort(const CustomSort& customSort);

    // False without the part.

    bool SetEmptyMessage(std::string messageKey);
    bool SetMaskImage(const engine::Ref<engine::Sprite>& sprite);

    void OnUpdateMyMedals() { onUpdateMyMedals.Call(); }

    unique::id selectedUniqueID; ///< The medal that `onSetDefaultIndex` names; else it names the first.
    OnAskSortCustomEvent onAskSortCustomList;
    engine::BoundEvent<int> onSetDefaultIndex; ///< After sorting, before showing.
    engine::BoundEvent<> onUpdateMyMedals;

private:
    engine::Ref<LocalizeText> emptyMessageText;
    engine::Ref<engine::Image> maskImage;
};

using MyMedalItemsHolder = OwnedListPrefabParts<MyMedalItems, MyMedalData>;

class MyMedalItemsPrefabParts : public MyMedalItemsHolder {
    ENGINE_CLASS(MyMedalItemsPrefabParts, MyMedalItemsHolder)

public:
    void CustomeSort(const MyMedalItems::CustomSort& customSort);
    void SetEmptyMessage(std::string messageKey);
    unique::id selectedUniqueID();
    void SetSelectedUniqueID(const unique::id& uniqueID);
    bool blockInvokeOnUpdateMyMedals() { return IsUpdateBlocked(PartsComponent()); }
    void SetBlockInvokeOnUpdateMyMedals(bool blocks) { BlockUpdate(PartsComponent(), blocks); }

    MyMedalItems::OnAskSortCustomEvent onAskSortCustomList;
    engine::BoundEvent<int> onSetDefaultIndex;
    engine::BoundEvent<> onUpdateMyMedals;

protected:
    bool OnCreateParts() override;

private:
    engine::AssetRef<engine::Sprite> customMaskSprite;
};

/// Counts the new medals.
class MyMedalItemsNewMarkPrefabParts : public AbstractNewMarkAndCountPrefabPartsWithType<engine::Ref<QZMedal>> {
    ENGINE_CLASS(MyMedalItemsNewMarkPrefabParts, AbstractNewMarkAndCountPrefabPartsWithType<engine::Ref<QZMedal>>)

public:
    bool SetActive(std::int32_t newCount) override;

protected:
    std::vector<engine::Ref<QZMedal>> items() override;
    void SetUpdated() override;

private:
    bool hideWhenFull = false;
};

/// The medals as they are at its creation, in a simple list.
class MyMedalItems_Legacy : public ToggleList_Legacy<MyMedalData> {
    ENGINE_CLASS(MyMedalItems_Legacy, ToggleList_Legacy<MyMedalData>)

public:
    const ItemList& Items() const override { return m_items; }
    /// Fills the record from its medal again.
    void UpdateViewData(int index);
    void CreateOrShowViews();
    // The cell itself reads whether its medal is used.
    void SetUsed(const unique::id& uniqueID) { RefreshView(FindIndexByUniqueID(m_items, uniqueID)); }
    void SetUnused(const unique::id& uniqueID) { SetUsed(uniqueID); }

protected:
    void OnCreate() override;
    void OnViewsDidCreate() override;

private:
    bool selectFirst = false;

    ItemList m_items;
};

} // namespace game
