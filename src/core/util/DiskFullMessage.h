/// What the player gets when the device has no room left.
#pragma once

#include "engine/objects/Routine.h"

#include <functional>

namespace game::SundriesFunc {

/// Shows the built-in box. Its button runs the call-back, then takes the player back to the title.
void ShowDiskFullMessageAndReset(std::function<void()> callback = nullptr);

/// Shows the box to who can't go on without room. It comes again when it is swept away unanswered, as by a change of
/// scenes. This never ends by itself: the way back to the title drops who waits here.
engine::Routine StayBehindDiskFullMessage(std::function<void()> callback);

} // namespace game::SundriesFunc
