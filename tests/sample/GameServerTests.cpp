#include "sample/servers/game/GameServer.h"

#include "core/config/Config.h"
#include "core/config/TestConfig.h"
#include "devtools/simulation/GMTool.h"
#include "devtools/simulation/SimulationFrame.h"
#include "engine/base/Files.h"
#include "engine/content/json/RecordJson.h"
#include "engine/platform/Http.h"
#include "engine/platform/SystemFacts.h"
#include "net/http/PacketCodec.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/ItemPackets.h"
#include "net/packets/MedalPackets.h"
#include "net/packets/ProfilePackets.h"
#include "net/packets/PvpPackets.h"
#include "net/packets/QuestPackets.h"
#include "net/packets/ShopPackets.h"
#include "net/packets/StagePackets.h"
#include "net/packets/WornParts.h"
#include "records/stages/QuestData.h"
#include "sample/servers/game/Call.h"
#include "sample/servers/game/rules/GuideNews.h"
#include "sample/servers/game/rules/LiveMatches.h"
#include "sample/servers/game/rules/Mail.h"
#include "sample/servers/game/rules/Medals.h"
#include "sample/servers/game/rules/Players.h"
#include "sample/servers/game/rules/Progress.h"
#include "sample/servers/game/rules/Rankings.h"
#include "sample/servers/game/rules/SeasonPass.h"
#include "sample/servers/game/rules/WantedDungeon.h"
#include "sdk/desktop/GameToken.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/QuestRows.h"
#include "tests/core/ClientFixture.h"

#include <filesystem>

namespace standin {
namespace {

using namespace game;
using ItemType = TableEnum::ItemType;

constexpr std::int32_t Berry = 30001;
constexpr std::int32_t Sword = 20011;

/// A table whose only row has the key 1, and 0 where nothing else is said.
template <class Row>
std::string OneRow(std::map<std::string, int> cells) {
    std::string names = "Key", types = "int", values = "1";
    for (const engine::Member& field : Row::Class().members) {
        names += std::string(",") + field.name;
        types += field.type == engine::TypeOf<std::string_view>() ? ",string" : ",int";
        values += "," + std::to_string(cells[field.name]);
    }
    return names + "\n" + types + "\n" + values + "\n";
}

class GameServerTest : public ClientFixture {
protected:
    void Start(const std::string& sampleFolder = "sample") {
        m_server.reset();
        m_server.emplace(
            GameServerOptions{sampleFolder, m_folder.Path() + "/game.json", HTTPPacketEncoder::promisedKey()});
    }

    engine::HttpResponse Post(const std::string& bytes) {
        const auto request = engine::HttpRequest::Create(engine::HttpMethod::Post, m_server->Url());
        request->SetBody(bytes);
        request->Send();
        EXPECT_TRUE(RunUntil([&] { return request->IsDone(); }));
        return request->Response() ? *request->Response() : engine::HttpResponse();
    }
    template <class Response = HttpResponsePacket>
    Response Ask(const HttpRequestPacket& request) {
        const HTTPPacketEncoder encoder(request.command);
        const std::string reply =
            Post(encoder.EncodePacket(engine::ToJson(request.PacketClass(), &request)).value()).body;
        Response response;
        EXPECT_TRUE(engine::FromJsonText(HTTPPacketDecoder::DecodePacket(encoder, reply).value(), response));
        return response;
    }
    /// With a key of its own, so that it is no retry.
    template <class Response = HttpResponsePacket>
    Response AskAnew(HttpRequestPacket& request) {
        request.cKey = "anew" + std::to_string(++m_askedCount);
        return Ask<Response>(request);
    }
    PreLoginResponse PreLogin(const char* playerID, std::int64_t userNo, const char* cKey,
                              std::string gameToken = "none") {
        PreLoginRequest request;
        request.gameToken = std::move(gameToken);
        request.pID = playerID;
        request.userNo = userNo;
        request.cKey = cKey;
        const auto reply = Ask<PreLoginResponse>(request);
        if (reply.IsSuccess()) {
            HTTPPacketEncoder::sessID = reply.realSessionID();
            HTTPPacketEncoder::aesKey = reply.aesKey();
        }
        return reply;
    }

    /// What the reply would tell of a handler's work for the player, or the code of its refusal.
    std::string Work(UserNo user, const std::function<void(Call&)>& handler) {
        engine::JsonValue reply = engine::JsonValue::Object();
        try {
            m_server->Transact([&](Call& call) {
                call.ActAs(user);
                handler(call);
                call.WriteChanges(reply);
            });
        } catch (const Refusal& refusal) {
            return refusal.code;
        }
        return reply.ToText();
    }

    std::optional<GameServer> m_server;
    int m_askedCount = 0;
};

#define EXPECT_TELLS(reply, part) EXPECT_PRED_FORMAT2(testing::IsSubstring, part, reply)

TEST_F(GameServerTest, ARetryIsAnsweredButNotCarriedOutAgain) {
    Start();
    const PreLoginResponse first = PreLogin("Ann", 0, "1");
    HTTPPacketEncoder::sessID.clear();
    const PreLoginResponse retry = PreLogin("Ann", 0, "1");
    EXPECT_TRUE(retry.IsNew());
    EXPECT_EQ(retry.sessID, first.sessID);
    EXPECT_EQ(PreLogin("Ann", 0, "2").desc, Code::NoSuchAccount) << "the slot is taken by now";
}

TEST_F(GameServerTest, ABlockedPlayerReadsItInTheOwnLanguageBeforeAndAfterTheLogin) {
    Start();
    PreLoginRequest login;
    login.lang = "ko";
    login.pID = "Ann";
    login.gameToken = "none";
    const auto open = AskAnew<PreLoginResponse>(login);
    m_server->SetFault("PreLogin", "blocked");
    EXPECT_EQ(AskAnew(login).blockMsg(), "이용이 제한된 계정입니다.");
    HTTPPacketEncoder::sessID = open.realSessionID();
    HTTPPacketEncoder::aesKey = open.aesKey();
    LockFennikRequest request;
    m_server->SetFault(request.command, "blocked");
    EXPECT_EQ(AskAnew(request).blockMsg(), "이용이 제한된 계정입니다.");
}

TEST_F(GameServerTest, TheGMToolRewritesAnAccountWholeOrNotAtAll) {
    engine::SystemFacts facts = engine::SystemFacts::Current();
    facts.isDebugBuild = true;
    engine::SystemFacts::Use(facts);
    Start();
    Config::Instance().testConfig().webServerURLPref.SetDefaultValue(m_server->Url());
    const UserNo ann = PreLogin("Ann", 0, "1").userNo;
    const auto post = [&](auto request, UserNo user) {
        request.userNo = std::to_string(user);
        std::optional<bool> isDone;
        engine::AsyncStepExecutor::Start(GMTool::Post(request.GetJsonString(), [&](bool is) { isDone = is; }));
        EXPECT_TRUE(RunUntil([&] { return isDone.has_value(); }));
        return isDone == true;
    };
    const auto account = [&] {
        Account copy;
        Work(ann, [&](Call& call) { copy = call.account(); });
        return copy;
    };

    GMTool::RequestAccountSetting setting;
    setting.accountInfo = GMTool::CreateAccountInfo();
    setting.medalDeleteAll = setting.itemDeleteAll = 1;
    setting.medalAdd = {{.charID = "1002", .skills = "1.2.3.0", .lv = 7, .rank = 3}, {.charID = "77", .skills = ""}};
    setting.SetAllMainQuestClear();
    EXPECT_FALSE(post(setting, ann)) << "there is no such character";
    EXPECT_EQ(account().medals.size(), 6u);
    setting.medalAdd.pop_back();
    EXPECT_FALSE(post(setting, ann + 1));
    ASSERT_TRUE(post(setting, ann));
    ASSERT_EQ(account().medals.size(), 1u);
    EXPECT_EQ(account().medals[0].lv, 7);
    EXPECT_EQ(account().decks[0].medals[0], account().medals[0].medalNo);
    EXPECT_EQ(account().info.gold, 0);
    EXPECT_EQ(std::ranges::count(account().items, Berry, &ItemInfo::itemID), 0);

    GMTool::RequestMedalUpgrade upgrade;
    upgrade.medalUpdate = std::make_shared<GMTool::MedalUpdate>(GMTool::MedalUpdate{
        .medalNo = std::to_string(account().medals[0].medalNo), .lv = 7, .rank = 4, .skills = "1.2.3.0"});
    EXPECT_TRUE(post(upgrade, ann));
    EXPECT_EQ(account().medals[0].rank, 4);

    GMTool::RequestAddEquip equipment;
    equipment.itemAdd = {{std::to_string(Sword), 1, "5.6"}};
    EXPECT_TRUE(post(equipment, ann));
    EXPECT_EQ(account().items.back().opt, "5.6");
    const auto plan = engine::GameObject::Make("Plan");
    plan->SetActive(false);
    const auto simulation = plan->AddComponent<SimulationFrame>();
    simulation->userNo = ann;
    LogSimulator::UnitEquipSetting sword(1, Sword);
    sword.optionData = {7, 8};
    std::optional<bool> isEquipped;
    engine::AsyncStepExecutor::Start(
        simulation->GMToolRequest_CreateEquip({{nullptr, sword}}, [&](bool is) { isEquipped = is; }));
    EXPECT_TRUE(RunUntil([&] { return isEquipped.has_value(); }));
    EXPECT_EQ(isEquipped, true);
    EXPECT_EQ(std::ranges::count(account().items, Sword, &ItemInfo::itemID), 1) << "in place of the other";
    EXPECT_EQ(account().items.back().opt, "7.8");
    m_server.reset();
    EXPECT_FALSE(post(equipment, ann));
}

TEST_F(GameServerTest, WithTheSdkALoginNeedsThePlayersOwnGameToken) {
    const std::string key = HTTPPacketEncoder::promisedKey();
    m_server.emplace(GameServerOptions{.sampleFolder = "sample",
                                       .saveFile = m_folder.Path() + "/game.json",
                                       .promisedKey = key,
                                       .admitsWithoutSdk = false});
    const std::string own = Desktop::IssueGameToken("Ann", key);
    const std::string foreign[] = {"", "none", Desktop::IssueGameToken("Bob", key),
                                   Desktop::IssueGameToken("Ann", "another key"), own.substr(0, own.size() - 1)};
    for (const std::string& token : foreign)
        EXPECT_EQ(PreLogin("Ann", 0, "1", token).desc, Code::LostSession) << token;
    ASSERT_TRUE(PreLogin("Ann", 0, "2", own).IsNew());

    LoginRequest login;
    login.pID = "Ann";
    login.appToken = foreign[2];
    EXPECT_EQ(AskAnew(login).desc, Code::LostSession);
    login.appToken = own;
    EXPECT_TRUE(AskAnew(login).IsSuccess());
}

TEST_F(GameServerTest, AccountsOutliveARestartAndSessionsDont) {
    Start();
    const UserNo ann = PreLogin("Ann", 0, "1").userNo;
    Work(ann, [](Call& call) { call.Pay(WealthType::Gold, 1200); });
    Start();
    LoginRequest request;
    request.pID = "Ann";
    EXPECT_EQ(Ask(request).desc, Code::LostSession);

    PreLogin("Ann", ann, "2");
    const auto login = Ask<LoginResponse>(request);
    ASSERT_TRUE(login.accountInfo);
    EXPECT_EQ(login.accountInfo->gold, 3800);
    EXPECT_EQ(login.medals.size(), 6u);
    EXPECT_EQ((login.midnight + 9 * 3600) % 86400, 0);
    EXPECT_EQ(login.initWeek, login.midnight + (7 - login.day) * 86400);
    EXPECT_TRUE(login.now < login.midnight && login.midnight <= std::min(login.now + 86400, login.initMonth));
}

TEST_F(GameServerTest, ALaterRunGoesOnFromTheTimeThatTheLastOneHadComeTo) {
    Start();
    m_server->MoveClock(7 * 86400);
    const std::int64_t nextWeek = PreLogin("Ann", 0, "1").now;
    Start();
    const std::int64_t later = PreLogin("Bob", 0, "2").now;
    EXPECT_TRUE(nextWeek <= later && later < nextWeek + 3600) << "else nobody gets energy for a week";

    m_server->MoveClock(-7 * 86400);
    PreLogin("Dan", 0, "3");
    Start();
    EXPECT_GT(PreLogin("Eve", 0, "4").now, nextWeek - 3600) << "the machine's clock was set back during a run";

    m_server->Transact([](Call& call) {
        call.Set(Everybody, "GameClock", *engine::JsonValue::Parse(R"({"ahead":315360000,"lastHour":0})"));
    });
    Start();
    EXPECT_LT(PreLogin("Cat", 0, "5").now, nextWeek) << "the machine's clock was ten years behind for a run";
}

TEST_F(GameServerTest, AStageCostsEnergySellsContinuesAndPaysOnce) {
    Start();
    PreLogin("Ann", 0, "1");
    StartStageRequest start;
    start.stageID = 1020101;
    SetDeckSlots(start, {1, 0, 2});
    EXPECT_EQ(AskAnew(start).desc, Code::StageClosed) << "its area isn't open";
    start.stageID = 1010102;
    start.medalNo4 = 999;
    EXPECT_EQ(AskAnew(start).desc, Code::NotOwned);
    start.medalNo4 = 0;

    // The last time a friend's medal comes along, which brings a tenth more.
    const std::pair<int, int> levelsAndExperience[] = {{1, 40}, {1, 80}, {1, 120}, {2, 10}, {2, 54}};
    for (const int clears : {0, 1, 2, 3, 4}) {
        start.friendUserNo = clears == 4 ? 1001 : 0;
        start.friendSlotNo = clears == 4 ? 2 : 0;
        const auto started = AskAnew<StartStageResponse>(start);
        ASSERT_TRUE(started.eInfo);
        EXPECT_EQ(started.eInfo->energy, 30 - 3 * (clears + 1)) << "with the week's discount";
        EXPECT_EQ(started.cleared, clears > 0);
        FinishStageRequest finish;
        finish.stageID = start.stageID;
        finish.gameKey = started.gameKey + 1;
        EXPECT_EQ(AskAnew(finish).desc, Code::BadRequest);

        ReviveStageRequest revive;
        revive.stageID = start.stageID;
        revive.gameKey = finish.gameKey = started.gameKey;
        EXPECT_TRUE(AskAnew<ReviveStageResponse>(revive).cInfo && AskAnew<ReviveStageResponse>(revive).cInfo);
        EXPECT_EQ(AskAnew(revive).desc, Code::BadRequest) << "there are two continues";

        const auto won = AskAnew<FinishStageResponse>(finish);
        ASSERT_TRUE(won.sInfo && won.medals.size() >= 2);
        EXPECT_EQ(won.sInfo->clearCount, clears + 1);
        EXPECT_GT(won.gold, 5000);
        EXPECT_EQ(std::pair(won.medals[1]->lv, won.medals[1]->exp), levelsAndExperience[clears]);
        EXPECT_EQ(AskAnew(finish).desc, Code::BadRequest);
    }
}

TEST_F(GameServerTest, SeasonPointsCompleteGradesAndThenCountForExchange) {
    Start();
    const UserNo ann = PreLogin("Ann", 0, "1").userNo;
    const auto earn = [](std::int32_t points) {
        return [points](Call& call) {
            call.Grant(ItemType::Goods, static_cast<std::int32_t>(WealthType::SeasonPassPoint), points);
        };
    };
    EXPECT_TELLS(Work(ann, earn(250)), R"("lastGrd":103,"exchgPnt":0,"comYN":0)");
    EXPECT_TELLS(Work(ann, earn(3800)), R"("lastGrd":110,"exchgPnt":50,"comYN":1)");

    LoginRequest request;
    request.pID = "Ann";
    const auto login = Ask<LoginResponse>(request);
    ASSERT_TRUE(login.sp && login.spInfo && login.nsMyRankInfo);
    EXPECT_EQ(login.spInfo->spPnt, 4000);
    EXPECT_TRUE(login.sp->sTime <= login.now && login.now < login.sp->eTime);
    EXPECT_EQ(login.nsMyRankInfo->rank, login.nsMyRankInfo->totalUser - 1) << "with the table's weakest player";

    // What isn't exchanged by the season's end is so then.
    Work(ann, earn(650));
    m_server->MoveClock(28 * 86400);
    Work(ann, [](Call& call) {
        ProgressInSeason(call);
        EXPECT_EQ(std::ranges::count(Mails(call), 7, &PostInfo::aQty), 1);
    });
}

TEST_F(GameServerTest, RewardedQuestsOpenAreasAndMissionsChangeEachDay) {
    Start();
    const UserNo ann = PreLogin("Ann", 0, "1").userNo;
    const auto logIn = [&](const char* cKey) {
        LoginRequest request;
        request.pID = "Ann";
        request.cKey = cKey;
        return Ask<LoginResponse>(request);
    };
    const auto holds = [](const LoginResponse& login, std::int32_t questID) {
        return std::ranges::count(login.quest->qInfo, questID, &QuestInfo::qID) == 1;
    };
    const LoginResponse first = logIn("2");
    ASSERT_TRUE(first.quest && first.events);
    EXPECT_TRUE(holds(first, 1501) && !holds(first, 1502));
    EXPECT_EQ(first.openedWorlds.at(0)->chapters.at(0)->areas.size(), 2u);
    EXPECT_TRUE(first.events->events.at(0)->IsInTime(first.now));
    EXPECT_EQ(first.events->events.at(1)->endTime, first.initWeek + 14 * 86400 - 1) << "the festival has three weeks";

    Work(ann, [](Call& call) { std::ranges::find(call.account().quests, 1501, &QuestInfo::qID)->qst = 2; });
    const LoginResponse second = logIn("3");
    EXPECT_TRUE(holds(second, 1502));
    EXPECT_EQ(second.openedWorlds.at(0)->chapters.at(0)->areas.size(), 3u);
    EXPECT_NE(holds(second, 3501), holds(second, 3502));

    m_server->MoveClock(86400);
    const LoginResponse tomorrow = logIn("4");
    EXPECT_EQ(holds(tomorrow, 3501), holds(second, 3502));
    EXPECT_EQ(holds(tomorrow, 3502), holds(second, 3501));
    EXPECT_TRUE(holds(tomorrow, 4501));
    m_server->MoveClock(20 * 86400);
    EXPECT_FALSE(holds(logIn("5"), 4501)) << "its stage is closed in the fourth week";

    const auto opensFestival = [this] {
        GetQuestRewardRequest forLoggingIn({11501});
        return std::ranges::any_of(AskAnew<GetQuestRewardResponse>(forLoggingIn).openStages,
                                   [](const auto& opened) { return opened->openVal == 10103; });
    };
    EXPECT_FALSE(opensFestival());
    m_server->MoveClock(7 * 86400);
    EXPECT_TRUE(opensFestival()) << "without a new login";
}

TEST_F(GameServerTest, AFinishedQuestOpensTheArenaAndUnlocksTrophies) {
    constexpr std::int32_t SilverCup = 99003;
    constexpr std::int32_t GoldCup = 99004;
    Start();
    const UserNo ann = PreLogin("Ann", 0, "1").userNo;
    const auto finish = [&](std::int32_t questID, QuestClearState state) {
        Work(ann, [=](Call& call) {
            std::erase_if(call.account().quests, [=](const QuestInfo& quest) { return quest.qID == questID; });
            call.account().quests.push_back({.qID = questID, .qst = static_cast<std::int32_t>(state), .regTime = 1});
        });
    };
    finish(1502, QuestClearState::Cleared);
    finish(1503, QuestClearState::Cleared);
    GetQuestRewardRequest request({1502, 1503});
    const auto reply = AskAnew<GetQuestRewardResponse>(request);
    EXPECT_TRUE(std::ranges::any_of(reply.openStages, [](const auto& opened) {
        return opened->openType == OpenStage::Chapter && opened->openVal == 901;
    }));
    EXPECT_TRUE(std::ranges::any_of(reply.rewards, [](const auto& reward) { return reward->itemID == SilverCup; }));

    // Who had finished the quest before there was a trophy for it gets it at the login.
    finish(5501, QuestClearState::Rewarded);
    LoginRequest login;
    login.pID = "Ann";
    for (const char* time : {"first", "second"}) {
        const auto items = AskAnew<LoginResponse>(login).items;
        for (const std::int32_t cup : {SilverCup, GoldCup})
            EXPECT_EQ(std::ranges::count(items, cup, &ItemInfo::itemID), 1) << cup << " at the " << time << " login";
    }
}

TEST_F(GameServerTest, EveryBattleCountsForMissions) {
    constexpr std::int32_t WinABattle = 11502;
    constexpr std::int32_t UseSkills = 11503;
    constexpr std::int32_t FinishDailyMissions = 10503;
    Start();
    const UserNo ann = PreLogin("Ann", 0, "1").userNo;
    const auto countOf = [&](std::int32_t questID) {
        std::int32_t count = -1;
        Work(ann,
             [&](Call& call) { count = std::ranges::find(call.account().quests, questID, &QuestInfo::qID)->qcnt; });
        return count;
    };

    StartStageRequest start;
    start.stageID = 1010101;
    SetDeckSlots(start, {1, 2, 3});
    FinishStageRequest lost;
    lost.finished = 1;
    lost.stageID = start.stageID;
    lost.gameKey = AskAnew<StartStageResponse>(start).gameKey;
    lost.acsk = 1;
    EXPECT_TRUE(AskAnew<FinishStageResponse>(lost).IsSuccess());
    EXPECT_EQ(std::pair(countOf(UseSkills), countOf(WinABattle)), std::pair(1, 0));

    SyncPVPFinishRequest live;
    Work(ann, [&](Call& call) {
        live.gameKey = BeginLiveMatch(call, ann, 1001, LiveMatchKind::Quick).gameKey;
        SettleLiveMatch(call, ann, live.gameKey, PVPUserInfo::RESULT_WIN);
    });
    live.acsk = 1;
    EXPECT_TRUE(AskAnew<SyncPVPFinishResponse>(live).IsSuccess());
    EXPECT_EQ(std::pair(countOf(UseSkills), countOf(WinABattle)), std::pair(2, 1));

    GetQuestRewardRequest claim({WinABattle});
    EXPECT_TRUE(AskAnew<GetQuestRewardResponse>(claim).IsSuccess());
    EXPECT_EQ(countOf(FinishDailyMissions), 1) << "those of the season are daily missions too";
}

TEST_F(GameServerTest, AFallThatOnlyTheOpponentSawIsADisagreementButAHelpersOrATwinsIsNot) {
    constexpr std::int32_t Fernling = 1006;
    constexpr std::int32_t Lumipip = 1004; // Dozewisps call her
    constexpr std::int32_t Capling = 1005; // one stands, another has fallen
    Start();
    const UserNo ann = PreLogin("Ann", 0, "1").userNo;
    const UserNo ben = PreLogin("Ben", 0, "2").userNo;
    for (const auto& [felled, agree] : {std::pair{Lumipip, true}, {Capling, true}, {Fernling, false}}) {
        Work(ann, [&, felled = felled](Call& call) {
            call.Of<LiveMatch>(ann) = {.opponent = ben,
                                       .isCollected = true,
                                       .claimed = PVPUserInfo::RESULT_WIN,
                                       .standing = {Fernling, Lumipip, Capling},
                                       .drained = {Capling}};
            call.Of<LiveMatch>(ben) = {
                .opponent = ann, .isCollected = true, .claimed = PVPUserInfo::RESULT_LOSE, .felled = {felled}};
        });
        Work(ann, [&, agree = agree](Call& call) { EXPECT_EQ(FindDisagreement(call, ann).empty(), agree); });
    }
}

TEST_F(GameServerTest, WhatWasEarnedOutlastsTheWeek) {
    constexpr std::int64_t Week = 7 * 86400;
    Start();
    const UserNo ann = PreLogin("Ann", 0, "1").userNo;
    const auto mailsOf = [&](std::string_view message) {
        std::ptrdiff_t count = 0;
        Work(ann, [&](Call& call) {
            count = std::ranges::count_if(
                Mails(call), [=](const PostInfo& mail) { return mail.msgText.Get().starts_with(message); });
        });
        return count;
    };
    const auto fight = [&](std::int64_t secondsInBattle) {
        NonSyncPVPEnterLobbyRequest enter;
        NonSyncPVPStartRequest start;
        start.targetUserNo = AskAnew<NonSyncPVPEnterLobbyResponse>(enter).nsMatchList->userNo;
        SetDeckSlots(start, {1, 2, 3, 4, 5, 6});
        NonSyncPVPFinishRequest finish;
        finish.gameKey = AskAnew<NonSyncPVPStartResponse>(start).gameKey;
        m_server->MoveClock(secondsInBattle);
        EXPECT_TRUE(AskAnew<NonSyncPVPFinishResponse>(finish).IsSuccess());
    };

    // A season of the arena, although the last battle goes on into the next one.
    fight(0);
    fight(Week);
    EXPECT_GT(mailsOf("MAIL_PVP_SEASON"), 0);
    NonSyncPVPEnterLobbyRequest enter;
    EXPECT_TRUE(AskAnew<NonSyncPVPEnterLobbyResponse>(enter).pvpWeeklyReward);
    EXPECT_FALSE(AskAnew<NonSyncPVPEnterLobbyResponse>(enter).pvpWeeklyReward);

    // A ride on the train.
    Work(ann, [](Call& call) { call.Own<FirstAreas>().areas.push_back(40101); });
    MurrowTrainEnterLobbyRequest platform;
    MurrowTrainStartRequest ride;
    ride.stageID = AskAnew<MurrowTrainEnterLobbyResponse>(platform).mtPlayInfo->stage;
    SetDeckSlots(ride, {1, 2, 3});
    MurrowTrainFinishRequest won;
    won.stageID = ride.stageID;
    won.gameKey = AskAnew<MurrowTrainStartResponse>(ride).gameKey;
    m_server->MoveClock(Week);
    EXPECT_FALSE(AskAnew<MurrowTrainFinishResponse>(won).rewards.empty());
    const auto next = AskAnew<MurrowTrainEnterLobbyResponse>(platform);
    EXPECT_TRUE(next.prevRecord);
    EXPECT_EQ(next.mtPlayInfo->stage, ride.stageID) << "the new run begins at its beginning";

    // The missions that these battles did, and nobody claimed.
    EXPECT_GT(mailsOf("MAIL_QUEST_LEFT"), 0);
}

TEST_F(GameServerTest, AQuestThatNobodyClaimedInTimeGivesAllThatItPromised) {
    constexpr std::int32_t FestivalQuest = 4501;
    constexpr std::int32_t FestivalCup = 99006;
    constexpr std::int32_t PremiumMission = 4502; // gives 500 season points
    constexpr std::int32_t DailySeries = 2;       // its missions give 10 experience
    Start();
    const UserNo ann = PreLogin("Ann", 0, "1").userNo;
    std::int64_t experience = 0;
    Work(ann, [&](Call& call) {
        OfferQuests(call);
        ProgressInSeason(call).isPremium = true;
        experience = call.account().info.exp;
        for (QuestInfo& quest : call.account().quests)
            if (quest.qID == FestivalQuest || quest.qID == PremiumMission || quest.questRepeat == DailySeries)
                quest.qst = static_cast<std::int32_t>(QuestClearState::Cleared);
    });
    m_server->MoveClock(28 * 86400);
    Work(ann, [&](Call& call) {
        OfferQuests(call);
        EXPECT_EQ(std::ranges::count(Mails(call), 500, &PostInfo::aQty), 1) << "the pass of the season that is over";
        EXPECT_EQ(call.account().info.exp, experience) << "most replies can't tell of it";
    });
    LoginRequest login;
    login.pID = "Ann";
    const auto told = AskAnew<LoginResponse>(login);
    EXPECT_EQ(std::ranges::count(told.items, FestivalCup, &ItemInfo::itemID), 1);
    EXPECT_EQ(told.accountInfo->exp, experience + 10);
}

TEST_F(GameServerTest, GrowthSpendsOnlyWhatMayGoAndOnlyByItsRules) {
    Start();
    const UserNo ann = PreLogin("Ann", 0, "1").userNo;
    Work(ann, [](Call& call) {
        Account& own = call.account();
        own.lastSerial = 100;
        for (const std::int32_t character : {1005, 1005, 1005, 1005, 1005, 1005, 1005, 1006, 1001}) // 101 to 109
            call.Grant(ItemType::Char, character, 1);
        for (const std::int32_t item : {Sword, Sword, Sword, 30201}) // 110 to 112, and a book
            call.Grant(call.RowOf<THItemList>(item).itemType, item, 1);
        for (const std::int32_t seeds : {30101, 30102}) // 114 and 115
            call.Grant(ItemType::Char_Rankup, seeds, 4);
        for (const std::int64_t full : {102, 109})
            call.Medal(full).lv = MaxLevelOf(call, call.Medal(full));
        call.Medal(103).lockYN = call.Item(111).lockYN = call.Item(110).equipYN = 1;
        own.info.titleMedalNo = 104;
        const auto deck = [&](TableEnum::StageDeck type) -> DeckInfo& {
            return *std::ranges::find(own.decks, static_cast<std::int32_t>(type), &DeckInfo::deckID);
        };
        deck(TableEnum::StageDeck::Lobby).medals[1] = 105;
        deck(TableEnum::StageDeck::DefensePVP).medals[1] = 106;
        call.Medal(107).eSlot = 110;
    });
    const auto ask = [this]<class Request>(Request request, const std::string& members) {
        EXPECT_TRUE(engine::FromJsonText("{" + members + "}", request));
        return AskAnew(request).IsSuccess();
    };
    const auto feed = [&](int medal, const char* food) {
        return ask(FennikLevelUpRequest(),
                   engine::Format(R"("targetFennik": {0}, "materialFennikList": "{1}")", medal, food));
    };
    const auto rankUp = [&](int medal, const char* medals, const char* items) {
        return ask(RankUpRequest(),
                   engine::Format(R"("medalNo": {0}, "delMedals": "{1}", "items": "{2}")", medal, medals, items));
    };
    const auto learn = [&](int twin) {
        return ask(SkillUpFennikRequest(), engine::Format(R"("medalNo": 101, "delMedal": {0})", twin));
    };
    const auto fuse = [&](int base, int sword) {
        return ask(FusionRequest(), engine::Format(R"("fusionType": 2, "materialType": 200, "materialVal": 1, )"
                                                   R"("baseMedalNo": {0}, "materialNo": {1})",
                                                   base, sword));
    };

    for (const char* food : {"", "x", "101", "108,103", "104", "105", "106", "108,108", "999", "112"})
        EXPECT_FALSE(feed(101, food)) << food;
    EXPECT_FALSE(feed(102, "108")) << "it is full";
    for (const char* items : {"", "114-2", "114-4", "115-3", "114-5,114--2", "114-4294967299", "114-2,113-1"})
        EXPECT_FALSE(rankUp(102, "", items)) << items;
    EXPECT_FALSE(rankUp(101, "", "114-3")) << "it isn't full";
    for (const char* medal : {"102", "103", "109"})
        EXPECT_FALSE(rankUp(102, medal, "114-2")) << medal;
    for (const int twin : {101, 103, 108})
        EXPECT_FALSE(learn(twin)) << twin;
    for (const char* items : {"113-0", "113-2", "114-1"}) {
        const std::string members = engine::Format(R"("medalNo": 101, "items": "{0}")", items);
        EXPECT_FALSE(ask(SkillUpFennikByItemRequest(), members) || ask(ExpUpFennikByItemRequest(), members)) << items;
    }
    for (const auto& [base, sword] : {std::pair{109, 110}, {109, 111}, {109, 113}, {102, 112}})
        EXPECT_FALSE(fuse(base, sword)) << base << " with " << sword;

    // Nothing of that has cost anything.
    EXPECT_TRUE(rankUp(102, "108", "114-2"));
    EXPECT_TRUE(fuse(109, 112));
    SkillUpFennikRequest lesson;
    lesson.medalNo = 101;
    lesson.delMedal = 107;
    const auto learnt = AskAnew<SkillUpFennikResponse>(lesson);
    EXPECT_TRUE(std::ranges::equal(learnt.delEquipItems, std::array{110})) << "the twin's sword goes with it";

    Work(ann, [](Call& call) { call.account().info.gold = 0; });
    EXPECT_FALSE(feed(101, "102"));
}

TEST_F(GameServerTest, NobodyReachesAnotherPlayersAccount) {
    Start();
    const UserNo ann = PreLogin("Ann", 0, "1").userNo;
    EXPECT_EQ(PreLogin("Ben", ann, "2").desc, Code::NoSuchAccount);
    EXPECT_EQ(PreLogin("", 1001, "3").desc, Code::BadRequest) << "nor one of the table's";

    GetAccountInfoRequest lookUp;
    lookUp.pID = "Ben";
    DeleteAccountSlotRequest deletion;
    deletion.pID = "Ann";
    deletion.userNo = ann;
    deletion.dk4a = Ask<GetAccountInfoResponse>(lookUp).dk4a;
    EXPECT_TRUE(Ask(deletion).IsFail());

    const std::string whole = HTTPPacketEncoder("GetVersion").EncodePacket(engine::ToJson(GetVersionRequest())).value();
    for (const std::string& bytes :
         {std::string(), whole.substr(0, 48), whole.substr(0, whole.size() - 16), whole + "x"})
        EXPECT_EQ(Post(bytes).status, 400);
}

TEST_F(GameServerTest, PayingAndGrantingFillTheReplyAndARefusalChangesNothing) {
    Start();
    const UserNo ann = PreLogin("Ann", 0, "1").userNo;
    const auto buy = [](std::int32_t swords) {
        return [swords](Call& call) {
            call.Pay(WealthType::Gold, 100);
            call.Grant(ItemType::Equip, Sword, swords);
        };
    };
    EXPECT_EQ(Work(ann, buy(50)), Code::ItemsFull);
    EXPECT_EQ(Work(ann, [](Call& call) { call.Pay(WealthType::Cash, 301); }), "E0040002");
    EXPECT_EQ(Work(ann, [](Call& call) { call.Pay(WealthType::Gold, -1); }), Code::BadRequest);
    EXPECT_EQ(Work(ann, [](Call& call) { call.Pay(ItemType::Char_Exp, Berry, 21); }), Code::NotOwned);
    const std::string bought = Work(ann, buy(1));
    EXPECT_TELLS(bought, R"({"gold":4900,"items":[{"isn":)");
    EXPECT_TELLS(bought, R"("itemID":20011,"qty":1,"grade":1,"encLv":0,"opt":"","equipYN":0,"lockYN":0}],)");
    EXPECT_EQ(Work(ann, [](Call& call) { call.Pay(ItemType::Char_Exp, Berry, 20); }), R"({"delEquipItems":[9]})");
    EXPECT_TELLS(Work(ann, [](Call& call) { call.Grant(ItemType::Char, 1012, 1); }), R"("itemType":600,"newYN":1)");

    EXPECT_TELLS(Work(ann, [](Call& call) { call.Pay(WealthType::Energy, 30); }), R"("eInfo":{"energy":0,)");
    EXPECT_EQ(Work(ann, [](Call& call) { call.Pay(WealthType::Energy, 1); }), "E0040006");
    m_server->MoveClock(30 * 86400);
    EXPECT_TELLS(Work(ann, [](Call&) {}), R"("eInfo":{"energy":30,)");

    // It comes back as fast after the clock was set back.
    Work(ann, [](Call& call) { call.Pay(WealthType::Energy, 30); });
    m_server->MoveClock(-86400);
    Work(ann, [](Call&) {});
    m_server->MoveClock(300);
    EXPECT_TELLS(Work(ann, [](Call&) {}), R"("eInfo":{"energy":1,)");
}

TEST_F(GameServerTest, NothingInUseIsSoldOrSpentAndNoNumberCountsTwice) {
    Start();
    // The medals 1 to 6, all in the lobby; the sword 7, the shield 8 and twenty berries, 9.
    const UserNo ann = PreLogin("Ann", 0, "1").userNo;
    Work(ann, [](Call& call) {
        call.account().lastSerial = 100;
        call.Grant(ItemType::Char, 1005, 2);
        call.Medal(101).lockYN = 1;
        call.Medal(1).eSlot = 8;
        call.Item(8).equipYN = 1;
    });
    const auto sellMedals = [&](const char* medals) {
        SellMedalRequest request;
        request.medalNo = medals;
        return AskAnew(request).desc;
    };
    const auto sellItems = [&](TableEnum::Inven type, const char* items) {
        SellItemRequest request(type, items);
        return AskAnew(request).desc;
    };
    const auto enchantSword = [&](const char* materials) {
        EnchantItemRequest request;
        request.targetItemIsn = 7;
        request.items = materials;
        return AskAnew(request).desc;
    };
    using enum TableEnum::Inven;
    EXPECT_EQ(sellMedals("102,101"), Code::InUse);
    EXPECT_EQ(sellMedals("102,2"), Code::InUse);
    EXPECT_EQ(sellMedals("102,102"), Code::NotOwned);
    EXPECT_EQ(sellItems(Equip, "7-1,8-1"), Code::InUse);
    EXPECT_EQ(sellItems(Etc, "9-15,9-15"), Code::NotOwned);
    EXPECT_EQ(sellItems(Etc, "9-4294967297"), Code::NotOwned);
    EXPECT_EQ(sellItems(Etc, "9--1"), Code::BadRequest);
    EXPECT_EQ(enchantSword("8-1"), Code::InUse);
    EXPECT_EQ(enchantSword("7-1"), Code::BadRequest);
    EXPECT_EQ(enchantSword("9-1"), Code::BadRequest);
    Work(ann, [](Call& call) {
        EXPECT_EQ(call.account().info.gold, 5000);
        EXPECT_TRUE(call.account().FindMedal(102) && call.account().FindItem(7));
        EXPECT_EQ(call.Item(9).qty, 20);
    });
}

TEST_F(GameServerTest, AnEnchantingTellsWhatIsLeftOfAStack) {
    constexpr std::int32_t Whetstone = 30801;
    Start();
    Work(PreLogin("Ann", 0, "1").userNo, [](Call& call) {
        call.account().lastSerial = 100;
        call.Grant(ItemType::Upgrade_Item, Whetstone, 9);
    });
    EnchantItemRequest request;
    request.targetItemIsn = 7;
    request.items = "101-5";
    const auto reply = AskAnew<EnchantItemResponse>(request);
    ASSERT_TRUE(reply.item && reply.items.size() == 1);
    EXPECT_EQ(reply.item->encLv, 1);
    EXPECT_EQ(reply.items[0]->qty, 4);
}

TEST_F(GameServerTest, AGoldenTrainsClearIsRankedWithThePlainOnes) {
    Start();
    const UserNo ann = PreLogin("Ann", 0, "1").userNo;
    Work(ann, [](Call& call) {
        RecordClear(call, call.RowOf<THStageList>(4010252), 9, {1});
        RecordClear(call, call.RowOf<THStageList>(4010202), 30, {1});
    });
    StageRankingViewRequest request(StageRankingTab::AllUsers, 4010202);
    const auto mine = AskAnew<StageRankingViewResponse>(request).myRankInfo;
    ASSERT_TRUE(mine);
    EXPECT_EQ(mine->clearInfo->cTime, 9);
    EXPECT_EQ(mine->clearInfo->rank, 1);

    // Nobody has them in the hall of fame, where they would count beside the plain ones.
    request.rankVal = 4010252;
    EXPECT_TRUE(AskAnew<StageRankingViewResponse>(request).topRanks.empty());
}

TEST_F(GameServerTest, TheGuideHearsOfEachThingOnce) {
    using enum TableEnum::HushelGuideType;
    Start();
    const UserNo user = PreLogin("ann", 0, "1").userNo;
    const auto news = [&] {
        std::set<TableEnum::HushelGuideType> kinds;
        Work(user, [&](Call& call) {
            for (const ChatHushel& each : NewsForGuide(call))
                kinds.insert(static_cast<TableEnum::HushelGuideType>(each.type));
        });
        return kinds;
    };
    EXPECT_EQ(news(), (std::set{ShopEvent, NewFriend}));
    EXPECT_TRUE(news().empty());
    Work(user, [](Call& call) {
        call.Own<Friendships>().askedBy.push_back(5001);
        call.Own<Friendships>().friends.push_back(5002);
        call.Of<WantedDungeon>(5002) = {.wantedID = 1, .until = call.now + 100};
        SendMail(call, call.userNo(), {.type = TableEnum::PostType::RewardWeeklyPvp, .itemID = 1});
    });
    EXPECT_EQ(news(), (std::set{PvpReward, WantedEvent, NewFriend}));
    EXPECT_TRUE(news().empty());
}

TEST_F(GameServerTest, ANicknameIsCheckedWhateverTheClientLetPass) {
    Start();
    Work(PreLogin("Ann", 0, "1").userNo, [](Call& call) { call.Grant(ItemType::Goods, 3, 1000); });
    for (const auto& [name, code] : {std::pair("", Code::BadRequest),
                                     {"Nut kin", "E0010004"},
                                     {"\u3000\u3000\u3000", "E0010004"},
                                     {"MyIdiot", "NICKNAME_MSG_FAIL2"},
                                     {"Nutkin", ""},
                                     {"Nutkin", "E0010005"}}) {
        ChangeUserNickRequest request(name);
        EXPECT_EQ(AskAnew(request).desc, code) << name;
    }
}

TEST_F(GameServerTest, ACharacterIsMadeOnceAndNotFromWhatIsSold) {
    Start();
    PreLogin("Ann", 0, "1");
    const std::tuple<const char*, const char*, const char*> cases[] = {{"Nut kin", "71011", "E0010004"},
                                                                       {"MyIdiot", "71011", "NICKNAME_MSG_FAIL2"},
                                                                       {"Nutkin", "71021", Code::NotOwned},
                                                                       {"", "71011", ""},
                                                                       {"Squirrel", "71011", Code::BadRequest}};
    for (const auto& [first, hair, code] : cases) {
        CreateUserCharacterRequest request;
        request.nick = Base64String::Convert(first);
        SetWornParts(request, UserPartsData::FromText(engine::Format("1.{0}.72011.73011.74011.75011.0.0", hair)));
        EXPECT_EQ(AskAnew(request).desc, code) << first;
    }
}

TEST_F(GameServerTest, AMedalsNameIsCheckedWhateverTheClientLetPass) {
    Start();
    PreLogin("Ann", 0, "1");
    const std::pair<const char*, const char*> cases[] = {{"", Code::BadRequest},
                                                         {"Elevenchars", Code::BadRequest},
                                                         {"Nut kin", "E0010004"},
                                                         {"\u3000\u3000\u3000", "E0010004"},
                                                         {"MyIdiot", "NICKNAME_MSG_FAIL2"},
                                                         {"ばかもの", "NICKNAME_MSG_FAIL2"},
                                                         {"Tenletters", ""}};
    for (const auto& [name, code] : cases) {
        ChangeMedalNameRequest request(name, 1);
        EXPECT_EQ(AskAnew(request).desc, code) << name;
    }
}

TEST_F(GameServerTest, DrawsFollowTheOddsThatAreTold) {
    constexpr int Purchases = 60;
    Start();
    Work(PreLogin("Ann", 0, "1").userNo, [](Call& call) {
        call.account().info.cash = 300 * Purchases;
        call.account().info.maxMedalCnt = 1000;
    });
    std::map<std::int32_t, double> expected;
    for (const auto& [pickID, draws] : {std::pair{5101, 9}, {5190, 1}}) {
        GetPickNoticeListRequest request;
        request.pickID = pickID;
        for (const auto& line : AskAnew<GetPickNoticeListResponse>(request).pNotices)
            if (line->labTy == TableEnum::lableType::Medal) expected[line->val] += line->prob / 1e6 * draws * Purchases;
    }

    GetGoodsListRequest list;
    BuyGoodsRequest tenDraws;
    tenDraws.goodsId = 5102;
    tenDraws.shopVersion = AskAnew<GetGoodsListResponse>(list).shopVersion;
    std::map<std::int32_t, int> drawn;
    for (int purchase = 0; purchase < Purchases; ++purchase) {
        const auto reply = AskAnew<BuyGoodsResponse>(tenDraws);
        ASSERT_EQ(reply.medals.size(), 10u);
        EXPECT_GE(reply.medals.back()->rank, static_cast<std::int32_t>(TableEnum::RANK::B_Rank));
        for (const auto& medal : reply.medals)
            ++drawn[medal->fennikID];
    }
    for (const auto& [character, count] : expected)
        EXPECT_NEAR(drawn[character], count, 4.5 * std::sqrt(count)) << character;
    EXPECT_EQ(drawn.size(), expected.size()) << "nothing comes that wasn't told";
}

TEST_F(GameServerTest, TheShopAndTheBookKeepTheirRulesWhateverTheClientLetPass) {
    Start();
    PreLogin("Ann", 0, "1");
    GetGoodsListRequest list;
    BuyGoodsRequest purchase;
    purchase.goodsId = 101;
    EXPECT_EQ(AskAnew(purchase).desc, "E0042000") << "from a list of another week";
    purchase.shopVersion = AskAnew<GetGoodsListResponse>(list).shopVersion;
    const std::pair<std::int32_t, const char*> purchases[] = {
        {101, ""},
        {101, "SHOP_DAILY_BUY_COUNT_3"},
        {5202, "E0042000"},       // the second step before the first
        {5301, Code::NotOwned},   // without a coin
        {701, "SHOP_BUY_FAIL_4"}, // an offer that wasn't made
        {304, "E0040002"},
    };
    for (const auto& [goodsId, code] : purchases) {
        purchase.goodsId = goodsId;
        EXPECT_EQ(AskAnew(purchase).desc, code) << goodsId;
    }
    CompleteGeneralPageRequest page;
    page.pgID = 1;
    EXPECT_EQ(AskAnew(page).desc, Code::NotOwned);
}

TEST_F(GameServerTest, DeedsCountForTheQuestsThatAskForThem) {
    const std::string sample = m_folder.Path() + "/sample";
    const auto write = [&](const std::string& folder, const char* name, std::string_view text) {
        std::filesystem::create_directories(sample + folder);
        ASSERT_TRUE(engine::Files::Write(sample + folder + name, text));
    };
    write("/accounts/", "starter.json", R"({"quests": [{"qID": 1}]})");
    write("/content/Assets/Resources/Table/", "GoalTable.csv",
          OneRow<THGoalTable>({{"goalCompleteType", 1}, {"goalValue1Type", 2}}));
    write("/content/Assets/Resources/Table/", "QuestList.csv",
          OneRow<THQuestList>({{"goal", 1}, {"goalValue1", 101}, {"goalComplete", 3}}));
    Start(sample);
    const UserNo ann = PreLogin("Ann", 0, "1").userNo;
    const auto count = [&](Call::Goal goal, std::int32_t stage) {
        return Work(ann, [=](Call& call) { call.Count(goal, 2, {{TableEnum::goalValueType::StageID, stage}}); });
    };
    EXPECT_EQ(count(Call::Goal::COUNT_CLEAR, 102), "{}");
    EXPECT_EQ(count(Call::Goal::COUNT_KILL, 101), "{}");
    EXPECT_TELLS(count(Call::Goal::COUNT_CLEAR, 101), R"({"quest":{"qInfo":[{"qID":1,"qcnt":2,"qst":0,)");
    EXPECT_TELLS(count(Call::Goal::COUNT_CLEAR, 101), R"("qcnt":3,"qst":1,)");
}

} // namespace
} // namespace standin
