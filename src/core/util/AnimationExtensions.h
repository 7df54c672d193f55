/// Clips that play while the game stands still.
#pragma once

#include "engine/objects/Ref.h"
#include "engine/objects/Routine.h"

#include <string>

namespace engine {
class ClipPlayer;
} // namespace engine

namespace game {

// Both end with the clip; one that repeats goes on until another is played. From then on the player goes by real time,
// until somebody sets its clock back.

/// From the clip's beginning.
engine::Routine PlayUnscaled(engine::Ref<engine::ClipPlayer> player, std::string clipName);
/// From `startSeconds` into the clip, while what has played fades out over frames of 1/30 s.
engine::Routine CrossFadeUnscaled(engine::Ref<engine::ClipPlayer> player, std::string clipName, float startSeconds,
                                  float blendFrames);

} // namespace game
