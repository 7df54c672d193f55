/// A download at the start of the client, tried again if the player wants.
#pragma once

#include "core/config/DownloadAndSetAsyncOperation.h"
#include "core/config/WaitRetryAsyncOperation.h"

namespace game {

class DownloadRetryAsyncOperation : public WaitRetryAsyncOperation {
public:
    using Result = DownloadAndSetAsyncOperation::Result;

    DownloadRetryAsyncOperation(std::string url, WhenFailed whenFailed, AskRetry askRetry);

    /// How the last attempt ended. STOP_NEXT_STEP counts as done, but who waits must not go on.
    Result result() const { return m_result; }
    std::int64_t downloadFileSize() const;

protected:
    engine::Routine DoSomething() override;
    void SetResult(Result result) { m_result = result; }
    /// What the last attempt brought; valid when `done`.
    const DownloadAndSetAsyncOperation& download() const { return *m_download; }

private:
    std::string m_url;
    std::shared_ptr<DownloadAndSetAsyncOperation> m_download;
    Result m_result = Result::DOWNLOAD_AND_SET_DOWNLOADING;
};

} // namespace game
