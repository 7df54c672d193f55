/// The player's own profile.
#pragma once

#include "engine/objects/Routine.h"

namespace game {

// TODO: the screen itself.
class UserProfileUI {
public:
    static engine::Routine Open() { co_return; }
};

} // namespace game
