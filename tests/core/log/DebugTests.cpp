/*
 * Checks what the client's log writes to its files, how tags are set above a message, and how a
 * device is found in the lists of unsupported ones. DebugTest switches file logging on through the
 * CDN configuration; its tests then log through the engine and look at the current and the
 * previous log file. The device tests search a list made on the spot and one loaded from a bundle.
 */
#include "core/ComponentEx.h"
#include "core/config/CDNFiles.h"
#include "core/config/Config.h"
#include "core/log/Debug.h"
#include "core/log/DeviceException.h"
#include "engine/content/bundles/BundleFile.h"
#include "tests/ExpectedErrors.h"
#include "tests/assets/ServeBundle.h"
#include "tests/core/ClientFixture.h"

#include <filesystem>

using namespace game;

namespace game {

// Destroys its own object and then throws, so the error has to be reported for a component whose
// owner is already gone.
class BrokenView : public ComponentEx {
    ENGINE_CLASS(BrokenView, ComponentEx)

protected:
    void OnFrame() override {
        engine::DestroyNow(&Owner());
        throw engine::Error("the view is broken");
    }
};
CLASS_TABLE(BrokenView)

} // namespace game

namespace {

// Goes on one character after each find, so overlapping places count too: "aa" is found in "aaa"
// at 0 and 1, which makes 2.
int CountOf(const std::string& text, std::string_view part) {
    int count = 0;
    for (size_t place = text.find(part); place != std::string::npos; place = text.find(part, place + 1))
        ++count;
    return count;
}

class DebugTest : public ClientFixture {
protected:
    DebugTest() {
        CDNConfig config;
        config.saveLogFile = true;
        config.useDebugLog = true;
        UseConfig(config);
    }
    // The switch belongs to Debug and not to the fixture, so it would outlast this test if left
    // on.
    ~DebugTest() override { Debug::SetUseDebugLog(false); }

    // The configuration has to be set first, because LoadSetting is the moment when Debug takes it
    // over.
    static void UseConfig(const CDNConfig& config) {
        Config::Instance().SetCdnConfig(std::make_shared<CDNConfig>(config));
        Debug::LoadSetting();
    }
};

TEST_F(DebugTest, AnErrorInAFrameIsOneLineWithItsStack) {
    const ExpectedErrors expected("the view is broken");
    // Both files are written after the constructor has loaded the settings. The current file has
    // to become the previous one, and the older text has to go.
    m_folder.Write("persistent/Log.txt", "the run before\n");
    m_folder.Write("persistent/Log-prev.txt", "the run before that\n");
    Debug::SetStackTraceType(true);
    engine::GameObject::Make("View")->AddComponent<BrokenView>();
    RunFrame();
    // A second frame shows that the broken view isn't run and reported again.
    RunFrame();

    const std::string log = ReadText(Debug::curLogFilePath());
    EXPECT_EQ(CountOf(log, "[Exception]"), 1) << log;
    EXPECT_EQ(CountOf(log, "the view is broken"), 1) << log;
    EXPECT_NE(log.find("BrokenView::OnFrame"), std::string::npos) << log;
    EXPECT_EQ(ReadText(Debug::prevLogFilePath()), "the run before\n");
}

TEST_F(DebugTest, NothingIsWrittenWhileItIsOff) {
    const ExpectedErrors expected("unheard");
    // An empty configuration takes back both switches that the constructor set, and then the file
    // isn't even created.
    UseConfig({});
    engine::Log::Error("unheard");
    EXPECT_FALSE(std::filesystem::exists(Debug::curLogFilePath()));
}

TEST_F(DebugTest, AFailedWriteIsToldOnce) {
    const ExpectedErrors expected("LogToFile");
    // A directory with the name of the log file makes each attempt to write there fail.
    std::filesystem::create_directory(Debug::curLogFilePath());
    int failures = 0;
    const auto listener = engine::Log::AddListener(engine::Log::Delivery::MainThread, [&](const engine::LogLine& line) {
        failures += CountOf(line.message, "Exception by LogToFile");
    });
    // The failure is itself told through the log, where the listener hears it. Two lines fail, but
    // one report is expected.
    engine::Log::Info("one");
    engine::Log::Info("two");
    EXPECT_EQ(failures, 1);
    // The listener refers to a local variable and must be gone before that is.
    engine::Log::RemoveListener(listener);
}

TEST(DebugTextTest, TagsStandAboveTheirMessage) {
    EXPECT_EQ(Debug::GetMessageWithTag("lost", {"Net", "Chat"}), "#Net #Chat\nlost");
    // Without tags a lone # still fills the first line.
    EXPECT_EQ(Debug::GetMessageWithTag("lost", {}), "#\nlost");
}

TEST(DeviceExceptionTest, FindsTheFirstRowThatMatches) {
    const std::vector<DeviceInfo> list{{"old ones", "", "", "4.4.2"}, {"a family", "pixel", "9", "10.3"}};
    const auto find = [&](const char* model, const char* version) {
        const DeviceInfo* row = DeviceException::FindUnsupportDevice(list, model, version);
        return row ? row->deviceName : "";
    };
    EXPECT_EQ(find("Any", "4.4.2"), "old ones");
    // The model needs only to contain the row's text, in capitals or not. The row reaches up to
    // 10.3, which equals 10.3.0, so 10.3.1 is already outside.
    EXPECT_EQ(find("Big PIXEL 3", "10.3.0"), "a family");
    EXPECT_EQ(find("Big PIXEL 3", "10.3.1"), "");
    EXPECT_EQ(find("Any", "9"), "");
    EXPECT_EQ(find("", "4"), "");
    // Each of the first four parts takes two digits, 10 03 01 02, and the fifth is dropped.
    EXPECT_EQ(DeviceException::GetVersionValue("10.3.1.2.9"), 10030102);
}

using DeviceListTest = ClientFixture;

TEST_F(DeviceListTest, IsLoadedAgainAfterItWasDropped) {
    const std::string asset = "Assets/Resources/Setting/DeviceException.prefab";
    ASSERT_TRUE(engine::WriteBundleFile(m_folder.Path() + "/settings", {{asset, R"(object DeviceException {
        DeviceException { recordingUnsupportList = [{ containModelName = "pixel" }] }
    })"}}));
    ServeBundles(m_folder.Path(), {{"settings", "settings", {asset}, {}}});
    // The second round shows that Destroy leaves nothing behind that would keep the list from
    // being loaded again.
    for (int start = 0; start < 2; ++start) {
        ASSERT_TRUE(DeviceException::instance());
        EXPECT_TRUE(DeviceException::FindRecordingUnsupportDevice("Pixel 3", "10"));
        EXPECT_FALSE(DeviceException::FindRecordingUnsupportDevice("Other 3", "10"));
        DeviceException::Destroy();
        EXPECT_FALSE(DeviceException::IsCreated());
        RunFrame();
    }
}

} // namespace
