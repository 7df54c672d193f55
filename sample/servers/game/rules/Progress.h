/// How far a player has come: the quests that they hold, and the areas that are open to them.
#pragma once

#include "records/server/StageRecords.h"
#include "sample/servers/game/Call.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/RewardRows.h"

namespace standin {

/// The areas that the account was made with. Quests open the others.
struct FirstAreas {
    ENGINE_RECORD(FirstAreas)
    std::vector<std::int32_t> areas;
};

/// Takes away the caller's quests whose time is over, and hands out those that the caller has come far enough for. What
/// was earned in time and not claimed goes by mail.
void OfferQuests(Call& call);
/// Marks a quest as rewarded, and counts it.
void EndQuest(Call& call, game::QuestInfo& held);
/// What replies tell beside the quests themselves: the week's count of missions, and its end.
std::shared_ptr<game::Quest> WeekOfQuests(Call& call);

std::vector<const game::THRewardList*> RewardsOf(const Call& call, const game::THQuestList& quest);
std::set<std::int32_t> RewardedQuests(const Account& account);
/// What the quest's reward opens on the maps.
std::vector<game::OpenStage> OpenedBy(const Call& call, const game::THQuestList& quest);
std::set<std::int32_t> OpenAreas(Call& call);
/// Gives the experience of ended quests, and the trophies that they unlock, unless the caller has them. For replies in
/// which the client reads levels and items: few are.
void GrantForEndedQuests(Call& call);

} // namespace standin
