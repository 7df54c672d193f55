/*
 * Turns a text asset into a square grid of byte cells, and answers from it where a point may be
 * placed and how to walk between two points. Loading fills the cells and the named sets first and
 * makes the path finder last, as that keeps a reference to the grid. World positions are moved
 * into the grid's space, then to a column and a row. A path comes back as cells, is thinned out by
 * trying straight lines, and returns to the world as waypoints. Switching a named set changes the
 * same cells, so the next search sees it.
 */
#include "battle/stage/HeightDivision.h"

#include "engine/base/ByteReader.h"
#include "engine/base/Saturate.h"
#include "engine/content/TextAsset.h"

#include <bit>
#include <cmath>

namespace game {

CLASS_TABLE(HeightDivision, FIELD(loadedAsset))

namespace {

constexpr std::uint32_t SmallestGridSide = 4;
constexpr std::int32_t LargestGridSide = 2048;
// A cell of 2 can be entered by the search but stops a line, while one of 16 stops neither.
constexpr std::uint8_t BitsThatStopLines = 0x0F;
/// A search goes over the stage in steps of a cell, so smaller ones would never let it end.
constexpr float SmallestBlockSize = 0.01f;

} // namespace

void HeightDivision::OnCreate() {
    ComponentEx::OnCreate();
    if (loadedAsset) Load(*loadedAsset);
}

void HeightDivision::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    // The object's place is taken once, here. Until then world positions count as grid positions,
    // and later moves of the object have no effect.
    m_space = GridSpace(Owner());
}

// The file: offset, size and block size as five floats; the cells, a byte each; their heights, a float each; the named
// sets of cells.

void HeightDivision::Load(const engine::TextAsset& textAsset) {
    // The finder goes first because it refers to m_attribute and its tables fit the old side. It
    // stays empty if anything below throws, which is how FindPath knows that there is no usable
    // grid.
    pathFinder.reset();
    m_attribute = {};
    dicDynamicAttribute.clear();

    engine::ByteReader reader(textAsset.Bytes());
    // Values in braces are read from left to right, so x comes before y as in the file.
    m_offset = {reader.ReadFloat(), reader.ReadFloat()};
    m_worldSize = {reader.ReadFloat(), reader.ReadFloat()};
    const float blockSize = reader.ReadFloat();
    // Written as a negation so that NaN, which fails every comparison, is refused too. Infinity
    // passes here and is caught by the loop below.
    if (!(blockSize >= SmallestBlockSize)) throw engine::Error(textAsset.Name() + ": the grid's cells have no size");
    for (const float number : {m_offset.x, m_offset.y, m_worldSize.x, m_worldSize.y, blockSize})
        if (!std::isfinite(number)) throw engine::Error(textAsset.Name() + ": the grid has no place or no end");
    m_blockSize = blockSize;
    ReadCells(reader);
    ReadDynamicAttributes(reader);
    pathFinder.emplace(m_attribute);
}

void HeightDivision::ReadCells(engine::ByteReader& reader) {
    const std::int32_t columns = engine::ToInt32((m_worldSize.x + 1.0f) / m_blockSize);
    const std::int32_t rows = engine::ToInt32((m_worldSize.y + 1.0f) / m_blockSize);
    const auto [shorter, longer] = std::minmax(columns, rows);
    if (shorter < 0 || longer > LargestGridSide)
        throw engine::Error(Name() + ": a grid can't have " + std::to_string(columns) + " by " + std::to_string(rows) +
                            " cells");

    // The finder accepts only a power of 2, so 42 columns by 30 rows get a side of 64. The cells
    // beyond the file's own stay blocked, and an empty grid still gets a side of 4.
    const std::uint32_t side = std::max(std::bit_ceil(static_cast<std::uint32_t>(longer)), SmallestGridSide);
    m_attribute = NavigationGrid(static_cast<std::int32_t>(side), NavigationGrid::Blocked);
    for (std::int32_t row = 0; row < rows; ++row)
        for (std::int32_t col = 0; col < columns; ++col)
            m_attribute.Set({col, row}, reader.ReadUInt8());
    // The heights aren't kept, but must be read past to reach the named sets.
    reader.ReadBytes(sizeof(float) * columns * rows);
}

void HeightDivision::ReadDynamicAttributes(engine::ByteReader& reader) {
    for (std::size_t left = reader.ReadCount(1 + sizeof(std::int32_t)); left > 0; --left) {
        const std::string name = reader.ReadText();
        std::vector<GridCell> cells(reader.ReadCount(2 * sizeof(std::int16_t)));
        for (GridCell& cell : cells)
            cell = {reader.ReadInt16(), reader.ReadInt16()};
        if (!dicDynamicAttribute.emplace(name, std::move(cells)).second)
            throw engine::Error(Name() + ": the grid has two sets of cells called " + name);
    }
}

// Cells

engine::Vector2 HeightDivision::CalcBlockOffset(float x, float z) const {
    // The size cancels out, but decides how the sum is rounded.
    return {x - m_offset.x, m_worldSize.y - (m_worldSize.y + (z - m_offset.y))};
}

// With the offset at (-10, 10) and cells of 0.5, the point (-8.9, 9.4) is 1.1 and 0.6 from the
// corner, so it falls in column 2, row 1. CalcOffset2Pos gives that cell's centre as (-8.75,
// 9.25).
GridCell HeightDivision::CalcPos2Offset(float x, float z) const {
    const engine::Vector2 fromCorner = CalcBlockOffset(x, z);
    return {engine::ToInt32(fromCorner.x / m_blockSize), engine::ToInt32(fromCorner.y / m_blockSize)};
}

engine::Vector2 HeightDivision::CalcOffset2Pos(std::int32_t col, std::int32_t row) const {
    return {m_offset.x + static_cast<float>(col) * m_blockSize + m_blockSize / 2.0f,
            m_offset.y - static_cast<float>(row) * m_blockSize - m_blockSize / 2.0f};
}

std::uint8_t HeightDivision::GetAttribute(const engine::Vector3& pos) const {
    const engine::Vector3 point = m_space.ToGrid(pos);
    return m_attribute.Get(CalcPos2Offset(point.x, point.z));
}

engine::Vector3 HeightDivision::GetPossibleDropAttribute(const engine::Vector3& origPos,
                                                         const engine::Vector3& targetPos) const {
    const float distance = engine::Distance(origPos, targetPos);
    const engine::Vector3 back = engine::Normalize(origPos - targetPos);
    const std::int32_t steps = engine::ToInt32(distance / m_blockSize);
    // The step is stretched to make the last point the origin: a distance of 3 with cells of 0.5
    // gives 6 steps and 7 points. With no steps only the target is tried, and the division by zero
    // is avoided.
    const float step = steps == 0 ? 0.0f : distance / static_cast<float>(steps);
    // The index is wider than steps, since a 32-bit one could never exceed the largest value of
    // steps.
    for (std::int64_t index = 0; index <= steps; ++index) {
        const engine::Vector3 point = targetPos + back * (step * static_cast<float>(index));
        if (GetAttribute(point) == NavigationGrid::Free) return point;
    }
    return origPos;
}

void HeightDivision::EnableDynamicAttribute(const std::string& attributeName, bool enable) {
    const auto found = dicDynamicAttribute.find(attributeName);
    if (found == dicDynamicAttribute.end()) return;
    // Cells outside the grid are ignored by Set. Freeing writes 0 whatever value the file gave the
    // cell, and a cell listed under two names follows the latest call.
    for (const GridCell cell : found->second)
        m_attribute.Set(cell, enable ? NavigationGrid::Blocked : NavigationGrid::Free);
}

// Paths

bool HeightDivision::FindPath(const engine::Vector3& vPos, const engine::Vector3& vTargetPos,
                              std::vector<engine::Vector3>& listResult) {
    const engine::Vector3 target{vTargetPos.x, vPos.y, vTargetPos.z};
    const engine::Vector3 start = m_space.ToGrid(vPos);
    const engine::Vector3 end = m_space.ToGrid(target);
    const GridCell from = CalcPos2Offset(start.x, start.z);
    const GridCell to = CalcPos2Offset(end.x, end.z);
    const auto* path = pathFinder ? pathFinder->FindPath(from.col, from.row, to.col, to.row) : nullptr;

    // One or two cells mean that the target is in the same cell or the next, so no waypoint is
    // needed before it. On longer paths the exact target takes the place of the last waypoint.
    if (path && path->size() >= 3) {
        AppendWaypoints(*path, start, listResult);
        listResult.pop_back();
    }
    listResult.push_back(target);
    return path != nullptr;
}

/// Thins the path out to the last cells that a straight line reaches. At least one is appended.
void HeightDivision::AppendWaypoints(const std::vector<PathFinderNode>& path, const engine::Vector3& start,
                                     std::vector<engine::Vector3>& listResult) const {
    engine::Vector3 reference = start;
    std::optional<engine::Vector3> candidate;
    // The path runs from the end back to the start, so it is walked from its last element down.
    for (std::ptrdiff_t index = std::ssize(path) - 1; index >= 0; --index) {
        const engine::Vector2 centre = CalcOffset2Pos(path[index].X, path[index].Y);
        const engine::Vector3 point{centre.x, start.y, centre.y};
        if (index > 0 && CanDirectNode(reference, point)) {
            candidate = point;
        } else if (index > 0 && candidate) {
            // The farthest cell reached so far becomes a waypoint, and the next lines are drawn
            // from it.
            reference = *std::exchange(candidate, std::nullopt);
            listResult.push_back(m_space.ToWorld(reference));
            --index;
        } else {
            listResult.push_back(m_space.ToWorld(point));
        }
    }
}

bool HeightDivision::CanDirectNode(const engine::Vector3& vPrev, const engine::Vector3& vCur) const {
    const engine::Vector2 way{vCur.x - vPrev.x, vCur.z - vPrev.z};
    // Points are tried one cell size apart, beginning with vPrev itself. A way of 2.6 with cells
    // of 0.5 is tried at 0, 0.5, 1, 1.5 and 2.
    const engine::Vector2 step = engine::Normalize(way) * m_blockSize;
    engine::Vector2 point{vPrev.x, vPrev.z};
    for (std::int32_t left = engine::ToInt32(engine::Length(way) / m_blockSize); left > 0; --left, point += step)
        if (m_attribute.Get(CalcPos2Offset(point.x, point.y)) & BitsThatStopLines) return false;
    return true;
}

} // namespace game
