// The two result files of a plan.

#include "battle/flow/BattleRuleTF.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "core/text/Csv.h"
#include "core/time/TimeUtility.h"
#include "devtools/simulation/SimulationFrame.h"
#include "devtools/simulation/SimulationLogs.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/platform/Folders.h"
#include "state/Holder.h"
#include "state/inventory/DeckTF.h"
#include "state/wealth/WealthTF.h"

namespace game {

namespace {

// The result as the other side sees it. Anything besides a win or a defeat is the same for both.
BattleResultType OpponentsResult(BattleResultType result) {
    using enum BattleResultType;
    return result == Success ? Fail : result == Fail ? Success : result;
}

/// The run goes on without the lines.
void ReportIfLost(const engine::FileResult<>& written, const std::string& filePath) {
    if (!written) engine::Log::Error("[Simulation] " + filePath + " can't be written: " + written.error().message);
}

} // namespace

// Makes a fresh pair of files for each plan. The default folder is stored in the setting itself,
// so the later plans of the run use it too. A folder that can't be made is only reported, and the
// writes that follow report their own failures.
void SimulationFrame::InitLogFile() {
    if (logFileDirectory.empty()) logFileDirectory = engine::Folders::ApplicationData();
    ReportIfLost(engine::Files::MakeFolders(logFileDirectory), logFileDirectory);
    stageLogFilePath = GetLogFilePath(logFileDirectory, "Stage");
    CreateLogFile(stageLogFilePath, SimulationStageLog::Class());
    battleLogFilePath = GetLogFilePath(logFileDirectory, "Battle");
    CreateLogFile(battleLogFilePath, SimulationBattleLog::Class());
}

// A plan of group 7 gets names that begin with Stage_7_ and Battle_7_. The time behind them keeps
// a later run from writing over an earlier one. Each name asks for the time itself, so the two of
// a plan may differ in it.
std::string SimulationFrame::GetLogFilePath(const std::string& logFileDir, std::string_view logName) const {
    return logFileDir + "/" +
           engine::Format("{0}_{1}_{2}.csv", logName, simulation->targetGroupID,
                          TimeUtility::GetCurrentTimeString_YMDHMS());
}

// Writes the header from the class's table. The lines are appended later without one, so they have
// to come from the same class for the columns to match.
void SimulationFrame::CreateLogFile(const std::string& filePath, const engine::ClassTable& type) {
    ReportIfLost(engine::Files::Write(filePath, SundriesFunc::GetCsvHeader(type)), filePath);
}

void SimulationFrame::ExportLog(const std::string& filePath, const std::string& log) {
    ReportIfLost(engine::Files::Append(filePath, log), filePath);
}

// Collects a line for each slot of the player's deck, for each slot of the enemy's deck in PvP and
// for each mob, then appends them all in one write.
void SimulationFrame::ExportBattleLog(BattleRuleType ruleType, BattleResultType resultType) const {
    const BattleRuleTF& rules = Holder<BattleRuleTF>();
    const std::string date = TimeUtility::GetCurrentDateString();
    std::vector<SimulationBattleLog> logs;
    const auto add = [&](const unique::id& id, BattleResultType result) -> SimulationBattleLog& {
        // A mob's line starts from what was noted during the battle, as its actor may be gone by
        // now; a deck's unit starts from a blank one.
        SimulationBattleLog& log = logs.emplace_back(m_mobLogs.contains(id) ? m_mobLogs.at(id) : SimulationBattleLog());
        log.testIndex = totalStagePlayCount;
        log.repeatCount = curStageRepeatCount;
        log.stageID = curStageID();
        log.battleResult = static_cast<std::int32_t>(result);
        log.finishTime = rules.battleTime;
        log.date = date;
        log.dps = rules.GetDPS(id);
        log.SetMedalInfo(id);
        log.SetActorInfo(id);
        return log;
    };
    const auto addDeck = [&](std::span<const unique::id> deck, const LogSimulator::SimulationTeam& team,
                             BattleResultType result) {
        // Slots count from 1, and an empty slot gets its line too, so a medal in third place has
        // slot 3 whatever stands before it. The reference from add holds only until the next line
        // is added, so it is filled in at once.
        std::int32_t slot = 0;
        for (const unique::id& id : deck) {
            SimulationBattleLog& log = add(id, result);
            log.slot = ++slot;
            log.ai = team.tagAI;
            log.teamId = team.id;
        }
    };

    addDeck(Holder<DeckTF>().GetCurrentDeck(), curTestData->playerTeam, resultType);
    // In other battles the enemy's deck isn't this battle's opponent, so it stays out of the log.
    if (ruleType == BattleRuleType::PvP || ruleType == BattleRuleType::PvPAsync)
        addDeck(Holder<AsyncPvPTF>().enemyDeck, curTestData->enemyTeam.value_or(LogSimulator::SimulationTeam()),
                OpponentsResult(resultType));
    // Mobs stand against the player and get the opposite result. Their slot, AI and team keep
    // their defaults.
    for (const auto& [id, mob] : triggerMobs)
        add(id, OpponentsResult(resultType));
    ExportLog(battleLogFilePath, SundriesFunc::ToCsv(logs, SundriesFunc::CsvHeader::No));
}

void SimulationFrame::ExportStageLog(BattleResultType resultType, const RecordList<RewardInfo>& rewards) const {
    const bool isClear = resultType == BattleResultType::Success;
    const StageTime time = GetStageTime(isClear);
    const SimulationStageLog log{
        .testIndex = totalStagePlayCount,
        .repeatCount = curStageRepeatCount,
        .stageID = curStageID(),
        .finishTime = time.finishTime,
        .date = TimeUtility::GetCurrentDateString(),
        .clearYN = isClear,
        .clearTime1Wave = time.waves[0],
        .clearTime2Wave = time.waves[1],
        .clearTime3Wave = time.waves[2],
        .rewardGold = RewardInfo::GetTotalQtyByItemID(rewards, static_cast<std::int32_t>(WealthType::Gold)),
        .rewardItems = GetRewardInfoString(rewards)};
    ExportLog(stageLogFilePath, SundriesFunc::ToCsv(std::span(&log, 1), SundriesFunc::CsvHeader::No));
}

// Turns the times at which phases 2 and 3 were reached into the length of each wave. With 30, 55
// and a battle time of 90, a win gives 30, 25 and 35, and a defeat gives 30, 25 and 0. A time
// below 1 means that the phase wasn't reached: without phase 2 all three waves are 0, even after a
// win.
SimulationFrame::StageTime SimulationFrame::GetStageTime(bool isClear) {
    const BattleRuleTF& rules = Holder<BattleRuleTF>();
    const std::int32_t second = rules.GetBattlePhaseTime(2);
    const std::int32_t third = rules.GetBattlePhaseTime(3);
    if (second < 1) return {rules.battleTime, {}};
    if (third < 1) return {rules.battleTime, {second, 0, 0}};
    return {rules.battleTime, {second, third - second, isClear ? rules.battleTime - third : 0}};
}

std::string SimulationFrame::GetRewardInfoString(const RecordList<RewardInfo>& rewards) {
    std::string text;
    for (const auto& reward : rewards) {
        // Skipped ahead of the comma, so a missing reward leaves no gap in the text.
        if (!reward) continue;
        if (!text.empty()) text += ',';
        text += engine::Format("{0}-{1}-{2}", engine::EnumText(reward->itemType), reward->itemID, reward->qty);
    }
    return text;
}

} // namespace game
