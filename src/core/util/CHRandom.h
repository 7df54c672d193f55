/// A random generator with a seed of its own (MT19937): the same seed gives the same numbers on every device.
#pragma once

#include <cstdint>
#include <random>

namespace game {

class CHRandom {
public:
    /// Seeded from the clock.
    CHRandom();
    explicit CHRandom(std::int32_t seed);

    std::int32_t Seed() const { return m_stream.seed; }
    void SetSeed(std::int32_t seed);

    /// From the smaller bound up to, but without, the larger one, in whichever order they come.
    std::int32_t Range(std::int32_t smallValue, std::int32_t largeValue);
    /// Both bounds included.
    float Range(float smallValue, float largeValue);

    /// Remembers where the stream of numbers stands; unlocking goes back there.
    void LockSeed() { m_locked = m_stream; }
    void UnlockSeed() { m_stream = m_locked; }

private:
    struct Stream {
        std::mt19937 generator;
        std::int32_t seed = 0;
    };

    Stream m_stream;
    Stream m_locked;
};

} // namespace game
