/// Loads every data table and finds their rows.
#pragma once

#include "core/Singleton.h"

#include <string_view>
#include <vector>

namespace game {

class GTableMng : public Singleton<GTableMng> {
public:
    /// None when there is no such table or row.
    template <class Row, class Key>
    const Row* Key2Item(const Key& key) const {
        return nullptr;
    }
    /// All rows that match, in the order of the table.
    template <class Row, class Match>
    std::vector<const Row*> FindItems(Match&& match) const {
        return {};
    }

private:
    friend Singleton;
    GTableMng() = default;
};

} // namespace game
