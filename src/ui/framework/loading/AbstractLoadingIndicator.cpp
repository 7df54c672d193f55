/*
 * Counts by name who needs the indicator and who wants it out of sight, and shows it only while
 * the first map has entries and the second has none. Show, Hide, AddInvisible and RemoveInvisible
 * change a count and call Appear or Disappear when that condition may have turned. Those two keep
 * the caller's callback in m_owed until the view reports back.
 */
#include "ui/framework/loading/AbstractLoadingIndicator.h"

#include "camera/input/InputHandler.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(AbstractLoadingIndicator, FIELD(withTween))

void AbstractLoadingIndicator::Take(Counts& counts, std::string_view name) {
    // A new name starts at 0 and is raised to 1, so one name taken twice has to be given back
    // twice.
    ++counts.try_emplace(std::string(name)).first->second;
}

void AbstractLoadingIndicator::GiveBack(Counts& counts, std::string_view name) {
    // A name that isn't there is ignored. Entries are removed at zero, because the callers read an
    // empty map as "nobody".
    const auto found = counts.find(name);
    if (found != counts.end() && --found->second == 0) counts.erase(found);
}

bool AbstractLoadingIndicator::Show(std::string_view name, Action onViewDidAppear) {
    // Has to be read before Take, which leaves the map with at least one entry.
    const bool isFirst = m_Counts.empty();
    Take(m_Counts, name);
    if (isFirst && m_InvisibleCounts.empty())
        Appear(std::move(onViewDidAppear));
    else
        onViewDidAppear();
    return isFirst;
}

bool AbstractLoadingIndicator::Hide(std::string_view name, Action onViewDidDisappear) {
    GiveBack(m_Counts, name);
    const bool isLast = m_Counts.empty();
    if (isLast && m_InvisibleCounts.empty())
        Disappear(withTween ? Tween::Yes : Tween::No, std::move(onViewDidDisappear));
    else
        onViewDidDisappear();
    return isLast;
}

bool AbstractLoadingIndicator::AddInvisible(std::string_view name) {
    // Only the first wish to hide it makes a difference, and only while somebody needs it.
    const bool changes = m_InvisibleCounts.empty() && !m_Counts.empty();
    Take(m_InvisibleCounts, name);
    if (changes) Disappear(withTween ? Tween::Yes : Tween::No, {});
    return changes;
}

bool AbstractLoadingIndicator::RemoveInvisible(std::string_view name) {
    GiveBack(m_InvisibleCounts, name);
    const bool isSeen = m_InvisibleCounts.empty() && !m_Counts.empty();
    if (isSeen) Appear({});
    return isSeen;
}

void AbstractLoadingIndicator::ResetView() {
    m_Counts.clear();
    Disappear(Tween::No, {});
}

void AbstractLoadingIndicator::Appear(Action callback) {
    // Pays off the callback of the movement being replaced before m_owed is overwritten; otherwise
    // it would be lost.
    CallOwed();
    m_owed = std::move(callback);
    Show(withTween ? Tween::Yes : Tween::No, {}, {this, [this] { CallOwed(); }});
}

void AbstractLoadingIndicator::Disappear(Tween tween, Action callback) {
    CallOwed();
    m_owed = std::move(callback);
    Hide(tween, {.callback = {this, [this] { CallOwed(); }}});
}

void AbstractLoadingIndicator::OnDisable() {
    View::OnDisable();
    // Touch input is switched back on whenever the view is disabled, so that it doesn't stay
    // blocked without an indicator.
    SetEnableTouch(true);
}

void AbstractLoadingIndicator::OnViewDestroy() {
    // No movement will finish after this, so the waiting callback is called now.
    CallOwed();
    View::OnViewDestroy();
}

void AbstractLoadingIndicator::SetEnableTouch(bool enable) {
    UI::Manager::EnableEventSystem(eventSystemLayer(), enable);
    enable ? InputHandler::Enable() : InputHandler::Disable();
}

} // namespace game
