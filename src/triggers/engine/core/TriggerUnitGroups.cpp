#include "triggers/engine/core/TriggerUnitGroups.h"

namespace game {

std::optional<std::vector<unique::id>> TriggerUnitGroups::GetUnitListByGroupID(std::int32_t groupID,
                                                                               SearchHistory searchHistroy) const {
    const bool searchesHistory = searchHistroy == SearchHistory::Yes;
    const auto members = dicCreateUnitGroupInfo.find(groupID);
    if (members != dicCreateUnitGroupInfo.end() && !(searchesHistory && members->second.empty()))
        return members->second.ToList();

    const auto former = dicHistoryRemoveUnitGroupInfo.find(groupID);
    if (!searchesHistory || former == dicHistoryRemoveUnitGroupInfo.end()) return std::nullopt;
    return former->second.ToList();
}

void TriggerUnitGroups::MoveToHistory(std::int32_t groupID, const unique::id& unit) {
    const auto members = dicCreateUnitGroupInfo.find(groupID);
    if (members == dicCreateUnitGroupInfo.end()) return;
    members->second.Remove(unit);
    dicHistoryRemoveUnitGroupInfo[groupID].Add(unit);
}

void TriggerUnitGroups::ReturnFromHistory(std::int32_t groupID, const unique::id& unit) {
    const auto former = dicHistoryRemoveUnitGroupInfo.find(groupID);
    if (former == dicHistoryRemoveUnitGroupInfo.end()) return;
    former->second.Remove(unit);
    dicCreateUnitGroupInfo[groupID].Add(unit);
}

} // namespace game
