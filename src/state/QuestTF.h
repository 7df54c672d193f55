/// The player's quests.
#pragma once

#include "core/ComponentEx.h"

#include <unordered_set>

namespace game {

class QuestTF : public ComponentEx {
    ENGINE_CLASS(QuestTF, ComponentEx)

public:
    /// A tutorial's quest trigger is running.
    static bool HasPlayingTutorialQuestTrigger() { return false; }

    /// The quest's reward has been taken. So it is for 0, which stands for no quest.
    bool IsRewarded(std::int32_t questID) const { return questID == 0 || m_rewarded.contains(questID); }
    void SetRewarded(std::int32_t questID) { m_rewarded.insert(questID); }

private:
    std::unordered_set<std::int32_t> m_rewarded;
};

} // namespace game
