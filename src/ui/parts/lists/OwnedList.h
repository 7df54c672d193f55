/// What the lists of the player's medals and items share. Each is put together in a template from a source on its
/// object or above it, which turns an inventory into records; the list; a sort group, which answers its
/// `onAskSortList`; and a selection, which hears of its clicks.
#pragma once

#include "records/items/ItemData.h"
#include "ui/components/lists/GridList.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace game {

/// -1 for none.
template <class T>
int FindIndexByUniqueID(const ItemListOf<T>& items, const unique::id& uniqueID) {
    return FindRecordIndex(items, [&](const std::shared_ptr<T>& item) { return item && item->UniqueID() == uniqueID; });
}

/// No types at all stand for every type.
inline bool IsAmongItemTypes(const std::vector<TableEnum::ItemType>& types, TableEnum::ItemType type) {
    return types.empty() || std::ranges::find(types, type) != types.end();
}

#define OWNED_LIST_MEMBERS LIST_EVENTS, FIELD(onAskSortList), FIELD(onDrag), FIELD(onEndDrag), METHOD(SortAndSet)

template <class T>
class OwnedList : public GridList<T> {
public:
    using typename GridList<T>::ItemList;
    using typename GridList<T>::SharedItemList;
    /// Its listeners sort the list in place.
    using OnAskSortEvent = engine::BoundEvent<ItemList&>;

    /// Takes the source's records, has them sorted, and shows them.
    virtual void SortAndSet() = 0;
    /// Sorts the shown records again, by the chosen order.
    void Sort() {
        SortBy([this](ItemList& items) { onAskSortList.Call(items); });
    }

    using FreeList::Select;
    /// Clicks the record. False when it isn't in the list.
    bool Select(const unique::id& uniqueID) {
        const int index = FindIndexByUniqueID(this->Items(), uniqueID);
        if (index >= 0) this->Click(index);
        return index >= 0;
    }

    OnAskSortEvent& OnAskSortList() { return onAskSortList; }

    // For the screens' wiring; the list never raises them.
    ListItemView::Event onDrag;
    ListItemView::Event onEndDrag;

protected:
    void SortAndShow(ItemList items) {
        onAskSortList.Call(items);
        Show(std::move(items));
    }
    void Show(ItemList items) { this->SetItems(std::move(items), ShowItems::Now, Tween::Yes); }
    void SortBy(const auto& sort) {
        if (const SharedItemList items = this->SharedItems()) sort(*items);
        this->RefreshAllViews();
    }

    OnAskSortEvent onAskSortList;
};

#define OWNED_LIST_PARTS_MEMBERS                                                                                       \
    FIELD(customBaseObject), FIELD(emptyView), FIELD(onAskSortList), FIELD(onRefreshViews), LIST_EVENTS,               \
        METHOD(SortAndSet), METHOD(Sort), METHOD(Click), METHOD(RefreshActiveViews), METHOD(RemoveAllViews),           \
        METHOD(MoveToFirstPosition), METHOD(MoveToSelectedPosition)

/// Holds such a list as a piece of a screen, and raises the list's events as its own. Without the piece nothing
/// happens.
template <class List, class T>
class OwnedListPrefabParts : public GridListPrefabPartsWithType<List, T> {
public:
    void SortAndSet() {
        if (const engine::Ref<List> list = this->PartsComponent()) list->SortAndSet();
    }
    void Sort() {
        if (const engine::Ref<List> list = this->PartsComponent()) list->Sort();
    }
    bool Select(const unique::id& uniqueID) {
        const engine::Ref<List> list = this->PartsComponent();
        return list && list->Select(uniqueID);
    }

    typename List::OnAskSortEvent onAskSortList;
    engine::BoundEvent<bool> onRefreshViews;
    typename List::ItemEvent onClickView;
    typename List::ItemEvent onSelectView;
    typename List::ViewEvent onSetView;
    typename List::ItemEvent onPressView;

protected:
    bool OnCreateParts() override {
        List& list = *this->PartsComponent();
        Relay(list.OnAskSortList(), onAskSortList);
        Relay(list.OnRefreshViews(), onRefreshViews);
        Relay(list.OnClickView(), onClickView);
        Relay(list.OnSelectView(), onSelectView);
        Relay(list.OnSetView(), onSetView);
        Relay(list.OnPressView(), onPressView);
        list.SetBaseObject(customBaseObject);
        if (emptyView) {
            list.ShowEmptyView(false); // a list that is created later would only hide the new one
            list.SetEmptyView(emptyView);
            list.ShowEmptyView(false);
        }
        return true;
    }

    /// The listener goes with the holder.
    template <class... Arguments>
    void Relay(engine::BoundEvent<Arguments...>& from, engine::BoundEvent<Arguments...>& to) {
        from.Add({engine::Ref<engine::Component>(this), [&to](Arguments... arguments) { to.Call(arguments...); }});
    }

    engine::AssetRef<engine::GameObject> customBaseObject; // in place of the list's own cell
    engine::Ref<engine::GameObject> emptyView;
};

/// The switch of the OnUpdateItems beside a list; off without one.
bool IsUpdateBlocked(const engine::Ref<FreeList>& list);
void BlockUpdate(const engine::Ref<FreeList>& list, bool blocks);

} // namespace game
