/// The screen on which new medals are drawn.
#pragma once

#include "engine/objects/Routine.h"

namespace game {

// TODO: the screen itself.
class GachaUI {
public:
    static engine::Routine Open() { co_return; }
};

} // namespace game
