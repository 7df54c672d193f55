/// Downloads the files of asset bundles, goes on where an attempt broke off, and verifies what came.
///
/// A file gets its name only once it is verified; until then it lies beside it. So whatever ends the client, what is
/// found under a bundle's name at the next start is whole.
#pragma once

#include "assets/catalogue/PatchInfo.h"
#include "engine/objects/Component.h"

#include <memory>

namespace game {

class AssetBundleDownloader : public engine::Component {
    ENGINE_CLASS(AssetBundleDownloader, engine::Component)

public:
    struct Setting {
        int parallelDownloadCount = 1;
        int parallelDecompressCount = 1; ///< how many files are verified at once
        int requestTimeout = 30;         ///< seconds that one attempt may take
        int downloadTimeout = 20;        ///< seconds that may pass without a byte
        int retryCount = 1;              ///< attempts that may fail for each bundle
        /// Downloads aren't given up for standing still while the player is elsewhere.
        bool useBackgroundDownload = false;
    };
    void SetSetting(const Setting& setting) { m_setting = setting; }

    /// Leaves the bundle `Downloaded`, or `NotDownloaded` when every attempt failed or downloads are being aborted.
    /// Stopping it ends the transfer.
    engine::Routine RequestDownload(std::shared_ptr<PatchInfo> patchInfo);
    /// Verifies what was downloaded. A bundle that isn't what the catalogue says is deleted and `NotDownloaded` again.
    engine::Routine RequestSave(std::shared_ptr<PatchInfo> patchInfo);

    int downloadingCount() const { return m_downloadingCount; }

protected:
    void OnFocus(bool gained) override { m_isAway = !gained; }
    void OnPause(bool paused) override { m_isAway = paused; }

private:
    /// `isSlow` tells of an attempt that came to an end while bytes still came.
    engine::Routine DownloadOnce(std::shared_ptr<PatchInfo> patchInfo, bool& isSlow);

    Setting m_setting;
    int m_downloadingCount = 0;
    int m_verifyingCount = 0;
    bool m_isAway = false;
};

} // namespace game
