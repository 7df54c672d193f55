/// How often the interface looks whether something that it waits for is done.
#pragma once

#include "engine/objects/Routine.h"

namespace game::UI::Constants {

/// In real time: a paused game must not keep a list from appearing.
inline constexpr engine::WaitRealSeconds WaitForLoading{0.1f};

} // namespace game::UI::Constants
