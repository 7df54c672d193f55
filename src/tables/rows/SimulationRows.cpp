/*
 * Lists the columns of the tables behind simulated battles, in step with the header's structs.
 * They form a chain: a test names a group, the group names teams and stage groups, a team names
 * its members, and a member names its equipment.
 */
#include "tables/rows/SimulationRows.h"

namespace game {

// In THsimulationCharSet, lv30lRank and v10Equipment break the pattern of their neighbours. A name
// built from a level, such as lv30Rank for 30, would match no column, so use the names as listed.
CLASS_TABLE(THsimulationTestData, FIELD(testName), FIELD(testGroupId), FIELD(serverYN), FIELD(pid))

CLASS_TABLE(THsimulationTestGroup, FIELD(testGroupId), FIELD(battleTeamId1), FIELD(battleTeamId2), FIELD(stageGroupId),
            FIELD(repeatCount), FIELD(team1Level), FIELD(team1AtkLevel), FIELD(team1ActiveSkillLevel),
            FIELD(team1TagSkillLevel), FIELD(team2Level), FIELD(team2AtkLevel), FIELD(team2ActiveSkillLevel),
            FIELD(team2TagSkillLevel))

CLASS_TABLE(THsimulationSetBattleTeam, FIELD(teamName), FIELD(medalSlot01), FIELD(medalSlot02), FIELD(medalSlot03),
            FIELD(medalSlot04), FIELD(medalSlot05), FIELD(medalSlot06), FIELD(tagAiType))

CLASS_TABLE(THsimulationCharSet, FIELD(charSetName), FIELD(charId), FIELD(type), FIELD(pureRank), FIELD(lv15Rank),
            FIELD(lv20Rank), FIELD(lv25Rank), FIELD(lv30lRank), FIELD(lv35Rank), FIELD(lv40Rank), FIELD(Lv01Equipment),
            FIELD(v10Equipment), FIELD(Lv20Equipment), FIELD(Lv30Equipment), FIELD(Lv40Equipment))

CLASS_TABLE(THsimulationEquipList, FIELD(itemGroup), FIELD(skillAbilityID1), FIELD(optionGroup1), FIELD(optionGroup2),
            FIELD(optionGroup3), FIELD(optionGroup4), FIELD(optionGroup5), FIELD(optionGroup6), FIELD(conditionSkillId))

CLASS_TABLE(THsimulationStageData, FIELD(stageGroupId), FIELD(stageOrder), FIELD(stageName), FIELD(stageId),
            FIELD(setRetryStage))

} // namespace game
