#include "core/config/DownloadRetryAsyncOperation.h"

namespace game {

DownloadRetryAsyncOperation::DownloadRetryAsyncOperation(std::string url, WhenFailed whenFailed, AskRetry askRetry)
    : WaitRetryAsyncOperation("", whenFailed, askRetry), m_url(std::move(url)) {}

std::int64_t DownloadRetryAsyncOperation::downloadFileSize() const {
    return m_download ? m_download->downloadFileSize() : 0;
}

engine::Routine DownloadRetryAsyncOperation::DoSomething() {
    m_download = std::make_shared<DownloadAndSetAsyncOperation>(m_url);
    m_download->DownloadSet();
    co_await m_download;
    m_result = m_download->result();
    SetDone(m_download->isSuccess());
}

} // namespace game
