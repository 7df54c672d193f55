/// One day of an attendance board, as its cell shows it.
#pragma once

#include "records/server/EventRecords.h"

namespace game {

enum class AttendanceRewardGrade : std::int32_t { Normal = 1, Special = 2, SuperSpecial = 3 };

struct AttendanceRewardViewData : ComponentItemData {
    AttendanceRewardViewData(std::int32_t board, std::int32_t days, std::shared_ptr<AttendanceDailyRewardInfo> reward)
        : attendanceID(board), attendCount(days), rewardInfo(std::move(reward)) {}

    std::int32_t attendanceID;
    std::int32_t attendCount;
    std::shared_ptr<AttendanceDailyRewardInfo> rewardInfo;

    std::int32_t day() const { return rewardInfo->day; }
    bool isNextReward() const { return day() == std::int64_t{attendCount} + 1; }
    bool isRewarded() const { return attendCount >= day(); }
    AttendanceRewardGrade rewardGrade() const { return static_cast<AttendanceRewardGrade>(rewardInfo->specialDay); }

    std::string_view prefix() const override { return "AttendanceItem"; }
};

} // namespace game
