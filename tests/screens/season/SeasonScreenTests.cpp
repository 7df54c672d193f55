#include "core/scene/CurrentScene.h"
#include "screens/season/LuckyItemExchangePopup.h"
#include "screens/season/SeasonPopups.h"
#include "screens/season/TreasurePassUI.h"
#include "tests/client/PlayerFixture.h"

namespace game {
namespace {

/// A player with six medals, who has completed the season.
class SeasonScreens : public PlayerFixture {
protected:
    void OpenExchange(const std::string& prize, std::int32_t points, std::int32_t placesForMedals) {
        m_server.Deliver("AccessReward", R"({"sp": {"spNo": 1, "spGrp": 1, "rReward": {)" + prize + "}}}");
        m_server.Deliver("BuyGoods", R"({"spInfo": {"nowSpNo": 1, "spNo": 1, "spPnt": 4000, "comYN": 1, "exchgPnt": )" +
                                         std::to_string(points) + "}}");
        m_server.Deliver("ExpandInventory", R"({"maxMedalCnt": )" + std::to_string(placesForMedals) + "}");
        Run(LuckyItemExchangePopup::Open({}));
        Play("wait for LuckyItemExchangePopup/Prize\nwait 0.5s");
    }
};

TEST_F(SeasonScreens, AnExchangeNeedsPointsAndRoomForItsPrize) {
    const std::string medal = R"("aType": 600, "aID": 1008, "aQty": 1)";
    const std::string box = R"("aType": 510, "aID": 51001, "aQty": 1)";
    const std::string unknownBonus = R"("aType": 401, "aID": 999, "aQty": 1)";
    const char* const two = "touch Counter/More\ntouch Counter/More\nexpect LuckyItemExchangePopup/Points 250/200";

    struct Case {
        const std::string& prize;
        std::int32_t points;
        std::int32_t placesForMedals;
        const char* script;
    };
    for (const Case& each : {Case{medal, 250, 50, two},
                             {medal, 250, 7, "expect Counter/Count 1"},
                             {medal, 250, 6, "expect LuckyItemExchangePopup/Lack $SPASS_INVEN_FULL_MSG"},
                             {box, 250, 6, two},
                             {unknownBonus, 250, 6, two},
                             {medal, 40, 50, "expect LuckyItemExchangePopup/Lack $SPASS_NOT_ENOUGH"}}) {
        SCOPED_TRACE(each.prize + " for " + std::to_string(each.points));
        OpenExchange(each.prize, each.points, each.placesForMedals);
        Play(each.script);
        Play("back\nwait gone LuckyItemExchangePopup");
    }
}

TEST_F(SeasonScreens, ThePassOpensOnceAndOnlyWhenTheServerHasAnswered) {
    TreasurePassUI::OpenVeiw(0);
    TreasurePassUI::OpenVeiw(0);
    WaitUntil([&] { return !m_server.Posted().empty(); });
    Pass(1);
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>{"SeasonPassLobby"});
    m_server.Refuse("E0000002");
    Play("touch MessageBox/Positive\nwait 1s\nexpect no TreasurePassUI");

    TreasurePassUI::OpenVeiw(0);
    WaitUntil([&] { return !m_server.Posted().empty(); });
    UI::Manager::EndScene();
    m_server.Reply();
    Play("wait 1s\nexpect no TreasurePassUI");

    TreasurePassUI::OpenVeiw(0);
    WaitUntil([&] { return !m_server.Posted().empty(); });
    m_server.Reply();
    Play("wait for TreasurePassUI");
}

TEST_F(SeasonScreens, APassThatWasCoveredWhileItsSeasonChangedShowsTheNewTower) {
    const auto begin = [this](const std::string& season, const std::string& progress) {
        m_server.Deliver("AccessReward", R"({"sp": {"spGrp": 1, "spNo": )" + season + "}}");
        m_server.Deliver("BuyGoods",
                         R"({"spInfo": {"nowSpNo": )" + season + R"(, "spNo": )" + season + progress + "}}");
    };
    begin("1", R"(, "spPnt": 300, "lastGrd": 103)");
    Play("open TreasurePassUI");
    WaitUntil([&] { return !m_server.Posted().empty(); });
    m_server.Reply();
    Play("wait for GradeCell/Free/Take\nopen AchievementUI\nwait gone TreasurePassUI\nwait gone LoadingScreen");
    begin("2", R"(, "lastGrd": 101)");
    Play("back\nwait for GradeCell#1\nwait 1s\nexpect no GradeCell/Take");
}

TEST_F(SeasonScreens, AnOpenAdvertisementTellsOnlyWhoAskedLast) {
    std::string told;
    TreasurePassAdUI::OpenVeiw([&] { told += "first"; });
    Play("wait for TreasurePassAdUI");
    TreasurePassAdUI::OpenVeiw([&] { told += "last"; });
    Play("touch TreasurePassAdUI/Close\nwait gone TreasurePassAdUI");
    EXPECT_EQ(told, "last");
}

} // namespace
} // namespace game
