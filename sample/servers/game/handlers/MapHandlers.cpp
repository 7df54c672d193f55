// What the maps and the stage's screen ask before a battle.

#include "net/packets/StagePackets.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/Progress.h"
#include "tables/rows/RewardRows.h"
#include "tables/rows/StageRows.h"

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
    const THStageList* stage = call.tables.Find<THStageList>(request.stageID);
    Require(stage && OpenAreas(call).contains(stage->area), Code::StageClosed);
    reply.stageID = stage->key;
    reply.qzps = CharactersGivenBy(call, stage->key);
}

// TODO: the wanted stages that the player and the friends have found.
void ListWantedStage(Call&, const ListWantedStageRequest&, ListWantedStageResponse&) {}

} // namespace

void AddMapHandlers(Handlers& handlers) {
    handlers.Add(PossibleStage);
    handlers.Add(ListWantedStage);
}

} // namespace standin
