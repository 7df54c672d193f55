#include "engine/platform/Settings.h"

#include "engine/platform/Folders.h"
#include "engine/platform/MainThreadQueue.h"
#include "engine/platform/ThreadPool.h"
#include "tests/ExpectedErrors.h"
#include "tests/engine/platform/TemporaryFolder.h"

#include <atomic>
#include <gtest/gtest.h>
#include <thread>

using namespace engine;

namespace {

class SettingsTest : public testing::Test {
protected:
    SettingsTest() {
        Folders::Use(Folders::Below(m_folder.Path()));
        Settings::Reload();
    }

    std::string File() const { return Folders::PersistentData() + "/Settings.txt"; }

    TemporaryFolder m_folder;
};

TEST_F(SettingsTest, KeepsEveryKindUnderAnyKey) {
    const std::string oddKeys[] = {"", "30017", "a \"b\" = \\n", "two\n\tlines\r\n", "한국어", std::string("a\0b", 3)};
    for (const std::string& key : oddKeys) {
        Settings::SetText(key, "value of " + key);
    }
    Settings::SetInt("lowest", std::numeric_limits<std::int32_t>::min());
    Settings::SetFloat("volume", 0.1f);
    Settings::SetText("seen", "");
    ASSERT_TRUE(Settings::Flush());
    Settings::Reload();

    for (const std::string& key : oddKeys) {
        EXPECT_EQ(Settings::GetText(key), "value of " + key);
    }
    EXPECT_EQ(Settings::GetInt("lowest"), std::numeric_limits<std::int32_t>::min());
    EXPECT_EQ(Settings::GetFloat("volume"), 0.1f);
    EXPECT_TRUE(Settings::Has("seen"));
    EXPECT_EQ(Settings::GetText("seen", "default"), "");
    EXPECT_EQ(Settings::GetText("lowest", "default"), "default");
    EXPECT_EQ(Settings::GetInt("volume", 7), 7);
}

TEST_F(SettingsTest, DeletesForGood) {
    Settings::SetInt("one", 1);
    Settings::SetInt("two", 2);
    Settings::Flush();
    Settings::Delete("one");
    Settings::Flush();
    Settings::Reload();
    EXPECT_FALSE(Settings::Has("one"));
    EXPECT_EQ(Settings::GetInt("two"), 2);

    Settings::DeleteAll();
    Settings::Flush();
    Settings::Reload();
    EXPECT_FALSE(Settings::Has("two"));
}

TEST_F(SettingsTest, KeepsDamagedFilesAside) {
    const ExpectedErrors expected("the file is damaged");
    const std::string damaged[] = {
        "int \"a\" = 1\n",              // the end is missing
        "int \"a\" = 99999999999\nend", // no such int
        "text \"a\" = \"b\nend",        // an open quote
        "",
    };
    int number = 0;
    for (const std::string& text : damaged) {
        std::ofstream(File()) << text;
        Settings::Reload();
        EXPECT_FALSE(Settings::Has("a"));
        Settings::SetInt("fresh", 1);
        EXPECT_TRUE(Settings::Flush());
        const std::string suffix = ++number == 1 ? "" : std::to_string(number);
        EXPECT_EQ(ReadText(File() + ".damaged" + suffix), text);
    }
}

void AwaitPool() {
    while (ThreadPool::IsBusy()) {
        std::this_thread::yield();
    }
}

TEST_F(SettingsTest, AChangeIsWrittenByItself) {
    const auto endWrites = [] {
        AwaitPool();
        MainThreadQueue::Drain();
    };
    Settings::SetInt("coins", 1);
    Settings::Update(0.9);
    EXPECT_FALSE(std::filesystem::exists(File()));
    Settings::Update(0.2);
    Settings::SetInt("coins", 2);
    EXPECT_TRUE(Settings::Flush()); // the older write may end later
    endWrites();
    EXPECT_EQ(ReadText(File()), "int \"coins\" = 2\nend\n");

    Settings::SetInt("coins", 3);
    Settings::Update(1.1);
    endWrites();
    EXPECT_EQ(ReadText(File()), "int \"coins\" = 3\nend\n");
}

TEST_F(SettingsTest, AFlushWaitsForNoBusyPool) {
    Settings::SetInt("coins", 1);
    Settings::Update(1.1);
    AwaitPool();
    EXPECT_TRUE(Settings::Flush());

    std::atomic<bool> isBusy = true;
    for (int job = 0; job < 8; ++job) {
        ThreadPool::Run([&] { isBusy.wait(true); });
    }
    Settings::SetInt("coins", 2);
    Settings::Update(1.1);
    MainThreadQueue::Drain(); // tells of the first write alone
    EXPECT_TRUE(Settings::Flush());
    EXPECT_EQ(ReadText(File()), "int \"coins\" = 2\nend\n");
    isBusy = false;
    isBusy.notify_all();
    AwaitPool();
}

TEST_F(SettingsTest, OthersCantReadThem) {
    using std::filesystem::perms;
    Settings::SetInt("coins", 1);
    ASSERT_TRUE(Settings::Flush());
    for (const std::string& path : {File(), Folders::PersistentData()}) {
        EXPECT_EQ(std::filesystem::status(path).permissions() & (perms::group_all | perms::others_all), perms::none);
    }
}

TEST_F(SettingsTest, AFailedWriteIsToldAndTriedAgain) {
    const ExpectedErrors expected("were not saved");
    Settings::SetInt("coins", 1);
    ASSERT_TRUE(Settings::Flush());
    const std::string folder = Folders::PersistentData();
    std::filesystem::rename(folder, folder + "-away");
    Settings::SetInt("coins", 2);
    EXPECT_FALSE(Settings::Flush());
    std::filesystem::rename(folder + "-away", folder);
    EXPECT_EQ(ReadText(File()), "int \"coins\" = 1\nend\n");
    EXPECT_TRUE(Settings::Flush());
    EXPECT_EQ(ReadText(File()), "int \"coins\" = 2\nend\n");
}

} // namespace
