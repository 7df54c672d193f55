/// What the player gets when the device has no room left.
#pragma once

#include <functional>

namespace game::SundriesFunc {

/// Shows the built-in box. Its button runs the call-back, then takes the player back to the title.
void ShowDiskFullMessageAndReset(std::function<void()> callback = nullptr);

} // namespace game::SundriesFunc
