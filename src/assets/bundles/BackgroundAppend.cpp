/*
 * Takes bytes from one thread and appends them to a file on a pool thread. Add puts them into a
 * shared buffer and starts a worker if none is running; the worker takes the whole buffer, writes
 * it without the lock, and repeats until the buffer is empty or a write fails. The worker shares
 * ownership of State, so State outlives the BackgroundAppend if need be.
 */
#include "assets/bundles/BackgroundAppend.h"

#include "engine/platform/ThreadPool.h"

#include <condition_variable>
#include <mutex>

namespace game {

namespace {

constexpr std::size_t MostWaitingBytes = 4 * 1024 * 1024;

} // namespace

struct BackgroundAppend::State {
    std::string path;
    Start start;
    std::mutex mutex;
    std::condition_variable changed;
    std::string waiting;
    bool hasWorker = false;
    bool isWriting = false;
    std::optional<engine::FileError> error;

    engine::FileResult<> Write(const std::string& bytes) {
        // The old file is deleted only before the first write, and therefore stays untouched if
        // nothing is ever added.
        if (std::exchange(start, Start::AtTheEnd) == Start::Anew)
            if (engine::FileResult<> deleted = engine::Files::Delete(path); !deleted) return deleted;
        return engine::Files::Append(path, bytes);
    }

    void WriteAll() {
        std::unique_lock lock(mutex);
        while (!waiting.empty() && !error) {
            const std::string bytes = std::exchange(waiting, {});
            // Set under the same lock that emptied the buffer, or IsIdle and the destructor would
            // take the bytes in hand for written.
            isWriting = true;
            lock.unlock();
            const engine::FileResult<> written = Write(bytes);
            lock.lock();
            isWriting = false;
            if (!written) error = written.error();
            changed.notify_all();
        }
        hasWorker = false;
    }
};

BackgroundAppend::BackgroundAppend(std::string path, Start start) : m_state(std::make_shared<State>()) {
    m_state->path = std::move(path);
    m_state->start = start;
}

/// Whoever opens the file next must be alone with it.
BackgroundAppend::~BackgroundAppend() {
    // What still waits is dropped; only a write already under way is waited for. A worker that
    // starts later finds the buffer empty and ends without touching the file.
    std::unique_lock lock(m_state->mutex);
    m_state->waiting.clear();
    m_state->changed.wait(lock, [this] { return !m_state->isWriting; });
}

void BackgroundAppend::Add(std::string bytes) {
    std::unique_lock lock(m_state->mutex);
    // The limit is checked before adding, so the buffer can pass it by one piece. An error also
    // ends the wait, since nothing would shrink the buffer then.
    m_state->changed.wait(lock, [this] { return m_state->waiting.size() < MostWaitingBytes || m_state->error; });
    if (m_state->waiting.empty())
        m_state->waiting = std::move(bytes);
    else
        m_state->waiting += bytes;
    // One worker at a time keeps the bytes in order.
    if (std::exchange(m_state->hasWorker, true)) return;
    engine::ThreadPool::Run([state = m_state] { state->WriteAll(); });
}

bool BackgroundAppend::IsIdle() const {
    const std::lock_guard lock(m_state->mutex);
    return m_state->error || (m_state->waiting.empty() && !m_state->isWriting);
}

std::optional<engine::FileError> BackgroundAppend::error() const {
    const std::lock_guard lock(m_state->mutex);
    return m_state->error;
}

} // namespace game
