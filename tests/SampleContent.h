/// The sample's built-in content, for tests that don't publish the whole sample.
#pragma once

#include "engine/content/Resources.h"
#include "tests/JoinedSample.h"
#include "tests/engine/platform/TemporaryFolder.h"

namespace game {

/// Joins its texts and tables below the temporary folder. A test's own folders count first. An engine must exist.
inline void UseSampleResources(const TemporaryFolder& temporary, std::vector<std::string> folders = {}) {
    folders.insert(folders.end(), {temporary.Path() + "/joined", "sample/content/Resources"});
    EXPECT_TRUE(JoinedSample(JoinedContent::Half::BuiltIn)->WriteJoinedFiles(temporary.Path() + "/joined"));
    engine::Resources::SetFolders(std::move(folders));
}

} // namespace game
