/// Opponents, fights, seasons and rewards of both kinds of PvP.
#pragma once

#include "records/server/ServerRecord.h"
#include "records/server/UserRecords.h"
#include "records/server/WealthRecords.h"

namespace game {

/// The deck of one side, with its equipment.
struct PVPTargetUserDetail {
    ENGINE_RECORD(PVPTargetUserDetail)
    struct Medal : MedalInfo {
        ENGINE_DERIVED_RECORD(Medal, MedalInfo)
        std::int32_t slot = 0;
    };

    std::int64_t userNo = 0;
    RecordList<Medal> medals;
    RecordList<ItemInfo> items;
};

struct PVPUserInfo : ComponentItemData {
    ENGINE_RECORD(PVPUserInfo)
    static constexpr std::int32_t RESULT_NONE = -1;
    static constexpr std::int32_t RESULT_WIN = 0;
    static constexpr std::int32_t RESULT_LOSE = 1;
    static constexpr std::int32_t RESULT_DRAW = 2;

    std::int64_t userNo = 0;
    Base64String nick;
    std::int32_t level = 0;
    std::shared_ptr<PVPUserRank> rankInfo;
    std::string avatarInfo;
    std::int32_t frameID = 0;
    Base64String introMessage;
    std::string userTag;

    // The client's own marks.

    bool isMine = false;
    bool isRefresh = false;

    std::string_view prefix() const override { return "PVPUserInfo"; }
};

struct PVPHistoryInfo : PVPUserInfo {
    ENGINE_DERIVED_RECORD(PVPHistoryInfo, PVPUserInfo)
    std::int32_t historyID = 0;
    std::int64_t replyID = 0; ///< The number of the replay.
    std::int64_t targetUserNo = 0;
    std::int32_t pvpResult = 0; ///< One of the RESULT_ values.
    std::int32_t addValue = 0;  ///< The points won or lost.
    std::int64_t time = 0;
    std::int32_t attackType = 0;
    std::int32_t defenseNew = 0;

    /// A defence that the player hasn't seen.
    bool IsNewHistory() const { return defenseNew != 0; }

    std::string_view prefix() const override { return "PVPHistory"; }
};

struct PVPMatchingUserInfo : PVPUserInfo {
    ENGINE_DERIVED_RECORD(PVPMatchingUserInfo, PVPUserInfo)
    RecordList<RewardInfo> rewards; ///< For a win.
    std::shared_ptr<PVPTargetUserDetail> nsTargetDetail;
    std::int32_t stageID = 0;
    std::int32_t userAI = 0; ///< The table row that plays the defence.

    std::string_view prefix() const override { return "PVPMatchingUserInfo"; }
};

struct PVPMatchingNpcInfo : PVPUserInfo {
    ENGINE_DERIVED_RECORD(PVPMatchingNpcInfo, PVPUserInfo)
    std::int64_t nextBattleTime = 0;
    RecordList<RewardInfo> rewards;

    std::string_view prefix() const override { return "PVPMatchingNpcInfo"; }
};

struct PVPMatchingFriendInfo : PVPUserInfo {
    ENGINE_DERIVED_RECORD(PVPMatchingFriendInfo, PVPUserInfo)

    std::string_view prefix() const override { return "PVPMatchingFriendInfo"; }
};

/// A season of the ranking.
struct PVPOperation : ComponentItemData {
    ENGINE_RECORD(PVPOperation)
    std::int32_t rankSeasonID = 0;
    std::int64_t rankStartTime = 0;
    std::int64_t rankEndTime = 0;
    std::int64_t rewardStartTime = 0;
    std::int64_t rewardEndime = 0;

    std::string_view prefix() const override { return "PVPSystem"; }
};

struct PVPUserPlay : ComponentItemData {
    ENGINE_RECORD(PVPUserPlay)
    std::int32_t curWinCnt = 0;
    std::int32_t curLoseCnt = 0;
    std::int32_t curDrawCnt = 0;
    std::int32_t totalWinCnt = 0;
    std::int32_t totalLoseCnt = 0;
    std::int32_t totalDrawCnt = 0;
    std::int32_t winStreakCnt = 0;

    std::string_view prefix() const override { return "PVPUserPlay"; }
};

struct PVPWeeklyReward {
    ENGINE_RECORD(PVPWeeklyReward)
    std::shared_ptr<PVPUserRank> rankInfo;
    RecordList<RewardInfo> rewards;
};

/// One step of the rewards for wins.
struct PVPWinReward {
    ENGINE_RECORD(PVPWinReward)
    std::int32_t itemID = 0;
    std::int32_t itemType = 0;
    std::int32_t qty = 0;
    std::int32_t rewardCount = 0; ///< The wins that it takes.

    std::int32_t Step() const { return rewardCount; }
    TableEnum::ItemType Type() const { return static_cast<TableEnum::ItemType>(itemType); }
};

} // namespace game
