/// Holds the patch catalogue and what works on its bundles.
#pragma once

#include "assets/catalogue/PatchInfo.h"
#include "core/ComponentSingleton.h"

#include <memory>

namespace game {

class AssetBundleManager : public engine::Component, public ComponentSingleton<AssetBundleManager> {
    ENGINE_CLASS(AssetBundleManager, engine::Component)

public:
    /// Null until it has been read.
    const std::shared_ptr<AllPatchInfo>& allPatchInfo() const { return m_allPatchInfo; }
    void SetAllPatchInfo(std::shared_ptr<AllPatchInfo> allPatchInfo) { m_allPatchInfo = std::move(allPatchInfo); }

    /// Whether what was taken from the bundle goes with it.
    enum class Assets { Keep, Destroy };
    void UnloadAssetBundle(PatchInfo& patchInfo, Assets assets);

private:
    std::shared_ptr<AllPatchInfo> m_allPatchInfo;
};

} // namespace game
