/// The kinds of ground that a stage has, tile by tile.
#pragma once

#include "core/ComponentEx.h"

namespace game {

// TODO: the tile under a position.
class TileAttribute : public ComponentEx {
    ENGINE_CLASS(TileAttribute, ComponentEx)

public:
    struct AttributeInfo {
        ENGINE_RECORD(AttributeInfo)

        std::uint8_t attr = 0;
        std::string name;
    };

    /// Makes every tile that kind of ground; a name that the stage doesn't have changes nothing.
    void ClearAllAttribute(const std::string& attrName);

    engine::Vector2 areaSize{10.0f, 10.0f};
    float tileSize = 1.0f;
    std::vector<std::uint8_t> attribute;
    std::vector<AttributeInfo> listAttrInfo;
};

} // namespace game
