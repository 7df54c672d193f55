/*
 * Keeps a single atomic deadline, which sending sets, receiving clears and the query compares with
 * the clock.
 */
#include "engine/platform/PeerTraffic.h"

#include <atomic>
#include <chrono>

namespace engine::PeerTraffic {

namespace {

std::atomic<std::chrono::steady_clock::time_point> g_answerDueUntil;

} // namespace

void Sent() {
    // Each send replaces the earlier deadline.
    g_answerDueUntil = std::chrono::steady_clock::now() + std::chrono::seconds(1);
}

void Received() {
    g_answerDueUntil = std::chrono::steady_clock::time_point();
}

bool IsAnswerDue() {
    return std::chrono::steady_clock::now() < g_answerDueUntil.load();
}

} // namespace engine::PeerTraffic
