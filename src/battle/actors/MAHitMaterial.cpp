#include "battle/actors/MAHitMaterial.h"

namespace game {

CLASS_TABLE(MAHitMaterial)

} // namespace game
