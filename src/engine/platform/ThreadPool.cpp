#include "engine/platform/ThreadPool.h"

#include "engine/base/Log.h"
#include "engine/platform/MainThreadQueue.h"

#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

#include <unistd.h>

namespace engine::ThreadPool {

namespace {

constexpr int WorkerNiceness = 5; // of each thread alone

struct Work {
    Job job;
    Finished finished;
    std::uint64_t number = 0;
    std::exception_ptr error = nullptr;
};

class Pool {
public:
    ~Pool() { Stop(); }

    void Run(Work work) {
        const std::lock_guard lock(m_mutex);
        work.number = ++m_count;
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
        std::map<std::uint64_t, Work> untold;
        const std::lock_guard lock(m_mutex);
        dropped.swap(m_waiting);
        untold.swap(m_ended);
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

    void Do(Work work) {
        try {
            work.job();
        } catch (...) {
            work.error = std::current_exception();
        }
        const std::lock_guard lock(m_mutex);
        m_ended.emplace(work.number, std::move(work));
        MainThreadQueue::Post([this] { FinishFirst(); });
    }

    /// There is one message for each job, but which job it tells of is chosen now: that which was asked for first. So
    /// what ended between two frames is told in the same order on every machine.
    void FinishFirst() {
        std::unique_lock lock(m_mutex);
        if (m_ended.empty()) return;
        const Work work = std::move(m_ended.extract(m_ended.begin()).mapped());
        lock.unlock();
        if (work.error) {
            try {
                std::rethrow_exception(work.error);
            } catch (...) {
                Log::CurrentException("ThreadPool.Run");
            }
        }
        if (work.finished) {
            work.finished(work.error ? Outcome::Failed : Outcome::Done);
        }
    }

    std::mutex m_mutex;
    std::condition_variable m_changed;
    std::deque<Work> m_waiting;
    std::map<std::uint64_t, Work> m_ended; // by their numbers, until the main thread hears of them
    std::vector<std::thread> m_threads;
    std::uint64_t m_count = 0;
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
