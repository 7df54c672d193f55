/// Shows the reward for the week's rank.
#pragma once

#include "engine/objects/Routine.h"
#include "records/server/PvpRecords.h"

namespace game {

// TODO: the popup itself.
class PVPCalculateRewardPopup {
public:
    static engine::Routine Show(std::shared_ptr<PVPWeeklyReward> reward) { co_return; }
};

} // namespace game
