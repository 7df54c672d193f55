// How long the client takes from the start of its process to the title that waits for its touch, when all is
// downloaded. The splash is left out.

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
#include <sys/wait.h>
#include <unistd.h>

namespace {

/// Plays a script in a process of its own, which then runs on by the real clock, as a player's does.
class ClientProcess {
public:
    // The arguments are fixed here for all runs. What varies is the content of the script, which
    // Run writes to the path given last.
    ClientProcess(std::string folder, const std::string& address)
        : m_folder(std::move(folder)),
          m_arguments{std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "client",
                      "--hand-over",
                      "--content",
                      m_folder + "/shipped",
                      "--content",
                      m_folder + "/without-splash",
                      "--content",
                      "sample/content/Resources",
                      "--data",
                      m_folder + "/data",
                      "--pictures",
                      m_folder + "/pictures",
                      "--size",
                      "180x320",
                      "--server",
                      address,
                      "--script",
                      m_folder + "/script"} {}

    /// The seconds of the fastest of several runs.
    double Run(const std::string& script, int runs) {
        // The temporary stream closes at the end of this statement, so the script is complete on
        // disk before a client reads it.
        std::ofstream(m_folder + "/script") << script;
        double least = std::numeric_limits<double>::max();
        for (int run = 0; run < runs; ++run)
            least = std::min(least, RunOnce());
        return least;
    }

private:
    double RunOnce() {
        // These pointers lead into the strings of m_arguments, which must not change until execv
        // has taken them. The list is built before the fork, so the child has little left to do.
        std::vector<char*> arguments;
        for (std::string& word : m_arguments)
            arguments.push_back(word.data());
        // execv finds the end of the list by this null.
        arguments.push_back(nullptr);

        // Taken before the fork, so that starting the process and loading the program count too.
        const auto start = std::chrono::steady_clock::now();
        const pid_t process = fork();
        if (process == 0) {
            dup2(open("/dev/null", O_WRONLY), STDOUT_FILENO);
            execv(arguments[0], arguments.data());
            _exit(127);
        }
        int status = 0;
        waitpid(process, &status, 0);
        // A client that was killed, that failed or that couldn't be started (127) gives no figure.
        if (status != 0) throw engine::Error("the client couldn't be measured");
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }

    // Must stay declared before m_arguments: members are initialized in this order, and the
    // arguments are built from m_folder after the parameter has been moved from.
    std::string m_folder;
    std::vector<std::string> m_arguments;
};

} // namespace

void MeasureStart() {
    if (!bench::IsWanted("start")) return;
    // The process id keeps benches that run side by side out of each other's folders.
    const std::string folder =
        (std::filesystem::temp_directory_path() / "start-bench-").string() + std::to_string(getpid());
    std::filesystem::remove_all(folder);
    engine::Folders::Use(engine::Folders::Below(folder + "/servers"));
    const engine::Engine engine;
    // The servers live in this process and must outlast the clients, which get their address from
    // here.
    const standin::Servers servers({"sample", folder + "/packed", folder});
    // Stored in the folder that the client receives as --data.
    standin::Servers::OfferPlayerID("Robin", folder + "/data");
    std::filesystem::create_directories(folder + "/without-splash/UI/Splash");
    std::ofstream(folder + "/without-splash/UI/Splash/CompanySplash.prefab") << "object Nothing { CompanySplash {} }";
    ClientProcess client(folder, servers.ClientArguments().back());
    // An untimed run that goes through the first start and leaves its data in the folder, which
    // the timed runs then use. Both message boxes have the same name, so the script waits until
    // the first is gone; otherwise the second wait could be met by the first box.
    client.Run("wait for WebToonUI/Next\nwait 0.5s\ntouch WebToonUI/Next\n"
               "wait for MessageBox_Build\ntouch MessageBox_Build/Positive\nwait gone MessageBox_Build\n"
               "wait for MessageBox_Build\ntouch MessageBox_Build/Positive\nwait for Title/Touch\nquit at Title\n",
               1); // the patch

    const double start = client.Run("quit at Title/Touch\n", 5);
    bench::Value("start: a second one, until the title waits for its touch", "s", start, {.atMost = 1});
    std::filesystem::remove_all(folder);
}
