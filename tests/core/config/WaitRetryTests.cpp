/*
 * Drives the wait-and-retry base class with small operations: one that fails in a chosen way, one
 * that never succeeds and one that restarts the client. DoSomethingAndWait starts the work,
 * RunFrame lets time pass, and the tests press the buttons of the message box as a player would.
 * keepWaiting tells whether the caller is still held up, and done whether the work succeeded; the
 * two are checked apart because waiting can end without success.
 */
#include "core/config/WaitRetryAsyncOperation.h"
#include "tests/ExpectedErrors.h"
#include "tests/core/ClientFixture.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

using namespace game;

namespace {

// Counts the attempts of all Unpacking operations and is never set back, so the test that expects
// 1 has to run before others that start one.
int g_attempts = 0;

enum class Trouble { FullDisk, Error };

class Unpacking : public WaitRetryAsyncOperation {
public:
    // Starting is a step of its own because a base class constructor can't reach the DoSomething
    // of a subclass.
    static std::shared_ptr<Unpacking> Start(Trouble trouble) {
        auto operation = std::make_shared<Unpacking>(trouble);
        operation->DoSomethingAndWait();
        return operation;
    }
    explicit Unpacking(Trouble trouble)
        : WaitRetryAsyncOperation("", WhenFailed::Restart, AskRetry::Yes), m_trouble(trouble) {}

protected:
    // Shows the two ways to fail: an error is thrown, whereas a full disk is only marked and the
    // routine ends normally.
    engine::Routine DoSomething() override {
        ++g_attempts;
        if (m_trouble == Trouble::Error) throw engine::Error("the archive is damaged");
        SetDiskFull(true);
        co_return;
    }

private:
    Trouble m_trouble;
};

/// Fails three times by itself, without a question.
class Stubborn : public WaitRetryAsyncOperation {
public:
    Stubborn() : WaitRetryAsyncOperation("", WhenFailed::GoOn, AskRetry::No) {}

protected:
    int maxRetryCount() const override { return 3; }
    float firstWaitTime() const override { return 1.0f; }
    // Returns without reporting success, and that alone counts as a failed try.
    engine::Routine DoSomething() override { co_return; }
};

/// Has nothing to try, and starts the client again.
class Farewell : public WaitRetryAsyncOperation {
public:
    Farewell() : WaitRetryAsyncOperation("", WhenFailed::GoOn, AskRetry::No) {}

protected:
    engine::Routine Done() override { co_await OpenAndWaitRestart(); }
};

using WaitRetryTest = ClientFixture;

TEST_F(WaitRetryTest, FullDiskLeadsToTheTitleAndNoFurther) {
    const auto operation = Unpacking::Start(Trouble::FullDisk);
    ASSERT_TRUE(MessageBox::openedView());
    EXPECT_EQ(MessageBox::openedView()->message(), "BUILT_IN_DATA_DL_FAIL_MSG");
    MessageBox::openedView()->OnClickPositiveButton();
    EXPECT_EQ(UI::Manager::resetType(), UI::ResetType::Normal);
    // The restart has been asked for, yet the operation holds its caller up and doesn't try again,
    // however many frames pass.
    for (int frame = 0; frame < 10; ++frame)
        RunFrame(1);
    EXPECT_TRUE(operation->keepWaiting());
    EXPECT_EQ(g_attempts, 1);
}

TEST_F(WaitRetryTest, ASubclassSetsHowOftenAndHowSoonItTriesAgain) {
    Stubborn operation;
    operation.DoSomethingAndWait();
    // The steps add up to 0.6, 1.2 and 2.4 seconds: two tries are counted at the first, it still
    // waits at the second, and by the third all three are used up.
    RunFrame(0.6);
    EXPECT_EQ(operation.retryCount(), 2);
    RunFrame(0.6);
    EXPECT_TRUE(operation.keepWaiting());
    RunFrame(1.2);
    EXPECT_FALSE(operation.keepWaiting());
    EXPECT_EQ(operation.retryCount(), 3);
    EXPECT_FALSE(operation.done());
}

TEST_F(WaitRetryTest, ARestartWaitsUntilThePlayerHasReadOfIt) {
    Farewell operation;
    operation.DoSomethingAndWait();
    // The work is done at once, but the caller is released only after the player has pressed the
    // button below.
    EXPECT_TRUE(operation.done());
    RunFrame(1);
    ASSERT_TRUE(MessageBox::openedView());
    EXPECT_EQ(MessageBox::openedView()->message(), "Restart app");
    EXPECT_EQ(UI::Manager::resetType(), UI::ResetType::None);
    MessageBox::openedView()->OnClickPositiveButton();
    EXPECT_TRUE(RunUntil([&] { return !operation.keepWaiting(); }));
    EXPECT_EQ(UI::Manager::resetType(), UI::ResetType::Normal);
}

TEST_F(WaitRetryTest, AnErrorIsAFailureThatThePlayerIsAskedAbout) {
    const ExpectedErrors expected("the archive is damaged");
    const auto operation = Unpacking::Start(Trouble::Error);
    // The error doesn't leave Start; it becomes a question in the message box.
    EXPECT_TRUE(operation->keepWaiting());
    ASSERT_TRUE(MessageBox::openedView());
    MessageBox::openedView()->OnClickNegativeButton();
    EXPECT_TRUE(RunUntil([&] { return !operation->keepWaiting(); }));
    EXPECT_FALSE(operation->done());
}

} // namespace
