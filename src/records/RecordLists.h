/// Searches and sorts lists of shared records.
#pragma once

#include "engine/base/StableSort.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace game {

/// The first whose member has that value; null for none.
template <class Record>
std::shared_ptr<Record> FindRecord(const std::vector<std::shared_ptr<Record>>& records, const auto& value,
                                   auto member) {
    const auto found = std::ranges::find(records, value, member);
    return found == records.end() ? nullptr : *found;
}

/// From the smallest member up. Equal records keep their order.
template <class Record>
void SortRecords(std::vector<std::shared_ptr<Record>>& records, auto member) {
    engine::StableSort(records, [member](const auto& first, const auto& second) {
        return std::invoke(member, first) < std::invoke(member, second);
    });
}

} // namespace game
