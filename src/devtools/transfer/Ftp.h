/// Sends files to a directory of an FTP or SFTP server, and fetches them from there.
///
/// Each call blocks until its transfer has ended, which it does at the first error, and reports once before it returns.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace game::Zanthor::Ftp {

struct FtpInfo {
    bool isSftp = false;
    std::string address; ///< the host without a scheme; "host:port" for another port than the customary one
    std::string userName;
    std::string password;
    std::vector<std::string> localFiles = {}; ///< on the server each goes by its name without folders
    std::string remotePath = {};              ///< "dir/sub" for FTP, "/dir/sub" for SFTP
    std::string knownHostsFile = {};          ///< holds the SFTP server's key; empty for the user's own file
};

/// May be empty. The message of a failure is that of its error.
using OnResultCallback = std::function<void(bool result, const std::string& message)>;

namespace Upload {

/// These make the remote directory, and replace files of the same names.
void UploadTo(const FtpInfo& ftpInfo, const OnResultCallback& onSuccess);
void UploadToFtp(const FtpInfo& ftpInfo, const OnResultCallback& onSuccess);
void UploadToSftp(const FtpInfo& ftpInfo, const OnResultCallback& onSuccess);

/// True also for the refusal that an existing directory gets. Raises an Error when the server doesn't answer.
bool CreateDirectoryInFtp(const FtpInfo& ftpInfo, const std::string& ftpAddress);

/// The test file to the test servers of `ToolSettings`. These raise their errors.
void UploadToFtp();
void UploadToSftp();

} // namespace Upload

namespace Download {

/// A local file is replaced only by a whole one.
void DownloadFrom(const FtpInfo& ftpInfo, const OnResultCallback& onSuccess);
void DownloadFromFtp(const FtpInfo& ftpInfo, const OnResultCallback& onSuccess);
void DownloadFromSftp(const FtpInfo& ftpInfo, const OnResultCallback& onSuccess);

} // namespace Download

namespace Utilities {

/// Joins the two without a doubled slash.
std::string GetPath(std::string_view directory, std::string_view fileName);

} // namespace Utilities

} // namespace game::Zanthor::Ftp
