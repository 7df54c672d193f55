/// The uniform random generator. Game code draws from Random::Shared(); a seeded one of its own repeats its numbers.
#pragma once

#include <cstddef>
#include <cstdint>
#include <iterator>
#include <utility>

namespace engine {

class Random {
public:
    /// Starts at a seed that differs from run to run.
    Random();
    explicit Random(std::uint64_t seed) : m_state(seed) {}

    /// The calling thread's generator.
    static Random& Shared();

    void Seed(std::uint64_t seed) { m_state = seed; }

    /// From `minimum` up to, but without, `end`. An empty range gives `minimum`.
    std::int32_t Range(std::int32_t minimum, std::int32_t end);

    /// Both ends included.
    float Range(float minimum, float maximum);

    template <class Items>
    void Shuffle(Items& items) {
        const auto first = std::begin(items);
        for (std::size_t left = std::size(items); left > 1; --left) {
            std::swap(first[left - 1], first[Below(static_cast<std::uint32_t>(left))]);
        }
    }

private:
    std::uint64_t Next();
    std::uint32_t Below(std::uint32_t end);

    std::uint64_t m_state;
};

} // namespace engine
