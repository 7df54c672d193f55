/*
 * Fills in the records that a simulated battle leaves behind. The class tables name the fields in
 * column order, and the two setters copy live state into a fighter's record, one from its medal
 * and one from its actor. They write different fields, so either may run first, but both find
 * their object by id and so have to run while it still exists. The remaining fields, such as the
 * battle's indexes and dps, are left to the caller.
 */
#include "devtools/simulation/SimulationLogs.h"

#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/MABattleLog.h"
#include "battle/skills/MASkillBase.h"
#include "state/inventory/QZMedal.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"

namespace game {

// A field that is declared in the struct but not entered here is unknown to code that walks the
// class table.
CLASS_TABLE(SimulationStageLog, FIELD(testIndex), FIELD(repeatCount), FIELD(stageID), FIELD(finishTime), FIELD(date),
            FIELD(clearYN), FIELD(clearTime1Wave), FIELD(clearTime2Wave), FIELD(clearTime3Wave), FIELD(rewardGold),
            FIELD(rewardItems))

CLASS_TABLE(SimulationBattleLog, FIELD(testIndex), FIELD(repeatCount), FIELD(stageID), FIELD(battleResult),
            FIELD(teamNo), FIELD(slot), FIELD(ai), FIELD(teamId), FIELD(finishTime), FIELD(date), FIELD(charID),
            FIELD(position), FIELD(rank), FIELD(level), FIELD(exp), FIELD(equipID), FIELD(normalSkillLevel),
            FIELD(activeSkillLevel), FIELD(tagSkillLevel), FIELD(dps), FIELD(hpRate), FIELD(normalSkillUseCount),
            FIELD(normalSkillTotalDamage), FIELD(activeSkillUseCount), FIELD(activeSkillTotalDamage),
            FIELD(tagSkillUseCount), FIELD(tagSkillTotalDamage), FIELD(totalRecvDamage), FIELD(totalGiveHeal))

void SimulationBattleLog::SetMedalInfo(const unique::id& uniqueID) {
    const engine::Ref<QZMedal> medal = QZMedal::Search(uniqueID);
    if (!medal) return;
    exp = static_cast<float>(medal->exp());
    charID = medal->charListTableID();
}

// Works in stages: state first, then skill levels, then counters. An actor without a battle log
// still gets the first two.
void SimulationBattleLog::SetActorInfo(const unique::id& uniqueID) {
    const engine::Ref<QZActor> actor = QZActor::Search(uniqueID);
    if (!actor) return;

    const MAState& state = *actor->stateBase();
    const auto* character = GTableMng::Instance().Key2Item<THCharList>(actor->charListTableID());
    teamNo = state.team;
    // A character that the table doesn't know is logged with position 0.
    position = character ? static_cast<std::int32_t>(character->type) : 0;
    rank = state.rank;
    level = state.level;
    equipID = state.itemID;
    // In double, so that a third reads 33.33333.
    if (state.status.maxHp > 0.0f) hpRate = static_cast<float>(double{state.status.hp} / state.status.maxHp * 100.0);

    // Without a skill base the array starts out empty. The resize fills a short array up to three,
    // so that the reads below stay in range and a missing skill is logged as level 0.
    auto skillLevels = actor->skillBase() ? actor->skillBase()->GetSkillLevelArray() : MASkillBase::Numbers();
    skillLevels.resize(3);
    normalSkillLevel = skillLevels[0];
    activeSkillLevel = skillLevels[1];
    tagSkillLevel = skillLevels[2];

    if (!actor->battleLogBase()) return;
    const BattleCounters& counters = *actor->battleLogBase();
    normalSkillUseCount = counters.normalSkillUseCount;
    normalSkillTotalDamage = counters.normalSkillTotalDamage;
    activeSkillUseCount = counters.activeSkillUseCount;
    activeSkillTotalDamage = counters.activeSkillTotalDamage;
    tagSkillUseCount = counters.tagSkillUseCount;
    tagSkillTotalDamage = counters.tagSkillTotalDamage;
    totalRecvDamage = counters.totalRecvDamage;
    totalGiveHeal = counters.totalGiveHeal;
}

} // namespace game
