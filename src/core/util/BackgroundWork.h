/// Work beside the main thread that a routine waits for:
///
///     const auto work = BackgroundWork::Start([archive] { Unpack(*archive); });
///     co_await work;
///
/// The work goes on when nobody waits any more, so it holds what it uses.
#pragma once

#include "engine/objects/Routine.h"
#include "engine/platform/ThreadPool.h"

namespace game {

class BackgroundWork : public engine::AsyncOperation {
public:
    static std::shared_ptr<BackgroundWork> Start(engine::ThreadPool::Job job) {
        auto work = std::make_shared<BackgroundWork>();
        engine::ThreadPool::Run(std::move(job), [work](engine::ThreadPool::Outcome) { work->m_isDone = true; });
        return work;
    }

    /// Ends also when the job let an error out, which is logged.
    bool keepWaiting() override { return !m_isDone; }

private:
    bool m_isDone = false;
};

} // namespace game
