/*
 * Chooses where rows end by the lowest cost, made up of lost width and roughness. EvenRowEnds
 * fills a table of the cheapest ways to each place, one row more at a time, and follows it back
 * from the paragraph's end. RowEndsWithCompany weighs single places for one earlier break. Both
 * give an empty list if nothing fits.
 */
#include "engine/fonts/EvenRows.h"

#include <algorithm>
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
    // Only the paragraph's start can be reached with no rows, so every way begins there.
    ways.front().cost = 0.0f;
    for (std::size_t row = 1; row <= rowCount; ++row) {
        const Way* const above = &ways[(row - 1) * count];
        for (std::size_t end = row; end < count; ++end) {
            Way& way = ways[row * count + end];
            for (std::size_t from = end; from-- > 0;) {
                const float width = places[end].inkEnd - places[from].start;
                // Starts further back only make the row wider, so the search can stop.
                if (width > limit) break;
                if (above[from].cost == Unreachable) continue;
                const float unevenness = (width - evenWidth) / limit;
                // With a limit of 100 and an even width of 80, a row of 60 costs 0.04, while a
                // roughness of 1 costs 0.13.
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

std::vector<BreakPlace> RowEndsWithCompany(std::span<const BreakPlace> places, float limit, std::uint32_t lonely) {
    const BreakPlace& end = places.back();
    const auto present = std::ranges::find(places, lonely, &BreakPlace::glyph);
    if (present == places.end()) return {}; // in the middle of a long word
    const auto cost = [&](const BreakPlace& place) {
        return (present->start - place.start) / limit + place.roughness * RoughnessCost;
    };
    const BreakPlace* best = nullptr;
    // At a tie the later place wins, which keeps the upper row longer. With a limit of 100, going
    // back by 20 to a smooth place costs 0.2 and beats going back by 10 to one of roughness 1, at
    // 0.23.
    for (const BreakPlace& place : std::span(places.begin() + 1, present))
        if (end.inkEnd - place.start <= limit && (!best || cost(place) <= cost(*best))) best = &place;
    return best ? std::vector{*best, end} : std::vector<BreakPlace>();
}

} // namespace engine
