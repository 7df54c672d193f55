#include "battle/flow/PseudoRandom.h"

#include <algorithm>
#include <bit>
#include <chrono>

namespace game {

void PseudoRandom::srand(std::int64_t seed) {
    m_seed = seed;
    m_words.emplace(static_cast<std::uint32_t>(seed));
}

std::int64_t PseudoRandom::SeedFromClock() {
    if (seedSource) return seedSource();
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
    return std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch()).count();
}

std::int64_t PseudoRandom::rand() {
    if (!m_words) srand(SeedFromClock());
    return static_cast<std::int64_t>((*m_words)());
}

std::int64_t PseudoRandom::rand(std::int64_t range) {
    // The mask covers the range itself, not the largest result: peers count on the number of words drawn.
    const std::int64_t mask = (std::int64_t{1} << std::bit_width(static_cast<std::uint32_t>(range))) - 1;
    while (true)
        if (const std::int64_t word = rand() & mask; word < range) return word;
}

float PseudoRandom::genrand_real2() {
    return static_cast<float>(rand()) * 0x1p-32f;
}

std::int32_t PseudoRandom::Range(std::int32_t a, std::int32_t b) {
    return static_cast<std::int32_t>(Range(std::int64_t{a}, std::int64_t{b}));
}

std::int64_t PseudoRandom::Range(std::int64_t a, std::int64_t b) {
    if (a == b) return b;
    const auto [low, high] = std::minmax(a, b);
    return low + rand(high - low);
}

float PseudoRandom::Range(float a, float b) {
    const float share = genrand_real2();
    return share * a + (1.0f - share) * b;
}

} // namespace game
