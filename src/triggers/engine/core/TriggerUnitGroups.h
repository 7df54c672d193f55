/// The trigger unit groups that a script knows on its stage: the members of each, and those that died or left.
#pragma once

#include "triggers/engine/core/UnitIdSet.h"

#include <map>

namespace game {

class TriggerUnitGroups {
public:
    /// Whether a group without living members answers with those that died or left.
    enum class SearchHistory { No, Yes };

    /// A copy of the group's members, in their order; none for a group that the script doesn't know.
    std::optional<std::vector<unique::id>> GetUnitListByGroupID(std::int32_t groupID,
                                                                SearchHistory searchHistroy = SearchHistory::No) const;

    /// For a death. A group that the script doesn't know stays unknown.
    void MoveToHistory(std::int32_t groupID, const unique::id& unit);
    /// For a revival.
    void ReturnFromHistory(std::int32_t groupID, const unique::id& unit);

    std::map<std::int32_t, UnitIdSet> dicCreateUnitGroupInfo;
    std::map<std::int32_t, UnitIdSet> dicHistoryRemoveUnitGroupInfo;
};

} // namespace game
