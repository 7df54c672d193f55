/// The generator for draws that two clients, or a battle and its replay, must agree on. The same seed gives the same
/// numbers on every machine, so the ranges are worked out here and not by the standard library's distributions.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <random>

namespace game {

class PseudoRandom {
public:
    /// Unless it gets a seed, its first draw takes one from the clock.
    PseudoRandom() = default;
    explicit PseudoRandom(std::int64_t seed) { srand(seed); }

    /// The clock's ticks, or what `seedSource` gives in their place.
    static std::int64_t SeedFromClock();
    /// For a battle that must come out the same each time.
    static inline std::function<std::int64_t()> seedSource;

    /// The one that was set last.
    std::int64_t seed() const { return m_seed; }
    /// Starts the sequence of the seed's low 32 bits.
    void srand(std::int64_t seed);

    /// The next word, 0 to 2^32 - 1.
    std::int64_t rand();
    /// 0 to `range` - 1, for a range of at least 1.
    std::int64_t rand(std::int64_t range);
    /// 0 to 1; rounding can give 1 itself.
    float genrand_real2();

    /// A number from the smaller bound up to, but without, the larger. Equal bounds draw nothing.
    std::int32_t Range(std::int32_t a, std::int32_t b);
    std::int64_t Range(std::int64_t a, std::int64_t b);
    /// A number that runs from `b`, for the word 0, towards `a`.
    float Range(float a, float b);

private:
    std::optional<std::mt19937> m_words;
    std::int64_t m_seed = 0;
};

} // namespace game
