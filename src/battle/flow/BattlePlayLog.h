/// What one play has counted, and how its deck stands: for the finish request, the quests and the game logs.
#pragma once

#include "battle/flow/KeyAndCount.h"

#include <string>
#include <vector>

namespace game {

class BattlePlayLog {
public:
    /// The current deck as it stands, slot by slot.
    struct GamePlayLog {
        std::vector<std::int32_t> characters; ///< 0 for an empty slot
        std::vector<std::int32_t> tribes;     ///< -1 for an empty slot
        std::vector<std::int32_t> groups;     ///< -1 for an empty slot
        std::int32_t survive = 0;             ///< how many have at least one percent of their HP
        std::vector<std::string> survives;    ///< "character-percent"
    };

    static GamePlayLog CalculateGamePlayLog();
    /// "medal-percent" for each slot; a unit that lives never has 0.
    static std::vector<std::string> CalculateRemainHp();
    /// Ends the recording and gives its text; empty if there was none.
    static std::string CalculateReplayData();
    /// Also counts the quests' goals of this play anew.
    void ResetGamePlayLog();

    KeyAndCount damages;         ///< dealt to the other side, by amount
    KeyAndCount killedOpponents; ///< by character
    KeyAndCount questItems;      ///< by the character that dropped one
    std::int32_t activeSkillCount = 0;
    std::int32_t tagSkillCount = 0;
};

} // namespace game
