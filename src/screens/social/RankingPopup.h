/// The best players of some stages.
#pragma once

#include "engine/objects/Routine.h"

#include <vector>

namespace game {

struct THStageList;

// TODO: the popup itself.
class RankingPopup {
public:
    /// With one category for each of the stages.
    static engine::Routine OpenWithWeeklyDungeon(std::vector<const THStageList*> stages) { co_return; }
};

} // namespace game
