// Every test program starts here, from ctest or by hand: no window, no sound device, readable stacks, and no
// error in the log that the test didn't expect.

#include "engine/base/ErrorWatch.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace {

class FailOnLoggedErrors : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        for (const std::string& message : m_unexpected.Take())
            ADD_FAILURE() << "An error was logged that no ExpectedErrors waited for:\n" << message;
    }

    engine::ErrorWatch m_unexpected;
};

} // namespace

int main(int argc, char** argv) {
    // Whoever wants to watch or hear a test sets another driver.
    const int keepWhatIsSet = 0;
    setenv("SDL_VIDEODRIVER", "offscreen", keepWhatIsSet);
    setenv("SDL_AUDIODRIVER", "dummy", keepWhatIsSet);

    testing::InitGoogleTest(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new FailOnLoggedErrors);
    return RUN_ALL_TESTS();
}
