#include "core/config/Config.h"
#include "core/config/TestConfig.h"
#include "core/log/WebLogServer.h"
#include "devtools/CheatFunction.h"
#include "devtools/DeveloperButtons.h"
#include "devtools/DeveloperOptions.h"
#include "devtools/ToolSettings.h"
#include "devtools/aids/CodeProfiler.h"
#include "devtools/aids/FpsDisplay.h"
#include "devtools/aids/PlayerIdentifier.h"
#include "devtools/aids/TestComponents.h"
#include "devtools/bundles/AssetBundleDownloadTester.h"
#include "devtools/bundles/GetAssetBundleName.h"
#include "devtools/options/SetSelectable.h"
#include "devtools/simulation/GMTool.h"
#include "engine/canvas/FontAsset.h"
#include "engine/canvas/SceneLabel.h"
#include "engine/content/bundles/AssetBundle.h"
#include "engine/draw/assets/Texture.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "engine/objects/Instantiate.h"
#include "engine/objects/Scenes.h"
#include "engine/platform/Http.h"
#include "sdk/desktop/Accounts.h"
#include "tests/DevelopmentBuild.h"
#include "tests/ExpectedErrors.h"
#include "tests/SpendProcess.h"
#include "tests/client/RunningClient.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/manager/Manager.h"

namespace game {
namespace {

using engine::GameObject;
using engine::Ref;
using namespace Zanthor::AssetBundles::Test;

class DevelopmentBuildTest : DevelopmentBuild, public RunningClient {
protected:
    /// Without a CDN.
    void OpenOptions() {
        m_preferences.setConfigurationsByPref.Set(static_cast<int>(SetConfigurationsBy::Customized));
        UI::Manager::Instance();
        UI::Manager::ShowFirstSplash();
        Pass(0.5);
    }
    static Ref<GameObject> Row(const char* name) {
        return UI::Manager::GetPlaying<DeveloperOptions>()->Owner().FindByName(name);
    }
    template <class Widget>
    static Widget& WidgetOf(const char* row) {
        return *Row(row)->GetComponentInChildren<Widget>(engine::Search::WithInactive);
    }
    static bool IsMarked(const char* row) { return WidgetOf<engine::Control>(row).Colors().normal.g < 1.0f; }

    template <class T>
    static Ref<T> Make(const char* path) {
        return engine::Instantiate(engine::Resources::Load<GameObject>(path))->GetComponent<T>();
    }

    TestConfig& m_preferences = Config::Instance().testConfig();
};

TEST_F(DevelopmentBuildTest, EachOptionChangesWhatTheConfigurationAnswers) {
    OpenOptions();
    const Config& config = Config::Instance();
    for (const auto& [row, answer] : std::initializer_list<std::pair<const char*, bool (Config::*)() const>>{
             {"DownloadAssetBundleBackground", &Config::downloadAssetBundleBackground},
             {"SaveLogFile", &Config::saveLogFile},
             {"ShowCompanySplash", &Config::showCompanySplash},
             {"ShowDeveloperButtons", &Config::showDeveloperButtons},
             {"SkipAllDialogs", &Config::skipAllDialogs},
             {"StartWebLogServer", &Config::startWeblogServer},
             {"UITestMode", &Config::uiTestMode},
             {"UseCustomTitle", &Config::useCustomTitle},
             {"UseCustomUIQuality", &Config::useCustomUIQuality},
             {"UseDebugLog", &Config::useDebugLog},
             {"UseLogDeepStack", &Config::useLogDeepStack},
             {"UseZanthorS", &Config::useZanthorS}}) {
        const bool before = (config.*answer)();
        WidgetOf<engine::Toggle>(row).SetOn(!before);
        EXPECT_NE((config.*answer)(), before) << row;
        EXPECT_TRUE(IsMarked(row)) << row;
    }
    for (const auto& [row, answer] : std::initializer_list<std::pair<const char*, std::string (Config::*)() const>>{
             {"AssetBundleRemoteDirectory", &Config::assetBundleRemoteDirectory},
             {"AssetBundleRemotePatchInfoFileName", &Config::assetBundleRemotePatchInfoFileName},
             {"AssetBundleURL", &Config::assetBundleURL},
             {"AvatarThumbnailRootURL", &Config::avatarThumbnailRootURL},
             {"WebLogServerPort", &Config::weblogServerPort},
             {"WebServerURL", &Config::webServerURL}}) {
        WidgetOf<engine::InputField>(row).SetText(row);
        EXPECT_EQ((config.*answer)(), row);
    }
    for (const auto& [row, answer] : {std::pair{"LoadTableType", &Config::loadTableType},
                                      {"LoadActionType", &Config::loadActionType},
                                      {"LoadTriggerType", &Config::loadTriggerType}}) {
        EXPECT_EQ((config.*answer)(), LoadTextAssetType::Auto) << row;
        WidgetOf<engine::DropDown>(row).SetValue(2);
        EXPECT_EQ((config.*answer)(), LoadTextAssetType::DataAsset) << row;
    }
    WidgetOf<engine::DropDown>("CustomUIQuality").SetValue(1);
    EXPECT_EQ(config.customUIQuality(), UIQuality::Low);
    WidgetOf<engine::DropDown>("ZanthorSZone").SetValue(1);
    EXPECT_EQ(config.zanthorSZone(), "real");

    WidgetOf<engine::DropDown>("DownloadAssetBundleFrom").SetValue(1);
    WidgetOf<SetSelectable>("AssetBundleURL").ResetValue();
    EXPECT_TRUE(engine::Settings::GetText("AssetBundleURL").starts_with("file://"));
    WidgetOf<engine::DropDown>("DownloadAssetBundleFrom").SetValue(0);
    EXPECT_FALSE(config.useAssetBundle());
    EXPECT_FALSE(Row("AssetBundleURL")->IsActive());
}

TEST_F(DevelopmentBuildTest, TheBuiltInConfigurationResetsTheOptionsForGood) {
    OpenOptions();
    WidgetOf<engine::Toggle>("SkipAllDialogs").SetOn(true);
    WidgetOf<engine::DropDown>("SetConfigurationsBy").SetValue(0);
    EXPECT_FALSE(WidgetOf<engine::Toggle>("SkipAllDialogs").IsOn());
    EXPECT_FALSE(IsMarked("SkipAllDialogs"));
    EXPECT_EQ(engine::Settings::GetInt("SkipAllDialogs"), 0);
}

TEST_F(DevelopmentBuildTest, DeletedSettingsLeaveEveryOptionAtItsDefault) {
    OpenOptions();
    m_preferences.cdnURLPref.Set("http://elsewhere.example");
    WidgetOf<engine::Toggle>("EnableLatency").SetOn(true);
    WidgetOf<engine::Toggle>("SkipAllDialogs").SetOn(true);
    const auto view = UI::Manager::GetPlaying<DeveloperOptions>();
    view->OnClickResetPlayerPrefs();
    for (const auto& option : view->Owner().GetComponentsInChildren<SetSelectable>(engine::Search::WithInactive))
        EXPECT_EQ(option->Owner().GetComponent<engine::Control>()->Colors().normal.g, 1.0f)
            << option->Owner().Parent()->Name();
}

TEST_F(DevelopmentBuildTest, AResetSessionBelongsToANewPlayerAtTheNextStart) {
    SpendProcess();
    OpenOptions();
    const std::string player = Desktop::Accounts::PlayerId();
    UI::Manager::GetPlaying<DeveloperOptions>()->OnClickResetSession();
    EXPECT_TRUE(engine::Engine::IsQuitting());
    EXPECT_NE(Desktop::Accounts::PlayerId(), player);
}

TEST_F(DevelopmentBuildTest, TheComponentsOfTestScenesFindWhatStandsBesideThem) {
    m_folder.Write("Content/Font/Variants/ko-kr/combineFontAtlas.png", engine::Picture(2, 2).ToPng());
    m_folder.Write("Content/Bench.prefab", R"(object Bench {
        object Ball { MeshRenderer {} SceneLabel {} ColCheck {} }
        object Sign { SceneLabel { m_font = "Fonts/Rounded" } TestFontScript {} }
    })");
    ServeContent();
    const Ref<GameObject> bench = engine::Instantiate(engine::Resources::Load<GameObject>("Bench"));
    Pass(0.1);
    const Ref<GameObject> ball = bench->FindByName("Ball");
    const auto check = ball->GetComponent<ColCheck>();
    EXPECT_EQ(check->textMesh, ball->GetComponent<engine::SceneLabel>());
    EXPECT_EQ(check->meshRenderer, ball->GetComponent<engine::MeshRenderer>());
    const auto font = bench->FindByName("Sign")->GetComponent<engine::SceneLabel>()->GetFont();
    EXPECT_EQ(font->GlyphTexture()->Width(), 2);
    font->SetGlyphTexture(nullptr);
}

TEST_F(DevelopmentBuildTest, AStoredNameThatIsNoChoiceStaysStored) {
    OpenOptions();
    m_preferences.customLanguagePref.Set("Elvish");
    UI::Manager::GetPlaying<DeveloperOptions>()->Refresh();
    EXPECT_EQ(WidgetOf<engine::DropDown>("CustomLanguage").Value(), -1);
    EXPECT_EQ(Config::Instance().customLanguage(), "Elvish");
    WidgetOf<SetSelectable>("CustomLanguage").ResetValue();
    EXPECT_FALSE(IsMarked("CustomLanguage"));
    EXPECT_NE(Config::Instance().customLanguage(), "Elvish");
    EXPECT_FALSE(WidgetOf<engine::InputField>("MyIPAddress").IsInteractable());
}

TEST_F(DevelopmentBuildTest, TheConsoleObeysThisMachineAlone) {
    const std::unique_ptr<WebLogServer> console = WebLogServer::Start(0, CheatFunction::Run);
    const std::string host = engine::Format("127.0.0.1:{0}", std::int32_t{console->port()});
    const struct {
        engine::HttpMethod method;
        const char* command;
        std::string header, value;
        int status;
    } cases[] = {
        {engine::HttpMethod::Post, "orientation 3", "Origin", "http://elsewhere.example", 403},
        {engine::HttpMethod::Post, "orientation 3", "Origin", "null", 403},
        {engine::HttpMethod::Post, "orientation 3", "Host", "elsewhere.example" + host.substr(9), 403},
        {engine::HttpMethod::Get, "", "Host", "elsewhere.example" + host.substr(9), 403},
        {engine::HttpMethod::Post, "orientation sideways", "Accept", "*/*", 400},
        {engine::HttpMethod::Post, "orientation 6", "Accept", "*/*", 400},
        {engine::HttpMethod::Post, "fly", "Accept", "*/*", 400},
        {engine::HttpMethod::Post, "orientation", "Accept", "*/*", 200},
        {engine::HttpMethod::Post, "orientation 3", "Origin", "http://" + host, 200},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(engine::Screen::Orientation(), engine::ScreenOrientation::Portrait);
        const auto request = engine::HttpRequest::Create(each.method, "http://" + host);
        request->SetHeader(each.header, each.value);
        request->SetBody(each.command);
        request->Send();
        WaitUntil([&] { return request->IsDone(); });
        ASSERT_TRUE(request->Response());
        EXPECT_EQ(request->Response()->status, each.status) << each.command << ", " << each.value;
    }
    EXPECT_EQ(engine::Screen::Orientation(), engine::ScreenOrientation::LandscapeLeft);
}

TEST_F(DevelopmentBuildTest, TheTestersPopupsTellTheCatalogue) {
    const auto question = Make<AskDownloadPopup>("Developer/AskDownloadPopup");
    EXPECT_FALSE(question->Owner().IsActive());
    std::optional<bool> answer;
    const engine::RoutineHandle asking =
        engine::AsyncStepExecutor::Start(question->ShowAndWait([&](bool isYes) { answer = isYes; }));
    Pass(1.0);
    Play("expect AskDownloadPopup \"패치 파일이 1개, .*MB*\"");
    EXPECT_TRUE(asking.IsRunning());
    question->OnClickNegativeButton();
    Pass(0.6);
    EXPECT_EQ(answer, false);
    EXPECT_FALSE(asking.IsRunning());

    const auto progress = Make<DownloadPopup>("Developer/DownloadPopup");
    AssetBundleManager::Instance()->SetAllPatchInfo(nullptr);
    progress->SetProgress();
    EXPECT_EQ(progress->Owner().FindByName("Progress")->LocalScale().x, 1.0f) << "nothing to download";
}

TEST_F(DevelopmentBuildTest, BundleFilesAreListedWithTheirNames) {
    const std::string folder = m_folder.Path() + "/bundles";
    m_folder.Write("bundles/b.qzr", "no bundle");
    m_folder.Write("bundles/c.txt", "");
    ASSERT_TRUE(engine::WriteBundleFile(folder + "/a.qzr", {{"Assets/A.txt", "a"}}));
    const ExpectedErrors expected("b.qzr");
    const auto lister = GameObject::Make("Lister")->AddComponent<GetAssetBundleName>();
    lister->path = folder;
    lister->reverse = true;
    Pass(0.1);
    EXPECT_EQ(*engine::Files::Read(folder + "/res.csv"), "-\tb.qzr\na.qzr\ta.qzr\n");
    EXPECT_TRUE(engine::AssetBundle::AllLoaded().empty());
}

TEST_F(DevelopmentBuildTest, TheProfilerReportsBlocksOnceASecond) {
    CodeProfiler& profiler = CodeProfiler::Instance();
    Pass(0.1);
    for (int call = 0; call < 3; ++call) {
        profiler.StartBlock("Draw");
        profiler.EndBlock("Draw");
    }
    profiler.EndBlock("Never");
    profiler.StartAccum("Load");
    profiler.StartTick("Frame");
    profiler.Report();
    EXPECT_EQ(profiler.sb(), "");
    Pass(1.1);
    profiler.Report();
    EXPECT_TRUE(profiler.sb().starts_with("Time Profile Function Draw - Call Count : 3, ")) << profiler.sb();
    Pass(1.1);
    profiler.Report();
    EXPECT_EQ(profiler.sb(), "Time Profile Function Draw - Call Count : 0, accumulateTime : 0ms, Ave Tick : 0ms\r\n");
}

TEST(PlayerIdentifierTest, AMachineThatIsNotListedHasNoName) {
    PlayerIdentifier machines;
    machines.InfoList = {{"nowhere", "192.0.2.1"}};
    EXPECT_EQ(machines.FindMyID(), "");
    EXPECT_THROW(PlayerIdentifier::IPInfo("ash", "192.0.2.256"), engine::Error);
}

using PlayersBuildTest = RunningClient;

TEST_F(PlayersBuildTest, ReachesNoneOfTheTools) {
    for (const char* key : {"ShowDeveloperButtons", "StartWeblogServer"})
        engine::Settings::SetInt(key, 1);
    engine::Settings::SetInt("SetConfigurationsBy", static_cast<int>(SetConfigurationsBy::Customized));
    Config::Instance().buildConfig()->SetUseDeveloperOptions(true);
    UI::Manager::Instance();
    EXPECT_FALSE(DeveloperOptions::isDevelopment());
    const Ref<DeveloperButtons> bar = UI::Manager::developerButtons();
    EXPECT_FALSE(bar->Owner().IsActive());

    // The operators' configuration may show the buttons that send the log and lead to the title.
    bar->SetActive(true);
    bar->SetRootActive(true);
    Play("wait for DeveloperButtons/SendLog\nexpect no DeveloperButtons/Weblog\nexpect no DeveloperButtons/Panel");
    EXPECT_FALSE(bar->Owner().GetComponentInChildren<FpsDisplay>());

    const engine::ErrorWatch missingContent;
    const engine::FolderFiles tools({"sample/content/Resources/Developer"});
    ASSERT_FALSE(tools.Paths().empty());
    for (const std::filesystem::path file : tools.Paths()) {
        if (file.extension() == ".scene") {
            const auto load = engine::Scenes::Load(file.stem());
            Pass(0.1);
            EXPECT_FALSE(load->Succeeded()) << file;
        } else if (IsKnownView(file.stem())) {
            DeepLinkManager::MoveWithDeepLink(file.stem().string());
            EXPECT_FALSE(engine::Scenes::FindObject(file.stem().string())) << file;
        }
    }

    const std::uint16_t port = WebLogServer::Start(0, nullptr)->port();
    CheatFunction::StartConsole(port);
    EXPECT_TRUE(WebLogServer::Start(port, nullptr)) << "the port is still free";
    engine::AsyncStepExecutor::Start(GMTool::Post("{}", [](bool) {}));
    EXPECT_EQ(engine::Http::ActiveCount(), 0);

    m_folder.Write("tools/Developer/ToolSettings.json", R"({"logUploadKey":"123456789"})");
    engine::Resources::SetFolders({m_folder.Path() + "/tools"});
    EXPECT_EQ(ToolSettings::Load().logUploadKey, "");
}

} // namespace
} // namespace game
