// The train: each week one run through its stages, in which the medals keep their wounds.

#include "engine/base/NumberFormat.h"
#include "net/packets/ResponseBundles.h"
#include "records/server/PacketUtility.h"
#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Medals.h"
#include "sample/servers/game/rules/Stages.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SpecialModeRows.h"

namespace standin {

using namespace game;

namespace {

using Lobby = MurrowTrainEnterLobbyResponse;

/// The client goes back to the train's screen.
constexpr const char* RunIsOver = "E0320000";
// The health of a medal that has no wound on record, and the cap for every recovery.
constexpr std::int32_t FullHealth = 100;
/// The sample has one set of trains, which every season uses.
constexpr std::int32_t OrderID = 1;

// A player's run of one week. A record that was never filled has a seasonEnd of 0, so it counts as
// over, and the first visit to the lobby replaces it.
struct TrainRun {
    ENGINE_RECORD(TrainRun)
    struct Stage {
        ENGINE_RECORD(Stage)
        std::int32_t level = 0;
        std::int32_t stageID = 0;
        bool isGold = false;
        bool isCleared = false;
        std::int32_t seconds = 0;
    };
    // Kept only for medals that HealthOf was asked about. A medal without an entry is in full
    // health.
    struct Wound {
        ENGINE_RECORD(Wound)
        std::int64_t medalNo = 0;
        std::int32_t health = FullHealth; ///< in percent
    };

    /// The last one once all are cleared.
    Stage& Next() { return *std::ranges::find(stages.begin(), stages.end() - 1, false, &Stage::isCleared); }
    // Adds an entry with full health for a medal it doesn't know. The reference lasts only until
    // another entry is added, as the vector may then move its elements.
    std::int32_t& HealthOf(std::int64_t medalNo) {
        const auto found = std::ranges::find(wounds, medalNo, &Wound::medalNo);
        return (found != wounds.end() ? *found : wounds.emplace_back(Wound{.medalNo = medalNo})).health;
    }

    std::int64_t seasonEnd = 0;
    std::int64_t gameKey = 0; ///< of the last ride
    // In riding order. Next() searches all but the last and falls back on that one, so it must not
    // be called while this is empty.
    std::vector<Stage> stages = {};
    std::vector<Wound> wounds = {};
};
CLASS_TABLE_NAMED("TrainRun.Stage", TrainRun::Stage, FIELD(level), FIELD(stageID), FIELD(isGold), FIELD(isCleared),
                  FIELD(seconds))
CLASS_TABLE_NAMED("TrainRun.Wound", TrainRun::Wound, FIELD(medalNo), FIELD(health))
CLASS_TABLE(TrainRun, FIELD(seasonEnd), FIELD(gameKey), FIELD(stages), FIELD(wounds))

TrainRun NewRun(Call& call) {
    TrainRun run{.seasonEnd = Calendar::At(call.now).weekEnd};
    const auto isOfSet = [](const THMurrowTrainSetList& row) { return row.orderID == OrderID; };
    for (const THMurrowTrainSetList* train : call.tables.Where<THMurrowTrainSetList>(isOfSet)) {
        // One draw decides for the whole train. A train without goldStageID1 is never golden, and
        // nothing is drawn for it.
        const bool isGold =
            train->goldStageID1 != 0 && call.world.random.Range(0, Certain) < call.tables.Setting("TRAIN_GOLD_PROB");
        // An ID of 0 is an unused place: the IDs 5, 0 and 7 give two stages.
        for (const std::int32_t stageID :
             isGold ? std::array{train->goldStageID1, train->goldStageID2, train->goldStageID3}
                    : std::array{train->stageID1, train->stageID2, train->stageID3})
            if (stageID != 0) run.stages.push_back({.level = train->level, .stageID = stageID, .isGold = isGold});
    }
    // Next() needs at least one stage, so a run without any must not be stored.
    Require(!run.stages.empty());
    return run;
}

TrainRun& RequireRun(Call& call) {
    TrainRun& run = call.Own<TrainRun>();
    // This also refuses a player who has not yet been to the lobby, since seasonEnd is still 0,
    // and so guards the calls of Next() that follow.
    Require(call.now < run.seasonEnd, RunIsOver);
    return run;
}

/// Tells of all medals, so that the client also forgets the wounds of a former season.
std::string HealthOfMedals(Call& call, const TrainRun& run) {
    std::vector<ListForms::NumberPair> pairs;
    for (const MedalInfo& medal : call.account().medals) {
        // Searches by itself instead of through HealthOf, which would add an entry for every medal
        // of the account.
        const auto wound = std::ranges::find(run.wounds, medal.medalNo, &TrainRun::Wound::medalNo);
        pairs.emplace_back(medal.medalNo, wound == run.wounds.end() ? FullHealth : wound->health);
    }
    return PacketUtility::PairsToStringWithToken(',', '-', pairs);
}

/// Null for a run without a victory.
std::shared_ptr<Lobby::Record> RecordOf(const TrainRun& run) {
    const auto record = std::make_shared<Lobby::Record>();
    for (const TrainRun::Stage& stage : run.stages) {
        // Next() hands out the first stage that isn't cleared, so the cleared ones stand together
        // at the front. With two of three stages cleared in 40 and 50 seconds, the time is 90,
        // level and stageID are those of the second, and allClear is false.
        if (!stage.isCleared) break;
        record->cTime += stage.seconds;
        record->level = stage.level;
        record->stageID = stage.stageID;
        record->allClear = &stage == &run.stages.back();
    }
    record->prevOrderID = OrderID;
    // NewRun leaves out IDs of 0, so a stageID of 0 can only mean that the loop met no cleared
    // stage.
    return record->stageID != 0 ? record : nullptr;
}

void MurrowTrainEnterLobby(Call& call, const MurrowTrainEnterLobbyRequest&, Lobby& reply) {
    TrainRun& run = call.Own<TrainRun>();
    if (call.now >= run.seasonEnd) {
        // The record has to be taken before NewRun's result overwrites the old stages. For a first
        // visit there are none, and it is null.
        reply.prevRecord = RecordOf(run);
        reply.seasonFirst = 1;
        run = NewRun(call);
    }
    Lobby::PlayInfo& info = *(reply.mtPlayInfo = std::make_shared<Lobby::PlayInfo>());
    info.stage = run.Next().stageID;
    info.level = run.Next().level;
    info.orderID = OrderID;
    info.usedMedal = HealthOfMedals(call, run);
    for (const TrainRun::Stage& stage : run.stages) {
        // A new group begins where the level changes, so stages with the levels 1, 1, 1, 2 make
        // groups of three and one. This relies on NewRun putting the stages of a train side by
        // side.
        if (info.stagePlayInfo.empty() || info.stagePlayInfo.back()->level != stage.level)
            info.stagePlayInfo.push_back(std::make_shared<Lobby::StagePlayInfo>());
        Lobby::StagePlayInfo& train = *info.stagePlayInfo.back();
        train.level = stage.level;
        train.gt = stage.isGold;
        train.stageList.push_back(std::make_shared<Lobby::StageInfo>(
            Lobby::StageInfo{.rType = !stage.isCleared, .cTime = stage.seconds, .stageID = stage.stageID}));
    }
}

TrainRun& RequireNextStage(Call& call, std::int32_t stageID) {
    TrainRun& run = RequireRun(call);
    // The second condition matters once the run is complete: Next() then still gives the last
    // stage, which must not be ridden again.
    Require(run.Next().stageID == stageID && !run.Next().isCleared, RunIsOver);
    return run;
}

void TellHealth(Call& call, const PossibleStageRequest& request, MedalRemainHpResponseBundle& reply) {
    // The request comes for stages of every type, so the type is checked first. Otherwise
    // RequireNextStage would refuse all stages outside the train.
    if (OpenStageRow(call, request.stageID).stageType == TableEnum::StageType::Train)
        reply.hpInfo = HealthOfMedals(call, RequireNextStage(call, request.stageID));
}

void MurrowTrainStart(Call& call, const MurrowTrainStartRequest& request, MurrowTrainStartResponse& reply) {
    TrainRun& run = RequireNextStage(call, request.stageID);
    // StartBattle is handed a StartStageRequest, so the train's own request is carried over into
    // one.
    StartStageRequest start;
    start.stageID = request.stageID;
    SetDeckSlots(start, GetDeckSlots(request));
    start.friendUserNo = request.friendUserNo;
    start.friendSlotNo = request.friendSlotNo;
    StartBattle(call, start, reply);
    // Ties the ride to this run. MurrowTrainFinish changes the run only if the key still matches.
    run.gameKey = reply.gameKey;
    // The medals are read from the running battle, so this follows StartBattle. A medal at 0 can't
    // ride until an item revives it.
    for (const std::int64_t medalNo : call.Own<RunningStage>().medals)
        Require(run.HealthOf(medalNo) > 0, "E0320001");
}

void MurrowTrainFinish(Call& call, const MurrowTrainFinishRequest& request, MurrowTrainFinishResponse& reply) {
    // The battle is settled before the run is looked at, so a ride from a former week is still
    // finished. The copy keeps the list of medals for the steps below.
    const RunningStage battle = FinishBattle(call, request, reply);
    TrainRun& run = call.Own<TrainRun>();
    // A ride may end after its week, and the next run have begun.
    if (run.gameKey != request.gameKey) {
        // The present run stays as it is, and the client learns its health instead of that of the
        // old ride.
        reply.hpInfo = HealthOfMedals(call, run);
        return;
    }
    const bool isWon = request.finished == 0;
    if (isWon) {
        // The time must be stored before isCleared is set, because Next() moves on to the
        // following stage from then on. A negative time counts as 0.
        run.Next().seconds = std::max(request.clearTime, 0);
        run.Next().isCleared = true;
    }

    // Those who still stand after a victory catch their breath.
    const std::int32_t breath = isWon ? call.tables.Setting("TRAIN_MEDAL_PLUS_HP") : 0;
    for (const auto& [medalNo, percent] : ListForms::ReadPairList(request.hpInfo)) {
        // Medals that weren't in the battle are skipped, so their health stays unchanged.
        if (std::ranges::count(battle.medals, medalNo) == 0) continue;
        // Clamped while still 64 bits wide, so that a huge number can't change its value in the
        // narrowing.
        const auto left = static_cast<std::int32_t>(std::clamp<std::int64_t>(percent, 0, FullHealth));
        // If the setting were 10, a victory would turn 40 into 50 and 95 into 100, while 0 stays
        // 0. After a defeat the breath is 0 and the remaining health is stored as it is.
        run.HealthOf(medalNo) = left == 0 ? 0 : std::min(left + breath, FullHealth);
    }
    std::vector<ListForms::NumberPair> health;
    // Goes through the battle's medals, not the request's pairs, so a medal the client left out is
    // told with its former health.
    for (const std::int64_t medalNo : battle.medals)
        health.emplace_back(medalNo, run.HealthOf(medalNo));
    reply.hpInfo = PacketUtility::PairsToStringWithToken(',', '-', health);
}

void ReviveAndHealByItem(Call& call, const ReviveAndHealByItemRequest& request, ReviveAndHealByItemResponse& reply) {
    // A reference into the run, so the sum below is stored at once. Nothing in between may add a
    // wound, or the reference could dangle.
    std::int32_t& health = RequireRun(call).HealthOf(call.Medal(request.medalNo).medalNo);
    const std::vector<ListForms::NumberPair> items = ListForms::ReadPairList(request.item);
    // Exactly one item of one kind at a time, and none for a medal in full health, on which it
    // would be wasted.
    Require(items.size() == 1 && items.front().second == 1 && health < FullHealth);

    // A copy for the reply, which is why its quantity is set anew after the item is spent.
    reply.item = std::make_shared<ItemInfo>(call.Item(items.front().first));
    const auto& remedy = call.RowOf<THItemList>(reply.item->itemID);
    // A medal at 0 takes only a reviving item, any other only a healing one. This is checked
    // before the item is spent.
    Require(remedy.itemType == (health == 0 ? TableEnum::ItemType::Train_Revive : TableEnum::ItemType::Train_Heal));
    reply.item->qty = SpendItem(call, reply.item->isn, 1);
    // A useValue of 50 lifts 0 to 50, and 70 to 100.
    health = std::min(health + remedy.useValue, FullHealth);
    reply.resultHp = engine::Format("{0}-{1}", request.medalNo, health);
}

} // namespace

void AddTrainHandlers(Handlers& handlers) {
    handlers.Add(MurrowTrainEnterLobby);
    handlers.Add(TellHealth);
    handlers.Add(MurrowTrainStart);
    handlers.Add(MurrowTrainFinish);
    handlers.Add(ReviveAndHealByItem);
}

} // namespace standin
