/*
 * Lists the fields of the event, banner and attendance records and checks their time windows
 * against the clock. An event runs when its whole period, its weekdays and its daily hours all
 * agree. The daily hours are stored as offsets into a day and are turned into absolute seconds on
 * each call, from the midnights that TimeManager gives. Extra data arrives as JSON inside a text
 * and is parsed only when asked for.
 */
#include "records/server/EventRecords.h"

#include "core/CommonConst.h"
#include "core/time/TimeManager.h"
#include "core/time/TimeUtility.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/json/RecordJson.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"

namespace game {

// An ALIAS gives the field before it a second, shorter key: eventNo also goes by "eNo".
CLASS_TABLE(EventInfo, FIELD(eventNo), ALIAS("eNo"), FIELD(eventType), ALIAS("eType"), FIELD(eventValue), ALIAS("eVal"),
            FIELD(extraValue), ALIAS("exVal"), FIELD(startTime), ALIAS("sTime"), FIELD(endTime), ALIAS("eTime"),
            FIELD(startHour), ALIAS("sHour"), FIELD(startMin), ALIAS("sMin"), FIELD(endHour), ALIAS("eHour"),
            FIELD(eneMin), ALIAS("eMin"), FIELD(targetDayOfWeek), ALIAS("days"), FIELD(targetStages), ALIAS("stages"),
            FIELD(title))
CLASS_TABLE(SimpleEventInfo, FIELD(eNo), FIELD(eType), FIELD(title))
CLASS_TABLE(AllEventInfo, FIELD(events))
CLASS_TABLE(AllSimpleEventInfo, FIELD(apEvents))
CLASS_TABLE(UserEventState, FIELD(eventNo), ALIAS("eNo"), FIELD(extraValue), ALIAS("exVal"))
CLASS_TABLE(EventBannerInfo, FIELD(nKey), FIELD(UILinkType), FIELD(name), FIELD(step), FIELD(startTime), FIELD(endTime),
            FIELD(bannerImg), FIELD(directBtn), FIELD(desc), FIELD(questID))
CLASS_TABLE(AttendanceInfo, FIELD(attendanceId), FIELD(rewardId), FIELD(attendType), FIELD(category), FIELD(sort),
            FIELD(attendRequireCount), FIELD(periodType), FIELD(userType), FIELD(startDate), FIELD(endDate),
            FIELD(displayDate), FIELD(rewardType), FIELD(rewardValue), FIELD(rewardQty), FIELD(attendanceIcon),
            FIELD(mainImgPath), FIELD(prefabType), FIELD(fennikId), FIELD(attendanceTitle), FIELD(attendanceNote))
CLASS_TABLE(AttendanceDailyRewardInfo, FIELD(rewardId), FIELD(day), FIELD(specialDay), FIELD(itemType),
            FIELD(itemValue), FIELD(itemQty))
CLASS_TABLE(UserAttendanceState, FIELD(attendanceId), FIELD(attendCount), FIELD(rewardDate))

CLASS_TABLE_NAMED("EventExtraValueObject.TargetGoodsID", EventExtraValueObject::TargetGoodsID, FIELD(goodsID))
CLASS_TABLE_NAMED("EventExtraValueObject.ShopEventState", EventExtraValueObject::ShopEventState, FIELD(gID),
                  FIELD(bCnt))

namespace {

// A failure isn't reported on its own; callers have only the list to go by.
template <class Record>
RecordList<Record> ReadExtraValue(const std::string& text) {
    RecordList<Record> records;
    engine::FromJsonText(text, records);
    return records;
}

// Both ends count: from 100 to 200, the seconds 100 and 200 are inside. A last before first is
// never met.
bool IsNowWithin(std::int64_t first, std::int64_t last) {
    const std::int64_t now = ServerNow();
    return first <= now && now <= last;
}

} // namespace

// The list must number the days as dayOfWeek() does: {2, 4} passes only when that gives 2 or 4.
bool EventInfo::HasDayOfWeek() const {
    const int today = TimeManager::Instance()->dayOfWeek();
    return targetDayOfWeek.empty() ||
           std::ranges::any_of(targetDayOfWeek, [today](int day) { return day == 0 || day == today; });
}

std::int64_t EventInfo::startSecondsUnderDay() const {
    return startHour * TimeManager::HourSecond + startMin * TimeManager::MinuteSecond;
}

// The extra minute takes in the whole closing minute. An end of 21:59 gives 75600 + 3540 + 60 =
// 79200.
std::int64_t EventInfo::endSecondsUnderDay() const {
    return endHour * TimeManager::HourSecond + eneMin * TimeManager::MinuteSecond + TimeManager::MinuteSecond;
}

std::int64_t EventInfo::GetStartTimeAsSeconds() const {
    return TimeManager::Instance()->prevMidnight() + startSecondsUnderDay();
}

// An end earlier in the day than the start belongs to tomorrow. From 22:00 to 01:59 the offsets
// are 79200 and 7200, so the end is counted from the next midnight.
std::int64_t EventInfo::GetEndTimeAsSeconds() const {
    const engine::Ref<TimeManager> clock = TimeManager::Instance();
    const bool endsTomorrow = endSecondsUnderDay() < startSecondsUnderDay();
    return (endsTomorrow ? clock->nextMidnight() : clock->prevMidnight()) + endSecondsUnderDay();
}

// One reading of the server clock serves both the period and the daily hours.
bool EventInfo::IsDoingEvent() const {
    const std::int64_t now = ServerNow();
    return IsInTime(now) && HasDayOfWeek() && IsInDailyTime(now);
}

bool EventInfo::HasStage(std::int32_t stage) const {
    return std::ranges::find(targetStages, stage) != targetStages.end();
}

// Parses extraValue on first need and keeps the list in a mutable member, so a later change of the
// text isn't noticed once a list is there. While the list is absent, each call parses again. This
// const method writes, so threads sharing a record need a lock.
bool EventInfo::HasGoods(std::int64_t goodsID) const {
    if (!IsShopEventType() || extraValue.empty()) return false;
    if (!m_targetGoods.IsPresent()) m_targetGoods = ReadExtraValue<EventExtraValueObject::TargetGoodsID>(extraValue);
    return std::ranges::any_of(m_targetGoods, [goodsID](const auto& goods) { return goods->goodsID == goodsID; });
}

// Nothing is kept here: each call parses the text again.
RecordList<EventExtraValueObject::ShopEventState> UserEventState::ConvertExValToShopEventStateList() const {
    return ReadExtraValue<EventExtraValueObject::ShopEventState>(extraValue);
}

DateTime EventBannerInfo::sDateTime() const {
    return TimeUtility::GetDateTimeWithTimeZoneOffset(startTime);
}

DateTime EventBannerInfo::eDateTime() const {
    return TimeUtility::GetDateTimeWithTimeZoneOffset(endTime);
}

// A 0 at either end means no promotion, unlike the dates of an attendance board, where two zeros
// mean always.
bool EventBannerInfo::IsPromotion() const {
    return startTime != 0 && endTime != 0 && IsNowWithin(startTime, endTime);
}

// A board for everyone passes without looking for the user. For the others, a missing user info
// counts as no match.
bool AttendanceInfo::CheckUserType() const {
    if (userType == 0) return true;
    const engine::Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
    return user && static_cast<std::int32_t>(user->userType()) == userType;
}

// Display opens at displayDate, which is separate from startDate, but closes at the same endDate.
bool AttendanceInfo::CheckTimeForDisplay() const {
    return IsNowWithin(displayDate, endDate);
}

// Only two zeros together lift the limit. With startDate 0 and endDate 500, the board still closes
// after 500.
bool AttendanceInfo::CheckTime() const {
    return (startDate == 0 && endDate == 0) || IsNowWithin(startDate, endDate);
}

std::string AttendanceInfo::iconAssetPath() const {
    return engine::Format(CommonConst::FORMAT_OF_ATTENDANCE_SPRITE, attendanceIcon);
}

// 0 stands for no reward yet and is never passed on as a date.
bool UserAttendanceState::IsAttendanceToday() const {
    return rewardDate != 0 && TimeManager::Instance()->IsToday(rewardDate);
}

} // namespace game
