/// Keeps item cells below its object from showing tooltips of certain items.
#pragma once

#include "engine/objects/GameObject.h"
#include "tables/TableEnum.h"

namespace game {

class BlockTooltipByItemType : public engine::Component {
    ENGINE_CLASS(BlockTooltipByItemType, engine::Component)

public:
    enum class BlockType : std::int32_t { BlockAll = 0, BlockSelectedType = 1, ShowOnlySelectedType = 2 };

    bool IsBlock(TableEnum::ItemType itemType) const;

private:
    BlockType blockType = BlockType::BlockAll;
    std::vector<TableEnum::ItemType> itemTypes;
};
ENGINE_ENUM(BlockTooltipByItemType::BlockType)

} // namespace game
