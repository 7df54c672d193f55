#include "core/config/DownloadAndSetAsyncOperation.h"

#include "core/text/TextFunctions.h"
#include "core/util/RaisedFlag.h"
#include "engine/platform/Http.h"

namespace game {

DownloadAndSetAsyncOperation::~DownloadAndSetAsyncOperation() {
    m_routine.Stop();
    if (m_request) m_request->Dispose();
}

void DownloadAndSetAsyncOperation::DownloadSet() {
    m_routine = engine::AsyncStepExecutor::Start(Run());
}

const std::string& DownloadAndSetAsyncOperation::responseBytes() const {
    static const std::string Empty;
    const engine::HttpResponse* response = m_request ? m_request->Response() : nullptr;
    return response ? response->body : Empty;
}

std::string DownloadAndSetAsyncOperation::responseUTF8String() const {
    return SundriesFunc::ConvertByteArrayToUTF8String(responseBytes());
}

std::int64_t DownloadAndSetAsyncOperation::downloadFileSize() const {
    return m_request ? m_request->ReceivedBytes() : 0;
}

engine::Routine DownloadAndSetAsyncOperation::Run() {
    const RaisedFlag waiting(m_wait);
    m_result = Result::DOWNLOAD_AND_SET_DOWNLOADING;
    m_request = engine::HttpRequest::Create(engine::HttpMethod::Get, m_url);
    m_request->Send();
    while (!m_request->IsDone())
        co_await engine::NextFrame();

    m_result = Result::DOWNLOAD_AND_SET_FAILED_TO_DOWNLOAD_HTTP;
    if (m_request->IsSuccess()) {
        m_result = Result::DOWNLOAD_AND_SET_FAILED_TO_SET;
        co_await Set();
    }
}

engine::Routine DownloadAndSetAsyncOperation::Set() {
    m_result = Result::DOWNLOAD_AND_SET_SUCCESS;
    co_return;
}

} // namespace game
