/// The A* search over a stage's cells. Both sides of a match must find the same path, so the order in which equal
/// candidates come up is part of what it does.
#pragma once

#include "battle/stage/GridSpace.h"

namespace game {

/// A square of cells.
class NavigationGrid {
public:
    static constexpr std::uint8_t Free = 0;
    static constexpr std::uint8_t Blocked = 1;

    NavigationGrid() = default;
    NavigationGrid(std::int32_t side, std::uint8_t value)
        : m_side(side), m_cells(static_cast<std::size_t>(side) * side, value) {}

    std::int32_t side() const { return m_side; }
    bool Contains(GridCell cell) const {
        return cell.col >= 0 && cell.col < m_side && cell.row >= 0 && cell.row < m_side;
    }
    /// All around the grid is blocked, and stays so.
    std::uint8_t Get(GridCell cell) const { return Contains(cell) ? m_cells[cell.row * m_side + cell.col] : Blocked; }
    void Set(GridCell cell, std::uint8_t value) {
        if (Contains(cell)) m_cells[cell.row * m_side + cell.col] = value;
    }

private:
    std::int32_t m_side = 0;
    std::vector<std::uint8_t> m_cells;
};

struct PathFinderNode {
    std::int32_t F = 0; ///< the steps from the start, and the guess for the rest
    std::int32_t G = 0; ///< the steps from the start
    std::int32_t X = 0;
    std::int32_t Y = 0;
    std::int32_t PX = 0; ///< the cell before it; the start's is itself
    std::int32_t PY = 0;
};

class PathFinderFast {
public:
    /// The grid must outlive it, and later changes to its cells count. Raises an Error unless its side is a power of 2.
    explicit PathFinderFast(const NavigationGrid& grid);

    /// The cells from the end back to the start, good until the next search. Null when there is no way, or none was
    /// found within the search's limit.
    const std::vector<PathFinderNode>* FindPath(std::int32_t nStartX, std::int32_t nStartY, std::int32_t nEndX,
                                                std::int32_t nEndY);

private:
    struct PathFinderNodeFast {
        std::int32_t F = 0;
        std::int32_t G = 0;
        std::uint16_t PX = 0;
        std::uint16_t PY = 0;
        std::uint8_t Status = 0;
    };

    void TakeFreshMarks();
    void OpenNeighbours(std::int32_t location, GridCell end);
    void CollectPath(std::int32_t endLocation);
    std::int32_t LocationOf(GridCell cell) const { return (cell.row << mGridYLog2) + cell.col; }
    GridCell CellOf(std::int32_t location) const { return {location & (mGrid.side() - 1), location >> mGridYLog2}; }

    // The open cells are a heap by their F, which may fall while a cell is in it.
    void PushOpen(std::int32_t location);
    std::int32_t PopOpen();

    const NavigationGrid& mGrid;
    std::int32_t mGridYLog2 = 0;
    std::vector<PathFinderNodeFast> mCalcGrid;
    std::vector<std::int32_t> mOpen;
    std::vector<PathFinderNode> mClose;
    // Each search has marks of its own, so the cells needn't be cleared for it.
    std::uint8_t mOpenNodeValue = 1;
    std::uint8_t mCloseNodeValue = 2;
};

} // namespace game
