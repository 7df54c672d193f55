/// Breaks a paragraph into rows that are about as long as one another, where it reads well.
#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace engine {

/// Where a row may end and the next one start. The first place is the paragraph's start, the last its end.
struct BreakPlace {
    std::uint32_t glyph = 0; ///< The first of the next row.
    float inkEnd = 0.0f;     ///< Where the row before it ends, blanks left out.
    float start = 0.0f;      ///< Where the next row starts.
    float roughness = 0.0f;  ///< As `BreakRoughness` says.
};

/// The places at which the rows end, the paragraph's end included. None if no such rows keep within the limit.
std::vector<BreakPlace> EvenRowEnds(std::span<const BreakPlace> places, float limit, std::size_t rowCount);

/// The same for two rows, the upper of which stays as long as it can. `lonely` is where its last word ends now.
std::vector<BreakPlace> RowEndsWithCompany(std::span<const BreakPlace> places, float limit, std::uint32_t lonely);

} // namespace engine
