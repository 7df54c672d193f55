/// Starts other programs, never through a shell: each argument arrives as it is.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace game::Programs {

struct Output {
    std::string standard;
    std::string errors;
};

/// Runs the program without input to its end. None when it can't be started.
std::optional<Output> Run(const std::string& path, const std::vector<std::string>& arguments);

/// Doesn't wait for its end.
bool Start(const std::string& path);

} // namespace game::Programs
