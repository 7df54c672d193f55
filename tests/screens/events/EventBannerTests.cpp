#include "engine/base/Log.h"
#include "screens/events/EventBannerPopup.h"
#include "state/Holder.h"
#include "state/events/EventTF.h"
#include "tables/TableEnum.h"
#include "tests/client/PlayerFixture.h"

namespace game {
namespace {

class EventBanners : public PlayerFixture {
protected:
    using Link = TableEnum::UILinkType;

    /// The popup with one banner, which runs for an hour.
    EventBannerInfo& Show(Link link, const std::string& target) {
        m_server.Deliver("GetEventBanner", R"({"eventBannerVersion": "1", "bannerList": [{"name": "LOGIN_TITLE",
            "desc": "BANNER_VISITS_DESC", "bannerImg": "UI/Banner/Visits", "startTime": 1}]})");
        EventBannerInfo& banner = *Holder<EventTF>().bannerList().at(0);
        banner.endTime = ServerNow() + 3600;
        banner.UILinkType = static_cast<std::int32_t>(link);
        banner.directBtn = target;
        Run(EventBannerPopup::OpenView([closings = m_closings](bool hasLeft) { closings->push_back(hasLeft); }));
        Play("wait for BannerCell\nwait 1s");
        return banner;
    }

    // A popup that is still open tells its opener after the test.
    std::shared_ptr<std::vector<bool>> m_closings = std::make_shared<std::vector<bool>>();
};

TEST_F(EventBanners, ALockedOrExpiredBannerSaysSoAndLeadsNowhere) {
    EventBannerInfo& banner = Show(Link::UI, "AchievementUI");
    banner.questID = 1501;
    Play("touch BannerCell\nexpect MessageAlarmUI $EVENT_BANNER_LINK_MSG\nwait gone MessageAlarmUI");

    banner.questID = 0;
    banner.endTime = 2;
    Play(R"(touch BannerCell
            expect MessageBox/Message $EVENT_BANNER_POP_MSG
            touch MessageBox/Positive
            expect EventBannerPopup $EVENT_NONE
            expect no AchievementUI)");
    EXPECT_TRUE(m_closings->empty());
}

TEST_F(EventBanners, OnlyWebAddressesAreOpened) {
    EventBannerInfo& banner = Show(Link::None, "");
    int refusals = 0;
    const auto listener = engine::Log::AddListener(engine::Log::Delivery::MainThread, [&](const engine::LogLine& line) {
        if (line.message.ends_with("no web page")) ++refusals;
    });
    for (const auto& [link, address, refused] : {std::tuple{Link::Webview, "https://example.com/news", 0},
                                                 {Link::Webview, "file:///save.json", 1},
                                                 {Link::WebpageLink, "market://details", 1}}) {
        banner.UILinkType = static_cast<std::int32_t>(link);
        banner.directBtn = address;
        Play("touch BannerCell\nwait 1s");
        if (refused == 0) Play("touch Sheet/Close\nwait gone Sheet");
        EXPECT_EQ(std::exchange(refusals, 0), refused) << address;
    }
    engine::Log::RemoveListener(listener);
    EXPECT_TRUE(m_closings->empty());
}

TEST_F(EventBanners, ThePopupAsksAgainWhenABannerEnds) {
    EventBannerInfo& banner = Show(Link::None, "");
    banner.endTime = ServerNow(); // the server may still list it in its last second
    m_server.Deliver("GetEventBanner", R"({"eventBannerVersion": "1"})");
    WaitUntil([&] { return !m_server.Posted().empty(); });
    m_server.Reply(R"({"eventBannerVersion": "2", "bannerList": []})");
    Play("expect EventBannerPopup $EVENT_NONE");
}

TEST_F(EventBanners, ARefusalIsToldOnce) {
    EventBannerInfo& banner = Show(Link::None, "");
    banner.endTime = ServerNow();
    m_server.Deliver("GetEventBanner", R"({"eventBannerVersion": "1"})");
    WaitUntil([&] { return !m_server.Posted().empty(); });
    m_server.Refuse("E0000003");
    m_server.Posted().clear();
    Play("wait 25s");
    EXPECT_TRUE(m_server.Posted().empty());
}

TEST_F(EventBanners, TheLobbysButtonAndItsGreetingOpenOnePopup) {
    m_server.Posted().clear();
    for (const bool isGreeting : {false, true})
        engine::AsyncStepExecutor::Start(Holder<EventTF>().RequestEventBannerAndShowPopup(
            isGreeting, [closings = m_closings](bool hasLeft) { closings->push_back(hasLeft); }));
    for (int reply = 0; reply < 2; ++reply)
        m_server.Reply(R"({"eventBannerVersion": "1", "bannerList": [{"startTime": 1, "endTime": 9000000000}]})");
    Play("wait for EventBannerPopup\nwait 1s");
    UI::Manager::GetPlaying<EventBannerPopup>()->Close(Tween::No);
    Play("wait 1s\nexpect no EventBannerPopup");
    EXPECT_EQ(*m_closings, (std::vector<bool>{false, false}));
}

TEST_F(EventBanners, TheDaysBannersDontCoverWhatThePlayerHasOpened) {
    m_server.Posted().clear();
    engine::AsyncStepExecutor::Start(Holder<EventTF>().RequestEventBannerAndShowPopup(
        true, [closings = m_closings](bool hasLeft) { closings->push_back(hasLeft); }));
    Play("open AchievementUI\nwait for AchievementUI");
    m_server.Reply(R"({"eventBannerVersion": "1", "bannerList": [{"startTime": 1, "endTime": 9000000000}]})");
    Play("wait 2s\nexpect no EventBannerPopup");
    EXPECT_EQ(*m_closings, std::vector{false});
}

TEST_F(EventBanners, TheOpenerHearsOnceOfALinkThatLeavesTheLobby) {
    Show(Link::UI, "AchievementUI");
    Play("touch BannerCell twice\nwait for AchievementUI\nwait 1s\nexpect no AchievementUI#2");
    EXPECT_EQ(*m_closings, std::vector{true});
}

TEST_F(EventBanners, ASceneLinkIsCutAtItsFirstSlash) {
    Show(Link::Scene, "LobbyScene/LobbyUI/AchievementUI");
    Play("touch BannerCell\nwait for AchievementUI");
    EXPECT_EQ(UI::Manager::curSceneName(), "LobbyScene");
    EXPECT_EQ(*m_closings, std::vector{true});
}

TEST_F(EventBanners, TheOpenerHearsWhenSomethingElseTakesThePopupAway) {
    Show(Link::None, "");
    Play("open /AchievementUI\nwait for AchievementUI\nwait 1s");
    EXPECT_EQ(*m_closings, std::vector{true});
}

} // namespace
} // namespace game
