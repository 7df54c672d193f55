#include "engine/fonts/EvenRows.h"

#include <limits>

namespace engine {

namespace {

/// So much unevenness is a break inside of a word worth: up to it, a row may rather end at a mark.
constexpr float RoughnessCost = 0.13f;

constexpr float Unreachable = std::numeric_limits<float>::max();

struct Way {
    float cost = Unreachable;
    std::size_t from = 0;
};

} // namespace

std::vector<BreakPlace> EvenRowEnds(std::span<const BreakPlace> places, float limit, std::size_t rowCount) {
    const std::size_t count = places.size();
    const float evenWidth = places.back().inkEnd / static_cast<float>(rowCount);
    // The best way to each place, for each number of rows.
    std::vector<Way> ways((rowCount + 1) * count);
    ways.front().cost = 0.0f;
    for (std::size_t row = 1; row <= rowCount; ++row) {
        const Way* const above = &ways[(row - 1) * count];
        for (std::size_t end = row; end < count; ++end) {
            Way& way = ways[row * count + end];
            for (std::size_t from = end; from-- > 0;) {
                const float width = places[end].inkEnd - places[from].start;
                if (width > limit) break;
                if (above[from].cost == Unreachable) continue;
                const float unevenness = (width - evenWidth) / limit;
                const float cost = above[from].cost + unevenness * unevenness + places[end].roughness * RoughnessCost;
                if (cost < way.cost) way = {cost, from};
            }
        }
    }

    std::size_t end = count - 1;
    if (ways.back().cost == Unreachable) return {};
    std::vector<BreakPlace> ends(rowCount);
    for (std::size_t row = rowCount; row > 0; --row) {
        ends[row - 1] = places[end];
        end = ways[row * count + end].from;
    }
    return ends;
}

} // namespace engine
