#include "client/MainFrame.h"

#include "assets/loader/ResMng.h"
#include "client/startup/StartUpSequences.h"
#include "core/config/CDNFiles.h"
#include "core/config/Config.h"
#include "core/log/Debug.h"
#include "core/log/WebLogServer.h"
#include "core/sound/SoundMng.h"
#include "engine/base/Files.h"
#include "engine/content/Resources.h"
#include "engine/objects/Instantiate.h"
#include "engine/platform/Http.h"
#include "sample/servers/StandInServer.h"
#include "sdk/game/Configuration.h"
#include "tables/localize/StringMng.h"
#include "tests/ExpectedErrors.h"
#include "tests/core/ClientFixture.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

using namespace game;
using engine::GameObject;
using engine::Ref;

namespace {

class MainFrameTest : public ClientFixture {
protected:
    /// Makes the frame as a scene brings it.
    Ref<MainFrame> Make(const std::string& fields) {
        m_folder.Write("content/Root.prefab", "object Root { MainFrame { " + fields + " } }");
        engine::Resources::SetFolders({m_folder.Path() + "/content"});
        const auto root = engine::Instantiate(engine::Resources::Load<GameObject>("Root"));
        return root ? root->GetComponent<MainFrame>() : nullptr;
    }
};

TEST_F(MainFrameTest, ASecondOneGivesWay) {
    const ExpectedErrors expected("no table of languages");
    const Ref<MainFrame> first = Make("");
    ASSERT_TRUE(first);
    MainFrame::InitializeManagers();
    EXPECT_FALSE(Make("initializeType = Sync"));
    RunFrame();
    EXPECT_EQ(MainFrame::Instance(), first);
    EXPECT_FALSE(first->initialized()) << "others run its stages";
    EXPECT_TRUE(SoundMng::isInitialized());

    engine::DestroyNow(&first->Owner());
    EXPECT_FALSE(SoundMng::isInitialized());
    EXPECT_FALSE(StringMng::isInitialized());
    const Ref<MainFrame> next = Make("");
    EXPECT_TRUE(next) << "after a reset";
    EXPECT_EQ(MainFrame::Instance(), next);
}

TEST_F(MainFrameTest, TheLogFileNeedsNoDownloadedConfiguration) {
    engine::SystemFacts facts = engine::SystemFacts::Current();
    facts.isDebugBuild = true;
    engine::SystemFacts::Use(facts);
    engine::Settings::SetInt("SetConfigurationsBy", static_cast<int>(SetConfigurationsBy::Customized));
    engine::Settings::SetInt("SaveLogFile", 1);
    Make("");
    engine::Log::Info("The client is up.");
    RunFrame();
    EXPECT_TRUE(engine::Files::Exists(Debug::curLogFilePath()));
}

TEST_F(MainFrameTest, RunsTheStagesOfASceneThatWasStartedDirectly) {
    const ExpectedErrors expected("no table of languages");
    EXPECT_TRUE(Make("initializeType = Sync")->initialized());
    EXPECT_TRUE(ResMng::isInitialized());
    EXPECT_TRUE(MainFrame::NeedsToInitializeManagersForTable()) << "that comes with the player's data only";
}

TEST_F(MainFrameTest, TheFirstSceneLeadsToTheTitle) {
    const ExpectedErrors expected("ViewControllerGroup");
    engine::Classes::RegisterListed();
    m_folder.Write("content/UIManager.prefab", "object UIManager { UI.Manager {} }");
    m_folder.Write("content/Scenes/FirstScene.scene", "object First { FirstScene {} }");
    m_folder.Write("content/Scenes/LoadingScene.scene", "// empty");
    m_folder.Write("content/Scenes/TitleScene.scene", "object Root { MainFrame {} }");
    engine::Resources::SetFolders({m_folder.Path() + "/content"});
    engine::Resources::ServeScenes();
    engine::Scenes::Load("FirstScene");
    EXPECT_TRUE(RunUntil([] { return static_cast<bool>(MainFrame::Instance()); }));
    EXPECT_TRUE(UI::Manager::hasInstance());
    EXPECT_EQ(MainFrame::startupSceneName(), "TitleScene");
    EXPECT_EQ(MainFrame::Instance()->Owner().GetScene(), &engine::Scenes::Kept());
}

/// What the title is to the start-up: the steps are parts of its routine.
class TitleStandIn : public engine::Component {
    ENGINE_CLASS(TitleStandIn, engine::Component)

public:
    bool isReady = false;

protected:
    void OnFirstFrame() override { StartRoutine(Run()); }

private:
    engine::Routine Run() {
        co_await InitializeOnceSequence();
        InitializeSequence();
        isReady = true;
    }
};
CLASS_TABLE(TitleStandIn)

class StartUpTest : public ClientFixture {
protected:
    StartUpTest() {
        const Ref<MainFrameSettings> settings = new MainFrameSettings;
        settings->SetCdnURL(m_server.Url(""));
        settings->SetSetConfigurationsBy(SetConfigurationsBy::CDN);
        Config::Instance().SetBuildConfig(settings);
        const std::string config =
            Config::GetEncryptedData(R"({"webServerTarget": "live", "zanthorSZone": "real", "webServerTimeout": 15})",
                                     CDNConfig::GetAESKey())
                .value();
        m_server.Handle("/dev/1.0.0/config_android.json",
                        [config](const standin::Request&) { return standin::Response{200, config, {}}; });
        m_server.Handle("/server/live.json", [](const standin::Request&) {
            return standin::Response{200, R"({"webServerURL": "http://game/server"})", {}};
        });
    }

    standin::Server m_server;
    Ref<TitleStandIn> m_title = GameObject::Make("Title")->AddComponent<TitleStandIn>();
};

TEST_F(StartUpTest, TheConfigurationComesBeforeWhatNeedsIt) {
    EXPECT_TRUE(RunUntil([&] { return m_title->isReady; }));
    EXPECT_EQ(Config::Instance().webServerURL(), "http://game/server");
    EXPECT_EQ(ZanthorS::Configuration::GetZone(), "real");
}

TEST_F(StartUpTest, TryingAgainAsksForWhatIsMissing) {
    const std::string config = "/dev/1.0.0/config_android.json";
    const std::string server = "/server/live.json";
    const auto requests = [&] { return std::pair(m_server.RequestCount(config), m_server.RequestCount(server)); };
    const auto waitForBox = [] { return static_cast<bool>(MessageBox::openedView()); };
    // A hotel's sign-in page answers so.
    m_server.SetFault(config, {.kind = standin::Fault::Kind::Answer, .answer = {200, "<html></html>", {}}, .times = 2});
    m_server.SetFault(server, {.kind = standin::Fault::Kind::Answer, .answer = {200, "{}", {}}, .times = 2});
    ASSERT_TRUE(RunUntil(waitForBox));
    EXPECT_EQ(requests(), std::pair(2, 0));
    MessageBox::openedView()->OnClickPositiveButton();
    ASSERT_TRUE(RunUntil(waitForBox));
    EXPECT_EQ(requests(), std::pair(3, 2));
    MessageBox::openedView()->OnClickNegativeButton();
    ASSERT_TRUE(RunUntil([] { return UI::Manager::resetType() == UI::ResetType::Normal; }));
    EXPECT_FALSE(m_title->isReady);

    for (int title = 0; title < 2; ++title) {
        engine::DestroyNow(&m_title->Owner());
        m_title = GameObject::Make("Title")->AddComponent<TitleStandIn>();
        EXPECT_TRUE(RunUntil([&] { return m_title->isReady; }));
        EXPECT_EQ(requests(), std::pair(3, 3));
    }
    EXPECT_EQ(Config::Instance().webServerURL(), "http://game/server");
}

TEST_F(StartUpTest, AResetEndsItWhereverItIs) {
    m_server.SetFault("/server/live.json", {.kind = standin::Fault::Kind::Slow, .bytes = 200});
    ASSERT_TRUE(RunUntil([] { return Config::Instance().webServerTimeout() == 15; }));
    engine::DestroyNow(&m_title->Owner()); // as the reset does
    int framesLeft = 60;                   // longer than the answer takes
    RunUntil([&] { return --framesLeft == 0; });
    EXPECT_EQ(Config::Instance().webServerURL(), "");
    EXPECT_EQ(ZanthorS::Configuration::GetZone(), std::nullopt);
}

using WebLogTest = ClientFixture;

TEST_F(WebLogTest, ABrowserOfThisMachineSeesTheLog) {
    const std::unique_ptr<WebLogServer> server = WebLogServer::Start(0, nullptr);
    ASSERT_TRUE(server);
    EXPECT_FALSE(WebLogServer::Start(server->port(), nullptr)) << "taken";
    engine::Log::Info("the gate is open");
    const auto request = engine::HttpRequest::Create(engine::HttpMethod::Get,
                                                     "http://127.0.0.1:" + std::to_string(server->port()) + "/");
    request->Send();
    ASSERT_TRUE(RunUntil([&] { return request->IsDone(); }));
    ASSERT_TRUE(request->Response());
    EXPECT_NE(request->Response()->body.find("the gate is open"), std::string::npos);
}

} // namespace
