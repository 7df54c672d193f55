/// One attempt to download the file of a bundle. Dropping it ends the attempt.
#pragma once

#include "assets/bundles/BackgroundAppend.h"
#include "assets/catalogue/PatchInfo.h"

#include <cstdint>
#include <memory>

namespace engine {
class HttpRequest;
}

namespace game {

class BundleTransfer {
public:
    /// Starts it. The bundle is `Downloading` from then on.
    BundleTransfer(std::shared_ptr<PatchInfo> patchInfo, int requestTimeoutSeconds);
    /// Leaves the bundle `Downloaded` if all of the file is there, else `NotDownloaded`.
    ~BundleTransfer();
    BundleTransfer(const BundleTransfer&) = delete;
    BundleTransfer& operator=(const BundleTransfer&) = delete;

    /// Nothing more comes, and all that came is written.
    bool IsDone();
    void Abort();
    /// The file was still coming when the time for one attempt was over.
    bool HasRunOutOfTime() const;
    /// Empty when there was nothing to fetch.
    std::string url() const;
    /// On the clock of real time.
    double lastSignOfLife() const { return m_lastSignOfLife; }
    void SetAlive();

private:
    void OnAnswer(engine::HttpRequest& request);
    bool TakesBody(const engine::HttpRequest& request);

    std::shared_ptr<PatchInfo> m_patchInfo;
    std::string m_path;
    std::string m_besidePath; ///< of an answer that shows only by its end what it is
    std::optional<BackgroundAppend> m_file;
    std::shared_ptr<engine::HttpRequest> m_request; ///< none when there is nothing left to fetch
    std::int64_t m_size = 0;                        ///< of the file, with what is still to be written
    double m_lastSignOfLife = 0;
    bool m_hasFailed = false;
};

} // namespace game
