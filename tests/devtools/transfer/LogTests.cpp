/*
 * Checks how Log relays engine messages to callbacks and how it prints. Callbacks are added and
 * removed as values, and each one notes its name and the message in a shared string, which shows
 * who was called and in what order.
 */
#include "devtools/transfer/Log.h"

#include <gtest/gtest.h>
#include <thread>

namespace game::Zanthor::Utilities {

namespace {

// The callback keeps a reference to the string, which must outlive its registration.
Log::LogCallback NotingIn(std::string& heard, std::string name) {
    return Log::LogCallback([&heard, name](const std::string& message, const std::string&, engine::LogType) {
        heard += name + message + ' ';
    });
}

TEST(LogRelay, CallsEachCallbackOnceAndOnItsThread) {
    engine::Log::SetMainThread();
    std::string heard;
    const auto first = NotingIn(heard, "first"), second = NotingIn(heard, "second"), any = NotingIn(heard, "any");
    EXPECT_TRUE(Log::AddEngineLogCallback(first));
    EXPECT_FALSE(Log::AddEngineLogCallback(first));
    Log::AddEngineLogCallback(second);
    Log::AddEngineLogCallbackThreaded(any);

    // The threaded callback hears this at once, on the sending thread. The other two wait for
    // DeliverPending.
    std::thread([] { engine::Log::Info("1"); }).join();
    EXPECT_EQ(heard, "any1 ");
    engine::Log::DeliverPending();
    EXPECT_EQ(std::exchange(heard, ""), "any1 first1 second1 ");

    EXPECT_FALSE(Log::RemoveEngineLogCallback(any));
    EXPECT_TRUE(Log::RemoveEngineLogCallbackThreaded(any));
    Log::RemoveEngineLogCallback(first);
    Log::RemoveEngineLogCallback(second);
    // Nobody is registered here, so "2" must not turn up later either.
    engine::Log::Info("2");
    Log::AddEngineLogCallback(second);
    engine::Log::Info("3");
    Log::RemoveEngineLogCallback(second);
    EXPECT_EQ(heard, "second3 ");
}

TEST(LogRelay, PrintsOnlyOutsideTheEditor) {
    testing::internal::CaptureStdout();
    Log::SetInEditor(false);
    // Without arguments the text is printed as it stands, braces included.
    Log::Print("{0} %s");
    Log::Print("{0:N0} bytes", 12345);
    Log::SetInEditor(true);
    Log::Print("unseen");
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "{0} %s\n12,345 bytes\n");
}

} // namespace

} // namespace game::Zanthor::Utilities
