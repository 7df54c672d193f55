#include "sample/servers/game/rules/Rankings.h"

#include "core/time/DateTime.h"
#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/rules/Players.h"
#include "tables/rows/SpecialModeRows.h"

namespace standin {

using namespace game;

CLASS_TABLE(BestClear, FIELD(stageID), FIELD(seconds), FIELD(day), FIELD(earlierSeconds), FIELD(medals), FIELD(items))

namespace {

struct BestClears {
    ENGINE_RECORD(BestClears)
    std::vector<BestClear> stages;
};
CLASS_TABLE(BestClears, FIELD(stages))

/// A stage of a golden train counts as the plain one whose place it takes; any other as itself.
const THStageList& RankedAs(const Call& call, const THStageList& stage) {
    for (const THMurrowTrainSetList* train : call.tables.All<THMurrowTrainSetList>())
        for (const auto& [gold, plain] : {std::pair(train->goldStageID1, train->stageID1),
                                          {train->goldStageID2, train->stageID2},
                                          {train->goldStageID3, train->stageID3}})
            if (gold == stage.key) return call.RowOf<THStageList>(plain);
    return stage;
}

bool HasRanking(const Call& call, const THStageList& stage) {
    using enum TableEnum::StageType;
    if (stage.stageType == Train) return &RankedAs(call, stage) == &stage;
    return stage.stageType == Weekly || (stage.stageType >= Weekly1 && stage.stageType <= Weekly5);
}

void AddMedal(BestClear& clear, Account& account, const MedalInfo& medal) {
    clear.medals.push_back(medal);
    for (const std::int64_t isn : {medal.eSlot, medal.sSlot})
        if (const ItemInfo* worn = account.FindItem(isn)) clear.items.push_back(*worn);
}

/// A higher level is faster, and the form of the day adds up to a third of a minute.
std::int32_t SecondsOfTablePlayer(const Account& account, const THStageList& stage, std::int64_t midnight) {
    engine::Random form(
        static_cast<std::uint64_t>(account.info.userNo * 7919 + stage.key * 31 + midnight / DaySeconds));
    return 110 + 3 * (stage.level - account.info.level) + form.Range(0, 20);
}

std::optional<BestClear> ClearOfTablePlayer(Call& call, Account& account, const THStageList& stage) {
    if (account.info.level + 4 < stage.level) return std::nullopt;
    const std::int64_t today = Calendar::At(call.now).midnight;
    BestClear clear{.stageID = stage.key,
                    .seconds = SecondsOfTablePlayer(account, stage, today),
                    .day = today,
                    .earlierSeconds = SecondsOfTablePlayer(account, stage, today - DaySeconds),
                    .medals = {},
                    .items = {}};
    for (const MedalInfo& medal : account.medals)
        AddMedal(clear, account, medal);
    return clear;
}

} // namespace

void RecordClear(Call& call, const THStageList& cleared, std::int32_t seconds,
                 const std::vector<std::int64_t>& medalNos) {
    const THStageList& stage = RankedAs(call, cleared);
    if (!HasRanking(call, stage)) return;
    BestClear clear{.stageID = stage.key,
                    .seconds = std::max(1, seconds),
                    .day = Calendar::At(call.now).midnight,
                    .medals = {},
                    .items = {}};
    if (const std::optional<BestClear> before = BestClearOf(call, call.userNo(), stage)) {
        if (before->seconds <= clear.seconds) return;
        clear.earlierSeconds = SecondsOfYesterday(call, *before);
    }
    for (const std::int64_t medalNo : medalNos)
        if (const MedalInfo* medal = call.account().FindMedal(medalNo)) AddMedal(clear, call.account(), *medal);
    std::vector<BestClear>& clears = call.Own<BestClears>().stages;
    std::erase_if(clears, [&](const BestClear& old) { return old.stageID == stage.key; });
    clears.push_back(std::move(clear));
}

std::optional<BestClear> BestClearOf(Call& call, UserNo user, const THStageList& stage) {
    if (!HasRanking(call, stage)) return std::nullopt;
    if (IsTablePlayer(call, user)) return ClearOfTablePlayer(call, call.Of<Account>(user), stage);
    const std::vector<BestClear>& clears = call.Of<BestClears>(user).stages;
    const auto found = std::ranges::find(clears, stage.key, &BestClear::stageID);
    return found == clears.end() ? std::nullopt : std::optional(*found);
}

std::int32_t SecondsOfYesterday(const Call& call, const BestClear& clear) {
    return call.now < clear.day ? clear.earlierSeconds : clear.seconds;
}

} // namespace standin
