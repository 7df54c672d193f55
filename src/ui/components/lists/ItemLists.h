/// The records that lists show, and when two of them count as the same.
#pragma once

#include "records/ComponentItemData.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace game {

template <class T>
using ItemListOf = std::vector<std::shared_ptr<T>>;
/// A list that its maker and a list component both hold: each sees what the other does to it. Null for no list.
template <class T>
using SharedItemListOf = std::shared_ptr<ItemListOf<T>>;

/// By the record's `Equals` where its class has one, which is asked of `held`; else by identity.
template <class T>
bool IsSameRecord(const std::shared_ptr<T>& held, const std::shared_ptr<T>& other) {
    if constexpr (requires { held->Equals(*other); })
        if (held && other) return held->Equals(*other);
    return held == other;
}

/// The place of the first record that `matches`, or -1.
template <class T, class Predicate>
int FindRecordIndex(const ItemListOf<T>& items, Predicate matches) {
    const auto found = std::ranges::find_if(items, matches);
    return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

template <class T>
int IndexOfRecord(const ItemListOf<T>& items, const std::shared_ptr<T>& record) {
    return FindRecordIndex(items, [&](const std::shared_ptr<T>& held) { return IsSameRecord(held, record); });
}

} // namespace game
