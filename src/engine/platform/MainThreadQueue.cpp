#include "engine/platform/MainThreadQueue.h"

#include "engine/base/Log.h"

#include <deque>
#include <mutex>

namespace engine::MainThreadQueue {

namespace {

struct Queue {
    std::mutex mutex;
    std::deque<Message> messages;
};

// Never destroyed: a thread may still post while the program's statics go.
Queue& TheQueue() {
    static Queue& queue = *new Queue;
    return queue;
}

Message TakeFirst() {
    Queue& queue = TheQueue();
    const std::lock_guard lock(queue.mutex);
    if (queue.messages.empty()) {
        return nullptr;
    }
    Message first = std::move(queue.messages.front());
    queue.messages.pop_front();
    return first;
}

std::size_t Count() {
    Queue& queue = TheQueue();
    const std::lock_guard lock(queue.mutex);
    return queue.messages.size();
}

} // namespace

void Post(Message message) {
    Queue& queue = TheQueue();
    const std::lock_guard lock(queue.mutex);
    queue.messages.push_back(std::move(message));
}

// One at a time instead of all at once: a message that itself drains the queue, to wait for something, keeps the order.
void Drain() {
    for (std::size_t left = Count(); left > 0; --left) {
        const Message message = TakeFirst();
        if (!message) {
            return;
        }
        try {
            message();
        } catch (...) {
            Log::CurrentException("MainThreadQueue.Drain");
        }
    }
}

void Clear() {
    std::deque<Message> dropped;
    Queue& queue = TheQueue();
    const std::lock_guard lock(queue.mutex);
    dropped.swap(queue.messages);
}

} // namespace engine::MainThreadQueue
