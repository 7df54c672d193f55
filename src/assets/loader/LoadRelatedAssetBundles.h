/// Loads an asset bundle that is on the device, with those it depends on. One that isn't there stays unloaded: no
/// download is started for it.
#pragma once

#include "assets/patch/WaitRetryMultiAsyncOperation.h"

namespace game {

/// Over frames. A file that can't be loaded leads to the box that asks whether to try again; a damaged one is deleted,
/// so that the next attempt ends without the bundle and the next patch run downloads it.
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

private:
    std::shared_ptr<PatchInfo> m_patchInfo;
};

/// At once, also when a load over frames is under way. Absent when it can't be loaded.
engine::Ref<engine::AssetBundle> LoadRelatedAssetBundlesSync(const PatchInfo& patchInfo);

} // namespace game
