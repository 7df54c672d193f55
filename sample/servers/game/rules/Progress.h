/// How far a player has come: the quests that they hold, and the areas that are open to them.
#pragma once

#include "sample/servers/game/Call.h"

namespace standin {

/// The areas that the account was made with. Quests open the others.
struct FirstAreas {
    ENGINE_RECORD(FirstAreas)
    std::vector<std::int32_t> areas;
};

/// Takes away the caller's quests whose time is over, and hands out those that the caller has come far enough for.
void OfferQuests(Call& call);
/// What replies tell beside the quests themselves: the week's count of missions, and its end.
std::shared_ptr<game::Quest> WeekOfQuests(Call& call);

std::set<std::int32_t> RewardedQuests(const Account& account);
std::set<std::int32_t> OpenAreas(Call& call);

} // namespace standin
