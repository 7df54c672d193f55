/// Uploads and downloads lists of files over FTP. Each call blocks, reports progress on the calling thread, and tells
/// of a failure by its result alone.
#pragma once

#include "devtools/transfer/FileServers.h"

#include <atomic>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace game::Vantor {

class FTPClient {
public:
    static constexpr int MaxThread = 5;

    struct Setting {
        std::string host;
        std::string user;
        std::string password;
    };

    struct Result {
        int code = 0;    ///< the server's status; 0 after a failure
        int hresult = 0; ///< the failure's number
        std::string description;
    };
    struct ListDirectoryResult : Result {
        std::vector<std::string> directoryList;
    };

    struct IRequest {
        std::string localFilePath;
        std::string remoteFilePath; ///< from the server's root

        std::string GetRemoteFileURI(const std::string& host) const { return "ftp://" + host + "//" + remoteFilePath; }
    };
    struct UploadRequest : IRequest {};
    struct DownloadRequest : IRequest {};

    using OnProgressingDelegate = std::function<void(const std::string& filepath, float ratio)>;
    enum class Threading { No, Yes };

    void SetSetting(Setting setting) { m_setting = std::move(setting); }
    void SetOnProgressingDelegate(OnProgressingDelegate callback) { m_onProgressDelegate = std::move(callback); }

    /// Makes the remote folders first. No upload starts after one has failed.
    bool Upload(const UploadRequest& request, Threading threading) { return Upload(std::vector{request}, threading); }
    bool Upload(const std::vector<UploadRequest>& requestList, Threading threading);
    /// Goes on after a failure. A local file is replaced only by a whole one.
    bool Download(const DownloadRequest& request) { return Download(std::vector{request}); }
    bool Download(const std::vector<DownloadRequest>& requestList);

    /// Failures are ignored: a folder that exists is one.
    void CreateRemoteDirectory(const std::string& directory) const;
    /// None when the listing failed.
    std::optional<std::vector<std::string>> GetRemoteDirectory() const;
    std::optional<std::vector<std::string>> GetRemoteDirectory(const std::string& uri) const;

    FtpRequest MakeRequest(FtpMethod method, std::string uri, FtpMode mode) const;
    static ListDirectoryResult WaitResult(const FtpRequest& request);
    static bool IsSuccess(const Result& result);

private:
    void CreateRemoteDirectory(const std::vector<UploadRequest>& requestList) const;
    void UploadFiles(const std::vector<UploadRequest>& requestList);
    void UploadFilesWithThreading(const std::vector<UploadRequest>& requestList);
    bool UploadFile(const UploadRequest& request) const { return Transfer(FtpMethod::STOR, request); }
    bool Transfer(FtpMethod method, const IRequest& file) const;
    void ReportProgress(const std::string& filepath, std::size_t done, std::size_t all) const;

    Setting m_setting;
    std::atomic<bool> m_error = false;
    OnProgressingDelegate m_onProgressDelegate;
};

} // namespace game::Vantor
