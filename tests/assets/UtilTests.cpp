#include "assets/Util.h"
#include "engine/base/Files.h"
#include "tests/core/ClientFixture.h"

using namespace game;

using FileUtilTest = ClientFixture;

TEST_F(FileUtilTest, CollectsAFoldersOwnFilesFirstInAnyLetterCase) {
    const std::string root = m_folder.Path() + "/files";
    for (const char* file : {"a/deep.BUNDLE", "top.bundle", "a/other.txt"})
        m_folder.Write(std::string("files/") + file, "abc");
    std::vector<std::string> found;
    Util::CollectFiles(root, found, "Bundle");
    EXPECT_EQ(found, (std::vector{root + "/top.bundle", root + "/a/deep.BUNDLE"}));

    EXPECT_EQ(Util::GetMD5(found[0]), "900150983CD24FB0D6963F7D28E17F72");
    EXPECT_EQ(Util::GetForwardMD5(found[0], 1), "0CC175B9C0F1B6A831C399E269772661");
    Util::DeleteFile(root + "/a"); // no file
    Util::DeleteFile(found[0]);
    EXPECT_FALSE(Util::GetFileSizeAndExists(found[0]));
    EXPECT_EQ(Util::GetFileSize(found[1]), 3);

    Util::CreateDirectory(root + "/b/c/file.zip");
    EXPECT_TRUE(engine::Files::Exists(root + "/b/c") && !engine::Files::Exists(root + "/b/c/file.zip"));
    EXPECT_EQ(Util::GetRootDirectoryName("ui\\icons/coin"), "ui");
    EXPECT_EQ(Util::GetRootDirectoryName("coin"), "");
}
