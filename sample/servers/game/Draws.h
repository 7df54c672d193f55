/// Chance, by the weights of a table.
#pragma once

#include "sample/servers/game/Call.h"

namespace standin {

/// One of the rows, each as likely as its `prob` says. Refuses when none has a chance.
template <class Row>
const Row& DrawRow(Call& call, const std::vector<const Row*>& rows) {
    std::int32_t total = 0;
    for (const Row* row : rows)
        total += row->prob;
    Require(total > 0);
    std::int32_t left = call.world.random.Range(0, total);
    return **std::ranges::find_if(rows, [&](const Row* row) { return (left -= row->prob) < 0; });
}

} // namespace standin
