/*
 * Resets a stage's whole tile grid to one named kind of ground; where two entries share the name,
 * the first one counts.
 */
#include "battle/flow/TileAttribute.h"

namespace game {

CLASS_TABLE_NAMED("TileAttribute.AttributeInfo", TileAttribute::AttributeInfo, FIELD(attr), FIELD(name))
CLASS_TABLE(TileAttribute, FIELD(areaSize), FIELD(tileSize), FIELD(attribute), FIELD(listAttrInfo))

void TileAttribute::ClearAllAttribute(const std::string& attrName) {
    const auto kind = std::ranges::find(listAttrInfo, attrName, &AttributeInfo::name);
    if (kind != listAttrInfo.end()) std::ranges::fill(attribute, kind->attr);
}

} // namespace game
