// The commands of ordinary stages, and of those that lend a medal.

#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Stages.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/StageRuleRows.h"

namespace standin {

using namespace game;

namespace {

using TableEnum::StageType;

StageType TypeOf(Call& call, std::int32_t stageID) {
    return call.RowOf<THStageList>(stageID).stageType;
}

/// Some modes have commands of their own, which keep their rules.
void RequireOrdinary(Call& call, std::int32_t stageID) {
    const StageType type = TypeOf(call, stageID);
    // The lending commands below take EventRental, and the train's commands call StartBattle and
    // FinishBattle themselves, so neither passes through this check.
    Require(type != StageType::Train && type != StageType::EventRental && type != StageType::Pvp &&
            type != StageType::AsyncPvp);
}

void StartStage(Call& call, const StartStageRequest& request, StartStageResponse& reply) {
    RequireOrdinary(call, request.stageID);
    StartBattle(call, request, reply);
}

void ReviveStage(Call& call, const ReviveStageRequest& request, ReviveStageResponse&) {
    // The count goes up before the price is sought, so a battle that was continued once now asks
    // for the row whose continueNum is 2. The increment works on the running battle itself, so the
    // next revival goes on from there.
    const std::int32_t number = ++RequireRunning(call, request.stageID, request.gameKey).continues;
    const StageType type = TypeOf(call, request.stageID);
    const auto prices = call.tables.Where<THContinue>(
        [=](const THContinue& row) { return row.stageType == type && row.continueNum == number; });
    // A type without a row for this number can't be continued, so the table sets both which stages
    // allow a revival and how many.
    Require(!prices.empty());
    call.Pay(prices.front()->priceType, prices.front()->priceValue, prices.front()->priceQty);
}

void FinishStage(Call& call, const FinishStageRequest& request, FinishStageResponse& reply) {
    RequireOrdinary(call, request.stageID);
    FinishBattle(call, request, reply);
}

void PossibleStageForNewMedal(Call& call, const PossibleStageForNewMedalRequest& request,
                              PossibleStageForNewMedalResponse& reply) {
    const THStageList& stage = OpenStageRow(call, request.stageID);
    Require(stage.stageType == StageType::EventRental);
    reply.stageID = stage.key;
    // Offers are tied to the stage by useContentsValue. Where several rows name the same stage,
    // the first one counts.
    const auto offers =
        call.tables.Where<THRavokMedal>([&](const THRavokMedal& row) { return row.useContentsValue == stage.key; });
    Require(!offers.empty());
    const THRavokMedal& offer = *offers.front();
    // A reference into the reply, so the lines below fill what is sent.
    FriendInfo& lender = *(reply.sampleSystemFriend = std::make_shared<FriendInfo>());
    lender.userNo = offer.systemFriend;
    lender.nick = Base64String::FromText(std::string(call.RowOf<THCharList>(offer.charID).name));
    lender.medal = std::make_shared<MedalInfo>(call.FreshMedal(offer.charID));
    // The lent medal goes by its charID as its number, and the offer's level replaces the one it
    // was made with.
    lender.medal->medalNo = offer.charID;
    lender.medal->lv = offer.level;
    // The vector copies the lender as it stands now, so this has to follow the lines that fill it.
    reply.systemFriends = Shared(std::vector{lender});
}

void StartStageForNewMedal(Call& call, const StartStageForNewMedalRequest& request,
                           StartStageForNewMedalResponse& reply) {
    // The reverse of RequireOrdinary: this command and the next take nothing but EventRental.
    Require(TypeOf(call, request.stageID) == StageType::EventRental);
    StartFreeBattle(call, request, reply);
}

void FinishStageForNewMedal(Call& call, const FinishStageForNewMedalRequest& request,
                            FinishStageForNewMedalResponse& reply) {
    Require(TypeOf(call, request.stageID) == StageType::EventRental);
    FinishFreeBattle(call, request, reply);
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
