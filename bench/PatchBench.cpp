/*
 * Measures how a client fetches and unpacks 2000 bundles from a server on the same machine: the
 * time, the memory and the longest frame. MeasurePatch forks the server, publishes random bundles
 * into the folder it serves, points the client's configuration at it and runs frames until the
 * client is initialised and its check is done. The system's own tools then do the same job from
 * the same catalogue, and their time sets the limit for the patch. The order matters: the tools
 * need the catalogue that the initialisation brings, and the idle memory has to be read just
 * before the patch starts.
 */
#include "assets/bundles/AssetBundleChecker.h"
#include "assets/bundles/AssetBundleManager.h"
#include "assets/patch/DownloadAndDecompressAssetBundlesAsyncOperation.h"
#include "assets/patch/InitializeAsyncOperation.h"
#include "bench/Bench.h"
#include "core/config/CDNFiles.h"
#include "core/config/Config.h"
#include "engine/base/Random.h"
#include "engine/objects/Engine.h"
#include "engine/platform/Folders.h"
#include "engine/platform/Settings.h"
#include "sample/servers/PublishedContent.h"
#include "sample/servers/StandInServer.h"

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <thread>

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

using namespace game;
using Clock = std::chrono::steady_clock;

namespace {

constexpr int BundleCount = 2000;
constexpr int BundleSize = 100'000;
constexpr double FrameSeconds = 1.0 / 60;

double SecondsSince(Clock::time_point start) {
    return std::chrono::duration<double>(Clock::now() - start).count();
}

/// The time that the calling thread has worked: what it would take on a machine that does nothing else.
double WorkedSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

double ResidentMegabytes() {
    // The first number in statm is the size of the whole address space and the second the resident
    // pages, so the second read overwrites the first. 25,000 pages of 4096 bytes give 102.4 MB. If
    // the file can't be read, the result is 0.
    std::ifstream file("/proc/self/statm");
    double pages = 0;
    file >> pages >> pages;
    return pages * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}

/// The server has a process of its own: its memory and its work aren't the client's.
class ServerProcess {
public:
    explicit ServerProcess(const std::string& folder) {
        int ends[2];
        if (pipe(ends) != 0) std::abort();
        // The child learns its port only once the server is up, and sends it through the pipe. The
        // parent blocks in read until then, so Address is complete as soon as the constructor
        // returns.
        m_process = fork();
        if (m_process == 0) {
            standin::Server server;
            server.ServeFolder("/", folder);
            const int port = server.Port();
            if (write(ends[1], &port, sizeof port) != sizeof port) _exit(1);
            // The child must not leave this loop, or it would return from the constructor and run
            // the benchmark a second time. A handled signal ends pause, hence the loop around it.
            for (;;)
                pause();
        }
        if (read(ends[0], &m_port, sizeof m_port) != sizeof m_port) std::abort();
        close(ends[0]);
        close(ends[1]);
    }
    ~ServerProcess() {
        // The child waits for ever, so it has to be killed; waitpid then collects it, so that no
        // zombie is left.
        kill(m_process, SIGKILL);
        waitpid(m_process, nullptr, 0);
    }
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(m_port); }

private:
    pid_t m_process = 0;
    int m_port = 0;
};

void Publish(const std::string& folder) {
    standin::PublishedBundles published(folder);
    // The letters are drawn anew for each bundle, so 200 MB of different content are published,
    // about half of that once packed.
    std::string bytes(BundleSize, '\0');
    for (int index = 0; index < BundleCount; ++index) {
        // Half of what random letters take: content is neither noise nor blank.
        for (char& byte : bytes)
            byte = static_cast<char>('a' + engine::Random::Shared().Range(0, 16));
        published.Add("bundle" + std::to_string(index), bytes, standin::PublishedBundles::Packing::Zip);
    }
    published.WriteCatalogue();
    std::ofstream(folder + "/assetBundleGroups.json") << R"({"assetBundleGroups": []})";
}

/// What the tools of the system take for the same: none when they aren't there.
std::optional<double> MeasureTools(const std::string& folder, const std::string& address) {
    std::filesystem::create_directories(folder);
    std::ofstream list(folder + "/list"), sums(folder + "/sums");
    const auto catalogue = AssetBundleManager::Instance()->allPatchInfo();
    for (const auto& bundle : catalogue->allPatchInfo) {
        const PatchInfo::FileInfo& file = bundle->downloadFileInfo;
        list << "url=" << address << standin::PathOfBundles() << '/' << file.nameWithExtension
             << "\noutput=" << file.nameWithExtension << '\n';
        sums << file.hash << "  " << file.nameWithExtension << '\n';
    }
    // Both lists must be closed before the command runs, or the tools could miss lines that are
    // still in the streams' buffers.
    list.close();
    sums.close();
    // Each step runs only if the one before it succeeded, and --fail makes curl treat an HTTP
    // error as a failure. The pattern for unzip is quoted because unzip must expand it itself: if
    // the shell did, the second name would be taken for a member of the first archive.
    const std::string command = "cd " + folder +
                                " && (curl --silent --fail --parallel --config list && md5sum --quiet --check sums"
                                " && unzip -qq '*.zip' && rm *.zip) > tools.log 2>&1";
    const auto start = Clock::now();
    if (std::system(command.c_str()) != 0) return std::nullopt;
    return SecondsSince(start);
}

struct Client {
    engine::Engine engine;
    double longestFrame = 0;
    double longestWork = 0; ///< in a frame, without what other threads and programs took meanwhile
    double mostMegabytes = 0;

    /// At the pace of a display.
    template <class IsDone>
    double RunUntil(IsDone isDone) {
        const auto start = Clock::now();
        // Both times start again with each call, but mostMegabytes keeps its peak, so the caller
        // has to set it back.
        longestFrame = longestWork = 0;
        while (!isDone()) {
            const auto frameStart = Clock::now();
            const double workedBefore = WorkedSeconds();
            engine.RunFrame(FrameSeconds);
            longestWork = std::max(longestWork, WorkedSeconds() - workedBefore);
            const double seconds = SecondsSince(frameStart);
            longestFrame = std::max(longestFrame, seconds);
            mostMegabytes = std::max(mostMegabytes, ResidentMegabytes());
            // Sleeps through what is left of the frame: after 4 ms of work, about 12.7 ms. A frame
            // that took too long isn't made up for; the next one begins at once.
            if (seconds < FrameSeconds)
                std::this_thread::sleep_for(std::chrono::duration<double>(FrameSeconds - seconds));
        }
        return SecondsSince(start);
    }
};

} // namespace

void MeasurePatch() {
    if (!bench::IsWanted("patch")) return;
    // The process number keeps runs at the same time apart, and remove_all clears what an earlier
    // process with the same number may have left.
    const std::string folder =
        (std::filesystem::temp_directory_path() / "patch-bench-").string() + std::to_string(getpid());
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder + "/served");
    // Forked before the client's Engine exists, so that the server doesn't inherit a copy of it.
    const ServerProcess server(folder + "/served");
    Publish(folder + "/served" + standin::PathOfBundles());

    engine::Folders::Use(engine::Folders::Below(folder + "/client"));
    engine::Settings::Reload();
    const auto config = std::make_shared<CDNConfig>();
    config->assetBundleURL = server.Address() + "/patch";
    config->bundleParallelDownloadCount = 64;
    config->bundleParallelDecompressionCount = 32;
    Config::Instance().SetCdnConfig(config);
    Client client;
    const auto initialize = InitializeAsyncOperation::Start();
    client.RunUntil([&] { return !initialize->keepWaiting(); });
    const auto check = engine::AsyncStepExecutor::Start(AssetBundleManager::Instance()->checker()->Check());
    client.RunUntil([&] { return !check.IsRunning(); });

    const std::optional<double> tools = MeasureTools(folder + "/tools", server.Address());
    // Sets the peak back to the present value too, so that the initialisation and the check don't
    // count towards the patch's memory.
    const double idle = client.mostMegabytes = ResidentMegabytes();
    const auto patch = DownloadAndDecompressAssetBundlesAsyncOperation::Start(
        AssetBundleManager::Instance()->GetPatchInfo("All"), WhenFailed::GoOn);
    const double seconds = client.RunUntil([&] { return !patch->keepWaiting(); });

    if (tools) bench::Value("patch by curl, md5sum and unzip", "s", *tools);
    // If the tools took 4 s, the patch may take 6 s. Without them there is nothing to compare
    // with, and the time has no limit.
    bench::Value("patch of 2000 bundles", "s", seconds, {.atMost = tools ? std::optional(*tools * 1.5) : std::nullopt});
    bench::Value("patch: memory above the idle client", "MB", client.mostMegabytes - idle, {.atMost = 64});
    bench::Value("patch: longest frame", "ms", client.longestFrame * 1e3, {.atMost = 16});
    // Read it together with the longest frame: a long frame with little work means that the main
    // thread was waiting or that something else had the processor.
    bench::Value("patch: most work in a frame", "ms", client.longestWork * 1e3, {.atMost = 16});
    std::filesystem::remove_all(folder);
}
