/*
 * Finds the best time for one round of some work and prints figures beside their limits.
 * SecondsEach first doubles the rounds until one run is long enough for the clock, then repeats
 * runs of that size while Turns moves the thread from core to core. The filter word is shared by
 * the whole program and should be set before the first figure.
 */
#include "bench/Bench.h"

#include "engine/base/Error.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <sched.h>
#include <string>

namespace bench {

namespace {

constexpr double RunSeconds = 0.02;
constexpr int Runs = 15;

std::string g_filter;

double Seconds(const Rounds& work, std::size_t rounds) {
    const auto start = std::chrono::steady_clock::now();
    work(rounds);
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

/// As many rounds as fill one run. Finding it also warms the caches.
std::size_t RoundsForOneRun(const Rounds& work) {
    std::size_t rounds = 1;
    // Work of 1 ms a round goes through 1, 2, 4, 8 and 16 rounds and ends at 32, the first to fill
    // 20 ms. The time has to grow with `rounds`, or the loop wouldn't end.
    while (Seconds(work, rounds) < RunSeconds)
        rounds *= 2;
    return rounds;
}

void Allow(const std::vector<int>& cores) {
    cpu_set_t allowed;
    CPU_ZERO(&allowed);
    for (const int core : cores)
        CPU_SET(core, &allowed);
    sched_setaffinity(0, sizeof allowed, &allowed); // where that is forbidden, the figures are less steady
}

} // namespace

void SetFilter(std::string_view word) {
    g_filter = word;
}

bool IsWanted(std::string_view name) {
    return name.find(g_filter) != std::string_view::npos;
}

void StayOn(int core) {
    Allow({core});
}

// Remembers the cores allowed at this moment, which the destructor gives back. After StayOn that
// is a single core, and the turns all stay on it.
Turns::Turns() {
    cpu_set_t cores;
    if (sched_getaffinity(0, sizeof cores, &cores) != 0) throw engine::Error("the cores can't be told");
    for (int core = 0; core < CPU_SETSIZE; ++core)
        if (CPU_ISSET(core, &cores)) m_cores.push_back(core);
}

Turns::~Turns() {
    Allow(m_cores);
}

void Turns::Next() {
    StayOn(m_cores[m_turn++ % m_cores.size()]);
}

double SecondsEach(const Rounds& work) {
    const std::size_t rounds = RoundsForOneRun(work);
    // The first run takes place on whichever core the thread is on; the other 14 take turns.
    double best = Seconds(work, rounds);
    Turns turns;
    for (int run = 1; run < Runs; ++run) {
        turns.Next();
        best = std::min(best, Seconds(work, rounds));
    }
    return best / static_cast<double>(rounds);
}

double InUnit(double seconds, std::string_view unit) {
    if (unit == "s") return seconds;
    if (unit == "ms") return seconds * 1e3;
    if (unit == "us") return seconds * 1e6;
    if (unit == "ns") return seconds * 1e9;
    throw engine::Error("No unit of time: " + std::string(unit));
}

void Value(std::string_view name, std::string_view unit, double value, const Options& options) {
    if (!IsWanted(name)) return;
    // The lengths are passed along because a string_view needn't end with a zero.
    std::printf("%-60.*s %10.4g  %-5.*s", static_cast<int>(name.size()), name.data(), value,
                static_cast<int>(unit.size()), unit.data());
    if (options.atMost) std::printf("  at most %g%s", *options.atMost, value > *options.atMost ? "  EXCEEDED" : "");
    std::printf("\n");
    std::fflush(stdout);
}

} // namespace bench
