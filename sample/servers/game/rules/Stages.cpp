#include "sample/servers/game/rules/Stages.h"

#include "records/server/ListForms.h"
#include "sample/servers/game/rules/Medals.h"
#include "sample/servers/game/rules/Progress.h"
#include "sample/servers/game/rules/Rankings.h"
#include "sample/servers/game/rules/WeeklyEvents.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/RewardRows.h"
#include "tables/rows/StageRuleRows.h"

namespace standin {

using namespace game;

struct ClearedStages {
    ENGINE_RECORD(ClearedStages)
    std::vector<StageClearInfo> stages;
};

CLASS_TABLE(RunningStage, FIELD(gameKey), FIELD(stageID), FIELD(medals), FIELD(hasFriend), FIELD(multiple),
            FIELD(isOverloaded), FIELD(continues))
CLASS_TABLE(ClearedStages, FIELD(stages))

namespace {

using Fact = TableEnum::goalValueType;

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
        DeckOf(call, row->deckType).medals = slots;
    return medals;
}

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

struct Deed {
    Call::Goal goal;
    std::int64_t count = 1;
    std::int64_t character = 0;
    std::int64_t seconds = 0;
};

void CountDeed(Call& call, const THStageList& stage, const Deed& deed) {
    const auto limited = [](std::int64_t value) {
        return static_cast<std::int32_t>(std::clamp<std::int64_t>(value, 0, Certain));
    };
    call.Count(deed.goal, limited(deed.count),
               {{Fact::StageID, stage.key},
                {Fact::AreaID, stage.area},
                {Fact::ChapterID, call.RowOf<THAreaTable>(stage.area).chapterTable},
                {Fact::StageType, static_cast<std::int32_t>(stage.stageType)},
                {Fact::Seconds, limited(deed.seconds)},
                {Fact::CharacterID, static_cast<std::int32_t>(deed.character)}});
}

} // namespace

DeckInfo& DeckOf(Call& call, TableEnum::StageDeck type) {
    std::vector<DeckInfo>& decks = call.account().decks;
    const auto find = [&](TableEnum::StageDeck wanted) {
        return std::ranges::find(decks, static_cast<std::int32_t>(wanted), &DeckInfo::deckID);
    };
    if (const auto deck = find(type); deck != decks.end()) return *deck;
    DeckInfo first = *find(TableEnum::StageDeck::PVE);
    first.deckID = static_cast<std::int32_t>(type);
    return decks.emplace_back(first);
}

const THStageList& OpenStageRow(Call& call, std::int32_t stageID) {
    using enum TableEnum::StageType;
    const THStageList* stage = call.tables.Find<THStageList>(stageID);
    // A wanted stage is opened by its dungeon, which the start asks for.
    Require(stage && (stage->stageType == Wanted || OpenAreas(call).contains(stage->area)), Code::StageClosed);
    return *stage;
}

std::int32_t CountClearedStages(Call& call) {
    return static_cast<std::int32_t>(call.Own<ClearedStages>().stages.size());
}

void CountFighting(Call& call, const THStageList& stage, const Fighting& fighting) {
    CountDeed(call, stage, {.goal = Call::Goal::COUNT_USE_ACTIVE, .count = fighting.skills});
    CountDeed(call, stage, {.goal = Call::Goal::COUNT_USE_TAG, .count = fighting.tags});
    for (const auto& [character, kills] : ListForms::ReadPairList(fighting.felled))
        CountDeed(call, stage, {.goal = Call::Goal::COUNT_KILL, .count = kills, .character = character});
}

void CountVictory(Call& call, const THStageList& stage, std::int64_t seconds) {
    for (const Call::Goal goal : {Call::Goal::COUNT_CLEAR, Call::Goal::COUNT_CLEAR_TIME})
        CountDeed(call, stage, {.goal = goal, .seconds = seconds});
}

RunningStage& RequireRunning(Call& call, std::int32_t stageID, std::int64_t gameKey) {
    RunningStage& running = call.Own<RunningStage>();
    Require(gameKey != 0 && running.gameKey == gameKey && running.stageID == stageID);
    return running;
}

void StartBattle(Call& call, const StartStageRequest& request, StartStageResponse& reply) {
    const THStageList& stage = OpenStageRow(call, request.stageID);
    Require(std::ssize(call.account().medals) < call.account().info.maxMedalCnt, Code::MedalsFull);
    RunningStage running{.gameKey = NewGameKey(call),
                         .stageID = stage.key,
                         .medals = TakeDeck(call, stage, request),
                         .hasFriend = request.friendUserNo != 0};
    if (request.overloadItemISN != 0) {
        Require(call.Item(request.overloadItemISN).itemID == stage.overloadItemID);
        const auto& item = call.RowOf<THItemList>(stage.overloadItemID);
        call.Pay(item.itemType, item.key, 1);
        running.isOverloaded = true;
        running.multiple = item.useValue;
    }
    if (stage.requireTicketType != 0)
        call.Pay(static_cast<WealthType>(stage.requireTicketType), EntryCost(call, stage) * running.multiple);
    call.Count(Call::Goal::COUNT_ENTRANCE, 1,
               {{Fact::StageID, stage.key}, {Fact::StageType, static_cast<std::int32_t>(stage.stageType)}});

    reply.gameKey = running.gameKey;
    reply.stageID = stage.key;
    reply.cleared = FindClearRecord(call, stage.key) != nullptr;
    reply.isFriendCallUp = running.hasFriend;
    reply.isOverloadMode = running.isOverloaded;
    call.Own<RunningStage>() = std::move(running);
}

RunningStage FinishBattle(Call& call, const FinishStageRequest& request, FinishStageResponse& reply) {
    const RunningStage running = std::exchange(RequireRunning(call, request.stageID, request.gameKey), {});
    reply.finishStage = request.finished;
    reply.gameKey = request.gameKey;
    reply.isOverloadMode = running.isOverloaded;
    const auto& stage = call.RowOf<THStageList>(running.stageID);
    CountFighting(call, stage, {request.acsk, request.tgsk, request.kqz});
    if (request.finished != 0) return running;

    CountClear(call, stage.key);
    RecordClear(call, stage, request.clearTime, running.medals);
    reply.sInfo = std::make_shared<StageClearInfo>(*FindClearRecord(call, stage.key));

    // The result screen shows the medals that the reply names, also those that have nothing left to learn.
    const std::int32_t bonus = running.hasFriend ? call.tables.Setting("COMMU_FRND_MEDAL_BONUS_EXP") : 0;
    const std::int64_t experience = std::int64_t{stage.charExp} * running.multiple * (Certain + bonus) / Certain;
    for (const std::int64_t medalNo : running.medals)
        if (MedalInfo* medal = call.account().FindMedal(medalNo)) {
            GrantMedalExperience(call, *medal, experience);
            reply.medals.push_back(std::make_shared<MedalInfo>(*medal));
        }
    const std::size_t medalsBefore = call.account().medals.size();
    GrantDrops(call, running);
    for (const MedalInfo& won : std::span(call.account().medals).subspan(medalsBefore))
        reply.medals.push_back(std::make_shared<MedalInfo>(won));
    CountVictory(call, stage, request.clearTime);
    for (const auto& [character, drops] : ListForms::ReadPairList(request.qitem))
        CountDeed(call, stage, {.goal = Call::Goal::COUNT_QUEST_ITEM, .count = drops, .character = character});
    OfferQuests(call);
    return running;
}

void StartFreeBattle(Call& call, const StartStageForNewMedalRequest& request, StartStageForNewMedalResponse& reply) {
    reply.stageID = OpenStageRow(call, request.stageID).key;
    reply.gameKey = NewGameKey(call);
    reply.cleared = FindClearRecord(call, reply.stageID) != nullptr;
    call.Own<RunningStage>() = {.gameKey = reply.gameKey, .stageID = reply.stageID, .medals = {}};
}

void FinishFreeBattle(Call& call, const FinishStageForNewMedalRequest& request, FinishStageForNewMedalResponse& reply) {
    const auto& stage = call.RowOf<THStageList>(request.stageID);
    RequireRunning(call, stage.key, request.gameKey) = {};
    reply.finishStage = request.finished;
    reply.gameKey = request.gameKey;
    if (request.finished != 0) return;
    CountClear(call, stage.key);
    CountVictory(call, stage, request.clearTime);
    OfferQuests(call);
}

} // namespace standin
