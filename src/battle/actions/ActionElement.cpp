/*
 * Looks up an action's signals by kind or by place in the file, through two indexes built from one
 * sorted list. The look-ups find nothing until SortAndIndexSignals has run, or after Release.
 */
#include "battle/actions/ActionElement.h"

#include "engine/base/StableSort.h"

namespace game {

int ActionElement::GetSignalCount(std::string_view signalName) const {
    const Signals* signals = GetSignals(signalName);
    return signals ? static_cast<int>(signals->size()) : 0;
}

ActionSignal* ActionElement::GetSignal(std::string_view signalName, int index) const {
    // The count is 0 for an unknown kind, so the range test also guards the dereference of a null
    // list.
    return index >= 0 && index < GetSignalCount(signalName) ? (*GetSignals(signalName))[index].get() : nullptr;
}

const ActionElement::Signals* ActionElement::GetSignals(std::string_view signalName) const {
    const auto found = dicSearch.find(signalName);
    return found == dicSearch.end() ? nullptr : &found->second;
}

void ActionElement::GetSignals(std::string_view signalName, Signals& appendTo) const {
    if (const Signals* signals = GetSignals(signalName))
        appendTo.insert(appendTo.end(), signals->begin(), signals->end());
}

ActionSignal* ActionElement::GetSignalByArrayIndex(int arrayIndex) const {
    const auto found = dicSearchByArrayIndex.find(arrayIndex);
    return found == dicSearchByArrayIndex.end() ? nullptr : found->second;
}

void ActionElement::SortAndIndexSignals() {
    // Sorting comes first, because the lists by kind take over this order.
    engine::StableSort(listSignal, [](const auto& left, const auto& right) { return left->CompareTo(*right) < 0; });
    for (const std::shared_ptr<ActionSignal>& signal : listSignal) {
        dicSearch[signal->signalName].push_back(signal);
        // These plain pointers live only as long as listSignal holds the signals. Of two with the
        // same place, the first in firing order is kept.
        dicSearchByArrayIndex.emplace(signal->signalListArrayIndex, signal.get());
    }
}

void ActionElement::Release() {
    dicSearchByArrayIndex.clear();
    dicSearch.clear();
    listSignal.clear();
    isReleased = true;
}

bool AddNames(ActionNames& names, const ActionNames& added) {
    const size_t countBefore = names.size();
    // Testing against the growing list also drops repeats within `added`: {"b", "b"} adds one "b".
    for (const std::string& name : added)
        if (!HasName(names, name)) names.push_back(name);
    return names.size() > countBefore;
}

} // namespace game
