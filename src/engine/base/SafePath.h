/// Paths from tables, servers and archives, kept below a root folder.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Joins an outside name to a root. None when it is empty, absolute, holds "..", a backslash or a NUL, or leads out of
/// the root through a link.
std::optional<std::string> JoinBelow(const std::string& root, std::string_view name);

} // namespace engine
