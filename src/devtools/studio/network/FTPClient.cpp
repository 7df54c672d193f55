#include "devtools/studio/network/FTPClient.h"

#include "core/text/StringExtension.h"

#include <future>
#include <thread>

namespace game::Vantor {

namespace {

constexpr int OpeningData = 150;
constexpr int CommandOK = 200;
constexpr int ClosingControl = 221;
constexpr int ClosingData = 226;
constexpr int FileActionOK = 250;

} // namespace

bool FTPClient::Upload(const std::vector<UploadRequest>& requestList, Threading threading) {
    m_error = false;
    CreateRemoteDirectory(requestList);
    threading == Threading::Yes ? UploadFilesWithThreading(requestList) : UploadFiles(requestList);
    return !m_error;
}

bool FTPClient::Download(const std::vector<DownloadRequest>& requestList) {
    m_error = false;
    for (const DownloadRequest& request : requestList)
        if (!Transfer(FtpMethod::RETR, request)) m_error = true;
    return !m_error;
}

void FTPClient::CreateRemoteDirectory(const std::vector<UploadRequest>& requestList) const {
    const std::vector<std::string> listing = GetRemoteDirectory().value_or(std::vector<std::string>());
    std::vector<std::string> missing;
    for (const UploadRequest& request : requestList) {
        std::vector<std::string_view> parts = StringExtension::Split(request.remoteFilePath, '/');
        parts.pop_back(); // the file's name
        std::string folder;
        for (const std::string_view part : parts) {
            folder.append("/").append(part);
            if (std::ranges::count(listing, folder) + std::ranges::count(missing, folder) == 0)
                missing.push_back(folder);
        }
    }
    for (std::size_t index = 0; index < missing.size(); ++index) {
        CreateRemoteDirectory(missing[index]);
        ReportProgress(missing[index], index + 1, missing.size());
    }
}

void FTPClient::CreateRemoteDirectory(const std::string& directory) const {
    WaitResult(MakeRequest(FtpMethod::MKD, "ftp://" + m_setting.host + "//" + directory, FtpMode::Binary));
}

std::optional<std::vector<std::string>> FTPClient::GetRemoteDirectory() const {
    return GetRemoteDirectory("ftp://" + m_setting.host);
}

std::optional<std::vector<std::string>> FTPClient::GetRemoteDirectory(const std::string& uri) const {
    ListDirectoryResult result = WaitResult(MakeRequest(FtpMethod::NLST, uri, FtpMode::Text));
    return IsSuccess(result) ? std::optional(std::move(result.directoryList)) : std::nullopt;
}

void FTPClient::UploadFiles(const std::vector<UploadRequest>& requestList) {
    for (std::size_t index = 0; index < requestList.size(); ++index) {
        m_error = !UploadFile(requestList[index]);
        if (m_error) return;
        ReportProgress(requestList[index].remoteFilePath, index + 1, requestList.size());
    }
}

void FTPClient::UploadFilesWithThreading(const std::vector<UploadRequest>& requestList) {
    std::vector<std::packaged_task<void()>> uploads;
    std::vector<std::future<void>> ends;
    for (const UploadRequest& request : requestList) {
        uploads.emplace_back([this, &request] {
            if (!m_error && !UploadFile(request)) m_error = true;
        });
        ends.push_back(uploads.back().get_future());
    }

    std::atomic<std::size_t> next = 0;
    std::vector<std::jthread> threads;
    while (std::ssize(threads) < MaxThread)
        threads.emplace_back([&] {
            for (std::size_t index = next++; index < uploads.size(); index = next++)
                uploads[index]();
        });

    for (std::size_t done = 0; done < ends.size();) {
        const std::string& name = requestList[done].remoteFilePath;
        if (ends[done].wait_for(std::chrono::milliseconds(10)) == std::future_status::ready) ends[done++].get();
        ReportProgress(name, done, ends.size());
    }
}

bool FTPClient::Transfer(FtpMethod method, const IRequest& file) const {
    FtpRequest request = MakeRequest(method, file.GetRemoteFileURI(m_setting.host), FtpMode::Binary);
    request.localFile = file.localFilePath;
    return IsSuccess(WaitResult(request));
}

void FTPClient::ReportProgress(const std::string& filepath, std::size_t done, std::size_t all) const {
    if (m_onProgressDelegate) m_onProgressDelegate(filepath, static_cast<float>(done) / static_cast<float>(all));
}

FtpRequest FTPClient::MakeRequest(FtpMethod method, std::string uri, FtpMode mode) const {
    return {
        .method = method, .address = std::move(uri), .credentials = {m_setting.user, m_setting.password}, .mode = mode};
}

FTPClient::ListDirectoryResult FTPClient::WaitResult(const FtpRequest& request) {
    try {
        FtpResponse response = request.GetResponse();
        const int code = response.status == OpeningData ? CommandOK : response.status;
        return {{.code = code, .description = std::move(response.description)}, std::move(response.listing)};
    } catch (const TransferError& error) {
        return {{.hresult = error.code, .description = error.what()}, {}};
    }
}

bool FTPClient::IsSuccess(const Result& result) {
    return std::ranges::count(std::array{CommandOK, ClosingControl, ClosingData, FileActionOK}, result.code) > 0;
}

} // namespace game::Vantor
