#include "ui/components/lists/GridList.h"

#include "engine/base/Saturate.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/widgets/ScrollView.h"

namespace game {

using engine::Axis;
using engine::CanvasRect;
using engine::Ref;
using engine::Vector2;

ENUM_TABLE(AbstractGridList::Direction, MEMBER(Vertical), MEMBER(Horizontal))
CLASS_TABLE_NAMED("GridList.Padding", AbstractGridList::Padding, FIELD(left), FIELD(right), FIELD(top), FIELD(bottom))
CLASS_TABLE(AbstractGridList, FIELD(header), FIELD(footer), FIELD(row), FIELD(column), FIELD(spacing), FIELD(padding),
            FIELD(direction), FIELD(alignCenterIfNotEnough), METHOD(StopMovement), METHOD(MoveToFirstPosition),
            METHOD(MoveToSelectedPosition))
CLASS_TABLE(GridListSizeFitter, NEEDED_FIELD(m_Root), NEEDED_FIELD(m_RootOfItems), NEEDED_FIELD(m_List),
            METHOD(SetMaxHeight))

namespace {

constexpr float RestingSpeed = 0.0001f;

float WholeUnits(float value) {
    return engine::RoundHalfToEven(value);
}

/// How the room across the direction of scrolling is shared.
struct GridLanes {
    int count;
    int size;
};

GridLanes ShareAmongLanes(float room, int fixedCount, float templateSize, float gap) {
    if (fixedCount != 0) {
        const int count = std::max(fixedCount, 1);
        const auto lanes = static_cast<float>(count);
        return {count, engine::ToInt32(std::floor((room - gap * (lanes - 1.0f)) / lanes))};
    }
    const float size = WholeUnits(templateSize);
    const int count = size + gap > 0.0f ? engine::ToInt32(std::floor((room + gap) / (size + gap))) : 1;
    return {std::max(count, 1), engine::ToInt32(size)};
}

/// What stays free on each side of the lanes.
float MarginOfLanes(float room, int count, float size, float gap) {
    const auto lanes = static_cast<float>(count);
    return WholeUnits((room - size * lanes - gap * (lanes - 1.0f)) * 0.5f);
}

} // namespace

// Steps

void AbstractGridList::OnCreate() {
    FreeList::OnCreate();
    if (const Ref<engine::ScrollView> scroll = scrollArea()) scroll->Scrolled().Add<&AbstractGridList::OnScroll>(this);
}

/// The cells go with the content; the pool forgets them.
void AbstractGridList::OnDestroy() {
    if (const Ref<engine::ScrollView> scroll = scrollArea())
        scroll->Scrolled().Remove<&AbstractGridList::OnScroll>(this);
}

void AbstractGridList::OnFrame() {
    if (!parent) return;
    const engine::Rect content = parent->Rectangle();
    if (!CompareRect(content, m_lastViewSize) || !CompareRect(content, {})) return;
    SetViewSize(); // also without a template, when nothing is laid out
    SetPositionDirty();
    RefreshAllViews(WithItems::No, Tween::No);
}

void AbstractGridList::OnScroll(Vector2) {
    const Ref<engine::ScrollView> scroll = scrollArea();
    const Vector2 velocity = scroll->Velocity();
    if (!scroll->IsDragged() && std::abs(velocity.x) < RestingSpeed && std::abs(velocity.y) < RestingSpeed)
        StopMovement();
    ShowAndHideViews(Tween::No);
    HeaderOrFooterSetSibling();
    OnScrollListener();
}

// Showing the records

void AbstractGridList::OnItemsSet() {
    FreeList::OnItemsSet();
    SetPositionDirty();
}

void AbstractGridList::RefreshAllViews() {
    SetPositionDirty();
    RefreshAllViews(WithItems::No, Tween::No);
}

void AbstractGridList::RefreshAllViews(WithItems withItems, Tween tween) {
    if (!parent) return;
    const Vector2 size = CanvasRect::Of(Owner()).Size();
    if (withItems == WithItems::Yes && (size.x == 0.0f || size.y == 0.0f)) engine::Canvas::UpdateAll();
    if (withItems == WithItems::Yes) RefreshBaseObjects(); // a pool that failed is asked again
    RemoveAllViews();
    SetViewPositions();
    StopMovement(); // the content may have become shorter
    ShowAndHideViews(tween);
    HeaderOrFooterSetSibling();
    if (HasItems()) {
        ShowEmptyView(ItemCount() == 0);
        onRefreshViews.Call(withItems == WithItems::Yes);
    }
    if (withItems == WithItems::Yes) TellTriggersOfNewItems();
}

void AbstractGridList::RefreshViewPositions() {
    SetPositionDirty();
    SetViewPositions();
    ShowAndHideViews(Tween::No);
    HeaderOrFooterSetSibling();
    RefreshActiveViews();
}

void AbstractGridList::ShowAndHideViews(Tween tween) {
    if (!parent) return;
    SetViewPositions(); // records that have no place yet would all count as in sight
    m_window = Window();
    FreeList::ShowAndHideViews(tween);
    m_window.reset();
}

void AbstractGridList::RemoveAllViews() {
    StopMovement();
    FreeList::RemoveAllViews();
}

engine::Rect AbstractGridList::Window() const {
    const Ref<engine::ScrollView> scroll = scrollArea();
    const Vector2 viewport = (scroll ? scroll->Viewport() : CanvasRect::Of(Owner())).Size();
    const Vector2 offset = scroll && parent ? parent->AnchoredPosition() : Vector2();
    if (direction == Direction::Vertical) return {-offset.x, offset.y, m_lastViewSize.width, viewport.y};
    return {-offset.x, offset.y, viewport.x, m_lastViewSize.height};
}

bool AbstractGridList::IsViewInScrollView(int index) const {
    const ComponentItemData* item = ItemAt(index);
    const Ref<CanvasRect> cell = item ? GetRectOfBaseObject(item->viewType) : nullptr;
    if (!cell) return false;
    const engine::Rect window = m_window ? *m_window : Window();
    const Vector2 size = CellSizeOf(*item);
    const Vector2 margin{2.0f * cell->Pivot().x * size.x, 2.0f * cell->Pivot().y * size.y};
    const Vector2 place{item->localPosition.x, -item->localPosition.y};
    return window.y - margin.y <= place.y && place.y <= window.y + window.height + margin.y &&
           window.x - margin.x <= place.x && place.x <= window.x + window.width + margin.x;
}

// The layout

bool AbstractGridList::CompareRect(const engine::Rect& first, const engine::Rect& second) const {
    return direction == Direction::Vertical ? !engine::Approximately(first.width, second.width)
                                            : !engine::Approximately(first.height, second.height);
}

void AbstractGridList::SetViewSize() {
    if (const engine::Rect content = parent->Rectangle(); CompareRect(content, {})) m_lastViewSize = content;
}

int AbstractGridList::GetWidthOfBaseObject() {
    const Ref<CanvasRect> cell = GetRectOfBaseObject(0);
    if (direction != Direction::Vertical || !parent || !cell) return 0;
    const float width = engine::Approximately(m_lastViewSize.width, 0.0f) ? parent->Width() : m_lastViewSize.width;
    const GridLanes columns =
        ShareAmongLanes(width - static_cast<float>(padding.left + padding.right), column, cell->Width(), spacing.x);
    m_columnByView = columns.count;
    return columns.size;
}

int AbstractGridList::GetHeightOfBaseObject() {
    const Ref<CanvasRect> cell = GetRectOfBaseObject(0);
    if (direction != Direction::Horizontal || !parent || !cell) return 0;
    const float height =
        engine::Approximately(m_lastViewSize.height, 0.0f) ? parent->Height() : std::abs(m_lastViewSize.height);
    const GridLanes rows =
        ShareAmongLanes(height - static_cast<float>(padding.top + padding.bottom), row, cell->Height(), spacing.y);
    m_rowByView = rows.count;
    return rows.size;
}

bool AbstractGridList::SetViewPositions() {
    const Ref<CanvasRect> cell = GetRectOfBaseObject(0);
    if (!m_isPositionDirty || !cell || !parent) return false;
    SetViewSize();
    if (direction == Direction::Vertical)
        LayOutVertically(*cell);
    else
        LayOutHorizontally(*cell);
    ClearPositionDirty();
    return true;
}

void AbstractGridList::LayOutVertically(const CanvasRect& cell) {
    const int count = ItemCount();
    const auto width = static_cast<float>(GetWidthOfBaseObject());
    const int columns = m_columnByView;
    const Ref<CanvasRect> firstCell = ItemAt(0) ? GetRectOfBaseObject(ItemAt(0)->viewType) : nullptr;
    calcCellSize = {width, WholeUnits((firstCell ? *firstCell : cell).Height())};
    const float step = width + spacing.x;
    const float shift =
        alignCenterIfNotEnough ? static_cast<float>(columns - std::min(count, columns)) * step * 0.5f : 0;
    const float side = MarginOfLanes(m_lastViewSize.width, columns, width, spacing.x);

    auto top = static_cast<float>(padding.top);
    const auto placeBand = [&](const Ref<CanvasRect>& band) {
        if (!band) return;
        const float height = band->Height();
        band->SetAnchors({0.0f, 1.0f}, {1.0f, 1.0f});
        band->SetAnchoredPosition({0.0f, -WholeUnits(top + height * (1.0f - band->Pivot().y))});
        band->SetSize({m_lastViewSize.width - 2.0f * side, height});
        top += WholeUnits(height + spacing.y);
    };
    placeBand(header);
    float rowHeight = 0.0f;
    for (int index = 0; index < count; ++index) {
        const int place = index % columns;
        if (place == 0 && index != 0) top += WholeUnits(spacing.y);
        if (ComponentItemData* item = ItemAt(index)) {
            const float height = CellSizeOf(*item).y;
            item->localPosition = {shift + side + static_cast<float>(place) * step + width * cell.Pivot().x,
                                   -(top + height * (1.0f - cell.Pivot().y))};
            rowHeight = std::max(rowHeight, height);
        }
        if (index == count - 1 || place == columns - 1) top += WholeUnits(std::exchange(rowHeight, 0.0f));
    }
    placeBand(footer);
    SetTotalHeight(engine::ToInt32(top + static_cast<float>(padding.bottom)));
    parent->SetSize(Axis::Vertical, static_cast<float>(totalHeight()));
}

void AbstractGridList::LayOutHorizontally(const CanvasRect& cell) {
    const int count = ItemCount();
    const auto height = static_cast<float>(GetHeightOfBaseObject());
    const int rows = m_rowByView;
    calcCellSize = {WholeUnits(cell.Width()), height};
    const float room = std::abs(m_lastViewSize.height);
    const float top = MarginOfLanes(room, rows, height, spacing.y);

    auto left = static_cast<float>(padding.left);
    const auto placeBand = [&](const Ref<CanvasRect>& band) {
        if (!band) return;
        const Vector2 size{band->Width(), room - 2.0f * top};
        band->SetAnchors(DefaultAnchor(), DefaultAnchor());
        band->SetSize(size);
        band->SetAnchoredPosition({left + size.x * band->Pivot().x, -(top + size.y * (1.0f - band->Pivot().y))});
        left += WholeUnits(size.x + spacing.x);
    };
    placeBand(header);
    float columnWidth = 0.0f;
    for (int index = 0; index < count; ++index) {
        const int place = index % rows;
        if (place == 0 && index != 0) left += WholeUnits(spacing.x);
        if (ComponentItemData* item = ItemAt(index)) {
            const float width = CellSizeOf(*item).x;
            item->localPosition = {
                left + width * cell.Pivot().x,
                -(top + static_cast<float>(place) * (height + spacing.y) + height * (1.0f - cell.Pivot().y))};
            columnWidth = std::max(columnWidth, width);
        }
        if (index == count - 1 || place == rows - 1) left += WholeUnits(std::exchange(columnWidth, 0.0f));
    }
    placeBand(footer);
    parent->SetSize(Axis::Horizontal, left + static_cast<float>(padding.right));
}

void AbstractGridList::SetHeader(const Ref<CanvasRect>& rect) {
    header = rect;
}

void AbstractGridList::SetFooter(const Ref<CanvasRect>& rect) {
    footer = rect;
}

void AbstractGridList::HeaderOrFooterSetSibling() {
    if (header) header->Owner().SetSiblingIndex(0);
    if (footer) footer->Owner().SetSiblingIndex(0);
}

// Moving the content

void AbstractGridList::StopMovement() {
    const Ref<engine::ScrollView> scroll = scrollArea();
    if (!scroll || !parent) return;
    scroll->StopMovement();
    if (direction != Direction::Vertical) return;
    const float hidden = std::max(0.0f, static_cast<float>(totalHeight()) - scroll->Viewport().Height());
    const Vector2 offset = parent->AnchoredPosition();
    parent->SetAnchoredPosition({offset.x, WholeUnits(std::clamp(offset.y, 0.0f, hidden))});
}

void AbstractGridList::MoveToFirstPosition() {
    if (!scrollArea() || !parent) return;
    StopMovement();
    parent->SetAnchoredPosition({});
}

void AbstractGridList::MoveToSelectedPosition(int index) {
    const ComponentItemData* item = ItemAt(index);
    const Ref<CanvasRect> cell = item ? GetRectOfBaseObject(item->viewType) : nullptr;
    if (!scrollArea() || !parent || !cell) return;
    StopMovement();
    const Vector2 hidden = parent->Size() - scrollArea()->Viewport().Size();
    if (direction == Direction::Vertical) {
        const float y =
            cell->Height() * (cell->Pivot().y - 1.0f) - item->localPosition.y - static_cast<float>(padding.top);
        parent->SetAnchoredPosition({0.0f, std::clamp(y, 0.0f, std::max(0.0f, hidden.y))});
        return;
    }
    const float x = (1.0f - cell->Pivot().x) * cell->Width() - item->localPosition.x + static_cast<float>(padding.left);
    parent->SetAnchoredPosition({std::clamp(x, std::min(-hidden.x, 0.0f), 0.0f), 0.0f});
}

// GridListSizeFitter

void GridListSizeFitter::OnCreate() {
    m_maxHeightOfItems = m_RootOfItems->Height();
    m_firstHeightOfRoot = m_Root->Height() - m_maxHeightOfItems;
    const Ref<engine::ScrollView> scroll = m_List->scrollArea();
    m_firstScrollHorizontal = scroll && scroll->Scrolls(Axis::Horizontal);
    m_firstScrollVertical = scroll && scroll->Scrolls(Axis::Vertical);
}

void GridListSizeFitter::SetMaxHeight() {
    const float height = std::min(static_cast<float>(m_List->totalHeight()), m_maxHeightOfItems);
    // The panel first: a list that is stretched in it follows it.
    m_Root->SetSize(Axis::Vertical, height + m_firstHeightOfRoot);
    m_RootOfItems->SetSize(Axis::Vertical, height);
    const Ref<engine::ScrollView> scroll = m_List->scrollArea();
    if (!scroll) return;
    const bool isFull = height >= m_maxHeightOfItems;
    scroll->SetScrolls(Axis::Horizontal, isFull && m_firstScrollHorizontal);
    scroll->SetScrolls(Axis::Vertical, isFull && m_firstScrollVertical);
}

} // namespace game
