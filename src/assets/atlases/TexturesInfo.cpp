/*
 * Registers the grid size and the textures as the asset's fields.
 */
#include "assets/atlases/TexturesInfo.h"

namespace game {

CLASS_TABLE(TexturesInfo, FIELD(column), FIELD(row), FIELD(textures))

} // namespace game
