#include "core/config/CDNFiles.h"
#include "core/config/Config.h"
#include "core/config/ConfigDownloads.h"
#include "engine/base/NumberFormat.h"
#include "engine/platform/AddressOpener.h"
#include "engine/platform/Http.h"
#include "sample/servers/StandInServer.h"
#include "tests/core/ClientFixture.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

using namespace game;
using Result = DownloadRetryAsyncOperation::Result;
using UI::Manager;
using UI::ResetType;

namespace {

constexpr const char* ConfigPath = "/dev/1.0.0/config_android.json";
constexpr const char* ZonePath = "/dev/zoneConfig_android.json";

class ConfigDownloadTest : public ClientFixture {
protected:
    ConfigDownloadTest() {
        m_folder.Write("content/MainFrameSettings.asset",
                       "MainFrameSettings { m_CdnURL = \"" + m_server.Url("") + "\" }");
        Serve(ConfigPath, Encrypted(R"({"webServerTarget": "live", "webServerTimeout": 15, "webServerRetryCount": 2})",
                                    CDNConfig::GetAESKey()));
        Serve("/server/live.json", "\xEF\xBB\xBF{\"webServerURL\": \"http://game/server\"}");
    }

    static std::string Encrypted(const std::string& json, const std::string& key) {
        return Config::GetEncryptedData(json, key).value();
    }

    void Serve(const std::string& path, std::string body) {
        m_server.Handle(path,
                        [body = std::move(body)](const standin::Request&) { return standin::Response{200, body, {}}; });
    }

    void ServeZone(const std::string& json) { Serve(ZonePath, Encrypted(json, CDNZoneConfig::GetAESKey())); }

    bool WaitForBox() {
        return RunUntil([] { return static_cast<bool>(MessageBox::openedView()); });
    }

    template <class Operation>
    bool WaitFor(const std::shared_ptr<Operation>& operation) {
        return RunUntil([&] { return !operation->keepWaiting(); });
    }

    standin::Server m_server;
};

TEST_F(ConfigDownloadTest, FilesAnswerForTheConfiguration) {
    const auto config = DownloadConfigAsyncOperation::Start(WhenFailed::Restart);
    ASSERT_TRUE(WaitFor(config));
    EXPECT_EQ(config->result(), Result::DOWNLOAD_AND_SET_SUCCESS);
    EXPECT_EQ(Config::Instance().webServerTimeout(), 15);

    ASSERT_TRUE(WaitFor(DownloadServerConfigAsyncOperation::Start(Config::Instance().webServerTarget())));
    EXPECT_EQ(Config::Instance().webServerURL(), "http://game/server");

    // A file that came damaged ends the older one, and is not asked for again.
    Serve("/server/live.json", "<html>");
    const auto damaged = DownloadServerConfigAsyncOperation::Start("live");
    ASSERT_TRUE(WaitFor(damaged));
    EXPECT_EQ(damaged->result(), Result::STOP_NEXT_STEP);
    EXPECT_EQ(Config::Instance().webServerURL(), "");

    Serve(ConfigPath,
          Encrypted(R"({"webServerTimeout": 99, "webServerTarget": "somewhere else"})", "anotherkey123456"));
    const auto unreadable = DownloadConfigAsyncOperation::Start(WhenFailed::Restart);
    ASSERT_TRUE(WaitFor(unreadable));
    EXPECT_EQ(unreadable->result(), Result::STOP_NEXT_STEP);
    EXPECT_FALSE(MessageBox::openedView());
    EXPECT_EQ(Config::Instance().webServerTimeout(), 15);
}

TEST_F(ConfigDownloadTest, AsksBeforeEachRetryAndWaitsLongerEachTime) {
    m_server.SetFault(ConfigPath, {.kind = standin::Fault::Kind::Refuse});
    const auto operation = DownloadConfigAsyncOperation::Start(WhenFailed::Restart);

    for (int retry = 1; retry <= 2; ++retry) {
        ASSERT_TRUE(WaitForBox());
        MessageBox::openedView()->OnClickPositiveButton();
        double waited = 0.0;
        for (; engine::Http::ActiveCount() == 0 && waited < 5.0; waited += 0.1)
            RunFrame(0.1);
        EXPECT_NEAR(waited, retry, 0.25);
    }

    ASSERT_TRUE(WaitForBox());
    EXPECT_EQ(Manager::resetType(), ResetType::None);
    MessageBox::openedView()->OnClickNegativeButton();
    ASSERT_TRUE(WaitFor(operation));
    EXPECT_FALSE(operation->done());
    EXPECT_EQ(operation->result(), Result::DOWNLOAD_AND_SET_FAILED_TO_DOWNLOAD_HTTP);
    EXPECT_EQ(Manager::resetType(), ResetType::Normal);
}

TEST_F(ConfigDownloadTest, DroppingItEndsADownloadThatStalls) {
    m_server.SetFault(ConfigPath, {.kind = standin::Fault::Kind::Stall, .bytes = 3});
    auto operation = DownloadConfigAsyncOperation::Start(WhenFailed::Restart);
    ASSERT_TRUE(RunUntil([&] { return operation->downloadFileSize() == 3; }));
    EXPECT_TRUE(operation->keepWaiting());
    operation.reset();
    RunFrame();
    EXPECT_EQ(engine::Http::ActiveCount(), 0);
}

TEST_F(ConfigDownloadTest, OldClientsStopAtTheZone) {
    ServeZone(R"({"maintenanceOn": false, "clientMinVer": "1.1.0", "clientRecommendedVer": "1.1.0"})");
    const auto operation = DownloadZoneConfigAsyncOperation::Start();
    ASSERT_TRUE(WaitFor(operation));
    EXPECT_EQ(operation->result(), Result::STOP_NEXT_STEP);
    EXPECT_EQ(MessageBox::openedView()->message(), "BUILT_IN_CLIENT_MIN_VER");
    MessageBox::openedView()->OnClickNegativeButton();
    EXPECT_EQ(Manager::resetType(), ResetType::Normal);
}

TEST_F(ConfigDownloadTest, WhoWantsTheUpdateIsLedToTheStoreAndNoFurther) {
    std::vector<std::string> opened;
    engine::AddressOpener::Use([&](const std::string& address) {
        opened.push_back(address);
        return true;
    });
    CDNConfig config;
    config.marketURL = "https://store.example/game";
    Config::Instance().SetCdnConfig(std::make_shared<const CDNConfig>(config));
    for (const char* oldest : {"1.0.0", "1.1.0"}) {
        ServeZone(engine::Format(
            R"({{"maintenanceOn": false, "clientMinVer": "{0}", "clientRecommendedVer": "1.1.0"}})", oldest));
        const auto operation = DownloadZoneConfigAsyncOperation::Start();
        ASSERT_TRUE(WaitForBox());
        MessageBox::openedView()->OnClickPositiveButton();
        ASSERT_TRUE(WaitFor(operation));
        EXPECT_EQ(operation->result(), Result::STOP_NEXT_STEP) << oldest;
        EXPECT_EQ(Manager::resetType(), ResetType::Normal) << oldest;
    }
    engine::AddressOpener::Use(nullptr);
    EXPECT_EQ(opened, std::vector<std::string>(2, "https://store.example/game"));
}

TEST_F(ConfigDownloadTest, ADamagedZoneIsToldBeforeTheTitleComesBack) {
    Serve(ZonePath, "<html></html>");
    const auto operation = DownloadZoneConfigAsyncOperation::Start();
    ASSERT_TRUE(WaitFor(operation));
    EXPECT_EQ(operation->result(), Result::STOP_NEXT_STEP);
    ASSERT_TRUE(WaitForBox());
    EXPECT_EQ(Manager::resetType(), ResetType::None);
    MessageBox::openedView()->OnClickPositiveButton();
    EXPECT_EQ(Manager::resetType(), ResetType::Normal);
}

TEST_F(ConfigDownloadTest, RecommendsAnUpdateOnceADay) {
    ServeZone(R"({"maintenanceOn": false, "clientMinVer": "1.0.0", "clientRecommendedVer": "1.1.0"})");
    const auto first = DownloadZoneConfigAsyncOperation::Start();
    ASSERT_TRUE(WaitForBox());
    EXPECT_TRUE(first->keepWaiting());
    MessageBox::openedView()->OnClickNegativeButton();
    ASSERT_TRUE(WaitFor(first));
    EXPECT_EQ(first->result(), Result::DOWNLOAD_AND_SET_SUCCESS);

    const auto second = DownloadZoneConfigAsyncOperation::Start();
    ASSERT_TRUE(WaitFor(second));
    EXPECT_EQ(second->result(), Result::DOWNLOAD_AND_SET_SUCCESS);
    EXPECT_FALSE(MessageBox::openedView());
}

TEST_F(ConfigDownloadTest, ARecommendationThatIsSweptAwayHoldsNobodyUp) {
    ServeZone(R"({"maintenanceOn": false, "clientMinVer": "1.0.0", "clientRecommendedVer": "1.1.0"})");
    const auto operation = DownloadZoneConfigAsyncOperation::Start();
    ASSERT_TRUE(WaitForBox());
    MessageBox::Clear();
    ASSERT_TRUE(WaitFor(operation));
    EXPECT_EQ(operation->result(), Result::DOWNLOAD_AND_SET_SUCCESS);
}

} // namespace
