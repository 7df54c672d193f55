// Wanted dungeons: a victory may turn one up, which its finder and the finder's friends can enter for a while.

#include "sample/servers/game/Draws.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Medals.h"
#include "sample/servers/game/rules/Players.h"
#include "sample/servers/game/rules/Progress.h"
#include "sample/servers/game/rules/Stages.h"
#include "sample/servers/game/rules/WantedDungeon.h"
#include "tables/rows/SpecialModeRows.h"

namespace standin {

using namespace game;

namespace {

// Tells of an owner who isn't a friend, a dungeon whose time is up and a stage that isn't the
// dungeon's alike.
constexpr const char* HasGotAway = "E0210004";
constexpr const char* HasNoRoom = "E0210008";

// Joins the owner's dungeon with the owner's account. It doesn't check the time, so callers choose
// dungeons that are still open.
std::shared_ptr<WantedStageInfo> Describe(Call& call, UserNo owner) {
    const WantedDungeon& dungeon = call.Of<WantedDungeon>(owner);
    const Account& account = call.Of<Account>(owner);
    const auto info = std::make_shared<WantedStageInfo>();
    info->userNo = owner;
    info->nick = account.info.nick;
    info->ownerLevel = account.info.level;
    info->avatarInfo = account.info.avatarInfo;
    info->frameID = account.info.frameID;
    info->introMessage = account.info.introMessage;
    info->userTag = account.userTag;
    info->wantedID = dungeon.wantedID;
    // A point in time, not the seconds that remain.
    info->TTL = dungeon.until;
    // The owner isn't counted, as JoinDungeon never adds one to the guests.
    info->cur = static_cast<std::int32_t>(dungeon.guests.size());
    for (const UserNo guest : dungeon.guests)
        info->joiningUsers[std::to_string(guest)] = 1;
    return info;
}

/// The players of the table fight no battles. So that there is a chase to join, the first of them among the caller's
/// friends finds a new one whenever the last has got away, once the caller knows what they are.
void LetAFriendFindOne(Call& call, const std::vector<UserNo>& friends) {
    const auto finder = std::ranges::find_if(friends, [&](UserNo user) { return IsTablePlayer(call, user); });
    // A wantedID stays after its dungeon has closed, so 0 means that the caller has never found
    // one.
    if (finder == friends.end() || call.Own<WantedDungeon>().wantedID == 0) return;
    // The whole record is replaced, which also sends away the guests of the last dungeon. The new
    // one is the last row of the table, without a draw.
    if (WantedDungeon& dungeon = call.Of<WantedDungeon>(*finder); dungeon.until <= call.now)
        dungeon = {.wantedID = call.tables.All<THWantedGroup>().back()->key,
                   .until = call.now + call.tables.Setting("WANTED_TIME")};
}

void ListWantedStage(Call& call, const ListWantedStageRequest&, ListWantedStageResponse& reply) {
    // Has to come before the search, so that a dungeon found just now is already in the list.
    LetAFriendFindOne(call, FriendsOf(call));
    for (const UserNo finder : FindersOfOpenDungeons(call))
        reply.wantedStageList.push_back(Describe(call, finder));
}

/// Outlaws are chased by night, so none turns up before that has come. The first is certain.
void FindDungeon(Call& call, const FinishStageRequest& request, FinishStageResponse& reply) {
    const auto& stage = call.RowOf<THStageList>(request.stageID);
    WantedDungeon& dungeon = call.Own<WantedDungeon>();
    // Only a victory counts, in a stage that has a group of dungeons, and while the player's last
    // dungeon is open no other turns up.
    if (request.finished != 0 || stage.wantedGID == 0 || dungeon.until > call.now) return;
    if (!RewardedQuests(call.account()).contains(call.tables.Setting("NIGHT_OPEN_QUEST_ID"))) return;
    // With a wantedID of 0 the draw is skipped, which makes the first find certain.
    if (dungeon.wantedID != 0 && call.world.random.Range(0, Certain) >= stage.wantedProb) return;

    const auto isOfStage = [&](const THWantedGroup& row) { return row.wantedGID == stage.wantedGID; };
    // A fresh record, so the guests of the former dungeon don't take up room in this one.
    dungeon = {.wantedID = DrawRow(call, call.tables.Where<THWantedGroup>(isOfStage)).key,
               .until = call.now + call.tables.Setting("WANTED_TIME")};
    // Describe reads the stored record, so it can only be called once that is written.
    reply.openWantedStage = Describe(call, call.userNo());
}

void JoinDungeon(Call& call, const StartStageRequest& request, StartStageResponse&) {
    // This handler sees every StartStageRequest, so other types of stage must pass without a
    // check.
    if (call.RowOf<THStageList>(request.stageID).stageType != TableEnum::StageType::Wanted) return;
    const bool isOwn = request.ownerUserNo == call.userNo();
    Require(isOwn || std::ranges::count(FriendsOf(call), request.ownerUserNo) != 0, HasGotAway);
    WantedDungeon& dungeon = call.Of<WantedDungeon>(request.ownerUserNo);
    // The time is checked first. A player who never found a dungeon has an `until` of 0 and is
    // refused before the row of wantedID 0 is sought.
    Require(dungeon.until > call.now && call.RowOf<THWantedGroup>(dungeon.wantedID).stageID == request.stageID,
            HasGotAway);
    // Before the check for room, so that a guest who has already joined can come back to a full
    // dungeon. The owner takes no place.
    if (isOwn || std::ranges::count(dungeon.guests, call.userNo()) != 0) return;
    // With a maximum of 3, the third guest enters at a size of 2 and the fourth is refused.
    Require(std::ssize(dungeon.guests) < call.tables.Setting("WANTED_GUEST_MAX"), HasNoRoom);
    dungeon.guests.push_back(call.userNo());
}

void ExchangeWantedItem(Call& call, const ExchangeWantedItemRequest& request, ExchangeWantedItemResponse& reply) {
    reply.item = std::make_shared<ItemInfo>(call.Item(request.wantedItemNo));
    const auto prices =
        call.tables.Where<THWantedItem>([&](const THWantedItem& row) { return row.itemID == reply.item->itemID; });
    Require(!prices.empty());
    // Multiplied in 64 bits, so that a large count doesn't overflow. At a price of 30, three
    // characters cost 90.
    reply.item->qty = SpendItem(call, request.wantedItemNo, std::int64_t{prices.front()->qty} * request.makeCharCnt);
    call.Grant(TableEnum::ItemType::Char, prices.front()->charID, request.makeCharCnt);
}

} // namespace

// FindDungeon and JoinDungeon take the same requests as FinishStage and StartStage, and add their
// part to those commands.
void AddWantedHandlers(Handlers& handlers) {
    handlers.Add(ListWantedStage);
    handlers.Add(FindDungeon);
    handlers.Add(JoinDungeon);
    handlers.Add(ExchangeWantedItem);
}

} // namespace standin
