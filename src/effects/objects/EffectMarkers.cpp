/*
 * Registers two marker components that have no fields or behaviour.
 */
#include "effects/objects/EffectMarkers.h"

namespace game {

CLASS_TABLE(FixShader)
CLASS_TABLE(SubordinationTransparent)

} // namespace game
