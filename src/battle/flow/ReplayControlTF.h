/// Plays a recorded battle back. Its `doUpdate` is on while it does.
#pragma once

#include "core/ComponentEx.h"
#include "core/ITFBase.h"

namespace game {

// TODO: play battles back.
class ReplayControlTF : public ComponentEx, public ITFBase {
    ENGINE_CLASS(ReplayControlTF, ComponentEx)
};

} // namespace game
