// The rewards of quests and achievements.

#include "net/packets/QuestPackets.h"
#include "records/server/ListForms.h"
#include "records/stages/QuestData.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Progress.h"
#include "sample/servers/game/rules/SeasonPass.h"

namespace standin {

using namespace game;

namespace {

constexpr const char* QuestIsOver = "E0130001";

/// Ends the quest, and tells of what that opens.
void Finish(Call& call, QuestInfo& held, auto& reply) {
    const auto& quest = call.RowOf<THQuestList>(held.qID);
    reply.qID.push_back(quest.key);
    for (const OpenStage& opened : OpenedBy(call, quest))
        reply.openStages.push_back(std::make_shared<OpenStage>(opened));

    for (const THRewardList* reward : RewardsOf(call, quest))
        call.GrantFor(quest.key, reward->itemType, reward->itemValue, reward->itemQtyMin);
    EndQuest(call, held);
}

void GetQuestReward(Call& call, const GetQuestRewardRequest& request, GetQuestRewardResponse& reply) {
    for (const std::int64_t id : ListForms::ReadIdList(request.qID)) {
        Account& account = call.account();
        const auto held = std::ranges::find(account.quests, id, &QuestInfo::qID);
        Require(held != account.quests.end(), QuestIsOver);
        const auto state = static_cast<QuestClearState>(held->qst);
        const bool hasBegunAnew = state == QuestClearState::Playing && (held->nextTime != 0 || held->endTime != 0);
        Require(state == QuestClearState::Cleared, hasBegunAnew ? QuestIsOver : Code::BadRequest);

        const auto& quest = call.RowOf<THQuestList>(held->qID);
        Require(quest.pMission < 1 || ProgressInSeason(call).isPremium);
        if (quest.questType == TableEnum::QuestType::Main_Quest) account.info.lastMainQuestID = quest.key;
        Finish(call, *held, reply);
    }
    GrantForEndedQuests(call);
    OfferQuests(call);
    reply.quest = WeekOfQuests(call);
    // The festival's area opens with its week, and only this reply tells a player of areas after the login.
    for (const std::int32_t areaID : OpenAreas(call))
        reply.openStages.push_back(std::make_shared<OpenStage>(OpenStage{OpenStage::Area, areaID}));
}

/// A quest's script says that it is over. Only quests that are told by a script end on the client's word.
void CompleteQuest(Call& call, const CompleteQuestRequest& request, CompleteQuestResponse& reply) {
    Account& account = call.account();
    const auto held = std::ranges::find(account.quests, request.qID, &QuestInfo::qID);
    Require(held != account.quests.end() && static_cast<QuestClearState>(held->qst) != QuestClearState::Rewarded);
    const auto& quest = call.RowOf<THQuestList>(request.qID);
    Require(quest.questType == TableEnum::QuestType::Tutorial || quest.questType == TableEnum::QuestType::Scene);
    Finish(call, *held, reply);
    GrantForEndedQuests(call);
    OfferQuests(call);
}

} // namespace

void AddQuestHandlers(Handlers& handlers) {
    handlers.Add(GetQuestReward);
    handlers.Add(CompleteQuest);
}

} // namespace standin
