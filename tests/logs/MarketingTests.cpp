#include "engine/base/Log.h"
#include "logs/MarketingLogManager.h"
#include "records/server/ShopRecords.h"
#include "records/server/WealthRecords.h"
#include "sdk/core/Session.h"
#include "sdk/desktop/Accounts.h"
#include "sdk/desktop/marketing/MarketingStandIn.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "sdk/native/Native.h"
#include "tests/logs/LogsFixture.h"

namespace game {
namespace {

class Marketing : public LogsFixture {
protected:
    using Names = std::vector<std::string>;

    Marketing() {
        ZanthorS::Session::CreateSession();
        // Two rows of names and types, then six events. Rows 1 and 2 share a type, so one login
        // fires twice. Rows 4 to 6 have goals: quest 1050, a level of 20 or more, and item 2.
        m_folder.Write("tables/Events/EventLog.csv",
                       "Key,eventType,goalValueType,CompareType,goalValue,ItemQty,repeat,itemType\n"
                       "int,Enum_eventLog,Enum_goalValueType,int,int,int,int,Enum_ItemType\n"
                       "1,3,0,0,0,0,0,0\n2,3,0,0,0,0,0,0\n3,1,0,0,0,0,0,0\n"
                       "4,16,19,0,1050,0,0,0\n5,10,24,3,20,0,0,0\n6,14,4,0,2,0,0,0\n");
        // The temporary folder stands before the sample content, and both are set before the table
        // is loaded.
        engine::Resources::SetFolders({m_folder.Path() + "/tables", "sample/content/Resources"});
        GTableMng::Instance().LoadAndAddTable(
            {.path = "Events/EventLog", .name = "", .inverseSearchField = "", .isBuiltIn = true});
        m_marketing.Initialization();
    }
    ~Marketing() override { m_marketing.Finalization(); }

    static Names Taken(Desktop::MarketingService& service) {
        Names names;
        for (const Desktop::MarketingEvent& event : std::exchange(service.events, {}))
            names.push_back(event.name);
        return names;
    }

    MarketingLogManager& m_marketing = MarketingLogManager::Instance();
    Desktop::MarketingService& m_conversions = Desktop::ConversionService();
    Desktop::MarketingService& m_attributions = Desktop::AttributionService();
};

TEST_F(Marketing, EventsFireByTypeOrByGoalAsOftenAsThatHappens) {
    m_marketing.InitializeAttributionTracker();
    LogIn();
    EXPECT_EQ(m_attributions.events.at(0).values["user_id"], Plugins::zanthorS().clientID());
    m_marketing.CallEvent(TableEnum::eventLog::app_open_event);
    // Rows 1 to 3 have no goal type and a goal of 0, so they would fit this call. Still nothing
    // may fire.
    m_marketing.CheckEvent(TableEnum::goalValueType::NONE, {0});
    Deliver("CompleteQuest", "{'qID': [1049]}");
    Deliver("CompleteQuest", "{}");
    EXPECT_EQ(Taken(m_attributions), (Names{"login", "login"}));
    // The conversion tracker hasn't been started, so it was told nothing.
    EXPECT_TRUE(m_conversions.told.empty());

    m_marketing.InitializeConversionTracker();
    Deliver("CompleteQuest", "{'qID': [1049, 1050]}");
    // Level 19 falls short of the goal, while 20 and 21 both reach it. The event fires each time,
    // not just the first.
    for (const int level : {19, 20, 21})
        m_marketing.CheckEvent(TableEnum::goalValueType::UserLevel, {level});
    m_marketing.OnBuyShopItem({}, {std::make_shared<RewardInfo>(RewardInfo{.itemID = 2})});
    EXPECT_FALSE(m_conversions.events.at(0).values.contains("level"));
    // The value is the account's level of 3, not the 20 that was checked.
    EXPECT_EQ(m_conversions.events.at(1).values["level"], "3");
    EXPECT_EQ(m_conversions.events.at(1).values["userName"], "Ash");
    const Names expected{"chapter_1_clear", "level_achieved_20", "level_achieved_20", "100stamina_user"};
    EXPECT_EQ(Taken(m_conversions), expected);
    EXPECT_EQ(Taken(m_attributions), expected);
}

TEST_F(Marketing, TheServicesStartOnceAndHearOfEachVisit) {
    EXPECT_TRUE(m_marketing.InitializeAnalyticsTracker());
    // The second start is refused, and the next line shows a single app_open_event.
    EXPECT_FALSE(m_marketing.InitializeAnalyticsTracker());
    EXPECT_EQ(Taken(Desktop::AnalyticsService()), Names{"app_open_event"});

    Desktop::Accounts::Connect(5);
    m_marketing.SetUseConversionTrackerDeepLink(true);
    m_marketing.InitializeConversionTracker();
    // Starting doesn't count the visit at once, so the test has to wait for it.
    EXPECT_EQ(m_conversions.visits, 0);
    WaitUntil([&] { return m_conversions.visits == 1; });
    EXPECT_EQ(m_conversions.told.at("Google"), *Desktop::Accounts::ConnectedChannelId(5));
    EXPECT_EQ(m_conversions.told.at("Twitter"), "");
    std::string logged;
    const auto listener = engine::Log::AddListener(engine::Log::Delivery::MainThread,
                                                   [&](const engine::LogLine& line) { logged += line.message + "\n"; });
    for (const char* link : {"a://shop?code=7", "a://deck#code=7"})
        PostEngineMessage(m_conversions.told.at("listener"), "OnDeepLinkReceived", link);
    // Gives the posted messages time to arrive. The listener is removed next, because it writes
    // into a local string.
    Pass(0.1);
    engine::Log::RemoveListener(listener);
    // The line break right after the address proves that the part from ? or # on isn't logged.
    EXPECT_NE(logged.find("link: a://shop\n"), std::string::npos) << logged;
    EXPECT_NE(logged.find("link: a://deck\n"), std::string::npos) << logged;
    Play("look away");
    EXPECT_EQ(m_conversions.visits, 2);
}

} // namespace
} // namespace game
