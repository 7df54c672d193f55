/// Loads an asset bundle that is on the device, with those it depends on. One that isn't there stays unloaded: no
/// download is started for it. A damaged one, though, is deleted and fetched again.
#pragma once

#include "assets/patch/WaitRetryMultiAsyncOperation.h"

namespace game {

/// Whether the catalogue knows the asset's bundle, but the device doesn't have it yet.
bool IsYetToBeDownloaded(const std::string& assetPath);

/// Over frames. A file that can be neither loaded nor replaced leads to the box that asks whether to try again.
class LoadRelatedAssetBundleAsyncOperation : public WaitRetryMultiAsyncOperation {
public:
    static std::shared_ptr<LoadRelatedAssetBundleAsyncOperation> Start(std::shared_ptr<PatchInfo> patchInfo,
                                                                       WhenFailed whenFailed);

    LoadRelatedAssetBundleAsyncOperation(std::shared_ptr<PatchInfo> patchInfo, WhenFailed whenFailed);

    /// Absent until it is loaded, and when it can't be.
    engine::Ref<engine::AssetBundle> assetBundle() const { return m_patchInfo->assetBundle(); }

protected:
    engine::Routine DoSomething(Item item) override;
    bool IsSkip(PatchInfo& item) override;
    int GetMaxMultiCount() const override { return 3; }
    void Done() override;

private:
    std::shared_ptr<PatchInfo> m_patchInfo;
};

/// At once, also when a load over frames is under way. It can't wait for a damaged bundle, which later loads find
/// replaced.
class LoadRelatedAssetBundlesSyncOperation {
public:
    explicit LoadRelatedAssetBundlesSyncOperation(std::shared_ptr<PatchInfo> patchInfo)
        : m_patchInfo(std::move(patchInfo)) {}

    /// Whether the bundle is loaded afterwards.
    bool DoSomethingAndWait();
    engine::Ref<engine::AssetBundle> assetBundle() const { return m_assetBundle; }

private:
    std::shared_ptr<PatchInfo> m_patchInfo;
    engine::Ref<engine::AssetBundle> m_assetBundle;
};

} // namespace game
