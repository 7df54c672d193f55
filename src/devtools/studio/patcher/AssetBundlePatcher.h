/// The studio library's patcher, older than the game's own and independent of it. It downloads the archives of the
/// bundles that a folder lacks, extracts them beside the main thread, and loads them into the registry's table.
///
/// A caller goes `SetSetting`, `CheckPatch`, `StartDownload`, waits while `IsPlaying`, and ends with `FinishPatch`.
#pragma once

#include "assets/bundles/Compression.h"
#include "devtools/studio/patcher/AssetBundlePatchManifest.h"
#include "engine/objects/Component.h"

#include <deque>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class HttpRequest;
}

namespace game::Vantor {

class IAssetBundlePatchEventCallback {
public:
    virtual ~IAssetBundlePatchEventCallback() = default;
    /// Asked by the checks that follow the start to which the callback was given.
    virtual bool IsPatchDownloadable(const AssetBundleData& bundleData) = 0;
    virtual void OnPatchStarted() = 0;
    virtual void OnPatchEnded() = 0;
    /// In each frame of a patch in which the ratio has changed.
    virtual void OnPatchProgressing(float ratio) = 0;
};

enum class PatchStates : std::int32_t { Undefined, Playing, AbortedByDiskFull, AbortedByRetryOver, Finished };

class AssetBundlePatcher : public engine::Component {
    ENGINE_CLASS(AssetBundlePatcher, engine::Component)

public:
    struct Setting {
        std::string patchDirectory;
        std::string host;             ///< the base of the archives' addresses
        float downloadTimeOut = 0.0f; ///< seconds for one attempt
        std::int32_t parallelDownloadCount = 0;
        std::int32_t parallelDecompressionCount = 0; ///< not heeded: one extraction starts in each frame
        std::int32_t downloadRetryCount = 0;         ///< attempts for each archive, the first one included
    };

    /// Bytes of the bundles that the last check queued.
    struct PatchInfo {
        std::int64_t totalBundleSize = 0;
        std::int64_t totalDownloadSize = 0;
        std::int64_t downloadSize = 0; ///< with what an earlier run had left of an archive
        std::int64_t bundleSize = 0;

        std::int64_t TotalPatchSize() const { return totalBundleSize + totalDownloadSize; }
        std::int64_t CurrentPatchSize() const { return downloadSize + bundleSize; }
        /// 0 to 1, and 1 only when nothing is left to do.
        float Ratio() const;
    };

    void SetSetting(Setting setting) { m_setting = std::move(setting); }

    /// Deletes the local bundles that aren't listed, and queues those that are missing or stale. True when something
    /// must be downloaded. A manifest with a name that isn't a plain file's, or with an impossible size, raises an
    /// Error before anything is touched.
    bool CheckPatch(AssetBundlePatchManifest manifest);
    /// After an abort it goes on with what is left.
    void StartDownload(std::shared_ptr<IAssetBundlePatchEventCallback> callback = nullptr);

    bool IsPlaying() const { return m_patchStates == PatchStates::Playing; }
    bool IsCompleted() const { return m_patchInfo && m_patchInfo->Ratio() >= 1.0f; }
    /// Null before the first check.
    const PatchInfo* patchInfo() const { return m_patchInfo.get(); }
    const AssetBundlePatchManifest& manifest() const { return m_manifest; }

    /// Stops the downloads and tells the callback. The state stays as it is.
    PatchStates FinishPatch();
    void Abort(PatchStates state);
    /// Deletes the archives that are left in the folder.
    void Clean() { DeleteUnusedBundleZipFiles(); }

    std::string GetLocalBundleFilePath(const std::string& fileName) const;

protected:
    void OnFrame() override;
    void OnDestroy() override { StopDownloads(); }

private:
    struct DownloadRequest;
    /// One bundle on its way. It waits in one of the two queues, or is being downloaded or extracted.
    using Request = std::shared_ptr<DownloadRequest>;

    std::vector<std::string> LocalFileNames(std::string_view extension) const;
    void DeleteUnusedBundleZipFiles();
    /// Whether a patch should bring it, and the folder lacks it or has another one.
    bool IsWanted(const AssetBundleData& bundleData) const;

    void DownloadNextFile();
    engine::Routine Download(Request request);
    void OnRequestFinishedDelegate(engine::HttpRequest& http);
    bool WriteFragment(DownloadRequest& request, const engine::HttpRequest& http);
    void DeleteArchive(DownloadRequest& request);
    void SetLocalFileSize(DownloadRequest& request, std::int64_t size);
    void Retry(const Request& request);
    void StopDownloads();

    void EnqueueDecompress(const Request& request) { m_decompressionRequestQueue.push_back(request); }
    void StartDecompressWork(const Request& request);
    void OnDecompressed(const Request& request, Compression::Result result);

    Setting m_setting;
    std::shared_ptr<PatchInfo> m_patchInfo;
    std::deque<Request> m_downloadRequstQueue;
    std::vector<Request> m_runningDownloads;
    std::deque<Request> m_decompressionRequestQueue;
    int m_runningDecompressions = 0;
    int m_outdatedDecompressions = 0; // those of them that an earlier check's patch has started
    AssetBundlePatchManifest m_manifest;
    std::shared_ptr<IAssetBundlePatchEventCallback> m_eventCallback;
    PatchStates m_patchStates = PatchStates::Undefined;
    float m_reportedRatio = 0.0f;
};

} // namespace game::Vantor
