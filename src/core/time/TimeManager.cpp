#include "core/time/TimeManager.h"

#include "core/CustomEventManager.h"
#include "core/time/TimeUtility.h"
#include "core/time/TimeVerify.h"
#include "engine/base/Saturate.h"
#include "engine/objects/Clock.h"
#include "engine/platform/Settings.h"
#include "logs/ZTLogManager.h"
#include "net/http/SessionManager.h"
#include "net/packets/AccountPackets.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tables/localize/StringMng.h"

#include <algorithm>

namespace game {

namespace {

constexpr const char* TimeVerifyKey = "TIME_VERIFY";

/// A longer pause makes the client ask for the server's boundaries anew; in seconds, whatever the constant's name says.
constexpr auto LongestPause = static_cast<float>(TimeManager::MinuteMilliSecond);

std::int64_t LocalTimeStamp() {
    return engine::ToInt64(engine::Clock::UnscaledNow());
}

} // namespace

CLASS_TABLE(TimeManager, METHOD(OnRecvRefreshTime), PROTOCOL_METHOD("Login", First), METHOD(OnRecvRenewTime),
            PROTOCOL_METHOD("RenewTime", First))

TimeManager::~TimeManager() = default;

void TimeManager::OnCreate() {
    ComponentEx::OnCreate();
    m_listener = std::make_unique<MessageListener>(*this);
}

void TimeManager::OnDestroy() {
    m_listener.reset();
    ComponentEx::OnDestroy();
}

// The clock

std::int64_t TimeManager::localElapsed() const {
    return std::max<std::int64_t>(0, LocalTimeStamp() - m_lastLocalTimeStamp);
}

void TimeManager::SetLastServerNow(std::int64_t serverNow) {
    m_lastServerNow = serverNow;
    m_lastLocalTimeStamp = LocalTimeStamp();
}

void TimeManager::SetServerNow(std::int64_t serverNow) {
    SetLastServerNow(serverNow);
    const engine::Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
    if (!user) return; // a reply may still come when the player has left the session
    if (isServerDayChanged()) ZTLogManager::Instance().RefreshLogin();
    user->RequestIamAlive();
}

// The server's boundaries

std::int64_t TimeManager::remainSecondToNextMidnight() const {
    return std::max<std::int64_t>(0, m_nextMidnight - now());
}

std::int64_t TimeManager::remainSecondToNextWeek() const {
    return std::max<std::int64_t>(0, m_initWeek - now());
}

std::int64_t TimeManager::remainSecondToNextMonth() const {
    return std::max<std::int64_t>(0, m_monthEndTime - now());
}

void TimeManager::OnFrame() {
    ComponentEx::OnFrame();
    if (m_nextMidnight == 0 || remainSecondToNextMidnight() > 0) return;
    m_nextMidnight += DaySecond;
    m_dayOfWeek = m_dayOfWeek % 7 + 1;
    if (std::exchange(m_isLocalDayChanged, true)) return; // told already
    if (const auto events = CustomEventManager::Instance()) events->Dispatch(CustomEvent::Type::DayChanged);
}

void TimeManager::RefreshTime(Renewal renewal, std::function<void()> callback) {
    if (renewal == Renewal::IfNeeded && !needTimeRefresh()) {
        if (callback) callback();
        return;
    }
    SessionManager::Instance().RequestHttpPost(RenewTimeRequest(), [callback = std::move(callback)](bool) {
        if (callback) callback();
    });
}

void TimeManager::OnRecvRefreshTime(const LoginResponse& response) {
    if (response.IsSuccess()) SetBoundaries(response.midnight, response.initWeek, response.initMonth, response.day);
}

void TimeManager::OnRecvRenewTime(const RenewTimeResponse& response) {
    if (response.IsFail()) return;
    SetBoundaries(response.midnight, response.initWeek, response.initMonth, response.day);
    m_isLocalDayChanged = false;
}

void TimeManager::SetBoundaries(std::int64_t midnight, std::int64_t week, std::int64_t month, int day) {
    // A time before 1970 counts as none: far enough back, the seconds that remain would overflow.
    m_nextMidnight = std::max<std::int64_t>(0, midnight);
    m_initWeek = std::max<std::int64_t>(0, week);
    m_monthEndTime = std::max<std::int64_t>(0, month);
    m_dayOfWeek = day;
}

// The calendar

bool TimeManager::IsToday(std::int64_t tick) const {
    return tick != 0 && GetPassedDays(tick) == 0;
}

bool TimeManager::IsThisMonth(std::int64_t tick) const {
    if (tick == 0) return false;
    const DateTime today = TimeUtility::GetDateTimeWithTimeZoneOffset(now());
    const DateTime other = TimeUtility::GetDateTimeWithTimeZoneOffset(tick);
    return today.year == other.year && today.month == other.month;
}

bool TimeManager::IsThisWeek(std::int64_t time) const {
    // Weeks may have ended since the server told its boundary.
    const bool hasEnded = m_initWeek > 0 && now() >= m_initWeek;
    const std::int64_t later = hasEnded ? ((now() - m_initWeek) / WeekSecond + 1) * WeekSecond : 0;
    return weekStartTime() + later < time && time < m_initWeek + later;
}

int TimeManager::GetPassedDays(std::int64_t tick) const {
    const std::int64_t today = TimeUtility::GetDateTimeWithTimeZoneOffset(now()).ToDays();
    return static_cast<int>(today - TimeUtility::GetDateTimeWithTimeZoneOffset(tick).ToDays());
}

std::string TimeManager::GetRemainingTimeString(std::int64_t targetTime) const {
    const std::int64_t left = std::max<std::int64_t>(0, targetTime - now());
    const StringMng& texts = StringMng::Instance();
    if (left >= DaySecond) return texts.GetFormattedString("STAGE_BUFF_ITEM_DAY", left / DaySecond);
    if (left >= HourSecond) return texts.GetFormattedString("STAGE_BUFF_ITEM_HOUR", left / HourSecond);
    if (left >= MinuteSecond) return texts.GetFormattedString("STAGE_BUFF_ITEM_MIN", left / MinuteSecond);
    return texts.GetFormattedString("STAGE_BUFF_ITEM_SEC", left);
}

// The pause

void TimeManager::OnFocus(bool gained) {
    if (!gained) {
        m_appPaused = true;
        SaveTimeVerify();
        return;
    }
    if (!m_appPaused) return;
    m_appPaused = false;
    if (UserInfoTF::usn == 0 || !UserInfoTF::login) return;
    RefreshTime(CheckTimeVerify() ? Renewal::IfNeeded : Renewal::Always);
    engine::Settings::Delete(TimeVerifyKey);
}

void TimeManager::SaveTimeVerify() const {
    engine::Settings::SetText(TimeVerifyKey, TimeVerify::GetNow().ToString());
}

bool TimeManager::CheckTimeVerify() const {
    const std::optional<TimeVerify> before = TimeVerify::FromString(engine::Settings::GetText(TimeVerifyKey));
    return before && TimeVerify::GetNow().GetElapsedTime(*before) <= LongestPause;
}

} // namespace game
