#include "core/util/FileFunctions.h"

#include "engine/base/Files.h"
#include "tests/engine/platform/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(FileFunctions, AFileIsReplacedWholeOrNotAtAll) {
    const TemporaryFolder folder;
    const std::string path = folder.Path() + "/note.txt";
    EXPECT_TRUE(SundriesFunc::SaveAllBytes(path, "a longer text"));
    EXPECT_TRUE(SundriesFunc::SaveAllText(path, "tea"));
    EXPECT_EQ(*engine::Files::Read(path), "\xEF\xBB\xBFtea");
    EXPECT_FALSE(SundriesFunc::SaveAllBytes(path + "/below", "tea"));
    EXPECT_FALSE(SundriesFunc::SaveAllBytes(folder.Path(), "tea", SundriesFunc::DiskFullAlert::Yes));
}

} // namespace
} // namespace game
