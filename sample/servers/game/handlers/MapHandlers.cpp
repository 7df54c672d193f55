// What the maps and the stage's screen ask before a battle.

#include "net/packets/ResponseBundles.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Stages.h"
#include "tables/rows/RewardRows.h"
#include "tables/rows/StageRuleRows.h"

namespace standin {

using namespace game;

namespace {

std::vector<std::int32_t> CharactersGivenBy(Call& call, std::int32_t stageID) {
    const auto isOfStage = [=](const THRewardGroup& row) {
        return row.rewardType == TableEnum::rewardType::REWARD_STAGE && row.contentsID == stageID;
    };
    std::vector<std::int32_t> characters;
    for (const THRewardGroup* group : call.tables.Where<THRewardGroup>(isOfStage)) {
        const auto isMedalOfGroup = [=](const THRewardList& row) {
            return row.rewardListID == group->rewardListID && row.itemType == TableEnum::ItemType::Char;
        };
        for (const THRewardList* entry : call.tables.Where<THRewardList>(isMedalOfGroup))
            characters.push_back(entry->itemValue);
    }
    return characters;
}

void PossibleStage(Call& call, const PossibleStageRequest& request, PossibleStageResponse& reply) {
    reply.stageID = OpenStageRow(call, request.stageID).key;
    reply.qzps = CharactersGivenBy(call, reply.stageID);
}

void TellDeck(Call& call, const PossibleStageRequest& request, DeckResponse& reply) {
    const TableEnum::StageType type = OpenStageRow(call, request.stageID).stageType;
    const auto isOfStage = [=](const THStageDeckSave& row) { return row.stageType == type; };
    for (const THStageDeckSave* row : call.tables.Where<THStageDeckSave>(isOfStage))
        if (row->deckType != TableEnum::StageDeck::PVE) // that one may hold a friend's medal, which the client keeps
            reply.deckInfo = std::make_shared<DeckInfo>(DeckOf(call, row->deckType));
}

} // namespace

void AddMapHandlers(Handlers& handlers) {
    handlers.Add(PossibleStage);
    handlers.Add(TellDeck);
}

} // namespace standin
