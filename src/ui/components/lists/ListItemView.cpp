#include "ui/components/lists/ListItemView.h"

#include "core/util/SceneObjects.h"

namespace game {

CLASS_TABLE(ListItemView, FIELD(selected), FIELD(onSelected), FIELD(onPressed), METHOD(OnClick), METHOD(OnLongPress))
CLASS_TABLE(ListItemViewWithSetViewComponentsOnCreate)

bool ListItemView::SetIndexAndData(int index, const ComponentItemDataRef& data) {
    const bool isNew = index != m_index || data != m_data;
    m_index = index;
    m_data = data;
    SetData(data);
    return isNew;
}

void ListItemView::SetData(const ComponentItemDataRef& data) {
    if (!m_views)
        m_views = SundriesFunc::GetComponentsIgnoreSetByItemData<SetToAllComponentItemDataComponents>(Owner());
    for (const auto& view : std::vector(*m_views))
        if (view) view->Set(data);
}

void ListItemView::SetOnce(Event& event, const Event::Listener& listener) {
    event.Remove(listener);
    event.Add(listener);
}

void ListItemView::SetSelected(bool isSelected) {
    SundriesFunc::SetActive(selected, isSelected);
}

void ListItemView::ResetAll() {
    SetSelected(false);
    onSelected.RemoveAll();
    onPressed.RemoveAll();
    m_data.reset();
    m_index = -1;
}

void ListItemView::DestroyManually() {
    ResetAll();
    View::DestroyManually();
}

void ListItemViewWithSetViewComponentsOnCreate::OnViewCreate() {
    ListItemView::OnViewCreate();
    SetViewComponents(Owner().GetComponents<SetToAllComponentItemDataComponents>());
}

} // namespace game
