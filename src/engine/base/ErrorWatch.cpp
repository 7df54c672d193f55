/*
 * Watches enter themselves in one shared list when made and leave it when destroyed. Report walks
 * that list from its end and hands the message to the first watch that matches. One mutex guards
 * the list and all that the watches have heard.
 */
#include "engine/base/ErrorWatch.h"

#include <mutex>
#include <ranges>
#include <utility>

namespace engine {

namespace {

struct Watches {
    std::mutex mutex; // Also guards what each watch has heard.
    std::vector<ErrorWatch*> all;
};

/// Never destroyed, like the log.
Watches& TheWatches() {
    // Left alive on purpose, so that a report or a watch's end during program exit still finds the
    // mutex.
    static Watches& watches = *new Watches;
    return watches;
}

} // namespace

ErrorWatch::ErrorWatch(std::string text) : m_text(std::move(text)) {
    const std::lock_guard lock(TheWatches().mutex);
    TheWatches().all.push_back(this);
}

ErrorWatch::~ErrorWatch() {
    const std::lock_guard lock(TheWatches().mutex);
    std::erase(TheWatches().all, this);
}

size_t ErrorWatch::Count() const {
    const std::lock_guard lock(TheWatches().mutex);
    return m_count;
}

std::vector<std::string> ErrorWatch::Take() {
    const std::lock_guard lock(TheWatches().mutex);
    // Empties the messages but leaves m_count, which goes on counting.
    return std::exchange(m_messages, {});
}

void ErrorWatch::Report(std::string_view message) {
    const std::lock_guard lock(TheWatches().mutex);
    for (ErrorWatch* watch : TheWatches().all | std::views::reverse) {
        if (message.find(watch->m_text) == std::string_view::npos) continue;
        watch->m_messages.emplace_back(message);
        ++watch->m_count;
        return;
    }
}

} // namespace engine
