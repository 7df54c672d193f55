/// The commands of event banners, attendance and the season pass.
#pragma once

#include "net/packets/ServerPacket.h"
#include "records/server/EventRecords.h"
#include "records/server/SeasonPassRecords.h"
#include "records/server/StageRecords.h"

namespace game {

struct GetEventBannerRequest : HttpRequestPacket {
    // OnceADay asks for a daily limit on this command, so code must not count on a fresh reply at
    // each call.
    HTTP_REQUEST(GetEventBannerRequest, "GetEventBanner", .cooltimeType = CooltimeType::OnceADay)
    std::string eventBannerVersion;
};

struct EventBannerResponse : HttpResponsePacket {
    HTTP_RESPONSE(EventBannerResponse)
    RecordList<EventBannerInfo> bannerList;
    // The counterpart of the request's field: keep it and send it with the next request.
    std::string eventBannerVersion;
};

struct GetAttendanceInfoRequest : HttpRequestPacket {
    // Limited to once a day like the banners. The version is a number here, a string there.
    HTTP_REQUEST(GetAttendanceInfoRequest, "AttendanceInfo", .cooltimeType = CooltimeType::OnceADay)
    std::int32_t attendanceVersion = 0;
};

struct GetAttendanceInfoResponse : HttpResponsePacket {
    HTTP_RESPONSE(GetAttendanceInfoResponse)
    RecordList<UserAttendanceState> userAttendanceList;
    // Supplies the keys of GetTodayAttendanceState, which share ownership of these records and so
    // may outlive the reply.
    RecordList<AttendanceInfo> displayAttendList;
    RecordList<AttendanceDailyRewardInfo> rewardAttendList;
    std::int32_t attendanceVersion = 0;
    std::int32_t unreadMailCount = 0;
    std::int32_t fq = 0;

    /// Whether this call has given rewards.
    bool ReceiveReward() const { return !userAttendanceList.empty(); }
    /// The boards that were attended today, with their counts. None without a reward.
    using AttendCounts = engine::OrderedMap<std::shared_ptr<AttendanceInfo>, std::int32_t>;
    // Keeps the states whose IsAttendanceToday holds at the time of the call, so the result can
    // change once the day is over. Test the optional before looping over it.
    std::optional<AttendCounts> GetTodayAttendanceState() const;
};

// Sends no season number; the reply carries the numbers of both the current and the last season's
// records.
struct SeasonPassLobbyRequest : HttpRequestPacket {
    HTTP_REQUEST(SeasonPassLobbyRequest, "SeasonPassLobby")
};

struct SeasonPassLobbyResponse : HttpResponsePacket {
    HTTP_RESPONSE(SeasonPassLobbyResponse)
    std::shared_ptr<SeasonPassData> sp;
    std::shared_ptr<SeasonPassInfo> spInfo;
    // This and `lastSpInfo` mirror `sp` and `spInfo` for the season before. Any of the four may be
    // null.
    std::shared_ptr<SeasonPassData> lastSp;
    std::shared_ptr<SeasonPassInfo> lastSpInfo;
    std::int32_t lastRewardYN = 0;
};

struct GetSeasonPassRewardRequest : HttpRequestPacket {
    // The constructor hands NAME to the base itself, and a further constructor must do so too. Its
    // three parameters have one type, so swapped arguments compile without a warning: the order is
    // season, grade, track.
    HTTP_REQUEST(GetSeasonPassRewardRequest, "GetSeasonPassReward")
    GetSeasonPassRewardRequest(std::int32_t no, std::int32_t grade, std::int32_t type)
        : HttpRequestPacket(NAME), seasonNo(no), grdKey(grade), ty(type) {}

    // The constructor's values replace these defaults.
    std::int32_t seasonNo = 0;
    std::int32_t grdKey = 0; ///< In THPassGrade.
    std::int32_t ty = 0;     ///< The track: 1 normal, 2 premium.
};

struct GetSeasonPassRewardResponse : HttpResponsePacket {
    HTTP_RESPONSE(GetSeasonPassRewardResponse)
    engine::NullableList<std::int32_t> qID;
    std::shared_ptr<Quest> quest;
    RecordList<OpenStage> openStages;
    RecordList<MedalInfo> medals;
    RecordList<ItemInfo> items;
    RecordList<RewardInfo> rewards;
    std::shared_ptr<BatteryInfo> pbInfo;
    std::shared_ptr<CashInfo> cInfo;
    std::shared_ptr<EnergyInfo> eInfo;
    // Starts as Unchanged, where other numbers start at 0. Compare `gold`, `fsPnt` and `pvpCoin`
    // with that constant before taking them as balances.
    std::int64_t gold = Unchanged;
    std::int64_t fsPnt = Unchanged;
    std::int64_t pvpCoin = Unchanged;
    std::shared_ptr<SeasonPassInfo> spInfo;
    // Names, with `ty`, the reward the reply is about, in the terms of the request.
    std::int32_t grdKey = 0;
    std::int32_t ty = 0;
};

struct ExchangeSeasonPointRequest : HttpRequestPacket {
    // Takes the season first and the count second; both are plain numbers, so mind the order.
    HTTP_REQUEST(ExchangeSeasonPointRequest, "ExchangeSeasonPoint")
    ExchangeSeasonPointRequest(std::int32_t no, std::int32_t count)
        : HttpRequestPacket(NAME), seasonNo(no), cnt(count) {}

    std::int32_t seasonNo = 0;
    std::int32_t cnt = 0;
};

// Unlike the reply for a single reward it can carry a new account level in `lvInfo`, and it
// repeats no part of the request.
struct ExchangeSeasonPointResponse : HttpResponsePacket {
    HTTP_RESPONSE(ExchangeSeasonPointResponse)
    std::shared_ptr<Quest> quest;
    RecordList<OpenStage> openStages;
    RecordList<MedalInfo> medals;
    RecordList<ItemInfo> items;
    RecordList<RewardInfo> rewards;
    std::shared_ptr<BatteryInfo> pbInfo;
    std::shared_ptr<AccountLevelInfo> lvInfo;
    std::shared_ptr<CashInfo> cInfo;
    std::shared_ptr<EnergyInfo> eInfo;
    engine::NullableList<std::int32_t> qID;
    // The same rule as in GetSeasonPassRewardResponse: Unchanged is not a balance.
    std::int64_t gold = Unchanged;
    std::int64_t fsPnt = Unchanged;
    std::int64_t pvpCoin = Unchanged;
    std::shared_ptr<SeasonPassInfo> spInfo;
};

} // namespace game
