/*
 * Keeps what has been read of one action file and tells whether that covers a holder's needs. Add
 * appends actions and notes which groups are complete, and IsEnoughFor goes by those notes. The
 * values of dicSearch are indices into listActionElement, so actions are appended or replaced in
 * place; reordering the list would break the look-ups.
 */
#include "battle/actions/ActionContainer.h"

namespace game {

bool ActionContainer::IsEnoughFor(const ActionNames& groups, const ActionNames& forced) const {
    if (!forced.empty())
        return std::ranges::all_of(forced, [&](const std::string& name) { return dicSearch->contains(name); });
    if (groups.empty()) return isWhole;
    // Each group must be both read completely and in use. If the file is whole but only group a is
    // in use, asking for b fails.
    return std::ranges::all_of(groups, [&](const std::string& group) {
        return (isWhole || HasName(wholeGroups, group)) &&
               (listUsingElement.empty() || HasName(listUsingElement, group));
    });
}

bool ActionContainer::Lacks(std::string_view group, std::string_view name, const ActionNames& groups,
                            const ActionNames& forced) const {
    if (!forced.empty()) return HasName(forced, name) && !dicSearch->contains(name);
    if (!groups.empty() && !HasName(groups, group)) return false;
    // The same name in another group doesn't count as present.
    return std::ranges::none_of(*listActionElement, [&](const std::shared_ptr<ActionElement>& element) {
        return element->name == name && element->usingGroup == group;
    });
}

void ActionContainer::Add(const ActionElements& elements, const ActionNames& groups, const ActionNames& forced) {
    for (const std::shared_ptr<ActionElement>& element : elements) {
        // With 4 actions held, a new name gets index 4. A known name keeps its first index.
        const bool isNewName =
            dicSearch->try_emplace(element->name, static_cast<int>(listActionElement->size())).second;
        if (isNewName || forced.empty()) listActionElement->push_back(element);
    }

    // An empty list means all are in use; adding names to it would shut out the other groups.
    const bool usesAll = isWhole && listUsingElement.empty();
    if (!usesAll) AddNames(listUsingElement, groups);
    if (!forced.empty()) return;
    AddNames(wholeGroups, groups);
    if (!groups.empty()) return;
    isWhole = true;
    listUsingElement.clear();
}

bool ActionContainer::Borrow(const std::shared_ptr<ActionContainer>& lender, const std::string& actionName) {
    const auto lent = lender->dicSearch->find(actionName);
    if (lent == lender->dicSearch->end()) return false;
    const std::shared_ptr<ActionElement> element = (*lender->listActionElement)[lent->second];

    const auto [own, isNewName] = dicSearch->try_emplace(actionName, static_cast<int>(listActionElement->size()));
    if (isNewName)
        listActionElement->push_back(element);
    else if ((*listActionElement)[own->second]->isReleased) // a kept file has outlived its lender
        (*listActionElement)[own->second] = element;
    else
        return false;

    borrowed.push_back(element);
    // False here concerns the lender, which is listed already; the action itself has been taken.
    if (std::ranges::count(lenders, lender) > 0) return false;
    lenders.push_back(lender);
    return true;
}

bool ActionContainer::IsBorrowed(const std::shared_ptr<ActionElement>& element) const {
    return std::ranges::count(borrowed, element) > 0;
}

} // namespace game
