/// The commands of the shop and the gacha. The versions are those of the lists that the client holds.
#pragma once

#include "net/packets/ServerPacket.h"
#include "records/server/EventRecords.h"
#include "records/server/SeasonPassRecords.h"
#include "records/server/ShopRecords.h"
#include "records/server/UserRecords.h"

namespace game {

// Sends two versions, as goods and coins are separate lists. The cooltimeType option puts the
// command under a cooltime by time, which BuyGoodsRequest does not ask for.
struct GetGoodsListRequest : HttpRequestPacket {
    HTTP_REQUEST(GetGoodsListRequest, "GetGoodsList", .cooltimeType = CooltimeType::Time)
    std::string shopVersion;
    std::string coinVersion;
};

struct GetGoodsListResponse : HttpResponsePacket {
    HTTP_RESPONSE(GetGoodsListResponse)
    RecordList<ShopGoodsInfo> shopGoods;
    RecordList<ShopPackageInfo> packItemList;
    // Keep these two together with the lists that came with them, because the next request has to
    // send the versions of the lists held.
    std::string shopVersion;
    std::string coinVersion;
    RecordList<NoticeCoinInfo> coinList;
    RecordList<ShopPopupInfo> popupGoods;
    RecordList<ShopBonusInfo> bonusList;
};

/// Has the server look for what the platform's promotions and events have rewarded the player with.
struct CheckRMRewardRequest : HttpRequestPacket {
    HTTP_REQUEST(CheckRMRewardRequest, "CheckRMReward", .cooltimeType = CooltimeType::Time)
};

// Adds no fields of its own, so a reward cannot be read from this reply's members.
struct CheckRMRewardResponse : HttpResponsePacket {
    HTTP_RESPONSE(CheckRMRewardResponse)
};

// The id goes out with the version of the list it was chosen from, so take both from the same
// GetGoodsListResponse.
struct BuyGoodsRequest : HttpRequestPacket {
    HTTP_REQUEST(BuyGoodsRequest, "BuyGoods")
    std::int32_t goodsId = 0;
    std::string shopVersion;
};

// Gathers what a purchase can change, including the six fields of WealthResponseBundle. Most
// purchases touch a part of it, so null pointers and Unchanged have to be skipped.
struct BuyGoodsResponse : HttpResponsePacket {
    HTTP_RESPONSE(BuyGoodsResponse)
    std::int32_t goodsId = 0;
    std::shared_ptr<PurchaseHistoryInfos> purHisInfo;
    RecordList<UserEventState> eventSt;
    std::int64_t gold = Unchanged;
    std::int64_t fsPnt = Unchanged;
    std::int64_t pvpCoin = Unchanged;
    std::shared_ptr<AccountLevelInfo> lvInfo;
    std::shared_ptr<CashInfo> cInfo;
    std::shared_ptr<EnergyInfo> eInfo;
    std::shared_ptr<BatteryInfo> pbInfo;
    RecordList<PeriodSkillInfo> userPeriodSkillList;
    RecordList<MedalInfo> medals;
    RecordList<ItemInfo> items;
    RecordList<RewardInfo> rewards;
    std::shared_ptr<SeasonPassInfo> spInfo;
    RecordList<ShopPopupInfo> popupGoods;
};

// Sends three versions, but the reply returns pNoticeVer alone; the shop and coin versions held
// stay as they are.
struct GetPickNoticeListRequest : HttpRequestPacket {
    HTTP_REQUEST(GetPickNoticeListRequest, "GetPickNoticeList")
    std::string shopVersion;
    std::string pNoticeVer;
    std::string coinVersion;
    std::int32_t pickID = 0;
};

struct GetPickNoticeListResponse : HttpResponsePacket {
    HTTP_RESPONSE(GetPickNoticeListResponse)
    std::string pNoticeVer;
    // Repeats the id in the request, so the notices can be matched to the pick they belong to.
    std::int32_t pickID = 0;
    RecordList<RandomPickNoticeInfo> pNotices;
};

} // namespace game
