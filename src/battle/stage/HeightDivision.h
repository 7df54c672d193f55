/// Where on a stage actors may stand and walk, cell by cell, and the ways between such places. It knows no heights:
/// those come from the terrain.
///
/// A cell of 0 is free, and no other may be stood on. A path never enters a cell of 1; a straight line never crosses
/// one that has any of its low four bits set.
#pragma once

#include "battle/stage/PathFinderFast.h"
#include "core/ComponentEx.h"

#include <map>

namespace engine {
class ByteReader;
class TextAsset;
} // namespace engine

namespace game {

class HeightDivision : public ComponentEx {
    ENGINE_CLASS(HeightDivision, ComponentEx)

public:
    /// Raises an Error for a file that can't be read; the grid then keeps what was read, and finds no paths.
    void Load(const engine::TextAsset& textAsset);

    /// 1 outside the grid.
    std::uint8_t GetAttribute(const engine::Vector3& pos) const;
    /// The first free point on the way from the target back to the origin; the origin if there is none.
    engine::Vector3 GetPossibleDropAttribute(const engine::Vector3& origPos, const engine::Vector3& targetPos) const;
    /// Blocks or frees the cells that the file lists under that name.
    void EnableDynamicAttribute(const std::string& attributeName, bool enable);

    /// Appends the waypoints, all at the start's height; the last is the target. False when there is no way, and the
    /// target is all that was appended.
    bool FindPath(const engine::Vector3& vPos, const engine::Vector3& vTargetPos,
                  std::vector<engine::Vector3>& listResult);

    // In the grid's own space. Columns run along x, rows against z.

    /// Whether a straight line gets from one point to the other. The cell at its end isn't looked at.
    bool CanDirectNode(const engine::Vector3& vPrev, const engine::Vector3& vCur) const;
    GridCell CalcPos2Offset(float x, float z) const;
    /// The (x, z) of the cell's centre.
    engine::Vector2 CalcOffset2Pos(std::int32_t col, std::int32_t row) const;
    /// From the grid's top left corner.
    engine::Vector2 CalcBlockOffset(float x, float z) const;

    const NavigationGrid& attribute() const { return m_attribute; }
    const engine::Vector2& worldSize() const { return m_worldSize; }
    float blockSize() const { return m_blockSize; }
    /// The x of the left edge and the z of the top edge.
    const engine::Vector2& offset() const { return m_offset; }

protected:
    void OnCreate() override;
    void OnFirstFrame() override;

private:
    void ReadCells(engine::ByteReader& reader);
    void ReadDynamicAttributes(engine::ByteReader& reader);
    void AppendWaypoints(const std::vector<PathFinderNode>& path, const engine::Vector3& start,
                         std::vector<engine::Vector3>& listResult) const;

    engine::AssetRef<engine::TextAsset> loadedAsset;

    NavigationGrid m_attribute;
    std::optional<PathFinderFast> pathFinder;
    engine::Vector2 m_worldSize;
    float m_blockSize = 1.0f;
    engine::Vector2 m_offset;
    GridSpace m_space;
    std::map<std::string, std::vector<GridCell>> dicDynamicAttribute;
};

} // namespace game
