#include "effects/EffectTable.h"

namespace game {

CLASS_TABLE(EffectTable)

} // namespace game
