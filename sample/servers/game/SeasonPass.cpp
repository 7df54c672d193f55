/*
 * Runs seasons of four weeks back to back and keeps each player's points in the current one.
 * CurrentSeason works out the season from the clock and one start time shared by all, and
 * ProgressInSeason compares its number with the player's record. Reading and granting both go
 * through ProgressInSeason, so neither works on points of another season.
 */
#include "sample/servers/game/SeasonPass.h"

#include "core/time/TimeManager.h"
#include "tables/rows/QuestRows.h"

namespace standin {

using namespace game;

CLASS_TABLE(SeasonProgress, FIELD(seasonNo), FIELD(points), FIELD(exchangePoints), FIELD(isPremium), FIELD(rewarded),
            FIELD(premiumRewarded))

namespace {

constexpr std::int64_t SeasonSeconds = 4 * TimeManager::WeekSecond;
constexpr std::int32_t SeasonGroup = 1;
constexpr PostReward LuckyBox{static_cast<std::int32_t>(TableEnum::ItemType::Goods),
                              static_cast<std::int32_t>(WealthType::Gold), 2000};

struct Seasons {
    ENGINE_RECORD(Seasons)
    std::int64_t firstStart = 0;
};
CLASS_TABLE(Seasons, FIELD(firstStart))

std::vector<const THPassGrade*> GradesOf(const Call& call) {
    auto grades = call.tables.Where<THPassGrade>([](const THPassGrade& row) { return row.seasonGroup == SeasonGroup; });
    // Callers take the last grade without a check of their own.
    Require(!grades.empty());
    return grades;
}

} // namespace

SeasonPassData CurrentSeason(Call& call) {
    std::int64_t& firstStart = call.Of<Seasons>(Everybody).firstStart;
    // Zero means that no season has begun, so the first call fixes the start for everybody.
    if (firstStart == 0) firstStart = call.now;
    // Thirty days after the start, one whole season has passed, which gives season 2. A clock set
    // before the start stays in season 1.
    const std::int64_t passed = std::max<std::int64_t>(0, call.now - firstStart) / SeasonSeconds;
    return {.spNo = static_cast<std::int32_t>(passed + 1),
            .spGrp = SeasonGroup,
            .title = Base64String::FromText("SPASS_SEASON_TITLE"),
            .sTime = firstStart + passed * SeasonSeconds,
            .eTime = firstStart + (passed + 1) * SeasonSeconds,
            .rReward = std::make_shared<PostReward>(LuckyBox),
            .resPath = std::make_shared<SeasonPassData::Path>()};
}

SeasonProgress& ProgressInSeason(Call& call) {
    SeasonProgress& progress = call.Own<SeasonProgress>();
    if (const std::int32_t number = CurrentSeason(call).spNo; progress.seasonNo != number)
        progress = {.seasonNo = number};
    return progress;
}

SeasonPassInfo SeasonInfoOf(Call& call) {
    const SeasonProgress& progress = ProgressInSeason(call);
    const auto grades = GradesOf(call);
    // Needs the grades in rising order of needPoint. With grades at 100, 200 and 300, a player
    // with 200 points is working on the third, and one with 300 is complete.
    const auto inProgress = std::ranges::upper_bound(grades, progress.points, {}, &THPassGrade::needPoint);
    const bool isComplete = inProgress == grades.end();
    return {.nowSpNo = progress.seasonNo,
            .spNo = progress.seasonNo,
            .spPnt = progress.points,
            .buyYN = progress.isPremium,
            .rw = progress.rewarded,
            .prw = progress.premiumRewarded,
            .lastGrd = (isComplete ? grades.back() : *inProgress)->key,
            .exchgPnt = progress.exchangePoints,
            .comYN = isComplete};
}

void GrantSeasonPoints(Call& call, std::int32_t amount) {
    SeasonProgress& progress = ProgressInSeason(call);
    // With the last grade at 1000 and 950 points, a grant of 80 adds 50 points and 30 exchange
    // points.
    const std::int32_t counted = std::min(amount, GradesOf(call).back()->needPoint - progress.points);
    progress.points += counted;
    progress.exchangePoints += amount - counted;
}

} // namespace standin
