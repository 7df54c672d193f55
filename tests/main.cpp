// Every test program starts here, from ctest or by hand: no window, no sound device, readable stacks, and no
// error in the log that the test didn't expect.
//
// Several tests run in copies of the process that was started, whose start the sanitizers make long. A copy lasts until
// a test has spent it (tests/SpendProcess.h) or has crashed; the next copy goes on behind that test.

#include "tests/SpendProcess.h"

#include "engine/base/ErrorWatch.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include <fnmatch.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

class FailOnLoggedErrors : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        for (const std::string& message : m_unexpected.Take())
            ADD_FAILURE() << "An error was logged that no ExpectedErrors waited for:\n" << message;
    }

    engine::ErrorWatch m_unexpected;
};

/// How far the copies have come, in memory that they share with the first process.
struct Progress {
    size_t startedTests = 0;
    size_t endedTests = 0;
    bool wereSpent = false;
};

/// Ends a spent process behind its test.
class KeepProgress : public testing::EmptyTestEventListener {
public:
    explicit KeepProgress(Progress& progress) : m_progress(progress) {}

private:
    void OnTestStart(const testing::TestInfo&) override { ++m_progress.startedTests; }
    void OnTestEnd(const testing::TestInfo&) override {
        ++m_progress.endedTests;
        if (!TestProcess::isSpent) return;
        m_progress.wereSpent = true;
        std::exit(testing::UnitTest::GetInstance()->failed_test_count() > 0);
    }

    Progress& m_progress;
};

/// `patterns` as "ActorTest.*:HitTest.*".
bool MatchesOneOf(std::string_view patterns, const std::string& name) {
    while (!patterns.empty()) {
        const std::string pattern(patterns.substr(0, patterns.find(':')));
        if (fnmatch(pattern.c_str(), name.c_str(), 0) == 0) return true;
        patterns.remove_prefix(std::min(pattern.size() + 1, patterns.size()));
    }
    return false;
}

/// What --gtest_filter chooses, which says "CHOSEN-LEFT_OUT".
std::vector<std::string> ChosenTests() {
    const std::string filter = GTEST_FLAG_GET(filter);
    const size_t minus = std::min(filter.find('-'), filter.size());
    const std::string chosen = minus == 0 ? "*" : filter.substr(0, minus);
    const std::string leftOut = filter.substr(std::min(minus + 1, filter.size()));

    std::vector<std::string> tests;
    const testing::UnitTest& all = *testing::UnitTest::GetInstance();
    for (int i = 0; i < all.total_test_suite_count(); ++i) {
        const testing::TestSuite& suite = *all.GetTestSuite(i);
        for (int j = 0; j < suite.total_test_count(); ++j) {
            std::string name = std::string(suite.name()) + "." + suite.GetTestInfo(j)->name();
            if (MatchesOneOf(chosen, name) && !MatchesOneOf(leftOut, name)) tests.push_back(std::move(name));
        }
    }
    return tests;
}

int RunAll() {
    testing::UnitTest::GetInstance()->listeners().Append(new FailOnLoggedErrors);
    return RUN_ALL_TESTS();
}

/// All of them, or fewer if one spends the process.
[[noreturn]] void RunInThisProcess(std::span<const std::string> tests, Progress& progress) {
    std::string filter;
    for (const std::string& test : tests)
        filter += test + ":";
    GTEST_FLAG_SET(filter, filter);
    // The last one hears of a test's end first.
    testing::UnitTest::GetInstance()->listeners().Append(new KeepProgress(progress));
    std::exit(RunAll());
}

int RunInCopies(std::span<const std::string> tests) {
    void* const shared = mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (shared == MAP_FAILED) return std::perror("mmap"), EXIT_FAILURE;
    Progress& progress = *new (shared) Progress;

    bool havePassed = true;
    while (progress.endedTests < tests.size()) {
        const size_t first = progress.endedTests;
        if (progress.wereSpent)
            for (void (*const prepare)() : std::exchange(TestProcess::preparations, {}))
                prepare();
        const pid_t copy = fork();
        if (copy == 0) RunInThisProcess(tests.subspan(first), progress);
        int status = 0;
        if (copy == -1 || waitpid(copy, &status, 0) != copy) return std::perror("fork"), EXIT_FAILURE;
        havePassed = havePassed && status == 0;
        if (progress.endedTests == progress.startedTests && progress.endedTests > first) continue;
        // It broke off: what comes behind that test has still to run.
        havePassed = false;
        std::printf("%s didn't come to its end\n",
                    tests[first == progress.startedTests ? first : progress.startedTests - 1].c_str());
        progress.startedTests = progress.endedTests = std::max(first + 1, progress.startedTests);
    }
    std::printf("%zu tests, %s\n", tests.size(), havePassed ? "all passed" : "not all passed");
    std::fflush(nullptr);
    _exit(havePassed ? EXIT_SUCCESS : EXIT_FAILURE); // the copies have looked for leaks
}

} // namespace

int main(int argc, char** argv) {
    // Whoever wants to watch or hear a test sets another driver.
    const int keepWhatIsSet = 0;
    setenv("SDL_VIDEODRIVER", "offscreen", keepWhatIsSet);
    setenv("SDL_AUDIODRIVER", "dummy", keepWhatIsSet);

    testing::InitGoogleTest(&argc, argv);
    const std::vector<std::string> tests = ChosenTests();
    if (tests.size() < 2 || GTEST_FLAG_GET(list_tests)) return RunAll();
    return RunInCopies(tests);
}
