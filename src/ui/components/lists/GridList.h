/// A free list in rows and columns inside a scroll view. It has cells for the records in the window and in a margin
/// around it, which is one cell wide for a template whose pivot is its middle.
///
///     class ToastItems : public GridList<ToastData> { ENGINE_CLASS(ToastItems, GridList<ToastData>) };
///     CLASS_TABLE(ToastItems, LIST_EVENTS)
///
///     object Cards {
///         ScrollView { m_content = @Content }
///         ToastItems { baseObjects = ["UI/ToastItem"], column = 1, spacing = (0, 12), padding = { top = 8 } }
///         object Content { CanvasRect { m_anchorMin = (0, 1), m_anchorMax = (1, 1), m_pivot = (0.5, 1) ... } }
///     }
#pragma once

#include "ui/components/lists/FreeList.h"

namespace game {

/// The layout of all grids, whatever their records are.
class AbstractGridList : public FreeList {
    ENGINE_CLASS(AbstractGridList, FreeList)

public:
    /// The way in which the list scrolls.
    enum class Direction : std::int32_t { Vertical = 0, Horizontal = 1 };
    struct Padding {
        ENGINE_RECORD(Padding)

        std::int32_t left = 0;
        std::int32_t right = 0;
        std::int32_t top = 0;
        std::int32_t bottom = 0;
    };

    void RefreshAllViews() override;
    void RefreshAllViews(WithItems withItems, Tween tween) override;
    void ShowAndHideViews(Tween tween) override;
    void RemoveAllViews() override;
    void RefreshViewPositions() override;
    bool IsViewInScrollView(int index) const override;

    /// Writes the cells' places into the records and sizes the content. False when nothing had changed.
    virtual bool SetViewPositions();
    void SetPositionDirty() { m_isPositionDirty = true; }
    void ClearPositionDirty() { m_isPositionDirty = false; }

    /// A vertical grid comes to rest on a whole unit, between its ends.
    void StopMovement();
    void MoveToFirstPosition();
    /// Brings the record to the window's beginning, as far as the content allows.
    void MoveToSelectedPosition(int index);

    // Children of the content that stand before the first and after the last record.

    void SetHeader(const engine::Ref<engine::CanvasRect>& rect);
    void SetFooter(const engine::Ref<engine::CanvasRect>& rect);
    bool HasHeader() const { return static_cast<bool>(header); }
    bool HasFooter() const { return static_cast<bool>(footer); }
    /// Puts both behind the cells.
    virtual void HeaderOrFooterSetSibling();

    /// The width of a vertical grid's cells, else 0. Works out `columnByView` too.
    int GetWidthOfBaseObject();
    /// The height of a horizontal grid's cells, else 0. Works out `rowByView` too.
    int GetHeightOfBaseObject();
    int columnByView() const { return m_columnByView; }
    int rowByView() const { return m_rowByView; }
    /// The content's rectangle at the last layout.
    const engine::Rect& lastViewSize() const { return m_lastViewSize; }

protected:
    engine::Vector2 DefaultAnchor() const override { return {0.0f, 1.0f}; }
    void OnItemsSet() override;
    void OnScroll(engine::Vector2 position);
    virtual void OnScrollListener() {}

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

    engine::Ref<engine::CanvasRect> header;
    engine::Ref<engine::CanvasRect> footer;
    std::int32_t row = 0;    // of a horizontal grid; 0 for as many as fit
    std::int32_t column = 0; // of a vertical grid; 0 for as many as fit
    engine::Vector2 spacing;
    Padding padding;
    Direction direction = Direction::Vertical;
    bool alignCenterIfNotEnough = false; // of a vertical grid with fewer records than columns

private:
    /// Whether they differ across the direction of scrolling.
    bool CompareRect(const engine::Rect& first, const engine::Rect& second) const;
    void SetViewSize();
    void LayOutVertically(const engine::CanvasRect& cell);
    void LayOutHorizontally(const engine::CanvasRect& cell);
    /// What is in sight of the content, with y counting down from its top.
    engine::Rect Window() const;

    engine::Rect m_lastViewSize;
    int m_rowByView = 0;
    int m_columnByView = 0;
    bool m_isPositionDirty = false;
    std::optional<engine::Rect> m_window; // while all records are held against it
};
ENGINE_ENUM(AbstractGridList::Direction)

template <class T>
class GridList : public FreeListWithType<T, AbstractGridList> {
public:
    /// `items` is an `ItemList` or a `SharedItemList`.
    void SetItemsAndMoveToFirstPosition(auto items, Tween tween = Tween::No) {
        LayOut(std::move(items));
        this->MoveToFirstPosition();
        this->RefreshAllViews(WithItems::Yes, tween);
    }
    void SetItemsAndMoveToSelectedPosition(auto items, int index, Tween tween = Tween::No) {
        LayOut(std::move(items));
        this->MoveToSelectedPosition(index);
        this->RefreshAllViews(WithItems::Yes, tween);
    }

private:
    void LayOut(auto items) {
        this->RemoveAllViews();
        this->SetItems(std::move(items), ShowItems::Later, Tween::Yes);
        this->SetViewPositions();
    }
};

/// Shrinks a panel to the height that its list needs, at most to what the template gave it.
class GridListSizeFitter : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(GridListSizeFitter, BindFiendsByViewTableEditor)

public:
    /// For the list's `onRefreshViews`.
    void SetMaxHeight();

protected:
    void OnCreate() override;

private:
    engine::Ref<engine::CanvasRect> m_Root;
    engine::Ref<engine::CanvasRect> m_RootOfItems;
    engine::Ref<FreeList> m_List;

    float m_firstHeightOfRoot = 0.0f; // without the list
    float m_maxHeightOfItems = 0.0f;
    bool m_firstScrollHorizontal = false;
    bool m_firstScrollVertical = false;
};

} // namespace game
