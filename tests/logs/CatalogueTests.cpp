/*
 * Server replies are played to the game, and the game logs that come out are compared with a
 * written list. Most tests hand a table of cases to Check, which runs each one on a freshly
 * logged-in account. Tests that need more than the login gives, such as a deck, a friend, a stage
 * or mails, put it into the holders before the delivery. Many logged amounts are differences
 * between the account that LogIn sets up and the totals in the reply, so changing a number in that
 * login changes what is expected here.
 */
#include "battle/flow/BattleRuleTF.h"
#include "state/Holder.h"
#include "state/LobbyTF.h"
#include "state/mail/PostTF.h"
#include "state/stages/StageTF.h"
#include "tests/ExpectedErrors.h"
#include "tests/logs/LogsFixture.h"

namespace game {
namespace {

// Check relies on the login already made by the fixture's constructor: its first case starts from
// that account, and later cases start from the login that closes the case before.
class Catalogue : public LogsFixture {
protected:
    struct Case {
        const char* command;
        // The inside of a JSON object without its braces, because Check puts it into two objects:
        // one with an error in front and one without.
        const char* reply;
        // In the notation of ExpectLogs. An empty text is a check too: the accepted reply must
        // then produce no log at all.
        const char* logs;
    };

    /// Each on the account as it began. A refusal of the same reply is logged by nothing.
    void Check(std::initializer_list<Case> cases) {
        for (const Case& each : cases) {
            // Names the command and reply in a failure, since all cases fail at the same lines of
            // this loop.
            SCOPED_TRACE(std::string(each.command) + " " + each.reply);
            // The refusal carries the full reply, with its new totals and items, so a log built
            // before the error is looked at would show up here.
            Deliver(each.command, std::string("{'err': 1, 'desc': 'E1234567', ") + each.reply + "}");
            ExpectLogs("");
            // Starts afresh, so nothing the refused reply may have left behind can alter the
            // differences measured next.
            LogIn();
            Deliver(each.command, std::string("{") + each.reply + "}");
            ExpectLogs(each.logs);
            // Also serves the code after Check: a test may go on from the starting account with no
            // logs waiting.
            LogIn();
        }
    }
};

TEST_F(Catalogue, TheLoginTellsWhatThePlayerHasAfterIt) {
    // LogIn has already taken these logs out of the queue, so they are put back for ExpectLogs to
    // read.
    Desktop::GameLogs() = m_loginLogs;
    EXPECT_EQ(m_loginLogs.at(0).pcSeq, "7");
    // Several values are worked out from the login. The two stacks of 30001, with 10 and 2, are
    // added up to '30001-12'. ArrBuff leaves out skill 3, whose expireTime of 5 is long past.
    // TopMedal is 1003 with rank 3 at level 1, ahead of 1001 with rank 2 at level 3.
    ExpectLogs(R"(1/3 ChannelType:'0' UserType:2 Level:3 TopClear:1010101 TopQuest:1502 FQ7:2 MyCoin:'1000' MyCash:'30'
        MyCashPay:'5' MySocialPoint:'40' MyPVPCoin:'50' MyEnergy:'10' MyPVPEnergy:'5' TopMedal_ID:1003 TopMedal_Level:1
        TopMedal_Grade:3 MyLike:'0' ArrBuff:'1,2' ArrMyItem_CharExp:'30001-12' ArrMyItem_CharRankup:'' SeasonNo:1
        SeasonPremiumYN:'N' SeasonRank:1 MySeasonPoint:'20' MyLuckyPoint:'60')");
}

TEST_F(Catalogue, TheProfileAndTheLobby) {
    // ChangeUserCharacter changes two parts, 71011 to 71012 and 75011 to 75012, and gets a 1/101
    // for each, both with the whole price of 1000 - 900 = 100. In the first CustomUserLobby the
    // floor alone is logged, going from 90201 to 90202, while a part with nothing before it has an
    // empty BeforeLobbyPartsID. The new nick costs both kinds of cash, 30 - 0 and 5 - 3, so two
    // 500/1 logs follow, one for each kind.
    Check({
        {"ChangeUserCharacter", "'characterInfo': '1.71012.72011.73011.74011.75012.0', 'gold': 900",
         R"(1/101 CharacterPartsType:1 BeforeCharacterPartsID:71011 AfterCharacterPartsID:71012 UseCash:'0' UseCoin:'100'
            | 500/1 | 1/101 CharacterPartsType:5 MyCoin:'900' UseCoin:'100' | 500/1)"},
        {"UnlockUserCharParts", "'item': {'isn': 20, 'itemID': 73011, 'qty': 1}, 'fsPnt': 15",
         "1/102 CharParts_ID:73011 BeforeCharParts_ID:73011 UseSocialPoint:'25' | 500/1 GoodsMaterialId:7"},
        {"UnlockUserCharParts", "'item': {'isn': 20, 'itemID': 78011, 'qty': 1}", ""},
        {"CustomUserLobby", R"('lobbyData': '{\'Wall\': 90102, \'floor\': 90202, \'bed\': 90501, \'TIER\': 90102}')",
         "1/200 LobbyPartsType:2 AfterLobbyPartsID:90202 BeforeLobbyPartsID:90201 MyPVPCoin:'50' UsePVPCoin:'0'"},
        {"CustomUserLobby", R"('lobbyData': '{\'desk\': 90102}')", "1/200 BeforeLobbyPartsID:''"},
        {"CustomUserLobby", R"('lobbyData': '{\'wall\': 90101, \'tier\': 3}')", "1/200 -LobbyPartsType"},
        {"UnlockUserLobbyPart", R"('item': {'isn': 20, 'itemID': 90102, 'qty': 1}, 'lobbyData': '{\'wall\': 90102}')",
         "1/201 LobbyParts_ID:90102 BeforeLobbyParts_ID:90101"},
        {"ChangeUserNick", "'newNick': 'Qm8=', 'cInfo': {'cash': 0, 'cashPay': 3}",
         R"(1/300 BeforeNick:'Ash' AfterNick:'Bo' UseCash:'30' UseCashPay:'2' | 500/1 GetUseType:2 GoodsMaterialId:3
            LogId:1 LogDetailId:300 DetailType:0 Count:'30' ResultCount:'0' | 500/1 GoodsMaterialId:4 Count:'2')"},
        {"ChangeUserFrame", "'frameID': 110002", "1/400 BeforeUserFrame_ID:110001 MyUserFrame_ID:110002"},
        {"UnlockUserFrameParts", "'item': {'isn': 20, 'itemID': 110001, 'qty': 1}", "1/401 UserFrame_ID:110001"},
        {"ChangeUserIntroMessage", "'newIntroMessage': 'SGk='", "1/500 BeforeIntroMessage:'' AfterIntroMessage:'Hi'"},
    });
    // Medal 2 stands in the third slot of the login's deck. Put into the lobby deck with index 1,
    // it must come out as Medal_2 and not as Medal_3.
    Holder<LobbyTF>().SetDeck(1, unique::id::Create(2));
    // The reply is empty, so the medals in the log have to come from the LobbyTF that was set just
    // before.
    Deliver("ChangeLobbyDeck", "{}");
    ExpectLogs("1/202 Medal_2_ID:1003 Medal_2_Unique:'2' -Medal_3_ID");
}

// A purchase, then items used, sold, enchanted and equipped. The reply gives new totals, and the
// log has to tell what was gained or used by comparing them with what the player held.
TEST_F(Catalogue, TheShopAndItems) {
    // In BuyGoods, gold goes from 1000 to 1500, so GetCoin is 500, and stack 13 goes from 10 to 7,
    // so 3 are used. Medal 1 and item 12 were owned already and are not gains. Skill 2 counts as
    // gained because its expireTime moved on, while skill 1 came back unchanged. RandomPickByItem
    // gives stack 14 no qty, which is taken as none left of 2. The qty in SellItem is what
    // remains: 10 - 4 = 6 sold, and the unknown 99 is passed over. EquipItem moves item 11 between
    // medals, hence 4/101 and then 4/102.
    Check({
        {"BuyGoods", R"('goodsId': 77, 'gold': 1500, 'cInfo': {'cash': 20, 'cashPay': 5},
            'medals': [{'medalNo': 1, 'fennikID': 1001, 'rank': 2, 'lv': 3}, {'medalNo': 5, 'fennikID': 1002, 'rank': 1, 'lv': 1}],
            'items': [{'isn': 13, 'itemID': 30001, 'qty': 7}, {'isn': 21, 'itemID': 30002, 'qty': 5},
                      {'isn': 22, 'itemID': 20012, 'grade': 2}, {'isn': 12, 'itemID': 20011}],
            'userPeriodSkillList': [{'id': 1, 'expireTime': 1800000000}, {'id': 2, 'expireTime': 1900000000}],
            'eventSt': [{'eNo': 1, 'exVal': '[{\'gID\': 77}]'}])",
         R"(2/3 ItemId:77 GachaTenYN:'N' MyEnergy:'10' GetEnergy:'0' MyCoin:'1500' UseCoin:'0' GetCoin:'500' MyCash:'20'
            UseCash:'10' GetCash:'0' MySocialPoint:'40' UseSocialPoint:'0' ArrGetMedal:'1002-1-1-5'
            ArrGetEquip:'20012-0-22' ArrGetConsume:'30002-5-21' ArrUseConsume:'30001-3-13' ArrGetBuff:'2' EventFirstBuy:1
            | 500/1 GetUseType:1 GoodsMaterialId:1 LogId:2 LogDetailId:3 DetailType:77 Count:'500' ResultCount:'1500'
            | 500/1 GetUseType:2 GoodsMaterialId:3
            | 500/2 GetUseType:1 Medal_ID:1002 Medal_Level:1 Medal_Grade:1 Medal_Unique:'5' LogId:2 DetailType:77
            | 500/3 Equip_ID:20012 Equip_Grade:2 Equip_Unique:'22'
            | 500/4 GetUseType:1 Consume_ID:30002 Consume_Count:5 Consume_Unique:'21' Consume_RemainCount:5 LogId:2
            | 500/4 GetUseType:2 Consume_Count:3 Consume_RemainCount:7)"},
        {"ChargeEnergyByItem", "'eInfo': {'energy': 25, 'energyMaxCount': 10}",
         "2/4 GetEnergy:'15' MaxEnergy:'10' | 500/1"},
        {"ChargeEnergyByItem", "'eInfo': {'energy': 10, 'energyMaxCount': 10}", ""},
        {"RandomPickByItem", "'items': [{'isn': 14, 'itemID': 30001}]", "2/5 ArrUseConsume:'30001-2-14' | 500/4"},
        {"ChoiceItem", "'items': [{'isn': 22, 'itemID': 20012}]", "2/6 ArrGetEquip:'20012-0-22' | 500/3"},
        {"ExpandInventory", "'invenType': 2, 'maxMedalCnt': 50, 'maxInvenCnt': 80",
         "4/1 InvenType:2 BeforeSlotNum:20 AfterSlotNum:80"},
        {"ExpandInventory", "'invenType': 1, 'maxMedalCnt': 50, 'maxInvenCnt': 80",
         "4/1 BeforeSlotNum:9 AfterSlotNum:50"},
        {"SellItem", "'gold': 1040, 'sellItems': [{'isn': 12}, {'isn': 13, 'qty': 4}, {'isn': 99}]",
         "4/2 GetCoin:'40' ArrUseEquip:'20011-0-12' ArrUseConsume:'30001-6-13' | 500/1 | 500/3 | 500/4"},
        {"AbilityActivateByItem", "'item': {'isn': 14, 'itemID': 30001, 'qty': 1}, 'userPeriodSkillList': [{'id': 4}]",
         "4/3 ArrUseConsume:'30001-1-14' ArrGetBuff:'4' | 500/4"},
        {"ReviveAndHealByItem", "'resultHp': '1-80,2-60'",
         "4/4 Heal_Medal_ID:1003 Heal_Medal_HP:60 Heal_Medal_BeforeHP:100 ArrUseConsume:''"},
        {"ReviveAndHealByItem", "'resultHp': '9-80,2-60'", ""},
        {"EnchantItem",
         "'enchantSuccess': 1, 'item': {'isn': 11, 'itemID': 20013, 'encLv': 3, 'equipYN': 1}, 'delEquipItems': [12]",
         "4/100 EnchantResult:1 BeforeEquip_Grade:2 AfterEquip_Grade:3 ArrUseEquip:'20011-0-12' Medal_ID:1001 | 500/3"},
        {"EquipItem", R"('medal': {'medalNo': 2, 'fennikID': 1003, 'rank': 3, 'lv': 1, 'eSlot': 11},
            'medals': [{'medalNo': 1, 'fennikID': 1001, 'rank': 2, 'lv': 3}])",
         "4/101 Equip_ID:20013 Medal_ID:1003 BeforeEquip_ID:0 | 4/102 Equip_ID:20013 Medal_ID:1001 -BeforeEquip_ID"},
    });
}

// Medals in the lists are written as ID-level-rank-number: medal 1 is '1001-3-2-1', with level 3
// and rank 2.
TEST_F(Catalogue, Medals) {
    // Numbers the player doesn't hold are left out of lists, as 9 is in SellMedal, but the single
    // UseMedal_ID becomes 0. FusionFennik is told that 9 of stack 13 remain, so 1 of 10 was used,
    // and newYN adds the 11/3. ExpUpFennikByItem and FennikLevelup share log 5/4, yet the first
    // keeps MyCoin at 1000 although its reply says gold 1. Skill lists drop what isn't a skill
    // number: '100102.x.100123' is logged as '100102,100123', and the 0 in the login's skills
    // disappears likewise.
    Check({
        {"SellMedal", "'delMedals': [9, 1, 2], 'delEquipItems': [11], 'gold': 1200",
         "5/1 ArrUseMedal:'1001-3-2-1,1003-1-3-2' ArrUseEquip:'20013-2-11' GetCoin:'200' | 500/1 | 500/2 | 500/2 | "
         "500/3"},
        {"ExchangeWantedItem", "'medals': [{'medalNo': 5, 'fennikID': 1002, 'rank': 1, 'lv': 1}]",
         "5/2 ArrGetMedal:'1002-1-1-5' | 500/2"},
        {"FusionFennik",
         R"('medal': {'medalNo': 5, 'fennikID': 1002, 'rank': 1, 'lv': 1}, 'baseMedalNo': 2, 'materialType': 300,
            'materialNo': 13, 'materialRemainCnt': 9, 'reward': {'itemType': 600, 'itemID': 1002, 'newYN': 1})",
         R"(5/3 GetMedal_ID:1002 ArrUseMedal:'1003-1-3-2' ArrUseEquip:'' ArrUseConsume:'30001-1-13' | 500/2 GetUseType:1
            | 500/2 GetUseType:2 | 500/4 | 11/3 Medal_ID:1002)"},
        {"ExpUpFennikByItem", "'medal': {'medalNo': 2, 'fennikID': 1003, 'rank': 3, 'lv': 4}, 'gold': 1",
         "5/4 BeforeMedal_Level:1 AfterMedal_Level:4 ArrUseConsume:'' ArrUseMedal:'' MyCoin:'1000' UseCoin:'0'"},
        {"FennikLevelup",
         "'medal': {'medalNo': 1, 'fennikID': 1001, 'rank': 2, 'lv': 4}, 'delMedals': [2], 'gold': 990",
         "5/4 BeforeMedal_Level:3 ArrUseConsume:'' ArrUseMedal:'1003-1-3-2' UseCoin:'10' | 500/1 | 500/2"},
        {"RankUpFennik", "'medal': {'medalNo': 1, 'fennikID': 1001, 'rank': 3, 'lv': 1}",
         "5/5 BeforeMedal_Grade:2 AfterMedal_Grade:3"},
        {"SkillUpFennikByItem",
         "'medal': {'medalNo': 1, 'fennikID': 1001, 'rank': 2, 'lv': 3, 'skills': '100102.x.100123'}",
         "5/6 ArrBeforeSkillID:'100101,100123' ArrAfterSkillID:'100102,100123' UseMedal_Unique:'0'"},
        {"SkillUpFennik", "'medal': {'medalNo': 1, 'fennikID': 1001, 'rank': 2, 'lv': 3}, 'delMedal': 2",
         "5/6 -ArrAfterSkillID UseMedal_ID:1003 | 500/2"},
        {"SkillUpFennik", "'medal': {'medalNo': 1, 'fennikID': 1001, 'rank': 2, 'lv': 3}, 'delMedal': 9",
         "5/6 UseMedal_ID:0"},
        {"ChangeMedalName", "'medal': {'medalNo': 2, 'fennikID': 1003, 'rank': 3, 'lv': 1}", "5/7 Medal_Unique:'2'"},
    });
}

TEST_F(Catalogue, Rewards) {
    // Stands before Check so that it is alive during all the deliveries below.
    const ExpectedErrors withoutPopups("no view table knows");
    // CompleteQuest raises the level from 3 to 4, so a 1/4 follows the quest's own log, and both
    // count the energy as 22 - 10 = 12. Of the two quests in GetQuestReward, 1503 alone is logged.
    // AttendanceInfo logs event 2, whose rewardDate is the login's now of 1700006400, and not
    // event 1 with a rewardDate of 5. ExchangeSeasonPoint brings exchgPnt from 60 down to 10, so
    // 50 are used.
    Check({
        {"CompleteQuest",
         "'quest': {}, 'qID': [6502], 'lvInfo': {'level': 4, 'exp': 160}, 'eInfo': {'energy': 22, 'energyMaxCount': "
         "12}",
         R"(6/1 Level:4 QuestID:6502 BeforeLevel:3 GetExp:'60' MyExp:'160' GetEnergy:'12' Skip:'N' | 500/1
            | 1/4 Level:4 BeforeLevel:3 GetEnergy:'12' MaxEnergy:'12' | 500/1)"},
        // The medal is not the quest's first reward, and the items have gone to the mailbox.
        {"GetQuestReward", R"('quest': {}, 'qID': [1503, 4501], 'gold': 3000,
            'medals': [{'medalNo': 5, 'fennikID': 1009, 'rank': 1, 'lv': 1}], 'items': [{'isn': 20, 'itemID': 110001, 'qty': 1}],
            'rewards': [{'refNo': 1503, 'itemType': 400, 'itemID': 1}, {'refNo': 1503, 'itemType': 600, 'itemID': 1009, 'isn': 5},
                        {'refNo': 1503, 'itemType': 300, 'itemID': 30002, 'mailSend': true}])",
         R"(6/2 TopQuest:1503 QuestID:1503 QuestType:1 GetExp:0 MyExp:'100' MyCoin:'3000' GetCoin:'2000' GetPVPEnergy:'0'
            ArrGetMedal:'1009-1-1-5' ArrGetEquip:'' ArrGetConsume:'' | 500/1 | 500/2 | 1/401 UserFrame_ID:110001)"},
        {"AttendanceInfo",
         R"('displayAttendList': [{'attendanceId': 1, 'category': 1}, {'attendanceId': 2, 'category': 2}],
            'userAttendanceList': [{'attendanceId': 1, 'rewardDate': 5}, {'attendanceId': 2, 'attendCount': 6, 'rewardDate': 1700006400}])",
         "10/1 EventType:2 EventId:2 EventCount:6"},
        {"GetSeasonPassReward",
         "'grdKey': 102, 'ty': 2, 'pvpCoin': 80, 'spInfo': {'spNo': 1, 'buyYN': 1, 'lastGrd': 103}",
         "10/2 GetPVPCoin:'30' SeasonPremiumYN:'Y' SeasonRank:2 RewardSeasonRank:2 RewardPremiumYN:'Y' | 500/1 "
         "GoodsMaterialId:6"},
        {"ExchangeSeasonPoint", "'spInfo': {'spNo': 1, 'lastGrd': 101, 'exchgPnt': 10}",
         "10/3 MyLuckyPoint:'10' UseLuckyPoint:'50' | 500/1 GoodsMaterialId:9"},
        {"CompleteGeneralPage", "'pgID': 1, 'gold': 1100", "11/1 GeneralPageId:1 GetCoin:'100' | 500/1"},
        {"CompleteLegendPage", "'pgID': 2, 'medal': {'medalNo': 5, 'fennikID': 2002, 'rank': 5, 'lv': 1}",
         "11/2 LegendaryPageId:2 GetMedal_ID:2002 | 500/2"},
    });
}

TEST_F(Catalogue, EachMailTellsWhatItHeld) {
    // Mail 32 names its contents just by pack number 9, so the goods must be known before it is
    // opened. Item 401 in the pack points on to bonus 8, which is worth 10 + 2 = 12.
    Deliver(
        "GetGoodsList",
        R"({'shopVersion': '1', 'bonusList': [{'bonusID': 8, 'itemValue': 3, 'itemQty': 10, 'bonusValue': 3, 'bonusQty': 2}],
        'packItemList': [{'packID': 9, 'sort': 1, 'itemType': 401, 'itemValue': 8}, {'packID': 9, 'sort': 2, 'itemType': 600, 'itemValue': 1002},
            {'packID': 9, 'sort': 3, 'itemType': 600, 'itemValue': 1005}, {'packID': 9, 'sort': 4, 'itemType': 300, 'itemValue': 30001, 'itemQty': 4}]})");
    // The mails go straight into the holder's normal tab, because the reply to AcquireMailItem
    // lists mail numbers and not what the mails held.
    for (const PostInfo& mail :
         {PostInfo{.no = 31, .nm = {}, .msgText = {}, .mType = 1, .aType = 400, .aID = 1, .aQty = 70, .kt = Now + Day},
          PostInfo{.no = 32, .nm = {}, .msgText = {}, .mType = 2, .aType = 1000, .aID = 9, .aQty = 1, .kt = Now + Day}})
        Holder<PostTF>()
            .GetPostItemsByType(PostTF::PostTab::MAIL_TYPE_NORMAL)
            .push_back(std::make_shared<PostData>(mail));
    // One reply for both mails: its totals are the sum of the two, and its rewards carry refNo 32
    // for the pack alone.
    Deliver("AcquireMailItem", R"({'mailNos': [31, 32], 'gold': 1070, 'cInfo': {'cash': 42, 'cashPay': 5},
        'medals': [{'medalNo': 5, 'fennikID': 1002, 'rank': 1, 'lv': 1}, {'medalNo': 6, 'fennikID': 1005, 'rank': 1, 'lv': 1}],
        'items': [{'isn': 13, 'itemID': 30001, 'qty': 14}],
        'rewards': [{'refNo': 32, 'itemType': 600, 'itemID': 1002, 'isn': 5}, {'refNo': 32, 'itemType': 600, 'itemID': 1005, 'isn': 6},
                    {'refNo': 32, 'itemType': 300, 'itemID': 30001, 'isn': 13}]})");
    // The gains are split by mail. The 70 coins belong to mail 31 and the 12 cash, 30 to 42, to
    // the pack, while MyCash in the first log is already the final 42. Stack 13 goes from 10 to
    // 14, so the pack gave 4 and 14 remain.
    ExpectLogs(
        R"(8/1 Seq:0 MailType:1 ArrGetMedal:'' MyCoin:'1070' GetCoin:'70' MyCash:'42' GetCash:'0' | 500/1 DetailType:1
        | 8/1 Seq:1 ArrGetMedal:'1002-1-1-5,1005-1-1-6' ArrGetConsume:'30001-4-13' GetCoin:'0' GetCash:'12'
        | 500/1 DetailType:2 | 500/2 | 500/2 | 500/4 Consume_RemainCount:14)");
}

TEST_F(Catalogue, Friends) {
    // The friendship points go from 40 to 50, so 10 were gained, and each mail number '8:1' is
    // logged as '8-1'. AcceptFriend is also the reply to a refusal: with deny in place of
    // addFriend there is no log.
    Check({
        {"AcquireFriendshipPoint", "'fsPnt': 50, 'friendMailNos': ['8:1', '9:2']",
         "8/2 GetSocialPoint:'10' ArrFriendMailInfo:'8-1,9-2' | 500/1"},
        {"AcceptFriend", "'addFriend': {'userNo': 8}", "9/1 Buddy:'8'"},
        {"AcceptFriend", "'deny': 8", ""},
        {"DeleteFriend", "'deleteFriendNo': 8", "9/2 Buddy:'8'"},
        {"SendFriendshipPoint", "'sendList': [{'userNo': 8}, {'userNo': 9}]", "9/3 ArrBuddy:'8,9'"},
        {"FriendLobbyLikeIt", "'targetUserNo': 8", "9/4 Buddy:'8'"},
    });
}

TEST_F(Catalogue, AroundBattles) {
    Holder<StageTF>().SetStageID(1010101);
    // Set once for the whole table, so it has to outlast the logins inside Check: StartStage
    // expects Buddy '8' and BuddySlot 2 after one of them. The later NonSyncPVPStart must leave
    // both out.
    Holder<StageTF>().SetFriendInfo(8, 2);
    // The deck has medals in slots 1 and 3, so slot 2 is logged with zeros and an empty skill
    // list, whereas medal 1003, which has no skills, lacks that key altogether. ArrStageBuff
    // depends on the battle: skill 1 for the stage and skill 2 for NonSyncPVPStart. Costs are
    // differences again: energy 10 - 5 = 5, battery 5 - 4 = 1 and cash 30 - 25 = 5.
    Check({
        {"StartStage", "'stageID': 1010101, 'gameKey': 55, 'eInfo': {'energy': 5, 'energyMaxCount': 10}",
         R"(3/1 Medal_1_ID:1001 Medal_1_Level:3 Medal_1_Grade:2 Medal_1_Unique:'1' Medal_1_Equip_ID:20013 Medal_1_Equip_Grade:2
            Medal_1_ArrSkillID:'100101,100123' Medal_2_ID:0 Medal_2_Unique:0 Medal_2_ArrSkillID:'' Medal_3_ID:1003
            -Medal_3_ArrSkillID Medal_6_ID:0 GameMode:1 MultiPlay:'N' ArrStageBuff:'1' PlayKey:'55' Stage:1010101 OwnerUser:'0'
            PvpUser:'' Buddy:'8' BuddySlot:2 UseEnergy:'5' OverloadModeYN:'N' Medal_1_HP:100 Medal_2_HP:0
            | 500/1 | 1/900 FunnelType:10)"},
        {"StartStageForNewMedal", "'stageID': 1010102, 'gameKey': 56",
         "3/9 Stage:1010102 PlayKey:'56' RevisedLevel:0 Medal_1_ID:1001 Medal_2_ID:0 Medal_3_ID:1003 Medal_6_ID:0"},
        {"FinishStageForNewMedal", "'gameKey': 56, 'finishStage': 3", "3/10 PlayKey:'56' Medal_1_ID:1001 Result:'D'"},
        {"NonSyncPVPStart", "'stageID': 9010101, 'pbInfo': {'pvpBattery': 4, 'pvpMaxBattery': 5}",
         "3/1 GameMode:3 MultiPlay:'N' ArrStageBuff:'2' Buddy:'' BuddySlot:0 UsePVPEnergy:'1' | 500/1 "
         "GoodsMaterialId:5"},
        {"NonSyncPVPRefreshMatchList", "'gold': 900", "3/5 UseCoin:'100' | 500/1"},
        {"SyncPVPRewardReset", "'cInfo': {'cash': 25, 'cashPay': 5}", "3/7 UseCash:'5' | 500/1"},
        {"NonSyncPVPRewardReset", "'cInfo': {'cash': 25, 'cashPay': 5}", "3/8 UseCash:'5' | 500/1"},
    });
}

TEST_F(Catalogue, TheEndOfARideOnTheTrain) {
    // The finish is delivered without a battle having been played, and this covers the error that
    // results.
    const ExpectedErrors withoutActors("[Simulation] playerDeck");
    Holder<StageTF>().SetStageID(1010102);
    // The stage is set in both holders and matches the stageID in the reply's sInfo.
    Holder<BattleRuleTF>().stageListTableID = 1010102;
    // hpInfo names medal 2 with 35 and the unknown medal 9 with 0. Medal 1 isn't in it at all.
    Deliver("MurrowTrainFinish",
            R"({'finishStage': 0, 'gameKey': 55, 'sInfo': {'stageID': 1010102, 'clearCount': 1}, 'hpInfo': '2-35,9-0',
        'medals': [{'medalNo': 1, 'fennikID': 1001, 'rank': 2, 'lv': 3, 'exp': 12}, {'medalNo': 2, 'fennikID': 1003, 'rank': 3, 'lv': 2}],
        'openWantedStage': {'wantedID': 1}})");
    // Medal 1 keeps its full 100, and the 0 of medal 9 is not a death. Exp from 5 to 12 gives 7.
    // Only medal 2 has a new level, so there is a single 5/8, and being in slot 3 it is Medal_3
    // here. TopClear moves on from 1010101.
    ExpectLogs(
        R"(3/2 TopClear:1010102 Medal_2_Unique:0 Medal_3_Level:2 Medal_1_GetExp:7 Medal_2_GetExp:0 PlayKey:'55' -Medal_1_Down
        DeathCount:0 Result:'S' FirstClearYN:'Y' GetCoin:'0' ArrGetMedal:'' Medal_1_HP:100 Medal_3_HP:35
        | 5/8 TopClear:1010102 BeforeMedal_Level:1 AfterMedal_Level:2 | 3/4 CharId:2002 Grade:2)");
}

} // namespace
} // namespace game
