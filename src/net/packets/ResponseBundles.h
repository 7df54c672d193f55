/// Readings of one concern each, which the replies of many commands share. A holder binds one handler to all of them.
#pragma once

#include "net/packets/ServerPacket.h"
#include "records/server/EventRecords.h"
#include "records/server/ShopRecords.h"
#include "records/server/StageRecords.h"
#include "records/server/WealthRecords.h"

namespace game {

// Each field counts by itself. With gold at 0 and fsPnt at -1, the gold becomes 0 and the fsPnt
// balance stays as it was; a null pointer likewise brings no news.
struct WealthResponseBundle : HttpResponsePacket {
    HTTP_RESPONSE(WealthResponseBundle)
    std::int64_t gold = Unchanged;
    std::int64_t fsPnt = Unchanged;
    std::int64_t pvpCoin = Unchanged;
    std::shared_ptr<CashInfo> cInfo;
    std::shared_ptr<EnergyInfo> eInfo;
    std::shared_ptr<BatteryInfo> pbInfo;
};

// Has a list and a single record for the same thing, because replies differ: CompleteQuestResponse
// has medals, CompleteLegendPageResponse has medal. A handler has to look at both.
struct MedalInfoResponseBundle : HttpResponsePacket {
    HTTP_RESPONSE(MedalInfoResponseBundle)
    RecordList<MedalInfo> medals;
    RecordList<RewardInfo> rewards;
    std::shared_ptr<MedalInfo> medal;
    std::shared_ptr<RewardInfo> reward;
};

// Takes one item or many, as the medal reading does. ReviveAndHealByItemResponse, for example, has
// item, and BuyGoodsResponse has items.
struct ItemInfoResponseBundle : HttpResponsePacket {
    HTTP_RESPONSE(ItemInfoResponseBundle)
    std::shared_ptr<ItemInfo> item;
    RecordList<ItemInfo> items;
    RecordList<RewardInfo> rewards;
    std::shared_ptr<RewardInfo> reward;
    // Plain 64-bit numbers and not item records, so a handler has to look the items up among those
    // it already knows.
    engine::NullableList<std::int64_t> delEquipItems;
};

// Reads the single item alone, for a handler that has no use for lists, rewards or removed items.
struct ItemInfoResponse : HttpResponsePacket {
    HTTP_RESPONSE(ItemInfoResponse)
    std::shared_ptr<ItemInfo> item;
};

struct PeriodSkillInfoResponseBundle : HttpResponsePacket {
    HTTP_RESPONSE(PeriodSkillInfoResponseBundle)
    /// All running effects. An absent list keeps the known ones, an empty one ends them.
    RecordList<PeriodSkillInfo> userPeriodSkillList;
};

struct UserLevelResponseBundle : HttpResponsePacket {
    HTTP_RESPONSE(UserLevelResponseBundle)
    std::shared_ptr<AccountLevelInfo> lvInfo;
};

struct EventInfoResponseBundle : HttpResponsePacket {
    HTTP_RESPONSE(EventInfoResponseBundle)
    std::shared_ptr<AllEventInfo> events;
};

// Separate from EventInfoResponseBundle, since a reply may have one without the other:
// BuyGoodsResponse has eventSt and no events.
struct UserEventStateResponseBundle : HttpResponsePacket {
    HTTP_RESPONSE(UserEventStateResponseBundle)
    RecordList<UserEventState> eventSt;
};

struct UnreadMailCountResponseBundle : HttpResponsePacket {
    // A count of 0 is a real answer and clears the old one, while Unchanged leaves it.
    HTTP_RESPONSE(UnreadMailCountResponseBundle)
    std::int32_t unreadMailCount = Unchanged;
};

struct MedalRemainHpResponseBundle : HttpResponsePacket {
    HTTP_RESPONSE(MedalRemainHpResponseBundle)
    std::string hpInfo; ///< Pairs of a medal's number and its percent of HP.
};

// The two lists are independent: FinishStageForNewMedalResponse has systemFriends but no friends,
// and the latter must then be left as they are.
struct FriendsResponseBundle : HttpResponsePacket {
    HTTP_RESPONSE(FriendsResponseBundle)
    RecordList<FriendInfo> friends;
    RecordList<FriendInfo> systemFriends;
};

// Concerns a single friend, so a handler updates the entry of userNo and leaves the others.
struct FriendCallUpInfoResponseBundle : HttpResponsePacket {
    HTTP_RESPONSE(FriendCallUpInfoResponseBundle)
    struct FriendCallUpInfo {
        ENGINE_RECORD(FriendCallUpInfo)
        std::int64_t userNo = 0;
        std::int64_t ntTime = 0; ///< From when the friend may be called again.
    };

    std::shared_ptr<FriendCallUpInfo> friendCallUp;
};

// Brings one record under a singular name, which is not the systemFriends list of
// FriendsResponseBundle.
struct SystemFriendUpdateResponseBundle : HttpResponsePacket {
    HTTP_RESPONSE(SystemFriendUpdateResponseBundle)
    std::shared_ptr<FriendInfo> systemFriend;
};

// A reply can bring a list of decks, a single deck or the defence deck. FinishStageResponse, for
// example, has deckInfo alone, so test each field for itself.
struct DeckResponse : HttpResponsePacket {
    HTTP_RESPONSE(DeckResponse)
    RecordList<DeckInfo> userDeckInfo;
    std::shared_ptr<DeckInfo> deckInfo;
    std::shared_ptr<DeckInfo> nsDefenceDeckInfo;
};

struct OpenStagesResponse : HttpResponsePacket {
    HTTP_RESPONSE(OpenStagesResponse)
    RecordList<OpenStage> openStages;
};

struct OpenedWorldsResponse : HttpResponsePacket {
    HTTP_RESPONSE(OpenedWorldsResponse)
    RecordList<OpenedWorld> openedWorlds;
};

struct LeaderBoardResponse : HttpResponsePacket {
    // The index is one less than the board's number: the score of board 3 is at index 2. Check the
    // length first.
    HTTP_RESPONSE(LeaderBoardResponse)
    engine::NullableList<std::int32_t> stats; ///< The scores of the boards from 1 on.
};

struct MyRankInfoResponse : HttpResponsePacket {
    HTTP_RESPONSE(MyRankInfoResponse)
    std::shared_ptr<PVPUserRank> nsMyRankInfo;
};

// Its field is popup, while the shop's own replies name theirs popupGoods, so the two names are
// not interchangeable.
struct ShopPopupResponse : HttpResponsePacket {
    HTTP_RESPONSE(ShopPopupResponse)
    RecordList<ShopPopupInfo> popup;
};

} // namespace game
