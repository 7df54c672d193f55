#include "ui/framework/making/BlockTooltipByItemType.h"

namespace game {

ENUM_TABLE(BlockTooltipByItemType::BlockType, MEMBER(BlockAll), MEMBER(BlockSelectedType), MEMBER(ShowOnlySelectedType))
CLASS_TABLE(BlockTooltipByItemType, FIELD(blockType), FIELD(itemTypes))

bool BlockTooltipByItemType::IsBlock(TableEnum::ItemType itemType) const {
    const bool isSelected = std::ranges::find(itemTypes, itemType) != itemTypes.end();
    switch (blockType) {
    case BlockType::BlockAll:
        return true;
    case BlockType::BlockSelectedType:
        return isSelected;
    case BlockType::ShowOnlySelectedType:
        return !isSelected;
    }
    return false;
}

} // namespace game
