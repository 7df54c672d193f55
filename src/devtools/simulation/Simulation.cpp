/*
 * Turns one plan row into a list of battles. CreateSimulation finds the plan, CreateTestList
 * gathers the rows of its test group, and MakeTests expands each row into pairs of teams with
 * their stages. A failure at any depth is logged through Refuse and passed up as nullopt, so a
 * plan comes out whole or not at all. Units get their rank and equipment from level bands,
 * resolved by BandOf as the unit is constructed.
 */
#include "devtools/simulation/Simulation.h"

#include "core/text/StringExtension.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "engine/base/StableSort.h"
#include "tables/GTableMng.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/PartsAndConfigRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/StageRows.h"

#include <set>

namespace game::LogSimulator {

namespace {

/// No table has more rows; a longer range is a slip of the pen, and would fill the memory.
constexpr std::int64_t LongestRange = 100'000;

// Returns nullopt_t, which converts to any optional, so functions with different results can all
// end with `return Refuse(...)`.
std::nullopt_t Refuse(const std::string& reason) {
    engine::Log::Warning("[Simulation] " + reason);
    return std::nullopt;
}

// The bands must stand in ascending order of level, for the last one that fits wins. With bands
// from 1, 10, 20, 30 and 40, level 25 gets the one from 20, and level 0 gets the first. The
// pointer leads into `bands`.
template <class Band>
const Band* BandOf(const std::vector<Band>& bands, std::int32_t level) {
    const Band* chosen = nullptr;
    for (const Band& band : bands)
        if (!chosen || level >= band.level) chosen = &band;
    return chosen;
}

std::optional<SimulationTeam> MakeTeam(std::int32_t id, const UnitLevels& levels) {
    const auto* row = GTableMng::Instance().Key2Item<THsimulationSetBattleTeam>(id);
    if (!row) return Refuse(engine::Format("There is no team {0}.", id));

    SimulationTeam team{.id = id, .teamName = std::string(row->teamName), .units = {}, .tagAI = row->tagAiType};
    for (const std::int32_t key :
         {row->medalSlot01, row->medalSlot02, row->medalSlot03, row->medalSlot04, row->medalSlot05, row->medalSlot06}) {
        // Key 0 is an empty slot and still adds a unit, so that a unit's index remains its slot.
        // Any other key without a row refuses the team.
        const THsimulationCharSet* charSet = Simulation::GetTHsimulationCharSet(key);
        if (!charSet && key != 0) return Refuse(engine::Format("Team {0} names no character set with {1}.", id, key));
        team.units.emplace_back(charSet ? *charSet : THsimulationCharSet(), levels);
    }
    return team;
}

std::optional<std::vector<SimulationTest>> MakeTests(const THsimulationTestGroup& row) {
    const auto playerIds = Simulation::ConvertToIntArr(row.battleTeamId1);
    const auto enemyIds = Simulation::ConvertToIntArr(row.battleTeamId2);
    const auto stageGroupIds = Simulation::ConvertToIntArr(row.stageGroupId);
    // Tested only after all three lists are read, so that the log names each faulty one in a
    // single run. The teams and stages below are handled likewise.
    if (!playerIds || !enemyIds || !stageGroupIds) return std::nullopt;

    const auto players = Simulation::GetSimulationTeamList(
        *playerIds, {row.team1Level, row.team1AtkLevel, row.team1ActiveSkillLevel, row.team1TagSkillLevel});
    const auto enemies = Simulation::GetSimulationTeamList(
        *enemyIds, {row.team2Level, row.team2AtkLevel, row.team2ActiveSkillLevel, row.team2TagSkillLevel});
    const auto stages = Simulation::GetSimulationStageDataList(*stageGroupIds);
    if (!players || !enemies || !stages) return std::nullopt;
    // Missing enemies are no fault: the battle is then against the stages' mobs alone.
    if (players->empty() || stages->empty())
        return Refuse(engine::Format("Row {0} of the test groups has no team or no stage.", row.key));

    std::vector<SimulationTest> tests;
    // Two player teams and three enemy teams give six tests, each with all the stages; without
    // enemies they give two. As there is at least one player team, a row that gets here yields at
    // least one test.
    for (const SimulationTeam& player : *players) {
        if (enemies->empty()) tests.push_back({row.key, player, std::nullopt, *stages, row.repeatCount});
        for (const SimulationTeam& enemy : *enemies)
            tests.push_back({row.key, player, enemy, *stages, row.repeatCount});
    }
    return tests;
}

} // namespace

UnitEquipSetting::UnitEquipSetting(std::int32_t level, std::int32_t equipID) : level(level), equipItemID(equipID) {
    // Without an item the grade stays 0 and the options stay empty.
    if (equipID <= 0) return;
    grade = GetGrade(equipID);
    optionData = GetOptionDataArray(equipID);
}

std::int32_t UnitEquipSetting::GetGrade(std::int32_t equipID) {
    const auto* item = GTableMng::Instance().Key2Item<THItemList>(equipID);
    return item ? static_cast<std::int32_t>(item->grade) : 0;
}

std::vector<std::int32_t> UnitEquipSetting::GetOptionDataArray(std::int32_t equipID) {
    const auto* row = GTableMng::Instance().Key2Item<THsimulationEquipList>(equipID);
    if (!row) return {};
    std::vector<std::int32_t> abilities;
    // Groups without an ability are left out, so an index in the result doesn't tell the option
    // group.
    for (const std::int32_t group : {row->optionGroup1, row->optionGroup2, row->optionGroup3, row->optionGroup4,
                                     row->optionGroup5, row->optionGroup6})
        if (const std::int32_t ability = EquipOptionSkillAbilityID(group); ability > 0) abilities.push_back(ability);
    return abilities;
}

std::int32_t UnitEquipSetting::EquipOptionSkillAbilityID(std::int32_t optionGroupID) {
    if (optionGroupID == 0) return 0;
    const GTableMng& tables = GTableMng::Instance();
    const auto* option =
        tables.FindItem<THRandomOption>([&](const THRandomOption& row) { return row.optionGroup == optionGroupID; });
    // An ability that its own table lacks counts as none, and the group's later options aren't
    // tried instead.
    return option && tables.ExistKey<THSkillAbility>(option->skillAbilityID) ? option->skillAbilityID : 0;
}

// Members are initialised in the order of their declaration, so the bands and charLevel must be
// declared before curRank and curEquipDataID, which are worked out from them. At level 27 the rank
// comes from the band of 25 and the equipment from that of 20.
SimulationUnit::SimulationUnit(const THsimulationCharSet& data, const UnitLevels& levels)
    : charSetName(data.charSetName),
      charID(data.charId),
      gradeUpSettings{{1, data.pureRank},   {15, data.lv15Rank}, {20, data.lv20Rank}, {25, data.lv25Rank},
                      {30, data.lv30lRank}, {35, data.lv35Rank}, {40, data.lv40Rank}},
      equipSettings{{1, data.Lv01Equipment},
                    {10, data.v10Equipment},
                    {20, data.Lv20Equipment},
                    {30, data.Lv30Equipment},
                    {40, data.Lv40Equipment}},
      charLevel(levels.unitLv),
      atkLv(levels.atkLv),
      activeLv(levels.activeLv),
      tagLv(levels.tagLv),
      curRank(GetRank(charLevel)),
      curEquipDataID(GetEquipDataID(charLevel)) {}

TableEnum::RANK SimulationUnit::GetRank(std::int32_t level) const {
    const UnitGradeUpSetting* band = BandOf(gradeUpSettings, level);
    return band ? band->targetRank : TableEnum::RANK::E_Rank;
}

// The pointer leads into equipSettings, so it lasts only as long as the unit and that vector stay
// unchanged.
const UnitEquipSetting* SimulationUnit::GetEquipSetting(std::int32_t level) const {
    return BandOf(equipSettings, level);
}

std::int32_t SimulationUnit::GetEquipDataID(std::int32_t level) const {
    const UnitEquipSetting* band = GetEquipSetting(level);
    return band ? band->equipItemID : 0;
}

std::optional<Simulation> Simulation::CreateSimulation(std::int32_t dataKey) {
    const auto* row = GTableMng::Instance().Key2Item<THsimulationTestData>(dataKey);
    if (!row) return Refuse(engine::Format("There is no plan {0}.", dataKey));
    auto tests = CreateTestList(row->testGroupId);
    // CreateTestList has already logged the reason.
    if (!tests) return std::nullopt;
    return Simulation{.testName = std::string(row->testName),
                      .useServer = row->serverYN == TableEnum::YN::True,
                      .pid = std::string(row->pid),
                      .dataKey = dataKey,
                      .targetGroupID = row->testGroupId,
                      .testList = std::move(*tests)};
}

std::optional<std::vector<SimulationTest>> Simulation::CreateTestList(std::int32_t groupID) {
    const auto rows = GTableMng::Instance().FindItems<THsimulationTestGroup>(
        [&](const THsimulationTestGroup& row) { return row.testGroupId == groupID; });
    if (rows.empty()) return Refuse(engine::Format("There is no test group {0}.", groupID));

    std::vector<SimulationTest> tests;
    for (const THsimulationTestGroup* row : rows) {
        const auto ofRow = MakeTests(*row);
        // One faulty row refuses the whole group, so that a run never silently lacks some of its
        // battles.
        if (!ofRow) return std::nullopt;
        tests.insert(tests.end(), ofRow->begin(), ofRow->end());
    }
    return tests;
}

std::optional<std::vector<std::int32_t>> Simulation::ConvertToIntArr(std::string_view text) {
    std::vector<std::int32_t> ids;
    // Remembers the ids already listed, so each keeps its first place: in "5,1-3,2" the last 2 is
    // dropped.
    std::set<std::int64_t> taken;
    for (const std::string_view part : StringExtension::Split(text, ',')) {
        const auto ends = StringExtension::Split(part, '-');
        const auto first = engine::ParseInt32(ends[0]);
        const auto last = ends.size() > 1 ? engine::ParseInt32(ends[1]) : first;
        // Widened to 64 bits before subtracting, as the span between two 32-bit ids can overflow.
        // The limit holds for each range, not for the whole list.
        if (!first || !last || std::int64_t{*last} - *first > LongestRange)
            return Refuse(engine::Format("\"{0}\" is no list of ids.", text));
        // The 64-bit counter can step past the largest 32-bit id, where a 32-bit one would
        // overflow.
        for (std::int64_t id = *first; id <= *last; ++id)
            if (taken.insert(id).second) ids.push_back(static_cast<std::int32_t>(id));
    }
    return ids;
}

std::optional<std::vector<SimulationTeam>> Simulation::GetSimulationTeamList(const std::vector<std::int32_t>& teamIds,
                                                                             const UnitLevels& levels) {
    std::vector<SimulationTeam> teams;
    // Only a list of nothing but 0 means no team; a 0 among other ids is looked up like them.
    if (teamIds == std::vector{0}) return teams;
    for (const std::int32_t id : teamIds) {
        std::optional<SimulationTeam> team = MakeTeam(id, levels);
        if (!team) return std::nullopt;
        teams.push_back(std::move(*team));
    }
    return teams;
}

std::optional<std::vector<THsimulationStageData>>
Simulation::GetSimulationStageDataList(const std::vector<std::int32_t>& stageGroupIds) {
    const GTableMng& tables = GTableMng::Instance();
    std::vector<THsimulationStageData> stages;
    for (const std::int32_t groupID : stageGroupIds) {
        auto rows = tables.FindItems<THsimulationStageData>(
            [&](const THsimulationStageData& row) { return row.stageGroupId == groupID; });
        // Sorts within one group only, as the groups follow the order of their ids. Stages of
        // equal order keep the order in which they were found.
        engine::StableSort(rows,
                           [](const auto* one, const auto* other) { return one->stageOrder < other->stageOrder; });
        // A group without rows adds nothing and isn't refused here; MakeTests refuses if no stage
        // is left at all.
        for (const THsimulationStageData* row : rows) {
            if (!tables.ExistKey<THStageList>(row->stageId))
                return Refuse(engine::Format("Stage group {0} names no stage with {1}.", groupID, row->stageId));
            // Copied, so that the tests own their stages.
            stages.push_back(*row);
        }
    }
    return stages;
}

const THsimulationCharSet* Simulation::GetTHsimulationCharSet(std::int32_t key) {
    return GTableMng::Instance().Key2Item<THsimulationCharSet>(key);
}

} // namespace game::LogSimulator
