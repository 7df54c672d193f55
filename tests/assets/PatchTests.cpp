// The road of the bundles from the server to the device, with a real server and real files.

#include "assets/bundles/Compression.h"
#include "assets/loader/AssetLoads.h"
#include "assets/loader/ResMng.h"
#include "assets/patch/CheckAssetBundleDownload.h"
#include "client/MainFrame.h"
#include "client/startup/InitializeResourcesPostSequence.h"
#include "core/config/ConfigDownloads.h"
#include "core/config/MainFrameSettings.h"
#include "core/text/Hashing.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/content/Resources.h"
#include "engine/content/TextAsset.h"
#include "engine/content/bundles/BundleFile.h"
#include "engine/objects/Instantiate.h"
#include "engine/platform/Tcp.h"
#include "engine/platform/ThreadPool.h"
#include "sdk/crash/ZTCrash.h"
#include "sdk/desktop/Desktop.h"
#include "tables/GTableMng.h"
#include "tables/localize/LocalizationManager.h"
#include "tables/localize/LocalizeText.h"
#include "tests/ExpectedErrors.h"
#include "tests/assets/PatchFixture.h"
#include "ui/framework/loading/DownloadProgress.h"

#include <filesystem>

using namespace game;

namespace {

// Runs the patch against the fixture's server and checks what ends up on the disk, how often each
// bundle was asked for and what the player is asked. A test usually publishes bundles, fetches the
// catalogue, starts a run and then disturbs it with server faults, restarts, altered files or
// clicks on the message box. The catalogue has to be fetched again after files were changed by
// hand, since the check of the local files belongs to that step. Later tests cover the progress
// panel, hostile names and archives, and a full disk.
class PatchTest : public PatchFixture {};

TEST_F(PatchTest, TheFirstStartFetchesWhatIsMissingAndTheSecondNothing) {
    Publish(8, 50'000);
    // Having an odd index, b3 is an archive on the server, but it is shipped unpacked, hence under
    // the name in fileInfo and with the plain bytes.
    const auto& shipped = *m_published.catalogue().allPatchInfo[3];
    // The second line climbs out of the folder. Its source is created below, so the copy cannot
    // fail just because there is nothing to copy.
    m_folder.Write("content/AssetBundles/android/patch.txt", shipped.fileInfo.nameWithExtension + "\n../outside\n");
    m_folder.Write("content/AssetBundles/android/" + shipped.fileInfo.nameWithExtension, m_contents["b3"]);
    m_folder.Write("content/AssetBundles/outside", "no bundle");
    // A path that leads through a folder and back by .. resolves only if the folder exists.
    // Without it the check for the outside file would pass for the wrong reason.
    std::filesystem::create_directories(LocalDownloadDirectory());
    m_folder.Write("persistent/keep.txt", "kept");

    ASSERT_TRUE(FetchCatalogue());
    const auto copy = engine::AsyncStepExecutor::Start(InitializeResourcesPostSequence::CopyFirstAssetBundles());
    ASSERT_TRUE(RunUntil([&] { return !copy.IsRunning(); }));
    EXPECT_FALSE(engine::Files::Exists(LocalDownloadDirectory() + "/../outside"));
    EXPECT_EQ(CountWholeBundles(), 1);

    // The files were last checked before the copy, so they are checked again for b3 to count as
    // there. That leaves 7 of the 8 bundles to fetch.
    ASSERT_TRUE(FetchCatalogue());
    ASSERT_TRUE(WaitFor(*StartPatch()));
    EXPECT_EQ(CountWholeBundles(), 8);
    EXPECT_EQ(RequestCount(shipped), 0);
    EXPECT_EQ(CountDownloads(), 7);

    // A file that no bundle has any more goes with the next catalogue.
    EXPECT_TRUE(engine::Files::Write(PathOf("old.bundle"), "old"));
    Restart();
    ASSERT_TRUE(FetchCatalogue());
    EXPECT_FALSE(AssetBundleManager::Instance()->allPatchInfo()->downloadInfo().needsToDecompressed());
    ASSERT_TRUE(WaitFor(*StartPatch()));
    // The server goes on counting across the restart, so a total that is still 7 means that the
    // second start asked for nothing.
    EXPECT_EQ(CountDownloads(), 7);
    EXPECT_FALSE(engine::Files::Exists(PathOf("old.bundle")));
    EXPECT_FALSE(MessageBox::openedView());
}

TEST_F(PatchTest, TheSampleIsServedLikeTheLiveContent) {
    // This second server has a folder of its own, apart from the one the fixture publishes to.
    standin::ContentServer cdn(m_folder.Path() + "/cdn");
    const standin::ContentPlaces places{.sampleFolder = "sample",
                                        .servedFolder = m_folder.Path() + "/cdn",
                                        .shippedFolder = m_folder.Path() + "/content",
                                        .address = cdn.server().Url("")};
    engine::Resources::SetFolders({"sample/content/Resources"});
    Config::Instance().SetBuildConfig(MainFrameSettingsFactory::Get());
    // The address has to be set before the configuration is downloaded. The result of that
    // download replaces the fixture's settings, which point to the other server.
    Config::Instance().buildConfig()->SetCdnURL(places.address);
    ASSERT_TRUE(standin::PublishContent(places));
    const std::string catalogueFile = places.servedFolder + standin::PathOfBundles() + "/patch_android.json";
    const auto published = std::filesystem::last_write_time(catalogueFile);
    // Publishing the same content twice must leave the catalogue file untouched, which its time of
    // writing shows.
    ASSERT_TRUE(standin::PublishContent(places));
    EXPECT_EQ(std::filesystem::last_write_time(catalogueFile), published) << "nothing has changed";

    const auto config = DownloadConfigAsyncOperation::Start(WhenFailed::Restart);
    ASSERT_TRUE(WaitFor(*config));
    ASSERT_EQ(config->result(), DownloadConfigAsyncOperation::Result::DOWNLOAD_AND_SET_SUCCESS);
    ASSERT_TRUE(FetchCatalogue());
    const auto copy = engine::AsyncStepExecutor::Start(InitializeResourcesPostSequence::CopyFirstAssetBundles());
    ASSERT_TRUE(RunUntil([&] { return !copy.IsRunning(); }));
    LocalizationManager::Instance().Initialization();
    StringMng::Instance().Initialization();
    ResMng::Instance().SetAssetBundleVariants();

    // The start asks for fonts and tables before the patch and after it. The first time is neither logged nor reported.
    const auto initialize = [this] {
        // Each stage runs to its end before the next one starts, in the order fonts, tables, view
        // tables.
        for (const auto stage : {MainFrame::InitializeManagersPostFontAsync, MainFrame::InitializeManagersForTableAsync,
                                 MainFrame::InitializeManagersForViewTableAsync}) {
            const auto running = engine::AsyncStepExecutor::Start(stage());
            EXPECT_TRUE(RunUntil([&] { return !running.IsRunning(); }));
        }
    };
    Desktop::Natives();
    // The crash reporter is started before the first pass, so that the absence of its report file
    // afterwards says something about that pass.
    ZTCrash::Init("game");
    initialize();
    EXPECT_TRUE(MainFrame::NeedsToInitializeManagersForTable());
    EXPECT_FALSE(engine::Files::Exists(engine::Folders::PersistentData() + "/CrashReports.jsonl"));

    ASSERT_TRUE(FetchCatalogue());
    ASSERT_TRUE(WaitFor(*StartPatch()));
    initialize();
    EXPECT_FALSE(MainFrame::NeedsToInitializeManagersForTable());
    const std::string table = "Assets/Resources/Table/CharList.csv";
    EXPECT_TRUE(SundriesFunc::LoadAsset<engine::TextAsset>(table));
    // The table has to come out of the patched bundle, so the catalogue is asked which bundle owns
    // the path.
    EXPECT_EQ(AssetBundleManager::Instance()->allPatchInfo()->TryGetPatchInfoByAssetPath(table)->name, "tables");

    // Unloading the tables brings back the state before the patch, so that loading them without
    // frames in between can be tried as well.
    GTableMng::Instance().Finalization();
    EXPECT_TRUE(MainFrame::NeedsToInitializeManagersForTable());
    MainFrame::InitializeManagersForTable(); // all in one frame
    EXPECT_FALSE(MainFrame::NeedsToInitializeManagersForTable());
}

TEST_F(PatchTest, ASceneThatIsStartedDirectlyFetchesTheCatalogueItself) {
    Publish(1, 10);
    // The only bundle published holds 10 random bytes and no tables, so this error belongs to the
    // start. It has to be announced before the prefab comes to life.
    const ExpectedErrors expected("no table of languages");
    m_folder.Write("content/Root.prefab", "object Root { MainFrame { initializeType = Async } }");
    engine::Resources::SetFolders({m_folder.Path() + "/content"});
    const auto root = engine::Instantiate(engine::Resources::Load<engine::GameObject>("Root"));
    EXPECT_TRUE(RunUntil([&] { return root->GetComponent<MainFrame>()->initialized(); }));
    // The test itself never fetches the catalogue, so finding b0 in it shows that MainFrame did.
    EXPECT_TRUE(AssetBundleManager::Instance()->allPatchInfo()->TryGetPatchInfoByName("b0"));
}

TEST_F(PatchTest, TablesThatThePatchHasYetToBringAreLoadedAfterIt) {
    const auto publish = [&](const char* name, const std::string& path, const std::string& text) {
        // Both bundles are packed into the same scratch file, which is read back before the next
        // call overwrites it. A failed assertion leaves only this lambda, not the test.
        ASSERT_TRUE(engine::WriteBundleFile(m_folder.Path() + "/packed", {{path, text}}));
        m_published.Add(name, *engine::Files::Read(m_folder.Path() + "/packed"), Packing::Plain).directories = {path};
    };
    // The list of tables and the table it names lie in two bundles, so one can be there without
    // the other.
    publish("catalogue", GTableMng::AssetPath,
            "<TableList><Table Name='levels' FileName='Assets/Levels.csv'/></TableList>");
    publish("levels", "Assets/Levels.csv",
            "Key,rank,rankUp,level,exp,goldCount\nint,int,int,int,int,int\n1,2,3,4,5,6\n");
    m_published.WriteCatalogue();
    ASSERT_TRUE(FetchCatalogue());

    GTableMng& tables = GTableMng::Instance();
    const auto load = [&] {
        const auto loading = engine::AsyncStepExecutor::Start(tables.InitializationAsync());
        EXPECT_TRUE(RunUntil([&] { return !loading.IsRunning(); }));
        return GTableMng::isInitialized();
    };
    // Neither bundle is on the device yet, so loading has to end without tables instead of waiting
    // for them.
    EXPECT_FALSE(load());
    const auto catalogue = AssetBundleManager::Instance()->allPatchInfo()->TryGetPatchInfoByName("catalogue");
    ASSERT_TRUE(WaitFor(*Run::Start({catalogue}, WhenFailed::Restart)));
    // Now the list is there but the levels it names are not, and half of the tables must not count
    // as initialized.
    EXPECT_FALSE(load());
    ASSERT_TRUE(WaitFor(*StartPatch()));
    EXPECT_TRUE(load());
    EXPECT_TRUE(tables.GetTable("levels"));
    tables.Finalization();
}

TEST_F(PatchTest, ABundleWithOneFlippedBitIsFetchedAgainByWhoeverLoadsIt) {
    const std::string path = "Assets/Texts/Hello.txt";
    ASSERT_TRUE(engine::WriteBundleFile(m_folder.Path() + "/packed", {{path, "Hello"}}));
    PatchInfo& published = m_published.Add("texts", *engine::Files::Read(m_folder.Path() + "/packed"), Packing::Zip);
    published.directories = {"Assets/Texts"};
    m_published.WriteCatalogue();
    ASSERT_TRUE(FetchCatalogue());
    ASSERT_TRUE(WaitFor(*StartPatch()));

    // The first round loads through an operation that waits for the repair, the second through a
    // call that returns at once.
    for (const bool canWait : {true, false}) {
        const std::string file = PathOf(published.fileInfo.nameWithExtension);
        std::string bytes = *engine::Files::Read(file);
        // Flipping the lowest bit of the last byte keeps the size, so a comparison of sizes cannot
        // notice the damage and it comes to light when the bundle is loaded.
        bytes.back() ^= 1;
        ASSERT_TRUE(engine::Files::Write(file, bytes));
        ASSERT_TRUE(FetchCatalogue());

        const ExpectedErrors expected("damaged at byte");
        engine::Ref<engine::TextAsset> text;
        if (canWait) {
            const auto load = LoadAssetAsyncOperation<engine::TextAsset>::Start(path);
            ASSERT_TRUE(WaitFor(*load));
            text = load->Asset();
        } else {
            // The direct call returns null while the bundle is being fetched again, so it is
            // repeated each frame. The assignment inside the condition keeps the first asset it
            // gets.
            RunUntil([&] { return static_cast<bool>(text = SundriesFunc::LoadAsset<engine::TextAsset>(path)); });
        }
        ASSERT_TRUE(text) << canWait;
        EXPECT_EQ(text->Bytes(), "Hello");
    }
    // One request for the patch and one for each of the two repairs.
    EXPECT_EQ(RequestCount(published), 3);
}

TEST_F(PatchTest, WhoNeedsOneGroupWaitsForThatAlone) {
    Publish(3, 10'000);
    ASSERT_TRUE(FetchCatalogue());
    const engine::Ref<AssetBundleManager> bundles = AssetBundleManager::Instance();
    // Both waits begin before any run exists. They do not fetch anything themselves, so they are
    // still waiting after a frame and end only once a run has brought b0 and b1.
    const auto downloading = engine::AsyncStepExecutor::Start(bundles->WaitDownload({"Initial"}));
    const auto unpacking = engine::AsyncStepExecutor::Start(bundles->WaitDecompress({"Initial"}));
    RunFrame();
    EXPECT_TRUE(downloading.IsRunning() && unpacking.IsRunning());
    ASSERT_TRUE(WaitFor(*Run::Start(bundles->GetPatchInfo("Initial"), WhenFailed::Restart)));
    EXPECT_TRUE(RunUntil([&] { return !downloading.IsRunning() && !unpacking.IsRunning(); }));
    EXPECT_EQ(RequestCount(*m_published.catalogue().allPatchInfo[2]), 0);
}

TEST_F(PatchTest, WhatAKilledClientLeftHalfWrittenIsDeleted) {
    const std::string settings = engine::Folders::PersistentData() + "/Settings.txt.";
    const std::string left = settings + "999999999-1.part"; // no process has such a number
    // The number in the name is that of the process writing the file. This one is alive, being the
    // test itself, so its file counts as under way and has to stay.
    const std::string underWay = settings + std::to_string(::getpid()) + "-1.part";
    ASSERT_TRUE(engine::Files::Write(left, "") && engine::Files::Write(underWay, ""));
    Publish(1, 10);
    // The leftovers are cleared away while the catalogue is fetched and the files are checked; no
    // patch is needed for it.
    ASSERT_TRUE(FetchCatalogue());
    EXPECT_FALSE(engine::Files::Exists(left));
    EXPECT_TRUE(engine::Files::Exists(underWay));
}

TEST_F(PatchTest, GoesOnWhereverItWasKilled) {
    Publish(12, 30'000);
    int starts = 0;
    // The number of starts is also the number of frames a run may take before it is killed: none
    // at first, then one, then two. So the kill moves on through every phase of the patch until
    // all 12 bundles are whole.
    for (int whole = 0; whole < 12; ++starts) {
        ASSERT_LT(starts, 200);
        ASSERT_TRUE(FetchCatalogue());
        const auto patch = StartPatch();
        for (int frame = 0; frame < starts && patch->keepWaiting(); ++frame) {
            // The server and the files need real time, which frames alone do not give them.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            RunFrame();
        }
        Restart();
        // The exchange stores the new count and hands back the old one. A kill may gain nothing,
        // but it must never lose a bundle that was whole.
        const int before = std::exchange(whole, CountWholeBundles());
        EXPECT_GE(whole, before);
    }
    // Had the first start done everything, no kill would have been tested.
    EXPECT_GT(starts, 1);

    // What was there whole, but never verified, is no bundle; nor is one of another size.
    const auto& bundle = *m_published.catalogue().allPatchInfo[0];
    const std::string path = PathOf(bundle.fileInfo.nameWithExtension);
    std::filesystem::remove(path);
    // The part file has the full 30'000 bytes of b0 but the wrong content, so its length alone
    // must not make it a bundle. The file of b2 gets one byte in place of 30'002.
    EXPECT_TRUE(engine::Files::Write(path + ".part", std::string(m_contents["b0"].size(), 'x')));
    EXPECT_TRUE(engine::Files::Write(PathOf(m_published.catalogue().allPatchInfo[2]->fileInfo.nameWithExtension), "x"));
    ASSERT_TRUE(FetchCatalogue());
    ASSERT_TRUE(WaitFor(*StartPatch()));
    EXPECT_EQ(CountWholeBundles(), 12);
}

// One way for the server to misbehave, and whether the player gets to see it.
struct FaultCase {
    const char* fault;
    // The meaning depends on the fault: for a cut it is how much arrives before the connection
    // ends, for a slow answer the bytes per second.
    std::size_t bytes;
    // How many answers are spoilt, or Fault::Always for all until the faults are cleared.
    int times;
    bool asks; ///< the player
};

class PatchFaultTest : public PatchFixture, public testing::WithParamInterface<FaultCase> {
protected:
    PatchFaultTest() {
        if (std::string_view(GetParam().fault) != "stall") return; // a busy machine may pause as long
        // The settings are copied so that the server's address and the number of retries set by
        // the base class are kept.
        const auto config = std::make_shared<CDNConfig>(*Config::Instance().cdnConfig());
        config->bundleDownloadTimeout = 2;
        Config::Instance().SetCdnConfig(config);
    }
};

TEST_P(PatchFaultTest, NeverCostsABundle) {
    const FaultCase& now = GetParam();
    Publish(4, 400'000);
    ASSERT_TRUE(FetchCatalogue());
    // What came damaged is found out one by one, so there may be a box for each.
    const bool isDamage = std::string_view(now.fault) == "damage";
    // For damage both rounds name b1, so a single bundle is hit and a single box is due. Other
    // faults hit b1, an archive, and b2, a plain file, at once.
    for (const char* bundle : {"b1", isDamage ? "b1" : "b2"})
        ASSERT_TRUE(m_server.SetFault(bundle, now.fault, now.bytes, now.times));
    const auto patch = StartPatch();
    if (now.asks) {
        ASSERT_TRUE(WaitForBox());
        EXPECT_EQ(MessageBox::openedView()->message(), "BUILT_IN_CONTENT_SERVER_CONNECT_FAIL");
        // The count is not needed, only the comparison inside it: while the box is open, whatever
        // has its final name must already be whole.
        CountWholeBundles();
        // The faults go before the click, as the click starts the next attempt at once and would
        // run into them again.
        m_server.server().ClearFaults();
        MessageBox::openedView()->OnClickPositiveButton();
    }
    ASSERT_TRUE(WaitFor(*patch));
    EXPECT_EQ(CountWholeBundles(), 4);
    EXPECT_FALSE(MessageBox::openedView()) << "one box asks for all";
    // A retry goes on within the same run and must not send the player back to the title.
    EXPECT_EQ(UI::Manager::resetType(), UI::ResetType::None);
}

// A single 404, cut or stall is made good by the silent retries, while one damaged answer already
// brings the box. The suffix keeps the test names apart where a fault appears twice, as in cut and
// cutAndAsks.
INSTANTIATE_TEST_SUITE_P(
    Faults, PatchFaultTest,
    testing::Values(FaultCase{"404", 0, 1, false}, FaultCase{"500", 0, standin::Fault::Always, true},
                    FaultCase{"cut", 100'000, 1, false}, FaultCase{"cut", 0, standin::Fault::Always, true},
                    FaultCase{"stall", 100'000, 1, false}, FaultCase{"stall", 0, standin::Fault::Always, true},
                    FaultCase{"refuse", 0, standin::Fault::Always, true}, FaultCase{"slow", 2'000'000, 1, false},
                    FaultCase{"damage", 0, 1, true}),
    [](const auto& info) { return std::string(info.param.fault) + (info.param.asks ? "AndAsks" : ""); });

TEST_F(PatchTest, AnAttemptResumesAndTakesAnAnswerFromTheStartToo) {
    Publish(1, 300'000);
    ASSERT_TRUE(FetchCatalogue());
    std::vector<std::string> ranges;
    const auto& file = m_published.catalogue().allPatchInfo[0]->downloadFileInfo;
    const std::string path = standin::PathOfBundles() + "/" + file.nameWithExtension;
    // The cut applies to what the handler below answers, so the first of its answers ends after
    // 100'000 of 300'000 bytes.
    m_server.server().SetFault(path, {.kind = standin::Fault::Kind::Cut, .bytes = 100'000, .times = 1});
    m_server.server().Handle(path, [&](const standin::Request& request) {
        ranges.push_back(request.Header("Range"));
        // The request is recorded before the status is chosen. The first gets 200 and is cut, the
        // second 203, which leads to the box, and the third 200 with the whole bundle.
        return standin::Response{ranges.size() == 2 ? 203 : 200, m_contents["b0"], {}};
    });
    // A server that knows no ranges sends all of it again. That is 200, or a status that no bundle comes with.
    const auto patch = StartPatch();
    ASSERT_TRUE(WaitForBox());
    MessageBox::openedView()->OnClickPositiveButton();
    ASSERT_TRUE(WaitFor(*patch));
    // The third request still starts at 100'000, so the body that came with 203 neither added to
    // the part on the disk nor cost any of it.
    EXPECT_EQ(ranges, (std::vector<std::string>{"bytes=0-", "bytes=100000-", "bytes=100000-"}));
    // The last answer began at byte 0 although the rest was asked for. Appended to the part it
    // would have made 400'000 bytes instead of 300'000.
    EXPECT_EQ(CountWholeBundles(), 1);
}

/// A hotel's network answers so, until somebody signs in.
TEST_F(PatchTest, APageInPlaceOfABundleCostsNothingOfIt) {
    Publish(1, 300'000);
    ASSERT_TRUE(FetchCatalogue());
    // Declared before the listener, so that it is destroyed after it and the callback never meets
    // a dead variable.
    std::unique_ptr<engine::TcpConnection> visitor;
    std::atomic<bool> isSignedIn = false;
    // Port 0 lets the system choose a free one, which is read back for the redirect.
    const engine::TcpListener hotel(0, [&](auto connection) {
        visitor = std::move(connection);
        return engine::TcpEvents{.received = [&](auto) {
            // There is no length in this header, so the client cannot tell from it that the page
            // is shorter than the bundle.
            visitor->Send("HTTP/1.1 200 OK\r\n\r\n" + (isSignedIn ? m_contents["b0"] : "<html>Sign in</html>"));
            visitor.reset(); // only that ends the answer
            return true;
        }};
    });
    using Fault = standin::Fault;
    const std::string portal = "http://127.0.0.1:" + std::to_string(hotel.Port());
    const Fault faults[] = {
        {.kind = Fault::Kind::Answer, .answer = {200, "<html>Sign in</html>", {}}},
        {.kind = Fault::Kind::Cut, .bytes = 100'000},
        {.kind = Fault::Kind::Answer, .answer = {200, "<html>Sign in</html>", {{"Accept-Ranges", "none"}}}},
        {.kind = Fault::Kind::Answer, .answer = {302, "", {{"Location", portal}}}},
    };
    std::vector<std::string> ranges;
    m_server.server().PickFaults([&](const standin::Request& request) -> std::optional<Fault> {
        ranges.push_back(request.Header("Range"));
        // Requests 1 to 4 take the four faults in turn and the fifth repeats the last, the
        // redirect. By then the guest is signed in, so the same portal hands out the bundle. The
        // flag is set before the redirect is sent, hence before the client gets there.
        isSignedIn = ranges.size() > std::size(faults);
        return faults[std::min(ranges.size(), std::size(faults)) - 1];
    });
    const auto patch = StartPatch();
    // Each box is answered with a retry until the run is over. If neither a box nor the end comes,
    // the loop stops and the checks below fail.
    while (RunUntil([&] { return !patch->keepWaiting() || MessageBox::openedView(); }) && patch->keepWaiting())
        MessageBox::openedView()->OnClickPositiveButton();
    const std::string rest = "bytes=100000-";
    // The first page leaves nothing to resume, so the second request starts at 0 as well. After
    // the cut at 100'000 neither the second page nor the redirected one changes where the next
    // request starts.
    EXPECT_EQ(ranges, (std::vector<std::string>{"bytes=0-", "bytes=0-", rest, rest, rest}));
    EXPECT_EQ(CountWholeBundles(), 1);
}

TEST_F(PatchTest, ALargeFileOnASlowLineNeedsNoAnswerUnlessItGetsNowhere) {
    const auto config = std::make_shared<CDNConfig>(*Config::Instance().cdnConfig());
    config->bundleRequestTimeout = 2;
    Config::Instance().SetCdnConfig(config);
    Publish(1, 250'000);
    ASSERT_TRUE(FetchCatalogue());
    ASSERT_TRUE(m_server.SetFault("b0", "slow", 100));
    const auto patch = StartPatch();
    // Bytes do keep trickling in here, so the mere arrival of data must not put off the question
    // for ever.
    ASSERT_TRUE(WaitForBox()) << "at this pace it would take most of an hour";

    // The 250'000 bytes now take about 2.5 seconds, more than the bundleRequestTimeout of 2, so
    // that limit must not apply to a download that makes good progress.
    ASSERT_TRUE(m_server.SetFault("b0", "slow", 100'000));
    MessageBox::openedView()->OnClickPositiveButton();
    // Waiting for either outcome lets an unwanted box fail the test at once instead of after a
    // long wait.
    ASSERT_TRUE(RunUntil([&] { return !patch->keepWaiting() || MessageBox::openedView(); }));
    EXPECT_FALSE(MessageBox::openedView());
    EXPECT_EQ(CountWholeBundles(), 1);
}

TEST_F(PatchTest, GivingUpLeadsToTheTitleAndTheNextRunStartsClean) {
    Publish(6, 30'000);
    ASSERT_TRUE(FetchCatalogue());
    for (const char* bundle : {"b0", "b1", "b2", "b3", "b4", "b5"})
        ASSERT_TRUE(m_server.SetFault(bundle, "refuse"));
    auto patch = StartPatch();
    ASSERT_TRUE(WaitForBox());
    MessageBox::openedView()->OnClickNegativeButton();
    ASSERT_TRUE(RunUntil([] { return UI::Manager::resetType() == UI::ResetType::Normal; }));
    EXPECT_TRUE(patch->keepWaiting()) << "the title must not go on before the reset";
    // With the title coming up, no request of the abandoned run may still be in flight.
    EXPECT_EQ(engine::Http::ActiveCount(), 0);

    m_server.server().ClearFaults();
    // There is no restart here: the new run begins in the same process, while the abandoned one is
    // still held and waiting.
    ASSERT_TRUE(FetchCatalogue());
    ASSERT_TRUE(WaitFor(*StartPatch()));
    EXPECT_EQ(CountWholeBundles(), 6);
}

TEST_F(PatchTest, AQuestionThatAChangeOfScenesSweepsAwayCountsAsARetry) {
    Publish(2, 10'000);
    ASSERT_TRUE(FetchCatalogue());
    ASSERT_TRUE(m_server.SetFault("b1", "500"));
    const auto patch = StartPatch();
    ASSERT_TRUE(WaitForBox());
    m_server.server().ClearFaults();
    // The box vanishes without a click, which starts the next attempt. That is why the faults are
    // cleared first.
    MessageBox::Clear();
    ASSERT_TRUE(WaitFor(*patch));
    EXPECT_EQ(CountWholeBundles(), 2);
}

TEST_F(PatchTest, WhatAStoppedRunStillUnpacksIsDoneBeforeTheNextOneBegins) {
    Publish(1, 1'000);
    std::atomic<bool> isUnpacked = false;
    // This job plays the part of an unpacking that outlives its run: it occupies the thread pool
    // until the flag is set.
    engine::ThreadPool::Run([&] { isUnpacked.wait(false); });
    const auto next = InitializeAsyncOperation::Start();
    for (int frame = 0; frame < 10; ++frame)
        RunFrame();
    // An expectation and not an assertion, so that a failure still reaches the release below.
    // Otherwise the job would go on waiting for a variable that is gone.
    EXPECT_EQ(engine::Http::ActiveCount(), 0);
    // The flag has to change before the notification, since a waiter that wakes up to the old
    // value goes back to sleep.
    isUnpacked = true;
    isUnpacked.notify_all();
    EXPECT_TRUE(WaitFor(*next) && next->done());
}

TEST_F(PatchTest, ANewVersionOfTheSameNameAndSizeIsFetched) {
    for (const char letter : {'a', 'b'}) {
        const std::string bytes(1'000, letter);
        // Without this the catalogue of the second round would hold two bundles named b0.
        m_published.catalogue().allPatchInfo.clear();
        PatchInfo& bundle = m_published.Add("b0", bytes, Packing::Plain);
        // Both versions get one file name and have 1'000 bytes each, so in the second round only
        // the content tells the old file from the new one.
        bundle.fileInfo.nameWithExtension = bundle.downloadFileInfo.nameWithExtension = "b0.bundle";
        // The publisher does not know of the name given above, so the file is written once more
        // under it.
        m_folder.Write("served" + standin::PathOfBundles() + "/b0.bundle", bytes);
        m_published.WriteCatalogue();
        Restart();
        ASSERT_TRUE(FetchCatalogue());
        ASSERT_TRUE(WaitFor(*StartPatch()));
        const auto file = engine::Files::Read(PathOf("b0.bundle"));
        EXPECT_TRUE(file && *file == bytes) << letter;
    }
}

TEST_F(PatchTest, UnpackingCanBePutOff) {
    Publish(4, 10'000);
    ASSERT_TRUE(FetchCatalogue());
    const auto patch = StartPatch();
    // No frame has run since the start, so the switch is set before anything can have been
    // unpacked.
    ResMng::Instance().SetPostponementDecompressing(true);
    // Those that are no archives are bundles as soon as they are verified.
    ASSERT_TRUE(RunUntil([&] { return CountDownloads() == 4 && CountWholeBundles() == 2; }));
    // All four downloads are complete by now. These frames give the archives b1 and b3 a chance to
    // be unpacked too early.
    for (int frame = 0; frame < 50; ++frame)
        RunFrame();
    EXPECT_TRUE(patch->keepWaiting());
    EXPECT_EQ(CountWholeBundles(), 2);
    ResMng::Instance().SetPostponementDecompressing(false);
    ASSERT_TRUE(WaitFor(*patch));
    EXPECT_EQ(CountWholeBundles(), 4);
}

TEST_F(PatchTest, ThePanelShowsHowFarItIs) {
    engine::Classes::RegisterListed();
    // The names of the inner objects are used again below as paths under Panel, so the two have to
    // change together.
    m_folder.Write("content/Watcher.prefab", R"(
object Watcher {
    CheckAssetBundleDownload { m_DownloadProgress = @Panel:DownloadProgress }
    object Panel {
        DownloadProgress {
            message = @Message:LocalizeMeshText targetDownload = @Target:Image downloaded = @Done:Image loaded = @Loaded:Image
        }
        object Message { Label {} LocalizeMeshText {} }
        object Target { Image {} }
        object Done { Image {} }
        object Loaded { Image {} }
    }
})");
    engine::Resources::SetFolders({m_folder.Path() + "/content"});
    const auto watcher = engine::Instantiate(engine::Resources::Load<engine::GameObject>("Watcher"));
    const auto find = [&](const char* name) { return watcher->FindByPath(std::string("Panel/") + name); };
    const auto panel = watcher->FindByPath("Panel")->GetComponent<DownloadProgress>();
    const auto bar = [&](const char* name) { return find(name)->GetComponent<engine::Image>()->FillAmount(); };

    Publish(4, 300'000);
    ASSERT_TRUE(FetchCatalogue());
    // At 600'000 bytes a second a bundle takes about half a second, long enough for some frame to
    // find the bar between 0.2 and 0.9.
    for (const char* bundle : {"b0", "b1", "b2", "b3"})
        ASSERT_TRUE(m_server.SetFault(bundle, "slow", 600'000));
    EXPECT_FALSE(panel->IsShowingOrShown());
    const auto patch = StartPatch();
    ASSERT_TRUE(RunUntil([&] { return panel->IsShowingOrShown() && bar("Done") > 0.2f && bar("Done") < 0.9f; }));
    EXPECT_EQ(bar("Target"), 1.0f);
    const auto message = [&] { return find("Message")->GetComponent<LocalizeText>()->text(); };
    EXPECT_EQ(message(), "BUILT_IN_CONTENT_DOWNLOADING_FORMAT_2");
    ASSERT_TRUE(WaitFor(*patch));
    // The panel lags behind the run: the patch is already complete when it turns to the unpacking,
    // with that bar still empty, and it hides later by itself.
    ASSERT_TRUE(RunUntil([&] { return message() == "BUILT_DL_DECOMPRESSION"; }));
    EXPECT_EQ(bar("Done"), 1.0f);
    EXPECT_EQ(bar("Loaded"), 0.0f);
    ASSERT_TRUE(RunUntil([&] { return !panel->IsShowingOrShown(); }));
}

TEST_F(PatchTest, HostileNamesReachNothingOutside) {
    m_folder.Write("outside", "mine");
    // The names climb out, start at the root, enter a subfolder, name the parent folder and name
    // nothing.
    for (const char* name : {"../../outside", "/tmp/outside", "sub/outside", "..", ""}) {
        Publish(1, 100);
        m_published.catalogue().allPatchInfo[0]->fileInfo.nameWithExtension = name;
        m_published.WriteCatalogue();
        // The faulty entry is on the server already. It is dropped here so that the next round,
        // and the archive below, start with an empty list.
        m_published.catalogue().allPatchInfo.clear();
        const auto initialize = InitializeAsyncOperation::Start();
        ASSERT_TRUE(WaitForBox()) << name;
        MessageBox::openedView()->OnClickNegativeButton();
        ASSERT_TRUE(WaitFor(*initialize));
        // One bad name rejects the whole catalogue, not just the bundle that bears it.
        EXPECT_FALSE(AssetBundleManager::Instance()->allPatchInfo());
    }

    // An archive whose one entry has another name of the same length.
    const PatchInfo& bundle = m_published.Add("hostile_name", "unwanted", Packing::Zip);
    const std::string entry = bundle.fileInfo.nameWithExtension;
    // With the length unchanged, the offsets and sizes recorded in the archive stay valid: a name
    // of 20 characters becomes ../ and 17 letters.
    const std::string outside = "../" + std::string(entry.size() - 3, 'o');
    const std::string path = m_served + standin::PathOfBundles() + "/" + bundle.downloadFileInfo.nameWithExtension;
    std::string archive = *engine::Files::Read(path);
    // A zip archive holds the name of an entry twice, before its data and in the directory at the
    // end, so every occurrence is replaced. The new name does not contain the old one, so the
    // search moves on and ends.
    for (std::size_t place = 0; (place = archive.find(entry, place)) != std::string::npos;)
        archive.replace(place, entry.size(), outside);
    m_folder.Write("hostile.zip", archive);
    std::filesystem::rename(m_folder.Path() + "/hostile.zip", path);
    // With the hash brought up to date the download passes as genuine, and only the name of the
    // entry is left to stop it.
    m_published.catalogue().allPatchInfo[0]->downloadFileInfo.hash = SundriesFunc::MD5Hash(archive);
    m_published.WriteCatalogue();
    ASSERT_TRUE(FetchCatalogue());
    const auto patch = StartPatch();
    ASSERT_TRUE(WaitForBox());
    EXPECT_EQ(MessageBox::openedView()->message(), "BUILT_IN_CONTENT_SERVER_CONNECT_FAIL");
    EXPECT_FALSE(engine::Files::Exists(LocalDownloadDirectory() + "/" + outside));
    EXPECT_EQ(*engine::Files::Read(m_folder.Path() + "/outside"), "mine");
}

TEST_F(PatchTest, AnArchiveUnpacksToNoMoreThanIsExpected) {
    constexpr std::int64_t size = 1'000'000;
    const PatchInfo& bundle = m_published.Add("zeros", std::string(size, '\0'), Packing::Zip);
    const std::string archive = m_served + standin::PathOfBundles() + "/" + bundle.downloadFileInfo.nameWithExtension;
    const std::string folder = m_folder.Path() + "/unpacked";
    // One byte below the real size has to fail and leave no partial file, while exactly the real
    // size is enough. A million zeros make a tiny archive, so its own length gives no warning.
    EXPECT_EQ(Compression::Decompress(archive, folder, size - 1), Compression::Result::FailedOther);
    EXPECT_TRUE(engine::Files::List(folder)->empty());
    EXPECT_EQ(Compression::Decompress(archive, folder, size), Compression::Result::Success);
}

TEST_F(PatchTest, OtherJsonIsNoCatalogue) {
    Publish(2, 100);
    ASSERT_TRUE(FetchCatalogue());
    ASSERT_TRUE(WaitFor(*StartPatch()));
    // The pointer is kept to show below that the client still holds the very same catalogue, not
    // an equal or an empty one.
    const auto before = AssetBundleManager::Instance()->allPatchInfo();
    m_folder.Write("served" + standin::PathOfBundles() + "/patch_android.json", R"({"error": "no such page"})");
    const auto initialize = InitializeAsyncOperation::Start();
    ASSERT_TRUE(WaitForBox());
    EXPECT_EQ(AssetBundleManager::Instance()->allPatchInfo(), before);
    // Files that no catalogue lists are deleted, so taking this answer for an empty catalogue
    // would have cost both bundles.
    EXPECT_EQ(CountWholeBundles(), 2);
}

// Replaces the work on each item by a result of the test's choosing, so that a full disk can be
// tried without filling one.
class FullDiskOperation : public WaitRetryMultiAsyncOperation {
public:
    using WaitRetryMultiAsyncOperation::WaitRetryMultiAsyncOperation;

protected:
    engine::Routine DoSomething(Item item) override {
        // The result comes a frame later, as that of real work would, and not while the operation
        // is still being started.
        co_await engine::NextFrame();
        item->isFullDisk = item->name == "full";
    }
};

TEST_F(PatchTest, AFullDiskLeadsToTheTitle) {
    const auto full = std::make_shared<PatchInfo>();
    full->name = "full";
    // The second item has no name and therefore succeeds, so one full disk among several items is
    // enough for the box.
    FullDiskOperation operation({full, std::make_shared<PatchInfo>()}, WhenFailed::Restart);
    operation.DoSomethingAndWait();
    ASSERT_TRUE(WaitForBox());
    for (int frame = 0; frame < 20; ++frame)
        RunFrame(0.1);
    EXPECT_EQ(MessageBox::openedView()->title(), "BUILT_IN_DATA_DL_FAIL_TITLE");
    // Unlike a question about the connection, this box does not count as answered when it is swept
    // away; it has to come back.
    engine::DestroyNow(&MessageBox::openedView()->Owner()); // as a change of scenes does
    ASSERT_TRUE(WaitForBox());
    // Even the positive button leads to the title here, since trying again would not free any
    // space.
    MessageBox::openedView()->OnClickPositiveButton();
    EXPECT_EQ(UI::Manager::resetType(), UI::ResetType::Normal);
    EXPECT_FALSE(MessageBox::openedView());
}

} // namespace
