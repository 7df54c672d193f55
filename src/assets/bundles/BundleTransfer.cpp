#include "assets/bundles/BundleTransfer.h"

#include "assets/Util.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "engine/objects/Clock.h"
#include "engine/platform/Http.h"

#include <filesystem>

namespace game {

using State = PatchInfo::DownloadAndLoadState;

namespace {

/// Of the whole file from which the answer comes, however much of it was asked for; 0 if the server doesn't say.
std::int64_t LengthOfFile(const engine::HttpRequest& request) {
    const engine::HttpResponse& response = *request.Response();
    if (response.status != 206) return request.TotalBytes();
    const std::string range = response.Header("Content-Range").value_or("");
    return engine::ParseInt64(range.substr(range.find('/') + 1)).value_or(0);
}

} // namespace

BundleTransfer::BundleTransfer(std::shared_ptr<PatchInfo> patchInfo, int requestTimeoutSeconds)
    : m_patchInfo(std::move(patchInfo)),
      m_path(m_patchInfo->GetPartialFilePath()),
      m_size(m_patchInfo->downloadedLocalFileSize) {
    // Larger than the whole, it is a part of something else.
    if (m_size > m_patchInfo->downloadFileInfo.size) m_size = 0;
    m_file.emplace(m_path, m_size == 0 ? BackgroundAppend::Start::Anew : BackgroundAppend::Start::AtTheEnd);
    m_patchInfo->downloadAndLoadState = State::Downloading;
    m_patchInfo->downloadedLocalFileSize = m_size;
    m_patchInfo->downloadingFileSize = 0;
    m_patchInfo->isFullDisk = false;
    SetAlive();
    // Asked for what comes after its end, a server answers with an error.
    if (m_size == m_patchInfo->downloadFileInfo.size && m_size > 0) return;

    using engine::HttpRequest;
    m_request = HttpRequest::Create(engine::HttpMethod::Get, m_patchInfo->GetDownloadURL(),
                                    [this](HttpRequest& request) { OnAnswer(request); });
    m_request->SetRange(m_size);
    m_request->SetConnectTimeout(std::chrono::seconds(requestTimeoutSeconds));
    // A large file on a slow line takes several attempts, of which each goes on after the last.
    m_request->SetTimeout(std::chrono::seconds(requestTimeoutSeconds));
    m_request->SetDelivery(engine::HttpDelivery::Streamed);
    m_request->Send();
}

BundleTransfer::~BundleTransfer() {
    const bool isWhole = IsDone() && !m_hasFailed && m_size == m_patchInfo->downloadFileInfo.size;
    if (m_request) m_request->Dispose();
    m_file.reset();
    if (!m_besidePath.empty()) {
        std::error_code ignored; // the file is verified next
        if (isWhole) std::filesystem::rename(m_besidePath, m_path, ignored);
        (void)engine::Files::Delete(m_besidePath);
    }
    m_patchInfo->downloadingFileSize = 0;
    m_patchInfo->downloadedLocalFileSize = isWhole ? 0 : Util::GetFileSize(m_path);
    m_patchInfo->downloadAndLoadState = isWhole ? State::Downloaded : State::NotDownloaded;
}

bool BundleTransfer::IsDone() {
    if (const std::optional<engine::FileError> error = m_file->error(); error && !m_hasFailed) {
        engine::Log::Warning(error->message);
        m_patchInfo->isFullDisk = error->code == engine::FileErrorCode::DiskFull;
        Abort();
    }
    // The next attempt goes on after all that came in this one.
    return (m_hasFailed || !m_request || m_request->IsDone()) && m_file->IsIdle();
}

std::string BundleTransfer::url() const {
    return m_request ? m_request->Url() : "";
}

void BundleTransfer::Abort() {
    if (m_request) m_request->Abort();
    m_hasFailed = true;
}

bool BundleTransfer::HasRunOutOfTime() const {
    return m_request && m_request->State() == engine::HttpState::TimedOut;
}

void BundleTransfer::SetAlive() {
    m_lastSignOfLife = engine::Clock::RealSinceStart();
}

/// Whether the body is a part of the file, and the one that comes next.
bool BundleTransfer::TakesBody(const engine::HttpRequest& request) {
    const engine::HttpResponse& response = *request.Response();
    // Before the sign-in to a hotel's network, a page comes in place of any file.
    const std::int64_t length = LengthOfFile(request);
    if (length > 0 && length != m_patchInfo->downloadFileInfo.size) return false;
    if (response.status == 206) {
        const std::string range = response.Header("Content-Range").value_or("");
        const std::int64_t asked = m_patchInfo->downloadedLocalFileSize;
        return range.empty() || range.starts_with(engine::Format("bytes {0}-", asked));
    }
    if (response.status != 200) return false;
    // The server sends all of it, whatever was asked for. One that doesn't tell the length may still send a page.
    const auto beginAnew = [this](const std::string& path) {
        m_file.emplace(path, BackgroundAppend::Start::Anew);
        m_patchInfo->downloadedLocalFileSize = 0;
        m_size = 0;
    };
    if (length == 0 && m_besidePath.empty())
        beginAnew(m_besidePath = m_path + ".new");
    else if (m_patchInfo->downloadedLocalFileSize > 0)
        beginAnew(m_path);
    return true;
}

/// The body of an error page must never get into a bundle, and nothing may once the attempt has failed.
void BundleTransfer::OnAnswer(engine::HttpRequest& request) {
    if (m_hasFailed) return;
    const engine::HttpResponse* response = request.Response();
    if (!response || !response->IsSuccess()) {
        if (!request.IsDone()) return;
        engine::Log::Warning(engine::Format("The bundle file {0} can't be downloaded: status {1} {2}",
                                            m_patchInfo->downloadFileInfo.nameWithExtension,
                                            response ? response->status : 0, request.ErrorText()));
        // What was there is no part of the file that the server has now.
        if (response && response->status == 416) (void)engine::Files::Delete(m_path);
        m_hasFailed = true;
        return;
    }
    if (response->body.empty()) return;
    SetAlive();
    if (!TakesBody(request)) return Abort();
    m_size += static_cast<std::int64_t>(response->body.size());
    // A file that grows past its size is another one, and might never end.
    if (m_size > m_patchInfo->downloadFileInfo.size) return Abort();
    m_patchInfo->downloadingFileSize = m_size - m_patchInfo->downloadedLocalFileSize;
    m_file->Add(response->body);
}

} // namespace game
