/*
 * On the last disappearance of a view, walks the lists below its object and empties each one. If a
 * pool remover of the matching kind sits on the same object as the list, the pools of that list's
 * templates are removed as well. Both kinds of list run through the same two function templates
 * and differ only in the types passed in.
 */
#include "ui/components/lists/ListTeardown.h"

#include "ui/components/lists/FreeList.h"
#include "ui/components/lists/ListWithItemParents.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/components/pool/ViewPoolName.h"

namespace game {

using engine::Ref;

CLASS_TABLE(RemoveAllListItemViewsOnViewDidDisappear)
CLASS_TABLE(RemoveViewPoolWhenRemoveListItemViews, METHOD(RemoveViewPool))
CLASS_TABLE(RemoveAllListWithItemParentsViewsOnViewDidDisappear)
CLASS_TABLE(RemoveViewPoolWhenRemoveListWithItemParentsViews, METHOD(RemoveViewPool))

namespace {

template <class List, class PoolRemover>
void RemoveCellsBelow(const engine::GameObject& screen) {
    // Inactive lists are searched too, as a list that is hidden at closing would otherwise keep
    // its cells.
    for (const Ref<List>& list : screen.GetComponentsInChildren<List>(engine::Search::WithInactive)) {
        if (!list) continue; // it stood in a cell that has gone with its pool
        list->RemoveAllViews();
        // The list lets go of its cells before their pools are removed.
        if (const Ref<PoolRemover> remover = list->template GetComponent<PoolRemover>()) remover->RemoveViewPool();
    }
}

template <class List>
void RemovePoolsOf(const Ref<List>& list) {
    if (!list || !ViewPool::IsCreated()) return;
    // The names come from the templates, so a template without an entry is skipped.
    for (const auto& baseObject : list->BaseObjects())
        if (baseObject) ViewPool::Instance()->Remove(ViewPoolName::GetViewPoolName(*baseObject));
}

} // namespace

void RemoveAllListItemViewsOnViewDidDisappear::Call(bool last) {
    if (last) RemoveCellsBelow<FreeList, RemoveViewPoolWhenRemoveListItemViews>(Owner());
}

void RemoveViewPoolWhenRemoveListItemViews::RemoveViewPool() {
    RemovePoolsOf(GetComponent<FreeList>());
}

void RemoveAllListWithItemParentsViewsOnViewDidDisappear::Call(bool last) {
    if (last) RemoveCellsBelow<ListWithItemParentsBase, RemoveViewPoolWhenRemoveListWithItemParentsViews>(Owner());
}

void RemoveViewPoolWhenRemoveListWithItemParentsViews::RemoveViewPool() {
    RemovePoolsOf(GetComponent<ListWithItemParentsBase>());
}

} // namespace game
