#include "sample/servers/game/rules/LiveMatches.h"

#include "engine/base/NumberFormat.h"
#include "net/tcp/NetworkUtility.h"
#include "records/server/PvpRecords.h"
#include "sample/servers/game/rules/Arena.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/StageRows.h"

#include <random>

namespace standin {

using namespace game;

CLASS_TABLE(LiveMatch, FIELD(gameKey), FIELD(stageID), FIELD(opponent), FIELD(isFriendly), FIELD(startTime),
            FIELD(seconds), FIELD(result), FIELD(isCollected), FIELD(claimed), FIELD(standing), FIELD(drained),
            FIELD(felled))

namespace {

std::int32_t Opposite(std::int32_t result) {
    if (result == PVPUserInfo::RESULT_DRAW) return result;
    return result == PVPUserInfo::RESULT_WIN ? PVPUserInfo::RESULT_LOSE : PVPUserInfo::RESULT_WIN;
}

std::string Describe(const LiveMatch& side) {
    const auto joined = [](const std::vector<std::int32_t>& characters) {
        std::string text;
        for (const std::int32_t character : characters)
            text += " " + std::to_string(character);
        return text;
    };
    return engine::Format("result {0}, standing{1}, without health{2}, felled{3}", side.claimed, joined(side.standing),
                          joined(side.drained), joined(side.felled));
}

/// Whether some creature calls that kind for help. Among the felled, such a helper looks like a medal of its kind.
bool IsSummoned(const Call& call, std::int32_t character) {
    return !call.tables
                .Where<THSkillAbility>([&](const THSkillAbility& ability) {
                    return ability.abilityID == TableEnum::AbilityID::Summon &&
                           ability.Param1 == static_cast<float>(character);
                })
                .empty();
}

/// Whether the opponent has seen the same medals of that side fall. One may stand with hardly any health, but not where
/// all have fallen and the match was lost by that.
bool HasSeenFalls(const Call& call, const LiveMatch& opponent, const LiveMatch& side) {
    const auto isFelled = [&](std::int32_t character) { return std::ranges::count(opponent.felled, character) > 0; };
    const auto hasFallenTwin = [&](std::int32_t character) { return std::ranges::count(side.drained, character) > 0; };
    const auto isMistaken = [&](std::int32_t character) {
        return isFelled(character) && !hasFallenTwin(character) && !IsSummoned(call, character);
    };
    const bool isBeaten = side.claimed == PVPUserInfo::RESULT_LOSE && side.standing.empty();
    return std::ranges::none_of(side.standing, isMistaken) &&
           std::ranges::count_if(side.drained, std::not_fn(isFelled)) <= (isBeaten ? 0 : 1);
}

} // namespace

stRoomUserInfo DescribeRoomUser(Call& call, UserNo user, std::int32_t team) {
    using NetworkUtility::ReplaceProtoBufPacketToClass;
    const LoginAccountInfo& info = call.Of<Account>(user).info;
    stRoomUserInfo described{.userNo = user,
                             .nick = info.nick.encoded(),
                             .team = team,
                             .level = info.level,
                             .frameID = info.frameID,
                             .avatarInfo = info.avatarInfo,
                             .rankInfo = ReplaceProtoBufPacketToClass<stUserRankInfo>(RankOf(call, user)),
                             .medals = {},
                             .items = {}};
    const PVPTargetUserDetail deck = DetailOf(call, user, TableEnum::StageDeck::SyncPVP);
    for (const auto& medal : deck.medals)
        described.medals.push_back(ReplaceProtoBufPacketToClass<stMedalInfo>(*medal));
    for (const auto& item : deck.items)
        described.items.push_back(ReplaceProtoBufPacketToClass<stItemInfo>(*item));
    return described;
}

ResStartGame BeginLiveMatch(Call& call, UserNo first, UserNo second, LiveMatchKind kind) {
    const auto stages = call.tables.Where<THStageList>(
        [](const THStageList& stage) { return stage.stageType == TableEnum::StageType::Pvp; });
    Require(!stages.empty(), Code::StageClosed);
    ResStartGame start;
    start.roomInfo.stageID =
        stages[static_cast<size_t>(call.world.random.Range(0, static_cast<int>(stages.size())))]->key;
    start.gameKey = std::random_device()() + std::int64_t{1};
    for (const auto [user, opponent] : {std::pair(first, second), std::pair(second, first)})
        call.Of<LiveMatch>(user) = {.gameKey = start.gameKey,
                                    .stageID = start.roomInfo.stageID,
                                    .opponent = opponent,
                                    .isFriendly = kind == LiveMatchKind::Friendly,
                                    .startTime = call.now};
    return start;
}

UserNo SettleLiveMatch(Call& call, UserNo user, std::int64_t gameKey, std::int32_t claimed) {
    LiveMatch& own = call.Of<LiveMatch>(user);
    if (own.gameKey != gameKey) return Everybody;
    // Giving up is losing, as is whatever else isn't a win or a draw.
    const bool isLoss = claimed != PVPUserInfo::RESULT_WIN && claimed != PVPUserInfo::RESULT_DRAW;
    own.claimed = isLoss ? PVPUserInfo::RESULT_LOSE : claimed;
    if (own.result == LiveMatch::Open) {
        own.result = own.claimed;
        own.seconds = static_cast<std::int32_t>(call.now - own.startTime);
        if (LiveMatch& other = call.Of<LiveMatch>(own.opponent); other.gameKey == gameKey) {
            other.result = Opposite(own.result);
            other.seconds = own.seconds;
        }
    }
    if (own.result == PVPUserInfo::RESULT_DRAW) return Everybody;
    return own.result == PVPUserInfo::RESULT_WIN ? user : own.opponent;
}

std::string FindDisagreement(Call& call, UserNo user) {
    const auto own = call.Before<LiveMatch>(user);
    const auto other = call.Before<LiveMatch>(own.opponent);
    if (!own.isCollected || !other.isCollected || own.gameKey != other.gameKey) return "not both have finished a match";
    const bool agree =
        own.claimed == Opposite(other.claimed) && HasSeenFalls(call, other, own) && HasSeenFalls(call, own, other);
    return agree ? "" : "the player has " + Describe(own) + "; the opponent " + Describe(other);
}

} // namespace standin
