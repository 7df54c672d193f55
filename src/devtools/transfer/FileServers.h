/// Requests to FTP servers and sessions with SFTP servers. Each call blocks, on any thread, and fails by an Error.
///
/// A host may be followed by ":" and a port. Paths are plain text, not escaped; one that holds a line end is refused. A
/// fetched file gets its name when it is whole, so a failure leaves the older file as it was. So does a stored file
/// that replaces another, unless the account may not rename: then it is written in place.
#pragma once

#include "engine/base/Error.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

class TransferError : public engine::Error {
public:
    TransferError(const std::string& message, int code, int status) : Error(message), code(code), status(status) {}

    int code;   ///< the transfer library's number for the failure
    int status; ///< of an FTP server's refusal; 0 when there was none
};

/// Without a user, an FTP server is entered as a guest.
struct Credentials {
    std::string user;
    std::string password;
};

enum class FtpMethod { STOR, RETR, MKD, NLST };
enum class FtpMode { Binary, Text };

struct FtpResponse {
    int status = 0;
    std::string description; ///< the server's last line
    std::vector<std::string> listing = {};
};

/// One command, over a connection of its own.
struct FtpRequest {
    FtpMethod method = FtpMethod::NLST;
    /// "ftp://host/path" starts at the account's own folder, "ftp://host//path" at the server's root.
    std::string address;
    Credentials credentials;
    FtpMode mode = FtpMode::Binary;
    std::string localFile = {}; ///< that is stored or retrieved

    FtpResponse GetResponse() const;
};

class FileServerConnection;

class SftpClient {
public:
    /// Connects and logs in. A server whose key isn't in the file of known hosts is refused before it hears the
    /// password; an empty name stands for the user's own file.
    SftpClient(const std::string& host, const Credentials& credentials, const std::string& knownHostsFile);
    ~SftpClient();

    // Paths that don't start with "/" lie in the working directory.

    /// Whether there is a directory.
    bool Exists(const std::string& path);
    void CreateDirectory(const std::string& path);
    void ChangeDirectory(const std::string& path);
    std::vector<std::string> ListDirectory(const std::string& path);
    void UploadFile(const std::string& localFile, const std::string& path);
    void DownloadFile(const std::string& path, const std::string& localFile);

private:
    std::string FullPath(const std::string& path) const;
    std::string FullDirectory(const std::string& path) const;

    std::unique_ptr<FileServerConnection> m_connection;
    std::string m_workingDirectory; // ends with "/"
};

} // namespace game
