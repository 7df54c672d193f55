// How long a designer waits for a plan of a hundred battles, from the command to its files.

#include "bench/Bench.h"
#include "engine/base/Error.h"

#include <filesystem>

#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

void MeasureSimulation() {
    constexpr const char* Name = "simulation: 100 battles of the first stage, with the start and the patch";
    if (!bench::IsWanted(Name)) return;
    // Two folders up from this program's own file: for build/bench/x it is build/play_sample.
    const std::string program =
        std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "play_sample";
    const auto start = std::chrono::steady_clock::now();
    const pid_t process = fork();
    if (process == 0) {
        dup2(open("/dev/null", O_WRONLY), STDOUT_FILENO);
        execl(program.c_str(), program.c_str(), "--simulate", "2", nullptr);
        // Reached if execl fails. _exit skips the exit handlers and the buffered output inherited
        // from the parent, and the non-zero status makes the parent throw.
        _exit(127);
    }
    // Starts as a failure, so that a waitpid that fails isn't taken for success.
    int status = 1;
    waitpid(process, &status, 0);
    if (status != 0) throw engine::Error("the simulation couldn't be measured");
    const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    bench::Value(Name, "s", seconds.count(), {.atMost = 60});
}
