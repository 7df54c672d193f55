/*
 * Starts programs with posix_spawn and collects what they write. Run gives the program a pipe for
 * each output stream, reads both until they close and then waits for its end. Start lets it share
 * the caller's streams and leaves the waiting to a thread.
 */
#include "devtools/studio/release/Programs.h"

#include <cerrno>
#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace game::Programs {

namespace {

// Owns both ends; -1 marks one that was never opened or is closed already. O_CLOEXEC keeps the
// ends out of other programs, where a stray writing end would hold off the end of the stream.
struct Pipe {
    Pipe() {
        int ends[2];
        if (pipe2(ends, O_CLOEXEC) == 0) std::tie(reading, writing) = std::pair(ends[0], ends[1]);
    }
    ~Pipe() {
        CloseWriting();
        if (reading >= 0) close(reading);
    }
    Pipe(const Pipe&) = delete;
    Pipe& operator=(const Pipe&) = delete;

    void CloseWriting() {
        if (writing >= 0) close(std::exchange(writing, -1));
    }

    int reading = -1;
    int writing = -1;
};

// The words point into path and arguments, which must live until the call returns. The path isn't
// looked up in PATH and is also passed as the program's own name.
std::optional<pid_t> Spawn(const std::string& path, const std::vector<std::string>& arguments, int output, int errors) {
    std::vector<char*> words{const_cast<char*>(path.c_str())};
    for (const std::string& argument : arguments)
        words.push_back(const_cast<char*>(argument.c_str()));
    words.push_back(nullptr);

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addopen(&actions, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
    // The duplicates lose the close-on-exec flag, so the program keeps just these.
    posix_spawn_file_actions_adddup2(&actions, output, STDOUT_FILENO);
    posix_spawn_file_actions_adddup2(&actions, errors, STDERR_FILENO);
    pid_t process = 0;
    const int error = posix_spawn(&process, path.c_str(), &actions, nullptr, words.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    return error == 0 ? std::optional(process) : std::nullopt;
}

/// Both at once: a program that finds one of them full waits until it is read.
Output Drain(int output, int errors) {
    std::array<pollfd, 2> pipes{{{output, POLLIN, 0}, {errors, POLLIN, 0}}};
    std::array<std::string, 2> texts;
    while (pipes[0].fd >= 0 || pipes[1].fd >= 0) {
        if (poll(pipes.data(), pipes.size(), -1) < 0) continue;
        for (std::size_t index = 0; index < pipes.size(); ++index) {
            // A closed pipe is reported here as well, not only data, and read then returns 0 once
            // the rest is fetched.
            if (pipes[index].revents == 0) continue;
            char bytes[4096];
            const ssize_t count = read(pipes[index].fd, bytes, sizeof bytes);
            if (count > 0)
                texts[index].append(bytes, static_cast<std::size_t>(count));
            else if (count == 0 || errno != EINTR)
                pipes[index].fd = -1;
        }
    }
    return {std::move(texts[0]), std::move(texts[1])};
}

// Collects the ended process, which would otherwise remain as a zombie. Its exit status is
// dropped.
void WaitForEnd(pid_t process) {
    while (waitpid(process, nullptr, 0) < 0 && errno == EINTR) {
    }
}

} // namespace

std::optional<Output> Run(const std::string& path, const std::vector<std::string>& arguments) {
    Pipe output;
    Pipe errors;
    if (output.reading < 0 || errors.reading < 0) return std::nullopt;
    const std::optional<pid_t> process = Spawn(path, arguments, output.writing, errors.writing);
    if (!process) return std::nullopt;
    // While this process holds a writing end, Drain never sees the end of the stream.
    output.CloseWriting();
    errors.CloseWriting();
    // Must precede the wait: a program blocked on a full pipe would never end.
    Output written = Drain(output.reading, errors.reading);
    WaitForEnd(*process);
    return written;
}

bool Start(const std::string& path) {
    const std::optional<pid_t> process = Spawn(path, {}, STDOUT_FILENO, STDERR_FILENO);
    // Only the thread blocks, for as long as the program runs.
    if (process) std::thread(&WaitForEnd, *process).detach();
    return process.has_value();
}

} // namespace game::Programs
