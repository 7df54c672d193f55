/*
 * Registers the two projectile classes and the one reflected field, scriptBase.
 */
#include "battle/abilities/QZProjectile.h"

namespace game {

CLASS_TABLE(IQZProjectile)
CLASS_TABLE(QZProjectile, FIELD(scriptBase))

} // namespace game
