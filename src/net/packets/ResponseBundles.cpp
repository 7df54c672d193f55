/*
 * Names the fields that each shared reading takes from a reply. They repeat the names in the
 * replies' own tables, as gold does in WealthResponseBundle and FinishStageResponse, so a field
 * renamed in one place has to be renamed in the other. FriendCallUpInfo is nested, so its table
 * gives the full name as text and comes before that of its outer class.
 */
#include "net/packets/ResponseBundles.h"

namespace game {

// BuyGoodsResponse has all six of these fields. ReviveStageResponse has just cInfo and gold, so
// the other four keep their start values.
CLASS_TABLE(WealthResponseBundle, FIELD(gold), FIELD(fsPnt), FIELD(pvpCoin), FIELD(cInfo), FIELD(eInfo), FIELD(pbInfo))
CLASS_TABLE(MedalInfoResponseBundle, FIELD(medals), FIELD(rewards), FIELD(medal), FIELD(reward))
CLASS_TABLE(ItemInfoResponseBundle, FIELD(item), FIELD(items), FIELD(rewards), FIELD(reward), FIELD(delEquipItems))
CLASS_TABLE(ItemInfoResponse, FIELD(item))
CLASS_TABLE(PeriodSkillInfoResponseBundle, FIELD(userPeriodSkillList))
CLASS_TABLE(UserLevelResponseBundle, FIELD(lvInfo))
CLASS_TABLE(EventInfoResponseBundle, FIELD(events))
CLASS_TABLE(UserEventStateResponseBundle, FIELD(eventSt))
CLASS_TABLE(UnreadMailCountResponseBundle, FIELD(unreadMailCount))
CLASS_TABLE(MedalRemainHpResponseBundle, FIELD(hpInfo))
CLASS_TABLE(FriendsResponseBundle, FIELD(friends), FIELD(systemFriends))
CLASS_TABLE_NAMED("FriendCallUpInfoResponseBundle.FriendCallUpInfo", FriendCallUpInfoResponseBundle::FriendCallUpInfo,
                  FIELD(userNo), FIELD(ntTime))
CLASS_TABLE(FriendCallUpInfoResponseBundle, FIELD(friendCallUp))
CLASS_TABLE(SystemFriendUpdateResponseBundle, FIELD(systemFriend))
CLASS_TABLE(DeckResponse, FIELD(userDeckInfo), FIELD(deckInfo), FIELD(nsDefenceDeckInfo))
CLASS_TABLE(OpenStagesResponse, FIELD(openStages))
CLASS_TABLE(OpenedWorldsResponse, FIELD(openedWorlds))
CLASS_TABLE(LeaderBoardResponse, FIELD(stats))
CLASS_TABLE(MyRankInfoResponse, FIELD(nsMyRankInfo))
CLASS_TABLE(ShopPopupResponse, FIELD(popup))

} // namespace game
