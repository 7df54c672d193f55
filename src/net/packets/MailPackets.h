/// The commands of the mailbox and the notices.
#pragma once

#include "net/packets/ServerPacket.h"
#include "records/server/InventoryRecords.h"
#include "records/server/MailRecords.h"
#include "records/server/SeasonPassRecords.h"

namespace game {

struct GetMailListRequest : HttpRequestPacket {
    HTTP_REQUEST(GetMailListRequest, "GetMailList")
};

// Both lists hold PostInfo, so an entry does not show by its type which list it came from. Keep
// them apart, because AcquireMailItemRequest and AcquireFriendshipPointRequest name their mails in
// different forms.
struct GetMailListResponse : HttpResponsePacket {
    HTTP_RESPONSE(GetMailListResponse)
    RecordList<PostInfo> mailList;
    RecordList<PostInfo> friendMailList;
};

struct AcquireMailItemRequest : HttpRequestPacket {
    HTTP_REQUEST(AcquireMailItemRequest, "AcquireMailItem")
    std::string mailNo; ///< A list of numbers.
};

// Also the base of AcquireFriendshipPointResponse, so a field changed here changes that reply too.
struct AcquireMailItemResponse : HttpResponsePacket {
    HTTP_RESPONSE(AcquireMailItemResponse)
    engine::NullableList<std::int64_t> mailNos;
    RecordList<MedalInfo> medals;
    RecordList<ItemInfo> items;
    RecordList<RewardInfo> rewards;
    std::int64_t gold = Unchanged;
    std::int64_t fsPnt = Unchanged;
    std::int64_t pvpCoin = Unchanged;
    std::shared_ptr<EnergyInfo> eInfo;
    std::shared_ptr<BatteryInfo> pbInfo;
    std::shared_ptr<CashInfo> cInfo;
    // Starts as Unchanged, unlike the count in AccessRewardResponse, which starts at 0. The mark
    // therefore has to fit 32 bits as well as the 64 of the balances above.
    std::int32_t unreadMailCount = Unchanged;
    std::shared_ptr<SeasonPassInfo> spInfo;
};

// Sender 17 with kind 2 is written 17:2, which is why the reply returns strings in friendMailNos
// and not numbers as in mailNos.
struct AcquireFriendshipPointRequest : HttpRequestPacket {
    HTTP_REQUEST(AcquireFriendshipPointRequest, "AcquireFriendshipPoint")
    std::string friendMailNo; ///< Pairs with ":": the sender's number, the kind of point.
};

// Inherits the goods and balances, so code that takes an AcquireMailItemResponse can take this
// reply as well.
struct AcquireFriendshipPointResponse : AcquireMailItemResponse {
    ENGINE_DERIVED_RECORD(AcquireFriendshipPointResponse, AcquireMailItemResponse)
    engine::NullableList<std::string> friendMailNos; ///< The pairs that were taken.
};

struct GetNoticeListRequest : HttpRequestPacket {
    HTTP_REQUEST(GetNoticeListRequest, "GetNoticeList")
};

struct GetNoticeListResponse : HttpResponsePacket {
    HTTP_RESPONSE(GetNoticeListResponse)
    RecordList<NoticePostInfo> noticeList;
};

/// Takes a notice's reward.
struct ReadNoticeRequest : HttpRequestPacket {
    HTTP_REQUEST(ReadNoticeRequest, "ReadNotice")
    std::int32_t noticeNo = 0;
};

// Holds the goods and balances of AcquireMailItemResponse without deriving from it, and has no
// unreadMailCount.
struct ReadNoticeResponse : HttpResponsePacket {
    HTTP_RESPONSE(ReadNoticeResponse)
    std::int32_t noticeNo = 0;
    RecordList<MedalInfo> medals;
    RecordList<ItemInfo> items;
    RecordList<RewardInfo> rewards;
    std::int64_t gold = Unchanged;
    std::int64_t fsPnt = Unchanged;
    std::int64_t pvpCoin = Unchanged;
    std::shared_ptr<EnergyInfo> eInfo;
    std::shared_ptr<BatteryInfo> pbInfo;
    std::shared_ptr<CashInfo> cInfo;
    std::shared_ptr<SeasonPassInfo> spInfo;
};

/// Asks in the background what is unread, and which season it is.
struct AccessRewardRequest : HttpRequestPacket {
    // The named options must stay in the order in which their struct declares them, as C++
    // requires of designated initialisers.
    HTTP_REQUEST(AccessRewardRequest, "AccessReward", .hideIndicator = true, .doNotRetry = true,
                 .cooltimeType = CooltimeType::Time)
};

struct AccessRewardResponse : HttpResponsePacket {
    HTTP_RESPONSE(AccessRewardResponse)
    std::int32_t unreadMailCount = 0;
    std::int32_t unreadNoticeCnt = 0;
    // A SeasonPassData, not the SeasonPassInfo of the other replies; null unless set.
    std::shared_ptr<SeasonPassData> sp;
};

} // namespace game
