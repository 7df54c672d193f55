/// A medal of the lobby's deck that waits for the lobby to make its actor.
#pragma once

#include "engine/math/Vector3.h"

#include <cstdint>

namespace game {

struct CreateActorJob {
    std::int32_t charListTableID = 0;
    std::int32_t deckIndex = 0; ///< The medal is looked up again when the job runs.
    engine::Vector3 position = {};
    engine::Vector3 direction = {};
    std::int32_t unitGroupID = 0;
    float scale = 1.0f;
    std::int32_t team = 0;
};

} // namespace game
