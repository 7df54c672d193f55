/// Downloaded content that a test writes: trigger files and what they name.
#pragma once

#include "engine/content/bundles/BundleFile.h"
#include "tests/assets/ServeBundle.h"

#include <gtest/gtest.h>

namespace game {

/// By their paths below "Assets/Resources/".
inline void ServeTriggerContent(const std::string& folder, const std::map<std::string, std::string>& files) {
    std::vector<engine::BundledFile> entries;
    for (const auto& [path, bytes] : files)
        entries.push_back({"Assets/Resources/" + path, bytes});
    ASSERT_TRUE(engine::WriteBundleFile(folder + "/triggers", entries));
    ServeBundle(folder, {"triggers", "triggers", {}, {}}, "Assets/Resources");
}

} // namespace game
