/*
 * Checks PvPStageTF against canned replies: what a lobby reply leaves in it and in ShopTF, which
 * popups it brings, and what ending a wait costs. The popups depend on the scene in which the
 * request was made, so one test ends the scene between request and reply.
 */
#include "core/scene/CurrentScene.h"
#include "state/Holder.h"
#include "state/pvp/PvPStageTF.h"
#include "state/shop/ShopTF.h"
#include "tests/ExpectedErrors.h"
#include "tests/state/HoldersFixture.h"

namespace game {
namespace {

using Pvp = HoldersFixture;

TEST_F(Pvp, TheLobbyBringsAnOpponentTheStepsAndItsPopups) {
    PvPStageTF& pvp = Holder<PvPStageTF>();
    pvp.RequestMatchTopRanking();
    EXPECT_EQ(m_server.LastBody(), R"({"tier":0})") << "before any rank is known";

    // These must stand before the reply, since its popups are attempted while it is handled.
    const ExpectedErrors offer("ShopBannerPopup"), settlement("PVPCalculateRewardPopup"); // this client has no views
    m_server.Deliver("NonSyncPVPEnterLobby", R"({"nsMyRankInfo": {"tier": 3}, "pvpWeeklyReward": {},
        "popup": [{"gID": 9, "ctype": 2}, {"gID": 4, "ctype": 1}, {"gID": 5, "ctype": 1}],
        "nsMatchList": {"nsTargetDetail": {"userNo": 999, "medals": [{"exp": 8}]}}, "nonSyncPVPRewardCount": 5,
        "nonSyncPVPRewardList": [{"rewardCount": 10}, {"rewardCount": 3}, {"rewardCount": 5}]})");
    const PVPWinRewardsContainer& steps = pvp.asyncWinRewards();
    // The reward counts 10, 3, 5 are put in order as 3, 5, 10. With a count of 5 two steps are
    // reached, index 0 gives 3, and index 3 is past the end and gives -1.
    EXPECT_EQ(std::tuple(pvp.myTier(), steps.CurrentStep(), steps.GetWinStepByIndex(0), steps.GetWinStepByIndex(3)),
              std::tuple(3, 2, 3, -1));
    // The lobby's opponent doesn't keep the exp of 8 that was sent, whereas the refreshed one
    // below does.
    EXPECT_EQ(pvp.asyncTargetDetail()->medals[0]->exp, -1);
    EXPECT_EQ(Each(Holder<ShopTF>().popupGoods(), &ShopPopupInfo::gID), (Numbers{5, 4, 9}));
    EXPECT_FALSE(Holder<ShopTF>().openPopupInfo || pvp.storeWeeklyReward) << "both have been shown";

    m_server.Deliver("NonSyncPVPRefreshMatchList",
                     R"({"nsMatchList": {"nsTargetDetail": {"userNo": 1000, "medals": [{"exp": 8}]}}})");
    EXPECT_EQ(pvp.asyncTargetDetail()->medals[0]->exp, 8);
    // A reply without a match list clears the opponent instead of keeping the old one.
    m_server.Deliver("NonSyncPVPRefreshMatchList");
    EXPECT_FALSE(pvp.asyncTargetDetail());
}

TEST_F(Pvp, TheLobbysPopupsDontComeInAnotherScene) {
    Holder<PvPStageTF>().RequestMatchEnterAsyncLobby();
    CurrentScene::End();
    m_server.Reply(R"({"pvpWeeklyReward": {}})");
    // The reward stays stored, as it wasn't shown.
    EXPECT_TRUE(Holder<PvPStageTF>().storeWeeklyReward);
}

TEST_F(Pvp, EndingTheWaitCostsTenCrystalsForEachHourBegun) {
    PvPStageTF& pvp = Holder<PvPStageTF>();
    // A begun hour counts in full and the least is one: 3600 seconds cost 10, 3601 cost 20, and
    // 10801, three hours and a second, cost 40. A time already past still costs 10.
    for (const auto& [seconds, price] : {std::pair{-5, 10}, {3600, 10}, {3601, 20}, {10801, 40}}) {
        m_server.Deliver("SyncPVPFinish", R"({"nextSyncPVPRewardTime": )" + std::to_string(Now + seconds) + "}");
        EXPECT_EQ(pvp.syncRewards().Price(10, 3600), price);
        pvp.RequestMatchRewardReset();
    }
    // The fourth reset, at 40, is refused before anything is sent.
    EXPECT_EQ(m_server.Commands(), Commands(3, "SyncPVPRewardReset"));
    EXPECT_EQ(Decline(), "SHOP_BUY_LACK_TITLE/SHOP_BUY_LACK_4");
}

} // namespace
} // namespace game
