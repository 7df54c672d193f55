/*
 * Moves files and runs directory commands over FTP and SFTP through a libcurl handle. FtpRequest
 * opens a connection for a single call, while SftpClient keeps one and resolves relative paths
 * against a working directory. Each exchange with the server goes through Prepare, which resets
 * the handle and the collected text, then options of its own, then Perform, which throws
 * TransferError on failure. Uploads over an existing file first try a temporary name beside it, so
 * that a broken transfer leaves the older file alone.
 */
#include "devtools/transfer/FileServers.h"

#include "core/text/StringExtension.h"
#include "core/text/TextFunctions.h"
#include "engine/base/Files.h"

#include <cstdio>
#include <curl/curl.h>
#include <filesystem>
#include <optional>
#include <unistd.h>

namespace game {

namespace {

constexpr long ConnectSeconds = 20;
// Limits silence, not the whole transfer: it applies to the wait for a reply and to a transfer
// that moves less than one byte per second.
constexpr long SilentSeconds = 100;
constexpr long FirstRefusal = 400;
// In FTP, replies from 400 to 499 mean that a later try may succeed; from 500 on the refusal is
// final.
constexpr int FirstLastingRefusal = 500;
constexpr int FileUnavailable = 550;
constexpr int NameNotAllowed = 553;

using OpenFile = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;

/// What followed a line end would be a command of its own.
void RequireOneLine(std::string_view text) {
    // The length is given because a plain literal would end at its zero character, which would
    // then not be searched for.
    if (text.find_first_of(std::string_view("\r\n\0", 3)) != std::string_view::npos)
        throw TransferError("An address, a path or an account holds a line end", CURLE_URL_MALFORMAT, 0);
}

// The check comes before escaping, because curl decodes the path again before it puts it into
// commands.
std::string EscapedPath(std::string_view path) {
    RequireOneLine(path);
    std::string escaped = SundriesFunc::GetCustomEscapedText(path);
    StringExtension::ReplaceAll(escaped, "%2F", "/");
    return escaped;
}

/// As an argument of an SFTP command.
std::string Quoted(std::string path) {
    // Backslashes come first; the other way round, those put before the quotes would be doubled.
    // The name a"b becomes "a\"b".
    StringExtension::ReplaceAll(path, "\\", "\\\\");
    StringExtension::ReplaceAll(path, "\"", "\\\"");
    return '"' + path + '"';
}

// Keeps the last slash: "/a/b.txt" gives "/a/". Without a slash, npos + 1 is 0 and the result is
// empty.
std::string DirectoryOf(const std::string& path) {
    return path.substr(0, path.rfind('/') + 1);
}

std::string NameOf(const std::string& path) {
    return path.substr(path.rfind('/') + 1);
}

/// Whether the server didn't open a file for want of a right, as against a transfer that broke or a full disk.
bool IsNameRefused(const TransferError& error) {
    // curl reports a failed upload for several causes, so the reply has to be 550 or 553 as well.
    // A full disk, reported as 552, doesn't count.
    return error.code == CURLE_REMOTE_ACCESS_DENIED ||
           (error.code == CURLE_UPLOAD_FAILED && (error.status == FileUnavailable || error.status == NameNotAllowed));
}

// Accepts both kinds of line end and drops empty lines, so the last entry is always a line with
// text.
std::vector<std::string> LinesOf(std::string_view text) {
    std::vector<std::string> lines;
    for (std::string_view line : StringExtension::Split(text, '\n')) {
        if (line.ends_with('\r')) line.remove_suffix(1);
        if (!line.empty()) lines.emplace_back(line);
    }
    return lines;
}

// The form is prescribed by curl, which passes 1 as the first size. A return value other than the
// number of bytes would abort the transfer.
std::size_t AppendTo(char* bytes, std::size_t, std::size_t size, void* text) {
    static_cast<std::string*>(text)->append(bytes, size);
    return size;
}

} // namespace

/// Stays open from one call to the next. Paths are what follows the host in an address.
class FileServerConnection {
public:
    // Only checks and stores; the connection is made by the first Perform. The refused characters
    // would let a part of the host be read as an account or a path, while a port after a colon is
    // accepted.
    FileServerConnection(std::string scheme, std::string host, Credentials credentials)
        : m_scheme(std::move(scheme)), m_host(std::move(host)), m_credentials(std::move(credentials)) {
        RequireOneLine(m_host + m_credentials.user + m_credentials.password);
        if (m_host.empty() || m_host.find_first_of("/@?#") != std::string::npos)
            throw TransferError("The server's address is no host name", CURLE_URL_MALFORMAT, 0);
    }

    void SetKnownHosts(std::string file) { m_knownHosts = std::move(file); }
    void SetMode(FtpMode mode) { m_mode = mode; }

    /// Gives the reply to the upload itself.
    FtpResponse Store(const std::string& localFile, const std::string& path) {
        // Without an older file there is nothing to protect, so the file goes straight to its
        // name. It does so too when the server refuses the detour over a temporary name.
        if (HasFile(path))
            if (const std::optional<FtpResponse> reply = Replace(localFile, path)) return *reply;
        return Send(localFile, path);
    }

    void Retrieve(const std::string& path, const std::string& localFile) {
        Prepare(path);
        // The thread's number keeps two threads that fetch the same file from writing into one
        // partial file.
        const std::string partialFile = localFile + ".part" + std::to_string(gettid());
        const OpenFile file(std::fopen(partialFile.c_str(), "wbe"), &std::fclose);
        const TransferError unwritable(localFile + " can't be written", CURLE_WRITE_ERROR, 0);
        if (!file) throw unwritable;
        try {
            // A null callback brings back curl's own, which writes to a FILE. The one set by
            // Prepare would take the file for a string.
            Set(CURLOPT_WRITEFUNCTION, curl_write_callback());
            Set(CURLOPT_WRITEDATA, file.get());
            Perform();
            // The order matters: buffered bytes go to the system, then to the disk, and only then
            // does the file get its name. Readers find either the older file or the whole new one.
            if (std::fflush(file.get()) != 0 || fsync(fileno(file.get())) != 0 ||
                std::rename(partialFile.c_str(), localFile.c_str()) != 0)
                throw unwritable;
        } catch (...) {
            (void)engine::Files::Delete(partialFile);
            throw;
        }
    }

    // The directory must end with a slash, or curl would fetch it as a file. The option asks for
    // bare names without sizes and dates.
    std::vector<std::string> List(const std::string& directory) {
        Prepare(directory);
        Set(CURLOPT_DIRLISTONLY, 1L);
        Perform();
        return LinesOf(m_body);
    }

    /// FTP servers get the commands in the directory; SFTP commands name their files in full.
    void Command(const std::string& directory, std::initializer_list<std::string> commands) {
        // curl keeps only the pointer to this list, so the list must live until Perform has
        // returned. The next Prepare removes the pointer from the handle.
        std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> list(nullptr, &curl_slist_free_all);
        for (const std::string& command : commands) {
            RequireOneLine(command);
            list.reset(curl_slist_append(list.release(), command.c_str()));
        }
        // Has to precede the options, since it resets them all.
        Prepare(directory);
        Set(CURLOPT_NOBODY, 1L);
        // For FTP the commands run after curl has entered the directory, which is why bare names
        // suffice there.
        Set(IsSftp() ? CURLOPT_QUOTE : CURLOPT_POSTQUOTE, list.get());
        Perform();
    }

    /// Whether the path exists: only what is there has a time.
    bool Has(const std::string& path) {
        // Asks for the time alone and transfers nothing. A missing file may also show as an
        // exception, which HasFile sorts out.
        Prepare(path);
        Set(CURLOPT_NOBODY, 1L);
        Set(CURLOPT_FILETIME, 1L);
        Perform();
        return Get<curl_off_t>(CURLINFO_FILETIME_T) != -1;
    }

    /// Gives the account's own folder.
    std::string LogIn() {
        Prepare("/");
        Set(CURLOPT_NOBODY, 1L);
        Perform();
        // curl owns this text, so it is copied into the result before the handle is used again.
        const char* const home = Get<const char*>(CURLINFO_FTP_ENTRY_PATH);
        return home ? home : "/";
    }

    // Must be called before the next Prepare, which clears the lines. A reply may have several
    // lines; the last one describes its outcome.
    FtpResponse LastReply() const {
        const std::vector<std::string> lines = LinesOf(m_replies);
        return {.status = static_cast<int>(Get<long>(CURLINFO_RESPONSE_CODE)),
                .description = lines.empty() ? "" : lines.back()};
    }

private:
    bool IsSftp() const { return m_scheme == "sftp"; }

    /// Whether there is such a file; also false when the account may not look.
    bool HasFile(const std::string& path) {
        try {
            return Has(path);
        } catch (const TransferError& error) {
            // SFTP is judged by curl's code, FTP by the reply: 550 means no file, while 421 may
            // pass and is thrown on. A refused login also comes with a 5xx reply, but says nothing
            // about the file.
            const bool isRefusal = IsSftp() ? IsNameRefused(error) || error.code == CURLE_REMOTE_FILE_NOT_FOUND
                                            : error.status >= FirstLastingRefusal && error.code != CURLE_LOGIN_DENIED;
            if (!isRefusal) throw;
            return false;
        }
    }

    FtpResponse Send(const std::string& localFile, const std::string& path) {
        // With the error code, a missing file doesn't throw here but leads to the same
        // TransferError as one that can't be opened, before the server is spoken to.
        std::error_code error;
        const auto size = static_cast<curl_off_t>(std::filesystem::file_size(localFile, error));
        const OpenFile file(error ? nullptr : std::fopen(localFile.c_str(), "rbe"), &std::fclose);
        if (!file) throw TransferError(localFile + " can't be read", CURLE_READ_ERROR, 0);
        Prepare(path);
        Set(CURLOPT_UPLOAD, 1L);
        // No read callback is set, so curl reads from this FILE by itself.
        Set(CURLOPT_READDATA, file.get());
        Set(CURLOPT_INFILESIZE_LARGE, size);
        Perform();
        return LastReply();
    }

    /// Sends the file under another name, and renames it when it is whole. None when the account may not do that.
    std::optional<FtpResponse> Replace(const std::string& localFile, const std::string& path) {
        // Both names lie beside the target, since Rename works within one directory: "/a/b" uses
        // "/a/b.uploading" and "/a/b.uploaded".
        const std::string partial = path + ".uploading";
        const std::string whole = path + ".uploaded";
        FtpResponse reply;
        try {
            reply = Send(localFile, partial);
        } catch (const TransferError& error) {
            // Here the server only refused the new name, so the upload may still work under the
            // final one. Other errors clear away the partial file and reach the caller.
            if (IsNameRefused(error)) return std::nullopt;
            Delete(partial);
            throw;
        }
        // Enough on servers whose renaming replaces an existing file.
        if (Rename(partial, path)) return reply;

        // Many servers rename onto no existing file. The older one goes only once renaming has proved to be allowed.
        Delete(whole);
        // Each step runs only if the one before succeeded. If the first renaming is refused, the
        // older file hasn't been touched; once it is deleted, the new one is already whole on the
        // server.
        if (Rename(partial, whole) && Delete(path) && Rename(whole, path)) return reply;
        // At most one of the two names still exists, so a refusal is expected and ignored. Store
        // then sends the file again under its final name.
        Delete(partial);
        Delete(whole);
        return std::nullopt;
    }

    /// Within one directory. This and the next are false when the server refuses.
    bool Rename(const std::string& from, const std::string& to) {
        // The FTP pair must stay in this order and in one call, since RNTO refers to the RNFR just
        // before it.
        if (IsSftp()) return Obeys("/", {"rename " + Quoted(from) + ' ' + Quoted(to)});
        return Obeys(DirectoryOf(from), {"RNFR " + NameOf(from), "RNTO " + NameOf(to)});
    }

    // A file that doesn't exist counts as a refusal too, so callers that only clear up ignore the
    // result.
    bool Delete(const std::string& path) {
        return IsSftp() ? Obeys("/", {"rm " + Quoted(path)}) : Obeys(DirectoryOf(path), {"DELE " + NameOf(path)});
    }

    // Only a refused command becomes false. A lost connection or a failed login is thrown on, as
    // it says nothing about the command.
    bool Obeys(const std::string& directory, std::initializer_list<std::string> commands) {
        try {
            Command(directory, commands);
            return true;
        } catch (const TransferError& error) {
            if (error.code != CURLE_QUOTE_ERROR) throw;
            return false;
        }
    }

    // curl takes its value as a variadic argument without conversion, so the type must be exactly
    // the option's: numbers need to be long or curl_off_t, never int.
    template <class Value>
    void Set(CURLoption option, Value value) {
        if (const CURLcode code = curl_easy_setopt(m_handle.get(), option, value); code != CURLE_OK)
            throw TransferError(curl_easy_strerror(code), code, 0);
    }

    // The type must be the one curl writes for this information. The value starts as zero or null
    // and stays so if curl has none.
    template <class Value>
    Value Get(CURLINFO what) const {
        Value value{};
        curl_easy_getinfo(m_handle.get(), what, &value);
        return value;
    }

    // Resetting forgets the options of the former call, such as NOBODY or its list of commands,
    // but keeps the open connection. Hence this comes first in each exchange.
    void Prepare(const std::string& path) {
        curl_easy_reset(m_handle.get());
        m_body.clear();
        m_replies.clear();
        // curl copies strings given as options, so the temporary may end here. The error buffer
        // and the two texts below are used in place and must outlive the handle.
        Set(CURLOPT_URL, (m_scheme + "://" + m_host + EscapedPath(path)).c_str());
        Set(CURLOPT_PROXY, ""); // a web proxy knows none of the commands
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_CONNECTTIMEOUT, ConnectSeconds);
        Set(CURLOPT_SERVER_RESPONSE_TIMEOUT, SilentSeconds);
        Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        Set(CURLOPT_LOW_SPEED_TIME, SilentSeconds);
        Set(CURLOPT_TRANSFERTEXT, m_mode == FtpMode::Text ? 1L : 0L);
        Set(CURLOPT_ERRORBUFFER, m_errorText);
        Set(CURLOPT_WRITEFUNCTION, &AppendTo);
        Set(CURLOPT_WRITEDATA, &m_body);
        // curl hands over the server's FTP replies as headers; LastReply reads them from there.
        Set(CURLOPT_HEADERFUNCTION, &AppendTo);
        Set(CURLOPT_HEADERDATA, &m_replies);
        if (!m_credentials.user.empty()) {
            Set(CURLOPT_USERNAME, m_credentials.user.c_str());
            Set(CURLOPT_PASSWORD, m_credentials.password.c_str());
        }
        if (IsSftp()) {
            // No callback decides about unknown keys, so curl refuses a host that this file
            // doesn't list.
            Set(CURLOPT_SSH_KNOWNHOSTS, m_knownHosts.c_str());
            Set(CURLOPT_SSH_AUTH_TYPES, static_cast<long>(CURLSSH_AUTH_PASSWORD));
        }
    }

    void Perform() {
        const CURLcode code = curl_easy_perform(m_handle.get());
        if (code == CURLE_OK) return;
        const FtpResponse reply = LastReply();
        // A refusal carries the server's words and its code. Other failures get curl's text and
        // status 0, so a 2xx reply before a broken transfer isn't taken for the cause; HasFile and
        // IsNameRefused depend on that.
        if (reply.status >= FirstRefusal) throw TransferError(reply.description, code, reply.status);
        throw TransferError(*m_errorText ? m_errorText : curl_easy_strerror(code), code, 0);
    }

    std::string m_scheme;
    std::string m_host;
    Credentials m_credentials;
    std::string m_knownHosts;
    FtpMode m_mode = FtpMode::Binary;
    std::string m_body;
    std::string m_replies;
    char m_errorText[CURL_ERROR_SIZE] = "";
    // Last, since closing it still writes to the members above.
    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> m_handle{curl_easy_init(), &curl_easy_cleanup};
};

FtpResponse FtpRequest::GetResponse() const {
    constexpr std::string_view Scheme = "ftp://";
    if (!address.starts_with(Scheme))
        throw TransferError("The address doesn't start with ftp://", CURLE_URL_MALFORMAT, 0);
    const std::size_t hostEnd = std::min(address.find('/', Scheme.size()), address.size());
    const std::size_t nameStart = std::min(address.find_first_not_of('/', hostEnd), address.size());
    const std::string path = (nameStart - hostEnd > 1 ? "/" : "") + address.substr(nameStart);
    if ((method == FtpMethod::STOR || method == FtpMethod::RETR) && address.ends_with('/'))
        throw TransferError("The address names no file", CURLE_URL_MALFORMAT, 0);

    FileServerConnection connection("ftp", address.substr(Scheme.size(), hostEnd - Scheme.size()), credentials);
    connection.SetMode(mode);
    std::vector<std::string> listing;
    switch (method) {
    case FtpMethod::STOR:
        // Returns at once, because the last reply on the connection may by now belong to a
        // renaming and not to the upload.
        return connection.Store(localFile, '/' + path);
    case FtpMethod::RETR:
        connection.Retrieve('/' + path, localFile);
        break;
    case FtpMethod::MKD:
        connection.Command("/", {"MKD " + path});
        break;
    case FtpMethod::NLST:
        // Adds the slash that List needs, unless the path has one or is empty and so already ends
        // with the slash in front.
        listing = connection.List('/' + path + (path.empty() || path.ends_with('/') ? "" : "/"));
        break;
    }
    FtpResponse response = connection.LastReply();
    response.listing = std::move(listing);
    return response;
}

SftpClient::SftpClient(const std::string& host, const Credentials& credentials, const std::string& knownHostsFile)
    : m_connection(std::make_unique<FileServerConnection>("sftp", host, credentials)) {
    const char* const home = std::getenv("HOME");
    // Must be set before LogIn, which already checks the host's key.
    m_connection->SetKnownHosts(knownHostsFile.empty() ? std::string(home ? home : "") + "/.ssh/known_hosts"
                                                       : knownHostsFile);
    // The working directory always ends with a slash; FullPath relies on it when it joins names.
    m_workingDirectory = FullDirectory(m_connection->LogIn());
}

SftpClient::~SftpClient() = default;

// Asks with a slash at the end, so the question is about a directory. Errors of the connection
// reach the caller.
bool SftpClient::Exists(const std::string& path) {
    return m_connection->Has(FullDirectory(path));
}

// The server doesn't know the working directory kept here, so the command needs the full path.
void SftpClient::CreateDirectory(const std::string& path) {
    m_connection->Command("/", {"mkdir " + Quoted(FullPath(path))});
}

// The directory changes only after the check, so a failure leaves the former one in force.
void SftpClient::ChangeDirectory(const std::string& path) {
    if (!Exists(path)) throw TransferError("There is no directory " + path, CURLE_REMOTE_FILE_NOT_FOUND, 0);
    m_workingDirectory = FullDirectory(path);
}

std::vector<std::string> SftpClient::ListDirectory(const std::string& path) {
    return m_connection->List(FullDirectory(path));
}

void SftpClient::UploadFile(const std::string& localFile, const std::string& path) {
    m_connection->Store(localFile, FullPath(path));
}

void SftpClient::DownloadFile(const std::string& path, const std::string& localFile) {
    m_connection->Retrieve(FullPath(path), localFile);
}

// Joins text only: with "/home/x/" the path "a" gives "/home/x/a", and ".." is left for the server
// to resolve.
std::string SftpClient::FullPath(const std::string& path) const {
    return path.starts_with('/') ? path : m_workingDirectory + path;
}

// An empty path gives the working directory itself.
std::string SftpClient::FullDirectory(const std::string& path) const {
    const std::string full = FullPath(path);
    return full.ends_with('/') ? full : full + '/';
}

} // namespace game
