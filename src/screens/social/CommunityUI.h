/// The screen of the player's friends.
#pragma once

#include "engine/objects/Routine.h"

namespace game {

// TODO: the screen itself.
class CommunityUI {
public:
    static engine::Routine OpenMine() { co_return; }
};

} // namespace game
