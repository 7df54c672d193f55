#include "core/util/CHRandom.h"

#include <algorithm>
#include <bit>
#include <chrono>

namespace game {

CHRandom::CHRandom()
    : CHRandom(static_cast<std::int32_t>(std::chrono::system_clock::now().time_since_epoch().count())) {}

CHRandom::CHRandom(std::int32_t seed) {
    SetSeed(seed);
    LockSeed();
}

void CHRandom::SetSeed(std::int32_t seed) {
    m_stream.seed = seed;
    m_stream.generator.seed(static_cast<std::uint32_t>(seed));
}

std::int32_t CHRandom::Range(std::int32_t smallValue, std::int32_t largeValue) {
    if (smallValue == largeValue) return smallValue;

    const auto start = static_cast<std::uint32_t>(std::min(smallValue, largeValue));
    const std::uint32_t count = static_cast<std::uint32_t>(std::max(smallValue, largeValue)) - start;
    // Draws again rather than taking a remainder, which would favour the small numbers. The standard library's own
    // distributions differ from one library to the next.
    const std::uint32_t mask = ~std::uint32_t{0} >> std::countl_zero(count);
    std::uint32_t offset = 0;
    do {
        offset = static_cast<std::uint32_t>(m_stream.generator()) & mask;
    } while (offset >= count);
    return static_cast<std::int32_t>(start + offset);
}

float CHRandom::Range(float smallValue, float largeValue) {
    const float part = static_cast<float>(m_stream.generator()) * 0x1p-32f;
    return part * smallValue + (1.0f - part) * largeValue;
}

} // namespace game
