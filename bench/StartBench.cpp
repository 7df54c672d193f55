// How long the client takes from the start of its process to the end of its start-up sequences, when all is downloaded.

#include "bench/Bench.h"
#include "engine/base/Error.h"
#include "engine/objects/Engine.h"
#include "engine/platform/Folders.h"
#include "sample/servers/Servers.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <limits>

#include <fcntl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

struct Spent {
    double seconds = std::numeric_limits<double>::max();
    double processorSeconds = std::numeric_limits<double>::max();
};

/// Plays a script in a process of its own, on so small a screen that drawing costs next to nothing.
class ClientProcess {
public:
    ClientProcess(std::string folder, const std::string& address)
        : m_folder(std::move(folder)),
          m_arguments{std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "client",
                      "--content",
                      m_folder + "/shipped",
                      "--content",
                      "sample/content/Resources",
                      "--data",
                      m_folder + "/data",
                      "--pictures",
                      m_folder + "/pictures",
                      "--size",
                      "36x64",
                      "--server",
                      address,
                      "--script",
                      m_folder + "/script"} {}

    /// The least of several runs.
    Spent Run(const std::string& script, int runs, const std::string& scene = "FirstScene") {
        std::ofstream(m_folder + "/script") << script;
        Spent least;
        for (int run = 0; run < runs; ++run) {
            const Spent spent = RunOnce(scene);
            least.seconds = std::min(least.seconds, spent.seconds);
            least.processorSeconds = std::min(least.processorSeconds, spent.processorSeconds);
        }
        return least;
    }

private:
    Spent RunOnce(const std::string& scene) {
        std::vector<std::string> words = m_arguments;
        words.insert(words.end(), {"--scene", scene});
        std::vector<char*> arguments;
        for (std::string& word : words)
            arguments.push_back(word.data());
        arguments.push_back(nullptr);

        const auto start = std::chrono::steady_clock::now();
        const pid_t process = fork();
        if (process == 0) {
            dup2(open("/dev/null", O_WRONLY), STDOUT_FILENO);
            execv(arguments[0], arguments.data());
            _exit(127);
        }
        int status = 0;
        rusage usage{};
        wait4(process, &status, 0, &usage);
        if (status != 0) throw engine::Error("the client couldn't be measured");
        const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
        const auto inSeconds = [](const timeval& time) {
            return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_usec) / 1e6;
        };
        return {seconds.count(), inSeconds(usage.ru_utime) + inSeconds(usage.ru_stime)};
    }

    std::string m_folder;
    std::vector<std::string> m_arguments;
};

} // namespace

void MeasureStart() {
    if (!bench::IsWanted("start")) return;
    const std::string folder =
        (std::filesystem::temp_directory_path() / "start-bench-").string() + std::to_string(getpid());
    std::filesystem::remove_all(folder);
    engine::Folders::Use(engine::Folders::Below(folder + "/servers"));
    const engine::Engine engine;
    const standin::Servers servers({"sample", folder + "/packed", folder});
    standin::Servers::OfferPlayerID("Robin", folder + "/data");
    ClientProcess client(folder, servers.ClientArguments().back());
    client.Run("wait for TestClientIDForm\nwait 0.5s\nkey Return\nwait for MessageBox_Build\nwait 0.5s\nkey Return\n"
               "wait for SelectAccountPopup\n",
               1); // the patch

    // The login form is the first thing that the title shows when the sequences have ended.
    const Spent start = client.Run("wait for TestClientIDForm\n", 5);
    const Spent empty = client.Run("wait 0.1s\n", 5, "LoadingScene");
    bench::Value("start: until the start-up sequences have ended", "s", start.seconds, {.atMost = 1});
    bench::Value("start: processor time of it, beyond an empty client's", "ms",
                 (start.processorSeconds - empty.processorSeconds) * 1e3, {.atMost = 300});
    std::filesystem::remove_all(folder);
}
