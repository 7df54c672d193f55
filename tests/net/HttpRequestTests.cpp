#include "net/http/HttpRequest.h"

#include "net/http/PacketCodec.h"
#include "net/packets/AccountPackets.h"
#include "sample/servers/StandInServer.h"
#include "tests/core/ClientFixture.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {
namespace {

using Heard = std::vector<std::string>;

class HttpRequestTest : public ClientFixture {
protected:
    HttpRequestTest() {
        m_server.Handle("/", [](const standin::Request&) { return standin::Response{200, R"({"err":0})", {}}; });
    }

    // A success is recorded as the bare command, a failure as the command and its code, such as
    // "GetVersion E9999999". A request that is dropped without a callback leaves no line.
    void Post(const HttpRequestPacket& request) {
        m_queue->Post(m_server.Url("/"), request, [this](const HttpRequestResult& result) {
            const HttpResponsePacket reply = result.GetResponse<HttpResponsePacket>().value();
            m_heard.push_back(reply.command + (result.result ? "" : " " + reply.desc));
        });
    }
    /// Seconds pass quickly, for the waits between retries.
    void WaitUntil(const std::function<bool()>& isSo) override {
        // The condition is looked at before and after the frame, so a state that already holds
        // costs no extra 0.2 seconds. ASSERT_TRUE leaves just this helper when time runs out; the
        // test itself goes on behind the call.
        ASSERT_TRUE(RunUntil([&] { return isSo() || (RunFrame(0.2), isSo()); }));
    }
    void WaitUntilIdle() {
        WaitUntil([&] { return m_queue->requestRoutineCount() == 0 && m_queue->packetQueue().empty(); });
    }
    void WaitForBox() {
        WaitUntil([] { return static_cast<bool>(MessageBox::openedView()); });
    }
    // Refused requests count too, which is how the tests see retries.
    int Posts() const { return m_server.RequestCount("/"); }

    standin::Server m_server;
    engine::Ref<HttpRequest> m_queue = HttpRequest::Instance();
    Heard m_heard;
};

TEST_F(HttpRequestTest, RetriesThenAsksAndGivingUpDropsTheRest) {
    m_server.SetFault("/", {.kind = standin::Fault::Kind::Refuse});
    Post(GetVersionRequest());
    Post(GetAccountInfoRequest());
    WaitForBox();
    EXPECT_EQ(Posts(), 5) << "the first, one at once, and three at the interval";

    MessageBox::openedView()->OnClickPositiveButton();
    WaitForBox();
    EXPECT_EQ(Posts(), 6);
    MessageBox::Clear();
    WaitForBox();
    EXPECT_EQ(Posts(), 7) << "a box that was swept away doesn't stall the queue";

    MessageBox::openedView()->OnClickNegativeButton();
    WaitUntilIdle();
    Post(PreLoginRequest());
    WaitUntilIdle();
    EXPECT_EQ(Posts(), 9) << "once given up, a request gets one retry and no box";
    // GetAccountInfo is missing on purpose: it waited behind GetVersion and went with it when the
    // player gave up, without a callback. PreLogin was posted later and is heard, after the try
    // and the one retry that took the count from 7 to 9.
    EXPECT_EQ(m_heard, (Heard{"GetVersion E9999999", "PreLogin E9999999"}));

    m_server.ClearFaults();
    Post(GetVersionRequest());
    WaitUntilIdle();
    EXPECT_FALSE(m_queue->lostConnect());
}

TEST_F(HttpRequestTest, FailuresWithoutRetriesDontHoldUpTheNext) {
    // The fault lasts for one request, so GetNotice meets the 500 and GetVersion gets a proper
    // answer. Login fails while it is being encoded and doesn't reach the server, hence two posts
    // for three results.
    m_server.SetFault("/", {.kind = standin::Fault::Kind::Answer, .answer = {500, "", {}}, .times = 1});
    Post(HttpRequestPacket("GetNotice", {.doNotRetry = true}));
    Post(LoginRequest()); // there is no key for it
    Post(GetVersionRequest());
    WaitUntilIdle();
    EXPECT_EQ(m_heard, (Heard{"GetNotice E1234567", "Login E9999999", "GetVersion"}));
    EXPECT_EQ(Posts(), 2);
}

TEST_F(HttpRequestTest, ACommandWithoutAClassSendsNumbersAsNumbers) {
    engine::JsonValue::Members parameters;
    parameters["count"] = "12";
    // A number would lose the leading zeros, so this stays text, while "12" above turns into 12.
    // List items are treated in the same way, one by one.
    parameters["code"] = "0012";
    parameters["note"] = nullptr;
    parameters["ids"] = engine::JsonValue::List({"1", "x"});
    m_queue->Post(m_server.Url("/"), "GetVersion", nullptr, parameters);
    EXPECT_EQ(m_queue->packetQueue().back().jsonDatas.ToText(),
              R"({"command":"GetVersion","count":12,"code":"0012","note":"","ids":[1,"x"]})");
}

/// The server has done what was asked, and knows the same request for a retry.
TEST_F(HttpRequestTest, WhatIsAnsweredWithRubbishIsAskedForAgain) {
    // Sound JSON followed by enough blanks to pass the limit by nine bytes, so that its length is
    // the sole reason to refuse it.
    const std::string endless = R"({"err":0})" + std::string(HTTPPacketDecoder::LargestReply, ' ');
    std::vector<std::string> requests;
    m_server.Handle("/", [&](const standin::Request& request) {
        requests.push_back(request.body);
        const std::string answers[] = {"<html></html>", endless, R"({"err":0})"};
        // The request is already in the list here: the first gets the HTML, the second the endless
        // reply, the third and later ones the good answer. Clearing the list starts this over for
        // GetNotice.
        return standin::Response{200, answers[std::min<std::size_t>(requests.size(), 3) - 1], {}};
    });
    Post(GetVersionRequest());
    WaitUntilIdle();
    EXPECT_EQ(m_heard, Heard{"GetVersion"});
    EXPECT_EQ(requests, std::vector(3, requests.front()));

    requests.clear();
    Post(HttpRequestPacket("GetNotice", {.doNotRetry = true}));
    WaitUntilIdle();
    EXPECT_EQ(m_heard.back(), "GetNotice E1234567") << "of which the player isn't told";
}

TEST_F(HttpRequestTest, QuittingWaitsForTheRequestUnlessItIsDropped) {
    m_server.SetFault("/", {.kind = standin::Fault::Kind::Stall, .bytes = 2});
    Post(GetVersionRequest());
    Post(GetVersionRequest());
    WaitUntil([&] { return Posts() == 1; });
    engine::Engine::Quit();
    RunFrame();
    EXPECT_FALSE(engine::Engine::IsQuitting());

    // Empties the queue without calling anybody back, so nothing holds up the quitting any longer
    // and m_heard stays empty for both requests.
    m_queue->Initialize();
    RunFrame();
    EXPECT_TRUE(engine::Engine::IsQuitting());
    EXPECT_EQ(m_heard, Heard{});
}

TEST_F(HttpRequestTest, WhoLeavesIsNotKeptByAServerThatIsAway) {
    m_server.SetFault("/", {.kind = standin::Fault::Kind::Refuse});
    Post(GetVersionRequest());
    WaitForBox();
    engine::Engine::Quit();
    WaitUntil([] { return engine::Engine::IsQuitting(); });
    EXPECT_EQ(Posts(), 5) << "it isn't asked again";
}

TEST_F(HttpRequestTest, ALineThatBreaksAsThePlayerLeavesLosesNothing) {
    m_server.SetFault("/", {.kind = standin::Fault::Kind::Refuse, .times = 1});
    Post(GetVersionRequest());
    RunFrame();
    engine::Engine::Quit();
    ASSERT_FALSE(engine::Engine::IsQuitting());
    WaitUntil([] { return engine::Engine::IsQuitting(); });
    // The retry went out and was answered after Quit, before the engine really began to quit.
    EXPECT_EQ(m_heard, Heard{"GetVersion"});
}

} // namespace
} // namespace game
