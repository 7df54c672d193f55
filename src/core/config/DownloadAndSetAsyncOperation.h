/// Downloads one small file and sets what it says. It tries once; whoever wants more makes another one. Dropping it
/// ends the download.
#pragma once

#include "engine/objects/Routine.h"

#include <cstdint>
#include <memory>
#include <string>

namespace engine {
class HttpRequest;
}

namespace game {

class DownloadAndSetAsyncOperation : public engine::AsyncOperation {
public:
    enum class Result : std::int32_t {
        DOWNLOAD_AND_SET_SUCCESS = 0,
        DOWNLOAD_AND_SET_DOWNLOADING = 1,
        DOWNLOAD_AND_SET_FAILED_TO_DOWNLOAD_NETWORK = 65537,
        DOWNLOAD_AND_SET_FAILED_TO_DOWNLOAD_HTTP = 65538,
        DOWNLOAD_AND_SET_FAILED_TO_DOWNLOAD_ETC = 65539,
        DOWNLOAD_AND_SET_FAILED_TO_SET = 65552,
        STOP_NEXT_STEP = 65553, ///< all went well, but the start must not go on
    };

    explicit DownloadAndSetAsyncOperation(std::string url) : m_url(std::move(url)) {}
    ~DownloadAndSetAsyncOperation() override;
    DownloadAndSetAsyncOperation(const DownloadAndSetAsyncOperation&) = delete;
    DownloadAndSetAsyncOperation& operator=(const DownloadAndSetAsyncOperation&) = delete;

    void DownloadSet();

    bool keepWaiting() override { return m_wait; }
    Result result() const { return m_result; }
    bool isSuccess() const { return m_result == Result::DOWNLOAD_AND_SET_SUCCESS; }
    /// What came couldn't be kept for lack of space.
    bool isDiskFull() const { return m_isDiskFull; }

    /// The answer's body; empty without an answer.
    const std::string& responseBytes() const;
    /// The body as text, without a mark at its start that says UTF-8.
    std::string responseUTF8String() const;
    std::int64_t downloadFileSize() const;

protected:
    /// Puts what was downloaded into force, and then sets the result: until it says success, setting has failed.
    virtual engine::Routine Set();

    Result m_result = Result::DOWNLOAD_AND_SET_DOWNLOADING;
    bool m_isDiskFull = false;

private:
    engine::Routine Run();

    std::string m_url;
    std::shared_ptr<engine::HttpRequest> m_request;
    bool m_wait = false;
    engine::RoutineHandle m_routine;
};

} // namespace game
