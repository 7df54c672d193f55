/*
 * Exercises file operations in a fresh temporary folder that is deleted with its contents after
 * each test. Results carry either a value or an error code. Failures are provoked through the
 * system itself, with a full device, a limit on file size and symbolic links.
 */
#include "engine/base/Files.h"

#include <csignal>
#include <filesystem>

#include <gtest/gtest.h>
#include <sys/resource.h>

#include "engine/base/SafePath.h"

namespace engine {

class FilesTest : public testing::Test {
protected:
    void SetUp() override {
        // mkdtemp writes the chosen name over the X characters, so it needs a string it may
        // change.
        std::string pattern = testing::TempDir() + "filesXXXXXX";
        ASSERT_NE(::mkdtemp(pattern.data()), nullptr);
        m_folder = pattern;
    }
    void TearDown() override { EXPECT_TRUE(Files::Delete(m_folder)); }

    std::string m_folder;
};

TEST_F(FilesTest, WritesReadsCopiesAndLists) {
    // The explicit length keeps the zero byte, which would otherwise end the text.
    const std::string bytes("a\0b\r\n", 5);
    ASSERT_TRUE(Files::MakeFolders(m_folder + "/b/deep"));
    ASSERT_TRUE(Files::Write(m_folder + "/c", "older and longer"));
    // Shorter content must replace the longer file completely, leaving no old tail.
    ASSERT_TRUE(Files::Write(m_folder + "/c", bytes));
    ASSERT_TRUE(Files::Append(m_folder + "/c", "+"));
    ASSERT_TRUE(Files::Copy(m_folder + "/c", m_folder + "/b/deep/d"));
    // Appending creates the file if there is none.
    ASSERT_TRUE(Files::Append(m_folder + "/a", "new"));

    EXPECT_EQ(*Files::Read(m_folder + "/b/deep/d"), bytes + "+");
    // Only files are listed, sorted by name, so the folder b is absent.
    EXPECT_EQ(*Files::List(m_folder + "/"), (std::vector<std::string>{"a", "c"}));
    EXPECT_EQ(*Files::List(m_folder, Files::ListDepth::AllSubfolders),
              (std::vector<std::string>{"a", "b/deep/d", "c"}));

    EXPECT_EQ(Files::Read(m_folder + "/none").error().code, FileErrorCode::NotFound);
    // Write does not create missing folders.
    EXPECT_EQ(Files::Write(m_folder + "/none/file", "x").error().code, FileErrorCode::NotFound);
    EXPECT_FALSE(Files::Read(m_folder));
    // Deleting what does not exist counts as success.
    EXPECT_TRUE(Files::Delete(m_folder + "/none"));
}

TEST_F(FilesTest, TellsOfAFullDisk) {
    // On Linux, writing to this device fails for lack of space.
    const FileResult<> result = Files::Append("/dev/full", "x");
    ASSERT_FALSE(result);
    EXPECT_EQ(static_cast<int>(result.error().code), 112);
}

TEST_F(FilesTest, KeepsTheOlderFileWhenWritingFails) {
    const std::string path = m_folder + "/save";
    ASSERT_TRUE(Files::Write(path, "older"));

    // By default this signal ends the process when a file exceeds its limit; ignored, it lets the
    // write return an error.
    const auto oldHandler = std::signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    ::getrlimit(RLIMIT_FSIZE, &before);
    // Only the soft limit is lowered, because an ordinary process could not raise the hard one
    // again.
    const rlimit small = {1000, before.rlim_max};
    ::setrlimit(RLIMIT_FSIZE, &small);
    const FileResult<> written = Files::Write(path, std::string(5000, 'x'));
    // The first bytes still fit under the limit of 1000, so a partial append has to be undone.
    const FileResult<> appended = Files::Append(path, std::string(5000, 'x'));
    ::setrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, oldHandler);

    EXPECT_FALSE(written);
    EXPECT_FALSE(appended);
    EXPECT_EQ(*Files::Read(path), "older");
    EXPECT_EQ(Files::List(m_folder)->size(), 1u) << "nothing half-written is left";
}

TEST_F(FilesTest, KeepsOutsideNamesBelowTheRoot) {
    const std::string root = m_folder + "/root";
    ASSERT_TRUE(Files::MakeFolders(root + "/inner"));
    // This name begins with the root's own path, so comparing the beginnings of the texts would
    // not be enough.
    ASSERT_TRUE(Files::MakeFolders(m_folder + "/root-beside"));
    std::filesystem::create_symlink(m_folder + "/root-beside", root + "/out");
    std::filesystem::create_symlink(m_folder + "/nowhere", root + "/dangling");
    std::filesystem::create_symlink("inner", root + "/in");

    // Dots within a name are ordinary characters, and the path need not exist.
    EXPECT_EQ(JoinBelow(root, "a/b..c/.d"), root + "/a/b..c/.d");
    EXPECT_EQ(JoinBelow(root + "/", "./a//b/"), root + "/a/b");
    // A link is accepted as long as its target stays below the root.
    EXPECT_EQ(JoinBelow(root, "in/file"), root + "/in/file");
    for (std::string_view name :
         {std::string_view(""), std::string_view("."), std::string_view("/etc/passwd"), std::string_view("a/../../b"),
          std::string_view(".."), std::string_view("a\\b"), std::string_view("a\0b", 3), std::string_view("out/file"),
          std::string_view("dangling")}) {
        // A link leading out is refused even if its target does not exist.
        EXPECT_EQ(JoinBelow(root, name), std::nullopt) << name;
    }
}

} // namespace engine
