/// The server's clock. Everything timed compares with `now`, never with the device's own clock.
///
/// It goes on from the server's last answer by the engine's real time, so a changed date on the device doesn't move it.
#pragma once

#include "core/ComponentEx.h"
#include "core/ComponentSingleton.h"
#include "core/IMessageListener.h"

#include <cstdint>
#include <functional>
#include <string>

namespace game {

class MessageListener;
struct LoginResponse;
struct RenewTimeResponse;

class TimeManager : public ComponentEx, public ComponentSingleton<TimeManager>, public IMessageListener {
    ENGINE_CLASS(TimeManager, ComponentEx)

public:
    ~TimeManager() override;

    static constexpr std::int64_t MinuteMilliSecond = 60000;
    static constexpr std::int64_t MinuteSecond = 60;
    static constexpr std::int64_t HourSecond = 60 * MinuteSecond;
    static constexpr std::int64_t DaySecond = 24 * HourSecond;
    static constexpr std::int64_t WeekSecond = 7 * DaySecond;

    // All times are seconds since 1970 in UTC.

    std::int64_t now() const { return m_lastServerNow + localElapsed(); }
    /// The time since the server's last answer.
    std::int64_t localElapsed() const;
    std::int64_t lastServerNow() const { return m_lastServerNow; }
    void SetLastServerNow(std::int64_t serverNow);
    std::int64_t lastLocalTimeStamp() const { return m_lastLocalTimeStamp; }

    // The server's boundaries. They are 0 until the login's answer.

    std::int64_t nextMidnight() const { return m_nextMidnight; }
    void SetNextMidnight(std::int64_t time) { m_nextMidnight = time; }
    std::int64_t prevMidnight() const { return m_nextMidnight - DaySecond; }
    std::int64_t weekEndTime() const { return m_initWeek; }
    void SetWeekEndTime(std::int64_t time) { m_initWeek = time; }
    std::int64_t weekStartTime() const { return m_initWeek - WeekSecond; }
    std::int64_t monthEndTime() const { return m_monthEndTime; }
    void SetMonthEndTime(std::int64_t time) { m_monthEndTime = time; }
    /// 1 to 7, as the server counts.
    int dayOfWeek() const { return m_dayOfWeek; }
    void SetDayOfWeek(int day) { m_dayOfWeek = day; }
    std::int64_t remainSecondToNextMidnight() const;
    std::int64_t remainSecondToNextWeek() const;
    std::int64_t remainSecondToNextMonth() const;

    /// Whether a day has ended since the server told the boundaries.
    bool needTimeRefresh() const { return m_isLocalDayChanged || isServerDayChanged(); }
    bool isServerDayChanged() const { return m_nextMidnight >= 1 && m_nextMidnight < m_lastServerNow; }

    /// The time that stands for "never ends".
    static bool IsInifinity(std::int64_t tick) { return tick == 4102412400; }
    bool IsToday(std::int64_t tick) const;
    bool IsThisMonth(std::int64_t tick) const;
    bool IsThisWeek(std::int64_t time) const;
    /// Negative for a day to come.
    int GetPassedDays(std::int64_t tick) const;

    /// "3 days", "59 minutes": the largest unit of what is left, in the player's language.
    std::string GetRemainingTimeString(std::int64_t targetTime) const;

    /// Takes the time that every answer of the server carries.
    void SetServerNow(std::int64_t serverNow);
    enum class Renewal { IfNeeded, Always };
    /// Asks the server for its boundaries, if a day has ended or always, and then calls back, whatever the answer was.
    void RefreshTime(Renewal renewal, std::function<void()> callback = nullptr);

    MessageListener* Listener() override { return m_listener.get(); }

protected:
    void OnCreate() override;
    void OnDestroy() override;
    void OnFrame() override;
    void OnFocus(bool gained) override;

private:
    void OnRecvRefreshTime(const LoginResponse& response);
    void OnRecvRenewTime(const RenewTimeResponse& response);
    void SetBoundaries(std::int64_t midnight, std::int64_t week, std::int64_t month, int day);
    bool CheckTimeVerify() const;
    void SaveTimeVerify() const;

    std::unique_ptr<MessageListener> m_listener;
    std::int64_t m_lastServerNow = 0;
    std::int64_t m_lastLocalTimeStamp = 0;
    std::int64_t m_nextMidnight = 0;
    std::int64_t m_initWeek = 0;
    std::int64_t m_monthEndTime = 0;
    int m_dayOfWeek = 0;
    bool m_appPaused = false;
    bool m_isLocalDayChanged = false;
};

} // namespace game
