/// Loads what the game shows from asset bundles. Most code asks SundriesFunc (assets/loader/AssetLoads.h), which also
/// knows the client's own content and the object pools.
#pragma once

#include "assets/bundles/DontDestroyManager.h"
#include "assets/catalogue/PatchInfo.h"
#include "core/Singleton.h"
#include "engine/objects/Routine.h"

#include <memory>
#include <string>

namespace game {

class DownloadAndDecompressAssetBundlesAsyncOperation;
class EffectTable;

class ResMng : public Singleton<ResMng> {
    friend Singleton;

public:
    /// Fetches the patch catalogue.
    engine::Routine InitializationAsync();
    /// For scenes that developers start directly, all at once: takes the catalogue that was fetched last.
    void Initialization() override;
    /// Whether that has ended, well or not.
    bool completeResourceAccess() const { return m_completeResourceAccess; }
    void CompleteResourceAccess() { m_completeResourceAccess = true; }
    void Finalization() override;
    /// Tells the catalogue which language and quality are to be served.
    void SetAssetBundleVariants();

    /// Absent when no bundle that is on the device holds it. What is kept stays when the scene changes.
    enum class Keep { No, Yes };
    engine::Ref<engine::Object> LoadAssetFromAssetBundle(const std::string& assetPath,
                                                         const engine::ClassTable& assetClass,
                                                         DontDestroyManager::PoolType poolType, Keep keep);

    /// Closes all bundles that may be closed, and frees what nothing refers to any more.
    void Flush(PatchInfo::Assets assets, PatchInfo::Manually manually);

    /// Absent until it is loaded.
    engine::Ref<EffectTable> effectTable() const { return m_effectTable; }
    bool isEffectTableInitialized() const { return static_cast<bool>(m_effectTable); }
    void LoadEffectTable();
    engine::Routine LoadEffectTableAsync();

    /// Whether a bundle is closed as soon as an asset has been taken from it.
    bool enableUnloadImmediate() const { return m_enableUnloadImmediate; }
    void SetEnableUnloadImmediate(bool enable) { m_enableUnloadImmediate = enable; }

    // The patch run. These do nothing without one.

    void SetDownloadAssetOperation(std::shared_ptr<DownloadAndDecompressAssetBundlesAsyncOperation> operation);
    /// Ends it at once. Who calls this takes the game back to the title.
    void StopDownloadAssetOperation();
    /// Whether it puts off unpacking.
    bool PostponementDecompressing() const;
    void SetPostponementDecompressing(bool isPostponement);
    /// While set, running downloads are given up and none is started.
    bool isAbortDownload() const { return m_isAbortDownload; }
    void SetAbortDownload(bool isAbort) { m_isAbortDownload = isAbort; }

private:
    ResMng() = default;

    engine::AssetRef<EffectTable> m_effectTable;
    std::shared_ptr<DownloadAndDecompressAssetBundlesAsyncOperation> m_downloadAssetOperation;
    bool m_enableUnloadImmediate = false;
    bool m_isAbortDownload = false;
    bool m_completeResourceAccess = false;
};

} // namespace game
