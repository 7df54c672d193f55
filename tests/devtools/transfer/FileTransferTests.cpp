/*
 * Moves files between a local folder and a real server process and then compares what lies on disk
 * at both ends. FileServer starts the process and learns its port. TransferTest runs its cases
 * once for ftp and once for sftp through Upload and Download, whose outcome arrives in a callback.
 * A single test checks which known hosts files let SftpClient log in, and FTPClientTest drives the
 * FTP client directly, with its progress reports. The server's root is the folder "remote" of the
 * test's own folder, so the tests prepare and inspect its files without going through the server.
 */
#include "devtools/studio/network/FTPClient.h"
#include "devtools/transfer/Ftp.h"
#include "engine/base/Files.h"
#include "tests/devtools/ToolFixture.h"

#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

namespace game {

namespace {

using namespace Zanthor::Ftp;
using Vantor::FTPClient;
using Names = std::vector<std::string>;

/// Runs file_server.py, which ends with this object or with this process.
class FileServer {
public:
    FileServer(std::string protocol, std::string root) {
        std::filesystem::create_directories(root);
        int ends[2];
        // One socket pair serves as both input and output of the script. SOCK_CLOEXEC keeps the
        // original ends out of the child, while the copies made by the two dup2 actions stay open
        // there.
        socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends);
        m_line = ends[0];
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, ends[1], STDIN_FILENO);
        posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
        std::string python = "/usr/bin/python3"; // Debian's own, which sees Debian's packages
        std::string script = "tests/devtools/transfer/file_server.py";
        char* const words[] = {python.data(), script.data(), protocol.data(), root.data(), nullptr};
        const int error = posix_spawn(&m_process, python.c_str(), &actions, nullptr, words, environ);
        posix_spawn_file_actions_destroy(&actions);
        // The child has its own copies by now. If this end stayed open here, the read below would
        // wait forever on a script that died before it wrote a line.
        close(ends[1]);

        // The script's first line is its port, read a byte at a time up to the newline. End of
        // file or a failed spawn also ends the loop.
        for (char digit = 0; error == 0 && read(m_line, &digit, 1) == 1 && digit != '\n';)
            address += digit;
        // No digit came, so the address still ends with the colon it began with.
        if (address.ends_with(':')) throw std::runtime_error("the " + protocol + " server didn't start");
    }
    ~FileServer() { Stop(); }

    void Stop() {
        // Stop sets this to zero, so the destructor does nothing more after a test that has
        // stopped the server itself.
        if (m_process == 0) return;
        // Closing comes before waiting, because the end of its input is what tells the script to
        // finish. The other way round, waitpid would block.
        close(m_line);
        waitpid(std::exchange(m_process, 0), nullptr, 0);
    }

    // The constructor appends the port, so this is complete once the object exists.
    std::string address = "127.0.0.1:";

private:
    pid_t m_process = 0;
    int m_line = -1;
};

/// Longer than any buffer on the way, and with every byte that a text transfer would change.
std::string LargeContent() {
    // The values run from 0 to 250 and start again, which takes in the zero byte, both line end
    // characters and bytes above 127. Since 251 is prime, a lost or repeated block of, say, 4096
    // bytes shows up: the byte at 4096 is 80, not 0.
    std::string bytes(300'000, '\0');
    for (std::size_t index = 0; index < bytes.size(); ++index)
        bytes[index] = static_cast<char>(index % 251);
    return bytes;
}

// The parameter is the protocol's name, which goes to the server script and decides the shape of
// the FtpInfo. Each test has a server of its own, started before its body and stopped after it.
class TransferTest : public ToolTest, public testing::WithParamInterface<std::string> {
protected:
    bool IsSftp() const { return GetParam() == "sftp"; }

    // Describes a transfer between "remote/<directory>" and files of the same names in "local".
    // The sftp path starts at the root with a slash, the ftp path is relative to where the login
    // lands.
    FtpInfo Info(const std::string& directory, const Names& localNames) const {
        FtpInfo info{.isSftp = IsSftp(),
                     .address = m_server.address,
                     .userName = "ann",
                     .password = "open sesame",
                     .remotePath = (IsSftp() ? "/" : "") + directory,
                     .knownHostsFile = Path("known_hosts")};
        for (const std::string& name : localNames)
            info.localFiles.push_back(Path("local/" + name));
        return info;
    }

    /// What the callback was told, which must be once.
    bool Run(void (*transfer)(const FtpInfo&, const OnResultCallback&), const FtpInfo& info) {
        // A list rather than one bool, so that a second call is noticed. With no call at all,
        // at(0) throws and the test fails. Both captures are references to this call's state, so
        // the transfer has to report before it returns.
        std::vector<bool> results;
        transfer(info, [&](bool result, const std::string& message) {
            results.push_back(result);
            m_message = message;
        });
        EXPECT_EQ(results.size(), 1u);
        EXPECT_NE(m_message, "");
        return results.at(0);
    }

    // The names are relative to the given folder and include those in subfolders, as in
    // "d/breaks.bin". Directories are not listed, so an empty tree gives no names.
    Names FilesIn(const std::string& name) const {
        return *engine::Files::List(Path(name), engine::Files::ListDepth::AllSubfolders);
    }

    FileServer m_server{GetParam(), Path("remote")};
    std::string m_message;
};

TEST_P(TransferTest, FilesGoUpIntoNewDirectoriesAndComeBack) {
    // The third name has characters that mean something in a URL or its options, a space and a
    // letter outside ASCII. It has to arrive unchanged.
    const Names names = {"large.bin", "empty", "100% #1?;type=a 한.txt"};
    // Two levels, neither of which exists yet, with quotes and a backslash in the second.
    const std::string directory = "a/b \"c\"\\";
    folder.Write("local/large.bin", LargeContent());
    folder.Write("local/empty", "");
    folder.Write("local/" + names[2], "the older and longer text");
    ASSERT_TRUE(Run(Upload::UploadTo, Info(directory, names))) << m_message;
    EXPECT_EQ(m_message, "업로드 완료");

    folder.Write("local/" + names[2], "newer");
    // The link is a second name for the file now on the server. Writing into that file would
    // change the text under both names, while putting a new file in its place leaves "older" with
    // the old text.
    std::filesystem::create_hard_link(Path("remote/" + directory + '/' + names[2]), Path("older"));
    ASSERT_TRUE(Run(Upload::UploadTo, Info(directory, {names[2]}))) << m_message;
    EXPECT_EQ(Read("remote/" + directory + '/' + names[2]), "newer");
    EXPECT_EQ(Read("older"), "the older and longer text") << "it was written in place";
    // Just the three uploads, so no temporary file stays behind. The link lies outside "remote"
    // and doesn't count.
    EXPECT_EQ(FilesIn("remote").size(), 3u);

    // Without this, a download that did nothing would pass, as the uploaded files are still there.
    for (const std::string& name : names)
        folder.Write("local/" + name, "stale");
    ASSERT_TRUE(Run(Download::DownloadFrom, Info(directory, names))) << m_message;
    EXPECT_EQ(m_message, "다운로드 완료");
    // Compared as a bool, so a failure doesn't print 300,000 bytes twice.
    EXPECT_TRUE(Read("local/large.bin") == LargeContent());
    EXPECT_EQ(Read("local/empty"), "");
    EXPECT_EQ(Read("local/" + names[2]), "newer");
    EXPECT_EQ(FilesIn("local").size(), 3u);
}

TEST_P(TransferTest, AFailedDownloadEndsTheListAndKeepsTheGoodFile) {
    folder.Write("remote/d/first", "new");
    folder.Write("remote/d/last", "new");
    folder.Write("remote/d/breaks.bin", LargeContent());
    // The first name isn't on the server at all. The second is, so there the transfer itself has
    // to fail after it was found.
    for (const std::string failing : {"missing", "breaks.bin"}) {
        SCOPED_TRACE(failing);
        std::filesystem::remove_all(Path("local"));
        folder.Write("local/" + failing, "good");
        EXPECT_FALSE(Run(Download::DownloadFrom, Info("d", {"first", failing, "last"})));
        EXPECT_EQ(Read("local/" + failing), "good");
        EXPECT_EQ(Read("local/first"), "new");
        // These are "first" and the failing file. A third would be "last", which must not be
        // fetched after a failure, or a partial download.
        EXPECT_EQ(FilesIn("local").size(), 2u);
    }
}

TEST_P(TransferTest, AnUploadThatBreaksKeepsTheGoodFile) {
    folder.Write("local/breaks.bin", LargeContent());
    folder.Write("remote/d/breaks.bin", "good");
    EXPECT_FALSE(Run(Upload::UploadTo, Info("d", {"breaks.bin"})));
    EXPECT_TRUE(Read("remote/d/breaks.bin") == "good");
    // The broken upload must also take away whatever it had written beside the good file.
    EXPECT_EQ(FilesIn("remote"), Names{"d/breaks.bin"});
}

TEST_P(TransferTest, AnAccountWithFewRightsStillReplacesAFile) {
    folder.Write("local/file", "newer");
    for (const std::string directory : {"no-renaming", "no-adding"}) {
        folder.Write("remote/" + directory + "/file", "older");
        EXPECT_TRUE(Run(Upload::UploadTo, Info(directory, {"file"}))) << directory << ": " << m_message;
        EXPECT_EQ(Read("remote/" + directory + "/file"), "newer");
        // Whichever way an upload takes in these two directories, it may leave no second file
        // there.
        EXPECT_EQ(FilesIn("remote/" + directory), Names{"file"});
    }
}

TEST_P(TransferTest, AnUploadReplacesNoDirectory) {
    folder.Write("local/name", "a file");
    // Makes "name" a directory on the server, and one that isn't empty.
    folder.Write("remote/d/name/inner", "");
    EXPECT_FALSE(Run(Upload::UploadTo, Info("d", {"name"})));
    EXPECT_EQ(FilesIn("remote"), Names{"d/name/inner"});
}

TEST_P(TransferTest, WhatGoesWrongIsReportedAndChangesNothing) {
    folder.Write("local/file", "local");
    folder.Write("remote/d/file", "remote");
    folder.Write("remote/d/absent", "remote");
    // Each case spoils a fresh FtpInfo, and both directions must then fail. A line break would end
    // an FTP command and make the DELE after it a command of its own, so "remote/d/file" must
    // survive. The file "absent" exists only on the server: its upload has nothing to read and
    // must not empty it, and its download has no folder to go to. "no server" has to stay last,
    // since the server isn't started again.
    const std::pair<const char*, std::function<void(FtpInfo&)>> cases[] = {
        {"a wrong password", [](FtpInfo& info) { info.password = "guess"; }},
        {"a command in the path", [](FtpInfo& info) { info.remotePath += "\r\nDELE d/file"; }},
        {"a command in the user", [](FtpInfo& info) { info.userName += "\r\nPASS open sesame\r\nDELE d/file"; }},
        {"no local folder", [this](FtpInfo& info) { info.localFiles = {Path("nowhere/absent")}; }},
        {"a file in the directory's place", [](FtpInfo& info) { info.remotePath += "/file"; }},
        {"no server", [this](FtpInfo&) { m_server.Stop(); }},
    };
    for (const auto& [name, spoil] : cases) {
        SCOPED_TRACE(name);
        FtpInfo info = Info("d", {"file"});
        spoil(info);
        EXPECT_FALSE(Run(Upload::UploadTo, info));
        EXPECT_FALSE(Run(Download::DownloadFrom, info));
        EXPECT_EQ(Read("local/file") + Read("remote/d/file") + Read("remote/d/absent"), "localremoteremote");
    }
}

TEST_P(TransferTest, TheTestUploadGoesWhereTheSettingsSay) {
    std::ofstream(engine::Folders::ApplicationData() + "/probe.txt") << "probe";
    // For sftp the folder "k" is missing, so that upload has to make it. For ftp it is there
    // beforehand.
    std::filesystem::create_directories(Path(IsSftp() ? "remote/cdn" : "remote/cdn/k"));
    const auto upload = [this] { IsSftp() ? Upload::UploadToSftp() : Upload::UploadToFtp(); };
    // No settings have been shipped yet, so this must upload nothing.
    upload();
    EXPECT_EQ(FilesIn("remote"), Names());

    ToolSettings settings;
    settings.testFileName = "probe.txt";
    settings.ftpTestAddress = "ftp://" + m_server.address + "/cdn/k/probe.txt";
    settings.sftpTestHost = m_server.address;
    settings.ftpTestUser = settings.sftpTestUser = "ann";
    settings.ftpTestPassword = settings.sftpTestPassword = "open sesame";
    settings.knownHostsFile = Path("known_hosts");
    Ship(settings);
    upload();
    EXPECT_EQ(Read("remote/cdn/k/probe.txt"), "probe");
}

// The second argument names each run after its protocol, as in
// "Over/TransferTest.AnUploadReplacesNoDirectory/sftp".
INSTANTIATE_TEST_SUITE_P(Over, TransferTest, testing::Values("ftp", "sftp"),
                         [](const auto& each) { return each.param; });

TEST_F(ToolTest, AnSftpServerThatIsNotKnownNeverHearsThePassword) {
    const FileServer server("sftp", Path("remote"));
    const std::string otherKey = "AAAAC3NzaC1lZDI1NTE5AAAAIAEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEB";
    const std::string known = Read("known_hosts");
    // A file that doesn't exist, one without entries, and one that keeps the text before the key
    // but holds another key. None may lead to a login.
    for (const std::string& file : {Path("no such file"), folder.Write("empty", ""),
                                    folder.Write("changed", known.substr(0, known.find("AAAA")) + otherKey + '\n')})
        EXPECT_THROW(SftpClient(server.address, {"ann", "open sesame"}, file), TransferError) << file;
    EXPECT_FALSE(Has("passwords"));

    SftpClient(server.address, {"ann", "open sesame"}, Path("known_hosts"));
    // The same check as above with the opposite result, which shows that the file does appear once
    // a password arrives.
    EXPECT_TRUE(Has("passwords"));
}

class FTPClientTest : public ToolTest {
protected:
    FTPClientTest() {
        m_client.SetSetting({m_server.address, "ann", "open sesame"});
        m_client.SetOnProgressingDelegate(
            [this](const std::string& path, float ratio) { m_progress.emplace_back(path, ratio); });
    }

    // The file's text is its own remote path, so a file that lands under another's name is
    // noticed.
    FTPClient::UploadRequest Up(const std::string& remotePath) const {
        return {{folder.Write("local/" + remotePath, remotePath), remotePath}};
    }

    // Declared before the client and therefore destroyed after it.
    FileServer m_server{"ftp", Path("remote")};
    FTPClient m_client;
    std::vector<std::pair<std::string, float>> m_progress;
};

TEST_F(FTPClientTest, MakesEachFolderOnceAndStopsAtTheFirstFailure) {
    const std::vector<FTPClient::UploadRequest> files = {Up("a/b/1"), Up("a/b/2"), {{Path("missing"), "a/3"}}, Up("4")};
    EXPECT_FALSE(m_client.Upload(files, FTPClient::Threading::No));
    // Folders are reported first, each once, as a share of the two folders: 1/2, then 2/2. Files
    // count as a share of all four: 1/4, then 2/4. The third has no local file, so neither it nor
    // "4" is reported.
    EXPECT_EQ(m_progress, (decltype(m_progress){{"/a", 0.5f}, {"/a/b", 1.0f}, {"a/b/1", 0.25f}, {"a/b/2", 0.5f}}));
    EXPECT_EQ(m_client.GetRemoteDirectory(), Names{"a"});

    // The same file twice in one list is no failure.
    EXPECT_TRUE(m_client.Upload({files[0], files[3], files[3]}, FTPClient::Threading::No));
    EXPECT_EQ(*engine::Files::List(Path("remote"), engine::Files::ListDepth::AllSubfolders),
              (Names{"4", "a/b/1", "a/b/2"}));
    m_server.Stop();
    EXPECT_FALSE(m_client.Upload(files.back(), FTPClient::Threading::Yes));
    EXPECT_FALSE(m_client.GetRemoteDirectory());
}

TEST_F(FTPClientTest, UploadsOnAtMostFiveThreads) {
    std::vector<FTPClient::UploadRequest> files;
    for (int number = 0; number < 12; ++number)
        files.push_back(Up("a/" + std::to_string(number)));
    ASSERT_TRUE(m_client.Upload(files, FTPClient::Threading::Yes));
    for (const FTPClient::UploadRequest& file : files)
        EXPECT_EQ(Read("remote/" + file.remoteFilePath), file.remoteFilePath);
    EXPECT_GT(std::stoi(Read("peak")), 1);
    EXPECT_LE(std::stoi(Read("peak")), 5);
    // The last report must name the last file of the list, whichever thread finishes last.
    EXPECT_EQ(m_progress.back(), std::pair(std::string("a/11"), 1.0f));
}

TEST_F(FTPClientTest, DownloadsGoOnAfterAFailure) {
    folder.Write("remote/a/3", "third");
    folder.Write("2", "good");
    // Unlike Download::DownloadFrom, this goes on to the next file after a failure, yet still
    // returns false.
    EXPECT_FALSE(
        m_client.Download(std::vector<FTPClient::DownloadRequest>{{{Path("2"), "a/2"}}, {{Path("3"), "a/3"}}}));
    EXPECT_EQ(Read("2") + Read("3"), "goodthird");
}

} // namespace

} // namespace game
