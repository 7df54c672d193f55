/// What developers' simulated battles are made of.
#pragma once

#include "tables/TableEnum.h"
#include "tables/TableRow.h"

namespace game {

/// A test.
struct THsimulationTestData : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THsimulationTestData, TableHeaderInt)
    std::string_view testName;
    int32_t testGroupId = 0;  ///< THsimulationTestGroup.testGroupId
    TableEnum::YN serverYN{}; ///< whether it plays against the game server
    std::string_view pid;     ///< player id
};

/// Which teams of a test meet where. Lists of ids read "3,5-7".
struct THsimulationTestGroup : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THsimulationTestGroup, TableHeaderInt)
    int32_t testGroupId = 0;
    std::string_view battleTeamId1; ///< list of THsimulationSetBattleTeam, as the next; 0 for none
    std::string_view battleTeamId2;
    std::string_view stageGroupId; ///< list of THsimulationStageData.stageGroupId
    int32_t repeatCount = 0;
    int32_t team1Level = 0;
    int32_t team1AtkLevel = 0;
    int32_t team1ActiveSkillLevel = 0;
    int32_t team1TagSkillLevel = 0;
    int32_t team2Level = 0;
    int32_t team2AtkLevel = 0;
    int32_t team2ActiveSkillLevel = 0;
    int32_t team2TagSkillLevel = 0;
};

/// A team.
struct THsimulationSetBattleTeam : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THsimulationSetBattleTeam, TableHeaderInt)
    std::string_view teamName;
    int32_t medalSlot01 = 0; ///< THsimulationCharSet, as the next five
    int32_t medalSlot02 = 0;
    int32_t medalSlot03 = 0;
    int32_t medalSlot04 = 0;
    int32_t medalSlot05 = 0;
    int32_t medalSlot06 = 0;
    int32_t tagAiType = 0;
};

/// A member of a team: its rank and equipment from each level on.
struct THsimulationCharSet : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THsimulationCharSet, TableHeaderInt)
    std::string_view charSetName;
    int32_t charId = 0; ///< THCharList
    TableEnum::PositionType type{};
    TableEnum::RANK pureRank{};
    TableEnum::RANK lv15Rank{};
    TableEnum::RANK lv20Rank{};
    TableEnum::RANK lv25Rank{};
    TableEnum::RANK lv30lRank{};
    TableEnum::RANK lv35Rank{};
    TableEnum::RANK lv40Rank{};
    int32_t Lv01Equipment = 0; ///< THsimulationEquipList, as the next four
    int32_t v10Equipment = 0;
    int32_t Lv20Equipment = 0;
    int32_t Lv30Equipment = 0;
    int32_t Lv40Equipment = 0;
};

/// Equipment.
struct THsimulationEquipList : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THsimulationEquipList, TableHeaderInt)
    int32_t itemGroup = 0;
    int32_t skillAbilityID1 = 0;
    int32_t optionGroup1 = 0; ///< THRandomOption.optionGroup, as the next five
    int32_t optionGroup2 = 0;
    int32_t optionGroup3 = 0;
    int32_t optionGroup4 = 0;
    int32_t optionGroup5 = 0;
    int32_t optionGroup6 = 0;
    int32_t conditionSkillId = 0;
};

/// A stage of a run.
struct THsimulationStageData : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THsimulationStageData, TableHeaderInt)
    int32_t stageGroupId = 0;
    int32_t stageOrder = 0;
    std::string_view stageName;
    int32_t stageId = 0;       ///< THStageList
    int32_t setRetryStage = 0; ///< stageId to go back to when it is lost; 0 to go on
};

} // namespace game
