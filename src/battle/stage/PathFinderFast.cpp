/*
 * Searches a square grid for a way in four directions, always going on from the open cell with the
 * lowest F. The costs, parents and marks of the cells lie in one table that is kept between
 * searches, and the heap holds only indices into it. Once the end is taken from the heap, the
 * parents are followed back to the start.
 */
#include "battle/stage/PathFinderFast.h"

#include <bit>

namespace game {

namespace {

// The guess counts double, which draws the search towards the end but means that the path found
// need not be the shortest.
constexpr std::int32_t HeuristicWeight = 2;
/// A search gives up after closing this many cells.
constexpr std::int32_t SearchLimit = 2000;
// There are no diagonals. The order settles ties between equal cells, so changing it changes
// paths.
constexpr GridCell Steps[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};

} // namespace

PathFinderFast::PathFinderFast(const NavigationGrid& grid) : mGrid(grid) {
    const auto side = static_cast<std::uint32_t>(grid.side());
    if (!std::has_single_bit(side)) throw engine::Error("Invalid Grid, size in X and Y must be power of 2");
    mGridYLog2 = std::countr_zero(side);
    mCalcGrid.resize(static_cast<std::size_t>(side) * side);
}

const std::vector<PathFinderNode>* PathFinderFast::FindPath(std::int32_t nStartX, std::int32_t nStartY,
                                                            std::int32_t nEndX, std::int32_t nEndY) {
    const GridCell start{nStartX, nStartY};
    const GridCell end{nEndX, nEndY};
    if (!mGrid.Contains(start) || !mGrid.Contains(end)) return nullptr;

    TakeFreshMarks();
    mOpen.clear();
    mClose.clear();
    // The start is its own parent, which is where CollectPath stops.
    mCalcGrid[LocationOf(start)] = {HeuristicWeight, 0, static_cast<std::uint16_t>(start.col),
                                    static_cast<std::uint16_t>(start.row), mOpenNodeValue};
    PushOpen(LocationOf(start));

    std::int32_t closed = 0;
    while (!mOpen.empty()) {
        const std::int32_t location = PopOpen();
        // A cell is pushed again whenever a cheaper way to it is found, so older entries can turn
        // up after it was closed.
        if (mCalcGrid[location].Status == mCloseNodeValue) continue;
        if (location == LocationOf(end)) {
            CollectPath(location);
            return &mClose;
        }
        if (closed > SearchLimit) return nullptr;
        OpenNeighbours(location, end);
        ++closed;
        mCalcGrid[location].Status = mCloseNodeValue;
    }
    return nullptr;
}

void PathFinderFast::TakeFreshMarks() {
    // Marks go up in pairs from 3 and 4 to 253 and 254, enough for 126 searches. The next one
    // clears the table and begins at 3 and 4 again.
    if (mCloseNodeValue > std::numeric_limits<std::uint8_t>::max() - 2) {
        // The marks are used up, and old ones would pass for this search's.
        std::ranges::fill(mCalcGrid, PathFinderNodeFast());
        mOpenNodeValue = 1;
        mCloseNodeValue = 2;
    }
    mOpenNodeValue += 2;
    mCloseNodeValue += 2;
}

void PathFinderFast::OpenNeighbours(std::int32_t location, GridCell end) {
    const GridCell cell = CellOf(location);
    const std::int32_t newG = mCalcGrid[location].G + 1;
    for (const GridCell step : Steps) {
        const GridCell next{cell.col + step.col, cell.row + step.row};
        if (mGrid.Get(next) == NavigationGrid::Blocked) continue;
        PathFinderNodeFast& node = mCalcGrid[LocationOf(next)];
        const bool isKnown = node.Status == mOpenNodeValue || node.Status == mCloseNodeValue;
        // A way of equal cost keeps the earlier parent. A cheaper one reopens even a closed cell,
        // which the doubled guess makes possible.
        if (isKnown && node.G <= newG) continue;

        // For a cell at (3, 4) with the end at (6, 2) the rest is 5, so with a G of 4 its F is 14.
        const std::int32_t rest = std::abs(next.col - end.col) + std::abs(next.row - end.row);
        node = {newG + HeuristicWeight * rest, newG, static_cast<std::uint16_t>(cell.col),
                static_cast<std::uint16_t>(cell.row), mOpenNodeValue};
        PushOpen(LocationOf(next));
    }
}

void PathFinderFast::CollectPath(std::int32_t endLocation) {
    for (GridCell cell = CellOf(endLocation);;) {
        const PathFinderNodeFast& node = mCalcGrid[LocationOf(cell)];
        mClose.push_back({node.F, node.G, cell.col, cell.row, node.PX, node.PY});
        const GridCell parent{node.PX, node.PY};
        if (parent == cell) return;
        cell = parent;
    }
}

void PathFinderFast::PushOpen(std::int32_t location) {
    std::size_t place = mOpen.size();
    mOpen.push_back(location);
    while (place > 0) {
        const std::size_t parent = (place - 1) / 2;
        // Equal cells don't pass each other, so a newcomer stays below an equal parent.
        if (mCalcGrid[mOpen[place]].F >= mCalcGrid[mOpen[parent]].F) return;
        std::swap(mOpen[place], mOpen[parent]);
        place = parent;
    }
}

// The heap must not be empty. The last entry moves to the front and sinks below its cheaper child;
// between equal children the left one is chosen.
std::int32_t PathFinderFast::PopOpen() {
    const std::int32_t best = mOpen.front();
    mOpen.front() = mOpen.back();
    mOpen.pop_back();
    for (std::size_t place = 0;;) {
        std::size_t chosen = place;
        for (const std::size_t child : {2 * place + 1, 2 * place + 2})
            if (child < mOpen.size() && mCalcGrid[mOpen[chosen]].F > mCalcGrid[mOpen[child]].F) chosen = child;
        if (chosen == place) return best;
        std::swap(mOpen[place], mOpen[chosen]);
        place = chosen;
    }
}

} // namespace game
