/*
 * These tests drive the static Log and check what registered listeners hear, in what order and on
 * which thread. SetUp makes the test's own thread the main one, listeners are added through Listen
 * or Record, and TearDown removes them by the tokens kept on the way. Log's settings outlast a
 * test, so a test that changes them also puts them back.
 */
#include "engine/base/Log.h"

#include <thread>

#include <gtest/gtest.h>

#include "engine/base/Error.h"
#include "tests/ExpectedErrors.h"

namespace engine {

class LogTest : public testing::Test {
protected:
    void SetUp() override { Log::SetMainThread(); }
    void TearDown() override {
        // Listeners capture locals of the test body by reference, so they must be gone before
        // another test logs anything.
        for (Log::ListenerToken token : m_tokens)
            Log::RemoveListener(token);
    }

    // A test may remove its listener early by the returned token. The token stays in the list, so
    // TearDown then removes it a second time, and RemoveListener has to bear that.
    Log::ListenerToken Listen(Log::Delivery delivery, Log::Listener listener) {
        m_tokens.push_back(Log::AddListener(delivery, std::move(listener)));
        return m_tokens.back();
    }

    /// Keeps what it hears as "message;message;".
    Log::ListenerToken Record(Log::Delivery delivery, std::string& heard) {
        return Listen(delivery, [&heard](const LogLine& line) { heard += line.message + ";"; });
    }

private:
    std::vector<Log::ListenerToken> m_tokens;
};

TEST_F(LogTest, BringsLinesOfOtherThreadsToTheMainThread) {
    const ExpectedErrors expected("heard");
    std::string onMain, onAny;
    Record(Log::Delivery::MainThread, onMain);
    const Log::ListenerToken any = Record(Log::Delivery::AnyThread, onAny);
    // The join makes sure the other thread's line has been logged, and onAny written, before this
    // thread reads the string.
    std::thread([] { Log::Info("other"); }).join();
    EXPECT_EQ(onAny, "other;");
    EXPECT_EQ(onMain, "");
    // A line logged on the main thread arrives at once, so "main" overtakes "other", which still
    // waits for DeliverPending. The second DeliverPending must bring nothing twice.
    Log::Info("main");
    Log::DeliverPending();
    Log::DeliverPending();
    EXPECT_EQ(onMain, "main;other;");

    Log::RemoveListener(any);
    // Lines logged while the log is off are dropped, not kept for later: "unheard" does not turn
    // up after switching on again.
    Log::SetEnabled(false);
    Log::Error("unheard");
    Log::SetEnabled(true);
    Log::Error("heard");
    EXPECT_EQ(onMain, "main;other;heard;");
    EXPECT_EQ(onAny, "other;main;");
}

// One line sets off a chain. The first listener gets "a" and logs "about a", which reaches the
// others first. It then throws, the throw is itself reported as a line, and "a" goes on to the
// remaining listeners last. While it runs, the first listener is not called for the lines it
// causes, so calls stays 1.
TEST_F(LogTest, LetsListenersLogThrowAndRemoveThemselves) {
    const ExpectedErrors expected("broken");
    std::string heard;
    int calls = 0;
    Listen(Log::Delivery::MainThread, [&](const LogLine& line) {
        ++calls;
        Log::Warning("about " + line.message);
        throw Error("broken");
    });
    // Declared ahead of Listen because the lambda reads the token when it is called, long after it
    // was captured by reference.
    Log::ListenerToken once = 0;
    once = Listen(Log::Delivery::MainThread, [&](const LogLine&) { Log::RemoveListener(once); });
    Record(Log::Delivery::MainThread, heard);
    Log::Info("a");
    EXPECT_EQ(heard, "about a;A log listener: engine::Error: broken;a;");
    EXPECT_EQ(calls, 1);
}

// Kept out of line so that it has a stack frame of its own, and outside an unnamed namespace so
// that its name reads as the test expects it.
[[gnu::noinline]] void FunctionThatFails(bool isThrown) {
    if (isThrown) throw AbsentObjectError("gone");
    Log::Error("failed");
    asm volatile(""); // Keeps the call from becoming a jump, which leaves no frame.
}

TEST_F(LogTest, NamesTheFunctionsThatFailedWhenAsked) {
    const ExpectedErrors expected("failed"), alsoExpected("gone");
    std::string stack;
    Listen(Log::Delivery::MainThread, [&](const LogLine& line) { stack = line.stack; });
    // Runs the check after a logged error and again after a caught exception, since the two have
    // separate stack settings.
    const auto failTwice = [&](auto check) {
        FunctionThatFails(false);
        check();
        try {
            FunctionThatFails(true);
        } catch (...) {
            Log::CurrentException("Test");
        }
        check();
    };
    failTwice([&] { EXPECT_EQ(stack, ""); });

    for (LogType type : {LogType::Error, LogType::Exception})
        Log::SetStackKind(type, StackKind::ScriptOnly);
    // CurrentException is called when the frame of FunctionThatFails is already unwound, so its
    // name can be found only if the stack was taken at the throw.
    failTwice([&] { EXPECT_NE(stack.find("engine::FunctionThatFails(bool)\nengine::LogTest"), stack.npos) << stack; });
    for (LogType type : {LogType::Error, LogType::Exception})
        Log::SetStackKind(type, StackKind::None);
}

} // namespace engine
