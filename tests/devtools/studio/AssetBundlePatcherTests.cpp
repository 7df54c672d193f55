#include "devtools/studio/patcher/AssetBundlePatcher.h"

#include "assets/Util.h"
#include "devtools/studio/Global.h"
#include "engine/content/TextAsset.h"
#include "engine/content/bundles/BundleFile.h"
#include "engine/platform/Http.h"
#include "engine/platform/ThreadPool.h"
#include "sample/servers/StandInServer.h"
#include "tests/devtools/ToolFixture.h"

#include <future>
#include <linux/filter.h>
#include <linux/seccomp.h>
#include <sys/prctl.h>
#include <sys/syscall.h>
#include <unistd.h>
#include <zip.h>

namespace game::Vantor {

namespace {

using enum AssetBundlePatchOption;
using standin::Fault;
using Names = std::vector<std::string>;

/// For the rest of the process, the system answers each write of exactly so many bytes as a full disk does.
bool FillDiskFor(std::int64_t bytes) {
    sock_filter steps[] = {
        BPF_STMT(BPF_LD | BPF_W | BPF_ABS, offsetof(seccomp_data, nr)),
        BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, SYS_write, 0, 3),
        BPF_STMT(BPF_LD | BPF_W | BPF_ABS, offsetof(seccomp_data, args[2])),
        BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, static_cast<std::uint32_t>(bytes), 0, 1),
        BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ERRNO | ENOSPC),
        BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ALLOW),
    };
    const sock_fprog filter{std::size(steps), steps};
    return prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0) == 0 &&
           syscall(SYS_seccomp, SECCOMP_SET_MODE_FILTER, SECCOMP_FILTER_FLAG_TSYNC, &filter) == 0;
}

struct Listener : IAssetBundlePatchEventCallback {
    bool IsPatchDownloadable(const AssetBundleData& data) override { return data.fileName != "declined.bundle"; }
    void OnPatchStarted() override { calls += "started "; }
    void OnPatchEnded() override { calls += "ended"; }
    void OnPatchProgressing(float ratio) override { lastRatio = ratio; }

    std::string calls;
    float lastRatio = 0.0f;
};

class StudioPatcherTest : public ToolTest {
protected:
    StudioPatcherTest() {
        std::filesystem::create_directories(Path("built"));
        m_server.Handle("/cdn/", [this](const standin::Request& request) {
            m_ranges.push_back(request.Header("Range"));
            return standin::Response{200, Read("built/" + request.path.substr(std::strlen("/cdn//"))), {}};
        });
        Configure(2);
    }

    void Configure(int attempts) {
        m_patcher.SetSetting({.patchDirectory = Path("patch"),
                              .host = m_server.Url("/cdn"),
                              .downloadTimeOut = 30.0f,
                              .parallelDownloadCount = 2,
                              .downloadRetryCount = attempts});
    }

    /// Builds "NAME.bundle" with the text "NAME/Note", and its archive "NAME-md5.zip".
    AssetBundleData Publish(const std::string& name, AssetBundlePatchOption option = None, std::string entry = "",
                            std::size_t textBytes = 0) {
        const std::string bundle = Path("built/" + name + ".bundle"), zip = Path("built/" + name + "-md5.zip");
        EXPECT_TRUE(engine::WriteBundleFile(bundle, {{"Assets/Resources/" + name + "/Note.txt",
                                                      textBytes ? std::string(textBytes, 'x') : "from " + name}}));
        if (entry.empty()) entry = name + ".bundle";
        zip_t* archive = zip_open(zip.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
        zip_file_add(archive, entry.c_str(), zip_source_file(archive, bundle.c_str(), 0, -1), 0);
        zip_close(archive);
        return {name + ".bundle",          name + "-md5",          Util::GetForwardMD5(bundle, 0x80000),
                Util::GetFileSize(bundle), Util::GetFileSize(zip), option};
    }

    PatchStates Patch(std::vector<AssetBundleData> bundles, double frameSeconds = 0.0) {
        m_patcher.CheckPatch({std::move(bundles)});
        m_patcher.StartDownload(m_listener);
        RunUntil([this] { return !m_patcher.IsPlaying(); }, frameSeconds);
        return m_patcher.FinishPatch();
    }

    Names Local() const { return *engine::Files::List(Path("patch")); }

    Names m_ranges;
    standin::Server m_server;
    AssetBundlePatcher& m_patcher = Global::System().Patcher();
    std::shared_ptr<Listener> m_listener = std::make_shared<Listener>();
};

TEST_F(StudioPatcherTest, FetchesWhatIsMissingOrStaleAndLoadsIt) {
    const std::vector bundles = {Publish("ui"),
                                 Publish("current", VerifyHash),
                                 Publish("changed", VerifyHash | StarterPack),
                                 Publish("later", OnDemand),
                                 Publish("text_ko-kr", Localization),
                                 Publish("text_en-us", Localization)};
    folder.Write("patch/current.bundle", Read("built/current.bundle"));
    folder.Write("patch/changed.bundle", std::string(bundles[2].fileSize, 'x'));
    folder.Write("patch/unlisted.bundle", "");
    folder.Write("patch/other.txt", "");
    Ship("ui/Note.txt", "built in");

    EXPECT_EQ(Patch(bundles), PatchStates::Finished);
    EXPECT_TRUE(m_patcher.IsCompleted());
    EXPECT_EQ(m_listener->calls, "started ended");
    EXPECT_EQ(m_listener->lastRatio, 1.0f);
    EXPECT_EQ(m_ranges.size(), 3u);
    EXPECT_EQ(Local(), (Names{"changed.bundle", "current.bundle", "other.txt", "text_ko-kr.bundle", "ui.bundle"}));

    EXPECT_EQ(Global::Resource().Load<engine::TextAsset>("ui/Note")->Text(), "from ui");
    EXPECT_FALSE(Global::Resource().Load<engine::TextAsset>("ui/other/Note.txt"));
    Global::System().assetBundleTable.Unload("ui");
    EXPECT_EQ(Global::Resource().Load<engine::TextAsset>("ui/Note")->Text(), "built in");

    std::vector again = bundles;
    again.push_back(Publish("declined"));
    EXPECT_FALSE(m_patcher.CheckPatch({again}));
}

TEST_F(StudioPatcherTest, RecoversFromWhatAnEarlierRunOrAttemptLeft) {
    const AssetBundleData bundle = Publish("ui", VerifyHash);
    const std::string archive = Read("built/ui-md5.zip");
    ASSERT_EQ(Publish("iu", None, "ui.bundle").fileSize, bundle.fileSize);
    const struct {
        const char* name;
        std::string leftover;
        std::optional<Fault> firstAttempt;
        Names ranges; ///< that the server was asked for, but for an attempt that the fault answered
    } cases[] = {
        {"an empty archive", "", {}, {""}},
        {"a part", archive.substr(0, 30), {}, {"bytes=30-"}},
        {"the whole archive", archive, {}, {}},
        {"too much", archive + "more", {}, {""}},
        {"a damaged archive", std::string(archive.size(), 'x'), {}, {""}},
        {"a cut", "", Fault{.kind = Fault::Kind::Cut, .bytes = 40}, {"", "bytes=40-"}},
        {"a server without ranges",
         archive.substr(0, 30),
         Fault{.kind = Fault::Kind::Answer, .answer = {200, archive, {{"Accept-Ranges", "none"}}}},
         {}},
        {"a shorter archive on the server",
         archive.substr(0, 30),
         Fault{.kind = Fault::Kind::Answer, .answer = {416, "", {}}},
         {""}},
        {"another bundle of that size",
         "",
         Fault{.kind = Fault::Kind::Answer, .answer = {200, Read("built/iu-md5.zip"), {}}},
         {""}},
        {"an error page",
         archive.substr(0, 30),
         Fault{.kind = Fault::Kind::Answer, .answer = {500, "page", {}}},
         {"bytes=30-"}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        Global::System().assetBundleTable.Unload("ui");
        std::filesystem::remove_all(Path("patch"));
        m_ranges.clear();
        folder.Write("patch/ui-md5.zip", each.leftover);
        if (std::optional<Fault> fault = each.firstAttempt) {
            fault->times = 1;
            m_server.SetFault("/cdn//ui-md5.zip", *fault);
        }
        EXPECT_EQ(Patch({bundle}), PatchStates::Finished);
        EXPECT_EQ(m_ranges, each.ranges);
        EXPECT_EQ(m_patcher.patchInfo()->CurrentPatchSize(), m_patcher.patchInfo()->TotalPatchSize());
        EXPECT_EQ(Local(), Names{"ui.bundle"});
    }
}

TEST_F(StudioPatcherTest, ABundleThatCannotBeHadAbortsAndKeepsTheOlderFile) {
    m_server.SetFault("/cdn//stalled-md5.zip", {.kind = Fault::Kind::Stall, .bytes = 10});
    m_server.SetFault("/cdn//page-md5.zip", {.kind = Fault::Kind::Answer, .answer = {200, "no archive", {}}});
    for (const AssetBundleData& bundle : {Publish("stalled"), Publish("page"), Publish("climbs", None, "../out"),
                                          Publish("lacking", None, "another.txt")}) {
        SCOPED_TRACE(bundle.fileName);
        folder.Write("patch/" + bundle.fileName, "older");
        EXPECT_EQ(Patch({bundle}, bundle.MD5 == "stalled-md5" ? 0.3 : 0.0), PatchStates::AbortedByRetryOver);
        EXPECT_FALSE(m_patcher.IsCompleted());
        EXPECT_EQ(Read("patch/" + bundle.fileName), "older");
    }
    EXPECT_EQ(m_server.RequestCount("/cdn//page-md5.zip"), 2);
    EXPECT_FALSE(Has("out"));
}

TEST_F(StudioPatcherTest, AFullDiskAbortsAndKeepsTheOlderFile) {
    // The long name gives the files sizes that nothing else writes.
    const std::string name(150, 'n');
    const AssetBundleData bundle = Publish(name);
    folder.Write("patch/" + bundle.fileName, "older");
    ASSERT_NE(bundle.fileSize, bundle.zipFileSize);

    ASSERT_TRUE(FillDiskFor(bundle.fileSize));
    EXPECT_EQ(Patch({bundle}), PatchStates::AbortedByDiskFull);
    EXPECT_EQ(Patch({bundle}), PatchStates::AbortedByDiskFull);
    EXPECT_EQ(m_ranges.size(), 1u) << "the archive is kept for the next try";

    // A download that can't be written only costs its attempts.
    m_patcher.Clean();
    EXPECT_EQ(Local(), Names{bundle.fileName});
    ASSERT_TRUE(FillDiskFor(bundle.zipFileSize));
    EXPECT_EQ(Patch({bundle}), PatchStates::AbortedByRetryOver);
    EXPECT_EQ(m_ranges.size(), 3u);
    EXPECT_EQ(Read("patch/" + bundle.fileName), "older");
}

TEST_F(StudioPatcherTest, ADeeperFolderOfTheBundlesNameIsNotItsRoot) {
    ASSERT_TRUE(engine::WriteBundleFile(Path("built/ui.bundle"), {{"Assets/Resources/ui/a/ui/Note.txt", "deeper"},
                                                                  {"Assets/Resources/ui/Note.txt", "meant"},
                                                                  {"Assets/Resources/ui/a/ui/Only.txt", ""}}));
    AssetBundleTable table;
    table.Load("ui.bundle", Path("built"));
    EXPECT_EQ(table.LoadAsset<engine::TextAsset>("ui/Note")->Text(), "meant");
    EXPECT_EQ(table.LoadAsset<engine::TextAsset>("ui/a/ui/Note.txt")->Text(), "deeper");
    EXPECT_FALSE(table.LoadAsset<engine::TextAsset>("ui/Only"));
}

TEST_F(StudioPatcherTest, ThePatchFoldersLieBesideTheDataFolder) {
    const std::filesystem::path beside = std::filesystem::path(engine::Folders::ApplicationData()).parent_path();
    AssetBundlePath::Initialize("Bundle", "");
    EXPECT_FALSE(std::filesystem::exists(beside / "zip"));
    AssetBundlePath::Initialize("Bundle", "Patch");
    EXPECT_TRUE(std::filesystem::is_directory(beside / "Patch/zip"));
    EXPECT_TRUE(std::filesystem::is_directory(beside / "Patch/bundle"));
}

TEST_F(StudioPatcherTest, AnAbortedPatchGoesOnWhenStartedAgain) {
    m_patcher.CheckPatch({{Publish("a"), Publish("b"), Publish("c")}});
    m_patcher.StartDownload();
    m_patcher.Abort(PatchStates::Undefined);
    m_patcher.StartDownload();
    RunUntil([this] { return !m_patcher.IsPlaying(); });
    EXPECT_EQ(Local(), (Names{"a.bundle", "b.bundle", "c.bundle"}));
}

TEST_F(StudioPatcherTest, WhatAnEarlierPatchStillExtractsIsNotTheLastWord) {
    AssetBundleData earlier = Publish("ui", None, "", 4'000'000);
    std::filesystem::rename(Path("built/ui-md5.zip"), Path("built/earlier-md5.zip"));
    earlier.MD5 = "earlier-md5";
    const AssetBundleData later = Publish("ui");

    std::promise<void> gate;
    const std::shared_future<void> opened = gate.get_future().share();
    for (int worker = 0; worker < 8; ++worker)
        engine::ThreadPool::Run([opened] { opened.wait(); });
    for (const AssetBundleData& bundle : {earlier, later}) {
        m_patcher.CheckPatch({{bundle}});
        m_patcher.StartDownload();
        RunUntil([] { return engine::Http::ActiveCount() == 0; });
        m_engine.RunFrames(3, 0.0);
    }
    gate.set_value();
    RunUntil([this] { return !m_patcher.IsPlaying() && !engine::ThreadPool::IsBusy(); });
    EXPECT_EQ(Util::GetFileSize(Path("patch/ui.bundle")), later.fileSize);
}

TEST_F(StudioPatcherTest, ADestroyedOneFetchesNothingMore) {
    m_patcher.CheckPatch({{Publish("ui")}});
    m_patcher.StartDownload(m_listener);
    const engine::Ref<AssetBundlePatcher> patcher = &m_patcher;
    Global::System().DestroyPatcher();
    EXPECT_FALSE(patcher);
    EXPECT_FALSE(Global::System().Patcher().IsPlaying());
    RunUntil([] { return engine::Http::ActiveCount() == 0; });
    EXPECT_EQ(m_listener->calls, "started ");
}

TEST(StudioPatchInfo, IsNotCompleteBeforeItsLastByte) {
    AssetBundlePatcher::PatchInfo info{.totalDownloadSize = 1'000'000'000, .downloadSize = 999'999'999};
    EXPECT_LT(info.Ratio(), 1.0f);
    ++info.downloadSize;
    EXPECT_EQ(info.Ratio(), 1.0f);
}

TEST_F(StudioPatcherTest, AManifestWithAPathIsRefusedBeforeAnythingIsDeleted) {
    folder.Write("patch/ui.bundle", "");
    for (const char* name : {"../x.bundle", "/x.bundle", "a\\b", "..", ""}) {
        AssetBundleData byFile = Publish("x"), byHash = byFile;
        byFile.fileName = byHash.MD5 = name;
        EXPECT_THROW(m_patcher.CheckPatch({{byFile}}), engine::Error) << name;
        EXPECT_THROW(m_patcher.CheckPatch({{byHash}}), engine::Error) << name;
    }
    EXPECT_EQ(Local(), Names{"ui.bundle"});
}

TEST_F(StudioPatcherTest, AManifestIsWrittenSortedAndReadBack) {
    AssetBundlePatchManifest written{{Publish("b", VerifyHash | OnDemand), Publish("a")}};
    written.Write(Path("new/manifest.json"));
    EXPECT_NE(Read("new/manifest.json").find("\"option\": 3"), std::string::npos);

    AssetBundlePatchManifest read;
    ASSERT_TRUE(read.Read(Path("new/manifest.json")));
    EXPECT_FALSE(read.Read(Path("missing.json")));
    EXPECT_THROW(read.Read(folder.Write("damaged.json", "{\"bundleDatas\":[")), engine::Error);
    ASSERT_EQ(read.bundleDatas.size(), 2u);
    EXPECT_EQ(read.bundleDatas[0].fileName, "a.bundle");
    EXPECT_TRUE(read.bundleDatas[1].ContainsOption(OnDemand));
}

} // namespace

} // namespace game::Vantor
