/// Times pieces of work and prints one line a figure: name, value, unit.
#pragma once

#include <algorithm>
#include <chrono>
#include <cstddef>
#include <functional>
#include <optional>
#include <string_view>
#include <vector>

namespace bench {

struct Options {
    double per = 1;                    ///< how many items one call works through; the figure is for one of them
    std::optional<double> atMost = {}; ///< printed beside the value, and marked when the value is above it
};

/// Runs its work as often as it is told.
using Rounds = std::function<void(std::size_t rounds)>;

/// What screens are written with; from Debian's package fonts-noto-cjk.
inline constexpr const char* FontFile = "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc";

/// Only figures whose name has this word are taken; "" takes all.
void SetFilter(std::string_view word);

bool IsWanted(std::string_view name);

/// Keeps the calling thread there, and those that it starts from then on. Whatever else the computer does can slow one
/// core to half the speed of the next, for seconds.
void StayOn(int core);

/// Lets the calling thread's runs take turns on all cores, so that the best of them had a quick one.
class Turns {
public:
    Turns();
    ~Turns();
    void Next();

private:
    std::vector<int> m_cores; ///< Where the thread may run.
    std::size_t m_turn = 0;
};

/// Seconds for one round: the best of several runs, each long enough for the clock.
double SecondsEach(const Rounds& work);

/// Prints a value that was found in another way, such as a size in memory.
void Value(std::string_view name, std::string_view unit, double value, const Options& options = {});

/// `seconds` in "ns", "us", "ms" or "s".
double InUnit(double seconds, std::string_view unit);

/// Makes the optimiser believe that `value` is used.
template <typename T>
void Keep(const T& value) {
    asm volatile("" : : "r"(&value) : "memory");
}

template <typename Work>
Rounds Repeat(Work& work) {
    return [&work](std::size_t rounds) {
        for (std::size_t round = 0; round < rounds; ++round) {
            work();
            asm volatile("" : : : "memory");
        }
    };
}

/// Prints how long one call of `work` takes. Time a plain loop that does the same job right after it: a figure says
/// little without what the machine can do at best.
template <typename Work>
void Figure(std::string_view name, std::string_view unit, Work work, const Options& options = {}) {
    if (IsWanted(name)) Value(name, unit, InUnit(SecondsEach(Repeat(work)), unit) / options.per, options);
}

/// Seconds for one of `calls` calls of `work`: the best of several runs. What `tidy` does after each run isn't counted.
template <typename Work, typename Tidy>
double SecondsBetweenTidying(int calls, Work work, Tidy tidy) {
    std::chrono::duration<double> best = std::chrono::duration<double>::max();
    Turns turns;
    for (int run = 0; run < 50; ++run) {
        if (run % 5 == 0) turns.Next(); // the first one there finds nothing in the core's caches
        const auto start = std::chrono::steady_clock::now();
        for (int call = 0; call < calls; ++call)
            work();
        best = std::min<std::chrono::duration<double>>(best, std::chrono::steady_clock::now() - start);
        tidy();
    }
    return best.count() / calls;
}

} // namespace bench
