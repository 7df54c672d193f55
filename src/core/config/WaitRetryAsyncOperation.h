/// Work at the start of the client that can fail for reasons outside it: tried, and tried again if the player wants.
///
/// A subclass supplies the attempt and a `Start` that makes the operation and starts it. Whoever waits for it keeps it,
/// and reads `done` afterwards; dropping it ends the work.
#pragma once

#include "engine/objects/Routine.h"

#include <memory>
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

    bool keepWaiting() override { return m_wait; }
    /// The work succeeded.
    bool done() const { return m_done; }
    /// The last attempt failed for lack of storage.
    bool isDiskFull() const { return m_isDiskFull; }

protected:
    void DoSomethingAndWait();

    /// One attempt. Says with SetDone whether it succeeded.
    virtual engine::Routine DoSomething() = 0;
    /// Once at the end, whatever came of it.
    virtual engine::Routine Done();
    virtual std::string GetTitle() const;
    virtual std::string GetMessage() const;

    void SetDone(bool done) { m_done = done; }
    void SetDiskFull(bool isDiskFull) { m_isDiskFull = isDiskFull; }
    /// The file that the work is about, for the log of failures.
    void SetFileName(std::string name) { m_fileName = std::move(name); }

private:
    engine::Routine DoSomethingAndWaitAsync();
    engine::Routine Attempt(float pause);
    engine::Routine OpenAndWaitAskRetry();
    engine::Routine OpenAndWaitFullDiskWarning();

    std::string m_loadingKey;
    std::string m_fileName;
    WhenFailed m_whenFailed;
    AskRetry m_askRetry;
    bool m_wait = true;
    bool m_done = false;
    bool m_isDiskFull = false;
    bool m_wantsRetry = false;
    engine::RoutineHandle m_routine;
};

} // namespace game
