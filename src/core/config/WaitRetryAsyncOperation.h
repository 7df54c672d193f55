/// Work at the start of the client that can fail for reasons outside it: tried, and tried again if the player wants.
///
/// A subclass supplies the attempt. The caller makes the operation, calls `DoSomethingAndWait`, waits for it and reads
/// `done`. Dropping the operation ends its work, so that a reset leaves nothing running.
#pragma once

#include "engine/objects/Routine.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace game {

/// What comes of a failure that the player doesn't want to try again.
enum class WhenFailed { GoOn, Restart };
enum class AskRetry { No, Yes };

class WaitRetryAsyncOperation : public engine::AsyncOperation {
public:
    /// Names who shows the loading indicator during each attempt; empty for none.
    WaitRetryAsyncOperation(std::string loadingKey, WhenFailed whenFailed, AskRetry askRetry);
    ~WaitRetryAsyncOperation() override;
    WaitRetryAsyncOperation(const WaitRetryAsyncOperation&) = delete;
    WaitRetryAsyncOperation& operator=(const WaitRetryAsyncOperation&) = delete;

    /// Starts the work on the shared runner.
    void DoSomethingAndWait();

    bool keepWaiting() override { return m_wait; }
    /// The work succeeded.
    virtual bool done() const { return m_done; }
    /// The last attempt failed for lack of storage.
    bool isDiskFull() const { return m_isDiskFull; }
    /// The file that the work is about, for the log of failures.
    virtual std::string FileName() const { return m_fileName; }
    /// Attempts since the player's last answer, from 1.
    int retryCount() const { return m_retryCount; }

protected:
    /// How many attempts are made before the player is asked.
    virtual int maxRetryCount() const { return 1; }
    /// Real seconds before each attempt but the first, and what each of the player's retries adds to them.
    virtual float firstWaitTime() const { return 0.0f; }
    virtual float appendWaitTime() const { return 1.0f; }

    /// All attempts, with the questions between them.
    virtual engine::Routine DoSomethingAndWaitAsync();
    /// One attempt. Says with SetDone whether it succeeded.
    virtual engine::Routine DoSomething();
    /// Once at the end, whatever came of it.
    virtual engine::Routine Done();
    virtual std::string GetTitle() const;
    virtual std::string GetMessage() const;

    void SetDone(bool done) { m_done = done; }
    void SetDiskFull(bool isDiskFull) { m_isDiskFull = isDiskFull; }
    void SetFileName(std::string name) { m_fileName = std::move(name); }

    engine::Routine OpenAndWaitAskRetry(std::function<void(bool wantsRetry)> retryCallback);
    /// Never ends: its button leads to a reset, which drops the operation.
    engine::Routine OpenAndWaitFullDeskWorning();
    /// Tells the player that the client starts again, then resets to the title.
    engine::Routine OpenAndWaitRestart();

private:
    engine::Routine Run();
    engine::Routine Attempt(std::optional<float> pause);

    std::string m_loadingKey;
    std::string m_fileName;
    WhenFailed m_whenFailed;
    AskRetry m_askRetry;
    bool m_wait = true;
    bool m_done = false;
    bool m_isDiskFull = false;
    int m_retryCount = 0;
    engine::RoutineHandle m_routine;
};

} // namespace game
