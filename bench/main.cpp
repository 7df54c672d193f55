#include "bench/Bench.h"

#include <cstdio>
#include <cstdlib>
#include <string_view>

#include <sys/wait.h>
#include <unistd.h>

#define GROUP(Name, word) void Measure##Name();
#include "groups.inc"
#undef GROUP

namespace {

struct Group {
    std::string_view name;
    void (*measure)();
};

constexpr Group Groups[] = {
#define GROUP(Name, word) {word, Measure##Name},
#include "groups.inc"
#undef GROUP
};

/// In a process of its own: the game's managers live as long as their process and would carry over.
bool Run(const Group& group, std::string_view word) {
    const pid_t process = fork();
    if (process == 0) {
        bench::SetFilter(word);
        group.measure();
        std::fflush(stdout);
        _exit(0);
    }
    int status = 1;
    waitpid(process, &status, 0);
    return status == 0;
}

} // namespace

/// Takes one word: a group's name runs all of the group, any other word the figures that have it in their name.
int main(int argc, char** argv) {
    const std::string_view word = argc > 1 ? argv[1] : "";
    const bool namesGroup = std::ranges::count(Groups, word, &Group::name) > 0;
    setenv("SDL_VIDEODRIVER", "offscreen", true); // a window's pace would be in the figures
    bool ok = true;
    for (const Group& group : Groups)
        if (!namesGroup || group.name == word) ok &= Run(group, namesGroup ? "" : word);
    return ok ? 0 : 1;
}
