/*
 * Covers the log manager's own rules rather than the logs of single commands: how values are
 * written, which logs follow others, and what is remembered between calls. Tests call the manager
 * directly or deliver a reply, then read the queue with ExpectLogs. Some close and restart the
 * manager, either to make it read a new table or to show that what it remembers is stored outside
 * it.
 */
#include "core/prefs/UserPlayerPrefs.h"
#include "core/text/Hashing.h"
#include "engine/platform/Settings.h"
#include "records/server/InventoryRecords.h"
#include "sdk/core/Session.h"
#include "sdk/desktop/Accounts.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "state/wealth/WealthTF.h"
#include "tests/ExpectedErrors.h"
#include "tests/logs/LogsFixture.h"

namespace game {
namespace {

using GameLogManager = LogsFixture;
using PatchState = ZTLogManager::PatchState;

TEST(ZTLogBuilder, KeepsTheFirstPlaceOfAKeyAndTwoKindsOfValue) {
    ZTLogBuilder log;
    // A keeps its first place but takes the later value "x". An int stays a bare number, a 64-bit
    // one becomes text, 2.1 is rounded up to 3 and true becomes "Y".
    log.AddToMap("A", 1).AddToMap("B", std::int64_t{-5000}).AddToMap("C", 2.1f).AddToMap("D", true).AddToMap("A", "x");
    // An empty list adds no key, so the count stays at 4.
    log.AddDataArray("E", std::vector<std::int32_t>());
    EXPECT_EQ(log.ToString(), R"((Count=4) {"A":"x","B":"-5000","C":3,"D":"Y"})");
}

TEST_F(GameLogManager, EquipmentThatIsGainedOrUsedHasALogOfItsOwn) {
    // With grade 1 and encLv 3 the two can be told apart: the main log gives 3 as GetEquip_Grade,
    // and the 500/3 log gives 1.
    const auto gained = std::make_shared<ItemInfo>(ItemInfo{.isn = 21, .itemID = 20012, .grade = 1, .encLv = 3});
    const auto berries = std::make_shared<ItemInfo>(ItemInfo{.isn = 22, .itemID = 30001, .qty = 3});
    m_logs.SendGameLog(9, 9, "", ZTLogBuilder().AddUseEquip(unique::id::Create(11)).AddGetEquip(gained));
    // Item 99 isn't held, so its ID is 0, and berries aren't equipment. Neither brings a 500/3.
    m_logs.SendGameLog(9, 9, "", ZTLogBuilder().AddUseEquip(unique::id::Create(99)).AddGetEquip(berries));
    ExpectLogs(R"(9/9 UseEquip_ID:20013 UseEquip_Grade:2 UseEquip_Unique:'11' GetEquip_ID:20012 GetEquip_Grade:3
            GetEquip_Unique:'21'
        | 500/3 GetUseType:2 Equip_ID:20013 Equip_Grade:2 Equip_Unique:'11'
        | 500/3 GetUseType:1 Equip_ID:20012 Equip_Grade:1 Equip_Unique:'21'
        | 9/9 UseEquip_ID:0 -GetEquip_ID)");
}

TEST_F(GameLogManager, CountsPatchedFilesForEachVersion) {
    // The saved version differs from the running 1.0.0, so the saved count of 40 must not carry
    // over and counting starts at 0.
    engine::Settings::SetText(ZTLogManager::SavedAppVersionKey, "0.9");
    engine::Settings::SetInt(ZTLogManager::SavedPatchCountKey, 40);
    m_logs.FailedPatch("a");
    m_logs.PatchStart(PatchState::Background_Bundle_Download);
    m_logs.PatchContinue(PatchState::Background_Bundle_Download, "a");
    ExpectLogs(R"(1/13 -Level AppVersion:'1.0.0' LastAppVersion:'0.9' PatchCount:0 FileName:'a'
        | 1/6 PatchCount:0 PatchType:3 LastAppVersion:'0.9' | 1/7 PatchCount:1 FileName:'a')");
    // Time before the start isn't part of PatchTime. The 2.7 seconds after it are cut to 2.
    Pass(5.0);
    m_logs.PatchStart(PatchState::Essential_Bundle_Download_And_Decompres);
    Pass(2.7);
    m_logs.PatchEnd(PatchState::Essential_Bundle_Download_And_Decompres);
    ExpectLogs("1/6 PatchCount:1 LastAppVersion:'1.0.0' | 1/900 FunnelType:2 -ChannelType | 1/8 PatchTime:2 | 1/900 "
               "FunnelType:3");
}

TEST_F(GameLogManager, WithoutTheSdkSendsNothingButMovesOnAllTheSame) {
    // Turned off after the manager has started, so the switch has to be obeyed at the time of
    // sending.
    UseSdk(false);
    m_logs.AppOpen();
    m_logs.ShopFirstOpen();
    m_logs.PatchContinue(PatchState::Background_Bundle_Download, "a");
    Deliver("GetQuestReward", "{'quest': {}, 'qID': [1503], 'gold': 3000}");
    EXPECT_EQ(engine::Settings::GetInt(ZTLogManager::SavedPatchCountKey), 1);
    EXPECT_EQ(Holder<QuestTF>().LastMainQuestID(), 1503);

    UseSdk(true);
    // Even after a restart both first openings count as done, although they were never sent.
    m_logs.Finalization();
    m_logs.Initialization();
    m_logs.AppOpen();
    m_logs.ShopFirstOpen();
    ExpectLogs("");
    // The shop's first opening is remembered for each player, so another one gets the log and its
    // funnel step.
    UserPlayerPrefs::Load("another");
    m_logs.ShopFirstOpen();
    ExpectLogs("2/101 | 1/900");
}

TEST_F(GameLogManager, TheFunnelTakesTheFirstRowThatFitsAndNeverItsOwnLog) {
    // Rows 8 and 7 have the same condition, so the upper one must win. Row 6 waits for 1/900, the
    // funnel's own log, and would set itself off again if it were allowed to match.
    m_folder.Write("tables/Table/FunnelLog.csv", "Key,logID,logDetailID,logKey,logValue\nint,int,int,Enum_LogKey,int\n"
                                                 "9,3,1,4,1001\n8,3,1,3,5\n7,3,1,3,5\n6,1,900,1,0\n");
    m_logs.Finalization();
    engine::Resources::SetFolders({m_folder.Path() + "/tables", "sample/content/Resources"});
    m_logs.Initialization();
    // A 64-bit value is written as text and doesn't fit the row's 1001. The same number as an int
    // does, and gives FunnelType 9.
    m_logs.SendGameLog(3, 1, "", ZTLogBuilder().AddToMap("Stage", std::int64_t{1001}));
    m_logs.SendGameLog(3, 1, "", ZTLogBuilder().AddToMap("Stage", 1001));
    m_logs.SendGameLog(3, 1, "", ZTLogBuilder().AddToMap("QuestID", 5));
    ExpectLogs("3/1 | 3/1 | 1/900 FunnelType:9 | 3/1 | 1/900 FunnelType:8");
}

TEST_F(GameLogManager, TheChannelsAreReadAnewOnlyWhenOneChanges) {
    ZanthorS::Session::CreateSession();
    Desktop::Accounts::Connect(12);
    Desktop::Accounts::Connect(5);
    // Two accounts are connected, but the log still says '0' until ChannelConnect reads them.
    // After the disconnect the old '2,6' stays in the same way until ChannelDisconnect.
    m_logs.SendInvitation();
    m_logs.ChannelConnect();
    Desktop::Accounts::Disconnect(12);
    m_logs.SendInvitation();
    m_logs.ChannelDisconnect();
    ExpectLogs("9/6 ChannelType:'0' | 1/9 ChannelType:'2,6' | 9/6 ChannelType:'2,6' | 1/10 ChannelType:'2'");
}

TEST_F(GameLogManager, WhoJoinsIsKnownByAHashAndNothingOfTheSession) {
    ZanthorS::Session::CreateSession();
    Deliver("PreLogin", "{'userNo': 12, 'isNew': 1, 'sessID': 'hidden-session', 'clientID': 'hidden-client'}");
    EXPECT_EQ(Desktop::GameLogs().at(0).pcSeq, "12");
    EXPECT_EQ(Desktop::GameLogs().at(0).data->find("hidden"), std::string::npos);
    // Without a connected channel, the hash is made from the user number.
    ExpectLogs("1/1 Hashed_ChannelUserId:'" + SundriesFunc::MD5Hash("12") + "' | 1/900");

    Desktop::Accounts::Connect(5);
    Deliver("PreLogin", "{'userNo': 13, 'isNew': 1}");
    // Without isNew nobody has joined, so of these two replies the first alone is logged, now with
    // a hash of the channel's id.
    Deliver("PreLogin", "{'userNo': 13}");
    ExpectLogs("1/1 Hashed_ChannelUserId:'" + SundriesFunc::MD5Hash(*Desktop::Accounts::ConnectedChannelId(5)) +
               "' | 1/900");
}

TEST_F(GameLogManager, ALogThatCantBeBuiltIsLeftOutAndTheCallerGoesOn) {
    // Log 1/3 tells of the player's wealth and can't be built without this holder. The 1/2 from
    // the same call must still be sent.
    TFMng::Instance().RemoveTF<WealthTF>();
    {
        // Kept in a block of its own so that the error is expected from this call and not from
        // those below.
        const ExpectedErrors expected("the game log 1/3");
        m_logs.RefreshLogin();
    }
    ExpectLogs("1/2");
    TFMng::Instance().Finalization();
    TimeManager::Instance()->SetServerNow(TimeManager::Instance()->nextMidnight() + 1); // no player, no new day
    m_logs.ChannelConnect();
    // With all holders gone the common keys are still written, each as 0.
    ExpectLogs("1/9 UserType:0 Level:0 TopClear:0 TopQuest:0 FQ7:0");
}

} // namespace
} // namespace game
