/*
 * Fills fixed places with cells from the view pool. RefreshViews drops the old cells, then
 * SetViews walks the places found by OnCreate, or the records themselves if that step hasn't run.
 * Both ways end in ShowCell, which finds or takes a cell by view type and index, fills it and
 * shows it. The map serves lookup and removal, and m_items keeps the shown cells in order.
 */
#include "ui/components/lists/ListWithItemParents.h"

#include "core/scene/SceneObjects.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/components/pool/ViewPoolName.h"

namespace game {

using engine::GameObject;
using engine::Ref;

CLASS_TABLE(ItemParent, FIELD(viewType), FIELD(parameters))
CLASS_TABLE(ListWithItemParentsBase, FIELD(baseObjects), NEEDED_FIELD(itemRoot), METHOD(RemoveAllViews))

void ListWithItemParentsBase::OnCreate() {
    // A place's position in this vector is the index of the record it shows. The search runs only
    // here, so places added later aren't found.
    m_itemParents = itemRoot->GetComponentsInChildren<ItemParent>();
}

void ListWithItemParentsBase::RefreshViews(Tween tween) {
    // SetViews only reuses or adds cells, so without this step those of vanished records would
    // stay in the map.
    RemoveAllViews();
    SetViews(tween);
}

void ListWithItemParentsBase::RemoveAllViews() {
    m_items.clear();
    // The map is already empty when the first cell is destroyed, so a call back into this list
    // can't disturb the loop.
    for (const auto& [place, view] : std::exchange(m_viewsByIndex, {}))
        if (view) view->Destroy();
}

ListWithItemParentsBase::Cell ListWithItemParentsBase::GetView(int viewType, int index) const {
    const auto found = m_viewsByIndex.find({viewType, index});
    return found == m_viewsByIndex.end() ? nullptr : found->second;
}

ListWithItemParentsBase::Cell ListWithItemParentsBase::CreateView(int viewType, int index) {
    const Ref<GameObject> baseObject = SundriesFunc::SafeGet(baseObjects, viewType);
    if (!baseObject || GetView(viewType, index)) return nullptr;
    const Ref<View> taken = ViewPool::AddOrGetOperation(ViewPoolName::GetViewPoolName(*baseObject)).uiView();
    const Cell view = taken ? taken->GetComponent<ListItemView>() : nullptr;
    if (view) m_viewsByIndex[{viewType, index}] = view;
    return view;
}

void ListWithItemParentsBase::SetViews(Tween tween) {
    m_items.clear();
    if (!m_itemParents) {
        for (int index = 0; index < DataCount(); ++index)
            if (const ComponentItemDataRef data = DataAt(index)) ShowCell(data->viewType, index, *itemRoot, {}, tween);
        return;
    }
    // The places set the bounds: with three places and five records, records 3 and 4 get no cell;
    // with five places and three records, places 3 and 4 are switched off.
    for (int index = 0; std::cmp_less(index, m_itemParents->size()); ++index) {
        const Ref<ItemParent> slot = (*m_itemParents)[static_cast<std::size_t>(index)];
        if (!slot) continue;
        if (DataAt(index))
            ShowCell(slot->viewType, index, slot->Owner(), slot->parameters, tween);
        else
            SundriesFunc::SetActive(&slot->Owner(), false);
    }
}

void ListWithItemParentsBase::ShowCell(int viewType, int index, GameObject& place, const std::string& parameters,
                                       Tween tween) {
    Cell view = GetView(viewType, index);
    if (!view) view = CreateView(viewType, index);
    // Without a cell nothing is added to m_items, so a position there can be lower than the
    // record's index.
    if (!view) return;
    SundriesFunc::SetActive(&place, true);
    view->SetParent(&place);
    view->SetParameters(parameters);
    view->SetIndexAndData(index, DataAt(index));
    view->Show(tween);
    m_items.push_back(view);
}

} // namespace game
