#include "core/CustomEventManager.h"
#include "core/time/TimeManager.h"
#include "core/time/TimeUtility.h"
#include "core/time/TimeVerify.h"
#include "net/packets/AccountPackets.h"
#include "state/UserInfoTF.h"
#include "tests/core/ClientFixture.h"

#include <cstdlib>
#include <ctime>

using namespace game;

namespace {

int g_dayChanges = 0;

class Calendar : public ComponentEx, public IEventListener {
    ENGINE_CLASS(Calendar, ComponentEx)

protected:
    void OnDayChanged() { ++g_dayChanges; }
};
CLASS_TABLE(Calendar, METHOD(OnDayChanged), CUSTOM_EVENT(DayChanged, First))

void UseTimeZone(const char* zone) {
    setenv("TZ", zone, 1);
    tzset();
}

constexpr const char* NewYork = "EST5EDT,M3.2.0,M11.1.0";
constexpr std::int64_t Noon = 1614826800; // 2021-03-04 12:00 in Tokyo, the evening before in New York

class TimeManagerTest : public ClientFixture {
protected:
    /// Sets the clock as the server's answer does.
    template <class Response>
    void Receive(const char* handler, const Response& response) {
        const void* const arguments[] = {&response};
        TimeManager::Class().FindMethod(handler)->call(m_time.Get(), arguments, nullptr);
    }

    engine::Ref<TimeManager> m_time = TimeManager::Instance();
};

TEST_F(TimeManagerTest, GoesOnFromTheServersTime) {
    EXPECT_EQ(m_time->now(), 0);
    RunFrame(12.9);
    m_time->SetServerNow(1000);
    EXPECT_EQ(m_time->now(), 1000);
    RunFrame(1.2);
    EXPECT_EQ(m_time->now(), 1002); // whole seconds on both sides
}

TEST_F(TimeManagerTest, TellsOfANewDayOnceUntilTheServerRenewsIt) {
    CustomEventManager::Instance()->AddListener(*engine::GameObject::Make("Calendar")->AddComponent<Calendar>());
    LoginResponse login;
    login.midnight = Noon + 10;
    login.initWeek = Noon + 1000;
    login.day = 7;
    m_time->SetServerNow(Noon);
    Receive("OnRecvRefreshTime", login);
    RunFrame(5);
    EXPECT_EQ(g_dayChanges, 0);
    EXPECT_EQ(m_time->remainSecondToNextMidnight(), 5);
    EXPECT_TRUE(m_time->IsThisWeek(Noon));

    m_time->SetServerNow(login.initWeek + 8 * TimeManager::DaySecond);
    EXPECT_FALSE(m_time->IsThisWeek(login.initWeek + 6 * TimeManager::DaySecond)) << "it was the week before";
    EXPECT_TRUE(m_time->IsThisWeek(m_time->now()));
    m_time->SetServerNow(Noon + 5);

    RunFrame(6);
    RunFrame(TimeManager::DaySecond);
    EXPECT_EQ(g_dayChanges, 1);
    EXPECT_EQ(m_time->dayOfWeek(), 2) << "two midnights have passed";
    EXPECT_EQ(m_time->nextMidnight(), login.midnight + 2 * TimeManager::DaySecond);
    EXPECT_TRUE(m_time->needTimeRefresh());

    RenewTimeResponse failed;
    failed.err = 3;
    Receive("OnRecvRenewTime", failed);
    EXPECT_TRUE(m_time->needTimeRefresh());
    RenewTimeResponse renewed;
    renewed.midnight = m_time->now() + 1;
    Receive("OnRecvRenewTime", renewed);
    EXPECT_FALSE(m_time->needTimeRefresh());
}

TEST_F(TimeManagerTest, CalendarIsTheGamesEverywhere) {
    for (const char* zone : {"UTC0", "JST-9", NewYork}) {
        UseTimeZone(zone);
        m_time->SetServerNow(Noon);
        EXPECT_TRUE(m_time->IsToday(Noon - 12 * 3600)) << zone;
        EXPECT_FALSE(m_time->IsToday(Noon - 12 * 3600 - 1)) << zone;
        EXPECT_FALSE(m_time->IsToday(0)) << zone;
        EXPECT_EQ(m_time->GetPassedDays(Noon + 12 * 3600), -1) << zone;
        // New York changes its clocks in between.
        EXPECT_EQ(TimeUtility::GetYearDayMonthHourMinuteString(Noon + 30 * 86400, "{0}/{1}/{2} {3}:{4:00}"),
                  "2021/4/3 12:00")
            << zone;
    }
    EXPECT_EQ(TimeUtility::GetDateTimeFromServerTick(Noon).hour, 22);
    for (const auto& [zone, hours] : {std::pair("UTC0", -9), {"JST-9", 0}, {"NZST-12", 3}}) {
        UseTimeZone(zone);
        EXPECT_EQ(TimeUtility::GetTimeZoneOffset(), hours * 3600) << zone;
    }
}

TEST_F(TimeManagerTest, DamagedSnapshotOfAPauseIsNone) {
    UserInfoTF::usn = 1;
    UserInfoTF::login = true;
    for (const char* snapshot : {"", "12", "1,5,1,6E+09x", "a,b"}) {
        engine::Engine::SetFocus(false);
        EXPECT_TRUE(TimeVerify::FromString(engine::Settings::GetText("TIME_VERIFY")));
        engine::Settings::SetText("TIME_VERIFY", snapshot);
        engine::Engine::SetFocus(true);
        EXPECT_FALSE(engine::Settings::Has("TIME_VERIFY")) << snapshot;
    }
}

TEST(TimeVerifyTest, ComesBackFromItsText) {
    const TimeVerify before{12.5f, 1.614827e9f};
    EXPECT_EQ(before.ToString(), "12.5,1.614827E+09");
    const std::optional<TimeVerify> read = TimeVerify::FromString(before.ToString());
    ASSERT_TRUE(read);
    EXPECT_EQ(read->GetElapsedTime(before), 0.0f);
    EXPECT_NEAR(read->GetElapsedTime({12.5f, 1.614927e9f}), 1e5f, 100.0f);
    EXPECT_TRUE(read->HasTimeError({12.5f, 1.614927e9f}, 1000.0f));
}

TEST(TimeUtilityTest, PutsTimesIntoWords) {
    EXPECT_EQ(TimeUtility::GetTimeString(59.2f), "1:00");
    EXPECT_EQ(TimeUtility::GetTimeString(3600), "1:00:00");
    EXPECT_EQ(TimeUtility::GetDateTime("2021/3/4 5:06:07"), (DateTime{2021, 3, 4, 5, 6, 7}));
    for (const char* text :
         {"", "2021/3/4", "2021/2/30 0:00:00", "2021/3/4 5:60:00", "2021/3/x 5:06:07", "0/0/0 0:0:0"})
        EXPECT_EQ(TimeUtility::GetDateTime(text), DateTime{}) << text;
}

} // namespace
