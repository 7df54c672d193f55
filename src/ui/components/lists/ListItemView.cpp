/*
 * Carries a record from the list to the parts of a cell and takes the cell back to a blank state.
 * SetIndexAndData stores place and record and hands the record to the broadcasters, which are
 * looked up once and kept. ResetAll undoes this and drops the listeners, so a list has to set them
 * again after Park or DestroyManually.
 */
#include "ui/components/lists/ListItemView.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/CanvasRect.h"
#include "ui/components/lists/ListItemSelect.h"
#include "ui/framework/making/DeepLinkManager.h"

namespace game {

CLASS_TABLE(ListItemView, FIELD(selected), FIELD(onSelected), FIELD(onPressed), FIELD(onResized), METHOD(OnClick),
            METHOD(OnLongPress), METHOD(OnResized))
CLASS_TABLE(ListItemViewWithSetViewComponentsOnCreate)

namespace {

template <class Event>
void ListenOnce(Event& event, const typename Event::Listener& listener) {
    event.Remove(listener);
    event.Add(listener);
}

} // namespace

bool ListItemView::SetIndexAndData(int index, const ComponentItemDataRef& data) {
    const bool isNew = index != m_index || data != m_data;
    // Goes by key, not by object: a fresh record with the same key makes the cell new but doesn't
    // count as leaving. The call comes before the assignment, so listeners still find the old
    // record in Data().
    if (m_data && (!data || data->key != m_data->key)) m_onRecordLeft.Call();
    m_index = index;
    m_data = data;
    SetData(data);
    return isNew;
}

const ListItemView::Broadcasters& ListItemView::views() {
    if (!m_views)
        m_views = SundriesFunc::GetComponentsIgnoreSetByItemData<SetToAllComponentItemDataComponents>(Owner());
    return *m_views;
}

void ListItemView::SetData(const ComponentItemDataRef& data) {
    const ComponentItemDataRef shown = data; // a part may reset the cell, whose own record this may be
    // Goes through a copy, so the loop holds even if a part causes the kept list to be replaced.
    for (const auto& view : Broadcasters(views()))
        if (view) view->Set(shown);
}

void ListItemView::SetParameters(const std::string& text) {
    if (text.empty()) return;
    // Text that can't be read gives empty parameters, which are still passed on, whereas empty
    // text changes nothing.
    const ViewParameters parameters = DeepLinkManager::GetParameters(text).value_or(ViewParameters());
    for (const auto& view : Broadcasters(views()))
        if (view) view->SetParameters(parameters);
}

void ListItemView::SetOnClick(const Event::Listener& listener) {
    ListenOnce(onSelected, listener);
}

void ListItemView::SetOnPress(const Event::Listener& listener) {
    ListenOnce(onPressed, listener);
}

void ListItemView::SetOnResized(const engine::Callback<>& listener) {
    ListenOnce(onResized, listener);
}

void ListItemView::SetOnRecordLeft(const engine::Callback<>& listener) {
    ListenOnce(m_onRecordLeft, listener);
}

engine::CanvasRect& ListItemView::cellRect() const {
    return engine::CanvasRect::Of(Owner());
}

void ListItemView::SetSelected(bool isSelected) {
    SundriesFunc::SetActive(selected, isSelected);
}

void ListItemView::ResetAll() {
    // Comes first, while the record and the listeners are still there. It is called even if the
    // cell has no record.
    m_onRecordLeft.Call();
    SetSelected(false);
    for (const engine::Ref<ListItemSelect>& mark : Owner().GetComponents<ListItemSelect>())
        mark->ResetAll();
    onSelected.RemoveAll();
    onPressed.RemoveAll();
    onResized.RemoveAll();
    m_onRecordLeft.RemoveAll();
    m_data.reset();
    m_index = -1;
}

void ListItemView::Park() {
    ResetAll();
    SetOutOfSight(true);
}

void ListItemView::Unpark() {
    SetOutOfSight(false);
}

void ListItemView::DestroyManually() {
    ResetAll();
    SetOutOfSight(false); // the pool has its own way to hide it
    View::DestroyManually();
}

void ListItemViewWithSetViewComponentsOnCreate::OnViewCreate() {
    ListItemView::OnViewCreate();
    // Fills the kept list before views() would search for it, so that search doesn't take place.
    SetViewComponents(Owner().GetComponents<SetToAllComponentItemDataComponents>());
}

} // namespace game
