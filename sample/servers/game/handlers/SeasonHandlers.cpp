// The season pass: its rewards, and the exchange of the points beyond its last grade.
#include "net/packets/AccountPackets.h"
#include "net/packets/EventPackets.h"
#include "net/packets/MailPackets.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/SeasonPass.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/RewardRows.h"

namespace standin {

using namespace game;

namespace {

// The client leaves the season's screens for these.
constexpr const char* SeasonIsOver = "E0310026";
// Sent when no reward is waiting for the grade and track that were asked for.
constexpr const char* PassHasChanged = "E0310000";

// One body serves several replies. Whether a reply has spInfo is settled when the template is
// instantiated, so a reply type without that field still compiles and gets the season's data
// alone.
template <class Request, class Response>
void TellSeason(Call& call, const Request&, Response& reply) {
    reply.sp = std::make_shared<SeasonPassData>(CurrentSeason(call));
    if constexpr (requires { reply.spInfo; }) reply.spInfo = std::make_shared<SeasonPassInfo>(SeasonInfoOf(call));
}

/// What was left in the last season has been mailed by now; the player hears of it once.
void SeasonPassLobby(Call& call, const SeasonPassLobbyRequest& request, SeasonPassLobbyResponse& reply) {
    TellSeason(call, request, reply);
    // A reference into the player's own record, so clearing it below is what keeps the news from
    // being told again. If several seasons are untold, only the last one is told and the others
    // are dropped with it. The clearing has to stay after both reads of `back()`.
    std::vector<SeasonProgress>& untold = call.Own<PastSeasons>().untold;
    if (untold.empty()) return;
    reply.lastSp = std::make_shared<SeasonPassData>(SeasonOfNumber(call, untold.back().seasonNo));
    reply.lastSpInfo = std::make_shared<SeasonPassInfo>(SeasonInfoOf(call, untold.back()));
    reply.lastRewardYN = 1;
    untold.clear();
}

void GetSeasonPassReward(Call& call, const GetSeasonPassRewardRequest& request, GetSeasonPassRewardResponse& reply) {
    SeasonProgress& progress = ProgressInSeason(call);
    Require(request.seasonNo == progress.seasonNo, SeasonIsOver);
    // Other values are turned away before the cast, so that the choice between the two lists of
    // rewarded grades below rests on a checked track.
    Require(request.ty == 1 || request.ty == 2);
    const auto track = static_cast<Track>(request.ty);
    const auto& grade = call.RowOf<THPassGrade>(request.grdKey);
    // Looked up before the grade's key is added to the list of its track; a null result ends the
    // request with nothing recorded or granted. The tracks keep separate lists, so taking a grade
    // on one leaves the other's list as it was.
    const THRewardList* reward = WaitingReward(call, progress, grade, track);
    Require(reward != nullptr, PassHasChanged);

    (track == Track::Premium ? progress.premiumRewarded : progress.rewarded).push_back(grade.key);
    call.Grant(reward->itemType, reward->itemValue, reward->itemQtyMin);
    reply.grdKey = grade.key;
    reply.ty = request.ty;
}

void ExchangeSeasonPoint(Call& call, const ExchangeSeasonPointRequest& request, ExchangeSeasonPointResponse&) {
    Require(request.seasonNo == ProgressInSeason(call).seasonNo, SeasonIsOver);
    // The count multiplies both the price and the reward, so zero or a negative number must not
    // get through.
    Require(request.cnt >= 1);
    const PostReward lucky = *CurrentSeason(call).rReward;
    // With a setting of 500, three exchanges cost 1500 points. The `max` keeps the price of one at
    // 1 or more even if the setting is 0, and the count is widened first so that the product is
    // taken in 64 bits.
    call.Pay(WealthType::SeasonPassChangePoint,
             std::int64_t{request.cnt} * std::max(1, call.tables.Setting("SPASS_FULLRANK_POINT")));
    call.Grant(static_cast<Call::ItemType>(lucky.aType), lucky.aID, lucky.aQty * request.cnt);
}

} // namespace

void AddSeasonHandlers(Handlers& handlers) {
    // The template's types have to be written out here, as there is no call from which they could
    // be deduced.
    handlers.Add(TellSeason<LoginRequest, LoginResponse>);
    handlers.Add(TellSeason<AccessRewardRequest, AccessRewardResponse>);
    handlers.Add(SeasonPassLobby);
    handlers.Add(GetSeasonPassReward);
    handlers.Add(ExchangeSeasonPoint);
}

} // namespace standin
