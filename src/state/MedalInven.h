/// The medals that the player owns.
#pragma once

#include <cstdint>

namespace game {

class MedalInven {
public:
    /// One of that character.
    static bool Exists(std::int32_t charListItemID) { return false; }
};

} // namespace game
