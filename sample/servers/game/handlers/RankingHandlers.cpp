// The rankings of stages, worked out from the players' best clears whenever they are asked for. An earlier place is
// that of the day before.

#include "engine/base/StableSort.h"
#include "net/packets/StagePackets.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Players.h"
#include "sample/servers/game/rules/Rankings.h"

namespace standin {

using namespace game;

namespace {

// Ranks players by their best clears, of one stage or of all train stages together, and counts how
// often characters stand in the decks of such clears. Nothing is kept between requests: the views
// walk the users, ask BestClearOf for each and add up the figures for today and for yesterday side
// by side. A place is then one more than the number of those ahead, in the rankings and in the
// usage of characters alike. The detail view reads a single player's clear and hands out its deck.
constexpr const char* DeckIsGone = "E0330001";
constexpr std::size_t ListedPlaces = 100;
constexpr std::int64_t RefreshSeconds = 3600;

/// More stages are better, then fewer seconds.
struct Feat {
    std::int32_t stages = 0;
    std::int32_t seconds = 0;

    // A time of 0 counts no stage and adds no seconds. StageRankingView relies on this when it
    // passes on SecondsOfYesterday, whose result StageUsageStatView also takes for a clear only
    // when it is above 0.
    void Add(std::int32_t secondsOfStage) {
        stages += secondsOfStage > 0 ? 1 : 0;
        seconds += secondsOfStage;
    }
    // The seconds are swapped between the two sides so that more stages but fewer seconds win.
    // Three stages in 200 seconds beat two in 90, since 2 < 3; with three stages each, 180 seconds
    // beat 200. Equal feats beat each other in neither direction, which the sort needs and which
    // lets PlaceOf give them one place.
    bool Beats(const Feat& other) const { return std::tie(other.stages, seconds) < std::tie(stages, other.seconds); }
};

struct Contender {
    UserNo user = 0;
    Feat today;
    Feat yesterday;
};

std::int64_t NextRefresh(const Call& call) {
    // The division drops the part of the hour that has passed: at 7199 this gives 7200, and at
    // exactly 7200 it gives 10800, so the result lies after the present moment.
    return (call.now / RefreshSeconds + 1) * RefreshSeconds;
}

/// The hall of fame counts all stages of the train.
std::vector<const THStageList*> StagesOf(const Call& call, const StageRankingViewRequest& request) {
    // The request's rankVal is the key of a stage on the other tabs; for Honors it is not looked
    // up.
    if (request.rankTy != StageRankingTab::Honors) return {&call.RowOf<THStageList>(request.rankVal)};
    return call.tables.Where<THStageList>(
        [](const THStageList& stage) { return stage.stageType == TableEnum::StageType::Train; });
}

std::set<UserNo> UsersOf(Call& call, StageRankingTab tab) {
    if (tab != StageRankingTab::Friends) return call.Users();
    // The caller is put in first, so that the ranking among friends has a place for the caller
    // too.
    std::set<UserNo> users{call.userNo()};
    for (const UserNo user : FriendsOf(call))
        users.insert(user);
    return users;
}

/// Equal feats share a place; 0 without a feat.
std::int32_t PlaceOf(const Contender& one, const std::vector<Contender>& all, Feat Contender::* feat) {
    // Without this, a contender with no feat would get a place behind all the others. It matters
    // for yesterday, as StageRankingView lets in contenders who have cleared something only today.
    if ((one.*feat).stages == 0) return 0;
    const auto isAhead = [&](const Contender& other) { return (other.*feat).Beats(one.*feat); };
    // Two equal feats at the top both get 1, and the next gets 3, because two are ahead of it. The
    // order of the list plays no part.
    return 1 + static_cast<std::int32_t>(std::ranges::count_if(all, isAhead));
}

void StageRankingView(Call& call, const StageRankingViewRequest& request, StageRankingViewResponse& reply) {
    const std::vector<const THStageList*> stages = StagesOf(call, request);
    std::vector<Contender> contenders;
    for (const UserNo user : UsersOf(call, request.rankTy)) {
        Contender contender{user, {}, {}};
        for (const THStageList* stage : stages)
            if (const std::optional<BestClear> clear = BestClearOf(call, user, *stage)) {
                contender.today.Add(clear->seconds);
                contender.yesterday.Add(SecondsOfYesterday(call, *clear));
            }
        // Whoever has no clear today is left out altogether, so yesterday's places too are counted
        // among today's contenders only.
        if (contender.today.stages > 0) contenders.push_back(contender);
    }
    engine::StableSort(contenders,
                       [](const Contender& one, const Contender& other) { return one.today.Beats(other.today); });

    reply.topRanks = RecordList<UserInfoWithRanking>::Empty();
    for (const Contender& contender : contenders) {
        const auto entry = std::make_shared<UserInfoWithRanking>(
            std::make_shared<UserProfile>(ProfileOf(call, contender.user)),
            std::make_shared<StageRankingInfo>(PlaceOf(contender, contenders, &Contender::today),
                                               PlaceOf(contender, contenders, &Contender::yesterday),
                                               contender.today.seconds));
        // The loop goes on past the listed places, because the caller's own entry may come later.
        // It is built in the same way, so a caller at place 250 still learns that place.
        if (reply.topRanks.size() < ListedPlaces) reply.topRanks.push_back(entry);
        // Without a clear the caller is not among the contenders, and myRankInfo is not set.
        if (contender.user == call.userNo()) reply.myRankInfo = entry;
    }
    reply.rankVal = request.rankVal;
    reply.nct = NextRefresh(call);
}

void StageRankingUserDetail(Call& call, const StageRankingUserDetailRequest& request,
                            StageRankingUserDetailResponse& reply) {
    // An unknown player and one without a clear of this stage are refused with the same code; the
    // clear is looked up only for a known player.
    Require(call.Users().contains(request.targetUserNo), DeckIsGone);
    const std::optional<BestClear> clear =
        BestClearOf(call, request.targetUserNo, call.RowOf<THStageList>(request.rankVal));
    Require(clear.has_value(), DeckIsGone);
    reply.targetUserNo = request.targetUserNo;
    reply.clearDeck = std::make_shared<ClearDeck>(nullptr, Shared(clear->medals), Shared(clear->items));
}

/// A share is that of the decks which hold the character, in millionths.
void StageUsageStatView(Call& call, const StageUsageStatViewRequest& request, StageUsageStatViewResponse& reply) {
    using Counts = std::map<std::int32_t, std::int32_t>; // by character
    Counts today;
    Counts yesterday;
    std::int32_t decks = 0;
    for (const UserNo user : call.Users()) {
        const std::optional<BestClear> clear = BestClearOf(call, user, call.RowOf<THStageList>(request.rankVal));
        if (!clear) continue;
        ++decks;
        // A set, so that a deck which holds a character twice still counts once for it.
        std::set<std::int32_t> characters;
        for (const MedalInfo& medal : clear->medals)
            characters.insert(medal.fennikID);
        for (const std::int32_t character : characters) {
            ++today[character];
            // Yesterday's count uses the medals of the clear that is held now, provided that it
            // has a time for yesterday.
            if (SecondsOfYesterday(call, *clear) > 0) ++yesterday[character];
        }
    }
    const auto placeIn = [](const Counts& counts, std::int32_t character) {
        // Place 0 means that no deck held the character yesterday. The check also keeps `at` below
        // from throwing for a missing key.
        if (!counts.contains(character)) return 0;
        const auto isAhead = [&](const auto& other) { return other.second > counts.at(character); };
        return 1 + static_cast<std::int32_t>(std::ranges::count_if(counts, isAhead));
    };
    std::vector<MedalUsageStatInfo> usage;
    for (const auto& [character, count] : today) {
        MedalUsageStatInfo& entry = usage.emplace_back();
        entry.fennikID = character;
        // One deck of three gives 1,000,000 * 1 / 3 = 333,333. The product is taken in 64 bits, as
        // 32 bits would overflow from 2,148 decks on. A character is in `today` only if a deck was
        // counted, so the divisor is not 0 here.
        entry.per = static_cast<std::int32_t>(std::int64_t{1'000'000} * count / decks);
        entry.cRank = placeIn(today, character);
        entry.pRank = placeIn(yesterday, character);
    }
    // The map yields the entries by character, so they still have to be put in order of today's
    // place.
    engine::StableSort(usage, [](const auto& one, const auto& other) { return one.cRank < other.cRank; });
    reply.usageStat = Shared(usage);
    reply.rankVal = request.rankVal;
    reply.nct = NextRefresh(call);
}

} // namespace

void AddRankingHandlers(Handlers& handlers) {
    handlers.Add(StageRankingView);
    handlers.Add(StageRankingUserDetail);
    handlers.Add(StageUsageStatView);
}

} // namespace standin
