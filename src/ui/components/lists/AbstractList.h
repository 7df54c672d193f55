/// The simple list: a cell for every record, all made at once and placed by the layout of their parent. The view around
/// it shows and hides it with itself.
///
///     class GachaList : public AbstractListWithType<GachaListItemData> {
///         ENGINE_CLASS(GachaList, AbstractListWithType<GachaListItemData>)
///     public:
///         const ItemList& Items() const override { return m_items; }
///
/// Long lists are FreeLists, which make cells for what is in sight only.
#pragma once

#include "core/util/SafeGet.h"
#include "ui/components/lists/ItemLists.h"
#include "ui/components/lists/ListItemView.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

class AbstractList : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(AbstractList, BindFiendsByViewTableEditor)

public:
    using Cell = engine::Ref<ListItemView>;

    virtual int ItemCount() const = 0;
    /// Whether the list comes and goes with the view around it.
    bool PlayAutomatically() const { return playAutomatically; }

    /// Makes all cells anew, and ends when they have appeared. What is still being shown or hidden then ends early,
    /// without its callback.
    engine::Routine CreateAndShowViews(Tween tween, Action callback = {});
    virtual engine::Routine ShowViewsWithTween();
    virtual void ShowViewsWithoutTween();
    virtual engine::Routine HideViews(Action callback = {});
    virtual void HideViewsWithoutTween();
    virtual void RemoveViews();
    /// The cell ends, but keeps its place among `Views`.
    virtual void RemoveView(int index);

    /// In the order in which they were ready, which need not be that of their records.
    const std::vector<Cell>& Views() const { return m_views; }
    /// Absent outside the list.
    Cell GetView(int index) const { return SundriesFunc::SafeGet(m_views, index); }
    void RefreshViews();
    virtual void RefreshView(int index);

    /// -1 for none.
    int SelectedIndex() const { return m_selectedIndex; }
    Cell SelectedView() const { return GetView(m_selectedIndex); }
    virtual void SetSelected(int index);
    virtual void SetDeselected();
    /// As if the cell were clicked.
    void SelectView(int index) { SelectView(GetView(index)); }
    void SelectView(const Cell& view);

protected:
    /// Null outside the list.
    virtual ComponentItemDataRef ItemAt(int index) const = 0;
    virtual void OnSelectedView(Cell view) = 0;
    /// The cell's place among `Views`, which is selected if the template wants that.
    int TakeSelection(const Cell& view);

    virtual engine::Routine CreateViews();
    /// Calls back also when there is no cell to be had.
    engine::Routine CreateView(int index, ComponentItemDataRef item, Action callback = {});
    /// Takes a new cell into the list. False for an absent one.
    bool SetViewDefault(const Cell& view, int index, const ComponentItemDataRef& item, const Action& callback = {});
    virtual void SetViewBase(int index, const Cell& view, const ComponentItemDataRef& item);

    virtual void OnViewsWillCreate() {}
    virtual void OnViewsDidCreate() {}
    virtual void OnViewsWillShow() {}
    virtual void OnViewsDidShow() {}
    virtual void OnViewsWillHide() {}
    virtual void OnViewsDidHide() { RemoveViews(); }
    virtual void OnViewsRefreshed() {}

    engine::Ref<engine::GameObject> parent;          // of the cells; the list's own object unless set
    engine::AssetRef<engine::GameObject> baseObject; // its name is that of the pool too
    bool playAutomatically = true;
    bool waitAnimation = true; // hiding waits for the cells' motion
    bool showSelected = false;
    bool removeViewsWhenHide = false;
    bool useViewPool = false;

private:
    engine::RoutineHandle Play(engine::Routine motion);

    std::vector<Cell> m_views;
    int m_selectedIndex = -1;
    std::uint32_t m_turn = 0; // counts what ends a showing or hiding that is under way
};

/// A subclass lets templates hear of selections by `FIELD(onSelected)`.
template <class T>
class AbstractListWithType : public AbstractList {
public:
    using Item = std::shared_ptr<T>;
    using ItemList = ItemListOf<T>;
    using AbstractViewEvent = engine::BoundEvent<Item>;

    virtual const ItemList& Items() const = 0;
    int ItemCount() const override { return static_cast<int>(Items().size()); }
    /// Null outside the list.
    Item GetItem(int index) const { return SundriesFunc::SafeGet(Items(), index); }
    Item SelectedItem() const { return GetItem(SelectedIndex()); }
    AbstractViewEvent& OnSelected() { return onSelected; }

    using AbstractList::RefreshView;
    void RefreshView(const Item& data) {
        if (const int index = IndexOfRecord(Items(), data); index >= 0) RefreshView(index);
    }

protected:
    virtual void OnSelectedData(int index, const Item& data) {}

    ComponentItemDataRef ItemAt(int index) const final { return GetItem(index); }
    void OnSelectedView(Cell view) override {
        const int index = TakeSelection(view);
        const Item data = std::dynamic_pointer_cast<T>(view->Data());
        onSelected.Call(data);
        OnSelectedData(index, data);
    }

    AbstractViewEvent onSelected;
};

} // namespace game
