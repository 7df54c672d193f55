/*
 * Follows requests and replies through the session manager: what a request carries, what callers,
 * waiting operations and the player learn of the answer, and what a reply changes in the session
 * and the clock. CannedServer takes the place of the network, so a test posts, looks at the queue
 * and answers by hand. ConfirmBox and Resets then show what the player was told and whether
 * confirming it leads to a reset. Most tests use Reply or Deliver, while those on broken replies
 * call Receive directly.
 */
#include "core/time/TimeManager.h"
#include "net/http/PacketCodec.h"
#include "net/login/NetworkFrame.h"
#include "net/login/NetworkFramePackets.h"
#include "net/packets/MailPackets.h"
#include "state/UserInfoTF.h"
#include "tests/core/ClientFixture.h"
#include "tests/net/CannedServer.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {
namespace {

using namespace NetworkFramePackets;

struct DailyRequest : HttpRequestPacket {
    HTTP_REQUEST(DailyRequest, "Daily", .cooltimeType = CooltimeType::OnceADay)
    std::int32_t count = 2;
    // Left unset, it is sent as an empty text and not left out.
    engine::NullableText note;
};
CLASS_TABLE(DailyRequest, FIELD(count), FIELD(note))

class SessionManagerTest : public ClientFixture {
protected:
    // The result is empty if there is a frame already, since the new one then gives way.
    static engine::Ref<NetworkFrame> MakeFrame() {
        return engine::GameObject::Make("Net")->AddComponent<NetworkFrame>();
    }

    /// The text of the box that comes up, which is then confirmed; "-" for none.
    std::string ConfirmBox() {
        // Clears the reset type first, so that Resets afterwards tells what this box's button did
        // and not what an earlier one left.
        UI::Manager::ResetAndShowFirstSplash(UI::ResetType::None);
        m_engine->RunFrames(3);
        const engine::Ref<MessageBox> box = MessageBox::openedView();
        if (!box) return "-";
        // Copied before the click, which closes the box.
        const std::string message = box->message();
        box->OnClickPositiveButton();
        return message;
    }
    static bool Resets() { return UI::Manager::resetType() == UI::ResetType::Normal; }

    CannedServer m_server;
    SessionManager& m_session = SessionManager::Instance();
};

TEST_F(SessionManagerTest, PreLoginGivesLaterRequestsTheirSession) {
    const auto body = [&] {
        m_session.RequestHttpPost(DailyRequest());
        engine::JsonValue json = m_server.Posted().back().jsonDatas;
        // The cKey differs from request to request, so it is checked roughly and then replaced by
        // 0 for the comparison of the text.
        EXPECT_GT(std::exchange(json["cKey"], 0).AsInt64(), 630'000'000'000'000'000);
        return json.ToText();
    };
    MakeFrame();
    EXPECT_EQ(body(), R"({"command":"Daily","sessID":"","userNo":0,"cKey":0,"count":2,"note":""})");

    // The server's sessID is taken apart: "0012" becomes the session ID, and the remaining
    // "abcdefgh" together with the last eight characters of clientID gives the key of 16.
    m_server.Deliver("PreLogin", R"({"sessID": "0012abcdefgh", "clientID": "AnnABCDEFGH", "userNo": 7})");
    // A refused login must leave the session as it is: user 7 stays, and the ID and key do too.
    m_server.Deliver("PreLogin", R"({"err": 1, "desc": "E1234567", "sessID": "forged-and-refused", "userNo": 9})");
    EXPECT_EQ(body(), R"({"command":"Daily","sessID":"0012","userNo":7,"cKey":0,"count":2,"note":""})");
    EXPECT_EQ(HTTPPacketEncoder::sessID, "0012");
    EXPECT_EQ(HTTPPacketEncoder::aesKey, "abcdefghABCDEFGH");
}

TEST_F(SessionManagerTest, WhatIsRarelyAskedForIsWaitedForToo) {
    using Operation = std::shared_ptr<AbstractAsyncOperation>;
    const auto changeAccount = []() -> Operation { return SendChangeAccountAsyncOperation::Start("Ann", "Bob", 5); };
    const std::string accounts = R"({"oldPID":"Ann","newPID":"Bob","channelCode":5})";
    // Each case has the command, what starts it and the body that it should send. For the deck,
    // the second number of each ID is sent, so {7, 3}, {}, {7, 1} becomes 3, 0, 1, and the places
    // left over are 0.
    const std::tuple<const char*, std::function<Operation()>, std::string> cases[] = {
        {"GetVersion", &SendGetVersionAsyncOperation::Start,
         R"({"ver":")" + engine::SystemFacts::Current().applicationVersion + "\"}"},
        {"ChangeAccountWoSess", changeAccount, accounts},
        {"ChangeAccount", changeAccount, accounts},
        {"ChangeLobbyDeck",
         [] { return ChangeLobbyDeckAsyncOperation::Start(std::array<unique::id, 6>{{{7, 3}, {}, {7, 1}}}); },
         R"({"medalNo1":3,"medalNo2":0,"medalNo3":1,"medalNo4":0,"medalNo5":0,"medalNo6":0})"},
        {"NonSyncPVPGetTopRankList", [] { return SendNonSyncPVPGetTopRankList::Start(4); }, R"({"tier":4})"},
    };
    MakeFrame();
    for (const auto& [command, start, body] : cases) {
        // The same operation sends one of two commands, depending on whether somebody is logged
        // in. The comparison needs a std::string, since two char pointers would be compared by
        // address.
        UserInfoTF::login = command == std::string("ChangeAccount");
        const Operation operation = start();
        EXPECT_EQ(m_server.Commands(), std::vector<std::string>{command});
        EXPECT_EQ(m_server.LastBody(), body);
        EXPECT_TRUE(operation->keepWaiting());
        m_server.Reply();
        EXPECT_FALSE(operation->keepWaiting()) << command;
    }
}

TEST_F(SessionManagerTest, SingletonsListenAgainUnderANewFrame) {
    const engine::Ref<TimeManager> time = TimeManager::Instance();
    const engine::Ref<NetworkFrame> first = MakeFrame();
    EXPECT_FALSE(MakeFrame()) << "a second frame gives way";
    m_server.Deliver("RenewTime", R"({"day": 2})");
    EXPECT_EQ(time->dayOfWeek(), 2);

    engine::DestroyNow(&first->Owner());
    MakeFrame();
    // Another day than before, because a TimeManager that had stopped listening would still say 2.
    m_server.Deliver("RenewTime", R"({"day": 3})");
    EXPECT_EQ(time->dayOfWeek(), 3);
}

TEST_F(SessionManagerTest, RequestsEndWithTheirFrame) {
    const engine::Ref<NetworkFrame> frame = MakeFrame();
    m_session.RequestHttpPost(DailyRequest());
    engine::DestroyNow(&frame->Owner());
    EXPECT_TRUE(m_server.Posted().empty());
}

TEST_F(SessionManagerTest, TellsCallersOfRepliesAsTheyAre) {
    struct Case {
        const char* reply;
        std::string heard;
    };
    // The expected text lists result, err, desc and succ. In the first case desc is an object: its
    // succ of 5 is read as if it stood outside, and desc itself becomes empty, which leaves two
    // blanks in a row. Replies without an err, or with a succ that can't be read, come out as -1
    // and E9999998.
    for (const Case& each :
         {Case{R"({"err": 0, "now": 5000000000, "desc": {"succ": 5}})", "good 0  5"},
          Case{R"({"err": 0, "desc": [], "succ": 6})", "good 0  6"},
          Case{R"({"err": 3, "desc": "E1234567"})", "bad 3 E1234567 0"},
          Case{R"({"err": 0, "succ": []})", "bad -1 E9999998 0"}, Case{R"({"succ": 1})", "bad -1 E9999998 0"},
          Case{"[0]", "bad -1 E9999998 0"}, Case{"<html>", "bad -1 E9999998 0"}, Case{"", "bad -1 E9999998 0"}}) {
        std::string heard;
        m_session.RequestHttpPost<LogoutResponse>(LogoutRequest(), [&](bool result, const LogoutResponse& reply) {
            heard = engine::Format("{0} {1} {2} {3}", result ? "good" : "bad", reply.err, reply.desc, reply.succ);
        });
        // Reply would insist on valid JSON and add a missing "err", which would hide the very
        // cases meant here. The request stays in the queue, so back() is the one just posted.
        HttpRequest::Instance()->Receive(m_server.Posted().back(), each.reply);
        EXPECT_EQ(heard, each.heard) << each.reply;
        EXPECT_EQ(TimeManager::Instance()->lastServerNow(), 5'000'000'000) << "a reply without a time keeps the clock";
    }
}

TEST_F(SessionManagerTest, AReplyThatNoListenerCanHearIsNoSuccess) {
    // Optional, so that a callback that didn't come can't be taken for a failure that was
    // reported.
    std::optional<bool> heard;
    m_session.RequestHttpPost(LogoutRequest(), [&](bool result) { heard = result; });
    m_server.Reply(R"({"now": "soon"})");
    EXPECT_EQ(heard, false);
}

TEST_F(SessionManagerTest, ThePlayerIsNotToldOfAFailureInTheBackground) {
    for (const char* reply :
         {"<html>", "{}", R"({"err": 0, "now": "soon"})", R"({"err": 0, "unreadMailCount": "many"})"}) {
        m_session.RequestHttpPost<AccessRewardResponse>(AccessRewardRequest(), [](bool, const auto&) {});
        // Received directly, because Reply would add an err of 0 to "{}" and make a success of it.
        HttpRequest::Instance()->Receive(m_server.Posted().back(), reply);
        EXPECT_EQ(ConfirmBox(), "-") << reply;
    }
}

TEST_F(SessionManagerTest, TimesOutsideTheCalendarAreNotTaken) {
    const engine::Ref<TimeManager> time = TimeManager::Instance();
    m_server.Deliver("RenewTime", R"({"now": 1700006400})");
    // The ends of the 64-bit range, with which sums and differences would overflow. The clock
    // keeps the earlier time, and without a midnight nothing remains until it.
    m_server.Deliver("RenewTime", R"({"now": 9223372036854775807, "midnight": -9223372036854775807})");
    EXPECT_EQ(time->lastServerNow(), 1700006400);
    EXPECT_EQ(time->remainSecondToNextMidnight(), 0);
}

TEST_F(SessionManagerTest, OnlyASuccessStartsTheCooltime) {
    const auto isSent = [&](bool forcibly = false) {
        bool isCalledBack = false;
        m_session.RequestHttpPostWithCooltime(forcibly, DailyRequest(), [&](const HttpRequestResult& result) {
            // A request that the cooltime holds back is called back at once with an empty
            // response. The others are answered after this lambda has returned, when isCalledBack
            // is gone, so their callbacks mustn't touch it.
            if (result.response.empty()) isCalledBack = true;
        });
        // Holds only if the queue was empty before, so each request that is sent has to be
        // answered before the next call.
        EXPECT_EQ(isCalledBack, m_server.Posted().empty());
        return !isCalledBack;
    };
    ASSERT_TRUE(isSent());
    m_server.Refuse("E1234567");
    ASSERT_TRUE(isSent());
    m_server.Reply(R"({"now": 1700006400})");
    EXPECT_FALSE(isSent());
    // Forcing sends the request although the cooltime is running.
    ASSERT_TRUE(isSent(true));
    m_server.Reply();
    TimeManager::Instance()->SetServerNow(1700006400 + TimeManager::DaySecond);
    EXPECT_TRUE(isSent());
}

TEST_F(SessionManagerTest, EachCodeHasItsBoxAndItsWayOn) {
    struct Case {
        const char* reply;
        const char* message;
        bool resets;
    };
    UserInfoTF::login = true;
    // The same E1234567 shows no box with an err of -1, but a blockMsg brings one up; that text
    // comes as Base64 and is shown decoded. An err that isn't a number counts as an unreadable
    // reply.
    for (const Case& each : {Case{R"({"err": -1, "desc": "E9999999"})", "E9999999", true},
                             Case{R"({"err": -1, "desc": "E1234567"})", "-", false},
                             Case{R"({"err": 1, "desc": "E7654321"})", "E7654321", false},
                             Case{R"({"err": 1, "desc": "E0050025"})", "E0050025", true},
                             Case{R"({"err": 1, "desc": "E0050024"})", "SANCTION_POP_MSG", true},
                             Case{R"({"err": 1, "desc": "E1234567", "blockMsg": "R28gaG9tZQ=="})", "Go home", true},
                             Case{R"({"err": "x"})", "E9999998", false}}) {
        m_server.Deliver("Any", each.reply);
        // Has to come before Resets, since it is the click on the box that asks for the reset.
        EXPECT_EQ(ConfirmBox(), each.message) << each.reply;
        EXPECT_EQ(Resets(), each.resets) << each.reply;
    }
}

TEST_F(SessionManagerTest, NobodyWaitsForARequestThatWasDropped) {
    const auto isWaiting = [&] { return m_session.RequestHttpPostAsync(DailyRequest()); };
    // Posted in this order, and replies go to the oldest: the first succeeds, the second is
    // refused, and the third is still waiting when the queue is emptied.
    const auto answered = isWaiting(), refused = isWaiting(), dropped = isWaiting();
    m_server.Reply();
    m_server.Refuse("E7654321");
    EXPECT_TRUE(dropped->keepWaiting());
    HttpRequest::Instance()->Initialize(); // as on the way back to the title
    // A dropped request has no result at all, which callers can tell from a refusal.
    for (const auto& [request, result] : {std::pair(answered, std::optional(true)), {refused, false}, {dropped, {}}}) {
        EXPECT_FALSE(request->keepWaiting());
        EXPECT_EQ(request->Result(), result);
    }
}

TEST_F(SessionManagerTest, NoReplyStrandsTheLogin) {
    // Two refusals, then two replies that count as successes, as Reply adds the err, but hold
    // something unreadable.
    for (const char* reply : {R"({"err": 1, "desc": "E7654321"})", R"({"err": 1, "desc": "W0060021"})",
                              R"({"medals": 3})", R"({"now": "soon"})"}) {
        engine::RoutineHandle step =
            engine::AsyncStepExecutor::Start(WaitAsLoginStep(SendLoginAsyncOperation::Start("Ann")));
        m_server.Reply(reply);
        EXPECT_NE(ConfirmBox(), "-") << reply;
        EXPECT_TRUE(Resets()) << reply;
        // One failure brings up one box. This call also clears the reset type for the next round,
        // so Resets has to be asked before it.
        EXPECT_EQ(ConfirmBox(), "-") << reply;
        // The step stays where it is and doesn't let the login go on; the reset takes over from
        // there. It is stopped by hand so that it doesn't run into the next round.
        EXPECT_TRUE(step.IsRunning()) << reply;
        step.Stop();
    }
}

TEST_F(SessionManagerTest, OnlyThePlayersOwnLookUpIsKept) {
    const engine::Ref<UserInfoTF> user = MakeHolder<UserInfoTF>();
    // The foreign look-up comes first, because slots kept from the player's own would spoil the
    // expected 0.
    for (const bool isMine : {false, true}) {
        const auto lookUp = SendGetAccountInfoAsyncOperation::Start("Ann", isMine);
        m_server.Reply(R"({"dk4a": "key", "userSlots": [{"slot": 2, "userNo": 7}]})");
        EXPECT_FALSE(lookUp->keepWaiting());
        EXPECT_EQ(lookUp->response().GetUserNo(2), 7);
        EXPECT_EQ(user->userSlotCount(), isMine ? 1 : 0);
    }
}

} // namespace
} // namespace game
