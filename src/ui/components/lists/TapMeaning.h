/// What quick taps are for: tells the pointer which of two things under a finger are the same to the player.
#pragma once

#include "engine/canvas/widgets/Taps.h"

namespace game {

/// A list fills the same cells with one record after another. After a change it may also show the same things by new
/// records, and on other cells. Who taps on "Back" through several screens means each.
engine::Taps::Meaning TapMeaningOf(const engine::GameObject& object);

} // namespace game
