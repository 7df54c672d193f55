/*
 * Tells which kind of ground lies under a position. The first frame fixes the tile counts and the
 * grid's space; a lookup then takes the position into that space, turns it into a column and a
 * row, and reads the flat list. Later changes to tileSize don't alter the counts.
 */
#include "battle/stage/TileAttribute.h"

#include "engine/base/Saturate.h"

namespace game {

CLASS_TABLE_NAMED("TileAttribute.AttributeInfo", TileAttribute::AttributeInfo, FIELD(attr), FIELD(name))
CLASS_TABLE(TileAttribute, FIELD(areaSize), FIELD(tileSize), FIELD(attribute), FIELD(listAttrInfo))

void TileAttribute::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    widthCount = engine::ToInt32(areaSize.x / tileSize);
    heightCount = engine::ToInt32(areaSize.y / tileSize);
    m_space = GridSpace(Owner());
}

engine::Vector2 TileAttribute::CalcBlockOffset(float x, float z) const {
    // This comes to half the area minus the coordinate: with an area of 10, x = 5 gives 0 and x =
    // -5 gives 10.
    return {areaSize.x - (x + areaSize.x / 2.0f), areaSize.y - (z + areaSize.y / 2.0f)};
}

GridCell TileAttribute::CalcPos2Offset(float x, float z) const {
    const engine::Vector2 fromCorner = CalcBlockOffset(x, z);
    return {engine::ToInt32(fromCorner.x / (areaSize.x / static_cast<float>(widthCount))),
            engine::ToInt32(fromCorner.y / (areaSize.y / static_cast<float>(heightCount)))};
}

std::uint8_t TileAttribute::GetAttribute(const engine::Vector3& pos) const {
    const engine::Vector3 point = m_space.ToGrid(pos);
    const auto [col, row] = CalcPos2Offset(point.x, point.z);
    if (col < 0 || col >= widthCount || row < 0 || row >= heightCount) return 0;
    const std::size_t index = col + static_cast<std::size_t>(widthCount) * row;
    // Tiles that the list is too short for count as 0.
    return index < attribute.size() ? attribute[index] : 0;
}

void TileAttribute::ClearAllAttribute(const std::string& attrName) {
    const auto kind = std::ranges::find(listAttrInfo, attrName, &AttributeInfo::name);
    if (kind != listAttrInfo.end()) std::ranges::fill(attribute, kind->attr);
}

} // namespace game
