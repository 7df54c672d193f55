/// Small helpers that server records and requests share.
#pragma once

#include <chrono>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <unordered_set>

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

/// The numbers that are not zero, joined by ",".
std::string MakeStringArray(std::span<const std::int64_t> numbers);

/// Reads a table's "1d 2h 30m", in any order and case, fractions allowed. Numbers without a unit count for nothing;
/// a unit without a number throws.
std::chrono::milliseconds StringToTimeSpan(std::string_view text);

} // namespace game::NetworkCommon::Statics
