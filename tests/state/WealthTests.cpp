/*
 * Checks what the player's wealth, timed effects and scores become when server replies arrive.
 * Most tests deliver JSON under a command's name and then read the holder that took it up, or the
 * message the player was shown. The expected values build on what the fixture starts with: 1000
 * gold, and 35 cash of which 5 is paid.
 */
#include "battle/abilities/QZAbility.h"
#include "records/items/PeriodSkillData.h"
#include "state/Holder.h"
#include "state/leaderboard/LeaderBoardTF.h"
#include "state/wealth/PeriodAccountEffectTF.h"
#include "state/wealth/WealthTF.h"
#include "tests/state/HoldersFixture.h"

namespace game {
namespace {

using Wealth = HoldersFixture;

TEST_F(Wealth, AReplyChangesWhatItNamesAndARefusalNothing) {
    WealthTF& wealth = Holder<WealthTF>();
    m_server.Deliver("SellItem", R"({"fsPnt": 3, "eInfo": {"energy": 1200, "energyMaxCount": 12}})");
    // With err set, the gold and fsPnt of the same reply aren't taken over, so 1000 and 3 remain.
    m_server.Deliver("BuyGoods", R"({"err": 1, "desc": "E0000002", "gold": 0, "fsPnt": 0})");
    EXPECT_EQ(std::tuple(wealth.gold(), wealth.friendshipPoint(), wealth.energyMax(), wealth.prevEnergyMax()),
              std::tuple(1000, 3, 12, 10));
    EXPECT_EQ(wealth.GetWealthText(WealthType::Gold, false), "1,000");
    EXPECT_EQ(wealth.GetWealthText(WealthType::Energy, false), "999+");
    EXPECT_EQ(wealth.GetWealthText(WealthType::CashPay, false), "5");
    EXPECT_EQ(wealth.GetWealthText(WealthType::CashPay, true), "35");

    // 100 and 9223372036854775757 add up to 50 more than INT64_MAX, so the total has to stop at
    // the limit instead of overflowing.
    m_server.Deliver("StartStage", R"({"cInfo": {"cash": 100, "cashPay": 9223372036854775757}})");
    EXPECT_EQ(wealth.totalCash(), INT64_MAX);
}

/// What the player gets isn't lost when something else in the reply can't be read.
TEST_F(Wealth, WhatIsOnlyShownCostsNoReward) {
    // Each part holds a value its reader can't take, such as 3000000000, which is more than an
    // int32 holds, and stands before the gold in the reply.
    const std::pair<const char*, const char*> parts[] = {
        {"GetQuestReward", R"("stats": [3000000000])"},
        {"BuyGoods", R"("unreadMailCount": "many")"},
        {"BuyGoods", R"("events": 5)"},
        {"FinishStage", R"("systemFriend": 5)"},
        {"StartStage", R"("friendCallUp": 5)"},
        {"NonSyncPVPEnterLobby", R"("popup": 5)"},
    };
    // Gold grows by one with each reply, so a reply that was dropped can't pass with the value of
    // the one before.
    std::int64_t gold = Holder<WealthTF>().gold();
    for (const auto& [command, part] : parts) {
        m_server.Deliver(command, "{" + std::string(part) + R"(, "gold": )" + std::to_string(++gold) + "}");
        EXPECT_EQ(Holder<WealthTF>().gold(), gold) << part;
    }
}

TEST_F(Wealth, EnergyComesBackAStepEveryFiveMinutes) {
    // chargeTime is when the next step is due, and steps are 300 seconds apart. Due 610 seconds
    // ago means three steps, at -610, -310 and -10, so 4 becomes 7 and the next is due at Now +
    // 290. At 6010 seconds the energy stops at the maximum of 10; 12 is above the maximum and is
    // left alone; a time of 0 starts nothing; INT64_MIN would overflow a plain subtraction from
    // now.
    const struct {
        std::int64_t energy, chargeTime, energyAfter, chargeTimeAfter;
    } cases[] = {
        {4, Now + 100, 4, Now + 100},   {4, Now - 10, 5, Now + 290},   {4, Now - 610, 7, Now + 290},
        {4, Now - 6010, 10, Now + 290}, {12, Now - 10, 12, Now + 290}, {4, 0, 4, 0},
        {4, INT64_MIN, 10, Now + 292},
    };
    for (const auto& each : cases) {
        // Puts the clock back after the previous case's Pass(), since the expected times are
        // counted from Now.
        SetClock(Now);
        m_server.Deliver("SellItem", R"({"eInfo": {"energyMaxCount": 10, "energy": )" + std::to_string(each.energy) +
                                         R"(, "energyChargeTime": )" + std::to_string(each.chargeTime) + "}}");
        Pass(1.1);
        EXPECT_EQ(std::tuple(Holder<WealthTF>().energy(), Holder<WealthTF>().energyChargeTime()),
                  std::tuple(each.energyAfter, each.chargeTimeAfter));
    }
}

TEST_F(Wealth, ALackAndAFullPurseAreTold) {
    EXPECT_TRUE(WealthTF::CheckWealthToUse(WealthType::Cash, 35, true));
    EXPECT_FALSE(WealthTF::IsPossibleToUseCashPay(6));
    // Refused even for an amount of 0, and silently, as the last argument is false.
    EXPECT_FALSE(WealthTF::CheckWealthToUse(WealthType::SeasonPassPoint, 0, false));
    EXPECT_EQ(Answer(), "-");

    EXPECT_FALSE(WealthTF::CheckWealthToUse(WealthType::CashPay, 36, true));
    EXPECT_EQ(Decline(), "SHOP_BUY_LACK_TITLE/SHOP_BUY_LACK_4");

    const auto refuse = [this](const std::string& code) {
        m_server.Deliver("StartStage", R"({"err": 1, "desc": ")" + code + "\"}");
    };
    for (const auto& [code, message] :
         {std::pair("E0040002", "SHOP_BUY_LACK_4"), std::pair("E0040006", "SHOP_BUY_LACK_2"),
          std::pair("E0040007", "SHOP_BUY_LACK_6"), std::pair("E0040008", "SHOP_BUY_LACK_7"),
          std::pair("E0040014", "SHOP_BUY_LACK_5")}) {
        refuse(code);
        EXPECT_EQ(Decline(), std::string("SHOP_BUY_LACK_TITLE/") + message) << code;
    }
    for (const auto& [code, message] : {std::pair("E0040016", "BUY_POP_TITLE/SHOP_BUY_FAIL_2"),
                                        std::pair("E0040017", "BUY_POP_TITLE/SHOP_BUY_FAIL_3")}) {
        refuse(code);
        EXPECT_EQ(Answer(), message);
    }
}

TEST_F(Wealth, EffectsHoldInTheirStagesUntilTheyEnd) {
    using enum TableEnum::StageType;
    PeriodAccountEffectTF& effects = Holder<PeriodAccountEffectTF>();
    m_server.Deliver("AbilityActivateByItem", R"({"userPeriodSkillList": [
        {"id": 1, "stageType": 997, "expireTime": 1700006401}, {"id": 555, "stageType": 999, "expireTime": 1700009999},
        {"id": 11, "stageType": 3, "expireTime": 1700006400}, {"id": 12, "stageType": 3, "expireTime": 1700009999},
        {"id": 9021, "expireTime": 1}]})");
    // A reply without the list leaves the effects as they are; it takes the empty list further
    // down to clear them.
    m_server.Deliver("AbilityActivateByItem");
    // Effects 11 and 12 differ only in their end, and the earlier one is already over. Effect 1
    // belongs to other stages and shows up in the Wanted check below, as ability 9001.
    EXPECT_EQ(Each(effects.GetValidSkillInfoList(AsyncPvp), &PeriodSkillInfo::id), (Numbers{555, 12}));
    EXPECT_EQ(Each(effects.GenerateAccountAbility(Wanted), &QZAbility::skillAbilityID), Numbers{9001});
    EXPECT_EQ(effects.GetCountByAsyncStreakBonus(), 1);
    EXPECT_TRUE(effects.IsNotDuplicateTermService(TableEnum::AbilityID::GOODS_BUFF_CRYSTAL));
    EXPECT_FALSE(effects.IsNotDuplicateTermService(TableEnum::AbilityID::STAGE_BUFF_ATTACK_UP));

    m_server.Deliver("AbilityActivateByItem", R"({"userPeriodSkillList": []})");
    EXPECT_TRUE(effects.listSkill().empty());
}

TEST_F(Wealth, AnEffectIsShownAsAnItem) {
    const auto rewardOf = [](std::int32_t id) {
        return BaseItemData::GetRewardData(TableEnum::ItemType::Shop_Ability, id, 1);
    };
    const auto effect = std::dynamic_pointer_cast<PeriodSkillData>(rewardOf(1));
    ASSERT_TRUE(BaseItemData::Has(effect));
    // The item's id is that of the ability, 9001, not the effect's id 1 that was asked for.
    EXPECT_EQ(std::tuple(effect->ItemID(), effect->abilityDesc()), std::tuple(9001, "EFFECT_ATTACK_DESC"));
    EXPECT_FALSE(rewardOf(555)->HasItem());
}

TEST_F(Wealth, ShorterStatisticsKeepTheOtherScores) {
    m_server.Deliver("FriendLobbyLikeIt", R"({"stats": [5, 0, 7, 1]})");
    m_server.Deliver("FriendLobbyLikeIt", R"({"stats": [6]})");
    EXPECT_EQ(Holder<LeaderBoardTF>().scoreList(), (std::vector{6, 0, 7, 1}));
}

} // namespace
} // namespace game
