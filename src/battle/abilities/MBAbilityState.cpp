#include "battle/abilities/MBAbilityState.h"

namespace game {

CLASS_TABLE(MBAbilityState)

} // namespace game
