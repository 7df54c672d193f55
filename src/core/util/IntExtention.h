/// Ratios as tables hold them: whole numbers in ten-thousandths.
#pragma once

#include "engine/base/NumberFormat.h"

#include <cstdint>
#include <string>

namespace game::IntExtention {

/// 10000 is 1.
constexpr float MillionPercent(std::int32_t value) {
    return static_cast<float>(value) * 0.0001f;
}

/// 12345 gives "1.23".
inline std::string ToStringPercent(std::int32_t value) {
    return engine::ToText(MillionPercent(value), "N2");
}

} // namespace game::IntExtention
