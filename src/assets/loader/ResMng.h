/// Loads what the game shows from asset bundles. Most code asks SundriesFunc (core/util/AssetLoads.h), which also knows
/// the client's own content and the object pools.
#pragma once

#include "assets/bundles/DontDestroyManager.h"
#include "assets/catalogue/PatchInfo.h"
#include "core/Singleton.h"
#include "effects/EffectTable.h"
#include "engine/objects/Routine.h"

#include <memory>
#include <string>

namespace game {

/// Loads a bundle and those it depends on.
class LoadRelatedAssetBundleAsyncOperation : public engine::AsyncOperation {
public:
    enum class WhenFailed { GoOn, Reset };
    static std::shared_ptr<LoadRelatedAssetBundleAsyncOperation> Start(std::shared_ptr<PatchInfo> patchInfo,
                                                                       WhenFailed whenFailed);

    bool keepWaiting() override;
    /// Absent until it is loaded, and when it can't be.
    engine::Ref<engine::AssetBundle> assetBundle() const { return m_patchInfo->assetBundle(); }

private:
    struct Load {
        std::shared_ptr<PatchInfo> patchInfo;
        std::shared_ptr<engine::AssetBundleLoad> load;
    };

    std::shared_ptr<PatchInfo> m_patchInfo;
    std::vector<Load> m_loads;
};

class ResMng : public Singleton<ResMng> {
    friend Singleton;

public:
    engine::Routine InitializationAsync();
    /// Tells the catalogue which language and quality are to be served.
    void SetAssetBundleVariants() {}

    /// Absent when no bundle that is on the device holds it. What is kept stays when the scene changes.
    enum class Keep { No, Yes };
    engine::Ref<engine::Object> LoadAssetFromAssetBundle(const std::string& assetPath,
                                                         const engine::ClassTable& assetClass,
                                                         DontDestroyManager::PoolType poolType, Keep keep);

    /// Absent until it is loaded.
    engine::Ref<EffectTable> effectTable() const { return m_effectTable; }
    bool isEffectTableInitialized() const { return static_cast<bool>(m_effectTable); }
    void LoadEffectTable();
    engine::Routine LoadEffectTableAsync();

    /// Whether a bundle is closed as soon as an asset has been taken from it.
    bool enableUnloadImmediate() const { return m_enableUnloadImmediate; }
    void SetEnableUnloadImmediate(bool enable) { m_enableUnloadImmediate = enable; }

    /// Ends a running download of bundles.
    void StopDownloadAssetOperation() {}

private:
    ResMng() = default;

    engine::AssetRef<EffectTable> m_effectTable;
    bool m_enableUnloadImmediate = false;
};

} // namespace game
