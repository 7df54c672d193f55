/// The kinds of ground that a stage has, tile by tile.
#pragma once

#include "battle/stage/GridSpace.h"
#include "core/ComponentEx.h"

namespace game {

class TileAttribute : public ComponentEx {
    ENGINE_CLASS(TileAttribute, ComponentEx)

public:
    struct AttributeInfo {
        ENGINE_RECORD(AttributeInfo)

        std::uint8_t attr = 0;
        std::string name;
    };

    /// 0 outside the area, and before the first frame.
    std::uint8_t GetAttribute(const engine::Vector3& pos) const;
    /// Makes every tile that kind of ground; a name that the stage doesn't have changes nothing.
    void ClearAllAttribute(const std::string& attrName);

    // These take a point in the grid's own space. Columns count from the area's +x edge, rows from its +z edge.

    GridCell CalcPos2Offset(float x, float z) const;
    engine::Vector2 CalcBlockOffset(float x, float z) const;

    engine::Vector2 areaSize{10.0f, 10.0f}; ///< around the object
    float tileSize = 1.0f;
    std::vector<std::uint8_t> attribute; ///< row after row
    std::vector<AttributeInfo> listAttrInfo;

protected:
    void OnFirstFrame() override;

private:
    std::int32_t widthCount = 0;
    std::int32_t heightCount = 0;
    GridSpace m_space;
};

} // namespace game
