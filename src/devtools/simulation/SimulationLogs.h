/// The lines of a simulation's two result files. A record's fields are its file's columns, in their order.
#pragma once

#include "engine/classes/ClassTable.h"
#include "records/UniqueId.h"

#include <string>

namespace game {

/// One battle. Times are in seconds.
struct SimulationStageLog {
    ENGINE_RECORD(SimulationStageLog)
    std::int32_t testIndex = 0; ///< the battle's number in its plan, from 1
    std::int32_t repeatCount = 0;
    std::int32_t stageID = 0;
    std::int32_t finishTime = 0;
    std::string date;
    bool clearYN = false;
    std::int32_t clearTime1Wave = 0;
    std::int32_t clearTime2Wave = 0;
    std::int32_t clearTime3Wave = 0;
    std::int32_t rewardGold = 0;
    std::string rewardItems; ///< It stands last, since each further reward takes a cell of its own.
};

/// One fighter of one battle.
struct SimulationBattleLog {
    ENGINE_RECORD(SimulationBattleLog)

    // Both leave the record as it is when nothing of that id lives.

    void SetMedalInfo(const unique::id& uniqueID);
    void SetActorInfo(const unique::id& uniqueID);

    std::int32_t testIndex = 0;
    std::int32_t repeatCount = 0;
    std::int32_t stageID = 0;
    std::int32_t battleResult = 0; ///< a BattleResultType, from this fighter's side
    std::int32_t teamNo = 0;
    std::int32_t slot = 0; ///< from 1; a mob has 0 here and in the next two
    std::int32_t ai = 0;
    std::int32_t teamId = 0;
    std::int32_t finishTime = 0;
    std::string date;
    std::int32_t charID = 0;
    std::int32_t position = 0;
    std::int32_t rank = 0;
    std::int32_t level = 0;
    float exp = 0.0f;
    std::int32_t equipID = 0;
    std::int32_t normalSkillLevel = 0;
    std::int32_t activeSkillLevel = 0;
    std::int32_t tagSkillLevel = 0;
    std::int32_t dps = 0;
    float hpRate = 0.0f; ///< in percent
    std::int32_t normalSkillUseCount = 0;
    std::int32_t normalSkillTotalDamage = 0;
    std::int32_t activeSkillUseCount = 0;
    std::int32_t activeSkillTotalDamage = 0;
    std::int32_t tagSkillUseCount = 0;
    std::int32_t tagSkillTotalDamage = 0;
    std::int32_t totalRecvDamage = 0;
    std::int32_t totalGiveHeal = 0;
};

} // namespace game
