/// Floats to integers: towards zero, held at the ends of the range, not-a-number as 0.
#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>

namespace engine {

template <std::signed_integral Integer>
Integer Saturate(double value) {
    // Exact as a double, unlike the largest 64-bit integer.
    constexpr double End = -static_cast<double>(std::numeric_limits<Integer>::min());
    if (std::isnan(value)) return 0;
    if (value >= End) return std::numeric_limits<Integer>::max();
    if (value <= -End) return std::numeric_limits<Integer>::min();
    return static_cast<Integer>(value);
}

inline std::int32_t ToInt32(double value) {
    return Saturate<std::int32_t>(value);
}

inline std::int64_t ToInt64(double value) {
    return Saturate<std::int64_t>(value);
}

/// 0.5 gives 0, 1.5 and 2.5 give 2.
template <std::floating_point Number>
Number RoundHalfToEven(Number value) {
    return std::nearbyint(value);
}

} // namespace engine
