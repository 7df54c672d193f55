/*
 * Makes a cell for each data item, keeps the cells in m_views, shows and hides them with or
 * without animation, and marks the selected one. CreateAndShowViews removes the old cells, waits
 * for CreateViews and then shows the new ones. As this spans frames, m_turn tells runs apart:
 * RemoveViews and HideViews raise it, and a routine that finds another number after a wait gives
 * up. `self` likewise tells whether the list still exists.
 */
#include "ui/components/lists/AbstractList.h"

#include "ui/components/pool/ViewPool.h"
#include "ui/framework/making/ViewControllerMaker.h"
#include "ui/framework/motion/AnimationPlayer.h"

namespace game {

using engine::AsyncStepExecutor;
using engine::Ref;
using engine::Routine;
using engine::RoutineHandle;

CLASS_TABLE(AbstractList, FIELD(parent), FIELD(baseObject), FIELD(playAutomatically), FIELD(waitAnimation),
            FIELD(showSelected), FIELD(removeViewsWhenHide), FIELD(useViewPool), METHOD(RefreshViews),
            METHOD(SetDeselected))

// Making cells

Routine AbstractList::CreateAndShowViews(Tween tween, Action callback) {
    const Ref<AbstractList> self = this;
    RemoveViews();
    // Read after RemoveViews, which raises m_turn. If it goes from 4 to 5, this run holds 5; a
    // second call makes it 6, and the first run then stops without its callback.
    const std::uint32_t turn = m_turn;
    co_await AsyncStepExecutor::Start(CreateViews());
    if (!self || turn != m_turn) co_return;
    OnViewsRefreshed();
    if (tween == Tween::Yes)
        co_await AsyncStepExecutor::Start(ShowViewsWithTween());
    else
        ShowViewsWithoutTween();
    if (self && turn == m_turn) callback();
}

Routine AbstractList::CreateViews() {
    const Ref<AbstractList> self = this;
    const std::uint32_t turn = m_turn;
    OnViewsWillCreate();
    std::vector<RoutineHandle> creations;
    // The creations are started side by side and only then waited for. No more are started once
    // the list is inactive.
    for (int index = 0; index < ItemCount() && Owner().IsActive(); ++index)
        creations.push_back(StartRoutine(CreateView(index, ItemAt(index))));
    // A creation that ended with the list's deactivation is done too.
    while (std::ranges::any_of(creations, &RoutineHandle::IsRunning))
        co_await engine::EndOfFrame();
    if (self && turn == m_turn) OnViewsDidCreate();
}

Routine AbstractList::CreateView(int index, ComponentItemDataRef item, Action callback) {
    const std::uint32_t turn = m_turn;
    Ref<View> made;
    if (baseObject && useViewPool) {
        made = co_await ViewPool::AddOrGetAsyncOperation::Start(baseObject->Name());
    } else if (baseObject) {
        co_await ViewControllerMaker::Instance()->CreateUIViewAsync(baseObject, ListItemView::Class(),
                                                                    [&made](const Ref<View>& view) { made = view; });
    }
    if (turn != m_turn && made) std::exchange(made, nullptr)->Destroy(); // its record isn't listed any more
    // The callback runs whether or not a cell came: SetViewDefault calls it for a cell it takes,
    // and this line does so otherwise, also for an outdated cell destroyed above.
    if (!SetViewDefault(made ? made->GetComponent<ListItemView>() : nullptr, index, item, callback)) callback();
}

bool AbstractList::SetViewDefault(const Cell& view, int index, const ComponentItemDataRef& item,
                                  const Action& callback) {
    if (!view) return false;
    view->SetParent(parent ? parent : Ref<engine::GameObject>(&Owner()));
    view->SetOnClick(ListItemView::Event::Listener::To<&AbstractList::OnSelectedView>(this));
    view->SetSelected(false);
    // Listed before it gets its data, so code that runs on SetIndexAndData already finds the cell
    // in m_views.
    m_views.push_back(view);
    SetViewBase(index, view, item);
    callback();
    return true;
}

void AbstractList::SetViewBase(int index, const Cell& view, const ComponentItemDataRef& item) {
    view->SetIndexAndData(index, item);
}

void AbstractList::RefreshViews() {
    for (int index = 0; std::cmp_less(index, m_views.size()); ++index)
        RefreshView(index);
}

// Only gives an existing cell its item again. It neither makes nor removes cells, so a changed
// number of items needs CreateAndShowViews.
void AbstractList::RefreshView(int index) {
    const Cell view = GetView(index);
    if (const ComponentItemDataRef item = ItemAt(index); view && item) SetViewBase(index, view, item);
}

void AbstractList::RemoveViews() {
    // Raised even when there are no cells, so that creations still under way are discarded.
    ++m_turn;
    for (int index = 0; std::cmp_less(index, m_views.size()); ++index)
        RemoveView(index);
    m_views.clear();
}

void AbstractList::RemoveView(int index) {
    // A pooled cell lives on, and may be another list's by the next call.
    if (const Cell view = GetView(index)) {
        // The place is emptied, not erased, so the other indexes hold: after cell 0 of three goes,
        // the others are still at 1 and 2.
        m_views[static_cast<std::size_t>(index)] = nullptr;
        view->Destroy();
    }
}

// Showing and hiding

RoutineHandle AbstractList::Play(Routine motion) {
    // An inactive list starts nothing and gives back an empty handle.
    return Owner().IsActive() ? StartRoutine(std::move(motion)) : RoutineHandle();
}

Routine AbstractList::ShowViewsWithTween() {
    const Ref<AbstractList> self = this;
    const std::uint32_t turn = m_turn;
    OnViewsWillShow();
    float seconds = 0.0f;
    // Loops over a copy, because m_views can change during the waits.
    for (const Cell& view : std::vector(m_views)) {
        if (!view) continue;
        view->Show(Tween::Yes);
        const Ref<AnimationPlayer> player = view ? view->GetComponent<AnimationPlayer>() : nullptr;
        if (!player) continue;
        // Overwritten by each animated cell, so the wait at the end lasts as long as the last
        // one's animation, or zero seconds if there was none.
        seconds = player->ShowAnimationLength();
        const RoutineHandle motion = Play(player->PlayForwardByCoroutine());
        // Decides cell by cell whether the next one starts after this motion or alongside it.
        if (player->Wait()) co_await motion;
        if (!self || turn != m_turn) co_return; // a pooled cell may be another list's by now
    }
    co_await engine::WaitSeconds(seconds);
    if (self && turn == m_turn) OnViewsDidShow();
}

void AbstractList::ShowViewsWithoutTween() {
    OnViewsWillShow();
    for (const Cell& view : std::vector(m_views)) {
        if (view) view->Show(Tween::No);
        if (const auto player = view ? view->GetComponent<AnimationPlayer>() : nullptr) player->SetPlayedForward();
    }
    OnViewsDidShow();
}

Routine AbstractList::HideViews(Action callback) {
    const Ref<AbstractList> self = this;
    const std::uint32_t turn = ++m_turn; // cells that are still to appear stay away
    OnViewsWillHide();
    float seconds = 0.0f;
    for (const Cell& view : std::vector(m_views)) {
        const Ref<AnimationPlayer> player = view ? view->GetComponent<AnimationPlayer>() : nullptr;
        if (!player || !player->Owner().IsActive()) continue;
        // Without waitAnimation this stays zero, and the list counts as hidden without waiting for
        // the motions that were merely started.
        if (waitAnimation) seconds = player->HideAnimationLength();
        const RoutineHandle motion = Play(player->PlayReverseByCoroutine());
        if (player->Wait()) co_await motion;
        if (!self || turn != m_turn) co_return;
    }
    co_await engine::WaitSeconds(seconds);
    if (!self || turn != m_turn) co_return;
    // Raises m_turn itself, so the check must stand before it; after it, the turn would never
    // match and the callback would be lost.
    if (removeViewsWhenHide) RemoveViews();
    OnViewsDidHide();
    callback();
}

void AbstractList::HideViewsWithoutTween() {
    OnViewsWillHide();
    for (const Cell& view : std::vector(m_views)) {
        if (view) view->Show(Tween::Yes); // a cell is only posed as hidden: it stays switched on
        if (const auto player = view ? view->GetComponent<AnimationPlayer>() : nullptr) player->SetPlayedReverse();
    }
    if (removeViewsWhenHide) RemoveViews();
    OnViewsDidHide();
}

// The selection

void AbstractList::SetSelected(int index) {
    // Going from 2 to 4 unmarks cell 2 and marks cell 4. Choosing 2 again leaves the former cell
    // alone and just marks it once more.
    if (const Cell former = index != m_selectedIndex ? SelectedView() : nullptr) former->SetSelected(false);
    if (const Cell view = GetView(index)) view->SetSelected(true); // a cell that was made anew has lost its mark
    m_selectedIndex = index;
}

void AbstractList::SetDeselected() {
    // The cell is fetched before the index is reset, while the index still points to it.
    if (const Cell view = SelectedView()) view->SetSelected(false);
    m_selectedIndex = -1;
}

void AbstractList::SelectView(const Cell& view) {
    // Takes the same path as a click on the cell.
    if (view) OnSelectedView(view);
}

// Finds the cell by its place in m_views: the third gives 2, an unlisted one -1. With
// showSelected, -1 also takes the mark from the former cell; without it, the stored selection
// stays as it was and only the index is returned.
int AbstractList::TakeSelection(const Cell& view) {
    const auto found = std::ranges::find(m_views, view);
    const int index = found == m_views.end() ? -1 : static_cast<int>(found - m_views.begin());
    if (showSelected) SetSelected(index);
    return index;
}

} // namespace game
