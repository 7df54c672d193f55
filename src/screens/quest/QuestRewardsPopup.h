/// Shows the rewards of several quests or achievements together.
#pragma once

#include "engine/objects/Routine.h"
#include "records/QuestData.h"
#include "ui/framework/Action.h"

namespace game {

// TODO: the popup itself.
class QuestRewardsPopup {
public:
    static engine::Routine OpenAndWaitQuestRewards(Quests quests, Action closeViewCallback) {
        closeViewCallback();
        co_return;
    }
    static engine::Routine OpenAndWaitAchievementRewards(Quests achievements, Action closeViewCallback) {
        closeViewCallback();
        co_return;
    }
};

} // namespace game
