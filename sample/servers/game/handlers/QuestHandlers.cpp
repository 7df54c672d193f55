// The rewards of quests and achievements.

#include "net/packets/QuestPackets.h"
#include "records/server/ListForms.h"
#include "records/stages/QuestData.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Days.h"
#include "sample/servers/game/rules/Progress.h"
#include "sample/servers/game/rules/SeasonPass.h"
#include "tables/rows/RewardRows.h"

namespace standin {

using namespace game;

namespace {

constexpr const char* QuestIsOver = "E0130001";

void GrantRewardsOf(Call& call, const THQuestList& quest) {
    const auto isOfQuest = [&](const THRewardGroup& group) {
        return group.rewardType == TableEnum::rewardType::REWARD_QUEST && group.contentsID == quest.key;
    };
    for (const THRewardGroup* group : call.tables.Where<THRewardGroup>(isOfQuest)) {
        const auto isInList = [&](const THRewardList& row) { return row.rewardListID == group->rewardListID; };
        if (const auto list = call.tables.Where<THRewardList>(isInList); !list.empty())
            call.GrantFor(quest.key, list.front()->itemType, list.front()->itemValue, list.front()->itemQtyMin);
    }
    call.GrantExperience(quest.rewardUserXp);
    call.Count(Call::Goal::COUNT_COMPLETE, 1,
               {{TableEnum::goalValueType::QuestType, static_cast<std::int32_t>(quest.questType)},
                {TableEnum::goalValueType::QuestID, quest.key}});
}

void GetQuestReward(Call& call, const GetQuestRewardRequest& request, GetQuestRewardResponse& reply) {
    for (const std::int64_t id : ListForms::ReadIdList(request.qID)) {
        Account& account = call.account();
        const auto held = std::ranges::find(account.quests, id, &QuestInfo::qID);
        Require(held != account.quests.end(), QuestIsOver);
        const auto state = static_cast<QuestClearState>(held->qst);
        const bool hasBegunAnew = state == QuestClearState::Playing && (held->nextTime != 0 || held->endTime != 0);
        Require(state == QuestClearState::Cleared, hasBegunAnew ? QuestIsOver : Code::BadRequest);
        held->qst = static_cast<std::int32_t>(QuestClearState::Rewarded);

        const auto& quest = call.RowOf<THQuestList>(held->qID);
        Require(quest.pMission < 1 || ProgressInSeason(call).isPremium);
        if (quest.questType == TableEnum::QuestType::Repeat_Quest) ++call.Own<Visits>().missionsDone;
        if (quest.questType == TableEnum::QuestType::Main_Quest) account.info.lastMainQuestID = quest.key;
        if (quest.openStageType != 0)
            reply.openStages.push_back(std::make_shared<OpenStage>(
                OpenStage{.openType = quest.openStageType, .openVal = quest.openStageValue}));
        reply.qID.push_back(quest.key);
        GrantRewardsOf(call, quest);
    }
    OfferQuests(call);
    reply.quest = WeekOfQuests(call);
}

/// A quest's script says that it is over. Only quests that are told by a script end on the client's word.
void CompleteQuest(Call& call, const CompleteQuestRequest& request, CompleteQuestResponse& reply) {
    Account& account = call.account();
    const auto held = std::ranges::find(account.quests, request.qID, &QuestInfo::qID);
    Require(held != account.quests.end() && static_cast<QuestClearState>(held->qst) != QuestClearState::Rewarded);
    const auto& quest = call.RowOf<THQuestList>(request.qID);
    Require(quest.questType == TableEnum::QuestType::Tutorial || quest.questType == TableEnum::QuestType::Scene);

    held->qst = static_cast<std::int32_t>(QuestClearState::Rewarded);
    reply.qID.push_back(quest.key);
    GrantRewardsOf(call, quest);
    OfferQuests(call);
}

} // namespace

void AddQuestHandlers(Handlers& handlers) {
    handlers.Add(GetQuestReward);
    handlers.Add(CompleteQuest);
}

} // namespace standin
