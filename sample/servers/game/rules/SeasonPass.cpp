#include "sample/servers/game/rules/SeasonPass.h"

#include "core/time/TimeManager.h"
#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/rules/Mail.h"

namespace standin {

using namespace game;

CLASS_TABLE(SeasonProgress, FIELD(seasonNo), FIELD(points), FIELD(exchangePoints), FIELD(isPremium), FIELD(rewarded),
            FIELD(premiumRewarded))
CLASS_TABLE(PastSeasons, FIELD(untold))

namespace {

constexpr std::int64_t SeasonSeconds = 4 * TimeManager::WeekSecond;
constexpr std::int32_t SeasonGroup = 1;
constexpr PostReward LuckyBox{static_cast<std::int32_t>(TableEnum::ItemType::RandomPick_Item), 51001, 1};

struct Seasons {
    ENGINE_RECORD(Seasons)
    std::int64_t firstStart = 0;
};
CLASS_TABLE(Seasons, FIELD(firstStart))

std::vector<const THPassGrade*> GradesOf(const Call& call) {
    auto grades = call.tables.Where<THPassGrade>([](const THPassGrade& row) { return row.seasonGroup == SeasonGroup; });
    Require(!grades.empty());
    return grades;
}

/// Seasons begin and end with a week: the shop's goods change then too, so nobody buys the pass of a season that is
/// over.
std::int64_t FirstStart(Call& call) {
    std::int64_t& firstStart = call.Of<Seasons>(Everybody).firstStart;
    if (firstStart == 0) firstStart = Calendar::At(call.now).weekStart;
    return firstStart;
}

void MailWhatIsLeft(Call& call, const SeasonProgress& progress) {
    const auto mail = [&](const THPassGrade& grade, TableEnum::ItemType type, std::int32_t id, std::int32_t quantity) {
        SendMail(call, call.userNo(),
                 {.type = TableEnum::PostType::RewardSeasonpass,
                  .message = "MAIL_SEASON_LEFT." + std::to_string(grade.grade),
                  .itemType = type,
                  .itemID = id,
                  .quantity = quantity});
    };
    bool hasMailed = false;
    for (const THPassGrade* grade : GradesOf(call))
        for (const Track track : {Track::Normal, Track::Premium}) {
            const THRewardList* reward = WaitingReward(call, progress, *grade, track);
            if (!reward) continue;
            mail(*grade, reward->itemType, reward->itemValue, reward->itemQtyMin);
            hasMailed = true;
        }
    if (hasMailed) call.Own<PastSeasons>().untold.push_back(progress);
    if (const std::int32_t boxes = progress.exchangePoints / std::max(1, call.tables.Setting("SPASS_FULLRANK_POINT")))
        mail(*GradesOf(call).back(), TableEnum::ItemType(LuckyBox.aType), static_cast<std::int32_t>(LuckyBox.aID),
             static_cast<std::int32_t>(LuckyBox.aQty) * boxes);
}

} // namespace

SeasonPassData SeasonOfNumber(Call& call, std::int32_t number) {
    const auto paths = std::make_shared<SeasonPassData::Path>();
    paths->path_3 = "UI/Banner/Season";
    return {.spNo = number,
            .spGrp = SeasonGroup,
            .title = Base64String::FromText("SPASS_SEASON_TITLE"),
            .sTime = FirstStart(call) + (number - 1) * SeasonSeconds,
            .eTime = FirstStart(call) + number * SeasonSeconds - 1, // its last second: the client names that day
            .rReward = std::make_shared<PostReward>(LuckyBox),
            .resPath = paths};
}

SeasonPassData CurrentSeason(Call& call) {
    const std::int64_t passed = std::max<std::int64_t>(0, call.now - FirstStart(call)) / SeasonSeconds;
    return SeasonOfNumber(call, static_cast<std::int32_t>(passed + 1));
}

SeasonProgress& ProgressInSeason(Call& call) {
    SeasonProgress& progress = call.Own<SeasonProgress>();
    if (const std::int32_t number = CurrentSeason(call).spNo; progress.seasonNo != number)
        MailWhatIsLeft(call, std::exchange(progress, {.seasonNo = number}));
    return progress;
}

const THRewardList* WaitingReward(const Call& call, const SeasonProgress& progress, const THPassGrade& grade,
                                  Track track) {
    const bool isPremium = track == Track::Premium;
    if (grade.seasonGroup != SeasonGroup || progress.points < grade.needPoint || (isPremium && !progress.isPremium) ||
        std::ranges::count(isPremium ? progress.premiumRewarded : progress.rewarded, grade.key) != 0)
        return nullptr;
    const auto* group = call.tables.Find<THRewardGroup>(isPremium ? grade.pRewardGroup : grade.nRewardGroup);
    return group ? call.tables.Find<THRewardList>(group->rewardListID) : nullptr;
}

SeasonPassInfo SeasonInfoOf(Call& call) {
    return SeasonInfoOf(call, ProgressInSeason(call));
}

SeasonPassInfo SeasonInfoOf(Call& call, const SeasonProgress& progress) {
    const auto grades = GradesOf(call);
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
    const std::int32_t counted = std::min(amount, GradesOf(call).back()->needPoint - progress.points);
    progress.points += counted;
    progress.exchangePoints += amount - counted;
}

} // namespace standin
