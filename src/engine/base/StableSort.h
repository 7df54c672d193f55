/// A stable sort that survives any comparison: one that is no strict order, changes its mind, or throws.
#pragma once

#include <algorithm>
#include <cstddef>
#include <functional>
#include <iterator>
#include <numeric>
#include <utility>
#include <vector>

namespace engine {

/// Sorts a vector or other random-access range. If `isLess` throws, the items keep their order.
template <class Items, class Less = std::less<>>
void StableSort(Items& items, Less isLess = {}) {
    using Item = typename std::iterator_traits<decltype(std::begin(items))>::value_type;
    const auto first = std::begin(items);
    const std::size_t count = std::size(items);

    // Positions are merged, not items, so a comparison that throws leaves no item moved away.
    std::vector<std::size_t> order(count), merged(count);
    std::iota(order.begin(), order.end(), std::size_t{0});
    for (std::size_t width = 1; width < count; width *= 2) {
        for (std::size_t start = 0; start < count; start += 2 * width) {
            const std::size_t middle = std::min(start + width, count), end = std::min(start + 2 * width, count);
            std::size_t left = start, right = middle;
            for (std::size_t next = start; next < end; ++next) {
                const bool takeRight =
                    left == middle || (right < end && isLess(first[order[right]], first[order[left]]));
                merged[next] = order[takeRight ? right++ : left++];
            }
        }
        order.swap(merged);
    }

    std::vector<Item> sorted;
    sorted.reserve(count);
    for (std::size_t position : order)
        sorted.push_back(std::move(first[position]));
    std::move(sorted.begin(), sorted.end(), first);
}

} // namespace engine
