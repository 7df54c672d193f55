/// The two sides of a battle.
#pragma once

#include <cstdint>

namespace game {

enum class Team : std::int32_t { Ally = 0, Enemy = 1 };

} // namespace game
