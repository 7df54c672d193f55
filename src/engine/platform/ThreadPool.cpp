#include "engine/platform/ThreadPool.h"

#include "engine/base/Log.h"
#include "engine/platform/MainThreadQueue.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include <unistd.h>

namespace engine::ThreadPool {

namespace {

constexpr int WorkerNiceness = 5; // of each thread alone

struct Work {
    Job job;
    Finished finished;
};

class Pool {
public:
    ~Pool() { Stop(); }

    void Run(Work work) {
        const std::lock_guard lock(m_mutex);
        m_waiting.push_back(std::move(work));
        // While Stop waits, what a running job asks for isn't started: new threads would take back the sign to end.
        if (m_threads.empty() && !m_stopping) {
            const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 8u);
            for (unsigned i = 0; i < count; ++i) {
                m_threads.emplace_back([this] { WorkUntilStopped(); });
            }
        }
        m_changed.notify_one();
    }

    bool IsBusy() {
        const std::lock_guard lock(m_mutex);
        return m_runningCount > 0 || !m_waiting.empty();
    }

    void Stop() {
        std::vector<std::thread> threads;
        {
            const std::lock_guard lock(m_mutex);
            m_stopping = true;
            threads.swap(m_threads);
        }
        m_changed.notify_all();
        for (std::thread& thread : threads) {
            thread.join();
        }
        std::deque<Work> dropped; // released behind the lock: what jobs hold may use the pool
        const std::lock_guard lock(m_mutex);
        dropped.swap(m_waiting);
        m_stopping = false;
    }

private:
    void WorkUntilStopped() {
        // Where cores are few, the frame goes first.
        [[maybe_unused]] const int niceness = nice(WorkerNiceness);
        while (true) {
            std::unique_lock lock(m_mutex);
            m_changed.wait(lock, [this] { return m_stopping || !m_waiting.empty(); });
            if (m_stopping) {
                return;
            }
            Work work = std::move(m_waiting.front());
            m_waiting.pop_front();
            ++m_runningCount;
            lock.unlock();
            Do(std::move(work));
            lock.lock();
            --m_runningCount;
        }
    }

    static void Do(Work work) {
        std::exception_ptr error;
        try {
            work.job();
        } catch (...) {
            error = std::current_exception();
        }
        MainThreadQueue::Post([work = std::move(work), error] { Finish(work, error); });
    }

    static void Finish(const Work& work, const std::exception_ptr& error) {
        if (error) {
            try {
                std::rethrow_exception(error);
            } catch (...) {
                Log::CurrentException("ThreadPool.Run");
            }
        }
        if (work.finished) {
            work.finished(error ? Outcome::Failed : Outcome::Done);
        }
    }

    std::mutex m_mutex;
    std::condition_variable m_changed;
    std::deque<Work> m_waiting;
    std::vector<std::thread> m_threads;
    int m_runningCount = 0;
    bool m_stopping = false;
};

Pool& ThePool() {
    static Pool pool;
    return pool;
}

} // namespace

void Run(Job job, Finished finished) {
    ThePool().Run({std::move(job), std::move(finished)});
}

bool IsBusy() {
    return ThePool().IsBusy();
}

void Stop() {
    ThePool().Stop();
}

} // namespace engine::ThreadPool
