#include "assets/loader/AssetLoads.h"
#include "net/packets/PvpPackets.h"
#include "records/stages/BattleResults.h"
#include "screens/pvp/info/PVPCalculateRewardPopup.h"
#include "screens/pvp/info/PVPInfoPopup.h"
#include "screens/pvp/info/PVPMatchingRankingItems.h"
#include "screens/pvp/live/FriendshipPopups.h"
#include "screens/pvp/live/SyncPVPMatchingUI.h"
#include "screens/pvp/live/SyncPVPMatchingUser.h"
#include "screens/pvp/result/PvPStageResultEffect.h"
#include "screens/pvp/result/PvPStageResultUI.h"
#include "screens/pvp/stored/PVPMatchingUI_Async.h"
#include "state/Holder.h"
#include "state/pvp/PvPStageTF.h"
#include "tests/screens/battle/HudFixture.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/parts/stages/Opponents.h"
#include "ui/parts/stages/StageOpponentDetailPopup.h"

namespace game {

namespace {

using engine::Ref;

using PvpScreenTest = HudFixture;

TEST_F(PvpScreenTest, OnlyTheDigitsThatChangeRoll) {
    struct Case {
        std::int32_t point;
        std::int32_t change;
        std::string text;
        std::string shown; // of the rows of leaving and of coming digits
    };
    const auto activeIn = [](const engine::GameObject& row) {
        std::string names;
        for (const Ref<engine::GameObject>& place : row.Children())
            if (place->IsActiveSelf()) names += place->Name().front();
        return names;
    };
    for (const Case& match : {Case{1495, 15, "14<color=#FFFFFF00>95</color>", "SSDD SSDD"},
                              Case{1010, 30, "<color=#FFFFFF00>1010</color>", "DDDD DDDD"},
                              Case{985, -25, "<color=#FFFFFF00>985</color>", "DDDD DDD"}, Case{0, 0, "0", " "}}) {
        m_server.Deliver(
            "NonSyncPVPFinish",
            "{" + engine::Format(R"("finished": {0}, "myAddPoint": {1}, )", match.change > 0 ? 0 : 1, match.change) +
                R"("nsMyRankInfo": {"tier": 2, "point": )" + std::to_string(match.point) + "}}");
        const auto effect = Open<PvPStageResultEffect>();
        EXPECT_EQ(TextOf(*effect, "Points"), match.text);
        EXPECT_EQ(activeIn(Part(*effect, "Leaving")) + " " + activeIn(Part(*effect, match.change > 0 ? "Up" : "Down")),
                  match.shown);
        Pass(2.0);
        EXPECT_EQ(TextOf(*effect, "Points"), std::to_string(match.point));
        effect->Close(Tween::No);
        Steps(2);
    }
}

TEST_F(PvpScreenTest, AMatchThatWasGivenUpIsALostOne) {
    using Match = std::pair<BattleResultType, const char*>;
    for (const auto& [result, own] : {Match{BattleResultType::Success, "Won"},
                                      {BattleResultType::Giveup, "Lost"},
                                      {BattleResultType::FailDraw, "Drawn"}}) {
        m_server.Deliver("NonSyncPVPEnterLobby", R"({"nsMatchList": {"userNo": 1001}})");
        m_server.Deliver("NonSyncPVPFinish", engine::Format(R"({{"finished": {0}}})", static_cast<int>(result)));
        const auto screen = Open<PvPStageResultUI>();
        for (const std::string mark : {"Won", "Lost", "Drawn"})
            EXPECT_EQ(Part(*screen, "Own/Result/" + mark).IsActiveSelf(), mark == own) << own;
        EXPECT_EQ(Part(*screen, "Foe/Result/Won").IsActiveSelf(), result == BattleResultType::Giveup);
        screen->Close(Tween::No);
        Steps(2);
    }
}

TEST_F(PvpScreenTest, FriendsWithEqualPointsShareARank) {
    m_server.Deliver("NonSyncPVPGetTopRankList", R"({"nsMyRankInfo": {"seasonID": 2, "point": 90}, "nsFriendList": [
        {"userNo": 7, "rankInfo": {"seasonID": 2, "point": 90}}, {"userNo": 1001, "rankInfo": {"seasonID": 1, "point": 100}},
        {"userNo": 1002, "rankInfo": {"seasonID": 2, "point": 100}}, {"userNo": 1003}]})");
    const auto popup = CreateUIView<PVPInfoPopup>();
    const auto list = Part(*popup, "Friends/List").GetComponent<PVPMatchingFriendRankingItems>();
    list->SetItems(true);
    std::string ranks;
    for (const auto& user : list->Items())
        ranks += engine::Format("{0}:{1}{2} ", user->userNo, user->rankInfo->rank, user->isRefresh ? "?" : "");
    EXPECT_EQ(ranks, "1001:1? 1002:1 7:3 1003:4? ");
    EXPECT_EQ(list->GetMyUserRank(), 3);
}

TEST_F(PvpScreenTest, LiveMatchesCountForTheArenasChapterAfterALinkToo) {
    Holder<StageTF>().SetChapterID(101);
    DeepLinkManager::MoveWithDeepLink("SelectPVPPopup/SyncPVPMatchingUI", Tween::No);
    Steps();
    EXPECT_EQ(Holder<StageTF>().ChapterID(), 901);
}

TEST_F(PvpScreenTest, TheArenaWaitsForItsOpponentOnlyBehindAnotherScreen) {
    CreateUIView<SelectPVPPopup>()->Open(Tween::No);
    for (const auto& [link, isShown] : {std::pair{"PVPMatchingUI_Async", false}, {"/PVPMatchingUI_Async", true}}) {
        DeepLinkManager::MoveWithDeepLink(link, Tween::No);
        Steps();
        EXPECT_EQ(UI::Manager::GetPlaying<PVPMatchingUI_Async>()->IsShown(), isShown);
    }
}

TEST_F(PvpScreenTest, ARivalWhoIsBeatenCantBeFoughtAgain) {
    using Result = AbstractPVPMatchingRivalItem::PvpBattleResultType;
    const auto cell = engine::Instantiate(SundriesFunc::LoadAsset<engine::GameObject>(
                                              SundriesFunc::GetAssetPath("UI/Pvp/Live/LiveFriendCell", ".prefab")))
                          ->GetComponent<SyncPVPMatchingUserItem>();
    for (const Result result : {Result::Win, Result::Lose, Result::None}) {
        const bool isBeaten = result == Result::Win;
        cell->SetBattleResult(result);
        EXPECT_EQ(Part(*cell, "Offline").IsActive(), isBeaten);
        EXPECT_EQ(Part(*cell, "Invite").GetComponent<InteractableOrNotButton>()->interactable(), !isBeaten);
    }
}

TEST_F(PvpScreenTest, TheFriendsOfALiveMatchAreDrawnAnew) {
    DeepLinkManager::MoveWithDeepLink("SyncPVPMatchingUI", Tween::No);
    WaitUntil([this] { return !m_server.Posted().empty(); });
    m_server.Reply(R"({"friends": [{"userNo": 1001, "nick": "TWlh"}]})");
    Play("touch SyncPVPMatchingUI/FriendsTab\nexpect LiveFriendCell Mia");
    Holder<PvPStageTF>().syncMatchList().front()->nick = Base64String::FromText("Ann");
    UI::Manager::GetPlaying<SyncPVPMatchingUI>()->RefreshMatchingUserItems();
    Play("expect LiveFriendCell Ann");
}

TEST_F(PvpScreenTest, TheNewsOfTwoVisitsToTheArenaComeInOnePopup) {
    for (int visit = 0; visit < 2; ++visit)
        m_server.Deliver("NonSyncPVPEnterLobby", R"({"defenseHistoryNew": 1})");
    WaitUntil([this] { return !m_server.Posted().empty(); });
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>{"NonSyncPVPGetTopRankList"});
    m_server.Reply();
    Play("wait for PVPInfoPopup\nwait 1s");
    UI::Manager::GetPlaying<PVPInfoPopup>()->Close(Tween::No);
    Play("wait 1s\nexpect no PVPInfoPopup");
}

TEST_F(PvpScreenTest, TheBackKeyDoesNotEndTheWaitForAStart) {
    const auto waiting = Open<PvPStartWaitUI>();
    Play("wait 1s\nback\nwait 1s\nwait for PvPStartWaitUI within 0s");
    waiting->Close();
    Play("wait gone PvPStartWaitUI");
}

TEST_F(PvpScreenTest, ATriggerThatWaitsForTheSettlementHearsOfTheBackKey) {
    Holder<PvPStageTF>().storeWeeklyReward = std::make_shared<PVPWeeklyReward>();
    Holder<PvPStageTF>().storeWeeklyReward->rankInfo = std::make_shared<PVPUserRank>();
    Holder<PvPStageTF>().storeWeeklyReward->rankInfo->point = 640;
    const auto popup = CreateUIView<PVPCalculateRewardPopup>();
    Set(*popup, "OpenByTrigger", true);
    popup->Open();
    Pass(1.0);
    EXPECT_EQ(TextOf(*popup, "Points"), "640");
    EXPECT_FALSE(PVPCalculateRewardPopup::CheckOpen() || popup->WaitForClose());
    popup->OnBackPressed(true);
    EXPECT_TRUE(popup->WaitForClose());
}

TEST_F(PvpScreenTest, AStagesOpponentsAreThoseItDescribesWithOneLastBoss) {
    // A second last boss, and one whom the stage doesn't have.
    AddRows("StageInfo", "9001,1010101,,1005,3,0,0,0,0,0,0\n9002,1010101,,1012,1,0,0,0,0,0,0", "stageID");
    const auto popup = Open<StageOpponentDetailPopup>();
    popup->SetStage(FirstStage);
    Steps(10);
    const auto list = Part(*popup, "List").GetComponent<Opponents>();
    ASSERT_EQ(list->ItemCount(), 2);
    EXPECT_EQ(TextOf(*popup, "Facts/Name"), "Fernling");
    list->Click(1);
    EXPECT_EQ(TextOf(*popup, "Facts/Name"), "Capling");
}

} // namespace

} // namespace game
