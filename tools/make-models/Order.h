/// What one run of the tool is asked for.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

struct Order {
    std::string content;
    std::string sheets = {}; ///< The folder for contact sheets; empty for none.
    std::vector<std::string> names = {};

    bool Wants(const std::string& name) const {
        return names.empty() || std::ranges::any_of(names, [&](const auto& start) { return name.starts_with(start); });
    }
    /// The file for an asset path, in what ships with the client and in what it downloads.
    std::string BuiltIn(const std::string& path) const { return content + "/Resources/" + path; }
    std::string Downloaded(const std::string& path) const { return content + "/Assets/Resources/" + path; }
};
