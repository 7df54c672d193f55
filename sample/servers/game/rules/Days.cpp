/*
 * Does what is due on a player's first call of a new day: offers quests, mails the reward of a
 * finished week, notes the days away and counts the login. All of it hangs on the times in Visits,
 * where 0 means that there was no visit before.
 */
#include "sample/servers/game/rules/Days.h"

#include "core/time/TimeManager.h"
#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/rules/Mail.h"
#include "sample/servers/game/rules/Progress.h"
#include "tables/rows/RewardRows.h"

namespace standin {

using namespace game;

CLASS_TABLE(Visits, FIELD(midnight), FIELD(weekEnd), FIELD(daysAway), FIELD(missionsDone))

namespace {

void MailWeeklyReward(Call& call, std::int32_t missionsDone) {
    // Of all the steps reached, the highest alone pays: with steps at 3, 5 and 7, six missions
    // earn that of 5.
    const auto reached = call.tables.Where<THRewardGroup>([=](const THRewardGroup& group) {
        return group.rewardType == TableEnum::rewardType::REWARD_WEEK && group.contentsID <= missionsDone;
    });
    if (reached.empty()) return;
    const auto& reward =
        call.RowOf<THRewardList>(std::ranges::max(reached, {}, &THRewardGroup::contentsID)->rewardListID);
    SendMail(call, call.userNo(),
             {.type = TableEnum::PostType::RewardWeeklyQuest,
              .message = "MAIL_WEEKLY_MISSIONS." + std::to_string(missionsDone),
              .itemType = reward.itemType,
              .itemID = reward.itemValue,
              .quantity = reward.itemQtyMin});
}

} // namespace

void TurnDays(Call& call) {
    Visits& visits = call.Own<Visits>();
    // Holds the midnight that ends the last counted day, so later calls of that day stop here.
    if (call.now < visits.midnight) return;

    OfferQuests(call); // may add to the week's missions
    const Calendar calendar = Calendar::At(call.now);
    // The exchange also sets the count to 0 for the new week.
    if (visits.weekEnd != 0 && visits.weekEnd <= call.now)
        MailWeeklyReward(call, std::exchange(visits.missionsDone, 0));
    // Whole days since that midnight: 30 hours after it give 1, and anything under 24 hours gives
    // 0. The old midnight is needed here, so it is replaced only afterwards.
    if (visits.midnight != 0)
        visits.daysAway = static_cast<std::int32_t>((call.now - visits.midnight) / TimeManager::DaySecond);
    visits.midnight = calendar.midnight;
    visits.weekEnd = calendar.weekEnd;

    call.Count(Call::Goal::COUNT_LOG_IN);
}

} // namespace standin
