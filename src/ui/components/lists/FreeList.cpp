#include "ui/components/lists/FreeList.h"

#include "core/scene/SceneObjects.h"
#include "engine/base/Log.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/components/pool/ViewPoolName.h"
#include "ui/framework/motion/AbstractTweenPlayer.h"

namespace game {

using engine::CanvasRect;
using engine::GameObject;
using engine::Ref;
using engine::Vector2;

CLASS_TABLE(FreeList, FIELD(baseObjects), FIELD(emptyView), FIELD(refreshActiveViewWhenClick),
            FIELD(enableSetAsFirstSibling), FIELD(onRefreshViews), METHOD(Click), METHOD(Select), METHOD(Press),
            OVERLOAD(RefreshAllViews, void), METHOD(RefreshActiveViews), METHOD(RemoveAllViews), METHOD(SetAllPlayed),
            METHOD(ResetPosition))

void FreeList::OnCreate() {
    if (parent) return; // it was filled before it was ever active
    const Ref<engine::ScrollView> scroll = scrollArea();
    parent = scroll && scroll->Content() ? scroll->Content() : Ref<CanvasRect>(&CanvasRect::Of(Owner()));
    RefreshBaseObjects();
    ShowEmptyView(false);
    if (const Ref<CanvasRect> rect = GetRectOfBaseObject(0)) calcCellSize = rect->Size();
}

void FreeList::OnDestroy() {
    RemoveAllViews();
}

// Templates and parts

Ref<GameObject> FreeList::GetBaseObject(int viewType) const {
    return SundriesFunc::SafeGet(baseObjects, viewType);
}

Ref<CanvasRect> FreeList::GetRectOfBaseObject(int viewType) const {
    if (!SundriesFunc::IsValid(m_cells, viewType)) return nullptr;
    return m_cells[static_cast<std::size_t>(viewType)].rectOfBaseObject;
}

bool FreeList::SetBaseObject(const Ref<GameObject>& baseObject) {
    if (!baseObject) return false;
    RemoveAllViews(); // parked cells of the former templates must not be used again
    std::ranges::fill(baseObjects, baseObject);
    RefreshBaseObjects();
    return true;
}

void FreeList::RefreshBaseObjects() {
    m_cells.resize(static_cast<std::size_t>(BaseObjectCount()));
    for (int viewType = 0; Cells & cells : m_cells) {
        const Ref<GameObject> baseObject = GetBaseObject(viewType++);
        cells.viewPoolName = baseObject ? ViewPoolName::GetViewPoolName(*baseObject) : "";
        cells.rectOfBaseObject = baseObject ? CanvasRect::Find(*baseObject) : nullptr;
    }
}

Ref<engine::ScrollView> FreeList::scrollArea() const {
    if (!m_scrollArea) m_scrollArea = GetComponent<engine::ScrollView>();
    return m_scrollArea;
}

void FreeList::SetScrollArea(const Ref<engine::ScrollView>& area) {
    m_scrollArea = area;
}

Ref<engine::Canvas> FreeList::emptyCanvas() const {
    return emptyView ? emptyView->GetComponent<engine::Canvas>() : nullptr;
}

bool FreeList::ShowEmptyView(bool show) {
    if (!emptyView) return false;
    if (const Ref<engine::Canvas> canvas = emptyCanvas())
        canvas->SetEnabled(show);
    else
        SundriesFunc::SetActive(emptyView, show);
    return true;
}

void FreeList::ResetPosition() {
    const Ref<engine::ScrollView> scroll = scrollArea();
    if (!scroll) return;
    scroll->StopMovement();
    for (const engine::Axis axis : {engine::Axis::Horizontal, engine::Axis::Vertical})
        if (scroll->Scrolls(axis)) scroll->SetNormalizedPosition(axis, 1.0f);
}

// Showing the records

void FreeList::RefreshAllViews(WithItems withItems, Tween tween) {
    FreeList::OnCreate();
    if (withItems == WithItems::Yes) RefreshBaseObjects(); // a pool that failed is asked again
    RemoveAllViews();
    ShowAndHideViews(tween);
    ShowEmptyView(ItemCount() == 0);
    onRefreshViews.Call(withItems == WithItems::Yes);
    if (withItems == WithItems::Yes) TellTriggersOfNewItems();
}

void FreeList::TellTriggersOfNewItems() {
    QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::QuestOnRefreshListByUI,
                                   {SundriesFunc::FindInParents<View>(&Owner()), Ref<FreeList>(this)});
}

/// The caller's list may have changed without a word. The cells then show other records than their indexes mean.
bool FreeList::RefreshIfChanged(const Cell& touched) {
    const bool isStale = touched && touched->Data().get() != ItemAt(touched->Index());
    if (!isStale && m_knownCount == ItemCount()) return false;
    m_knownCount = ItemCount();
    engine::Log::Warning("The records of the list \"" + Name() + "\" changed while they were shown");
    RefreshAllViews();
    return true;
}

void FreeList::ShowAndHideViews(Tween tween) {
    if (!parent || RefreshIfChanged()) return;
    if (!Owner().IsActive()) tween = Tween::No; // its cells would stop moving at once, and be found half-way
    const std::uint32_t removals = m_removals;
    for (const auto& [viewType, index, view] : LiveCells()) {
        const ComponentItemData* item = ItemAt(index);
        if (!item || item->viewType != viewType || !IsViewInScrollView(index)) RemoveView(viewType, index);
        if (removals != m_removals) return;
    }
    for (int index = 0; removals == m_removals && index < ItemCount(); ++index) {
        if (!IsViewInScrollView(index) || !ItemAt(index)) continue;
        const int viewType = ItemAt(index)->viewType;
        Cell view = GetView(viewType, index);
        if (!view) view = AddView(viewType, index, tween);
        const ComponentItemData* item = ItemAt(index); // the cell's steps have run meanwhile
        if (!view || !item || removals != m_removals) continue;
        view->SetParent(&parent->Owner());
        Place(*view, *item);
        if (view->Data().get() != item) SetView(index, view);
        if (enableSetAsFirstSibling && view) view->Owner().SetSiblingIndex(0);
    }
}

Vector2 FreeList::CellSizeOf(const ComponentItemData& item) const {
    return {item.rect.width > 0.0f ? item.rect.width : calcCellSize.x,
            item.rect.height > 0.0f ? item.rect.height : calcCellSize.y};
}

void FreeList::Place(ListItemView& view, const ComponentItemData& item) const {
    // Only what differs is written: a flung list places every cell in every frame.
    CanvasRect& rect = view.cellRect();
    const Vector2 anchor = DefaultAnchor();
    if (rect.AnchorMin() != anchor || rect.AnchorMax() != anchor) rect.SetAnchors(anchor, anchor);
    if (rect.AnchoredPosition() != item.localPosition) rect.SetAnchoredPosition(item.localPosition);
    if (view.Owner().LocalScale() != item.localScale) view.Owner().SetLocalScale(item.localScale);
    if (const Vector2 size = CellSizeOf(item); rect.SizeDelta() != size) rect.SetSizeDelta(size);
}

void FreeList::SetView(int index, const Cell& view) {
    if (view && ItemAt(index)) SetItemOfView(index, view);
}

void FreeList::Bind(int index, const Cell& view, const ComponentItemDataRef& item) {
    if (!view->SetIndexAndData(index, item) || !view || view->Data() != item) return;
    view->SetOnClick(ListItemView::Event::Listener::To<&FreeList::OnClickCell>(this));
    view->SetOnPress(ListItemView::Event::Listener::To<&FreeList::OnPressCell>(this));
    view->SetOnResized(engine::Callback<>::To<&FreeList::RefreshViewPositions>(this));
}

void FreeList::RefreshActiveViews() {
    if (RefreshIfChanged()) return;
    for (const auto& [viewType, index, view] : LiveCells())
        if (view && GetView(viewType, index) == view) SetView(index, view);
}

void FreeList::SetAllPlayed() {
    for (const LiveCell& cell : LiveCells())
        if (cell.view && cell.view->HasTween()) cell.view->Animations()->SetPlayedForward();
}

// Cells

std::vector<FreeList::LiveCell> FreeList::LiveCells() const {
    std::vector<LiveCell> live;
    for (int viewType = 0; const Cells& cells : m_cells) {
        for (const auto& [index, view] : cells.viewsByIndex)
            live.push_back({viewType, index, view});
        ++viewType;
    }
    return live;
}

FreeList::Cell FreeList::GetView(int viewType, int index) const {
    if (!SundriesFunc::IsValid(m_cells, viewType)) return nullptr;
    const auto& live = m_cells[static_cast<std::size_t>(viewType)].viewsByIndex;
    const auto found = live.find(index);
    return found == live.end() ? nullptr : found->second;
}

FreeList::Cell FreeList::TakeCell(Cells& cells, Tween tween) {
    while (!cells.outOfViews.empty()) {
        const Cell parked = cells.outOfViews.back();
        cells.outOfViews.pop_back();
        if (!parked) continue; // it went with its pool
        parked->Unpark();
        if (tween == Tween::Yes) parked->Show(tween);
        return parked;
    }
    const Ref<View> taken = ViewPool::AddOrGetOperation(cells.viewPoolName).uiView();
    const Cell view = taken ? taken->GetComponent<ListItemView>() : nullptr;
    if (view) {
        view->Show(tween);
        return view;
    }
    if (taken) taken->Destroy();
    cells.viewPoolName.clear(); // the pool has logged it, and isn't asked again for every record
    return nullptr;
}

FreeList::Cell FreeList::AddView(int viewType, int index, Tween tween) {
    if (!SundriesFunc::IsValid(m_cells, viewType) || GetView(viewType, index)) return nullptr;
    Cells& cells = m_cells[static_cast<std::size_t>(viewType)];
    const Cell view = TakeCell(cells, tween);
    if (!view) return nullptr;
    cells.viewsByIndex[index] = view;
    return view;
}

bool FreeList::RemoveView(int viewType, int index) {
    const Cell view = GetView(viewType, index);
    if (!view) return false;
    view->Park();
    Cells& cells = m_cells[static_cast<std::size_t>(viewType)];
    cells.viewsByIndex.erase(index);
    cells.outOfViews.push_back(view);
    m_onRefreshItem.Call(false, view);
    return true;
}

void FreeList::RemoveAllViews() {
    ++m_removals;
    m_knownCount = ItemCount();
    if (!ViewPool::IsCreated()) return;
    std::vector<Cell> views;
    for (const LiveCell& cell : LiveCells())
        views.push_back(cell.view);
    for (Cells& cells : m_cells) {
        cells.viewsByIndex.clear();
        views.insert(views.end(), cells.outOfViews.rbegin(), cells.outOfViews.rend());
        cells.outOfViews.clear();
    }
    for (const Cell& view : views)
        if (view) view->Destroy();
}

// Touches

bool FreeList::Report(Touch touch, int index) {
    if (ItemCount() == 0) return false;
    const Ref<FreeList> self = this;
    RaiseTouch(touch, index);
    return static_cast<bool>(self); // a listener may have closed the screen
}

void FreeList::Click(int index) {
    if (Report(Touch::Click, index) && refreshActiveViewWhenClick) RefreshActiveViews();
}

void FreeList::Select(int index) {
    if (Report(Touch::Select, index)) RefreshActiveViews();
}

void FreeList::Press(int index) {
    if (Report(Touch::Press, index)) RefreshActiveViews();
}

void FreeList::OnClickCell(Cell view) {
    if (!RefreshIfChanged(view)) Click(view->Index());
}

void FreeList::OnPressCell(Cell view) {
    if (!RefreshIfChanged(view)) Press(view->Index());
}

} // namespace game
