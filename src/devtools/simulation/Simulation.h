/// A designer's plan of battles, made ready to run from the six simulation tables.
#pragma once

#include "tables/rows/SimulationRows.h"

#include <optional>
#include <string>
#include <vector>

namespace game::LogSimulator {

/// The rank that a unit has from a level on.
struct UnitGradeUpSetting {
    std::int32_t level = 0;
    TableEnum::RANK targetRank{};
};

/// The equipment that a unit has from a level on.
struct UnitEquipSetting {
    UnitEquipSetting(std::int32_t level, std::int32_t equipID);

    bool hasData() const { return equipItemID != 0; }

    /// 0 for an unknown item.
    static std::int32_t GetGrade(std::int32_t equipID);
    /// One ability for each of the item's option groups that has one.
    static std::vector<std::int32_t> GetOptionDataArray(std::int32_t equipID);
    /// The ability of the group's first option, so that every run has the same; 0 for none.
    static std::int32_t EquipOptionSkillAbilityID(std::int32_t optionGroupID);

    std::int32_t level = 0;
    std::int32_t equipItemID = 0;
    std::int32_t grade = 0;
    std::vector<std::int32_t> optionData;
};

/// The levels of a team's medals and of their three skills.
struct UnitLevels {
    std::int32_t unitLv = 0;
    std::int32_t atkLv = 0;
    std::int32_t activeLv = 0;
    std::int32_t tagLv = 0;
};

/// One medal to be made.
struct SimulationUnit {
    SimulationUnit(const THsimulationCharSet& data, const UnitLevels& levels);

    // By the last band that the level has reached, or by the first.

    TableEnum::RANK GetRank(std::int32_t level) const;
    /// Null without any band.
    const UnitEquipSetting* GetEquipSetting(std::int32_t level) const;
    std::int32_t GetEquipDataID(std::int32_t level) const;

    std::string charSetName;
    std::int32_t charID = 0; ///< 0 for an empty slot
    std::vector<UnitGradeUpSetting> gradeUpSettings;
    std::vector<UnitEquipSetting> equipSettings;
    std::int32_t charLevel = 0;
    std::int32_t atkLv = 0;
    std::int32_t activeLv = 0;
    std::int32_t tagLv = 0;
    // An online run keeps these two up with its medal.
    TableEnum::RANK curRank{};
    std::int32_t curEquipDataID = 0;
};

struct SimulationTeam {
    std::int32_t id = 0;
    std::string teamName;
    std::vector<SimulationUnit> units; ///< six, by slot
    std::int32_t tagAI = 0;
};

/// One team, against another or only against the stages' mobs, through a list of stages.
struct SimulationTest {
    std::int32_t groupDataKey = 0;
    SimulationTeam playerTeam;
    std::optional<SimulationTeam> enemyTeam;
    std::vector<THsimulationStageData> stages; ///< never empty
    std::int32_t repeatCount = 0;
};

/// What can't be made is absent, and the log tells the designer which row is at fault.
struct Simulation {
    static std::optional<Simulation> CreateSimulation(std::int32_t dataKey);
    /// For each row of the group, each of its first teams against each of its second.
    static std::optional<std::vector<SimulationTest>> CreateTestList(std::int32_t groupID);
    /// "5,1-3,2" gives 5, 1, 2, 3.
    static std::optional<std::vector<std::int32_t>> ConvertToIntArr(std::string_view text);
    /// Empty for no id, and for the one id 0.
    static std::optional<std::vector<SimulationTeam>> GetSimulationTeamList(const std::vector<std::int32_t>& teamIds,
                                                                            const UnitLevels& levels);
    static std::optional<std::vector<THsimulationStageData>>
    GetSimulationStageDataList(const std::vector<std::int32_t>& stageGroupIds);
    /// Null for none.
    static const THsimulationCharSet* GetTHsimulationCharSet(std::int32_t key);

    std::string testName;
    bool useServer = false;
    std::string pid; ///< the player id of an online plan
    std::int32_t dataKey = 0;
    std::int32_t targetGroupID = 0;
    std::vector<SimulationTest> testList; ///< never empty
};

} // namespace game::LogSimulator
