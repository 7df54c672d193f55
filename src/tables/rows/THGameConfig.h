/// A value of the game's configuration table, found by its text key.
#pragma once

#include <cstdint>
#include <string>

namespace game {

struct THGameConfig {
    std::int32_t valueInt = 0;
    float valueFloat = 0.0f;
    std::string valueString;
};

} // namespace game
