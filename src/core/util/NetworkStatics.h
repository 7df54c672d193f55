/// Small helpers that server records and requests share.
#pragma once

#include "engine/base/Random.h"

#include <chrono>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

namespace game::NetworkCommon::Statics {

/// `a` in bits 16 to 23, `b` in bits 0 to 7.
constexpr std::int32_t MakeKey(std::uint8_t a, std::uint8_t b) {
    return a << 16 | b;
}

template <class Items>
bool AnyDuplicates(const Items& items) {
    std::unordered_set<typename Items::value_type> seen;
    for (const auto& item : items) {
        if (!seen.insert(item).second) return true;
    }
    return false;
}

/// The items in a random order, each order as likely as any other.
template <class T>
std::vector<T> Shuffle(std::vector<T> items, engine::Random& random = engine::Random::Shared()) {
    std::vector<T> shuffled;
    for (; !items.empty(); items.pop_back()) {
        std::swap(items[static_cast<std::size_t>(random.Range(0, static_cast<std::int32_t>(items.size())))],
                  items.back());
        shuffled.push_back(std::move(items.back()));
    }
    return shuffled;
}

/// The numbers that are not zero, joined by ",".
std::string MakeStringArray(std::span<const std::int64_t> numbers);

/// Reads a table's "1d 2h 30m", in any order and case, fractions allowed. Numbers without a unit count for nothing;
/// a unit without a number throws.
std::chrono::milliseconds StringToTimeSpan(std::string_view text);

} // namespace game::NetworkCommon::Statics
