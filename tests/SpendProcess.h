/// Tests share a process, one after the other, until one of them has spent it (tests/main.cpp).
#pragma once

#include <vector>

struct TestProcess {
    static inline bool isSpent = false;
    static inline std::vector<void (*)()> preparations;
};

/// For a test that leaves behind what the next one would meet: changed settings of the system, another locale. The next
/// test has a fresh process. A fixture's constructor is a good place.
inline void SpendProcess() {
    TestProcess::isSpent = true;
}

/// Makes ready what the tests behind a spent process would each make again. It can't start a thread.
///
///     inline const PrepareProcesses joined([] { Join(); });
struct PrepareProcesses {
    explicit PrepareProcesses(void (*prepare)()) { TestProcess::preparations.push_back(prepare); }
};
