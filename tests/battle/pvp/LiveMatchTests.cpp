#include "battle/pvp/AsyncPvPTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "net/chat/ChatTF.h"
#include "net/packets/ChatPackets.h"
#include "screens/pvp/live/SyncPVPMatchingUI.h"
#include "state/Holder.h"
#include "state/pvp/PvPStageTF.h"
#include "tests/battle/pvp/LiveMatchFixture.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/notices/ToastManager.h"

namespace game {
namespace {

using engine::Vector3;

class LiveMatchTest : public LiveMatchFixture {
protected:
    /// The commands since the last call, once all that the client has queued has come.
    std::vector<ProtoBufPacket> Sent() {
        Session().SendPacket("ReqEnd", RecursiveRecv::No, {});
        std::vector<ProtoBufPacket> sent;
        for (; sent.empty() || sent.back().header.command != "ReqEnd"; std::this_thread::yield()) {
            SessionManager::Instance().Update();
            std::ranges::move(m_relay.TakeHeard(), std::back_inserter(sent));
        }
        sent.pop_back();
        return sent;
    }
    std::string SentCommands() {
        std::string commands;
        for (const ProtoBufPacket& packet : Sent())
            commands += packet.header.command + " ";
        return commands;
    }
    void BeginFight() {
        LoadMatch(m_relay.Port(), OwnTeam);
        Hear(ResAllLoadingComplete());
        Play("wait for AutoPlayHUD");
    }
    /// Waits for a box, and closes it without its button's action.
    std::string TakeBox() {
        WaitUntil([] { return static_cast<bool>(MessageBox::openedView()); });
        std::string message = MessageBox::openedView()->message();
        MessageBox::Clear();
        Pass(1.0);
        return message;
    }
    /// Waits for that box, and closes it.
    void ExpectLastBox(std::string_view message) {
        WaitUntil([=] {
            const engine::Ref<MessageBox> box = MessageBox::openedView();
            return box && box->message() == message;
        });
        MessageBox::openedView()->Close();
        Pass(1.0);
        EXPECT_FALSE(MessageBox::openedView()) << "behind " << message;
    }

    PlainRelay m_relay;
};

TEST_F(LiveMatchTest, AWaitingPlayerPingsEveryTenSecondsAndLeavesWhenTheWindowIsMinimised) {
    SeekMatch(m_relay.Port());
    EXPECT_EQ(SentCommands(), "ReqLogin ReqQuickMatch ");
    Steps(9 * 30);
    EXPECT_EQ(SentCommands(), "");
    Steps(2 * 30);
    EXPECT_EQ(SentCommands(), "ReqPing ");

    engine::Engine::SetFocus(false);
    EXPECT_EQ(Control().sessionState(), State::WaitMatching) << "another window is no reason to leave";
    engine::Engine::SetPaused(true);
    EXPECT_EQ(Control().sessionState(), State::None);
    EXPECT_FALSE(Session().IsConnected());
}

TEST_F(LiveMatchTest, ThePlayersMedalsAndDeckComeBackAfterAMatchWithOthersInTheirPlace) {
    const engine::Ref<QZMedal> own = QZMedal::Search({UserNo, 1});
    const DeckTF::Deck saved{{UserNo, 6}, {UserNo, 5}, {UserNo, 4}, {UserNo, 3}, {UserNo, 2}, {UserNo, 1}};
    Holder<DeckTF>().SetDeckInfo(DeckTF::GetSyncPVPDeckType(), saved, true);
    std::vector users{RoomUser(UserNo, 0), RoomUser(PeerNo, 1)};
    for (stRoomUserInfo& user : users) {
        user.medals[1].slot = 0;
        user.medals[3].slot = 7;
        user.medals[4].medalNo = 1;
    }
    SeekMatch(m_relay.Port());
    Rules().killedOpponents.Add(Capling);
    StartGame(users);
    StartGame(users);
    EXPECT_EQ(Rules().killedOpponents.Count(), 0) << "of the match before";

    for (const auto [team, userNo] : {std::pair(0, UserNo), std::pair(1, PeerNo)})
        for (std::int32_t slot = -1; slot <= BattleDeckTF::deckCount; ++slot) {
            const bool isFilled = slot == 0 || slot == 2 || slot == 5;
            EXPECT_EQ(Control().GetPlayerDeck(team, slot),
                      (isFilled ? unique::id{userNo, slot + 1} : unique::id::zero));
        }
    EXPECT_EQ(QZMedal::Search({UserNo, 1})->level(), 5);
    WaitUntil([] { return Control().sessionState() == State::WaitLoadingComplete; });
    EXPECT_EQ(UnitOf(1, 5)->uniqueID(), (unique::id{PeerNo, 6}));
    EXPECT_FALSE(BattleFrame::Instance()->isGameStarted());

    for (const std::int32_t slot : {0, 2, 5})
        engine::DestroyNow(&UnitOf(1, slot)->Owner());
    Run(Control().InitializePlayerDeckAsync());
    EXPECT_EQ(UnitOf(1, 5)->uniqueID(), (unique::id{PeerNo, 6})) << "made over several frames";

    Leave();
    EXPECT_EQ(QZMedal::Search({UserNo, 1}), own);
    EXPECT_FALSE(QZMedal::Search({PeerNo, 1}));
    EXPECT_EQ(Holder<DeckTF>().GetSyncPVPDeck(), saved);
    EXPECT_EQ(QZActor::localPlayerTeam, OwnTeam);
}

/// The holders go before the battle's scene does. The lobby's creatures would pass for the other team's.
TEST_F(LiveMatchTest, AResetOutOfAMatchGivesThePlayerTheOwnTeamBack) {
    LoadMatch(m_relay.Port(), OtherTeam);
    ASSERT_EQ(QZActor::localPlayerTeam, OtherTeam);
    UI::Manager::ResetAndShowFirstSplash();
    WaitUntil([] { return !BattleFrame::Instance(); });
    EXPECT_EQ(QZActor::localPlayerTeam, OwnTeam);
}

TEST_F(LiveMatchTest, ARoomThatCantBePlayedIsLeft) {
    constexpr std::int32_t UnheardOfStage = 9999999;
    const std::vector good{RoomUser(UserNo, 0), RoomUser(PeerNo, 1)};
    for (const auto& [users, stage] : {std::pair(std::vector{RoomUser(PeerNo, 0), RoomUser(9, 1)}, LiveStage),
                                       {std::vector{RoomUser(UserNo, 1), RoomUser(PeerNo, 1)}, LiveStage},
                                       {std::vector{RoomUser(UserNo, 0), RoomUser(UserNo, 1)}, LiveStage},
                                       {std::vector{RoomUser(UserNo, 0), RoomUser(PeerNo, 70000)}, LiveStage},
                                       {good, UnheardOfStage}}) {
        SeekMatch(m_relay.Port());
        StartGame(users, stage);
        EXPECT_EQ(Control().sessionState(), State::None);
        EXPECT_FALSE(UI::Manager::doSceneLoading());
        EXPECT_EQ(TakeBox(), "E19999");
    }
}

TEST_F(LiveMatchTest, AnInvitationLeadsOnlyToAHostThatTheServerOrTheBuildHasNamed) {
    const auto accept = [&](const std::string& host) {
        Hear(ChatResNotifyFriendlyMatch{
            .targetUserNo = PeerNo, .host = host, .port = m_relay.Port(), .nick = "", .avatarInfo = ""});
        EXPECT_EQ(Session().GetSessionState(), eSessionState::Closed) << "before the player has accepted";
        m_server.Deliver("httpChatReqAcceptFriendlyMatch", R"({"targetUserNo": 8})");
        Control().Connect(RelayControlTF::MatchType::InvitationFriendMatch);
        const bool connects = Control().sessionState() == State::Connecting;
        if (!connects) EXPECT_EQ(TakeBox(), "PVP_FB_MATCHING_MSG_GUIDE_FAIL");
        Control().Disconnect();
        return connects;
    };
    for (const char* host : {"", "127.0.0.2", "127.0.0.3", "127.0.0.4"})
        EXPECT_FALSE(accept(host)) << host;

    m_server.Deliver("SyncPVPEnterLobby", R"({"syncPvpServer": {"host": "127.0.0.2"}})");
    m_server.Deliver("GetLoginHash", R"({"chatServerList": [{"host": "127.0.0.3", "tcpPort": 1}]})");
    Config::Instance().buildConfig()->SetRelayHosts({"127.0.0.4"});
    for (const char* host : {"127.0.0.2", "127.0.0.3", "127.0.0.4"})
        EXPECT_TRUE(accept(host)) << host;
    // The same address in other words is another host.
    for (const char* host : {"127.0.0.20", "127.0.0.02", "127.2", "127.0.0.2.example.org"})
        EXPECT_FALSE(accept(host)) << host;
}

TEST_F(LiveMatchTest, AnInvitationIsOpenUntilItIsWithdrawn) {
    Hear(ChatResNotifyFriendlyMatch{
        .targetUserNo = PeerNo, .host = "127.0.0.1", .port = m_relay.Port(), .nick = "", .avatarInfo = ""});
    EXPECT_TRUE(Control().HasFriendlyConnectInfo(PeerNo));
    Hear(ChatResCancelFriendlyMatch{.targetUserNo = PeerNo});
    EXPECT_FALSE(Control().HasFriendlyConnectInfo(PeerNo));
}

TEST_F(LiveMatchTest, WhoAcceptsAnInvitationJustAsItIsWithdrawnIsToldSo) {
    const ChatResNotifyFriendlyMatch invitation{
        .targetUserNo = PeerNo, .host = "127.0.0.1", .port = m_relay.Port(), .nick = "", .avatarInfo = ""};
    Hear(invitation);
    m_server.Deliver("GetLoginHash", R"({"chatServerList": [{"host": "127.0.0.1", "tcpPort": 1}]})");
    ToastData::Make(invitation)->ClickToast();
    Play("touch PVPFriendshipPushPopup/Accept");
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>{"httpChatReqAcceptFriendlyMatch"});
    Hear(ChatResCancelFriendlyMatch{.targetUserNo = PeerNo});
    m_server.Reply(R"({"targetUserNo": 8})");
    EXPECT_EQ(TakeBox(), "PVP_FB_MATCHING_MSG_REQ_CANCEL");
    EXPECT_EQ(Control().sessionState(), State::None);
}

TEST_F(LiveMatchTest, AnInvitationThatIsAcceptedDuringASearchLeadsToTheInvitersRelay) {
    PlainRelay own;
    SeekMatch(own.Port());
    Hear(ChatResNotifyFriendlyMatch{
        .targetUserNo = PeerNo, .host = "127.0.0.1", .port = m_relay.Port(), .nick = "", .avatarInfo = ""});
    m_server.Deliver("httpChatReqAcceptFriendlyMatch", R"({"targetUserNo": 8})");
    Control().Connect(RelayControlTF::MatchType::InvitationFriendMatch);
    WaitUntil([&] { return m_relay.bytesHeard > 0; });
    Hear(ResLogin());
    EXPECT_EQ(SentCommands(), "ReqLogin ReqAcceptFriendlyMatch ");
}

TEST_F(LiveMatchTest, InvitationsThatGoUnseenKeepNoRequestOfTheGameWaiting) {
    m_server.Deliver("GetLoginHash", R"({"chatServerList": [{"host": "127.0.0.1", "tcpPort": 1}]})");
    for (int invitation = 0; invitation < 3; ++invitation)
        ToastData::Make(ChatResNotifyFriendlyMatch{.targetUserNo = PeerNo})->SkipToast(ToastEnd::Dismissed);
    Steps(2);
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>{"httpChatReqDenyFriendlyMatch"});
    EXPECT_TRUE(m_server.Posted().back().doNotRetry);

    // The first ends one invitation only, the second all that came meanwhile.
    m_server.Reply();
    Steps(2);
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>{"httpChatReqDenyFriendlyMatch"});
    m_server.Reply();
    Steps(2);
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>());
}

TEST_F(LiveMatchTest, AnInvitationThatGoesWithItsSceneIsRefused) {
    m_server.Deliver("GetLoginHash", R"({"chatServerList": [{"host": "127.0.0.1", "tcpPort": 1}]})");
    for (const bool hasOpened : {false, true}) {
        ToastData::Make(ChatResNotifyFriendlyMatch{.targetUserNo = PeerNo, .nick = "", .avatarInfo = ""})->ClickToast();
        if (hasOpened) Play("wait for PVPFriendshipPushPopup");
        UI::Manager::EndScene();
        WaitUntil([&] { return !m_server.Posted().empty(); });
        EXPECT_EQ(m_server.Commands(), std::vector<std::string>{"httpChatReqDenyFriendlyMatch"});
        m_server.Reply();
        Steps(2);
    }
}

TEST_F(LiveMatchTest, WhoElseHasInvitedThePlayerHearsThatTheMatchHasBegun) {
    m_server.Deliver("GetLoginHash", R"({"chatServerList": [{"host": "127.0.0.1", "tcpPort": 1}]})");
    m_server.Deliver("CompleteQuest", R"({"openStages": [{"openType": 2, "openVal": 90102}]})"); // the arena
    LoadMatch(m_relay.Port(), OwnTeam);
    Rules().doUpdate = false; // as when the card came
    ToastManager::Instance()->OnRecvNotifyFriendlyMatch({.targetUserNo = 9, .nick = "", .avatarInfo = ""});
    Rules().doUpdate = true;
    ASSERT_TRUE(ToastManager::Instance()->HasNewToast());
    m_server.Posted().clear();
    Hear(ResAllLoadingComplete());
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>{"httpChatReqDenyFriendlyMatch"});
    EXPECT_FALSE(ToastManager::Instance()->HasNewToast());
}

TEST_F(LiveMatchTest, AnyOtherBattleGivesUpAMatchWithAFriendWhoHearsOfIt) {
    constexpr const char* Refusal = "httpChatReqDenyFriendlyMatch";
    m_server.Deliver("GetLoginHash", R"({"chatServerList": [{"host": "127.0.0.1", "tcpPort": 1}]})");
    Hear(ChatResNotifyFriendlyMatch{
        .targetUserNo = PeerNo, .host = "127.0.0.1", .port = m_relay.Port(), .nick = "", .avatarInfo = ""});
    const auto stateAfterAcceptance = [&] {
        m_server.Deliver("httpChatReqAcceptFriendlyMatch", R"({"targetUserNo": 8})");
        Control().Connect(RelayControlTF::MatchType::InvitationFriendMatch);
        return Control().sessionState();
    };
    const std::pair<const char*, void (*)()> starts[] = {
        {"StartStage", [] { Holder<StageTF>().RequestStartStage(false); }},
        {"StartStageForNewMedal", [] { Holder<StageTF>().RequestStartStageForStandAlone(); }},
        {"MurrowTrainStart", [] { Holder<StageTF>().RequestMurrowTrainStart(); }},
        {"NonSyncPVPStart", [] { Holder<AsyncPvPTF>().RequestStartAsyncPvP(PeerNo); }},
        {"NonSyncPVPGetReplayData", [] { Holder<ReplayControlTF>().RequestAsyncPvPReplay(1); }}};
    for (const auto& [command, start] : starts) {
        m_server.Posted().clear();
        EXPECT_EQ(stateAfterAcceptance(), State::Connecting);
        start();
        EXPECT_EQ(Control().sessionState(), State::None);
        EXPECT_EQ(m_server.Commands(), (std::vector<std::string>{command, Refusal}));
        EXPECT_EQ(stateAfterAcceptance(), State::None) << "the server can't take the battle back";
        EXPECT_EQ(m_server.Commands(), (std::vector<std::string>{command, Refusal, Refusal}));
    }
    m_server.Posted().clear();
    EXPECT_EQ(stateAfterAcceptance(), State::Connecting);
    m_server.Deliver("httpChatReqAcceptFriendlyMatch", R"({"targetUserNo": 9})");
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>{Refusal}) << "the match with another friend is one, too";

    m_server.Posted().clear();
    SeekMatch(m_relay.Port());
    Control().matchType = RelayControlTF::MatchType::FriendlyMatch;
    Holder<StageTF>().RequestStartStage(false);
    EXPECT_EQ(m_server.Commands(), (std::vector<std::string>{"StartStage", "httpChatReqCancelFriendlyMatch"}));
    EXPECT_TRUE(m_server.Posted().back().doNotRetry) << "while the chat server is down, the battle's end would wait";

    m_server.Posted().clear();
    UI::Manager::LoadSceneAsync("BattleScene");
    EXPECT_EQ(stateAfterAcceptance(), State::None) << "another battle loads";
}

TEST_F(LiveMatchTest, OnlyTheInvitedFriendsRefusalEndsAWaitAndNothingOfTheChatEndsAMatch) {
    ASSERT_TRUE(FindHolder<ChatTF>());
    const auto invited = Holder<PvPStageTF>().matchWaitTarget = std::make_shared<PVPMatchingFriendInfo>();
    invited->userNo = PeerNo;
    const auto stateAfterRefusalOf = [](std::int64_t userNo) {
        Hear(ChatResDenyFriendlyMatch{.targetUserNo = userNo});
        return Control().sessionState();
    };
    SeekMatch(m_relay.Port());
    EXPECT_EQ(stateAfterRefusalOf(PeerNo), State::WaitMatching) << "of an earlier invitation";
    Control().matchType = RelayControlTF::MatchType::FriendlyMatch;
    EXPECT_EQ(stateAfterRefusalOf(9), State::WaitMatching);
    EXPECT_EQ(stateAfterRefusalOf(PeerNo), State::None);
    EXPECT_EQ(TakeBox(), "PVP_FB_MATCHING_MSG_REQ_CANCEL");

    LoadMatch(m_relay.Port(), OwnTeam);
    Control().matchType = RelayControlTF::MatchType::FriendlyMatch;
    EXPECT_EQ(stateAfterRefusalOf(PeerNo), State::WaitLoadingComplete);
    Control().Connect(RelayControlTF::MatchType::InvitationFriendMatch);
    EXPECT_EQ(Control().sessionState(), State::WaitLoadingComplete) << "after an acceptance that was answered late";
}

TEST_F(LiveMatchTest, WhateverEndsAMatchBehindAnAcceptanceIsToldOnce) {
    const auto invited = Holder<PvPStageTF>().matchWaitTarget = std::make_shared<PVPMatchingFriendInfo>();
    invited->userNo = PeerNo;
    CreateUIView<SyncPVPMatchingUI>()->Open(Tween::No);
    Steps(2);
    const std::pair<const char*, void (*)()> ends[] = {
        {"PVP_FB_MATCHING_MSG_GUIDE_FAIL",
         [] { Hear(ChatResDenyFriendlyMatch{.targetUserNo = PeerNo, .reason = ChatTF::DeniedAsBusy}); }},
        {"E10021",
         [] {
             Hear(Failed{.ret = ResultEnum::FAILED_LEAVE_ROOM_BEFORE_LOADING_DONE, .command = "", .reason = "E10021"});
         }},
        {"E19999", [] { StartGame({}); }},
        {"E19999", [] { Session().Disconnect(); }}};
    for (const auto& [message, end] : ends) {
        SeekMatch(m_relay.Port());
        Control().matchType = RelayControlTF::MatchType::FriendlyMatch;
        Hear(ChatResAcceptFriendlyMatch{.targetUserNo = PeerNo});
        WaitUntil([] { return static_cast<bool>(MessageBox::openedView()); });
        end();
        ExpectLastBox(message); // the end of the wait has no notice of its own
    }
}

TEST_F(LiveMatchTest, AFriendWhoAcceptsAndNeverComesIsNotWaitedForWithoutEnd) {
    const auto invited = Holder<PvPStageTF>().matchWaitTarget = std::make_shared<PVPMatchingFriendInfo>();
    invited->userNo = PeerNo;
    for (int screens = 0; screens < 2; ++screens) { // one covers the other
        CreateUIView<SyncPVPMatchingUI>()->Open(Tween::No);
        Steps(2);
    }
    SeekMatch(m_relay.Port());
    Control().matchType = RelayControlTF::MatchType::FriendlyMatch;
    Hear(ChatResAcceptFriendlyMatch{.targetUserNo = PeerNo});
    Steps(29 * 30);
    EXPECT_EQ(Control().sessionState(), State::WaitMatching);
    Steps(2 * 30);
    EXPECT_EQ(Control().sessionState(), State::None);
    ExpectLastBox("PVP_FB_MATCHING_MSG_REQ_CANCEL");
}

TEST_F(LiveMatchTest, AWaitEndsWithTheScreenThatHasBegunItButAMatchDoesNot) {
    const auto leaveScreenIn = [&](State state) {
        const auto screen = CreateUIView<SyncPVPMatchingUI>();
        screen->Open(Tween::No);
        Steps(2);
        SeekMatch(m_relay.Port());
        Control().ChangeSessionState(state);
        screen->Close(Tween::No);
        Steps(2);
        return Control().sessionState();
    };
    EXPECT_EQ(leaveScreenIn(State::WaitMatching), State::None);
    EXPECT_EQ(leaveScreenIn(State::BeginMatching), State::BeginMatching);
}

TEST_F(LiveMatchTest, WhatTheRelayRefusesIsToldAndEndsTheSession) {
    for (const auto& [reason, message] : {std::pair("E0080003", "INVEN_FULL_MSG_QZ"),
                                          std::pair("E0080004", "INVEN_FULL_MSG_CM"), std::pair("E19999", "E19999")}) {
        SeekMatch(m_relay.Port());
        Control().ChangeSessionState(State::PostLogin);
        Hear(Failed{.ret = ResultEnum::REQ_MATCH_FAILED, .command = "ReqQuickMatch", .reason = reason});
        EXPECT_EQ(TakeBox(), message);
        EXPECT_EQ(Control().sessionState(), State::None);
    }
    SeekMatch(m_relay.Port());
    Control().ChangeSessionState(State::Login);
    Hear(ResLogin{.ret = ResultEnum::NOT_AUTHENTICATION_USER});
    EXPECT_EQ(TakeBox(), "ERROR_WITHOUT_TEXT");
    EXPECT_EQ(Control().sessionState(), State::None);
}

TEST_F(LiveMatchTest, WhoseWaitIsLostStaysInHisScene) {
    const auto isLedAway = [this](void (*end)()) {
        SeekMatch(m_relay.Port());
        end();
        WaitUntil([] { return static_cast<bool>(MessageBox::openedView()); });
        MessageBox::openedView()->OnClickPositiveButton();
        return UI::Manager::doSceneLoading();
    };
    EXPECT_FALSE(isLedAway([] { Session().Disconnect(); }));
    EXPECT_TRUE(isLedAway([] {
        Hear(Failed{.ret = ResultEnum::REQ_MATCH_FAILED, .command = "ReqQuickMatch", .reason = "E19999"});
    })) << "a refusal leads to the arena";
}

TEST_F(LiveMatchTest, TheEndOfAMatchIsNotReportedToAnEarlierOneThatLostItsConnection) {
    std::string told;
    SeekMatch(m_relay.Port());
    Control().RequestGameOver(BattleResultType::Success, [&] { told += "first "; });
    Control().Disconnect();
    SeekMatch(m_relay.Port());
    Control().RequestGameOver(BattleResultType::Fail, [&] { told += "second "; });
    Sent();
    m_relay.SendBytes(MakeFrame("ResGameOver", "", MainFrameSettings::DefaultXorKeyString));
    WaitUntil([] { return Control().sessionState() == State::None; });
    EXPECT_EQ(told, "second ");
}

TEST_F(LiveMatchTest, AFloodOfUnknownCommandsDoesNotHoldBackWhatComesBehindIt) {
    SeekMatch(m_relay.Port());
    Sent();
    std::string flood;
    for (int count = 0; count < 2000; ++count)
        flood += MakeFrame("CmdUnheardOf", "", MainFrameSettings::DefaultXorKeyString);
    m_relay.SendBytes(flood + MakeFrame("ResGameOver", "", MainFrameSettings::DefaultXorKeyString));
    for (int frame = 0; frame < 10'000 && Control().sessionState() != State::None; ++frame) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        SessionManager::Instance().Update();
    }
    EXPECT_EQ(Control().sessionState(), State::None);
}

TEST_F(LiveMatchTest, ARelayThatGoesWhileTheBattleLoadsLeavesAWayBack) {
    SeekMatch(m_relay.Port());
    StartGame({RoomUser(UserNo, 0), RoomUser(PeerNo, 1)});
    Session().Disconnect();
    WaitUntil([] { return BattleFrame::Instance() && !UI::Manager::doSceneLoading(); });
    Pass(2.0);
    Play("touch MessageBox/Positive");
    WaitUntil([] { return UI::Manager::doSceneLoading(); });
}

TEST_F(LiveMatchTest, TheUnitsOfAPlayerWhoLeavesFallOnce) {
    BeginFight();
    UnitOf(OtherTeam, 0)->CmdDie("Die");
    Hear(ResUserLeaveRoom{.roomInfo = {}, .roomUsers = {RoomUser(UserNo, OwnTeam)}});
    for (std::int32_t slot = 0; slot < 3; ++slot)
        EXPECT_TRUE(UnitOf(OtherTeam, slot)->IsDie());
    EXPECT_EQ(Rules().killedOpponents.Count(), 3);
}

/// After a standstill all that has come meanwhile is heard in one frame.
TEST_F(LiveMatchTest, AUnitThatOnePacketMakesHearsTheNext) {
    constexpr std::int32_t Transformation = 2111;
    constexpr std::int32_t CallForHelp = 2071;
    constexpr std::uint16_t FirstHelper = 11000;
    BeginFight();
    UnitOf(OtherTeam, 3)->stateBase()->transActorCharListTableID = {Gnarloak, 0};
    const auto idOf = [](std::int32_t slot) { return BattleDeckTF::GetShortUniqueID(slot, OtherTeam); };
    const auto hear = [](std::uint16_t unit, const char* command, std::initializer_list<PacketValue> arguments) {
        Session().SendPacket(command, RecursiveRecv::Yes, {unit, 1000.0f, PacketValues(arguments)});
    };
    const auto tag = [&](std::int32_t leaving, std::int32_t coming) {
        hear(idOf(leaving), "CmdTag", {idOf(coming), Vector3{}, Vector3::Right(), 1000.0f, 0.0f});
    };
    const auto useOnItself = [&](std::int32_t slot, std::int32_t skillAbility) {
        AbilityHitResult hit;
        hit.attacker = UnitOf(OtherTeam, slot)->hitBase();
        hear(idOf(slot), "OnAbility", {skillAbility, 60.0f, 0, hit, 0});
    };

    tag(0, 3);
    useOnItself(3, Transformation);
    tag(3, 4);
    for (std::int32_t slot = 0; slot < BattleDeckTF::deckCount; ++slot)
        EXPECT_EQ(UnitOf(OtherTeam, slot)->usingType() == UsingType::Battle, slot == 1 || slot == 2 || slot == 4)
            << slot;

    useOnItself(1, CallForHelp);
    hear(FirstHelper, "CmdDie", {0, false, false});
    EXPECT_TRUE(QZActor::SearchByShort(FirstHelper)->IsDie());
}

TEST_F(LiveMatchTest, WhoWinsAndLeavesFirstKeepsTheUnitsThatStand) {
    BeginFight();
    Rules().battleEndInTrigger = true;
    Hear(ResUserLeaveRoom{.roomInfo = {}, .roomUsers = {RoomUser(UserNo, OwnTeam)}});
    EXPECT_FALSE(UnitOf(OtherTeam, 0)->IsDie());
}

// A peer is a stranger

constexpr const char* UnitCommands[] = {"CmdAction",     "CmdMixedAction",   "CmdStopMixedAction",
                                        "CmdMove",       "CmdMoveTarget",    "CmdStop",
                                        "CmdLook",       "CmdLookTarget",    "CmdWarp",
                                        "CmdUseSkill",   "CmdAddAbility",    "CmdAddBasicAbility",
                                        "CmdMagnetism",  "CmdDie",           "CmdRevive",
                                        "CmdTag",        "CmdInvincibility", "CmdGhostMode",
                                        "CmdHoldingHP",  "ChangeTarget",     "CmdUnheardOf",
                                        "OnTriggerEvent"};

class HostilePeerTest : public LiveMatchTest {
protected:
    HostilePeerTest() { BeginFight(); }

    static std::string HeadFor(std::uint16_t shortID, float time = 1000.0f) {
        std::string head;
        PacketConverter::ConvertToBytes(shortID, head);
        PacketConverter::ConvertToBytes(time, head);
        return head;
    }
    static void FromPeer(std::string_view command, std::string bytes) {
        SessionManager::Instance().RecursiveRecvPacket(command, std::move(bytes));
    }
    /// Zeros, ones, numbers that aren't finite, the largest that are, ids of units, and noise.
    std::string Rubbish() {
        using Limits = std::numeric_limits<float>;
        const float numbers[] = {0, 1, -1, Limits::quiet_NaN(), Limits::infinity(), Limits::max(), -Limits::max()};
        std::string bytes;
        while (bytes.size() < 120) {
            const int kind = m_random.Range(0, 5);
            if (kind <= 1) PacketConverter::ConvertToBytes(numbers[m_random.Range(0, 7)], bytes);
            if (kind == 2) PacketConverter::ConvertToBytes(AnyShortID(), bytes);
            if (kind == 3) PacketConverter::ConvertToBytes(static_cast<std::uint16_t>(m_random.Range(0, 12)), bytes);
            if (kind == 4) PacketConverter::ConvertToBytes(static_cast<std::uint16_t>(m_random.Range(0, 65536)), bytes);
        }
        return m_random.Range(0, 6) == 0 ? bytes.substr(0, static_cast<size_t>(m_random.Range(0, 12))) : bytes;
    }
    std::uint16_t AnyShortID() { return BattleDeckTF::GetShortUniqueID(m_random.Range(0, 7), m_random.Range(0, 2)); }

    static void ExpectSoundUnits() {
        for (const Actor& unit : Association<QZActor>::listObject) {
            const MBStateBase& status = StatusOf(unit);
            ASSERT_TRUE(IsFinite(unit->Owner().Position()) && IsFinite(unit->Owner().Forward()));
            ASSERT_TRUE(status.hp >= 0.0f && status.hp <= status.maxHp) << status.hp;
            ASSERT_TRUE(IsFinite(Vector3{status.attack, status.maxHp, status.moveSpeed})) << status.attack;
        }
    }

    engine::Random m_random{1};
};

TEST_F(HostilePeerTest, NoCommandReachesThisSidesUnits) {
    const auto describe = [] {
        std::string text;
        for (std::int32_t slot = 0; slot < BattleDeckTF::deckCount; ++slot) {
            const Actor unit = UnitOf(OwnTeam, slot);
            const Vector3 place = unit->Owner().Position();
            text += engine::Format("{0} {1} {2} {3} {4} {5}\n", place.x, place.z, StatusOf(unit).hp,
                                   unit->GetCurrentAction(), static_cast<int>(unit->usingType()), unit->isGhostMode());
        }
        return text;
    };
    const std::string before = describe();
    for (int round = 0; round < 100; ++round)
        for (const char* command : UnitCommands)
            FromPeer(command, HeadFor(AnyShortID()) + Rubbish());
    EXPECT_EQ(describe(), before);
}

TEST_F(HostilePeerTest, RubbishForItsOwnUnitsNeverBreaksTheBattle) {
    for (int frame = 0; frame < 250; ++frame) {
        for (const char* command : UnitCommands)
            if (m_random.Range(0, 3) == 0) FromPeer(command, HeadFor(AnyShortID()) + Rubbish());
        // The match goes on, whoever has fallen.
        for (std::int32_t slot = 0; slot < 3; ++slot)
            if (const Actor unit = UnitOf(OtherTeam, slot); unit->IsDie()) unit->OnRevive(1.0f, 0.0f);
        Steps();
        ASSERT_NO_FATAL_FAILURE(ExpectSoundUnits()) << "frame " << frame;
    }
}

TEST_F(HostilePeerTest, ADoctoredHitOrAbilityLeavesEveryUnitSoundAndOnTheField) {
    std::map<std::string, std::string> genuine;
    SwitchToAutoPlay();
    WaitUntil([&] {
        for (const ProtoBufPacket& packet : m_relay.TakeHeard())
            if (packet.header.command.starts_with("On")) genuine[packet.header.command] = packet.body.datas;
        return genuine.size() == 2;
    });
    for (std::int32_t slot = 0; slot < 3; ++slot) {
        UnitOf(OwnTeam, slot)->aiBase()->EnableAI(false); // or it would follow its foe anywhere
        UnitOf(OwnTeam, slot)->CmdStop("Stand");
    }

    for (int frame = 0; frame < 250; ++frame) {
        for (auto [command, bytes] : genuine) {
            // In the name of one of the peer's units, or it wouldn't be looked at.
            const std::uint16_t attacker = UnitOf(OtherTeam, 0)->shortUniqueID();
            std::memcpy(&bytes.at(command == "OnDamage" ? 81 : 24), &attacker, sizeof attacker);
            bytes.replace(0, 6, HeadFor(AnyShortID()));
            const auto place = static_cast<size_t>(m_random.Range(3, static_cast<int>(bytes.size()) / 2)) * 2;
            const std::string rubbish = Rubbish().substr(0, 4);
            bytes.replace(place, rubbish.size(), rubbish);
            // An ability ends with its count of periods.
            constexpr std::int32_t Least = std::numeric_limits<std::int32_t>::min();
            if (frame % 5 == 0 && command == "OnAbility")
                std::memcpy(&bytes[bytes.size() - sizeof Least], &Least, sizeof Least);
            FromPeer(command, std::move(bytes));
        }
        Steps();
        ASSERT_NO_FATAL_FAILURE(ExpectSoundUnits()) << "frame " << frame;
        for (std::int32_t slot = 0; slot < 3; ++slot) {
            ASSERT_LT(Length(UnitOf(OwnTeam, slot)->Owner().Position()), 30.0f) << "frame " << frame;
            for (const std::int32_t team : {OwnTeam, OtherTeam})
                if (const Actor unit = UnitOf(team, slot); unit->IsDie()) unit->OnRevive(1.0f, 0.0f);
        }
    }
}

TEST_F(HostilePeerTest, AFrameThatIsTooLongEndsTheMatchWithABoxAndTheUnitsStand) {
    const std::string frame = MakeFrame("CmdDie", HeadFor(10000), MainFrameSettings::DefaultXorKeyString);
    m_relay.SendBytes(frame.substr(0, frame.size() / 2));
    Pass(0.5);
    EXPECT_EQ(Control().sessionState(), State::Doing) << "half a frame waits for its rest";
    m_relay.SendBytes(frame.substr(frame.size() / 2) + "\xFF\xFF\xFF\x7F");
    EXPECT_EQ(TakeBox(), "E19999");
    EXPECT_EQ(Control().sessionState(), State::None);
    EXPECT_FALSE(UnitOf(OwnTeam, 0)->aiBase()->IsEnabled());
}

} // namespace
} // namespace game
