/*
 * Turns a list of local files into transfers: over FTP one request per file, over SFTP one session
 * for the whole batch. The calls that take a callback run their steps inside RunAndReport, so the
 * helpers simply throw; the test uploads use the same helpers directly and let errors out. Uploads
 * make the remote directory before the first file, while downloads expect it to be there. Files
 * finished before an error stay in place.
 */
#include "devtools/transfer/Ftp.h"

#include "assets/Util.h"
#include "core/text/StringExtension.h"
#include "devtools/ToolSettings.h"
#include "devtools/transfer/FileServers.h"
#include "devtools/transfer/Log.h"
#include "engine/platform/Folders.h"

#include <filesystem>
#include <unistd.h>

namespace game::Zanthor::Ftp {

namespace {

namespace Log = Zanthor::Utilities::Log;

constexpr const char* UploadDone = "업로드 완료";
constexpr const char* DownloadDone = "다운로드 완료";
constexpr const char* SftpTestDirectory = "/cdn/k";
constexpr int FileUnavailable = 550;

// An error ends the steps at once, so the rest of the batch isn't tried. Only engine::Error, and
// with it TransferError, is caught; an exception of another type reaches the caller without a
// report.
void RunAndReport(const OnResultCallback& onSuccess, const char* successMessage, const std::function<void()>& steps) {
    Log::SetInEditor(true);
    try {
        steps();
    } catch (const engine::Error& error) {
        if (onSuccess) onSuccess(false, error.what());
        return;
    }
    // Outside the try block, so an error thrown by the callback itself isn't caught and reported
    // as a second result.
    if (onSuccess) onSuccess(true, successMessage);
}

// Uploads and downloads both take the remote name from here: "/tmp/a/b.bin" gives "b.bin". A path
// that ends in a slash has an empty file name and is refused.
std::string RemoteName(const std::string& localFile) {
    std::string name = std::filesystem::path(localFile).filename().string();
    if (name.empty() || name == "." || name == "..") throw engine::Error(localFile + " names no file");
    return name;
}

std::string FileAddress(const FtpInfo& ftpInfo, const std::string& localFile) {
    return engine::Format("ftp://{0}/{1}/{2}", ftpInfo.address, ftpInfo.remotePath, RemoteName(localFile));
}

/// Without a name or without a password the upload is anonymous.
Credentials UploadCredentials(const FtpInfo& ftpInfo) {
    if (ftpInfo.userName.empty() || ftpInfo.password.empty()) return {};
    return {ftpInfo.userName, ftpInfo.password};
}

void StoreInFtp(const std::string& localFile, const std::string& address, const Credentials& credentials) {
    const FtpRequest request{
        .method = FtpMethod::STOR, .address = address, .credentials = credentials, .localFile = localFile};
    // GetResponse does the transfer. As an argument it runs before Print checks whether printing
    // is on, so the file is sent even when nothing is printed.
    Log::Print("Upload File Complete, status {0}", request.GetResponse().description);
}

std::unique_ptr<SftpClient> ConnectToSftp(const FtpInfo& ftpInfo) {
    Log::Print("Creating client and connecting");
    auto client = std::make_unique<SftpClient>(ftpInfo.address, Credentials{ftpInfo.userName, ftpInfo.password},
                                               ftpInfo.knownHostsFile);
    Log::Print("Connected to {0}", ftpInfo.address);
    return client;
}

// Needs a path from the root. CreateDirectory gets a bare name, which works because the previous
// round entered the parent. For "/cdn/k", if Split yields the empty part before the first slash,
// the rounds enter "/", "/cdn/" and "/cdn/k/".
void CreateLevels(SftpClient& client, const std::string& remotePath) {
    std::string walked;
    for (const std::string_view part : StringExtension::Split(remotePath, '/')) {
        walked.append(part).append("/");
        if (!client.Exists(walked)) client.CreateDirectory(std::string(part));
        client.ChangeDirectory(walked);
    }
}

void Enter(SftpClient& client, const std::string& remotePath) {
    client.ChangeDirectory(remotePath);
    Log::Print("Changed directory to {0}", remotePath);
}

// Enter has to come first, since the bare remote name is resolved against the working directory. A
// local file that can be read but not written is refused too, before anything is sent.
void StoreInSftp(SftpClient& client, const std::string& localFile) {
    if (access(localFile.c_str(), R_OK | W_OK) != 0)
        throw engine::Error(localFile + " can't be opened for reading and writing");
    Log::Print("Uploading {0} ({1:N0} bytes)", localFile, Util::GetFileSize(localFile));
    client.UploadFile(localFile, RemoteName(localFile));
}

std::string TestFile(const ToolSettings& settings) {
    return Utilities::GetPath(engine::Folders::ApplicationData(), settings.testFileName);
}

} // namespace

void Upload::UploadTo(const FtpInfo& ftpInfo, const OnResultCallback& onSuccess) {
    ftpInfo.isSftp ? UploadToSftp(ftpInfo, onSuccess) : UploadToFtp(ftpInfo, onSuccess);
}

void Upload::UploadToFtp(const FtpInfo& ftpInfo, const OnResultCallback& onSuccess) {
    RunAndReport(onSuccess, UploadDone, [&] {
        // A directory that couldn't be made shows at the first file.
        std::string directory = "ftp://" + ftpInfo.address;
        for (const std::string_view part : StringExtension::Split(ftpInfo.remotePath, '/'))
            CreateDirectoryInFtp(ftpInfo, directory.append("/").append(part));
        for (const std::string& localFile : ftpInfo.localFiles)
            StoreInFtp(localFile, FileAddress(ftpInfo, localFile), UploadCredentials(ftpInfo));
    });
}

void Upload::UploadToSftp(const FtpInfo& ftpInfo, const OnResultCallback& onSuccess) {
    RunAndReport(onSuccess, UploadDone, [&] {
        const auto client = ConnectToSftp(ftpInfo);
        CreateLevels(*client, ftpInfo.remotePath);
        Enter(*client, ftpInfo.remotePath);
        for (const std::string& localFile : ftpInfo.localFiles)
            StoreInSftp(*client, localFile);
    });
}

bool Upload::CreateDirectoryInFtp(const FtpInfo& ftpInfo, const std::string& ftpAddress) {
    const FtpRequest request{
        .method = FtpMethod::MKD, .address = ftpAddress, .credentials = UploadCredentials(ftpInfo)};
    try {
        Log::Print("Make Directory Complete, status {0}", request.GetResponse().description);
        return true;
    } catch (const TransferError& error) {
        // Status 0 means that no refusal came from the server, as when the connection fails, so
        // the error goes on to the caller. A 550 counts as success; another refusal, say 530,
        // gives false.
        if (error.status == 0) throw;
        return error.status == FileUnavailable;
    }
}

void Upload::UploadToFtp() {
    Log::SetInEditor(true);
    const ToolSettings settings = ToolSettings::Load();
    if (!ToolSettings::AreSet("The FTP test upload", {settings.testFileName, settings.ftpTestAddress,
                                                      settings.ftpTestUser, settings.ftpTestPassword}))
        return;
    StoreInFtp(TestFile(settings), settings.ftpTestAddress, {settings.ftpTestUser, settings.ftpTestPassword});
}

void Upload::UploadToSftp() {
    Log::SetInEditor(true);
    const ToolSettings settings = ToolSettings::Load();
    // The file of known hosts isn't required here, as an empty name stands for the user's own.
    if (!ToolSettings::AreSet("The SFTP test upload", {settings.testFileName, settings.sftpTestHost,
                                                       settings.sftpTestUser, settings.sftpTestPassword}))
        return;
    const auto client = ConnectToSftp({.address = settings.sftpTestHost,
                                       .userName = settings.sftpTestUser,
                                       .password = settings.sftpTestPassword,
                                       .knownHostsFile = settings.knownHostsFile});
    CreateLevels(*client, SftpTestDirectory);
    Enter(*client, SftpTestDirectory);
    Log::Print("Listing directory:");
    for (const std::string& name : client->ListDirectory(SftpTestDirectory))
        Log::Print(" - " + name);
    StoreInSftp(*client, TestFile(settings));
}

void Download::DownloadFrom(const FtpInfo& ftpInfo, const OnResultCallback& onSuccess) {
    ftpInfo.isSftp ? DownloadFromSftp(ftpInfo, onSuccess) : DownloadFromFtp(ftpInfo, onSuccess);
}

void Download::DownloadFromFtp(const FtpInfo& ftpInfo, const OnResultCallback& onSuccess) {
    RunAndReport(onSuccess, DownloadDone, [&] {
        for (const std::string& localFile : ftpInfo.localFiles) {
            // The credentials go in unchanged: a user without a password is still sent as that
            // user, where UploadCredentials would choose a guest.
            const FtpRequest request{.method = FtpMethod::RETR,
                                     .address = FileAddress(ftpInfo, localFile),
                                     .credentials = {ftpInfo.userName, ftpInfo.password},
                                     .localFile = localFile};
            request.GetResponse();
        }
    });
}

void Download::DownloadFromSftp(const FtpInfo& ftpInfo, const OnResultCallback& onSuccess) {
    RunAndReport(onSuccess, DownloadDone, [&] {
        const auto client = ConnectToSftp(ftpInfo);
        Enter(*client, ftpInfo.remotePath);
        for (const std::string& localFile : ftpInfo.localFiles) {
            client->DownloadFile(RemoteName(localFile), localFile);
            Log::Print("Downloaded {0} ({1:N0} bytes)", localFile, Util::GetFileSize(localFile));
        }
    });
}

std::string Utilities::GetPath(std::string_view directory, std::string_view fileName) {
    std::string path = std::string(directory).append("/").append(fileName);
    StringExtension::ReplaceAll(path, "//", "/");
    return path;
}

} // namespace game::Zanthor::Ftp
