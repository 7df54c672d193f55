/*
 * Works out the season of the arena, a player's place and tier, and what others get to see of a
 * fighter and a deck. Nothing is stored: the season follows from the calendar and the place from
 * the points of all accounts, so a change of points shows at the next call. DescribeFighter takes
 * its rank from RankOf, which in turn uses Season and Meets. DetailOf reads the account alone.
 */
#include "sample/servers/game/rules/Arena.h"

#include "sample/servers/game/Calendar.h"
#include "tables/rows/PvpRows.h"

namespace standin {

using namespace game;

namespace {

constexpr std::int64_t WeekSeconds = 7 * 24 * 3600;
constexpr std::int32_t WholeRate = 10000;

// A tierUp or tierUpRate of 0 sets no limit. The rate is in parts of 10000: at 500 with 200
// players, 10 * 10000 <= 500 * 200 holds, so the first ten places meet it.
bool Meets(const PVPUserRank& rank, const THTier& tier) {
    return rank.point >= tier.tierUpPoint && (tier.tierUp == 0 || rank.rank <= tier.tierUp) &&
           (tier.tierUpRate == 0 || rank.rank * WholeRate <= tier.tierUpRate * rank.totalUser);
}

} // namespace

PVPOperation Season(const Call& call) {
    const Calendar calendar = Calendar::At(call.now);
    PVPOperation season;
    // The number of the week, the same for everybody and one higher each week.
    season.rankSeasonID = static_cast<std::int32_t>(calendar.weekStart / WeekSeconds);
    season.rankStartTime = calendar.weekStart;
    season.rankEndTime = season.rewardStartTime = calendar.weekEnd;
    // Rewards can be had for a week after the end, while the next season already runs.
    season.rewardEndime = calendar.weekEnd + WeekSeconds;
    return season;
}

PVPUserRank RankOf(Call& call, UserNo user) {
    PVPUserRank rank;
    rank.userNo = user;
    rank.seasonID = Season(call).rankSeasonID;
    rank.point = call.Of<Account>(user).pvpPoint;
    // Only players with strictly more points push the place down: 50, 40, 40 and 30 points give
    // the places 1, 2, 2 and 4.
    rank.rank = 1;
    for (const UserNo other : call.Users()) {
        ++rank.totalUser;
        if (call.Of<Account>(other).pvpPoint > rank.point) ++rank.rank;
    }
    // Meets needs the final place and totalUser, so the tiers come after the loop.
    const auto tiers = call.tables.Where<THTier>([&](const THTier& tier) { return Meets(rank, tier); });
    rank.tier = tiers.empty() ? 0 : tiers.front()->key;
    return rank;
}

PVPUserInfo DescribeFighter(Call& call, UserNo user) {
    const Account& account = call.Of<Account>(user);
    PVPUserInfo fighter;
    fighter.userNo = user;
    fighter.nick = account.info.nick;
    fighter.level = account.info.level;
    fighter.rankInfo = std::make_shared<PVPUserRank>(RankOf(call, user));
    fighter.avatarInfo = account.info.avatarInfo;
    fighter.frameID = account.info.frameID;
    fighter.introMessage = account.info.introMessage;
    fighter.userTag = account.userTag;
    return fighter;
}

PVPTargetUserDetail DetailOf(Call& call, UserNo user, TableEnum::StageDeck deck) {
    Account& account = call.Of<Account>(user);
    const auto kept = std::ranges::find(account.decks, static_cast<std::int32_t>(deck), &DeckInfo::deckID);
    Require(kept != account.decks.end());

    PVPTargetUserDetail detail{user, RecordList<PVPTargetUserDetail::Medal>::Empty(), RecordList<ItemInfo>::Empty()};
    // Slots count from 1 and keep their gaps: if the second of three places holds no medal, the
    // others are told as 1 and 3.
    for (std::int32_t slot = 1; slot <= std::ssize(kept->medals); ++slot) {
        const MedalInfo* medal = account.FindMedal(kept->medals[slot - 1]);
        if (!medal) continue;
        detail.medals.push_back(std::make_shared<PVPTargetUserDetail::Medal>(PVPTargetUserDetail::Medal{*medal, slot}));
        for (const std::int64_t isn : {medal->eSlot, medal->sSlot})
            if (const ItemInfo* worn = account.FindItem(isn)) detail.items.push_back(std::make_shared<ItemInfo>(*worn));
    }
    return detail;
}

} // namespace standin
