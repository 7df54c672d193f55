/// One action file in the cache: the actions that have been read of it so far.
#pragma once

#include "battle/actions/ActionBase.h"

namespace game {

struct ActionContainer {
    /// Whether it has the forced actions; without such, all actions of the groups. No groups mean all.
    bool IsEnoughFor(const ActionNames& groups, const ActionNames& forced) const;
    /// Whether a load for these groups or forced actions has to read that action.
    bool Lacks(std::string_view group, std::string_view name, const ActionNames& groups,
               const ActionNames& forced) const;
    /// Takes in what such a load has read.
    void Add(const ActionElements& elements, const ActionNames& groups, const ActionNames& forced);

    /// Lists an action of another file, unless it has one of that name. True when it keeps the caller's reference to
    /// the lender, as it does for the first action that it borrows from each.
    bool Borrow(const std::shared_ptr<ActionContainer>& lender, const std::string& actionName);
    bool IsBorrowed(const std::shared_ptr<ActionElement>& element) const;

    int refCount = 0;
    std::string fileName;
    // Holders share these two.
    std::shared_ptr<ActionElements> listActionElement = std::make_shared<ActionElements>();
    std::shared_ptr<ActionSearchMap> dicSearch = std::make_shared<ActionSearchMap>();
    ActionNames listUsingElement; ///< the groups in use; empty for all
    ActionBase::CheckHooks CheckPostSignalFunc;
    engine::Ref<engine::GameObject> rootHierarchy; ///< shows the file in the tree of objects

    // What has been read without leaving an action out.
    ActionNames wholeGroups;
    bool isWhole = false;

    ActionElements borrowed;
    std::vector<std::shared_ptr<ActionContainer>> lenders;
};

} // namespace game
