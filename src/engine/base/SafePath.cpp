#include "engine/base/SafePath.h"

#include <cstdlib>
#include <memory>

#include <sys/stat.h>

namespace engine {

namespace {

std::optional<std::string> RealPath(const std::string& path) {
    const std::unique_ptr<char, decltype(&std::free)> real(::realpath(path.c_str(), nullptr), &std::free);
    return real ? std::optional<std::string>(real.get()) : std::nullopt;
}

/// A link that leads nowhere counts as leading out: writing through it would make a file there.
bool LeadsOut(const std::string& root, const std::string& path) {
    struct stat status;
    if (::lstat(path.c_str(), &status) != 0 || !S_ISLNK(status.st_mode)) return false;
    const auto realRoot = RealPath(root), realPath = RealPath(path);
    if (!realRoot || !realPath) return true;
    return *realRoot != "/" && *realPath != *realRoot && !realPath->starts_with(*realRoot + "/");
}

} // namespace

std::optional<std::string> JoinBelow(const std::string& root, std::string_view name) {
    constexpr std::string_view Refused("\\\0", 2);
    if (root.empty() || name.starts_with('/') || name.find_first_of(Refused) != std::string_view::npos) {
        return std::nullopt;
    }

    std::string path = root;
    bool hasPart = false;
    while (!name.empty()) {
        const std::size_t slash = std::min(name.find('/'), name.size());
        const std::string_view part = name.substr(0, slash);
        name.remove_prefix(std::min(slash + 1, name.size()));
        if (part.empty() || part == ".") continue;
        if (part == "..") return std::nullopt;
        if (!path.ends_with('/')) path += '/';
        path += part;
        if (LeadsOut(root, path)) return std::nullopt;
        hasPart = true;
    }
    return hasPart ? std::optional<std::string>(path) : std::nullopt;
}

} // namespace engine
