/// Lists all that a stage may give.
#pragma once

#include "engine/objects/Routine.h"
#include "records/StageData.h"

namespace game {

// TODO: the popup itself.
class StageRewardPopup {
public:
    static engine::Routine OpenMine(std::shared_ptr<StageData> stage) { co_return; }
};

} // namespace game
