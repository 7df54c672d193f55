#include "ui/components/lists/GridList.h"

#include "engine/canvas/widgets/ScrollView.h"
#include "engine/objects/Instantiate.h"

namespace game {

using engine::Ref;

CLASS_TABLE(AbstractGridList, FIELD(baseObjects))

void AbstractGridList::ShowViews(const std::vector<ComponentItemDataRef>& items) {
    RemoveAllViews();
    const auto scroll = GetComponent<engine::ScrollView>();
    engine::GameObject* const parent = scroll && scroll->Content() ? &scroll->Content()->Owner() : &Owner();
    const int fillCount = m_fillCount;
    for (size_t index = 0; index < items.size(); ++index) {
        const auto type = static_cast<size_t>(items[index]->viewType);
        const Ref<engine::GameObject> cell =
            type < baseObjects.size() && baseObjects[type] ? engine::Instantiate(baseObjects[type], parent) : nullptr;
        const Ref<ListItemView> view = cell ? cell->GetComponent<ListItemView>() : nullptr;
        if (!view) continue;
        m_views.push_back(view);
        view->SetOnClick(ListItemView::Event::Listener::To<&AbstractGridList::OnClickView>(this));
        view->Show(Tween::No);
        view->SetIndexAndData(static_cast<int>(index), items[index]);
        if (fillCount != m_fillCount) return; // the record itself had the list filled anew
    }
}

void AbstractGridList::RefreshActiveViews() {
    for (const Ref<ListItemView>& view : std::vector(m_views))
        if (view) view->SetData(view->Data());
}

void AbstractGridList::RemoveAllViews() {
    ++m_fillCount;
    for (const Ref<ListItemView>& view : std::exchange(m_views, {}))
        if (view) view->Destroy();
}

} // namespace game
