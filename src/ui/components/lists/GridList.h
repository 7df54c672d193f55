/// A list with a cell for each of its records:
///
///     class ToastItems : public GridList<ToastData> { ENGINE_CLASS(ToastItems, GridList<ToastData>) ...
///
///     m_toastItems->SetItems(toasts);
#pragma once

#include "ui/components/lists/ListItemView.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

// TODO: derive from AbstractList; pooled cells for the visible part only, selection, sorting and scrolling to a record.
/// What the lists of all records share.
class AbstractGridList : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(AbstractGridList, BindFiendsByViewTableEditor)

public:
    virtual void Click(int index) = 0;
    void RefreshActiveViews();
    void RemoveAllViews();

protected:
    AbstractGridList() = default;
    /// The cells stand below the scroll view's content, or the list itself. Its layout places them.
    void ShowViews(const std::vector<ComponentItemDataRef>& items);

private:
    void OnClickView(engine::Ref<ListItemView> view) { Click(view->Index()); }

    std::vector<engine::AssetRef<engine::GameObject>> baseObjects; // the cells' templates, by the record's view type

    std::vector<engine::Ref<ListItemView>> m_views;
    int m_fillCount = 0;
};

template <class T>
class GridList : public AbstractGridList {
public:
    using ItemList = std::vector<std::shared_ptr<T>>;
    using ClickEvent = engine::BoundEvent<int, std::shared_ptr<T>>;

    const ItemList& Items() const { return m_items; }
    void SetItems(ItemList items) {
        m_items = std::move(items);
        ShowViews({m_items.begin(), m_items.end()});
    }
    void Click(int index) override {
        if (index >= 0 && index < static_cast<int>(m_items.size()))
            onClickView.Call(index, std::shared_ptr<T>(m_items[static_cast<size_t>(index)]));
        RefreshActiveViews();
    }
    ClickEvent& OnClickView() { return onClickView; }

protected:
    ClickEvent onClickView;

private:
    ItemList m_items;
};

} // namespace game
