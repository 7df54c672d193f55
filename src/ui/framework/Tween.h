/// Whether something moves into its new place or is there at once.
#pragma once

#include "engine/classes/EnumTable.h"

namespace game {

enum class Tween { No, Yes };
ENGINE_ENUM(Tween)

} // namespace game
