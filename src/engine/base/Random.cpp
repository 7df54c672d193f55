#include "engine/base/Random.h"

#include <random>

namespace engine {

Random::Random() {
    std::random_device device;
    m_state = (static_cast<std::uint64_t>(device()) << 32) | device();
}

Random& Random::Shared() {
    thread_local Random generator;
    return generator;
}

std::int32_t Random::Range(std::int32_t minimum, std::int32_t end) {
    if (end <= minimum) return minimum;
    const std::uint32_t size = static_cast<std::uint32_t>(end) - static_cast<std::uint32_t>(minimum);
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(minimum) + Below(size));
}

float Random::Range(float minimum, float maximum) {
    constexpr std::uint32_t Steps = (1u << 24) - 1;
    const double part = static_cast<double>(Next() >> 40) / Steps;
    return static_cast<float>(minimum * (1 - part) + maximum * part);
}

// SplitMix64: one word of state, any seed is a good one.
std::uint64_t Random::Next() {
    std::uint64_t value = m_state += 0x9E3779B97F4A7C15;
    value = (value ^ (value >> 30)) * 0xBF58476D1CE4E5B9;
    value = (value ^ (value >> 27)) * 0x94D049BB133111EB;
    return value ^ (value >> 31);
}

std::uint32_t Random::Below(std::uint32_t end) {
    // The highest part of the range that `end` doesn't divide would favour small numbers: draw again.
    const std::uint32_t surplus = -end % end;
    for (;;) {
        const std::uint64_t product = (Next() >> 32) * end;
        if (static_cast<std::uint32_t>(product) >= surplus) return static_cast<std::uint32_t>(product >> 32);
    }
}

} // namespace engine
