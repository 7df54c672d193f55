/*
 * Passes lines of the engine's log to registered callbacks and prints the tools' own lines. There
 * is one relay for delivery on the main thread and one for the thread that logs; each starts
 * listening with its first callback and stops with the removal of its last. A line goes from the
 * engine's listener to the matching OnEngineLogMessageReceived function, which hands it to that
 * relay's PassOn.
 */
#include "devtools/transfer/Log.h"

#include <atomic>
#include <cstdio>
#include <mutex>

namespace game::Zanthor::Utilities::Log {

namespace {

/// Listens to the engine's log for as long as it has callbacks. They are added and removed on the main thread.
class Relay {
public:
    using Receiver = void (*)(const std::string&, const std::string&, engine::LogType);

    Relay(engine::Log::Delivery delivery, Receiver receiver) : m_delivery(delivery), m_receiver(receiver) {}
    ~Relay() { engine::Log::RemoveListener(m_listener); }

    bool Add(const LogCallback& callback) {
        const std::lock_guard lock(m_mutex);
        if (std::ranges::count(m_callbacks, callback) > 0) return false;
        // The listener is added under the lock, so a line that another thread passes on at once
        // waits in At until the callback is in the list.
        if (m_callbacks.empty())
            m_listener = engine::Log::AddListener(
                m_delivery, [this](const engine::LogLine& line) { m_receiver(line.message, line.stack, line.type); });
        m_callbacks.push_back(callback);
        return true;
    }

    bool Remove(const LogCallback& callback) {
        std::unique_lock lock(m_mutex);
        if (std::erase(m_callbacks, callback) == 0) return false;
        if (!m_callbacks.empty()) return true;
        lock.unlock(); // the engine waits for a line that another thread is passing on
        // No Add can slip in between the unlocking and this call, since both belong to the main
        // thread. With the mutex still held, a thread inside PassOn would wait for it in At while
        // this one waited for that thread.
        engine::Log::RemoveListener(m_listener);
        return true;
    }

    // Takes each callback as a copy and calls it without the lock, so a callback may add another;
    // that one comes last and hears the same line.
    void PassOn(const std::string& condition, const std::string& stackTrace, engine::LogType type) {
        for (std::size_t index = 0; const std::optional<LogCallback> callback = At(index); ++index)
            (*callback)(condition, stackTrace, type);
    }

private:
    std::optional<LogCallback> At(std::size_t index) {
        const std::lock_guard lock(m_mutex);
        return index < m_callbacks.size() ? std::optional(m_callbacks[index]) : std::nullopt;
    }

    engine::Log::Delivery m_delivery;
    Receiver m_receiver;
    engine::Log::ListenerToken m_listener = 0;
    std::mutex m_mutex;
    std::vector<LogCallback> m_callbacks;
};

std::atomic<bool> s_inEditor = false;

Relay& engineLogCallbacks() {
    static Relay relay(engine::Log::Delivery::MainThread, &OnEngineLogMessageReceived);
    return relay;
}

Relay& engineLogCallbacksThreaded() {
    static Relay relay(engine::Log::Delivery::AnyThread, &OnEngineLogMessageReceivedThreaded);
    return relay;
}

} // namespace

bool InEditor() {
    return s_inEditor;
}

void SetInEditor(bool inEditor) {
    s_inEditor = inEditor;
}

void Print(std::string_view newMessage) {
    if (InEditor()) return;
    // The text and its line end go out in a single write, so that lines from two threads don't
    // mix.
    const std::string line = std::string(newMessage) + '\n';
    std::fwrite(line.data(), 1, line.size(), stdout);
}

bool AddEngineLogCallback(const LogCallback& logCallback) {
    return engineLogCallbacks().Add(logCallback);
}

bool RemoveEngineLogCallback(const LogCallback& logCallback) {
    return engineLogCallbacks().Remove(logCallback);
}

bool AddEngineLogCallbackThreaded(const LogCallback& logCallback) {
    return engineLogCallbacksThreaded().Add(logCallback);
}

bool RemoveEngineLogCallbackThreaded(const LogCallback& logCallback) {
    return engineLogCallbacksThreaded().Remove(logCallback);
}

void OnEngineLogMessageReceived(const std::string& condition, const std::string& stackTrace, engine::LogType type) {
    engineLogCallbacks().PassOn(condition, stackTrace, type);
}

void OnEngineLogMessageReceivedThreaded(const std::string& condition, const std::string& stackTrace,
                                        engine::LogType type) {
    engineLogCallbacksThreaded().PassOn(condition, stackTrace, type);
}

} // namespace game::Zanthor::Utilities::Log
