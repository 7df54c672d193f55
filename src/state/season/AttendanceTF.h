/// The attendance boards and the player's days on them. The server counts and rewards; the device only remembers what
/// the player has seen.
#pragma once

#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"
#include "records/items/AttendanceRewardViewData.h"

#include <functional>

namespace game {

class BaseItemData;
struct GetAttendanceInfoResponse;
struct LoginResponse;

class AttendanceTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(AttendanceTF, ListeningComponent)

public:
    using AttendanceCategory = game::AttendanceCategory;
    using AttendanceRewardGrade = game::AttendanceRewardGrade;
    enum class AttendancePrefabType : std::int32_t { Monthly = 1, Event_AType = 2, ReturnUser = 3 };

    using BoardRef = std::shared_ptr<AttendanceInfo>;
    using DailyRewards = std::vector<std::shared_ptr<AttendanceDailyRewardInfo>>;

    /// Reaches the server once a day; otherwise the callback hears false.
    void RequestGetAttendanceInfo(std::function<void(bool succeeded)> callback = nullptr);
    std::int32_t attendanceDataVersion() const { return m_dataVersion; }

    // What isn't held is null.

    const std::vector<BoardRef>& attendanceList() const { return m_attendanceList; }
    BoardRef GetAttendanceInfo(std::int32_t attendanceID) const;
    BoardRef GetCurrentMonthlyAttendanceInfo() const;
    /// The monthly ones first.
    std::vector<BoardRef> GetAttendanceListForDisplay() const;
    /// The rewards by day. The list holds until the next reply.
    const DailyRewards* GetDailyRewardList(std::int32_t rewardID) const;
    std::shared_ptr<UserAttendanceState> GetState(std::int32_t attendanceID) const;
    std::int32_t GetAttendCount(std::int32_t attendanceID) const;
    bool IsRecvRewardToday(std::int32_t attendanceID) const;

    // The popup that shows today's rewards once.

    bool HasTodayRewardedAttendance() const { return !GetTodayRewardedAttendanceList().empty(); }
    /// Today's boards, in the reverse order of the display.
    std::vector<BoardRef> GetTodayRewardedAttendanceList() const;
    bool NeedTodayAttendanceAlarm() const { return !IsSeenTodayAttendanceAlarm() && HasTodayRewardedAttendance(); }
    static bool IsSeenTodayAttendanceAlarm();
    static void SaveAlarmTime();
    static void DeleteAlarmTime();

    // The boards of events are new until the player has looked at them.

    std::int32_t GetNewAttendanceEventCount() const {
        return static_cast<std::int32_t>(m_newAttendanceEventList.size());
    }
    bool IsNewAttendanceEvent(std::int32_t attendanceID) const;
    void SetSeenEvent(const AttendanceInfo& attendanceInfo);

    // Rewards as cells show them.

    std::shared_ptr<BaseItemData> CreateBonusRewardData(std::int32_t attendanceID) const;
    std::shared_ptr<BaseItemData> CreateLastDailyRewardData(std::int32_t rewardID) const;
    std::shared_ptr<BaseItemData> CreateTodayRewardData(std::int32_t attendanceID) const;
    /// Absent for a board without rewards.
    RecordList<AttendanceRewardViewData> CreateRewardItemViewDataList(const BoardRef& info) const;

private:
    // The server leaves out what hasn't changed, so an empty list changes nothing.

    void SetStateList(const RecordList<UserAttendanceState>& states);
    void SetAttendanceList(const RecordList<AttendanceInfo>& infos);
    void SetRewardDic(const RecordList<AttendanceDailyRewardInfo>& rewards);

    void OnRecvAttendanceInfo(const GetAttendanceInfoResponse& response);
    void OnRecvLogin(const LoginResponse& response);

    std::int32_t m_dataVersion = 0;
    std::vector<BoardRef> m_attendanceList;
    std::unordered_map<std::int32_t, std::shared_ptr<UserAttendanceState>> m_stateList;
    std::unordered_map<std::int32_t, DailyRewards> m_rewardDic;
    std::vector<std::int32_t> m_newAttendanceEventList;
};
ENGINE_ENUM(AttendanceTF::AttendancePrefabType)

} // namespace game
