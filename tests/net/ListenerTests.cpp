/*
 * Checks how a server reply travels from the session manager to the handlers that components
 * declare in their class tables. The small components at the top write each call into g_calls, and
 * Hear delivers a reply and returns what was written, in order. A table entry names a command and
 * a place in the sequence; the tests cover that order, the reply object that handlers share,
 * unreadable replies, and components that come, go or are pooled between and during deliveries.
 * The last ones cover ReserveListener, which collects replies for a component that doesn't exist
 * yet.
 */
#include "assets/pools/ObjectPoolMng.h"
#include "battle/pvp/BattleRecord.h"
#include "core/scene/SceneObjects.h"
#include "net/http/ForShow.h"
#include "net/http/ListeningComponent.h"
#include "net/http/ReserveListener.h"
#include "tests/ExpectedErrors.h"
#include "tests/core/ClientFixture.h"
#include "tests/net/CannedServer.h"

#include <set>

namespace game {
namespace {

using Calls = std::vector<std::string>;
// Global because the handlers belong to components that know nothing of the fixture. Hear empties
// it, so that each expectation shows the calls of one delivery.
Calls g_calls;

struct GoldReply : HttpResponsePacket {
    HTTP_RESPONSE(GoldReply)
    std::int64_t gold = 0;
};
CLASS_TABLE(GoldReply, FIELD(gold))

class Purse : public ListeningComponent {
    ENGINE_CLASS(Purse, ListeningComponent)
    void OnEarly(GoldReply& reply) { g_calls.push_back("early " + std::to_string(reply.gold++)); }
    // Shows that the reply is shared: OnEarly logs the gold and raises it by one afterwards, so a
    // 5 arrives here as 6.
    void OnLate(const GoldReply& reply) { g_calls.push_back("late " + std::to_string(reply.gold)); }
};
// Marks belong to the METHOD before them. OnLate is listed first but runs last, so that the order
// of the table can't pass for the sequence. NOT_INHERITED concerns OnLate alone: a SmallPurse
// hears just OnEarly, which listens for two commands.
CLASS_TABLE(Purse, METHOD(OnLate), PROTOCOL_METHOD("Pay", Last), NOT_INHERITED, METHOD(OnEarly),
            PROTOCOL_METHOD("Pay", First), PROTOCOL_METHOD("Earn", First))

class SmallPurse : public Purse {
    ENGINE_CLASS(SmallPurse, Purse)
};
CLASS_TABLE(SmallPurse)

class Till : public ListeningComponent {
    ENGINE_CLASS(Till, ListeningComponent)

public:
    void OnPay() {
        g_calls.push_back("till");
        if (deed) deed();
    }
    // What a test wants done in the middle of a delivery, between the First and the Last handlers:
    // throw, destroy another listener or look at the reply.
    std::function<void()> deed;
};
CLASS_TABLE(Till, METHOD(OnPay), PROTOCOL_METHOD("Pay", Fifth))

class SecondTill : public Till {
    ENGINE_CLASS(SecondTill, Till)
    void OnPayToo() {}
};
// Takes the place that the inherited OnPay already has, which must be reported as an error.
CLASS_TABLE(SecondTill, METHOD(OnPayToo), PROTOCOL_METHOD("Pay", Fifth))

/// Keeps a game log.
class Clerk : public ListeningComponent {
    ENGINE_CLASS(Clerk, ListeningComponent)
    void OnPay(const GoldReply&) { g_calls.push_back("clerk"); }
};
// This place comes behind Last. A handler here that can't read the reply doesn't turn it into a
// failure for the others.
CLASS_TABLE(Clerk, METHOD(OnPay), PROTOCOL_METHOD("Pay", ZTLogPost))

class Sign : public ListeningComponent {
    ENGINE_CLASS(Sign, ListeningComponent)
    void OnPay(const GoldReply& reply) { g_calls.push_back("sign " + std::to_string(reply.gold)); }
};
CLASS_TABLE(Sign, METHOD(OnPay), FOR_SHOW, PROTOCOL_METHOD("Pay", First))

/// Leaves its listener behind: its destruction step doesn't call the base's.
class SloppyClerk : public Clerk {
    ENGINE_CLASS(SloppyClerk, Clerk)
    void OnDestroy() override {}
};
CLASS_TABLE(SloppyClerk)

/// Knows nothing of pools, which repeat its creation step alone.
class Bell : public Listening<engine::Component> {
    ENGINE_CLASS(Bell, Listening<engine::Component>)
    void OnPay() { g_calls.push_back("bell"); }
};
CLASS_TABLE(Bell, METHOD(OnPay), PROTOCOL_METHOD("Pay", UIEvent))

class ListenerTest : public ClientFixture {
protected:
    template <class T>
    static engine::Ref<T> Make() {
        return engine::GameObject::Make("Listener")->AddComponent<T>();
    }
    // Deliver runs the session manager's Update before it hands over the reply, so components made
    // just before the call are already heard from. The default gold of 5 is what most expectations
    // count from.
    Calls Hear(const char* command, const char* json = R"({"gold": 5})") {
        m_server.Deliver(command, json);
        return std::exchange(g_calls, {});
    }

    CannedServer m_server;
};

TEST_F(ListenerTest, HandlersRunByTheirSequenceAndShareTheReply) {
    const auto purse = Make<Purse>();
    Make<Till>();
    EXPECT_EQ(Hear("Pay"), (Calls{"early 5", "till", "late 6"}));
    EXPECT_EQ(Hear("Earn", R"({"gold": 8})"), Calls{"early 8"});
    EXPECT_EQ(Hear("Other"), Calls{});

    SessionManager::Instance().RequestHttpPost<GoldReply>(HttpRequestPacket("Earn"), [](bool, const GoldReply& reply) {
        g_calls.push_back("callback " + std::to_string(reply.gold));
    });
    m_server.Reply(R"({"gold": 8})");
    EXPECT_EQ(std::exchange(g_calls, {}), (Calls{"early 8", "callback 9"})) << "it is read once for all";
    // OnEarly raised the shared object to 9, but the listener reads the reply anew from what it
    // has kept and gets the 8 that the server sent.
    const auto later = std::static_pointer_cast<GoldReply>(purse->Listener()->httpReply().As(GoldReply::Class()));
    EXPECT_EQ(later->gold, 8) << "what they shared isn't kept for as long as a listener holds the reply";
}

/// Else some would go on as after a success, and others would hear nothing.
TEST_F(ListenerTest, AReplyThatOneCantTakeIsAFailureForAll) {
    const auto till = Make<Till>();
    // Logs the code that handlers get to see; an empty text stands for a success.
    till->deed = [&] { g_calls.push_back(till->Listener()->httpHeader().desc); };
    Make<Clerk>();
    const char* unreadable = R"({"gold": "much"})";
    const auto sign = Make<Sign>();
    EXPECT_EQ(Hear("Pay"), (Calls{"sign 5", "till", "", "clerk"}));
    // Clerk and Sign can't read the gold and are left out, but the Till still sees a success.
    EXPECT_EQ(Hear("Pay", unreadable), (Calls{"till", ""})) << "a log alone is no reason, and what is for show neither";
    engine::DestroyNow(&sign->Owner());

    const auto purse = Make<Purse>();
    // The Purse does count. Now everybody is called with a failure, including the Clerk, and those
    // who want a GoldReply get one with the default gold: 0 for OnEarly, 1 for OnLate after the
    // increment.
    EXPECT_EQ(Hear("Pay", unreadable), (Calls{"early 0", "till", "E9999998", "late 1", "clerk"}));
    // The server's own code stays and isn't replaced by the one for unreadable replies.
    EXPECT_EQ(Hear("Pay", R"({"err": 1, "desc": "E1234567", "gold": "much"})"),
              (Calls{"early 0", "till", "E1234567", "late 1", "clerk"}));
    engine::DestroyNow(&purse->Owner());
    EXPECT_EQ(Hear("Pay", unreadable), (Calls{"till", ""}));

    SessionManager::Instance().RequestHttpPost<GoldReply>(
        HttpRequestPacket("Pay"), [](bool result, const GoldReply&) { g_calls.push_back(result ? "good" : "bad"); });
    // With the Purse gone, it is the callback's wish for a GoldReply that makes this a failure.
    // The callback comes behind the listeners, even behind the Clerk.
    m_server.Reply(unreadable);
    EXPECT_EQ(std::exchange(g_calls, {}), (Calls{"till", "E9999998", "clerk", "bad"}));
}

TEST_F(ListenerTest, AnErrorCostsOnlyItsOwnHandler) {
    Make<Purse>();
    const auto till = Make<Till>();
    const ExpectedErrors expected("jammed");
    till->deed = [] { throw engine::Error("jammed"); };
    EXPECT_EQ(Hear("Pay"), (Calls{"early 5", "till", "late 6"}));
}

TEST_F(ListenerTest, ChangesHoldFromTheNextFrameButTheDestroyedHearNothing) {
    const auto payAtOnce = [] {
        // Goes around Deliver and therefore around its Update, so the reply meets the listeners as
        // they stood after the last one.
        SessionManager::Instance().RecursiveRecvHttpPacket(R"({"command": "Pay", "err": 0})");
        return std::exchange(g_calls, {});
    };
    const auto till = Make<Till>();
    EXPECT_EQ(payAtOnce(), Calls{});

    const auto purse = Make<Purse>();
    SessionManager::Instance().Update();
    till->Listener()->Finalization();
    till->deed = [&] { engine::DestroyNow(&purse->Owner()); };
    // The Till has asked to leave but is still called until the next Update. The Purse is
    // destroyed between its two handlers, so OnLate doesn't follow. The reply has no gold, hence
    // the 0.
    EXPECT_EQ(payAtOnce(), (Calls{"early 0", "till"}));

    Make<SmallPurse>();
    EXPECT_EQ(Hear("Pay"), Calls{"early 5"});
}

TEST_F(ListenerTest, DestructionEndsListeningWhateverAComponentsOwnStepDoes) {
    const auto till = Make<Till>();
    const auto clerk = Make<SloppyClerk>();
    EXPECT_EQ(Hear("Pay"), (Calls{"till", "clerk"}));
    till->deed = [&] { engine::DestroyNow(&clerk->Owner()); };
    EXPECT_EQ(Hear("Pay"), Calls{"till"});
}

TEST_F(ListenerTest, ACopyFromThePoolListensEachTimeThatItIsTaken) {
    ObjectPoolMng::Instance().InitializeActiveScenePool();
    const auto counter = engine::GameObject::Make("Counter");
    // Switched off before it gets its components, so that the template itself stays silent: one
    // bell and one clerk are expected, both from the copy.
    counter->SetActive(false);
    counter->AddComponent<SloppyClerk>();
    counter->AddComponent<Bell>();
    // The first round makes the copy; the later ones show that it listens again after it has been
    // given back.
    for (int use = 0; use < 3; ++use) {
        const auto copy = SundriesFunc::Instantiate(counter);
        RunFrame();
        EXPECT_EQ(Hear("Pay"), (Calls{"bell", "clerk"})) << use;
        SundriesFunc::DestroyImmediate(copy);
        EXPECT_EQ(std::ranges::count(Hear("Pay"), "clerk"), 0) << "it lies in its pool";
    }
}

TEST_F(ListenerTest, AHandlerWithoutParametersMayLookAtTheReply) {
    const auto till = Make<Till>();
    EXPECT_EQ(till->Listener()->httpHeader().desc, "");
    till->deed = [&] { g_calls.push_back(till->Listener()->httpHeader().desc); };
    EXPECT_EQ(Hear("Pay", R"({"desc": "thanks"})"), (Calls{"till", "thanks"}));
}

TEST_F(ListenerTest, TwoHandlersCantShareAPlace) {
    // Has to exist before the component does, or the logged error would fail the test.
    const ExpectedErrors expected("Duplicated Method Sequence : Pay, Fifth");
    Make<SecondTill>();
}

// A misspelt command would only never be heard.
TEST_F(ListenerTest, SomebodySaysEveryCommandThatTheClientListensFor) {
    engine::Classes::RegisterListed();
    // The transparent comparison lets contains() take a string_view without making a string of it.
    std::set<std::string, std::less<>> requests;
    for (const engine::ClassTable* type : engine::Classes::DerivedFrom(HttpRequestPacket::Class())) {
        if (!type->make) continue;
        // The command is set by a request's constructor, so an object of each class has to be made
        // to learn it. The table that made it also destroys it. Classes without a make are
        // skipped.
        auto* const request = static_cast<HttpRequestPacket*>(type->make());
        requests.insert(request->command);
        type->destroy(request);
    }
    const auto isSaid = [&](std::string_view command) {
        const engine::ClassTable* const message = engine::Classes::Find(command);
        return requests.contains(command) || (message && message->Is(ProtoBufMessage::Class())) ||
               BattleRecord::IsUnitCommand(command) || command == "OnTriggerEvent";
    };
    for (const engine::ClassTable* listener : engine::Classes::All())
        for (const engine::Member& mark : listener->members)
            if (std::string_view(mark.name) == "ProtocolMethod" && mark.kind == engine::Member::Kind::Mark &&
                !listener->Is(Purse::Class()) && !listener->Is(Till::Class()) && !listener->Is(Clerk::Class()) &&
                !listener->Is(Bell::Class()))
                EXPECT_TRUE(isSaid(mark.text)) << listener->name << " listens for " << mark.text;
}

TEST_F(ListenerTest, AReserveHandsOverWhatItsTargetMissed) {
    ReserveListener reserve(SmallPurse::Class());
    Hear("Pay", R"({"gold": 1})");
    Hear("Earn", R"({"gold": 20})");
    const auto purse = Make<SmallPurse>();
    EXPECT_EQ(Hear("Pay", R"({"gold": 300})"), Calls{"early 300"});
    reserve.Flush(*purse);
    // The reply with 300 isn't handed over again, since the Purse heard it itself. What it missed
    // comes in the order of arrival.
    EXPECT_EQ(g_calls, (Calls{"early 1", "early 20"}));

    reserve.Dispose();
    EXPECT_FALSE(SessionManager::Instance().needCollectAdvanceListener());
}

TEST_F(ListenerTest, AReserveKeepsWhatCameByASocketToo) {
    ReserveListener reserve(Till::Class());
    // No Deliver is used here, so the test calls Update itself before the packet comes in.
    SessionManager::Instance().Update();
    SessionManager::Instance().RecursiveRecvPacket("Pay", "coins");
    const auto till = Make<Till>();
    till->deed = [&] { g_calls.push_back(till->Listener()->socketPacket().body.datas); };
    reserve.Flush(*till);
    EXPECT_EQ(std::exchange(g_calls, {}), (Calls{"till", "coins"}));
}

} // namespace
} // namespace game
