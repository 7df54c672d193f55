/// Changes a group's alpha evenly over game time, then calls back. Without a time it is done at once.
#pragma once

#include "core/util/Action.h"
#include "engine/canvas/CanvasGroup.h"

namespace game {

engine::Routine FadeAlpha(engine::Ref<engine::CanvasGroup> group, float from, float to, float duration,
                          Action callback);

} // namespace game
