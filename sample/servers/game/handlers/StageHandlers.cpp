// A stage from its entry cost to its rewards. The server believes what the client says of the battle itself.

#include "net/packets/StagePackets.h"
#include "records/server/ListForms.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/Medals.h"
#include "sample/servers/game/Progress.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/RewardRows.h"
#include "tables/rows/StageRows.h"
#include "tables/rows/StageRuleRows.h"

namespace standin {

using namespace game;

/// The battle that a player is in. A new start takes the place of one that was never finished.
struct RunningStage {
    ENGINE_RECORD(RunningStage)
    std::int64_t gameKey = 0; ///< 0 outside a battle
    std::int32_t stageID = 0;
    std::vector<std::int64_t> medals; ///< the player's own that fight
    std::int32_t multiple = 1;        ///< of the cost and the gains, by an overload
    bool isOverloaded = false;
    std::int32_t continues = 0;
};

struct ClearedStages {
    ENGINE_RECORD(ClearedStages)
    std::vector<StageClearInfo> stages;
};

CLASS_TABLE(RunningStage, FIELD(gameKey), FIELD(stageID), FIELD(medals), FIELD(multiple), FIELD(isOverloaded),
            FIELD(continues))
CLASS_TABLE(ClearedStages, FIELD(stages))

namespace {

using Fact = TableEnum::goalValueType;

/// Chances count in ten-thousandths.
constexpr std::int32_t Certain = 10000;

StageClearInfo* FindClearRecord(Call& call, std::int32_t stageID) {
    std::vector<StageClearInfo>& stages = call.Own<ClearedStages>().stages;
    const auto found = std::ranges::find(stages, stageID, &StageClearInfo::stageID);
    return found == stages.end() ? nullptr : &*found;
}

void CountClear(Call& call, std::int32_t stageID) {
    if (!FindClearRecord(call, stageID)) call.Own<ClearedStages>().stages.push_back({.stageID = stageID});
    ++FindClearRecord(call, stageID)->clearCount;
}

std::int64_t NewGameKey(Call& call) {
    return call.now * Certain + call.world.random.Range(1, Certain);
}

RunningStage& RequireRunning(Call& call, std::int32_t stageID, std::int64_t gameKey) {
    RunningStage& running = call.Own<RunningStage>();
    Require(gameKey != 0 && running.gameKey == gameKey && running.stageID == stageID);
    return running;
}

// The start

/// A deck of the player's own medals is kept for the next stage of that kind.
std::vector<std::int64_t> TakeDeck(Call& call, const THStageList& stage, const StartStageRequest& request) {
    DeckSlots slots = GetDeckSlots(request);
    if (request.friendUserNo != 0) {
        Require(request.friendSlotNo >= 1 && request.friendSlotNo <= std::ssize(slots));
        slots[request.friendSlotNo - 1] = 0;
    }
    std::vector<std::int64_t> medals;
    for (const std::int64_t medalNo : slots) {
        if (medalNo == 0) continue;
        Require(std::ranges::count(slots, medalNo) == 1);
        medals.push_back(call.Medal(medalNo).medalNo);
    }
    Require(!medals.empty());

    const auto isOfStage = [&](const THStageDeckSave& row) { return row.stageType == stage.stageType; };
    for (const THStageDeckSave* row : call.tables.Where<THStageDeckSave>(isOfStage))
        for (DeckInfo& deck : call.account().decks)
            if (deck.deckID == static_cast<std::int32_t>(row->deckType)) deck.medals = slots;
    return medals;
}

void StartStage(Call& call, const StartStageRequest& request, StartStageResponse& reply) {
    const auto& stage = call.RowOf<THStageList>(request.stageID);
    Require(OpenAreas(call).contains(stage.area));
    Require(std::ssize(call.account().medals) < call.account().info.maxMedalCnt, Code::MedalsFull);
    RunningStage running{.gameKey = NewGameKey(call), .stageID = stage.key, .medals = TakeDeck(call, stage, request)};
    if (request.overloadItemISN != 0) {
        Require(call.Item(request.overloadItemISN).itemID == stage.overloadItemID);
        const auto& item = call.RowOf<THItemList>(stage.overloadItemID);
        call.Pay(item.itemType, item.key, 1);
        running.isOverloaded = true;
        running.multiple = item.useValue;
    }
    if (stage.requireTicketType != 0)
        call.Pay(static_cast<WealthType>(stage.requireTicketType), stage.requireTicketCount * running.multiple);
    call.Count(Call::Goal::COUNT_ENTRANCE, 1,
               {{Fact::StageID, stage.key}, {Fact::StageType, static_cast<std::int32_t>(stage.stageType)}});

    reply.gameKey = running.gameKey;
    reply.stageID = stage.key;
    reply.cleared = FindClearRecord(call, stage.key) != nullptr;
    reply.isFriendCallUp = request.friendUserNo != 0;
    reply.isOverloadMode = running.isOverloaded;
    call.Own<RunningStage>() = std::move(running);
}

void ReviveStage(Call& call, const ReviveStageRequest& request, ReviveStageResponse&) {
    const std::int32_t number = ++RequireRunning(call, request.stageID, request.gameKey).continues;
    const TableEnum::StageType type = call.RowOf<THStageList>(request.stageID).stageType;
    const auto prices = call.tables.Where<THContinue>(
        [=](const THContinue& row) { return row.stageType == type && row.continueNum == number; });
    Require(!prices.empty());
    call.Pay(prices.front()->priceType, prices.front()->priceValue, prices.front()->priceQty);
}

// The finish

/// Each of the stage's groups comes with its own chance, and then gives one entry of its list.
void DrawRewards(Call& call, TableEnum::rewardType type, std::int32_t stageID) {
    engine::Random& random = call.world.random;
    const auto isOfStage = [=](const THRewardGroup& row) {
        return row.rewardType == type && row.contentsID == stageID;
    };
    for (const THRewardGroup* group : call.tables.Where<THRewardGroup>(isOfStage)) {
        if (random.Range(0, Certain) >= group->prob) continue;
        std::int32_t draw = random.Range(0, Certain);
        const auto isInList = [=](const THRewardList& row) { return row.rewardListID == group->rewardListID; };
        for (const THRewardList* entry : call.tables.Where<THRewardList>(isInList)) {
            if ((draw -= entry->prob) >= 0) continue;
            call.Grant(entry->itemType, entry->itemValue, random.Range(entry->itemQtyMin, entry->itemQtyMax + 1));
            break;
        }
    }
}

/// A victory is never refused for lack of room: its drops may overfill the inventories.
void GrantDrops(Call& call, const RunningStage& running) {
    LoginAccountInfo& info = call.account().info;
    const auto medalRoom = std::exchange(info.maxMedalCnt, INT32_MAX);
    const auto itemRoom = std::exchange(info.maxInvenCnt, INT32_MAX);
    for (std::int32_t round = 0; round < running.multiple; ++round)
        DrawRewards(call, TableEnum::rewardType::REWARD_STAGE, running.stageID);
    if (running.isOverloaded) DrawRewards(call, TableEnum::rewardType::REWARD_OVERLOAD, running.stageID);
    info.maxMedalCnt = medalRoom;
    info.maxInvenCnt = itemRoom;
}

void CountDeeds(Call& call, const THStageList& stage, const FinishStageRequest& request) {
    const auto count = [&](Call::Goal goal, std::int64_t amount, std::int64_t character = 0) {
        call.Count(goal, static_cast<std::int32_t>(std::clamp<std::int64_t>(amount, 0, Certain)),
                   {{Fact::StageID, stage.key},
                    {Fact::AreaID, stage.area},
                    {Fact::ChapterID, call.RowOf<THAreaTable>(stage.area).chapterTable},
                    {Fact::StageType, static_cast<std::int32_t>(stage.stageType)},
                    {Fact::Seconds, request.clearTime},
                    {Fact::CharacterID, static_cast<std::int32_t>(character)}});
    };
    count(Call::Goal::COUNT_CLEAR, 1);
    count(Call::Goal::COUNT_CLEAR_TIME, 1);
    count(Call::Goal::COUNT_USE_ACTIVE, request.acsk);
    count(Call::Goal::COUNT_USE_TAG, request.tgsk);
    for (const auto& [character, kills] : ListForms::ReadPairList(request.kqz))
        count(Call::Goal::COUNT_KILL, kills, character);
    for (const auto& [character, drops] : ListForms::ReadPairList(request.qitem))
        count(Call::Goal::COUNT_QUEST_ITEM, drops, character);
}

void FinishStage(Call& call, const FinishStageRequest& request, FinishStageResponse& reply) {
    const RunningStage running = std::exchange(RequireRunning(call, request.stageID, request.gameKey), {});
    reply.finishStage = request.finished;
    reply.gameKey = request.gameKey;
    reply.isOverloadMode = running.isOverloaded;
    if (request.finished != 0) return;

    const auto& stage = call.RowOf<THStageList>(running.stageID);
    CountClear(call, stage.key);
    reply.sInfo = std::make_shared<StageClearInfo>(*FindClearRecord(call, stage.key));

    // The result screen shows the medals that the reply names, also those that have nothing left to learn.
    for (const std::int64_t medalNo : running.medals)
        if (MedalInfo* medal = call.account().FindMedal(medalNo)) {
            GrantMedalExperience(call, *medal, stage.charExp * running.multiple);
            reply.medals.push_back(std::make_shared<MedalInfo>(*medal));
        }
    const std::size_t medalsBefore = call.account().medals.size();
    GrantDrops(call, running);
    for (const MedalInfo& won : std::span(call.account().medals).subspan(medalsBefore))
        reply.medals.push_back(std::make_shared<MedalInfo>(won));
    // The player learns as much as the stage has cost.
    call.GrantExperience(stage.requireTicketCount * running.multiple);
    CountDeeds(call, stage, request);
    OfferQuests(call);
}

// Stages that lend a medal. They cost nothing and give nothing, but count for quests.

const THStageList& OpenRentalStage(Call& call, std::int32_t stageID) {
    const auto& stage = call.RowOf<THStageList>(stageID);
    Require(stage.stageType == TableEnum::StageType::EventRental && OpenAreas(call).contains(stage.area));
    return stage;
}

void PossibleStageForNewMedal(Call& call, const PossibleStageForNewMedalRequest& request,
                              PossibleStageForNewMedalResponse& reply) {
    const THStageList& stage = OpenRentalStage(call, request.stageID);
    reply.stageID = stage.key;
    // The client knows the lender by the number of the stage's deck.
    FriendInfo& lender = *(reply.sampleSystemFriend = std::make_shared<FriendInfo>());
    lender.userNo = static_cast<std::int32_t>(TableEnum::StageDeck::EventRental);
    lender.nick = Base64String::FromText(std::string(call.RowOf<THCharList>(stage.keyUnit).name));
    lender.medal = std::make_shared<MedalInfo>(call.FreshMedal(stage.keyUnit));
    lender.medal->medalNo = stage.keyUnit;
}

void StartStageForNewMedal(Call& call, const StartStageForNewMedalRequest& request,
                           StartStageForNewMedalResponse& reply) {
    reply.stageID = OpenRentalStage(call, request.stageID).key;
    reply.gameKey = NewGameKey(call);
    reply.cleared = FindClearRecord(call, reply.stageID) != nullptr;
    call.Own<RunningStage>() = {.gameKey = reply.gameKey, .stageID = reply.stageID, .medals = {}};
}

void FinishStageForNewMedal(Call& call, const FinishStageForNewMedalRequest& request,
                            FinishStageForNewMedalResponse& reply) {
    const THStageList& stage = OpenRentalStage(call, request.stageID);
    RequireRunning(call, stage.key, request.gameKey) = {};
    reply.finishStage = request.finished;
    reply.gameKey = request.gameKey;
    if (request.finished != 0) return;
    CountClear(call, stage.key);
    FinishStageRequest deeds;
    deeds.clearTime = request.clearTime;
    CountDeeds(call, stage, deeds);
    OfferQuests(call);
}

} // namespace

void AddStageHandlers(Handlers& handlers) {
    handlers.Add(PossibleStageForNewMedal);
    handlers.Add(StartStageForNewMedal);
    handlers.Add(FinishStageForNewMedal);
    handlers.Add(StartStage);
    handlers.Add(ReviveStage);
    handlers.Add(FinishStage);
}

} // namespace standin
