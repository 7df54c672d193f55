/// The recycling list: it has cells only for the records in sight, each at the place that its record names.
///
///     class AreaItems : public FreeListWithType<AreaData> { ENGINE_CLASS(AreaItems, FreeListWithType<AreaData>) };
///     CLASS_TABLE(AreaItems, LIST_EVENTS)
///
///     m_areas->SetItems(areas);
///
/// Cells come from the view pool, so each template must be in the view table under its pool name (ViewPoolName). A cell
/// that leaves the sight is parked for the next record by switching its own Canvas off: a template needs one.
#pragma once

#include "core/util/SafeGet.h"
#include "ui/components/lists/ItemLists.h"
#include "ui/components/lists/ListItemView.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

#include <map>

namespace engine {
class ScrollView;
} // namespace engine

namespace game {

/// Whether a refresh comes with new records; triggers hear only of those.
enum class WithItems { No, Yes };
/// When new records are shown.
enum class ShowItems { Later, Now };

/// The work of all free lists, whatever their records are.
class FreeList : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(FreeList, BindFiendsByViewTableEditor)

public:
    using Cell = engine::Ref<ListItemView>;
    using Templates = std::vector<engine::AssetRef<engine::GameObject>>;

    virtual int ItemCount() const = 0;
    /// Whether it was given a list, if only an empty one.
    virtual bool HasItems() const = 0;

    // As if the player had done it. An index outside the list is reported without a record; an empty list reports
    // nothing. Afterwards the live cells are set again, so that they show what the listeners changed.

    virtual void Click(int index);
    virtual void Select(int index);
    void Press(int index);

    /// Gives all cells back and shows the records anew.
    virtual void RefreshAllViews() { RefreshAllViews(WithItems::No, Tween::No); }
    virtual void RefreshAllViews(WithItems withItems, Tween tween);
    /// Parks the cells that are out of sight, gives one to each record in sight, and places them all.
    virtual void ShowAndHideViews(Tween tween);
    /// Gives every live cell its record again.
    void RefreshActiveViews();
    virtual void RemoveAllViews();
    /// Skips what is left of the cells' appearing.
    void SetAllPlayed();
    /// Scrolls to the top, or the right end.
    virtual void ResetPosition();

    /// The live cell of a record; absent for none.
    Cell GetView(int viewType, int index) const;
    /// Absent when the record has a cell already, or none is to be had.
    Cell AddView(int viewType, int index, Tween tween);
    /// Parks the record's cell. False without one.
    bool RemoveView(int viewType, int index);
    virtual void SetView(int index, const Cell& view);
    virtual bool IsViewInScrollView(int index) const { return true; }
    /// Places the cells anew after their size has changed.
    virtual void RefreshViewPositions() {}

    /// The templates of cells, by the records' view type.
    const Templates& BaseObjects() const { return baseObjects; }
    /// 1 without templates.
    int BaseObjectCount() const { return std::max(1, static_cast<int>(baseObjects.size())); }
    engine::Ref<engine::GameObject> defaultBaseObject() const { return GetBaseObject(0); }
    engine::Ref<engine::GameObject> GetBaseObject(int viewType) const;
    engine::Ref<engine::CanvasRect> GetRectOfBaseObject(int viewType) const;
    /// One template for every view type. False for an absent one.
    bool SetBaseObject(const engine::Ref<engine::GameObject>& baseObject);
    /// Reads the templates' rectangles and pool names again.
    void RefreshBaseObjects();

    engine::Ref<engine::ScrollView> scrollArea() const;
    void SetScrollArea(const engine::Ref<engine::ScrollView>& area);
    /// The height of the content, as a vertical grid has laid it out.
    int totalHeight() const { return m_totalHeight; }
    void SetTotalHeight(int height) { m_totalHeight = height; }

    void SetEmptyView(const engine::Ref<engine::GameObject>& view) { emptyView = view; }
    engine::Ref<engine::Canvas> emptyCanvas() const;
    /// False without an empty view.
    bool ShowEmptyView(bool show);

    /// Tells whether the refresh came with new records.
    engine::BoundEvent<bool>& OnRefreshViews() { return onRefreshViews; }
    /// True when a cell got its record, false when it was parked.
    engine::BoundEvent<bool, Cell>& onRefreshItem() { return m_onRefreshItem; }

protected:
    enum class Touch { Click, Select, Press };

    /// Null outside the list.
    virtual ComponentItemData* ItemAt(int index) const = 0;
    virtual void RaiseTouch(Touch touch, int index) = 0;
    virtual void SetItemOfView(int index, const Cell& view) = 0;
    virtual engine::Vector2 DefaultAnchor() const { return {0.5f, 0.5f}; }

    /// The part of `SetView` that needs no type.
    void Bind(int index, const Cell& view, const ComponentItemDataRef& item);
    /// Called for a new list of records.
    virtual void OnItemsSet() { m_knownCount = ItemCount(); }
    void TellTriggersOfNewItems();
    /// The record's own size, else the list's.
    engine::Vector2 CellSizeOf(const ComponentItemData& item) const;

    void OnCreate() override;
    void OnDestroy() override;

    Templates baseObjects;
    engine::Ref<engine::GameObject> emptyView; // shown while there are no records
    bool refreshActiveViewWhenClick = true;
    bool enableSetAsFirstSibling = false; // later cells lie behind earlier ones
    engine::BoundEvent<bool> onRefreshViews;

    engine::Ref<engine::CanvasRect> parent; // of the cells; absent before the creation step
    engine::Vector2 calcCellSize;

private:
    /// What the list has of one view type.
    struct Cells {
        std::string viewPoolName;
        engine::Ref<engine::CanvasRect> rectOfBaseObject;
        std::map<int, Cell> viewsByIndex;
        std::vector<Cell> outOfViews; // parked
    };
    struct LiveCell {
        int viewType;
        int index;
        Cell view;
    };

    std::vector<LiveCell> LiveCells() const;
    Cell TakeCell(Cells& cells, Tween tween);
    void Place(ListItemView& view, const ComponentItemData& item) const;
    bool Report(Touch touch, int index);
    void OnClickCell(Cell view);
    void OnPressCell(Cell view);
    bool RefreshIfChanged(const Cell& touched = nullptr);

    std::vector<Cells> m_cells;
    mutable engine::Ref<engine::ScrollView> m_scrollArea;
    engine::BoundEvent<bool, Cell> m_onRefreshItem;
    int m_totalHeight = 0;
    int m_knownCount = 0;         // of the records, when the list was last told of them
    std::uint32_t m_removals = 0; // a listener may refill the list in the middle of a pass
};

/// For the class table of a list whose templates bind to its events.
#define LIST_EVENTS FIELD(onClickView), FIELD(onSelectView), FIELD(onSetView), FIELD(onPressView)

/// Gives a list the type of its records, which must have a default constructor to pass through events.
template <class T, class Untyped = FreeList>
class FreeListWithType : public Untyped {
public:
    using Item = std::shared_ptr<T>;
    using ItemList = ItemListOf<T>;
    using SharedItemList = SharedItemListOf<T>;
    using Cell = FreeList::Cell;
    /// With the record's index.
    using ItemEvent = engine::BoundEvent<int, Item>;
    using ViewEvent = engine::BoundEvent<Cell, Item>;

    /// Empty without a list.
    const ItemList& Items() const {
        static const ItemList none;
        return m_items ? *m_items : none;
    }
    int ItemCount() const final { return static_cast<int>(Items().size()); }
    bool HasItems() const final { return m_items != nullptr; }

    /// The list stays the caller's too: sort it in place, then call `RefreshAllViews`.
    virtual void SetItems(SharedItemList items, ShowItems show = ShowItems::Now, Tween tween = Tween::No) {
        m_items = std::move(items);
        this->OnItemsSet();
        if (show == ShowItems::Now) this->RefreshAllViews(WithItems::Yes, tween);
    }
    /// For a caller who is done with the list.
    void SetItems(ItemList items, ShowItems show = ShowItems::Now, Tween tween = Tween::No) {
        SetItems(std::make_shared<ItemList>(std::move(items)), show, tween);
    }

    using Untyped::SetView;
    void SetView(int index, const Cell& view, const Item& item) {
        this->Bind(index, view, item);
        if (!view || view->Data() != item) return; // the record itself had the list filled anew
        onSetView.Call(view, item);
        this->onRefreshItem().Call(true, view);
    }

    ItemEvent& OnClickView() { return onClickView; }
    ItemEvent& OnSelectView() { return onSelectView; }
    ItemEvent& OnPressView() { return onPressView; }
    /// Whenever a cell is given its record.
    ViewEvent& OnSetView() { return onSetView; }

protected:
    const SharedItemList& SharedItems() const { return m_items; }
    ComponentItemData* ItemAt(int index) const final {
        return SundriesFunc::IsValid(Items(), index) ? Items()[static_cast<std::size_t>(index)].get() : nullptr;
    }

    ItemEvent onClickView;
    ItemEvent onSelectView;
    ViewEvent onSetView;
    ItemEvent onPressView;

private:
    using Touch = typename Untyped::Touch;

    void RaiseTouch(Touch touch, int index) final {
        const ItemEvent& event = touch == Touch::Click    ? onClickView
                                 : touch == Touch::Select ? onSelectView
                                                          : onPressView;
        event.Call(index, SundriesFunc::SafeGet(Items(), index));
    }
    void SetItemOfView(int index, const Cell& view) final {
        SetView(index, view, SundriesFunc::SafeGet(Items(), index));
    }

    SharedItemList m_items;
};

} // namespace game
