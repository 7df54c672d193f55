/// For what comes up amid touches for something else. None of them is an answer to what the player hasn't seen yet.
#pragma once

#include "engine/objects/Component.h"

namespace game {

/// Keeps the object's buttons from being pressed until it has been in sight for a moment. That begins when the player
/// comes back to the window: the click that does it presses none. For a component of the object to start: the buttons
/// are free again also when it is hidden meanwhile.
engine::Routine TakeAnswersOnceSeen(engine::Ref<engine::GameObject> object);

} // namespace game
