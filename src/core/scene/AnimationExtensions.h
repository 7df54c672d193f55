/// Clips that play while the game stands still.
#pragma once

#include "engine/objects/Ref.h"
#include "engine/objects/Routine.h"

#include <string>

namespace engine {
class ClipPlayer;
} // namespace engine

namespace game {

// Both routines move the clip themselves, by real time. They end with the clip; one that repeats goes on until the
// routine is stopped. From then on the clip goes by the player's own clock again.

/// From the clip's beginning.
engine::Routine PlayUnscaled(engine::Ref<engine::ClipPlayer> player, std::string clipName);
/// From `startSeconds` into the clip, while the clip `prevAniName` is held where it is and fades out over the clip's
/// first `blendFrames` frames of 1/30 s.
engine::Routine CrossFadeUnscaled(engine::Ref<engine::ClipPlayer> player, std::string clipName, float startSeconds,
                                  std::string prevAniName, float blendFrames);

} // namespace game
